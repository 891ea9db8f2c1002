import type { Career } from '../../career/record'
import { between, rng } from '../../core/random'
import { C } from '../../world/constants'
import { newChase } from '../chase/record'
import { takeHome } from '../fare/bill'
import { fareSnapshot, fareV2 } from '../fare/fare'
import { STANDING } from '../fare/meter'
import { assignPassengerAppearance } from '../passengers/appearance'
import { kindOf } from '../passengers/passenger-kinds'
import { regCarNotice } from '../passengers/reunions'
import type { TaxiRoom } from '../state'
import type { TaxiOffer, TaxiOrder } from '../types'
import { ALIGHTING } from './doors'
import { IDLE } from './orders'

/** s to the next offer */
const IDLE_REJECTED = [1, 3] as const
const IDLE_CANCELLED = [2, 4] as const
const CANCELLED = 0.03

/** s that a passenger waits: for who comes at 6 m/s, and some more; another share for each word he gets */
const PACE = 6
const PATIENCE = 55
const WORD = 15

/** s that the money is shown, and at most once the driver has given his stars */
const PAID = 6
const RATED = 1.6
const GOOD = 4

/** s from the start to the first question, later for who wants quiet, sooner for a regular's own */
const FIRST_QUESTION = [12, 20] as const
const QUIET = 25
const REGULAR_QUESTION = [7, 11] as const
const NORMAL_ASKS = 0.6
const CHATTY_ASKS = 4

/** m of road for fare kilometres */
export const roadOf = (km: number): number => (km * 1000) / C.SCALE

/** s that a passenger waits for a taxi that is so many m away */
export const patienceFor = (metres: number): number => metres / PACE + PATIENCE

