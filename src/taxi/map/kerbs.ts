// The kerbs at which rides on the map begin and end, and the way from one to another.
import type { CurbTarget, MapEdge } from '../../map/loaded'
import { network } from '../../map/network/build'
import { incidentClear } from '../../map/road/incidents'
import { canonAt } from '../../map/road/positions'
import { KERB_AHEAD } from '../../map/routes/lines'
import { planLength } from '../../map/routes/plan'
import { driveAlong } from '../../map/routes/trips'
import { CLEAR, curbLeft, curbOk, curbSpot, curbTarget, isAhead } from '../../sim/on-map/kerbs'
import { locateCar, type MapCar } from '../../sim/on-map/position'
import type { Sim } from '../../sim/sim'
import { roadOf } from '../orders/order-choices'
import type { TaxiOffer } from '../types'
import type { TaxiPlace } from './places'

/** Streets go round corners: the way to a pickup is so many times the drawn one. */
const WINDING = 1.5
/** m/s along the streets of a ride's two ends */
export const KERB_PACE = 10

/** A car, or a place where it will be soon. */
type StreetCar = MapCar & Pick<Sim, 'shift'>

/** The road under the car. */
export const roadUnder = ({ world, p }: MapCar): MapEdge | null => network().edge(world.segAt(p.z)?.mapAt?.edge)

export function isInSuburb(sim: Sim): boolean {
  const kind = roadUnder(sim)?.kind
  return kind === 'prov' || kind === 'loop' || kind === 'spur'
}

export function placeTarget({ id, kind, edge, c, side, name }: TaxiPlace): CurbTarget {
  const isInTable = kind !== 'spot' && kind !== 'airport'
  const target = curbTarget(edge, c, side, name, isInTable ? id : null)!
  return isInTable ? target : { ...target, spot: `spot:${edge}` }
}

/** m of driving */
export const pickWant = ({ pickKm }: Pick<TaxiOffer, 'pickKm'>): number => roadOf(pickKm) * WINDING

/** Out of town a passenger stands at the very road that the taxi is on. */
function suburbSpot(sim: StreetCar, want: number): CurbTarget | null {
  const loc = locateCar(sim)
  const edge = roadUnder(sim)
  if (!loc || (edge?.kind !== 'prov' && edge?.kind !== 'loop')) return null
  const side = loc.fwd ? 1 : -1
  const c = canonAt(edge.id, loc.s + want, side)!
  const fits = loc.s + want < driveAlong(edge.id, loc.fwd).len - CLEAR.junction && curbOk(edge, c)
  return fits && incidentClear(edge.id, c, sim.shift.day ?? 0) ? curbTarget(edge.id, c, side) : null
}

/** The car or, when it can't turn at the next junction any more, the road behind that: from there on its driver has a choice. */
function choosesFrom(sim: Sim): StreetCar {
  const { world, shift } = sim
  const it = sim.settledJunction()
  const behind = it && { world, p: { z: it.zEnd + 1 }, shift }
  return behind && locateCar(behind) ? behind : sim
}

/** m to a kerb, without a turn that would take hard braking; null without a way. */
export function wayTo(sim: Sim, kerb: CurbTarget): number | null {
  const from = isAhead(locateCar(sim), kerb) ? sim : choosesFrom(sim)
  const left = curbLeft(from, kerb)
  return left && from.p.z - sim.p.z + left
}

/** A kerb about `want` m of driving away. */
export function pickSpot(sim: Sim, want: number): CurbTarget | null {
  const from = choosesFrom(sim)
  return curbSpot(from, want) ?? suburbSpot(from, want)
}

export interface TripPlan {
  meters: number
  secs: number
}

export function tripPlan(a: CurbTarget, b: CurbTarget): TripPlan | null {
  const { node, leg } = a.dest
  const along = b.s - a.s
  if (b.dest.node === node && b.dest.leg === leg && along > KERB_AHEAD)
    return { meters: along, secs: along / KERB_PACE }
  const { to, toLeg, len } = network().hop(node, leg)!
  const way = planLength({ node: to, leg: toLeg, d: len - a.s }, b.dest)
  return way && { meters: way.meters + b.s, secs: way.secs + b.s / KERB_PACE }
}
