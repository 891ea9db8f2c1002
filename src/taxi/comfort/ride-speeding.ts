import type { TaxiRoom } from '../state'
import type { TaxiOrder } from '../types'

/** km/h: toll lanes and motorways have rules of their own */
const SLOWEST = 20
const FASTEST = 100
/** km/h above what is tolerated */
const MARGIN = 0.5

export const rideSpeeding = {
  /** Watches the speed of a ride: its bonus for lawful driving is lost at the first speeding. */
  speedTick(order: TaxiOrder): void {
    const kmh = Math.abs(this.p.v) * 3.6
    order.maxKmh = Math.max(order.maxKmh, kmh)
    const limit = this.limit()
    if (order.flags.speed || limit <= SLOWEST || limit >= FASTEST || kmh <= this.overLim() + MARGIN) return
    order.flags.speed = true
    const tolerated = Math.round(this.overLim())
    this.emit('toast', `超速了（限速 ${this.limEff()}，开过 ${tolerated} 才算），这单没有守法奖励`, 'info')
  },
} satisfies TaxiRoom
