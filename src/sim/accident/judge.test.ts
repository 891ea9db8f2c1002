/*
 * Puts hand-written and random facts before carVerdict and before a rider judge built with create,
 * and checks the grade, the share, the sentence and the quarrel. Facts go through judge first, and
 * its judgement then goes into script together with a random source. That source is seeded, so a
 * failing case comes back on the next run. In the random test the facts themselves are the failure
 * message.
 */
import { expect, test } from 'vitest'
import { rng } from '../../core/random'
import { CAR_C, CAR_TALK, carVerdict } from './car-judge'
import type { VerdictFacts, VerdictProfile } from './evidence'
import { create } from './judge'

/** Riders are judged without parked cars, and with one share for a grade. */
const { parking: _parking, mainShares: _main, minorShares: _minor, claimCap: _cap, ...common } = CAR_C
/**
 * Without parking the judge skips both fixed rules for standing cars, and without mainShares and
 * minorShares shareOf falls back to the single share of the grade in TIER.
 */
const RIDER_C: VerdictProfile = { ...common, carFast: 40, riderFast: 25, rainCar: 30, rainRider: 20, carSlow: 20 }

/**
 * Rows below spread these facts and add one circumstance each, so a changed verdict can be traced
 * to that circumstance.
 */
const turningCar: VerdictFacts = { kind: 'cross', rv: 50, cv: 30, lane: 1, carTurn: true, carTurnCut: true }
const youTurning: VerdictFacts = { kind: 'side', rv: 20, cv: 40, youTurn: 'R' }
/**
 * At 40 km/h this stays under rvMax; the row with 70 goes over it, which turns the reason into
 * speeding.
 */
const parked: VerdictFacts = { kind: 'ahead', rv: 40, cv: 0, parked: true, rvMax: 66 }

// The share is the other party's part of the cost: 1 when he bears all, 0 when the player does. In
// the turning rows precedence overrides the weights: a red light gives 0.3, speeding or a fresh
// lane change 0.5.
test.each<[what: string, facts: VerdictFacts, verdict: string, share: number, c: string]>([
  [
    'hit from behind while standing',
    { kind: 'rear', rv: 0, cv: 30, lane: 20, laneChange: Number.POSITIVE_INFINITY },
    'them',
    1,
    '对方没保持安全车距，你当时已经停稳，对方全责',
  ],
  ['running into the car ahead', { kind: 'ahead', rv: 50, cv: 30 }, 'you', 0, '你追尾前车，你全责'],
  ['scraping in two lanes', { kind: 'side', rv: 50, cv: 50, lane: 9 }, 'even', 0.5, '双方都没保持横向距离，各担一半'],
  ['a car turns across the way', turningCar, 'them', 1, '对方转弯没让直行，对方全责'],
  [
    'the same, a quarter over the limit',
    { ...turningCar, turnSpeeding: true },
    'even',
    0.5,
    '对方转弯没让直行，但你超限速20%以上，各担一半',
  ],
  [
    'the same, just after a lane change',
    { ...turningCar, laneChange: 1.2 },
    'even',
    0.5,
    '对方转弯没让直行，但你切入时离车太近，对方来不及刹，各担一半',
  ],
  [
    'the same, through a red light',
    { ...turningCar, riderRed: true },
    'youMain',
    0.3,
    '你闯红灯，但对方转弯没让直行，你主要责任',
  ],
  ['turning into a car that goes straight on', youTurning, 'you', 0, '你转弯没让直行车，你全责'],
  [
    'the same from a lane for straight on',
    { ...youTurning, youTurnIllegal: true },
    'you',
    0,
    '你不按导向车道行驶，你转弯没让直行车，你全责',
  ],
  [
    'a lane change long ago is none',
    { kind: 'side', rv: 50, cv: 50, laneChange: 40 },
    'even',
    0.5,
    '双方都没保持横向距离，各担一半',
  ],
  [
    'a parked car within a junction',
    { ...parked, parkingJunction: true },
    'themMain',
    0.7,
    '对方在路口范围违停，对方主责',
  ],
  ['the same in reverse', { ...parked, parkingJunction: true, reverse: true }, 'you', 0, '你倒车撞上违停车，你全责'],
  ['a parked car on a street', parked, 'youMain', 0.3, '违停占道，对方次责；你主责'],
  ['the side of a parked car', { ...parked, kind: 'side', lane: 1 }, 'even', 0.5, '双方都没保持横向距离，各担一半'],
  [
    'an accident with a warning triangle, too fast',
    { ...parked, accidentScene: true, rv: 70 },
    'you',
    0,
    '超速撞上事故车，你全责',
  ],
])('%s', (_what, facts, verdict, share, c) => {
  // Only these three are compared, so weights may change as long as grade, share and wording stay.
  expect(carVerdict.judge(facts)).toMatchObject({ verdict, share, c })
})

