// The soft dark line where a house meets the sidewalk.
import { C } from '../../../world/constants'
import { emptyFrame } from '../../../world/frames'
import type { BoxObject } from '../../../world/roadside-objects'
import { fp, mulc, UP } from '../../geometry'
import { colors } from '../../look/colors'
import type { Chunk } from '../chunk'
import type { Plot } from './building-frame'

/** m from the wall to where the shadow ends */
const WIDTH = 0.9
/** m: walls further behind the sidewalk stand on other ground */
const REACH = 0.65
/** m, just above the sidewalk */
const HEIGHT = 0.156
const SHADE = 0.62

const NEAR_TO_FAR = [0, 1, 2, 0, 2, 3]
const FAR_TO_NEAR = [0, 2, 1, 0, 3, 2]

const road = emptyFrame()

/** It fades into the sidewalk's own colours, which change with every segment, and follows the road's slope. */
export function contactShadow({ world, Dt, O, lower }: Chunk, b: BoxObject, { F, xi, s }: Plot): void {
  const middle = (b.z0 + b.z1) / 2
  const at = (x: number, z: number) => {
    const { y } = world.frame(z, road)
    return fp(F, x, y - lower - O[1] - F.oy + HEIGHT, middle - z)
  }
  for (let z = b.z0; z < b.z1; ) {
    const segment = world.segAt?.(z)
    const end = Math.min(b.z1, (Math.floor(z / C.SEG) + 1) * C.SEG)
    const walkEnd = C.HALF + C.WALK + (s < 0 ? (segment?.ow ?? 0) : 0)
    if (segment && !segment.hw && b.u0 - walkEnd < REACH) {
      const walk = segment.i % 2 ? colors.walk : colors.walk2
      const dark = mulc(walk, SHADE)
      const corners = [at(xi - s * WIDTH, z), at(xi - s * WIDTH, end), at(xi, end), at(xi, z)]
      for (const k of s > 0 ? FAR_TO_NEAR : NEAR_TO_FAR) Dt.v(corners[k], UP, k < 2 ? walk : dark)
    }
    z = end
  }
}
