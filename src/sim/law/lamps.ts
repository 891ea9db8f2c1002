// The headlamps: the low beam is the car's business, the high beam its driver's.
import type { LawRoom } from './state'

/** hours of the day from and until which the lamps are on */
const LAMP_H0 = 18.5
const LAMP_H1 = 6.3
/** s of one flash, and within which a second makes a double one */
const FLASH_HI = 0.35
const FLASH2 = 1.2
/** No single flash is waiting for a second. */
const NONE = -9
/** m at which a high beam dazzles a driver who comes, and s for which that is forgiven */
const MEETING = 150
const DAZZLE = 1.5

export const lamps = {
  lampAutoWant(): 0 | 1 {
    const h = this.hour()
    return h >= LAMP_H0 ||
      h < LAMP_H1 ||
      this.weatherState.wet > 0.2 ||
      this.weatherState.snow > 0.15 ||
      this.sheltered()
      ? 1
      : 0
  },

  /** The light that really shines: 0 none, 1 dipped, 2 high. */
  beam(): 0 | 1 | 2 {
    if (this.flashT > 0) return 2
    if (this.hi) return this.signalState.isDipped ? 1 : 2
    return this.signalState.lamp ? 1 : 0
  },

  /** Whether somebody comes towards the car within `d` metres. */
  oncNear(d: number): boolean {
    const front = this.frontZ()
    return this.onc.some(({ it, z }) => !it && z >= front && z <= front + d)
  },

  /** The entertainment handling dips for others. */
  autoDipWant(): boolean {
    return this.hi && !this.real() && this.oncNear(MEETING)
  },

  /** A short press on the button. */
  flash(): void {
    const { signalState: signals } = this
    if (this.demo) return
    this.flashT = FLASH_HI
    this.rageProvoke()
    this.emit('lamp')
    if (this.t - signals.flashedT <= FLASH2) {
      signals.flashedT = NONE
      this.flashAhead()
    } else {
      signals.flashedT = this.t
    }
  },

  /** A long press: the high beam stays on, or goes off. */
  setHi(wanted?: boolean): void {
    if (this.demo) return
    const on = wanted ?? !this.hi
    this.hi = on
    this.hiT = 0
    this.signalState.lamp = on ? 2 : this.lampAutoWant()
    this.emit('lamp')
  },

  lampTick(dt: number): void {
    if (this.flashT > 0) {
      this.flashT = Math.max(0, this.flashT - dt)
      if (!this.flashT) this.emit('lamp')
    }
    const { signalState: signals } = this
    if (signals.flashedT > -1 && this.t - signals.flashedT > FLASH2) this.explainFlash()
    const lamp = this.hi ? 2 : this.lampAutoWant()
    const isDipped = this.autoDipWant()
    if (lamp !== signals.lamp || isDipped !== signals.isDipped) {
      signals.lamp = lamp
      signals.isDipped = isDipped
      this.emit('lamp')
    }
    if (this.real() && !this.demo) this.dazzle(dt)
  },

  /** Nobody makes way for a single flash; that is told once. */
  explainFlash(): void {
    this.signalState.flashedT = NONE
    if (this.career.flash2Tip) return
    this.career.flash2Tip = true
    this.emit('toast', '闪一下只是提个醒：连闪两下远光，前车才会让道', 'info')
  },

  /** Blinding those who come is no lawful driving. */
  dazzle(dt: number): void {
    this.hiT = this.hi && this.oncNear(MEETING) ? this.hiT + dt : 0
    const { order } = this
    if (this.hiT <= DAZZLE || order?.stage !== 'trip' || order.flags.hibeam) return
    const loss = this.lawful(order) ? '（这单没有守法奖励了）' : ''
    order.flags.hibeam = true
    this.emit('toast', `对面来车了，远光晃眼，长按远光钮关掉${loss}`, 'bad')
  },
} satisfies LawRoom
