/*
 * Checks which settings are shown, what the pause says, and how a change reaches the career and
 * the save. The first two tests pass facts straight to the projecting functions; the last two load
 * a test game, watch its `save` and call the settings directly, without a menu. Timers are faked
 * before each test, so the delayed save of a slider runs only when a test advances the time.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import type { Career, Save } from '../../career/record'
import { newGame } from '../../shell/save/defaults'
import { testGame } from '../../shell/test-game.fixture'
import { departed } from '../../trip/traveller.fixture'
import { energyRow } from './models/energy-row'
import { projectSettings, type SettingsFacts } from './models/settings'
import { createSettings } from './settings'
import { towRow } from './tow-row'

beforeEach(() => {
  vi.useFakeTimers()
})

/**
 * Facts of a new game at home. `career` is merged in before `energy` is worked out from the save.
 * `more` is spread last and can replace any fact, but a `save` given there does not change
 * `energy`.
 */
const facts = (career: Partial<Career> = {}, more: Partial<SettingsFacts> = {}): SettingsFacts => {
  const save = newGame()
  Object.assign(save.career, career)
  return {
    save,
    inDrive: false,
    refresh: false,
    tablet: false,
    uiSize: 'mid',
    blessings: null,
    sideMirrors: false,
    land: false,
    energy: energyRow(save, null),
    saveStatus: '',
    earned: '',
    tow: null,
    trip: null,
    ...more,
  }
}

const rowsOf = (given: SettingsFacts) => projectSettings(given).rows.map(({ id }) => id)

test('a setting is shown where it means something', () => {
  // Each case is a row, the career it depends on, and whether the row appears.
  const cases: [string, Partial<Career>, boolean][] = [
    ['auto-blink', {}, true],
    ['auto-blink', { steerReal: true }, false],
    ['auto-blink', { homeApp: 'delivery' }, false],
    ['kingfx', {}, true],
    ['kingfx', { homeApp: 'bus' }, false],
  ]
  for (const [row, career, shown] of cases) expect(rowsOf(facts(career)).includes(row), row).toBe(shown)
  expect(rowsOf(facts()).includes('ui-size')).toBe(false)
  const tablet = projectSettings(facts({}, { tablet: true }))
  expect(tablet.rows.find(({ id }) => id === 'ui-size')?.value).toBe('mid')
  expect(tablet.actions).toContain('ui-size:mid')
})

test('the pause tells of the shift, and of the tow', () => {
  // The clock counts minutes: 615 is 10 × 60 + 15, shown as 10:15.
  const shift = { kind: 'day', day: 3, clock: 615 } as Save['shift']
  const paused = facts({}, { inDrive: true, earned: '今日净 ¥128.5' })
  paused.save.shift = shift
  expect(projectSettings(paused).summary).toBe('已暂停 · 第 3 天 · 10:15 · 今日净 ¥128.5')
  // Day 0 is shown as day 1 while day 3 stays 3, so the summary has a lower bound and doesn't
  // simply add one.
  Object.assign(paused.save.shift!, { day: 0 })
  expect(projectSettings(paused).summary).toContain('第 1 天')

  // The price is in tenths of a yuan: 355 becomes ¥35.5, and 350 becomes ¥35 without a trailing
  // zero.
  const free = { priceMinor: 355, ok: true, reason: '' }
  const held = { priceMinor: 350, ok: false, reason: '先停稳再叫' }
  const hauling = { ...newGame(), shift: { service: 'freight' } } as Save
  expect(towRow(free, '', departed().save).sub).not.toContain('收入')
  expect(towRow(free, '', hauling)).toMatchObject({ price: '¥35.5', warn: false, sub: expect.stringContaining('本单') })
  expect(towRow(held, '', newGame())).toMatchObject({ price: '¥35', warn: true, sub: '先停稳再叫' })
  // A note only warns: it replaces the `sub`, but the tow stays allowed.
  expect(towRow(free, '附近没有空位', newGame())).toMatchObject({ ok: true, warn: true, sub: '附近没有空位' })
})

/** Settings that can be changed, of a game that saves. */
async function changeable() {
  const set = testGame()
  const { game } = set
  // With `padScreen` answering false, `ui-size` is refused whatever its value.
  Object.assign(game.cockpit, { padScreen: () => false, kingFxSwitched() {}, showKing() {}, layoutSideMirrors() {} })
  Object.assign(game, { settings: createSettings(game, () => expect.fail('no menu is open')) })
  // Not awaited at once: the timers are faked, so they are run first and the loading is awaited
  // after that.
  const loaded = game.loading.load()
  await vi.runAllTimersAsync()
  await loaded
  // Watched only from here, so saves made while loading don't count.
  const save = vi.spyOn(game.saves, 'save')
  return { ...set, game, save }
}

test('every change is saved, and what can’t be changed now is refused', async () => {
  const { game, save } = await changeable()
  const { career } = game.data
  // Action, field and the value expected after one call. All run on the same career, so the
  // toggles start from the values of a new game.
  const changes: [string, keyof Career, unknown][] = [
    ['sound', 'sound', false],
    ['music', 'music', false],
    ['vibration', 'vibration', false],
    ['quality:smooth', 'quality', 'smooth'],
    ['chat-frequency:less', 'chatFrequency', 'less'],
    ['chat-bubble-size:small', 'chatBubbleSize', 'small'],
    // He has chosen landscape, though his phone is upright at home.
    ['side-mirror', 'sideMirrorShow', { L: true }],
    ['auto-blink', 'autoBlink', true],
    ['kingfx', 'kingFx', false],
    ['kingsfx', 'kingSfx', 'mute'],
  ]
  for (const [action, field, value] of changes) {
    // The array is evaluated from left to right, so `apply` has run by the time the field is read.
    expect([game.settings.apply(action), career[field]], action).toEqual([true, value])
  }
  expect(save).toHaveBeenCalledTimes(changes.length)

  career.homeApp = 'bus'
  const before = JSON.stringify(game.data)
  // `toString` and `constructor` are names that every plain object inherits; a lookup that didn't
  // ask for own properties would find them and call them.
  for (const refused of ['kingfx', 'ui-size:big', 'quality:best', 'chat-frequency:', 'toString', 'constructor:x']) {
    expect(game.settings.apply(refused), refused).toBe(false)
  }
  expect(JSON.stringify(game.data)).toBe(before)
})

test('a slider saves once it rests, at once when it is let go, and never for another save', async () => {
  const { game, save } = await changeable()
  const view = { updateSoundVolumes: vi.fn() }
  const slide = (value: number, commit = false) => game.settings.setVolume({ key: 'music', value, commit }, view)
  // Each move cancels the save of the one before, so three moves leave a single save, with 10.4
  // rounded to 10.
  for (const value of [30, 20, 10.4]) slide(value)
  expect(save).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(250)
  expect([save.mock.calls.length, game.data.career.soundVolumes.music]).toEqual([1, 10])
  // 140 is clamped to 100 and saved at once, the second save; the NaN after it is dropped and
  // changes neither number.
  slide(140, true)
  slide(Number.NaN)
  expect([save.mock.calls.length, game.data.career.soundVolumes.music]).toEqual([2, 100])
  expect(view.updateSoundVolumes).toHaveBeenLastCalledWith(expect.objectContaining({ music: 100, horn: 100 }))

  // Leaves a save waiting. The data is then replaced, so the career no longer matches when the
  // time is up, and the count stays at 2.
  slide(50)
  game.data = newGame()
  await vi.advanceTimersByTimeAsync(1000)
  expect(save).toHaveBeenCalledTimes(2)
})
