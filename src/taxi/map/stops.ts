// An order knows its stop as a position on the road, but on the map a stop is a fixed kerb, and the road is laid turn by turn.
// Until its street is laid the position is an estimate, always out of reach; then it is pinned.
import { r1 } from '../../core/math'
import { between } from '../../core/random'
import type { CurbTarget, MapEdge } from '../../map/loaded'
import { network } from '../../map/network/build'
import { mainStart } from '../../map/road/intercity/cross-section'
import { zOf } from '../../map/road/positions'
import { plan } from '../../map/routes/plan'
import type { NavPosition } from '../../map/routes/types'
import { curbLeft, isAhead } from '../../sim/on-map/kerbs'
import { stepAt } from '../../sim/on-map/navigation'
import { cameBy, leadOf, locateCar } from '../../sim/on-map/position'
import type { World } from '../../world/world'
import { STANDING } from '../fare/meter'
import { EXP_PACE } from '../orders/expected-time'
import { patienceFor } from '../orders/order-choices'
import { DEST_MISSED, NEXT_DEST, PASSED, PICKUP_MISSED, WALKS } from '../orders/orders'
import type { TaxiOrder } from '../types'
import { pickSpot, tripPlan, wayTo } from './kerbs'
import { fareKm } from './offer-swaps'
import type { TaxiMapSim } from './sim'

/** m: the least that an estimate lies ahead; where it lies without a route; behind the car that a stop is looked for */
const AHEAD = 40
const UNKNOWN = 160
const BEHIND = 5
/** m by which a pinned stop may differ from the map */
const MATCH = 1
/** m before a junction in which nobody gets ready for a turn */
const TOO_CLOSE = 40
/** m/s²: twice what a taxi brakes with to stop at a kerb */
const BRAKES = 15
/** m by which the way to a passenger has grown at least when the taxi has passed the corner that led to him */
const ROUND_THE_BLOCK = 400
/** times that a passenger walks on after the taxi has passed him */
const MOVES = 2
/** m by which the way must grow, and that must be left of it, to be a detour */
const DETOUR = { grown: 30, left: 80 }

/** The stop that the taxi is on its way to. */
export interface Stop {
  isPickup: boolean
  target: CurbTarget
  /** its position is the kerb itself */
  exact: boolean
  moves: number
  /** the end of a junction that was too close for a turn when the order was taken */
  surprise?: number
  /** the last search for its way, which holds up to that junction */
  searched?: { node: string; leg: number; z: number | null }
  /** where the last step of the ride had the destination, and the car */
  last?: { destZ: number; z: number }
}

/** Leads to a kerb; one that lies straight ahead needs no guidance. */
function guideTo(sim: TaxiMapSim, target: CurbTarget): void {
  sim.energyAbandonOnMap()
  sim.navCancel()
  const loc = locateCar(sim)
  const at = sim.navAt()
  const route = at && !isAhead(loc, target) && plan(at, target.dest)
  if (route) sim.navFollow(route, null, loc?.edge === target.edge ? target.edge : null)
}

function onTarget(world: World, z: number, { dest, s }: CurbTarget): boolean {
  const segment = world.segAt(z)
  const at = segment?.mapAt
  if (!at || at.hub || at.from !== dest.node || at.leg !== dest.leg) return false
  return Math.abs(segment.mapS! + z - segment.z - s) <= MATCH
}

/** m along the route that is followed, if the car is on it and it leads there. */
function leftOnRoute({ nav }: TaxiMapSim, at: NavPosition, target: CurbTarget): number | null {
  if (nav?.dest.id !== target.dest.id || stepAt(nav, at) !== nav.i) return null
  let left = leadOf(at) + target.s
  for (let i = nav.i; i < nav.plan.steps.length; i++) left += nav.plan.steps[i].len
  return left
}

