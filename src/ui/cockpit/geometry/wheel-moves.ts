// The wheel assembly under the player's finger.
import { clamp } from '../../../core/math'
import type { Box, CockpitLayout } from '../layout-record'
import { around, collide, grown } from './boxes'
import { clearPlace } from './clear-place'
import { anchored, anchorOf, type EditFrame, largestFit, type Movable, reachable, snapped, stretch } from './movable'
import { phoneBox } from './phone'
import { inRange, sharesOf } from './range'
import { covers, slide } from './slide'
import { markSpansScreen, type Places, store } from './slots'
import { MARGIN, placedParts, wheelObstacles, wheelParts, wheelRange } from './wheel'

/**
 * From its first move on the assembly has the whole screen, and keeps off the phone and the buttons too, but for those that
 * it covers already: an old layout must not lock it.
 */
function loosen(layout: CockpitLayout, buttons: readonly Box[]): Box[] {
  const { wu, ph } = layout
  Object.assign(wu, { manual: true, lpShift: 0 })
  const more = [...buttons, phoneBox(ph)].map(box => grown(box, MARGIN))
  return [...wheelObstacles(layout), ...more.filter(box => !placedParts(wu).some(part => collide(part, box)))]
}

/** In the range that it stands in now. */
export function rememberWheel(layout: CockpitLayout, places: Places): void {
  const { wu, slots } = layout
  const scale = wu.s / wu.k
  store(places, 'whPos', slots.wheel, sharesOf(wu.x, wu.y, wheelRange(layout, wu.s)))
  store(places, 'whScale', slots.wheel, Math.abs(scale - 1) < 1e-6 ? undefined : Math.min(scale, 2))
  if (wu.manual) markSpansScreen(places, slots, 'wheel')
}

export const wheelMoves: Movable = {
  place: ({ wu }) => [wu.x, wu.y, wu.s],
  remember: rememberWheel,

  move(layout, from, buttons) {
    const { wu } = layout
    const [x0, y0] = [wu.x, wu.y]
    let obstacles: Box[] | undefined
    return to => {
      obstacles ??= loosen(layout, buttons)
      const [parts, range] = [wheelParts(wu, wu.s), wheelRange(layout, wu.s)]
      const end = slide([wu.x, wu.y], [x0 + to.x - from.x, y0 + to.y - from.y], parts, obstacles, range)
      const place = covers(...end, parts, obstacles) ? clearPlace(...end, parts, obstacles, range) : end
      // On a screen too small for everything it follows the finger until it is free.
      ;[wu.x, wu.y] = place ?? (covers(wu.x, wu.y, parts, obstacles) ? end : [wu.x, wu.y])
    }
  },

  size(layout, from, buttons) {
    const { wu } = layout
    const [disc] = placedParts(wu)
    const anchor = anchorOf(disc, layout.W)
    const [s0, ws0] = [wu.s, disc[2] - disc[0]]
    let obstacles: Box[] | undefined

    /** It may step aside about as far as it has grown: far too little to get past the pedals. */
    function fit(s: number) {
      const ws = Math.round(wu.ws0 * s)
      const [x, y] = anchored(anchor, ws, ws)
      const range = wheelRange(layout, s)
      const place = clearPlace(x, y, wheelParts(wu, s), obstacles!, range)
      const off = ([px, py]: readonly number[]) => Math.abs(px - x) + Math.abs(py - y)
      return place && off(place) <= Math.max(0, ws - ws0) * 2.5 + 2 + off(inRange(x, y, range)) ? place : null
    }

    return to => {
      obstacles ??= loosen(layout, buttons)
      const wanted = snapped(clamp(s0 * stretch(anchor, from, to), wu.sMin, wu.sMax), wu.k)
      Object.assign(wu, largestFit(wu.s, wanted, 10, fit))
    }
  },
}

/** The handles lie on the hub, and on the rim towards the middle of the screen. */
export function wheelFrame(layout: CockpitLayout): EditFrame {
  const parts = placedParts(layout.wu)
  const [left, top, right] = parts[0]
  const ws = right - left
  const [x, y] = [left + ws / 2, top + ws / 2]
  const { inwards } = anchorOf(parts[0], layout.W)
  const size = reachable(x + inwards * 0.3 * ws, y - 0.3 * ws, layout)
  return { box: around(parts), grip: [x, y], size, rising: inwards > 0 }
}
