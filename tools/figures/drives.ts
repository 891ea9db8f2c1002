// What a frame costs in each career's drive, and what ten minutes in the taxi bring to light.
import { resumeRun } from '../../e2e/bus'
import { driveOff, goHome, type Roads } from '../../e2e/drive'
import { goOn } from '../../e2e/freight'
import type { GamePage } from '../../e2e/page'
import { openSave, openWith } from '../../e2e/saves'
import { depart } from '../../e2e/trip'
import { driveBus, saveWithRun } from '../../src/bus/drive/bus-driver.fixture'
import { steerTruck } from '../../src/freight/drive/pilot.fixture'
import { hauling } from '../../src/freight/haulier.fixture'
import type { FreightCareer } from '../../src/freight/record'
import type { Sim } from '../../src/sim/sim'
import { cabbie } from '../../src/taxi/map/cabbie.fixture'
import type { Figure } from '../figures'
import { enter, frameCost, framesLeftBy, longDrive, type Scene } from '../frame-cost'
import { busyDinner } from './shift'

/** Every step of the page's drive is the driver's from now on. He goes there as text, and knows nothing around him. */
async function handOver(game: GamePage, driver: string | ((sim: never) => void)): Promise<void> {
  // The page's own call of sim.step lands in driven, which ignores its arguments. It puts the real
  // step back first, because the driver calls sim.step himself and would otherwise run into driven
  // again without end, and then hooks itself in once more for the next call.
  await game.page.evaluate(`{
    const sim = VQ.dbg.sim()
    const { step } = sim
    const drive = ${driver}
    sim.step = function driven() {
      sim.step = step
      drive(sim)
      sim.step = driven
    }
  }`)
  // Ten seconds of simulated time pass first, so that whatever is measured afterwards finds the
  // driver already at work.
  await game.until(vq => vq.dbg.sim().t > 10)
}

/** Takes no order: the phone rings on. */
function cruise(sim: Sim): void {
  const input = { steer: 0, gas: false, brake: false }
  sim.autoInput(input)
  sim.step(1 / 60, input)
}

/**
 * Accepts a waiting offer before steering, within the same step. The source of cabbie is pasted in
 * and handed over as steer, since the whole has to travel to the page as one string.
 */
const takesOrders = `(steer => sim => {
  if (sim.offer) sim.accept()
  steer(sim)
})(${cabbie})`

const taxi =
  (roads: Roads, rain: object | null = null): Scene =>
  async game => {
    await goHome(game)
    await driveOff(game, roads)
    // 480 on a clock of minutes is eight in the morning, and an end of 100,000 lies far beyond a
    // drive of ten minutes. The rain goes in as an argument because the function runs in the page
    // and can't see this variable.
    await game.read(({ dbg }, rain) => void Object.assign(dbg.sim().shift, { clock: 8 * 60, end: 1e5, rain }), rain)
    await handOver(game, roads === 'map' ? takesOrders : cruise)
  }

const truck =
  (record: Partial<FreightCareer>): Scene =>
  async game => {
    const save = hauling(record)
    // Changed in the save before it is opened, so that goOn takes up a run already in transit.
    save.shift.freight.phase = 'transit'
    await openWith(game, save)
    await goOn(game)
    await handOver(game, steerTruck)
  }

/** Each goes on by itself. */
export const drives: Record<string, Scene> = {
  'taxi in the rush hour': taxi('generated'),
  'taxi in rain': taxi('generated', { a: 0, b: 1440 }),
  'taxi on the map': taxi('map'),
  async 'bus at peak'(game) {
    const save = saveWithRun()
    save.career.homeApp = 'bus'
    await openSave(game, save)
    await resumeRun(game)
    await handOver(game, driveBus)
  },
  'truck on generated roads': truck({ legacyRoads: true }),
  'truck on the map': truck({}),
  async 'road trip'(game) {
    await depart(game, 'weather:clear', 'traffic:normal')
    await game.read(vq => void vq.dbg.sim().navTo('city:haizhou'))
    await handOver(game, cabbie)
  },
  'rider’s shift at dinner': busyDinner,
}

/** One run serves all rows of a table: it has thousands of frames. */
function rowsOf<Key extends string>(
  rows: Record<Key, readonly [name: string, unit: string]>,
  run: (game: GamePage, scene: Scene) => Promise<Record<Key, number>>,
) {
  // Each drive has a result of its own. The first row to be measured starts the run and the rest
  // await the same promise, so a run that fails does so for all its rows.
  return (drive: string): Figure[] => {
    let result: Promise<Record<Key, number>> | undefined
    return (Object.keys(rows) as Key[]).map(key => ({
      name: `${rows[key][0]}, ${drive}`,
      unit: rows[key][1],
      exact: true,
      async measure(newGame) {
        result ??= newGame().then(game => run(game, drives[drive]))
        return (await result)[key]
      },
    }))
  }
}

const frameRows = rowsOf(
  {
    median: ['script a frame, median', 'ms'],
    p95: ['script a frame, 95 %', 'ms'],
    p99: ['script a frame, 99 %', 'ms'],
    mainThread: ['main thread a frame, median', 'ms'],
    painted: ['frames with a paint', '%'],
    mirror: ['a picture in the mirror every', 'frames'],
    allocated: ['allocated a frame', 'kB'],
    slowed: ['frames a second, slowed four times', '/s'],
  },
  frameCost,
)

const longRows = rowsOf(
  {
    longest: ['ten minutes: longest frame', 'ms'],
    compiled: ['ten minutes: shaders compiled', 'programs'],
    early: ['ten minutes: heap and buffers after the first', 'MB'],
    late: ['ten minutes: heap and buffers after the last', 'MB'],
  },
  longDrive,
)

/** A ride on which nobody asks anything: a question takes the map's place. */
async function besideMap(newGame: () => Promise<GamePage>): Promise<number> {
  const game = await newGame()
  await enter(game, drives['taxi on the map'])
  await game.until(({ dbg }) => dbg.sim().order)
  await game.read(({ dbg }) => {
    const sim = dbg.sim()
    // The stage is set by hand, so startTrip can follow at once without a drive to the passenger;
    // with qMax at 0 there is no room for a question.
    Object.assign(sim.order, { stage: 'ready', qMax: 0 })
    sim.startTrip()
  })
  await game.page.waitForSelector('#ph-map:not(.hidden)')
  return framesLeftBy(game, '#ph-map')
}

/**
 * Frame costs are taken for each entry of drives, the ten minutes for two taxi drives. The names
 * in that second list must be keys of drives, or the run would be given no scene.
 */
export const driveFigures: Figure[] = [
  { name: 'frames left by the phone’s map, taxi on a ride', unit: '%', exact: true, drawn: true, measure: besideMap },
  ...Object.keys(drives).flatMap(frameRows),
  ...['taxi in the rush hour', 'taxi on the map'].flatMap(longRows),
]
