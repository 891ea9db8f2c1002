// Round a bike that the rider has left in the way, or that he hardly moves.
import type { Point } from '../../district/geometry'
import { asphalt } from '../../district/specs'
import { approach } from '../frame-time'
import { BESIDE_RIDER, touches } from './free-distance'
import type { TrafficAgent } from './vehicles'

/** m to the left and to the right at most, and m that are left to the kerb */
const LEFT = { car: 1.1, ebike: 2.2 }
const RIGHT = 1.3
const KERB = 0.15
/** m to the side for each m ahead, besides m/s that it may slide */
const SLOPE = { car: 0.45, ebike: 0.9 }
const SLIDE = 0.15
/** m/s sideways and ahead, m before the bike within which one pulls out, and rad/s of the turn */
const SIDEWAYS = 0.9
const AHEAD = 4
const PULLING_OUT = 0.9
const FROM = 16
const TURN = 0.6
/** m: kept behind somebody beside; and what is looked at ahead, with the seconds of the other's way */
const BEHIND = 2
const ONCOMING = { way: 22, seconds: 5 }

/** m to the left and to the right at which a vehicle has room beside what stands in its lane. */
const way = { left: 0, right: 0 }

function lookForWay({ seg, shift, x, z, length, width }: TrafficAgent, standing: readonly Point[]): void {
  const [fx, fz] = seg.forward
  way.left = way.right = 0
  for (const point of standing) {
    const dx = point.x - x
    const dz = point.z - z
    const ahead = dx * fx + dz * fz
    const right = dz * fx - dx * fz - shift
    const room = width / 2 + BESIDE_RIDER + 0.05
    if (ahead <= -length / 2 - 1.5 || ahead >= FROM || Math.abs(right) >= room) continue
    way.left = Math.max(way.left, room - right)
    way.right = Math.max(way.right, room + right)
  }
}

/** Whether nobody is beside a vehicle, comes from behind or comes towards it where it would drive. */
function hasRoom(agents: readonly TrafficAgent[], agent: TrafficAgent, left: number): boolean {
  const { seg, s } = agent
  const at = seg.u - left
  for (const other of agents) {
    const isComing = other.curve || other.enters
    const lane = isComing && other.next ? other.next : other.seg
    const halves = (agent.length + other.length) / 2
    if (lane.from === seg.from && lane.to === seg.to) {
      if (lane === seg || isComing || !touches(agent, lane.u - other.shift, other, at)) continue
      const gap = other.s - s
      if (gap > -halves - BEHIND - 3 * Math.max(0, other.v - agent.v) && gap < halves + BEHIND) return false
    } else if (lane.from === seg.to && lane.to === seg.from && touches(agent, other.shift - lane.u, other, at)) {
      const gap = seg.length - s - (isComing ? 0 : other.s)
      if (gap > -halves && gap < ONCOMING.way + ONCOMING.seconds * other.v) return false
    }
  }
  return true
}

/** m to the left that a vehicle should be; as far as it is, if it can't get any further. */
function sideFor(agents: readonly TrafficAgent[], agent: TrafficAgent, standing: readonly Point[]): number {
  const { seg, shift, width, kind } = agent
  lookForWay(agent, standing)
  const { left, right } = way
  if (left === 0) return 0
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
  standing: readonly Point[],
  dt: number,
): number {
  const { shift, v } = agent
  const wanted = agent.curve || standing.length === 0 ? 0 : sideFor(agents, agent, standing)
  if (wanted === 0 && shift === 0 && agent.slant === 0) return Infinity
  agent.shift = approach(shift, wanted, Math.min(SIDEWAYS, SLIDE + SLOPE[agent.kind] * v) * dt)
  const slant = Math.atan((agent.shift - shift) / dt / Math.max(v, 2))
  agent.slant = approach(agent.slant, slant, TURN * dt)
  // Who has stood behind it pulls out first.
  if (Math.abs(agent.shift) < Math.abs(wanted) && v < 1.5 * PULLING_OUT) return PULLING_OUT
  return Math.abs(agent.shift) > 0.05 ? AHEAD : Infinity
}
