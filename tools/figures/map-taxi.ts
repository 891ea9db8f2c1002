/*
 * Measures the taxi on the map from two sides. In a browser it takes the wait on a narrow line and
 * the size of the map sheets; in plain simulation it takes offers, steps and the projection of the
 * big map. The waits rest on performance.now(), which counts from the page's navigation, so no
 * start has to be noted.
 */
import { gzipSync } from 'node:zlib'
import { driveOff, goHome } from '../../e2e/drive'
import type { GamePage } from '../../e2e/page'
import { coast, TICK } from '../../src/sim/test-drive.fixture'
import { driveTo, kerbOf, mapShift, take } from '../../src/taxi/map/shift.fixture'
import { projectMapSheet } from '../../src/ui/map-sheets/big-map/project'
import { sheetFit } from '../../src/ui/map-sheets/big-map/view'
import type { Figure } from '../figures'
import { timed } from './map-routes'

function withPassenger() {
  const { sim } = mapShift()
  take(sim, kerbOf('人民医院'))
  driveTo(sim, 'trip')
  return sim
}

/** @param slower how many times slower than this machine the page's processor is */
async function onNarrowLine(newGame: () => Promise<GamePage>, slower = 1): Promise<GamePage> {
  const game = await newGame()
  // Zero switches Playwright's time limits off, as a slowed page may need longer than they allow.
  game.page.setDefaultTimeout(0)
  const device = await game.page.context().newCDPSession(game.page)
  // Throughput is in bytes a second: 200,000 × 8 bits are the 1.6 Mbit/s in the figures' names.
  // Latency is in milliseconds. The line has to be narrowed before the game is opened, or the
  // first files would come at full speed.
  const line = { offline: false, latency: 150, downloadThroughput: 200_000, uploadThroughput: 90_000 }
  await device.send('Network.emulateNetworkConditions', line)
  await device.send('Emulation.setCPUThrottlingRate', { rate: slower })
  return game
}

const secondsOf = (game: GamePage): Promise<number> => game.page.evaluate(() => performance.now() / 1000)

export const mapTaxiFigures: Figure[] = [
  {
    name: 'link opened until the map is ready, at 1.6 Mbit/s',
    unit: 's',
    async measure(newGame) {
      const game = await onNarrowLine(newGame)
      await goHome(game)
      // Holds nothing true until taxiMap is there, then gives the time itself, read in the page
      // and not after the answer's way back.
      return game.until(vq => vq.taxiMap && performance.now() / 1000)
    },
  },
  {
    name: 'link opened until the first screen, at 1.6 Mbit/s, slowed four times',
    unit: 's',
    async measure(newGame) {
      const game = await onNarrowLine(newGame, 4)
      await game.open('?debug')
      await game.page.waitForSelector('#boot-splash', { state: 'detached' })
      return secondsOf(game)
    },
  },
  {
    // Whoever presses every button at once.
    name: 'link opened until the first taxi moves, at 1.6 Mbit/s, slowed four times',
    unit: 's',
    async measure(newGame) {
      const game = await onNarrowLine(newGame, 4)
      await goHome(game)
      await driveOff(game, 'map')
      return secondsOf(game)
    },
  },
  {
    name: 'map sheets, compressed',
    unit: 'kB',
    exact: true,
    async measure(newGame) {
      const game = await newGame()
      await goHome(game)
      const [arrived] = await Promise.all([game.page.waitForResponse(/sheets\.package/), driveOff(game, 'map')])
      return gzipSync(await arrived.body()).length / 1000
    },
  },
  { name: 'map taxi made', unit: 'ms', measure: () => timed(() => mapShift(), 5) },
  {
    name: 'slowest of 200 offers on the map',
    unit: 'ms',
    measure() {
      // Two taxis, without trips and with five. i && 1 is 0 for the first offer and 1 for the
      // other 199, so the taxi without trips makes one offer and the other makes the rest.
      const taxis = [0, 5].map(trips => mapShift('linchuan', { career: { trips } }).sim)
      return Math.max(...Array.from({ length: 200 }, (_, i) => timed(() => taxis[i && 1].makeOffer())))
    },
  },
  {
    name: 'step with a passenger on the map, alone',
    unit: 'µs',
    measure() {
      const sim = withPassenger()
      return timed(() => sim.step(TICK, coast), 5000) * 1000
    },
  },
  {
    name: 'big map worked out',
    unit: 'ms',
    measure() {
      const sim = withPassenger()
      const view = sheetFit(sim, [320, 480])
      return timed(() => projectMapSheet(sim, 'dest', view, [320, 480]), 50)
    },
  },
]
