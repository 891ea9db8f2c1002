// Boxes on the rider's screen, in pixels of the app, and how the place of one is kept.
import { isNumber, isRecord } from '../../../core/checks'
import { clamp } from '../../../core/math'
import type { Point } from '../../../ui/kit/gestures/adjust'
import { nearestFreeRect, type Sides } from '../../../ui/kit/gestures/free-place'

export interface Box extends Point {
  w: number
  h: number
}

/** A kept place: shares of the room that the box has to move in, and its size. */
export interface LayoutRow extends Point {
  scale: number
}

/** What the places depend on. */
export interface ScreenFacts {
  W: number
  H: number
  safeTop: number
  rightHand: boolean
  /** the page is turned, and its host keeps a key in the lower left corner */
  backZone: boolean
}

const EDGE = 8

export const boundsOf = ({ W, H, safeTop }: ScreenFacts): Sides => [EDGE, Math.max(EDGE, safeTop), W - EDGE, H - EDGE]

export const sidesOf = ({ x, y, w, h }: Box, margin = 0): Sides => [
  x - margin,
  y - margin,
  x + w + margin,
  y + h + margin,
]

export const overlaps = ({ x, y, w, h }: Box, [left, top, right, bottom]: Sides): boolean =>
  x < right && x + w > left && y < bottom && y + h > top

/** Of whatever the save holds. */
export function validRow(saved: unknown): LayoutRow | null {
  if (!isRecord(saved)) return null
  const { x, y, scale } = saved
  return isNumber(x) && isNumber(y) && isNumber(scale) ? { x, y, scale } : null
}

export const rowOf = ({ x, y, w, h }: Box, scale: number, [left, top, right, bottom]: Sides): LayoutRow => ({
  x: clamp((x - left) / Math.max(1, right - left - w), 0, 1),
  y: clamp((y - top) / Math.max(1, bottom - top - h), 0, 1),
  scale: Math.round(scale * 1000) / 1000,
})

export const boxAt = (row: Point, w: number, h: number, [left, top, right, bottom]: Sides): Box => ({
  x: left + clamp(row.x, 0, 1) * Math.max(0, right - left - w),
  y: top + clamp(row.y, 0, 1) * Math.max(0, bottom - top - h),
  w,
  h,
})

/** As near as can be to where it is wanted; null when there is no room. */
export function freeBox(box: Box, bounds: Sides, obstacles: readonly Sides[]): Box | null {
  const corner = nearestFreeRect(box.x, box.y, box.w, box.h, bounds, obstacles)
  return corner && { x: corner[0], y: corner[1], w: box.w, h: box.h }
}

export const heldWithin = (box: Box, [left, top, right, bottom]: Sides): Box => ({
  ...box,
  x: clamp(box.x, left, right - box.w),
  y: clamp(box.y, top, bottom - box.h),
})

/** It keeps its lower corner on the side of the screen's edge. */
export const resized = (box: Box, w: number, h: number, innerRight: boolean): Box => ({
  x: innerRight ? box.x : box.x + box.w - w,
  y: box.y + box.h - h,
  w,
  h,
})

/** Lengths as a style. */
export const pixels = (lengths: Record<string, number>): Record<string, string> =>
  Object.fromEntries(Object.entries(lengths).map(([name, length]) => [name, `${length}px`]))

export const styleOf = ({ x, y, w, h }: Box): Record<string, string> => pixels({ left: x, top: y, width: w, height: h })
