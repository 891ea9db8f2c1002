// The way to a station for fuel or charge on the generated roads, on the phones of every career.
import type { EnergyView } from '../../../energy/view'
import type { PhoneDrive } from './drive'
import type { PhoneSnapshot } from './snapshot'
import { type GuideLine, roadAhead, shownDistance, stripLine } from './strip-line'

/** m before the station */
const ARRIVED = 80
const NEAR = 200

export interface StationTarget {
  targetZ: number
}

export function stationGuideLine(sim: PhoneDrive, { targetZ }: StationTarget, { kind }: Pick<EnergyView, 'kind'>) {
  const left = targetZ - sim.p.z
  const isEv = kind === 'ev'
  return stripLine({ distance: shownDistance(sim, left), ...approach(sim, left, isEv) })
}

function approach(sim: PhoneDrive, left: number, isEv: boolean): Pick<GuideLine, 'arrow' | 'tip'> {
  const station = isEv ? '充电站' : '加油站'
  if (left < ARRIVED) return { arrow: '↱', tip: `从右侧入口驶入，停进${isEv ? '充电' : '加油'}车位` }
  if (left < NEAR) return { arrow: '↱', tip: `即将到达${station}，请提前靠右` }
  return roadAhead(sim, `沿${sim.world.road}直行，${station}在右侧`)
}

/** The station that a bus or truck is being led to. */
function energyNavTarget(sim: PhoneDrive, view: EnergyView | null): StationTarget | null {
  if (!view || sim.hz || sim.world.mapWorld) return null
  const { trip, navTo } = view
  if (trip?.reason === 'navigation' && Number.isFinite(trip.targetZ)) return { targetZ: trip.targetZ! }
  return navTo && { targetZ: navTo.z }
}

/** Strip and map of a bus or truck lead to the station while it goes there. */
export function withEnergyNav(sim: PhoneDrive, snapshot: PhoneSnapshot, view: EnergyView | null): PhoneSnapshot {
  const { card, mapShown } = snapshot
  const isBusy = ('operating' in card && card.operating) || ('open' in card && card.open)
  const target = isBusy || !mapShown ? null : energyNavTarget(sim, view)
  if (!target || !view) return snapshot
  const nav = stationGuideLine(sim, target, view)
  return { ...snapshot, nav, targetZ: target.targetZ, targetKind: view.kind === 'ev' ? 'energy-ev' : 'energy-fuel' }
}
