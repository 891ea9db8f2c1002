// What a passenger feels of the driving: the mood bar on the phone, and the stars in the end.
import { clamp } from '../../core/math'
import { kindOf } from '../passengers/passenger-kinds'
import type { TaxiRoom } from '../state'
import { L } from '../talk/lines'
import type { TaxiOrder } from '../types'
import {
  JUNCTION_TURN_LAT,
  ROOF_SOAK_LINE,
  ROOF_SOAK_TOAST,
  TURN_LAT,
  TURN_MIN_V,
  WALK_COMFORT_KMH,
} from './comfort-limits'
import { HARD_BRAKE } from './hard-brakes'

/** m/s² */
const HARD_ACCELERATION = 4.8
/** comfort a second for each m/s² too much */
const LOSS = { brake: 2, accelerate: 4, steer: 1.5 }
/** comfort a second off the lanes: beside a highway, and on a sidewalk; and with rain falling in */
const OFF_ROAD = { highway: 2, walk: 10 }
const SOAKED = 0.8
/** comfort a second: an open roof in good weather, and calm driving after some seconds, with the charm more */
const OPEN_AIR = 0.15
const RECOVERY = { after: 3, rate: 1.2, aroma: 1.8 }
/** s of rain before the first notice */
const SOAK_NOTICE = 3
/** m around a junction in which turning is expected */
const AT_JUNCTION = 5

/** What charms make of a passenger's sensitivity. */
const CHARMED: Readonly<Record<string, Readonly<Record<string, number>>>> = { bear: { kid: 1 }, aroma: { sick: 1.1 } }

const gain = (order: TaxiOrder, comfort: number): void => {
  order.comfort = Math.min(100, order.comfort + comfort)
}

export const comfort = {
  /**
   * Runs at the end of each step, before the order goes on.
   * @param lateral m/s² sideways
   */
  comfort(dt: number, offRoad: boolean, lateral: number): void {
    const { order, p } = this
    if (order?.stage !== 'trip') return
    const along = p.v < -0.05 ? -p.acc : p.acc
    const side = this.assistTurnCalm() ? 0 : Math.abs(lateral)
    const hardBrake = this.passengerBrake(dt, -along)
    const soaks = this.roofSoaking()
    let loss = this.handlingLoss(order, along, side, hardBrake)
    if (offRoad) loss += this.offRoadLoss(order)
    if (soaks) loss += SOAKED
    order.comfort -= loss * dt
    this.paceTick(order, dt, along)
    if (soaks) this.roofSoakHint(order)
    else if (!loss && this.car.convertible && this.shift.roofOpen && !this.sheltered()) gain(order, OPEN_AIR * dt)

    order.calm = loss ? 0 : order.calm + dt
    if (order.calm > RECOVERY.after) gain(order, (this.perk === 'aroma' ? RECOVERY.aroma : RECOVERY.rate) * dt)
    order.comfort = Math.max(0, order.comfort)
    this.motionSickness(dt, side, hardBrake ? -along : 0)
  },

  /** How much more than others this passenger minds, in this car. */
  sensitivity({ pax }: TaxiOrder): number {
    const { id, mul } = pax.tag
    const { stiff = 1, comfortTags } = this.car
    return (CHARMED[this.perk]?.[id] ?? mul) * (kindOf(id).stiff ? stiff : 1) * (comfortTags?.[id] ?? 1)
  },

  /** Comfort a second that pedals and wheel cost. */
  handlingLoss(order: TaxiOrder, along: number, side: number, hardBrake: boolean): number {
    const { id } = order.pax.tag
    let loss = 0
    if (hardBrake) {
      loss += (-along - HARD_BRAKE) * LOSS.brake
      this.react(L[`${id}Brake`] ? `${id}Brake` : 'brake')
    }
    if (along > HARD_ACCELERATION) loss += (along - HARD_ACCELERATION) * LOSS.accelerate
    if (side > TURN_LAT && this.p.v > TURN_MIN_V) {
      const isTurn = this.turnState.line !== null || this.world.inInter(this.p.z, AT_JUNCTION) !== null
      const over = side - (isTurn ? JUNCTION_TURN_LAT : TURN_LAT)
      if (over > 0) {
        loss += over * LOSS.steer
        this.react('swerve')
      }
    }
    return loss && loss * this.sensitivity(order) * (this.car.comfort ?? 1)
  },

  /** Standing on the kerb costs nothing. */
  offRoadLoss(order: TaxiOrder): number {
    const [from, full] = WALK_COMFORT_KMH
    const part = clamp((Math.abs(this.p.v) * 3.6 - from) / (full - from), 0, 1)
    return part * (this.hwEdge() ? OFF_ROAD.highway : OFF_ROAD.walk) * this.sensitivity(order)
  },

  roofSoakHint(order: TaxiOrder): void {
    const { t } = this
    const isSnow = this.snowing()
    order.roofSoakToast ??= t - ROOF_SOAK_TOAST + SOAK_NOTICE
    if (t - order.roofSoakToast >= ROOF_SOAK_TOAST) {
      order.roofSoakToast = t
      const what = isSnow ? '雪' : '雨'
      this.emit('toast', `${what}落进敞着的车厢，乘客舒适度一直在掉 · 停稳后点车顶按键关篷`, 'bad')
    }
    const pool = isSnow ? 'roofSnow' : 'roofRain'
    if (t - (order.cd[pool] ?? Number.NEGATIVE_INFINITY) < ROOF_SOAK_LINE) return
    order.cd[pool] = t
    this.sayLine(pool)
  },
} satisfies TaxiRoom
