/*
 * Runs weekly totals, the leaderboard client, receipts and the texts drawn from them against a
 * fake clock that starts just before a week changes. The client gets a mocked host and timers, so
 * time-outs, retries and the change of week happen only when a test lets time pass. Redrawing asks
 * for the board again, as on screen, which would expose a loop of reads. The remaining tests feed
 * plain values to the functions that judge or word them.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { Career } from '../../career/record'
import { projectCityKing } from '../screens/city-king/snapshot'
import { chase } from '../screens/rank-lines'
import { type Leaderboard, mine, type OwnRank, rows } from './answers'
import { type BoardState, createRankClient } from './client'
import { createRises } from './rise'
import { addSettlement, beijing, normalize, type WeekTotals } from './totals'

/** Sunday the 25th, one minute before midnight in Beijing. */
const SUNDAY = Date.UTC(2026, 9, 25, 15, 59)
const MONDAY = SUNDAY + 60_000
/**
 * Looks up `Date` and `setTimeout` at each call, so the fake timers that are installed before each
 * test take effect.
 */
const clock = {
  now: () => Date.now(),
  after(ms: number, work: () => void) {
    const timer = setTimeout(work, ms)
    return () => clearTimeout(timer)
  },
}
/**
 * Ten ms are enough for answers that come at once and for the client's notice, which waits on a
 * timer of 0 ms.
 */
const pass = (ms = 10) => vi.advanceTimersByTimeAsync(ms)
const late = <Value>(ms: number, value?: Value) => new Promise<Value>(go => setTimeout(go, ms, value))

beforeEach(() => void vi.useFakeTimers({ now: SUNDAY }))
afterEach(() => void vi.useRealTimers())

function ranked() {
  const host = {
    status: () => 'ok',
    submitScore: vi.fn<Leaderboard['submitScore']>(async () => ({})),
    getRankList: vi.fn<Leaderboard['getRankList']>(async () => ({ data: [] })),
    getMyRank: vi.fn<Leaderboard['getMyRank']>(async () => ({ status: 'NO_SCORE' })),
  }
  // As the screens do.
  const redraw = vi.fn(() => void client.board('taxi', 'week'))
  // `redraw` may name the client before this line because the client calls it from a timer, not
  // while it is being created.
  const client = createRankClient(host, clock, redraw)
  // The bus total is below 0 and freight has none, so syncing the week sends only the taxi score.
  const career = { cityKing: { week: 20261019, taxi: 80.3, bus: -5 } } as Career
  const scores = () => host.submitScore.mock.calls.map(([{ board, score }]) => [board, score])
  return { host, client, career, scores, redraw, state: () => client.board('taxi', 'week').status }
}

test('a week ends on Monday in Beijing, and leaves its best behind', () => {
  expect([beijing(MONDAY - 1), beijing(MONDAY)]).toEqual([
    { day: 20261025, week: 20261019 },
    { day: 20261026, week: 20261026 },
  ])
  const career = { cityKing: { week: 20261019, taxi: 480, bus: 100, freight: -3, best: { taxi: 500 } } as WeekTotals }
  // 480 + 30.25 is rounded to 510.3 and passes the best of 500, which is a record. The next sum is
  // higher still, but the best had been passed already.
  expect([30.25, 90].map(net => addSettlement(career, 'taxi', net, SUNDAY))).toEqual([
    { week: 510.3, record: true },
    { week: 600.3, record: false },
  ])
  // The first settlement of a new week moves the old totals into `best`, where freight's -3 leaves
  // nothing, and bus starts again from 0.
  addSettlement(career, 'bus', 50, MONDAY)
  expect(career.cityKing).toEqual({ week: 20261026, bus: 50, best: { taxi: 600.3, bus: 100 } })
})

// One null field costs the whole record, while an unknown field does no harm.
test.each<[unknown, boolean]>([
  [{ week: 20261326, other: 1 }, true],
  [null, false],
  [{ week: '20261026' }, false],
  [{ week: 20261026, best: null }, false],
  [{ week: 20261026, taxi: null }, false],
])('stored totals %j stay: %s', (cityKing, stays) => {
  const career = { cityKing } as Career
  normalize(career)
  expect('cityKing' in career).toBe(stays)
})

test('of a host’s rows only the sound ones are shown', () => {
  const data = [
    { rank: '2', score: '5', nickname: ' ', avatar: 'javascript:x' },
    null,
    { rank: 3 },
    { rank: 1, score: 9, nickname: '周' },
  ]
  expect(rows({ data }).map(Object.values)).toEqual([
    [1, 9, '周', ''],
    [2, 5, 'Pimbo 玩家', ''],
  ])
  // Beyond the counted places a score may be missing; an exact rank without its numbers counts as
  // none.
  expect([mine({ status: 'OVER_LIMIT' }), mine({ status: 'EXACT' }).status]).toEqual([
    { status: 'over', rank: null, score: null },
    'none',
  ])
})

test('a score is sent once, and drawing does not read a board more than once a minute', async () => {
  const { client, career, host, scores, redraw } = ranked()
  // Not awaited, since the receipt has to be pending before the first answer, with the redraw
  // still to come.
  void client.afterSettle(career, 'taxi', { key: 'k', record: false, dailyExpired: false, dailyNet: 30 })
  expect([client.receipt('k')?.pending, redraw.mock.calls.length]).toEqual([true, 0])
  await pass()
  await client.syncWeek(career)
  // Stays within the minute for which a board is fresh, and before midnight, when a new week would
  // be read.
  await pass(50_000)
  expect([scores().join(' '), client.receipt('k')?.pending]).toEqual(['2,80.3 1,30', false])
  expect(host.getRankList).toHaveBeenCalledOnce()
})

