// What every gesture of the driving screen asks of a pointer.
import { mayPress } from '../../kit/gestures/pointer'
import { isMeant } from '../../kit/gestures/second-press'
import type { ListenerScope } from '../../kit/listeners'

/** The end of a gesture as its handler needs it: a real event, or the record of one that never came. */
export type PointerEnd = Pick<PointerEvent, 'type' | 'pointerId' | 'clientX' | 'clientY' | 'timeStamp'>

export const cancelled = (pointerId: number): PointerEnd => ({
  type: 'pointercancel',
  pointerId,
  clientX: 0,
  clientY: 0,
  timeStamp: performance.now(),
})

/** The press belongs to this control alone. */
export function claim(event: Event): void {
  event.preventDefault()
  event.stopPropagation()
}

/**
 * Hears the fingers that come down on a control. A lifted finger clicks whatever lies under it by then, which may be a
 * button of the pause menu: here no touch leads to a click.
 */
export function onFinger({ listen }: ListenerScope, control: HTMLElement, press: (event: PointerEvent) => void): void {
  listen(control, 'pointerdown', press)
  listen(control, 'touchstart', event => event.cancelable && event.preventDefault(), { passive: false })
}

export const PRESS_KEYS: readonly string[] = ['Enter', 'NumpadEnter', 'Space']

/**
 * A button over the street answers the press, not the click: while another finger holds the wheel no click comes. Only
 * keys and reading aids click it.
 */
export function onPress(page: ListenerScope, button: HTMLElement, act: () => void): void {
  const { listen } = page
  onFinger(page, button, event => {
    claim(event)
    if (mayPress(event) && isMeant(button)) act()
  })
  listen(button, 'click', event => {
    if (event.detail !== 0) return
    claim(event)
    act()
  })
  // The key belongs to the button, and held down it presses once.
  listen(button, 'keydown', event => {
    if (!PRESS_KEYS.includes(event.code)) return
    event.stopPropagation()
    if (event.repeat) event.preventDefault()
  })
}
