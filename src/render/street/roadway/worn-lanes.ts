// Asphalt that wheels have worn. It doesn't shine: what its corners would emit tells the shader where on the road a point
// lies, so that tracks, joints and patches cost neither a triangle nor a picture (`look/shaders/asphalt.ts`).
import { cellChance, hash31 } from '../../../core/hash'
import { C } from '../../../world/constants'
import type { Segment } from '../../../world/segments'
import { mark } from '../../light/marks'
import { ASPHALT } from '../../look/shaders/asphalt'
import type { Chunk } from '../chunk'

/** the share of segments with a patch, and m from the road's edge to the middle of one, at least */
const MENDED = 0.2
const PATCH_INSET = 1.9

/** @param pave draws the segment's asphalt, which reaches from `left` to `right` */
export function wornLanes(chunk: Chunk, s: Segment, left: number, right: number, pave: () => void): void {
  const { B } = chunk
  const first = B.nv
  pave()
  const F = chunk.frameAt(s.z + C.SEG / 2, 0)
  mark(chunk, 'lanes', F, left, right, C.SEG / 2)

  // A junction counts its segments from 0: there the cross street's name tells where it is mended.
  const chance = cellChance(s.i * s.i, s.i + hash31(s.inter?.name ?? ''))
  const room = right - left - 2 * PATCH_INSET
  const patch = chance < MENDED && room > 0 ? left + PATCH_INSET + (room * chance) / MENDED - ASPHALT.zero : 0
  // The asphalt changes its shade at the start of every second segment.
  const isJointAhead = s.i % 2 !== 0
  for (let k = first; k < B.nv; k++) {
    const x = B.p[3 * k] - F.ox
    const z = B.p[3 * k + 2] - F.oz
    const isAhead = x * F.rz - z * F.rx > 0
    B.e![3 * k] = (x * F.rx + z * F.rz - ASPHALT.zero) / ASPHALT.share
    B.e![3 * k + 1] = isAhead === isJointAhead ? C.SEG / ASPHALT.share : 0
    B.e![3 * k + 2] = patch / ASPHALT.share
  }
}
