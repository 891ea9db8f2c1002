/*
 * Drives whole rides on an empty road and listens to the passenger. `driver` makes a sim for a
 * city and an hour, whose `emit` puts speech into the `said` array; `overhear` takes one offer
 * through accepting, starting and driving until the order has a result, and empties that array at
 * each step. Two tests look in what was heard for repeats and for the order of a regular's story.
 * The others don't drive: they ask `trueHere` what holds at an hour, in a city or on the way to a
 * destination.
 */
import { expect, test } from 'vitest'
import type { Career } from '../../career/record'
import { rng } from '../../core/random'
import { newGame } from '../../shell/save/defaults'
import { dayShift, EmptyRoadSim, StraightWorld, testOptions } from '../../sim/test-drive.fixture'
import { TAXI_CITIES, type TaxiCity } from '../cities'
import { kindOf, TAGS } from '../passengers/passenger-kinds'
import { regReunion } from '../passengers/reunions'
import { installTexts } from '../passengers/texts/install'
import { REGULARS, regEp } from '../regulars/regulars'
import type { TaxiOffer } from '../types'
import { type Line, textOf } from './line-picker'
import { L } from './lines'
import { CHATS } from './quiz-questions'

installTexts()

/** m/s, m and s of a ride that takes ten minutes, and the pause from one trouble to the next */
const PACE = 15
const WAY = 9000
const TICK = 0.5
const TROUBLE = 25
const TROUBLES = ['brake', 'swerve', 'ebike', 'nearOk', 'hwOn', 'red']

/**
 * The shift ends at minute 100000, far behind the latest start of 1380, so its clock doesn't run
 * out during a ride.
 */
function driver(city: TaxiCity, hour: number, seed: number) {
  const said: string[] = []
  const sim = new EmptyRoadSim(
    testOptions(seed, {
      world: new StraightWorld(1),
      career: { ...newGame().career, days: 3, trips: 5 } as Career,
      shift: dayShift({ clock: hour * 60, end: 1e5 }),
      emit: (type, ...[text]) => void (type === 'say' && said.push(text as string)),
    }),
  )
  sim.talkCity = () => city
  return { sim, said }
}

/** All that the passenger says from his greeting to the bill, with his share of the way, and the questions left out. */
function overhear({ sim, said }: ReturnType<typeof driver>, change: Partial<TaxiOffer>): [string, number][] {
  const R = rng(7)
  Object.assign(sim, { offer: { ...sim.makeOffer()!, hwy: '', chase: false, km: (WAY * 4) / 1000, ...change } })
  sim.accept()
  const order = sim.order!
  order.stage = 'ready'
  sim.startTrip()
  const heard: [string, number][] = []
  for (let s = 0; !order.result; s += TICK) {
    sim.t += TICK
    // Half a game minute per second: ten minutes of driving add 300 to the clock, so a ride that
    // starts at 17:00 goes on into the evening, and lines bound to hours can open and close on the
    // way.
    sim.shift.clock += TICK / 2
    // A step covers 7.5 m, so the car may come to stand a few metres past the destination; a test
    // for the exact spot could miss it.
    const isThere = sim.p.z >= order.destZ - 1
    sim.p.v = isThere ? 0 : PACE
    if (!isThere) sim.p.z += PACE * TICK
    sim.world.ensure(Math.floor((sim.p.z + 500) / 5))
    // Steps of 0.5 add up without rounding, so the remainder is exactly 0 at 0, 25 and 50 s; steps
    // of 0.1 would miss some of these.
    if (s % TROUBLE === 0) sim.react(TROUBLES[Math.floor(R() * TROUBLES.length)], true)
    sim.orders(TICK)
    const share = (sim.p.z - order.startZ) / (order.destZ - order.startZ)
    // `splice(0)` empties the same array that `emit` fills, so a text is heard once, with the
    // share of the way at that step.
    heard.push(...said.splice(0).map((text): [string, number] => [text, share]))
    if (order.chatQ) sim.chatAnswer(1)
  }
  return heard
}

const twice = (texts: readonly string[]) => texts.filter((text, i) => texts.indexOf(text) !== i)

test.each(REGULARS.map(({ id }) => id))('on a long ride %s tells each story once, in its order and to its end', id => {
  const regular = REGULARS.find(known => known.id === id)!
  // One round more than there are episodes: the last is a revisit after the story's end, with a
  // reunion in place of an episode.
  for (let ep = 0; ep <= regular.eps.length; ep++) {
    const taxi = driver('linchuan', 17, ep + 1)
    const story = { ep, f: {}, last: -1, reunions: 0 }
    const revisit = ep === regular.eps.length
    const episode = revisit ? regReunion(regular, story, { home: 'loan' })! : regEp(regular, story)!
    const { pax } = taxi.sim.offerOf({ regular, story, episode, ride: { ep, revisit } }, 17)
    const heard = overhear(taxi, { pax, ep: episode })
    expect(twice(heard.map(([text]) => text))).toEqual([])
    // What stands before the last `｜` is not part of the speech and is cut off; a text without the
    // mark stays whole.
    const lines = episode.lines!.map(text => text.split('｜').at(-1)!)
    const told = heard.filter(([text]) => lines.includes(text))
    // Equal lists show three things at once: no line is missing, none is repeated, and the order
    // is kept.
    expect(told.map(([text]) => text)).toEqual(lines)
    expect(told[0][1]).toBeLessThan(0.1)
    expect(told.at(-1)![1]).toBeGreaterThan(0.95)
  }
})

