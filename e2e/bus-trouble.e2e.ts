// What a bus driver meets when storage, network or his save let him down.
import { newCompany, TestDriver } from '../src/bus/company.fixture'
import { saveWithRun } from '../src/bus/drive/bus-driver.fixture'
import type { BusShift, Save } from '../src/career/record'
import { driveBusUntil, endEarly, resumeRun } from './bus'
import { refuseWrites } from './full-disk'
import { hear } from './notices'
import type { GamePage } from './page'
import { openSave, SAVE_KEY } from './saves'
import { expect, test } from './test'

const stored = async (game: GamePage): Promise<Save> =>
  JSON.parse(await game.page.evaluate(key => localStorage.getItem(key)!, SAVE_KEY))

/**
 * The run waits at stop index 3, which the last test finds again after its package has come.
 */
function afterTwoStops(): Save {
  const { save } = new TestDriver(saveWithRun()).serveUpTo(3)
  save.career.homeApp = 'bus'
  return save
}

test('a start and a settlement that can not be written wait for a retry, and count once', async ({
  game,
  expectedErrors,
}) => {
  expectedErrors.push(/\[save\]|full/)
  const save = newCompany()
  save.career.homeApp = 'bus'
  await openSave(game, save)
  let makeRoom = await refuseWrites(game)
  await game.press('[data-act="bus-start:peak"]')
  // Enabled is not enough: the button's centre must also be the topmost thing there, so nothing
  // still covers it. A button at x 100 with a width of 80 is probed at 140.
  await game.until(() => {
    const retry = document.querySelector('[data-act="bus-start-retry"]:enabled')!
    const { x, y, width, height } = retry.getBoundingClientRect()
    return retry.contains(document.elementFromPoint(x + width / 2, y + height / 2))
  })
  // The start that was not written has not begun in memory either.
  expect(await game.read(vq => vq.dbg.data().shift)).toBe(null)
  await makeRoom()
  await game.press('[data-act="bus-start-retry"]')
  await game.until(vq => vq.dbg.sim()?.t > 0)
  await driveBusUntil(game, 'run.nextStopIndex === 2')

  makeRoom = await refuseWrites(game)
  await endEarly(game)
  await game.page.waitForSelector('#bus-receipt >> text=保存尚未确认，请重试同一笔')
  // While the settlement is unsaved, retrying is the only button that works, so the driver can't
  // walk away from the receipt.
  const offered = await game.page.locator('#bus-receipt button:enabled').allTextContents()
  expect(offered).toEqual(['重试保存'])
  const brought = Number((await game.text('.receipt-result b')).replace('¥', ''))
  // This retry still meets refused writes; the cash must stay at 0 until one succeeds.
  await game.press('#bus-receipt >> text="重试保存"')
  expect(await game.read(vq => vq.dbg.data().career.cash)).toBe(0)
  await makeRoom()
  await game.press('#bus-receipt >> text="重试保存"')
  // The way back is enabled only after the write, so the storage can be read from here on.
  await game.page.waitForSelector('#bus-receipt [data-act="back"].primary:enabled')
  const { career, shift } = await stored(game)
  expect(brought).toBeGreaterThan(0)
  // After three attempts the money has come once, one run is counted, the next sequence number has
  // moved to 2 and no shift is left. Checking first that the amount is above 0 keeps the
  // comparison of the cash from holding trivially.
  expect([career.cash, career.bus!.totals.runs, career.bus!.nextRunSeq, shift]).toEqual([brought, 1, 2, null])
})

test('the console calls the king; a refused settlement says why and brings the pause menu back', async ({ game }) => {
  const save = afterTwoStops()
  // The run's money would take it beyond what can be counted.
  save.career.bus!.totals.passMinor = Number.MAX_SAFE_INTEGER
  await openSave(game, save)
  // On the home screen there is no bus being driven, so the call is rejected with a request to
  // enter the drive first.
  await expect(game.page.evaluate('vqBusKing()')).rejects.toThrow('请先进入公交驾驶')
  await resumeRun(game)
  // He reigns for ten seconds only.
  const calls = await game.page.evaluate('(async () => [await vqBusKing(), await vqBusKing()])()')
  // The second call finds the king still reigning: it reports the same single use and the full 10
  // seconds, instead of spending another.
  expect(calls).toMatchObject([
    { phase: 'active', uses: 1, saved: true },
    { remainingSec: 10, uses: 1 },
  ])

  await endEarly(game)
  await game.page.waitForSelector('text=公交累计金额超出安全范围')
  await game.press('#pause [data-act="resume"]')
  const now = await game.read(vq => vq.dbg.sim().t)
  // The refusal must leave a run that can go on, so the clock has to move again after resuming.
  await game.until((vq, now) => vq.dbg.sim().t > now, now)
  expect((await stored(game)).career.bus!.totals.runs).toBe(0)
})

test('a damaged run opens the depot with its reason, the save help and the way back', async ({ game }) => {
  const save = afterTwoStops()
  const { bus: run } = save.shift as BusShift
  // One unit of fare too many, so the run's takings no longer add up.
  run.stats.fareMinor++
  await openSave(game, save)
  await game.press('[data-act="business:bus"]')
  expect(await game.text('#bus-depot [role="alert"]')).toContain('公交进度无法继续：车内容量或公交收支无效')
  // Both selectors together match one element: the save help, with no route card from which a new
  // run could start over the damaged one.
  expect(await game.page.locator('#bus-depot [data-act="save-help"], #bus-depot .route-card').count()).toBe(1)
  await game.press('#bus-depot [data-act="back"]')
  await game.page.waitForSelector('[data-act="business:bus"]')
  // Looking at the damaged run and leaving it has changed nothing in the storage.
  expect(await stored(game)).toEqual(save)
})

test('a package that does not come says so, and the run goes on when it has', async ({ game, expectedErrors }) => {
  expectedErrors.push(/ERR_FAILED/)
  await game.page.route(/bus\.package/, route => route.abort())
  await openSave(game, afterTwoStops())
  await game.press('text=继续公交本班')
  await hear(game, '加载失败，请重试')
  await game.page.unroute(/bus\.package/)
  await resumeRun(game)
  expect(await game.read(vq => vq.dbg.sim().run.nextStopIndex)).toBe(3)
})
