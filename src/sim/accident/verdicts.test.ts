/*
 * Stages collisions on a straight road and checks what follows: the facts, the blame, the money
 * booked and the card on the phone. One helper drives a whole scene step by step, so contacts and
 * cards pass through the normal tick. Another hands ready facts straight to the settlement, which
 * tests the money without a crash. The later tests set car, clock or junction by hand and ask for
 * the facts.
 */
import { expect, it } from 'vitest'
import type { DailyRun } from '../../career/record'
import { rng } from '../../core/random'
import type { Intersection } from '../../world/junction'
import type { SimOptions } from '../sim'
import { brake, coast, dayShift, drive, gas, straightDrive, TICK, trafficCar } from '../test-drive.fixture'
import type { TrafficCar } from '../traffic/car'
import { carVerdict } from './car-judge'
import type { VerdictFacts } from './evidence'

/** A drive in the right lane; the player's front is at 32 m, his rear at 27.4 m. */
function meeting(other: Partial<TrafficCar>, options: Partial<SimOptions> = {}) {
  const said: unknown[][] = []
  const sim = straightDrive({
    charm: '',
    chance: () => 0.5,
    emit: (...event: unknown[]) => void said.push(event),
    ...options,
  })
  const car = trafficCar(other)
  sim.cars.push(car)
  /** Drives on while the other one keeps its speed. */
  const go = (seconds: number, input = coast) => {
    for (let i = Math.round(seconds / TICK); i > 0; i--) {
      car.z += car.v * TICK
      sim.step(TICK, input)
    }
  }
  return { sim, car, go, said: (type: string) => said.filter(event => event[0] === type).map(event => event[1]) }
}

const settled = (facts: VerdictFacts, options: Partial<SimOptions>, paid = 0) => {
  const sim = straightDrive({ charm: '', ...options })
  // Fills the insurer's account before the verdict: with 80 of 100 yuan paid, only 20 of the 40
  // wanted are left. The same sum is taken off the bonus again below.
  sim.addBonus('ins', paid)
  const judgement = carVerdict.judge(facts)
  // 5 m/s: a repair of 40 yuan.
  sim.verdictSettle(
    { ...judgement, facts, plot: carVerdict.script(facts, judgement, rng(5)) },
    '追尾',
    trafficCar({}),
    5,
  )
  const { today } = sim.shift
  const { amount, lines } = sim.verdicts[0].model
  return { repair: today.repair, claim: today.bonus - paid, crashes: today.crashes ?? 0, amount, told: lines[2]?.[0] }
}

const rearEnded: VerdictFacts = { kind: 'rear', rv: 0, cv: 30, lane: 9 }
const rearEnding: VerdictFacts = { kind: 'ahead', rv: 30, cv: 20 }
const parkedCar: VerdictFacts = { kind: 'ahead', rv: 30, cv: 0, parked: true }
const daily = { ...dayShift(), daily: { seed: 1, n: 0, e: 0 } as DailyRun }
const yours = (yuan: number) => ({ minor: yuan * 10, before: '自付修车 ¥', tone: 'neg' })
const theirs = (yuan: number) => ({ minor: yuan * 10, before: '对方保险赔你 ¥', tone: 'pos' })

// Each case splits a fee of 40 yuan. For the parked car the insurer pays 12 and the player 28,
// which the price factor makes 31; as his share of the blame is the larger, the card shows the
// repair and not the claim. The charm cuts 40 to 28 first, hence 31 again, and a daily challenge
// skips the price factor. An even verdict moves no money but still counts as a crash.
it.each<[string, VerdictFacts, Partial<SimOptions>, number, object]>([
  [
    'wholly theirs',
    rearEnded,
    {},
    0,
    { repair: 0, claim: 40, crashes: 0, amount: theirs(40), told: '已记进今天的保险赔付' },
  ],
  ['theirs, 80 paid today', rearEnded, {}, 80, { claim: 20, amount: theirs(20), told: '今天赔满 ¥100 了' }],
  ['theirs, all paid', rearEnded, {}, 100, { claim: 0, amount: null, told: '今天已经赔满 ¥100，这次不再赔' }],
  [
    'theirs, the third within a minute',
    { ...rearEnded, hits: 3 },
    {},
    0,
    { claim: 0, amount: null, told: '一分钟内出了 3 次事故，保险公司要调查，这次先不赔' },
  ],
  ['yours for the most part', parkedCar, {}, 0, { repair: 31, claim: 12, crashes: 1, amount: yours(31) }],
  ['wholly yours', rearEnding, {}, 0, { repair: 44, claim: 0, amount: yours(44), told: '已记进今天的花销' }],
  ['wholly yours, with the charm', rearEnding, { charm: 'ping' }, 0, { repair: 31, amount: yours(31) }],
  ['wholly yours, in the daily challenge', rearEnding, { shift: daily }, 0, { repair: 40, amount: yours(40) }],
  [
    "nobody's more than the other's",
    { kind: 'side', rv: 40, cv: 40 },
    {},
    0,
    { repair: 0, claim: 0, crashes: 1, amount: null, told: '同等责任，不赔不收修车费' },
  ],
])('the money of an accident that is %s', (_, facts, options, paid, money) => {
  expect(settled(facts, options, paid)).toMatchObject(money)
})

