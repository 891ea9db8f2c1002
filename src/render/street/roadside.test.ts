// Everything that can stand beside a road, as the street draws it.
import { Ray, Triangle, Vector3 } from 'three'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { BoxObject, RoadsideObject } from '../../world/roadside-objects'
import type { Segment } from '../../world/segments'
import { streetGeometry } from '../../world/street/footprint'
import { World } from '../../world/world'
import type { Buf } from '../geometry'
import { text } from '../look/atlases/text-atlas'
import { mapArt } from '../look/map-art'
import { drawBox } from './buildings/buildings'
import { Chunk } from './chunk'
import { hangArt } from './made-up-art.fixture'
import { sprite } from './objects'
import { exhibits, houses, onTheLeft, straightRoad } from './roadside.fixture'

// Names of destinations are written into a picture, and Node has none.
vi.mock('../look/materials', () => ({ venueCell: () => [0.5, 0, 0.5, 0.25], materials: () => ({}) }))

// Gives each name that may be written the same cell of the text atlas. Which cell it is doesn't
// matter, for the tests compare only the corners of one text with each other.
beforeEach(() => {
  const names = ['便利店', '咖啡', '包子铺', '时代广场', '报刊', '加油站', '服务区', 'COFFEE']
  names.push('长安街', '人民路', '建设路', '学校区域', '石榴巷', '施工', '前方施工', '加油 · 充电', '加油充电')
  text.atlas.cell = Object.fromEntries(names.map(name => [`h:${name}`, [0.25, 0.5, 0.25, 0.0625]]))
})
// `mapArt` is one object shared by all modules, so it is emptied key by key and not replaced.
// Pictures left over from one test would change what the next one draws.
afterEach(() => {
  for (const art of Object.keys(mapArt) as (keyof typeof mapArt)[]) delete mapArt[art]
})

const BUFFERS = ['B', 'F', 'T', 'V', 'Dt'] as const

/**
 * Every call fills a fresh chunk, so that two results can be compared. The segment's index counts
 * pieces of 5 m: z0 = 15 gives 3, and an object without z0 gets 0.
 */
function drawn(objects: readonly RoadsideObject[], world = straightRoad()): Chunk {
  const chunk = new Chunk([0, 0, 0])
  chunk.world = world
  for (const object of objects) {
    const { z0 = 0 } = object as { z0?: number }
    sprite(chunk, { i: Math.floor(z0 / 5), sp: [] } as unknown as Segment, object)
  }
  return chunk
}

/**
 * Cuts each array to the part that is filled, three numbers for each of the `nv` vertices. People
 * keep their shapes outside the five buffers and are added here.
 */
const numbers = (chunk: Chunk): Float32Array[] =>
  [...BUFFERS.map(name => chunk[name]), ...chunk.people.map(({ shapes }) => shapes.draw())].flatMap(
    ({ p, n, c, nv }) => {
      return [p, n, c].map(values => values.slice(0, nv * 3))
    },
  )

/**
 * Compares without tolerance: the same record must give exactly the same numbers.
 */
const isSame = (a: Float32Array[], b: Float32Array[]): boolean =>
  a.every((values, i) => values.length === b[i].length && values.every((value, k) => value === b[i][k]))

/**
 * Freezes the innermost values first, in place. Modules run in strict mode, so a later write to
 * the record throws and fails the test.
 */
function frozen<T>(value: T): T {
  if (value && typeof value === 'object') Object.values(value).forEach(frozen)
  return Object.freeze(value)
}

test.each(Object.entries(exhibits))('%s looks the same whenever it is built, and its record stays', (_, objects) => {
  // Freezes a clone, because other tests and exhibits share the original records.
  const first = drawn(frozen(structuredClone(objects)))
  expect(first.B.nv + first.Dt.nv + first.people.length).toBeGreaterThan(0)
  for (const values of numbers(first)) expect(values.every(Number.isFinite)).toBe(true)
  expect(isSame(numbers(drawn(objects)), numbers(first))).toBe(true)
})

// Looks for large faces that point up and sends a ray from the driver's eye to the middle of each.
// Something that faces the driver must stop the ray below that height, such as a wall or a
// ceiling.
test('no roof is open below, for a driver who looks up at it', () => {
  const eye = new Vector3(1.75, 1.25, 0)
  const hit = new Vector3()
  const open = Object.entries(exhibits).filter(([, objects]) => {
    const { B, F } = drawn(objects)
    const faces = [B, F].flatMap(({ p, nv }) =>
      Array.from({ length: nv / 3 }, (_, i) => {
        // A triangle takes nine numbers, so its corners start at 9i, 9i + 3 and 9i + 6.
        const [a, b, c] = [0, 3, 6].map(k => new Vector3().fromArray(p, 9 * i + k))
        return new Triangle(a, b, c)
      }),
    )
    // The normal follows from the order of the corners. Ground and small ledges drop out by height
    // and area; `hit` serves as scratch space.
    const roofs = faces.filter(face => face.a.y > 2 && face.getArea() > 3 && face.getNormal(hit).y > 0.99)
    return roofs.some(roof => {
      const middle = roof.getMidpoint(new Vector3())
      // The eye moves along the road to 5 m before the middle of this roof, as ahead is negative
      // z.
      const from = eye.clone().setZ(middle.z + 5)
      const look = new Ray(from, middle.clone().sub(from).normalize())
      // `true` ignores faces seen from behind, so the roof itself, which points up, can't stop the
      // ray. A miss returns null, and only after a hit does `hit` hold the point, so the order of
      // the two conditions matters.
      return !faces.some(({ a, b, c }) => look.intersectTriangle(a, b, c, true, hit) && hit.y < middle.y)
    })
  })
  // Compares names and not a count, so a failure tells which exhibits are open.
  expect(open.map(([name]) => name)).toEqual([])
})

