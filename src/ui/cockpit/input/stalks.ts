// Two levers on the steering column: turn signals on the left, wipers on the right. Each follows the finger by notches,
// and stands where its signal or its wipers are when nobody touches it.
import type { Windscreen } from '../../../cabin/glass'
import { clamp } from '../../../core/math'
import type { Game } from '../../../shell/game'
import type { Blink } from '../../../sim/events'
import { element } from '../../kit/element'
import { mayPress, releasePointer, tryCapturePointer } from '../../kit/gestures/pointer'
import { appPoint, elementPoint } from '../../kit/gestures/rotation'
import { listenerScope } from '../../kit/listeners'
import { cockpitLayout as layout } from '../layout-record'
import type { DrivingView } from '../overlay/overlay'
import { claim, onFinger, type PointerEnd } from './pointer'

export interface Stalks {
  /** The signal changed: the arrows beside the speedometer begin a new beat. */
  showBlink(side: Blink): void
  /** One frame of `dt` seconds. */
  tickStalks(dt: number): void
  nextWiperMode(): void
  wiperWash(): void
  /** Ends the gesture of a pointer, those of a pointer type, or all. */
  endStalks(which?: PointerEnd | string): void
  /** A drive begins: both levers jump to where they belong. */
  resetStalks(): void
  bindStalks(): void
}

/** px to the first notch and to a full throw */
const STK_H = 9
const STK_F = 26
/** Degrees: a full throw, the rest, and the wiper lever's notches. */
const STK_A = 11
const STK_TILT = -3
const WIPER_NOTCH = 7
/** A press moves less, and takes less time. */
const PRESS = { travel: 6, ms: 450 }
/** s between two beats of the signal, and in which the wiper lever stays flicked up */
const BEAT = 0.4
const MIST = 0.35
/** of the way left, in a second */
const FOLLOW = 28
/** degrees; less is not worth writing */
const VISIBLE = 0.05

interface Gesture {
  pointerId: number
  pointerType: string
  began: number
  y: number
  /** px from the start, down positive: now, and the furthest */
  dy: number
  travel: number
}

/** A lever that turns towards where it should stand. */
function arm(write: (degrees: number) => void) {
  let shown: number | null = null
  let written = Number.NaN
  return {
    shown: (): number => shown ?? STK_TILT,
    reset(): void {
      shown = null
      written = Number.NaN
    },
    follow(target: number, dt: number): void {
      shown = shown === null ? target : shown + (target - shown) * Math.min(1, FOLLOW * dt)
      if (Math.abs(shown - written) <= VISIBLE) return
      written = shown
      write(shown)
    },
  }
}

