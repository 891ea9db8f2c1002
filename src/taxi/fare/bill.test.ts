/*
 * Settles finished rides and checks the bill, the day's books and the story of a regular
 * passenger. The helper below builds a drive with a complete order, lets the case override parts
 * of it, calls finish and returns the bill together with the sim and the texts that were heard. By
 * default the ride takes exactly the expected time and has a speeding flag, so a case changes only
 * what it is about.
 */
import { describe, expect, test } from 'vitest'
import type { Career, ShiftTask } from '../../career/record'
import { newToday } from '../../career/today'
import { dayShift, straightDrive } from '../../sim/test-drive.fixture'
import { carById } from '../garage/cars'
import type { TaxiBill, TaxiOrder, TaxiPassenger } from '../types'
import { racerTipPay } from './bill'
import { FORGIVEN } from './comments'

/** Chance that gives nobody a tip for five stars. */
const stingy = () => 0.999

/**
 * The cast hides the fields that are not filled in; a test that needs one has to pass it in more.
 */
const passenger = (id: string, more: Partial<TaxiPassenger> = {}): TaxiPassenger =>
  ({ name: '王女士', tail: '1234', dest: '科技园', tag: { id, label: '', mul: 1 }, ...more }) as TaxiPassenger

const task = (id: string, goal: number): ShiftTask => ({ id, goal, text: id, reward: 10, prog: 0, done: false })

/**
 * The fields named here set up the drive; anything else that a case gives goes into the order.
 */
interface Ride extends Partial<TaxiOrder> {
  /** s of the 100 that were expected */
  seconds?: number
  car?: string
  charm?: string
  career?: Partial<Career>
  tasks?: ShiftTask[]
}

/** Bills 8 km and 22 minutes, which cost 50 yuan in the cheapest car. */
function bill({ seconds = 100, car = 'c1', charm, career, tasks = [], ...order }: Ride = {}) {
  // Collects the first value of each toast and each spoken line, in the order in which they come.
  const heard: unknown[] = []
  const sim = straightDrive({
    charm,
    car: carById(car),
    career: { days: 7, taxiShifts: 5, score: 4.8, grow: 0, ...career } as Career,
    shift: dayShift({ today: newToday(tasks) }),
    emit: (type, ...values) => void (['toast', 'say'].includes(type) && heard.push(values[0])),
  })
  // The order starts at 0, so this is also how long the ride took, against an expect of 100.
  sim.t = seconds
  const route = { meterStop: { z: 2000, clock: 22 }, startZ: 0, startClock: 0, startT: 0, fareRoute: null }
  // The case is spread last and replaces whole fields: flags: {} removes the default speeding
  // flag, and { crash: true } does so too.
  sim.order = {
    stage: 'alight',
    pax: passenger('normal'),
    fareVersion: 2,
    surge: 1,
    rain: 1,
    big: false,
    comfort: 90,
    expect: 100,
    flags: { speed: true },
    styleTip: 0,
    chatTip: 0,
    missedDest: 0,
    serviceFees: 0,
    hwy: '',
    R: stingy,
    ...route,
    ...order,
  } as TaxiOrder
  sim.finish()
  // finish leaves the bill in order.result. Its fields are spread beside sim and heard, so a test
  // can match them directly.
  return { sim, heard, ...(sim.order.result as TaxiBill) }
}

// Growth 40 is tier 2, whose commission of 0.08 leaves 46 of the 50 yuan instead of 45. Someone in
// a hurry tips 20 after 95 s, nothing after 110 s, and takes away a star after 126 s.
test.each<[string, Ride, Partial<TaxiBill>]>([
  ['as expected', {}, { fare: 50, income: 45, stars: 5, speedBonus: 4.5, lawBonus: 0, tip: 0, grow: 1, score: 4.82 }],
  ['a tier that keeps less', { career: { grow: 40 } }, { comm: 0.08, income: 46 }],
  ['a fast one', { seconds: 75, comfort: 84 }, { stars: 5, speedBonus: 19.5 }],
  ['one that is no faster than anyone is paid for', { seconds: 20 }, { speedBonus: 27 }],
  ['a lawful one', { flags: {} }, { lawBonus: 6.8 }],
  ['one that took twice the time', { seconds: 200 }, { stars: 4, speedBonus: 0 }],
  ['an old man whom that does not bother', { seconds: 200, pax: passenger('elder') }, { stars: 5 }],
  ['someone in a hurry who is late', { seconds: 126, pax: passenger('hurry') }, { stars: 4, tip: 0 }],
  ['someone in a hurry who is hardly late', { seconds: 110, pax: passenger('hurry') }, { stars: 5, tip: 0 }],
  ['someone in a hurry who is early', { seconds: 95, pax: passenger('hurry') }, { stars: 5, tip: 20 }],
  ['a bride', { pax: passenger('bride') }, { tip: 50 }],
  [
    'a bad one, whose style nobody pays for',
    { comfort: 40, styleTip: 9, chatTip: 3, racerTip: 6 },
    { stars: 2, tip: 15 },
  ],
  ['a crash', { comfort: 75, flags: { crash: true }, seconds: 200 }, { stars: 3, comment: '居然撞车了，吓死我了。' }],
  ['a big one', { big: true }, { grow: 2, bigMultiplier: 1.3 }],
  ['the cat on the mirror', { charm: 'cat', styleTip: 6, styleTipBase: 4, chatTip: 10 }, { tip: 19 }],
])('the bill of %s', (_, ride, expected) => {
  // Only the fields that a row names are compared, so a new field on the bill breaks no row.
  expect(bill(ride)).toMatchObject(expected)
})

