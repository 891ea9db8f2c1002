// Roofs of buildings and what stands on them.

import { lookUp } from '../../../core/plain-data'
import type { Building } from '../../../world/street/building-record'
import { DOWN, type Frame, fp, fx, fz, lin, mixc, mulc, type Rgb, UP, type Vec3 } from '../../geometry'
import { colors } from '../../look/colors'
import { BOT, CLOSED, cyl, ENDS, ico, TOP, WALLS, XN, XP } from '../../shapes'
import type { Chunk } from '../chunk'
import { BCOL, BEACON, ROOFC, wallColor } from '../palettes'
import { across, depthAt, isWalked, type Plot, part } from './building-frame'

/** The tank's sides, the units of an air conditioning, a balustrade, and the slopes of a factory's roof */
const TANK = lin('#c3c6c1')
const COOLER = lin('#d4d6d2')
const BALUSTRADE = lin('#b9c2c4')
const SHED = lin('#8e9497')
const SHRUB = mixc(colors.leaf2, colors.leaf, 0.5)

/** `upper` is the ground plan of the part that reaches the top; shaped roofs cover the whole building. */
export function roof(chunk: Chunk, b: Building, plot: Plot, upper: Plot): void {
  if (b.st === 'old') oldRoof(chunk, b, plot)
  else if (b.form === 'gable') gableRoof(chunk, b, plot)
  else if (b.form === 'factory') sawRoof(chunk, b, plot)
  else {
    flatRoof(chunk, upper, b.h, b.st === 'frame' ? colors.concrete : colors.roof)
    if (b.top) roofTop(chunk, b, upper)
    if (b.st === 'office' && b.crown) crown(chunk, b, upper)
    else if (b.st === 'resi' && b.roof) stairHut(chunk, b, upper)
  }
}

export function flatRoof({ B }: Chunk, plot: Plot, h: number, color: Rgb = colors.roof): void {
  part(B, plot, plot.xi, plot.xo, h, h, -plot.L2, plot.L2, color, null, TOP)
}

/** The ridge runs along the road. */
function gableRoof(chunk: Chunk, b: Building, plot: Plot): void {
  const { B } = chunk
  const { F, L2 } = plot
  const [x0, x1] = across(plot)
  const { h } = b
  const W = wallColor(b.col)
  const color = ROOFC[b.rc ?? 0] ?? ROOFC[0]
  const over = 0.45
  const ridge = h + Math.min(3.2, Math.max(1.6, 0.2 * (x1 - x0)))
  const middle = (x0 + x1) / 2
  const end = L2 + over
  part(B, plot, x0 - over, x1 + over, h - 0.06, h + 0.04, -end, end, mulc(W, 0.7), null, WALLS)
  slope(chunk, F, x0 - over, h, middle, ridge, end, color)
  slope(chunk, F, x1 + over, h, middle, ridge, end, color)
  for (const dir of gableEnds(chunk, b)) {
    const at = (x: number, y: number) => fp(F, x, y, dir * L2)
    B.tri(at(x0, h), at(x1, h), at(middle, ridge - 0.1), fz(F, dir), W)
  }
  part(
    B,
    plot,
    middle - 0.12,
    middle + 0.12,
    ridge - 0.05,
    ridge + 0.12,
    -end,
    end,
    mulc(color, 0.75),
    null,
    TOP | ENDS,
  )
}

/** A plane from the eaves at `xa` up to the ridge at `xb`, as far as `end` both ways. */
function slope({ B }: Chunk, F: Frame, xa: number, ya: number, xb: number, yb: number, end: number, color: Rgb): void {
  const out: Vec3 = [F.rx * Math.sign(xa - xb), 1, F.rz * Math.sign(xa - xb)]
  B.quad(fp(F, xa, ya, -end), fp(F, xa, ya, end), fp(F, xb, yb, end), fp(F, xb, yb, -end), out, color)
}

/** The far end, and the near one where it can be seen. */
const gableEnds = (chunk: Chunk, b: Building): number[] => (b.hid && !isWalked(chunk) ? [-1] : [-1, 1])

