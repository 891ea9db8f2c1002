/*
 * Brings the page to moments of the freight career. Each scene builds a save for a haulier, opens
 * it and either presses through the home screen or drives the truck to a condition. Most road
 * scenes end in hold, which stops the simulation so that the truck keeps its place for the
 * picture.
 */
import { openApp, pressAction } from '../../e2e/apps'
import { driveUntil, goOn } from '../../e2e/freight'
import type { GamePage } from '../../e2e/page'
import { openWith } from '../../e2e/saves'
import { hauling, newHaulier } from '../../src/freight/haulier.fixture'
import type { FreightCareer } from '../../src/freight/record'

async function hold(game: GamePage) {
  await game.read(({ dbg }) => {
    // With an empty step the simulation no longer moves on, while the page itself keeps running
    // through the wait below.
    dbg.sim().step = () => {}
    dbg.renderer().world = null
  })
  await game.page.waitForTimeout(4000)
}

/** `before` m before a city's warehouse; at 0 the truck may be loaded. */
const atDepot = (record: Partial<FreightCareer>, before: number) => async (game: GamePage) => {
  await openWith(game, hauling(record))
  await goOn(game)
  // 0 counts as false and chooses the other condition: the truck drives until an action is
  // offered, instead of to a distance such as 50 m before the target.
  await driveUntil(game, before ? `sim.targetZ() - sim.p.z < ${before}` : 'sim.canOperate().action')
  await hold(game)
}

/** With the load aboard, on generated roads with a service area. */
const loaded = (then: (game: GamePage) => Promise<unknown>) => async (game: GamePage) => {
  const save = hauling(
    { legacyRoads: true, selected: 'freight_box' },
    ({ destination }) => destination === 'jiangcheng',
  )
  // Set in the save before it opens, so the game resumes on the road with the load and the loading
  // is skipped.
  Object.assign(save.shift.freight, { phase: 'transit', fatigue: 60 })
  await openWith(game, save)
  await goOn(game)
  await then(game)
  await hold(game)
}

/** A king run on the map, a little way out. */
async function kingRun(game: GamePage) {
  // The second argument picks the order: here the one that has a king.
  const save = hauling({ points: 24, selected: 'freight_heavy' }, ({ king }) => !!king)
  Object.assign(save.shift.freight, { phase: 'transit', fatigue: 86, health: 88.5 })
  await openWith(game, save)
  await goOn(game)
  await driveUntil(game, 'run.km > 1.5')
}

/** On the home screen after a dozen deliveries. */
const atHome =
  (app: string, ...then: string[]) =>
  async (game: GamePage) => {
    const record: Partial<FreightCareer> = {
      points: 26,
      selected: 'freight_pickup',
      totals: { runs: 12, delivered: 12, km: 400, netMinor: 300_000 },
      titles: { version: 1, counts: { steady: 6, fragile: 2, coach: 1, sway: 1, delivery: 2 } },
    }
    // The save must be open before the app, and the further actions are pressed in the order
    // given, since each may stand on a page opened by the one before.
    await openWith(game, newHaulier(record, 9000))
    await openApp(game, app)
    for (const action of then) await pressAction(game, action)
    await game.page.waitForTimeout(1000)
  }

export const freightScenes = {
  'freight-board': atHome('business:freight'),
  'freight-garage': atHome('business:freight', 'garage'),
  'freight-wall': atHome('app:titles'),
  async 'freight-king'(game: GamePage) {
    await kingRun(game)
    await hold(game)
  },
  // Leaves out hold, so the drive goes on behind the map.
  async 'freight-map'(game: GamePage) {
    await kingRun(game)
    await game.press('#phone [data-act="nav:sheet"]')
    await game.page.hover('.ms-map')
  },
  'freight-van': atDepot({ city: 'linchuan' }, 0),
  'freight-pickup': atDepot({ city: 'qinghe', selected: 'freight_pickup' }, 50),
  'freight-box': atDepot({ city: 'jiangcheng', selected: 'freight_box' }, 50),
  'freight-heavy': atDepot({ city: 'haizhou', selected: 'freight_heavy' }, 50),
  'freight-mountain': atDepot({ city: 'yunling', legacyRoads: true }, 50),
  'freight-road': loaded(game => driveUntil(game, 'sim.p.z > 265')),
  'freight-nap': loaded(async game => {
    await driveUntil(game, 'sim.storeZone()', '{ pass: [] }')
    // Aims 12 past the start of the store's zone and waits until the truck has stood there; the
    // nap is started only then.
    await driveUntil(game, 'sim.stood > 0', '{ stop: sim.storeZone().z0 + 12 }')
    await game.read(vq => vq.dbg.sim().startNap())
  }),
}
