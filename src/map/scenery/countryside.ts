// The land beside a road between cities, as the generators of its trees, plants and woods see it.

import { strHash } from '../../core/hash'
import { type Random, rng } from '../../core/random'
import type { Sliced } from '../../core/sliced'
import { network } from '../network/build'
import type { MapEdge } from '../network/types'
import { byStart, type LayoutItem, type Side } from './items'
import { noise1 } from './noise'

export interface Countryside {
  edge: MapEdge
  /** centre-line metres */
  c0: number
  c1: number
  /** m from the middle of the own lanes: to where things may grow on each side, and to the centre line */
  right: number
  left: number
  off: number
  /** whether something else stands within `radius` */
  blocked(c: number, u: number, radius: number): boolean
}

/** One side of it. */
export interface Verge extends Countryside {
  side: Side
  /** m, where things may grow */
  from: number
  R: Random
  /** @param salts for the right side and for the left */
  noise(step: number, ...salts: [number, number]): (c: number) => number
  /** m from `from` to the nearest water; infinite where there is none */
  waterGap(c: number): number
  items: LayoutItem[]
}

/** Grows the right side, then the left, from one stream that follows from `what` and the edge. */
export function* bothSides(land: Countryside, what: string, grow: (verge: Verge) => Sliced): Sliced<LayoutItem[]> {
  const { id } = land.edge
  const seed = strHash(`${what}:${id}`)
  const R = rng(seed)
  const items: LayoutItem[] = []
  for (const side of [1, -1] as const) {
    const from = side > 0 ? land.right : land.left
    const noise: Verge['noise'] = (step, right, left) => noise1(seed ^ (side > 0 ? right : left), step)
    const waterGap = (c: number): number => {
      const water = network().shore(id, c)[side > 0 ? 'R' : 'L']
      return water ? Math.max(0, water[0] - side * land.off - from) : Number.POSITIVE_INFINITY
    }
    yield* grow({ ...land, side, from, R, noise, waterGap, items })
  }
  return items.sort(byStart)
}

/** m around a pylon */
const PYLON = 8

/** A test for the houses, walls and pylons among `items`. */
export function occupied(items: readonly LayoutItem[]): Countryside['blocked'] {
  const solid = items.filter(({ o }) => o.t === 'box' || o.t === 'pyl')
  return (c, u, radius) =>
    solid.some(({ o, c0, c1 }) => {
      const reach = o.t === 'pyl' ? PYLON + radius : radius
      if (c <= c0 - reach || c >= c1 + reach) return false
      if (o.t === 'pyl') return Math.abs(u - o.u) < reach
      return o.t === 'box' && u < 0 === o.side < 0 && Math.abs(u) > o.u0 - reach && Math.abs(u) < o.u0 + o.d + reach
    })
}
