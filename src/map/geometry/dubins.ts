import { fault } from './fault'
import { arc, bearing, beside, distance, lengthOf, line, type MapPose, type Piece, wrap } from './pieces'

/** The senses of the first and the last turn: 1 is to the right. */
type Form = readonly [first: number, last: number]

const FORMS: readonly Form[] = [
  [1, 1],
  [-1, -1],
  [1, -1],
  [-1, 1],
]

/** A whole circle is no turn, only rounding. */
function sweep(angle: number): number {
  const turn = wrap(angle)
  return turn > 2 * Math.PI - 1e-9 ? 0 : turn
}

/** The shortest way from one pose to another that is an arc, a straight and an arc. */
export function dubins(from: MapPose, to: MapPose, r: number, forms = FORMS): Piece[] {
  let best: Piece[] | null = null
  for (const [first, last] of forms) {
    const firstCentre = beside(from, first * r)
    const lastCentre = beside(to, last * r)
    const apart = distance(firstCentre, lastCentre)
    const across = r * (last - first)
    const sine = across / Math.max(apart, 1e-9)
    if (Math.abs(sine) > 1) continue
    const heading = bearing(firstCentre, lastCentre) - Math.asin(sine)
    const way = [
      arc(r, first * sweep(first * (heading - from[2]))),
      line(Math.sqrt(Math.max(0, apart ** 2 - across ** 2))),
      arc(r, last * sweep(last * (to[2] - heading))),
    ]
    if (!best || lengthOf(way) < lengthOf(best)) best = way
  }
  if (!best) fault('两点之间排不出路')
  return best.filter(piece => (piece.t === 'line' ? piece.len > 1e-6 : Math.abs(piece.ang) > 1e-9))
}
