// The turn signal: what it shows, what signalling in time is worth, and when the lever comes back.
import { clamp } from '../../core/math'
import { C } from '../../world/constants'
import { FRONT } from '../contact/boxes'
import type { Blink } from '../events'
import type { LawRoom } from './state'

/** s before a move at which its signal is a move of style, and between two of them; yuan */
const IN_TIME = [1, 12] as const
const STYLE_AGAIN = 10
const STYLE_TIP = 1

/** The car signals for a turn from so many metres, or seconds, on. */
const TURN_D = 70
const TURN_TIME = 3.5
/** A car that leaves the middle of its lane (m, m/s), and one that has settled there, for some seconds. */
const DRIFTS = { off: 0.45, xv: 0.9 }
const SETTLED = { off: 0.35, xv: 0.3, time: 0.5 }

/** The lever starts on its way back, and is there after these seconds if the car is straight (rad). */
const RETURNS = 0.01
const RETURNED = 0.8
const STRAIGHT = 0.06
/** m to a junction for which the signal stays on */
const KEPT = 150
/** s for which a signal without a purpose is overlooked */
const STALE = 8

export const turnSignal = {
  /**
   * @param auto set by the car, not by its driver
   * @param flick s after which a short signal ends; none latches
   */
  setBlink(side: Blink, auto = false, flick = 0): void {
    const { signalState: signals } = this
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
      signals.offSide = this.blink
      signals.offT = this.t
    }
    if (side) {
      this.blinkOnT = this.t
      this.blinkMan = !auto
    }
    this.blink = side
    this.blinkAuto = side !== 0 && auto
    this.blinkFlash = side ? flick : 0
    signals.returning = signals.settledFor = signals.staleFor = 0
    signals.keptFor = null
    this.emit('blink', side)
  },

  /** Lever and high beam stand as a run has left them. @param flick s left of a short signal */
  restoreSignals(side: Blink, flick: number, hi: boolean): void {
    this.blink = side
    this.blinkFlash = flick
    this.hi = hi
  },

  /** The car changes lanes, or turns. */
  turnSignal(side: -1 | 1, what: '变道' | '路口转弯'): void {
    const isTurn = what === '路口转弯'
    const isShown = this.signaled(side)
    const since = this.t - this.blinkOnT
    if (isTurn && isShown) this.count('turnSig')
    if (isShown && this.blinkMan && since >= IN_TIME[0] && since <= IN_TIME[1]) {
      this.praiseSignal(isTurn)
    } else if (this.real()) {
      if (!isShown) this.sigTip()
    } else if (this.autoBlinkEnabled() && (isTurn || this.laneSignalIntent(side))) {
      if (this.blink !== side && this.signalState.navSide !== -side) this.setBlink(side, true)
    }
    const returns = isTurn || !this.real() || this.blinkAuto || this.blinkFlash > 0
    if (this.blink === side && returns) this.signalState.returning = RETURNS
  },

  praiseSignal(isTurn: boolean): void {
    if (this.t - this._sigT <= STYLE_AGAIN) return
    this._sigT = this.t
    this.count('sigOk')
    this.style(isTurn ? '打灯转弯' : '打灯变道', STYLE_TIP)
  },

  blinkTick(dt: number): void {
    const { signalState: signals } = this
    const { x, z, steer } = this.p
    if (Math.abs(steer) > 0.04) {
      signals.steerSide = steer > 0 ? 1 : -1
      signals.steerT = this.t
    }
    const lane = clamp(Math.round(x / C.LANE), -1, 1)
    const isOnRoad = Math.abs(x) < C.HALF && !this.turnState.isInside && !this.world.inInter(z, 3)
    const automatic = this.autoBlinkEnabled()
    if (this.blinkAuto && !automatic) this.setBlink(0)
    this.runFlick(dt)
    const next = this.signalledTurn()
    signals.navSide = automatic && next.d < Math.max(TURN_D, TURN_TIME * this.p.v) ? next.side : 0
    if (automatic) this.autoBlink(dt, x - lane * C.LANE, isOnRoad)
    this.noteLane(lane, isOnRoad)
    this.returnLever(dt, next.side)
    this.noteStale(dt, isOnRoad && !(next.side === this.blink && next.d < KEPT))
  },

  /** Three flashes, or more while the lever is held. */
  runFlick(dt: number): void {
    if (this.blinkFlash <= 0 || this.signalState.isLeverHeld) return
    this.blinkFlash = Math.max(0, this.blinkFlash - dt)
    if (!this.blinkFlash) this.setBlink(0)
  },

  /** The side to which the navigation turns next, and the metres to that stop line. */
  signalledTurn(): { side: Blink; d: number } {
    const next = this.nextTurn()
    if (!next || (next.it.dir && !next.bus)) return { side: 0, d: Number.POSITIVE_INFINITY }
    return { side: next.dir === 'R' ? 1 : -1, d: next.it.zStop - this.p.z - FRONT }
  },

  /** @param off m from the middle of the lane */
  autoBlink(dt: number, off: number, isOnRoad: boolean): void {
    const { signalState: signals } = this
    const { v, xv } = this.p
    const isShown = (side: Blink) => this.blink === side || (this.blinkMan && this.signaled(side))
    if (signals.navSide) {
      if (!isShown(signals.navSide)) this.setBlink(signals.navSide, true)
      return
    }
    const side = xv > 0 ? 1 : -1
    const drifts = Math.abs(xv) > DRIFTS.xv && off * side > DRIFTS.off
    if (!this.blink && isOnRoad && v > 2 && drifts && this.laneSignalIntent(side) && !isShown(side)) {
      this.setBlink(side, true)
    }
    if (!this.blinkAuto || signals.returning || !isOnRoad) return
    const isSettled = Math.abs(off) < SETTLED.off && Math.abs(xv) < SETTLED.xv
    signals.settledFor = isSettled ? signals.settledFor + dt : 0
    if (signals.settledFor > SETTLED.time) this.setBlink(0)
  },

  noteLane(lane: number, isOnRoad: boolean): void {
    const { signalState: signals } = this
    const before = signals.lane ?? lane
    signals.lane = lane
    if (lane === before) return
    const side = lane > before ? 1 : -1
    signals.laneSince = this.t
    if (!isOnRoad || this.p.v <= 1) return
    signals.changedT = this.t
    signals.wasSignalled = this.signaled(side)
    this.turnSignal(side, '变道')
  },

  /** The lever comes back behind a turn or lane change; with a junction ahead the same signal may serve for both. */
  returnLever(dt: number, planned: Blink): void {
    const { signalState: signals } = this
    if (signals.returning > 0 && this.blinkFlash <= 0) signals.returning += dt
    if (signals.returning > RETURNED && Math.abs(this.p.psi) < STRAIGHT && !this.turnState.isInside) {
      const front = this.p.z + FRONT
      const ahead = this.world.nextInter(front - 0.5)
      const serves = ahead && !ahead.dir && ahead.zStop - front < KEPT && (!planned || planned === this.blink)
      if (serves) {
        signals.returning = 0
        signals.keptFor = ahead
      } else {
        this.setBlink(0)
      }
    }
    const dir = signals.keptFor?.dir
    if (!dir) return
    signals.keptFor = null
    if (dir === 'S' && this.blink && !signals.returning) this.setBlink(0)
  },

  /** In the real handling a latched signal stays on until its driver thinks of it. */
  noteStale(dt: number, isPointless: boolean): void {
    const { signalState: signals } = this
    const isLatched = this.blink !== 0 && !this.blinkFlash && !signals.returning
    signals.staleFor = this.real() && isLatched && isPointless && this.p.v > 3 ? signals.staleFor + dt : 0
    if (signals.staleFor <= STALE || !this.markTold('toldStale')) return
    this.emit('toast', '转向灯还亮着：往回拨一下就关了。变道轻拨一下就行，闪三下自己停', 'info')
  },
} satisfies LawRoom
