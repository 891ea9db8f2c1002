/*
 * Checks the rules for style moves, the top mode, street records and overtaking. Each test builds
 * a drive with `noted`, sets the state it needs by hand, calls the methods directly and reads back
 * state or the last toast, so the order of the calls is the test's timeline.
 */
import { expect, it } from 'vitest'
import type { Career } from '../../career/record'
import type { TaxiOrder } from '../../taxi/types'
import type { Intersection } from '../../world/junction'
import { light } from '../../world/signals'
import { brake, drive, straightDrive, TICK, trafficCar } from '../test-drive.fixture'
import type { CrossCar } from '../traffic/car'
import { npcRecord } from './turf'

/**
 * Only the stage `trip` gets a tip booked.
 */
const ride = (fareVersion?: number) =>
  ({
    stage: 'trip',
    fareVersion,
    styleTip: 0,
    flags: {},
    pax: { tag: { id: 'normal' } },
    cd: {},
  }) as unknown as TaxiOrder

/** A drive that notes its toasts. */
function noted(options: Parameters<typeof straightDrive>[0] = {}) {
  const toasts: string[] = []
  const emit = (...[type, text]: unknown[]) => void (type === 'toast' && toasts.push(String(text)))
  // `options` comes last, so a test can replace the career or the emitter.
  return { sim: straightDrive({ career: {} as Career, emit, ...options }), toasts }
}

it('the eighth move starts the top mode, a fault ends it and halves what was gathered since', () => {
  const { sim, toasts } = noted()
  for (let i = 0; i < 8; i++) sim.style('好', 0)
  expect([sim.king?.t, sim.playState.kingPts, sim.playState.streak, sim.shift.today.bonus]).toEqual([25, 0, 8, 88])
  drive(sim, 5.5, brake)
  expect(sim.shift.today.bonus).toBe(88 + 5 * 3)
  sim.style('好', 0)
  // 25 - 5.5 + 3; the next move would make 25.5 and is capped at 25.
  expect(sim.king!.t).toBeCloseTo(22.5, 1)
  sim.style('好', 0)
  expect(sim.king!.t).toBe(25)
  sim.breakStreak()
  expect([sim.king, sim.playState.streak]).toEqual([null, 0])
  expect(toasts.at(-1)).toBe('掉出王者模式，这一波进账 ¥103')
})

// Streak, duck and mode each give 2. Rule 3 adds the gains, 2 × (1 + 1 + 1 + 1) = 8; without a
// version they multiply, 2 × 8 = 16. At ¥3 the duck drops out: 3 × 3 = 9.
it.each([
  [3, 2, 8],
  [undefined, 2, 16],
  [3, 3, 9],
])(
  'a tip by fare rule %s of ¥%i becomes ¥%i in the top mode, with the duck, at five in a row',
  (version, tip, paid) => {
    const { sim, toasts } = noted({ charm: 'duck' })
    sim.order = ride(version)
    Object.assign(sim.playState, { streak: 4 })
    Object.assign(sim, { king: { t: 9, t0: 25, earn: 0, acc: 0 } })
    sim.style('好', tip)
    expect(sim.order.styleTip).toBe(paid)
    expect(toasts.at(-1)).toBe(`好 · 连击 5 · 打赏 +¥${paid}`)
  },
)

it('the top mode holds the next light green, and the cross street at its edge', () => {
  const { sim } = noted()
  const crossing = (u: number) => ({ dir: 1, u }) as CrossCar
  const [far, near] = [crossing(-20), crossing(-5)]
  const it = { zStop: 160, zEnd: 190, off: 50, owIn: 0, owS: 0, cross: [far, near] } as unknown as Intersection
  sim.world.inters = [it]
  expect(light(it, sim.t)).toBe('r')
  sim.startKing()
  // `startKing` turns no light; the tick does.
  sim.kingTick(TICK)
  expect([light(it, sim.t), far.hold, near.hold]).toEqual(['g', true, undefined])
  // Too near to stop: it stays green until the car is through.
  Object.assign(sim.p, { z: 128, v: 15 })
  // Stopping from 15 m/s takes 225 / 7 + 18 + 6, about 56 m, and at most 32 m are left.
  sim.endKing(false)
  expect(light(it, sim.t)).toBe('g')
})

it('who beats the record of a street owns it, and is paid for coming back', () => {
  expect(['人民路', '青年路', '胜利街', '中山路'].map(npcRecord)).toEqual([5, 6, 7, 8])
  const { sim, toasts } = noted()
  const { career, world, shift } = sim
  const visit = (road: string, moves: number) => {
    world.road = road
    sim.roadTick()
    for (let i = 0; i < moves; i++) sim.roadStyle()
  }
  visit('人民路', 5)
  expect(career.roads).toBeUndefined()
  visit('青年路', 0)
  visit('人民路', 7)
  // The sixth move beats 5 and takes the street, the seventh only raises the record, so `turf`
  // counts once.
  expect([career.roads, shift.today.turf, sim.onTurf()]).toEqual([{ 人民路: 7 }, 1, true])
  visit('青年路', 0)
  visit('人民路', 7)
  // Seven moves merely equal the record; the ¥10 is for coming back.
  expect([career.roads.人民路, shift.today.bonus]).toEqual([7, 10])
  sim.roadStyle()
  expect(toasts.at(-1)).toBe('人民路新纪录 8 连')
})

it.each([
  ['close and fast', 12, 9, 0.9, 1],
  ['not fast enough', 11, 8, 0.9, 0],
  ['hardly faster', 12, 9.6, 0.9, 0],
  ['with room', 12, 9, 1.1, 0],
])('overtaking %s', (_, v, otherV, room, near) => {
  const { sim } = noted()
  const car = trafficCar({ z: 60, x: 3.5 - 1.8 - room, v: otherV })
  // The loop moves the player itself, in steps of 0.2 m.
  for (; sim.p.z < 75; sim.p.z += 0.2) {
    sim.p.v = v
    sim.nearMiss(car)
  }
  // `nmDone` is set even when no move counts.
  expect([car.nmDone, sim.playState.streak]).toEqual([true, near])
})
