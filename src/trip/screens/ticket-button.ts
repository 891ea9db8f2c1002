// The ticket lies on the phone, or is folded into a button beside it that tells how long it still runs.
import { clamp } from '../../core/math'
import type { Game } from '../../shell/game'
import { boxAt, collide } from '../../ui/cockpit/geometry/boxes'
import { KEEP_POS, type KeepsakeId, keepsakePlace } from '../../ui/cockpit/geometry/keepsakes'
import { onPress } from '../../ui/cockpit/input/pointer'
import { cockpitLayout as layout } from '../../ui/cockpit/layout-record'
import { replay, writeAttribute, writeLook, writeText } from '../../ui/cockpit/overlay/elements'
import { element } from '../../ui/kit/element'
import type { Point } from '../../ui/kit/gestures/adjust'
import { listenerScope } from '../../ui/kit/listeners'
import { projectTripTicket } from '../../ui/phone/models/road-trip'
import { kmhOf } from '../drive/end-places'
import { tripUnderWay } from './drive'
import { ICON } from './phone-button'

/** km/h above which a ticket that came by itself goes by itself */
const DRIVES_OFF = 12
/** px */
const BUTTON = { width: 46, height: 22 }
const FLIGHT = { duration: 480, easing: 'cubic-bezier(.4, 0, .2, 1)', fill: 'forwards' } as const

/** Whether a button in this place would lie on the speedometer or on a keepsake of the dashboard. */
function hidesSomething({ x, y }: Point, width: number): boolean {
  const keepsakes = (Object.keys(KEEP_POS) as KeepsakeId[]).map(id => {
    const { left, top, width, height } = keepsakePlace(id, layout)
    return boxAt(left, top, width, height)
  })
  return [layout.spB, ...keepsakes].some(box => collide(box, boxAt(x, y, width, BUTTON.height)))
}

/** All that the paper and its print are styled with. */
const LOOK = [
  ...['display', 'box-sizing', 'width', 'height', 'margin', 'padding', 'gap', 'align-items', 'justify-content'],
  ...['color', 'background-color', 'background-image', 'border-top', 'border-right', 'border-bottom', 'border-left'],
  ...['border-radius', 'fill', 'stroke', 'font-size', 'font-weight', 'line-height', 'letter-spacing'],
]

/** A copy that looks the same outside the phone, where none of the phone's styles reach. */
function likeness(paper: HTMLElement): HTMLElement {
  const copy = paper.cloneNode(true) as HTMLElement
  const [parts, copies] = [paper, copy].map(root => [root, ...root.querySelectorAll<HTMLElement>('*')])
  parts.forEach((part, i) => {
    const look = getComputedStyle(part)
    for (const name of LOOK) copies[i].style.setProperty(name, look.getPropertyValue(name))
  })
  return copy
}

/** A copy of the paper shrinks into the button, outside the phone, which would clip it. */
function fly(paper: HTMLElement, button: HTMLElement): void {
  const { ph } = layout
  const scale = ph.s * ph.uiS
  const { offsetWidth: width, offsetHeight: height } = paper
  let { x, y } = ph
  for (let at: Element | null = paper; at instanceof HTMLElement && at.id !== 'phone'; at = at.offsetParent) {
    x += at.offsetLeft * scale
    y += at.offsetTop * scale
  }
  const small = Math.max(0.04, Math.min(button.offsetWidth / width, button.offsetHeight / height) * 1.15)
  const dx = button.offsetLeft + (button.offsetWidth - width * small) / 2 - x
  const dy = button.offsetTop + (button.offsetHeight - height * small) / 2 - y
  const copy = likeness(paper)
  copy.className = 'ticket-flight'
  copy.setAttribute('aria-hidden', 'true')
  Object.assign(copy.style, { left: `${x}px`, top: `${y}px` })
  element('phone').after(copy)
  const pose = (across: number, down: number, size: number) =>
    `translate(${dx * across}px,${dy * down}px) scale(${size})`
  const flight = copy.animate(
    [
      { transform: pose(0, 0, scale), opacity: 1 },
      { transform: pose(0.55, 0.35, 0.55 * scale + 0.45 * small), opacity: 0.95, offset: 0.55 },
      { transform: pose(1, 1, small), opacity: 0.25 },
    ],
    FLIGHT,
  )
  flight.onfinish = flight.oncancel = () => {
    copy.remove()
    replay(button, 'pop')
  }
}

