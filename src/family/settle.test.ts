/*
 * Plays shifts through `settle` on family records and checks both the receipt it returns and what
 * it leaves in the record. Where a test settles several times, the calls share one record, so each
 * starts from the day, money and messages that the one before left. The clock is faked because the
 * date decides about festival greetings.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { DONE, FIRST, OVERNIGHT, STORY_ENDS, TAXI_REPLIES } from './chat/chat-lines'
import { FEST_MSGS } from './chat/festivals'
import { type FamilyRecord, newFam } from './record'
import { settle, type TaxiHomecoming } from './settle'

const SHIFT: TaxiHomecoming = { kind: 'day', trips: 5, stories: [], cars: ['c1'], hotelCity: null }
/**
 * `more` is spread last, so a test can override any default. The household is `folks`, which is
 * why the expected lines come from the `folks` entries.
 */
const family = (more: Partial<FamilyRecord> = {}): FamilyRecord => ({ ...newFam(), hh: 'folks', picked: true, ...more })

// Months count from 0, so this is 1 June 2026. With the real clock a festival greeting could slip
// into the exact message lists below.
beforeEach(() => {
  vi.useFakeTimers({ now: new Date(2026, 5, 1) })
})
afterEach(() => {
  vi.useRealTimers()
})

// The loss of 40 leaves the week at 550.5 but still reaches `toCash`. The goal falls only with the
// seventh shift, 1350.5 + 400 = 1750.5, and it is celebrated before the week closes, so the streak
// grows from 1 to 2.
test('seven shifts are a week, and its last one still counts', () => {
  const home = family({ streak: 1 })
  const nets = [300, 250.5, -40, 500, 200, 100, 400]
  const week = nets.map(net => settle(home, net, { taxi: SHIFT }))

  expect(week.map(({ day }) => day)).toEqual([1, 2, 3, 4, 5, 6, 7])
  expect(week.map(({ got }) => got)).toEqual([300, 550.5, 550.5, 1050.5, 1250.5, 1350.5, 1750.5])
  expect(week.map(({ toCash }) => toCash)).toEqual(nets)
  expect(week.flatMap(({ done }, i) => (done ? [i] : []))).toEqual([6])
  expect(week[2].msgs).toEqual([TAXI_REPLIES.rough.folks])
  expect(week[6]).toMatchObject({ add: 400, week: 1, draw: true, weekEnd: { ok: true, streak: 2 } })
  expect(week[6].msgs).toEqual([...FIRST.folks, ['mom', '连着 2 周小目标都达成了！（发来一个大拇指）']])

  // The record has already moved on to an empty second week, while the receipt above still tells
  // of week 1.
  expect(home).toMatchObject({ week: 2, day: 0, got: 0, full: false, streak: 2, weeksPaid: 1, keeps: { draw: 1 } })
  // The log holds the newest message first, hence the `reverse`.
  expect(home.log.map(({ t }) => t)).toEqual(week.flatMap(({ msgs }) => msgs.map(([, text]) => text)).reverse())
})

// 1400 + 99 is one yuan short of 1500. The streak drops from 5 to 0, and a streak below 2 adds no
// message.
test('a week below the goal ends without a word, and the row of good weeks with it', () => {
  const home = family({ day: 6, got: 1400, streak: 5 })
  expect(settle(home, 99)).toMatchObject({ got: 1499, done: false, msgs: [], weekEnd: { ok: false } })
  expect(home).toMatchObject({ week: 2, streak: 0, weeksPaid: 0 })
})

test.each([
  [1, 1],
  [6, 0],
])('after %i good weeks the family has line %i for the next', (weeksPaid, line) => {
  const home = family({ weeksPaid, got: 1400, keeps: { draw: 1, photo: 0, shell: 0 } })
  expect(settle(home, 100).msgs).toEqual([DONE.folks[line]])
  // The week is already full, so more money does not celebrate it again.
  expect(settle(home, 100)).toMatchObject({ done: false, msgs: [] })
})

// 1350 + 200 passes the goal without a new day. One that counted would have been the seventh and
// ended the week.
test('a bus run that was broken off brings money, but no day passes', () => {
  const home = family({ day: 6, got: 1350 })
  const run = { complete: false, quality: 80 }
  const { msgs, ...result } = settle(home, 200, { app: 'bus', advanceDay: false, bus: run })
  expect(result).toMatchObject({ got: 1550, done: true, day: 6, weekEnd: null })
  expect(msgs.at(-1)).toEqual(['mom', '今天 101 社区线 提前收车了？先休息好，下次再把整条线跑完。'])
  expect(home).toMatchObject({ day: 6, week: 1 })
  // The first words of a career come before the run that they greet.
  expect(home.busLog.at(-1)!.t).toContain('101 路')
})

test('nights in another city and festivals are greeted each time, last of all', () => {
  // The evening of 6 February 2027, the first day of the Chinese New Year.
  vi.setSystemTime(new Date(2027, 1, 6, 20))
  const home = family()
  // It is no homecoming, however late it is.
  const away = { taxi: { ...SHIFT, kind: 'night' as const, hotelCity: 'haizhou' } }
  const [first, second] = [settle(home, 100, away), settle(home, 100, away)]
  expect(first.msgs).toEqual([['mom', OVERNIGHT.haizhou], FEST_MSGS.chunjie.folks])
  expect(second.msgs).toEqual([['mom', OVERNIGHT.haizhou]])
  // Three entries: the greeting from the hotel city twice, the festival once.
  expect(home.log).toHaveLength(3)
})

// A shift without trips gets no answer and leaves the new car to be noticed by the next one. The
// car goes before the loss, the night is mentioned once, and a loss counts as rough just beyond 20
// yuan.
test('who answers depends on what happened, and nobody repeats himself', () => {
  const home = family({ pendingCar: 'c2' })
  const night: TaxiHomecoming = { ...SHIFT, kind: 'night', cars: ['c1', 'c2'] }
  const say = (net: number, taxi = night) => settle(home, net, { taxi }).msgs[0]
  expect(say(-100, { ...night, trips: 0 })).toBeUndefined()
  expect([say(-100), say(-20), say(-20), say(-20.1)]).toEqual([
    TAXI_REPLIES.car.folks,
    TAXI_REPLIES.night.folks,
    undefined,
    TAXI_REPLIES.rough.folks,
  ])
})

// The second shift names `lin` again, but only `zhou` is new, so one line follows. The third
// brings nothing new.
test('the ends of the stories that regulars tell are talked about in turn, and each once', () => {
  const home = family()
  const hear = (...stories: string[]) => settle(home, 100, { taxi: { ...SHIFT, stories } }).msgs
  expect([hear('lin'), hear('lin', 'zhou'), hear('lin', 'zhou')]).toEqual([
    [STORY_ENDS.folks[0]],
    [STORY_ENDS.folks[1]],
    [],
  ])
})
