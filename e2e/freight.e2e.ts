/*
 * Takes truck runs through the real page, from choosing a waybill to the receipt, and checks what
 * a reload, a full disk and a damaged save do to them. Presses on the page alternate with the
 * pilot of `driveUntil`, which moves the simulation in one go inside the page. A bay is handled in
 * a fixed order: `toBay` drives until the truck can operate there, `slide` starts the work, and
 * `work` passes the time until that phase is over. `slide` and `reload` first wait until no write
 * to storage is pending.
 */
import { hauling, newHaulier } from '../src/freight/haulier.fixture'
import { buy, goHomeRich, openApp, pressAction } from './apps'
import { slideAlong } from './fingers'
import { driveUntil, goOn, toBay } from './freight'
import { refuseWrites } from './full-disk'
import type { GamePage } from './page'
import { openWith } from './saves'
import { expect, test } from './test'

const cash = (game: GamePage) => game.read(vq => vq.dbg.data().career.cash)

async function slide(game: GamePage) {
  await game.until(vq => !vq.storage.pending)
  await slideAlong(game, '#ph-slide')
}

async function work(game: GamePage, phase: string) {
  // The phase has to begin before the pilot takes over. Otherwise `run.phase !== 'loading'` would
  // hold at once, and the loading would be skipped instead of waited out.
  await game.until((vq, phase) => vq.dbg.sim()?.run.phase === phase, phase)
  await driveUntil(game, `run.phase !== '${phase}'`)
}

async function reload(game: GamePage) {
  await game.until(vq => !vq.storage.pending)
  // The page is left only after a save that reported success, so what comes back after the reload
  // is this very state.
  expect(await game.read(vq => vq.dbg.save())).toBe(true)
  await game.page.reload()
}

test('a load on the map, from the App to the next waybill', async ({ game }) => {
  await goHomeRich(game)
  await game.read(vq => vq.dbg.careerSwitch('freight'))
  await pressAction(game, 'freight-install')
  await openApp(game, 'business:freight')
  // Read after the App is installed, so that the difference at the end belongs to the run alone.
  const before = await cash(game)
  await game.press('.waybill [data-act^="route:"] >> nth=-1')
  await game.press('.waybill [data-act^="start:"] >> nth=-1')
  await game.until(vq => vq.dbg.sim()?.mapFreight)
  // Alone on the road, he meets no accident by chance.
  const clearRoad = () =>
    game.read(vq => void Object.assign(vq.dbg.sim(), { onc: [], traffic: () => vq.dbg.sim().cars.splice(0) }))
  await clearRoad()
  await toBay(game)
  await slide(game)
  await work(game, 'loading')
  await driveUntil(game, 'run.km > 8')
  await reload(game)

  await goOn(game)
  expect(await game.read(vq => vq.dbg.sim().run.checkpoint.kind)).toBe('map')
  // The reload has thrown away the simulation that was changed before, so the road must be cleared
  // again.
  await clearRoad()
  await driveUntil(game, 'run.arrivalAnnounced')
  await toBay(game)
  await slide(game)
  await work(game, 'unloading')
  await game.page.waitForSelector('.freight-receipt .delivered')
  // Rounds to a tenth, because differences of decimals are not exact: 100.3 - 100 gives
  // 0.29999999999999716, which becomes 3 tenths and then 0.3, as the receipt would print it.
  const earned = Math.round(((await cash(game)) - before) * 10) / 10
  expect(await game.text('.freight-receipt strong')).toBe(`+¥${earned}`)

  await reload(game)
  await pressAction(game, 'next')
  await game.press('.waybill [data-act^="start:"]')
  // The second number proves that a new run has begun, and that the reload did not bring back the
  // first.
  await game.until(vq => vq.dbg.sim()?.run.seq === 2)
})

test('on the old roads a loading that can not be saved is tried again, and a run is ended early', async ({ game }) => {
  await game.page.setViewportSize({ width: 667, height: 375 })
  await openWith(game, newHaulier({}, 3300))
  await openApp(game, 'business:freight')
  await pressAction(game, 'garage')
  await buy(game, 'buy:freight_pickup')
  await pressAction(game, 'app-close')
  await pressAction(game, 'roads:legacy')
  await game.press('.waybill [data-act^="start:"][data-act*=":v4:"]')
  await game.until(vq => vq.dbg.sim()?.car.id === 'freight_pickup')
  await game.page.waitForSelector('#speedo.has-energy')
  // The window is 375 px high, so a gap of 8 px puts the lower edge at 367. Zero digits in
  // `toBeCloseTo` leave less than half a pixel of play.
  const speedometer = await game.page.locator('#speedo').evaluate(block => block.getBoundingClientRect().bottom)
  expect(speedometer, 'px, 8 above the edge from the first moment').toBeCloseTo(367, 0)
  await toBay(game)
  // Earlier writes must be through before the disk is full, so that the one refused is the one the
  // slide asks for.
  await game.until(vq => !vq.storage.pending)
  const makeRoom = await refuseWrites(game)
  await slide(game)
  await game.page.waitForSelector('text=重试保存')
  await makeRoom()
  await pressAction(game, 'retry')
  await work(game, 'loading')

  await driveUntil(game, 'run.km > 1')
  await game.press('#btn-pause')
  const where = () => game.read(({ dbg }) => [dbg.data().shift.freight.checkpoint.p.z, dbg.sim().world.last()])
  await reload(game)
  await goOn(game)
  expect((await where())[0]).toBeGreaterThan(240)
  await game.press('#btn-pause')
  await pressAction(game, 'end')
  await game.press('.game-confirm .primary')
  await game.page.waitForSelector('text=本趟中止 / 费用结算')
  await game.press('text=今天收工')
  await game.page.waitForSelector('[data-act="business:freight"]')
})

test('a run whose map is gone ends without cost, and a damaged one is kept byte for byte', async ({ game }) => {
  const save = hauling()
  const run = save.shift.freight
  // Run and route get the same version, so they still agree with each other.
  run.map!.version = run.route.map!.version = 7
  await openWith(game, save)
  await game.until(vq => vq.dbg.data().career.freight.settledThrough === 1)

  await game.read(vq => Object.assign(vq.dbg.data().career.freight, { points: -1 }))
  const stored = () => game.page.evaluate(() => localStorage.getItem('quarvex/save/1'))
  // The text is taken after the damage was done in memory. Saving must then answer false and leave
  // this text as it is.
  const before = await stored()
  await openApp(game, 'business:freight')
  expect(await game.text('.pending-notice')).toContain('货运经营进度无法识别')
  expect([await game.read(vq => vq.dbg.save()), await stored()]).toEqual([false, before])
})
