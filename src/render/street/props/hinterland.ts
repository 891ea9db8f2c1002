// What stands behind the street front and beside highways: pavilions, cranes, pylons, noise barriers and village houses.

import type { BoxObject, RoadsideKinds } from '../../../world/roadside-objects'
import { DOWN, fp, fx, fz, lin, mulc, type Point, type Rgb, UP, type Vec3 } from '../../geometry'
import { mark } from '../../light/marks'
import { colors } from '../../look/colors'
import { box, CLOSED, cyl, TOP, WALLS, XN, XP, ZP } from '../../shapes'
import { across, bframe, front, type Plot, part, ROAD } from '../buildings/building-frame'
import type { Chunk } from '../chunk'
import { GH } from '../ground'
import { BEACON, HOUSEC } from '../palettes'
import { drawWire } from './wires'

/** Red columns under a pyramid of dark tiles. */
export function drawPavilion(chunk: Chunk, { z, u }: Pick<RoadsideKinds['pav'], 'z' | 'u'>): void {
  const { B } = chunk
  const F = chunk.frameAt(z, u)
  box(B, F, -2.4, 2.4, 0.1, 0.45, -2.4, 2.4, colors.plaza)
  for (const x of [-1.9, 1.9]) {
    for (const y of [-1.9, 1.9]) box(B, F, x - 0.12, x + 0.12, 0.45, 3.4, y - 0.12, y + 0.12, colors.pav)
  }
  const apex = fp(F, 0, 5.2, 0)
  // In order around the square, so that each corner and the next one span one side of the roof,
  // and all four can serve as the quad of its underside.
  const corners = [
    [-1, -1],
    [1, -1],
    [1, 1],
    [-1, 1],
  ].map(([x, z]) => fp(F, x * 2.9, 3.35, z * 2.9))
  corners.forEach((a, i) => {
    const b = corners[(i + 1) % 4]
    // From the apex to the middle of the eaves, with a fixed upward part. It is taken from the
    // placed points, so it holds for any heading of the road.
    const out: Vec3 = [(a[0] + b[0]) / 2 - apex[0], 0.8, (a[2] + b[2]) / 2 - apex[2]]
    B.tri(apex, a, b, out, colors.tile)
  })
  const [a, b, c, d] = corners
  B.quad(a, b, c, d, DOWN, colors.wood)
}

/** m: one triangle of a jib's truss */
const BRACE = 2.6

/**
 * The jib reaches over the street, where mostly it alone looks out from behind the houses: the dark gaps of its truss and
 * the ropes that hold it tell that it belongs to a crane.
 */
export function drawCrane(chunk: Chunk, { z, u, side, h, jib }: RoadsideKinds['crane']): void {
  const { B } = chunk
  const F = chunk.frameAt(z, u)
  const { crane, concrete, white, dark, red } = colors
  // Lengths count from the mast along the jib: positive ones reach over the street, negative ones
  // away from it. With side 1, a length of 10 becomes -10 in the frame, which is towards the road.
  const beam = (xa: number, xb: number, y0: number, y1: number, half: number, color: Rgb, glow?: Rgb) =>
    part(B, { F, s: side }, -side * xa, -side * xb, y0, y1, -half, half, color, glow, CLOSED)
  beam(-0.8, 0.8, 0, h, 0.8, crane)
  for (let y = 3; y < h; y += 3) box(B, F, -0.82, 0.82, y, y + 0.25, -0.82, 0.82, mulc(crane, 0.72), null, WALLS)
  beam(0, jib, h, h + 1.3, 0.5, crane)
  beam(0, -12, h, h + 0.9, 0.5, crane)
  beam(-13.6, -10.4, h - 1.6, h + 0.9, 1, concrete)
  beam(-1, 1, h - 2.2, h, 1, white)
  beam(-0.3, 0.3, h + 1.3, h + 7, 0.3, crane)
  const hook = 0.55 * jib
  beam(hook - 0.03, hook + 0.03, h - 12, h, 0.03, dark)
  beam(hook - 0.4, hook + 0.4, h - 12.6, h - 12, 0.3, dark)
  beam(jib - 0.2, jib + 0.2, h + 1.3, h + 1.6, 0.2, red, BEACON)
  for (const facing of [1, -1]) {
    const at = (x: number, y: number, z = 0) => fp(F, -side * x, h + y, facing * z)
    const out = fz(F, facing)
    const gap = mulc(crane, 0.3)
    // The dark triangles lie 0.02 m before the faces of the jib. With jib 12 they start from x
    // 1.4, 4, 6.6 and 9.2; a fifth would pass the tip.
    for (let x = 1.4; x + BRACE < jib; x += BRACE)
      B.tri(at(x + 0.2, 0.2, 0.52), at(x + BRACE - 0.2, 0.2, 0.52), at(x + BRACE / 2, 1.1, 0.52), out, gap)
    // The ropes run in the middle plane, z 0, so each is drawn twice, once for either facing.
    for (const [x, y] of [
      [0.5 * jib, 1.3],
      [0.92 * jib, 1.3],
      [-11, 0.9],
    ])
      B.quad(at(0, 6.7), at(x, y), at(x, y + 0.25), at(0, 7), out, dark)
  }
}

