import { expect, it } from 'vitest'
import { C } from '../../world/constants'
import { HW } from '../../world/highway/constants'
import { Sim } from '../sim'
import { highwayRoad, testOptions } from '../test-drive.fixture'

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
