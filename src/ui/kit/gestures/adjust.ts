// The gesture behind every movable control: a drag, a drag after a long press, or a short press. It knows nothing of
// what is moved; its owner converts places and applies every move.
import { listenerScope } from '../listeners'
import { mayPress, mouseLetGo, releasePointer, tryCapturePointer } from './pointer'

export interface Point {
  x: number
  y: number
}

export type StopReason =
  | 'end'
  | 'pointerup'
  | 'pointercancel'
  | 'touchend'
  | 'touchcancel'
  | 'interrupted'
  | 'hold-cancel'
  | 'capture-lost'
  | 'blur'
  | 'pagehide'
  | 'destroy'

export interface AdjustmentOptions<Context> {
  point(event: PointerEvent): Point
  /** Whether a gesture may start, or a short press count, now. */
  allowed(): boolean
  /** What the gesture carries; nothing refuses it. */
  start(event: PointerEvent, kind: string, point: Point): Context | null | undefined
  move(context: Context, point: Point, event: PointerEvent): void
  finish(context: Context, reason: StopReason): void
  shortPress?(kind: string, handle: HTMLElement): void
  /** Milliseconds of holding before the drag. */
  holdDelay?(kind: string): number
  /** Whether a running gesture may go on; else `allowed` is asked. */
  continue?(): boolean
  resetAllowed?(): boolean
  reset?(): void
  /** Receives the events of the whole page; the window. */
  root?: EventTarget
}

export interface AdjustmentController {
  begin(event: PointerEvent, kind: string, handle: HTMLElement): void
  bind(handle: HTMLElement | null | undefined, kind: string): void
  stop(reason?: StopReason): void
  reset(): void
  destroy(): void
}

const TRAVEL = 6 // screen pixels within which a finger counts as resting
const ECHO = 700 // ms after a gesture in which a click on its handle is its echo

interface Gesture<Context> {
  pointerId: number
  pointerType: string
  kind: string
  handle: HTMLElement
  context: Context
  x: number
  y: number
  delay: number
  timer?: ReturnType<typeof setTimeout>
  moved: boolean
  /** The long press is over, the finger still down. */
  held: boolean
  /** Moves count. */
  ready: boolean
}

export function createAdjustmentController<Context>(options: AdjustmentOptions<Context>): AdjustmentController {
  const listeners = listenerScope()
  let active: Gesture<Context> | undefined
  let recent: { handle: HTMLElement; until: number } | undefined

  const mayGoOn = () => (options.continue ?? options.allowed)()
  const travelled = (g: Gesture<Context>, event: PointerEvent) =>
    Math.hypot(event.clientX - g.x, event.clientY - g.y) > TRAVEL

  function begin(event: PointerEvent, kind: string, handle: HTMLElement): void {
    if (active || !mayPress(event) || !options.allowed()) return
    event.preventDefault()
    event.stopPropagation()
    const context = options.start(event, kind, options.point(event))
    if (context == null) return
    const delay = options.holdDelay?.(kind) ?? 0
    const { pointerId, pointerType, clientX: x, clientY: y } = event
    const ready = delay === 0
    const gesture = { pointerId, pointerType, kind, handle, context, x, y, delay, moved: false, held: false, ready }
    active = gesture
    if (ready) handle.classList.add('on')
    else active.timer = setTimeout(() => hold(gesture), delay)
    tryCapturePointer(handle, pointerId)
  }

  function hold(gesture: Gesture<Context>): void {
    if (!mayGoOn()) {
      stop('interrupted')
      return
    }
    gesture.ready = true
    gesture.held = true
    gesture.handle.classList.add('on')
  }

  function move(event: PointerEvent): void {
    const g = active
    if (event.pointerId !== g?.pointerId) return
    if (mouseLetGo(event) || !mayGoOn()) {
      stop('interrupted')
      return
    }
    g.moved ||= travelled(g, event)
    if (g.ready) {
      event.preventDefault()
      options.move(g.context, options.point(event), event)
    } else if (g.moved) stop('hold-cancel')
  }

  function lift(event: PointerEvent): void {
    if (event.pointerId !== active?.pointerId) return
    active.moved ||= travelled(active, event)
    stop(event.type as StopReason)
  }

  function stop(reason: StopReason = 'end'): void {
    const g = active
    if (!g) return
    active = undefined
    clearTimeout(g.timer)
    recent = { handle: g.handle, until: performance.now() + ECHO }
    g.handle.classList.remove('on')
    // The browser answers with a lost capture; the gesture is forgotten by then.
    releasePointer(g.handle, g.pointerId)
    options.finish(g.context, reason)
    const lifted = reason === 'pointerup' || (reason === 'touchend' && g.delay > 0)
    if (lifted && !g.moved && !g.held && options.allowed()) options.shortPress?.(g.kind, g.handle)
  }

  function bind(handle: HTMLElement | null | undefined, kind: string): void {
    if (!handle) return
    listeners.listen(handle, 'pointerdown', event => begin(event, kind, handle))
    listeners.listen(handle, 'contextmenu', event => {
      if (options.holdDelay?.(kind)) event.preventDefault()
    })
    listeners.listen(handle, 'click', event => {
      const echo = recent?.handle === handle && performance.now() < recent.until
      // Without a pointer the click comes from the keyboard.
      if (event.detail === 0 && !active && !echo && options.allowed()) options.shortPress?.(kind, handle)
    })
    listeners.listen(handle, 'lostpointercapture', event => {
      if (active?.handle === handle && active.pointerId === event.pointerId) stop('capture-lost')
    })
  }

  const root = options.root ?? window
  listeners.listen(root, 'pointermove', move, { capture: true, passive: false })
  for (const type of ['pointerup', 'pointercancel'] as const) listeners.listen(root, type, lift, true)
  for (const type of ['touchend', 'touchcancel'] as const) {
    listeners.listen(
      root,
      type,
      event => {
        if (active?.pointerType === 'touch' && !event.touches.length) stop(type)
      },
      true,
    )
  }
  for (const type of ['blur', 'pagehide'] as const) listeners.listen(root, type, () => stop(type))

  return {
    begin,
    bind,
    stop,
    reset() {
      if (!active && (options.resetAllowed ?? options.allowed)()) options.reset?.()
    },
    destroy() {
      stop('destroy')
      listeners.dispose()
    },
  }
}
