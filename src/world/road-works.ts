import { C } from './constants'
import { SIGN_U } from './limits'
import type { RoadsideObject } from './roadside-objects'
import type { World } from './world'

/** From the lane's centre to its cones. */
const CONE_U = 1.35

export const roadWorks = {
  /** Closes the lane centred at `x` from `z` on; `opposite` when it belongs to the oncoming traffic. */
  roadWork(z: number, x: number, len: number, opposite?: boolean): void {
    this.obst.push({ kind: 'work', z, x, v: 0, len, w: 2.7, parked: true, brake: false })
    const i0 = Math.floor(z / C.SEG)
    const n = Math.ceil(len / C.SEG)
    const end = z + len
    // A road restored from a store may begin inside the works.
    const put = (i: number, o: RoadsideObject): void => void this.segs[i - this.first]?.sp.push(o)
    for (let i = i0; i <= i0 + n; i++) {
      const at = Math.min((i + 0.5) * C.SEG, end)
      put(i, { t: 'cone', u: x - CONE_U, z: at })
      put(i, { t: 'cone', u: x + CONE_U, z: at })
    }
    const lane = opposite ? -x - C.OW : x
    const arrow = lane > 0 ? -1 : 1
    const facing = opposite ? { opposite } : {}
    put(i0, { t: 'wbar', u: x, z, dir: opposite ? 0 : arrow, ...facing })
    put(i0 + n, { t: 'wbar', u: x, z: end, dir: opposite ? arrow : 0, ...facing })
    const sign = opposite ? end + 50 : z - 50
    put(Math.floor(sign / C.SEG), { t: 'wsign', u: opposite ? -C.OW - SIGN_U : SIGN_U, z: sign, ...facing })
  },
} satisfies ThisType<World>
