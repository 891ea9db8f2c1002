// Keeps the browser and the host around the game out of its touches: no swipe scrolls the page, leaves the game or zooms.
// Lists scroll, texts are edited and buttons are clicked as ever.
import { RESTED, roll } from './kit/gestures/drag-scroll'
import { pagePointY } from './kit/gestures/rotation'
import { bindMultiTouchClicks } from './kit/gestures/second-finger'
import { AGAIN, CLICKED, watchPresses } from './kit/gestures/second-press'
import { listenerScope } from './kit/listeners'

export interface GestureSurroundings {
  /** how the app lies on the page: 1 for a quarter turn clockwise */
  rotation(): -1 | 0 | 1
  /** a sheet lies over the home screen, and scrolls in its place */
  sheetOpen(): boolean
}

/** They answer to pointers, not to clicks. */
const OWN_POINTERS = [
  ...['wheel', 'gas', 'brake', 'gearbox', 'blinker', 'wstalk', 'lamps'],
  ...['phone', 'btn-pause', 'btn-rot', 'btn-orders', 'btn-phone', 'btn-ticket', 'cruise-controls', 'roof-button'],
  'busdoor',
]
  .map(id => `#${id}`)
  .concat('canvas', '.adjust-box', '.adjust-handle', '.rider-hold')
  .join()
const EDITABLE = 'input, textarea, select, [contenteditable]:not([contenteditable="false"])'

/** px in either axis from which a touch is a movement */
const TRAVEL = 6
/** ms that a quick press takes at most */
const QUICK = 300

interface Point {
  x: number
  y: number
}

interface Held extends Point {
  target: Element
  /** where it was last */
  last: Point
  time: number
  rotation: number
  /** what it can scroll */
  lists: Element[]
  /** what it scrolls here, as the browser doesn't; px per ms, and when that was measured */
  list?: Element
  speed: number
  moveTime: number
  editable: boolean
  /** the element answers to its pointer events itself */
  controlled: boolean
  driving: boolean
  /** the browser was told to leave it alone, and makes no click of it */
  cancelled: boolean
  moved: boolean
  severalFingers: boolean
}

const pointOf = ({ clientX: x, clientY: y }: Touch): Point => ({ x, y })

const apart = (a: Point, b: Point): number => Math.max(Math.abs(a.x - b.x), Math.abs(a.y - b.y))

/** Whether the browser obeys. */
function cancel(event: Event): boolean {
  if (event.cancelable) event.preventDefault()
  return event.defaultPrevented
}

/** @param step of the finger along the list, downwards */
const canScroll = ({ scrollTop, scrollHeight, clientHeight }: Element, step: number): boolean =>
  step > 0 ? scrollTop > 0 : scrollTop < scrollHeight - clientHeight - 1

function listsAround(target: Element, app: Element): Element[] {
  const lists = []
  for (let element: Element | null = target; element && element !== app; element = element.parentElement) {
    const { overflowY, position } = getComputedStyle(element)
    if (/auto|scroll/.test(overflowY)) lists.push(element)
    // A sheet does not scroll what it lies on.
    if (position === 'fixed') break
  }
  return lists
}

