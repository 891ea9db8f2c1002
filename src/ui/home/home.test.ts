/*
 * Tests the home screen against a whole test game, with a view that draws nothing and only keeps
 * the last snapshot. A test reads that snapshot, sends an action back through the handler that the
 * home registered, lets the fake clock run, and then looks at the game data, the stored texts or
 * the toasts. Since the snapshot is kept as the same object, toBe on it proves that nothing was
 * drawn again.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { saveWithRun } from '../../bus/drive/bus-driver.fixture'
import type { Save, TaxiShift } from '../../career/record'
import { newShift } from '../../energy/records'
import { hauling } from '../../freight/haulier.fixture'
import { type SaveRules, saveRules } from '../../shell/save/rules'
import { FakeStore } from '../../shell/storage/fake-store.fixture'
import { SAVE_KEY } from '../../shell/storage/storage'
import { testGame } from '../../shell/test-game.fixture'
import { departed } from '../../trip/traveller.fixture'
import type { MountOptions } from '../kit/mount'
import { createHome } from './home'
import type { GarageModel } from './models/garage-model'
import type { HomeSnapshot, HomeView } from './mount'

const MAIN = `quarvex/${SAVE_KEY}`

beforeEach(() => {
  // Has to come before atHome, which waits by running these timers. Date is faked too, so
  // setSystemTime can move the day.
  vi.useFakeTimers()
})

/** A home screen whose view only notes what it was shown, and presses what the snapshot allows. */
async function atHome(rules = saveRules, ls?: FakeStore) {
  const set = testGame(ls)
  const { game } = set
  let shown: HomeSnapshot | undefined
  let options: Partial<MountOptions<HomeSnapshot>> = {}
  const view = {
    // createHome registers its onAction here; merging keeps earlier options when configure is
    // called again.
    configure: (more: typeof options) => {
      options = { ...options, ...more }
    },
    show: (snapshot: HomeSnapshot) => {
      shown = snapshot
    },
    hide: () => {
      shown = undefined
    },
  } as unknown as HomeView
  Object.assign(game.cockpit, { stopKingFx() {}, uiSizeWanted: () => false })
  // The object is built before it is assigned, so createHome runs while settings and channel are
  // not yet on the game. They must be there before the first drawing.
  Object.assign(game, {
    settings: { hide() {}, showAtHome() {}, apply: vi.fn(() => false) },
    channel: { runtime: { capabilities: {} } },
    home: createHome(game, {
      rules,
      view,
      fetchApps() {},
      askSize: () => false,
      asking: () => false,
      medal: () => '',
      scrollToTop() {},
      setTitle() {},
      place: () => '12px 34px',
    }),
  })
  await vi.runAllTimersAsync()
  await game.loading.load()
  // With orientSet false, start would show the choice of the first visit instead of the home. The
  // cash of 5000 is what the sums in the tests below start from.
  Object.assign(game.data.career, { orientSet: true, wheelSet: true, cash: 5000 })
  game.firstScreen.start()
  const home = () => shown as GarageModel
  // Goes through onAction whatever the snapshot offers; the home itself drops it when the mode is
  // not garage.
  const act = (action: string) => options.onAction!(action, undefined, home())
  const press = async (action: string) => {
    // An action that is not offered is dropped without an error, though the ten seconds still
    // pass. A test therefore has to check the effect, not just press.
    if (home().actions.includes(action)) act(action)
    await vi.advanceTimersByTimeAsync(10_000)
  }
  return { ...set, home, act, press, game }
}

/**
 * Replaces only the App's part of the bus rules; the rest stays real. ensure can be passed in to
 * count its calls.
 */
const bus = (ensure = vi.fn(), canInstall = true): SaveRules => ({
  ...saveRules,
  bus: {
    ...saveRules.bus,
    app: {
      ensure,
      offer: () => ({
        installed: false,
        priceMinor: 6600,
        enough: true,
        gold: true,
        canInstall,
        reason: '达到金牌车主后可以安装',
      }),
      // Changes the career in place. The price of 6600 takes 660 from cash, so 5000 becomes 4340.
      install({ career }: Save) {
        career.cash -= 660
        career.busAppInstalled = true
        return { duplicate: false, priceMinor: 6600 }
      },
    },
  },
})

test('a redraw leaves the choice of the first visit where it is', async () => {
  const { game, seen } = await atHome()
  Object.assign(game.data.career, { orientSet: false })
  game.firstScreen.start()
  const { screen } = seen
  expect(screen).toMatchObject({ orient: true })
  // render returns early while the first screen is picking, so the screen object stays the same
  // one.
  game.home.render()
  expect(seen.screen).toBe(screen)
})

