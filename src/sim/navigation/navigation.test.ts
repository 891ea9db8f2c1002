/*
 * Checks how an order leads the car: the direction drawn for each junction, the distance at which
 * a turn is announced, the spoken prompts, the lane of the arrow and the pin. The small cases
 * build a drive with one order, set position and speed by hand and ask a method for its answer;
 * prompts are caught by replacing `sim.emit`. The last test steps whole drives instead, where
 * plan, road and pin have to agree.
 */
import { describe, expect, it, test } from 'vitest'
import type { Career } from '../../career/record'
import { newChase } from '../../taxi/chase/record'
import type { TaxiOrder } from '../../taxi/types'
import type { Direction, Intersection } from '../../world/junction'
import type { Sim } from '../sim'
import type { DrivenShift } from '../state'
import { dayShift, EmptyRoadSim, StraightWorld, testDrive, testOptions } from '../test-drive.fixture'
import { work } from '../test-navigator.fixture'

const MODERN = {
  bridgeVersion: 1,
  tunnelVersion: 4,
  energyVersion: 1,
  energyStationVersion: 1,
  taxiStationLayoutVersion: 2,
}

/**
 * The target at 1e6 lies far behind the junctions used here, so `planDir` isn't cut short by it
 * and no arrival prompt mixes with the turns.
 */
const order = (more: Partial<TaxiOrder> = {}) =>
  ({ stage: 'pickup', z: 1e6, ps: 5, rs: 7, flags: {}, cd: {}, ...more }) as TaxiOrder

/** A car on a straight road, with an order and one junction whose stop line lies `d` metres before its front. */
function before(d: number, more: Partial<TaxiOrder> = {}): { sim: Sim; it: Intersection } {
  const sim = testDrive(1, { world: new StraightWorld(1) })
  const zStop = sim.p.z + 2 + d
  // With `dir` null the junction is undecided, and only then does `navTurn` ask `planDir`.
  const it = { id: 3, zStop, zStart: zStop + 5, zEnd: zStop + 30, dir: null, xd: 0 } as Intersection
  sim.world.inters = [it]
  sim.order = order(more)
  return { sim, it }
}

const junction = (id: number, xd: -1 | 0 | 1 = 0) => ({ id, xd, zEnd: 0, dir: null }) as Intersection

describe('the plan of an order', () => {
  const ids = Array.from({ length: 4000 }, (_, i) => 1_000_000 + i * 7919)
  const planned = (sim: Sim, xd?: -1 | 0 | 1) => ids.map(id => sim.planDir(junction(id, xd)))
  const withOrder = (more?: Partial<TaxiOrder>, shift?: Partial<DrivenShift>) => {
    // Each call makes a fresh order, because `planDir` stores what it drew in `order.plan` and a
    // shared one would only repeat it.
    const sim = testDrive(1, { shift: dayShift(shift) })
    sim.order = order(more)
    return sim
  }

  it('goes straight on at half of the junctions, and never into a one-way street from its end', () => {
    const share = (all: (Direction | null)[], dir: Direction) => all.filter(d => d === dir).length / all.length
    const twoWay = planned(withOrder())
    expect([share(twoWay, 'S'), share(twoWay, 'R'), share(twoWay, 'L')]).toEqual([
      expect.closeTo(0.5, 1),
      expect.closeTo(0.25, 1),
      expect.closeTo(0.25, 1),
    ])
    // With `xd` 1 the half that doesn't go straight on all turns right.
    const oneWay = planned(withOrder(), 1)
    expect([share(oneWay, 'R'), share(oneWay, 'L')]).toEqual([expect.closeTo(0.5, 1), 0])
  })

  it('is the same in whatever order one asks, and for everyone in a daily challenge', () => {
    const sim = withOrder()
    const backwards = [...ids].reverse().map(id => sim.planDir(junction(id)))
    expect(backwards.reverse()).toEqual(planned(withOrder()))
    expect(planned(withOrder({ ps: 6 }))).not.toEqual(planned(withOrder()))
    // In a daily challenge `drawDir` seeds with `rs`, which is 7 in both orders, so a different
    // `ps` changes nothing.
    const daily = { daily: { key: 1, seed: 5, name: '', h0: 11, n: 0, e: 0, today: true } }
    expect(planned(withOrder({ ps: 6 }, daily))).toEqual(planned(withOrder({ ps: 5 }, daily)))
  })

  it('ends at the target, and waits for the highway and for the car that is followed', () => {
    const it = { ...junction(3), zEnd: 1000 }
    // The stored 'R' shows which rule wins: a target must lie more than 5 m behind `zEnd`, so 1006
    // counts and 1005 doesn't. A chase that is 'on' skips that check, and 'stop' overwrites the
    // stored direction.
    const dir = (more: Partial<TaxiOrder>) => withOrder({ plan: { 3: 'R' }, ...more }).planDir(it)
    expect(dir({ z: 1006 })).toBe('R')
    expect(dir({ z: 1005 })).toBeNull()
    expect(dir({ stage: 'board' })).toBeNull()
    expect(dir({ stage: 'trip', destZ: 9000, hw: {} as TaxiOrder['hw'] })).toBe('S')
    expect(dir({ chase: { ...newChase(), state: 'waiting' } })).toBeNull()
    expect(dir({ chase: { ...newChase(), state: 'on' }, z: 0 })).toBe('R')
    expect(dir({ chase: { ...newChase(), state: 'stop' } })).toBe('S')
  })
})

