import { PLAZA } from '../../../world/highway/plaza-outline'

/** m: the barrier turns inside the right edge of the island to the left of its lane */
const INSIDE = 0.15

/** Lateral positions of the barriers' pivots, in the order of the plaza's lanes. */
export const TOLL_PIVOTS: readonly number[] = PLAZA.LANES.map(lane => {
  const island = PLAZA.ISLANDS.filter(u => u < lane).at(-1)!
  return island + PLAZA.ISL - INSIDE
})