/** m: the height of a saw-tooth roof's teeth, the pale rims that draw them against wall and sky, and their panes */
const TOOTH = 2.3
const RIM = 0.26
const PANE = 3

/** Rows of skylights that look at the road. */
function sawRoof(chunk: Chunk, b: Building, plot: Plot): void {
  const { B } = chunk
  const { F, L2, xi, xo, s } = plot
  const { h } = b
  const teeth = Math.max(2, Math.round(Math.abs(xo - xi) / 7))
  const glow = b.seed % 2 ? colors.glassN : null
  for (let k = 0; k < teeth; k++) {
    const a = depthAt(plot, k / teeth)
    const c = depthAt(plot, (k + 1) / teeth)
    const top = h + TOOTH
    const face = [fp(F, a, h, -L2), fp(F, a, h, L2), fp(F, a, top, L2), fp(F, a, top, -L2)] as const
    B.quad(...face, fx(F, -s), colors.glass, glow)
    B.quad(face[3], face[2], fp(F, c, h, L2), fp(F, c, h, -L2), UP, SHED)
    const bar = (z0: number, z1: number, y0: number) => {
      const x = a - s * 0.03
      B.quad(fp(F, x, y0, z0), fp(F, x, y0, z1), fp(F, x, top, z1), fp(F, x, top, z0), fx(F, -s), colors.curb)
    }
    bar(-L2, L2, top - RIM)
    // The other rows are seen from afar alone.
    if (k === 0) for (let z = PANE - L2; z < L2 - 1; z += PANE) bar(z - 0.07, z + 0.07, h)
    for (const dir of gableEnds(chunk, b)) {
      const at = (x: number, y: number, out = 0) => fp(F, x, y, dir * (L2 + out))
      B.tri(at(a, h), at(c, h), at(a, top), fz(F, dir), wallColor(b.col))
      B.quad(at(a, top, 0.03), at(c, h, 0.03), at(c, h - RIM, 0.03), at(a, top - RIM, 0.03), fz(F, dir), colors.curb)
    }
  }
}

/** Steps of the gable walls of old houses: between two shares of the depth, up to a height above the eaves. */
const STEPS = [
  [0, 1, 0.75],
  [0.14, 0.86, 1.5],
  [0.34, 0.66, 2.25],
] as const

/** Dark tiles between two white gable walls that rise in steps. */
function oldRoof(chunk: Chunk, b: Building, plot: Plot): void {
  const { B } = chunk
  const { F, L2, xi, xo, s } = plot
  const { h } = b
  const eaves = h - 0.12
  const ridge = depthAt(plot, 0.5)
  const frontEdge = xi - s * 0.6
  slope(chunk, F, frontEdge, eaves, ridge, h + 1.3, L2, colors.tile)
  slope(chunk, F, xo + s * 0.3, eaves, ridge, h + 1.3, L2, colors.tile)
  const soffit = (x: number, z: number) => fp(F, x, eaves, z)
  B.quad(soffit(frontEdge, -L2), soffit(frontEdge, L2), soffit(xi, L2), soffit(xi, -L2), DOWN, colors.wood)
  for (const end of b.hid ? [-L2] : [-L2, L2]) {
    const [z0, z1] = [end - 0.12, end + 0.22]
    let y = h
    for (const [from, to, up] of STEPS) {
      const [xa, xb] = [depthAt(plot, from), depthAt(plot, to)]
      part(B, plot, xa, xb, y, h + up, z0, z1, wallColor(b.col), null, WALLS | BOT)
      y = h + up
      part(B, plot, xa - s * 0.14, xb + s * 0.14, y, y + 0.16, z0 - 0.14, z1 + 0.14, colors.tile, null, CLOSED)
    }
  }
}

const FURNITURE: Record<string, (chunk: Chunk, b: Building, plot: Plot) => void> = { tank, ac, frame, garden }

/** `upper` is where the flat roof lies. */
function roofTop(chunk: Chunk, b: Building, upper: Plot): void {
  lookUp(FURNITURE, b.top)?.(chunk, b, upper)
}

