// The switch in the settings: whether fuel and charge are the player's own business. Off at once, on from the next shift.
import { checkShift, EnergyLost } from '../../../energy/check-record'
import { disableShift, migrateCareer, newShift, vehicleKey, writeBack } from '../../../energy/records'
import type { Game } from '../../../shell/game'

const OFF = '油耗与电量已关闭：不用加油充电，油电费按里程自动扣'
const REST_OF_SHIFT = '（本班剩余里程生效）'
const ON = '油耗与电量已开启：'

/** @param changed shows what holds now */
export function createEnergySwitch(game: Game, changed: () => void): () => void {
  /** In a shift that waits at home. @returns why it can't be done */
  function switchOffStored(): { text: string; tone: 'info' | 'bad' } | null {
    const { career, shift } = game.data
    if (!shift || shift.kind === 'delivery' || shift.energyVersion !== 1) return null
    const clover = shift.service === undefined && career.charm === 'clover'
    const energy = shift.energy ?? newShift(career, vehicleKey(career, shift), { clover })
    if (!checkShift(energy).ok) return { text: new EnergyLost().message, tone: 'bad' }
    const answer = disableShift(energy, { clock: shift.clock, km: shift.today.km })
    if (answer.error !== undefined) return { text: answer.error, tone: 'info' }
    shift.energy = answer.state
    writeBack(career, answer.state)
    return null
  }

  function switchOff(): ReturnType<typeof switchOffStored> {
    if (!game.sim?.energyOn()) return switchOffStored()
    const answer = game.sim.energyDisable()
    return 'error' in answer ? { text: answer.error, tone: 'info' } : null
  }

  return () => {
    const { cockpit, data, transactions } = game
    if (transactions.open) return
    const energy = migrateCareer(data.career)
    const { shift } = data
    if (energy.enabled) {
      const refused = switchOff()
      if (refused) {
        cockpit.toast(refused.text, refused.tone)
        return
      }
    }
    energy.enabled = !energy.enabled
    void game.saves.save()
    changed()
    const isCounting = shift && shift.kind !== 'delivery' && shift.energyVersion === 1
    if (energy.enabled) cockpit.energyToast(ON + (shift ? '下一班开始生效' : '出车后生效'))
    else cockpit.energyToast(OFF + (isCounting ? REST_OF_SHIFT : ''))
  }
}
