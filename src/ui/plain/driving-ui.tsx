// A driving screen with the least that one can drive with: status line, speed, wheel, two pedals and the gear. It stands
// in for the cockpit until there is one, and goes then.
import './plain.css'
import { render } from 'preact'
import { clamp } from '../../core/math'
import type { Tone } from '../../sim/events'
import type { DriveInput } from '../../sim/state'
import { listenerScope } from '../kit/listeners'
import { elementPoint } from '../kit/rotation'
import { DriveStatusHUD } from '../kit/status-hud'

type Held = 'gas' | 'brake' | 'left' | 'right'

/**
 * Keyed by the code of the key, which names its position on the keyboard, so WASD stays in the
 * same place on other layouts. Several keys may stand for one control.
 */
const KEYS: Record<string, Held> = {
  ArrowUp: 'gas',
  KeyW: 'gas',
  ArrowDown: 'brake',
  KeyS: 'brake',
  Space: 'brake',
  ArrowLeft: 'left',
  KeyA: 'left',
  ArrowRight: 'right',
  KeyD: 'right',
}

/**
 * Drawn once and without state. The ids are what ties it to the rest: mountDrivingUI writes to
 * them, and createInput looks up the pedals, wheel and gearbox by them, so renaming one means
 * changing it there too.
 */
const Controls = () => (
  <div class="plain-drive">
    <DriveStatusHUD />
    <p class="plain-speed">
      <b id="spd">0</b> km/h <span id="sig" /> <span id="limit" />
    </p>
    <div id="wheel">
      <i />
    </div>
    <button type="button" id="gearbox">
      D
    </button>
    <button type="button" id="brake">
      刹车
    </button>
    <button type="button" id="gas">
      油门
    </button>
  </div>
)

/** @param hosts elements of the page, by their ids */
export function mountDrivingUI(hosts: { drive: HTMLElement; toast: HTMLElement }) {
  // Has to come first, as the methods below look for elements that this call creates.
  render(<Controls />, hosts.drive)
  // Looks within the host at each call. The exclamation mark only quiets the type check: an id
  // that isn't there makes the write throw.
  const element = (id: string) => hosts.drive.querySelector<HTMLElement>(`#${id}`)!
  const write = (id: string, text: string) => {
    element(id).textContent = text
  }
  const clearToasts = () => hosts.toast.replaceChildren()
  return {
    clearToasts,
    toast(text: string, tone?: Tone) {
      const toast = document.createElement('p')
      toast.className = `plain-toast ${tone ?? ''}`
      toast.textContent = text
      hosts.toast.append(toast)
      // A toast may already be gone through clearToasts by then; removing a detached element does
      // nothing.
      setTimeout(() => toast.remove(), 2700)
    },
    setHud(clock: string, badge: string, money: string, weather: string) {
      // Empty parts are left out before joining, so a missing badge leaves no double space.
      write('hud-clock', [clock, badge, weather].filter(Boolean).join(' '))
      write('hud-money', money)
    },
    setSpeed(kmh: number, limit: number | 'open') {
      write('spd', String(kmh))
      write('limit', `限速 ${limit}`)
    },
    setSignal: (key: string) => write('sig', key),
    setGear: (text: string) => write('gearbox', text),
    setWheel(_x: number, _y: number, degrees: number) {
      element('wheel').style.transform = `rotate(${degrees}deg)`
    },
    setSpeedDrain() {},
    setAssist() {},
    controlClass() {},
    charmSway() {},
  }
}

/** What the driver's hands do: keys, pedals under a finger, and a finger that is dragged across the wheel. */
export function createInput(drive: HTMLElement, accepted: () => boolean, shift: () => void) {
  // Keys and pedals share this set. A key that repeats while it is down adds nothing new.
  const held = new Set<Held>()
  // One object serves all frames: formInput changes and returns it, so a caller that wants to keep
  // a frame's values must copy them.
  const input: DriveInput = { steer: 0, gas: false, brake: false }
  let dragged = false

  // The page's controls must be mounted before this runs, since it looks them up here and needs
  // the wheel at once.
  function bind(): void {
    const { listen } = listenerScope()
    const element = (id: string) => drive.querySelector<HTMLElement>(`#${id}`)
    for (const pedal of ['gas', 'brake'] as const) {
      listen(element(pedal), 'pointerdown', event => {
        event.preventDefault()
        // Asked at the press alone. Letting go works without asking, so a pedal can't stay down
        // because driving was barred in the meantime.
        if (accepted()) held.add(pedal)
      })
      for (const end of ['pointerup', 'pointercancel', 'pointerleave'] as const) {
        listen(element(pedal), end, () => held.delete(pedal))
      }
    }
    const wheel = element('wheel')!
    const steer = (event: PointerEvent) => {
      // Measured in the wheel's parent, which setWheel does not turn. A point at 0 steers -1, at
      // 75 it steers 0, at 150 it steers 1, and beyond that the clamp holds it.
      if (dragged) input.steer = clamp(elementPoint(event, wheel.parentElement!)[0] / 75 - 1, -1, 1)
    }
    listen(wheel, 'pointerdown', event => {
      // With the capture, moves still reach the wheel after the finger has slid off it, and its
      // loss is the one event that ends the drag.
      wheel.setPointerCapture(event.pointerId)
      // Must be set before steer is called, which ignores events outside a drag; so the first
      // touch already turns the wheel.
      dragged = accepted()
      steer(event)
    })
    listen(wheel, 'pointermove', steer)
    listen(wheel, 'lostpointercapture', () => {
      dragged = false
    })
    listen(element('gearbox'), 'click', shift)
    listen(window, 'keydown', event => {
      const key = KEYS[event.code]
      if (key && accepted()) held.add(key)
      // A held R would otherwise shift again with each repeat of the key.
      if (event.code === 'KeyR' && !event.repeat && accepted()) shift()
    })
    listen(window, 'keyup', event => held.delete(KEYS[event.code]!))
  }

  return {
    bind,
    // Lets go of everything but leaves the steering where it is; the next frames bring it back to
    // the middle.
    clear(): void {
      held.clear()
      dragged = false
    },
    /** The controls of one frame. */
    formInput(dt: number): DriveInput {
      // Left and right together cancel out to 0, which counts as no key at all.
      const turn = Number(held.has('right')) - Number(held.has('left'))
      // Keys add to the present angle: a dt of 0.05 moves it by 0.04. With neither key nor drag it
      // runs back by a share of itself, 15 percent for the same dt, so 0.8 becomes 0.68. The share
      // is capped at 1, or a long frame would swing it past the middle.
      if (turn) input.steer = clamp(input.steer + turn * 0.8 * dt, -1, 1)
      else if (!dragged) input.steer -= input.steer * Math.min(1, dt * 3)
      input.gas = held.has('gas')
      input.brake = held.has('brake')
      return input
    },
  }
}
