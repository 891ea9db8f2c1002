/*
 * Plays the trip mode from its start page to its receipt. A scene departs with chosen weather and
 * traffic, travels towards a destination until a condition holds, and lets the simulation settle.
 * Longer scenes build on shorter ones: the receipt begins with the arrival in the city, and the
 * big map with the open road.
 */
import type { GamePage } from '../../e2e/page'
import { depart, endInPause, openTrip, travel } from '../../e2e/trip'

async function settle(game: GamePage, seconds = 0.8) {
  // The target is worked out once, before the wait: at a time of 12 the page goes on when the
  // simulation has passed 12.8.
  await game.until((vq, then) => vq.dbg.sim().t > then, seconds + (await game.read(vq => vq.dbg.sim().t)))
}

const onTheWay = (traffic: string, until: string) => async (game: GamePage) => {
  await depart(game, 'weather:clear', `traffic:${traffic}`)
  await travel(game, 'city:haizhou', until)
  await settle(game)
}

/**
 * A jam is at least three cars slower than 14 within the next 70 m of highway; cars beside or
 * behind do not count.
 */
const IN_JAM = "sim.hz === 'hw' && sim.cars.filter(({ z, v }) => v < 14 && z > sim.p.z && z < sim.p.z + 70).length > 2"

const onOpenRoad = onTheWay('normal', 'sim.limit() > 200 && sim.p.v > 28')
/**
 * An index of 0 does not end the drive, so it goes on until a later milestone.
 */
const inHaizhou = onTheWay('empty', 'sim.journey.milestone.index')

async function receipt(game: GamePage) {
  await inHaizhou(game)
  await endInPause(game)
}

export const tripScenes = {
  'trip-start': openTrip,
  async 'trip-short'(game: GamePage) {
    await receipt(game)
    await game.press('text=再出发')
  },
  async 'trip-ticket'(game: GamePage) {
    await depart(game, 'weather:snow')
    await settle(game)
  },
  async 'trip-phone-away'(game: GamePage) {
    await depart(game)
    await game.press('#btn-phone')
    await settle(game)
  },
  'trip-open-road': onOpenRoad,
  'trip-jam': onTheWay('rush', IN_JAM),
  async 'trip-landmark'(game: GamePage) {
    await depart(game, 'weather:clear', 'traffic:empty')
    await game.press('#phone >> text=好的')
    // The navigation ends where the road to the landmark begins.
    await travel(game, await game.read(vq => vq.dbg.sim().suggest.id), 'sim.ends.key')
    await game.read(({ dbg }) => {
      // 400 steps are nearly 7 s of full braking, done at once within the page, so that the car
      // has time to come to a stand before the button is looked for.
      for (let i = 0; i < 400; i++) dbg.sim().step(1 / 60, { steer: 0, gas: false, brake: true })
    })
    // Being in the document is enough here; the button need not be visible.
    await game.page.waitForSelector('[data-act="trip:end-here"]', { state: 'attached' })
    await settle(game)
  },
  async 'trip-book'(game: GamePage) {
    await inHaizhou(game)
    await game.press('#phone [data-act="nav:book"]')
    await game.page.hover('.trip-book .rb-square')
  },
  async 'trip-big-map'(game: GamePage) {
    await onOpenRoad(game)
    await game.press('#phone [data-act="nav:sheet"]')
    await game.page.hover('.ms-map')
  },
  'trip-receipt': receipt,
  async 'trip-expired'(game: GamePage) {
    await inHaizhou(game)
    await game.read(({ dbg }) => {
      // Fines and repairs are entered before the clock jumps ahead by 1500, so they are already in
      // the day's record when the slip appears.
      Object.assign(dbg.sim().shift.today, { fines: 20, repair: 44 })
      dbg.sim().shift.clock += 1500
    })
    await game.page.waitForSelector('.trip-slip')
  },
}
