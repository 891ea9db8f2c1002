/*
 * Turns worlds built from fixed seeds at a junction and compares the road that follows. One turn
 * is reached from a short road, a long one, a preview and an adopted fork, and all must give equal
 * roads. Other tests cover the turn's seed, energy stations, when a fork expires and how the cross
 * street begins.
 */
import { expect, test } from 'vitest'
import type { Direction } from './junction'
import { turnSeed } from './turns'
import { World } from './world'

/** What shapes the road from segment `from` on; scenery aside. */
function roadFrom(w: World, from: number): unknown {
  // The worlds have laid different lengths, so only a window of 600 segments is compared; each
  // caller lays the road beyond it first.
  const segs = w.segs
    .filter(s => s.i >= from && s.i < from + 600)
    .map(({ i, curve, y1, y2, kind, solid, X, Z, th, ow, lim, limW, dist }) => {
      return { i, curve, y1, y2, kind, solid, X, Z, th, ow, lim, limW, dist }
    })
  // Metres, at 5 per segment: `from` = 200 gives 4000. A junction that reaches past this end is
  // left out.
  const end = (from + 600) * 5
  return {
    segs,
    inters: w.inters.filter(it => it.i0 >= from && it.zEnd < end).map(({ cross, IF, ...it }) => ({ ...it, ...IF })),
    obst: w.obst.filter(o => o.z >= from * 5 && o.z < end),
    lims: w.lims.filter(l => l.z >= from * 5 && l.z < end),
  }
}

const world = (seed = 42): World => {
  const w = new World(seed, 1, 4, 1, 1, 2)
  w.ensure(1000)
  return w
}

// The exact values matter: another mixing would change each road behind a turn for the same seed.
test('the streams behind a turn belong to seed, junction and direction', () => {
  expect(turnSeed(1, 1, 'L')).toBe(456563009)
  expect(turnSeed(1, 1, 'R')).toBe(-855511439)
  expect(turnSeed(0, 0, 'L')).toBe(-1305987904)
})

test.each<[Direction, number]>([
  ['L', 0],
  ['R', 1],
  ['R', 3],
])('the road behind a turn to %s is the same however it is reached', (dir, n) => {
  // `far` has more road straight on, which its turn must drop without a trace in the new one.
  const near = world()
  const far = world()
  far.ensure(2500)
  const adopting = world()
  const it = near.inters[n]
  const from = it.i0 + 6

  // `branch` copies the junction and its segments before it bends them, so `near` still has no
  // direction and its old curves.
  const preview = near.shadow(true)
  const copy = preview.branch(near.inters[n], dir)
  preview.ensure(from + 1200)
  expect(copy.dir).toBe(dir)
  expect(it.dir).toBeNull()
  expect(near.segs.every(s => s.curve === far.seg(s.i).curve)).toBe(true)

  // Only 300 segments are prepared, so after the turn the world must go on laying from where the
  // fork stopped.
  const fork = adopting.fork(adopting.inters[n], dir as 'L')!
  fork.ensure(from + 300)
  expect(adopting.fork(adopting.inters[n], dir as 'L')).toBe(fork)

  for (const w of [near, far, adopting]) {
    expect(w.turn(w.inters[n], dir)).toBe(true)
    expect(w.turn(w.inters[n], 'S')).toBe(false)
    w.ensure(from + 1200)
  }
  // Equal roads alone wouldn't prove adoption, since a road laid anew would be equal too.
  expect(adopting.adoptW).toBe(fork)
  expect(fork.dead).toBe(true)
  const road = roadFrom(near, from)
  expect(roadFrom(far, from)).toEqual(road)
  expect(roadFrom(preview, from)).toEqual(road)
  expect(roadFrom(adopting, from)).toEqual(road)
  expect(adopting.segs.slice(0, from + 1000)).toEqual(near.segs.slice(0, from + 1000))
})

test('stations before a junction are settled whether its road was prepared or not', () => {
  const build = (seed: number, isPrepared: boolean): unknown => {
    const w = new World(seed, 1, 4, 1, 1, 2)
    while (w.inters.length < 2) w.block()
    const it = w.inters[1]
    // `fork` itself lays the road to at least `i0 + 6` before it copies, so the other case does
    // the same by hand.
    if (isPrepared) w.fork(it, 'L')!.ensure(it.i0 + 400)
    else w.ensure(it.i0 + 6)
    w.turn(it, 'L')
    w.ensure(it.i0 + 700)
    return w.energyStations(0, it.zStop + 3000).map(st => st.id + st.layoutVersion)
  }
  // On these roads a station before the junction has to move.
  for (const seed of [3, 17, 29]) expect(build(seed, true)).toEqual(build(seed, false))
})

// A fork is kept with the `version` it was made at; once that differs, a new one is made. A
// junction with a direction, even straight on, gets none.
test('a fork is of no use once the road has changed', () => {
  const w = world()
  const [a, b] = w.inters as [(typeof w.inters)[0], (typeof w.inters)[0]]
  const fork = w.fork(b, 'L')
  w.version++
  expect(w.fork(b, 'L')).not.toBe(fork)
  w.turn(a, 'S')
  expect(w.fork(a, 'L')).toBeNull()
})

// Segment `i0 + 5` is the last that the turn keeps, and `i0 + 6` the first of the cross street, a
// quarter turn to the left.
test('the new road keeps the limit until its first sign and takes the cross street over', () => {
  for (let seed = 0; seed < 6; seed++) {
    const w = world(seed)
    const it = w.inters[1]
    const { lim } = w.seg(it.i0 + 5)
    w.turn(it, 'L')
    w.ensure(it.i0 + 30)
    expect(w.inters[2].id).toBe(w.idB)
    expect(w.seg(it.i0 + 6)).toMatchObject({ lim, ow: it.owX, th: expect.closeTo(w.seg(it.i0).th - Math.PI / 2) })
    expect(w.road).toBe(it.name)
  }
})
