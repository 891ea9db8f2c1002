// What only the roads of bus lines have: platforms, and the fields and waters beside the country lines.

import type { BusWorld } from '../../bus/drive/world'
import type { RoadsideKinds } from '../../world/roadside-objects'
import { lin, mulc } from '../geometry'
import { colors } from '../look/colors'
import { box, CLOSED } from '../shapes'
import type { Chunk } from './chunk'
import { crossWall, type Edge, type Span, sheet, wall } from './faces'
import type { Drawings } from './objects'
import { stationSign } from './signs/stop-sign'

type Landscape = RoadsideKinds['busLandscape']

const TEAL = lin('#287968')
const YELLOW = lin('#e5ba43')
const CROP = lin('#668951')
const CROP_SHADE = mulc(CROP, 0.6)
const SAND = lin('#c9bd91')
const WATER = lin('#528f9a')
const RIPPLE = lin('#7babb0')

/** m, half measures of a plot and of the waters */
const PLOT = { length: 24, width: 17, floor: 0.18 }
const ROWS = { offsets: [-15, -10, -5, 0, 5, 10, 15], width: 2.7, length: 22 }
/** m: the top of a row on level ground, and how high the plot's far side lies */
const CROPS = { tea: { top: 0.65, bank: 12 }, field: { top: 0.24, bank: 8 } }
const WATERS = { sea: { width: 95, length: 160 }, lake: { width: 50, length: 70 } }
const BEACH = 4
/** m that the shore leaves to a station: from the middle of the road, and before and behind the forecourt */
const STATION = { depth: 38, around: 5 }
/** pieces in which a plot follows the slopes and bends of its road */
const PIECES = 8

function drawPlatform(chunk: Chunk, { z, u, index }: RoadsideKinds['busPlatform']): void {
  const { B } = chunk
  const F = chunk.frameAt(z, u)
  box(B, F, 0, 3.5, 0.15, 0.22, -20, 10, colors.walk)
  box(B, F, 0, 0.16, 0.22, 0.28, -20, 10, YELLOW)
  stationSign(chunk, chunk.frameAt(z + 8.1, u + 1.05), (chunk.world as BusWorld).route, index)

  // The shelter stands back, so that the doors stay free.
  box(B, F, 1.15, 3.45, 2.7, 2.9, 5, 14, TEAL, null, CLOSED)
  for (const x of [1.3, 3.2])
    for (const at of [5.3, 13.5]) box(B, F, x, x + 0.1, 0.15, 2.7, at, at + 0.12, colors.steel)
  box(B, F, 3.3, 3.42, 0.5, 2.55, 5.3, 13.6, colors.glass)
  box(B, F, 2.25, 3.25, 0.58, 0.7, 6.3, 12.5, colors.wood)
  for (const at of [6.7, 12]) box(B, F, 2.4, 3.1, 0.15, 0.58, at, at + 0.1, colors.steel)
}

/** Flat, a plot so far from the road is a line from a bus seat: it lies on a bank that rises away from the road. */
function drawPlot(chunk: Chunk, { z, u, style }: Landscape): void {
  const { length, width, floor } = PLOT
  const { top, bank } = style === 'tea' ? CROPS.tea : CROPS.field
  const ground = (along: number, across: number): number =>
    floor + bank * Math.cos((Math.PI * along) / (2 * length)) * Math.sin((Math.PI * (across + width)) / (4 * width))
  const height = top - floor
  const step = (2 * ROWS.length) / PIECES
  // Soil and rows share their corners: on a grid of its own the soil would break through the rows.
  const cuts = [-length, ...Array.from({ length: PIECES + 1 }, (_, i) => i * step - ROWS.length), length]
  const lines = [-width, ...ROWS.offsets.flatMap(near => [near, near + ROWS.width])]

  cuts.slice(1).forEach((to, piece) => {
    const from = cuts[piece]
    const span: Span = [z + from, z + to]
    const edge = (across: number, above = 0): Edge => [
      u + across,
      [ground(from, across) + above, ground(to, across) + above],
    ]
    lines.slice(1).forEach((far, strip) => {
      const near = lines[strip]
      if (strip % 2 === 0 || piece === 0 || piece > PIECES) {
        sheet(chunk, span, edge(near), edge(far), colors.field2)
        return
      }
      sheet(chunk, span, edge(near, height), edge(far, height), CROP)
      wall(chunk, span, u + near, floor, edge(near, height)[1], -1, CROP_SHADE)
      if (piece > 1) return
      const crest = [ground(from, near) + height, ground(from, far) + height] as const
      crossWall(chunk, z + from, [u + near, u + far], floor, crest, 1, CROP_SHADE)
    })
    sheet(chunk, span, edge(lines.at(-1)!), [u + width + bank, 0], colors.field2)
  })
}

interface Shore {
  from: number
  to: number
  /** where the water begins, on the road's side */
  near: number
}

/** The shore follows the road and steps back around a station. All from the water's middle. */
function shoresOf({ world }: Chunk, { z, u, style }: Landscape): Shore[] {
  const { width, length } = style === 'sea' ? WATERS.sea : WATERS.lake
  const shores: Shore[] = []
  let from = -length
  for (const station of world.energyStations(z - length, z + length)) {
    if (station.layoutVersion !== 2) continue
    const { z0, z1 } = station.bounds
    const [start, end] = [Math.max(from, z0 - STATION.around - z), Math.min(length, z1 + STATION.around - z)]
    shores.push({ from, to: start, near: -width }, { from: start, to: end, near: STATION.depth + BEACH - u })
    from = end
  }
  return [...shores, { from, to: length, near: -width }]
}

function drawWater(chunk: Chunk, water: Landscape): void {
  const { B } = chunk
  const { width } = water.style === 'sea' ? WATERS.sea : WATERS.lake
  const F = chunk.frameAt(water.z, water.u)
  for (const { from, to, near } of shoresOf(chunk, water)) {
    // A frame counts backwards along the road.
    box(B, F, near - BEACH, width + BEACH, 0.16, 0.18, -to - BEACH, BEACH - from, SAND)
    box(B, F, near, width, 0.18, 0.2, -to, -from, WATER)
    for (let at = from + 10; at < to; at += 18) box(B, F, near + 7, width - 7, 0.2, 0.22, -at, 0.3 - at, RIPPLE)
  }
}

export const BUS_SCENERY: Drawings = {
  busPlatform: drawPlatform,
  busLandscape: (chunk, piece) =>
    (piece.style === 'tea' || piece.style === 'field' ? drawPlot : drawWater)(chunk, piece),
}
