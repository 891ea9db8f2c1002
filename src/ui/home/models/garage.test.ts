/*
 * Checks the projection of the home screen from a save and its surrounding facts down to the
 * texts, flags and allowed actions. Each test builds a save from a new game, wraps it with the
 * fixture's facts and compares parts of the projected model. The table of cases covers what may be
 * pressed at each career's home and while a change is being saved. The later tests cover figures,
 * limits, unreadable values and the warning before a switch of career. The last two call the
 * delivery projection directly, with `String` in place of the money writer, so that bare numbers
 * are compared.
 */
import { expect, test } from 'vitest'
import type { Career, Save } from '../../../career/record'
import { newGame } from '../../../shell/save/defaults'
import type { OpenChange } from './actions'
import { projectDeliveryHome } from './delivery-home'
import { busHome, homeFacts } from './facts.fixture'
import { type HomeFacts, projectGarage } from './garage'

/**
 * `career` is merged over the new game's career, while `more` replaces whole fields of the save.
 * The career object is made anew on each call, so a test may write into it without touching
 * another case.
 */
const save = (career: Partial<Career> = {}, more: Partial<Save> = {}): Save => {
  const game = newGame()
  return { ...game, career: { ...game.career, ...career }, ...more }
}
/**
 * The cast lets a test leave out or spoil fields of a shift, which the unreadable cases below
 * depend on. The clock 615 is 10:15.
 */
const shift = (fields: object) => ({ clock: 615, day: 3, ...fields }) as unknown as Save['shift']
/**
 * The default kind matches none that projectGarage looks for, so a test that needs the roads
 * change has to name it.
 */
const change = (scope: string, kind = 'x', more: Partial<OpenChange> = {}): OpenChange => ({
  ...{ scope, kind, label: '', busy: false, error: '', homeStart: false },
  ...more,
})
const installed = { unlocked: true, installed: true }
/**
 * `busInstalled` matters most here: without it a save with the bus as its home is drawn as the
 * taxi's home.
 */
const all = { pending: false, blocked: false, busInstalled: true, freightAccess: installed, deliveryAccess: installed }

const ALWAYS = ['app:ledger', 'home', 'rotate']
const CAREERS = ['taxi', 'bus', 'freight', 'delivery']
/**
 * Keeps the order of CAREERS, and the order counts, because the lists are compared with `toEqual`.
 */
const others = (own: string) => CAREERS.filter(id => id !== own).map(id => `career:${id}`)
const TAXI_APPS = [
  ...['home', 'trip', 'app:regs', 'app:garage', 'app:level', 'app:turf', 'app:titles', 'app:adbuff', 'log'],
  'app:settings',
]
const serviceApps = (home: string) => [
  ...['home', `business:${home}`, 'app:garage', 'app:titles', 'app:adbuff', 'log', 'app:settings'],
]
/**
 * Expected only at the taxi's home with no shift running and no App open, since an open App locks
 * the choice of roads.
 */
const ROADS = ['taxi-roads:map', 'taxi-roads:legacy']
const running = ['resume', 'end-saved']

/**
 * Each row holds a name, the save, the facts laid over the fixture, and the expected actions in
 * order. An open change cuts the list down to its retry and, except for a bus start, the help. It
 * also goes before the career warning, as the last row shows.
 */
const CASES: [string, Save, Partial<HomeFacts>, string[]][] = [
  ['the taxi', save(), {}, [...ALWAYS, ...TAXI_APPS, ...others('taxi'), 'day', 'night', 'daily', ...ROADS]],
  ['its running shift', save({}, { shift: shift({}) }), {}, [...ALWAYS, ...TAXI_APPS, ...others('taxi'), ...running]],
  [
    'the taxi under an open App',
    save(),
    { app: 'settings' },
    [...ALWAYS, ...TAXI_APPS, ...others('taxi'), 'day', 'night', 'daily'],
  ],
  [
    'the bus',
    save({ homeApp: 'bus' }),
    { careers: all, bus: busHome },
    [...ALWAYS, ...serviceApps('bus'), ...others('bus'), 'bus-start:peak', 'bus-start:offpeak'],
  ],
  [
    'a truck',
    save({ homeApp: 'freight' }),
    { careers: all },
    [...ALWAYS, ...serviceApps('freight'), ...others('freight'), 'business:freight'],
  ],
  [
    'the rider',
    save({ homeApp: 'delivery' }),
    { careers: all },
    [
      ...[...ALWAYS, 'home', 'app:titles', 'app:dgear', 'app:adbuff', 'log', 'app:settings'],
      ...[...others('delivery'), 'business:delivery'],
    ],
  ],
  [
    'a rider to be',
    save({ homeApp: 'delivery' }),
    { ads: false },
    [...ALWAYS, 'home', 'log', 'app:settings', ...others('delivery')],
  ],
  ['a choice being saved', save(), { change: change('navigation') }, ['career-save-retry', 'save-help']],
  ['roads being saved', save(), { change: change('taxi', 'roads') }, ['taxi-roads-retry', 'save-help']],
  [
    'a bus run being begun',
    save({ homeApp: 'bus' }),
    { careers: all, bus: busHome, change: change('bus', 'start', { homeStart: true }) },
    ['bus-start-retry'],
  ],
  [
    'a wish for another career',
    save({}, { shift: shift({}) }),
    { wanted: 'bus' },
    ['career-warning-close', 'career-warning-resume', 'career-warning-end'],
  ],
  [
    'the same, while something is saved',
    save({}, { shift: shift({}) }),
    { wanted: 'bus', change: change('navigation') },
    ['career-save-retry', 'save-help'],
  ],
]
test.each(CASES)('what may be pressed at the home of %s', (_, game, more, actions) => {
  // `shareCash` is on for any cash that isn't 0 while notes can be posted, so the cash has to
  // agree with the expected list.
  game.career.cash = actions.includes('share-cash') ? 12 : 0
  expect(projectGarage(homeFacts(game, more)).actions).toEqual(actions)
})

