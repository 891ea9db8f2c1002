// Where a control's corner may stand, and its place as shares of that: these fit every screen.
import { clamp } from '../../../core/math'
import type { Box } from '../layout-record'

export type Corner = [x: number, y: number]

export interface Range {
  x0: number
  x1: number
  y0: number
  y1: number
}

/** Controls that the player placed himself keep this distance from the screen's edges. */
export const CONTROL_EDGE = 5
/** A drag that begins nearer to an edge is taken by the system as "back". */
export const HANDLE_EDGE = 40

export const screenEdges = ({ W, H }: { W: number; H: number }): Box => [
  CONTROL_EDGE,
  CONTROL_EDGE,
  W - CONTROL_EDGE,
  H - CONTROL_EDGE,
]

/** Keeps something inside the edges. @param extent relative to its corner */
export const cornerRange = ([x0, y0, x1, y1]: Box, [left, top, right, bottom]: Box): Range => ({
  x0: left - x0,
  x1: Math.max(left - x0, right - x1),
  y0: top - y0,
  y1: Math.max(top - y0, bottom - y1),
})

export const inRange = (x: number, y: number, { x0, x1, y0, y1 }: Range): Corner => [clamp(x, x0, x1), clamp(y, y0, y1)]

const share = (at: number, from: number, to: number): number => (to > from ? clamp((at - from) / (to - from), 0, 1) : 0)

export const sharesOf = (x: number, y: number, { x0, x1, y0, y1 }: Range): Corner => [
  share(x, x0, x1),
  share(y, y0, y1),
]

export const cornerAt = ([across, down]: readonly number[], { x0, x1, y0, y1 }: Range): Corner => [
  x0 + across * (x1 - x0),
  y0 + down * (y1 - y0),
]
