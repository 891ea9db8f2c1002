// Fuel and charge while driving: when to fill up, and what became of it.
import type { EnergyView, StationAhead } from '../../../energy/view'
import type { Game } from '../../../shell/game'
import type { ListenPause, SimEvents } from '../../../sim/events'
import type { Handlers } from '../reactions/events'
import type { Notices } from '../reactions/notices'

type Warning = [text: string, tone: 'info' | 'bad']

const km = (metres: number): string => `${(metres / 1000).toFixed(1)} km`
/**
 * The unit is chosen before rounding: 999.6 gives "1000 米", 1000 gives "1.0 km".
 */
const distance = (metres: number): string => (metres < 1000 ? `${Math.round(metres)} 米` : km(metres))

/** @param level of the tank at which the warning comes */
function warning(level: number | 'reserve', ahead: StationAhead | null, view: EnergyView | null): Warning {
  // With no view, the wording falls back to that of fuel.
  const label = view?.label ?? '油量'
  if (level === 'reserve') {
    // Never less than 1, so 0.3 km left is told as 1; without a view it says 3.
    const left = view ? Math.max(1, Math.round(view.reserveKm)) : 3
    // Only the first character of the label is used: 油量 becomes 备用油量.
    return [`已进入备用${label[0]}量，还能开约 ${left} 公里`, 'bad']
  }
  // Levels are compared exactly. A number other than 0.25 or 0.15, even one close to them, falls
  // through to the last and most urgent text.
  if (level === 0.25) {
    const where = ahead ? `前方 ${km(ahead.distanceM)} 有${ahead.name}` : '附近没找到可用的补能站，请尽快找站'
    return [`${label} 25%，${where}`, 'info']
  }
  if (level === 0.15) {
    const where = ahead ? `前方 ${distance(ahead.distanceM)} 右侧有${ahead.typeLabel}` : '路口转弯后留意补能站'
    return [`${label}偏低，${where}`, 'info']
  }
  return [`${label}很低了，尽快补能`, 'bad']
}

/** Why no orders come, or that they come again. */
function listening({ paused, wasListening, reason, cause }: ListenPause): string {
  if (paused) return reason === 'station' ? '已进入补能站，暂停新单' : '前往补能站，已暂停新单'
  const left = cause === 'route' ? '已离开前往补能站的路线，' : ''
  // The two halves are independent: leaving the route with orders on before gives
  // "已离开前往补能站的路线，已恢复听单".
  return left + (wasListening ? '已恢复听单' : '保持停止接单')
}

/** After each of these events the gauges and sheets show what holds now. */
export function energyEvents(game: Game, notices: Notices): Handlers {
  const view = (): EnergyView | null => game.sim?.energyView() ?? null
  const save = (): void => void game.saves.save()
  // The work runs first, so that the refresh already shows what it has changed. A save started by
  // the work is not awaited.
  const then =
    <Values extends unknown[]>(work: (...values: Values) => void) =>
    (...values: Values): void => {
      work(...values)
      game.energy.refresh()
    }

  return {
    'energy-warn': then((level: SimEvents['energy-warn'][0], ahead: StationAhead | null) =>
      notices.toast(...warning(level, ahead, view())),
    ),
    'energy-stranded': then(() => {
      game.cockpit.clearInput(true)
      save()
    }),
    'energy-done': then(({ kind }: { kind: string }) => {
      save()
      // Without a view the texts speak of petrol and a petrol station.
      const [energy, station] = view()?.kind === 'ev' ? ['电量', '充电站'] : [view()?.fuel ?? '汽油', '加油站']
      // A rescue is told in words, as the driver still has to find a station; other kinds just
      // play the coin.
      if (kind === 'rescue') notices.toast(`已补充 15%${energy}，尽快找${station}`, 'info')
      else game.sound.play('coin')
    }),
    'energy-off': then(save),
    'energy-listen': then((pause?: ListenPause) => {
      // On a trip the trip redraws the phone itself, and the notice below is left out.
      const trip = game.data.shift?.kind === 'trip'
      if (trip) game.trip?.refreshPhone()
      else game.cockpit.bringBackPhone()
      save()
      // The event may come without a pause; the phone is then still updated and the game saved,
      // but nothing is said.
      if (pause && !trip) notices.toast(listening(pause), 'info')
    }),
    'energy-session': then(() => {}),
  }
}
