// The patchwork of crop fields beside highways and country roads. A place always has the same crop.
import { cellHash } from '../../../core/hash'
import { clamp } from '../../../core/math'
import type { Chunk } from '../chunk'
import { type Edge, sheet, terrain } from '../faces'
import { FAR, GH, type Side } from '../ground'
import { FLD } from '../palettes'

/** m from the centre line at which one band of fields ends and the next begins */
const BOUNDS = [0, 26, 62, 118, Number.POSITIVE_INFINITY]
/** m along the road with one crop */
const BLOCK = 40
/** m, fields that lie on top of grass */
const ON_TOP = -0.08

/** Where the level land ends, at the start and at the end of a stretch. */
export interface LandEnd {
  a: number
  b: number
}

/** Fields from the distance `u0` out to `u1`. With `top` they lie on the grass and make way for no road, unless it is 'cut'. */
export function fields(
  chunk: Chunk,
  z0: number,
  z1: number,
  side: Side,
  u0: number,
  u1?: number | LandEnd,
  top: boolean | 'cut' = false,
): void {
  const { a, b } = typeof u1 === 'object' ? u1 : { a: u1 || FAR, b: u1 || FAR }
  const h = top ? ON_TOP : GH
  for (let band = 0; band < BOUNDS.length - 1; band++) {
    const near = Math.max(u0, BOUNDS[band])
    const far = Math.max(near, BOUNDS[band + 1])
    const [start, end] = [clamp(a, near, far), clamp(b, near, far)]
    if (start <= near && end <= near) continue
    const hash = (cellHash(Math.floor(z0 / BLOCK) + 7, band + 3) ^ (side > 0 ? 83492791 : 0)) >>> 0
    const outer: Edge = [[side * start, side * end], h]
    const lay = top === true ? sheet : terrain
    lay(chunk, [z0, z1], [side * near, h], outer, FLD[hash % FLD.length])
  }
}
