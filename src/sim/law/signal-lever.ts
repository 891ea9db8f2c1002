// The turn-signal lever: pushed a little it gives a short signal, pushed all the way it latches.
import type { Blink } from '../events'
import type { LawRoom } from './state'

/** s: three flashes */
const FLASH_T = 2.3
/** s for which a signal still counts that went out a moment early, and a turn of the wheel as meant */
const LATE = 2
const INTENT = 1.5

export const signalLever = {
  autoBlinkEnabled(): boolean {
    return !this.real() && this.career.autoBlink === true
  },

  /** Whether the driver has just steered to this side himself: a bend or a slide moves the car as well. */
  laneSignalIntent(side: Blink): boolean {
    return this.signalState.steerSide === side && this.t - this.signalState.steerT <= INTENT
  },

  /** The lever was pushed to a side, or back to the middle. */
  stalk(side: Blink, flick = false): void {
    if (!flick) this.setBlink(side)
    else if (side) this.setBlink(side, false, FLASH_T)
  },

  /** While a finger holds the lever, its short signal goes on. */
  holdStalk(isHeld: boolean): void {
    this.signalState.isLeverHeld = isHeld
  },

  /** A key switches: the same side again is off. */
  stalkKey(side: -1 | 1): void {
    const isLatched = this.blink === side && !this.blinkFlash
    this.setBlink(isLatched ? 0 : side)
  },

  signaled(side: Blink): boolean {
    return this.blink === side || (this.signalState.offSide === side && this.t - this.signalState.offT < LATE)
  },

  /** A signal was missing. */
  sigTip(): void {
    this.count('noSig')
    if (!this.markTold('toldSignal')) return
    this.emit('toast', '变道、转弯前提前拨一下转向灯，算一次漂亮操作，还有打赏', 'info')
  },

  /** Each hint is told once in a drive: false for one that has been. */
  markTold(hint: 'toldSignal' | 'toldStale' | 'toldFlash'): boolean {
    const { signalState: signals } = this
    const isFirst = !signals[hint]
    signals[hint] = true
    return isFirst
  },
} satisfies LawRoom
