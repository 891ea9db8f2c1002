// Where the rider will be in somebody's way: he is let pass, as he comes from anywhere and may not look.
import { norm, type Point } from '../../district/geometry'
import type { Grid } from '../../district/grid'
import { type JunctionPath, nearestOn, type PathPlace, REACH } from './junction-path'
import { deliveryTrafficLight } from './signals'
import { RATES, type TrafficAgent } from './vehicles'

/** The rider, or his parked bike: his m/s and rad/s, the seconds for which he is sure to go on, and has hardly moved. */
export interface RiderPoint extends Point {
  vx: number
  vz: number
  turn: number
  sure: number
  seconds: number
}

/** s that are looked ahead, and m of his way between two looks */
const SURE = 4.5
const STEP = 1.4
/** m/s² at which he brakes before a red light */
const BRAKES = 5
/** m from his middle to his ends and to his sides, and a little more; s that are left between the two */
const HALF = 1.1
const SIDE = 0.55
const SPARE = 0.7
/** m/s from which he is on his way; rad by which he is expected to go on turning */
export const MOVES = 0.6
const TURNS = 1.2

const place: PathPlace = { at: 0, off: 0, turned: 0 }

/** Before a red light he stops, if he still can. */
export function sureWay(map: Grid, { x, z, vx, vz }: RiderPoint, time: number): number {
  const speed = norm(vx, vz)
  if (speed < 1 || map.junctionAt(x, z)) return SURE
  const axis = Math.abs(vz) > Math.abs(vx) ? 'ns' : 'ew'
  for (let seconds = speed / (2 * BRAKES); seconds < SURE; seconds += 0.5) {
    const junction = map.junctionAt(x + vx * seconds, z + vz * seconds)
    if (junction) return deliveryTrafficLight(junction, axis, time) === 'red' ? speed / (2 * BRAKES) : SURE
  }
  return SURE
}

/** s that a vehicle needs for some metres if nobody is in its way. */
function secondsFor({ v, cruise }: TrafficAgent, path: JunctionPath | null, metres: number): number {
  const top = Math.min(cruise, path?.speed ?? Infinity)
  if (v >= top) return metres / top
  const gaining = (top * top - v * v) / (2 * RATES.speedUp)
  if (metres < gaining) return (Math.sqrt(v * v + 2 * RATES.speedUp * Math.max(0, metres)) - v) / RATES.speedUp
  return (top - v) / RATES.speedUp + (metres - gaining) / top
}

function alongWay(agent: TrafficAgent, path: JunctionPath | null, rider: RiderPoint, turn: number): number {
  const { sure } = rider
  let { x, z, vx, vz } = rider
  const speed = norm(vx, vz)
  if (speed < MOVES) return Infinity
  const { seg, s, curve, t, length, width, yaw } = agent
  const fx = Math.sin(yaw)
  const fz = Math.cos(yaw)
  const driven = path ? (curve ? t * path.length : s - seg.length + REACH) : 0
  const dt = STEP / speed
  const cos = Math.cos(turn * dt)
  const sin = Math.sin(turn * dt)
  let nearest = Infinity
  for (let seconds = 0; seconds <= sure; seconds += dt) {
    const dx = x - agent.x
    const dz = z - agent.z
    let ahead = dx * fx + dz * fz
    let off = Math.abs(dz * fx - dx * fz)
    let along = vx * fx + vz * fz
    let isOnWay = !!curve || ahead < seg.length - s
    if (path && nearestOn(path, x, z, place)) {
      const { forward: from } = path.from
      const { forward: to } = path.to
      ahead = place.at - driven
      off = place.off
      along = (vx * from[0] + vz * from[1]) * (1 - place.turned) + (vx * to[0] + vz * to[1]) * place.turned
      isOnWay = true
    }
    const room = along > 0.8 * speed ? SIDE : HALF
    if (isOnWay && ahead > length / 2 && ahead < nearest && off < width / 2 + room) {
      if (secondsFor(agent, path, ahead + length / 2 + HALF) + SPARE > seconds) nearest = ahead
    }
    x += vx * dt
    z += vz * dt
    if (Math.abs(turn) * seconds > TURNS) continue
    const before = vx
    vx = vx * cos - vz * sin
    vz = before * sin + vz * cos
  }
  return nearest
}

/** m from a vehicle's middle to where he will be in its way before it is through, whether he goes on turning or not. */
export function toRidersWay(agent: TrafficAgent, path: JunctionPath | null, rider: RiderPoint): number {
  const straight = alongWay(agent, path, rider, 0)
  return Math.abs(rider.turn) < 0.05 ? straight : Math.min(straight, alongWay(agent, path, rider, rider.turn))
}
