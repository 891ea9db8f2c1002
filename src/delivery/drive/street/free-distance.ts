// How far a vehicle's front may still move before it must stand. Nothing else keeps vehicles apart.
import { aheadOf, norm, type Point, rightOf } from '../../district/geometry'
import { curveBetween, directionInto, type JunctionCurve, type LaneSegment } from './lanes'
import { axisOf, deliveryTrafficLight, phaseLeft } from './signals'
import { RATES, STOP_GAP, type TrafficAgent, toJunction } from './vehicles'
import { ZEBRA } from './walk-graph'

/** Someone on the road, and the direction he walks in. */
export interface Crosser extends Point {
  fx: number
  fz: number
}

interface Traffic {
  agents: readonly TrafficAgent[]
  time: number
}

/** m: left before a person; within which a junction is looked into; by which a line may be overshot */
const BEFORE_PERSON = 1.6
const LOOK_INTO = 12
const OVERSHOT = 0.3

const brakingDistance = (v: number) => (v * v) / (2 * RATES.hardest)
const halves = (a: TrafficAgent, b: TrafficAgent) => (a.length + b.length) / 2
const lightFor = ({ seg }: TrafficAgent, time: number) => deliveryTrafficLight(seg.to, axisOf(seg.road), time)

/** At the stop line; whoever is past it, at the junction's edge. */
function toWaitingPlace(agent: TrafficAgent): number {
  const toEntry = toJunction(agent)
  return toEntry > STOP_GAP ? toEntry - STOP_GAP : toEntry
}

function behindLeader({ agents }: Traffic, agent: TrafficAgent): number {
  const { seg, s } = agent
  let free = Infinity
  for (const other of agents) {
    if (other.seg !== seg) continue
    const at = other.curve ? seg.length + other.t * other.curve.length : other.s
    if (at > s) free = Math.min(free, at - s - halves(agent, other))
  }
  return free
}

/** It counts as within the junction as soon as its front is: or two would enter for one lane, blind to each other. */
function curveOf(agent: TrafficAgent): JunctionCurve | null {
  const { curve, seg, next } = agent
  return curve ?? (next && toJunction(agent) <= -OVERSHOT ? curveBetween(seg, next) : null)
}

const toCurveEnd = ({ curve, t, seg, s }: TrafficAgent, { length }: JunctionCurve) =>
  curve ? (1 - t) * length : seg.length - s + length

/** Behind all that are in the lane it leads to, or nearer to it. */
function behindLeaderInJunction({ agents }: Traffic, agent: TrafficAgent, curve: JunctionCurve): number {
  const left = toCurveEnd(agent, curve)
  let free = Infinity
  for (const other of agents) {
    if (!other.curve && other.seg === curve.to) free = Math.min(free, left + other.s - halves(agent, other) - 0.5)
    const theirCurve = other.next === curve.to && curveOf(other)
    if (!theirCurve) continue
    const lead = left - toCurveEnd(other, theirCurve)
    if (lead > 0 || (lead === 0 && other.id < agent.id)) {
      free = Math.min(free, lead - halves(agent, other) - (theirCurve === curve ? 0 : 0.5))
    }
  }
  return free
}

/** Whoever can no longer stop drives on. */
function isHeldByLight({ time }: Traffic, agent: TrafficAgent): boolean {
  const toEntry = toJunction(agent)
  const toLine = toEntry - STOP_GAP
  if (toLine <= -OVERSHOT || toLine <= brakingDistance(agent.v) - 0.2) return false
  const light = lightFor(agent, time)
  return light === 'red' || (light === 'amber' && toEntry > agent.v * phaseLeft(agent.seg.to, time) - 0.5)
}

