// A junction's ground: the stop line with its crosswalk, the square in the middle, and the far crosswalk. The main road draws
// only the first of them; the others belong to the junction's own scenery, for the road may turn there.

import { C } from '../../../world/constants'
import type { Intersection } from '../../../world/junction'
import { EXIT } from '../../../world/junction-shape'
import type { Segment } from '../../../world/segments'
import { fz, type Rgb, UP } from '../../geometry'
import { colors } from '../../look/colors'
import type { Chunk } from '../chunk'
import { FAR, FAR_DROP, KERB_W, kerb, LINE_H, MARK_H, PLOT, SIDES, type Side, sideFill, WALK_H } from '../ground'
import { junctionCorners, sideCorner } from './corners'
import { wornLanes } from './worn-lanes'

/** m from the centre line: the cross street's paving ends where the exits' furnished stretch does */
const PAVED = EXIT.R.x + C.STUB * C.SEG
/** m between a crosswalk's segment and the sidewalks of a one-way cross street, before it and behind */
const SEAM = EXIT.R.y - C.HALF - C.WALK - C.SEG
const FAR_SEAM = 25 - EXIT.R.y - C.HALF - C.WALK
/** m: after a turn the paving lies on the plots of the new road */
const PAVING_H = WALK_H + 0.002

/** m, zebra stripes and the distance from one to the next */
const STRIPE = 0.6
const STRIPES = 1.25

/** The cross street's own lines, m: they end this far out, and dashes keep clear of the road's lanes. */
const MARKED = 120
const DASH = 3
const DASHES = 9

export function junctionRoad(chunk: Chunk, s: Segment): void {
  const it = s.inter!
  if (s.kind === 2) square(chunk, s, it)
  else if (!s.stop && it.noS) teeAhead(chunk, s, it)
  else crosswalk(chunk, s, it)
}

const lacks = (it: Intersection, side: Side): boolean => !!(side < 0 ? it.noL : it.noR)

function crosswalk(chunk: Chunk, s: Segment, it: Intersection): void {
  const { z: z0, ow, xo = 0 } = s
  const z1 = z0 + C.SEG
  // A two-way cross street reaches into the far crosswalk.
  const zw = z0 + xo
  if (xo > 0) crossStreet(chunk, s, zw, it, ow)
  const edge = (side: Side, kerb: number) => {
    const corner = sideCorner(it, s, side)
    return corner ? corner.xe + side * corner.r : side * kerb
  }
  wornLanes(chunk, s, -C.HALF - ow, C.HALF, () =>
    chunk.strip(zw, z1, edge(-1, C.HALF + ow), edge(1, C.HALF), 0, colors.road),
  )
  for (const side of SIDES) besideCrosswalk(chunk, s, it, side, zw)
  junctionCorners(chunk, s, it)

  const [from, to] = xo > 0 ? [zw + 0.35, z1 - 0.25] : [z0 + 1, z0 + 4.25]
  for (let u = -C.HALF - ow + 0.3; u < C.HALF - 0.4; u += STRIPES) {
    chunk.strip(from, to, u, u + STRIPE, LINE_H, colors.line)
  }
  if (s.stop) chunk.strip(z0, z0 + 0.45, -C.HALF - (it.oneIn ? ow : 0), C.HALF, MARK_H, colors.line)
}

function besideCrosswalk(chunk: Chunk, s: Segment, it: Intersection, side: Side, zw: number): void {
  const z1 = s.z + C.SEG
  const u = side < 0 ? C.HALF + s.ow : C.HALF
  const [from, to] = s.stop ? [zw, z1 + SEAM] : [s.xo ? zw : zw - FAR_SEAM, z1]
  const paving = (u: number) => chunk.strip(from, to, side * u, side * PAVED, PAVING_H, colors.walk)
  const corner = sideCorner(it, s, side)
  if (lacks(it, side)) sideFill(chunk, zw, z1, side, u)
  else if (corner) paving(Math.abs(corner.xe) + corner.U)
  else {
    paving(u + KERB_W)
    kerb(chunk, zw, z1, side, u)
    crossKerb(chunk, s.stop ? z1 : zw, side * u, side * PAVED, s.stop ? -1 : 1)
  }
}

