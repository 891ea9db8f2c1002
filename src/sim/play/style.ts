// A moment of good driving, whatever it was: it lengthens the streak, pleases the passenger, and leads to the top mode.
import { additiveMultiplier, fareV2 } from '../../taxi/fare/fare'
import type { PlayRoom } from './state'

/** s that a move adds to the top mode, up to its full length */
const KING_MORE = 3
/** The duck on the mirror doubles tips up to this many yuan. */
const DUCK = 2

export const styleMoves = {
  /** @param tip yuan, before the factors on it */
  style(text: string, tip: number): void {
    if (this.demo) return
    const { today } = this.shift
    const streak = ++this.playState.streak
    today.maxStreak = Math.max(today.maxStreak ?? 0, streak)
    const paid = this.styleTip(tip)
    const parts = [text, streak > 1 ? ` · 连击 ${streak}` : '', paid ? ` · 打赏 +¥${paid}` : '']
    this.emit('toast', parts.join(''), 'good')
    this.emit('sfx', 'combo', streak)
    this.emit('streak', streak)
    if (this.king) this.king.t = Math.min(this.king.t0, this.king.t + KING_MORE)
    else this.addKingPoint()
    this.roadStyle()
  },

  /** Books a tip on the running ride, and answers what it came to. */
  styleTip(tip: number): number {
    const { order } = this
    if (!tip || order?.stage !== 'trip' || !this.tripEarning(order)) return 0
    const factors = [this.mult(), this.perk === 'duck' && tip <= DUCK ? 2 : 1, this.king ? 2 : 1]
    const isAdded = fareV2(order.fareVersion)
    const factor = isAdded ? additiveMultiplier(...factors) : factors.reduce((all, one) => all * one)
    const paid = Math.round(tip * factor)
    if (isAdded) order.styleTipBase = (order.styleTipBase ?? 0) + tip
    order.styleTip = (order.styleTip ?? 0) + paid
    return paid
  },
} satisfies PlayRoom