/** `other` comes straight on into the lane that `agent` turns right into, before he could be out of its way. */
function comesFirst(other: TrafficAgent, agent: TrafficAgent, next: LaneSegment, time: number): boolean {
  if (other.next !== next || other.seg.road !== next.road) return false
  const way = curveBetween(agent.seg, next).length + halves(agent, other) + 0.5
  const seconds = Math.sqrt((2 * way) / RATES.speedUp)
  const toEntry = toJunction(other)
  if (toEntry >= Math.max(brakingDistance(other.v) + STOP_GAP, other.v * seconds)) return false
  return lightFor(other, time) !== 'red' || toEntry < STOP_GAP - OVERSHOT
}

function isJunctionTaken({ agents, time }: Traffic, agent: TrafficAgent): boolean {
  const { seg, next } = agent
  const turnsRight = next && directionInto(seg, next) === 'R'
  for (const other of agents) {
    const { curve } = other
    if (!curve) {
      if (other.next === next && other.seg !== seg && curveOf(other)) return true
      if (turnsRight && comesFirst(other, agent, next, time)) return true
    } else if (curve.via === seg.to && (curve.from.road !== seg.road || curve.to === next)) return true
  }
  return false
}

/** Also notes whether the rider is `beside` it. */
function beforeRider(agent: TrafficAgent, points: readonly Point[]): number {
  const half = agent.length / 2
  let free = Infinity
  agent.beside = false
  for (const { x, z } of points) {
    const ahead = aheadOf(agent, x, z)
    const clear = Math.abs(rightOf(agent, x, z)) - agent.width / 2
    if (ahead > 0 && ahead < 30 && clear < 0.9) free = Math.min(free, ahead - half - BEFORE_PERSON)
    if (ahead > -half - 1.5 && ahead < 12 && clear < 1.6) agent.beside = true
  }
  return free
}

function isCrosswalkTaken({ origin, forward }: LaneSegment, people: readonly Crosser[]): boolean {
  for (const { x, z } of people) {
    if (norm(origin[0] + forward[0] * ZEBRA - x, origin[1] + forward[1] * ZEBRA - z) < 3.5) return true
  }
  return false
}

function beforePeople(agent: TrafficAgent, people: readonly Crosser[]): number {
  const half = agent.length / 2
  let free = Infinity
  for (const { x, z, fx, fz } of people) {
    const ahead = aheadOf(agent, x, z)
    if (ahead <= half + 0.3 || ahead >= 20) continue
    const right = rightOf(agent, x, z)
    const isComing = right * (fz * Math.sin(agent.yaw) - fx * Math.cos(agent.yaw)) < 0
    if (Math.abs(right) < agent.width / 2 + (isComing ? 2.2 : 0.7)) free = Math.min(free, ahead - half - BEFORE_PERSON)
  }
  return free
}

/** Also notes whether it is the rider who has `blocked` it. */
export function freeDistance(
  traffic: Traffic,
  agent: TrafficAgent,
  rider: readonly Point[],
  people: readonly Crosser[],
): number {
  const { curve, next } = agent
  const entered = curveOf(agent)
  let vehicles = entered ? behindLeaderInJunction(traffic, agent, entered) : Infinity
  let crosswalk = Infinity
  if (curve) {
    if (isCrosswalkTaken(curve.to, people)) crosswalk = (1 - agent.t) * curve.length - agent.length / 2 - 0.3
  } else {
    const toEntry = toJunction(agent)
    vehicles = Math.min(vehicles, behindLeader(traffic, agent))
    if (isHeldByLight(traffic, agent)) vehicles = Math.min(vehicles, toEntry - STOP_GAP)
    else if (toEntry > -OVERSHOT && toEntry - STOP_GAP < LOOK_INTO) {
      if (isJunctionTaken(traffic, agent)) vehicles = Math.min(vehicles, toWaitingPlace(agent))
      if (next && toEntry < LOOK_INTO && isCrosswalkTaken(next, people)) crosswalk = toWaitingPlace(agent)
    }
  }
  const toRider = beforeRider(agent, rider)
  agent.blocked = toRider < vehicles
  return Math.min(vehicles, toRider, crosswalk, beforePeople(agent, people))
}
