// The panel of an edit mode stands where it covers nothing of what is edited.
import { clamp } from '../../../core/math'
import { nearestFreeRect } from '../../kit/gestures/free-place'
import type { Box, CockpitLayout, Rect } from '../layout-record'

/** px */
const PANEL = { widest: 300, enough: 240, narrowest: 180, height: 118, edge: 12 }

type Stretch = [from: number, to: number]

/** The longest stretch of a row that no box reaches into. */
function widestFree([top, bottom]: Stretch, [left, right]: Stretch, blocked: readonly Box[]): Stretch | null {
  const cuts = blocked.filter(box => box[1] < bottom && box[3] > top).sort((a, b) => a[0] - b[0])
  let widest: Stretch | null = null
  let from = left
  for (const [start, , end] of [...cuts, [right, 0, right]]) {
    const to = Math.min(start, right)
    if (to - from > (widest ? widest[1] - widest[0] : 0)) widest = [from, to]
    from = Math.max(from, end)
  }
  return widest
}

/**
 * @param blocked with their margins: first what is edited, then what had better stay in sight as well
 * @param heightAt asks the page how tall the panel is at a width
 */
export function editPanelPlace(
  { W, H, ins, mirrorY }: Pick<CockpitLayout, 'W' | 'H' | 'ins' | 'mirrorY'>,
  [edited, others]: [readonly Box[], readonly Box[]],
  heightAt: (width: number) => number,
): Rect {
  const blocked = [...edited, ...others]
  const widest = Math.min(PANEL.widest, W - 32)
  const least = heightAt(widest) || PANEL.height
  const across: Stretch = [PANEL.edge + ins.l, W - PANEL.edge - ins.r]
  let row = { y: 0, from: 0, to: -1 }
  for (const y of [Math.max(mirrorY + 12, 0.26 * H), (H - least) / 2, mirrorY + 12, H - least - PANEL.edge]) {
    const [from, to] = widestFree([y, y + least], across, blocked) ?? [W / 2, W / 2]
    if (to - from > row.to - row.from + 0.5) row = { y, from, to }
    if (to - from >= Math.min(widest, PANEL.enough)) break
  }

  // A narrower panel is taller, and may then reach what its row was clear of.
  const w = Math.max(PANEL.narrowest, Math.min(widest, row.to - row.from))
  const x = (row.from + row.to - w) / 2
  const bounds: Box = [4 + ins.l, 4, W - 4 - ins.r, H - 4]
  for (const obstacles of [blocked, edited]) {
    for (const width of new Set([w, widest, PANEL.narrowest])) {
      const h = width === widest ? least : heightAt(width) || PANEL.height
      const free = nearestFreeRect(x, row.y, width, h, bounds, obstacles)
      if (free) return { x: free[0], y: free[1], w: width, h }
    }
  }
  // No room anywhere: at the end of the screen that is furthest from it.
  const [, top, , bottom] = edited[0]
  return { x: (W - widest) / 2, y: clamp(top + bottom > H ? 0 : H, 4, H - least - 4), w: widest, h: least }
}