export function guardGestures(app: HTMLElement, { rotation, sheetOpen }: GestureSurroundings): void {
  const page = listenerScope()
  const { listen } = page
  const touches = new Map<number, Held>()
  let lastPress: (Point & { time: number }) | null = null
  let stopRolling = () => {}

  /** The page was laid out anew, or nobody looks at it. */
  function reset(): void {
    touches.clear()
    lastPress = null
  }

  const within = (target: Element, selector: string): boolean => {
    const found = target.closest(selector)
    return !!found && found !== app && app.contains(found)
  }

  /** On a turned page the home screen scrolls by itself. */
  function scrollsItself(target: Element): boolean {
    const home = target.closest('#garage')
    return !!home && rotation() !== 0 && home.scrollHeight > home.clientHeight && !sheetOpen()
  }

  function start(event: TouchEvent): void {
    const target = event.target as Element
    if (!app.contains(target)) return
    const editable = within(target, EDITABLE)
    const controlled = within(target, OWN_POINTERS) || scrollsItself(target)
    const driving = within(target, '#drive')
    const severalFingers = event.touches.length > 1
    stopRolling()
    if (severalFingers) {
      lastPress = null
      for (const held of touches.values()) held.severalFingers = true
    }
    // At the first movement it would be too late.
    const cancelled = (controlled || driving) && !editable && cancel(event)
    const lists = editable || controlled || driving ? [] : listsAround(target, app)
    for (const touch of event.changedTouches) {
      touches.set(touch.identifier, {
        ...pointOf(touch),
        last: pointOf(touch),
        target,
        time: event.timeStamp,
        rotation: rotation(),
        lists,
        speed: 0,
        moveTime: 0,
        editable,
        controlled,
        driving,
        cancelled,
        moved: false,
        severalFingers,
      })
    }
  }

  /** The movement belongs to a list that can take it. */
  function scrolls(held: Held, now: Point): boolean {
    const [dx, dy] = [now.x - held.x, now.y - held.y]
    const [along, across] = held.rotation ? [dx, dy] : [dy, dx]
    if (Math.abs(along) < Math.abs(across)) return false
    const step = held.rotation ? held.rotation * (held.last.x - now.x) : now.y - held.last.y
    return step === 0 || held.lists.some(list => canScroll(list, step))
  }

  /**
   * Browsers scroll nothing while another finger is on the throttle. On a turned page some scroll nothing at all, and the
   * others take who flicks a list on at its end for one who leaves the game.
   */
  const needsHelp = ({ rotation }: Held): boolean =>
    rotation !== 0 || [...touches.values()].some(({ controlled, driving }) => controlled || driving)

  function drag(held: Held, touch: Touch, time: number): void {
    const { clientX, clientY } = touch
    const step = pagePointY({ clientX, clientY }) - pagePointY({ clientX: held.last.x, clientY: held.last.y })
    if (!held.list && scrolls(held, pointOf(touch))) held.list = held.lists.find(list => canScroll(list, step))
    const { list } = held
    if (!list) return
    const before = list.scrollTop
    list.scrollTop -= step
    held.speed = (list.scrollTop - before) / Math.max(1, time - held.moveTime)
    held.moveTime = time
  }

  function move(event: TouchEvent): void {
    for (const touch of event.changedTouches) {
      const held = touches.get(touch.identifier)
      if (!held) continue
      if (held.rotation !== rotation()) {
        reset()
        return
      }
      const now = pointOf(touch)
      if (apart(now, held) > TRAVEL) {
        held.moved = true
        lastPress = null
      }
      if (!held.editable) {
        const single = event.touches.length === 1
        if (held.controlled || held.driving) cancel(event)
        else if (held.moved && needsHelp(held)) {
          if (cancel(event)) drag(held, touch, event.timeStamp)
        } else if (single && held.moved && !scrolls(held, now)) cancel(event)
      }
      held.last = now
    }
  }

  /** A finger that came down and went up at one place, alone. */
  function isPress(held: Held | undefined, event: TouchEvent, now: Point): held is Held {
    if (!held || event.type === 'touchcancel' || event.touches.length > 0) return false
    if (held.moved || held.severalFingers || held.editable) return false
    return held.rotation === rotation() && apart(now, held) <= TRAVEL
  }

  function end(event: TouchEvent): void {
    for (const touch of event.changedTouches) {
      const held = touches.get(touch.identifier)
      touches.delete(touch.identifier)
      const now = pointOf(touch)
      if (held?.list && event.timeStamp - held.moveTime < RESTED) stopRolling = roll(held.list, held.speed)
      if (!isPress(held, event, now)) {
        lastPress = null
        continue
      }
      const time = event.timeStamp
      const quick = time - held.time <= QUICK
      const since = lastPress ? time - lastPress.time : -1
      const second = quick && lastPress && since >= 0 && since <= AGAIN.time && apart(now, lastPress) <= AGAIN.distance
      lastPress = quick ? { ...now, time } : null
      click(event, held, !!second)
    }
  }

  /** The browser clicks no more what it was told to leave alone: then the click is made here, once. */
  function click(event: TouchEvent, { target, cancelled, controlled }: Held, second: boolean): void {
    const taken = event.defaultPrevented
    const ended = ((cancelled && !controlled) || second) && cancel(event)
    if (taken || controlled || !(cancelled || ended)) return
    const button = target.closest<HTMLElement>(CLICKED)
    if (button && app.contains(button) && !button.matches(':disabled')) button.click()
  }

  function zoom(event: MouseEvent): void {
    const target = event.target as Element
    if (app.contains(target) && !within(target, EDITABLE)) cancel(event)
  }

  // Before any control, which might keep a touch to itself.
  const guard = { capture: true, passive: false }
  listen(document, 'touchstart', start, guard)
  listen(document, 'touchmove', move, guard)
  listen(document, 'touchend', end, guard)
  listen(document, 'touchcancel', end, guard)
  listen(document, 'dblclick', zoom, guard)
  for (const event of ['blur', 'pagehide', 'resize', 'orientationchange'] as const) listen(window, event, reset)
  listen(document, 'visibilitychange', reset)
  watchPresses(page)
  bindMultiTouchClicks(page, app, OWN_POINTERS)
}
