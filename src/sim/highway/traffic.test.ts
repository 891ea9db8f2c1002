/*
 * Checks where highway cars may be placed, and that cars crowded on a service area's plaza
 * untangle themselves.
 */
import { expect, it } from 'vitest'
import { C } from '../../world/constants'
import { HW } from '../../world/highway/constants'
import { Sim } from '../sim'
import { coast, drive, highwayRoad, testOptions, trafficCar } from '../test-drive.fixture'

it('the town’s traffic reaches the main line, but no part of a service area', () => {
  const { world, route } = highwayRoad()
  const sim = new Sim(testOptions(1, { world }))
  const { zGore, zPlaza1 } = route.sa!
  const back = zPlaza1 + HW.SA.BN * C.SEG
  world.ensure(back + 200)
  const placed = (z0: number, z1: number) => {
    // Emptied before each try, so that a refusal comes from the kind of road and not from a car in
    // the way.
    sim.cars.length = 0
    return sim.hwSpawnIn(z0 + 1, z1 - 1)
  }
  expect(placed(zGore - 200, zGore - 100)).toBe(true)
  expect(placed(zGore, zPlaza1)).toBe(false)
  expect(placed(zPlaza1, back)).toBe(false)
})

const LONG = { type: 'bus', len: 11, w: 2.5 }

// Positions are rears, counted from the plaza's start or end. In the first case the bus, its front
// at 63, must wait: the car at 65.5 is 0.98 m aside, under the 1 m that counts as right ahead, and
// wants the same lane.
it.each<[string, (plaza: number, end: number) => [z: number, x: number, more?: object][]]>([
  [
    'between the lanes',
    plaza => [
      [plaza + 65.5, 0.84],
      [plaza + 52, 1.82, LONG],
    ],
  ],
  [
    'beside each other, each for the other’s lane',
    (_, end) => [
      [end - 33.5, 0, LONG],
      [end - 40.5, 0],
      [end - 48.6, 3.5],
    ],
  ],
  [
    'side by side at its end',
    (_, end) => [
      [end - 34.6, 0, { type: 'semi', len: 15.5, w: 2.5 }],
      [end - 37.2, 3.5],
    ],
  ],
  [
    'on the way across two lanes',
    (_, end) => [
      [end - 28.4, -1.96, { tx: 3.5 }],
      [end - 27, 0],
    ],
  ],
])('cars that wait in a service area %s drive on one after the other', (_, places) => {
  const { world, route } = highwayRoad()
  const sim = new Sim(testOptions(1, { world }))
  const { zGore, zPlaza0, zPlaza1 } = route.sa!
  world.ensure(zPlaza1 + 400)
  const saFlow = world.gores.find(({ kind }) => kind === 'sa')!.id
  const queue = places(zPlaza0, zPlaza1).map(([z, x, more]) =>
    trafficCar({ z, x, saFlow, hz: 'sa', vd: 9, v6: 9, ...more }),
  )
  // A copy, so that `queue` keeps its cars even if the simulation drops some from its own list.
  sim.cars = [...queue]
  // The player stands at the fork, within the range where the area's cars are kept.
  Object.assign(sim.p, { z: zGore, v: 0 })
  drive(sim, 40, { ...coast, brake: true })
  expect(queue.filter(({ z }) => z < zPlaza1)).toEqual([])
})
