import { goHome } from '../../e2e/drive'
import { drawFewPixels } from '../../e2e/page'
import { network } from '../../src/map/network/build'
import { allRuns, roadAlong } from '../../src/map/road/drives.fixture'
import { runAlong } from '../../src/map/road/traversal'
import type { Figure } from '../figures'

function timed(work: () => unknown): number {
  const start = performance.now()
  work()
  return performance.now() - start
}

/** The junction and leg at which the drive begins, the road position of the car, and the hour. */
const PLACES = {
  street: ['lc-r4c5', 1, 380, 8.5],
  'busiest street by night': ['lc-r1c6', 1, 200, 21],
  'busiest junction by night': ['lc-r2c4', 1, 370, 21],
  plaza: ['lc-r8c9', 2, 300, 8.5],
  hub: ['lc-r5c1', 3, 1300, 8.5],
  'sea bridge': ['nw-r3c2', 2, 1500, 8.5],
} as const

const drawn = (what: 'calls' | 'triangles', [name, place]: [string, (typeof PLACES)[keyof typeof PLACES]]): Figure => ({
  name: `map ${name}: ${what === 'calls' ? 'draw calls' : what}`,
  unit: '',
  exact: true,
  async measure(newGame) {
    const game = await newGame()
    await game.page.addInitScript(drawFewPixels)
    await goHome(game)
    await game.read(vq => vq.dbg.loadMap())
    await game.until(vq => vq.mapArt.signs && vq.mapArt.stores)
    const info = await game.read(({ Sim, World, carById, rng, dbg, mapWorld }, [node, leg, z, hour]) => {
      const shift = { kind: 'day', clock: 60 * hour, end: 1e9, today: structuredClone(dbg.demo().shift.today) }
      const world = mapWorld.install(new World(1, 1, 4, 1, 1, 2), { node, leg, s: 20 })
      const sim = new Sim({ shift, world, career: {}, car: carById('c1'), chance: rng(1) })
      sim.p.z = z
      const renderer = dbg.renderer()
      for (let picture = 0; picture < 3; picture++) {
        renderer.render(sim)
        renderer.scenery.queue.buildAll()
      }
      const { info } = renderer.gl
      info.autoReset = false
      info.reset()
      renderer.render(sim)
      return { calls: info.render.calls, triangles: info.render.triangles }
    }, place)
    return info[what]
  },
})

export const mapWorldFigures: Figure[] = [
  {
    // Layouts are kept: only the first run is cold.
    name: 'map street laid',
    unit: 'ms',
    exact: true,
    measure() {
      const worlds = allRuns()
        .filter(run => run.fwd && run.edge.kind === 'street')
        .map(run => roadAlong(run))
      return worlds.reduce((sum, world) => sum + timed(() => world.block()), 0) / worlds.length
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
  ...Object.entries(PLACES).flatMap(place => [drawn('calls', place), drawn('triangles', place)]),
]
