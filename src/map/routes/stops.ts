// Where a vehicle can be filled. A stop serves only the side of the road that it stands on.
import { memo, once } from '../../core/memo'
import type { MapPosition } from '../loaded'
import { network } from '../network/build'
import { entryOf } from '../network/legs'
import { SIDES, sideMark } from '../network/sites'
import type { Hop, MapEdge } from '../network/types'
import type { ServiceArea } from '../tables/rows'
import { along, hop, speed, toLane } from './trips'
import type { KerbGoal, MapStop, NodeLeg, RoutePlan, StopGoal } from './types'

/** m from the middle of a service area's plaza, in the direction of driving */
const SA_EXIT = -180
const SA_STOPS = [
  { id: 'fuel', kind: 'sa_fuel', label: '加油', metres: -10 },
  { id: 'ev', kind: 'sa_ev', label: '充电', metres: 50 },
] as const

const serviceStops = (edge: MapEdge, area: ServiceArea): MapStop[] =>
  SIDES.flatMap(side =>
    SA_STOPS.map(({ id, kind, label, metres }) => ({
      id: `map:${area.id}${sideMark(side)}:${id}`,
      kind,
      venue: 'sa' as const,
      name: `${area.name} · ${label}`,
      edge: edge.id,
      side,
      c: area.s + side * metres,
      entry: area.s + side * SA_EXIT,
      ...entryOf(edge, side > 0),
    })),
  )

/** The road lays its stations under these very ids. */
export const energyStops = once((): readonly MapStop[] => {
  const map = network()
  return [
    ...map.stations.map(station => ({
      ...station,
      id: `map:${station.id}`,
      venue: 'city' as const,
      ...entryOf(map.edge(station.edge)!, station.side > 0),
    })),
    ...map.edges.flatMap(edge => edge.sa.flatMap(area => serviceStops(edge, area))),
  ]
})

export const stopsAlong = memo((way: Hop) => energyStops().filter(stop => hop(stop.node, stop.leg) === way))

export const energyDestination = (stop: MapStop): StopGoal => ({ ...stop, kind: 'station', stationKind: stop.kind })

export type AnyStop = MapStop | StopGoal

function laneMetres({ node, leg }: NodeLeg, c: number): number {
  const way = hop(node, leg)!
  return toLane(way, along(way, c))
}

/** m from the junction that its side is entered at: to the stop, and to the last place where a car can make for it. */
export const stopS = (stop: AnyStop | KerbGoal): number => laneMetres(stop, stop.c)
export const stopEntry = (stop: AnyStop): number => laneMetres(stop, stop.entry ?? stop.c)

export const servesSide = (stop: AnyStop, { edge, fwd }: { edge: string | null; fwd: boolean }): boolean =>
  edge === stop.edge && fwd === stop.side > 0

/** m along the road, negative once it is passed; null on another road. */
export const stopLeft = (here: MapPosition, stop: AnyStop): number | null =>
  !here.hub && servesSide(stop, here) ? stopS(stop) - here.s : null

/** The plan to a stop that lies `left` m ahead, before the next junction. */
export function stationDirect({ node, leg }: NodeLeg, dest: StopGoal, left: number): RoutePlan {
  const meters = Math.max(0, left)
  const steps = [{ node, inLeg: leg, dir: null, outLeg: null, edge: null, len: 0 }]
  return { dest, steps, meters, secs: meters / speed(network().edge(dest.edge)!), direct: true }
}
