// Browsers make a click of the first finger only, and that one holds the throttle.
import type { ListenerScope } from '../listeners'

/** px that a finger may slip, and ms in which the browser's own click may still come */
const SLIP = 10
const ECHO = 1000

/** @param ownPointers selector of what answers to pointers, and needs no click */
export function bindMultiTouchClicks({ listen }: ListenerScope, host: HTMLElement, ownPointers: string): void {
  const pressed = new Map<number, { button: HTMLButtonElement; x: number; y: number }>()
  let made: { button: Element; pointerId: number; at: number } | null = null
  const buttonOf = (target: unknown) => (target as Element | null)?.closest?.('button')

  function follow(event: PointerEvent): void {
    const press = pressed.get(event.pointerId)
    if (press && Math.hypot(event.clientX - press.x, event.clientY - press.y) > SLIP) pressed.delete(event.pointerId)
  }

  function press(event: PointerEvent): void {
    const button = buttonOf(event.target)
    made = null
    if (event.pointerType !== 'touch' || event.isPrimary || !button || button.closest(ownPointers)) return
    pressed.set(event.pointerId, { button, x: event.clientX, y: event.clientY })
  }

  function lift(event: PointerEvent): void {
    follow(event)
    const { pointerId, clientX, clientY, timeStamp: at } = event
    const button = pressed.get(pointerId)?.button
    pressed.delete(pointerId)
    if (!button || button.disabled || buttonOf(document.elementFromPoint(clientX, clientY)) !== button) return
    event.preventDefault()
    made = { button, pointerId, at }
    button.click()
  }

  /** The click that was made here has no count of presses. */
  function swallowEcho(event: PointerEvent): void {
    if (!made || !event.detail || event.timeStamp - made.at > ECHO) return
    const isEcho = event.pointerId > 0 ? event.pointerId === made.pointerId : buttonOf(event.target) === made.button
    if (!isEcho) return
    made = null
    event.preventDefault()
    event.stopImmediatePropagation()
  }

  listen(host, 'pointerdown', press, true)
  listen(window, 'pointermove', follow, true)
  listen(window, 'pointerup', lift, true)
  listen(window, 'pointercancel', event => pressed.delete(event.pointerId), true)
  listen(host, 'click', swallowEcho, true)
  for (const type of ['blur', 'pagehide'] as const) listen(window, type, () => pressed.clear())
}
