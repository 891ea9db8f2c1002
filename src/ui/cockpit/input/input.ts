// From hands and keys to the controls of the drive: one record for each frame. Whatever interrupts driving ends all that
// is held here, and an end that the browser never told of must not keep the car going.
import type { Game } from '../../../shell/game'
import type { DriveInput, Gear } from '../../../sim/state'
import { element } from '../../kit/element'
import { mayPress, mouseLetGo, releasePointer, tryCapturePointer } from '../../kit/gestures/pointer'
import { appPoint } from '../../kit/gestures/rotation'
import { type ListenerScope, listenerScope } from '../../kit/listeners'
import { driven, type HornSource } from '../drive-commands'
import { cockpitLayout as layout } from '../layout-record'
import type { DrivingView } from '../overlay/overlay'
import { createKeyboard } from './keyboard'
import { createPedalHold, PEDALS, type Pedal, touchRemains } from './pedal-hold'
import { cancelled, claim, onFinger, type PointerEnd } from './pointer'
import { createSteeringWheel, type WheelPoint } from './wheel-grab'

export interface DriverInput {
  /** Driving is accepted now: every control of the driving screen asks it before it acts. */
  drivingInput(): boolean
  /** Ends everything held. The wheel keeps its angle and returns by itself. */
  clearInput(leaveEdits?: boolean): void
  /** The controls for a frame of `dt` seconds at `speed` m/s. */
  formInput(dt: number, speed: number): DriveInput
  /** A drive begins with the wheel straight and nothing pressed. */
  resetInput(): void
  /** Turns the drawn wheel. @param force also when its whole degree is the same: it may have moved */
  drawWheel(force?: boolean): void
  manualHorn(source: HornSource): void
  /** The other gear, or the given one. */
  shiftGear(gear?: Gear): void
  bindInput(): void
}

/** px; a finger that leaves so near to the edge slid off the screen */
const SLIP_EDGE = 28
const RAD = Math.PI / 180

