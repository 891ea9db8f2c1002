// The network and routes as lines of points, for the phone. They run on the centre line, with a point every `spacing` m.
import { cityName } from '../../atlas/cities'
import { clamp } from '../../core/math'
import { memo, once } from '../../core/memo'
import {
  distance,
  type Located,
  type MapLine,
  type MapPoint,
  type MapPose,
  samples,
  type Track,
  track,
} from '../geometry/pieces'
import type { MapPosition, StreetKind } from '../loaded'
import { network } from '../network/build'
import type { Hop, HubRamp } from '../network/types'
import { plan } from './plan'
import { servesSide, stopLeft } from './stops'
import { along, driveAlong, hop, hubAt, hubNode, moveOf, toCentre } from './trips'
import type { CurbTarget, RoutePlan, StopGoal } from './types'

const OVERVIEW_SPACING = 60
const SPACING = 40
/** m that a split, or an energy stop, may lie behind the car and still be drawn to */
const SPLIT_BEHIND = 3
export const STOP_BEHIND = 30
/** m that a kerb must lie ahead to be reached without going round the block */
export const KERB_AHEAD = 5

type OnEdge = { edge: string; c: number }

const pointOf = (located: Located): MapPoint => [located[0], located[1]]
const centreOf = memo((way: Hop): Track => track(way.p0, way.center))

/** From `from` to just short of `to`, but no more than `most` m. */
function pointsAlong(road: Track, from: number, to: number, spacing: number, most = Infinity): MapPoint[] {
  const points: MapPoint[] = []
  for (let metres = 0; from + metres < to && metres <= most; metres += spacing)
    points.push(pointOf(road(from + metres)))
  return points
}

/** With a point at its very end. */
const stretch = (way: Hop, from: number, to: number, spacing: number): MapPoint[] => [
  ...pointsAlong(centreOf(way), from, to, spacing),
  pointOf(centreOf(way)(Math.max(from, to))),
]

/** All of the road that a drive takes. */
export const wayPts = (way: Hop, spacing = OVERVIEW_SPACING): MapLine => stretch(way, 0, way.clen, spacing)

export const rampPts = (hub: HubRamp, spacing = OVERVIEW_SPACING): MapLine =>
  samples(network().rampTrack(hub), hub.len, spacing).map(pointOf)

export const overview = once((): readonly { id: string; kind: StreetKind; pts: MapLine }[] => [
  ...network().edges.map(({ id, kind }) => ({ id, kind, pts: wayPts(driveAlong(id, true)) })),
  ...network().hubs.map(hub => ({ id: hubNode(hub.id), kind: 'ramp' as const, pts: rampPts(hub) })),
])

export const cityLabels = once((): readonly { city: string; name: string; x: number; y: number }[] =>
  network().cityIds.map(city => {
    const nodes = network().nodes.filter(node => node.city === city)
    const mean = (axis: 'x' | 'y') => nodes.reduce((sum, node) => sum + node[axis], 0) / nodes.length
    return { city, name: cityName(city), x: mean('x'), y: mean('y') }
  }),
)

/** The car on the centre line. */
export function pose(here: MapPosition | null): MapPose | null {
  if (!here || !Number.isFinite(here.s)) return null
  const hub = network().hub(here.hub ?? '')
  if (hub) return network().rampTrack(hub)(clamp(here.s, 0, hub.len))
  const way = driveAlong(here.edge, here.fwd)
  return centreOf(way)(clamp(toCentre(way, here.s), 0, way.clen))
}

export const goalPose = ({ edge, c }: OnEdge): MapPose => network().centreTrack(network().edge(edge)!)(c)
export const curbPose = (target: OnEdge): MapPoint => pointOf(goalPose(target))

/** Without its first metres. */
export function trim(points: MapLine, metres: number): MapLine {
  let left = metres
  for (let i = 1; i < points.length; i++) {
    const [a, b] = [points[i - 1], points[i]]
    const length = distance(a, b)
    if (length >= left) {
      const t = length && left / length
      return [[a[0] + (b[0] - a[0]) * t, a[1] + (b[1] - a[1]) * t], ...points.slice(i)]
    }
    left -= length
  }
  return points.slice(-1)
}

