// Who may drive into a junction. Nobody does before his way through is free, and then it is his until he has left it:
// so nobody meets anybody inside.
import { norm } from '../../district/geometry'
import type { Crosser } from './free-distance'
import { clearedAt, type JunctionPath, nearestOn, type PathPlace, pathBetween, REACH } from './junction-path'
import { directionInto, type LaneSegment } from './lanes'
import { type RiderPoint, toRidersWay } from './rider-way'
import { axisOf, deliveryTrafficLight, phaseLeft } from './signals'
import { RATES, STOP_GAP, type TrafficAgent, toJunction, touches } from './vehicles'
import { ZEBRA } from './walk-graph'

interface Traffic {
  agents: readonly TrafficAgent[]
  riders: readonly RiderPoint[]
  time: number
}

/** m beyond its braking distance at which one looks into the junction; by which a line may be overshot */
const LOOK = 3
const OVERSHOT = 0.3
/** m/s below which one who was on his way in counts as standing */
const STANDING = 0.5
/** m that two keep when they stand in a row */
export const GAP = 1
/** s at the line: until one no longer lets those go first who stand, takes another way, and lets nobody go first */
const PATIENCE = { standing: 2, way: 5, all: 8 }
/** Whoever turns gives way to who doesn't, and whoever turns left to all. */
const RANK = { S: 0, R: 1, L: 2, U: 3 }
/** m from which somebody on a crosswalk is let pass before one drives in */
const COMING = 9

const place: PathPlace = { at: 0, off: 0, turned: 0 }

const brakingDistance = (v: number, rate: number) => (v * v) / (2 * rate)
const rankOf = ({ from, to }: JunctionPath) => RANK[directionInto(from, to)]
const lightFor = ({ seg }: TrafficAgent, time: number) => deliveryTrafficLight(seg.to, axisOf(seg.road), time)

/** Whoever can no longer stop drives on. */
function isHeldByLight(agent: TrafficAgent, time: number): boolean {
  const toEntry = toJunction(agent)
  const toLine = toEntry - STOP_GAP
  if (toLine <= -OVERSHOT || toLine <= brakingDistance(agent.v, RATES.hardest) - 0.2) return false
  const light = lightFor(agent, time)
  return light === 'red' || (light === 'amber' && toEntry > agent.v * phaseLeft(agent.seg.to, time) - 0.5)
}

/** Whether somebody is where a lane leaves its junction, or will be there within some metres. */
export function isCrosswalkTaken({ origin, forward }: LaneSegment, people: readonly Crosser[], coming = 0): boolean {
  for (const { x, z, fx, fz } of people) {
    const dx = origin[0] + forward[0] * ZEBRA - x
    const dz = origin[1] + forward[1] * ZEBRA - z
    const away = norm(dx, dz)
    // Along the crosswalk, and not away from it.
    if (away < 3.5 || (away < coming && dx * fx + dz * fz > 0.9 * away)) return true
  }
  return false
}

/** Whether `other`, who is still on his lane, goes first. */
function comesFirst(other: TrafficAgent, path: JunctionPath, agent: TrafficAgent, time: number): boolean {
  const { next, v, due, held } = other
  if (!next || (agent.held > PATIENCE.all && !due)) return false
  const theirs = pathBetween(other.seg, next)
  if (clearedAt(path, theirs) === 0 || lightFor(other, time) === 'red') return false
  if (due) return held > agent.held
  if (rankOf(theirs) >= rankOf(path)) return false
  const toLine = toJunction(other) - STOP_GAP
  if (v < 1) return toLine < LOOK && agent.held < PATIENCE.standing
  return toLine < v * (1 + (0.7 * path.length) / Math.min(path.speed, agent.cruise))
}

/** Whether the rider is on a path, or will be before one has left it. Who rides along it is followed. */
function isInWay(rider: RiderPoint, path: JunctionPath, agent: TrafficAgent): boolean {
  const { x, z, vx, vz } = rider
  const isOn = norm(vx, vz) < 1 && nearestOn(path, x, z, place) && place.off < agent.width / 2 + 1
  return isOn || toRidersWay(agent, path, rider) < Infinity
}

/** What keeps one from a path: only other vehicles are sure to be gone soon. */
type Obstacle = 'vehicle' | 'other' | null

/** The path of somebody who is in the junction, or was let in. */
const wayOf = ({ curve, seg, next }: TrafficAgent): JunctionPath => curve ?? pathBetween(seg, next!)

/** Whether `other`, who is at the same junction, stands where `agent` has to pass. */
function blocks(other: TrafficAgent, agent: TrafficAgent, path: JunctionPath): boolean {
  const { seg, curve, s, enters, shift } = other
  // Who has just passed the rider may still stand half on this side.
  if (!curve && seg.side === path.to.opposite && touches(agent, shift - seg.u, other, path.to.u)) return true
  return !enters && seg === agent.seg && s > agent.s
}

/** Whether one waits for `other`, who is at the same junction. */
function waitsFor(other: TrafficAgent, agent: TrafficAgent, path: JunctionPath, time: number): boolean {
  const { seg, curve, s, t, enters } = other
  if (!enters) return seg !== agent.seg && comesFirst(other, path, agent, time)
  const driven = curve ? t * curve.length : s - seg.length + REACH
  return driven < clearedAt(path, wayOf(other))
}

function obstacleOn(traffic: Traffic, agent: TrafficAgent, path: JunctionPath, people: readonly Crosser[]): Obstacle {
  const { agents, riders, time } = traffic
  if (isCrosswalkTaken(path.to, people, COMING)) return 'other'
  for (const rider of riders) if (isInWay(rider, path, agent)) return 'other'
  /** m behind the junction: free to stand in, and needed by all who are on their way there */
  let room = Infinity
  let needed = agent.length + GAP
  let waits = false
  for (const other of agents) {
    if (other === agent) continue
    if (other.seg === path.to && !other.curve) {
      room = Math.min(room, other.s - other.length / 2 + brakingDistance(other.v, RATES.planned))
    } else if (other.seg.to === path.via) {
      if (blocks(other, agent, path)) return 'other'
      if (other.enters && wayOf(other).to === path.to) needed += other.length + GAP
      waits ||= waitsFor(other, agent, path, time)
    }
  }
  return needed > room ? 'other' : waits ? 'vehicle' : null
}

/** Asks for the way through the junction ahead, as soon as there is need to. */
export function askForWay(traffic: Traffic, agent: TrafficAgent, people: readonly Crosser[], dt: number): void {
  const { seg, next, v } = agent
  if (agent.curve || !next) return
  const toLine = toJunction(agent) - STOP_GAP
  // Whoever is held up on his way asks again: others may have to go first.
  if (toLine > 0 && v < STANDING) agent.enters = false
  if (toLine > brakingDistance(v, RATES.planned) + LOOK) return
  agent.due = false
  const isHeld = isHeldByLight(agent, traffic.time)
  if (isHeld) agent.enters = false
  if (agent.enters || isHeld) return

  const obstacle = obstacleOn(traffic, agent, pathBetween(seg, next), people)
  agent.enters = !obstacle
  agent.held = agent.enters || v > STANDING ? 0 : agent.held + dt
  agent.due = obstacle === 'vehicle' && agent.held > PATIENCE.way
  if (agent.held < PATIENCE.way) return
  for (const other of seg.exits) {
    if (other === next || obstacleOn(traffic, agent, pathBetween(seg, other), people)) continue
    agent.next = other
    agent.enters = true
    return
  }
}
