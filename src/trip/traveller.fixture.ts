// Road trips for tests.
import { rng } from '../core/random'
import { newGame } from '../shell/save/defaults'
import type { Emit } from '../sim/events'
import { bringMap } from '../sim/on-map/city-map'
import { coast, TICK } from '../sim/test-drive.fixture'
import { cabbie } from '../taxi/map/cabbie.fixture'
import type { TaxiMapSim } from '../taxi/map/sim'
import { start } from './departure'
import { TripSim } from './drive/sim'
import { defaults } from './options'
import { newCareerTrip, type TripOptions } from './record'

/** A save whose first trip has just begun. */
export function departed(options: Partial<TripOptions> = {}, seed = 1, car = 'c1') {
  const save = newGame()
  Object.assign(save.career, { car, cars: [...new Set(['c1', car])] })
  if (options.origin) save.career.trip = { ...newCareerTrip(), lastStop: options.origin }
  const shift = start(save, { ...defaults({}), weather: 'clear', ...options }, seed)
  return { save, shift }
}

/** Its drive, and all that the driver is told. */
export function onTheRoad(options: Partial<TripOptions> = {}, seed = 1, car = 'c1') {
  bringMap()
  const { save, shift } = departed(options, seed, car)
  const told: string[] = []
  const emit: Emit = (type, ...[text]) => void (type === 'toast' && told.push(text as string))
  return { save, told, emit, sim: new TripSim({ shift, career: save.career, chance: rng(seed), emit }) }
}

/** Its drive from the start of a road that leaves a city. */
export function leavingBy(node: string, leg: number, options: Partial<TripOptions> = {}, car = 'c1') {
  const trip = onTheRoad(options, 1, car)
  const { shift, career } = trip.sim
  const at = { node, leg, ph: 'street', s: 60, lat: 0, lane: 0 } as const
  return { ...trip, sim: new TripSim({ shift, career, chance: rng(1), emit: trip.emit, at }) }
}

/** In the middle lane as on rails, with the pedal down or the cruise control alone, until it holds. */
export function race(sim: TripSim, holds: () => unknown, gas = true): void {
  for (let i = 0; !holds(); i++) {
    if (i > 200 * 60) throw new Error(`It stays at ${sim.p.v * 3.6} km/h`)
    Object.assign(sim.p, { x: 0, psi: 0 })
    sim.step(TICK, { ...coast, gas })
  }
}

/** Follows the navigation by wheel and pedals until it holds; throws after half an hour. */
export function driveUntil(sim: TripSim, holds: () => unknown): void {
  for (let steps = 0; !holds(); steps++) {
    if (steps > 1800 * 60) throw new Error(`Stuck on ${sim.world.road}`)
    sim.world.ensure(Math.floor((sim.p.z + 600) / 5))
    cabbie(sim as unknown as TaxiMapSim)
  }
}
