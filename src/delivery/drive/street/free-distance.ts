// How far a vehicle's front may still move before it must stand.
import { aheadOf, type Point, rightOf } from '../../district/geometry'
import { nearestOn, type PathPlace, pathBetween, REACH } from './junction-path'
import { type RiderPoint, toRidersWay } from './rider-way'
import { GAP, isCrosswalkTaken } from './right-of-way'
import { STOP_GAP, type TrafficAgent, toJunction, touches } from './vehicles'

/** Someone on the road, and the direction he walks in. */
export interface Crosser extends Point {
  fx: number
  fz: number
}

/** m: left before a person, before the rider's bike, while one passes it, and before who comes the other way on this side */
const BEFORE_PERSON = 1.6
const BEFORE_RIDER = 2.6
const BEFORE_PASSING = 1.1
const BEFORE_ONCOMING = 8
const BEFORE_CROSSING = 1.4
/** m from the rider's middle to a vehicle's side, beyond which he isn't in its way */
export const BESIDE_RIDER = 0.9
/** m that are enough for who already has him at its side */
export const TIGHT = 0.37

const place: PathPlace = { at: 0, off: 0, turned: 0 }

/** The vehicles on each side of each road, as lists of which each one knows the next: a step allocates nothing. */
export type Sides = readonly (TrafficAgent | null)[]

/** m from its lane's start */
const along = ({ seg, s, curve, t }: TrafficAgent) => (curve ? seg.length - REACH + t * curve.length : s)

/** m between two, of which one is `way` m further on; nothing is in the way of who is ahead. */
const gapTo = (agent: TrafficAgent, other: TrafficAgent, way: number) =>
  way > 0 ? way - (agent.length + other.length) / 2 - GAP : Infinity

function behindVehicles(sides: Sides, agent: TrafficAgent): number {
  const { seg, curve, next, enters } = agent
  const at = along(agent)
  let free = Infinity
  for (let other = sides[seg.side]; other; other = other.beyond) {
    const isInWay = other.seg === seg || (!curve && !other.curve && touches(agent, other.seg.u - other.shift, other))
    if (isInWay) free = Math.min(free, gapTo(agent, other, along(other) - at))
  }
  const path = curve ?? (enters && next ? pathBetween(seg, next) : null)
  if (path) {
    const toLane = seg.length - 2 * REACH + path.length - at
    for (let other = sides[path.to.side]; other; other = other.beyond) {
      const isInWay = other.seg === path.to || touches(agent, other.seg.u - other.shift, other, path.to.u)
      if (isInWay && !other.curve) free = Math.min(free, gapTo(agent, other, toLane + other.s))
    }
  }
  if (curve || agent.shift > 0.05) return free
  for (let other = sides[seg.opposite]; other; other = other.beyond) {
    const isInWay = other.shift > 0.05 && !other.curve && touches(agent, other.shift - other.seg.u, other)
    if (isInWay) free = Math.min(free, gapTo(agent, other, seg.length - other.s - at - BEFORE_ONCOMING))
  }
  return free
}

/** Spares the exact look at most. */
const isFar = (agent: TrafficAgent, x: number, z: number, reach: number) =>
  Math.abs(x - agent.x) > reach || Math.abs(z - agent.z) > reach

/** Also notes whether the rider is `beside` it. */
function beforeRider(agent: TrafficAgent, riders: readonly RiderPoint[]): number {
  const { curve, seg, next, enters } = agent
  const path = curve ?? (enters && next ? pathBetween(seg, next) : null)
  const half = agent.length / 2
  const toStop = half + (agent.shift === 0 && !agent.passes ? BEFORE_RIDER : BEFORE_PASSING)
  let free = Infinity
  agent.beside = false
  for (const rider of riders) {
    const { x, z } = rider
    if (isFar(agent, x, z, 50)) continue
    free = Math.min(free, toRidersWay(agent, path, rider) - half - BEFORE_CROSSING)
    const ahead = aheadOf(agent, x, z)
    const clear = Math.abs(rightOf(agent, x, z)) - agent.width / 2
    if (curve && nearestOn(curve, x, z, place)) {
      const gap = place.at - agent.t * curve.length
      if (gap > 0 && place.off - agent.width / 2 < BESIDE_RIDER) free = Math.min(free, gap - toStop)
    } else if (ahead > 0 && ahead < 30 && clear < (ahead < half ? TIGHT : BESIDE_RIDER))
      free = Math.min(free, ahead - toStop)
    if (ahead > -half - 1.5 && ahead < 12 && clear < 1.6) agent.beside = true
  }
  return free
}

function beforePeople(agent: TrafficAgent, people: readonly Crosser[]): number {
  const half = agent.length / 2
  let free = Infinity
  for (const { x, z, fx, fz } of people) {
    if (isFar(agent, x, z, 22)) continue
    const ahead = aheadOf(agent, x, z)
    if (ahead <= half - 0.5 || ahead >= 20) continue
    const right = rightOf(agent, x, z)
    const isComing = right * (fz * Math.sin(agent.yaw) - fx * Math.cos(agent.yaw)) < 0
    // Beside its front corner one is in the way only if one touches it.
    const room = ahead <= half + 0.3 ? 0.3 : isComing ? 2.2 : 0.7
    if (Math.abs(right) < agent.width / 2 + room) free = Math.min(free, ahead - half - BEFORE_PERSON)
  }
  return free
}

/** Also notes whether it is the rider who has `blocked` it. */
export function freeDistance(
  sides: Sides,
  agent: TrafficAgent,
  riders: readonly RiderPoint[],
  people: readonly Crosser[],
): number {
  const { curve } = agent
  let vehicles = behindVehicles(sides, agent)
  if (curve) {
    const toCrosswalk = (1 - agent.t) * curve.length - REACH - agent.length / 2 - 0.3
    if (toCrosswalk > -agent.length / 2 && isCrosswalkTaken(curve.to, people))
      vehicles = Math.min(vehicles, toCrosswalk)
  } else if (!agent.enters) vehicles = Math.min(vehicles, toJunction(agent) - STOP_GAP)
  const toRider = beforeRider(agent, riders)
  agent.blocked = toRider < vehicles
  return Math.min(vehicles, toRider, beforePeople(agent, people))
}
