/*
 * Brings the page to moments of the bus career, at the wheel and at home. For a moment on the road
 * a test driver first covers most of the way without a browser; its save is then opened in the
 * page, and only the last stretch is driven there. The scenes at home start from a company that
 * has finished some runs, and differ in whether the last receipt has been acknowledged.
 */
import { openApp } from '../../e2e/apps'
import { driveBusUntil, resumeRun } from '../../e2e/bus'
import type { GamePage } from '../../e2e/page'
import { openSave } from '../../e2e/saves'
import { goodRun, newCompany, TestDriver, veteranCompany } from '../../src/bus/company.fixture'
import { selectRoute } from '../../src/bus/depot'
import { saveWithRun } from '../../src/bus/drive/bus-driver.fixture'
import type { Save } from '../../src/career/record'

type Place = [run: Parameters<typeof saveWithRun>[0], z: number, condition?: string]

/** The run, from where on the bus is really driven, and up to which moment. */
const FROM_THE_SEAT: Record<string, Place> = {
  'bus-start': [{}, 0, 'true'],
  'bus-dock': [{}, 560, 'p.z > 696'],
  'bus-doors': [{}, 640, "run.door.phase === 'boarding' && run.door.timer > 0.4"],
  'bus-queue': [{}, 640, "run.door.phase === 'boarding' && run.stations[1].boarded > 3"],
  'bus-remark': [{}, 60, 'sim.view().passengerChat'],
  'bus-turn': [{ large: true }, 3700, 'p.z > 3838'],
  'bus-fields': [{ line: '202' }, 330],
  'bus-campus': [{ line: '301' }, 1500],
  'bus-underpass': [{ line: '402' }, 1000],
  'bus-tea': [{ line: '501' }, 1080],
  'bus-lake': [{ line: '501' }, 3570],
  'bus-sea': [{ line: '501' }, 4580],
  'bus-tunnel': [{ line: 'T1', large: true }, 3300],
  'bus-service-area': [{ line: 'T1', large: true }, 5440],
  'bus-treat': [{ line: 'T1', large: true }, 5440, "run.door.phase === 'readyToClose'"],
  'bus-bridge': [{ line: 'T1', large: true }, 6880],
}

/**
 * Without a condition the bus is driven 40 further than the place itself: bus-fields starts at 330
 * and stops once p.z > 370.
 */
const fromTheSeat =
  ([options, z, condition = `p.z > ${z + 40}`]: Place) =>
  async (game: GamePage) => {
    const driver = new TestDriver(saveWithRun(options))
    // The save is taken from the driver only after this, so the page resumes at z instead of at
    // the first stop.
    driver.until(() => driver.p.z >= z)
    Object.assign(driver.save.career, { homeApp: 'bus', sideMirrorShow: { P: true, L: true } })
    await openSave(game, driver.save)
    // The street is made ready frame by frame, and frames take their time in software.
    await game.read(({ dbg }) => void Object.assign(dbg.renderer(), { render() {} }))
    // Rendering is already stilled, so no time goes into pictures on the way to the condition.
    await resumeRun(game)
    await driveBusUntil(game, condition)
    await game.read(async ({ dbg }) => {
      // The bus stays in place from here on, and the condition just reached can't pass by while
      // the pictures are drawn.
      const sim = dbg.sim()
      // Only the time goes on: the mirrors take their turns by it.
      sim.step = (dt: number) => void Object.assign(sim, { t: sim.t + dt })
      // The empty render was set on the object itself; deleting it uncovers the class's own method
      // again.
      delete dbg.renderer().render
      for (let picture = 0; picture < 5; picture++) {
        await new Promise(requestAnimationFrame)
        // Builds all that still waits in the queue, so the picture doesn't depend on how much a
        // single frame manages.
        dbg.renderer().scenery.queue.buildAll()
      }
    })
  }

/**
 * Plays whole runs on the save and hands the same object back. At least one run is needed where
 * the caller reads lastReceipt.
 */
function afterRuns(save: Save, line: string, runs: number): Save {
  selectRoute(save, line)
  for (let i = 0; i < runs; i++) goodRun(save)
  save.career.homeApp = 'bus'
  return save
}

async function busHome(game: GamePage) {
  const save = afterRuns(newCompany(), '101', 1)
  // An acknowledged receipt leaves the home screen free; the receipt scenes below skip this so
  // that the receipt is what shows.
  save.career.bus!.lastReceipt!.acknowledged = true
  await openSave(game, save)
}

async function depot(game: GamePage) {
  await busHome(game)
  await game.press('[data-act="business:bus"]')
  await game.page.waitForSelector('.route-card')
  // The depot moves in with an animation, and a picture taken earlier would catch it halfway.
  await game.until(() => document.querySelector('.bus-depot')!.getAnimations().length === 0)
}

/** The lower part of a long sheet. */
const scrolled = (scene: (game: GamePage) => Promise<void>, selector: string) => async (game: GamePage) => {
  await scene(game)
  // The selector has to match exactly one element, or the locator throws; hence the nth=0 for the
  // cuts of a tour.
  await game.page.locator(selector).evaluate(part => part.scrollIntoView())
}

const app = (action: string) => async (game: GamePage) => {
  await busHome(game)
  await openApp(game, action)
}

async function doorsOnSmallPhone(game: GamePage) {
  // The size is set before the game opens, so the whole scene is laid out for the small screen.
  await game.page.setViewportSize({ width: 360, height: 640 })
  await fromTheSeat(FROM_THE_SEAT['bus-doors'])(game)
}

const receipt = (game: GamePage) => openSave(game, afterRuns(newCompany(), '101', 2))
const tourReceipt = (game: GamePage) => openSave(game, afterRuns(veteranCompany(), 'T1', 1))

export const busScenes: Record<string, (game: GamePage) => Promise<void>> = {
  'bus-home': busHome,
  'bus-depot': depot,
  'bus-depot-business': scrolled(depot, '.bus-depot details'),
  'bus-garage': app('app:garage'),
  'bus-wall': app('app:titles'),
  'bus-doors-small': doorsOnSmallPhone,
  'bus-receipt': receipt,
  'bus-receipt-stations': scrolled(receipt, '.stations'),
  'bus-receipt-tour': scrolled(tourReceipt, '.cut >> nth=0'),
  ...Object.fromEntries(Object.entries(FROM_THE_SEAT).map(([name, place]) => [name, fromTheSeat(place)])),
}
