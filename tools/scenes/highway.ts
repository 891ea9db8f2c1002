/*
 * Builds a table of functions by scene name, each of which brings a game page to one spot and
 * leaves it ready for a picture. Ride scenes board a highway ride and let the pilot drive until a
 * condition, passed as text, holds; town scenes skip the driving and set the taxi down at a
 * computed distance from a structure. Both kinds begin with the same preparation and end by
 * setting the clock once more, as it moves on in between. Each place appears twice, once by day
 * and once by night.
 */
import { driveOff, goHome } from '../../e2e/drive'
import { driveUntil, takePilot } from '../../e2e/highway'
import type { GamePage } from '../../e2e/page'

/** Where the pilot stops for the picture of a highway ride, and how he drives there. */
const RIDE: Record<string, [condition: string, plan?: string]> = {
  'highway-entry': ['p.z > route.gOn.z - 70'],
  highway: ['route.sec && sim.aheadCar(60)', '{ pass: { sa: 1 } }'],
  'highway-tunnel': ['sim.world.tunnelAt(p.z + 70)', '{ pass: { sa: 1 } }'],
  'highway-tunnel-inside': ['sim.world.tunnelAt(p.z - 50)', '{ pass: { sa: 1 } }'],
  'highway-gantry': ['p.z > route.gOff.z - 175'],
  'highway-fork': ['p.z > route.gOff.z + 22'],
  'highway-missed': ['route.miss', '{ pass: { off: 1 } }'],
  'service-area': ['p.z > route.sa.zPlaza0 + 50'],
  'service-store': ['p.z > route.sa.zPlaza0 + 110 && p.v < 0.1', '{ stop: route.sa.zPlaza0 + 120 }'],
  toll: ['p.z > route.zToll - 11'],
  'highway-bill': ["sim.order.stage === 'bill'"],
}

/** How far before (or behind) the first of its kind the taxi stands. */
const STRUCTURES = { underpass: ['tunnel', 45], bridge: ['bridge', -70] } as const

async function start(game: GamePage, clock: number) {
  await goHome(game)
  await driveOff(game)
  await takePilot(game)
  // The shift ends 900 after the scene's clock: 600 gives 1500, and 1320 gives 2220.
  await game.read(({ dbg }, clock) => Object.assign(dbg.sim().shift, { clock, end: clock + 900, rain: null }), clock)
}

/** The clock runs while he drives. */
async function show(game: GamePage, clock: number) {
  await game.read(async ({ dbg }, clock) => {
    const sim = dbg.sim()
    sim.shift.clock = clock
    sim.wxTick(0)
    // All that was told on the way has come at once.
    for (const id of ['toast', 'say']) document.getElementById(id)?.style.setProperty('visibility', 'hidden')
    // Eight frames pass, and the build queue is emptied after each, so that scenery which a later
    // frame asks for is built too.
    for (let picture = 0; picture < 8; picture++) {
      await new Promise(requestAnimationFrame)
      dbg.renderer().scenery.queue.buildAll()
    }
  }, clock)
}

const onRide = (place: string, clock: number) => async (game: GamePage) => {
  await start(game, clock)
  await game.page.evaluate('boardForHighway(VQ.dbg.sim(), 20)')
  // The pair in RIDE spreads into condition and plan; where a row has one entry, driveUntil gets
  // no plan.
  await driveUntil(game, ...RIDE[place])
  await show(game, clock)
}

const inTown = (place: keyof typeof STRUCTURES, clock: number) => async (game: GamePage) => {
  await start(game, clock)
  await game.read(({ dbg }, [kind, before]) => {
    const sim = dbg.sim()
    let i = 40
    // The search starts at segment 40 and ends only at a segment of this kind, so the world must
    // have one from there on.
    while (!sim.world.seg(i)[kind]) i++
    Object.assign(sim, { cars: [], onc: [], halt: true })
    // Segments are 5 apart: one found at 100 lies at z 500, which puts the taxi at 455 for the
    // underpass and at 570, past the beginning, for the bridge.
    Object.assign(sim.p, { z: 5 * i - before, v: 12 })
    sim.fillRoad()
  }, STRUCTURES[place])
  await show(game, clock)
}

/**
 * Minutes after midnight, by the suffix of the scene's name: 600 is ten in the morning, 1320 ten
 * at night.
 */
const HOURS = { '': 10 * 60, '-night': 22 * 60 }

export const highwayScenes = Object.fromEntries(
  Object.entries(HOURS).flatMap(([suffix, clock]) => [
    ...Object.keys(RIDE).map(place => [place + suffix, onRide(place, clock)] as const),
    ...(['underpass', 'bridge'] as const).map(place => [place + suffix, inTown(place, clock)] as const),
  ]),
)
