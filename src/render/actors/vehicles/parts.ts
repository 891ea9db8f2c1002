// What vehicles are put together from. Places along a vehicle are z, or `s`: metres ahead of its rear face.
import { type Buf, ID, lin, mulc, type Rgb, UP, type Vec3, WHITE } from '../../geometry'
import { colors } from '../../look/colors'
import { box, XN, XP, ZN, ZP } from '../../shapes'
import { type Draft, GLASS, GLASS_SKY, RIM_DARK } from './draft'

const { dark, black, steel } = colors
const RUBBER_SIDE = lin('#25272b')
const SEAM = lin('#aeb6bc')

const SIDES = [-1, 1] as const

/** A flat panel on a side, which it faces. */
export function sidePanel(
  B: Buf,
  x: number,
  z0: number,
  z1: number,
  y0: number,
  y1: number,
  color: Rgb,
  emissive?: Rgb,
): void {
  B.quad([x, y0, z0], [x, y0, z1], [x, y1, z1], [x, y1, z0], [x, 0, 0], color, emissive)
}

/** A flat panel on the rear or the front, which it faces. */
export function endPanel(
  B: Buf,
  z: number,
  x0: number,
  x1: number,
  y0: number,
  y1: number,
  color: Rgb,
  emissive?: Rgb,
): void {
  B.quad([x0, y0, z], [x1, y0, z], [x1, y1, z], [x0, y1, z], [0, 0, z], color, emissive)
}

/** The painted body: a side profile of points (s, y) across the whole width, `taper` narrower for each metre up. */
export function prism({ body, hw, rear }: Draft, profile: readonly [number, number][], taper = 0): void {
  const at = (side: number, [s, y]: readonly [number, number]): Vec3 => [side * (hw - taper * y), y, rear - s]
  const middle = [0, 1].map(k => profile.reduce((sum, point) => sum + point[k], 0) / profile.length)
  for (const side of SIDES) {
    const [first, ...others] = profile.map(point => at(side, point))
    for (let i = 1; i < others.length; i++) body.tri(first, others[i - 1], others[i], [side, 0, 0], WHITE)
  }
  profile.forEach((a, i) => {
    const b = profile[(i + 1) % profile.length]
    const out: Vec3 = [0, (a[1] + b[1]) / 2 - middle[1], middle[0] - (a[0] + b[0]) / 2]
    body.quad(at(-1, a), at(1, a), at(1, b), at(-1, b), out, WHITE)
  })
}

/** From `r` at the rear to `f` at the front, at height `y`. */
interface Level {
  r: number
  f: number
  y: number
}

/** m of paint beside the windscreen and the rear window */
const FRAME = 0.07

