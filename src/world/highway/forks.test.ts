/*
 * Compares the scenery of a fork, drawn ahead as two small worlds, with the road that is really
 * laid. `goreScene` is asked before and after `goreMiss`, which cuts the road behind the fork and
 * lays it anew along the straight branch. As that changes the world, each test builds its own.
 */
import { expect, test } from 'vitest'
import { World } from '../world'
import { HW } from './constants'
import { HWAY } from './destinations'
import type { GoreKind, HighwayRoute } from './route'

function highway(marks: Partial<Pick<World, 'roadGen' | 'wideRamps'>> = {}, seed = 99): World {
  // The marks must be set before `ensure` and `hwRoute` lay road, since the shape of the ramps
  // depends on them.
  const w = Object.assign(new World(3, 1, 4, 1, 1, 2), marks)
  w.ensure(100)
  const rt: HighwayRoute = { seed, ...HWAY['机场 T2'], zGore: 900, zGoal: 6000 }
  w.hwRoute(0, rt)
  return w
}

const kinds: GoreKind[] = ['on', 'sa', 'off']

/** Where a road lies. */
const course = (w: World, from: number): number[][] =>
  w.segs
    .filter(s => s.i >= from && s.i < from + HW.GN)
    .map(s => [s.X, s.Z, s.th, s.y1, s.pL ?? 0].map(v => Math.round(v * 1e6)))

test.each([
  ...kinds.map(kind => ({ kind, marks: {} })),
  { kind: 'on', marks: { roadGen: 3 } },
  { kind: 'on', marks: { roadGen: 4 } },
  ...kinds.map(kind => ({ kind, marks: { wideRamps: 1 } })),
] as const)('the scenery of a fork lies under the branch that the road follows: $kind, $marks', ({ kind, marks }) => {
  const w = highway(marks)
  const g = w.gores.find(gore => gore.kind === kind)!
  const { ws: ahead, lower } = w.goreScene(g)
  // Until the fork is missed the road follows the ramp, branch 0, and the straight branch is the
  // one drawn 0.03 m lower. After the miss it is the other way round.
  expect(course(ahead[0], g.i + 1)).toEqual(course(w, g.i + 1))
  expect(lower).toEqual([0, 0.03])

  // A copy with `dir` set asks for the missed scene ahead of time; it must match the one drawn
  // after the real miss.
  const prepared = w.goreScene({ ...g, dir: 'S' })
  w.goreMiss(g)
  const { ws: missed, lower: turned } = w.goreScene(g)
  expect(course(missed[1], g.i + 1)).toEqual(course(w, g.i + 1))
  expect(turned).toEqual([0.03, 0])
  expect(prepared.ws.map(branch => course(branch, g.i + 1))).toEqual(missed.map(branch => course(branch, g.i + 1)))
})

test.each([
  ['with a bend', 99],
  ['with a bridge', 111],
])('the main line behind an exit, %s, is seen where it is laid for who passes that by', (_, seed) => {
  const w = highway({}, seed)
  const g = w.gores.find(({ kind }) => kind === 'off')!
  const seen = w.goreScene(g).ws[1].segs
  w.goreMiss(g)
  // `g.i` counts from the start of the road, `segs` from `w.first`, hence the subtraction.
  const laid = w.segs.slice(g.i + 1 - w.first).slice(0, seen.length)
  const line = laid.filter(({ hw }) => hw === 'hw')
  expect(line.length).toBeGreaterThan(140)
  expect(Math.max(...line.map((s, k) => Math.hypot(s.X - seen[k].X, s.Z - seen[k].Z, s.y1 - seen[k].y1)))).toBeLessThan(
    0.01,
  )
  // The line must really turn away from the fork's heading, or two straight lines would pass the
  // comparison too.
  expect(Math.max(...line.map(s => Math.abs(s.th - g.GF.th)))).toBeGreaterThan(0.1)
})

test('whoever passes a service area still sees all that stands there', () => {
  const w = highway()
  const g = w.gores.find(({ kind }) => kind === 'sa')!
  // Seeds are set to 0 because only the kind, place and measures of the things have to agree.
  const things = ({ segs }: World) =>
    segs
      .filter(s => s.i > g.i && s.z < g.rt.sa!.zPlaza1)
      .flatMap(s => s.sp)
      .flatMap(o => (['box', 'pump', 'sasign', 'pcar', 'salot'].includes(o.t) ? [{ ...o, seed: 0 }] : []))
  const before = things(w)
  expect(before.length).toBeGreaterThan(20)
  expect(things(w.goreScene({ ...g, dir: 'S' }).ws[0])).toEqual(before)
})

test.each(kinds)('asking for the scenery of a fork "%s" changes nothing', kind => {
  const w = highway()
  const g = w.gores.find(gore => gore.kind === kind)!
  const state = (): string =>
    JSON.stringify([w.segs, w.inters, w.obst, w.lims, w.r.a, w.rs.a, w.idN, w.version, w.dist, w.th])
  const before = state()
  // `rt` is copied as well: with a plain spread both forks would share it, and a change to the
  // route would go unnoticed.
  const fork = { ...g, rt: { ...g.rt } }
  w.goreScene(g)
  w.goreScene({ ...g, dir: 'S' })
  expect(state()).toBe(before)
  expect({ ...g, rt: { ...g.rt } }).toEqual(fork)
})

test.each(kinds)('the branches of a fork "%s" part at a painted wedge that ends at a cushion', kind => {
  const w = highway()
  const g = w.gores.find(gore => gore.kind === kind)!
  const [ramp] = w.goreScene(g).ws
  const nose = HW.noseSegments(g)
  const things = ramp.segs.flatMap(s => s.sp)
  const wedge = things.find(o => o.t === 'gorea')!
  // The wedge's width at each point, from the ramp's left edge to the straight branch's kerb. It
  // starts near 0 and must only grow.
  const widths = wedge.pts.map(([, u]) => ramp.segs[0].pL! - u)
  expect(widths.length).toBeGreaterThan(3)
  expect(widths).toEqual([...widths].sort((a, b) => a - b))
  // With a nose of 14 segments the wedge ends 70 m behind the fork, and the cushion stands at 67.9
  // m.
  expect(wedge.pts.at(-1)![0]).toBe(g.z + nose * 5)
  const cushions = things.filter(o => o.t === 'cush')
  expect(cushions.map(o => o.z)).toEqual([expect.closeTo(g.z + nose * 5 - 2.1)])
})
