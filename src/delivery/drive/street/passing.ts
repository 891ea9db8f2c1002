// Round a bike that the rider has left in the way, or that he hardly moves.
import { clamp } from '../../../core/math'
import { asphalt } from '../../district/specs'
import { approach } from '../frame-time'
import { BESIDE_RIDER, TIGHT } from './free-distance'
import { REACH } from './junction-path'
import type { LaneSegment } from './lanes'
import type { RiderPoint } from './rider-way'
import { type TrafficAgent, touches } from './vehicles'

/** m to the left and to the right at most, and m that are left to the kerb */
const LEFT = { car: 1.1, ebike: 2.2 }
const RIGHT = 1.3
const KERB = 0.15
/** m to the side for each m ahead, besides m/s that it may slide */
const SLOPE = { car: 0.45, ebike: 0.9 }
const SLIDE = 0.15
/** s after which the rider, or what he has left, counts as standing; and after which there is no other way out */
const STANDS = 1.5
const STUCK = 6
/** m/s sideways and ahead, m before the bike within which one pulls out, and rad/s of the turn */
const SIDEWAYS = 0.9
const AHEAD = 4
const PULLING_OUT = 0.9
const CREEPING = 0.3
const FROM = 16
const TURN = 0.6
/** rad by which it turns at most meanwhile, and m by which its corners swing towards those who come */
const MOST_SLANT = 0.14
const SWING = 0.3
/** m: kept behind somebody beside; and what is looked at ahead, with the seconds of the other's way */
const BEHIND = 2
const ONCOMING = { way: 22, seconds: 5 }

/** m to the left and to the right at which a vehicle has room beside what stands in its lane. */
const way = { left: 0, right: 0 }

function lookForWay({ seg, shift, x, z, length, width }: TrafficAgent, riders: readonly RiderPoint[]): void {
  const [fx, fz] = seg.forward
  way.left = way.right = 0
  for (const rider of riders) {
    const dx = rider.x - x
    const dz = rider.z - z
    const ahead = dx * fx + dz * fz
    const right = dz * fx - dx * fz - shift
    const room = width / 2 + BESIDE_RIDER + 0.05
    if (ahead <= -length / 2 - 1.5 || ahead >= FROM || Math.abs(right) >= room) continue
    // Who has him at its side stays as it is: its rear would swing towards him. So does who passes him as he rides off.
    const isBeside = ahead < length / 2 && Math.abs(right + shift) > width / 2 + TIGHT
    const stays = isBeside || rider.seconds < STANDS
    way.left = Math.max(way.left, stays ? Math.min(room - right, shift) : room - right)
    way.right = Math.max(way.right, stays ? Math.min(room + right, -shift) : room + right)
  }
}

/** Whether one who is `s` m into a lane leaves a vehicle no room to drive so far to the left. */
function isInWay(agent: TrafficAgent, left: number, other: TrafficAgent, lane: LaneSegment, s: number): boolean {
  const { seg } = agent
  const at = seg.u - left
  const halves = (agent.length + other.length) / 2
  if (lane.from === seg.from && lane.to === seg.to) {
    if (lane === seg || !touches(agent, lane.u - other.shift, other, at)) return false
    const gap = s - agent.s
    return gap > -halves - BEHIND - 3 * Math.max(0, other.v - agent.v) && gap < halves + BEHIND
  }
  if (lane.from !== seg.to || lane.to !== seg.from || !touches(agent, other.shift - lane.u + SWING, other, at))
    return false
  const gap = seg.length - agent.s - s
  return gap > -halves && gap < ONCOMING.way + ONCOMING.seconds * other.v
}

/** Whether nobody is beside a vehicle, comes from behind or comes towards it where it would drive. */
function hasRoom(agents: readonly TrafficAgent[], agent: TrafficAgent, left: number): boolean {
  for (const other of agents) {
    const { seg, s, curve, t, enters, next } = other
    const lane = curve ? curve.to : seg
    // Who still comes out of the junction behind may be beside it already.
    if (isInWay(agent, left, other, lane, curve ? REACH - (1 - t) * curve.length : s)) return false
    // Who is on his way through the junction ahead comes towards it; behind it he is followed.
    const comes = (curve || enters) && next?.from === agent.seg.to
    if (comes && isInWay(agent, left, other, next, 0)) return false
  }
  return true
}

/** m to the left that a vehicle should be; as far as it is, if it can't get any further. */
function sideFor(agents: readonly TrafficAgent[], agent: TrafficAgent, riders: readonly RiderPoint[]): number {
  const { seg, shift, width, kind } = agent
  lookForWay(agent, riders)
  const { left, right } = way
  if (left === 0 && right === 0) return 0
  const toKerb = asphalt(seg.road.type) - KERB - width / 2 - seg.u
  if (shift >= 0 && left <= LEFT[kind] && (left <= shift || hasRoom(agents, agent, left))) return left
  if (shift <= 0 && right <= Math.min(RIGHT, toKerb) && (right <= -shift || hasRoom(agents, agent, -right)))
    return -right
  return shift
}

/** Moves a vehicle round what stands in its lane, and tells the speed that this allows. */
export function passStanding(
  agents: readonly TrafficAgent[],
  agent: TrafficAgent,
  riders: readonly RiderPoint[],
  dt: number,
): number {
  const { shift, v } = agent
  const wanted = agent.curve ? 0 : sideFor(agents, agent, riders)
  const passed = agent.passes
  agent.passes = 0
  if (wanted === 0 && shift === 0 && agent.slant === 0) return Infinity
  // Wheels that stand don't slide, unless there is no other way out.
  const slide = v > 0.05 || (agent.blocked && passed > STUCK) ? SLIDE : 0
  // Whoever comes back from the kerb straightens out in time: its nose would swing towards those who come.
  const slope = wanted === 0 && shift < 0 ? Math.min(SLOPE[agent.kind], -shift / agent.length) : SLOPE[agent.kind]
  agent.shift = approach(shift, wanted, Math.min(SIDEWAYS, slide + slope * v) * dt)
  const slant = clamp((agent.shift - shift) / dt / Math.max(v, 2), -MOST_SLANT, MOST_SLANT)
  agent.slant = approach(agent.slant, slant, TURN * dt)
  // Who has stood behind it pulls out first.
  if (Math.abs(agent.shift) < Math.abs(wanted)) {
    agent.passes = passed + dt
    if (v < 1.5 * PULLING_OUT) return agent.blocked ? CREEPING : PULLING_OUT
  }
  // Half-way out it waits for its gap where it is: further on it would have no room left to pull out.
  if (wanted !== 0 && wanted < way.left && -wanted < way.right) return 0
  return Math.abs(agent.shift) > 0.05 ? AHEAD : Infinity
}
