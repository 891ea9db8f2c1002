// What the drive enters into its journey: the way, the cities, and the tolls.
import { atlas } from '../atlas/atlas'
import type { TripShift } from '../career/record'
import { isNumber } from '../core/checks'
import { tollFor } from '../freight/tolls'
import { isMotorway } from './inspect'
import type { TollPassage } from './record'

export interface PaidPassage extends TollPassage {
  feeMinor: number
}

/** Appends what the list lacks, and returns that. */
export function addNew(list: string[], more: readonly string[]): string[] {
  const added = [...new Set(more)].filter(id => !list.includes(id))
  list.push(...added)
  return added
}

/** The odometer never goes back. */
export function progress({ trip: { odometer } }: TripShift, km?: number, seconds?: number, kmh?: number): void {
  if (isNumber(km) && km > odometer.km) odometer.km = km
  if (isNumber(seconds) && seconds > odometer.seconds) odometer.seconds = seconds
  if (isNumber(kmh)) odometer.maxKmh = Math.max(odometer.maxKmh, Math.round(kmh))
}

/** Every arrival is a milestone, also in a city that was seen before. */
export function arrive(shift: TripShift, city: string, roads: readonly string[] = []) {
  if (!atlas.isCity(city)) throw new Error('旅程城市无法识别')
  if (!roads.every(atlas.road)) throw new Error('旅程道路无法识别')
  const { trip, clock, today } = shift
  progress(shift, today.km)
  const firstVisit = addNew(trip.visited.cities, [city]).length > 0
  addNew(trip.visited.roads, roads)
  const { km, seconds } = trip.odometer
  trip.milestone = { index: trip.milestone.index + 1, city, clock, km, seconds }
  const arrived = trip.options.destination === city && !trip.arrived
  trip.arrived ||= arrived
  return { firstVisit, arrived }
}

/** Opens a passage on this motorway, or goes on with the one that is open. */
export function tollEnter({ trip: { toll, runId } }: TripShift, road: string): string {
  if (!isMotorway(road)) throw new Error('不是高速')
  toll.open ??= { id: `${runId}-${toll.passages + 1}`, roads: [] }
  addNew(toll.open.roads, [road])
  return toll.open.id
}

/** Charges the open passage and closes it, so nothing is charged twice. Each motorway is rounded by itself. */
export function tollPay({ trip: { toll, costs } }: TripShift): PaidPassage | null {
  const { open } = toll
  if (!open) return null
  const feeMinor = open.roads.reduce((sum, id) => sum + tollFor(atlas.road(id)!.tollMinor, 'car'), 0)
  costs.tollMinor += feeMinor
  toll.passages++
  toll.open = null
  return { ...open, feeMinor }
}
