/*
 * Brings the taxi to moments of a ride and opens the large map or the place book over them. Each
 * scene starts from the first offer; a ride may have its destination replaced before it is
 * accepted, and is then driven until a condition holds. Scenes are functions of the page, so a
 * finished one can serve as the first part of another.
 */
import { driveUntil, firstOffer, openPlaceBook } from '../../e2e/map-taxi'
import type { GamePage } from '../../e2e/page'

async function settle(game: GamePage) {
  // The present time is read first, then the page waits until 0.6 s of the simulation's own time
  // have passed.
  await game.until((vq, now) => vq.dbg.sim().t > now + 0.6, await game.read(vq => vq.dbg.sim().t))
}

/** On the first ride, or with `to` on one to 海州. */
const riding = (until: string, to?: 'haizhou') => async (game: GamePage) => {
  await firstOffer(game)
  await game.read(({ dbg, taxiMap, mapNav }, cross) => {
    const sim = dbg.sim()
    if (cross) {
      const { edge, c, side, name, id } = taxiMap.placeFor('海州站', cross)
      // Assigning returns the offer itself, so the passenger's destination is renamed in the same
      // statement, before the offer is accepted.
      Object.assign(sim.offer, { cross, mapDest: mapNav.curbTarget(edge, c, side, name, id) }).pax.dest = name
    }
    sim.accept()
  }, to)
  await driveUntil(game, until)
  await settle(game)
}

const sheet = (before: (game: GamePage) => Promise<void>) => async (game: GamePage) => {
  await before(game)
  await game.press('#phone [data-act="nav:sheet"]')
  await game.page.hover('.ms-map')
}

export const mapTaxiScenes = {
  'map-offer': firstOffer,
  'map-pickup': riding('sim.order.z - sim.p.z < 30'),
  'map-arrival': riding("sim.order.stage === 'trip' && sim.order.destZ - sim.p.z < 45"),
  'map-drop-off': riding("sim.order.stage === 'alight'"),
  'map-toll': riding('sim.tollRoads?.length && sim.toll && !sim.toll.done && sim.toll.z - sim.p.z < 30', 'haizhou'),
  'map-sheet-near': sheet(firstOffer),
  'map-sheet-whole': sheet(riding("sim.order.stage === 'trip'", 'haizhou')),

  async 'place-book'(game: GamePage) {
    await firstOffer(game)
    await game.read(({ dbg, taxiMap }) => {
      const { career } = dbg.sim()
      // Only odd positions are kept (1, 3, 5 …), so that the book shows places found and places
      // still missing.
      const lit = taxiMap.bookPlaces('linchuan').filter((_: unknown, i: number) => i % 2)
      career.places = Object.fromEntries(lit.map(({ id }: { id: string }) => [id, 1]))
      career.roads = { 人民路: 7 }
    })
    await openPlaceBook(game)
  },
}
