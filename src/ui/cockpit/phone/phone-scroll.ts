// Presses on the phone. A card that fits acts at once; one that scrolls acts when the finger leaves, unless it scrolled.
import { clamp } from '../../../core/math'
import { mayPress, mouseLetGo, releasePointer, tryCapturePointer } from '../../kit/gestures/pointer'
import { pagePointY } from '../../kit/gestures/rotation'
import type { ListenerScope } from '../../kit/listeners'
import { holdsRow, openPart, pinnedIn, type Row, rowsOf, wholeAbove, wholeBelow } from '../../kit/whole-rows'
import { PRESS_KEYS } from '../input/pointer'
import type { PhoneView, ScrollState } from './phone-view'

export interface PhoneScroll {
  /** The card's contents changed: the indicator beside it follows. */
  phFit(): void
  scrollToTop(): void
  /**
   * Brings the part of the card that is marked `data-reveal` into view, its top first. With the value "rest" that is
   * all that follows the mark.
   */
  reveal(): void
  /** What was revealed is over: the card returns to where it stood, unless the player has scrolled it himself. */
  goBack(): void
  /** Gives up a press and any movement that goes on by itself. */
  dropPress(): void
  bind(page: ListenerScope): void
}

/** px of travel from which a press scrolls */
const PS_SLOP = 7
/** px/ms; a slower finger leaves the card where it is */
const LEAST_FLING = 0.08
/** ms since its last movement after which a finger has stopped */
const RESTED = 90
/** A fling keeps this share of its speed in each ms, and ends below so many px/ms. */
const GLIDE = 0.994
const ENDS = 0.02
const LONGEST_FRAME = 50
/** px that one line of a mouse wheel scrolls */
const LINE = 16
/** px at the lower edge of a small phone's card where it fades, if more follows */
const FADE = 4
/** Cards of which only a part scrolls. */
const INNER = '.en-arrive-content, .en-near-content, .pc-idle-scroll'

interface Press {
  pointerId: number
  choice: Choice
  moved: boolean
  /** where the finger and the card stood */
  startY: number
  startAt: number
  /** px/ms, and the sample it comes from */
  velocity: number
  lastY: number
  lastTime: number
}

/** What was pressed: something to do, or why it can't be done. */
interface Choice {
  action?: string
  why?: string
}

/** A low button reaches further than it shows, but not over another one. */
function buttonAt({ target, clientX: x, clientY: y }: PointerEvent): EventTarget | null {
  const isSeen = (element: Element): boolean => {
    const { left, right, top, bottom } = element.getBoundingClientRect()
    return x >= left && x <= right && y >= top && y <= bottom
  }
  const reached = target instanceof Element && target.closest('button')
  if (!reached || isSeen(reached)) return target
  const seen = document.elementsFromPoint(x, y).find(part => part.matches('button, .ph-cut') && isSeen(part))
  return seen?.matches('button') ? seen : target
}

function choiceAt(target: EventTarget | null): Choice {
  if (!(target instanceof Element)) return {}
  const refused = target.closest<HTMLElement>('[aria-disabled="true"][data-why]')
  if (refused) return { why: refused.dataset.why }
  return { action: target.closest<HTMLElement>('[data-act]:not(:disabled)')?.dataset.act }
}

