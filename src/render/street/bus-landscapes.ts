// What only the roads of bus lines have: platforms, and the fields and waters beside the country lines.
import type { BusWorld } from '../../bus/drive/world'
import type { RoadsideKinds } from '../../world/roadside-objects'
import { lin, mulc } from '../geometry'
import { colors } from '../look/colors'
import { ALL5, BOT, box } from '../shapes'
import type { Chunk } from './chunk'
import { crossWall, sheet, wall } from './faces'
import type { Drawings } from './objects'
import { stationSign } from './stop-sign'

type Landscape = RoadsideKinds['busLandscape']

const TEAL = lin('#287968')
const YELLOW = lin('#e5ba43')
const CROP = lin('#668951')
const SAND = lin('#c9bd91')
const WATER = lin('#528f9a')
const RIPPLE = lin('#7babb0')

/** m, half measures of a plot and of the waters */
const PLOT = { length: 24, width: 17, floor: 0.18 }
const ROWS = { offsets: [-15, -10, -5, 0, 5, 10, 15], width: 2.7, length: 22, tea: 0.65, field: 0.24 }
const WATERS = { sea: { width: 95, length: 160 }, lake: { width: 50, length: 70 } }
const BEACH = 4
/** pieces in which a plot follows the slopes and bends of its road */
const PIECES = 6

function drawPlatform(chunk: Chunk, { z, u, index }: RoadsideKinds['busPlatform']): void {
  const { B } = chunk
  const F = chunk.frameAt(z, u)
  box(B, F, 0, 3.5, 0.15, 0.22, -20, 10, colors.walk)
  box(B, F, 0, 0.16, 0.22, 0.28, -20, 10, YELLOW)
  stationSign(chunk, chunk.frameAt(z + 8.1, u + 1.05), (chunk.world as BusWorld).route, index)

  // The shelter stands back, so that the doors stay free.
  box(B, F, 1.15, 3.45, 2.7, 2.9, 5, 14, TEAL, null, ALL5 | BOT)
  for (const x of [1.3, 3.2])
    for (const at of [5.3, 13.5]) box(B, F, x, x + 0.1, 0.15, 2.7, at, at + 0.12, colors.steel)
  box(B, F, 3.3, 3.42, 0.5, 2.55, 5.3, 13.6, colors.glass)
  box(B, F, 2.25, 3.25, 0.58, 0.7, 6.3, 12.5, colors.wood)
  for (const at of [6.7, 12]) box(B, F, 2.4, 3.1, 0.15, 0.58, at, at + 0.1, colors.steel)
}

/** From a bus seat one sees a row's flank, not its top. */
function drawPlot(chunk: Chunk, { z, u, style }: Landscape): void {
  const { floor } = PLOT
  const top = style === 'tea' ? ROWS.tea : ROWS.field
  const shade = mulc(CROP, 0.6)
  const piece = (half: number, i: number) =>
    [z - half + (2 * half * i) / PIECES, z - half + (2 * half * (i + 1)) / PIECES] as const
  for (let i = 0; i < PIECES; i++) {
    sheet(chunk, piece(PLOT.length, i), [u - PLOT.width, floor], [u + PLOT.width, floor], colors.field2)
  }
  for (const offset of ROWS.offsets) {
    const [near, far] = [u + offset, u + offset + ROWS.width]
    crossWall(chunk, z - ROWS.length, [near, far], floor, top, 1, shade)
    for (let i = 0; i < PIECES; i++) {
      sheet(chunk, piece(ROWS.length, i), [near, top], [far, top], CROP)
      wall(chunk, piece(ROWS.length, i), near, floor, top, -1, shade)
    }
  }
}

function drawWater(chunk: Chunk, { z, u, style }: Landscape): void {
  const { B } = chunk
  const { width, length } = style === 'sea' ? WATERS.sea : WATERS.lake
  const F = chunk.frameAt(z, u)
  box(B, F, -width - BEACH, width + BEACH, 0.16, 0.18, -length - BEACH, length + BEACH, SAND)
  box(B, F, -width, width, 0.18, 0.2, -length, length, WATER)
  for (let at = 10 - length; at < length; at += 18) box(B, F, 7 - width, width - 7, 0.2, 0.22, at, at + 0.3, RIPPLE)
}

export const BUS_SCENERY: Drawings = {
  busPlatform: drawPlatform,
  busLandscape: (chunk, piece) =>
    (piece.style === 'tea' || piece.style === 'field' ? drawPlot : drawWater)(chunk, piece),
}
