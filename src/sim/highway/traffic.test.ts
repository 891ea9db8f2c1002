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
    sim.cars.length = 0
    return sim.hwSpawnIn(z0 + 1, z1 - 1)
  }
  expect(placed(zGore - 200, zGore - 100)).toBe(true)
  expect(placed(zGore, zPlaza1)).toBe(false)
  expect(placed(zPlaza1, back)).toBe(false)
})

it('cars that waited between the lanes of a service area drive on one after the other', () => {
  const { world, route } = highwayRoad()
  const sim = new Sim(testOptions(1, { world }))
  const { zGore, zPlaza0, zPlaza1 } = route.sa!
  world.ensure(zPlaza1 + 400)
  const saFlow = world.gores.find(({ kind }) => kind === 'sa')!.id
  const waiting = (z: number, x: number, more: object) => trafficCar({ z, x, saFlow, hz: 'sa', vd: 9, v6: 9, ...more })
  const end = zPlaza0 + 70
  sim.cars = [waiting(end - 4.5, 0.84, {}), waiting(end - 18, 1.82, { type: 'bus', len: 11, w: 2.5 })]
  Object.assign(sim.p, { z: zGore, v: 0 })
  const queue = [...sim.cars]
  drive(sim, 20, { ...coast, brake: true })
  expect(queue.filter(({ z }) => z < end + 20)).toEqual([])
})
