// Hints and speech bubbles stand in one column at the left edge, above whatever the hands hold there. It takes no touch,
// but what it covers could not be read.
import type { Box, CockpitLayout } from '../layout-record'
import { around, collide, grown } from './boxes'
import { groundLine } from './pedals'
import { phoneBox } from './phone'
import { placedParts } from './wheel'

export interface HintColumn {
  /** what it stays below */
  top: number
  /** lower edge, left edge, and the x that its text may reach */
  bottom: number
  x: number
  right: number
  /** hints shown at once */
  capacity: 1 | 2 | 3
  /** tallest content; its oldest lines are cut off. 0 without a limit */
  height: number
}

/** What the column keeps off, with the distance to keep. */
type Block = readonly [box: Box, margin: number]

/** px that so many hints take */
const ROOM = { 1: 70, 2: 110, 3: 150 }
const LEAST_CLEAR = 160
const LEAST_WIDTH = 110
/** A bubble may be taller than the room that is kept for it. */
const TALL_LINES = 60

type Screen = Pick<
  CockpitLayout,
  'W' | 'H' | 'land' | 'ins' | 'mirrorY' | 'setB' | 'pedalB' | 'wu' | 'ph' | 'phD' | 'spDefaultB'
>

const room = ({ x, bottom, right, capacity }: HintColumn): Box => [x, bottom - ROOM[capacity], right, bottom]

/** The column is placed by the default places, and moves only when the wheel or the phone stands in it. */
export function hintColumn(screen: Screen): HintColumn {
  const { wu, ph } = screen
  const parts = placedParts(wu)
  const usual = flow(screen, wu.def)
  const column = parts.some(part => collide(part, grown(room(usual), 8))) ? flow(screen, parts) : usual
  if (!collide(room(column), phoneBox(ph))) return column
  const offPhone = flow({ ...screen, phD: phoneBox(ph) }, parts)
  return collide(room(offPhone), parts[0]) ? column : offPhone
}

function flow(screen: Screen, parts: readonly Box[]): HintColumn {
  const { W, H, land, ins, mirrorY, setB, wu, ph, phD, spDefaultB } = screen
  const edge = 10 + ins.l
  const ground = groundLine(H, ins)
  const width = (x: number) => (land ? Math.min(0.32 * W, 290) : Math.max(LEAST_WIDTH, ph.defX - 12 - x))

  let top = land ? 58 : mirrorY + 90
  if (spDefaultB[0] < edge + width(edge) && spDefaultB[2] > edge) top = Math.max(top, spDefaultB[3] + 6)

  const fixed: Block[] = [[screen.pedalB, 10]]
  if (wu.back) fixed.push([wu.back, 8])
  const all: Block[] = [...fixed, [phD, 8], ...parts.map((part): Block => [part, 8])]
  // The stalks' labels may stand behind hints for a moment.
  const wheelOnly: Block[] = [...fixed, [phD, 8], [parts[0], 8]]

  function stand(x: number, blocks: readonly Block[], capacity: 1 | 2 | 3): HintColumn | null {
    const need = ROOM[capacity]
    const bottoms = [ground, ...blocks.map(([box, margin]) => box[1] - margin)].sort((a, b) => b - a)
    for (const bottom of bottoms) {
      if (bottom - need < top) continue
      const right = clearWidth(x, bottom, need, blocks, Math.min(x + width(x), W - 10 - ins.r))
      if (right >= x + LEAST_WIDTH) return { top, bottom, x, right, capacity, height: 0 }
    }
    return null
  }

  const besideWheel = Math.round(around(parts)[2] + 10)
  return (
    stand(edge, all, 3) ??
    stand(edge, all, 2) ??
    stand(edge, wheelOnly, 2) ??
    stand(edge, wheelOnly, 1) ??
    stand(besideWheel, all, 2) ??
    beforePhone() ?? { top, bottom: ground, x: edge, right: edge + LEAST_CLEAR, capacity: 1, height: 0 }
  )

  /** On its side with the phone on the left, a narrow column is left before the phone. */
  function beforePhone(): HintColumn | null {
    const right = Math.round(phD[0] - 10)
    if (!land || wu.wl || (phD[0] + phD[2]) / 2 >= W / 2 || right - edge < 90) return null
    const below = fixed.filter(([box]) => box[0] < right && box[2] > edge).map(([box, margin]) => box[1] - margin)
    const bottom = Math.min(ground, ...below)
    const height = bottom - (setB ? Math.max(top, setB[3] + 6) : top)
    return { top, bottom, x: edge, right, capacity: height >= ROOM[2] ? 2 : 1, height }
  }
}

/** How far right the column may reach when it stands on `bottom`; less than `x` when something is in its way. */
function clearWidth(x: number, bottom: number, need: number, blocks: readonly Block[], widest: number): number {
  let right = widest
  for (const [[x0, y0, x1, y1], margin] of blocks) {
    const aside = x0 >= x + LEAST_CLEAR
    const above = bottom - need - (aside ? TALL_LINES : 0)
    if (y0 - margin >= bottom || y1 + margin <= above || x1 <= x) continue
    if (!aside) return Number.NEGATIVE_INFINITY
    right = Math.min(right, x0 - 12)
  }
  return right
}
