// What gives riding its texture: soup that slops, people who run across the road, the surge, and guards at gates.
import { formatClock } from '../../../core/figures'
import { between, type Random } from '../../../core/random'
import { deliveryConfig as C } from '../../constants'
import { OUTWARD } from '../../district/geometry'
import { isAsphalt } from '../../district/ground'
import { spill } from '../../money/mishaps'
import { periodOver, surge } from '../../periods'
import { carried } from '../../shift'
import { address, gateOf } from '../../world'
import type { RiderShift } from './shift'

/** s until somebody first runs across the road in a shift */
export const firstJaywalker = (chance: Random): number => between(chance, [30, 60])

/** m/s²: no brake is harder, so he was stopped from outside */
const STOPPED_DEAD = 12
/** m/s from which a kerb shakes */
const KERB_SPEED = 1.5
/** s until someone else is looked for */
const NO_JAYWALKER = 2
/** m before the gate at which the bike is put, and s in which the guard does not say it again */
const GUARD = { outside: 2, silent: 4 }

export const streetLife = {
  /** @param points of steadiness that every soup in the box loses */
  shake(points: number): void {
    if (!(points > 0)) return
    const lost = points * (this.profile?.gear.liner ? C.steady.liner : 1)
    for (const order of carried(this.data)) {
      if (order.type !== 'soup' || order.damaged) continue
      order.steady = Math.max(0, (order.steady ?? 100) - lost)
      if (order.steady > 0 || !spill(this.data, order.id)) continue
      this.flash('汤洒了，顾客少给一星', 'warn')
      this.sound('bad')
      this.save()
    }
  },

  steadyTick(dt: number): void {
    const { before, ride } = this
    const { brake, brakeRate, turn, turnRate, curb } = C.steady
    const v = Math.abs(ride.v)
    // An impact shakes by itself.
    const slowing = ride.impactCount === before.impacts ? (before.v - v) / dt : 0
    const isUpKerb = before.onAsphalt && ride.surface === 'walk' && v > KERB_SPEED
    before.v = v
    before.onAsphalt = isAsphalt(ride.surface)
    before.impacts = ride.impactCount
    if (ride.mode !== 'riding' || !(dt > 0)) return
    const braking = slowing > STOPPED_DEAD ? 0 : Math.max(0, slowing - brake) * brakeRate
    const turning = Math.max(0, (v * v * Math.abs(Math.tan(ride.steer))) / C.wheelbase - turn) * turnRate
    this.shake((braking + turning) * dt + (isUpKerb ? curb : 0))
  },

  jaywalkTick(): void {
    const { mode, v, surface, x, z, yaw } = this.ride
    const { speed, ahead, wait, every } = C.jaywalk
    if (this.time < this.jayAt || mode !== 'riding' || Math.abs(v) < speed || !isAsphalt(surface)) return
    if (this.coaching()) return
    const isSent = this.walkers.dart(x, z, yaw, ahead, wait)
    this.jayAt = this.time + (isSent ? between(this.stage.chance, every) : NO_JAYWALKER)
  },

  surgeTick(): void {
    const now = surge(this.data)
    if (!now || periodOver(this.data)) return
    const more = `每单加 ¥${C.surgeMinor / 10}`
    if (now.active && this.firstTime('surge')) {
      this.flash(`爆单了！到 ${formatClock(now.to)} 单多、${more}`, 'ok', 5)
      this.sound('order')
    } else if (now.startsIn !== null && now.startsIn <= C.surgeWarn && this.firstTime('surge-near')) {
      this.flash(`${formatClock(now.from)} 起爆单，${more}`, 'ok', 6)
    }
  },

  /** Only on the way in, and only with a meal for which the guard was told. */
  checkGate(): void {
    const { map, ride } = this
    const id = map.blockAt(ride.x, ride.z)?.id ?? null
    const hasEntered = id !== this.gateInside
    this.gateInside = id
    const order = hasEntered && ride.mode === 'riding' ? this.targetOrder() : null
    const gate = order?.gate && order.stage === 'picked' && gateOf(address(order.addressId))
    if (!gate || gate.block !== id) return
    const out = OUTWARD[gate.side]
    const place = {
      x: gate.x + out.x * GUARD.outside,
      z: gate.z + out.z * GUARD.outside,
      yaw: Math.atan2(-out.x, -out.z),
    }
    Object.assign(ride, place, { v: 0, steer: 0 })
    Object.assign(ride.bike, place)
    this.gateInside = null
    if (this.time - this.gateAt > GUARD.silent) {
      this.flash('保安：车停门口，走进去送', 'ban', 5)
      this.sound('bad')
    }
    this.gateAt = this.time
  },
} satisfies ThisType<RiderShift>
