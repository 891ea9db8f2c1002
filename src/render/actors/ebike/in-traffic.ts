// An e-bike of the traffic with its rider. From 4 m on it looks like the player's own, from a tenth of the triangles. It is
// modelled like that one, facing +z, and turned as it is drawn: like every vehicle it then faces -z.
import type { BufferGeometry } from 'three'
import { once } from '../../../core/memo'
import { Buf, Fr, fp, lin, mixc, type Rgb, type Vec3, WHITE } from '../../geometry'
import { box, CLOSED, WALLS, XN, XP, ZN, ZP } from '../../shapes'
import { ring } from '../people/head'
import { fan, personLimb } from '../people/limbs'
import { INK, SHOE, SKIN } from '../people/look'
import { drawPersonSurface, type Face, type PersonSurface, personSurface } from '../people/surface'
import { ALLOY, AMBER, BRAKE, LAMP, TRIM, TYRE, WHEEL_RADIUS } from './finishes'

export interface EbikeGeometry {
  /** what has colours of its own */
  fixed: BufferGeometry
  /** white, to take the fleet's colour: paint, the box's lid, helmet and jacket */
  body: BufferGeometry
  /** for `riderLabelTexture(true)` */
  label: BufferGeometry
}

const [trim, tyre, alloy, amber, lamp, brake] = [TRIM, TYRE, ALLOY, AMBER, LAMP, BRAKE.off].map(lin)
const [cloth, rack, trousers, glove] = ['#272c34', '#73807b', '#252a32', '#5b6670'].map(lin)
const [silver, blue] = ['#c4d1d4', '#3185a0'].map(lin)
/** takes the fleet's colour */
const PAINT = WHITE

const F = Fr([0, 0, 0], -1, 0)
const SIDES = [-1, 1]
/** z of the front axle */
const AXLE = 0.56

/** A ring: height and z of its middle, half its width and depth, rad by which its front is raised, and x. */
type Row = readonly [y: number, z: number, rx: number, rz: number, tilt?: number, x?: number]

/** Column 0 looks ahead, the next ones to his left. The smaller `roundness`, the more it is a box. */
const loft = (n: number, roundness: number, rows: readonly Row[], isClosed = false): PersonSurface =>
  personSurface(
    rows.map(([y, z, rx, rz, tilt = 0, x = 0]) =>
      ring(n, (a): Vec3 => {
        const [s, c] = [Math.sin(a - Math.PI / n), Math.cos(a - Math.PI / n)].map(
          value => Math.sign(value) * Math.abs(value) ** roundness,
        )
        return [x + s * rx, y + c * rz * Math.sin(tilt), z + c * rz * Math.cos(tilt)]
      }),
    ),
    true,
    isClosed,
  )

class Model {
  readonly fixed = new Buf('b')
  readonly body = new Buf('b')
  readonly label = new Buf('t')

  /** @param colorOf for the first point of a face, where they differ */
  surface(surface: PersonSurface, colorOf: Rgb | ((point: number) => Rgb)): void {
    const own = ([point]: Face) => (typeof colorOf === 'function' ? colorOf(point) : colorOf)
    for (const B of [this.body, this.fixed]) {
      const faces = surface.faces.filter(face => (own(face) === PAINT) === (B === this.body))
      drawPersonSurface(B, F, { ...surface, faces }, PAINT, own)
    }
  }

  box([x, y, z]: Vec3, [w, h, d]: Vec3, color: Rgb, faces?: number, glow?: Rgb): void {
    const B = color === PAINT ? this.body : this.fixed
    box(B, F, x - w / 2, x + w / 2, y - h / 2, y + h / 2, z - d / 2, z + d / 2, color, glow, faces)
  }

  rod(a: Vec3, b: Vec3, r: number, color: Rgb): void {
    personLimb(this.fixed, F, a, b, r, r, color)
  }

  /** A part of the label's picture, between its heights `v0` and `v1`; the corners from the lower left around it. */
  print(corners: readonly Vec3[], out: Vec3, v0: number, v1: number, u0 = 0, u1 = 1): void {
    const [a, b, c, d] = corners.map(([x, y, z]) => fp(F, x, y, z))
    this.label.quad(a, b, c, d, fp(F, ...out), WHITE, null, [u0, v0, u1, v0, u1, v1, u0, v1])
  }
}

