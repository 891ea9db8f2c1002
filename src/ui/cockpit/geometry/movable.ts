// What all controls have in common that the player can move and resize. A finger's way changes the record and shows its own
// control alone; the save is written when the finger leaves, and a layout pass only reads it.
import { clamp } from '../../../core/math'
import type { Box, CockpitLayout } from '../layout-record'
import { type Corner, HANDLE_EDGE } from './range'
import type { Places } from './slots'

export interface Point {
  x: number
  y: number
}

/**
 * A finger takes hold of the control.
 * @param buttons those at the top of the screen, which controls that are pressed keep clear of
 * @returns what each move of the finger does to the layout
 */
export type Grab = (layout: CockpitLayout, from: Point, buttons: readonly Box[]) => (to: Point) => void

export interface Movable {
  move: Grab
  size: Grab
  /** corner and scale */
  place(layout: CockpitLayout): [x: number, y: number, scale: number]
  /** Enters where it stands now. */
  remember(layout: CockpitLayout, places: Places): void
}

/** A control in its edit mode: what the dashed box surrounds, and the middles of its two handles. */
export interface EditFrame {
  box: Box
  grip: Corner
  size: Corner
  /** the size handle's arrow rises to the right */
  rising: boolean
  /** below 1 where the handles keep their phone size on a tablet */
  handleScale?: number
}

export const reachable = (x: number, y: number, { W, H }: CockpitLayout): Corner => [
  clamp(x, HANDLE_EDGE, W - HANDLE_EDGE),
  clamp(y, HANDLE_EDGE, H - HANDLE_EDGE),
]

/** A control grows from its lower corner at the screen's edge: up, and towards the middle. */
export interface Anchor extends Point {
  /** 1 where the middle lies to the right, else -1 */
  inwards: 1 | -1
}

export const anchorOf = ([left, , right, bottom]: Box, W: number): Anchor =>
  (left + right) / 2 < W / 2 ? { x: left, y: bottom, inwards: 1 } : { x: right, y: bottom, inwards: -1 }

export const anchored = ({ x, y, inwards }: Anchor, width: number, height: number): Corner => [
  inwards > 0 ? x : x - width,
  y - height,
]

/** px; a grab right on the anchor must not divide by nothing */
const LEAST_REACH = 20

/** How many times as far from the anchor the finger is as at first. @param up -1 for a control that grows downwards */
export function stretch({ x, y, inwards }: Anchor, from: Point, to: Point, up = 1): number {
  const reach = (finger: Point) => (finger.x - x) * inwards - (finger.y - y) * up
  return reach(to) / Math.max(LEAST_REACH, reach(from))
}

/** What the finger's way adds to the scale of a control of that size. */
export const growth = ({ inwards }: Anchor, from: Point, to: Point, { w, h }: { w: number; h: number }): number =>
  (((to.x - from.x) * inwards) / w - (to.y - from.y) / h) / 2

/** Within 3 % of its usual size a control takes exactly that. */
export const snapped = (scale: number, usual = 1): number => (Math.abs(scale - usual) < 0.03 * usual ? usual : scale)

export const thousandths = (scale: number): number => Math.round(scale * 1000) / 1000

/** The wanted scale with its corner, or the nearest one on the way from `good` that fits; null when none does. */
export function largestFit(
  good: number,
  wanted: number,
  halvings: number,
  cornerFor: (scale: number) => Corner | null,
): { x: number; y: number; s: number } | null {
  const at = (s: number) => {
    const corner = cornerFor(s)
    return corner && { x: corner[0], y: corner[1], s }
  }
  let best = at(wanted)
  if (best) return best
  for (let [fits, fails, round] = [good, wanted, 0]; round < halvings; round++) {
    const middle = (fits + fails) / 2
    const found = at(middle)
    if (found) [best, fits] = [found, middle]
    else fails = middle
  }
  return best
}
