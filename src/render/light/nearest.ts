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

  /**
   * What is there already is not taken twice.
   * @param one a place, and in `w` how far away it is
   */
  offer(one: Vector4): void {
    const { list } = this
    let at = list.length - 1
    if (one.w >= list[at].w) return
    for (const place of list) if (Math.abs(place.x - one.x) + Math.abs(place.z - one.z) < 0.1) return
    for (; at > 0 && list[at - 1].w > one.w; at--) list[at].copy(list[at - 1])
    list[at].copy(one)
  }

  end(): void {
    const { list, fade } = this
    const farthest = list[list.length - 1].w
    for (const place of list) place.w = clamp((farthest - place.w) / fade, 0, 1)
  }
}
