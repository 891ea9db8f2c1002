// Which way each lane may go at a junction. A set of directions is a text of the letters L, S and R in this order.
import { clamp } from '../core/math'
import { rng } from '../core/random'
import { C } from './constants'
import type { Direction, Intersection } from './junction'

/** m, the middles of the player's three lanes, from the left */
export const LANES: readonly number[] = [-C.LANE, 0, C.LANE]

/** The middle of the one that is nearest to `x`. Never a negative zero: it would not survive being stored. */
export const nearestLane = (x: number): number => clamp(Math.round(x / C.LANE), -1, 1) * C.LANE + 0

/** Chance that a car in a lane for straight on turns all the same. */
const NPC_MIDDLE_TURN_CHANCE = 0.05

/** The arrows of lane `index` (0 is the leftmost of `count`), as far as the junction has such `exits`. */
export function laneDirections(count: number, index: number, exits: string): string {
  const allowed = [...markings(count, index)].filter(d => exits.includes(d)).join('')
  return allowed || (exits.includes('S') ? 'S' : exits.charAt(0))
}

function markings(count: number, index: number): string {
  if (count === 1) return 'LSR'
  if (count === 2) return index === 0 ? 'LS' : 'SR'
  return ['SR', 'S', 'LS'][count - 1 - index] ?? 'L'
}

/** The directions for the lane centred at `lane` m. */
export function trafficTurnAllowed(
  it: Pick<Intersection, 'dir' | 'fixed' | 'noL' | 'noS' | 'noR' | 'oneIn'>,
  lane: number,
): string {
  if (it.fixed && it.dir === 'S') return 'S'
  return laneDirections(...entryLane(it, lane))
}

/** The lane centred at `lane` m before a junction, as the arrows know it. */
export function entryLane(
  it: Pick<Intersection, 'noL' | 'noS' | 'noR' | 'oneIn'>,
  lane: number,
): [count: number, index: number, exits: string] {
  const count = it.oneIn ? 5 : 3
  const exits = `${it.noL ? '' : 'L'}${it.noS ? '' : 'S'}${it.noR ? '' : 'R'}`
  return [count, clamp(Math.round(lane / C.LANE) + count - 2, 0, count - 1), exits]
}

/** Where a traffic car goes that would like to go to `wanted`; `roll` is its readiness to turn, `npcTurnRoll`. */
export function npcTurnDirection(
  count: number,
  index: number,
  exits: string,
  wanted: Direction,
  roll: number,
): Direction {
  const allowed = laneDirections(count, index, exits)
  const middle = laneDirections(count, index, 'LSR') === 'S'
  if (allowed.includes(wanted) && !(middle && !exits.includes('S'))) return wanted
  if (middle && roll < NPC_MIDDLE_TURN_CHANCE) {
    if (exits.includes('S')) return wanted
    const other = allowed[0] === 'L' ? 'R' : 'L'
    if (exits.includes(other)) return other
  }
  return (allowed.includes('S') ? 'S' : allowed[0]) as Direction
}

interface Roller {
  col: number
  v6?: number
  vd: number
  len: number
}

const rolls = new WeakMap<object, number>()

/** A car's readiness to turn: fixed for its life, and the same after it was stored and restored. */
export function npcTurnRoll(car: Roller): number {
  let roll = rolls.get(car)
  if (roll === undefined) {
    const speed = Math.round((car.v6 || car.vd) * 1e6)
    roll = rng(Math.imul(car.col + 1, 0x45d9f3b) ^ speed ^ Math.round(car.len * 100))()
    rolls.set(car, roll)
  }
  return roll
}

/** A car that becomes another record keeps its readiness. */
export const keepTurnRoll = (from: Roller, to: object): void => void rolls.set(to, npcTurnRoll(from))
