// The speed limit: what it is, what counts as too fast, and who says so. Limits in km/h.
import type { TaxiOrder } from '../../taxi/types'
import { LIM } from '../../world/constants'
import type { LimitChange } from '../../world/segments'
import { FRONT } from '../contact/boxes'
import { UNLIMITED } from '../traffic/following'
import type { LawRoom } from './state'

/** m past a lower sign in which the old limit still counts */
const LIM_GRACE = 40
/** Motorways are judged by the average, and a toll lane by what its barrier stands. */
const MOTORWAY = 100
const TOLL = 20
const TOLL_OVER = 35

const LIM_SAY: Record<LimitChange['why'], string> = {
  old: '前方进入老城区 · 限速 60',
  sch: '前方学校区域 · 限速 60',
  oldEnd: '驶出老城区 · 限速 80',
  schEnd: '学校区域结束 · 限速 80',
  '': '',
}
/** m ahead of the car's front, and s, at which a lower limit is announced; signs so far behind are past */
const NOTICE = 90
const NOTICE_TIME = 5
const PAST = 30

/** Any of these costs a ride the bonus for lawful driving. */
export const OFFENCES = ['speed', 'yellow', 'sec', 'shoulder', 'tollFast', 'hibeam'] as const

export const speedLimits = {
  limit(): number {
    return this.world.segAt(this.p.z)?.lim || LIM.city
  },

  /** How far above the limit, as a fraction, is not yet speeding. */
  tol(): number {
    return this.real() ? 0.1 : 0.2
  },

  /** The limit that the driver is judged by: he may brake when he sees the sign. */
  limEff(): number {
    const now = this.limit()
    const before = this.world.segAt(this.p.z - LIM_GRACE)?.lim ?? 0
    return before > now && now > TOLL ? before : now
  },

  /** Faster is speeding. */
  overLim(): number {
    const limit = this.limEff()
    if (limit >= MOTORWAY) return UNLIMITED
    return limit <= TOLL ? TOLL_OVER : limit * (1 + this.tol())
  },

  lawful({ flags }: Pick<TaxiOrder, 'flags'>): boolean {
    return !OFFENCES.some(offence => flags[offence])
  },

  /** Announces the next change of the limit: a lower one in time to brake, a higher one when it is reached. */
  limTick(): void {
    const front = this.p.z + FRONT
    for (const change of this.world.lims) {
      if (change.said) continue
      const ahead = change.z - front
      if (ahead < -PAST) {
        change.said = true
        continue
      }
      const isLower = change.lim < this.limit()
      if (isLower ? ahead < Math.max(NOTICE, NOTICE_TIME * this.p.v) : ahead <= 0) this.announceLimit(change, isLower)
      return
    }
  },

  announceLimit(change: LimitChange, isLower: boolean): void {
    change.said = true
    const text = LIM_SAY[change.why]
    if (!text) return
    this.emit('toast', text, isLower ? 'info' : 'good')
    const { order } = this
    if (!isLower || order?.stage !== 'trip' || order.ep || order.limSaid || order.chatQ) return
    order.limSaid = true
    const pool = change.why === 'sch' ? 'limSch' : 'limOld'
    this.sayLine(pool)
  },
} satisfies LawRoom
