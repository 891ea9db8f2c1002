// Road trips for tests.
import { rng } from '../core/random'
import { newGame } from '../shell/save/defaults'
import type { Emit } from '../sim/events'
import { bringMap } from '../sim/on-map/city-map'
import { cabbie } from '../taxi/map/cabbie.fixture'
import type { TaxiMapSim } from '../taxi/map/sim'
import { start } from './departure'
import { TripSim } from './drive/sim'
import { defaults } from './options'
import { newCareerTrip, type TripOptions } from './record'

/** A save whose first trip has just begun. */
export function departed(options: Partial<TripOptions> = {}, seed = 1) {
  const save = newGame()
  if (options.origin) save.career.trip = { ...newCareerTrip(), lastStop: options.origin }
  const shift = start(save, { ...defaults({}), weather: 'clear', ...options }, seed)
  return { save, shift }
}

/** Its drive, and all that the driver is told. */
export function onTheRoad(options: Partial<TripOptions> = {}, seed = 1) {
  bringMap()
  const { save, shift } = departed(options, seed)
  const told: string[] = []
  const emit: Emit = (type, ...[text]) => void (type === 'toast' && told.push(text as string))
  return { save, told, emit, sim: new TripSim({ shift, career: save.career, chance: rng(seed), emit }) }
}

/** Follows the navigation by wheel and pedals until it holds; throws after half an hour. */
export function driveUntil(sim: TripSim, holds: () => unknown): void {
  for (let steps = 0; !holds(); steps++) {
    if (steps > 1800 * 60) throw new Error(`Stuck on ${sim.world.road}`)
    sim.world.ensure(Math.floor((sim.p.z + 600) / 5))
    cabbie(sim as unknown as TaxiMapSim)
  }
}