test('a shift that has just begun: no redraw ends its rules or its wait, and who looked away finds it at home', async () => {
  const { game, home, act } = await atHome()
  const idle = home()
  // A promise that never settles keeps the preparation pending, and refresh leaves the pressed
  // screen alone until it is cancelled.
  Object.assign(game.renderer, { prepared: () => false, prepare: () => new Promise(() => {}) })
  act('day')
  game.home.refresh()
  expect(home()).toBe(idle)
  // He looks away.
  game.preparation.cancel()
  game.home.refresh()
  // The old snapshot had no shift and the data now has one; that difference makes refresh draw.
  expect(home().actions).toContain('resume')

  const begun = home()
  Object.assign(game.firstRules, { open: true })
  game.home.render()
  expect(home()).toBe(begun)
})

test('who comes back the next morning finds the challenge and the weekday of that day', async () => {
  // Months count from 0, so this is 1 June 2026, a Monday, an hour before midnight. The second
  // refresh comes on Tuesday.
  vi.setSystemTime(new Date(2026, 5, 1, 23))
  const { game, home } = await atHome()
  const evening = home()
  game.home.refresh()
  expect(home()).toBe(evening)
  vi.setSystemTime(new Date(2026, 5, 2, 8))
  game.home.refresh()
  expect([evening.weekday, home().weekday]).toEqual(['周一', '周二'])
  expect(home().daily).not.toEqual(evening.daily)
})

test('a career is chosen with a save, and its home grows from the press', async () => {
  const ensure = vi.fn()
  const { game, home, press, ls } = await atHome(bus(ensure))
  // Set by hand because the offer above says that the App is not installed.
  game.data.career.busAppInstalled = true
  await press('career:bus')
  expect(ensure).toHaveBeenCalledOnce()
  expect(JSON.parse(ls.texts.get('quarvex/save/1')!).career.homeApp).toBe('bus')
  expect(home()).toMatchObject({ busHome: true, launch: true, launchOrigin: '12px 34px' })
  game.home.render()
  // render clears the launch after projecting it, so the growing animation belongs to one drawing
  // only.
  expect(home().launch).toBe(false)

  const before = ls.texts.get('quarvex/save/1')
  await press('career:bus')
  expect(ls.texts.get('quarvex/save/1')).toBe(before)
})

test('who presses the price of an assist twice has it switched on; later presses switch it', async () => {
  const { game, act } = await atHome()
  const after = async (wait: number) => {
    act('assist:taxi:c1:aeb')
    await vi.advanceTimersByTimeAsync(wait)
    const { cash, driverAssist } = game.data.career
    return [cash, driverAssist?.vehicles['taxi:c1'].aeb]
  }
  // The first press already pays 330 and switches the assist on. The second comes 300 ms later and
  // counts as part of the same double press, so it changes nothing. After 2000 ms a press switches
  // it off, and the next one on again, with no further payment.
  expect(await after(300)).toEqual([4670, true])
  expect(await after(2000)).toEqual([4670, true])
  expect(await after(300)).toEqual([4670, false])
  expect(await after(300)).toEqual([4670, true])
})

test('a running shift has to end before another career begins', async () => {
  const { game, home, press } = await atHome()
  game.shifts.start('day')
  Object.assign(game, { sim: null, mode: 'garage' })
  game.home.render()
  // The mock ends nothing: the shift stays in the data, so the warning can come up a second time.
  const endShift = vi.spyOn(game.shifts, 'endShift').mockResolvedValue(true)
  await press('career:bus')
  expect(home().navigation.warning).toMatchObject({ active: 'VelmoraTessaline', target: 'VelmoraQuilmet' })
  // Dropped by press, since an open warning offers only its own three actions.
  await press('day')
  await press('career-warning-close')
  expect(home().navigation.warning).toBeNull()
  await press('career:bus')
  await press('career-warning-end')
  // The warning was the question.
  expect(endShift).toHaveBeenCalledOnce()
})