function wheel(m: Model, z: number): void {
  const around = (n: number, x: number, r: number) =>
    ring(n, (a): Vec3 => [x, WHEEL_RADIUS + Math.cos(a) * r, z + Math.sin(a) * r])
  const profile = [-0.064, -0.046, 0.046, 0.064].map((x, i) => around(16, x, i % 3 ? 0.258 : 0.182))
  m.surface(personSurface(profile, true, false), tyre)
  for (const s of SIDES) {
    const disc = (n: number, x: number, r: number, color: Rgb) =>
      fan(
        m.fixed,
        around(n, s * x, r).map(point => fp(F, ...point)),
        fp(F, s, 0, 0),
        color,
      )
    disc(16, 0.064, 0.183, alloy)
    // On one side the front wheel has its brake's disc.
    disc(10, 0.075, z > 0 && s < 0 ? 0.06 : 0.118, trim)
  }
}

/** From `start` to `end`, rad from straight up towards the front. */
function mudguard(m: Model, z: number, start: number, end: number, color: Rgb): void {
  const grid = [-0.094, -0.07, 0.07, 0.094, -0.094].map((x, i) =>
    Array.from({ length: 8 }, (_, k): Vec3 => {
      const a = start + ((end - start) * k) / 7
      const r = i === 1 || i === 2 ? 0.306 : 0.282
      return [x, WHEEL_RADIUS + Math.cos(a) * r, z + Math.sin(a) * r]
    }),
  )
  m.surface(personSurface(grid, false, false), color)
}

function bike(m: Model): void {
  for (const s of SIDES) wheel(m, s * AXLE)
  mudguard(m, -AXLE, -1.95, 1.3, trim)
  mudguard(m, AXLE, -1.3, 1.4, PAINT)
  // biome-ignore format: a body a line, from below
  for (const [rows, color] of [
    [[[0.48, -0.22, 0.14, 0.23], [0.56, -0.21, 0.19, 0.235], [0.72, -0.18, 0.18, 0.215], [0.86, -0.12, 0.155, 0.21]], PAINT],
    [[[0.85, -0.105, 0.165, 0.265], [0.93, -0.105, 0.18, 0.278], [0.966, -0.105, 0.15, 0.25]], trim],
    [[[0.43, 0.615, 0.125, 0.06], [0.57, 0.615, 0.16, 0.07], [0.82, 0.59, 0.2, 0.085], [0.98, 0.505, 0.18, 0.07], [1.09, 0.465, 0.15, 0.06]], PAINT],
    [[[0.46, 0.54, 0.115, 0.012], [0.82, 0.492, 0.17, 0.011], [1.05, 0.407, 0.13, 0.008]], trim],
    [[[1.105, 0.438, 0.04, 0.036], [1.192, 0.424, 0.12, 0.08], [1.232, 0.432, 0.14, 0.092]], trim],
    [[[1.2, 0.424, 0.12, 0.08], [1.262, 0.448, 0.138, 0.08], [1.299, 0.48, 0.09, 0.046]], PAINT],
  ] as [Row[], Rgb][]) m.surface(loft(8, 0.45, rows, true), color)
  // The footboard with its mat, the headlamp, and two tail lamps: from above the box hides the one on the body.
  m.box([0, 0.293, 0.13], [0.41, 0.074, 0.61], PAINT, CLOSED)
  m.box([0, 0.344, 0.145], [0.383, 0.014, 0.56], trim)
  m.box([0, 1.236, 0.543], [0.15, 0.04, 0.01], lamp, undefined, [0.75, 0.67, 0.48])
  for (const [y, z] of [
    [0.785, -0.955],
    [0.7, -0.51],
  ]) {
    m.box([0, y, z], [0.27, 0.075, 0.03], trim, CLOSED)
    m.box([0, y, z - 0.017], [0.235, 0.05, 0.01], brake, ZN, [0.16, 0.01, 0.005])
  }
  m.rod([-0.3, 1.235, 0.39], [0.3, 1.235, 0.39], 0.016, tyre)
  for (const s of SIDES) {
    // Swing arm, frame and shock absorber; fork, indicator and reflector; the mirror
    m.rod([s * 0.095, WHEEL_RADIUS, -AXLE], [s * 0.13, 0.405, -0.16], 0.032, trim)
    m.rod([s * 0.15, 0.52, -0.44], [s * 0.2, 0.795, -0.78], 0.012, alloy)
    m.rod([s * 0.135, 0.32, -0.52], [s * 0.135, 0.56, -0.425], 0.03, trim)
    m.rod([s * 0.1, 0.26, AXLE], [s * 0.1, 0.45, 0.535], 0.03, trim)
    m.rod([s * 0.1, 0.45, 0.535], [s * 0.1, 0.72, 0.495], 0.022, alloy)
    m.box([s * 0.13, 0.395, 0.548], [0.01, 0.083, 0.028], amber, s > 0 ? XP : XN)
    m.box([s * 0.146, 0.996, 0.582], [0.035, 0.047, 0.018], amber)
    m.box([s * 0.189, 0.568, -0.16], [0.01, 0.019, 0.31], amber, s > 0 ? XP : XN)
    m.rod([s * 0.162, 1.255, 0.397], [s * 0.235, 1.44, 0.42], 0.009, trim)
    m.box([s * 0.254, 1.456, 0.41], [0.135, 0.091, 0.033], trim, CLOSED)
    m.box([s * 0.254, 1.456, 0.393], [0.11, 0.067, 0.006], alloy, ZN)
  }
}

