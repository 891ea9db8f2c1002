/*
 * Builds the settings row that switches fuel and charge, and locks it while a session at a pump is
 * open. With a sim, the sim tells whether that is so; without one, the saved shift is read. A
 * locked row gives the reason below its label, any other row says how energy is paid for now.
 */
import type { Save, Shift } from '../../../career/record'
import type { Sim } from '../../../sim/sim'
import type { SettingsRow } from './settings-model'

const BUSY = '先完成或停止补能'
const BUSY_AT_HOME = '请继续当前班次，完成或停止补能后再关闭'
const NEXT_SHIFT = '当前班次仍按里程扣费，下一班启用油耗与电量'
const ON = '开着：车会耗油耗电，需要去加油站、充电站或服务区补能'
const OFF = '关掉：不用加油充电，油电费按行驶里程自动扣'
const DAILY = '；今日挑战始终按里程扣费'

/** A shift that was left at a pump. */
function refuelsAtHome(shift: Shift | null): boolean {
  if (!shift || shift.kind === 'delivery' || shift.energyVersion !== 1 || !shift.energy) return false
  // A shift with offAt set, a stranded car or a 'rescue' session leaves the switch free, even if
  // the phase is 'running'.
  const { offAt, stranded, session } = shift.energy
  const isOpen = session?.phase === 'choose' || session?.phase === 'running'
  return !offAt && !stranded && isOpen && session.venue !== 'rescue'
}

/** The switch for fuel and charge: nobody gets away from a pump by it. */
export function energyRow({ career, shift }: Save, sim: Pick<Sim, 'energy' | 'energyActive'> | null): SettingsRow {
  // A save without this field counts as on.
  const on = career.energy?.enabled !== false
  const busy = sim ? sim.energyActive() && !sim.energy?.stranded : refuelsAtHome(shift)
  const daily = shift?.kind === 'daily'
  // Such a shift goes on paying by distance although the switch is on, so the text speaks of the
  // next one. A daily shift is left out here because DAILY is added to its text.
  const paysByWay = shift && shift.kind !== 'delivery' && !daily && (shift.energyVersion !== 1 || !!shift.energy?.offAt)
  const state = on ? (paysByWay ? NEXT_SHIFT : ON) : OFF
  return {
    id: 'energy',
    label: '油耗与电量',
    sub: busy ? (sim ? BUSY : BUSY_AT_HOME) : state + (daily ? DAILY : ''),
    action: 'energy-toggle',
    value: on ? '开' : '关',
    disabled: busy,
  }
}
