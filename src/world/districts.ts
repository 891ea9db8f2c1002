// What a part of town is made of.
import type { District } from './constants'
import type { RoadsideObject } from './roadside-objects'
import type { World } from './world'

/** The old town is picked less often than the others. */
const OLD_W = 0.38

/** The next district, never `cur` (-1 picks among all), from one number `u` in [0, 1). */
export function pickDist(cur: number, u: number): District {
  const others = ([0, 1, 2, 3] as District[]).filter(d => d !== cur)
  const weight = (d: District): number => (d === 0 ? OLD_W : 1)
  let left = u * others.reduce<number>((sum, d) => sum + weight(d), 0)
  for (const d of others) {
    left -= weight(d)
    if (left < 0) return d
  }
  return others.at(-1)!
}

/** Weights of the roadside tiles: frontage and back row, in the order of the tiles. */
export interface TileWeights {
  F: readonly number[]
  B: readonly number[]
}

/** A furnished cell of the roadside, with what stands in it. */
export interface Cell {
  side: -1 | 1
  z0: number
  z1: number
  F: number
  B: number
  S: number
  made: RoadsideObject[]
}

/** Districts of a map's streets: weights of their own, and a last hand on every cell. */
export interface Hood extends TileWeights {
  S?: readonly number[]
  dress(world: World, cell: Cell): void
}

export const DISTRICTS: readonly TileWeights[] = [
  // F: shop, old houses, residential, office, mall (2), park, gas station, building site, alley
  // B: nothing, tower, mid-rise, trees, crane
  { F: [4, 8, 2, 0, 0, 0, 1.2, 0.5, 0.3, 2.5], B: [3, 0.5, 2, 3, 0.2] },
  { F: [4, 0.8, 7, 0.8, 0.4, 0.4, 1.8, 0.8, 0.8, 0.6], B: [1, 5, 3, 2, 0.5] },
  { F: [2.5, 0, 1.5, 8, 1.4, 1.4, 1.2, 0.3, 1.2, 0], B: [1.5, 8, 1, 0.6, 0.6] },
  { F: [3, 0, 3.5, 3, 0.6, 0.6, 1.5, 1, 2, 0], B: [2, 4, 2, 1.5, 1] },
]

/** The sidewalk is the same everywhere: trees, bus shelter, bikes, kiosk, plain, driveway, hedge. */
export const S_W: readonly number[] = [6, 0.9, 1.6, 0.7, 2, 1, 3]
