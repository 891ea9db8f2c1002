// Whether a car keeps to the road on a line through a junction.
import { wrapAngle } from '../../core/math'
import { C } from '../../world/constants'
import { emptyFrame } from '../../world/frames'
import type { Intersection } from '../../world/junction'
import type { World } from '../../world/world'
import { junctionOutside } from '../edges/junction-area'
import type { LineShape } from './turn-line'

/** m, half the car's width with some room, and how far its ends reach out when it stands across the road */
const HALF = 1.1
const REACH = 2.1
/** m that are forgiven at a kerb, missing at the edges of a junction, and kept to the middle of a two-way road */
const KERB = 0.05
const JUNCTION_ROOM = 0.35
const MIDDLE_ROOM = 0.3
/** m behind the stop line, inside the bend */
const INSIDE = 15

const frame = emptyFrame()

/** m by which a car on plain road sticks out of its own half. */
function besideRoad(x: number, angle: number): number {
  const reach = HALF + REACH * Math.abs(Math.sin(angle))
  return Math.max(x, MIDDLE_ROOM - x) + reach - C.HALF
}

/** Several rules judge the same line, and the edges of the junction are the same for all of them. */
const known = new WeakMap<LineShape, number>()

/** m by which the car leaves the area of the junction. */
function overEdges(world: World, it: Intersection, line: LineShape, bound: number): number {
  let out = known.get(line) ?? 0
  if (known.has(line)) return out
  const { zs, xs, ths } = line
  for (let i = 0; i < zs.length; i++) {
    const f = world.frame(zs[i], frame)
    const x = xs[i]
    const pose = { x: f.x + f.rx * x, z: f.z + f.rz * x, th: ths[i] }
    out = Math.max(out, junctionOutside(it, pose, -JUNCTION_ROOM, bound))
    if (out > bound) return out
  }
  known.set(line, out)
  return out
}

/**
 * m by which the car leaves the road at the worst sample, never negative. Beyond `bound` nobody wants to know more.
 * @param side of the turn, 1 right
 * @param edgesOnly inside the junction only its own edges count, not the lanes of the road through it
 */
export function lineOutside(
  world: World,
  it: Intersection,
  side: 1 | -1,
  line: LineShape,
  edgesOnly: boolean,
  bound: number,
): number {
  const { zs, xs, ths } = line
  const inner = C.HALF + (side < 0 ? world.owAt(it.zStop + INSIDE) : 0) - HALF
  let out = 0
  for (let i = 0; i < zs.length && out <= bound; i++) {
    const z = zs[i]
    const x = xs[i]
    const isPlain = !world.segAt(z)?.kind
    out = Math.max(out, x - C.HALF - KERB, KERB - C.HALF - world.owAt(z) - x)
    if (isPlain || !edgesOnly) out = Math.max(out, x * side - inner)
    if (isPlain) out = Math.max(out, besideRoad(x, ths[i] - world.frame(z, frame).th))
  }
  // This takes longer, so whoever is out already is spared it.
  if (out <= bound) out = Math.max(out, overEdges(world, it, line, bound))

  // Where the junction ends the car stands most across the road, and that may fall between two samples.
  const exit = it.zEnd + 0.001
  const next = zs.findIndex(z => z > exit)
  if (out > bound || next < 1 || world.segAt(exit)?.kind) return out
  const t = (exit - zs[next - 1]) / (zs[next] - zs[next - 1])
  const x = xs[next - 1] + (xs[next] - xs[next - 1]) * t
  const th = ths[next - 1] + wrapAngle(ths[next] - ths[next - 1]) * t
  return Math.max(out, besideRoad(x, th - world.frame(exit, frame).th))
}
