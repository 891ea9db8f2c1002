// Some passengers get sick in a car that is thrown about. They say so once before it is too late.
import { clamp } from '../../core/math'
import type { TaxiRoom } from '../state'
import { SICK_TURN_LAT, TURN_MIN_V } from './comfort-limits'
import { HARD_BRAKE } from './hard-brakes'

const DELICATE = ['sick', 'drunk']

/** Nausea a second, from 0 to 100: for each m/s² of hard braking and of turning, at most, and its passing */
const BRAKING = 4
const TURNING = 3
const MOST = 12
const PASSES = 0.8
/** Where it is told, and where it is forgotten; s that are left to the driver then */
const WARNS = 40
const WELL = 20
const GRACE = 4
/** yuan */
const CLEANING = 30

export const motionSickness = {
  /**
   * @param lateral m/s² sideways
   * @param braking m/s² of hard braking, else 0
   */
  motionSickness(dt: number, lateral: number, braking: number): void {
    const { order } = this
    if (this.demo || order?.stage !== 'trip' || order.cleaningFee || !(dt > 0)) return
    if (!DELICATE.includes(order.pax.tag.id)) return
    order.nausea ??= { level: 0, warned: false, warningAge: 0 }
    const { nausea } = order
    const load = Math.max(0, braking - HARD_BRAKE) * BRAKING + Math.max(0, lateral - SICK_TURN_LAT) * TURNING
    const strain = this.p.v > TURN_MIN_V ? Math.min(MOST, load) : 0
    if (nausea.warned) nausea.warningAge += dt
    nausea.level = clamp(nausea.level + (strain || -PASSES) * dt, 0, 100)
    if (nausea.level < WELL) {
      nausea.warned = false
      nausea.warningAge = 0
    }
    if (!nausea.warned && nausea.level >= WARNS) {
      nausea.warned = true
      nausea.warningAge = 0
      this.sayAs('sickWarn', '有点恶心了，麻烦开稳一点……')
      this.emit('toast', `乘客快晕车了，请平稳驾驶；吐车将扣清洁费 ¥${CLEANING}`, 'info')
      this.emit('phone')
    } else if (nausea.level >= 100 && nausea.warningAge >= GRACE && strain > 0) {
      // Whoever hears of the fee saves the order with it.
      order.cleaningFee = CLEANING
      this.addServiceFee(order, CLEANING)
      this.sayAs('sickVomit', '对不起，没忍住……吐在车里了。', 'sickness')
      this.emit('toast', `乘客吐在车内，扣清洁费 ¥${CLEANING} · 本单只扣一次`, 'bad')
      this.emit('phone')
    }
  },
} satisfies TaxiRoom
