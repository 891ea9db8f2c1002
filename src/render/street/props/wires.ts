// Wires that sag from one pole to the next.
import type { Rgb, Vec3 } from '../../geometry'
import type { Chunk } from '../chunk'

export interface Wire {
  /** road positions of the two poles */
  z: number
  z2: number
  u: number
  /** height at the poles, and how far the middle hangs below it */
  h: number
  sag: number
  pieces: number
  /** m, height of the ribbon that it is drawn as */
  thick: number
  color: Rgb
}

/** It follows the road and faces `out`. Poles far ahead may stand where no road is laid yet: then there is none. */
export function drawWire(chunk: Chunk, { z, z2, u, h, sag, pieces, thick, color }: Wire, out: Vec3): void {
  if (!chunk.world.segAt(z2)) return
  const at = (k: number, up: number) => {
    const t = k / pieces
    return chunk.P(z + (z2 - z) * t, u, h + up - 4 * sag * t * (1 - t))
  }
  for (let k = 0; k < pieces; k++) chunk.Dt.quad(at(k, 0), at(k + 1, 0), at(k + 1, thick), at(k, thick), out, color)
}
