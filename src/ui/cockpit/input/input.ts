// From hands and keys to the controls of the drive: one record for each frame. Whatever interrupts driving ends all that
// is held here, and an end that the browser never told of must not keep the car going.
import type { Game } from '../../../shell/game'
import type { DriveInput, Gear } from '../../../sim/state'
import { element } from '../../kit/element'
import { mouseLetGo } from '../../kit/gestures/pointer'
import { type ListenerScope, listenerScope } from '../../kit/listeners'
import { driven, type HornSource } from '../drive-commands'
import type { DrivingView } from '../overlay/overlay'
import { createKeyboard } from './keyboard'
import { createPedalFingers } from './pedal-fingers'
import { PEDALS } from './pedal-hold'
import { cancelled, claim, onFinger, type PointerEnd } from './pointer'
import { createWheelFinger } from './wheel-finger'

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

export function createInput(game: Game, view: DrivingView): DriverInput {
  const finger = createWheelFinger(game, view, drivingInput, () => manualHorn('wheel-hub'))
  const pedals = createPedalFingers(game, view, drivingInput)
  const keyboard = createKeyboard(game)
  const input: DriveInput = { steer: 0, gas: false, brake: false }

  const hidden = (id: string): boolean => element(id).classList.contains('hidden')
  const onTheRoad = (): boolean => game.mode === 'drive' && !!game.sim && !game.paused

  function drivingInput(): boolean {
    return (
      onTheRoad() &&
      !game.cockpit.steerWarningOpen() &&
      !game.cockpit.phoneDragged() &&
      !document.hidden &&
      hidden('osheet') &&
      hidden('shop')
    )
  }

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
    sim.setGear(gear ?? ((sim.moveState.gearWant ?? sim.p.gear) === 'R' ? 'D' : 'R'))
  }

  function pressLever(event: PointerEvent): void {
    claim(event)
    game.sound.unlock()
    const cell = event.target instanceof Element ? event.target.closest<HTMLElement>('[data-g]') : null
    shiftGear(cell?.dataset.g as Gear | undefined)
  }

  function endPointer(end: PointerEnd): void {
    finger.end(end)
    pedals.end(end.pointerId)
    game.cockpit.endStalks(end)
    game.cockpit.hiUp(`p${end.pointerId}`, end.type !== 'pointerup')
  }

  /** Some browsers end touches without ending their pointers. */
  function endTouches({ touches }: TouchEvent): void {
    pedals.keep(touches)
    if (touches.length) return
    finger.drop('touch')
    game.cockpit.endStalks('touch')
  }

  function clearInput(leaveEdits = false): void {
    if (leaveEdits) game.cockpit.dropEdit()
    else game.cockpit.endAdjusting()
    driven(game)?.letGo()
    keyboard.clear()
    finger.drop()
    pedals.drop()
    input.gas = input.brake = false
    game.cockpit.endStalks()
    game.cockpit.hiCancel()
    game.cockpit.dropPhoneGesture()
    game.trip?.dropGesture()
  }

  function bindEnds(page: ListenerScope): void {
    page.listen(
      window,
      'pointerdown',
      ({ isPrimary, pointerType }) => {
        // The first finger of a new touch: none of the earlier ones is still there.
        if (isPrimary && pointerType === 'touch') pedals.drop('touch')
      },
      true,
    )
    for (const type of ['pointerup', 'pointercancel'] as const) page.listen(window, type, endPointer, true)
    page.listen(
      window,
      'pointermove',
      event => {
        if (mouseLetGo(event)) endPointer(cancelled(event.pointerId))
        else finger.turn(event)
      },
      true,
    )
    for (const type of ['touchend', 'touchcancel'] as const) page.listen(window, type, endTouches, true)
  }

  return {
    drivingInput,
    clearInput,
    drawWheel: finger.draw,
    manualHorn,
    shiftGear,

    formInput(dt, speed) {
      const key = Number(keyboard.isHeld('right')) - Number(keyboard.isHeld('left'))
      const { wheel } = finger
      wheel.pass(dt, { key, speed, realistic: game.data.career.steerReal })
      input.steer = wheel.steer
      input.gas = pedals.isDown('gas') || keyboard.isHeld('gas')
      input.brake = pedals.isDown('brake') || keyboard.isHeld('brake')
      return input
    },

    resetInput() {
      pedals.drop()
      finger.wheel.centre()
    },

    bindInput() {
      const page = listenerScope()
      for (const pedal of PEDALS) onFinger(page, element(pedal), event => pedals.press(pedal, event))
      onFinger(page, element('gearbox'), pressLever)
      onFinger(page, element('wheel'), finger.press)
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