test.each([
  [321, null],
  [320, 'R'],
  [-18, 'R'],
  [-19, null],
])('a turn whose stop line is %s m ahead is announced: %s', (d, dir) => {
  const { sim } = before(d, { plan: { 3: 'R' } })
  expect(sim.nextTurn()?.dir ?? null).toBe(dir)
})

// At 20 m/s the near prompt is due at 1.8 * 20 = 36 m. First seen at 110 m, the turn is already
// within 0.9 * 125 = 112.5 m, so the early prompt is dropped; within 100 m the near one comes at
// once.
test.each([
  ['seen from afar', 300, 20, ['nav_far_right at 125', 'nav_right at 36']],
  ['seen late', 110, 20, ['nav_right at 36']],
  ['seen at the last moment', 90, 20, ['nav_right at 90']],
  ['at walking pace', 60, 2, ['nav_right at 60']],
  ['that is passed already', -3, 10, []],
])('a turn %s is spoken of in time', (_, d, v, expected) => {
  const { sim, it } = before(d, { plan: { 3: 'R' } })
  const heard: string[] = []
  sim.emit = (type, ...values) => {
    if (type === 'nav-voice') heard.push(`${values[0]} at ${Math.round(it.zStop - sim.p.z - 2)}`)
  }
  sim.p.v = v
  for (let i = 0; i < d + 30; i++) {
    sim.navVoiceTick()
    sim.p.z++
  }
  expect(heard).toEqual(expected)
})

test('a speeding driver is reminded once, and not again before he has slowed down and half a minute has passed', () => {
  const sim = testDrive(1, { world: new StraightWorld(1) })
  const heard: number[] = []
  sim.emit = (type, ...values) => {
    if (type === 'nav-voice' && values[0] === 'nav_speed_80') heard.push(sim.t)
  }
  // The limit is 80, so a prompt needs more than 120. The 121 at 24 s is silent because 90 never
  // cleared the reminder; after 79 the one at 40 s is heard, and at 56 s only 16 s have passed.
  const kmh = [119, 121, 90, 121, 79, 121, 79, 121]
  for (const [i, v] of kmh.entries()) {
    sim.t = i * 8
    sim.p.v = v / 3.6
    sim.navVoiceTick()
  }
  expect(heard).toEqual([8, 40])
})

// By `turnRoom` a car at 20 m/s needs (400 - 69) / 5 + 30 = 96.2 m, so 30 m is too short and 110 m
// is enough. At 6 m/s it needs 2.4 m.
test.each([
  ['a slow taxi', 6, 30, {}, ['L', 'R', 'S']],
  ['a fast one', 20, 30, {}, ['S']],
  ['a fast one that is far enough', 20, 110, {}, ['L', 'R', 'S']],
  ['a slow one behind the stop line', 6, -10, {}, ['S']],
  ['a fast one where no road leads on', 20, 30, { noS: true }, ['L', 'R', 'S']],
] as const)('an order that is taken before a junction leads %s only where it can still go', (_, v, d, more, ways) => {
  const { sim, it } = before(d)
  const offer = sim.makeOffer()!
  Object.assign(it, more)
  sim.p.v = v
  const led = Array.from({ length: 40 }, () => {
    sim.order = null
    Object.assign(sim, { offer: { ...offer, pickKm: 2 } })
    sim.accept()
    return sim.planDir(it)
  })
  expect([...new Set(led)].sort()).toEqual(ways)
})

test('the arrow on the road stands in the nearest lane that may turn', () => {
  const { sim, it } = before(100)
  sim.p.x = -3.5
  expect([sim.turnGuideLane(it, 'R'), sim.turnGuideLane(it, 'S'), sim.turnGuideLane(it, 'L')]).toEqual([
    3.5, -3.5, -3.5,
  ])
  // Halfway between 0 and 3.5 the strict comparison keeps the earlier lane, 0.
  sim.p.x = 1.75
  expect(sim.turnGuideLane(it, 'S')).toBe(0)
  it.noR = true
  expect(sim.turnGuideLane(it, 'R')).toBeNull()
})

it.each([false, true])(
  'whoever follows the navigation arrives, and the pin never moves (real handling: %s)',
  steerReal => {
    const reroutes: unknown[] = []
    let turns = 0
    let trips = 0
    for (const seed of [3, 4, 10]) {
      const sim = new EmptyRoadSim(
        testOptions(seed, {
          career: { score: 5, steerReal } as Career,
          shift: dayShift(MODERN),
          emit: (type, ...values) => {
            if (type === 'nav-voice' && values[0] === 'nav_reroute') reroutes.push(seed)
          },
        }),
      )
      for (let i = 0; i < 180 * 60; i++) {
        const { version } = sim.world
        // Called without `out`, `pinPos` fills a new object each time, so this pose survives the
        // call after the step.
        const pin = sim.pinPos()
        work(sim)
        if (sim.world.version === version) continue
        turns++
        const now = sim.pinPos()
        if (pin && now) expect(Math.hypot(now.x - pin.x, now.z - pin.z)).toBeLessThan(0.01)
      }
      trips += sim.shift.today.trips
    }
    // Without these lower bounds a car that never turned or arrived would pass too.
    expect(turns).toBeGreaterThan(5)
    expect(trips).toBeGreaterThan(2)
    expect(reroutes).toEqual([])
  },
)
