// Stone troughs with three shrubs.
import { rng } from '../../../core/random'
import { lin } from '../../geometry'
import { colors } from '../../look/colors'
import { box, ico } from '../../shapes'
import type { Chunk } from '../chunk'

const TROUGH = lin('#bbb9a7')

export function saPlanter(chunk: Chunk, z: number, u: number): void {
  const F = chunk.frameAt(z, u)
  // The seed comes from the place alone, so a planter built again gets the same shrubs. All three
  // draw on one stream: their order decides what each gets.
  const random = rng(Math.trunc(z * 17 + u * 23))
  box(chunk.B, F, -0.65, 0.65, 0.02, 0.18, -1.6, 1.6, TROUGH)
  for (const at of [-0.95, 0, 0.95]) {
    ico(chunk.B, F, 0, 0.55, at, 0.52, 0.42, 0.65, colors.leaf2, colors.leaf, random)
  }
}