/** lateral offset and height at which a pylon's wires hang */
const HANGERS = [
  [-7, 22.2],
  [7, 22.2],
  [-5, 27],
  [5, 27],
] as const

export function drawPylon(chunk: Chunk, { z, u, z2 }: RoadsideKinds['pyl']): void {
  const { B } = chunk
  const F = chunk.frameAt(z, u)
  const color = colors.pylon
  cyl(B, F, 0, GH, 0, 2.4, 0.45, 30, 4, color)
  box(B, F, -7, 7, 23, 23.4, -0.3, 0.3, color, null, CLOSED)
  box(B, F, -5, 5, 27.8, 28.2, -0.3, 0.3, color, null, CLOSED)
  box(B, F, -0.3, 0.3, 30, 33, -0.3, 0.3, color)
  // A pylon draws the wires that lead to z2. Without a z2 its tower and arms still stand, but no
  // wire leaves it.
  if (z2 == null) return
  // The undersides of the arms lie at 23 and 27.8 m, so every wire starts 0.8 m below its arm. All
  // of them face the road by the pylon's own u, not by the u of the wire.
  for (const [offset, h] of HANGERS) {
    const wire = { z, z2, u: u + offset, h, sag: 5, pieces: 5, thick: 0.14, color: colors.pole2 }
    drawWire(chunk, wire, fx(F, -Math.sign(u)))
  }
}

/** m */
const PANEL = 5

/** A wall of panels that follows the highway. */
export function noise(chunk: Chunk, { side, z0, z1, u0, d, h }: BoxObject): void {
  const { B } = chunk
  const [near, far] = [side * u0, side * (u0 + d)]
  const { concrete, nbPanel, steel } = colors
  // The last panel is cut short: from z0 0 to z1 12 they run 0 to 5, 5 to 10 and 10 to 12.
  // Neighbours take their shared edge from the same chunk.P points, so no gap opens in a bend.
  for (let a = z0; a < z1; a += PANEL) {
    const b = Math.min(z1, a + PANEL)
    const F = chunk.frameAt(a, near)
    const face = (u: number, y0: number, y1: number, out: Vec3, color: Rgb) =>
      B.quad(chunk.P(a, u, y0), chunk.P(b, u, y0), chunk.P(b, u, y1), chunk.P(a, u, y1), out, color)
    face(near, GH, 0.7, fx(F, -side), concrete)
    face(near, 0.7, h, fx(F, -side), nbPanel)
    face(far, GH, h, fx(F, side), nbPanel)
    B.quad(chunk.P(a, near, h), chunk.P(b, near, h), chunk.P(b, far, h), chunk.P(a, far, h), UP, steel)
    const post = -side * 0.06
    box(chunk.Dt, F, post - 0.08, post + 0.08, 0.7, h + 0.15, -0.08, 0.08, steel, null, TOP | XP | XN | ZP)
  }
  for (const [z, dir] of [
    [z0, 1],
    [z1, -1],
  ]) {
    const out = fz(chunk.frameAt(z, near), dir)
    const end = (y0: number, y1: number, color: Rgb) =>
      B.quad(chunk.P(z, near, y0), chunk.P(z, far, y0), chunk.P(z, far, y1), chunk.P(z, near, y1), out, color)
    end(GH, 0.7, concrete)
    end(0.7, h, nbPanel)
  }
}

/** m, height of a village house's floor, and distance of its windows */
const FLOOR = 2.8
const WINDOW_STEP = 2.6
/** Painted against the splashes of the road, by `col`. */
const PLINTH = ['#8f6f5e', '#74858a', '#7f8a72', '#8a7f72'].map(lin)

/**
 * A floor counts once more than 2.2 m of wall stand above its level, which leaves room for window
 * frames that end at 2.19 m. With h 5.6 this is ceil(3.4 / 2.8), so 2 floors; with h 4.8 it is 1.
 */
const floorsOf = ({ h }: BoxObject): number => Math.ceil((h - 2.2) / FLOOR)

