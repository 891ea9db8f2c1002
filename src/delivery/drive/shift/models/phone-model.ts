// All that the rider's phone shows, and which card that is.

import { formatClock, formatMinSec } from '../../../../core/figures'
import type { SpokenLine } from '../../../../family/text'
import type { VerdictCard } from '../../../../sim/accident/card'
import { deliveryConfig as C } from '../../../constants'
import { clockOf, periodOver, surge } from '../../../periods'
import { minutesOf, orders } from '../../../shift'
import { idleText, periodLabel } from '../labels'
import type { Message } from '../messages'
import type { PhoneState } from '../phone'
import type { ContextAction, NavStrip, Tone } from '../records'
import type { RiderShift } from '../shift'
import { type Card, customerCard, idleCard, insideCard, offerCard, spotCard, taskCard } from './cards'
import { coarse, urgency } from './chips'
import {
  type BatteryReading,
  batteryReading,
  type FamilyPage,
  familyNotice,
  familyPage,
  type ShiftPage,
  shiftPage,
} from './pages'

/**
 * `why` is also what stands beside the folded phone in place of `label` while the slide is
 * disabled.
 */
export interface PhoneSlide {
  action: string
  label: string
  disabled: boolean
  why: string
}

export interface PhoneModel {
  page: PhoneState['page']
  collapsed: boolean
  /** it can be folded; it can be moved and resized */
  enabled: boolean
  /**
   * False while `low` holds, while his input is blocked, and while he rolls at `STANDING` or
   * faster.
   */
  editable: boolean
  /** indoors, where it would hide the floor before him: only a lower half of it is there */
  low: boolean
  clock: string
  dark: boolean
  battery: BatteryReading | null
  tip: Pick<Message, 'text' | 'tone'> | null
  /**
   * Held back while `cust` is set; `unread` is true in both cases.
   */
  noti: SpokenLine | null
  nav: NavStrip | null
  /** in place of `nav` */
  bar: string
  surge: string
  /**
   * Off on the two other pages, on the cards listed in `WITHOUT_MAP`, and indoors.
   */
  map: boolean
  /** the offer whose way the map shows */
  preview: string | null
  card: Card | null
  slide: PhoneSlide | null
  verdict: VerdictCard | null
  /**
   * Built only while its page is open, as is `family`; on the main page both are null.
   */
  shift: ShiftPage | null
  family: FamilyPage | null
  // On its icon
  offers: number
  unread: boolean
  accident: boolean
  deadline: { text: string; label: string; tone: Tone } | null
}

/** m/s below which he has a hand free for the phone's place */
const STANDING = 0.15
/** They have the whole screen. */
const WITHOUT_MAP: readonly Card['kind'][] = ['call', 'water', 'paid']

/**
 * The first match wins, so the order is the priority: payment, customer, ringing offer, indoors,
 * work under way, the spot he stands at, and only then offers, his task or idling. Moving a step
 * changes what may cover what.
 */
function cardOf(shift: RiderShift, here: ContextAction): Card {
  const { cust, inside, phone } = shift
  const urgent = shift.paidCard() ?? (cust && customerCard(shift, cust))
  if (urgent) return urgent
  const ringing = shift.ringing()
  // A ringing offer is shown by itself, as the first of one, whatever its place in the list and
  // whether or not he is browsing.
  if (ringing) return offerCard(shift, { offer: ringing, index: 0, count: 1 }, true)
  if (inside) return insideCard(shift, inside)
  const progress = shift.progress()
  // Tested against null because 0 is a valid progress: work that has just begun must show this
  // card too.
  if (progress !== null) return { kind: 'busy', label: here.label, progress: coarse(progress) }
  const spot = spotCard(shift, here)
  if (spot) return spot
  const hasOrders = orders(shift.data).length > 0
  // `shownOffer` also writes `phone.offerId`, so it is asked only when an offer may really be
  // shown. With orders in hand he must be browsing; if the list is empty even then, the task card
  // comes back.
  const shown = (!hasOrders || phone.browse) && shift.shownOffer()
  return shown ? offerCard(shift, shown) : hasOrders ? taskCard(shift) : idleCard(shift)
}

/**
 * At most one slide, chosen by the card. A null card, as on the other pages, runs through all the
 * tests and ends in null.
 */
