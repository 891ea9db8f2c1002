/*
 * Checks that laneObstacleGap measures along a curved road instead of straight ahead. Each row
 * puts cars or walkers into a fresh drive and asks for the gap within 60 m, where Infinity means
 * that nothing counts.
 */
import { expect, it } from 'vitest'
import type { Sim } from '../sim'
import { StraightWorld, straightDrive, trafficCar, walkerAt } from '../test-drive.fixture'

/** A bend to the right, 80 m in radius. */
class Bend extends StraightWorld {
  override block(): void {
    for (let i = 0; i < 40; i++) this.add(25 / 80, 0, 0, true)
  }
}

const people = (z: number, u: number) => (sim: Sim) =>
  Object.assign(sim, { assistPedestrians: [walkerAt(sim.world, z, u)] })

// The player's front is at 32 m, in the right lane at 3.5 m.
it.each<[string, (sim: Sim) => unknown, gap: number]>([
  ['a car in his lane', sim => sim.cars.push(trafficCar({ z: 62 })), 30],
  ['a car in the next lane', sim => sim.cars.push(trafficCar({ z: 62, x: 0 })), Number.POSITIVE_INFINITY],
  ['a car behind him', sim => sim.cars.push(trafficCar({ z: 20 })), Number.POSITIVE_INFINITY],
  ['a car too far away', sim => sim.cars.push(trafficCar({ z: 93 })), Number.POSITIVE_INFINITY],
  ['the nearer of two', sim => sim.cars.push(trafficCar({ z: 70 }), trafficCar({ z: 50 })), 18],
  ['someone who crosses', people(52.3, 3.5), 20],
  ['someone on the sidewalk', people(52.3, 6), Number.POSITIVE_INFINITY],
])('on a bend the driver has %s before him', (_, put, gap) => {
  const sim = straightDrive({ world: new Bend(1) })
  put(sim)
  // Zero digits allow less than 0.5 m of error, room for boxes turned against the road. The car at
  // 93 m is 61 m from the front, past the range.
  expect(sim.laneObstacleGap(60)).toBeCloseTo(gap, 0)
})
