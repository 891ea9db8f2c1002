// A rider who follows the guide, and the street around him, for tests and measurements.
import { clamp, wrapAngle } from '../../core/math'
import { TRAFFIC } from '../constants'
import type { Point } from '../district/geometry'
import type { Grid } from '../district/grid'
import type { DeliveryRide } from './ride'
import { together } from './ride-contacts'
import type { RideIntent } from './ride-input'
import type { GuideState } from './routes/guide'
import { mixed } from './routes/polyline'
import { DeliveryTraffic } from './street/traffic'
import { DeliveryWalkers } from './street/walkers'

export const FRAME = 1 / 60

/** The place some metres along a guide's line. */
export function lineAt({ line, s }: GuideState, at: number) {
  const i = s.findIndex(length => length > at)
  return i < 0 ? line.at(-1)! : mixed(line[i - 1], line[i], (at - s[i - 1]) / (s[i] - s[i - 1]))
}

/** He steers at the line a few metres ahead, and is slower where it bends. */
export function alongTheLine(ride: DeliveryRide, state: GuideState): RideIntent {
  const angleTo = (ahead: number) => {
    const [x, z] = lineAt(state, state.progress + ahead)
    return wrapAngle(ride.yaw - Math.atan2(x - ride.x, z - ride.z))
  }
  const angle = angleTo(2.5 + ride.v * 0.3)
  const wanted = Math.max(Math.abs(angle), Math.abs(angleTo(14))) > 0.2 ? 3.5 : 9
  return { source: 'bar', x: clamp(angle * 3, -1, 1), throttle: ride.v < wanted, brake: ride.v > wanted + 1 }
}

/** The street around a rider, at dinner time unless `crowd` tells another factor. `step` is its part of a frame. */
export function busyStreet(map: Grid, ride: DeliveryRide, seed: number, crowd = 1.2) {
  const many = (count: number) => Math.round(count * crowd)
  const traffic = new DeliveryTraffic(map, { seed, cars: many(TRAFFIC.cars), bikes: many(TRAFFIC.bikes) })
  const walkers = new DeliveryWalkers(map, { seed: seed + 17, count: many(TRAFFIC.walkers) })
  traffic.seed(ride.x, ride.z)
  walkers.seed(ride.x, ride.z)
  ride.traffic = together(traffic, walkers)
  const points: Record<DeliveryRide['mode'], Point[]> = { riding: [ride], walking: [ride, ride.bike] }
  function step(dt: number): void {
    traffic.step(dt, points[ride.mode], walkers.onRoad())
    walkers.step(dt, points[ride.mode], traffic, ride.x, ride.z)
  }
  return { traffic, walkers, step }
}
