// Far ground of one scenery must not cover the road of another.

import type { Segment } from '../../world/segments'
import type { Point } from '../geometry'

/** Cuts a triangle of ground: what remains are convex pieces beside the roads. */
export interface TerrainMask {
  (triangle: readonly Point[], ownRoad?: Segment): readonly (readonly Point[])[]
  /** world coordinates: only roads that begin in here take part */
  bounds: readonly [x0: number, x1: number, z0: number, z1: number]
  /** changes when any of those roads does */
  signature(): string
}
