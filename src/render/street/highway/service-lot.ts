// The car park of a service area, segment by segment: paving, bays, greenery, and the paint before the chargers.
import { C } from '../../../world/constants'
import type { RoadsideKinds } from '../../../world/roadside-objects'
import { lin, UP } from '../../geometry'
import { text } from '../../look/atlases/text-atlas'
import { colors } from '../../look/colors'
import { box, textQ } from '../../shapes'
import type { Chunk } from '../chunk'
import { saPlanter } from '../greenery/planters'
import { drawTree } from '../greenery/trees'
import { LINE_E } from '../palettes'

type Lot = RoadsideKinds['salot']

const FOOTWAY = lin('#d1cebb')
const CHARGING_GREEN = lin('#356f59')
/** m from the plaza's start: where the chargers stand */
const CHARGING = { from: 125, to: 175 }
/** m before the plaza's end: nothing more is planted; the exit sign stands */
const BARE_END = 15
const EXIT_SIGN = 25
/** m, what lies on the paving */
const LAID_H = 0.025

/**
 * Every lot gets its paving. The rest is placed by the distance to both ends of the service area,
 * so it is left out where the segment leads to no area, or lies before its start or in its last 15
 * m.
 */
export function drawLot(chunk: Chunk, lot: Lot): void {
  paving(chunk, lot)
  const id = chunk.world.segAt(lot.z)?.sa
  const area = id === undefined ? undefined : chunk.fork(id)?.rt.sa
  if (!area) return
  const along = lot.z - area.zPlaza0
  const left = area.zPlaza1 - lot.z
  if (along < 0 || left <= BARE_END) return
  // Counted from the plaza's start, so the pattern of trees, planters and arrows belongs to the
  // area and not to its position on the road.
  const row = Math.round(along / C.SEG)
  trees(chunk, lot, row)
  // The range is half open: a segment starting at 125 m has chargers, one at 175 m is green again.
  if (along >= CHARGING.from && along < CHARGING.to) chargingBay(chunk, lot)
  else greenStrip(chunk, lot, row)
  if (row % 8 === 0) arrow(chunk, lot.z)
  // The tolerance absorbs rounding in the positions. EXIT_SIGN must stay above BARE_END, or the
  // return above comes before the sign.
  if (Math.abs(left - EXIT_SIGN) < 0.01) exitSign(chunk, lot)
}

/**
 * `pave0` moves only the edge of the paving; bays and footway are still measured from `u0`. The
 * layers rise from 0.01 to 0.025 above `lift`, so that paint and footway do not share a plane with
 * the paving.
 */
function paving(chunk: Chunk, { z, u0, u1, lift = 0, pave0 = u0 }: Lot): void {
  const end = z + C.SEG
  const [open, closed] = [u0 + 3, u0 + 8.5]
  chunk.strip(z, end, pave0, u1, lift + 0.01, colors.plaza)
  for (const at of [z + 1.2, z + 3.7]) chunk.strip(at, at + 0.12, open, closed, lift + 0.02, colors.line, LINE_E)
  chunk.strip(z, end, closed - 0.06, closed + 0.06, lift + LAID_H, colors.line, LINE_E)
  chunk.strip(z, end, u0 + 15, u0 + 16.4, lift + LAID_H, FOOTWAY)
}

function trees(chunk: Chunk, { z, u1 }: Lot, row: number): void {
  chunk.strip(z, z + C.SEG, u1 + 1, u1 + 12, LAID_H, colors.grass)
  const tree = (out: number, big: number, k: number, isSlender: boolean) =>
    drawTree(chunk, { z: z + 2.5, u: u1 + out, big, k, sp: isSlender ? 1 : 0 })
  // Two rhythms overlap, so the rows look irregular. Row 6 has a slender tree at 4 m with k = 0.2
  // + 0.12 * 1 = 0.32 and a broad one at 9 m; row 10 has only a slender one at 9 m.
  if (row % 3 === 0) tree(4, 0.9, 0.2 + 0.12 * (row % 5), row % 6 === 0)
  if (row % 4 === 2) tree(9, 0.95, 0.65, row % 8 === 2)
}

function greenStrip(chunk: Chunk, { z, u0 }: Lot, row: number): void {
  chunk.strip(z, z + C.SEG, u0 + 0.5, u0 + 2.6, LAID_H, colors.grass)
  // On every second segment, in the middle of the grass strip's length.
  if (row % 2 === 0) saPlanter(chunk, z + 2.5, u0 + 1.5)
}

function chargingBay(chunk: Chunk, { z, u0 }: Lot): void {
  chunk.strip(z, z + C.SEG, C.HALF + 0.4, u0 + 1.1, LAID_H, CHARGING_GREEN)
  // One line at the start of each segment divides the green into bays, 5 mm above it so that it
  // stays visible.
  chunk.strip(z, z + 0.12, C.HALF + 0.4, u0 + 1.1, LAID_H + 0.005, colors.line, LINE_E)
}

function arrow(chunk: Chunk, z: number): void {
  const h = 0.035
  const at = (ahead: number, aside: number) => chunk.P(z + ahead, C.LANE + aside, h)
  // The shaft ends at 3 m and the head begins at 2.6, so they overlap and the arrow has no gap.
  chunk.strip(z + 1, z + 3, C.LANE - 0.12, C.LANE + 0.12, h, colors.line, LINE_E)
  chunk.B.tri(at(2.6, -0.6), at(2.6, 0.6), at(3.7, 0), UP, colors.line, LINE_E)
}

function exitSign(chunk: Chunk, { z, u0 }: Lot): void {
  const F = chunk.frameAt(z, u0)
  box(chunk.B, F, -0.08, 0.08, 0, 2.7, -0.08, 0.08, colors.pole2)
  box(chunk.B, F, -1.5, 1.5, 2.7, 3.65, -0.08, 0.08, CHARGING_GREEN)
  // The text floats 1.5 cm before the board, whose face is at 0.08.
  textQ(chunk.T, F, text.cell('出口 ↑'), -1.3, 1.3, 2.85, 3.5, 0.095, colors.white)
}
