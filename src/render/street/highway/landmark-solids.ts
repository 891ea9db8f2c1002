// The solids that the landmarks behind toll stations are made of. Metres in the station's frame.

import { type Buf, DOWN, type Frame, fp, fz, lin, type Rgb, UP } from '../../geometry'
import { ALL5, BOT, box, CLOSED, cyl, direction, TOP } from '../../shapes'
import type { Span } from '../faces'

const WATER = lin('#4f8ea0')
const WAVE = lin('#7fb2bd')
/** above the fields, which lie on top of the grass */
const WATER_H = -0.03

type XZ = readonly [x: number, z: number]

/** An upright prism or frustum: where it stands, its radius at the foot and at the top, and its number of sides. */
export interface Round {
  at: XZ
  y: Span
  r: Span
  sides: number
}

export function solidsIn(B: Buf, F: Frame) {
  const p = (x: number, y: number, z: number) => fp(F, x, y, z)

  const block = (x: Span, y: Span, z: Span, color: Rgb, faces = ALL5, glow?: Rgb): void =>
    box(B, F, ...x, ...y, ...z, color, glow, faces)

  const drum = ({ at: [x, z], y, r, sides }: Round, color: Rgb, cap = false, glow?: Rgb): void =>
    cyl(B, F, x, y[0], z, ...r, y[1] - y[0], sides, color, glow, cap)

  return {
    p,
    block,
    drum,

    /** For round parts that are seen from below. */
    closedCyl(round: Round, color: Rgb, glow?: Rgb): void {
      const { at, y, r, sides } = round
      const rim = (k: number) => {
        const angle = (2 * Math.PI * k) / sides
        return p(at[0] + r[0] * Math.cos(angle), y[0], at[1] + r[0] * Math.sin(angle))
      }
      drum(round, color, true, glow)
      for (let k = 0; k < sides; k++) B.tri(p(at[0], y[0], at[1]), rim(k), rim(k + 1), DOWN, color, glow)
    },

    water([x0, x1]: Span, [far, near]: Span): void {
      block([x0, x1], [WATER_H, WATER_H], [far, near], WATER, TOP)
      for (let z = far + 6; z < near - 3; z += 9)
        block([x0 + 6, x1 - 6], [WATER_H, WATER_H + 0.02], [z, z + 0.35], WAVE)
    },

    /** A square pyramid roof of half width `r` with its eaves at `y`. */
    hip([x, z]: XZ, r: number, y: number, h: number, color: Rgb): void {
      const corners = [p(x - r, y, z - r), p(x + r, y, z - r), p(x + r, y, z + r), p(x - r, y, z + r)]
      for (let k = 0; k < 4; k++) B.tri(p(x, y + h, z), corners[k], corners[(k + 1) % 4], UP, color)
      block([x - r, x + r], [y - 0.16, y], [z - r, z + r], color, CLOSED & ~TOP)
    },

    /** A closed prism over a convex outline. */
    solidPlan(outline: readonly XZ[], [y0, y1]: Span, color: Rgb): void {
      const [cx, cz] = [0, 1].map(axis => outline.reduce((sum, point) => sum + point[axis], 0) / outline.length)
      outline.forEach(([ax, az], k) => {
        const [bx, bz] = outline[(k + 1) % outline.length]
        B.tri(p(cx, y1, cz), p(ax, y1, az), p(bx, y1, bz), UP, color)
        B.tri(p(cx, y0, cz), p(ax, y0, az), p(bx, y0, bz), DOWN, color)
        const out = direction(F, (ax + bx) / 2 - cx, 0, (az + bz) / 2 - cz)
        B.quad(p(ax, y0, az), p(bx, y0, bz), p(bx, y1, bz), p(ax, y1, az), out, color)
      })
    },

    /** A roof whose ridge runs along z, `h` above its eaves at `y`. */
    gable([x0, x1]: Span, y: number, h: number, [far, near]: Span, color: Rgb): void {
      const x = (x0 + x1) / 2
      for (const eave of [x0, x1])
        B.quad(p(eave, y, far), p(eave, y, near), p(x, y + h, near), p(x, y + h, far), UP, color)
      for (const z of [far, near]) B.tri(p(x0, y, z), p(x1, y, z), p(x, y + h, z), fz(F, z === near ? 1 : -1), color)
      block([x0, x1], [y, y], [far, near], color, BOT)
    },
  }
}

export type Solids = ReturnType<typeof solidsIn>