export function createStalks(game: Game, view: DrivingView, glass: Windscreen): Stalks {
  const signalArm = arm(degrees => view.setStalkAngle(false, degrees))
  const wiperArm = arm(degrees => view.setStalkAngle(true, degrees))
  /** `half` is the side of the short signal given; once `done`, the finger only moves the lever */
  let signal: (Gesture & { half: Blink; done: boolean; onUpper: boolean }) | null = null
  let wiper: (Gesture & { mode: 0 | 1 | 2; wiped: boolean }) | null = null
  let mist = 0
  let beat = 0
  let lit = false

  const latched = (): Blink => {
    const sim = game.sim
    return sim && !sim.blinkFlash ? sim.blink : 0
  }

  function begin(event: PointerEvent, lever: HTMLElement, busy: boolean): Gesture | null {
    claim(event)
    if (busy || !game.cockpit.drivingInput() || !mayPress(event)) return null
    game.sound.unlock()
    const { pointerId, pointerType, timeStamp: began } = event
    tryCapturePointer(lever, pointerId)
    return { pointerId, pointerType, began, y: appPoint(event).y, dy: 0, travel: 0 }
  }

  function follow(gesture: Gesture | null, event: PointerEvent): boolean {
    if (gesture?.pointerId !== event.pointerId || !game.sim) return false
    gesture.dy = appPoint(event).y - gesture.y
    gesture.travel = Math.max(gesture.travel, Math.abs(gesture.dy))
    return true
  }

  /** @param lifted when the finger left, null when it was taken away */
  const wasPress = ({ travel, began }: Gesture, lifted: number | null): boolean =>
    lifted !== null && game.cockpit.drivingInput() && travel < PRESS.travel && lifted - began < PRESS.ms

  function moveSignal(event: PointerEvent): void {
    if (!follow(signal, event) || !signal || signal.done) return
    const sim = game.sim!
    const side = signal.dy < 0 ? 1 : -1
    const throwLength = Math.abs(signal.dy)
    if (latched()) {
      if (throwLength <= STK_H || side === latched()) return
      signal.done = true
      sim.stalk(0)
    } else if (throwLength > STK_F) {
      signal.done = true
      sim.holdStalk(false)
      sim.stalk(side)
    } else if (throwLength > STK_H && signal.half !== side) {
      signal.half = side
      sim.stalk(side, true)
      sim.holdStalk(true)
    }
  }

  function endSignal(lifted: number | null): void {
    const ended = signal
    const sim = game.sim
    signal = null
    if (!ended) return
    if (sim) {
      if (wasPress(ended, lifted)) sim.stalk(latched() ? 0 : ended.onUpper ? 1 : -1)
      sim.holdStalk(false)
    }
    releasePointer(element('blinker'), ended.pointerId)
  }

  function setWipers(mode: 0 | 1 | 2): void {
    if (mode === glass.mode()) return
    glass.setMode(mode)
    game.sound.play('tick')
  }

  function moveWiper(event: PointerEvent): void {
    if (!follow(wiper, event) || !wiper) return
    const { dy, mode } = wiper
    const notches = Math.abs(dy) > STK_F ? 2 : Math.abs(dy) > STK_H ? 1 : 0
    if (dy > 0 || mode) setWipers(clamp(mode + Math.sign(dy) * notches, 0, 2) as 0 | 1 | 2)
    else if (notches && !wiper.wiped) {
      wiper.wiped = true
      glass.mist()
      game.sound.play('tick')
      mist = MIST
    }
  }

  function wiperWash(): void {
    glass.wash()
    game.sound.play('spray')
  }

  function endWiper(lifted: number | null): void {
    const ended = wiper
    wiper = null
    if (!ended) return
    if (wasPress(ended, lifted)) wiperWash()
    releasePointer(element('wstalk'), ended.pointerId)
  }

  function beatOn(dt: number): void {
    if (!game.sim?.blink || game.paused) return
    beat -= dt
    if (beat > 0) return
    beat = BEAT
    lit = !lit
    view.setBlinkOn(lit)
    game.sound.play('blink', Number(lit))
  }

  function signalTarget(): number {
    if (signal && !signal.done && !latched()) return clamp(-signal.dy / STK_F, -1, 1) * STK_A
    return latched() * STK_A
  }

  function wiperTarget(): number {
    const stand = glass.mode() * WIPER_NOTCH
    if (wiper) return clamp(stand + (wiper.dy / STK_F) * STK_A, -STK_A, 15)
    return mist > 0 ? -0.7 * STK_A : stand
  }

  return {
    showBlink(side) {
      view.setBlink(side)
      beat = 0
      lit = false
      const springsBack = Math.abs(signalArm.shown() - STK_TILT) > STK_A / 2
      if (game.mode === 'drive' && (side || springsBack)) game.sound.play('tick')
    },

    tickStalks(dt) {
      mist = Math.max(0, mist - dt)
      wiperArm.follow(wiperTarget() - STK_TILT, dt)
      signalArm.follow(signalTarget() + STK_TILT, dt)
      beatOn(dt)
    },

    nextWiperMode: () => setWipers(((glass.mode() + 1) % 3) as 0 | 1 | 2),
    wiperWash,

    endStalks(which) {
      const meant = (gesture: Gesture | null): boolean =>
        !which || (typeof which === 'string' ? which === gesture?.pointerType : which.pointerId === gesture?.pointerId)
      const lifted = typeof which === 'object' && which.type === 'pointerup' ? which.timeStamp : null
      if (meant(signal)) endSignal(lifted)
      if (meant(wiper)) endWiper(lifted)
    },

    resetStalks() {
      signal = wiper = null
      mist = 0
      signalArm.reset()
      wiperArm.reset()
    },

    bindStalks() {
      const page = listenerScope()
      const { listen } = page
      const [left, right] = [element('blinker'), element('wstalk')]
      onFinger(page, left, event => {
        const gesture = begin(event, left, !!signal)
        if (!gesture) return
        const onUpper = elementPoint(event, left)[1] < (layout.wu.bkH * layout.wu.s) / 2
        signal = { ...gesture, half: 0, done: false, onUpper }
      })
      onFinger(page, right, event => {
        const gesture = begin(event, right, !!wiper)
        if (gesture) wiper = { ...gesture, mode: glass.mode(), wiped: false }
      })
      listen(left, 'pointermove', moveSignal)
      listen(right, 'pointermove', moveWiper)
      for (const lever of [left, right]) {
        listen(lever, 'lostpointercapture', event => {
          if (!lever.hasPointerCapture(event.pointerId)) game.cockpit.endStalks(event)
        })
      }
    },
  }
}
