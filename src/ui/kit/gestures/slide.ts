// The bar that is slid to its end to act: for what must not happen by an accidental touch.
import { clamp } from '../../../core/math'
import { listenerScope } from '../listeners'
import { mayPress, mouseLetGo, releasePointer, tryCapturePointer } from './pointer'
import type { ClientPoint } from './rotation'

/** How the knob and the label look now. */
export interface SlideState {
  transition: string
  transform: string
  opacity: string
  done: boolean
}

export const SLIDE_AT_REST: SlideState = { transition: 'transform .2s', transform: '', opacity: '', done: false }

export interface SlideOptions {
  /** The bar; it holds the label and the knob (`.slide-knob`). */
  host: HTMLElement
  view: { setSlide(part: Partial<SlideState>): void }
  /** From the page to app pixels. */
  point(pointer: ClientPoint): { x: number; y: number }
  /** What a full slide does now; nothing when the bar has no task. */
  action(): string | null | undefined
  allowed(): boolean
  onAction(action: string): void
  onStart?(): void
  onComplete?(): void
  win?: Window | null
}

export interface SlideController {
  /** Gives up a drag or a completed slide that has not acted yet, and sends the knob home. */
  reset(): void
  pointerId(): number | null
  /** A completed slide is about to act. */
  pending(): boolean
  destroy(): void
}

const LEAST_TRAVEL = 16 // bar pixels that the finger must move before a slide can count
const ENOUGH = 0.75 // share of the way from which letting go completes
const LEAST_WAY = 20 // bar pixels
const KNOB_MARGIN = 6 // bar pixels, both sides together
const ACT_AFTER = 90 // ms between the end of the slide and its action

interface Drag {
  pointerId: number
  pointerType: string
  left: number
  scale: number
  max: number
  action: string
  time: number
  start: number
  position: number
  from: number
  moved: boolean
}

const usable = ({ clientX: x, clientY: y }: ClientPoint) =>
  Number.isFinite(x) && Number.isFinite(y) && (x !== 0 || y !== 0)

export function createPhoneSlideController(options: SlideOptions): SlideController {
  const { host, view } = options
  const listeners = listenerScope()
  let drag: Drag | undefined
  let timer: ReturnType<typeof setTimeout> | undefined
  let destroyed = false

  const show = (x: number, more: Partial<SlideState> = {}) =>
    view.setSlide({ transform: x ? `translateX(${x}px)` : '', ...more })

  const knobAt = (d: Drag) => clamp(d.from + d.position - d.start, 0, d.max)
  const barX = (d: { left: number; scale: number }, pointer: ClientPoint) =>
    (options.point(pointer).x - d.left) / d.scale

  function measure(): { left: number; scale: number } {
    const box = host.getBoundingClientRect()
    const a = options.point({ clientX: box.left, clientY: box.top }).x
    const b = options.point({ clientX: box.right, clientY: box.bottom }).x
    const scale = Math.abs(b - a) / Math.max(1, host.clientWidth)
    return { left: Math.min(a, b), scale: scale && Number.isFinite(scale) ? scale : 1 }
  }

  function drop(): void {
    const ended = drag
    drag = undefined
    if (ended) releasePointer(host, ended.pointerId)
  }

  function reset(): void {
    clearTimeout(timer)
    timer = undefined
    drop()
    if (!destroyed) view.setSlide(SLIDE_AT_REST)
  }

  function complete({ action, max }: Drag): void {
    drop()
    show(max, { done: true })
    options.onComplete?.()
    clearTimeout(timer)
    timer = setTimeout(() => {
      timer = undefined
      if (options.allowed() && options.action() === action) options.onAction(action)
    }, ACT_AFTER)
  }

  function press(event: PointerEvent): void {
    if (destroyed || drag) return
    const action = options.action()
    if (!action || !options.allowed() || !usable(event)) return
    if (!mayPress(event)) return
    event.preventDefault()
    event.stopPropagation()
    options.onStart?.()
    const knob = host.querySelector<HTMLElement>('.slide-knob')
    const knobWidth = knob?.offsetWidth ?? 0
    const max = Math.max(LEAST_WAY, host.clientWidth - knobWidth - KNOB_MARGIN)
    const bar = measure()
    const start = barX(bar, event)
    const from = clamp(start - (knob?.offsetLeft ?? 0) - knobWidth / 2, 0, max)
    const { pointerId, pointerType, timeStamp: time } = event
    drag = { ...bar, pointerId, pointerType, max, action, time, start, position: start, from, moved: false }
    show(from, { transition: 'none' })
    tryCapturePointer(host, pointerId)
  }

  /** Takes the event's place over, unless it is a stray or late one. */
  function follow(d: Drag, event: PointerEvent): boolean {
    if (!usable(event) || event.timeStamp < d.time) return false
    const position = barX(d, event)
    if (!Number.isFinite(position)) return false
    d.position = position
    d.time = event.timeStamp
    return true
  }

  const still = (d: Drag) => options.allowed() && options.action() === d.action

  function move(event: PointerEvent): void {
    if (event.pointerId !== drag?.pointerId) return
    if (mouseLetGo(event) || !still(drag)) reset()
    else if (follow(drag, event)) {
      drag.moved = true
      const x = knobAt(drag)
      if (x >= drag.max && drag.position - drag.start >= LEAST_TRAVEL) complete(drag)
      else show(x, { opacity: (1 - (0.9 * x) / drag.max).toFixed(2) })
    }
  }

  function end(event: PointerEvent): void {
    if (event.pointerId !== drag?.pointerId) return
    const lifted = event.type === 'pointerup'
    if (lifted && drag.moved) follow(drag, event)
    const far = drag.position - drag.start >= LEAST_TRAVEL && knobAt(drag) >= ENOUGH * drag.max
    if (lifted && far && still(drag)) complete(drag)
    else reset()
  }

  const win = options.win === undefined ? window : options.win
  const page = win ?? host
  listeners.listen(host, 'pointerdown', press)
  listeners.listen(host, 'lostpointercapture', end)
  listeners.listen(page, 'pointermove', move, true)
  listeners.listen(page, 'pointerup', end, true)
  listeners.listen(page, 'pointercancel', end, true)
  // Some browsers end a touch without telling the pointer.
  for (const type of ['touchend', 'touchcancel'] as const) {
    listeners.listen(win, type, event => drag?.pointerType === 'touch' && !event.touches.length && reset(), true)
  }

  return {
    reset,
    pointerId: () => drag?.pointerId ?? null,
    pending: () => timer !== undefined,
    destroy() {
      reset()
      destroyed = true
      listeners.dispose()
    },
  }
}
