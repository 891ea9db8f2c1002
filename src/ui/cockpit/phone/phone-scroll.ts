// Presses on the phone. A card that fits acts at once; one that scrolls acts when the finger leaves, unless it scrolled.
import { clamp } from '../../../core/math'
import { mayPress, mouseLetGo, releasePointer, tryCapturePointer } from '../../kit/gestures/pointer'
import { pagePointY } from '../../kit/gestures/rotation'
import { isMeant } from '../../kit/gestures/second-press'
import type { ListenerScope } from '../../kit/listeners'
import { PRESS_KEYS } from '../input/pointer'
import type { PhoneView } from './phone-view'

export interface PhoneScroll {
  /** The card's contents changed: the indicator beside it follows. */
  phFit(): void
  scrollToTop(): void
  /** The card begins at its top, or where it is marked `data-reveal`. */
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
/** px by which a card may be too tall: its last row ends above its edge, and Firefox counts one more */
const SLACK = 2
/** px that one line of a mouse wheel scrolls */
const LINE = 16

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
  target?: Element
  action?: string
  why?: string
}

/**
 * Where the finger is: browsers hand a touch to a button close by. A low button reaches further than it shows, but not over
 * another one.
 */
function touched({ clientX: x, clientY: y }: PointerEvent): Element | null {
  const isSeen = (element: Element): boolean => {
    const { left, right, top, bottom } = element.getBoundingClientRect()
    return x >= left && x <= right && y >= top && y <= bottom
  }
  const all = document.elementsFromPoint(x, y)
  const reached = all[0]?.closest('button')
  return (reached && !isSeen(reached) && all.find(part => part.matches('button') && isSeen(part))) || all[0] || null
}

function choiceAt(target: Element | null): Choice {
  if (!target) return {}
  const refused = target.closest<HTMLElement>('[aria-disabled="true"][data-why]')
  if (refused) return { target, why: refused.dataset.why }
  const action = target.closest<HTMLElement>('[data-act]:not(:disabled)')?.dataset.act
  return action ? { target, action } : {}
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
  /** where the card stood before a reveal */
  let before: number | null = null
  /** by the last press anywhere */
  let hasChosen = false

  const card = () => phone.querySelector<HTMLElement>('#ph-card')
  /** It stands beside the wheel, and has room for few rows. */
  const isSmall = () => phone.classList.contains('mini')

  /** A card's first element scrolls; or upright, where there is one, only a part of it. */
  function scrolled(): HTMLElement | null {
    const whole = card()?.firstElementChild as HTMLElement | null | undefined
    const part = whole?.querySelector<HTMLElement>('.ph-part')
    if (!part?.clientHeight) return whole ?? null
    // It may have scrolled before the screen was turned.
    whole!.scrollTop = 0
    return part
  }

  /** Puts the card where it was scrolled to, and shows that there is more. */
  function phFit(): void {
    const part = scrolled()
    if (!part) return
    const { clientHeight: seen, scrollHeight: whole } = part
    furthest = whole - seen > SLACK ? whole - seen : 0
    position = clamp(position, 0, furthest)
    const thumb = Math.max(14, (seen * seen) / whole)
    const outer = card()!.offsetTop + (part.parentElement === card() ? 0 : part.offsetTop)
    const top = outer + 2 + ((seen - 4 - thumb) * position) / (furthest || 1)
    if (Math.round(part.scrollTop) !== Math.round(position)) part.scrollTop = position
    view.setScroll({
      shown: furthest > 0,
      moreTop: position > 1,
      moreBottom: furthest - position > 1,
      top: `${Math.round(top)}px`,
      height: `${Math.round(thumb)}px`,
    })
  }

  function scrollTo(to: number): void {
    position = clamp(to, 0, furthest)
    phFit()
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

  function choose({ target, action, why }: Choice): void {
    hasChosen = true
    if (!target || !isMeant(target)) return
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
    event.stopPropagation()
    if (phone.contains(document.activeElement)) (document.activeElement as HTMLElement).blur()
    if ((event.target as Element).closest('#ph-slide') || !mayPress(event)) return
    const target = touched(event)
    const choice = choiceAt(target)
    stopGliding()
    // A finger that scrolls may begin on the buttons below, too.
    if (!furthest || !target?.closest('#ph-card, #ph-foot')) {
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
    if (!furthest || !part) return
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
      if (!part) return
      before ??= position
      // A small phone begins with what counts.
      const marked = isSmall() ? null : part.querySelector<HTMLElement>('[data-reveal]')
      scrollTo(marked?.offsetTop ?? 0)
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