export const orderChoices = {
  accept(): void {
    const { offer } = this
    if (!offer || this.order) return
    this.offer = null
    const { today } = this.shift
    if (offer.hwy) today.hwN = (today.hwN ?? 0) + 1
    if (offer.bp) today.bigN = (today.bigN ?? 0) + 1
    this.order = this.orderFrom(offer)
    // Nobody is sent round a corner that he can't take any more.
    const settled = this.settledJunction()
    if (settled) this.order.plan = { [settled.id]: 'S' as const }
    this.setMarker('pax', this.order.z, offer.pax.col)
    this.emit('sfx', 'ok')
    this.emit('phone')
  },

  orderFrom(offer: TaxiOffer): TaxiOrder {
    const { pax, km, est, hwy = '', ep = null, pickKm, rs } = offer
    const z = this.fixZ(this.p.z + roadOf(pickKm))
    return {
      stage: 'pickup',
      pax: assignPassengerAppearance(pax),
      km,
      est,
      hwy,
      ...fareSnapshot(offer),
      z,
      wait: 0,
      patience: patienceFor(z - this.p.z),
      pen: 0,
      cd: {},
      chatT: 0,
      comfort: 100,
      calm: 0,
      flags: {},
      timer: 0,
      waitSaid: false,
      ep,
      rs: rs ?? 0,
      R: this.daily && rs !== undefined ? rng(rs) : this.chance,
      ps: Math.floor(this.chance() * 1e9),

      startZ: 0,
      startClock: 0,
      startT: 0,
      destZ: 0,
      expect: 0,
      fareRoute: null,
      meterStop: null,
      missedDest: 0,
      missedFeeBase: null,
      serviceFees: 0,
      styleTip: 0,
      chatTip: 0,
      qN: 0,
      qMax: 0,
      qT: 0,
      used: {},
      chatQ: null,
      maxKmh: 0,
      racerMeters: 0,
    }
  },

  reject(): void {
    if (this.offer) this.dropOffer(IDLE_REJECTED)
  },

  cancel(): void {
    if (this.order?.stage !== 'pickup') return
    this.loseOrder(CANCELLED, IDLE_CANCELLED)
    this.emit('toast', `已取消订单，服务分 -${CANCELLED}`, 'bad')
  },

  /** From the next order on. False where he can't choose, has not the tier for it, or has chosen it already. */
  listenFor(kind: Career['listen']): boolean {
    const { career, ending, lv, shift } = this
    if (this.daily || ending || kind === career.listen || (kind === 'big' && !lv.tier.big)) return false
    if (kind === 'big') shift.today.bigK = 0
    career.listen = kind
    return true
  },

  /** A message or a call makes the passenger wait longer, each once. */
  contact(way: 'msg' | 'call'): void {
    const { order } = this
    if (order?.stage !== 'pickup' || order.cd[`c${way}`]) return
    order.cd[`c${way}`] = 1
    order.patience += WORD
    this.tellFromKerb(order, `${way}Reply`)
    this.emit('phone')
  },

  /** Starts the meter. */
  startTrip(): void {
    const { order, p } = this
    if (order?.stage !== 'ready') return
    order.stage = 'trip'
    order.startZ = p.z
    // Building and meter have to know at once that this ride has no destination.
    if (order.pax.tag.id === 'chase') order.chase = newChase()
    if (order.hwy) this.hwStart(order)
    else order.destZ = this.fixZ(p.z + roadOf(order.km), p.z, this.world, true)
    this.venueStart(order)
    order.startClock = this.shift.clock
    order.startT = this.t
    order.expect = (order.hw?.left ?? this.expT(p.z, order.destZ)) + STANDING
    this.startTripRoute(order)
    order.comfort = 100 - order.pen
    if (fareV2(order.fareVersion)) order.styleTipBase = 0
    this.planTalk(order)
    if (order.chase) this.startChase(order)
    else {
      this.setMarker('dest', order.destZ)
      this.greet(order)
    }
    order.carSay = regCarNotice(this, order) ?? undefined
    this.emit('sfx', 'ok')
    this.emit('phone')
  },

  /** How much will be talked, and when the first question comes. In a challenge that is the same for everyone. */
  planTalk(order: TaxiOrder): void {
    const { ep, pax, R } = order
    const { id } = pax.tag
    const { qMax = 1, quiet } = kindOf(id)
    if (id === 'chatty') order.qMax = CHATTY_ASKS
    else order.qMax = id === 'normal' ? Number(R() < NORMAL_ASKS) : qMax
    order.qT = this.t + between(R, FIRST_QUESTION) + (quiet ? QUIET : 0)
    if (pax.reg?.revisit) {
      order.qMax = 0
    } else if (ep?.q) {
      order.qMax = Math.max(1, order.qMax)
      order.qT = this.t + between(this.chance, REGULAR_QUESTION)
    }
    this.startChatter(order)
  },

  greet(order: TaxiOrder): void {
    const { ep, pax } = order
    if (ep) {
      this.say(ep.greet ?? '')
      return
    }
    const words = this.wordsFrom(this.greetPool(order))
    this.sayAs('greet', words.replace('{tail}', pax.tail).replace('{dest}', pax.dest))
  },

  endTrip(): void {
    const { order } = this
    if (order?.stage !== 'arrive') return
    order.stage = 'alight'
    order.timer = ALIGHTING
    this.emit('sfx', 'car_unlock')
    this.emit('phone')
  },

  collect(): void {
    const { order } = this
    if (order?.stage !== 'bill') return
    const bill = order.result!
    order.stage = 'paid'
    order.timer = PAID
    this.emit('sfx', bill.stars >= GOOD ? 'coin' : 'bad')
    this.emit('coins', takeHome(bill))
    this.emit('phone')
  },

  /** The driver's own stars for the passenger. */
  ratePax(stars: number): void {
    const { order } = this
    const isValid = Number.isInteger(stars) && stars >= 1 && stars <= 5
    if (order?.stage !== 'paid' || order.result!.rated || !isValid) return
    order.result!.rated = stars
    order.timer = Math.min(order.timer, RATED)
    this.emit('sfx', 'tick')
    this.emit('phone')
  },

  /** The one thing to do now, for a single key. */
  primary(): void {
    if (this.offer) this.accept()
    else if (this.order?.stage === 'ready') this.startTrip()
    else if (this.order?.stage === 'arrive') this.endTrip()
    else this.collect()
  },

  /** False: not now. */
  stopListen(): boolean {
    if (this.ending || this.order) return false
    this.energyListenManual(false)
    this.haltOrders(true)
    this.emit('phone')
    return true
  },

  startListen(): boolean {
    if (this.ending || !this.halt) return false
    if (this.energyListenManual(true)) return true
    this.haltOrders(false)
    this.waitForOffer(IDLE)
    this.emit('phone')
    return true
  },

  /** The driver wants no orders, a station has his attention, or nobody takes fares in this drive. */
  haltOrders(on: boolean): void {
    this.halt = on
    if (on) this.offer = null
  },
} satisfies TaxiRoom
