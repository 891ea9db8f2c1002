/*
 * Runs the walkers in real simulated streets, first in whole tours and then in staged scenes. The
 * tours check what a watcher reports, and that the drive comes out the same with and without
 * people. In the scenes, walkers from `newWalker` are put in place by `toIF` or `toRoad` and
 * swapped into the live list after a first `update(0)`. Frames then advance by hand, and the boxes
 * of walkers and player are compared in each.
 */
import { describe, expect, test } from 'vitest'
import { overlapDepth } from '../contact/boxes'
import { TICK } from '../test-drive.fixture'
import { aloneAtJunction, tour } from '../traffic/city-tour.fixture'
import { geo } from './bands'
import { toIF, toRoad } from './corners'
import { roadPose } from './sidewalk'
import { FRAME, peopleAround, watchPeople } from './street.fixture'
import { newWalker, type Side } from './walker'

describe('four minutes through town', () => {
  test.each([1, 2, 19])('on road %i people keep to their ways, and come and go unnoticed', seed => {
    const sim = tour(seed)
    const { faults, did, people } = watchPeople(sim, 240, () => sim.tourStep())
    expect(faults).toEqual([])
    // Each of these must turn up at least once, so a street without people can't pass on its empty
    // list of faults.
    expect(did).toEqual(expect.arrayContaining(['road', 'line', 'to', 'wait', 'cross', 'out']))
    expect(people).toBeGreaterThan(8)
  })

  test('the drive is the same without them', () => {
    const [alone, watched] = [tour(9), tour(9)]
    const { update } = peopleAround(watched)
    // Both tours share a seed. A random draw taken from the drive, or a write to its cars, would
    // make the two drift apart within this minute.
    for (let step = 0; step < 60 / TICK; step++) {
      alone.tourStep()
      watched.tourStep()
      update(TICK)
    }
    expect([watched.p, watched.cars, watched.world.last()]).toEqual([alone.p, alone.cars, alone.world.last()])
  })
})

describe('at a red light', () => {
  /** People from these sides wait at the near crosswalk; red begins in a second, and the player stands. */
  function cross(before: number, sides: Side[], red = 8) {
    const { sim, it } = aloneAtJunction({ before, x: 0, phase: 47 })
    // The phase starts at 47 and red at 48, so a `red` of 8 makes a cycle of 56.
    it.cycle = 48 + red
    const { set, update } = peopleAround(sim)
    update(0)
    const { near } = geo(sim.world, it)
    const people = sides.map((side, i) => {
      const w = newWalker(100 + i, set.r)
      // Every second walker stands 0.7 m further back: the first two at 2, the next two at 2.7.
      // With alternating sides, those on one corner start further apart than `APART`.
      toIF(w, it, side > 0 ? near.wk[1] + 0.6 : -near.wk[0] - 0.6, 2 + 0.7 * Math.floor(i / 2))
      return Object.assign(w, { side, band: near, act: { k: 'wait', t: 0, react: 0.2, x1: null } })
    })
    set.list.splice(0, set.list.length, ...people)
    const passed: number[] = []
    let touches = false
    let jogs = false
    // Only the clock moves on; the drive itself is never stepped, so the car stays where it is.
    while (sim.t < red + 6) {
      sim.t += FRAME
      update(FRAME)
      for (const w of people.filter(one => one.it)) {
        if (Math.abs(w.x) < 0.5) passed.push(w.y)
        touches ||= overlapDepth(sim.playerBox(), { x: w.wx, z: w.wz, th: 0, len: 0.5, w: 0.5 }) > 0
        // The stride eases towards 0.3 in a walk and 0.52 in a jog, so only a jog gets past 0.4.
        jogs ||= w.amp > 0.4
      }
    }
    return { crossed: people.filter(w => w.crossed).length, passed, touches, jogs }
  }

  test.each([
    ['walk with plenty of time', 20, 1, false],
    ['jog with little', 8, 1, true],
    ['wait with too little', 5, 0, false],
  ])('people %s', (_, red, crossed, jogs) => {
    expect(cross(3, [1], red)).toMatchObject({ crossed, jogs })
  })

  test.each([
    ['half of the stripes: on the free half', -2.5, [2.9, 4.7]],
    ['all of them: behind it', -5, [-2.7, 0]],
  ])('they pass each other and a car on %s', (_, before, [from, to]) => {
    const { crossed, passed, touches } = cross(before, [1, -1, 1, -1], 16)
    expect({ crossed, touches }).toEqual({ crossed: 4, touches: false })
    // `passed` holds each walker's `y` near the middle of the road; none may lie outside the free
    // strip.
    expect(passed.filter(y => y < from! || y > to!)).toEqual([])
  })
})

test.each([
  ['beside the kerb is not minded', 4.3, 0.8, false],
  ['half on the sidewalk makes him jump towards the houses', 5.5, 0.8, true],
  ['along the houses makes him jump towards the kerb', 8.6, 3.2, true],
])('a car %s', (_, x, a, jumps) => {
  const { sim } = aloneAtJunction({ before: 60, x, phase: 5, v: 7 })
  for (const segment of sim.world.segs) segment.sp = []
  const { set, update } = peopleAround(sim)
  update(0)
  const w = Object.assign(newWalker(100, set.r), { pref: a })
  toRoad(set, w, sim.p.z + 25, a, 1)
  roadPose(set, w, 0)
  set.list.splice(0, set.list.length, w)
  let touches = false
  let jogs = false
  // The car is pushed along `z` without steering or braking, so only the walker can prevent a
  // touch.
  for (; sim.p.z < w.z + 5; sim.p.z += sim.p.v * FRAME) {
    update(FRAME)
    touches ||= overlapDepth(sim.playerBox(), { x: w.wx, z: w.wz, th: 0, len: 0.5, w: 0.5 }) > 0
    jogs ||= w.amp > 0.4
  }
  expect({ touches, jogs }).toEqual({ touches: false, jogs: jumps })
})
