// The solids that landmarks are made of. Each takes a finish: with a tile it carries that material when the detail picture
// is there, and is plain when it is not.
import { Buf, type Cell, DOWN, Fr, type Frame, fp, ID, type Rgb, UP, type Vec3 } from '../geometry'
import { type Marked, type MarkKind, mark } from '../light/marks'
import { box, direction } from '../shapes'
import { TILES, type Tile } from './palette'

export const TAU = Math.PI * 2

export type Span = readonly [from: number, to: number]
export type Plan = readonly (readonly [x: number, z: number])[]

export interface Finish {
  /** its colour at night */
  glow?: Rgb
  tile?: Tile
  /** metres of one repeat of the tile */
  m?: number
  /** of a box */
  faces?: number
  /** closes a cylinder's top, or both ends of a rod */
  cap?: boolean
  /** seen only from near */
  fine?: boolean
}

export const skin = (tile: Tile, m: number, more?: Finish): Finish => ({ tile, m, ...more })
export const PLASTER = skin('plaster', 4.8)
export const ROOF = skin('roof', 2.2)
export const FINE: Finish = { fine: true }
export const CAP: Finish = { cap: true }

export const around = (middle: number, half: number): Span => [middle - half, middle + half]
export const both = (half: number): Span => [-half, half]
export const SIDES = [-1, 1] as const
export const distance = (a: Vec3, b: Vec3): number => Math.hypot(a[0] - b[0], a[1] - b[1], a[2] - b[2])
export const polar = (r: number, a: number): [number, number] => [Math.cos(a) * r, Math.sin(a) * r]
export const polygon = (r: number, n: number, x = 0, z = 0): Plan =>
  Array.from({ length: n }, (_, i) => [x + Math.cos((i / n) * TAU) * r, z + Math.sin((i / n) * TAU) * r])
/** The corners of a rectangle of the tile, in repeats. */
export const patch = (u0: number, u1: number, v0: number, v1: number): number[] => [u0, v0, u1, v0, u1, v1, u0, v1]
/** Whole repeats around a tube, so that its seam closes. */
export const repeats = (r0: number, r1: number, m = 1): number => Math.max(1, Math.round((Math.PI * (r0 + r1)) / m))

function cellOf(tile: Tile): Cell {
  const i = TILES.indexOf(tile)
  return [(i % 4) / 4, 0.75 - Math.floor(i / 4) / 4, 0.25, 0.25]
}

/** A street's chunk is one. */
export interface Target extends Marked {
  B: Buf
  Dt: Buf
  Lm: Buf
  /** windows of the facade atlas */
  F: Buf
  Fl: Buf
  V?: Buf
  pts: number[]
  /** puts off a part of what is too large for one frame */
  later(draw: () => void): void
}

export class Kit {
  constructor(
    readonly to: Target,
    readonly skinned: boolean,
    readonly F: Frame = ID,
  ) {}

  /** With buffers of its own. */
  static apart(skinned: boolean): Kit {
    const B = new Buf('b')
    return new Kit(
      {
        B,
        Dt: B,
        Lm: new Buf('f'),
        F: new Buf('f'),
        Fl: new Buf('t'),
        pts: [],
        O: [0, 0, 0],
        marks: [],
        later: draw => draw(),
      },
      skinned,
    )
  }

  /** The same buffers from (x, z), with the x axis turned by `angle` towards +z. */
  at(x: number, z: number, angle = 0): Kit {
    const [rx, , rz] = direction(this.F, Math.cos(angle), 0, Math.sin(angle))
    return new Kit(this.to, this.skinned, Fr(fp(this.F, x, 0, z), rx, rz))
  }

  light(x: number, y: number, z: number): void {
    this.to.pts.push(...fp(this.F, x, y, z))
  }

  /** Tells the ground of what shades or lights it. */
  mark(kind: MarkKind, [x0, x1]: Span, [z0, z1]: Span, height: number): void {
    mark(this.to, kind, this.at(0, (z0 + z1) / 2).F, x0, x1, (z1 - z0) / 2, height)
  }

  private write([a, b, c, d]: readonly Vec3[], out: Vec3, color: Rgb, finish: Finish, uv?: readonly number[]): void {
    const { tile, m = 1, glow, fine } = finish
    const plain = fine ? this.to.Dt : this.to.B
    if (tile && this.skinned) {
      const laid = uv ?? patch(0, distance(a, b) / m, 0, distance(b, c) / m)
      this.to.Lm.quad(a, b, c, d ?? c, out, color, null, laid, cellOf(tile))
    } else if (d) plain.quad(a, b, c, d, out, color, glow)
    else plain.tri(a, b, c, out, color, glow)
  }

