// Cars that the drive knows nothing of: those of a highway's other carriageway, and those above an underpass. Where they
// are follows from the time alone, so they meet nobody and stay in place however the camera turns.
import { CLOCK_RATE } from '../../sim/moment'
import type { VehicleType } from '../../sim/traffic/car'
import { C } from '../../world/constants'
import { HW } from '../../world/highway/constants'
import type { Gore } from '../../world/highway/route'
import type { World } from '../../world/world'
import type { SceneObject } from '../scene-object'
import type { Range } from '../streaming/visibility'
import { APPROACH, portalBehind } from '../street/highway/opposite-road'
import { CARDEF } from './vehicles/table'

export interface TimedCar {
  type: VehicleType
  /** m along the road at time 0, and m/s against it */
  offset: number
  v: number
  /** m, the middle of its lane */
  x: number
  col: number
}

/** m after which each car comes again, and by which all are set back */
const PERIOD = 1000
const SET_BACK = 60
/** m, the lane next to the median */
const INNER_LANE = -9

const row = (type: VehicleType, offset: number, v: number, lane: number, col: number): TimedCar => ({
  type,
  offset,
  v,
  x: INNER_LANE - lane * C.LANE,
  col,
})

const ONC = [
  row('car', 37, 27, 0, 3),
  row('semi', 160, 21, 2, 1),
  row('suv', 290, 29, 1, 6),
  row('car', 410, 25, 2, 0),
  row('bus', 540, 24, 1, 2),
  row('hatch', 650, 30, 0, 4),
  row('car', 760, 26, 1, 1),
  row('truck', 880, 23, 2, 0),
  row('suv', 950, 28, 0, 8),
]

/** The fork at which the road ahead leaves the highway: the other carriageway goes straight on there. */
function forkLeft({ gores }: World, z: number): Gore | null {
  for (const fork of gores) {
    if (fork.kind === 'on' || fork.dir === 'S') continue
    const reach = fork.ghostMax ?? C.SEG * (fork.kind === 'sa' ? HW.SA_LEN : HW.MAIN_STUB)
    if (z >= fork.z && z < fork.z + reach) return fork
  }
  return null
}

/** Behind an entry the other carriageway is scenery of the fork, and ends in a hill: where its cars drive in. */
function tunnelBehindEntry(road: World): number {
  const entry = road.gores.find(({ kind, dir }) => kind === 'on' && dir !== 'S')
  return entry ? portalBehind(road, entry).portal : Number.NaN
}

/**
 * Calls `place` for each car of the other carriageway within a range; `phase` tells the copies of one apart, and `fork`
 * is where the road has left it.
 */
export function oppositeFlow(
  road: World,
  t: number,
  { from, to }: Range,
  place: (car: TimedCar, z: number, phase: number, fork: Gore | null) => void,
): void {
  const tunnel = tunnelBehindEntry(road)
  for (let i = 0; i < ONC.length; i++) {
    const car = ONC[i]
    const base = car.offset - SET_BACK - car.v * t
    for (let k = Math.ceil((from - base) / PERIOD); base + k * PERIOD <= to; k++) {
      const z = base + k * PERIOD
      const isBeforeHill = z < tunnel + APPROACH && z + CARDEF[car.type].L / 2 > tunnel
      const isBeside = isBeforeHill || !!road.segAt(z)?.opp
      const fork = isBeside ? null : forkLeft(road, z)
      if (isBeside || fork) place(car, z, i + k, fork)
    }
  }
}

/** s since the shift began: the cars above an underpass go on where they were when it is resumed. */
export function surfaceTime({ shift, t }: SceneObject): number {
  const time = ((shift?.clock ?? Number.NaN) - (shift?.start ?? Number.NaN)) / CLOCK_RATE
  return Number.isFinite(time) ? time : t
}
