// The signs of a busy street: awnings, curtains, flags, light boxes and adverts. Only awnings and plain light boxes stand
// without the map's pictures. Places along a building are shares of its length from the near end.

import { clamp } from '../../../core/math'
import type { Building, FacePanel } from '../../../world/street/building-record'
import { fp, fx, fz, lin, mulc, type Rgb, UP } from '../../geometry'
import { text } from '../../look/atlases/text-atlas'
import { colors } from '../../look/colors'
import { mapArt } from '../../look/map-art'
import { artX, BOT, cyl, TOP, textQ, XN, XP, ZN, ZP } from '../../shapes'
import type { Chunk } from '../chunk'
import { SHOPC } from '../palettes'
import { depthAt, front, type Plot, PROUD, part } from './building-frame'

const SIGN_FRAME = lin('#3a3d40')
const { white, wood, pole2 } = colors

/**
 * The two colours alternate along the front, and the first also closes the awning's ends.
 */
const AWNINGS = [
  ['#a8473d', '#ece3d1'],
  ['#2f6656', '#e9e1cf'],
  ['#3a5c86', '#e7e0d1'],
  ['#b98232', '#efe6d2'],
  ['#6a4f78', '#e8e0d2'],
].map(pair => pair.map(lin))

/** Light boxes and adverts glow at night, flags and curtains not. */
const picture = (key: string) => mapArt.signs?.cell(key, true)
/**
 * Gives undefined while the map has no sign pictures; curtains and flags are then left out whole,
 * with their rods and poles.
 */
const cloth = (key: string) => mapArt.signs?.cell(key)

/**
 * The caller must make sure that `b.sgn` is set. Each kind of sign is independent of the others,
 * and those whose picture is missing drop out on their own.
 */
export function signs(chunk: Chunk, b: Building, plot: Plot): void {
  const { awning: stripes, noren: curtain, flags, stack, bill, wall, face, face2 } = b.sgn!
  // Awning and curtain hang from this height, just under the top of the shop's glass in the wall's
  // bands: 4.2 for a podium, 2.8 for an old house, 3.05 for a plain shop front.
  const head = b.st === 'podium' ? 4.1 : b.st === 'old' ? 2.78 : 2.95
  // A share of 0 is the near end at `L2`, 0.5 the middle, 1 the far end: with `L2` = 8, a share of
  // 0.25 lies at 4.
  const place = (f: number) => plot.L2 * (1 - 2 * f)
  // Compared with undefined because 0 is a valid choice of stripes. The 5 is the length of
  // `AWNINGS` and has to change with it.
  if (stripes !== undefined) awning(chunk, plot, AWNINGS[stripes % 5], head)
  if (curtain) noren(chunk, plot, curtain.k, place(curtain.f), head)
  for (const f of flags?.f ?? []) flag(chunk, plot, flags!.k, place(f))
  if (stack) lightStack(chunk, plot, stack.n, place(stack.f))
  if (bill) roofBill(chunk, b, plot, bill)
  if (wall) wallAd(chunk, b, plot, wall)
  for (const panel of [face, face2]) if (panel) faceAd(chunk, plot, panel, place(panel.f))
}

/** Held away from both ends by `margin`. */
const inside = ({ L2 }: Plot, z: number, margin: number): number =>
  clamp(z, Math.min(0, margin - L2), Math.max(0, L2 - margin))

/** Striped cloth over the whole shop front. */
function awning({ B }: Chunk, { F, L2, xi, s }: Plot, stripes: readonly Rgb[], head: number): void {
  const end = L2 - 0.4
  const length = 2 * end
  // Stripes are stretched to fill the length exactly: 11.2 m makes 19 of about 0.59 m.
  const count = Math.max(2, Math.round(length / 0.6))
  const [inner, outer] = [xi - s * 0.02, xi - s * 1.32]
  const at = (x: number, y: number, z: number) => fp(F, x, y, z)
  for (let i = 0; i < count; i++) {
    const [z0, z1] = [-end + (i * length) / count, -end + ((i + 1) * length) / count]
    const color = stripes[i % 2]
    const sheet = (y: number, out: typeof UP, c: Rgb) =>
      B.quad(at(inner, y, z0), at(inner, y, z1), at(outer, y - 0.5, z1), at(outer, y - 0.5, z0), out, c)
    sheet(head, UP, color)
    // The underside is a darker sheet of its own, 3 cm lower so that the two don't share a plane.
    sheet(head - 0.03, [0, -1, 0], mulc(color, 0.72))
    // From the outer edge the cloth hangs straight down another 0.28 m; the triangles at the ends
    // reach down to the same height.
    const low = head - 0.78
    B.quad(
      at(outer, low, z0),
      at(outer, low, z1),
      at(outer, head - 0.5, z1),
      at(outer, head - 0.5, z0),
      fx(F, -s),
      color,
    )
  }
  for (const dir of [-1, 1]) {
    const z = dir * end
    B.tri(at(inner, head, z), at(outer, head - 0.5, z), at(outer, head - 0.78, z), fz(F, dir), stripes[0])
  }
}

