// The day on which the map, all roads, the bus lines and the truck's terms get a new version: whoever is under way goes on.

import { beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { runningCompany, TestDriver } from '../../bus/company.fixture'
import type { Save } from '../../career/record'
import { rng } from '../../core/random'
import { type Hauling, hauling, TestHaulier } from '../../freight/haulier.fixture'
import { Life, type Work } from './life.fixture'

type Players = typeof import('./life.fixture') &
  typeof import('../../bus/company.fixture') &
  typeof import('../../freight/haulier.fixture')

/** They play tomorrow's game: its modules stand beside today's. */
let tomorrow: Players

beforeAll(async () => {
  vi.resetModules()
  vi.doMock('../../atlas/map-routes', async original => {
    const today = await original<typeof import('../../atlas/map-routes')>()
    const MAP_VERSION = today.MAP_VERSION + 1
    return { ...today, MAP_VERSION, mapRoutes: { ...today.mapRoutes, version: MAP_VERSION } }
  })
  vi.doMock('../../freight/terms', async original => {
    const { rules, ...today } = await original<typeof import('../../freight/terms')>()
    return { ...today, rules: { ...rules, version: rules.version + 1 } }
  })
  vi.doMock('../../bus/config', async original => {
    const today = await original<typeof import('../../bus/config')>()
    return { ...today, WORLD_GENERATION: today.WORLD_GENERATION + 1 }
  })
  const { routes } = await import('../../bus/routes')
  for (const { route } of Object.values(routes)) route.version++

  // Its generated roads bend a little more.
  const { ROAD_GEN } = await import('../../freight/road/recipe')
  ROAD_GEN.legacy.unshift(ROAD_GEN.current++)
  const { World } = await import('../../world/world')
  const { add } = World.prototype
  World.prototype.add = function (curve, ...values) {
    return add.call(this, this.roadGen ? curve : curve * 1.01, ...values)
  }

  tomorrow = {
    ...(await import('./life.fixture')),
    ...(await import('../../bus/company.fixture')),
    ...(await import('../../freight/haulier.fixture')),
  }
})

beforeEach(() => {
  vi.useFakeTimers({ now: new Date(2026, 11, 26) })
  return () => vi.useRealTimers()
})

async function atWork(work: Work): Promise<string> {
  const life = new Life(rng(3), 0)
  await life.begin()
  await life.start(work)
  return life.stored
}

function onTheHighway(legacyRoads?: true): string {
  const save = hauling(legacyRoads && { legacyRoads }, undefined, 'highway')
  // Today's generation is known by its toll plazas at the entrances.
  delete save.shift.freightNoEntryToll
  return JSON.stringify(new TestHaulier(save).until(({ hz }) => hz === 'hw').stored())
}

const serve = (save: Save) => new tomorrow.TestDriver(save).serveUpTo(99).save
const haul = (save: Save) => new tomorrow.TestHaulier(save as Hauling).until().save

test.each<[string, Work, () => string | Promise<string>, ((save: Save) => Save)?]>([
  ['a taxi', 'taxi', () => atWork('taxi')],
  ['a road trip', 'trip', () => atWork('trip')],
  ['a bus', 'bus', () => JSON.stringify(new TestDriver(runningCompany()).serveUpTo(3).save), serve],
  ['a truck on the map', 'freight', () => onTheHighway(), haul],
  ['a truck on generated roads', 'freight', () => onTheHighway(true), haul],
])('%s goes on to its receipt, and sets out again', async (_, work, stored, driveOn) => {
  const text = await stored()
  const life = new tomorrow.Life(rng(3), 0)
  await life.open(text)
  await life.resume()
  const { game } = life
  expect(game.sim?.over).toBe(false)
  if (driveOn) Object.assign(game, { sim: null, data: driveOn(game.data) })
  await life.finish(work)
  if (driveOn) expect(life.save.career[work as 'bus' | 'freight']!.lastReceipt).toMatchObject({ complete: true })
  await life.work(work)
})
