// The few things of a kind that a shader is told of: the nearest.
import type { Vector4 } from 'three'
import { clamp } from '../../core/math'

/** Fills a shader's list with places, each with its strength in `w`. The farthest fades, or each would pop in. */
export class NearestFew {
  /** @param reach m up to which things count, and `fade` m over which the farthest does */
  constructor(
    private readonly list: readonly Vector4[],
    private readonly reach: number,
    private readonly fade: number,
  ) {}

  begin(): void {
    for (const place of this.list) place.set(0, 0, 0, this.reach)
  }

  /** What is there already is not taken twice. */
  offer(x: number, y: number, z: number, away: number): void {
    const { list } = this
    let at = list.length - 1
    if (away >= list[at].w) return
    for (const place of list) if (Math.abs(place.x - x) + Math.abs(place.z - z) < 0.1) return
    for (; at > 0 && list[at - 1].w > away; at--) list[at].copy(list[at - 1])
    list[at].set(x, y, z, away)
  }

  end(): void {
    const { list, fade } = this
    const farthest = list[list.length - 1].w
    for (const place of list) place.w = clamp((farthest - place.w) / fade, 0, 1)
  }
}