function slideOf(shift: RiderShift, card: Card | null, here: ContextAction): PhoneSlide | null {
  // For pickup and delivery only. An offer has its own conditions below, since taking one does not
  // depend on what he can do where he stands.
  const disabled = !here.allowed || !shift.inputAllowed()
  if (card?.kind === 'offer') {
    const isFull = card.carrying >= card.capacity
    // Full hands are named before the end of the period when both hold. If only `slideAllowed`
    // refuses, the slide is disabled with an empty `why`.
    const why = isFull ? '手上的单满了，先送完一单' : periodOver(shift.data) ? '饭点结束了，不再接单' : ''
    const label = card.ring ? '滑动抢顺路单' : '滑动抢单'
    return { action: `accept:${card.id}`, label, disabled: !!why || !shift.slideAllowed(), why }
  }
  // A shop card with nothing ready gets no slide: it falls through to the test for 'drop' and ends
  // in null.
  if (card?.kind === 'shop' && card.ready > 0) {
    const label = card.ready > 1 ? `滑动取餐 ×${card.ready}` : '滑动确认取餐'
    return { action: 'pickup', label, disabled, why: '停稳后滑动取餐' }
  }
  if (card?.kind !== 'drop' || here.action !== 'deliver') return null
  return { action: 'deliver', label: `滑动确认${card.how}`, disabled, why: '停稳后滑动送达' }
}

/** Beside a folded phone stands what it waits for at a shop or a door. Offers are counted on its icon. */
const callOf = (slide: PhoneSlide | null): PhoneModel['tip'] =>
  slide && !slide.action.startsWith('accept') ? { text: slide.disabled ? slide.why : slide.label, tone: 'ok' } : null

function deadlineOf({ data, time }: RiderShift): PhoneModel['deadline'] {
  // Only the earliest deadline counts. Without orders `Math.min()` gives Infinity, which stays
  // infinite after the subtraction and is caught by the next line.
  const left = Math.min(...orders(data).map(({ dueAt }) => dueAt)) - time
  if (!Number.isFinite(left)) return null
  const seconds = Math.ceil(Math.abs(left) * C.clockRate)
  // From 100 minutes on, only whole minutes are shown, rounded up: 5999 seconds still go to
  // `formatMinSec`, 6000 read 100分 and 6001 read 101分. Lateness uses the same form, as the sign
  // was taken off above.
  const text = seconds >= 100 * 60 ? `${Math.ceil(seconds / 60)}分` : formatMinSec(seconds)
  const tone = urgency(minutesOf(left))
  return left < 0
    ? { text: `超${text}`, label: `最紧急订单已超时 ${text}`, tone }
    : { text, label: `最紧急订单剩余 ${text}`, tone }
}

/**
 * Card first, then slide, then tip: the slide is read off the card, and a folded phone's tip off
 * the slide. Card, map, route and slide are therefore all empty when another page is open.
 */
export function phoneModel(shift: RiderShift, here: ContextAction): PhoneModel {
  const { cust, data, time, toast, verdictView } = shift
  const { page, collapsed } = shift.phone
  const card = page === 'main' ? cardOf(shift, here) : null
  const isUnderWay = !!card && !WITHOUT_MAP.includes(card.kind)
  // Waits until `shownAt` is set and goes away while the phone is folded; `accident` doesn't
  // depend on folding. While it shows, it holds back the toast and keeps the phone from being
  // `low`.
  const verdict = verdictView && verdictView.shownAt !== null && !collapsed ? verdictView.model : null
  const rush = surge(data)
  // A toast past its time is simply not shown; nothing is cleared here. It also gives way to a
  // verdict and to a write in progress, and then a folded phone may show its slide's text instead.
  const hasTip = toast && toast.until > time && !verdict && !shift.saving
  const slide = slideOf(shift, card, here)
  // Only with the inside card in upright orientation, and not under a verdict, which needs the
  // full height.
  const low = card?.kind === 'inside' && !shift.land && !verdict
  return {
    page,
    collapsed,
    enabled: shift.slideAllowed(),
    editable: !low && shift.inputAllowed() && Math.abs(shift.ride.v) < STANDING,
    low,
    clock: formatClock(clockOf(data)),
    dark: shift.stage.picture.night > 0.5,
    battery: batteryReading(shift),
    tip: hasTip ? { text: toast.text, tone: toast.tone } : collapsed ? callOf(slide) : null,
    noti: cust ? null : familyNotice(shift),
    nav: isUnderWay ? shift.navModel() : null,
    bar: shift.run ? idleText(data) : periodLabel(data),
    surge: rush?.active ? `爆单中 · 每单 +¥${C.surgeMinor / 10} · 剩 ${Math.ceil(rush.left)} 分` : '',
    map: isUnderWay && !shift.inside,
    preview: card?.kind === 'offer' ? card.id : null,
    card,
    slide,
    verdict,
    shift: page === 'shift' ? shiftPage(shift) : null,
    family: page === 'family' ? familyPage(shift) : null,
    offers: shift.canTakeMore() ? shift.offerList().filter(({ expiresAt }) => expiresAt > time).length : 0,
    unread: !!cust || !!shift.family.noti || shift.hasVerdict(),
    accident: shift.hasVerdict(),
    // It changes ten times a second, and only the icon shows it.
    deadline: collapsed ? deadlineOf(shift) : null,
  }
}