/** m to the stop. This runs in every step, so a route is searched at most once between two junctions. */
function navLeft(sim: TaxiMapSim, stop: Stop): number | null {
  const at = sim.navSync() ?? sim.navAt()
  if (!at) return null
  const { z } = sim.p
  const onRoute = leftOnRoute(sim, at, stop.target)
  if (onRoute !== null) return onRoute
  if (stop.searched?.node !== at.node || stop.searched.leg !== at.leg) {
    const left = curbLeft(sim, stop.target)
    stop.searched = { node: at.node, leg: at.leg, z: left && z + left }
    // After a station, the way may be another one than straight ahead.
    if (!sim.nav && !sim.energy?.nav && !sim.energyState.resumes) guideTo(sim, stop.target)
  }
  return stop.searched.z && stop.searched.z - z
}

function place(sim: TaxiMapSim, order: TaxiOrder, stop: Stop): void {
  const { edge, c, side } = stop.target
  const laid = zOf(sim.world, edge, c, side, sim.p.z - BEHIND)
  const z = laid ?? sim.p.z + Math.max(AHEAD, navLeft(sim, stop) ?? UNKNOWN)
  stop.exact = laid !== null
  order[stop.isPickup ? 'z' : 'destZ'] = z
  if (stop.isPickup) sim.setMarker('pax', z, order.pax.col)
  else sim.setMarker('dest', z)
}

/** He waits at another kerb, maybe round a corner: the phone shows that street, and the length of the ride from there. */
function waitAt(order: TaxiOrder, kerb: CurbTarget): void {
  const { pax, mapDest } = order
  const ride = mapDest && tripPlan(kerb, mapDest)
  order.mapPick = kerb
  pax.from = pax.from.replace(/^.* · /, `${network().edge(kerb.edge)!.name} · `)
  if (ride) order.km = r1(fareKm(ride.meters))
}

/** The passenger walks the rest: phone and road book keep the place that he asked for. */
function drivenPast(sim: TaxiMapSim, order: TaxiOrder, stop: Stop): void {
  const { isPickup, target } = stop
  const ahead = stop.moves < MOVES ? walkTo(sim, target, isPickup ? WALKS : NEXT_DEST) : null
  if (isPickup) {
    order.pen += PICKUP_MISSED
    sim.emit('toast', `开过上车点了！${ahead ? '乘客：我往前走走，你在前面停' : '绕回来接乘客'}`, 'bad')
  } else {
    sim.missDestination(order)
    order.comfort -= DEST_MISSED
    sim.react('overshoot', true)
  }
  if (ahead) {
    stop.target = ahead
    if (isPickup) waitAt(order, ahead)
    else order.mapDest = ahead
    stop.moves++
  }
  stop.exact = false
  stop.searched = undefined
  guideTo(sim, stop.target)
  sim.emit('phone')
}

/** What a wrong turn adds to the way is driven for nothing. */
function detour(sim: TaxiMapSim, order: TaxiOrder, last: NonNullable<Stop['last']>): void {
  const { z } = sim.p
  const { destZ, fareRoute } = order
  const left = destZ - z
  const grown = left - (last.destZ - Math.max(z, last.z))
  last.destZ = destZ
  last.z = z
  if (grown <= DETOUR.grown || left <= DETOUR.left || !fareRoute || order.meterStop) return
  sim.syncTripRoute(order)
  fareRoute.debt += grown
  fareRoute.detoured = true
  // The way to a station is one that the driver was shown.
  if (!sim.energy?.nav) sim.emit('toast', '走错了，已重新规划 · 绕行路段不加价', 'info')
  sim.emit('phone')
}

/** Keeps the order's position of its stop true. */
export function targetTick(sim: TaxiMapSim, order: TaxiOrder, stop: Stop): void {
  const z = stop.isPickup ? order.z : order.destZ
  stop.exact &&= onTarget(sim.world, z, stop.target)
  if (stop.exact && sim.p.z - z > PASSED) drivenPast(sim, order, stop)
  if (!stop.exact) place(sim, order, stop)
  if (stop.surprise && sim.p.z > stop.surprise) {
    stop.surprise = undefined
    order.patience = Math.max(order.patience, order.wait + patienceFor(order.z - sim.p.z))
  }
  if (stop.last) detour(sim, order, stop.last)
}

