// The lanes from junction to junction, and which one a vehicle takes next.
import { pick, type Random } from '../../../core/random'
import type { Direction } from '../../../world/junction'
import type { Pose } from '../../district/geometry'
import type { Grid } from '../../district/grid'
import { isAsphalt, type Surface } from '../../district/ground'
import type { DistrictJunction, DistrictRoad } from '../../district/records'
import { asphalt, type RoadType } from '../../district/specs'
import type { XZ } from '../routes/polyline'
import type { JunctionPath } from './junction-path'

export type LaneKind = 'car' | 'bike'

/** m from the centre line, from the inside. On a street a truck has room between those who come and the e-bikes. */
const LANES: Record<RoadType['id'], Record<LaneKind, number[]>> = {
  arterial: { car: [1.75, 5.25], bike: [8.25] },
  street: { car: [1.2], bike: [3] },
}
const STRAIGHT_ON = 0.55

/** One lane, from the edge of a junction to the edge of the next. */
export interface LaneSegment {
  id: number
  /** the number that it shares with the lanes beside it, and that of those who come towards it */
  side: number
  opposite: number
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
  /** the lanes that may follow it, and the paths into those that were needed so far */
  exits: LaneSegment[]
  paths: Map<LaneSegment, JunctionPath>
}

export const directionInto = (lane: LaneSegment, next: LaneSegment): Direction =>
  next.road === lane.road ? 'S' : Math.sin(next.yaw - lane.yaw) < 0 ? 'R' : 'L'

/** Cars turn left from the innermost lane into the innermost, and right from the outermost into the outermost. */
function mayFollow(lane: LaneSegment, next: LaneSegment): boolean {
  if (next.from !== lane.to || next.kind !== lane.kind) return false
  if (next.road === lane.road) return next.dir === lane.dir && next.u === lane.u
  const end = directionInto(lane, next) === 'L' ? 0 : -1
  return [lane, next].every(({ u, kind, road }) => u === LANES[road.type.id][kind].at(end))
}

export function segmentsOf({ roads, junctions }: Grid): LaneSegment[] {
  const segments: LaneSegment[] = []
  let sides = 0
  function addLanes(road: DistrictRoad, from: DistrictJunction, to: DistrictJunction, dir: 1 | -1): void {
    const runsSouth = road.axis === 'z'
    const start = runsSouth ? from.z + dir * from.hz : from.x + dir * from.hx
    const end = runsSouth ? to.z - dir * to.hz : to.x - dir * to.hx
    const forward: XZ = runsSouth ? [0, dir] : [dir, 0]
    const yaw = Math.atan2(...forward)
    const side = sides++
    // The two sides of a road are laid one after the other.
    const opposite = side + dir
    const shared = { side, opposite, road, dir, start, end, length: Math.abs(end - start), from, to, forward, yaw }
    for (const kind of ['car', 'bike'] as const) {
      for (const u of LANES[road.type.id][kind]) {
        const origin: XZ = runsSouth ? [road.at - dir * u, start] : [start, road.at + dir * u]
        segments.push({ id: segments.length, ...shared, kind, u, origin, exits: [], paths: new Map() })
      }
    }
  }
  for (const road of roads) {
    const crossings = junctions.filter(({ ns, ew }) => ns === road || ew === road)
    for (let i = 1; i < crossings.length; i++) {
      addLanes(road, crossings[i - 1], crossings[i], 1)
      addLanes(road, crossings[i], crossings[i - 1], -1)
    }
  }
  for (const lane of segments) lane.exits = segments.filter(next => mayFollow(lane, next))
  return segments
}

export function chooseNext({ exits, road }: LaneSegment, random: Random): LaneSegment | null {
  const straight = exits.find(next => next.road === road)
  const turns = exits.filter(next => next !== straight)
  return straight && (turns.length === 0 || random() < STRAIGHT_ON) ? straight : pick(random, turns)
}

/** The pose at `s` m from a lane's start, `shift` m to the left; written into `pose` when one is given. */
export function frame(lane: LaneSegment, s: number, shift = 0, pose: Pose = { x: 0, z: 0, yaw: 0 }): Pose {
  const { origin, forward } = lane
  pose.x = origin[0] + forward[0] * s + forward[1] * shift
  pose.z = origin[1] + forward[1] * s - forward[0] * shift
  pose.yaw = lane.yaw
  return pose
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
