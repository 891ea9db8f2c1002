// The light of a tunnel's lamps. Under its cover the street has no other, so it is painted into the corners of all that
// stands there: pools on walls and road cost neither a triangle nor a picture.
import type { Segment } from '../../../world/segments'
import type { Tunnel } from '../../../world/structures/records'
import type { Rgb } from '../../geometry'
import { colors } from '../../look/colors'
import type { Chunk } from '../chunk'
import { LAMP_EVERY, LAMP_MIDDLE } from './bores'

/** by which colours are multiplied between two lamps, and beside one */
const BETWEEN: Rgb = [1.05, 0.92, 0.8]
const BESIDE: Rgb = [1.95, 1.56, 1.16]
/** the same for the vault above the lamps */
const ABOVE: Rgb = [1.2, 1.05, 0.92]

/** Asphalt is known by its exact colour: it takes a darker or a paler one of its own. */
const ASPHALT = new Set([colors.road, colors.road2, colors.hwRoad, colors.hwRoad2].map(([red]) => Math.fround(red)))

/** Lights what has been drawn into the chunk since vertex `first`. */
export function lampLight(chunk: Chunk, s: Segment, { from, wallH }: Tunnel, first: number): void {
  const { B } = chunk
  const { p, c, e, tc } = B
  const F = chunk.frameAt(s.z, 0)
  for (let k = first; k < B.nv; k++) {
    const i = 3 * k
    const cover = tc![k]
    if (!cover || e![i] > 0.01) continue
    const z = s.z + (p[i] - F.ox) * F.rz - (p[i + 2] - F.oz) * F.rx
    const near = 0.5 + 0.5 * Math.cos((2 * Math.PI * (z - from - LAMP_MIDDLE)) / LAMP_EVERY)
    if (ASPHALT.has(c[i])) {
      c.set(near > 0.5 ? colors.shoulder : colors.hwRoad2, i)
      continue
    }
    const beside = p[i + 1] - F.oy > wallH + 0.1 ? ABOVE : BESIDE
    for (let n = 0; n < 3; n++) c[i + n] *= 1 + cover * (BETWEEN[n] + (beside[n] - BETWEEN[n]) * near - 1)
  }
}
