// Reads back what was painted on the ground.
import { C } from '../../world/constants'
import type { Segment } from '../../world/segments'
import type { World } from '../../world/world'
import type { Buf, Rgb } from '../geometry'
import { colors } from '../look/colors'
import { straightRoad } from './roadside.fixture'

interface Triangle {
  /** x, y, z of its corners */
  corners: [number, number, number][]
  color: string
}

const names = new Map(Object.entries(colors).map(([name, color]) => [keyOf(color), name]))

/**
 * Rounds to 32 bits, as the buffer stores its colours: 0.1 becomes 0.10000000149011612 on both
 * sides, so the strings match.
 */
function keyOf(color: Rgb | Float32Array): string {
  return Array.from(color, Math.fround).join()
}

/**
 * Nine floats a triangle: for k = 2 the corners start at 18, 21 and 24. The first corner's colour
 * stands for the whole triangle, and one outside the palette gets an empty name.
 */
export function triangles({ p, c, nv }: Buf): Triangle[] {
  return Array.from({ length: nv / 3 }, (_, k) => {
    const corner = (i: number) => [...p.slice(9 * k + 3 * i, 9 * k + 3 * i + 3)] as [number, number, number]
    const color = names.get(keyOf(c.slice(9 * k, 9 * k + 3))) ?? ''
    return { corners: [corner(0), corner(1), corner(2)], color }
  })
}

/** m² seen from above, by the colour's name. */
export function painted(B: Buf): Record<string, number> {
  const areas: Record<string, number> = {}
  for (const { corners, color } of triangles(B)) {
    const [a, b, c] = corners
    // Half the cross product in x and z: upright faces add nothing, and layers that overlap are
    // each counted in full.
    const area = Math.abs((b[0] - a[0]) * (c[2] - a[2]) - (c[0] - a[0]) * (b[2] - a[2])) / 2
    areas[color] = (areas[color] ?? 0) + area
  }
  return areas
}

/** The colour on top at a place. */
export function seenAt(from: readonly Triangle[], x: number, z: number): string | undefined {
  let top = -Infinity
  let seen: string | undefined
  for (const { corners, color } of from) {
    const [a, b, c] = corners
    const area = (b[0] - a[0]) * (c[2] - a[2]) - (c[0] - a[0]) * (b[2] - a[2])
    // Seen from above an upright face is a line, and would divide by zero below.
    if (!area) continue
    // Weights of b and c. Dividing by the signed area cancels the winding; points on an edge count
    // as inside.
    const s = ((x - a[0]) * (c[2] - a[2]) - (c[0] - a[0]) * (z - a[2])) / area
    const t = ((b[0] - a[0]) * (z - a[2]) - (x - a[0]) * (b[2] - a[2])) / area
    if (s < 0 || t < 0 || s + t > 1) continue
    const y = a[1] + s * (b[1] - a[1]) + t * (c[1] - a[1])
    // At equal height the earlier triangle stays.
    if (y <= top) continue
    top = y
    seen = color
  }
  return seen
}

/** `n` like segments of a straight road. */
export function roadOf(n: number, like: Partial<Segment> = {}): World {
  const segs = Array.from(
    { length: n },
    (_, i) =>
      // biome-ignore format: a bare segment
      ({ i, z: i * C.SEG, X: 0, Z: -i * C.SEG, th: 0, dth: 0, y1: 0, y2: 0, kind: 0, ow: 0, gL: 0, gR: 0, mh: 0, sp: [],
        ...like }) as unknown as Segment,
  )
  return straightRoad({
    segs,
    first: 0,
    // Before the first segment and past the last the index finds nothing, hence null.
    segAt: (z: number) => segs[Math.floor(z / C.SEG)] ?? null,
    nextInter: () => null,
  })
}
