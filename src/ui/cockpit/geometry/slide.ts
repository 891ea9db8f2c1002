// A dragged control slides along what is in its way, and never jumps across it.
import type { Box } from '../layout-record'
import { collide, moved } from './boxes'
import { type Corner, inRange, type Range } from './range'

/** px; a small button that only grazes the control is passed by stepping aside */
const SIDE_STEPS = [8, -8, 16, -16, 24, -24]
/** px within which edges touch */
const TOUCH = 0.5

export const covers = (x: number, y: number, parts: readonly Box[], obstacles: readonly Box[]): boolean =>
  parts.some(part => obstacles.some(block => collide(moved(part, x, y), block)))

/** The corner nearest to the wanted one that can be reached. @param parts relative to the corner */
export function slide(
  from: Corner,
  to: Corner,
  parts: readonly Box[],
  obstacles: readonly Box[],
  range: Range,
): Corner {
  /** Along one axis, as far as it goes. */
  function sweep(start: Corner, axis: 0 | 1, wanted: number): Corner {
    const other = 1 - axis
    let goal = inRange(wanted, wanted, range)[axis]
    const forwards = goal > start[axis]
    for (const part of parts) {
      for (const block of obstacles) {
        const [near, far] = [start[other] + part[other], start[other] + part[other + 2]]
        if (near >= block[other + 2] - 1e-7 || far <= block[other] + 1e-7) continue
        const [before, behind] = [block[axis] - part[axis + 2], block[axis + 2] - part[axis]]
        if (forwards && start[axis] <= before + TOUCH) goal = Math.min(goal, before)
        if (!forwards && start[axis] >= behind - TOUCH) goal = Math.max(goal, behind)
      }
    }
    return axis ? [start[0], goal] : [goal, start[1]]
  }

  let best = from
  let nearest = Number.POSITIVE_INFINITY
  function attempt(step: number): void {
    for (const [first, second] of [
      [0, 1],
      [1, 0],
    ] as const) {
      const start = step ? sweep(from, second, from[second] + step) : from
      const end = sweep(sweep(start, first, to[first]), second, to[second])
      const distance = (end[0] - to[0]) ** 2 + (end[1] - to[1]) ** 2
      if (distance >= nearest - 0.01) continue
      nearest = distance
      best = end
    }
  }

  attempt(0)
  if (nearest > TOUCH ** 2) for (const step of SIDE_STEPS) attempt(step)
  return best
}
