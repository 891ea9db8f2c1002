// Finds room for a movable control between the other controls of a screen.

/** left, top, right, bottom */
export type Sides = readonly [number, number, number, number]

/** Overlaps below this are rounding noise: boxes that touch are free. Pixels. */
const NOISE = 1e-7

/**
 * The top-left corner nearest to the wanted one at which the box lies inside the bounds and on no obstacle;
 * null when there is no such place.
 */
export function nearestFreeRect(
  x: number,
  y: number,
  width: number,
  height: number,
  bounds: Sides,
  obstacles: readonly Sides[],
): [number, number] | null {
  const [left, top] = bounds
  const right = bounds[2] - width
  const bottom = bounds[3] - height
  if (right < left || bottom < top) return null

  // The best place is the wanted one, or it leans on an edge of the bounds or of an obstacle.
  const xs = [x, left, right]
  const ys = [y, top, bottom]
  for (const [l, t, r, b] of obstacles) {
    xs.push(l - width, r)
    ys.push(t - height, b)
  }

  const blocked = (px: number, py: number): boolean => {
    for (const [l, t, r, b] of obstacles) {
      const across = px + width - l > NOISE && r - px > NOISE
      if (across && py + height - t > NOISE && b - py > NOISE) return true
    }
    return false
  }

  let best = Number.POSITIVE_INFINITY
  let bestX = 0
  let bestY = 0
  for (const wantedX of xs) {
    const px = Math.max(left, Math.min(wantedX, right))
    for (const wantedY of ys) {
      const py = Math.max(top, Math.min(wantedY, bottom))
      const distance = (px - x) ** 2 + (py - y) ** 2
      if (distance < best && !blocked(px, py)) {
        best = distance
        bestX = px
        bestY = py
      }
    }
  }
  return best < Number.POSITIVE_INFINITY ? [bestX, bestY] : null
}