/** Windows and roof between the belt line and the roof, which is `width` of the vehicle's. */
export function cabin({ body, fixed, hw, rear, low }: Draft, belt: Level, roof: Level, width: number): void {
  const hb = 0.94 * hw
  const ht = width * hw
  const rise = roof.y - belt.y
  body.quad(
    [-ht, roof.y, rear - roof.r],
    [ht, roof.y, rear - roof.r],
    [ht, roof.y, rear - roof.f],
    [-ht, roof.y, rear - roof.f],
    UP,
    WHITE,
  )
  for (const [bottom, top, out] of [
    [belt.f, roof.f, -1],
    [belt.r, roof.r, 1],
  ]) {
    const [a, b] = [rear - bottom, rear - top]
    fixed.quad([-hb, belt.y, a], [hb, belt.y, a], [ht, roof.y, b], [-ht, roof.y, b], [0, 0.6, out], GLASS)
    if (low) continue
    // The pillars and the roof's edge, seen from the end: `t` runs up the pane, `inset` is m from its side.
    const at = (side: number, t: number, inset: number): Vec3 => [
      side * (hb + t * (ht - hb) - inset),
      belt.y + t * rise + 0.004,
      a + t * (b - a) + out * 0.004,
    ]
    const frame = (...corners: [Vec3, Vec3, Vec3, Vec3]) => body.quad(...corners, [0, 0.6, out], WHITE)
    for (const side of SIDES) frame(at(side, 0, 0), at(side, 0, FRAME), at(side, 0.9, FRAME), at(side, 0.9, 0))
    frame(at(-1, 0.9, 0), at(1, 0.9, 0), at(1, 1, 0), at(-1, 1, 0))
  }
  for (const side of SIDES) {
    /** A face that leans with the window: [s, s, y] below and above, `lift` metres before the pane. */
    const pane = (B: Buf, [b0, b1, y0]: Vec3, [t0, t1, y1]: Vec3, lift: number, color: Rgb) => {
      const x0 = side * (hb + ((y0 - belt.y) / rise) * (ht - hb) + lift)
      const x1 = side * (hb + ((y1 - belt.y) / rise) * (ht - hb) + lift)
      const corners: Vec3[] = [
        [x0, y0, rear - b0],
        [x0, y0, rear - b1],
        [x1, y1, rear - t1],
        [x1, y1, rear - t0],
      ]
      B.quad(corners[0], corners[1], corners[2], corners[3], [side, 0, 0], color)
    }
    const sill: Vec3 = [belt.r, belt.f, belt.y]
    const eaves: Vec3 = [roof.r, roof.f, roof.y]
    if (low) pane(fixed, sill, eaves, 0, GLASS)
    else {
      const split = sill.map((v, k) => v + 0.76 * (eaves[k] - v)) as [number, number, number]
      pane(fixed, sill, split, 0, GLASS)
      pane(fixed, split, eaves, 0, GLASS_SKY)
      pane(body, [belt.f - 0.1, belt.f, belt.y], [roof.f - 0.085, roof.f, roof.y], 0.008, WHITE)
      pane(body, [belt.r, belt.r + 0.13, belt.y], [roof.r, roof.r + 0.1, roof.y], 0.008, WHITE)
      pane(fixed, [belt.r, belt.f, belt.y + 0.006], [belt.r + 0.018, belt.f - 0.018, belt.y + 0.032], 0.012, dark)
    }
    const post = (roof.r + roof.f) / 2
    pane(fixed, [post - 0.045, post + 0.045, belt.y], [post - 0.045, post + 0.045, roof.y], 0.014, dark)
  }
}

/** It stands on the ground below `x`, open on its inner side. */
export function wheel({ fixed, rear, low }: Draft, s: number, x: number, r: number, w: number): void {
  const z = rear - s
  const side = Math.sign(x)
  const outer = x + (side * w) / 2
  const inner = x - (side * w) / 2
  const point = (X: number, a: number, radius: number): Vec3 => [X, r + Math.sin(a) * radius, z + Math.cos(a) * radius]
  const out: Vec3 = [side, 0, 0]
  const sectors = low ? 6 : 12
  const start = low ? -Math.PI / 2 : 0
  fixed.hub = [r, z]
  for (let i = 0; i < sectors; i++) {
    const a = start + (i / sectors) * 2 * Math.PI
    const b = start + ((i + 1) / sectors) * 2 * Math.PI
    const m = (a + b) / 2
    /** A ring's part, from one radius on one plane to another. */
    const ring = (x0: number, r0: number, x1: number, r1: number, facing: Vec3, color: Rgb) =>
      fixed.quad(point(x0, a, r0), point(x0, b, r0), point(x1, b, r1), point(x1, a, r1), facing, color)
    const fan = (X: number, radius: number, color: Rgb) =>
      fixed.tri([X, r, z], point(X, a, radius), point(X, b, radius), out, color)
    const away: Vec3 = [0, Math.sin(m), Math.cos(m)]
    if (low) {
      ring(inner, r, outer, r, away, black)
      fan(outer, r, black)
    } else {
      const edge = outer - side * 0.035
      ring(inner, r, edge, r, away, black)
      ring(edge, r, outer, 0.91 * r, [side, away[1], away[2]], RUBBER_SIDE)
      ring(outer, 0.91 * r, outer + side * 0.003, 0.6 * r, out, black)
    }
    fan(outer + side * 0.005, 0.6 * r, i % 2 ? colors.rim : RIM_DARK)
  }
  fixed.hub = null
}