/** Three cloths side by side that share one picture. */
function noren(chunk: Chunk, plot: Plot, key: string, at: number, head: number): void {
  const cell = cloth(`noren-${key}`)
  if (!cell) return
  const { F, xi, s } = plot
  // The margin leaves room for the rod, which reaches 1.13 to each side. A front too short for it
  // gets the curtain in its middle.
  const z = inside(plot, at, 1.25)
  // Three cloths and two gaps of 0.05 make up 2.1 m.
  const width = (2.1 - 0.1) / 3
  const [l, b, w, h] = cell
  const top = head - 0.06
  for (let i = 0; i < 3; i++) {
    // Counted from the reader's left.
    const middle = z - s * (1.05 - width / 2 - i * (width + 0.05))
    // Each cloth shows its own third of the picture. With `s` = 1 the middles are z - 0.717, z and
    // z + 0.717; with `s` = -1 the order turns round, so the picture still reads across the gaps.
    const third = [l + (i * w) / 3, b, w / 3, h] as const
    artX(chunk.signs, F, xi - s * 0.08, middle - width / 2, middle + width / 2, top - 1, top, -s, third, white)
  }
  front(chunk.B, plot, 0.055, 0.105, top, top + 0.06, z - 1.13, z + 1.13, wood, PROUD)
}

/** A banner on a pole in the sidewalk. */
function flag(chunk: Chunk, plot: Plot, key: string, z: number): void {
  const cell = cloth(`flag-${key}`)
  if (!cell) return
  const { F, xi, s } = plot
  const x = xi - s * 0.8
  const [y0, y1] = [0.95, 2.62]
  // Makes the banner a third as wide as it is high, about 0.56 by 1.67 m.
  const half = (y1 - y0) / 6
  cyl(chunk.B, F, x, 0.15, z - half - 0.03, 0.025, 0.02, 2.62, 5, pole2)
  part(chunk.B, plot, x - 0.015, x + 0.015, y1, y1 + 0.03, z - half - 0.03, z + half, pole2)
  for (const dir of [-1, 1]) artX(chunk.signs, F, x + dir * 0.004, z - half, z + half, y0, y1, dir, cell, white)
}

/** Boxes above each other that stand out over the sidewalk. */
function lightStack(chunk: Chunk, plot: Plot, keys: readonly string[], at: number): void {
  const { xi, s } = plot
  const z = inside(plot, at, 0.4)
  const ends = [xi - s * 0.2, xi - s * 2.6]
  // `s` decides which end is the smaller x. Sorting them lets the casing grow outwards by 0.03 and
  // keeps `x1 - x0` positive in `lightBox`.
  const [x0, x1] = [Math.min(...ends), Math.max(...ends)]
  part(chunk.B, plot, xi, xi - s * 2.6, 4.5, 4.6, z - 0.03, z + 0.03, SIGN_FRAME)
  keys.forEach((key, i) => {
    // Casings are 0.68 high at steps of 0.72, which leaves 4 cm between boxes.
    const y = 4.7 + 0.72 * i
    // The sides along z stay open: `lightBox` covers them with its faces, 5 mm further out.
    part(
      chunk.B,
      plot,
      x0 - 0.03,
      x1 + 0.03,
      y - 0.04,
      y + 0.64,
      z - 0.16,
      z + 0.16,
      SIGN_FRAME,
      null,
      XP | XN | TOP | BOT,
    )
    lightBox(chunk, plot, key, i, x0, x1, y, z)
  })
}