test('the shift that waits is settled after a question, and goes on with a press', async () => {
  const { game, press, seen } = await atHome()
  game.shifts.start('day')
  Object.assign(game, { sim: null, mode: 'garage' })
  game.home.render()
  const endShift = vi.spyOn(game.shifts, 'endShift').mockResolvedValue(true)
  // The answers are used in order: the first question is refused, the second accepted.
  seen.answers = [false, true]
  await press('end-saved')
  expect(endShift).not.toHaveBeenCalled()
  await press('end-saved')
  expect(endShift).toHaveBeenCalledOnce()

  const shift = game.data.shift as TaxiShift
  Object.assign(shift, { energyVersion: 1, energy: { key: 'taxi:c7' } })
  await press('resume')
  expect(seen.toasts.at(-1)).toBe('补能进度无法识别，请保留存档')
  seen.answers = [true]
  await press('end-saved')
  expect(endShift, 'it can be ended all the same').toHaveBeenCalledTimes(2)
  // The unreadable energy is still there; without its version the shift can be resumed.
  delete shift.energyVersion
  await press('resume')
  expect(game.mode).toBe('drive')
})

test('a road trip whose energy can not be read is ended from the home all the same', async () => {
  const { game, press } = await atHome()
  const { save, shift } = departed()
  // The level of -1 makes the energy record unreadable, while the rest of it is a proper new one.
  Object.assign(shift, { energyVersion: 1, energy: { ...newShift(save.career, 'taxi:c1'), level: -1 } })
  const settle = vi.fn()
  Object.assign(game, { data: save, trip: { settle, city: () => '' } })
  vi.spyOn(game.mainParts, 'prepare').mockReturnValue(true)
  game.home.render()
  await press('end-saved')
  expect(settle).toHaveBeenCalledOnce()
})

test.each([
  ['bus', saveWithRun, 'bus:bus_short'],
  ['freight', hauling, 'freight:freight_van'],
  ['trip', () => departed().save, 'taxi:c1'],
] as const)('a %s that has lost its run waits at home, and its save is kept', async (run, begin, vehicle) => {
  const save = begin()
  Object.assign(save.career, { orientSet: true, wheelSet: true, homeApp: run })
  const energy = { energyVersion: 1, energy: newShift(save.career, vehicle) }
  // JSON.stringify leaves out an undefined key and keeps null, so the run is once absent and once
  // null. The third case adds readable energy to show that this does not help.
  for (const damage of [{ [run]: undefined }, { [run]: null }, { [run]: null, ...energy }]) {
    const raw = JSON.stringify({ ...save, shift: { ...save.shift, ...damage } })
    const { game, home, press, ls, seen } = await atHome(saveRules, new FakeStore('ls', new Map([[MAIN, raw]])))
    expect(game.loading.failure).toBeNull()
    expect(home().actions).toContain('resume')
    seen.answers = [true]
    await press('end-saved')
    // Even after a confirmed end the game refuses to save, so the stored text stays as it was,
    // byte for byte.
    expect(await game.saves.save()).toBe(false)
    expect(ls.texts.get(MAIN)).toBe(raw)
  }
})

test('an App is bought once, and only between shifts', async () => {
  const { game, seen } = await atHome(bus())
  // Calls the home directly, past both the list of offered actions and onAction.
  game.home.act('bus-install')
  await vi.advanceTimersByTimeAsync(1000)
  expect(game.data.career).toMatchObject({ cash: 4340, homeApp: 'bus', busAppInstalled: true })

  game.data.career.homeApp = 'taxi'
  game.shifts.start('day')
  Object.assign(game, { sim: null, mode: 'garage' })
  game.home.act('freight-install')
  expect(seen.toasts.at(-1)).toBe('请先收车，再安装 APP')
})

test('while a choice waits for its save, only that can be tried again', async () => {
  const { game, home, press, ls, idb } = await atHome()
  // Both stores have to fail, and often enough to outlast the attempts made during the press.
  for (const store of [ls, idb]) store.faults = Array(20).fill('lose')
  await press('taxi-roads:legacy')
  expect(home().taxiRoads).toMatchObject({ pending: true, busy: false })
  expect(home().taxiRoads!.error).not.toBe('')
  // Skips the offered list on purpose: the home itself must refuse to begin a shift.
  game.home.act('day')
  expect(game.data.shift).toBeNull()
  for (const store of [ls, idb]) store.faults = []
  await press('taxi-roads-retry')
  expect([game.data.career.taxiLegacy, game.transactions.open]).toEqual([true, null])
})

test('what nobody knows changes nothing', async () => {
  const { game } = await atHome()
  const before = JSON.stringify(game.data)
  // These names exist on every plain object, so a bare lookup in a table of actions would find
  // something.
  for (const action of ['', 'career:__proto__', 'career:toString', 'constructor', 'toString:1']) game.home.act(action)
  await vi.advanceTimersByTimeAsync(1000)
  expect(JSON.stringify(game.data)).toBe(before)
})