  /** Three or four corners. Without `uv` the tile lies along the first two edges. */
  face(corners: readonly Vec3[], out: Vec3, color: Rgb, finish: Finish = {}, uv?: readonly number[]): void {
    this.write(
      corners.map(corner => fp(this.F, ...corner)),
      direction(this.F, ...out),
      color,
      finish,
      uv,
    )
  }

  /** A face that is seen from both sides. */
  sheet(corners: readonly Vec3[], [x, y, z]: Vec3, color: Rgb, finish?: Finish, uv?: readonly number[]): void {
    for (const s of SIDES) this.face(corners, [x * s, y * s, z * s], color, finish, uv)
  }

  box(x: Span, y: Span, z: Span, color: Rgb, finish: Finish = {}): void {
    const quad: Buf['quad'] = (a, b, c, d, out) => this.write([a, b, c, d], out!, color, finish)
    box({ quad }, this.F, ...x, ...y, ...z, color, null, finish.faces)
  }

  /** An upright frustum on `foot`, with its radius below and above. */
  cyl([x, y, z]: Vec3, [r0, r1]: Span, h: number, n: number, color: Rgb, finish: Finish = {}): void {
    const point = (i: number, r: number, up: number): Vec3 => [
      x + Math.cos((i / n) * TAU) * r,
      y + up,
      z + Math.sin((i / n) * TAU) * r,
    ]
    const step = repeats(r0, r1, finish.m) / n
    for (let i = 0; i < n; i++) {
      const [ox, oz] = polar(1, ((i + 0.5) / n) * TAU)
      const top = [point(i + 1, r1, h), point(i, r1, h)]
      const uv = patch(i * step, (i + 1) * step, 0, h / (finish.m ?? 1))
      this.face([point(i, r0, 0), point(i + 1, r0, 0), ...top], [ox, 0, oz], color, finish, uv)
      if (finish.cap) this.face([[x, y + h, z], ...top], UP, color, { glow: finish.glow })
    }
  }

  /** A level convex polygon. */
  fan(plan: Plan, y: number, color: Rgb, finish: Finish = {}, out = UP): void {
    const mean = (axis: number) => plan.reduce((sum, point) => sum + point[axis], 0) / plan.length
    const middle = [mean(0), mean(1)]
    plan.forEach((point, i) => {
      const next = plan[(i + 1) % plan.length]
      const uv = [...middle, ...point, ...next, ...next].map(metres => metres / (finish.m ?? 1))
      this.face(
        [middle, point, next].map(([x, z]): Vec3 => [x, y, z]),
        out,
        color,
        finish,
        uv,
      )
    })
  }

  under(y: number, r: number, n: number, color: Rgb): void {
    this.fan(polygon(r, n), y, color, {}, DOWN)
  }

  /** A roof whose ridge runs along z. */
  gable([x0, x1]: Span, y: number, h: number, [z0, z1]: Span, color: Rgb): void {
    const ridge = (z: number): Vec3 => [(x0 + x1) / 2, y + h, z]
    for (const s of SIDES) {
      const [x, z] = s < 0 ? [x0, z0] : [x1, z1]
      this.face([[x, y, z0], [x, y, z1], ridge(z1), ridge(z0)], [s, 1, 0], color, ROOF)
      this.face([[x0, y, z], [x1, y, z], ridge(z)], [0, 0, s], color)
    }
  }

  /** A pyramid over the square of half-width r around the origin. */
  hip(r: number, y: number, h: number, color: Rgb, finish: Finish = {}): void {
    const [w, s] = [2 * r, Math.hypot(r, h)].map(metres => metres / (finish.m ?? 1))
    for (let i = 0; i < 4; i++) {
      this.at(0, 0, (i * TAU) / 4).face(
        [
          [-r, y, r],
          [r, y, r],
          [0, y + h, 0],
        ],
        [0, 1, 1],
        color,
        finish,
        [0, 0, w, 0, w / 2, s, w / 2, s],
      )
    }
    this.face(
      [
        [-r, y, -r],
        [r, y, -r],
        [r, y, r],
        [-r, y, r],
      ],
      DOWN,
      color,
    )
  }
}
