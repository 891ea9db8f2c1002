// The lanes from junction to junction, the curves between them, and which one a vehicle takes next.
import type { Random } from '../../../core/random'
import type { Direction } from '../../../world/junction'
import { npcTurnDirection } from '../../../world/lanes'
import type { Pose } from '../../district/geometry'
import type { Grid } from '../../district/grid'
import { isAsphalt, type Surface } from '../../district/ground'
import type { DistrictJunction, DistrictRoad } from '../../district/records'
import { asphalt, type RoadType } from '../../district/specs'
import { curvePoint, lengthOf, meeting, mixed, type XZ } from '../routes/polyline'

export type LaneKind = 'car' | 'bike'

/** m from the centre line */
const INNER = 1.75
const LANES: Record<RoadType['id'], [kind: LaneKind, u: number][]> = {
  arterial: [
    ['car', INNER],
    ['car', 5.25],
    ['bike', 8.25],
  ],
  street: [
    ['car', INNER],
    ['bike', 2.6],
  ],
}
const STRAIGHT_ON = 0.55
export const CURVE_PIECES = 10

/** One lane, from the edge of a junction to the edge of the next. */
export interface LaneSegment {
  id: number
  road: DistrictRoad
  /** 1 to the south or east */
  dir: 1 | -1
  kind: LaneKind
  /** to the right of the centre line */
  u: number
  /** along the road's axis */
  start: number
  end: number
  length: number
  from: DistrictJunction
  to: DistrictJunction
  /** its start on the ground, and where it heads */
  origin: XZ
  forward: XZ
  yaw: number
  /** the lanes that may follow it, and the curves into those that were needed so far */
  exits: LaneSegment[]
  curves: Map<LaneSegment, JunctionCurve>
}

export interface JunctionCurve {
  pts: XZ[]
  length: number
  via: DistrictJunction
  from: LaneSegment
  to: LaneSegment
}

export function segmentsOf({ roads, junctions }: Grid): LaneSegment[] {
  const segments: LaneSegment[] = []
  function addLanes(road: DistrictRoad, from: DistrictJunction, to: DistrictJunction, dir: 1 | -1): void {
    const runsSouth = road.axis === 'z'
    const start = runsSouth ? from.z + dir * from.hz : from.x + dir * from.hx
    const end = runsSouth ? to.z - dir * to.hz : to.x - dir * to.hx
    const forward: XZ = runsSouth ? [0, dir] : [dir, 0]
    const shared = {
      road,
      dir,
      start,
      end,
      length: Math.abs(end - start),
      from,
      to,
      forward,
      yaw: Math.atan2(...forward),
    }
    for (const [kind, u] of LANES[road.type.id]) {
      const origin: XZ = runsSouth ? [road.at - dir * u, start] : [start, road.at + dir * u]
      segments.push({ id: segments.length, ...shared, kind, u, origin, exits: [], curves: new Map() })
    }
  }
  for (const road of roads) {
    const crossings = junctions.filter(({ ns, ew }) => ns === road || ew === road)
    for (let i = 1; i < crossings.length; i++) {
      addLanes(road, crossings[i - 1], crossings[i], 1)
      addLanes(road, crossings[i], crossings[i - 1], -1)
    }
  }
  for (const lane of segments) {
    const mayFollow = (next: LaneSegment) => next.road !== lane.road || (next.dir === lane.dir && next.u === lane.u)
    lane.exits = segments.filter(next => next.from === lane.to && next.kind === lane.kind && mayFollow(next))
  }
  return segments
}

export const directionInto = (lane: LaneSegment, next: LaneSegment): Direction =>
  next.road === lane.road ? 'S' : Math.sin(next.yaw - lane.yaw) < 0 ? 'R' : 'L'

/** A turn ends in the inner lane; of two lanes, the inner one turns only left and the outer one only right. */
export function chooseNext(lane: LaneSegment, random: Random): LaneSegment | null {
  const { exits } = lane
  if (exits.length === 0) return null
  const straight = exits.filter(next => next.road === lane.road)
  const turns = exits.filter(next => next.road !== lane.road && (next.kind === 'bike' || next.u === INNER))
  const pool = straight.length > 0 && random() < STRAIGHT_ON ? straight : turns.length > 0 ? turns : exits
  const roll = random()
  const chosen = pool[Math.floor(roll * pool.length)]
  if (lane.kind === 'bike' || lane.road.type.lanes < 2) return chosen

  const ways = exits.map(next => directionInto(lane, next))
  const wanted = directionInto(lane, chosen)
  const taken = npcTurnDirection(2, lane.u === INNER ? 0 : 1, [...new Set(ways)].join(''), wanted, roll)
  return taken === wanted ? chosen : (exits[ways.indexOf(taken)] ?? chosen)
}

/** The pose at `s` m from a lane's start, `shift` m to the left; written into `pose` when one is given. */
export function frame(lane: LaneSegment, s: number, shift = 0, pose: Pose = { x: 0, z: 0, yaw: 0 }): Pose {
  const { origin, forward } = lane
  pose.x = origin[0] + forward[0] * s + forward[1] * shift
  pose.z = origin[1] + forward[1] * s - forward[0] * shift
  pose.yaw = lane.yaw
  return pose
}

export function curveBetween(from: LaneSegment, to: LaneSegment): JunctionCurve {
  const known = from.curves.get(to)
  if (known) return known
  const { x, z } = frame(from, from.length)
  const control =
    from.road === to.road ? mixed([x, z], to.origin, 0.5) : meeting([x, z], from.forward, to.origin, to.forward)
  const pts = Array.from({ length: CURVE_PIECES + 1 }, (_, i) =>
    curvePoint([x, z], control, to.origin, i / CURVE_PIECES),
  )
  const curve = { pts, length: Math.max(1, lengthOf(pts)), via: from.to, from, to }
  from.curves.set(to, curve)
  return curve
}

/** Where the rider is on his road. */
export interface LanePlace {
  road: DistrictRoad
  /** to the right of the centre line, as he heads: negative on the wrong side */
  u: number
  /** the part of his heading that goes south or east along the road */
  forward: number
  kind: Surface
}

/** Nothing off the asphalt, and within a junction. */
export function laneAt(map: Grid, x: number, z: number, yaw: number): LanePlace | null {
  const kind = map.surface(x, z)
  if (!isAsphalt(kind) || map.junctionAt(x, z)) return null
  let best: LanePlace | null = null
  for (const road of map.roads) {
    const u = road.axis === 'z' ? road.at - x : z - road.at
    if (Math.abs(u) > asphalt(road.type) || (best && Math.abs(u) >= Math.abs(best.u))) continue
    const forward = road.axis === 'z' ? Math.cos(yaw) : Math.sin(yaw)
    best = { road, u: forward < 0 ? -u : u, forward, kind }
  }
  return best
}
