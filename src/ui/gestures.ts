// Keeps the browser and the host around the game out of its touches: no swipe scrolls the page, leaves the game or zooms.
// Lists scroll, texts are edited and buttons are clicked as ever.
import { clamp } from '../core/math'
import { RESTED, roll } from './kit/gestures/drag-scroll'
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
/** px per ms: a touch stops a list that rolls faster, and presses nothing */
const ROLLS = 0.1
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
  /** The browser scrolls nothing for it: it is done here. */
  needsHelp: boolean
  drag?: Drag
  editable: boolean
  /** the element answers to its pointer events itself */
  controlled: boolean
  driving: boolean
  /** the browser was told to leave it alone, and makes no click of it */
  cancelled: boolean
  moved: boolean
  severalFingers: boolean
}

interface Drag {
  list: Element
  /** Browsers round what they are given, and a slow finger would move nothing. */
  at: number
  /** of the list's pixels to one of the page's */
  scale: number
  /** px per ms, and when it was measured */
  speed: number
  time: number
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

/** px that the finger has just gone down, as the player sees it */
const stepOf = ({ rotation, last }: Held, now: Point): number =>
  rotation ? rotation * (last.x - now.x) : now.y - last.y

function listsAround(target: Element, app: Element): Element[] {
  const lists = []
  for (let element: Element | null = target; element && element !== app; element = element.parentElement) {
    const { overflowY, position, touchAction } = getComputedStyle(element)
    // What takes no gesture of the browser's scrolls by itself.
    if (/auto|scroll/.test(overflowY) && touchAction !== 'none') lists.push(element)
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
  let rolling: { list: Element; stop(): number } | undefined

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
    // Nobody hears of a finger that leaves when what it came down on is gone.
    const down = Array.from(event.touches, ({ identifier }) => identifier)
    for (const finger of touches.keys()) if (!down.includes(finger)) touches.delete(finger)
    const target = event.target as Element
    if (!app.contains(target)) return
    const editable = within(target, EDITABLE)
    const controlled = within(target, OWN_POINTERS) || scrollsItself(target)
    const driving = within(target, '#drive')
    const severalFingers = event.touches.length > 1
    const stops = !!rolling?.list.contains(target) && Math.abs(rolling.stop()) > ROLLS
    if (stops) rolling = undefined
    if (severalFingers) {
      lastPress = null
      for (const held of touches.values()) held.severalFingers = true
    }
    // At the first movement it would be too late.
    const cancelled = (controlled || driving || stops) && !editable && cancel(event)
    const lists = editable || controlled || driving ? [] : listsAround(target, app)
    const helped = needsHelp()
    for (const touch of event.changedTouches) {
      touches.set(touch.identifier, {
        ...pointOf(touch),
        last: pointOf(touch),
        target,
        time: event.timeStamp,
        rotation: rotation(),
        lists,
        needsHelp: helped,
        editable,
        controlled,
        driving,
        cancelled,
        moved: stops,
        severalFingers,
      })
    }
  }

  /** The movement belongs to a list that can take it. */
  function scrolls(held: Held, now: Point): boolean {
    const [dx, dy] = [now.x - held.x, now.y - held.y]
    const [along, across] = held.rotation ? [dx, dy] : [dy, dx]
    if (Math.abs(along) < Math.abs(across)) return false
    const step = stepOf(held, now)
    return step === 0 || held.lists.some(list => canScroll(list, step))
  }

  /**
   * Browsers scroll nothing while another finger is on the throttle. On a turned page some scroll nothing at all, and the
   * others take who flicks a list on at its end for one who leaves the game.
   */
  const needsHelp = (): boolean =>
    rotation() !== 0 || [...touches.values()].some(({ controlled, driving }) => controlled || driving)

  function scroll(held: Held, now: Point, time: number): void {
    const step = stepOf(held, now)
    // One finger at a time.
    const isFree = ![...touches.values()].some(({ drag }) => drag)
    const list = isFree && scrolls(held, now) && held.lists.find(list => canScroll(list, step))
    if (list) {
      const { width, height } = list.getBoundingClientRect()
      const scale = (list as HTMLElement).offsetHeight / (held.rotation ? width : height)
      held.drag = { list, at: list.scrollTop, scale, speed: 0, time }
    }
    const { drag } = held
    if (!drag) return
    const { scrollHeight, clientHeight } = drag.list
    drag.at = clamp(drag.at - step * drag.scale, 0, scrollHeight - clientHeight)
    drag.list.scrollTop = drag.at
    drag.speed = (-step * drag.scale) / Math.max(1, time - drag.time)
    drag.time = time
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
        else if (held.moved && held.needsHelp) {
          if (cancel(event)) scroll(held, now, event.timeStamp)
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
      const drag = event.type === 'touchend' && held?.drag
      if (drag && event.timeStamp - drag.time < RESTED) {
        rolling?.stop()
        rolling = { list: drag.list, stop: roll(drag.list, drag.speed) }
      }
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
