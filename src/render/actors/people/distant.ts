// A figure for a distance at which a hand is one pixel: its points that lie close together become one.
import { Buf, type Vec3 } from '../../geometry'

/** m */
const CELL = 0.09

const at = (values: Float32Array, i: number): Vec3 => [values[3 * i], values[3 * i + 1], values[3 * i + 2]]

export function distant({ p, n, c, nv }: Buf): Buf {
  const cellOf = (i: number) =>
    4096 * Math.floor(p[3 * i] / CELL) + 64 * Math.floor(p[3 * i + 1] / CELL) + Math.floor(p[3 * i + 2] / CELL)
  const reach = (i: number) => p[3 * i] ** 2 + ((p[3 * i + 1] - 1) / 4) ** 2 + p[3 * i + 2] ** 2
  // The outermost vertex of a cell stands for all: their middle would make him thinner.
  const outermost = new Map<number, number>()
  for (let i = 0; i < nv; i++) if (reach(i) >= reach(outermost.get(cellOf(i)) ?? i)) outermost.set(cellOf(i), i)
  const merged = (i: number) => outermost.get(cellOf(i))!

  // Of triangles that fall together the last stays: pockets and hair are drawn after what they lie on.
  const left = new Map<number, number>()
  const name = (a: number, b: number, d: number) => (a * nv + b) * nv + d
  for (let i = 0; i < nv; i += 3) {
    const [a, b, d] = [merged(i), merged(i + 1), merged(i + 2)]
    if (a !== b && b !== d && d !== a) left.set(Math.min(name(a, b, d), name(b, d, a), name(d, a, b)), i)
  }
  const B = new Buf('b')
  for (const i of left.values()) for (let k = i; k < i + 3; k++) B.v(at(p, merged(k)), at(n, k), at(c, k))
  return B
}