function lightBox(
  chunk: Chunk,
  { F }: Plot,
  key: string,
  i: number,
  x0: number,
  x1: number,
  y: number,
  z: number,
): void {
  const cell = picture(`box-${key}`)
  // Adding `i` gives neighbours with keys of equal length different colours.
  const plain = SHOPC[(i + key.length) % 6]
  const says = mapArt.lightBoxes?.[key]
  const name = says && text.shopCell(says)
  // The special ink belongs to the picture; on a plain box the name is white.
  const printed = cell && mapArt.boxInk?.[key]
  const ink = printed ? lin(printed) : white
  for (const dir of [-1, 1]) {
    const face = z + dir * 0.165
    if (cell) textQ(chunk.signs, F, cell, x0, x1, y, y + 0.6, face, white, dir)
    else {
      // The colour is passed as paint and as glow, so a box without a picture is lit too.
      const at = (x: number, up: number) => fp(F, x, y + up, face)
      chunk.B.quad(at(x0, 0), at(x1, 0), at(x1, 0.6), at(x0, 0.6), fz(F, dir), plain, plain)
    }
    if (!name) continue
    // The picture's icon takes the reader's left.
    const from = 0.29 * (x1 - x0)
    const room = x1 - x0 - from - 0.06
    // Names are four times as wide as high. A box 2.4 long leaves 1.644 of room, so the height is
    // the full 0.4 and the name 1.6 wide.
    const h = Math.min(0.4, room / 4)
    const offset = from + room / 2
    // Seen from the other side left and right swap, so the offset counts from `x1` there.
    const x = dir > 0 ? x0 + offset : x1 - offset
    textQ(chunk.T, F, name, x - 2 * h, x + 2 * h, y + 0.3 - h / 2, y + 0.3 + h / 2, face + dir * 0.01, ink, dir)
  }
}

/** Across the roof, for both directions. */
function roofBill(chunk: Chunk, { d, h }: Building, plot: Plot, key: string): void {
  const cell = picture(`bb-${key}`)
  if (!cell) return
  // A depth of 10 gives a board of 8 by 5.33 m; from about 11.9 on the width stays at 9.5.
  const width = Math.min(9.5, 0.8 * d)
  const height = width / 1.5
  const x = depthAt(plot, 0.5)
  const y = h + 1.5
  const solid = (x0: number, x1: number, y0: number, y1: number, half: number, faces?: number) =>
    part(chunk.B, plot, x + x0, x + x1, y0, y1, -half, half, SIGN_FRAME, null, faces)
  for (const leg of [0.9 - width / 2, width / 2 - 0.9]) solid(leg - 0.12, leg + 0.12, h, y, 0.12)
  // Open towards both directions of the road, where the pictures stand 1 cm in front of the
  // casing.
  solid(-width / 2 - 0.15, width / 2 + 0.15, y - 0.15, y + height + 0.15, 0.17, XP | XN | TOP | BOT)
  solid(-width / 2, width / 2, y - 0.4, y - 0.34, 0.7)
  for (const dir of [-1, 1]) {
    textQ(chunk.signs, plot.F, cell, x - width / 2, x + width / 2, y, y + height, dir * 0.18, white, dir)
  }
}

/** High on an end wall, where the houses beside are lower. */
function wallAd(chunk: Chunk, { d, h }: Building, plot: Plot, { k, e }: { k: string; e: number }): void {
  const cell = picture(`bb-${k}`)
  const width = Math.min(12, 0.8 * d)
  const height = width / 1.5
  // Starts at half the height or at 14, whichever is more, but keeps the top 1.5 below the roof.
  // With a width of 12, a 30 m building has it at 15 and a 20 m one at 10.5; at 19 m it would be
  // 9.5, and the advert is dropped.
  const y = Math.min(Math.max(14, h / 2), h - 1.5 - height)
  if (!cell || y < 10) return
  const x = depthAt(plot, 0.5)
  const [x0, x1] = [x - width / 2, x + width / 2]
  // The sign of `e` picks the end wall, and its size must be 1 for the board to lie on that wall.
  const z = -e * plot.L2
  const [za, zb] = e > 0 ? [z - 0.05, z] : [z, z + 0.05]
  part(chunk.B, plot, x0 - 0.12, x1 + 0.12, y - 0.12, y + height + 0.12, za, zb, SIGN_FRAME, null, e > 0 ? ZN : ZP)
  textQ(chunk.signs, plot.F, cell, x0, x1, y, y + height, z - e * 0.06, white, -e)
}

/**
 * The key is used as it is, without a prefix, and the panel's heights and width are taken
 * unclamped, so they must fit the wall.
 */
function faceAd(chunk: Chunk, plot: Plot, { k, y0, h, w }: FacePanel, z: number): void {
  const cell = picture(k)
  if (!cell) return
  const { F, xi, s } = plot
  const half = w / 2
  front(chunk.B, plot, 0.02, 0.21, y0 - 0.14, y0 + h + 0.14, z - half - 0.14, z + half + 0.14, SIGN_FRAME, PROUD)
  // Its lamps hang from a bar above.
  front(chunk.B, plot, 0.02, 0.75, y0 + h + 0.28, y0 + h + 0.36, z - half + 0.3, z + half - 0.3, SIGN_FRAME, PROUD)
  // 1 cm in front of the frame, which would otherwise hide the picture.
  artX(chunk.signs, F, xi - s * 0.22, z - half, z + half, y0, y0 + h, -s, cell, white)
}
