// Where the rider's phone lies, with its column of buttons and its icon.
import { clamp } from '../../../core/math'
import type { Point } from '../../../ui/kit/gestures/adjust'
import type { Sides } from '../../../ui/kit/gestures/free-place'
import { type Box, boundsOf, boxAt, freeBox, heldWithin, type LayoutRow, type ScreenFacts, sidesOf } from './box'

/** As it is drawn, before it is scaled. */
export const PHONE = { w: 200, h: 420, low: 226 }
const TOOLBAR = { w: 48, h: 144 }
const ICON = 48
const SCALE = { least: 0.4, smallest: 0.55, most: 1.15 }
/** What the buttons take: at the side in landscape, at the bottom in portrait. */
const BUTTONS = { beside: 120, below: 198 }
const OVER_BACK_KEY = 56
const BESIDE_BACK_KEY = 90

export interface PhoneBox extends Box {
  scale: number
  min: number
  max: number
  /** the middle of the screen lies to its right */
  innerRight: boolean
  toolbar: Box
  bubble: Box
  /** of a message while it is folded: towards the middle of the screen */
  besideIcon: { top: number; left: number } | { top: number; right: number }
}

/** On the side of the buttons, clear of them. */
export function phoneDefaultBox({ W, H, safeTop, rightHand, backZone }: ScreenFacts): Box & { scale: number } {
  const land = W > H
  const bottom = H - (backZone && rightHand ? OVER_BACK_KEY : 0) - (land ? 16 : BUTTONS.below)
  const top = land ? Math.max(8, bottom - (H - 104)) : safeTop + 64
  const fitting = Math.min((bottom - top) / PHONE.h, land ? SCALE.most : (W * 0.46) / PHONE.w)
  const scale = clamp(fitting, SCALE.least, SCALE.most)
  const [w, h] = [PHONE.w * scale, PHONE.h * scale]
  // The buttons themselves stand further in where the back key is.
  const margin = land ? BUTTONS.beside + (backZone && rightHand ? BESIDE_BACK_KEY : 0) : 10
  const [x, y] = [rightHand ? margin : W - margin - w, bottom - h].map(Math.round)
  return { x: x!, y: y!, w: Math.round(w), h: Math.round(h), scale: Math.round(scale * 1000) / 1000 }
}

/** A kept place that has no room any more gives the default. */
export function layoutDeliveryPhone(
  screen: ScreenFacts,
  obstacles: readonly Sides[],
  row: LayoutRow | null,
  icon?: Point | null,
  low = false,
): PhoneBox {
  const usual = phoneDefaultBox(screen)
  const bounds = boundsOf(screen)
  const max = Math.min(SCALE.most, (bounds[2] - bounds[0]) / PHONE.w, (bounds[3] - bounds[1]) / PHONE.h)
  const min = Math.min(usual.scale, SCALE.smallest, max)
  const scale = clamp((row ?? usual).scale, min, max)
  const [w, h] = [PHONE.w * scale, PHONE.h * scale]
  const whole = row ? freeBox(boxAt(row, w, h, bounds), bounds, obstacles) : heldWithin({ ...usual, w, h }, bounds)
  if (!whole) return layoutDeliveryPhone(screen, obstacles, null, icon, low)

  const box = low ? { ...whole, y: whole.y + h - PHONE.low * scale, h: PHONE.low * scale } : whole
  const innerRight = box.x + w / 2 < screen.W / 2
  const free = (wanted: Box, avoid: readonly Sides[]) => freeBox(wanted, bounds, avoid) ?? heldWithin(wanted, bounds)
  // A low phone has only the lowest button of the column: it stands on the phone, not on the floor beside it.
  const toolbar = low
    ? { x: innerRight ? box.x + box.w - TOOLBAR.w : box.x, y: box.y - TOOLBAR.h - 2, ...TOOLBAR }
    : { x: innerRight ? box.x + box.w + 2 : box.x - TOOLBAR.w - 2, y: box.y, ...TOOLBAR }
  const corner = { x: innerRight ? box.x : box.x + w - ICON, y: box.y + box.h - ICON, w: ICON, h: ICON }
  const bubble = free(icon ? boxAt(icon, ICON, ICON, bounds) : corner, obstacles)
  const beside = bubble.x + ICON / 2 < screen.W / 2 ? { left: bubble.x + ICON + 8 } : { right: screen.W - bubble.x + 8 }
  return {
    ...box,
    ...{ scale, min, max, innerRight },
    toolbar: free(toolbar, [...obstacles, sidesOf(box)]),
    bubble,
    besideIcon: { top: bubble.y, ...beside },
  }
}

/** What there is to see of it. */
export const phoneParts = (phone: PhoneBox, collapsed: boolean): Box[] =>
  collapsed ? [phone.bubble] : [phone, phone.toolbar]