function deliveryBox(m: Model): void {
  const z = -0.7
  m.box([0, 0.813, z], [0.54, 0.028, 0.5], rack, CLOSED)
  m.box([0, 1.04, z], [0.54, 0.42, 0.48], cloth, WALLS)
  m.box([0, 1.272, z], [0.557, 0.114, 0.494], PAINT, CLOSED)
  m.box([0, 1.274, z], [0.56, 0.018, 0.497], trim, WALLS)
  m.box([0, 0.941, z], [0.439, 0.025, 0.5], silver, ZN)
  m.box([0, 0.944, z], [0.552, 0.024, 0.35], silver, XP | XN)
  const at = (x: number, y: number): Vec3 => [x, 1.1 + y * 0.0525, z - 0.247]
  m.print([at(0.115, -1), at(-0.115, -1), at(-0.115, 1), at(0.115, 1)], [0, 0, -1], 0, 0.5)
  for (const s of SIDES) {
    const side = (along: number, y: number): Vec3 => [s * 0.276, 1.1 + y * 0.0435, z - s * along * 0.095]
    m.print([side(-1, -1), side(1, -1), side(1, 1), side(-1, 1)], [s, 0, 0], 0, 0.5)
  }
}

function rider(m: Model): void {
  // biome-ignore format: a limb a line, from its end
  const [leg, arm]: [Row[], Row[]] = [
    [[0.41, 0.247, 0.048, 0.051], [0.69, 0.35, 0.062, 0.066, 0.15], [0.8, 0.387, 0.067, 0.075, 0.7], [1.01, 0, 0.078, 0.08, 1.07]],
    [[1.25, 0.41, 0.045, 0.03, 1.7, 0.238], [1.274, 0.3, 0.036, 0.036, 1.9, 0.231], [1.18, 0.05, 0.05, 0.053, 1.1, 0.274], [1.4, 0.008, 0.056, 0.057, 0.2, 0.232], [1.458, 0, 0.055, 0.055, 0, 0.221], [1.522, 0, 0.05, 0.05, 0, 0.165]],
  ]
  for (const s of SIDES) {
    const sided = (rows: Row[], x?: number) =>
      rows.map(([y, z, rx, rz, tilt, own = 0]): Row => [y, z, rx, rz, tilt, s * (x ?? own)])
    // A stripe runs down the outside of his trousers, and along the backs of his sleeves.
    m.surface(loft(8, 1, sided(leg, 0.093)), point => (point % 8 === 4 - 2 * s ? PAINT : trousers))
    m.surface(loft(8, 1, sided(arm), true), point =>
      point < 8 ? glove : point >= 24 || (point % 8 > 2 && point % 8 < 6) ? PAINT : cloth,
    )
    m.box([s * 0.093, 0.385, 0.302], [0.11, 0.065, 0.21], SHOE, CLOSED)
  }
  // biome-ignore format: from below
  const torso = loft(12, 0.8, [[0.98, -0.005, 0.181, 0.125], [1.053, 0, 0.177, 0.124], [1.091, 0.004, 0.172, 0.122], [1.364, 0.012, 0.192, 0.126], [1.376, 0.012, 0.194, 0.126], [1.466, 0.008, 0.207, 0.12], [1.535, 0.002, 0.185, 0.1], [1.568, 0, 0.07, 0.045]])
  m.surface(torso, point => {
    const row = Math.floor(point / 12)
    if (row === 1) return trim
    if (row > 3 || (point % 6 > 1 && point % 6 < 5)) return PAINT
    return row === 3 ? silver : cloth
  })
  m.box([-0.02, 1.06, -0.16], [0.14, 0.11, 0.06], PAINT)
  for (const s of SIDES) {
    m.box([s * 0.083, 1.45, 0.126], [0.075, 0.016, 0.008], trim, ZP)
    m.box([s * 0.083, 1.3, 0.124], [0.11, 0.01, 0.01], silver, ZP)
  }
  // On his back a badge, and above it the firm's name, bent like the jacket
  m.box([-0.022, 1.325, -0.114], [0.117, 0.028, 0.004], blue, ZN)
  const back = [0.152, 0.068, -0.068, -0.152]
  for (const k of [0, 1, 2]) {
    const edge = (x: number, y: number): Vec3 => [x, y, Math.abs(x) > 0.1 ? -0.09 : -0.117]
    const [a, b] = [back[k], back[k + 1]]
    const u = (x: number) => 0.5 - x / 0.304
    m.print([edge(a, 1.406), edge(b, 1.406), edge(b, 1.469), edge(a, 1.469)], [0, 0, -1], 0.5, 1, u(a), u(b))
  }
  head(m)
}

