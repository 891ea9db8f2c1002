// Which objects are drawn, from which segment, and where.
import { beforeEach, expect, test } from 'vitest'
import { PLAZA } from '../../world/highway/plaza-outline'
import type { RoadsideObject } from '../../world/roadside-objects'
import type { Segment } from '../../world/segments'
import { text } from '../look/atlases/text-atlas'
import { Chunk } from './chunk'
import { roadOf } from './ground.fixture'
import { sprite } from './objects'
import { driveIn } from './roadway/road-things.fixture'

/**
 * Checks what `sprite` makes of single roadside objects: the words on them, the segment that draws
 * them, and where they are moved or left out. `drawn` sends one object into a fresh chunk, and the
 * tests read the result from the vertices: shapes in `B`, lettering in `T`. `written` turns
 * lettering back into words, which works because `beforeEach` gives each word its own place in the
 * atlas.
 */
const WORDS =
  '60 80 学校区域 长安街 人民路 建设路 加油 充电 快充 92#7.62 95#8.11 加油·充电 加油车位 充电车位 加油充电 入口 出口'

beforeEach(() => {
  // Every word has a corner of its own, so that it can be told from the vertices.
  const words = WORDS.split(' ').map(word => word.replace('#', '# ').replace('·', ' · '))
  text.atlas.cell = Object.fromEntries(
    words.flatMap((word, i) => [`h:${word}`, `h:@limit:${word}`].map(key => [key, [i / 32, 0, 1 / 64, 1 / 4]])),
  )
  text.atlas.shape = 2
})

function drawn(object: RoadsideObject, segment: Partial<Segment> = {}, world = roadOf(60)): Chunk {
  const chunk = Object.assign(new Chunk([0, 0, 0]), { world })
  // The segment's number comes from the object's z, at 5 m a segment, unless the test gives its
  // own `i`.
  sprite(chunk, { i: Math.floor((object as { z: number }).z / 5), sp: [], ...segment } as unknown as Segment, object)
  return chunk
}

/** The words that were written, in order. */
function written({ T }: Chunk): string {
  const cells = Object.entries(text.atlas.cell).filter(([key]) => !key.includes('@'))
  const found: string[] = []
  // Six vertices, two triangles, make one word. They hold twelve numbers in `uv`, of which the
  // even ones are u; the smallest is the cell's left edge and tells the word.
  for (let i = 0; i < T.nv; i += 6) {
    const u = Math.min(...T.uv!.slice(2 * i, 2 * i + 12).filter((_, k) => k % 2 === 0))
    found.push(cells.find(([, cell]) => Math.abs(cell[0] - u) < 1e-6)![0].slice(2))
  }
  return found.join(' ')
}

const sign = { t: 'sign', z: 0, u: 6 } as const
const guide = { t: 'guide', z: 0, u: 6, cross: '人民路' } as const
const prices = { t: 'gsign', z: 0, u: 9, side: 1 } as const

// A limit of 35 has no word in the atlas, and nothing is expected to be written for it.
test.each<[string, RoadsideObject]>([
  ['60', sign],
  ['60', { ...sign, plate: '' }],
  ['80 学校区域', { ...sign, lim: 80, plate: '学校区域' }],
  ['', { ...sign, lim: 35 }],
  ['人民路', { ...guide, road: null, noL: true }],
  ['长安街 人民路', { ...guide, road: '长安街', crossL: '人民路' }],
  ['长安街 建设路 人民路', { ...guide, road: '长安街', crossL: '建设路' }],
  ['加油 92# 7.62 95# 8.11', prices],
  ['充电 快充', { ...prices, station: driveIn(60, 'charge') }],
  ['加油 · 充电 92# 7.62 快充', { ...prices, station: driveIn(60, 'combo') }],
])('a sign reads "%s"', (words, object) => {
  expect(written(drawn(object))).toBe(words)
})

test('bays say what they serve', () => {
  const marks = (shared: boolean) => {
    const layout = driveIn(60, 'combo', shared)
    const { z0, z1 } = layout.bounds
    return written(drawn({ t: 'energy-city-ground', z: z0, z0, z1, layout }))
  }
  expect(marks(false)).toBe('加油车位 充电车位 入口 出口 入口 出口')
  expect(marks(true)).toBe('加油充电 充电车位 入口 出口 入口 出口')
})

