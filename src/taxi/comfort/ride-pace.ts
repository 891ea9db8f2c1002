// Speed costs no comfort. Who is in a hurry still asks to keep within the limit; who loves fast rides pays for speed up to
// it, and for drifting.
import { clamp } from '../../core/math'
import type { TaxiRoom } from '../state'
import type { TaxiOrder } from '../types'
import { DRIFT_TIP_CAP, DRIFT_TIP_FROM, DRIFT_TIP_FULL, DRIFT_TIP_MAX } from './comfort-limits'

/** km/h: a fast road, and the slowest limit that makes a ride fast */
const FAST_ROAD = 100
const FAST_LIMIT = 60
/** of the limit: where speed begins to be fun, and where it frightens who is in a hurry; km/h that a speedometer may err */
const FUN = 0.9
const TOO_FAST = 1.1
const ERROR = 0.5
/** yuan a second and for a ride, and comfort a second */
const TIP = { rate: 1.5, most: 60 }
const THRILL = 1.5
/** m/s² that are a push in the back */
const PUSH = 4.2
/** km/h that bore a racer, and s from the start in which he is patient */
const CRAWLS = [3, 35] as const
const PATIENT = 20

export const ridePace = {
  /** @param along m/s², speeding up */
  paceTick(order: TaxiOrder, dt: number, along: number): void {
    const { id } = order.pax.tag
    const limit = this.limit()
    if (id === 'hurry' && limit < FAST_ROAD && this.p.v * 3.6 > TOO_FAST * limit) this.react('hurrySpeed')
    if (id === 'racer') this.racerTick(order, dt, along, limit)
  },

  racerTick(order: TaxiOrder, dt: number, along: number, limit: number): void {
    const { racer = 1 } = this.car
    const kmh = this.p.v * 3.6
    if (racer > 1 && along > PUSH) this.react('racerPush')
    const meters = this.readTripRoute(order)?.meters
    const isOnWay = meters === undefined || meters > order.racerMeters
    order.racerMeters = meters ?? order.racerMeters
    const isFast = kmh >= (limit >= FAST_ROAD ? FAST_ROAD : FUN * limit) && kmh <= limit + ERROR
    if (isFast && limit >= FAST_LIMIT && isOnWay && this.tripEarning(order)) {
      const before = order.racerTip ?? 0
      order.racerTip = Math.min(TIP.most * racer + (order.racerDrift ?? 0), before + dt * TIP.rate * racer)
      if (before < 1 && order.racerTip >= 1) this.react('racerFast', true)
      if (!this.roofSoaking()) order.comfort = Math.min(100, order.comfort + dt * THRILL)
      return
    }
    const crawls = kmh > CRAWLS[0] && kmh < CRAWLS[1] && this.t - order.startT > PATIENT
    // Ramps and toll plazas are slow by nature.
    if (crawls && !this.world.segAt(this.p.z)?.hw) this.react('racerSlow')
  },

  /** Pays for the assisted turn that has just ended. */
  driftTip(): void {
    const { order, turnState: turn } = this
    const { driftPeak: peak, isDriftSpoilt } = turn
    this.forgetDrift()
    if (this.demo || this.real() || this.body || isDriftSpoilt) return
    if (order?.stage !== 'trip' || order.pax.tag.id !== 'racer' || !this.tripEarning(order)) return
    if (turn.v0 * 3.6 > (turn.limit || this.limit()) + ERROR) return
    const { racer = 1 } = this.car
    const style = clamp((peak - DRIFT_TIP_FROM) / (DRIFT_TIP_FULL - DRIFT_TIP_FROM), 0, 1)
    const paid = order.racerDrift ?? 0
    const tip = Math.min(DRIFT_TIP_CAP * racer - paid, Math.round(DRIFT_TIP_MAX * racer * style))
    if (tip < 1) return
    order.racerDrift = paid + tip
    order.racerTip = (order.racerTip ?? 0) + tip
    this.react('racerDrift', true)
    this.emit('toast', `漂移过弯 · 疾驰打赏 +¥${tip}`, 'good')
  },
} satisfies TaxiRoom
