// Two lines of foam before a sea shore. Their shape follows from the place in the world, so that a coast looks the same
// from either direction and neighbouring segments meet.
import { cellHash } from '../../../core/hash'
import { ease } from '../../../core/math'
import { emptyFrame, type RoadFrame } from '../../../world/frames'
import { lin, type Rgb } from '../../geometry'
import type { Chunk } from '../chunk'
import { type Edge, type Span, sheet } from '../faces'
import type { Side } from '../ground'

const FOAM = lin('#e4ecee')
const FOAM2 = lin('#a9c3cc')
/** m above the water */
const AFLOAT = 0.03

function lattice(ix: number, iz: number, k: number): number {
  const h = cellHash(ix + 7919 * k, iz)
  return ((Math.imul(h ^ (h >>> 13), 1274126177) >>> 0) % 1000) / 1000
}

/** Smooth noise number `k` on a grid of `step` m, 0 to 1. */
function foamNoise(x: number, z: number, step: number, k: number): number {
  const [ix, iz] = [Math.floor(x / step), Math.floor(z / step)]
  const [tx, tz] = [ease(x / step - ix), ease(z / step - iz)]
  const row = (j: number) => lattice(ix, j, k) * (1 - tx) + lattice(ix + 1, j, k) * tx
  return row(iz) * (1 - tz) + row(iz + 1) * tz
}

const foamAt = ({ x, z }: RoadFrame, k: number): number =>
  0.68 * foamNoise(x, z, 42, k) + 0.32 * foamNoise(x, z, 11, k + 17)

/** m; now and then a wide patch */
function surfWidth(f: RoadFrame): number {
  const n = foamAt(f, 1)
  return 0.8 + 2.6 * n + 7 * Math.max(0, n - 0.72)
}

/** `waterline` is the distance at which the water begins, `water` its height. */
export function surf(chunk: Chunk, span: Span, side: Side, waterline: Span, water: Span): void {
  const [a, b] = span.map(z => chunk.world.frame(z, emptyFrame()))
  const line = (out: (f: RoadFrame) => number): Edge => [
    [side * (waterline[0] + out(a)), side * (waterline[1] + out(b))],
    [water[0] + AFLOAT, water[1] + AFLOAT],
  ]
  const foam = (from: (f: RoadFrame) => number, width: (f: RoadFrame) => number, color: Rgb) => {
    const outer = line(f => from(f) + width(f))
    if (width(a) > 0 || width(b) > 0) sheet(chunk, span, line(from), outer, color, undefined, chunk.W)
  }
  foam(() => 0, surfWidth, FOAM)
  foam(
    f => 6.5 + 3.5 * foamAt(f, 2),
    f => Math.max(0, 5.5 * (foamAt(f, 3) - 0.47)),
    FOAM2,
  )
}
