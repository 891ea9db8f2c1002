// Keeps the ledger of a ride: when it charges, when a detour is driven for nothing, and when the meter stops for good.
import { r1 } from '../../core/math'
import { CLOCK_RATE } from '../../sim/moment'
import { C } from '../../world/constants'
import { HW } from '../../world/highway/constants'
import type { Gore } from '../../world/highway/route'
import type { TaxiRoom } from '../state'
import type { TaxiOrder } from '../types'
import {
  budgetLeft,
  type FareRoute,
  type MeterView,
  noProgress,
  type RouteProgress,
  readRoute,
  STANDING,
  timeGuard,
  view,
} from './meter'

/** Share of the fare that each destination driven past costs. */
const MISSED = 0.02

const PAUSED = { on: '已偏离高速入口', off: '已错过出口' }
/** The leg that ends with this ramp. */
const LEG = { on: 0, off: 1 }

/** Every ride is read in every step: the record serves until the next reading. */
const progress = noProgress()

const noseEnd = (fork: Gore): number => fork.z + HW.noseSegments(fork) * C.SEG

export const fareRoute = {
  startTripRoute(order: TaxiOrder): void {
    order.fareRoute = null
    if (order.chase) return
    const { hw, startZ, startClock, destZ, expect } = order
    const ends = hw?.gOn && hw.gOff ? [noseEnd(hw.gOn), noseEnd(hw.gOff), destZ] : [destZ]
    const legs = ends.map((end, i) => Math.max(0, end - (ends[i - 1] ?? startZ)))
    const length = legs.reduce((sum, leg) => sum + leg, 0)
    order.fareRoute = {
      legs,
      leg: 0,
      used: 0,
      meters: 0,
      minutes: 0,
      z: startZ,
      clock: startClock,
      paused: '',
      debt: 0,
      detoured: false,
      timeGuard: timeGuard(length, expect - STANDING),
    }
  },

  /** The ledger as it would be now. The answer is good until the next one. */
  readTripRoute(order: TaxiOrder): RouteProgress | null {
    return readRoute(order, this.p.z, this.shift.clock, progress)
  },

  syncTripRoute(order: TaxiOrder | null): void {
    const route = order?.fareRoute
    if (!route || order.meterStop) return
    const now = this.readTripRoute(order)!
    route.meters = now.meters
    route.minutes = now.minutes
    route.used = now.used
    route.debt = now.debt
    route.z = now.z
    route.clock = now.clock
    route.timeGuard ??= { ...now.timeGuard }
    const guard = Object.assign(route.timeGuard, now.timeGuard)
    if (!guard.reduced || guard.notified) return
    guard.notified = true
    this.emit('toast', '长时间停留，时长费减免中，行驶后逐步恢复', 'info')
    this.emit('phone')
  },

  /**
   * The car left the way to the highway, or drove past its exit.
   * @param synced the caller has just brought the ledger up to date
   */
  pauseTripRoute(order: TaxiOrder, kind: 'on' | 'off', synced = false): void {
    const route = runningRoute(order)
    if (!route) return
    if (!synced) this.syncTripRoute(order)
    if (route.paused) return
    route.paused = kind
    route.detoured = true
    this.emit('toast', `${PAUSED[kind]}，绕行路段不加价`, 'info')
    this.emit('phone')
  },

  /** The ramp was taken after all, or ("city") the highway was given up. */
  resumeTripRoute(order: TaxiOrder, kind: 'on' | 'off' | 'city'): void {
    const route = runningRoute(order)
    if (!route || (kind !== 'city' && route.leg !== LEG[kind])) return
    this.syncTripRoute(order)
    const detour = route.paused || route.debt > 0
    if (kind === 'city') {
      route.legs = [Math.max(0, Math.min(budgetLeft(route), order.destZ - this.p.z))]
      route.leg = 0
    } else {
      // What is left of a leg is lost: no detour is paid from another one's budget.
      route.leg++
    }
    route.used = route.debt = 0
    route.paused = ''
    route.z = this.p.z
    route.clock = this.shift.clock
    if (!detour) return
    this.emit('toast', '已回到送达路线，恢复计费，绕行费用不补收', 'info')
    this.emit('phone')
  },

  /** Whether tips may still be earned on this ride. */
  tripEarning(order: TaxiOrder): boolean {
    const { chase, earnUntil = Number.POSITIVE_INFINITY, fareRoute: route } = order
    if (chase?.state === 'waiting' || order.meterStop || order.flags.overshoot || this.t > earnUntil) return false
    const now = route && this.readTripRoute(order)
    if (!now) return true
    // A perfect stop may lie a step beyond the way that is charged.
    return !now.paused && (now.used < (route.legs[route.leg] ?? 0) || this.arrived(order.destZ))
  },

  stopTripMeter(order: TaxiOrder): void {
    if (order.meterStop) return
    this.syncTripRoute(order)
    const { fareRoute: route, startZ, startClock, startT, earnUntil } = order
    const stop = route
      ? { z: startZ + route.meters, clock: startClock + route.minutes }
      : { z: this.p.z, clock: this.shift.clock }
    if (earnUntil !== undefined) stop.clock = Math.min(stop.clock, startClock + (earnUntil - startT) * CLOCK_RATE)
    order.meterStop = stop
    this.emit('toast', '本单停止计费，请尽快送达', 'info')
    this.emit('phone')
  },

  /** The driver went past the destination: no more is charged, and every time costs a share of the fare. */
  missDestination(order: TaxiOrder): void {
    order.flags.overshoot = true
    this.stopTripMeter(order)
    order.missedFeeBase ??= this.tripMeter(order, true).fare
    const before = missedFees(order)
    order.missedDest++
    // Each fee is what the rounded total grows by: rounding every fee would cost more.
    const fee = r1(missedFees(order) - before)
    const knowsTheWay = Boolean(this.shift.taxiMap) && this.ordinaryCharm('citymap')
    if (!knowsTheWay) this.addServiceFee(order, fee)
    this.emit('toast', missedText(fee, knowsTheWay), 'bad')
    this.emit('phone')
  },

  tripMeter(order: TaxiOrder, final = false): MeterView {
    const route = order.meterStop ? null : this.readTripRoute(order)
    return view(order, this.car, { z: this.p.z, clock: this.shift.clock }, final, route)
  },
} satisfies TaxiRoom

const runningRoute = ({ fareRoute: route, meterStop }: TaxiOrder): FareRoute | null => (meterStop ? null : route)

const missedFees = ({ missedDest, missedFeeBase }: TaxiOrder): number =>
  r1((missedFeeBase ?? 0) * Math.min(1, missedDest * MISSED))

function missedText(fee: number, waived: boolean): string {
  if (waived) return '错过终点 · 带着城市地图，这次不扣钱'
  return fee > 0 ? `错过终点，扣费 ¥${fee.toFixed(1)}` : '错过终点 · 本单扣费已达上限'
}
