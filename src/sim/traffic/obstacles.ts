// A tunnel or a bridge brings hundreds of pieces of wall, and every car looks at all obstacles in every step: whoever keeps
// to the lanes may pass the walls over.
import type { Obstacle } from '../../world/segments'

interface Sorted {
  /** The world adds to its list at the end, and takes out anywhere: these two tell when it has. */
  length: number
  last: Obstacle | undefined
  withoutWalls: Obstacle[]
  /** m: no wall lies between these */
  left: number
  right: number
}

const known = new WeakMap<readonly Obstacle[], Sorted>()

function sort(all: readonly Obstacle[]): Sorted {
  const sorted: Sorted = { length: all.length, last: all.at(-1), withoutWalls: [], left: -1e9, right: 1e9 }
  for (const o of all) {
    if (o.kind !== 'tunnelWall' && o.kind !== 'bridgeRail') sorted.withoutWalls.push(o)
    else if (o.x < 0) sorted.left = Math.max(sorted.left, o.x)
    else sorted.right = Math.min(sorted.right, o.x)
  }
  known.set(all, sorted)
  return sorted
}

/** At least the obstacles whose middle is nearer to `x` than `reach` metres, in their order. */
export function obstaclesAcross(all: readonly Obstacle[], x: number, reach: number): readonly Obstacle[] {
  if (all.length < 8) return all
  let sorted = known.get(all)
  if (sorted?.length !== all.length || sorted.last !== all[all.length - 1]) sorted = sort(all)
  return x - reach >= sorted.left && x + reach <= sorted.right ? sorted.withoutWalls : all
}