test('the figures of a day at home', () => {
  // The daily key is the date of the fixture's `now`, which is why the best result is shown.
  const game = save({ cash: 300, days: 12, score: 4.866, daily: { key: 20261226, best: 318, n: 2 } })
  const model = projectGarage(homeFacts(game))
  expect(model).toMatchObject({ days: 12, weekday: '周六', cash: '¥300.0', score: '4.87' })
  expect(model.daily).toMatchObject({ date: '12月26日', best: '¥318.0' })
  // 930 of 1500 is 62%. The first wish is owned, so the note names the second one, although 300
  // yuan can't pay for it.
  expect(model.family).toEqual({
    week: 2,
    got: '¥930',
    goal: '¥1500',
    percent: '62%',
    note: '下个心愿：给妈换个按摩椅 ¥1800',
  })
  // The "1" counts the wishes that the cash covers: of the two not owned, 260 is within 300 and
  // 1800 is not.
  expect(model.apps.map(({ badge }) => badge).filter(Boolean)).toEqual(['1', '新'])
})

test('a goal that is passed is full, and not more', () => {
  const facts = homeFacts(save())
  // 2300 is cut to the goal of 1500 and the percent to 100. `reached` has to be given too, because
  // the projection doesn't work it out from the amounts.
  const { family } = projectGarage({ ...facts, family: { ...facts.family, got: 2300, reached: true } })
  expect(family).toMatchObject({ got: '¥1500', percent: '100%', note: '✓ 达成了：多陪陪孩子' })
})

test('a friend’s shift can be driven as soon as the own one is over', () => {
  // `dd` is the day of a shared shift. Its presence makes the challenge a daily one and gives it a
  // date and an action.
  const challenge = { n: 1288, t: 31, s: 4.9, d: 60, dd: 20261225 }
  const of = (running: Save['shift']) => projectGarage(homeFacts(save({}, { challenge, shift: running }))).challenge
  expect(of(null)).toMatchObject({ daily: true, date: '12月25日', score: '4.9', action: 'daily:20261225' })
  expect(of(shift({}))!.action).toBe('')
  // The challenge belongs to the taxi's home, so the freight home has none even when no shift
  // runs.
  expect(projectGarage(homeFacts(save({ homeApp: 'freight' }, { challenge }))).challenge).toBeNull()
})

test('what can’t be read is said, and breaks nothing', () => {
  // A clock that isn't a number gives way to a text, and a missing day to the days of the career,
  // 0 here.
  const lost = projectGarage(homeFacts(save({}, { shift: shift({ clock: 'x', day: undefined }) })))
  expect(lost.shift).toMatchObject({ clock: '班次待恢复', day: 0 })
  const trip = { shift: shift({ kind: 'trip' }) }
  expect(projectGarage(homeFacts(save({}, trip), { tripCity: '' })).shift!.trip).toBe('上一座城市')
  // Without a depot record the number of free slots is unknown. The buttons still show their times
  // but are disabled.
  const bus = { careers: all, bus: { ...busHome, depot: null } }
  const buttons = projectGarage(homeFacts(save({ homeApp: 'bus' }), bus)).shiftButtons
  expect(buttons.map(({ clock, disabled }) => [clock, disabled])).toEqual([
    ['07:00', true],
    ['10:00', true],
  ])
})

test('a save of another career tells what is open, and what its end would cost', () => {
  // All rows are run with `carrying` set, yet only the delivery row may speak of meals not handed
  // over. The bus row has no label, because the open shift belongs to the home that is shown.
  const cases: [object, string, RegExp][] = [
    [{ kind: 'trip' }, '还有一趟旅程未完成', /出发费不退/],
    [{ service: 'freight', freight: { phase: 'completed' } }, '还有一趟货运未完成', /按完成运输结算/],
    [{ service: 'bus', bus: {} }, '', /占用本班周期名额/],
    [{ kind: 'delivery', delivery: {} }, '还有一个外卖班次未完成', /已取餐没送/],
  ]
  for (const [fields, label, consequence] of cases) {
    const game = save({ homeApp: 'bus' }, { shift: shift(fields) })
    const { navigation } = projectGarage(homeFacts(game, { careers: all, wanted: 'taxi', carrying: true }))
    expect([navigation.activeLabel, navigation.warning!.target]).toEqual([label, 'VelmoraTessaline'])
    expect(navigation.warning!.consequence).toMatch(consequence)
  }
})

test('a rider without a record has earned nothing', () => {
  expect(projectDeliveryHome({ lifetime: {} }, String)).toMatchObject({ delivered: 0, runs: 0, net: '0' })
  const active = { orders: [1, 2], delivered: 7 }
  expect(projectDeliveryHome({ active }, String).entryHint).toBe('手上 2 单 · 已送 7 单')
})

test("the rider's last receipt adds up at home, with what a blessing brought", () => {
  // The receipt adds up in yuan: 170 income, less 5 cost, plus 17 from the blessing, gives 182.
  const lastRun = { delivered: 7, incomeMinor: 1700, costMinor: 50, netMinor: 1650, adBuff: { totalMinor: 170 } }
  const receipt = { delivered: 7, income: '170', cost: '5', blessed: '17', net: '182' }
  expect(projectDeliveryHome({ profile: { lastRun } }, String).lastRun).toEqual(receipt)
})
