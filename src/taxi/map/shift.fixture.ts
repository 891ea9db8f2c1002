// Shifts on the map for tests.
import type { Career } from '../../career/record'
import type { CurbTarget } from '../../map/loaded'
import { newGame } from '../../shell/save/defaults'
import { bringMap } from '../../sim/on-map/city-map'
import type { SimOptions } from '../../sim/sim'
import type { DrivenShift } from '../../sim/state'
import { dayShift, testOptions } from '../../sim/test-drive.fixture'
import { cabbie, type Habits } from './cabbie.fixture'
import { placeTarget } from './kerbs'
import { placeFor } from './places'
import { TaxiMapSim } from './sim'

/** Alone on the road; the phone rings only when a test says so. */
export class LonelyTaxi extends TaxiMapSim {
  override fillRoad(): void {}
  override traffic(): void {}
  override hwFill(): void {}
  override hwSpawn = () => false
  override saTrafficTick(): void {}
  override raceTick(): void {}
  override drawEvent(): void {}
  override listenForOrders(): void {}
}

const ROADS = { bridgeVersion: 1, tunnelVersion: 4, energyStationVersion: 1, taxiStationLayoutVersion: 2 } as const

export interface Setting {
  seed?: number
  shift?: Partial<DrivenShift>
  career?: Partial<Career>
}

/** A shift of a driver who has driven before, and all that he is told. */
export function mapShift(city = 'linchuan', { seed = 1, shift, career }: Setting = {}) {
  bringMap()
  const told: string[] = []
  const emit: SimOptions['emit'] = (type, ...[text]) => void (type === 'toast' && told.push(text as string))
  const sim = new LonelyTaxi(
    testOptions(seed, {
      shift: dayShift({ day: 1, end: 1e5, taxiMap: { city }, ...ROADS, ...shift }),
      career: { ...newGame().career, days: 12, trips: 5, ...career },
      emit,
    }),
  )
  return { sim, told }
}

export const kerbOf = (name: string, city = 'linchuan'): CurbTarget => placeTarget(placeFor(name, city)!)

/** Accepts a ride of an ordinary passenger to that kerb. */
export function take(sim: TaxiMapSim, mapDest: CurbTarget, cross?: string): void {
  // Out of town the first try only begins a wait.
  const offer = (sim.makeOffer() ?? sim.makeOffer())!
  offer.pax.tag = { id: 'normal', label: '', mul: 1 }
  Object.assign(sim, { offer: { ...offer, chase: false, mapDest, cross } })
  sim.accept()
}

/** Drives until it holds; throws after a quarter of an hour. */
export function driveUntil(sim: TaxiMapSim, holds: () => unknown, habits?: Habits): void {
  for (let steps = 0; !holds(); steps++) {
    if (steps > 900 * 60) throw new Error(`Stuck on ${sim.world.road}, in the stage ${sim.order?.stage}`)
    sim.world.ensure(Math.floor((sim.p.z + 600) / 5))
    cabbie(sim, habits)
  }
}

export const driveTo = (sim: TaxiMapSim, stage: string, habits?: Habits): void =>
  driveUntil(sim, () => sim.order?.stage === stage, habits)