function head(m: Model): void {
  // biome-ignore format: from the neck up
  const skull = loft(8, 0.85, [[1.54, -0.005, 0.046, 0.046], [1.6, 0.004, 0.048, 0.058], [1.64, 0.002, 0.078, 0.088], [1.71, -0.01, 0.09, 0.104], [1.79, -0.012, 0.088, 0.106]])
  m.surface(skull, point => {
    // Below the helmet hair shows, and beside his chin the strap.
    const behindFace = Math.abs((point % 8) - 4)
    return point > 15 && behindFace < (point < 24 ? 3 : 2) ? INK : SKIN
  })
  for (const s of SIDES) m.box([s * 0.036, 1.715, 0.09], [0.026, 0.016, 0.008], mixc(SKIN, INK, 0.6), ZP)
  m.box([0, 1.773, 0.09], [0.13, 0.02, 0.01], INK, ZP)
  m.box([0, 1.81, 0.122], [0.09, 0.01, 0.01], silver, ZP)
  /** height, m by which its front is raised, half width and depth */
  const rows = [
    [1.66, 0.125, 0.116, 0.143],
    [1.8, 0, 0.118, 0.144],
    [1.855, 0, 0.088, 0.105],
    [1.894, 0, 0.024, 0.03],
  ]
  const shell = rows.map(([y, rise, rx, rz]) =>
    ring(12, (a): Vec3 => [Math.sin(a) * rx, y + rise * Math.max(0, Math.cos(a)) ** 0.5, Math.cos(a) * rz - 0.01]),
  )
  m.surface(personSurface(shell, true, true, false), PAINT)
}

/** Made once for the page, and never freed. */
export const ebikeGeom = once((): EbikeGeometry => {
  const m = new Model()
  for (const draw of [bike, deliveryBox, rider]) draw(m)
  return { fixed: m.fixed.geom()!, body: m.body.geom()!, label: m.label.geom()! }
})
