// The phone under the player's finger.
import { clamp } from '../../../core/math'
import type { Box, CockpitLayout } from '../layout-record'
import { grown } from './boxes'
import { anchored, anchorOf, growth, largestFit, type Movable } from './movable'
import { pedalMoves } from './pedal-moves'
import {
  PH_GAP,
  PH_SMIN,
  phoneBox,
  phoneObstacles,
  phoneOffWheel,
  phoneRange,
  phoneSize,
  placePhone,
  usualScale,
} from './phone'
import { type Corner, sharesOf } from './range'
import { covers, slide } from './slide'
import { hasMoved, markSpansScreen, store } from './slots'
import { rememberWheel } from './wheel-moves'

const obstaclesOf = (layout: CockpitLayout, buttons: readonly Box[]): Box[] => [
  ...phoneObstacles(layout),
  ...buttons.map(button => grown(button, PH_GAP)),
]

export const phoneMoves: Movable = {
  place: ({ ph }) => [ph.x, ph.y, ph.s],

  remember(layout, places) {
    const { ph, slots } = layout
    phoneOffWheel(layout)
    // Pedals that had to make way must not come back over the phone.
    if (hasMoved(places, slots, 'pedals')) {
      pedalMoves.remember(layout, places)
      rememberWheel(layout, places)
    }
    store(places, 'phPos', slots.phone, sharesOf(ph.x, ph.y, phoneRange(ph)))
    store(places, 'phScale', slots.phone, ph.s === usualScale(ph) ? undefined : ph.s)
    markSpansScreen(places, slots, 'phone')
    layout.wu.phone = null
  },

  move(layout, from, buttons) {
    const { ph } = layout
    const { x, y, vw, vh } = ph
    const body: Box[] = [[0, 0, vw, vh]]
    // It stands on whole pixels: rounding must not push it into what it has just stopped at, and so set it loose.
    const obstacles = obstaclesOf(layout, buttons)
    const whole = obstacles.map(
      ([x0, y0, x1, y1]): Box => [Math.floor(x0 - vw) + vw, Math.floor(y0 - vh) + vh, Math.ceil(x1), Math.ceil(y1)],
    )
    return to => {
      const wanted: Corner = [Math.round(x + to.x - from.x), Math.round(y + to.y - from.y)]
      const isStuck = covers(ph.x, ph.y, body, obstacles)
      placePhone(layout, ...(isStuck ? wanted : slide([ph.x, ph.y], wanted, body, whole, phoneRange(ph))))
    }
  },

  /** A phone that covers something already may shrink, but not grow. */
  size(layout, from, buttons) {
    const { W, H, ph } = layout
    const s0 = ph.s
    const anchor = anchorOf(phoneBox(ph), W)
    const obstacles = obstaclesOf(layout, buttons)

    /** Gives the phone that scale. @returns its corner, if it may have it */
    function resize(s: number): Corner | null {
      Object.assign(ph, phoneSize(ph, s, W, H))
      placePhone(layout, ...anchored(anchor, ph.vw, ph.vh))
      return s > s0 && covers(0, 0, [phoneBox(ph)], obstacles) ? null : [ph.x, ph.y]
    }

    return to => {
      const wanted = clamp(s0 + growth(anchor, from, to, ph), PH_SMIN, ph.sMax)
      resize(largestFit(s0, wanted, 8, resize)?.s ?? s0)
    }
  },
}
