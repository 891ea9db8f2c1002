/*
 * Draws shapes into growing vertex buffers and reads the raw arrays back, to pin down winding,
 * normals, texture coordinates and weights. `vertices` cuts an array into rows, and
 * `windsAsItsNormals` compares each written triangle's corner order with its stored normal. The
 * last two tests cover uploads instead: `updateAttribute` remembers per attribute which numbers it
 * has marked, so the order of the calls inside them matters.
 */
import { DynamicDrawUsage, InstancedBufferAttribute } from 'three'
import { expect, test } from 'vitest'
import { rng } from '../core/random'
import { Buf, type BufKind, Fr, fp, ID, lin, UP, updateAttribute, type Vec3 } from './geometry'
import { box, cyl, disc, ico, roundPanel, textQ } from './shapes'

const RED = lin('#f00')

/**
 * Covers the whole capacity, so rows past `nv` are unwritten; the tests cut them off with `slice`
 * or stop at `nv`.
 */
const vertices = (array: Float32Array, size = 3) =>
  Array.from({ length: array.length / size }, (_, i) => [...array.slice(i * size, (i + 1) * size)])

/** Every triangle must wind as its normal says, or the library hides it. */
function windsAsItsNormals({ p, n, nv }: Buf): boolean {
  const [points, normals] = [vertices(p), vertices(n)]
  for (let i = 0; i < nv; i += 3) {
    const [a, b, c] = points.slice(i, i + 3)
    const u = b.map((v, k) => v - a[k])
    const v = c.map((v, k) => v - a[k])
    const cross = [u[1] * v[2] - u[2] * v[1], u[2] * v[0] - u[0] * v[2], u[0] * v[1] - u[1] * v[0]]
    // The cross product of two edges must point to the same side as the first corner's normal. A
    // triangle without area gives 0 and fails too.
    if (cross.reduce((sum, x, k) => sum + x * normals[i][k], 0) <= 0) return false
  }
  return true
}

test('a growing buffer keeps everything written before', () => {
  for (const kind of ['b', 'f', 't', ''] as BufKind[]) {
    const B = new Buf(kind)
    const write = (i: number) => B.v([i, 0, 0], UP, RED, [0, i, 0], i, 0, [i, 0, 0, 0])
    for (let i = 0; i < 300; i++) write(i)
    // 300 vertices outgrow the first 256, so the capacity doubles once.
    expect([B.cap, B.nv]).toEqual([512, 300])
    const geometry = B.geom()!
    for (const name of Object.keys(geometry.attributes)) expect(geometry.getAttribute(name).count, name).toBe(300)
    for (const [array, size, at] of [
      [B.p, 3, 0],
      [B.e, 3, 1],
      [B.uv, 2, 0],
      [B.ar, 4, 0],
    ] as const) {
      // 255 and 256 lie on either side of the growth. Arrays that this kind of buffer lacks are
      // skipped.
      if (array) expect([0, 255, 256, 299].map(i => array[i * size + at])).toEqual([0, 255, 256, 299])
    }
  }
})

test('a quad faces outwards whichever way its corners run, and keeps their texture', () => {
  const corners: Vec3[] = [
    [0, 0, 0],
    [1, 0, 0],
    [1, 1, 0],
    [0, 1, 0],
  ]
  // The reversed corners wind towards -z, so `quad` has to swap its second and fourth corners.
  for (const [a, b, c, d] of [corners, corners.toReversed()]) {
    const B = new Buf('t')
    B.quad(
      a,
      b,
      c,
      d,
      [0, 0, 1],
      RED,
      null,
      [a, b, c, d].flatMap(p => [p[0], p[1]]),
    )
    expect(windsAsItsNormals(B)).toBe(true)
    expect(
      vertices(B.n)
        .slice(0, 6)
        .every(n => n[2] === 1),
    ).toBe(true)
    // Each corner's texture coordinates equal its x and y, so a swap of positions alone would show
    // here.
    expect(vertices(B.uv!, 2).slice(0, 6)).toEqual(
      vertices(B.p)
        .slice(0, 6)
        .map(([x, y]) => [x, y]),
    )
  }
})