/** The dark edges of the body above its wheels; the body begins at height `bottom`. */
export function arches({ fixed, hw, rear, axles, radius: r }: Draft, bottom: number, taper = 0): void {
  const start = Math.asin((bottom - r) / (r + 0.05))
  const step = (Math.PI - 2 * start) / 8
  for (const side of SIDES) {
    for (const s of axles) {
      const point = (a: number, radius: number): Vec3 => {
        const y = Math.max(bottom, r + Math.sin(a) * radius)
        return [side * (hw - taper * y + 0.004), y, rear - s + Math.cos(a) * radius]
      }
      for (let i = 0; i < 8; i++) {
        const a = start + i * step
        const b = a + step
        fixed.quad(point(a, 0.9 * r), point(b, 0.9 * r), point(b, r + 0.05), point(a, r + 0.05), [side, 0, 0], dark)
      }
    }
  }
}

/** What shows of a car below its body. */
export function underbody({ fixed, hw, rear, front }: Draft, top: number): void {
  box(fixed, ID, 0.24 - hw, hw - 0.24, 0.2, top, front + 0.3, rear - 0.3, dark, null, XP | XN | ZP | ZN)
}

/** Mouldings, door gap and handles of a passenger car. */
export function passengerTrim({ body, fixed, L, hw, rear }: Draft, belt: number): void {
  for (const side of SIDES) {
    const strip = (B: Buf, s0: number, s1: number, y0: number, y1: number, lift: number, color: Rgb) => {
      const x = (y: number) => side * (hw - 0.045 * y + lift)
      const [z0, z1] = [rear - s0, rear - s1]
      B.quad([x(y0), y0, z0], [x(y0), y0, z1], [x(y1), y1, z1], [x(y1), y1, z0], [side, 0, 0], color)
    }
    strip(body, 0.32, L - 0.42, belt, belt + 0.035, 0.004, mulc(WHITE, 0.91))
    strip(body, 0.35, L - 0.35, 0.32, 0.4, 0.004, mulc(WHITE, 0.74))
    strip(fixed, L * 0.53, L * 0.53 + 0.009, 0.43, belt, 0.005, dark)
    for (const s of [0.3 * L, 0.63 * L]) strip(fixed, s, s + 0.14, belt - 0.08, belt - 0.054, 0.009, steel)
  }
}

/** Seams, lock rods and hinges of a cargo box that begins at z = `front`. */
export function cargoTrim({ fixed, W, hw, rear }: Draft, front: number, bottom: number, top: number): void {
  for (const side of SIDES) {
    const x = side * (hw + 0.007)
    sidePanel(fixed, x, front, rear, top - 0.08, top - 0.035, SEAM)
    for (let i = 1; i <= 6; i++) {
      const z = front + ((rear - front) * i) / 7
      sidePanel(fixed, x, z, z + 0.016, bottom + 0.17, top - 0.12, SEAM)
    }
    const door = rear + 0.009
    endPanel(fixed, door, side * W * 0.25 - 0.012, side * W * 0.25 + 0.012, bottom + 0.2, top - 0.17, steel)
    for (const y of [bottom + 0.45, top - 0.4]) {
      endPanel(fixed, door, side * (hw - 0.13), side * (hw - 0.025), y, y + 0.07, steel)
    }
  }
}

/** Lamps, plate, bumpers and grille. `tail` and `head` are the lower edges of the lamps. */
export function carEnds({ fixed, hw, rear, low }: Draft, tail: number, head: number, plate: number, bumper: number) {
  const back = rear + 0.005
  for (const side of SIDES) {
    const panel = (z: number, edge: number, inner: number, y0: number, y1: number, color: Rgb, emissive?: Rgb) =>
      endPanel(fixed, z, side * (hw - edge), side * (hw - inner), y0, y1, color, emissive)
    if (!low) {
      panel(back, 0.47, 0.02, tail - 0.022, tail + 0.162, dark)
      panel(-back, 0.44, 0.06, head - 0.022, head + 0.152, dark)
    }
    panel(back + 0.002, 0.45, 0.04, tail, tail + 0.14, colors.tail, [0.5, 0.02, 0.02])
    panel(-back - 0.002, 0.42, 0.08, head, head + 0.13, colors.head, [1, 0.95, 0.8])
  }
  endPanel(fixed, back + 0.003, -0.22, 0.22, plate, plate + 0.14, colors.plate)
  for (const z of [back + 0.002, -back - 0.002]) endPanel(fixed, z, -hw, hw, bumper, bumper + 0.12, dark)
  endPanel(fixed, -back - 0.003, -hw / 2, hw / 2, head - 0.02, head + 0.1, dark)
}
