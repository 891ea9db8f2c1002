/*
 * Plays whole bus runs in the page, from installing the bus to the receipt, and from the terminal
 * to buying the large bus. Long stretches are left to the scripted driver, while doors, menus and
 * the gas pedal are pressed as a player would. Amounts and stops are read before a reload and
 * compared after it, so the save has to carry them.
 */
import { TestDriver } from '../src/bus/company.fixture'
import { saveWithRun } from '../src/bus/drive/bus-driver.fixture'
import { newGame } from '../src/shell/save/defaults'
import { driveBusUntil, endEarly, resumeRun } from './bus'
import { fingers, place } from './fingers'
import { hear } from './notices'
import type { GamePage } from './page'
import { openSave } from './saves'
import { expect, test } from './test'

const doorsAre = (game: GamePage, phase: string) =>
  game.until((vq, phase) => vq.dbg.sim().run.door.phase === phase, phase)

const cash = (game: GamePage) => game.read(vq => vq.dbg.data().career.cash as number)

async function reload(game: GamePage) {
  await game.page.reload()
  await game.until(vq => vq.dbg.demo()?.t > 0)
}

/**
 * Waits for the cue, since a press before the door may be used would be lost on this test.
 */
async function pressDoor(game: GamePage) {
  await game.page.waitForSelector('#busdoor.cue')
  await game.press('#busdoor')
}

test('a driver installs the bus, serves a stop across a reload, ends early and is paid once', async ({ game }) => {
  const save = newGame()
  Object.assign(save.career, { grow: 30, cash: 7000, led: undefined })
  await openSave(game, save)
  await game.press('[data-act="career:bus"]')
  await game.press('[data-act="bus-install"]')
  await game.press('[data-act="bus-start:peak"]')
  await game.until(vq => vq.dbg.sim()?.t > 0)
  // Of the 7000, installing the bus has taken 6600; this 400 is the base for the last check.
  expect(await cash(game)).toBe(400)
  expect(await game.page.locator('#btn-orders').isVisible()).toBe(false)

  const hand = await fingers(game)
  // The pedal is looked up at each press, as its place may differ after a reload.
  const gas = async () => hand.down(1, ...((await place(game, '#gas')).slice(0, 2) as [number, number]))
  // Gas before the doors were opened must bring the hint to open them first.
  await gas()
  await game.page.waitForSelector('text=先点「开门」，让首站乘客上车')
  await hand.up(1)
  await pressDoor(game)
  await game.page.waitForSelector('#bus-stop-panel')
  // Stops in the middle of boarding, so that the reload meets a half-served stop.
  await driveBusUntil(game, 'run.stations[0].boarded >= 2', { waits: true })
  // The pause holds the stop still; otherwise passengers could board between the save and the
  // reading.
  await game.press('#btn-pause')
  await game.read(vq => vq.dbg.save())
  const stop = () => game.read(vq => JSON.stringify(vq.dbg.data().shift.bus.stations[0]))
  const before = await stop()
  await reload(game)
  expect(await stop()).toBe(before)

  await resumeRun(game)
  await game.page.waitForSelector('#bus-stop-panel')
  await driveBusUntil(game, "run.door.phase === 'readyToClose'", { waits: true })
  await pressDoor(game)
  // The bus is asked to move only once the doors are really closed.
  await doorsAre(game, 'closed')
  await gas()
  await game.until(vq => vq.dbg.sim().p.v > 1)
  await hand.up(1)

  await game.press('#ph-foot [data-act="bus:one-pass-info"]')
  await game.until(() => document.querySelector('#bus-help-title'))
  await game.press('text=继续驾驶')
  await driveBusUntil(game, 'run.nextStopIndex === 3')
  await endEarly(game)
  await game.page.waitForSelector('#bus-receipt [data-act="back"].primary')
  // The receipt has not been confirmed yet, so it must come back after a reload, with the same
  // result.
  await reload(game)
  expect(await game.text('#bus-receipt:has(.receipt-result)')).toContain('提前结束本班')
  const brought = Number((await game.text('.receipt-result b')).replace('¥', ''))
  expect(brought).toBeGreaterThan(0)
  await game.press('#bus-receipt [data-act="back"].primary')
  await game.page.waitForSelector('[data-act="bus-start:peak"]')
  await reload(game)
  await game.page.waitForSelector('[data-act="bus-start:peak"]')
  // The second reload would show a run that is paid again. Close is enough, because 400 plus a
  // decimal fare may differ in its last binary digits.
  expect(await cash(game)).toBeCloseTo(400 + brought)
})

test('the terminal brings the receipt; with its second star the large bus is bought and drives another line', async ({
  game,
}) => {
  const first = saveWithRun()
  // The route is left just short of its second star, which the end of this run brings.
  Object.assign(first.career.bus!.routes[101], { goodRuns: 1, starPoints: 2 })
  const driver = new TestDriver(first)
  // Drives nearly the whole line outside the browser, so that only the last stretch takes time in
  // the page.
  driver.until(() => driver.p.z > 5880)
  // On its side and in the real handling: the other test has the rest.
  await game.page.setViewportSize({ width: 667, height: 375 })
  Object.assign(first.career, { homeApp: 'bus', cash: 3000, steerReal: true })
  await openSave(game, first)
  await resumeRun(game)
  // Half empty, so that the depot has something to fill later on.
  await game.read(vq => Object.assign(vq.dbg.sim().energy, { level: 0.5 }))
  // Holds once the bus stands where the terminal can be served; the door cue follows.
  await driveBusUntil(game, 'sim.service.eligibility().ok', { waits: true })
  await pressDoor(game)
  await driveBusUntil(game, "run.door.phase === 'readyToClose'", { waits: true })
  await pressDoor(game)
  await game.page.waitForSelector('text=已可在车场购买大容量公交')
  await game.press('#bus-receipt [data-act="back"].primary')

  await game.press('[data-act="business:bus"]')
  await game.press('[data-act="route:202"]')
  await game.page.waitForSelector('[data-act="route:202"][aria-pressed="true"]:enabled')
  await game.press('#bus-depot [data-act="garage"]')
  await game.press('[data-act="bus-energy-fill:bus_short"]')
  await hear(game, '场站加满了')
  await game.press('[data-act="buy:bus_large"]')
  await game.press('[role="alertdialog"] .primary')
  await game.until(vq => vq.dbg.data().career.bus.selectedVehicleId === 'bus_large')
  await game.press('[data-act="app-close"]')
  await game.press('text=返回首页选班次')
  await game.press('[data-act="bus-start:offpeak"]')
  // Route and body are read from the running sim, not from the save, so the choice of line and the
  // purchase must both have reached the drive.
  expect(await game.until(({ dbg }) => `${dbg.sim().run.routeId} ${dbg.sim().body.front}`)).toBe('202 7.5')
})
