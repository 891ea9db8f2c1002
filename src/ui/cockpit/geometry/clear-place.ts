// Finds the nearest place where something that is held together touches nothing else.
import { clamp } from '../../../core/math'
import type { Box } from '../layout-record'
import { collide, moved } from './boxes'
import type { Range } from './range'

/** Two pushes lead around any corner of the cockpit; more would carry a control across the screen. */
const PUSHES = 2

/**
 * Pushes the parts off the obstacles they cover, edge to edge, and answers with the free corner nearest to the wanted
 * one; null when two pushes in a row free them nowhere.
 * @param parts relative to the corner
 * @param whole the corner stands on whole pixels
 */
export function clearPlace(
  x: number,
  y: number,
  parts: readonly Box[],
  obstacles: readonly Box[],
  { x0, x1, y0, y1 }: Range,
  whole = false,
): [number, number] | null {
  const [down, up] = whole ? [Math.floor, Math.ceil] : [Number, Number]
  const within = (px: number, py: number): [number, number] => {
    const place: [number, number] = [clamp(px, x0, x1), clamp(py, y0, y1)]
    return whole ? [Math.round(place[0]), Math.round(place[1])] : place
  }

  let best: [number, number] | null = null
  let nearest = Number.POSITIVE_INFINITY
  let places = [within(x, y)]
  for (let push = 0; push <= PUSHES; push++) {
    const next: [number, number][] = []
    for (const [px, py] of places) {
      let free = true
      for (const part of parts) {
        const placed = moved(part, px, py)
        for (const block of obstacles) {
          if (!collide(placed, block)) continue
          free = false
          next.push(
            within(down(block[0] - part[2]), py),
            within(up(block[2] - part[0]), py),
            within(px, down(block[1] - part[3])),
            within(px, up(block[3] - part[1])),
          )
        }
      }
      const distance = (px - x) ** 2 + (py - y) ** 2
      if (free && distance < nearest) {
        nearest = distance
        best = [px, py]
      }
    }
    places = next
  }
  return best
}
