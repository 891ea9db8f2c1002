// One button for the high beam: a touch flashes it, a long press switches it.
import type { Game } from '../../../shell/game'
import { element } from '../../kit/element'
import { mayPress, releasePointer, tryCapturePointer } from '../../kit/gestures/pointer'
import { listenerScope } from '../../kit/listeners'
import type { DrivingView } from '../overlay/overlay'
import { claim, onFinger } from './pointer'

export interface HighBeam {
  /** @param source "k" for the keyboard, "p" with the id for a pointer */
  hiDown(source: string): void
  /** @param cancel it neither flashes nor switches */
  hiUp(source: string, cancel?: boolean): void
  /** Ends whatever press there is. */
  hiCancel(): void
  /** Shows how the lamps stand. */
  lampUI(): void
  /** The next look writes it all. */
  resetLamps(): void
  bindLamps(): void
}

const HI_HOLD = 450

export function createHighBeam(game: Game, view: DrivingView): HighBeam {
  let press: { source: string; long: boolean; stop(): void } | null = null
  let shown = ''
  const button = (): HTMLElement => element('lamps')

  function lampUI(): void {
    const sim = game.sim
    if (!sim) return
    const beam = sim.beam()
    const flashing = sim.flashT > 0
    const key = `${sim.hi} ${beam} ${flashing}`
    if (key === shown) return
    shown = key
    view.setLamp(sim.hi, beam, flashing)
  }

  /** Without waiting for the finger to be lifted: the lamps answer under it. */
  function hold(): void {
    const sim = game.sim
    if (!press || !sim || game.paused) return
    press.long = true
    sim.setHi()
    game.sound.play('tick')
    game.cockpit.drivingHaptic()
    view.latchLamp()
    lampUI()
  }

  function hiUp(source: string, cancel = false): void {
    if (press?.source !== source) return
    const { long, stop } = press
    press = null
    stop()
    if (!long && !cancel && game.cockpit.drivingInput()) {
      game.sim?.flash()
      game.sound.play('tick')
      lampUI()
    }
    if (source[0] === 'p') releasePointer(button(), Number(source.slice(1)))
  }

  return {
    lampUI,
    hiUp,
    hiDown(source) {
      if (press || !game.cockpit.drivingInput()) return
      game.sound.unlock()
      press = { source, long: false, stop: game.clock.after(HI_HOLD, hold) }
    },
    hiCancel() {
      if (press) hiUp(press.source, true)
    },
    resetLamps() {
      shown = ''
    },
    bindLamps() {
      const page = listenerScope()
      const lamps = button()
      onFinger(page, lamps, event => {
        claim(event)
        if (!mayPress(event)) return
        tryCapturePointer(lamps, event.pointerId)
        game.cockpit.hiDown(`p${event.pointerId}`)
      })
      page.listen(lamps, 'lostpointercapture', event => {
        if (!lamps.hasPointerCapture(event.pointerId)) hiUp(`p${event.pointerId}`, true)
      })
    },
  }
}
