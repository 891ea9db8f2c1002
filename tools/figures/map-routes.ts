/*
 * Times the map's network, routes, kerbs and navigation, and weighs its package. The helper timed
 * gives the mean of one or more calls in ms. What a figure needs beforehand, such as a goal or a
 * simulated drive, is made outside the timed function, so that it does not count.
 */
import { gzipSync } from 'node:zlib'
import { goHome } from '../../e2e/drive'
import { buildNetwork, network } from '../../src/map/network/build'
import { destination } from '../../src/map/routes/destinations'
import { plan, planToStops } from '../../src/map/routes/plan'
import { energyStops } from '../../src/map/routes/stops'
import { driveFrom } from '../../src/sim/on-map/guided-drive.fixture'
import { curbSpot } from '../../src/sim/on-map/kerbs'
import { TICK } from '../../src/sim/test-drive.fixture'
import type { Figure } from '../figures'

/** ms for one call */
export function timed(work: () => unknown, calls = 1): number {
  const start = performance.now()
  // Quick work needs many calls, since a single one may be shorter than the clock can tell.
  for (let call = 0; call < calls; call++) work()
  return (performance.now() - start) / calls
}

const FAR_WEST = { node: 'jc-r1c1', leg: 3, d: 0 }
const atHome = () => driveFrom(network().start('linchuan')!).sim

export const mapRouteFigures: Figure[] = [
  {
    name: 'map package, compressed',
    unit: 'kB',
    exact: true,
    async measure(newGame) {
      const game = await newGame()
      const arrived = game.page.waitForResponse(/map\.package/)
      await goHome(game)
      return gzipSync(await (await arrived).body()).length / 1000
    },
  },
  { name: 'map built', unit: 'ms', measure: () => timed(buildNetwork) },
  {
    name: 'first bridges of the map found',
    unit: 'ms',
    measure() {
      // Built anew and not taken from network(), so that no earlier search for water crossings can
      // have left an answer behind.
      const map = buildNetwork()
      return timed(() => map.waterCrossings('haiwan'))
    },
  },
  {
    name: 'route across the map',
    unit: 'ms',
    measure() {
      const goal = destination('depot:nanwan')!
      return timed(() => plan(FAR_WEST, goal), 100)
    },
  },
  {
    name: 'routes to all energy stops',
    unit: 'ms',
    measure: () => timed(() => energyStops().map(planToStops(FAR_WEST)), 50),
  },
  {
    name: 'kerb found',
    unit: 'ms',
    measure() {
      const sim = atHome()
      return timed(() => curbSpot(sim, 900), 20)
    },
  },
  {
    name: 'navigation step',
    unit: 'µs',
    measure() {
      const sim = atHome()
      sim.navTo('city:yunhu')
      // The steps follow one another on the same sim. If 10,000 of them took 500 ms, that would be
      // 0.05 ms or 50 µs each.
      return timed(() => sim.navStep(TICK), 10_000) * 1000
    },
  },
]
