// Speedometer and side mirrors under the player's finger. They only show, so they may lie anywhere.
import { clamp } from '../../../core/math'
import type { CockpitLayout } from '../layout-record'
import {
  type Anchor,
  anchored,
  anchorOf,
  type EditFrame,
  type Movable,
  reachable,
  snapped,
  stretch,
  thousandths,
} from './movable'
import { cornerRange, inRange, sharesOf } from './range'
import { fitSideMirrors, housing, SM_MIN } from './side-mirrors'
import { markSpansScreen, mirrorKey, store } from './slots'
import { largestSpeedometer, MARKS, SP_MIN, speedometerBox, speedometerRange } from './speedometer'

/**
 * The range passed to inRange is also the one that `remember` takes its shares of, so a stored
 * place means the same spot again. The box follows at once because the anchor and the frame are
 * read from it.
 */
function putSpeedometer(layout: CockpitLayout, x: number, y: number): void {
  const { speedometer } = layout
  ;[speedometer.x, speedometer.y] = inRange(x, y, speedometerRange(layout, true))
  layout.spB = speedometerBox(speedometer)
}

/** The corner nearest to the screen's edges; near the top the speedometer grows downwards. */
function speedometerAnchor({ W, H, spB }: CockpitLayout): Anchor & { up: 1 | -1 } {
  const anchor = anchorOf(spB, W)
  // The sum of both edges tells on which half the middle lies. With H 800, a box from 500 to 600
  // gives 1100 and grows up from its lower edge; one from 100 to 200 gives 300 and hangs from its
  // top edge.
  return spB[1] + spB[3] > H ? { ...anchor, up: 1 } : { ...anchor, y: spB[1], up: -1 }
}

export const speedometerMoves: Movable = {
  place: ({ speedometer: { x, y, u } }) => [x, y, u],

  remember(layout, places) {
    const { speedometer, slots } = layout
    const [across, down] = sharesOf(speedometer.x, speedometer.y, speedometerRange(layout, true))
    const u = thousandths(speedometer.u)
    // A scale that rounds to 1, such as 0.9996, is left out of the stored place.
    const place: [number, number] | [number, number, number] = u === 1 ? [across, down] : [across, down, u]
    store(places, 'speedPos', slots.speed, place)
    markSpansScreen(places, slots, 'speed')
    // The pair that `arrange` builds from the save, entered here so that the record agrees before
    // the next layout pass.
    speedometer.saved = { place, manual: true }
  },

  move(layout, from) {
    // Read once at the grab: each step adds the finger's whole way to this start, so a control
    // held back at the range's edge doesn't lag behind when the finger returns.
    const { x, y } = layout.speedometer
    return to => putSpeedometer(layout, x + to.x - from.x, y + to.y - from.y)
  },

  size(layout, from) {
    const { speedometer } = layout
    const { w, h, s, u } = speedometer
    const anchor = speedometerAnchor(layout)
    return to => {
      speedometer.u = snapped(clamp(u * stretch(anchor, from, to, anchor.up), SP_MIN, largestSpeedometer(layout)))
      const k = s * speedometer.u
      // The corner lies MARKS * k below the box's top. Growing up, the lower edge stays put and
      // the corner ends h * k above it; growing down, the height is 0 and the top stays.
      const [x, top] = anchored(anchor, w * k, anchor.up > 0 ? (h + MARKS) * k : 0)
      putSpeedometer(layout, x, top + MARKS * k)
    }
  },
}

export function speedometerFrame(layout: CockpitLayout): EditFrame {
  const [left, top, right, bottom] = layout.spB
  const { inwards, up } = speedometerAnchor(layout)
  return {
    box: layout.spB,
    grip: reachable((left + right) / 2, (layout.speedometer.y + bottom) / 2, layout),
    size: reachable(inwards > 0 ? right : left, up > 0 ? top : bottom, layout),
    rising: inwards === up,
  }
}

export function mirrorMoves(side: 'l' | 'r'): Movable {
  function put({ sm }: CockpitLayout, x: number, y: number, s: number): void {
    const corner = inRange(x, y, cornerRange([0, 0, sm.w0 * s, sm.h0 * s], sm.bounds))
    sm[side] = { x: corner[0], y: corner[1], s }
    fitSideMirrors(sm)
  }

  return {
    place: ({ sm }) => [sm[side].x, sm[side].y, sm[side].s],

    remember({ W, H, sm, slots }, places) {
      const [left, top, right, bottom] = housing(sm, side)
      // Shares of the whole screen for the housing's middle, unlike the speedometer's corner
      // within its range; the scale is stored even at 1.
      const middle = sharesOf((left + right) / 2, (top + bottom) / 2, { x0: 0, x1: W, y0: 0, y1: H })
      store(places, 'sideMirrorPos', mirrorKey(slots, side), [...middle, thousandths(sm[side].s)])
    },

    move(layout, from) {
      const { x, y, s } = layout.sm[side]
      return to => put(layout, x + to.x - from.x, y + to.y - from.y, s)
    },

    size(layout, from) {
      const { sm, W } = layout
      const { w0, h0, bounds, sMax } = sm
      const s0 = sm[side].s
      const anchor = anchorOf(housing(sm, side), W)
      const beside = anchor.inwards > 0 ? bounds[2] - anchor.x : anchor.x - bounds[0]
      // The scale at which the growing mirror meets the upper or side bound. With 240 px above for
      // h0 80 and 100 px beside for w0 50, that is min(3, 2) = 2.
      const room = Math.min((anchor.y - bounds[1]) / h0, beside / w0)
      return to => {
        // The room limits after snapping: with room for 0.98, a wanted 0.99 snaps to 1 and comes
        // back to 0.98. SM_MIN comes last and wins even over the room.
        const s = Math.max(SM_MIN, Math.min(room, snapped(clamp(s0 * stretch(anchor, from, to), SM_MIN, sMax))))
        put(layout, ...anchored(anchor, w0 * s, h0 * s), s)
      }
    },
  }
}

export function mirrorFrame(layout: CockpitLayout, side: 'l' | 'r'): EditFrame {
  const box = housing(layout.sm, side)
  const [left, top, right, bottom] = box
  // Mirrors grow only upwards, so the side of the screen alone decides the arrow.
  const rising = anchorOf(box, layout.W).inwards > 0
  const grip = reachable((left + right) / 2, (top + bottom) / 2, layout)
  return { box, grip, size: reachable(rising ? right : left, top, layout), rising }
}
