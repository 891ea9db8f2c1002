/*
 * Lays complete highway runs in a real `World` and checks the resulting road. `run` builds the
 * world, takes the end of its first junction as origin and lets `hwRoute` write the positions into
 * `rt`, which the tests then compare with the segments. `view` strips the absolute position and
 * height from a stretch, so that roads of two worlds can be compared. The tests of missed forks
 * call `goreMiss` on a finished run, which changes `rt` and the road in place.
 */
import { expect, test } from 'vitest'
import { C } from '../constants'
import { startOf } from '../roadside-objects'
import { World } from '../world'
import { HW } from './constants'
import { HWAY } from './destinations'
import type { HighwayRoute } from './route'
import { noEntryToll } from './toll-plaza'

interface Wish {
  world?: World
  /** m behind the first junction: the entry fork, and the end of the run */
  fork?: number
  goal?: number
  more?: Partial<HighwayRoute>
}

const newWorld = (seed = 3): World => new World(seed, 1, 4, 1, 1, 2)

/** A run behind the first junction of a road. */
function run({ world = newWorld(), fork = 400, goal = 3500, more }: Wish = {}) {
  // The junction must exist before `start` can be read. `hwRoute` later searches from 0 too and so
  // finds the same one.
  world.ensure(100)
  const start = world.nextInter(0)!.zEnd
  // `more` comes last, so a test can override the positions and the seed as well.
  const rt: HighwayRoute = { seed: 99, ...HWAY['机场 T2'], zGore: start + fork, zGoal: start + goal, ...more }
  world.hwRoute(0, rt)
  return { w: world, rt, start }
}

const index = (z: number): number => Math.round(z / C.SEG)

/** The road between two positions, as it looks to somebody who starts at the first. */
function view(w: World, from: number, to: number): unknown[] {
  // Heights count from the start of the stretch and are rounded to a tenth of a millimetre, so
  // different base heights and rounding errors do not matter.
  const y0 = w.seg(index(from)).y1
  // `segs` begins with segment `first`, so a segment number becomes an array index only after
  // subtracting it.
  return w.segs.slice(index(from) - w.first, index(to) - w.first).map(s => {
    const things = s.sp.map(o => [o.t, Math.round(startOf(o) - from)])
    return [s.curve, Math.round((s.y2 - y0) * 1e4), s.hw, s.pL, s.eL, s.eR, s.lim, things]
  })
}

const cityLimit = (rt: HighwayRoute): number => rt.zCity! - 80

test.each([1, 2, 3, 4, 5, 6])('a run is one piece from the street to the city (seed %i)', seed => {
  const { w, rt } = run({ world: newWorld(seed), more: { seed: seed * 1000 } })
  w.ensure(w.last() + 100)
  w.segs.slice(1).forEach((s, i) => {
    const before = w.segs[i]
    // A segment runs along the heading at its middle, hence half of its turn `dth`; the next one
    // starts with the full turn added.
    const heading = before.th + before.dth / 2
    expect(s.i).toBe(before.i + 1)
    expect(s.X).toBeCloseTo(before.X + 5 * Math.sin(heading), 9)
    expect(s.Z).toBeCloseTo(before.Z - 5 * Math.cos(heading), 9)
    expect(s.th).toBeCloseTo(before.th + before.dth, 9)
    expect(s.y1).toBe(before.y2)
    expect(Math.abs(s.y2 - s.y1)).toBeLessThanOrEqual(5 * 0.08)
  })
  const { gOn, sa, gOff } = rt
  const order = [
    gOn!.z,
    rt.zTollIn!,
    rt.zSec0!,
    sa!.zGore,
    sa!.zPlaza0,
    sa!.zPlaza1,
    rt.zSec1!,
    gOff!.z,
    rt.zToll!,
    rt.zCity!,
  ]
  expect(order).toEqual([...order].sort((a, b) => a - b))
  // A fork's position is where its branches begin, so the segment found there is already the ramp.
  expect(order.map(z => w.segAt(z)!.hw)).toEqual([
    'ramp',
    'toll',
    'mrg',
    'ramp',
    'sa',
    'ramp',
    'hw',
    'ramp',
    'toll',
    undefined,
  ])
  // The main line takes up the remaining distance in whole segments, which leaves at most half a
  // segment of error.
  expect(Math.abs(rt.zCity! - rt.zGoal)).toBeLessThanOrEqual(C.SEG / 2)
  expect(w.energyStations(sa!.zPlaza0, sa!.zPlaza1).map(st => st.kind)).toEqual(['sa_fuel', 'sa_ev'])
  expect(w.plan).toBeNull()
})

