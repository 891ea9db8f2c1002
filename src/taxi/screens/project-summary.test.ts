/*
 * Checks the words and buttons of the receipt by settling real shifts and projecting them. `shown`
 * begins a shift on a new save, lets the test change that save, settles it and projects the
 * outcome, with optional overrides for the summary and the moment. Figures therefore pass through
 * the settlement, while overridden summary fields skip it and reach the projection directly.
 */
import { expect, test } from 'vitest'
import type { Save } from '../../career/record'
import { homeOwner } from '../../family/home/home.fixture'
import { newGame } from '../../shell/save/defaults'
import { settleTaxi, type TaxiDaySummary } from '../settlement'
import { beginTaxiShift } from '../shift'
import { projectSummary, type SummaryMoment } from './project-summary'

/**
 * The most generous moment, so that an absent button must come from the rule under test. The
 * family is left out because it belongs to the save of each call.
 */
const MOMENT: Omit<SummaryMoment, 'family'> = {
  pending: null,
  canNote: true,
  realNote: true,
  shareBusy: false,
  follow: { status: 0 },
  adTrial: null,
  cityKing: null,
}

/**
 * `change` runs after the shift has begun and before it is settled, the only time at which
 * `save.shift` can take figures.
 */
function shown(
  change: (save: Save) => void,
  summary: Partial<TaxiDaySummary> = {},
  moment: Partial<SummaryMoment> = {},
) {
  const save = newGame()
  save.shift = beginTaxiShift('day', save.career, () => 0.5)
  change(save)
  // `settleTaxi` comes first in this expression; `save.career.fam` is read after it and is the
  // settled family.
  return projectSummary({ ...settleTaxi(save)!, ...summary }, { ...MOMENT, family: save.career.fam, ...moment })
}
/**
 * Makes a `change` for `shown` that writes figures into the shift's day. `void` drops the result
 * of `Object.assign`, as a change returns nothing.
 */
const earning = (today: object) => (save: Save) => void Object.assign((save.shift as { today: object }).today, today)

test('only what happened has a line', () => {
  // 0.04 lies just under the smallest amount shown, 0.05, so the commission keeps its row but
  // isn't marked negative.
  const quiet = shown(earning({ gross: 100, comm: 0.04 }))
  expect(quiet.moneyRows.map(({ id }) => id)).toEqual(['gross', 'commission', 'tips', 'bonus', 'energy'])
  expect(quiet.moneyRows[1]).toMatchObject({ value: '¥0.0', negative: false })
  expect(quiet.moneyRows[3].details).toBeUndefined()
  expect(quiet.serviceRows.map(({ id }) => id)).toEqual(['trips', 'score', 'km'])
  expect(quiet.serviceRows[1]).toMatchObject({ value: '—' })
  // No trip was finished, so 'note' is missing although the moment allows notes.
  expect(quiet.actions).toEqual(['garage', 'follow'])

  const busy = shown(
    earning({
      gross: 100,
      comm: 0.05,
      trips: 2,
      cancels: 1,
      stars: [5],
      kings: 2,
      bonus: 101.5,
      bk: { king: 96.5, speed: 5 },
      turf: 1,
      tow: 22,
      repair: 9,
      grow: 1,
    }),
  )
  // The first five rows are fixed; costs follow in the projection's own order, towing before
  // repairs.
  expect(busy.moneyRows.slice(5)).toMatchObject([{ label: '拖车救援', value: '-¥22.0' }, { label: '修车' }])
  expect(busy.moneyRows[1].negative).toBe(true)
  // Only the `king` part of the bonus is explained; the 5 from `speed` stays inside the total.
  expect(busy.moneyRows[3].details).toEqual([{ label: '王者红包和流水', amount: '¥96.5' }])
  // Zero race wins leave no gap in the fourth row, and growth from 0 to 1 is enough for a new
  // level name.
  expect(busy.serviceRows).toMatchObject([
    { value: '2 单（取消 1）' },
    { value: '★5.0' },
    {},
    { value: '王者模式 2 次 · 新称霸 1 条路' },
    { prefix: '升到 ', levelName: '铜牌车主 Ⅱ', suffix: ' · 成长值 +1' },
  ])
  expect(busy.actions).toEqual(['note', 'garage', 'follow'])
})

