// Bars and tubes between two points, at any slope.
import { type Rgb, UP, unit, type Vec3 } from '../geometry'
import { distance, type Finish, type Kit, patch, repeats, type Span, TAU } from './kit'

/**
 * Serves as the reference of near-vertical bars, where `UP` would run almost along the bar and
 * leave no sideways part.
 */
export const ALONG_X: Vec3 = [1, 0, 0]
export const ALONG_Z: Vec3 = [0, 0, 1]

const plus = (a: Vec3, b: Vec3, k = 1): Vec3 => [a[0] + k * b[0], a[1] + k * b[1], a[2] + k * b[2]]

/** The direction from a to b, and what turns a point of the cross-section into an offset. */
function across(a: Vec3, b: Vec3, given?: Vec3) {
  const d = unit(plus(b, a, -1))
  const ref = given ?? (Math.abs(d[1]) < 0.9 ? UP : ALONG_X)
  // Takes away the part of `ref` that runs along the bar, so that `s` is square to it. A given
  // `ref` must therefore not be parallel to the bar. For a level bar along x, `UP` gives s = (0,
  // 1, 0) and u = (0, 0, -1): w is then its height and t its width.
  const s = unit(plus(ref, d, -(ref[0] * d[0] + ref[1] * d[1] + ref[2] * d[2])))
  const u: Vec3 = [s[1] * d[2] - s[2] * d[1], s[2] * d[0] - s[0] * d[2], s[0] * d[1] - s[1] * d[0]]
  return { d, offset: (i: number, j: number): Vec3 => plus(plus([0, 0, 0], s, i), u, j) }
}

/** Its section is w along `ref` by t. `mv`: metres of a tile across it. */
export function beam(
  kit: Kit,
  a: Vec3,
  b: Vec3,
  size: number | Span,
  color: Rgb,
  finish: Finish & { ref?: Vec3; mv?: number } = {},
): void {
  const [w, t] = typeof size === 'number' ? [size, size] : size
  const { offset } = across(a, b, finish.ref)
  const corners = [offset(-w / 2, -t / 2), offset(w / 2, -t / 2), offset(w / 2, t / 2), offset(-w / 2, t / 2)]
  const u = distance(a, b) / (finish.m ?? 1)
  corners.forEach((p, i) => {
    const q = corners[(i + 1) % 4]
    // Sides 0 and 2 are w wide, sides 1 and 3 are t wide. The tile's first axis runs along the bar
    // and its second across it. The two ends stay open.
    const v = (i % 2 ? t : w) / (finish.mv ?? 1)
    kit.face([plus(a, p), plus(a, q), plus(b, q), plus(b, p)], plus(p, q), color, finish, [0, 0, 0, v, u, v, u, 0])
  })
}

export function rod(kit: Kit, a: Vec3, b: Vec3, [r0, r1]: Span, n: number, color: Rgb, finish: Finish = {}): void {
  const { d, offset } = across(a, b)
  const out = (i: number) => offset(Math.cos((i / n) * TAU), Math.sin((i / n) * TAU))
  // Radii of 0.5 with a 1 m tile go 3.14 times around, rounded to 3; with n = 6 each side gets
  // half a repeat.
  const step = repeats(r0, r1, finish.m) / n
  for (let i = 0; i < n; i++) {
    const start = [plus(a, out(i), r0), plus(a, out(i + 1), r0)]
    const end = [plus(b, out(i + 1), r1), plus(b, out(i), r1)]
    kit.face(
      [...start, ...end],
      out(i + 0.5),
      color,
      finish,
      patch(i * step, (i + 1) * step, 0, distance(a, b) / (finish.m ?? 1)),
    )
    if (!finish.cap) continue
    kit.face([a, ...start], [-d[0], -d[1], -d[2]], color)
    kit.face([b, ...end], d, color)
  }
}
