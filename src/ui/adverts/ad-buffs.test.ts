/*
 * Checks what a watched advert earns, from the press of a button to the saved career, on a test
 * game whose adverts end as each test decides. `setUp` returns the controls: `drive` puts a
 * running shift into the game, and `finishAd` settles the advert on show and lets the follow-up
 * work run. Failing and hanging storage, and hosts without adverts, are played through as well.
 * Time is faked, so it moves only when a test advances it.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { Save, TaxiShift } from '../../career/record'
import type { AdResult } from '../../channels/rewarded-ad'
import { testGame } from '../../shell/test-game.fixture'
import { beginTaxiShift } from '../../taxi/shift'
import { createAdBuffs } from './ad-buffs'
import type { BuffSheetModel } from './models/buffs'

beforeEach(() => {
  // It starts at noon local time, so the minutes that the tests let pass don't cross midnight.
  vi.useFakeTimers({ now: new Date(2026, 5, 1, 12) })
})
afterEach(() => {
  vi.useRealTimers()
})

/** A game with adverts, of which the test says how they end. */
async function setUp() {
  const { game, seen } = testGame()
  // Does nothing until an advert is shown.
  let end: (result: AdResult) => void = () => {}
  let sheet: BuffSheetModel | null = null
  const ads = {
    isSupported: vi.fn(async () => true),
    showRewarded: () =>
      new Promise<AdResult>(resolve => {
        // Each advert puts its own resolver here, so `finishAd` settles the latest one.
        end = resolve
      }),
  }
  const view = {
    update(model: BuffSheetModel | null) {
      sheet = model
    },
    shown: () => sheet !== null,
    hide() {
      sheet = null
    },
  }
  const buffs = createAdBuffs(game, { ads, mountSheet: () => view, showBadge: () => {} })
  game.adBuffs = buffs
  await vi.runAllTimersAsync()
  await game.loading.load()
  buffs.probe()
  // The host answers asynchronously; without this the test would begin before the adverts are
  // known to be there.
  await vi.runAllTimersAsync()
  // Spied on only now, so that calls during the set-up are not counted.
  const held = vi.spyOn(game.sound, 'hold')

  return {
    game,
    seen,
    buffs,
    ads,
    held,
    // A getter, because `sheet` is reassigned at each update; the bare value would stay as it was
    // when `setUp` returned.
    sheet: () => sheet,
    /** the shift that runs, paused */
    drive(earned: number): TaxiShift {
      // A constant in place of chance makes the shift the same on every run.
      const shift = beginTaxiShift('day', game.data.career, () => 0.5)
      shift.today.gross = earned
      game.data.shift = shift
      Object.assign(game, { mode: 'drive', paused: true, sim: {} })
      return shift
    },
    async finishAd(result: Partial<AdResult> = {}) {
      // The result comes last, so a test can turn the paid advert into a failed one by naming `ok`
      // and `reason`.
      end({ ok: true, reason: 'rewarded', ...result })
      await vi.runAllTimersAsync()
    },
  }
}

test('an advert in the pause blesses the shift, though the driver has gone on', async () => {
  const { game, buffs, drive, finishAd, held, sheet } = await setUp()
  const shift = drive(100)
  buffs.act('adbuff-open')
  expect(sheet()?.rows.map(({ disabled }) => disabled)).toEqual([false, false, false, false])
  buffs.act('adbuff:income')
  expect(sheet()).toMatchObject({ actions: ['adbuff-close'], rows: [{ label: '播放中…' }, {}, {}, {}] })
  // The sound is held once while the advert covers the game, and let go once when it ends.
  expect([buffs.covering, held.mock.calls]).toEqual([true, [[true]]])
  shift.today.gross = 150
  game.paused = false
  await finishAd()
  // The mark is taken when the advert pays, not when it is asked for: 150, though the shift stood
  // at 100 at the press.
  expect(shift.adBuff).toEqual({ active: { income: { snap: 150 } }, told: true })
  expect([buffs.covering, held.mock.calls]).toEqual([false, [[true], [false]]])
})

test('a blessing from home waits for the shift that goes on, and begins with it', async () => {
  const { game, seen, buffs, drive, finishAd } = await setUp()
  const shift = drive(80)
  // In the garage the shift still exists but no drive runs, so the blessing is stored and not put
  // to work.
  Object.assign(game, { mode: 'garage', paused: false, sim: null })
  buffs.act('adbuff:tip')
  await finishAd()
  expect(seen.toasts.at(-1)).toBe('人缘已存下，继续本班时生效')
  shift.today.tips = 7
  buffs.apply(shift, true)
  // The mark is the 7 in tips at the moment the shift goes on. `told` is still false, which leaves
  // the message to the first tick.
  expect(shift.adBuff).toMatchObject({ active: { tip: { snap: 7 } }, told: false })
  Object.assign(game, { mode: 'drive', sim: {} })
  buffs.tick(1)
  buffs.tick(1)
  // Two ticks, one message.
  expect(seen.toasts.filter(text => text === '本班加护：人缘')).toHaveLength(1)
})