export function house(chunk: Chunk, b: BoxObject): void {
  const { B } = chunk
  const plot = bframe(chunk, b)
  const { L2 } = plot
  const [x0, x1] = across(plot)
  const wall = HOUSEC[b.col % 4]
  part(B, plot, x0, x1, -0.4, b.h, -L2, L2, wall, null, WALLS)
  // The plinth stands 0.012 m out from the walls, so that the two do not fight for the same plane.
  const proud = L2 + 0.012
  part(B, plot, x0 - 0.012, x1 + 0.012, -0.4, 0.78, -proud, proud, PLINTH[b.col % 4], null, ROAD | ZP)
  for (let floor = 0; floor < floorsOf(b); floor++) {
    for (let z = -L2 + 1.1; z < L2 - 1.2; z += WINDOW_STEP) houseWindow(chunk, plot, floor, z, wall)
  }
  gable(chunk, b, plot, wall)
  houseRoof(chunk, b, plot, wall)
  mark(chunk, 'block', plot.F, x0, x1, L2, b.h)
}

function houseWindow({ B }: Chunk, plot: Plot, floor: number, z: number, wall: Rgb): void {
  const y = FLOOR * floor
  // Depth orders the layers: the frame is 0.01 m proud and the pane 0.02 m, so the pane covers all
  // of the frame but a rim of 0.07 m.
  if (floor < 2) front(B, plot, 0, 0.01, y + 0.93, y + 2.17, z - 0.07, z + 1.37, mulc(wall, 0.56))
  if (!floor) front(B, plot, 0, 0.08, 0.92, 1, z - 0.1, z + 1.4, mulc(wall, 0.83), ROAD | TOP)
  // Which windows are lit follows from their place alone, so it stays the same on each drawing. At
  // z -1.3, Math.trunc(-3.9) is -3 and floor 0 is lit; at z -3.9 the value is -11, and floors 0
  // and 1 stay dark.
  const isLit = (floor + Math.trunc(3 * z)) % 3 === 0
  front(B, plot, 0, 0.02, y + 1, y + 2.1, z, z + 1.3, colors.glass, ROAD, isLit ? colors.glassN : undefined)
}

/** The end that a driver comes towards: the door between its red couplets, and windows. */
function gable({ B }: Chunk, b: BoxObject, { F, L2, xi, xo }: Plot, wall: Rgb): void {
  const pane = (x: number, half: number, y0: number, y1: number, out: number, color: Rgb, glow?: Rgb) =>
    box(B, F, x - half, x + half, y0, y1, L2, L2 + out, color, glow, ZP)
  for (let floor = 0; floor < floorsOf(b); floor++) {
    const y = FLOOR * floor
    for (const share of [0.27, 0.73]) {
      const x = xi + (xo - xi) * share
      // On the ground floor the share nearer the road is the door: wood lies 0.01 m before a wider
      // red piece, of which 0.2 m stay visible at each side and above.
      if (!floor && share < 0.5) {
        pane(x, 0.78, 0, 2.4, 0.03, colors.pav)
        pane(x, 0.58, 0, 2.2, 0.04, colors.wood)
        continue
      }
      if (floor < 2) pane(x, 0.76, y + 0.91, y + 2.19, 0.01, mulc(wall, 0.56))
      // This does not depend on `share`, so both windows of an upper floor are lit or dark
      // together.
      const isLit = (floor + b.col + Math.trunc(b.z0)) % 2 === 0
      pane(x, 0.66, y + 1, y + 2.1, 0.02, colors.glass, isLit ? colors.glassN : undefined)
    }
  }
}

function houseRoof({ B }: Chunk, { h, col }: BoxObject, plot: Plot, wall: Rgb): void {
  const { F, L2 } = plot
  const [x0, x1] = across(plot)
  const middle = (x0 + x1) / 2
  const end = L2 + 0.35
  const eaves = mulc(colors.wood, 0.65)
  part(B, plot, x0 - 0.35, x1 + 0.35, h - 0.27, h - 0.2, -end, end, eaves, null, ROAD | ZP)
  const at = (x: number, y: number, z: number): Point => fp(F, x, y, z)
  for (const [edge, dir] of [
    [x0 - 0.35, -1],
    [x1 + 0.35, 1],
  ]) {
    const corners = [at(edge, h - 0.2, -end), at(edge, h - 0.2, end), at(middle, h + 2.2, end)] as const
    const out: Vec3 = [F.rx * dir, 1.2, F.rz * dir]
    B.quad(...corners, at(middle, h + 2.2, -end), out, col % 2 ? colors.roofRed : colors.tile)
  }
  // The walls end flat at h; these triangles fill the ends up to 0.1 m below the ridge.
  for (const dir of [-1, 1]) {
    B.tri(at(x0, h, dir * L2), at(x1, h, dir * L2), at(middle, h + 2.1, dir * L2), fz(F, dir), wall)
  }
}