test('the other party pays more of a main fault the clearer it is; riders know one share for each grade', () => {
  const rider = create(RIDER_C)
  const shares = [3, 2.25, 1.5, -1.5, -3].map(S => {
    // shareOf takes the grade as given and doesn't derive it from S, so it has to be worked out
    // here to fit each sum.
    const verdict = S >= 3 ? 'them' : S > 0 ? 'themMain' : S > -3 ? 'youMain' : 'you'
    return [carVerdict.shareOf(S, verdict), rider.shareOf(S, verdict)]
  })
  // Cars on the left, riders on the right. A car's share grows in a straight line within a grade,
  // from 0.6 at 1.5 to 0.75 at 2.25, while riders get 0.7 for both. Exact comparison works because
  // shareOf rounds to four decimals.
  expect(shares).toEqual([
    [1, 1],
    [0.75, 0.7],
    [0.6, 0.7],
    [0.4, 0.3],
    [0, 0],
  ])
})

test('riders have a speed of their own that is fast, and no rules for parked cars', () => {
  const rider = create(RIDER_C)
  // The explicit undefined overwrites the 66 of the spread facts, and 30 km/h is above riderFast,
  // 25. Though parked is set, the sentence is the one for a moving car ahead.
  expect(rider.judge({ ...parked, rvMax: undefined, rv: 30 }).c).toBe('你追尾前车，你车速过快，你全责')
})

test('money owed to a player who is hit again and again is held back, though he stood still', () => {
  const judged = carVerdict.judge({ kind: 'rear', rv: 0, cv: 20, hits: 3 })
  expect(judged).toMatchObject({ verdict: 'them', hold: true })
  expect(judged.ev.map(({ id }) => id)).not.toContain('repeat')
  // As many hits, but money is held back only where the other party owes some.
  expect(carVerdict.judge({ kind: 'ahead', rv: 30, cv: 20, hits: 3 }).hold).toBe(false)
})

/** Facts as a drive may tell them, at random. */
function anyFacts(random: () => number): VerdictFacts {
  const chance = (part: number) => random() < part
  const one = <T>(...list: T[]) => list[Math.floor(random() * list.length)]
  const kind = one('rear', 'ahead', 'side', 'front', 'cross')
  const carTurn = chance(0.3)
  const youTurn = one(null, null, 'L' as const, 'R' as const)
  const lim = one(60, 80, 120)
  const shoulder = one('', '', '', '路肩', '应急车道')
  const rain = chance(0.3)
  const rv = Math.floor(random() * 140)
  // Stands for a lane change that never happened: no cut-in limit is as long.
  const never = Number.POSITIVE_INFINITY
  // Facts that depend on each other are drawn together: a car cuts across only if it turns, and a
  // shoulder rules out the sidewalk. With a limit of 60, turnSpeeding starts above 72 and wayOver
  // at 90.
  return {
    kind,
    rv,
    cv: Math.floor(random() * 120),
    lim,
    rvMax: lim * 1.1,
    cvMax: lim * 1.1,
    rainMax: lim * 0.8,
    visMax: 30,
    wayOver: rv >= lim * 1.5,
    turnSpeeding: rv > lim * 1.2,
    laneChange: one(never, 1, 2, 40),
    carCut: one(never, 1, 2, 40),
    lane: random() * 9,
    reverse: chance(0.1),
    youLateral: !youTurn && chance(0.2),
    wrong: chance(0.1),
    riderRed: chance(0.1),
    carTurn,
    carTurnCut: carTurn && chance(0.5),
    carTurnIllegal: carTurn && chance(0.3),
    carRightPass: carTurn && chance(0.1),
    youTurn,
    youTurnIllegal: !!youTurn && chance(0.3),
    redRight: youTurn === 'R' && chance(0.3),
    carStraightGhost: !carTurn && chance(0.1),
    noSignal: chance(0.3),
    brakeCheck: chance(0.1),
    rain,
    lowVis: rain && chance(0.5),
    shoulder,
    sidewalk: !shoulder && chance(0.1),
    hits: one(1, 1, 2, 3, 5),
    parked: chance(0.1),
    parkingHighway: chance(0.3),
    taxi: true,
  }
}