test('an advert that does not pay costs nothing and says why', async () => {
  const { game, seen, buffs, finishAd } = await setUp()
  const before = JSON.stringify(game.data)
  for (const [result, text] of [
    [{ ok: false, reason: 'closed' }, '广告没看完，加护未成'],
    [{ ok: false, reason: 'no_fill' }, '暂时没有可看的广告，稍后再试'],
  ] as const) {
    buffs.act('adbuff:income')
    await finishAd(result)
    expect(seen.toasts.at(-1)).toBe(text)
  }
  // Compares the whole save as text, so a counted view would show up as well as a lost coin.
  expect(JSON.stringify(game.data)).toBe(before)
})

test('a blessing whose save failed is saved by a retry, or by any later save, and only once', async () => {
  const { game, seen, buffs, finishAd } = await setUp()
  // The write reports failure by its result and does not throw.
  const failing = vi.spyOn(game.storage, 'set').mockResolvedValue(false)
  buffs.act('adbuff:income')
  await finishAd()
  expect(buffs.appSheet(true)).toMatchObject({
    content: { error: '加护已领到，但还没保存成功，请重试保存' },
    actions: ['app-close', 'adbuff-retry'],
  })
  // This retry fails too, as the storage is still failing; the ordinary save further down is the
  // one that succeeds.
  buffs.act('adbuff-retry')
  await vi.runAllTimersAsync()
  failing.mockRestore()
  await game.saves.save()
  expect(seen.toasts.at(-1)).toBe('招财已存下，下一班生效')
  // Two failed writes and a good one still count as one view and one blessing.
  expect(game.data.career.adBuff).toMatchObject({ views: { income: 1 }, stored: { income: 1 } })
  expect(buffs.appSheet(true)).toMatchObject({ content: { error: '' } })
})

test('a blessing waits for an open transaction, whose save would wipe it out', async () => {
  const { game, buffs, finishAd } = await setUp()
  let confirm = (_: boolean) => {}
  buffs.act('adbuff:income')
  // From here a write hangs until `confirm` is called, which keeps the purchase open.
  const set = vi.spyOn(game.storage, 'set').mockImplementation(
    () =>
      new Promise(resolve => {
        confirm = resolve
      }),
  )
  const paying = game.transactions.begin('taxi', 'buy', '', (save: Save) => {
    save.career.cash = 5
  })
  // Not awaited, since the blessing can't be finished before the purchase is confirmed below.
  void finishAd()
  await vi.advanceTimersByTimeAsync(500)
  expect(game.data.career.adBuff).toBeUndefined()
  // Restored before the confirmation, so that the blessing's own save reaches the working storage.
  // The hanging write keeps its promise and can still be confirmed.
  set.mockRestore()
  confirm(true)
  await paying
  await vi.advanceTimersByTimeAsync(500)
  // Both survive: the cash from the purchase and the blessing that came while it was open.
  expect(game.data.career).toMatchObject({ cash: 5, adBuff: { stored: { income: 1 } } })
})

test('where there are no adverts, nobody asks for ever, and nothing is shown', async () => {
  const { game, buffs, ads } = await setUp()
  const fresh = createAdBuffs(game, {
    ads: { ...ads, isSupported: vi.fn(async () => false) },
    mountSheet: () => ({ update() {}, shown: () => false, hide() {} }),
    showBadge: () => {},
  })
  for (let minute = 0; minute < 9; minute++) {
    fresh.probe()
    fresh.probe()
    await vi.advanceTimersByTimeAsync(60_000)
  }
  expect([fresh.available, fresh.trial(), fresh.settingsRow(), fresh.badge()]).toEqual([false, null, null, null])
  // The first instance, whose host has adverts, still offers its trial until it is hidden.
  expect(buffs.trial()).not.toBeNull()
  buffs.act('adtrial-hide')
  expect(buffs.trial()).toBeNull()
})

test('a host that throws when it is asked for adverts has none, and is asked again', async () => {
  const { game, ads } = await setUp()
  // Throws at the call itself instead of returning a rejected promise, and only once; the next
  // call gets the usual yes.
  ads.isSupported.mockImplementationOnce(() => {
    throw new Error('no bridge')
  })
  const buffs = createAdBuffs(game, { ads, mountSheet: vi.fn(), showBadge: vi.fn() })
  buffs.probe()
  await vi.advanceTimersByTimeAsync(30_000)
  // Half a minute alone doesn't bring the adverts back; it takes another probe.
  expect(buffs.available).toBe(false)
  buffs.probe()
  await vi.runAllTimersAsync()
  expect(buffs.available).toBe(true)
})