test('a turned triangle keeps each normal and weight at its corner', () => {
  const B = new Buf()
  B.personWeight = []
  const normals: Vec3[] = [
    [1, 0, 0],
    [0, 1, 0],
    [0, 0, 1],
  ]
  // The corners wind towards +z but `out` is -z, so the second and third trade places: 1, 2, 3 is
  // written as 1, 3, 2.
  B.tri([1, 0, 0], [2, 0, 0], [3, 1, 0], [0, 0, -1], RED, null, normals, [1, 2, 3])
  expect(
    vertices(B.p)
      .slice(0, 3)
      .map(([x]) => x),
  ).toEqual([1, 3, 2])
  expect(B.personWeight).toEqual([1, 3, 2])
  expect(vertices(B.n).slice(0, 3)).toEqual([normals[0], normals[2], normals[1]])
})

test('every solid is closed to the light from outside, in any frame', () => {
  const F = Fr([5, 1, -7], Math.cos(2), Math.sin(2))
  const solids: Record<string, (B: Buf) => void> = {
    box: B => box(B, F, -1, 2, 0, 3, -2, 1, RED, null, 63),
    roundPanel: B => roundPanel(B, F, -1, 1, 0, 3, 0, 0.2, 0.3, RED),
    cyl: B => cyl(B, F, 1, 0, 2, 0.5, 0.3, 4, 7, RED, null, true),
    ico: B => ico(B, F, 0, 2, 0, 2, 1, 1.5, RED, UP, rng(1)),
    disc: B => disc(B, F, 0, 0, 0, 1, 9, RED),
    textQ: B => textQ(B, F, [0, 0, 1, 1], -1, 1, 0, 1, 0, RED),
  }
  for (const [name, draw] of Object.entries(solids)) {
    const B = new Buf('b')
    draw(B)
    expect(windsAsItsNormals(B), name).toBe(true)
  }
})

test('a blob takes twenty draws whatever its colours', () => {
  for (const second of [null, RED]) {
    let draws = 0
    // Counts the calls while returning 1/21, 2/21 and so on, which stays below 1 for twenty draws.
    ico(new Buf(), ID, 0, 0, 0, 1, 1, 1, RED, second, () => ++draws / 21)
    expect(draws).toBe(20)
  }
})

test('local axes are right, up and backwards', () => {
  const east = Math.PI / 2
  const F = Fr([10, 0, 0], Math.cos(east), Math.sin(east))
  // A road that heads east has its right in the south, and forward (-z) is east.
  expect(fp(F, 1, 2, -3).map(Math.round)).toEqual([13, 2, 1])
})

test('nothing drawn is no geometry', () => {
  expect(new Buf('b').geom()).toBeNull()
  const B = new Buf('t')
  textQ(B, ID, undefined, 0, 1, 0, 1, 0, RED)
  expect(B.nv).toBe(0)
})

test('an upload covers the longest prefix written since the last one', () => {
  const attribute = new InstancedBufferAttribute(new Float32Array(1600), 16).setUsage(DynamicDrawUsage)
  // The first call marks 100 * 16 = 1600 numbers. The shorter ones find nothing changed and leave
  // that pending range alone.
  for (const count of [100, 40, 0]) updateAttribute(attribute as never, count)
  expect(attribute.updateRanges).toEqual([{ start: 0, count: 1600 }])
})

test('what the graphics card has already is not sent again', () => {
  const attribute = new InstancedBufferAttribute(new Float32Array(8), 2)
  const isSent = (count: number) => {
    const { version } = attribute
    updateAttribute(attribute as never, count)
    return attribute.version > version
  }
  // Three items reach numbers 4 and 5, which no earlier call had covered, so they count as news
  // although they are zeros.
  expect([isSent(2), isSent(2), isSent(1), isSent(3)]).toEqual([true, false, false, true])
  // Changes number 5, in the third item: a call for two items doesn't reach it, the next for three
  // sends it once.
  attribute.setY(2, 0.1)
  expect([isSent(2), isSent(3), isSent(3)]).toEqual([false, true, false])
})
