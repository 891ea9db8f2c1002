/*
 * Checks the stage sets that interScene builds for junctions of twelve generated worlds: they
 * repeat, join the road and keep buildings clear of each other. The tests share these worlds, so a
 * scene that altered its source would disturb later tests too.
 */
import { expect, test } from 'vitest'
import { exitOf } from './junction-shape'
import { World } from './world'

const worlds = Array.from({ length: 12 }, (_, seed) => {
  const w = new World(seed, 1, 4, 1, 1, 2)
  w.ensure(900)
  return w
})

test('a junction looks the same each time and leaves the road alone', () => {
  const [w] = worlds as [World]
  const it = w.inters[1]
  // Scenes draw from streams seeded by the junction, so the road's own streams, last segment and
  // id counter must stay put; otherwise looking at a junction would change the road laid
  // afterwards.
  const before = [w.r.a, w.rs.a, w.last(), w.idN]
  const scene = w.interScene(it)
  const again = w.interScene(it)
  expect(again.plaza.segs).toEqual(scene.plaza.segs)
  expect(again.stubs.map(stub => stub.segs)).toEqual(scene.stubs.map(stub => stub.segs))
  expect([w.r.a, w.rs.a, w.last(), w.idN]).toEqual(before)
  const [straight] = scene.stubs
  expect(straight.seg(500)).toBe(straight.segs.at(-1))
  expect(straight.last()).toBe(39)
})

test('exits lead on where the road does, with buildings that keep clear of each other', () => {
  for (const w of worlds) {
    for (const it of w.inters.slice(0, 3)) {
      const { plaza, stubs } = w.interScene(it)
      expect(plaza.segs.map(s => s.kind)).toEqual([2, 2, 2, 2, 1])
      const [straight, right, left] = stubs
      const ahead = w.seg(it.i0 + 6)
      expect([straight.seg(0).X, straight.seg(0).Z]).toEqual([expect.closeTo(ahead.X), expect.closeTo(ahead.Z)])
      for (const [stub, dir] of [
        [right, 'R'],
        [left, 'L'],
      ] as const) {
        // The exit starts x metres from the entry road's centre line, so z0 + x is a building's
        // distance from it. The bound is the smaller reach: with x = 19.443, boxes on that side
        // start at least 39.957 m along the exit.
        const x = Math.abs(exitOf(it, dir).x)
        for (const o of stub.segs.flatMap(s => s.sp)) {
          expect(o.t).not.toBe('crane')
          if (o.t !== 'box') continue
          expect(o.back).toBeUndefined()
          expect(o.z0 + x).toBeGreaterThanOrEqual(59.4)
        }
      }
      for (const stub of stubs) expect(stub.segs.slice(18).every(s => !s.sp.length)).toBe(true)
    }
  }
})

test('no sign hangs in the air and no pump stands in the open where a building made room', () => {
  for (const w of worlds) {
    for (const stub of w.inters.slice(0, 3).flatMap(it => w.interScene(it).stubs)) {
      const objects = stub.segs.flatMap(s => s.sp)
      const boxes = objects.filter(o => o.t === 'box')
      for (const o of objects) {
        if (o.t !== 'blade' && o.t !== 'pump' && o.t !== 'gsign') continue
        // A blade may hang on whichever building of its side is near, but pumps and price signs
        // need a canopy, because makeRoom drops them together with it.
        const own = boxes.filter(b => b.side === o.side && (o.t === 'blade' || b.st === 'canopy'))
        expect(own.some(b => o.z >= b.z0 - 4 && o.z <= b.z1 + 4)).toBe(true)
      }
    }
  }
})