test('a receipt that is not saved yet offers nothing but to save it', () => {
  const pending = { label: '确认养家班次结算', busy: true, error: '' }
  // Three trips would allow a note, and `MOMENT` has a follow state, so only `pending` can take
  // both away.
  const { actions, canNote, follow } = shown(earning({ trips: 3 }), {}, { pending })
  expect([actions, canNote, follow]).toEqual([['retry', 'save-help'], false, null])
})

const DAILY = { key: 20261226, name: '夜间' }
const FRIEND = { n: 100, t: 1, s: 5, d: 1 }

// A challenge without `dailyN` is one of another day and gets only its date. The friend's rows
// show the rounding: 130.6 - 100 gives 31, and a gap of 0.2 gives 0.
test.each<[Partial<TaxiDaySummary>, string, string]>([
  [{ daily: DAILY, dailyNew: true, dailyBest: 50, dailyN: 1 }, '今日挑战新纪录！ · 今天跑了 1 次', ''],
  [{ daily: DAILY, dailyNew: false, dailyBest: 50, dailyN: 2 }, '今日最佳 ¥50.0 · 今天跑了 2 次', ''],
  [{ daily: DAILY }, '跑的是 12月26日的挑战班', ''],
  [{ challenge: FRIEND, beat: true, net: 130.6 }, '', '挑战成功！比对方多赚 ¥31'],
  [{ challenge: FRIEND, beat: false, net: 99.8 }, '', '差 ¥0 就赢了，再来一班！'],
])('challenges are told: %o', (summary, daily, challenge) => {
  expect(shown(() => {}, summary)).toMatchObject({ daily, challenge })
})

// Each row gives the family before the shift, the gross, and the texts expected after it. From 0,
// earning 300 leaves 1500 - 300 = 1200 and, on day 1, six shifts. From 1400 the goal is passed at
// 1700; with `full` set it isn't celebrated again. Beginning at day 6 makes this the seventh and
// ends the week.
test.each([
  [{ got: 0, day: 0 }, 300, { done: '', weekEnd: '', left: '离小目标还差 ¥1200 · 这周还有 6 班' }],
  [{ got: 1400, day: 2 }, 300, { done: '小目标达成！给煤球和自己加个餐，这周剩下几班王者值从 2 起步', left: '' }],
  [{ got: 1600, day: 2, full: true }, 300, { done: '', left: '' }],
  [{ got: 0, day: 6 }, 300, { weekEnd: '第 1 周结束 · 新的一周开始了', left: '', heading: '第 1 周 · 第 7/7 天' }],
  [
    { got: 1400, day: 6, streak: 1 },
    300,
    { done: '小目标达成！给煤球和自己加个餐', weekEnd: '第 1 周结束 · 连着达成 2 周' },
  ],
])('the family after %o and %i yuan more', (family, gross, block) => {
  const save = (game: Save) => {
    Object.assign(game.career.fam, family)
    earning({ gross })(game)
  }
  expect(shown(save).family).toMatchObject(block)
})

// The instalment is 220: savings of 300 cover it, 219.9 fall just short and nothing is paid.
test.each([
  ['pays one', 300, '¥300.0', '-¥220.0'],
  ['may wait with it when he is short of money', 219.9, '¥219.9', ''],
])(
  "the receipt tells what a home's instalment takes from the savings: who owes it %s",
  (_, gross, toCash, mortgage) => {
    const save = (game: Save) => {
      // Cash starts at 0, so the shift's gross alone decides whether the instalment can be paid.
      Object.assign(game.career, { cash: 0, homeEstate: homeOwner(0).career.homeEstate })
      earning({ gross })(game)
    }
    expect(shown(save).family).toMatchObject({ toCash, mortgage })
  },
)