/** @param contentScale screen pixels for one of the card's */
export function createPhoneScroll(
  phone: HTMLElement,
  view: Pick<PhoneView, 'setScroll'>,
  { act, explain, contentScale }: { act(action: string): void; explain(why: string): void; contentScale(): number },
): PhoneScroll {
  let press: Press | null = null
  /** Kept here, for browsers round what they are given, and the last frames of a fling would stand still. */
  let position = 0
  let furthest = 0
  let gliding = 0
  /** of a card that shows whole ones only, and for which contents they were measured */
  let rows: Row[] | null = null
  let measured = ''
  /** what stays at its edges: sought after each change of the card, not in each frame of a scroll */
  let pinned: HTMLElement[] = []
  /** where the card stood before a reveal */
  let before: number | null = null
  /** by the last press anywhere */
  let hasChosen = false

  const card = () => phone.querySelector<HTMLElement>('#ph-card')
  /** It stands beside the wheel, and has room for few rows. */
  const isSmall = () => phone.classList.contains('mini')
  /** Rows that are cut fade out at the card's own edges, but for those that would slip under what is pinned there. */
  const fades = (part: HTMLElement) => part === card() && !pinned.length
  function scrolled(): HTMLElement | null {
    const whole = card()
    if (!whole || whole.classList.contains('has-stop-actions')) return whole
    const inner = whole.querySelector<HTMLElement>(INNER)
    // On a small phone these are no boxes of their own, and the card scrolls as a whole.
    return inner?.clientHeight ? inner : whole
  }

  function phFit(): void {
    const part = scrolled()
    if (!part) return
    pinned = pinnedIn(part)
    const map = phone.querySelector<HTMLElement>('#ph-map:not(.hidden)')
    // Figures run all the time, and move no row.
    // An offer finds its own room, see card-fit.ts.
    const contents =
      isSmall() || !(fades(part) || part.querySelector('.po'))
        ? `${part.clientHeight} ${part.scrollHeight} ${map?.offsetHeight} ${part.textContent!.replace(/\d+/g, '')}`
        : ''
    if (contents !== measured) {
      measured = contents
      rows = contents ? rowsOf(part) : null
      view.setScroll({ fold: rows && part === card() && map?.offsetHeight ? fold(part, map, rows) : '' })
    }
    place()
  }

  /** Below a map the card ends with a whole row, or with what is pinned below it, and the map takes what is left. */
  function fold(part: HTMLElement, map: HTMLElement, rows: Row[]): string {
    const room = part.offsetHeight + map.offsetHeight - Number.parseFloat(getComputedStyle(map).minHeight)
    const last = Math.max(FADE, ...pinned.map(({ offsetHeight }) => offsetHeight))
    return part.scrollHeight > room + 1 ? `${wholeAbove(rows, room - last) + last}px` : ''
  }

  /** Puts the card where it was scrolled to, and shows that there is more. */
  function place(): void {
    const part = scrolled()
    if (!part) return
    const { clientHeight: seen, scrollHeight: whole } = part
    furthest = Math.max(0, whole - seen)
    position = clamp(position, 0, furthest)
    if (Math.round(part.scrollTop) !== Math.round(position)) part.scrollTop = position
    const own = part === card()
    const thumb = Math.max(14, (seen * seen) / whole)
    const [outer, inner] = [card()!.offsetTop, own ? 0 : part.offsetTop]
    const top = outer + inner + 2 + ((seen - 4 - thumb) * position) / (furthest || 1)
    view.setScroll({
      shown: furthest > 1,
      moreTop: own && position > 1,
      moreBottom: own && furthest - position > 1,
      top: `${Math.round(top)}px`,
      height: `${Math.round(thumb)}px`,
      fades: fades(part),
      ...cutRows(part, outer + inner),
    })
  }

  /** What covers the rows that the card's edges would cut, and the pixel by which a scaled edge may be off. */
  function cutRows(part: HTMLElement, outer: number): Pick<ScrollState, 'above' | 'below'> {
    if (!rows || furthest <= 1) return { above: '', below: '' }
    const open = openPart(part, pinned, position)
    const edge = fades(part) && furthest - position > 1 ? FADE : 0
    const end = open.bottom - edge
    const [first, last] = [wholeBelow(rows, open.top), wholeAbove(rows, end)]
    // A single row may be taller than the card. And half a row that the player has scrolled to is more than nothing, and
    // better than a hole between the panels of who waits for orders.
    const isTidy = holdsRow(rows, first, last) && !part.matches('.pc-idle-scroll')
    if (first >= last || (position > 1 && !isTidy)) return { above: '', below: '' }
    const cover = (from: number, to: number) =>
      to - from > 1 ? `top: ${Math.round(outer + from - position)}px; height: ${Math.ceil(to - from)}px` : ''
    return {
      above: first > open.top ? cover(open.top - 1, first) : '',
      below: last < end + edge ? cover(last - 1, end + edge + 1) : '',
    }
  }

  function scrollTo(to: number): void {
    position = clamp(to, 0, furthest)
    place()
  }

  function stopGliding(): void {
    cancelAnimationFrame(gliding)
    gliding = 0
  }

  function glide(velocity: number, last: number): void {
    gliding = requestAnimationFrame(now => {
      const step = clamp(now - last, 0, LONGEST_FRAME)
      scrollTo(position + velocity * step)
      const slower = velocity * GLIDE ** step
      gliding = 0
      if (Math.abs(slower) >= ENDS && position > 0 && position < furthest) glide(slower, now)
    })
  }

  function choose({ action, why }: Choice): void {
    hasChosen = true
    if (why) explain(why)
    else if (action) act(action)
  }

  /** What a choice opens may lie under the finger: the click that ends this press is not for it. */
  function click(event: MouseEvent): void {
    const isPointed = event.detail > 0
    if (hasChosen && isPointed && !phone.contains(event.target as Node)) {
      event.preventDefault()
      event.stopImmediatePropagation()
    }
    hasChosen = false
  }

  function down(event: PointerEvent): void {
    const target = event.target as Element
    event.stopPropagation()
    if (phone.contains(document.activeElement)) (document.activeElement as HTMLElement).blur()
    if (target.closest('#ph-slide') || !mayPress(event)) return
    const choice = choiceAt(buttonAt(event))
    stopGliding()
    const scrolls = target.matches('.ph-cut') || scrolled()?.contains(target)
    if (furthest <= 1 || !scrolls) {
      choose(choice)
      return
    }
    const { pointerId, timeStamp: lastTime } = event
    const y = pagePointY(event)
    press = { pointerId, choice, moved: false, startY: y, startAt: position, velocity: 0, lastY: y, lastTime }
    tryCapturePointer(phone, pointerId)
  }

  function move(event: PointerEvent): void {
    if (press?.pointerId !== event.pointerId) return
    if (mouseLetGo(event)) {
      dropPress()
      return
    }
    const y = pagePointY(event)
    const travel = y - press.startY
    if (!press.moved) {
      if (Math.abs(travel) < PS_SLOP) return
      press.moved = true
      before = null
      press.startY += Math.sign(travel) * PS_SLOP
      press.choice = {}
    }
    const scale = contentScale()
    scrollTo(press.startAt - (y - press.startY) / scale)
    const since = Math.max(1, event.timeStamp - press.lastTime)
    press.velocity = press.velocity * 0.5 - ((y - press.lastY) / scale / since) * 0.5
    press.lastY = y
    press.lastTime = event.timeStamp
  }

  function up(event: PointerEvent): void {
    if (press?.pointerId !== event.pointerId) return
    const { moved, choice, velocity, lastTime } = press
    dropPress()
    if (!moved) choose(choice)
    else if (Math.abs(velocity) > LEAST_FLING && event.timeStamp - lastTime < RESTED) glide(velocity, event.timeStamp)
  }

  function dropPress(): void {
    const ended = press
    press = null
    stopGliding()
    if (ended) releasePointer(phone, ended.pointerId)
  }

  function wheel(event: WheelEvent): void {
    const part = scrolled()
    if (furthest <= 1 || !part) return
    event.preventDefault()
    stopGliding()
    before = null
    scrollTo(position + event.deltaY * [1, LINE, part.clientHeight][event.deltaMode])
  }

  /** A key that presses a button of the phone neither brakes nor accepts as well. */
  function key(event: KeyboardEvent): void {
    if (!PRESS_KEYS.includes(event.code)) return
    const target = event.target as HTMLElement
    if (!target.matches('[data-act]:not(:disabled):not([aria-disabled="true"])')) return
    event.preventDefault()
    event.stopPropagation()
    if (!event.repeat) act(target.dataset.act!)
  }

  return {
    phFit,
    dropPress,
    scrollToTop() {
      stopGliding()
      before = null
      scrollTo(0)
    },
    reveal() {
      const part = scrolled()
      const marked = part?.querySelector<HTMLElement>('[data-reveal]')
      if (!part || !marked || furthest <= 1) return
      const { offsetTop: top, offsetHeight, dataset } = marked
      before ??= position
      if (dataset.reveal === 'rest') {
        // A small phone begins with what counts, and leaves out what is above the mark.
        if (!isSmall()) scrollTo(top)
      } else if (top + offsetHeight > position + part.clientHeight) {
        scrollTo(Math.min(top - 4, top + offsetHeight + 4 - part.clientHeight))
      } else if (top < position) scrollTo(top - 4)
    },
    goBack() {
      if (before !== null) scrollTo(before)
      before = null
    },
    bind({ listen }) {
      listen(phone, 'pointerdown', down)
      // A button that kept the focus would take the next Space, which is meant for the brake.
      listen(phone, 'mousedown', event => event.preventDefault())
      listen(phone, 'pointermove', move)
      listen(phone, 'pointerup', up)
      listen(phone, 'pointercancel', dropOwn)
      listen(phone, 'lostpointercapture', dropOwn)
      listen(phone, 'wheel', wheel, { passive: false })
      listen(phone, 'keydown', key)
      listen(window, 'pointerdown', () => (hasChosen = false), true)
      listen(window, 'click', click, true)
    },
  }

  function dropOwn(event: PointerEvent): void {
    if (press?.pointerId === event.pointerId) dropPress()
  }
}
