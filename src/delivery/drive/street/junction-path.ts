// The way through a junction: straight ahead, round an arc, and straight on. Where two of them meet, one waits.
import { boxOverlap } from '../../../sim/contact/boxes'
import { norm, type Pose } from '../../district/geometry'
import type { DistrictJunction } from '../../district/records'
import { directionInto, frame, type LaneKind, type LaneSegment } from './lanes'

/** m before a junction's edge at which a path begins, and behind it at which it ends */
export const REACH = 4.5
/** The largest body of a kind, with a little room around it. */
const BODY: Record<LaneKind, { len: number; w: number }> = {
  car: { len: 6.8, w: 2.25 },
  bike: { len: 2.3, w: 0.85 },
}
/** m that the middle of a body keeps from the kerb's corner in a right turn: a wheel of an e-bike may touch it */
const FROM_KERB: Record<LaneKind, number> = { car: 1.15, bike: 0.3 }
/** The share of a body that lies between its axles: both stay on the path, so that it turns as smoothly as a car does. */
const AXLES = 0.6
/** m/s², sideways */
const COMFORT = 2.3
/** m between two places at which bodies on two paths are compared */
const STEP = 1.2

export interface JunctionPath {
  via: DistrictJunction
  from: LaneSegment
  to: LaneSegment
  length: number
  /** m straight ahead, and the radius of the arc that follows: 0 for none */
  lead: number
  radius: number
  /** m/s */
  speed: number
  /** for other paths: m along them from where nobody is in the way of this one any more */
  cleared: Map<JunctionPath, number>
}

/** The widest arc that keeps away from a corner `a` m and `b` m from the two lanes. */
function roundCorner(a: number, b: number, away: number): number {
  const sum = a + b - away
  return sum + Math.sqrt(Math.max(0, sum * sum - a * a - b * b + away * away))
}

function pathOf(from: LaneSegment, to: LaneSegment): JunctionPath {
  const via = from.to
  const shared = { via, from, to, cleared: new Map() }
  const start = frame(from, from.length)
  const [dx, dz] = [to.origin[0] - start.x, to.origin[1] - start.z]
  /** m from the junction's edges to where the two lanes cross */
  const ahead = dx * from.forward[0] + dz * from.forward[1]
  const aside = Math.abs(dx * from.forward[1] - dz * from.forward[0])
  const way = directionInto(from, to)
  if (way === 'S') return { ...shared, length: ahead + 2 * REACH, lead: 0, radius: 0, speed: Infinity }
  const shorter = Math.min(ahead, aside)
  const room = shorter + REACH - (BODY[from.kind].len * AXLES) / 2
  const radius = way === 'L' ? shorter : Math.min(room, roundCorner(ahead, aside, FROM_KERB[from.kind]))
  const length = ahead + aside + 2 * REACH - (2 - Math.PI / 2) * radius
  return { ...shared, length, lead: ahead + REACH - radius, radius, speed: Math.sqrt(COMFORT * radius) }
}

export function pathBetween(from: LaneSegment, to: LaneSegment): JunctionPath {
  const known = from.paths.get(to)
  if (known) return known
  const path = pathOf(from, to)
  from.paths.set(to, path)
  return path
}

/** The two coordinates, of which the first is along the lane it comes from and the second towards the one it leads to. */
function pointOn({ lead, radius }: JunctionPath, at: number, out: { ahead: number; aside: number }): void {
  const bend = at - lead
  const arc = (radius * Math.PI) / 2
  if (radius === 0 || bend <= 0) {
    out.ahead = at
    out.aside = 0
  } else if (bend < arc) {
    out.ahead = lead + radius * Math.sin(bend / radius)
    out.aside = radius * (1 - Math.cos(bend / radius))
  } else {
    out.ahead = lead + radius
    out.aside = radius + bend - arc
  }
}

const front = { ahead: 0, aside: 0 }
const rear = { ahead: 0, aside: 0 }

/** Puts a body of that length `at` m of the path. */
export function placeOn(path: JunctionPath, at: number, length: number, pose: Pose): void {
  const { from, to } = path
  pointOn(path, at + (length * AXLES) / 2, front)
  pointOn(path, at - (length * AXLES) / 2, rear)
  const ahead = (front.ahead + rear.ahead) / 2 + from.length - REACH
  const aside = (front.aside + rear.aside) / 2
  const [fx, fz] = from.forward
  const [gx, gz] = to.forward
  pose.x = from.origin[0] + fx * ahead + gx * aside
  pose.z = from.origin[1] + fz * ahead + gz * aside
  const along = front.ahead - rear.ahead
  const across = front.aside - rear.aside
  pose.yaw = Math.atan2(fx * along + gx * across, fz * along + gz * across)
}

/** The place on a path that is nearest to a point: m along it, m beside it, and how far the path has turned there, 0 to 1. */
export interface PathPlace {
  at: number
  off: number
  turned: number
}

/** Nothing for a point before the path or behind it. */
export function nearestOn(path: JunctionPath, x: number, z: number, place: PathPlace): boolean {
  const { from, to, lead, radius, length } = path
  const [fx, fz] = from.forward
  const dx = x - from.origin[0] - fx * (from.length - REACH)
  const dz = z - from.origin[1] - fz * (from.length - REACH)
  const ahead = dx * fx + dz * fz
  const aside = radius === 0 ? dx * fz - dz * fx : dx * to.forward[0] + dz * to.forward[1]
  if (radius === 0 || ahead <= lead) {
    place.at = ahead
    place.off = Math.abs(aside)
    place.turned = 0
  } else if (aside < radius) {
    const angle = Math.atan2(ahead - lead, radius - aside)
    place.at = lead + radius * angle
    place.off = Math.abs(norm(ahead - lead, radius - aside) - radius)
    place.turned = (2 * angle) / Math.PI
  } else {
    place.at = lead + radius * (Math.PI / 2 - 1) + aside
    place.off = Math.abs(ahead - lead - radius)
    place.turned = 1
  }
  return place.at > 0 && place.at < length
}

const newBox = (kind: LaneKind) => ({ x: 0, z: 0, yaw: 0, th: 0, ...BODY[kind] })

function bodiesOn(path: JunctionPath) {
  return Array.from({ length: Math.ceil(path.length / STEP) + 1 }, (_, i) => {
    const box = newBox(path.from.kind)
    placeOn(path, i * STEP, box.len, box)
    box.th = Math.PI - box.yaw
    return box
  })
}

/** 0 for a path that never meets the other, and for one from the same lane: there, one follows the other. */
export function clearedAt(path: JunctionPath, other: JunctionPath): number {
  const known = path.cleared.get(other)
  if (known !== undefined) return known
  const mine = path.from === other.from ? [] : bodiesOn(path)
  const last = bodiesOn(other).findLastIndex(box => mine.some(it => boxOverlap(it, box)))
  const metres = (last + 1) * STEP
  path.cleared.set(other, metres)
  return metres
}
