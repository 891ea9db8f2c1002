/*
 * Times the highway in the simulation and in drawing, and adds the weights of four scenes.
 * rideInRushHour boards an order and drives until its hw has a sec; both step figures go on from a
 * fresh ride of this kind. The drawing figure prepares one chunk of street at a toll plaza and
 * takes the slowest of its steps.
 */
import type { Career } from '../../src/career/record'
import { createChunk } from '../../src/render/street/builder'
import { STATIONS, sampleRun } from '../../src/render/street/highway/highway.fixture'
import { boardForHighway, pilot } from '../../src/sim/highway/pilot.fixture'
import { Sim } from '../../src/sim/sim'
import { dayShift, testOptions } from '../../src/sim/test-drive.fixture'
import { World } from '../../src/world/world'
import type { Figure } from '../figures'
import { highwayScenes } from '../scenes/highway'
import { sceneFigures } from './scene-weight'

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
      // ms is overwritten at every pass, so what remains is the time of the one step after which
      // miss was set.
      while (!sim.order!.hw!.miss) ms = timed(() => pilot(sim, { pass: { sa: 1, off: 1 } }))
      return ms
    },
  },
  {
    name: 'highway: longest drawing step at the port’s plaza',
    unit: 'ms',
    measure() {
      const world = new World(1, 1, 4, 1, 1, 2)
      // The chunk is picked by number, in lengths of 200: a zToll of 1730 would give chunk 8, as 8
      // × 200 = 1600 is the last multiple below it.
      const { zToll } = sampleRun(world, 1, STATIONS[2])
      // The last step makes meshes, which need a page.
      const steps = createChunk(world, Math.floor(zToll! / 200)).buildSteps(() => {})
      return Math.max(...steps.slice(0, -1).map(timed))
    },
  },
  ...['highway', 'toll', 'service-area', 'underpass'].flatMap(scene => sceneFigures(scene, highwayScenes[scene])),
]
