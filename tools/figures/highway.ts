import { drawFewPixels, type GamePage } from '../../e2e/page'
import type { Career } from '../../src/career/record'
import { createChunk } from '../../src/render/street/builder'
import { STATIONS, sampleRun } from '../../src/render/street/highway/highway.fixture'
import { boardForHighway, pilot } from '../../src/sim/highway/pilot.fixture'
import { Sim } from '../../src/sim/sim'
import { dayShift, testOptions } from '../../src/sim/test-drive.fixture'
import { World } from '../../src/world/world'
import type { Figure } from '../figures'
import { highwayScenes } from '../scenes/highway'

function timed(work: () => unknown): number {
  const start = performance.now()
  work()
  return performance.now() - start
}

function rideInRushHour(): Sim {
  const shift = dayShift({
    clock: 7 * 60,
    bridgeVersion: 1,
    tunnelVersion: 4,
    energyVersion: 1,
    energyStationVersion: 1,
  })
  const sim = new Sim(testOptions(5, { shift, career: { score: 4.8, days: 1 } as Career }))
  boardForHighway(sim)
  while (!sim.order!.hw!.sec) pilot(sim)
  return sim
}

/** Draw calls and triangles of the road ahead; the mirrors take turns, so the lightest of some pictures counts. */
async function weigh(game: GamePage, scene: string) {
  await game.page.addInitScript(drawFewPixels)
  await highwayScenes[scene]!(game)
  return game.read(({ dbg }) => {
    const renderer = dbg.renderer()
    const { info } = renderer.gl
    info.autoReset = false
    const pictures = Array.from({ length: 6 }, () => {
      info.reset()
      renderer.render(dbg.sim())
      return { calls: info.render.calls as number, triangles: info.render.triangles as number }
    })
    return pictures.sort((a, b) => a.calls - b.calls)[0]!
  })
}

function sceneFigures(scene: string): Figure[] {
  let weight: ReturnType<typeof weigh> | undefined
  return (['calls', 'triangles'] as const).map(unit => ({
    name: `highway: ${unit}, ${scene}`,
    unit,
    exact: true,
    async measure(newGame) {
      weight ??= newGame().then(game => weigh(game, scene))
      return (await weight)[unit]
    },
  }))
}

export const highwayFigures: Figure[] = [
  {
    name: 'highway: step on the main line in the rush hour',
    unit: 'µs',
    measure() {
      const steps = 2400
      const sim = rideInRushHour()
      const drive = () => {
        for (let step = 0; step < steps; step++) pilot(sim, { pass: { sa: 1 } })
      }
      return (timed(drive) * 1000) / steps
    },
  },
  {
    name: 'highway: step in which the exit is passed',
    unit: 'ms',
    measure() {
      const sim = rideInRushHour()
      let ms = 0
      while (!sim.order!.hw!.miss) ms = timed(() => pilot(sim, { pass: { sa: 1, off: 1 } }))
      return ms
    },
  },
  {
    name: 'highway: longest drawing step at the port’s plaza',
    unit: 'ms',
    measure() {
      const world = new World(1, 1, 4, 1, 1, 2)
      const { zToll } = sampleRun(world, 1, STATIONS[2])
      // The last step makes meshes, which need a page.
      const steps = createChunk(world, Math.floor(zToll! / 200)).buildSteps(() => {})
      return Math.max(...steps.slice(0, -1).map(timed))
    },
  },
  ...['highway', 'toll', 'service-area', 'underpass'].flatMap(sceneFigures),
]
