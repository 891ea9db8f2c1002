// The pedal group at the place that the player chose, and under his finger.
import { clamp } from '../../../core/math'
import { nearestFreeRect } from '../../kit/gestures/free-place'
import type { Box, CockpitLayout } from '../layout-record'
import { collide, grown } from './boxes'
import { anchored, anchorOf, type EditFrame, growth, largestFit, type Movable, reachable, snapped } from './movable'
import { PEDAL_MARGIN, pedalBoxes, pedalShape, solidPedals } from './pedals'
import { HANDLES, phoneBox } from './phone'
import { type Corner, cornerRange, inRange, screenEdges } from './range'
import { type Places, store } from './slots'
import { placedParts } from './wheel'

const rangeAt = (layout: CockpitLayout, s: number) => {
  const { w, h } = pedalShape(layout.pedals, s)
  return cornerRange([0, 0, w, h], screenEdges(layout))
}

/** The free corner nearest to the wanted one. Wheel and phone may stand in the empty part of the cruise row. */
function fitPedals(layout: CockpitLayout, [x, y]: Corner, s: number, buttons: readonly Box[] = []): Corner | null {
  const { pedals, wu, ph, setB } = layout
  const shape = pedalShape(pedals, s)
  const spaced = (boxes: readonly Box[]) => boxes.map(box => grown(box, PEDAL_MARGIN))
  // The phone keeps the same distance from the pedals: whichever moves, the other one stays.
  const controls = [...spaced(placedParts(wu)), grown(phoneBox(ph), HANDLES, PEDAL_MARGIN)]
  /** Where the corner may not go if the part is to stay clear. */
  const forbidden = (blocks: readonly Box[], part: Box) =>
    blocks.map((block): Box => [block[0] - part[2], block[1] - part[3], block[2] - part[0], block[3] - part[1]])
  const { x0, y0, x1, y1 } = rangeAt(layout, s)
  return nearestFreeRect(
    x,
    y,
    0,
    0,
    [x0, y0, x1, y1],
    [
      ...forbidden(spaced(setB ? [setB, ...buttons] : buttons), [0, 0, shape.w, shape.h]),
      ...solidPedals(pedals, shape).flatMap(part => forbidden(controls, part)),
    ],
  )
}

function put(layout: CockpitLayout, [x, y]: Corner, s: number): void {
  Object.assign(layout, pedalBoxes(Object.assign(layout.pedals, { x, y, s })))
}

/** @param provisional wheel and phone have no place yet: the group only keeps to the screen */
export function restorePedals(layout: CockpitLayout, places: Places, provisional = false): void {
  const { W, H, pedals, slots } = layout
  const usual: Corner = [pedals.dx, pedals.dy]
  const saved = places.pedalLayout?.[slots.pedals]
  if (!saved) {
    put(layout, usual, 1)
    return
  }
  const s = clamp(saved[2], pedals.sMin, pedals.sMax)
  const { w, h } = pedalShape(pedals, s)
  const wanted: Corner = [saved[0] * W - w / 2, saved[1] * H - h]
  const place = provisional ? inRange(...wanted, rangeAt(layout, s)) : fitPedals(layout, wanted, s)
  if (place) put(layout, place, s)
  else put(layout, fitPedals(layout, usual, 1) ?? usual, 1)
}

/** An old layout that covers one of them must not lock the group. */
const inTheWay = ({ pedalB, phHandlesB }: CockpitLayout, buttons: readonly Box[]): Box[] =>
  [...buttons, phHandlesB].filter(button => !collide(button, grown(pedalB, PEDAL_MARGIN)))

export const pedalMoves: Movable = {
  place: ({ pedals }) => [pedals.x, pedals.y, pedals.s],

  remember({ W, H, pedalB: [left, , right, bottom], pedals, slots }, places) {
    store(places, 'pedalLayout', slots.pedals, [(left + right) / 2 / W, bottom / H, pedals.s])
  },

  /** The drive is paused: the group may jump past what is in its way. */
  move(layout, from, buttons) {
    const { x, y, s } = layout.pedals
    const more = inTheWay(layout, buttons)
    return to => {
      const place = fitPedals(layout, [x + to.x - from.x, y + to.y - from.y], s, more)
      if (place) put(layout, place, s)
    }
  },

  size(layout, from, buttons) {
    const { pedals } = layout
    const s0 = pedals.s
    const anchor = anchorOf(layout.pedalB, layout.W)
    const more = inTheWay(layout, buttons)

    /** Growing may push the group aside a little. */
    function fit(s: number) {
      const { w, h } = pedalShape(pedals, s)
      const [x, y] = anchored(anchor, w, h)
      const place = fitPedals(layout, [x, y], s, more)
      const allowed = Math.max(0, s - s0) * (pedals.w + pedals.h) * 2.5 + 2
      return place && Math.abs(place[0] - x) + Math.abs(place[1] - y) <= allowed ? place : null
    }

    return to => {
      const wanted = snapped(clamp(s0 + growth(anchor, from, to, pedals), pedals.sMin, pedals.sMax))
      const found = largestFit(pedals.s, wanted, 10, fit)
      if (found) put(layout, [found.x, found.y], found.s)
    }
  },
}

export function pedalFrame(layout: CockpitLayout): EditFrame {
  const [left, top, right, bottom] = layout.pedalB
  const rising = anchorOf(layout.pedalB, layout.W).inwards > 0
  const size = reachable(rising ? right : left, top - 24, layout)
  return {
    box: layout.pedalB,
    grip: [(left + right) / 2, (top + bottom) / 2],
    size,
    rising,
    handleScale: layout.pedals.k,
  }
}
