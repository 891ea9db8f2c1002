// A path of straights and arcs in the frame of a junction or fork. Traffic drives cars along it: `s` is the distance
// from its start, and a car that has left it goes on straight.

export interface PathPart {
  /** m from the start of the path */
  s0: number
  /** curvature, 1/m: positive turns right, 0 is straight */
  k: number
  /** where it starts, and the heading there (rad, 0 along +y, right positive) */
  x: number
  y: number
  a: number
}

export interface JunctionPath {
  parts: PathPart[]
  len: number
  /** end point and heading */
  x1: number
  y1: number
  a1: number
}

/** Place, heading and curvature at a point of a path. */
export interface PathPoint {
  x: number
  y: number
  a: number
  k: number
}

/** Moves `p` by `d` along an arc of curvature `k` from the pose `x`, `y`, `a`. */
function walk(p: PathPoint, x: number, y: number, a: number, k: number, d: number): PathPoint {
  p.k = k
  p.a = a + k * d
  p.x = x + (k ? (Math.cos(a) - Math.cos(p.a)) / k : d * Math.sin(a))
  p.y = y + (k ? (Math.sin(p.a) - Math.sin(a)) / k : d * Math.cos(a))
  return p
}

export function path(x0: number, y0: number, a0: number, pieces: [length: number, k: number][]): JunctionPath {
  const at = { x: x0, y: y0, a: a0, k: 0 }
  let s = 0
  const parts = pieces.map(([length, k]) => {
    const part = { s0: s, k, x: at.x, y: at.y, a: at.a }
    walk(at, at.x, at.y, at.a, k, length)
    s += length
    return part
  })
  return { parts, len: s, x1: at.x, y1: at.y, a1: at.a }
}

/** Fills `out` with the point `s` m from the start; before the start and behind the end the path is straight. */
export function pathAt(P: JunctionPath, s: number, out: PathPoint): PathPoint {
  if (s > P.len) return walk(out, P.x1, P.y1, P.a1, 0, s - P.len)
  let i = P.parts.length - 1
  while (i > 0 && P.parts[i].s0 > s) i--
  const part = P.parts[i]
  return walk(out, part.x, part.y, part.a, s < 0 ? 0 : part.k, s - part.s0)
}