// The house covers z 190 to 209, segments 38 to 41, and 190 / 5 = 38 is the one that draws it. A
// given `seg0` takes the place of that number.
test('what stands on several segments is drawn from its first one, or from the first that a restored road has', () => {
  const house = {
    t: 'box',
    st: '',
    side: 1,
    z: 190,
    z0: 190,
    z1: 209,
    u0: 10,
    d: 9,
    h0: 0,
    h: 9,
    seed: 1,
    col: 0,
  } as const
  const from = (object: RoadsideObject) => [38, 39, 40, 41].filter(i => drawn(object, { i }).B.nv > 0)
  expect(from(house)).toEqual([38])
  expect(from({ ...house, seed0: 1, seg0: 40 })).toEqual([40])
})

// The mouth reaches 8 m beyond the station's bounds: a tree 5 m before them is left out, one 9 m
// before them stays. So do trees across the road, or further out than the station.
test('no tree stands in the mouth of a station', () => {
  const st = driveIn(100, 'fuel')
  const world = roadOf(60)
  for (const s of world.segs) if (s.z >= st.bounds.z0 && s.z < st.bounds.z1) s.energyCityStation = st
  const isThere = (z: number, u: number) => drawn({ t: 'tree', z, u, k: 0.3 }, {}, world).B.nv > 0
  expect(isThere(st.bounds.z0 - 5, 7)).toBe(false)
  expect(isThere(st.bounds.z0 - 5, -7)).toBe(true)
  expect(isThere(st.bounds.z0 - 5, 26)).toBe(true)
  expect(isThere(st.bounds.z0 - 9, 7)).toBe(true)
})

test('no tree hides a sign from those who drive up to it', () => {
  const world = roadOf(60)
  world.segAt(100)!.sp.push({ ...sign, z: 102.5 })
  const isThere = (z: number, u: number) => drawn({ t: 'tree', z, u, k: 0.3 }, {}, world).B.nv > 0
  // For the sign at 102.5, trees are left out between 88.5 (14 m before it) and 104 (1.5 m behind
  // it).
  expect([88, 89, 101, 103.5, 105].map(z => isThere(z, 7))).toEqual([true, false, false, false, true])
  expect([isThere(99, -7), isThere(99, 14)]).toEqual([true, true])
})

test('lamps make room for the paving behind a toll station, and their records stay', () => {
  // Frozen, so that a drawing that wrote to the record would throw.
  const lamp = Object.freeze({ t: 'lamp', z: 100, u: 5.75, side: 1 } as const)
  const foot = (segment: Partial<Segment>) => {
    const { p, nv } = drawn(lamp, { z: 100, ...segment }).B
    const xs: number[] = []
    // Only vertices lower than 0.5 m count, so the arm of the lamp does not shift the middle.
    for (let i = 0; i < 3 * nv; i += 3) if (p[i + 1] < 0.5) xs.push(p[i])
    return (Math.min(...xs) + Math.max(...xs)) / 2
  }
  expect(foot({})).toBeCloseTo(5.75)
  // The lamp at z 100 is 20 m behind a barrier at 80, hence -20.
  expect(foot({ zb: 80 })).toBeCloseTo(PLAZA.edgeR(-20) + 0.6)
  expect(foot({ zb: 10 })).toBeCloseTo(5.75)
})

test('a sign hangs before the utility pole that would cover it', () => {
  const world = roadOf(60)
  world.segAt(98)!.sp.push({ t: 'upole', z: 98, u: 6, h: 9 })
  /** m by which it is drawn before its own place */
  const moved = (z: number, u = 6): number => {
    const { p, nv } = drawn(Object.freeze({ ...sign, z, u }), {}, world).T
    const face = Math.max(...p.slice(0, 3 * nv).filter((_, i) => i % 3 === 2))
    // Drawn z runs against the road's, so `z + face` is the shift towards the driver; the
    // lettering's own 5 cm are taken off.
    return Math.round(10 * (z + face - 0.05)) / 10
  }
  // The pole is at 98 and a moved sign hangs at 97.6: from 98 that is 0.4 m, from 101.5 it is 3.9.
  // At 103 the pole is more than 4 m away, and at 97 it stands behind the sign, so neither moves.
  expect([97, 98, 100, 101.5, 103].map(z => moved(z))).toEqual([0, 0.4, 2.4, 3.9, 0])
  expect(moved(100, -6)).toBe(0)
})