test('nobody praises a smooth ride with a crash in it', () => {
  // Comfort is still 90 here, so the crash flag alone has to change what is written.
  expect(FORGIVEN).toContain(bill({ flags: { crash: true } }).comment)
})

test('the racer pays little or much', () => {
  // The pay jumps between 4.5 and 5 from 5 to 15 yuan and stays there at 14.4; 20.4 is paid as a
  // whole 20, and no tip at all as 0.
  expect([4.5, 5, 14.4, 20.4, undefined].map(raw => racerTipPay(raw).yuan)).toEqual([5, 15, 15, 20, 0])
})

test('money, stars and goals are booked', () => {
  // The ride moves these very objects on, and they are read again below, so each test needs tasks
  // of its own.
  const tasks = [task('trips', 5), task('five', 1), task('ontime', 1)]
  const { sim } = bill({ seconds: 75, flags: {}, tasks, charm: 'knot', pax: passenger('exam') })
  const { today } = sim.shift
  expect(tasks.map(({ prog, done }) => [prog, done])).toEqual([
    [1, false],
    [1, true],
    [1, true],
  ])
  expect(today).toMatchObject({ gross: 50, comm: 5, trips: 1, stars: [5], tips: 40, exam: 1, rocket: 1, lawful: 1 })
  // Two of the three tasks are done, at 10 yuan each, and are booked as 24 with this charm.
  expect(today.bk).toEqual({ speed: 19.5, law: 6.8, task: 24 })
  // 19.5 + 6.8 + 24: the bonus is the sum of the three entries in bk.
  expect(today.bonus).toBe(50.3)
})

describe('a regular', () => {
  // He rides as someone in a hurry, so the rules for lateness and tips of that tag apply to him
  // too.
  const reg = (more: Partial<TaxiPassenger['reg']>) =>
    passenger('hurry', { name: '小周', reg: { id: 'zhou', ep: 2, n: 4, ...more } as TaxiPassenger['reg'] })
  const ep = { dest: '考点', km: [3, 5], bye: '等我的好消息！', cmt: '谢谢师傅' } as const

  test('moves his story on, and has the last word', () => {
    // His record stands at episode 1 while the ride tells episode 2, so 1 is noted under miss and
    // the record moves on to 3.
    const regs = { zhou: { ep: 1, last: 3, f: { 0: 'go' }, reunions: 0 } }
    const ride = bill({ seconds: 95, pax: reg({}), ep, regFlag: 'calm', regGift: 20, career: { regs } })
    // The whole record is compared: the old flag under 0 has to survive, the new one goes under
    // the episode of this ride, and last takes the career's 7 days.
    expect(ride.sim.career.regs.zhou).toEqual({
      ...{ ep: 3, last: 7, car: 'c1', miss: [1], reunions: 0 },
      f: { 0: 'go', 2: 'calm', t2: 1 },
    })
    // The tip of 40 is the gift of 20 on top of the 20 for being early.
    expect(ride).toMatchObject({ regGift: 20, tip: 40, comment: '谢谢师傅', reg: { ep: 3, n: 4, bye: ep.bye } })
    // Counted, not just looked for, because a farewell that is said twice would pass otherwise.
    expect(ride.heard.filter(text => text === ep.bye)).toHaveLength(1)
    expect(ride.heard).toContain('熟客故事 · 小周 3/4')
  })

  test('who is met again gives no gift, and his story stays told', () => {
    // The order still carries a gift of 20, so the 0 below shows that it is the revisit that
    // cancels it.
    const regs = { zhou: { ep: 4, last: 3, f: { 3: 'x' }, reunions: 1 } }
    const ride = bill({ pax: reg({ ep: 4, revisit: true }), ep, regGift: 20, career: { regs } })
    expect(ride.sim.career.regs.zhou).toMatchObject({ ep: 4, f: { 3: 'x' }, reunions: 2, last: 7 })
    expect([ride.regGift, ride.sim.shift.today.regLog]).toEqual([0, [{ id: 'zhou', ep: 4, revisit: true }]])
  })
})
