// The shift's own books: what the platform takes, what it pays on top, and the counters behind titles and tasks.

import type { BonusSource, TodayCounter } from '../career/record'
import { r1 } from '../core/math'
import { COMM } from '../core/money'
import { type Random, rng } from '../core/random'
import type { Sim } from './sim'

/** Style points that start the top mode, and its length in seconds. */
export const KING_NEED = 8
const KING_TIME = 25

export const account = {
  /** Chance for the next order: in a daily challenge each has a stream of its own, whoever accepts what. */
  oR(): Random {
    if (!this.daily) return this.chance
    return rng(this.daily.seed * 7 + 101 + ++this.daily.n * 7919)
  },

  /** Chance for the next event on the road. */
  eR(): Random {
    if (!this.daily) return this.chance
    return rng(this.daily.seed * 13 + 202 + ++this.daily.e * 104729)
  },

  /** Commission rate. */
  comm(): number {
    return this.daily ? COMM : this.lv.tier.comm
  },

  /** Motorway orders and guaranteed big orders left this shift. */
  hwLeft(): number {
    return this.lv.tier.hw - (this.shift.today.hwN ?? 0)
  },
  bigLeft(): number {
    return this.lv.tier.big - (this.shift.today.bigN ?? 0)
  },

  count(counter: TodayCounter, n = 1): void {
    const { today } = this.shift
    if (!this.demo) today[counter] = (today[counter] ?? 0) + n
  },

  addBonus(source: BonusSource, yuan: number): void {
    if (!yuan) return
    const { today } = this.shift
    today.bk ??= {}
    today.bonus = r1(today.bonus + yuan)
    today.bk[source] = r1((today.bk[source] ?? 0) + yuan)
  },

  /** Costs that an order caused. The order keeps only the detail: nothing is deducted again when it is paid. */
  addServiceFee(order: { serviceFees?: number }, yuan: number): void {
    const fee = r1(yuan)
    if (!(fee > 0) || this.demo) return
    const { today } = this.shift
    today.serviceFees = r1((today.serviceFees ?? 0) + fee)
    order.serviceFees = r1((order.serviceFees ?? 0) + fee)
    this.emit('service-fee', fee)
  },

  /** Factor on style tips: from 1 up to 3 at nine moves in a row. */
  mult(): number {
    return 1 + 0.25 * Math.min(8, Math.max(0, this.playState.streak - 1))
  },

  /** Seconds of top mode. */
  kingDur(): number {
    return Math.round(KING_TIME * (1 + (this.daily ? 0 : this.lv.tier.king)))
  },

  /** Whether the charm works: it does in ordinary taxi shifts only. */
  ordinaryCharm(id: string): boolean {
    const { shift } = this
    if (this.perk !== id || this.demo || this.daily || shift.daily) return false
    if (shift.service || shift.bus || shift.freight || shift.delivery) return false
    return shift.kind === 'day' || shift.kind === 'night'
  },

  /** Why the car may not drive now; '' says nothing. */
  driveLockHint(): string {
    return ''
  },

  /** Why the lever of a long vehicle stays where it is. */
  gearLockHint(): string {
    return '先关好车门，再换挡起步'
  },

  isDriveLocked(): boolean {
    return Boolean(typeof this.driveLocked === 'function' ? this.driveLocked(this) : this.driveLocked)
  },
} satisfies ThisType<Sim>