/** Sets out for one end of a ride. */
function headFor(sim: TaxiMapSim, order: TaxiOrder, target: CurbTarget): Stop {
  const stop = { isPickup: order.stage === 'pickup', target, exact: false, moves: 0 }
  guideTo(sim, target)
  place(sim, order, stop)
  return stop
}

/** The kerb where a passenger walks on to, who keeps the place that he asked for. */
function walkTo(
  sim: TaxiMapSim,
  { name, place, spot }: CurbTarget,
  metres: readonly [number, number],
): CurbTarget | null {
  const walk = between(sim.chance, metres)
  // A station or a bridge may be in the way.
  const ahead = pickSpot(sim, walk) ?? pickSpot(sim, 2 * walk)
  return ahead && { ...ahead, name, place, spot }
}

/** The taxi drives on while the phone rings: it may have passed the kerb since, or can't stop there any more. */
function isPassed(sim: TaxiMapSim, { dest, s }: CurbTarget): boolean {
  const loc = locateCar(sim)
  const left = cameBy(loc, dest) ? s - loc.s : Number.POSITIVE_INFINITY
  return left > -WALKS[1] && left < sim.p.v ** 2 / BRAKES
}

/**
 * It may also have passed the corner behind which he waits, or be too fast to turn there. The order still lies as far ahead as
 * the offer said.
 */
const isCornerPassed = (sim: TaxiMapSim, { z }: TaxiOrder, target: CurbTarget): boolean =>
  (wayTo(sim, target) ?? 0) > z - sim.p.z + ROUND_THE_BLOCK

/** The passenger waits as long as the way takes, also when it turns out longer behind the junction. */
export function headForPickup(sim: TaxiMapSim, order: TaxiOrder, target: CurbTarget): Stop {
  const isBehind = isPassed(sim, target) || isCornerPassed(sim, order, target)
  const ahead = isBehind && walkTo(sim, target, WALKS)
  if (ahead) waitAt(order, ahead)
  const stop = headFor(sim, order, ahead || target)
  stop.surprise = sim.world.inInter(sim.p.z, TOO_CLOSE)?.zEnd
  order.patience = patienceFor(order.z - sim.p.z)
  return stop
}

/** The share of a motorway that is main line, and neither town nor plaza. */
function mainShare({ a, b, len }: MapEdge): number {
  const cities = [a, b].filter(id => network().node(id)!.city).length
  return Math.max(0, len - cities * mainStart()) / len
}

/** s from the car to the destination: motorways that are still to be laid count as motorways. */
function mapExpect(sim: TaxiMapSim, { destZ }: TaxiOrder): number {
  const steps = sim.nav?.plan.steps ?? []
  const lead = (sim.nav?.plan.meters ?? 0) - steps.reduce((sum, { len }) => sum + len, 0)
  let { z } = sim.p
  let seconds = 0
  for (const { edge: id, len } of [{ edge: null, len: lead }, ...steps]) {
    const metres = Math.min(len, destZ - z)
    const edge = network().edge(id)
    const main = edge?.kind === 'corridor' ? metres * mainShare(edge) : 0
    seconds += sim.expT(z, z + metres - main) + (main && main / ((edge!.lim / 3.6) * EXP_PACE))
    z += metres
  }
  return seconds + sim.expT(z, destZ)
}

/** The meter has started: its ledger and the expected time are those of the route. */
export function headForDestination(sim: TaxiMapSim, order: TaxiOrder, target: CurbTarget): Stop {
  const stop = headFor(sim, order, target)
  order.expect = mapExpect(sim, order) + STANDING
  sim.startTripRoute(order)
  stop.last = { destZ: order.destZ, z: sim.p.z }
  return stop
}
