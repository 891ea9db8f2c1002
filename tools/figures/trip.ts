import { setFlagsFromString } from 'node:v8'
import { runInNewContext } from 'node:vm'
import { gzipSync } from 'node:zlib'
import { drawFewPixels } from '../../e2e/page'
import { depart, openTrip, travel } from '../../e2e/trip'
import { NO_LIMIT } from '../../src/trip/drive/open-road'
import { driveUntil, leavingBy, onTheRoad } from '../../src/trip/traveller.fixture'
import type { Figure } from '../figures'
import { timed } from './map-routes'

/** The longest motorway begins here. */
const TO_THE_LAKE = { node: 'nw-r1c3', leg: 0, ph: 'street', s: 60, lat: 0, lane: 0 } as const

function onOpenRoad(traffic: string) {
  const { sim } = leavingBy(TO_THE_LAKE.node, TO_THE_LAKE.leg, { traffic })
  driveUntil(sim, () => sim.limit() === NO_LIMIT)
  return sim
}

/** MB that are still held. */
function heldMemory(): number {
  setFlagsFromString('--expose-gc')
  runInNewContext('gc')()
  return process.memoryUsage().heapUsed / 1e6
}

export const tripFigures: Figure[] = [
  {
    name: "trip's package, compressed",
    unit: 'kB',
    exact: true,
    async measure(newGame) {
      const game = await newGame()
      const [arrived] = await Promise.all([game.page.waitForResponse(/trip\.package/), openTrip(game)])
      return gzipSync(await arrived.body()).length / 1000
    },
  },
  {
    // Beside "simulation step in the rush hour"; the driver's own thinking is in it.
    name: "trip's step on the open road in the rush",
    unit: 'µs',
    measure() {
      const sim = onOpenRoad('rush')
      const steps = 6000
      let left = steps
      return (timed(() => driveUntil(sim, () => left-- === 0)) * 1000) / steps
    },
  },
  {
    // The fog is thick from 200 m before the end of the view on: a figure below that is road that nobody sees.
    name: "trip's unbuilt road at 260 km/h, from the end of the view",
    unit: 'm',
    exact: true,
    async measure(newGame) {
      const game = await newGame()
      await game.page.addInitScript(drawFewPixels)
      await depart(game, 'weather:clear', 'traffic:empty')
      await game.read(({ dbg, TripSim }, at) => {
        const { shift, career } = dbg.sim()
        const trip = { ...shift, energy: undefined, trip: { ...shift.trip, car: 'c8' } }
        const sim = new TripSim({ shift: trip, career: { ...career, car: 'c8' }, chance: Math.random, at })
        dbg.sim = () => sim
      }, TO_THE_LAKE)
      await travel(game, '', 'sim.limit() > 200')
      return game.read(({ dbg }) => {
        const [sim, renderer] = [dbg.sim(), dbg.renderer()]
        const { scenery } = renderer
        renderer.render(sim)
        scenery.queue.buildAll()
        let most = 0
        // At 30 frames a second, as on a weak phone.
        for (let frame = 0; frame < 1200; frame++) {
          for (const _ of [1, 2]) {
            Object.assign(sim.p, { x: 0, psi: 0, v: 260 / 3.6 })
            sim.step(1 / 60, { steer: 0, gas: true, brake: false })
          }
          scenery.update(sim.world, sim.p.z, sim)
          let chunk = Math.floor(sim.p.z / 200)
          while (scenery.chunks.has(chunk)) chunk++
          most = Math.max(most, sim.p.z + renderer.view() * 5 - chunk * 200)
        }
        return most
      })
    },
  },
  {
    // To and fro between two cities: what the first half has laid out is kept, and nothing more may come.
    name: "trip's memory grown in the second half of a ticket",
    unit: 'MB',
    exact: true,
    measure() {
      const { sim } = onTheRoad({ traffic: 'empty', weather: 'changeable' })
      const driveTo = (minute: number) => {
        driveUntil(sim, () => {
          sim.energy!.level = 1
          if (!sim.nav) sim.navTo(sim.journey.milestone.city === 'qinghe' ? 'city:linchuan' : 'city:qinghe')
          return sim.shift.clock >= sim.shift.start + minute
        })
        return heldMemory()
      }
      const half = driveTo(720)
      return driveTo(1440) - half
    },
  },
]
