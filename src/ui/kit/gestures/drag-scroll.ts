// Scrolling by dragging: with a mouse everywhere, with a finger where the page is turned and the browser can't.
import type { RefObject } from 'preact'
import { useLayoutEffect, useRef } from 'preact/hooks'
import { listenerScope } from '../listeners'
import { releasePointer, tryCapturePointer } from './pointer'
import { type ClientPoint, pagePointY } from './rotation'

export type PointY = (pointer: ClientPoint) => number

interface DragScrollOptions {
  /** The pointer's height in app pixels. */
  pointY?: PointY
  /** Fingers drag too; their taps are then made here, as the browser makes none. */
  touch?(): boolean
  /** Something lies over the element and scrolls in its place. */
  covered?(): boolean
  /** The player took hold of the content. */
  onDrag?(): void
}

interface Drag {
  pointerId: number
  touch: boolean
  /** What a tap would press. */
  pressed: Element
  severalFingers: boolean
  y: number
  scrollTop: number
  moved: boolean
  /** Speed of the content, px per ms, and when it was measured. */
  speed: number
  time: number
}

const TRAVEL = 6 // app pixels within which a press is no drag
const GLIDE = 325 // ms in which the speed of flicked content falls to a third
const STILL = 0.02 // px per ms
export const RESTED = 80 // ms after which a finger that stood still flicks nothing

/** What was flicked rolls on, slower and slower; the result stops it, and tells how fast it still was. */
export function roll(element: Element, speed: number): () => number {
  const end = element.scrollHeight - element.clientHeight
  let at = element.scrollTop
  let last = performance.now()
  let frame = 0
  const step = (now: number) => {
    const dt = Math.max(0, now - last)
    last = now
    at += speed * dt
    speed *= Math.exp(-dt / GLIDE)
    element.scrollTop = at
    if (Math.abs(speed) > STILL && at > 0 && at < end) frame = requestAnimationFrame(step)
    else speed = 0
  }
  frame = requestAnimationFrame(step)
  return () => {
    cancelAnimationFrame(frame)
    return speed
  }
}

/** Binds the element; the result unbinds it. */
export function dragScroll(element: HTMLElement, options: DragScrollOptions = {}): () => void {
  const { pointY = pagePointY, touch, covered } = options
  const listeners = listenerScope()
  let drag: Drag | undefined
  let dragged = false
  let stop = () => 0

  function press(event: PointerEvent): void {
    dragged = false
    stop()
    if (drag?.pointerId === event.pointerId) drag = undefined
    const target = event.target as Element
    const finger = event.pointerType === 'touch'
    const starts = finger ? touch?.() : event.pointerType === 'mouse' && event.button === 0
    if (drag || !starts || covered?.() || element.scrollHeight <= element.clientHeight) return
    if (target.closest('input, textarea')) return
    drag = {
      pointerId: event.pointerId,
      touch: finger,
      pressed: target,
      severalFingers: false,
      y: pointY(event),
      scrollTop: element.scrollTop,
      moved: false,
      speed: 0,
      time: event.timeStamp,
    }
  }

  function move(event: PointerEvent): void {
    if (event.pointerId !== drag?.pointerId) return
    // The button was let go where the element could not see it.
    if (!drag.touch && !event.buttons) {
      releasePointer(element, drag.pointerId)
      drag = undefined
      return
    }
    const travel = pointY(event) - drag.y
    if (!drag.moved) {
      if (Math.abs(travel) < TRAVEL) return
      drag.moved = true
      options.onDrag?.()
      tryCapturePointer(element, drag.pointerId)
    }
    const before = element.scrollTop
    element.scrollTop = drag.scrollTop - travel
    drag.speed = (element.scrollTop - before) / Math.max(1, event.timeStamp - drag.time)
    drag.time = event.timeStamp
  }

  function end(event: PointerEvent): void {
    if (event.pointerId !== drag?.pointerId) return
    const ended = drag
    drag = undefined
    if (event.type !== 'pointerup') return // no click follows a cancelled drag
    dragged = ended.moved
    if (!ended.touch) return
    if (ended.moved) {
      if (event.timeStamp - ended.time < RESTED) stop = roll(element, ended.speed)
    } else if (!ended.severalFingers && !ended.pressed.closest(':disabled')) {
      const { clientX, clientY } = event
      const how = { bubbles: true, cancelable: true, composed: true, view: window, detail: 1, clientX, clientY }
      ended.pressed.dispatchEvent(new MouseEvent('click', how))
    }
  }

  listeners.listen(element, 'pointerdown', press)
  listeners.listen(element, 'pointermove', move)
  listeners.listen(element, 'pointerup', end)
  listeners.listen(element, 'pointercancel', end)
  listeners.listen(
    element,
    'touchstart',
    event => {
      if (!drag?.touch) return
      event.preventDefault()
      drag.severalFingers ||= event.touches.length > 1
    },
    { passive: false },
  )
  listeners.listen(
    element,
    'click',
    event => {
      // A click without a pointer comes from the keyboard.
      if (!dragged || !event.detail) return
      dragged = false
      event.stopPropagation()
      event.preventDefault()
    },
    true,
  )
  return () => {
    stop()
    listeners.dispose()
    if (drag) releasePointer(element, drag.pointerId)
  }
}

/** Lets a component's element be dragged for as long as it is on the page. */
export function useDragScroll(element: RefObject<HTMLElement | null>, pointY?: PointY): void {
  const measure = useRef(pointY)
  measure.current = pointY
  useLayoutEffect(() => {
    if (element.current) {
      return dragScroll(element.current, { pointY: pointer => (measure.current ?? pagePointY)(pointer) })
    }
  }, [element])
}
