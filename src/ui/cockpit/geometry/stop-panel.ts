// The panel of a bus stop takes the room that the controls leave.
import { nearestFreeRect } from '../../kit/gestures/free-place'
import type { Box, CockpitLayout, Rect } from '../layout-record'
import { boxAt, grown } from './boxes'
import { cornerRange, inRange } from './range'
import { placedParts } from './wheel'

/** px */
const HEIGHTS = [132, 124, 116]
const NARROWEST = 164
const STEP = 8

/**
 * @param cardOffset of the phone's card from the top of its content
 * @returns with `fits` false the smallest panel, which covers controls
 */
export function stopPanelPlace(layout: CockpitLayout, cardOffset: number): Rect & { fits: boolean } {
  const { W, H, land, ins, wl, safeTop, wu, ph, phHandlesB, pedalB, kingB, spB, spDefaultB } = layout
  const widest = Math.min(land ? 360 : 340, W - ins.l - ins.r - 24)
  const phoneFrom = (top: number): Box => grown([ph.x, ph.y + top, ph.x + ph.vw, ph.y + ph.vh], 6)
  const taken = [...placedParts(wu), pedalB, kingB, spB, wu.back].flatMap(box => (box ? [grown(box, 6)] : []))
  const bounds: Box = [12 + ins.l, safeTop + 12, W - 12 - ins.r, H - 12 - ins.b]
  const x = land ? (wl ? W - widest - ins.r - 12 : ins.l + 12) : (W - widest + ins.l - ins.r) / 2
  const y = land ? 84 : spDefaultB[3] + 8

  // The queue stands beside the bus, and is seen only in a side mirror. The phone says much the same as the panel.
  // Where room is short the mirrors are given up, then the phone's handles, its strip and map, and its card.
  const mirrors = layout.sm?.rects.map(it => grown(boxAt(it.x, it.y, it.w, it.h), 6)) ?? []
  const [phone, card] = [phoneFrom(0), phoneFrom((cardOffset * ph.uiS + 5) * ph.s)]
  for (const spared of [[phone, phHandlesB, ...mirrors], [phone, phHandlesB], [phone], [card], []]) {
    const obstacles = [...taken, ...spared]
    for (const h of HEIGHTS) {
      for (let w = widest; w >= NARROWEST; w -= STEP) {
        const free = nearestFreeRect(x, y, w, h, bounds, obstacles)
        if (free) return { x: free[0], y: free[1], w, h, fits: true }
      }
    }
  }
  const [w, h] = [Math.min(widest, NARROWEST), HEIGHTS[2]]
  const corner = inRange(x, y, cornerRange([0, 0, w, h], bounds))
  return { x: corner[0], y: corner[1], w, h, fits: false }
}