test('a building stands where cars hit it, also in a bend', () => {
  const world = new World(3, 1, 4, 1, 1, 2)
  world.ensure(250)
  // The last bend laid within reach that has neither a junction nor `hw`. Without one the test
  // fails here at `bent.z`.
  const bent = world.segs.filter(s => s.curve && !s.inter && !s.hw).at(-1)!
  for (const z of [20, bent.z]) {
    const b: BoxObject = {
      t: 'box',
      st: 'plain',
      side: 1,
      z,
      z0: z,
      z1: z + 14,
      u0: 10,
      d: 12,
      h0: 0,
      h: 9,
      seed: 0,
      col: 0,
    }
    const chunk = new Chunk([0, 0, 0])
    chunk.world = world
    drawBox(chunk, b)
    const { x, z: Z, rx, rz, halfX, halfZ } = streetGeometry.box(world, b)
    // The road may climb, so the height of the road at the middle of the 14 m long box is added to
    // the box's own.
    const roof = corners(chunk.B, b.h + world.frame(z + 7, { x: 0, y: 0, z: 0, th: 0, rx: 1, rz: 0 }).y)
    for (const [along, aside] of [
      [1, 1],
      [1, -1],
      [-1, 1],
      [-1, -1],
    ]) {
      // (rx, rz) points across the road and (-rz, rx) along it. With rx = 1 and rz = 0 the corner
      // is simply x ± halfX, Z ± halfZ.
      const corner = [x + rx * halfX * aside - rz * halfZ * along, Z + rz * halfX * aside + rx * halfZ * along]
      const distances = roof.map(([px, pz]) => Math.hypot(px - corner[0], pz - corner[1]))
      // The nearest vertex counts, so the order in which the roof is drawn is free.
      expect(Math.min(...distances)).toBeLessThan(0.001)
    }
  }
})

/** Where the vertices of one height stand. */
function corners({ p, nv }: Buf, y: number): [number, number][] {
  const found: [number, number][] = []
  for (let i = 0; i < nv; i++) if (Math.abs(p[i * 3 + 1] - y) < 0.001) found.push([p[i * 3], p[i * 3 + 2]])
  return found
}

// Checks each quad by itself: the corners on the reader's left must have the smallest u of the
// picture and those on the right the largest.
test('every text reads from left to right for who stands before it, on both sides of the road', () => {
  hangArt(false)
  let texts = 0
  for (const objects of Object.values(exhibits)) {
    for (const side of [objects, objects.map(onTheLeft)]) {
      const chunk = drawn(side)
      for (const { p, n, uv, nv } of [chunk.T, chunk.V]) {
        // A quad is two triangles, so six vertices in a row belong to one text.
        for (let i = 0; i < nv; i += 6) {
          // How far a corner lies to the right for someone who faces the text. With the normal (0,
          // 0, 1) it is x, with (1, 0, 0) it is -z.
          const rightwards = (j: number) => p[j * 3] * n[i * 3 + 2] - p[j * 3 + 2] * n[i * 3]
          const corners = [0, 1, 2, 3, 4, 5].map(k => i + k)
          const [left, right] = [Math.min, Math.max].map(pick => pick(...corners.map(rightwards)))
          const heights = corners.map(j => p[j * 3 + 1])
          // An upright name lies on its side in its picture.
          if (Math.max(...heights) - Math.min(...heights) > right - left) continue
          const us = corners.map(j => uv![j * 2])
          texts++
          for (const j of corners) {
            // Sorts each corner to the nearer end: between 2 and 6, a corner at 2 is left, as 0 <
            // 4.
            const isLeft = rightwards(j) - left < right - rightwards(j)
            expect(uv![j * 2]).toBe(isLeft ? Math.min(...us) : Math.max(...us))
          }
        }
      }
    }
  }
  // Keeps the test from passing because hardly any text was drawn or all were skipped.
  expect(texts).toBeGreaterThan(60)
})

test('a storefront takes the place of the flat glass once its picture is there', () => {
  const [shop] = houses.dressed
  // Has to be drawn before the pictures are hung, since the drawing depends on what `mapArt` holds
  // at that moment.
  const plain = drawn([shop])
  hangArt(false)
  const open = drawn([shop])
  expect(plain.rare.stores).toBeUndefined()
  expect(open.rare.stores!.nv).toBeGreaterThan(0)
  // Each of these changes alone is enough to keep the storefront away, though its picture is
  // there.
  for (const hidden of [{ hid: true }, { back: true }, { form: 'factory' }, { hz: 0 }]) {
    expect(drawn([{ ...shop, ...hidden } as RoadsideObject]).rare.stores).toBeUndefined()
  }
})

test('backs of buildings show near junctions only', () => {
  const shop = houses.shops[0]
  // The shop reaches from 0 to 14, and the only junction is 30 m long.
  const vertices = (zStop: number) => drawn([shop], straightRoad({ inters: [{ zStop, zEnd: zStop + 30 }] })).B.nv
  // A junction ahead is measured from the shop's end at 14 to the stop line: at 119 m the back is
  // drawn, at 121 m it isn't.
  expect(vertices(14 + 119)).toBeGreaterThan(vertices(14 + 121))
  // A junction behind is measured from its own end: -149 + 30 = -119 is near enough to the shop's
  // start at 0, -121 is not.
  expect(vertices(-149)).toBeGreaterThan(vertices(-151))
})
