// The energy stops that a drive can reach, and how far it is to each.
import { compatible } from '../../energy/vehicles'
import type { MapPosition } from '../../map/loaded'
import { ENTRY_SLACK, planBack, planToStops } from '../../map/routes/plan'
import { energyCost, lengthOfSections, sections, sectionsTo } from '../../map/routes/sections'
import {
  type AnyStop,
  energyDestination,
  energyStops,
  stationDirect,
  stopEntry,
  stopLeft,
  stopS,
} from '../../map/routes/stops'
import type { MapNavigation, MapStop, NavPosition, RoutePlan, StopGoal } from '../../map/routes/types'
import { C } from '../../world/constants'
import { energyBayApproach } from '../../world/stations/space'
import type { Sim } from '../sim'
import { leadOf, locateCar, type MapCar, navPosition } from './position'

export interface StopAhead {
  stop: MapStop
  plan: RoutePlan
  /** billed metres, and km of fuel or charge that the way takes */
  distanceM: number
  needKm: number
  onRoute: boolean
}

/** The list reaches so many billed metres, and has so many rows. */
const SHOWN = { metres: 50_000, stops: 3 }
/** m around the car in which the way into a station is shown */
const TURN_IN = { behind: 20, ahead: 400 }

export function inServiceArea({ world, p }: MapCar): boolean {
  const segment = world.segAt(p.z)
  return !!segment?.sa || segment?.ramp === 'sa'
}

/**
 * m to a stop and to its entrance, when it lies on the car's own stretch.
 * @param margin m that it may have been passed by
 */
export function stationStart(
  car: MapCar,
  loc: MapPosition,
  at: NavPosition,
  stop: AnyStop,
  margin: number,
): { left: number; entry: number } | null {
  const overRamp = loc.hub ? sectionsTo(sections(loc, at), stop) : null
  const left = overRamp ? lengthOfSections(overRamp) : stopLeft(loc, stop)
  if (left === null || left < -margin) return null
  const entry = left - (stopS(stop) - stopEntry(stop))
  return stop.venue === 'sa' && entry < -ENTRY_SLACK && !inServiceArea(car) ? null : { left, entry }
}

/** The guidance asks several times in a frame, and the answer holds for a segment of road. */
const turnIns = new WeakMap<StopGoal, { version: number; segment: number; z: number | undefined }>()

function turnInZ(sim: Sim, stop: StopGoal): number | undefined {
  const { world, p } = sim
  const segment = Math.floor(p.z / C.SEG)
  const known = turnIns.get(stop)
  if (known?.version === world.version && known.segment === segment) return known.z
  const station = world.energyStations(p.z - TURN_IN.behind, p.z + TURN_IN.ahead).find(({ id }) => id === stop.id)
  const z = station && energyBayApproach(station, sim.energyBay(station))?.start
  turnIns.set(stop, { version: world.version, segment, z })
  return z
}

/** m to where the car must leave the road for its bay, while that lies ahead. */
export function stationTurnIn(sim: Sim, stop: StopGoal): { d: number; charge: boolean } | null {
  const { p, energy } = sim
  if (!energy) return null
  const z = turnInZ(sim, stop)
  return z !== undefined && z > p.z ? { d: z - p.z, charge: energy.profile.kind === 'ev' } : null
}

const stateOf = ({ node, leg }: NavPosition): string => `${node}:${leg}`

/** Both hold until the car comes to another junction. */
let toStops: { state: string; planTo: ReturnType<typeof planToStops> } | null = null
const routes = new WeakMap<
  MapNavigation,
  { state: string; basis: RoutePlan | null; plan: RoutePlan | null; i: number }
>()

/** The way that the driver means to go, from where he is. A navigation that waits for his stop keeps pace with him. */
function energyRoute(sim: Sim, nav: MapNavigation, at: NavPosition): { plan: RoutePlan | null; i: number } {
  const basis = () => (nav.plan.direct ? null : nav.plan)
  const known = routes.get(nav)
  if (known?.state === stateOf(at) && known.basis === basis()) return known
  const step = nav.plan.steps.findIndex(({ node, inLeg }, i) => i >= nav.i && node === at.node && inLeg === at.leg)
  const holds = step >= 0 && !nav.plan.loose && !nav.plan.direct
  const route = holds ? { plan: nav.plan, i: step } : { plan: planBack(at, nav.dest, nav.opts), i: 0 }
  if (route.plan && nav === sim.energyState.interrupted) sim.energyKeepPace(route.plan, route.i)
  routes.set(nav, { ...route, state: stateOf(at), basis: basis() })
  return route
}

/** The nearest stops for the vehicle, those on its route first, and the one that it drives to. */
export function stationsAhead(sim: Sim): StopAhead[] {
  const { energy, distanceScale } = sim
  const [loc, at] = [locateCar(sim), navPosition(sim)]
  if (!loc || !at || !energy) return []
  const nav = sim.energyState.interrupted ?? sim.nav
  const route = nav && energyRoute(sim, nav, at)
  const alongRoute = sections(loc, at, route?.plan, route?.i)
  if (toStops?.state !== stateOf(at)) toStops = { state: stateOf(at), planTo: planToStops({ ...at, d: 0 }) }
  const { planTo } = toStops
  const inRange = (metres: number) => metres * distanceScale <= SHOWN.metres

  const found = energyStops().flatMap(stop => {
    if (!compatible(stop.kind, energy.profile)) return []
    const start = stationStart(sim, loc, at, stop, 0)
    const onward = planTo(stop)
    const plan = start
      ? stationDirect(at, energyDestination(stop), start.left)
      : onward && { ...onward, meters: onward.meters + leadOf(at) }
    if (!plan) return []
    const byRoute = nav && sectionsTo(alongRoute, stop, !!start)
    const way = byRoute && inRange(lengthOfSections(byRoute)) ? byRoute : null
    const metres = way ? lengthOfSections(way) : plan.meters
    if (!inRange(metres) && stop.id !== energy.nav) return []
    return { stop, plan, distanceM: Math.round((metres * distanceScale) / 10) * 10, onRoute: !!way, way }
  })

  return found
    .sort((p, q) => Number(q.onRoute) - Number(p.onRoute) || p.distanceM - q.distanceM)
    .filter(({ stop }, row) => row < SHOWN.stops || stop.id === energy.nav)
    .map(({ way, ...entry }) => ({
      ...entry,
      needKm: (energyCost(way ?? sections(loc, at, entry.plan), energy.profile) * distanceScale) / 1000,
    }))
}
