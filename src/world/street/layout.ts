import { pickDist } from '../districts'
import type { World } from '../world'

export const layout = {
  /** Furnishes both sides of `len` segments. The district may change here, and that belongs to the road. */
  street(i0: number, len: number): void {
    if (this.rs() < 0.4) this.dist = pickDist(this.dist, this.rs())
    for (let i = i0; i < i0 + len; i++) this.seg(i).dist = this.dist
  },
} satisfies ThisType<World>
