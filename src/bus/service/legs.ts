// A leg earns its share of the pass money only when the bus really drove it: forwards, and without a jump.
import { isServed } from '../inspect/service'
import type { BusRun } from '../record'
import type { ServiceFact } from './result'

type Range = [from: number, to: number]

/** m: ranges this close are one */
const TOUCHING = 1e-5
/** m by which a step may begin elsewhere than the one before it ended */
const SEAM = 1

/** Whether the door can have come so far in a step in which the bus drove `distance`. */
export const isDrivable = (moved: number, distance: number, dt: number, vmax: number): boolean =>
  moved <= 2 * distance + 0.5 && moved <= Math.max(22, 1.4 * vmax) * dt + 1

/** In place: nearly always it only lengthens the last range. */
export function mergeRange(ranges: Range[], from: number, to: number): void {
  let at = 0
  while (at < ranges.length && ranges[at][1] < from - TOUCHING) at++
  const range = ranges[at]
  if (!range || range[0] > to + TOUCHING) {
    ranges.splice(at, 0, [from, to])
    return
  }
  range[0] = Math.min(range[0], from)
  range[1] = Math.max(range[1], to)
  while (at + 1 < ranges.length && ranges[at + 1][0] <= range[1] + TOUCHING) {
    range[1] = Math.max(range[1], ranges.splice(at + 1, 1)[0][1])
  }
}

/** Credits the way of the door in one step. */
export function collectTravel(run: BusRun, from: number, to: number, distance: number, dt: number): void {
  const { stations, legTravel, lastMotionDoorZ: last = from } = run
  if (!(to > from) || !isDrivable(to - from, distance, dt, run.cfgSnapshot.vehicle.vmax)) return
  if (Math.abs(from - last) > SEAM) return
  for (let leg = 0; leg < legTravel.length; leg++) {
    const start = Math.max(from, stations[leg].z)
    const end = Math.min(to, stations[leg + 1].z)
    if (end > start) mergeRange(legTravel[leg].ranges, start, end)
  }
  run.lastValidRouteZ = Math.max(run.lastValidRouteZ, to)
}

export function confirmLegs(run: BusRun, facts?: ServiceFact[]): void {
  for (let index = 0; index < run.nextStopIndex - 1; index++) {
    if (run.serviceLegs[index] || !isServed(run, index)) continue
    run.serviceLegs[index] = true
    facts?.push({ key: `${run.runId}:leg:${index}`, atSec: run.elapsedSeconds, kind: 'leg-covered', index })
  }
}