test('ramp, main line and exit are the same however long the street to the highway is', () => {
  // Fork and goal both move by 150 m, so the main line keeps its length. 380 m and 530 m are 76
  // and 106 segments, both inside the limits of the approach street; outside them the street would
  // be clamped and the shift lost.
  const near = run({ fork: 380, goal: 3500 })
  const far = run({ fork: 530, goal: 3650 })
  expect(far.rt.gOn!.z - near.rt.gOn!.z).toBe(150)
  const [a, b] = [near, far].map(({ w, rt }) => view(w, rt.gOn!.z, cityLimit(rt)))
  expect(a!.length).toBeGreaterThan(600)
  expect(b).toEqual(a)
})

// 200 m would be 40 segments and 2000 m would be 400; both are clamped.
test.each([
  { fork: 200, street: 72 },
  { fork: 2000, street: 110 },
])('the street to the highway has $street segments for a fork at $fork m', ({ fork, street }) => {
  const { rt, start } = run({ fork })
  expect(rt.gOn!.z - start).toBe(street * C.SEG)
})

test.each([
  { goal: 1000, length: 280, sa: false },
  { goal: 10_000, length: 560, sa: true },
  { goal: 1000, length: 120, sa: false, more: { freightDistance: true } },
  { goal: 20_000, length: 1200, sa: false, more: { freightDistance: true } },
])('a main line of $length segments for a goal at $goal m', ({ length, sa, ...wish }) => {
  const { w, rt } = run(wish)
  // A second merge follows a service area, so the search stops at that area's fork, if there is
  // one, to find the merge where the main line begins.
  const first = w.segs.findLast(s => s.hw === 'mrg' && s.z < (rt.sa?.zGore ?? rt.gOff!.z))!
  // With the last merge segment at 200 and the last one before the exit fork at 480, the fork's
  // index is 481, and 481 - 200 - 1 = 280.
  expect(index(rt.gOff!.z) - first.i - 1).toBe(length)
  expect(!!rt.sa).toBe(sa)
})

test.each([
  { road: 'today', prepare: (w: World) => w, ramp: 30, lane: 5, next: 'wid' },
  { road: 'without entry toll', prepare: noEntryToll<World>, ramp: 30, lane: 5, next: 'mrg' },
  ...([1, 2, 3, 4] as const).map(roadGen => ({
    road: `of generation ${roadGen}`,
    prepare: (w: World) => Object.defineProperty(w, 'roadGen', { value: roadGen }),
    ramp: roadGen < 4 ? 26 : 30,
    lane: roadGen < 4 ? 3.5 : 5,
    next: 'mrg',
  })),
])('the entry of a road $road', ({ prepare, ramp, lane, next }) => {
  const { w, rt } = run({ world: prepare(newWorld()) })
  // The first ramp segment follows the fork's own, so the index of the first segment that is no
  // ramp equals the ramp's length.
  const behind = w.segs.slice(rt.gOn!.i + 1 - w.first)
  const end = behind.findIndex(s => s.hw !== 'ramp')
  expect([end, behind[end].hw]).toEqual([ramp, next])
  expect(C.HALF - behind[0].pL!).toBe(lane)
  expect(rt.zTollIn !== undefined).toBe(next === 'wid')
})

