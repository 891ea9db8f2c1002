// What stands on the sidewalk.

import { SHOPS } from '../../../world/names'
import type { BoxObject, RoadsideKinds } from '../../../world/roadside-objects'
import { fx, lin, mulc, type Rgb } from '../../geometry'
import { mark, markRound } from '../../light/marks'
import { text } from '../../look/atlases/text-atlas'
import { colors } from '../../look/colors'
import { BOT, box, CLOSED, cyl, disc, TOP, textQ, XN, XP, ZN, ZP } from '../../shapes'
import { across, bframe, part, ROAD } from '../buildings/building-frame'
import { drawBand } from '../buildings/facade-bands'
import type { Chunk } from '../chunk'
import { WALK_H } from '../ground'
import { BCOL, BIKEC, shopColor } from '../palettes'

const FACES = XP | XN

const LAMP: Rgb = [1, 0.88, 0.6]

export function drawLamp(chunk: Chunk, { z, u, side }: RoadsideKinds['lamp']): void {
  const { B } = chunk
  const F = chunk.frameAt(z, u)
  const { pole, pole2, lens } = colors
  // The arm reaches towards the road: on side 1 the head hangs 2.6 m to the left of the post, on
  // side -1 to the right.
  const head = -side * 2.6
  box(B, F, -0.17, 0.17, WALK_H, 0.85, -0.17, 0.17, pole2)
  cyl(B, F, 0, 0.85, 0, 0.1, 0.06, 8.3, 6, pole)
  part(B, { F, s: side }, 0, head, 8.85, 8.95, -0.05, 0.05, pole, null, TOP | BOT | ZP | ZN)
  box(B, F, head - 0.5, head + 0.5, 8.72, 8.9, -0.17, 0.17, pole2)
  box(B, F, head - 0.38, head + 0.38, 8.7, 8.72, -0.12, 0.12, lens, LAMP, BOT)
  // The point of light lies 0.15 m below the lens. The offset of the head has to go along the
  // frame's right vector here, since this is a plain position and not one given within F.
  chunk.pts.push(F.ox + F.rx * head, F.oy + 8.55, F.oz + F.rz * head)
  markRound(chunk, 'post', F, 0.1, 8.9)
  markRound(chunk, 'lamp', F, 0, 8.7, head)
}

/** A newsstand. */
export function kiosk(chunk: Chunk, b: BoxObject): void {
  const { B } = chunk
  const plot = bframe(chunk, b)
  const { F, L2 } = plot
  const [x0, x1] = across(plot)
  const wall = BCOL[19]
  const { white } = colors
  part(B, plot, x0, x1, WALK_H, 2.5, -L2, L2, wall)
  part(B, plot, x0 - 0.2, x1 + 0.2, 2.5, 2.7, -L2 - 0.2, L2 + 0.2, white, null, CLOSED)
  const pane = plot.xi - 0.01 * plot.s
  drawBand(chunk, b, { from: 1, to: 2, paint: colors.glass }, plot, pane, 0.3 - L2, pane, L2 - 0.3, fx(F, -plot.s))
  // The sign stands flush with the edge of the roof and rises 0.2 m above it; its letters lie 0.01
  // m further out, so that the board does not hide them.
  part(B, plot, x0 + 0.2, x1 - 0.2, 2.5, 2.9, L2 + 0.19, L2 + 0.2, white, null, ZP)
  const x = (x0 + x1) / 2
  textQ(chunk.T, F, text.cell('报刊'), x - 0.8, x + 0.8, 2.5, 2.9, L2 + 0.21, wall)
  mark(chunk, 'block', F, x0, x1, L2, 2.7)
  mark(chunk, 'shop', F, plot.xi, plot.xi, 0)
}

const SHELTER_GLASS = lin('#6d8596')
/** Any brighter, and it would be the whitest spot of a street at night. */
const LIGHT_BOX: Rgb = [0.57, 0.56, 0.51]
/** Short enough for large letters. */
const ADVERTISED = SHOPS.filter(name => name.length === 2)

