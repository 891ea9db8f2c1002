// Browsers make a click of the first finger only, and that one holds the throttle.
import type { ListenerScope } from '../listeners'

/** px that a finger may slip, and ms in which the browser's own click may still come */
const SLIP = 10
const ECHO = 1000

/** @param ownPointers selector of what answers to pointers, and needs no click */
export function bindMultiTouchClicks({ listen }: ListenerScope, host: HTMLElement, ownPointers: string): void {
  /** the fingers that are on no control, the first one too */
  const pressed = new Map<number, { button: HTMLButtonElement | null | undefined; x: number; y: number }>()
  let made: { button: Element; pointerId: number; at: number } | null = null
  const buttonOf = (target: unknown) => (target as Element | null)?.closest?.('button')

  /** Who scrolls, or draws two fingers apart, presses nothing with the one that rests. */
  function follow(event: PointerEvent): void {
    const press = pressed.get(event.pointerId)
    if (press && Math.hypot(event.clientX - press.x, event.clientY - press.y) > SLIP) pressed.clear()
  }

  function press(event: PointerEvent): void {
    const { pointerId, pointerType, isPrimary, clientX: x, clientY: y } = event
    const target = event.target as Element
    made = null
    if (pointerType !== 'touch' || target.closest(ownPointers)) return
    pressed.set(pointerId, { button: isPrimary ? null : buttonOf(target), x, y })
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
  listen(window, 'pointercancel', event => pressed.has(event.pointerId) && pressed.clear(), true)
  listen(host, 'click', swallowEcho, true)
  for (const type of ['blur', 'pagehide'] as const) listen(window, type, () => pressed.clear())
}
