// Ground is a skin without thickness. Where it ends above a river or the banks of a cutting, one would see the sky under
// it: so its end is closed.
import { C } from '../../../world/constants'
import type { Segment } from '../../../world/segments'
import type { Rgb } from '../../geometry'
import type { Chunk } from '../chunk'
import { crossWall } from '../faces'
import { FAR, FAR_DROP, GH, PLOT, type Side, WALK_H } from '../ground'
import { shoreEnds } from './shores'

/** Distances from the centre line and heights of the land on one side of a segment, from the distance `from` on. */
function profile(s: Segment, side: Side, from: number, end: -1 | 1): [u: number, h: number][] {
  const isLow = s.hw || (side < 0 ? s.openL : s.openR)
  const h = isLow ? GH : WALK_H
  const shore = shoreEnds(s, side)?.[end < 0 ? 'b' : 'a']
  const level = shore ? shore[2] : isLow ? FAR : C.HALF + C.WALK + (side < 0 ? s.ow + PLOT : (s.flatR ?? PLOT))
  const far = shore ? shore[0] : FAR
  return [
    [from, h],
    [Math.max(from, level), h],
    [Math.max(from, far), shore ? h - 1.5 : h - (far - level) * FAR_DROP],
  ]
}

/** Closes the land that lies before `z` (`end` -1) or behind it (1), down to the height `floor`. */
export function closeLand(
  chunk: Chunk,
  z: number,
  end: -1 | 1,
  side: Side,
  from: number,
  floor: number,
  color: Rgb,
): void {
  const beyond = chunk.world.segAt(z + (end * C.SEG) / 2)
  if (!beyond || beyond.bridge || chunk.world.goreRoadOnly) return
  const points = profile(beyond, side, from, end)
  for (let k = 1; k < points.length; k++) {
    const [[u0, h0], [u1, h1]] = [points[k - 1], points[k]]
    if (u1 <= u0 || h0 <= floor) continue
    const to = h1 < floor ? u0 + ((u1 - u0) * (h0 - floor)) / (h0 - h1) : u1
    crossWall(chunk, z, [side * u0, side * to], floor, [h0, Math.max(h1, floor)], end, color)
  }
}
