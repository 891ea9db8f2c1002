// Cars and trucks in car parks. They stand across the road, with their front to the left.

import type { RoadsideKinds } from '../../../world/roadside-objects'
import { lin } from '../../geometry'
import { mark } from '../../light/marks'
import { colors } from '../../look/colors'
import { box, ENDS, XN, XP } from '../../shapes'
import type { Chunk } from '../chunk'

const PAINT = ['#c8ccd2', '#2b2f36', '#f0f0ec', '#a3262a', '#2f5d9a', '#8a8f96', '#3f6b4a', '#d9b44a', '#5a4636'].map(
  lin,
)

/**
 * Cars and trucks are built from boxes in a frame at the object's own place: x runs along the
 * vehicle, with the front at negative x, and z across it.
 */
export function drawParked(chunk: Chunk, { z, u, col, truck }: Omit<RoadsideKinds['pcar'], 't'>): void {
  const { B } = chunk
  const F = chunk.frameAt(z, u)
  // `col` wraps around the nine paints: 11 gives 11 % 9 = 2, the third one. The fallback serves a
  // negative or fractional `col`, whose index finds nothing.
  const paint = PAINT[col % PAINT.length] ?? PAINT[0]
  mark(chunk, 'low', F, truck ? -3.6 : -2.2, truck ? 4.6 : 2.2, truck ? 1.2 : 0.9)
  if (truck) {
    box(B, F, -3.6, -1.4, 0.35, 2.8, -1.2, 1.2, paint)
    // The panes reach 2 cm beyond the cab, so that they cover its paint instead of sharing a plane
    // with it.
    box(B, F, -3.62, -2.5, 1.7, 2.5, -1.22, 1.22, colors.glass, null, XN | ENDS)
    box(B, F, -1.3, 4.6, 0.45, 3.4, -1.25, 1.25, colors.white)
    box(B, F, -3.3, 4.3, 0, 0.5, -1.1, 1.1, colors.dark)
    return
  }
  box(B, F, -2.2, 2.2, 0.25, 0.95, -0.9, 0.9, paint)
  box(B, F, -1.2, 1.1, 0.95, 1.5, -0.8, 0.8, paint)
  // Side windows stand out in z, windscreen and rear window in x, hence two boxes with different
  // faces.
  box(B, F, -1.15, 1.05, 1, 1.42, -0.82, 0.82, colors.glass, null, ENDS)
  box(B, F, -1.22, 1.12, 1, 1.42, -0.72, 0.72, colors.glass, null, XN | XP)
  box(B, F, -1.9, 1.9, 0, 0.3, -0.85, 0.85, colors.dark)
}
