// The finger on the drawn steering wheel, or on the horn in its middle.
import type { Game } from '../../../shell/game'
import { element } from '../../kit/element'
import { mayPress, releasePointer, tryCapturePointer } from '../../kit/gestures/pointer'
import { appPoint } from '../../kit/gestures/rotation'
import { cockpitLayout as layout } from '../layout-record'
import type { DrivingView } from '../overlay/overlay'
import { cancelled, claim, type PointerEnd } from './pointer'
import { createSteeringWheel, type WheelPoint } from './wheel-grab'

/** px; a finger that leaves so near to the edge slid off the screen */
const SLIP_EDGE = 28
const RAD = Math.PI / 180

function wheelPoint(pointer: { clientX: number; clientY: number }): WheelPoint {
  const { x, y } = appPoint(pointer)
  const { wheelX, wheelY, ws } = layout
  const dx = x - wheelX - ws / 2
  const dy = y - wheelY - ws / 2
  return { angle: Math.atan2(dy, dx), reach: Math.hypot(dx, dy) / ws }
}

function atEdge(pointer: PointerEnd): boolean {
  const { x, y } = appPoint(pointer)
  return Math.min(x, y, layout.W - x, layout.H - y) < SLIP_EDGE
}

/** @param horn the wheel's middle was pressed */
export function createWheelFinger(game: Game, view: DrivingView, allowed: () => boolean, horn: () => void) {
  const wheel = createSteeringWheel()
  let drawnDegrees: number | null = null

  /** The end of the last grab was lost: this press is a new one, not a second finger. */
  function replaces({ isPrimary, pointerType }: PointerEvent): boolean {
    const { hand } = wheel
    if (!hand || (isPrimary && pointerType === hand.pointerType)) return true
    try {
      return hand.captured && !element('wheel').hasPointerCapture(hand.pointerId)
    } catch {
      return false
    }
  }

  function end(pointer: PointerEnd): void {
    if (wheel.hand?.pointerId !== pointer.pointerId) return
    const lifted = pointer.type === 'pointerup'
    // By the clock of the touches: a late frame must not make a long press of a short one.
    const isHorn = wheel.letGo({ lifted, atEdge: lifted && atEdge(pointer), now: pointer.timeStamp })
    if (isHorn && allowed()) horn()
    releasePointer(element('wheel'), pointer.pointerId)
  }

  /** Takes the finger away, if there is one: of any kind, or of this. */
  function drop(type?: string): void {
    const { hand } = wheel
    if (hand && (!type || hand.pointerType === type)) end(cancelled(hand.pointerId))
  }

  return {
    wheel,
    end,
    drop,

    press(event: PointerEvent): void {
      if (!allowed() || !mayPress(event) || !replaces(event)) return
      drop()
      game.sound.unlock()
      claim(event)
      const { pointerId, pointerType } = event
      const captured = tryCapturePointer(element('wheel'), pointerId)
      wheel.grab({ pointerId, pointerType, captured }, wheelPoint(event), event.timeStamp)
    },

    turn(event: PointerEvent): void {
      if (wheel.hand?.pointerId !== event.pointerId) return
      // A fast flick passes most of the rim between two frames: the browser keeps the points on the way.
      const samples = event.getCoalescedEvents?.() ?? []
      const lock = game.cockpit.wheelDeg() * RAD
      for (const sample of samples.length ? samples : [event]) wheel.turn(wheelPoint(sample), lock, sample.timeStamp)
    },

    /** @param force also when its whole degree is the same: it may have moved */
    draw(force = false): void {
      const degrees = Math.round(wheel.steer * game.cockpit.wheelDeg())
      if (degrees === drawnDegrees && !force) return
      drawnDegrees = degrees
      view.setWheel(layout.wheelX, layout.wheelY, degrees)
    },
  }
}
