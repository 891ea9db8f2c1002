// Bends that ease in and out, and roads that are laid through a row of corners.
import { arc, bearing, distance, type Located, line, type MapPose, type Piece, tidy, turnOf, walk } from './pieces'

/** Where two straights would meet, and the radius of the bend between them. */
export type Corner = readonly [x: number, y: number, radius: number]

/** arcs in a spiral */
const SP = 6
/** rad that are no turn, and m that are no length */
const NO_TURN = 1e-9
const NO_LENGTH = 1e-6

/** A spiral of `sig` radii, a circle, and the spiral backwards; a small turn is spirals alone. */
function bend(turn: number, radius: number, sig: number): Piece[] {
  const angle = Math.abs(turn)
  if (angle < NO_TURN) return []
  const sense = Math.sign(turn)
  const spiralLength = Math.min(sig * radius, angle * radius)
  const spiral: Piece[] = []
  for (let k = 0; k < SP; k++) {
    const curvature = (k + 0.5) / (SP * radius)
    spiral.push(arc((SP * radius) / (k + 0.5), (sense * curvature * spiralLength) / SP))
  }
  const circle = angle * radius - spiralLength > NO_LENGTH ? [arc(radius, sense * (angle - spiralLength / radius))] : []
  return [...spiral, ...circle, ...spiral.reverse()]
}

const tangents = new Map<string, number>()

/** From a bend's start to its corner, for each metre of its radius. */
export function tau(turn: number, sig: number): number {
  if (Math.abs(turn) < NO_TURN) return 0
  const key = `${turn.toFixed(9)}:${sig}`
  let tangent = tangents.get(key)
  if (tangent === undefined) {
    const [x, y] = walk([0, 0, 0], bend(turn, 1, sig))
    tangent = y - (x * Math.cos(turn)) / Math.sin(turn)
    tangents.set(key, tangent)
  }
  return tangent
}

/**
 * The road through corners, of which the first lies ahead of `start` and the last behind `end`. Null when the bends leave no
 * room for each other, or for the straight of `lead` m at the ends.
 */
export function alignment(
  start: MapPose,
  corners: readonly Corner[],
  end: MapPose,
  sig: number,
  lead: number | readonly [number, number],
): Piece[] | null {
  const [firstLead, lastLead] = typeof lead === 'number' ? [lead, lead] : lead
  const pieces: Piece[] = []
  let previous: Located = start
  let heading = start[2]
  let used = 0
  for (const [i, corner] of corners.entries()) {
    const onward = i === corners.length - 1 ? end[2] : bearing(corner, corners[i + 1])
    const turn = turnOf(heading, onward)
    const tangent = corner[2] * tau(turn, sig)
    const straight = distance(previous, corner) - used - tangent
    if (straight < (i === 0 ? firstLead : 0) - NO_LENGTH) return null
    pieces.push(line(straight), ...bend(turn, corner[2], sig))
    previous = corner
    heading = onward
    used = tangent
  }
  const straight = distance(previous, end) - used
  if (straight < lastLead - NO_LENGTH) return null
  return tidy([...pieces, line(straight)].filter(piece => piece.t === 'arc' || piece.len > NO_LENGTH))
}
