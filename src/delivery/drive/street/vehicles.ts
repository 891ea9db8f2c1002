// One car or e-bike of the traffic: what it is, where it stands, and its body.
import { clamp } from '../../../core/math'
import { aheadOf, norm, type Pose, rightOf } from '../../district/geometry'
import type { StaticContact } from '../../district/solids'
import { type JunctionPath, placeOn } from './junction-path'
import { frame, type LaneSegment } from './lanes'

export const BODIES = {
  car: { length: 4.5, width: 1.8 },
  hatch: { length: 4, width: 1.76 },
  suv: { length: 4.6, width: 1.86 },
  taxi: { length: 4.5, width: 1.8 },
  truck: { length: 6.2, width: 2.1 },
  ebike: { length: 1.9, width: 0.72 },
}
export type VehicleType = keyof typeof BODIES

export const CAR_TYPES: readonly VehicleType[] = ['car', 'hatch', 'car', 'suv', 'taxi', 'hatch', 'car', 'truck']
const COLOURS = ['#d6e1e5', '#7798a6', '#be795d', '#d1b069', '#5f6f7a', '#e9e4da', '#8a3f3a', '#3f5d4a']

/** m/s² */
export const RATES = { speedUp: 2.2, planned: 3.5, hardest: 7 }
/** m before a junction at which a vehicle's front waits, clear of the crosswalk */
export const STOP_GAP = 4.6

export interface TrafficAgent extends Pose {
  id: number
  kind: 'car' | 'ebike'
  type: VehicleType
  length: number
  width: number
  color: string
  /** its lane, and the m from that lane's start to its centre */
  seg: LaneSegment
  s: number
  /** within a junction: its way through it, and the share of it that is driven */
  curve: JunctionPath | null
  t: number
  next: LaneSegment | null
  /** Nobody else gets in its way through the junction ahead. */
  enters: boolean
  /** s for which it has waited for that though its light lets it go; whether it is time that others wait for it */
  held: number
  due: boolean
  /** the next one in the list of its side of the road */
  beyond: TrafficAgent | null
  v: number
  cruise: number
  /** s for which it has stood */
  stopped: number
  /** on the way past a parked bike: m to the left, and the angle at which it gets there */
  shift: number
  slant: number
  /** s for which it has been on its way to the side */
  passes: number
  /** the rider is alongside, or it is he alone who holds it up */
  beside: boolean
  blocked: boolean
  /** for the shift to set, when it has sounded its horn for this stop */
  honked: boolean
}

export function newVehicle(id: number, type: VehicleType, seg: LaneSegment, s: number, cruise: number): TrafficAgent {
  const kind = type === 'ebike' ? type : 'car'
  const body = { id, kind, type, ...BODIES[type], color: COLOURS[id % COLOURS.length] } as const
  const state = {
    v: 0,
    cruise,
    stopped: 0,
    enters: false,
    passes: 0,
    held: 0,
    due: false,
    beside: false,
    blocked: false,
    honked: false,
  }
  return {
    ...body,
    ...frame(seg, s),
    seg,
    s,
    curve: null,
    t: 0,
    next: null,
    beyond: null,
    shift: 0,
    slant: 0,
    ...state,
  }
}

/** From its front to the junction ahead, while it is on a lane. */
export const toJunction = (agent: TrafficAgent): number => agent.seg.length - agent.s - agent.length / 2

/** Whether two would touch if one were abreast of the other, who drives at `u` of its side. */
export const touches = (agent: TrafficAgent, u: number, other: TrafficAgent, at = agent.seg.u - agent.shift): boolean =>
  Math.abs(at - u) < (agent.width + other.width) / 2 + 0.1

export function place(agent: TrafficAgent): void {
  const { curve, length } = agent
  if (curve) {
    placeOn(curve, agent.t * curve.length, length, agent)
    // Who has just passed the rider before the junction comes back within it.
    agent.x += Math.cos(agent.yaw) * agent.shift
    agent.z -= Math.sin(agent.yaw) * agent.shift
  } else frame(agent.seg, agent.s, agent.shift, agent)
  agent.yaw += agent.slant
}

export interface VehicleContact extends StaticContact {
  agent: TrafficAgent
}

/** The body is taken a little smaller than it looks: round ends and mirrors don't count. */
export function contactWithVehicle(agent: TrafficAgent, x: number, z: number, radius: number): VehicleContact | null {
  const reach = agent.length + radius
  if (!(Math.abs(x - agent.x) < reach && Math.abs(z - agent.z) < reach)) return null
  const halfLength = Math.max(0.4, agent.length / 2 - 0.2)
  const halfWidth = Math.max(0.25, agent.width / 2 - 0.1)
  const ahead = aheadOf(agent, x, z)
  const right = rightOf(agent, x, z)
  const outAhead = ahead - clamp(ahead, -halfLength, halfLength)
  const outRight = right - clamp(right, -halfWidth, halfWidth)
  const d = norm(outAhead, outRight)
  if (d >= radius) return null
  if (d > 1e-6) return pushed(agent, outAhead / d, outRight / d, radius - d)
  const toEnd = halfLength - Math.abs(ahead)
  const toSide = halfWidth - Math.abs(right)
  return toEnd <= toSide
    ? pushed(agent, ahead < 0 ? -1 : 1, 0, toEnd + radius)
    : pushed(agent, 0, right > 0 ? 1 : -1, toSide + radius)
}

function pushed(agent: TrafficAgent, ahead: number, right: number, depth: number): VehicleContact {
  const sin = Math.sin(agent.yaw)
  const cos = Math.cos(agent.yaw)
  return { nx: sin * ahead - cos * right, nz: cos * ahead + sin * right, depth, id: `traffic:${agent.id}`, agent }
}
