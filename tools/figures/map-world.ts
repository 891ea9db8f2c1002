/*
 * Weighs places on the map as they are drawn, sizes packages and times the laying of roads and the
 * building of the airport. For a place, weigh opens a page, puts a car at the given spot and hour
 * and counts one picture; the figures of that place share its promise. The road figures need no
 * page and prepare their worlds before the clock starts, so that just the laying is timed.
 */
import { gzipSync } from 'node:zlib'
import { goHome } from '../../e2e/drive'
import { drawFewPixels, type GamePage } from '../../e2e/page'
import { network } from '../../src/map/network/build'
import { allRuns, roadAlong } from '../../src/map/road/drives.fixture'
import { runAlong } from '../../src/map/road/traversal'
import { airport } from '../../src/render/landmarks/airport'
import { Kit } from '../../src/render/landmarks/kit'
import type { Figure } from '../figures'
import { timed } from './map-routes'

/** The junction and leg at which the drive begins, the road position of the car, and the hour. */
const PLACES = {
  street: ['lc-r4c5', 1, 380, 8.5],
  'busiest street by night': ['lc-r1c6', 1, 200, 21],
  'busiest junction by night': ['lc-r2c4', 1, 370, 21],
  plaza: ['lc-r8c9', 2, 300, 8.5],
  hub: ['lc-r5c1', 3, 1300, 8.5],
  'sea bridge': ['nw-r3c2', 2, 1500, 8.5],
  wheel: ['hz-r2c4', 1, 360, 21],
  airport: ['lc-r8c5', 2, 1500, 8.5],
  woods: ['jc-r2c4', 1, 1360, 8.5],
} as const

type Place = (typeof PLACES)[keyof typeof PLACES]

async function weigh(game: GamePage, place: Place) {
  // An init script works on pages loaded afterwards, so it has to be added before goHome.
  await game.page.addInitScript(drawFewPixels)
  await goHome(game)
  await game.read(vq => vq.dbg.loadMap())
  // Without this wait, signs and stores could be absent from the counts.
  await game.until(vq => vq.mapArt.signs && vq.mapArt.stores)
  return game.read(({ Sim, World, carById, rng, dbg, mapWorld, mapArt }, [node, leg, z, hour]) => {
    const shift = { kind: 'day', clock: 60 * hour, end: 1e9, today: structuredClone(dbg.demo().shift.today) }
    const world = mapWorld.install(new World(1, 1, 4, 1, 1, 2), { node, leg, s: 20 })
    const sim = new Sim({ shift, world, career: {}, car: carById('c1'), chance: rng(1) })
    sim.p.z = z
    const renderer = dbg.renderer()
    // Emptying the scenery's queue after each picture lets the one that is counted later show the
    // place built and not half of it.
    for (let picture = 0; picture < 3; picture++) {
      renderer.render(sim)
      renderer.scenery.queue.buildAll()
    }
    const { info } = renderer.gl
    // By default three.js clears these counts at each render of its own. With that off and one
    // reset by hand, several passes of one picture add up.
    info.autoReset = false
    info.reset()
    renderer.render(sim)
    const { calls, triangles } = info.render
    // The quickest thousand of ten: the first frames take longer, until the browser has compiled them.
    let farView = Number.POSITIVE_INFINITY
    for (let round = 0; round < 10; round++) {
      const start = performance.now()
      for (let frame = 0; frame < 1000; frame++) {
        sim.t += 1 / 60
        mapArt.landmarks.frame(renderer, sim, true)
      }
      // A round of 1000 frames in ms reads as one frame in µs: 42 ms for the round are 42 µs a
      // frame.
      farView = Math.min(farView, performance.now() - start)
    }
    return { calls, triangles, farView }
  }, place)
}

const ROWS = { calls: ['draw calls', ''], triangles: ['triangles', ''], farView: ['horizon and moving parts', 'µs'] }

function placeFigures([name, place]: [string, Place]): Figure[] {
  let weight: ReturnType<typeof weigh> | undefined
  const keys = ['calls', 'triangles', 'farView'] as const
  // The wheel alone gets the third row, though weigh works out farView for the other places too.
  return keys.slice(0, name === 'wheel' ? 3 : 2).map(key => ({
    name: `map ${name}: ${ROWS[key][0]}`,
    unit: ROWS[key][1],
    exact: true,
    async measure(newGame) {
      weight ??= newGame().then(game => weigh(game, place))
      return (await weight)[key]
    },
  }))
}

const packageFigure = ([name, parts]: [string, string[]]): Figure => ({
  name: `map ${name}, compressed`,
  unit: 'kB',
  exact: true,
  async measure(newGame) {
    const game = await newGame()
    // The waits are set up before goHome, so that a package which arrives early isn't missed.
    // Afterwards the parts are compressed one by one and their sizes added.
    const arrived = parts.map(part => game.page.waitForResponse(new RegExp(`/${part}\\.package`)))
    await goHome(game)
    const bodies = await Promise.all(arrived.map(async response => (await response).body()))
    return bodies.reduce((sum, body) => sum + gzipSync(body).length, 0) / 1000
  },
})

const PACKAGES = { landmarks: ['landmarks'], 'pictures that are waited for': ['detail', 'ground', 'plants'] }

export const mapWorldFigures: Figure[] = [
  {
    // As in a drive, in which its scenery has been chosen in the frames before.
    name: 'map street laid',
    unit: 'ms',
    exact: true,
    measure() {
      const worlds = allRuns()
        .filter(run => run.fwd && run.edge.kind === 'street')
        .map(run => roadAlong(run))
      const times = worlds.map(world => {
        // Repeats until prepareBlock returns something true, so that no preparation is left over
        // for the timed call.
        while (!world.prepareBlock());
        return timed(() => world.block())
      })
      return times.reduce((sum, time) => sum + time, 0) / times.length
    },
  },
  {
    // As in a drive, in which the land beside it has been prepared in the frames before.
    name: 'map: longest block',
    unit: 'ms',
    exact: true,
    measure() {
      const town = roadAlong(runAlong(network().edge('hz-r3c1-hz-r3c2')!, false))
      town.block()
      for (let frame = 0; frame < 600; frame++) town.ensure(0)
      town.block()
      return timed(() => town.block())
    },
  },
  {
    name: 'map airport: longest step',
    unit: 'ms',
    measure() {
      const steps: (() => void)[] = [() => airport(kit, {})]
      const kit = new Kit({ ...Kit.apart(true).to, later: draw => steps.push(draw) }, true)
      let longest = 0
      // A step may put off further steps through later, which pushes them onto this same array. A
      // for...of loop also reaches entries added on the way, so it ends when nothing new has been
      // put off. The first step can name kit before its declaration because it doesn't run until
      // here.
      for (const step of steps) longest = Math.max(longest, timed(step))
      return longest
    },
  },
  ...Object.entries(PLACES).flatMap(placeFigures),
  ...Object.entries(PACKAGES).map(packageFigure),
]
