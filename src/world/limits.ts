// 80 km/h, and 60 in the old town and before schools. A limit changes only at its sign.
import { rng } from '../core/random'
import { C, LIM } from './constants'
import type { RoadsideKinds } from './roadside-objects'
import type { World } from './world'

type LimitSign = RoadsideKinds['sign']

/** Beside the kerb, clear of the lamp posts. */
export const SIGN_U = C.HALF + 0.9

/** Chance of a school zone in a residential block with room for one. */
const SCHOOL_CHANCE = 0.36
/** segments */
const SCHOOL_MIN = 60

export const limits = {
  /** The limit of a new road, once its district is settled. */
  startLimit(): void {
    const old = this.dist === 0
    this.lim = old ? LIM.slow : LIM.city
    this.limWhy = old ? 'old' : ''
    for (const s of this.segs) {
      s.lim = this.lim
      s.limW = this.limWhy
    }
  },

  /**
   * Limits of the `n` segments from `i0`, from the sign on segment `i0 + kS` on. `seed` is the junction's (none: no
   * school zone); `fix` stands in for the district's limit.
   */
  limBlock(i0: number, n: number, kS: number, sign?: LimitSign | null, seed?: number, fix?: number): void {
    const before = this.lim
    const old = !fix && this.dist === 0
    const lim = fix || (old ? LIM.slow : LIM.city)
    for (let i = i0 + kS; i < i0 + n; i++) {
      const s = this.seg(i)
      s.lim = lim
      s.limW = old ? 'old' : ''
    }
    if (sign) {
      sign.lim = lim
      if (old && before > lim) sign.plate = '老城区'
    }
    if (lim !== before) {
      this.lims.push({ z: C.SEG * (i0 + kS), lim, why: old ? 'old' : this.limWhy === 'old' ? 'oldEnd' : '' })
    }
    this.lim = lim
    this.limWhy = old ? 'old' : ''
    if (seed !== undefined && this.dist === 1) this.schoolZone(i0, kS + 6, n - 14, lim, seed)
  },

  /** Perhaps a school zone between segments `a0` and `a1` of a block. */
  schoolZone(i0: number, a0: number, a1: number, lim: number, seed: number): void {
    const draw = rng(seed ^ 0x51ad7e3b)
    const room = a1 - a0
    if (draw() >= SCHOOL_CHANCE || room < SCHOOL_MIN) return
    const length = Math.min(room, SCHOOL_MIN + Math.floor(draw() * 21))
    const from = i0 + a0 + Math.floor(draw() * (room - length + 1))
    const to = from + length
    for (let i = from; i < to; i++) {
      const s = this.seg(i)
      s.lim = LIM.slow
      s.limW = 'sch'
      s.sch = 1
    }
    this.limSign(from, LIM.slow, '学校区域')
    this.limSign(to, lim, '')
    this.lims.push({ z: C.SEG * from, lim: LIM.slow, why: 'sch' }, { z: C.SEG * to, lim, why: 'schEnd' })
  },

  limSign(i: number, lim: number, plate: string): void {
    this.placeLimitSign(C.SEG * i + 2.5, SIGN_U, { lim, plate }, true)
  },

  /** `clearPed` sends away whoever stands where the post goes. */
  placeLimitSign(z: number, u: number, values: Partial<LimitSign>, clearPed?: boolean): void {
    const s = this.segAt(z)!
    if (clearPed) s.sp = s.sp.filter(o => !(o.t === 'ped' && Math.abs(o.z - z) < 0.7 && Math.abs(o.u - u) < 0.7))
    s.sp.push({ t: 'sign', u, z, ...values })
  },
} satisfies ThisType<World>