/** From the car to the next junction or split. */
export function toNext(here: MapPosition, spacing = SPACING): MapLine {
  const split = hubAt(here.hub ?? '')
  if (split) {
    const { h, ramp } = split
    const onRamp = pointsAlong(network().rampTrack(h), clamp(here.s, 0, h.len), h.len, spacing)
    return [...onRamp, ...stretch(ramp.way, h.to.c, toCentre(ramp.way, ramp.start + ramp.span), spacing)]
  }
  const way = driveAlong(here.edge, here.fwd)
  const from = toCentre(way, here.s)
  const next = network()
    .hubsFrom(here.edge, here.fwd)
    .find(hub => hub.from.c >= from - SPLIT_BEHIND)
  return stretch(way, from, next?.from.c ?? way.clen, spacing)
}

/** Along the goal's own side of the road, from so many m of centre line. */
function straightTo(goal: OnEdge & { side: number }, from: number, spacing: number): MapLine {
  const way = driveAlong(goal.edge, goal.side > 0)
  return [...pointsAlong(centreOf(way), from, along(way, goal.c), spacing), curbPose(goal)]
}

/** From the car to something ahead on its own stretch. */
export const aheadTo = (here: MapPosition, goal: OnEdge & { side: number }, spacing = SPACING): MapLine =>
  straightTo(goal, toCentre(driveAlong(here.edge, here.fwd), here.s), spacing)

function toStop(here: MapPosition, stop: StopGoal, spacing: number): MapLine {
  const hub = network().hub(here.hub ?? '')
  if (hub)
    return servesSide(stop, hub.to)
      ? [...trim(rampPts(hub, spacing), here.s), ...straightTo(stop, hub.to.c, spacing)]
      : []
  return (stopLeft(here, stop) ?? -Infinity) < -STOP_BEHIND ? [] : aheadTo(here, stop, spacing)
}

/** From the car to where the route's line begins. */
export const approach = (here: MapPosition, { direct, dest }: RoutePlan, spacing = SPACING): MapLine =>
  direct && dest.kind === 'station' ? toStop(here, dest, spacing) : toNext(here, spacing)

/**
 * About `most` m of a route, from step `from` on.
 * @param stop a place on its last edge at which it ends
 */
export function line(
  { steps, dest, direct }: RoutePlan,
  from: number,
  spacing = SPACING,
  most = Infinity,
  stop?: OnEdge,
): MapLine {
  if (direct) return []
  const points: MapPoint[] = []
  let drawn = 0
  for (let i = from; i < steps.length && drawn <= most; i++) {
    const move = moveOf(steps[i])
    if (!move) continue
    const { way, ramp } = move
    const last = i === steps.length - 1
    const stopsHere = last && stop?.edge === way.edge.id
    if (way.edge.kind === 'spur' && !stopsHere) continue
    if (ramp) points.push(...rampPts(ramp, spacing))
    drawn += ramp?.len ?? 0
    const span = last && dest.kind === 'station' ? steps[i].len - (ramp?.len ?? 0) : move.span
    const start = toCentre(way, move.start)
    const end = stopsHere ? along(way, stop.c) : toCentre(way, move.start + span)
    points.push(...pointsAlong(centreOf(way), start, end, spacing, most - drawn))
    drawn += end - start
    if (stopsHere) return drawn <= most ? [...points, pointOf(centreOf(way)(end))] : points
  }
  if (drawn > most) return points
  if (dest.kind === 'station') return [...points, curbPose(dest)]
  // A last street that has been drawn ends the line: its junction lies behind.
  const end = steps[steps.length - 1]
  const node = network().node(end.node)!
  return end.edge && network().edge(end.edge)?.kind !== 'spur'
    ? [...points, ...wayPts(moveOf(end)!.way).slice(-1)]
    : [...points, [node.x, node.y]]
}

/** The whole way from one kerb to another. */
export function pathBetween(a: CurbTarget, b: CurbTarget, spacing = SPACING): MapLine | null {
  const way = hop(a.dest.node, a.dest.leg)!
  const from = along(way, a.c)
  if (way === hop(b.dest.node, b.dest.leg) && along(way, b.c) > from + KERB_AHEAD) return straightTo(b, from, spacing)
  const route = plan({ node: way.to, leg: way.toLeg, d: way.len - a.s }, b.dest)
  return route && [...stretch(way, from, way.clen, spacing), ...line(route, 0, spacing, Infinity, b), curbPose(b)]
}