// A score in doubt is sent again once a later read of the board succeeds. A late confirmation
// removes the doubt, a refusal raises none, and after 61 seconds the score belongs to a week that
// is over.
test.each<[string, () => Promise<unknown>, wait: number, sent: number]>([
  ['never answered', () => new Promise(() => {}), 9000, 2],
  ['uncertain', () => Promise.reject({ errCode: 2004 }), 9000, 2],
  ['confirmed late', () => late(8500), 9000, 1],
  ['refused', () => Promise.reject({ errCode: 7 }), 9000, 1],
  ['uncertain, and of last week', () => Promise.reject({ errCode: 2004 }), 61_000, 1],
])('a score that is %s', async (_, answer, wait, sent) => {
  const { client, career, host, scores, state } = ranked()
  host.submitScore.mockImplementationOnce(answer)
  void client.syncWeek(career)
  await pass(wait)
  // Starts the read that settles the doubt; the mocked answer applied to the first sending only.
  state()
  await pass()
  expect(scores()).toHaveLength(sent)
})

test('a board that is not ready is asked five times, and is never empty meanwhile', async () => {
  const { host, state } = ranked()
  host.getMyRank.mockRejectedValue({ errCode: 2002 })
  state()
  // With waits of 500, 1000, 2000 and 4000 ms the reads start at 0, 500, 1500, 3500 and 7500 ms,
  // so the fifth is still to come here.
  await pass(7400)
  expect([state(), host.getMyRank.mock.calls.length]).toEqual(['loading', 4])
  await pass(200)
  expect([state(), host.getMyRank.mock.calls.length]).toEqual(['error', 5])
})

test('an answer from before a confirmed score, or from before Monday, is not shown', async () => {
  const { client, career, host } = ranked()
  const old = { status: 'EXACT', rank: 9, score: 1 } as const
  host.getMyRank.mockImplementationOnce(() => late(1000, old))
  client.board('taxi', 'week')
  // The score is confirmed while the slow read still runs, so that read's answer is dropped and
  // the board is read anew.
  await client.syncWeek(career)
  await pass(58_000)
  expect(client.board('taxi', 'week').my?.status).toBe('none')
  host.getMyRank.mockImplementationOnce(() => late(3000, old))
  // Forced, because the board is still fresh. The read begins 58 seconds in and ends at 61, when
  // its week has passed.
  client.board('taxi', 'week', true)
  await pass(3100)
  expect(client.board('taxi', 'week').my?.status).toBe('none')
})

// One refusal, even from a mere read, switches the client off for good: no receipt is made and no
// score leaves.
test('a player who is not let in has no leaderboard', async () => {
  const { client, career, host, state, scores } = ranked()
  host.getRankList.mockRejectedValue({ reason: 'login-required' })
  state()
  await pass()
  await client.afterSettle(career, 'taxi', { key: 'k', record: false, dailyExpired: false, dailyNet: 0 })
  expect([state(), client.receipt('k'), scores()]).toEqual(['off', undefined, []])
})

/**
 * Scores fall by 2 a place from 500, so place 100 holds 302.
 */
const boardOf = (players: number, my: OwnRank): BoardState => ({
  ...{ status: 'ready', my },
  list: Array.from({ length: players }, (_, i) => ({ rank: i + 1, score: 500 - 2 * i, name: '', avatar: '' })),
})

// The sum named is the gap plus 0.1, as a tie doesn't overtake: 302 - 252 + 0.1 = 50.1. With 99
// rows the list isn't full, and there is no hundredth place to chase.
test.each<[number, OwnRank, string]>([
  [3, { status: 'exact', rank: 2, score: 480 }, '再多赚 ¥20.1 就能超过第 1 名'],
  [100, { status: 'over', rank: null, score: 252 }, '离第 100 名还差 ¥50.1'],
  [100, { status: 'exact', rank: 140, score: 252 }, '离第 100 名还差 ¥50.1'],
  [99, { status: 'over', rank: null, score: 252 }, ''],
])('among %i, %j is told "%s"', (players, my, text) => expect(chase(boardOf(players, my))).toBe(text))

test('the hall of fame urges a record only when it is near', () => {
  const board = () => boardOf(3, { status: 'exact', rank: 1, score: 1000 })
  const hint = (week: number) =>
    projectCityKing({ career: 'bus', period: 'hall', view: 'main' }, board, { land: false, now: new Date(), week }).me
      .hint
  expect([699, 700, 1000].map(hint)).toEqual([
    '本周已赚 ¥699.0',
    '这周再赚 ¥300.1 就能刷新周纪录',
    '本周就是你最好的一周',
  ])
})

test('a receipt counts its rise from the place that stood before it', () => {
  let stored = '{"taxi:20261019":20,"bus:20261012":3}'
  const { rise, begin } = createRises({ get: () => stored, set: (_, text) => (stored = text) }, () => SUNDAY)
  // Receipt "a" keeps counting from 20, the place before it, even after "b" has moved the stored
  // place to 10. The bus place is from an earlier week, so it gives no rise and is dropped from
  // the store.
  expect([rise('a', 'taxi', 12), rise('b', 'taxi', 10), rise('a', 'taxi', 10), rise('c', 'bus', 1)]).toEqual([
    8, 2, 10, 0,
  ])
  expect(JSON.parse(stored)).toEqual({ 'taxi:20261019': 10, 'bus:20261019': 1 })
  // Makes the client of that name forget its start, so the next rise counts from the stored 10.
  begin('a')
  expect(rise('a', 'taxi', 9), 'another receipt of that name').toBe(1)
})