/** The kerb's face across the road, from lateral u0 to u1; it looks back at the driver (1) or ahead (-1). */
function crossKerb(chunk: Chunk, z: number, u0: number, u1: number, back: 1 | -1): void {
  const out = fz(chunk.frameAt(z, 0), back)
  const at = (u: number, h: number) => chunk.P(z, u, h)
  chunk.B.quad(at(u0, 0), at(u1, 0), at(u1, WALK_H), at(u0, WALK_H), out, colors.curb)
}

/** One of the four segments between the crosswalks. */
function square(chunk: Chunk, s: Segment, it: Intersection): void {
  const isTee = crossStreet(chunk, s, s.z + C.SEG, it, it.ow ?? 0)
  junctionCorners(chunk, s, it)
  if (chunk.crossMarks && !isTee) crossLines(chunk, s.z, Math.round((s.z - it.zStart) / C.SEG))
}

/**
 * The cross street's asphalt, up to `z1`. Wheels have worn it along the road, but for a street that is seen far to both
 * sides. Where one of its legs is missing, a plain roadside closes it: then true.
 */
function crossStreet(chunk: Chunk, s: Segment, z1: number, it: Intersection, ow: number): boolean {
  const missing = SIDES.find(side => lacks(it, side))
  const kerbLine = missing === -1 ? C.HALF + ow : C.HALF
  const reach = (side: Side) => side * (side === missing ? kerbLine : chunk.crossW)
  const pave = () => chunk.strip(s.z, z1, reach(-1), reach(1), 0, colors.road)
  if (chunk.crossMarks) pave()
  else wornLanes(chunk, s, -C.HALF - ow, C.HALF, pave)
  if (missing) sideFill(chunk, s.z, z1, missing, kerbLine)
  return !!missing
}

/** The cross street's lines on segment `k` of the four: its middle lies on the third, its lanes part on the others. */
function crossLines(chunk: Chunk, z: number, k: number): void {
  const line = (from: number, u0: number, u1: number, color = colors.line) =>
    chunk.strip(z + from, z + from + 0.15, u0, u1, LINE_H, color)
  if (k === 2) for (const from of [0, 0.3]) line(from, -MARKED, MARKED, colors.yellow)
  if (k !== 1 && k !== 3) return
  const clear = C.HALF + C.WALK
  for (let u = -MARKED; u < MARKED; u += DASHES) if (u + DASH < -clear || u > clear) line(2.4, u, u + DASH)
}

/** Where no road goes straight on, the cross street's far sidewalk and the land behind it close the view. */
function teeAhead(chunk: Chunk, s: Segment, it: Intersection): void {
  const z = s.z + (s.xo ?? 0)
  const { xL = -EXIT.R.x, xR = EXIT.R.x } = it
  if (s.xo) chunk.strip(s.z, z, -chunk.crossW, chunk.crossW, 0, colors.road)
  if (!it.noL) chunk.strip(z, s.z + C.SEG, -PAVED, xL, PAVING_H, colors.walk)
  if (!it.noR) chunk.strip(z, s.z + C.SEG, xR, PAVED, PAVING_H, colors.walk)

  crossKerb(chunk, z, xL, xR, 1)
  const edge = C.WALK + PLOT
  const band = (from: number, to: number, color: Rgb) => chunk.strip(z + from, z + to, xL, xR, WALK_H, color)
  band(0, KERB_W, colors.curb)
  band(KERB_W, C.WALK, colors.walk)
  band(C.WALK, edge, colors.ground)
  const at = (from: number, u: number, h: number) => chunk.P(z + from, u, h)
  const low = WALK_H - (FAR - edge) * FAR_DROP
  chunk.groundQuad(at(edge, xL, WALK_H), at(edge, xR, WALK_H), at(FAR, xR, low), at(FAR, xL, low), UP, colors.ground)
}