test('where ramps are wide, exits are as long as entries', () => {
  const { w, rt } = run({ world: Object.assign(newWorld(), { wideRamps: 1 }) })
  const exit = w.segs.filter(s => s.ramp === 'off')
  expect([exit.length, exit[0].pL, HW.noseSegments(rt.gOff!)]).toEqual([30, 0.25, 16])
  // The turns add up to the change of heading over the whole ramp, in radians: about 33 degrees.
  expect(exit.reduce((turn, s) => turn + s.dth, 0)).toBeCloseTo(0.571, 2)
})

test('a missed entry leads to the next one, and the third to a street past the highway', () => {
  const { w, rt } = run()
  const before = JSON.stringify(w.segs.slice(0, rt.gOn!.i))
  // Kept aside because `goreMiss` puts the next fork and a later goal into `rt`.
  const { gOn, zGoal } = rt
  w.goreMiss(gOn!)
  expect(JSON.stringify(w.segs.slice(0, gOn!.i))).toBe(before)
  expect([gOn!.dir, rt.miss, rt.gOn!.dir]).toEqual(['S', 1, null])
  const detour = rt.gOn!.z - gOn!.z
  expect(detour / C.SEG).toBeGreaterThanOrEqual(80)
  expect(rt.zGoal).toBe(zGoal + detour)

  w.goreMiss(rt.gOn!)
  // Set before the third miss, so that a plain street is laid instead of another fork.
  rt.giveUp = true
  const last = rt.gOn!
  w.goreMiss(last)
  expect(w.gores.at(-1)).toBe(last)
  expect(w.last() - last.i).toBe(46)
  expect(w.segs.slice(last.i + 1).every(s => !s.hw)).toBe(true)
  w.ensure(w.last() + 1)
  expect(w.nextInter(last.z)).not.toBeNull()
})

test('a missed exit leads to the next one, without another service area', () => {
  const { w, rt } = run()
  const { gOff, sa, zSec1 } = rt
  w.goreMiss(gOff!)
  // A line that goes on from a missed exit has 150 + floor(draw * 30) segments, so 150 to 179.
  const further = rt.gOff!.i - gOff!.i
  expect(further).toBeGreaterThanOrEqual(150)
  expect(further).toBeLessThan(180)
  expect([rt.sa, rt.zSec1, rt.miss]).toEqual([sa, zSec1, 1])
  expect(w.segAt(rt.zToll!)!.hw).toBe('toll')
})

test('behind a service area the road is the same, taken or passed by', () => {
  const taken = run()
  const passed = run()
  const { w, rt } = passed
  w.goreMiss(w.gores.find(g => g.kind === 'sa')!)
  // Passing a service area does not count as a miss. `miss` is part of the seed of each phase, so
  // counting it would change the main line and the exit behind.
  expect([rt.sa!.taken, rt.miss]).toEqual([false, undefined])
  expect(rt.gOff!.i).toBe(taken.rt.gOff!.i)
  const end = rt.sa!.zGore + 480
  expect(w.segs.filter(s => s.z >= rt.sa!.zGore && s.z < end).every(s => s.hw === 'hw' && !s.curve)).toBe(true)
  // Both views end at the same limit; the main line after the area draws from its own stream,
  // whichever branch was laid before.
  expect(view(w, end, cityLimit(rt))).toEqual(view(taken.w, end, cityLimit(rt)))
})

test.each(['seed', 'zGore', 'zGoal'])('a run without a number for %s is refused', field => {
  const w = newWorld()
  // Laid well beyond what `run` asks for, so that its own `ensure` adds nothing and a difference
  // could only come from `hwRoute`.
  w.ensure(200)
  const before = JSON.stringify(w.segs)
  expect(() => run({ world: w, more: { [field]: Number.NaN } })).toThrow()
  expect(w.plan).toBeNull()
  expect(JSON.stringify(w.segs)).toBe(before)
})

test('a run far beyond the road is refused', () => {
  const w = newWorld()
  expect(() => w.hwRoute(1e6, run().rt)).toThrow('No junction')
  expect(w.plan).toBeNull()
  // The search gives up after laying eight blocks.
  expect(w.inters.length).toBe(8)
})