export function createInput(game: Game, view: DrivingView): DriverInput {
  const wheel = createSteeringWheel()
  const pedals = createPedalHold()
  const keyboard = createKeyboard(game)
  const input: DriveInput = { steer: 0, gas: false, brake: false }
  let drawnDegrees: number | null = null

  const hidden = (id: string): boolean => element(id).classList.contains('hidden')
  const onTheRoad = (): boolean => game.mode === 'drive' && !!game.sim && !game.paused

  const drivingInput = (): boolean =>
    onTheRoad() &&
    !game.cockpit.steerWarningOpen() &&
    !game.cockpit.phoneDragged() &&
    !document.hidden &&
    hidden('osheet') &&
    hidden('shop')

  // The wheel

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

  function pressWheel(event: PointerEvent): void {
    if (!drivingInput() || !mayPress(event) || !replaces(event)) return
    if (wheel.hand) endWheel(cancelled(wheel.hand.pointerId))
    game.sound.unlock()
    claim(event)
    const { pointerId, pointerType } = event
    const captured = tryCapturePointer(element('wheel'), pointerId)
    wheel.grab({ pointerId, pointerType, captured }, wheelPoint(event), event.timeStamp)
  }

  function turnWheel(event: PointerEvent): void {
    if (wheel.hand?.pointerId !== event.pointerId) return
    // A fast flick passes most of the rim between two frames: the browser keeps the points on the way.
    const samples = event.getCoalescedEvents?.() ?? []
    const lock = game.cockpit.wheelDeg() * RAD
    for (const sample of samples.length ? samples : [event]) wheel.turn(wheelPoint(sample), lock, sample.timeStamp)
  }

  function endWheel(end: PointerEnd): void {
    if (wheel.hand?.pointerId !== end.pointerId) return
    const lifted = end.type === 'pointerup'
    // By the clock of the touches: a late frame must not make a long press of a short one.
    const horn = wheel.letGo({ lifted, atEdge: lifted && atEdge(end), now: end.timeStamp })
    if (horn && drivingInput()) manualHorn('wheel-hub')
    releasePointer(element('wheel'), end.pointerId)
  }

  function drawWheel(force = false): void {
    const degrees = Math.round(wheel.steer * game.cockpit.wheelDeg())
    if (degrees === drawnDegrees && !force) return
    drawnDegrees = degrees
    view.setWheel(layout.wheelX, layout.wheelY, degrees)
  }

  // The pedals

  function pressPedal(pedal: Pedal, event: PointerEvent): void {
    if (!drivingInput() || !mayPress(event)) return
    claim(event)
    game.sound.unlock()
    pedals.press(pedal, event.pointerId, event.pointerType || 'unknown')
    view.controlClass(pedal, 'on', true)
    tryCapturePointer(element(pedal), event.pointerId)
  }

  function releasePedal(pedal: Pedal, pointerId: number): void {
    if (!pedals.release(pedal, pointerId)) return
    view.controlClass(pedal, 'on', pedals.isDown(pedal))
    releasePointer(element(pedal), pointerId)
  }

  function releasePedals(type?: string): void {
    for (const pedal of PEDALS) for (const id of pedals.pointers(pedal, type)) releasePedal(pedal, id)
  }

  // Whatever ends

  function endPointer(end: PointerEnd): void {
    endWheel(end)
    for (const pedal of PEDALS) releasePedal(pedal, end.pointerId)
    game.cockpit.endStalks(end)
    game.cockpit.hiUp(`p${end.pointerId}`, end.type !== 'pointerup')
  }

  /** Some browsers end touches without ending their pointers. */
  function endTouches({ touches }: TouchEvent): void {
    for (const pedal of PEDALS) {
      const remains = touches.length > 0 && touchRemains(touches, element(pedal)) !== false
      if (!remains) for (const id of pedals.pointers(pedal, 'touch')) releasePedal(pedal, id)
    }
    if (touches.length) return
    if (wheel.hand?.pointerType === 'touch') endWheel(cancelled(wheel.hand.pointerId))
    game.cockpit.endStalks('touch')
  }

  function clearInput(leaveEdits = false): void {
    if (leaveEdits) game.cockpit.dropEdit()
    else game.cockpit.endAdjusting()
    const sim = driven(game)
    if (sim) {
      sim.cancelCruise()
      sim.aebActive = false
      sim.regenUntil = 0
    }
    keyboard.clear()
    if (wheel.hand) endWheel(cancelled(wheel.hand.pointerId))
    releasePedals()
    input.gas = input.brake = false
    game.cockpit.endStalks()
    game.cockpit.hiCancel()
    game.cockpit.dropPhoneGesture()
    game.trip?.dropGesture()
  }

  // Horn and gears

  function manualHorn(source: HornSource): void {
    const sim = driven(game)
    if (!sim || !onTheRoad()) return
    game.cockpit.drivingHaptic()
    if (sim.requestBusHorn && sim.run) {
      sim.requestBusHorn({ runId: sim.run.runId, source })
      return
    }
    game.sound.play('horn')
    sim.honk()
  }

  function shiftGear(gear?: Gear): void {
    const { sim } = game
    if (!sim || !onTheRoad()) return
    sim.setGear(gear ?? ((sim.gearWant ?? sim.p.gear) === 'R' ? 'D' : 'R'))
  }

  function pressLever(event: PointerEvent): void {
    claim(event)
    game.sound.unlock()
    const cell = event.target instanceof Element ? event.target.closest<HTMLElement>('[data-g]') : null
    shiftGear(cell?.dataset.g as Gear | undefined)
  }

  function bindEnds(page: ListenerScope): void {
    page.listen(
      window,
      'pointerdown',
      ({ isPrimary, pointerType }) => {
        // The first finger of a new touch: none of the earlier ones is still there.
        if (isPrimary && pointerType === 'touch') releasePedals('touch')
      },
      true,
    )
    for (const type of ['pointerup', 'pointercancel'] as const) page.listen(window, type, endPointer, true)
    page.listen(
      window,
      'pointermove',
      event => {
        if (mouseLetGo(event)) endPointer(cancelled(event.pointerId))
        else turnWheel(event)
      },
      true,
    )
    for (const type of ['touchend', 'touchcancel'] as const) page.listen(window, type, endTouches, true)
  }

  return {
    drivingInput,
    clearInput,
    drawWheel,
    manualHorn,
    shiftGear,

    formInput(dt, speed) {
      const key = Number(keyboard.isHeld('right')) - Number(keyboard.isHeld('left'))
      wheel.pass(dt, { key, speed, realistic: game.data.career.steerReal })
      input.steer = wheel.steer
      input.gas = pedals.isDown('gas') || keyboard.isHeld('gas')
      input.brake = pedals.isDown('brake') || keyboard.isHeld('brake')
      return input
    },

    resetInput() {
      releasePedals()
      wheel.centre()
    },

    bindInput() {
      const page = listenerScope()
      for (const pedal of PEDALS) onFinger(page, element(pedal), event => pressPedal(pedal, event))
      onFinger(page, element('gearbox'), pressLever)
      onFinger(page, element('wheel'), pressWheel)
      bindEnds(page)
      for (const id of ['wheel', ...PEDALS]) {
        page.listen(element(id), 'lostpointercapture', event => {
          // The notice of an older capture may come when the same pointer is caught again.
          if (!element(id).hasPointerCapture(event.pointerId)) endPointer(event)
        })
      }
      keyboard.bind(page)
    },
  }
}
