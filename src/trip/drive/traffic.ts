// The evening rush that never ends: more cars at any hour, a jam on every motorway and a queue at every gate. Only the
// others are held back; the player is slowed by following them.
import { requireMap } from '../../sim/map-drive'
import { rushHour } from '../../sim/moment'
import type { Sim } from '../../sim/sim'
import type { TrafficCar } from '../../sim/traffic/car'
import { UNLIMITED } from '../../sim/traffic/following'
import { isNight, WANTED } from '../../sim/traffic/population'
import type { World } from '../../world/world'

/** times the traffic of an ordinary rush hour */
const RUSH = 1.3
/** cars in 600 m of motorway */
export const RUSH_ON_MOTORWAY = Math.round(8 * RUSH)

/** Where it begins, as a share of its motorway; m of length, of braking before it, and that it keeps from forks. */
const JAM = { at: 0.35, length: 500, lead: 400, fromForks: 600 }
/** Stop and go: m/s at the least and how much more, s and m from crest to crest, and m/s² of braking before it. */
const WAVE = { least: 6, more: 8, period: 20, length: 250, braking: 2 }
/** m from which a barrier is seen and between two looks, m/s there, and m/s² of braking */
const QUEUE = { seen: 200, step: 50, v: 1.5, braking: 1.5 }
/** m before a jam in which it is filled, and in which a new car would be noticed; so many cars in its first metres */
const FILL = { within: 450, unseen: 200, cars: 12, length: 300 }
const PROBE = 25

/** @param usual cars that the district has at this hour */
export function rushDensity(usual: number, hour: number): number {
  const base = rushHour(hour) ? WANTED.rush : isNight(hour) ? WANTED.night : WANTED.day
  return Math.round((usual * WANTED.rush * RUSH) / base)
}

/** m to the jam's beginning, 0 inside it, and null where none is near. */
function toJam(world: World, z: number): number | null {
  const s = world.segAt(z)
  if (s?.hw !== 'hw' || !s.mapAt || s.mt) return null
  const edge = requireMap().queries.edge(s.mapAt.edge)
  if (edge?.kind !== 'corridor') return null
  const d = JAM.at * edge.len - s.mapS!
  if (d > JAM.lead || d < -JAM.length) return null
  for (const fork of world.gores) if (Math.abs(fork.z - z) < JAM.fromForks) return null
  return Math.max(0, d)
}

/** m to the next jam within the range. */
export function jamAhead(world: World, z: number, range: number): number | null {
  for (let d = 0; d <= range; d += PROBE) if (toJam(world, z + d) === 0) return d
  return null
}

/**
 * Cars appear so far ahead that they have left a jam just behind a toll gate before the player gets there. So a thin jam
 * is filled while he comes up to it.
 */
export function fillJam(sim: Sim): void {
  const { world, p, cars } = sim
  const d = jamAhead(world, p.z, FILL.within)
  if (d === null || d < FILL.unseen) return
  const from = p.z + d
  for (let tries = 0; tries < FILL.cars && sim.hwCount(from, from + FILL.length) < FILL.cars; tries++) {
    const z = from + sim.chance() * FILL.length
    const s = world.segAt(z)
    if (s && toJam(world, z) === 0 && sim.hwCar(z, s)) cars[cars.length - 1].v = WAVE.least
  }
}

function queueCap(world: World, front: number): number {
  for (let d = 0; d <= QUEUE.seen; d += QUEUE.step) {
    const s = world.segAt(front + d)
    if (s?.mt && s.zb! > front) return Math.sqrt(QUEUE.v ** 2 + 2 * QUEUE.braking * (s.zb! - front))
  }
  return UNLIMITED
}

/** m/s that a car may drive at time `t`. */
export function rushCap(world: World, { z, len }: Pick<TrafficCar, 'z' | 'len'>, t: number): number {
  const cap = queueCap(world, z + len)
  const d = toJam(world, z + len)
  if (d === null) return cap
  const wave = WAVE.least + WAVE.more * (0.5 + 0.5 * Math.sin(2 * Math.PI * (t / WAVE.period + z / WAVE.length)))
  return Math.min(cap, Math.sqrt(wave ** 2 + 2 * WAVE.braking * d))
}