it('the speeds of the impact count, and the card comes when the car stands', () => {
  const { sim, go, said } = meeting({ z: 22.8, v: 8 })
  Object.assign(sim.signalState, { laneSince: -99 })
  go(0.1)
  expect(said('toast')).toEqual(['被后车追尾了！手机上看事故定责'])
  go(TICK)
  // 8 m/s times 3.6 is 28.8, shown as 29: the speed is noted before the collision changes it.
  expect(sim.verdictView?.model).toMatchObject({ sub: expect.stringContaining('碰撞 29 km/h'), verdict: 'them' })
  // With a share of 1 the crash counter is not even created.
  expect(sim.shift.today.crashes).toBeUndefined()
  const { life } = sim.verdictView!
  go(life - 0.2)
  expect(sim.verdictBusy()).toBe(true)
  go(0.4)
  expect(sim.verdictBusy()).toBe(false)
  expect(sim.verdictClose()).toBe(false)
})

it('one long scrape is one accident; half a second apart makes the next touch another', () => {
  const { sim, car, go, said } = meeting({ z: 15, x: 5.5, len: 60, w: 2 })
  sim.p.v = 6
  go(3, { ...gas, steer: 0.12 })
  expect(said('toast')).toHaveLength(1)
  // Takes the player off the side of the long car, holds him there for the pause, then steers him
  // back into it. After 0.3 s the contact is still kept and the touch resets its timer; after 0.6
  // s followContacts has dropped it and cleared `crashed`, so the next touch is judged anew.
  const touchAgain = (pause: number) => {
    Object.assign(sim.p, { x: 2, psi: 0, v: 0, xv: 0 })
    go(pause, brake)
    sim.p.v = 6
    Object.assign(sim.p, { x: car.x - 1.95, psi: 0 })
    go(0.5, { ...gas, steer: 0.2 })
  }
  touchAgain(0.3)
  expect(said('toast')).toHaveLength(1)
  touchAgain(0.6)
  expect(said('toast')).toHaveLength(2)
})

it('who brakes hard for nothing has a part in being hit; a reason holds for as long as the pedal is down', () => {
  const braking = (obstacle: boolean) => {
    const sim = straightDrive()
    sim.p.v = 22
    if (obstacle) sim.cars.push(trafficCar({ z: 55, v: 0 }))
    drive(sim, 0.2, brake)
    // The obstacle vanishes while the pedal stays down. The reason found in the first 0.2 s has to
    // last, or the braking would count as groundless.
    sim.cars = []
    drive(sim, 0.8, brake)
    return sim.verdictFacts('被追尾', trafficCar({ z: 20 })).hardBrake
  }
  expect([braking(false), braking(true)]).toEqual([true, false])
})

it('a lane change just before makes a hit from behind the own fault, more so without a signal', () => {
  const { sim, car } = meeting({ z: 22, v: 12 })
  sim.t = 20
  Object.assign(sim.signalState, { changedT: 18, wasSignalled: false })
  const facts = sim.verdictFacts('被追尾', car)
  expect(facts).toMatchObject({ kind: 'side', noSignal: true, laneChange: 2 })
  expect(carVerdict.judge(facts).c).toBe('你变道没注意后方来车，你变道没打转向灯，你全责')
  Object.assign(sim.signalState, { changedT: -30 })
  // A change 50 s ago no longer matters. The count of 2 shows that verdictFacts itself logs a hit
  // on each call, so asking twice is not neutral.
  expect(sim.verdictFacts('被追尾', car)).toMatchObject({ kind: 'rear', noSignal: false, hits: 2 })
})

it.each<[string, Partial<Intersection>, Partial<Record<'psi' | 'v' | 'maxFront' | 't', number>>, object]>([
  ['in the very step of the crossing', {}, {}, { riderRed: true, youTurn: null }],
  ['that was noted before', { redIn: true }, { maxFront: 250 }, { riderRed: true }],
  ['crawling over the line', {}, { v: 1 }, { riderRed: false }],
  ['after it turned green', { redIn: true }, { t: 10 }, { riderRed: false }],
  ['turning right', { redIn: true }, { psi: 0.5 }, { riderRed: false, youTurn: 'R', redRight: true }],
])('a red light, %s', (_, junction, { psi = 0, v = 10, maxFront = 190, t = 50 }, facts) => {
  const sim = straightDrive()
  // The stop line is at 200 m, the car at 201 m. A maxFront of 190 means that the line is crossed
  // in this step; with 250 it was passed earlier, and redIn has to tell of the red light. The
  // cases rely on red at 50 s and green at 10 s.
  const it = { id: 1, zStop: 200, zStart: 205, zEnd: 230, off: 0, dir: null, cross: [], ...junction }
  sim.world.inters = [it as unknown as Intersection]
  Object.assign(sim, { t, maxFront })
  Object.assign(sim.p, { z: 201, psi, v })
  expect(sim.verdictFacts('撞车', trafficCar({ z: 203 }))).toMatchObject(facts)
})