function tank({ B }: Chunk, { h }: Building, plot: Plot): void {
  const x = depthAt(plot, 0.62)
  const z = -0.35 * plot.L2
  part(B, plot, x - 0.9, x + 0.9, h, h + 0.9, z - 0.9, z + 0.9, colors.dark, null, WALLS)
  cyl(B, plot.F, x, h + 0.9, z, 1.05, 1.05, 1.7, 8, TANK, null, true)
}

function ac({ B }: Chunk, { h, col }: Building, plot: Plot): void {
  const { L2 } = plot
  const z0 = 0.2 * L2
  const hut = mulc(wallColor(col), 0.9)
  part(B, plot, depthAt(plot, 0.55), depthAt(plot, 0.9), h, h + 2.6, z0, Math.min(L2 - 0.6, z0 + 3), hut)
  const x = depthAt(plot, 0.3)
  for (let k = 0; k < 3; k++) {
    const z = -0.6 * L2 + 1.3 * k
    part(B, plot, x - 0.45, x + 0.45, h, h + 0.65, z - 0.35, z + 0.35, COOLER)
  }
}

/** An open frame of beams that finishes the building towards the sky. */
function frame({ B }: Chunk, { h, col }: Building, plot: Plot): void {
  const color = mulc(wallColor(col), 0.92)
  const { L2 } = plot
  const top = h + 3.4
  const [xa, xb, xc] = [0.04, 0.22, 0.96].map(t => depthAt(plot, t))
  for (const z of [L2 - 0.3, 0.3 - L2]) {
    part(B, plot, xa, xb, h, top, z - 0.25, z + 0.25, color)
    part(B, plot, xb, xc, top - 0.45, top, z - 0.2, z + 0.2, color, null, ENDS | TOP | BOT)
  }
  part(B, plot, xa, xb, top - 0.45, top, 0.05 - L2, L2 - 0.05, color, null, XP | XN | TOP | BOT)
}

function garden({ B }: Chunk, { h }: Building, plot: Plot): void {
  const { F, L2 } = plot
  const X = (t: number) => depthAt(plot, t)
  part(B, plot, X(0.03), X(0.97), h, h + 0.55, 0.1 - L2, L2 - 0.1, colors.grass2)
  for (const [t, z] of [
    [0.2, -0.45],
    [0.5, 0],
    [0.8, 0.45],
  ]) {
    ico(B, F, X(t), h + 1.1, z * L2, 1.1, 0.8, 1.1, SHRUB)
  }
  part(B, plot, X(0.02), X(0.06), h, h + 1.1, -L2, L2, BALUSTRADE, null, XP | XN | TOP)
}

function crown({ B }: Chunk, { h, col }: Building, plot: Plot): void {
  const end = 0.6 * plot.L2
  const x = depthAt(plot, 0.5)
  part(B, plot, depthAt(plot, 0.2), depthAt(plot, 0.8), h, h + 5, -end, end, mulc(wallColor(col), 0.7))
  part(B, plot, x - 0.15, x + 0.15, h + 5, h + 16, -0.15, 0.15, colors.pole2)
  part(B, plot, x - 0.25, x + 0.25, h + 16, h + 16.4, -0.25, 0.25, colors.red, BEACON)
}

function stairHut({ B }: Chunk, { h, col }: Building, plot: Plot): void {
  const end = 0.25 * plot.L2
  part(B, plot, depthAt(plot, 0.55), depthAt(plot, 0.85), h, h + 3, -end, end, wallColor(col))
  cyl(B, plot.F, depthAt(plot, 0.3), h, -0.4 * plot.L2, 0.9, 0.9, 1.6, 6, colors.steel, null, true)
}

/** It stands on the building's full ground plan, whatever the roof. */
export function chimney({ B }: Chunk, { h, seed }: Building, plot: Plot): void {
  const x = depthAt(plot, 0.78)
  const z = -0.5 * plot.L2
  const height = 14 + (seed % 7)
  cyl(B, plot.F, x, h, z, 0.95, 0.65, height, 8, BCOL[25])
  cyl(B, plot.F, x, h + height, z, 0.7, 0.7, 0.6, 8, colors.dark, null, true)
}