test.each(TAXI_CITIES)('on a long ride through %s nobody says anything twice', city => {
  for (const kind of Object.keys(TAGS).filter(id => id !== 'chase')) {
    const taxi = driver(city, 7.5, 3)
    const { pax } = taxi.sim.makeOffer()!
    const heard = overhear(taxi, { pax: { ...pax, tag: kindOf(kind) } }).map(([text]) => text)
    expect(twice(heard), kind).toEqual([])
    expect(heard.length, kind).toBeGreaterThan(15)
  }
})

/** What a text speaks of is there only in these cities, or at these hours. */
const TRUE_ONLY: [words: RegExp, hours: [number, number], cities?: string][] = [
  [/落霞|气球/, [0, 24], 'linchuan'],
  [/地铁/, [0, 24], 'linchuan'],
  [/海州|摩天轮/, [0, 24], 'haizhou'],
  [/江城/, [0, 24], 'jiangcheng'],
  [/秋水|花田/, [0, 24], 'qinghe'],
  [/早高峰|早班|早八/, [6, 12]],
  // A ride may take an hour and a half: who names the hour of something to come may arrive after it.
  [/[二三四五六七八九十]点半?(开|切|到|见)/, [0, 0]],
  [/午饭都|中午吃/, [12, 19]],
  [/晚高峰/, [17, 21]],
  [/今天傍晚/, [6, 18]],
  [/晚饭吃什么/, [9, 20]],
  [/扫街的/, [2, 6]],
]

/** Pools that open at their own hours. */
const HOURS: [pool: RegExp, from: number, until: number][] = [
  [/^rushMorning/, 7, 9.5],
  [/^rushEvening/, 17, 19.5],
  [/^night$/, 21, 28],
  [/^morning$/, 5.5, 8.5],
  [/^exam/, 6.5, 9.5],
]

test('at every hour and in every city each pool has words, and none speaks of what is elsewhere or long past', () => {
  const wrong = new Set<string>()
  for (const city of TAXI_CITIES) {
    for (let hour = 0; hour < 24; hour++) {
      const { sim } = driver(city, hour, 1)
      Object.assign(sim, { hz: 'hw' })
      // Hours over 24 reach into the next morning: at 2 a pool of 21 to 28 is open, as 2 + 24 <
      // 28, and at 4 it is closed.
      const isOpen = ([, from, until]: [unknown, number, number]) => (hour >= from && hour < until) || hour + 24 < until
      const trueNow = (lines: readonly Line[]) => lines.filter(it => typeof it === 'string' || sim.trueHere(it.when))
      // `a.flat()` also brings in moods and tips as numbers, hence the `String` in the search
      // below.
      const spoken = CHATS.filter(({ when }) => !when || sim.trueHere(when)).flatMap(({ q, a }) => [q, ...a.flat()])
      for (const [name, pool] of Object.entries(L)) {
        if (!HOURS.every(row => !row[0].test(name) || isOpen(row))) continue
        const words = trueNow(pool).map(textOf)
        if (!words.length) wrong.add(`${name} is silent at ${hour} in ${city}`)
        spoken.push(...words)
      }
      for (const [words, [from, until], where] of TRUE_ONLY) {
        // A row with the hours [0, 0] is never skipped, so its words are wrong at every hour.
        if (hour >= from && hour < until && (!where || where === city)) continue
        for (const text of spoken) if (words.test(String(text))) wrong.add(`${text} at ${hour} in ${city}`)
      }
    }
  }
  expect([...wrong]).toEqual([])
})

// The street doesn't count: an airport road that ends at a housing estate gives no ticket, and
// neither does an underground station.
test.each([
  ['中山路 · 火车站', true],
  ['机场大道 · 落霞机场', true],
  ['人民路 · 地铁站', false],
  ['机场大道 · 临水人家小区', false],
])('on the way to %s a passenger has a ticket: %s', (dest, hasTicket) => {
  const { sim } = driver('linchuan', 17, 1)
  const offer = sim.makeOffer()!
  Object.assign(sim, { offer: { ...offer, pax: { ...offer.pax, dest } } })
  sim.accept()
  expect(sim.trueHere({ station: true })).toBe(hasTicket)
})
