/*
 * Lays 30 m of road works on an emptied road and checks the objects and the obstacle that result,
 * for either direction of traffic.
 */
import { expect, test } from 'vitest'
import type { RoadsideKinds, RoadsideObject } from './roadside-objects'
import { World } from './world'

function works(x: number, opposite?: boolean): { w: World; placed: RoadsideObject[] } {
  const w = new World(1)
  // Generated scenery goes first, so that `placed` holds nothing but what `roadWork` adds.
  for (const s of w.segs) s.sp = []
  w.roadWork(102, x, 30, opposite)
  return { w, placed: w.segs.flatMap(s => s.sp) }
}

test('cones close the lane, barriers its ends, and a sign warns 50 m before', () => {
  const { w, placed } = works(3.5)
  const cones = placed.filter((o): o is RoadsideKinds['cone'] => o.t === 'cone')
  // Segments 20 to 26 get a pair each. The last pair would stand at 132.5 and is held back to the
  // end, 132.
  expect(cones).toHaveLength(14)
  expect(cones.slice(-2)).toEqual([2.15, 4.85].map(u => ({ t: 'cone', u: expect.closeTo(u), z: 132 })))
  expect(placed.filter(o => o.t === 'wbar').map(o => [o.z, o.dir])).toEqual([
    [102, -1],
    [132, 0],
  ])
  expect(placed.find(o => o.t === 'wsign')).toEqual({ t: 'wsign', u: 6.15, z: 52 })
  expect(w.obst).toEqual([{ kind: 'work', z: 102, x: 3.5, v: 0, len: 30, w: 2.7, parked: true, brake: false }])
})

test('works in the oncoming lanes face the traffic there', () => {
  // Mirrored, -10.5 becomes 10.5 - 7 = 3.5. Oncoming cars meet the end at 132 first, so the arrow
  // stands there.
  const { placed } = works(-10.5, true)
  // Their right lane: the arrow leads to the left.
  expect(placed.filter(o => o.t === 'wbar').map(o => [o.z, o.dir])).toEqual([
    [102, 0],
    [132, -1],
  ])
  // 50 m beyond their end the road isn't there yet.
  expect(placed.some(o => o.t === 'wsign')).toBe(false)
})
