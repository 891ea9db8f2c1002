// The turn signal: what it shows, and when it goes out by itself.
import type { Blink } from './events'
import type { Sim } from './sim'

export const turnSignal = {
  /**
   * @param auto set by the car, not by its driver
   * @param flick s after which a short signal ends; none latches
   */
  setBlink(side: Blink, auto = false, flick = 0): void {
    if (side === this.blink) {
      if (auto) return
      // The driver takes over what the car has set; pushing on latches a short signal.
      this.blinkAuto = false
      if (!side) return
      if (!this.blinkMan) this.blinkOnT = this.t
      this.blinkMan = true
      this.blinkFlash = flick
      return
    }
    if (this.blink) {
      this.blinkOffD = this.blink
      this.blinkOffT = this.t
    }
    if (side) {
      this.blinkOnT = this.t
      this.blinkMan = !auto
    }
    this.blink = side
    this.blinkAuto = side !== 0 && auto
    this.blinkFlash = side ? flick : 0
    this.blinkDone = this.blinkCalm = 0
    this.emit('blink', side)
  },

  blinkTick(dt: number): void {
    const { steer } = this.p
    if (Math.abs(steer) > 0.04) {
      this._laneSignalD = steer > 0 ? 1 : -1
      this._laneSignalT = this.t
    }
    if (this.blinkFlash <= 0 || this.blinkHold) return
    this.blinkFlash = Math.max(0, this.blinkFlash - dt)
    if (!this.blinkFlash) this.setBlink(0)
  },
} satisfies ThisType<Sim>
