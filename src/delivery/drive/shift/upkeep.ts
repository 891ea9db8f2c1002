// The battery, the weather, and a kitchen that is slow.

import { deliveryConfig as C, TRAFFIC } from '../../constants'
import { canSpare, useSpare } from '../../money/battery'
import { report } from '../../orders/orders'
import { currentPeriod, weather } from '../../periods'
import { world } from '../../world'
import { someMinutes } from './labels'
import type { RiderShift } from './shift'

/**
 * A share of a full charge; exactly 0.2 doesn't count as low yet.
 */
export const LOW_BATTERY = 0.2

export const upkeep = {
  /** 0 to 1; null where batteries are not swapped. */
  battery(): number | null {
    const { run } = this
    return run?.energy === 'swap' ? run.battery! : null
  },

  checkBattery(): void {
    // Without swapped batteries `battery()` is null, which counts as full here: no speed limit and
    // no warning.
    const battery = this.battery() ?? 1
    // Set anew at each check, so the limit goes by itself once there is charge again.
    this.ride.limit = battery > 0 ? Number.POSITIVE_INFINITY : C.flatSpeed
    if (battery >= LOW_BATTERY) return
    const spare = canSpare(this.data) ? '，或换备用电池' : ''
    // Asked even at zero charge, so a battery that is flat at once uses up the low warning too.
    const isNewlyLow = this.firstTime('low')
    if (battery > 0 && isNewlyLow) this.flash(`电量不到两成，点手机右上电量导航去换电柜${spare}`, 'warn')
    if (battery > 0 || !this.firstTime('flat')) return
    if (this.target === 'swap') this.flash(`没电了，跟着导航去换电柜${spare}`, 'warn')
    else if (world().cabinets.length === 0) {
      this.flash(`没电了，这里没有换电柜，只能慢慢骑${spare && '，可以换备用电池'}`, 'warn')
    } else {
      // `aim` doesn't pin a swap, and it keeps the plan, so the order cards stay where they are.
      this.aim('swap')
      this.flash(`没电了，已导航到最近的换电柜${spare}；点订单卡可以改`, 'warn')
    }
  },

  batteryFilled(text: string): void {
    // Both warnings may come again when this charge runs down.
    this.told.delete('low')
    this.told.delete('flat')
    if (this.target === 'swap') {
      // `retarget` would look up a cabinet again while the target is still "swap"; null lets it
      // take the plan's first stop.
      this.target = null
      this.retarget()
    }
    this.flash(text)
    this.sound('clink')
  },

  fitSpare(): void {
    if (!canSpare(this.data)) return
    if (!this.ride.stable()) {
      this.flash('停稳再换电池', 'ban')
      return
    }
    useSpare(this.data, this.time)
    this.mainPage()
    this.batteryFilled('换上了备用电池，电满了')
    this.save()
  },

  /** Rain and crowds are those of the running shift, else of the next one. */
  weatherSync(): void {
    // The constructor calls this before it seeds the street, so the counts must be set here first.
    const { traffic: factor } = currentPeriod(this.data)
    this.ride.rain = weather(this.data) === 'rain'
    this.traffic.cars = Math.round(TRAFFIC.cars * factor)
    this.traffic.bikes = Math.round(TRAFFIC.bikes * factor)
    this.walkers.count = Math.round(TRAFFIC.walkers * factor)
  },

  report(): void {
    const id = this.inputAllowed() && this.context().report
    const gained = id ? this.attempt(() => report(this.data, id, this.time, this.ride)) : null
    // Compared with null, so a gain of 0 would still be announced and saved.
    if (gained === null) return
    this.retarget()
    this.flash(`已报备出餐慢，这单时限延后 ${someMinutes(gained)} 分钟`)
    this.save()
  },
} satisfies ThisType<RiderShift>
