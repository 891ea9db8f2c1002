// Who is in haste presses twice, and the second press hits what has just taken the button's place. It was not meant for that.
import { clamp } from '../../../core/math'
import { splitAction } from '../actions'
import type { ListenerScope } from '../listeners'

/** ms and px within which a press repeats the last one */
export const AGAIN = { time: 350, distance: 32 }
export const CLICKED = 'button, a, summary, label, [data-act]'

interface Finger {
  pointerId: number
  /** where it came down, and when: a slow page hears of it late */
  x: number
  y: number
  down: number
  /** when it left, or was heard of last */
  seen: number
}

interface Press {
  finger: Finger
  /** when it acted: a slow finger leaves much later */
  at: number
  names: unknown[]
  /** a place on the button: browsers give it a touch close by, too */
  x: number
  y: number
}

/** The newest comes first. A late click may belong to an older one, and a thumb may rest on the throttle all the while. */
const fingers: Finger[] = []
const KEPT = 9
/** the one that came down or left last */
let finger: Finger | undefined
let last: Press | undefined

const apart = (a: { x: number; y: number }, b: Finger): number => Math.max(Math.abs(a.x - b.x), Math.abs(a.y - b.y))

/**
 * What a button is known by. A screen that is drawn anew has the same actions, though not the same elements; and who refuses
 * one order after the other reads the same name each time, though every order has an action of its own.
 */
function namesOf(target: Element): unknown[] {
  const button = target.closest<HTMLElement>(CLICKED) ?? (target as HTMLElement)
  const { act } = button.dataset
  if (!act) return [button]
  const names = [act, `${splitAction(act)[0]} ${button.getAttribute('aria-label') ?? button.textContent}`]
  return names.map(name => `${button.closest('[id]')?.id} ${name}`)
}

const isSame = (target: Element, { names }: Press): boolean => namesOf(target).some(name => names.includes(name))

/** What was pressed stands where it stood: then the next press is for the button beside it. */
function stands(press: Press): boolean {
  const there = document.elementFromPoint(press.x, press.y)
  return !!there && isSame(there, press)
}

/** Whether the press that now acts on an element was meant for it. */
export function isMeant(target: Element, by = finger): boolean {
  if (!by || by === last?.finger) return true
  if (last && !isSame(target, last)) {
    const isSecond = by.down - last.at <= AGAIN.time && apart(by, last.finger) <= AGAIN.distance
    if (isSecond && !stands(last)) return false
  }
  const { left, right, top, bottom } = (target.closest(CLICKED) ?? target).getBoundingClientRect()
  const [x, y] = [clamp(by.x, left + 1, right - 1), clamp(by.y, top + 1, bottom - 1)]
  // A late click may come after a newer press.
  const newest = last && last.at > by.seen ? last : { finger: by, at: by.seen }
  last = { ...newest, names: namesOf(target), x, y }
  return true
}

/** A screen has come, perhaps long after the press that asked for it. */
export function showsNew(): void {
  if (last) last.at = performance.now()
}

export function watchPresses({ listen }: ListenerScope): void {
  function hear({ type, pointerId, clientX: x, clientY: y, timeStamp: seen }: PointerEvent): void {
    if (type === 'pointerdown') {
      finger = { pointerId, x, y, down: seen, seen }
      fingers.unshift(finger)
      fingers.length = Math.min(fingers.length, KEPT)
      return
    }
    finger = fingers.find(known => known.pointerId === pointerId)
    if (!finger) return
    finger.seen = seen
    // What a scroll has brought under the finger is pressed on purpose.
    const scrolled = type === 'pointercancel' || apart({ x, y }, finger) > AGAIN.distance
    if (scrolled && last && finger.down > last.at) last = undefined
  }

  function click(event: MouseEvent): void {
    // Keys and reading aids have no finger.
    if (event.isTrusted && !event.detail) return
    const own = fingers.find(({ seen }) => seen === event.timeStamp)
    if (isMeant(event.target as Element, own)) return
    event.preventDefault()
    event.stopImmediatePropagation()
  }

  for (const type of ['pointerdown', 'pointerup', 'pointercancel'] as const) listen(window, type, hear, true)
  listen(window, 'click', click, true)
}
