/*
 * Measures the bus game: its save, its depot, its road, its steps and the memory that it keeps.
 * Small helpers first bring a company or a ride into a typical state, and then only the work
 * itself is timed. Most of it runs in this process on test fixtures; the memory figure plays whole
 * runs in a browser page, and the scenes get their rows from a shared helper.
 */
import { driveBusUntil, endEarly } from '../../e2e/bus'
import { drawFewPixels, type GamePage } from '../../e2e/page'
import { openSave } from '../../e2e/saves'
import { goodRun, newCompany, TestDriver, veteranCompany } from '../../src/bus/company.fixture'
import { selectRoute } from '../../src/bus/depot'
import { depotModel } from '../../src/bus/depot-model'
import { driveBus, saveWithRun, TestRide } from '../../src/bus/drive/bus-driver.fixture'
import { BusSim } from '../../src/bus/drive/sim'
import { BusWorld } from '../../src/bus/drive/world'
import { stepFun } from '../../src/bus/fun/fun'
import type { FunFrame } from '../../src/bus/fun/record'
import { inspect } from '../../src/bus/inspect/save'
import { routeIds, routes } from '../../src/bus/routes'
import { start } from '../../src/bus/start-run'
import type { Save } from '../../src/career/record'
import { clone } from '../../src/core/plain-data'
import type { DriveInput } from '../../src/sim/state'
import { TICK } from '../../src/sim/test-drive.fixture'
import type { Figure } from '../figures'
import { busScenes } from '../scenes/bus'
import { sceneFigures } from './scene-weight'

/** ms of one call */
function timed(times: number, work: () => unknown): number {
  // The mean, not the median: 4 calls in 10 ms give 2.5.
  const begun = performance.now()
  for (let i = 0; i < times; i++) work()
  return (performance.now() - begun) / times
}

/** It has driven every line, and has 101 selected. */
function grownCompany(): Save {
  const save = veteranCompany()
  // Goes backwards so that the first line of the list is driven last and stays selected.
  for (const id of [...routeIds].reverse()) {
    selectRoute(save, id)
    goodRun(save)
  }
  return save
}

/**
 * A peak run of the grown company, served up to stop 6, so that the save holds a run in progress.
 */
function inMidRun(): TestDriver {
  const save = grownCompany()
  start(save, 'peak')
  return new TestDriver(save).serveUpTo(6)
}

/** Most of a leg at 60 steps a second, into the approach of the next stop. */
function serviceStep(): number {
  const { run, service, p: current } = inMidRun()
  const { doorForward, front, rear } = service.vehicle.body
  const dt = 1 / 60
  // At 10 m/s a step covers 1/6 m, so the 3500 steps below make about 583 m.
  current.v = 10
  const previous = { ...current }
  // motion and frame hold these same two position objects. The loop moves them in place and so
  // creates no new positions that would be timed as well.
  const motion = { previous, current, distance: current.v * dt, acc: 0, alat: 0 }
  const steady = { dt, previous, current, distanceM: motion.distance, stationIndex: 6, doorPhase: 'closed' }
  const frame = { ...steady, tick: run.fun!.cursor.tick, lateralAcc: 0, onboard: 10, capacity: 20 } as FunFrame
  return timed(3500, () => {
    // The old position has to be kept before the new one is set: the stretch between the two is
    // what a step has covered.
    previous.z = current.z
    current.z += motion.distance
    const { facts } = service.step(dt, current, motion)
    frame.tick++
    frame.elapsedSec = run.elapsedSeconds
    // Doors and ends of the bus are offsets from its position, forward added and the rear taken
    // off, for the old and the new position alike.
    frame.previousDoorZ = previous.z + doorForward
    frame.doorZ = current.z + doorForward
    frame.previousFrontZ = previous.z + front
    frame.frontZ = current.z + front
    frame.rearZ = current.z - rear
    stepFun(run, frame, facts)
  })
}

/** The careful driver looks around at length: what he does is noted first, and then only the steps are timed. */
function driveStep(line: string, z: number): number {
  const driver = new TestDriver(saveWithRun({ line }))
  const { save } = driver.until(() => driver.p.z >= z)
  // Two rides from equal saves. The clone is needed because a ride changes its save, and the
  // second must start where the first did.
  const [rehearsed, timedDrive] = [clone(save), save].map(it => new TestRide(it).sim)
  const inputs: DriveInput[] = []
  // Replaces step on this one ride: it notes the input and then calls the class's own method, so
  // the rehearsal drives as usual.
  rehearsed.step = (dt, input) => {
    inputs.push(input)
    BusSim.prototype.step.call(rehearsed, dt, input)
  }
  timed(2400, () => driveBus(rehearsed))
  let next = 0
  // Replays the noted inputs in order, one a step, without the driver's own thinking. The mean in
  // ms times 1000 gives µs.
  return timed(inputs.length, () => timedDrive.step(TICK, inputs[next++])) * 1000
}

/** kB by which the heap has grown from the end of a first run to the end of the fourth; each is ended after 300 m. */
async function memoryOverRuns(game: GamePage): Promise<number> {
  const save = newCompany()
  save.career.homeApp = 'bus'
  await game.page.addInitScript(drawFewPixels)
  await openSave(game, save)
  const session = await game.page.context().newCDPSession(game.page)
  const levels: number[] = []
  for (let runs = 0; runs < 4; runs++) {
    await game.press('[data-act="bus-start:peak"]')
    await game.until(vq => vq.dbg.sim()?.t > 0)
    await driveBusUntil(game, 'p.z > 300')
    await endEarly(game)
    await game.press('#bus-receipt [data-act="back"].primary')
    await game.page.waitForSelector('[data-act="bus-start:peak"]')
    // Without a collection first, garbage that merely waits to be freed would count as kept
    // memory.
    await session.send('HeapProfiler.collectGarbage')
    levels.push((await session.send('Runtime.getHeapUsage')).usedSize)
  }
  // The level after the first run is the base, so what is loaded once and stays isn't counted.
  // Bytes divided by 1000 are kB.
  return (levels[3] - levels[0]) / 1000
}

export const busFigures: Figure[] = [
  {
    // Before every write, and every passenger who boards is one.
    name: 'bus save inspected',
    unit: 'ms',
    measure() {
      // The save is prepared outside the timing, with a run under way, so the inspection has that
      // to go through too.
      const { save } = inMidRun()
      return timed(500, () => inspect(save))
    },
  },
  { name: 'bus step on 101 at peak', unit: 'µs', measure: () => driveStep('101', 60) },
  { name: 'bus step in the tour’s tunnel', unit: 'µs', measure: () => driveStep('T1', 3150) },
  ...['bus-tea', 'bus-bridge', 'bus-dock'].flatMap(scene => sceneFigures(scene, busScenes[scene])),
  {
    name: 'bus memory kept by three runs',
    unit: 'kB',
    exact: true,
    measure: async game => memoryOverRuns(await game()),
  },
  { name: 'bus service step', unit: 'µs', measure: () => serviceStep() * 1000 },
  {
    name: 'bus depot with its forecasts',
    unit: 'ms',
    measure() {
      const save = grownCompany()
      return timed(50, () => depotModel(save))
    },
  },
  {
    name: 'bus road of the tour laid',
    unit: 'ms',
    // Each call lays the whole world anew; the figure is the mean of two.
    measure: () => timed(2, () => new BusWorld(routes.T1.route, { worldGenerationVersion: 1, energyVersion: 1 })),
  },
]