/** A bus shelter, with an advertisement at each end. */
export function shelter(chunk: Chunk, b: BoxObject): void {
  const { B } = chunk
  const plot = bframe(chunk, b)
  const { L2, s, xi, xo } = plot
  const [x0, x1] = across(plot)
  const { steel, white, wood } = colors
  const x = (x0 + x1) / 2
  const ad = shopColor(b.sc)
  // Glass and posts are inset by 0.1 m, the glass from the rear side and the posts from the road
  // side, whichever way `s` points.
  const panel = xo - s * 0.1
  const post = xi + s * 0.1
  part(B, plot, x0 - 0.2, x1 + 0.1, 2.4, 2.6, -L2 - 0.2, L2 + 0.2, steel, null, CLOSED)
  part(B, plot, panel - 0.04, panel + 0.04, 0.3, 2.4, -L2, L2, SHELTER_GLASS, null, FACES | ZP)
  for (const end of [-1, 1]) {
    const at = end * (L2 - 0.05)
    part(B, plot, post - 0.05, post + 0.05, 0, 2.4, at - 0.05, at + 0.05, steel)
    const z = end * (L2 - 0.15)
    part(B, plot, x0 + 0.15, x1 - 0.15, 0.4, 2.25, z - 0.12, z + 0.12, white, LIGHT_BOX, ROAD | ZP)
    // Both ends carry their advertisement on the +z face, the one a driver comes towards, and not
    // on opposite faces. Box, coloured field and letters step out by 0.01 m each.
    part(B, plot, x0 + 0.3, x1 - 0.3, 1.2, 2.05, z + 0.12, z + 0.13, ad, mulc(ad, 0.6), ZP)
    // End -1 takes the name at `seed`, end 1 the one two places on: with seed 4 and five names
    // these are 4 and 1.
    const name = text.cell(ADVERTISED[(b.seed + end + 1) % ADVERTISED.length])
    textQ(chunk.T, plot.F, name, x - 0.8, x + 0.8, 1.42, 1.82, z + 0.14, white)
  }
  part(B, plot, panel - s * 0.3, post + s * 0.3, 0.42, 0.5, 1 - L2, L2 - 1, wood)
  mark(chunk, 'block', plot.F, x0, x1, L2, 2.6)
  mark(chunk, 'shop', plot.F, xo, xo, L2)
}

const SPOKES = lin('#a9a7a0')
/** m from one shared bike to the next */
const BIKE_STEP = 0.62

/** They stand across the sidewalk, side by side. */
export function drawBikes(chunk: Chunk, { z, z1, u, col }: RoadsideKinds['bikes']): void {
  const { Dt } = chunk
  const color = BIKEC[col] ?? BIKEC[0]
  const { black } = colors
  // The mark ends with the row and not at z1. With z 0 and z1 6.5, ten bikes stand from 0 to 5.58,
  // and the mark covers 0 to 5.88.
  mark(chunk, 'low', chunk.frameAt((z + z1 - BIKE_STEP) / 2, u), -0.6, 0.6, (z1 - z - BIKE_STEP) / 2)
  // Only whole steps count, so a stretch shorter than BIKE_STEP gets no bike.
  for (let i = Math.floor((z1 - z) / BIKE_STEP) - 1; i >= 0; i--) {
    const F = chunk.frameAt(z + BIKE_STEP * i, u)
    // Lifts the frame itself, so that all heights below count from the pavement.
    F.oy += WALK_H
    for (const x of [-0.55, 0.55]) {
      // The black disc touches the pavement, its radius being its height. A smaller disc lies
      // 0.004 m before it, and the 0.07 m left uncovered are the tyre.
      disc(Dt, F, x, 0.32, 0.01, 0.32, 10, black)
      disc(Dt, F, x, 0.32, 0.014, 0.25, 10, SPOKES)
    }
    const tube = (x0: number, x1: number, y0: number, y1: number) =>
      box(Dt, F, x0, x1, y0, y1, -0.02, 0.02, color, null, ZP | TOP)
    tube(-0.12, -0.06, 0.32, 0.86)
    tube(-0.12, 0.42, 0.74, 0.8)
    tube(0.38, 0.44, 0.32, 1.05)
    tube(-0.55, 0.05, 0.29, 0.35)
    box(Dt, F, 0.42, 0.68, 0.86, 1.02, -0.13, 0.13, color, null, ZP | TOP | FACES)
    box(Dt, F, 0.36, 0.5, 1.03, 1.07, -0.25, 0.25, black, null, ZP | TOP)
  }
}
