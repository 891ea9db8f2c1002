// The fingers on the drawn pedals.
import type { Game } from '../../../shell/game'
import { element } from '../../kit/element'
import { mayPress, releasePointer, tryCapturePointer } from '../../kit/gestures/pointer'
import type { DrivingView } from '../overlay/overlay'
import { createPedalHold, PEDALS, type Pedal, touchRemains } from './pedal-hold'
import { claim } from './pointer'

export function createPedalFingers(game: Game, view: DrivingView, allowed: () => boolean) {
  const pedals = createPedalHold()

  function release(pedal: Pedal, pointerId: number): void {
    // The record goes first: giving up the capture can bring a lostpointercapture that leads back
    // here through end, and then this returns at once.
    if (!pedals.release(pedal, pointerId)) return
    // With two fingers on the gas, lifting one leaves isDown true, so the class stays.
    view.controlClass(pedal, 'on', pedals.isDown(pedal))
    releasePointer(element(pedal), pointerId)
  }

  return {
    isDown: pedals.isDown,

    press(pedal: Pedal, event: PointerEvent): void {
      if (!allowed() || !mayPress(event)) return
      claim(event)
      game.sound.unlock()
      // A pointer without a type is kept as 'unknown', so drop('touch') and keep pass it over.
      pedals.press(pedal, event.pointerId, event.pointerType || 'unknown')
      view.controlClass(pedal, 'on', true)
      tryCapturePointer(element(pedal), event.pointerId)
    },

    end(pointerId: number): void {
      for (const pedal of PEDALS) release(pedal, pointerId)
    },

    /** Takes all fingers away: of any kind, or of this. */
    drop(type?: string): void {
      // The ids come as a new array, so release may delete from the record during the loop.
      for (const pedal of PEDALS) for (const id of pedals.pointers(pedal, type)) release(pedal, id)
    },

    /** A pedal on which none of these touches stands is let go. */
    keep(touches: TouchList): void {
      for (const pedal of PEDALS) {
        // Null, when it can't be told, counts as remaining; an empty list frees every touch, while
        // a mouse keeps its pedal.
        const remains = touches.length > 0 && touchRemains(touches, element(pedal)) !== false
        if (!remains) for (const id of pedals.pointers(pedal, 'touch')) release(pedal, id)
      }
    },
  }
}