/** @param bringOutPhone the ticket can't lie on a phone that is put away */
export function createTicketButton(game: Game, bringOutPhone: () => void) {
  const button = element('btn-ticket')
  /** `auto`: it is new, and came by itself */
  let state = { runId: '', open: false, auto: false }
  let icon: Point | null = null
  let drawn = ''

  const isOpen = (): boolean => state.open && tripUnderWay(game)?.journey.runId === state.runId

  function place(): void {
    const { W, H, ph } = layout
    const width = button.offsetWidth || BUTTON.width
    const below = { x: ph.tripBtn.x + (ph.inner === 'r' ? 0 : 22 - width), y: ph.tripBtn.y + 32 }
    // Beside the phone's three buttons there is nothing but the street, and on a low screen the speedometer.
    const aside = ph.inner === 'r' ? ph.tripBtn.x + 32 : ph.tripBtn.x - 10 - width
    const beside = [0, 32, 64].map(up => ({ x: aside, y: ph.tripBtn.y - up }))
    let { x, y } = [below, ...beside].find(place => !hidesSomething(place, width)) ?? below
    if (icon) {
      x = icon.x + (ICON.size - width) / 2
      y = icon.y + (icon.y + 54 + BUTTON.height > H - ICON.edge ? -30 : 54)
    }
    button.style.left = `${Math.round(clamp(x, 4, W - width - 4))}px`
    button.style.top = `${Math.round(y)}px`
  }

  /** True when it has changed. */
  function draw(): boolean {
    const sim = tripUnderWay(game)
    const ticket = sim && projectTripTicket(sim)
    const isOver = ticket?.phase === 'over' || ticket?.phase === 'done'
    const text = isOver ? '停车' : (ticket?.short ?? '')
    const look = ticket ? `${isOver ? 'over' : ticket.phase} ${isOpen() ? 'open' : ''}` : 'hidden'
    if (drawn === text + look) return false
    drawn = text + look
    writeText(button.querySelector('b')!, text)
    if (button.dataset.look !== look) writeLook(button, look)
    button.dataset.look = look
    writeAttribute(button, 'aria-label', `通行票 ${text}`)
    return !!ticket
  }

  function show(open: boolean): void {
    state = { runId: state.runId, open, auto: false }
    game.cockpit.updatePhone()
    draw()
  }

  function close(): void {
    if (!isOpen()) return
    const paper = element('phone').querySelector<HTMLElement>('.tk-paper')
    const isCalm = matchMedia('(prefers-reduced-motion: reduce)').matches
    const flies = !!paper?.offsetWidth && button.offsetWidth > 0 && !isCalm
    if (flies) fly(paper, button)
    show(false)
    if (!flies) replay(button, 'pop')
  }

  onPress(listenerScope(), button, () => {
    if (!game.cockpit.drivingInput() || !tripUnderWay(game)) return
    const isSeen = isOpen() && !icon
    if (isSeen) return close()
    bringOutPhone()
    game.sound.play('tick')
    show(true)
  })

  return {
    isOpen,
    close,
    draw,
    begin(runId: string, isNew: boolean): void {
      if (isNew || runId !== state.runId) state = { runId, open: isNew, auto: isNew }
    },
    /** Beside the phone, or under its icon. */
    follow(phoneIcon: Point | null): void {
      icon = phoneIcon
      draw()
      place()
    },
    tick(): void {
      const sim = tripUnderWay(game)
      if (sim && state.auto && kmhOf(sim) > DRIVES_OFF) close()
      if (draw()) place()
    },
  }
}