test('whatever happens, the verdict is a whole sentence, and the quarrel ends in favour of who is right', () => {
  // One source feeds the facts and the scripts of both judges, so an additional draw anywhere
  // shifts all later cases.
  const random = rng(5)
  for (const judge of [carVerdict, create(RIDER_C)]) {
    for (let i = 0; i < 600; i++) {
      const facts = anyFacts(random)
      const judged = judge.judge(facts)
      // JSON has no Infinity: a laneChange or carCut of null in a failure message means never.
      const told = JSON.stringify(facts)
      expect(judged.c, told).toMatch(/^[^，].*[，；](对方|你)?(全责|主责|主要责任|各担一半)$/)
      // A doubled 但 would come from a reason that already starts with the word conclusion puts
      // before it.
      expect(judged.c, told).not.toMatch(/undefined|NaN|但但/)
      expect(judged.share, told).toBeGreaterThanOrEqual(0)
      const { events, p } = judge.script(facts, judged, random)
      const key = events.find(event => event.key)
      // At 50 the quarrel is a draw and has no key event; otherwise the key event must lie on the
      // same side of 50 as the end.
      if (p === 50) expect(key, told).toBeUndefined()
      else expect(key!.p < 50, told).toBe(p < 50)
      expect(events.length, told).toBeGreaterThan(1)
      expect(events.length, told).toBeLessThanOrEqual(7)
      for (const { text, p: bar, gap } of events) {
        // Braces would be a placeholder left unfilled.
        expect(text, told).not.toMatch(/[{}]|undefined|NaN|Infinity/)
        expect(bar >= 8 && bar <= 92 && gap > 0, told).toBe(true)
      }
      expect(new Set(events.map(({ text }) => text)).size, told).toBe(events.length)
    }
  }
})

test('excuses fade when the verdict is out, and so do the facts of who is wrong', () => {
  const facts: VerdictFacts = { kind: 'ahead', rv: 50, cv: 30, bell: true, taxi: true }
  const judged = carVerdict.judge(facts)
  const { excuse } = CAR_TALK
  // An excuse is a tuple that starts with its text, so events can be matched by their words alone.
  const isExcuse = (text: string) => [...excuse.t, ...excuse.y].some(([plea]) => plea === text)
  for (let seed = 0; seed < 40; seed++) {
    for (const { side, text, ev, hold } of carVerdict.script(facts, judged, rng(seed)).events) {
      expect(ev).toBe(!isExcuse(text))
      expect(hold).toBe(ev && side === 't')
    }
  }
})

test('nobody who ran into a parked car pleads that it moved', () => {
  const judged = carVerdict.judge(parked)
  // Pleas with a third entry are those that some facts rule out.
  const pleas = [...CAR_TALK.excuse.t, ...CAR_TALK.excuse.y].filter(([, , excludes]) => excludes).map(([text]) => text)
  for (let seed = 0; seed < 60; seed++) {
    const said = carVerdict.script(parked, judged, rng(seed)).events.map(({ text }) => text)
    // Comparing the filtered list with an empty one shows the offending words on failure.
    expect(said.filter(text => pleas.includes(text))).toEqual([])
  }
})
