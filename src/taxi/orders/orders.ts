// The order from the ringing offer to the paid ride. Each stage waits for something: a place, the player, or its time.
import { between } from '../../core/random'
import { kindOf } from '../passengers/passenger-kinds'
import type { TaxiRoom } from '../state'
import type { TaxiOrder } from '../types'
import { BOARDING } from './doors'

/** A ride is billed with the car in which it was accepted: until it is paid, another one has to wait. */
export const isUnpaid = (order: Pick<TaxiOrder, 'stage'> | null | undefined): boolean =>
  !!order && order.stage !== 'paid'

/** s to the next offer: after one that ran out or was paid, when none could be made, when a passenger gave up */
export const IDLE = [1, 2] as const
const IDLE_NO_OFFER = 2
const IDLE_GIVEN_UP = [1.5, 3] as const
/** Everyone wants a taxi in bad weather: offers come so much faster. */
const OFFER_RATE = { storm: 2.5, wet: 2 }

/** s that a stage waits for the player */
const READY = 9
const ARRIVE = 7

/** Share of the patience after which a passenger complains, and the price of losing him */
const COMPLAINS = 0.6
const GIVEN_UP = 0.02
/** m past a spot at which it is missed; where the passenger walks to, and where a destination is laid anew */
export const PASSED = 20
export const WALKS = [110, 170] as const
export const NEXT_DEST = [80, 130] as const
/** comfort */
export const PICKUP_MISSED = 6
export const DEST_MISSED = 10
const PERFECT = 5

/** m/s */
const DOORS_LOCK = 15 / 3.6

export const orderStages = {
  /** One step of the trade. */
  orders(dt: number): void {
    this.venueSync()
    this.closeTime()
    const { order } = this
    if (!order) this.listenForOrders(dt)
    else if (order.stage === 'pickup') this.pickupTick(order, dt)
    else if (order.stage === 'trip') this.rideTick(order, dt)
    else this.timedTick(order, dt)
  },

  /** No order is taken after the shift's time, and none is left unfinished. */
  closeTime(): void {
    const { shift } = this
    if (this.ending || shift.clock < shift.end) return
    this.ending = true
    this.offer = null
    this.emit('toast', this.order ? '到收车时间了，送完这单就收车' : '到收车时间了', 'info')
    this.emit('phone')
  },

  listenForOrders(dt: number): void {
    if (this.ending) {
      if (!this.over) this.emit('over')
      this.over = true
    } else if (this.halt) {
      this.offer = null
    } else if (this.verdictBusy()) {
      // A verdict asks for the driver's whole attention.
      return
    } else if (this.offer) {
      this.offer.ttl -= dt
      if (this.offer.ttl <= 0) this.dropOffer(IDLE)
    } else {
      this.rideState.offerIn -= dt * (this.stormy() ? OFFER_RATE.storm : this.precipitating() ? OFFER_RATE.wet : 1)
      if (this.rideState.offerIn <= 0) this.ring()
    }
  },

  ring(): void {
    this.offer = this.makeOffer()
    if (this.offer) {
      this.emit('sfx', 'order')
      this.emit('phone')
    } else if (this.rideState.offerIn <= 0) {
      this.rideState.offerIn = IDLE_NO_OFFER
    }
  },

  /** @param seconds until the next one, from and to */
  waitForOffer(seconds: readonly [number, number]): void {
    this.rideState.offerIn = between(this.chance, seconds)
  },

  /** @param seconds until the next one, at least */
  delayOffer(seconds: number): void {
    this.rideState.offerIn = Math.max(seconds, this.rideState.offerIn)
  },

  /** @param idle s until the next one, from and to */
  dropOffer(idle: readonly [number, number]): void {
    this.offer = null
    this.waitForOffer(idle)
    this.emit('phone')
  },

  /** The order is gone before anyone got in; that counts against the driver. */
  loseOrder(score: number, idle: readonly [number, number]): void {
    const { career, shift } = this
    this.order = null
    this.clearMarker()
    shift.today.cancels++
    career.score = Math.max(1, career.score - score)
    this.waitForOffer(idle)
    this.emit('phone')
  },

  pickupTimeout(): void {
    this.loseOrder(GIVEN_UP, IDLE_GIVEN_UP)
    this.emit('toast', '乘客等太久，取消了订单', 'bad')
    this.emit('sfx', 'bad')
  },

  pickupTick(order: TaxiOrder, dt: number): void {
    const { pax } = order
    order.wait += dt
    if (!order.waitSaid && order.wait > order.patience * COMPLAINS) {
      order.waitSaid = true
      this.tellFromKerb(order, 'wait')
    }
    if (order.z - this.p.z < -PASSED) {
      order.z = this.fixZ(this.p.z + between(this.chance, WALKS))
      order.pen += PICKUP_MISSED
      this.setMarker('pax', order.z, pax.col)
      this.emit('toast', '开过上车点了！乘客：我往前走走，你在前面停', 'bad')
      this.emit('phone')
    }
    if (order.wait > order.patience) this.pickupTimeout()
    else if (this.arrived(order.z)) this.board(order)
  },

  board(order: TaxiOrder): void {
    const { id } = order.pax.tag
    const { board } = kindOf(id)
    if (this.perfect(order.z)) order.pen = Math.max(0, order.pen - PERFECT)
    order.stage = 'board'
    order.timer = board ?? BOARDING
    this.clearMarker()
    this.emit('sfx', 'car_unlock')
    const pool = `${id}Board`
    if (board && !order.ep) this.sayLine(pool)
    this.emit('phone')
  },

  /** The stages that end by themselves. */
  timedTick(order: TaxiOrder, dt: number): void {
    const { stage } = order
    order.timer -= dt
    if (stage === 'board' || stage === 'alight') this.doorCues(order, dt)
    if (order.timer > 0) return
    if (stage === 'board') {
      this.emit('sfx', this.doorPlan(order).close)
      order.stage = 'ready'
      order.timer = READY
      this.emit('phone')
    } else if (stage === 'ready') {
      this.sayLine('go')
      this.startTrip()
    } else if (stage === 'arrive') {
      this.sayLine('getOff')
      this.endTrip()
    } else if (stage === 'alight') {
      this.emit('sfx', this.doorPlan(order).close)
      this.finish()
    } else if (stage === 'bill') {
      this.collect()
    } else {
      this.order = null
      this.waitForOffer(IDLE)
      this.emit('phone')
    }
  },

  rideTick(order: TaxiOrder, dt: number): void {
    const { chase, earnUntil = Number.POSITIVE_INFINITY } = order
    if (chase?.state === 'waiting') {
      this.chaseTick(dt)
      return
    }
    if (order.flags.overshoot || this.t > earnUntil) this.stopTripMeter(order)
    this.syncTripRoute(order)
    this.speedTick(order)
    if (!order.doorsLocked && this.p.v > DOORS_LOCK) {
      order.doorsLocked = true
      this.emit('sfx', 'car_lock')
    }
    if (chase) this.chaseTick(dt)
    this.chatTick(dt)
    this.chatter(order, dt)
    if (chase?.state === 'on') return
    if (order.destZ - this.p.z < -PASSED && chase?.state !== 'stop') this.passDestination(order)
    if (this.arrived(order.destZ) || this.chaseParked()) this.arrive(order)
  },

  passDestination(order: TaxiOrder): void {
    this.missDestination(order)
    order.destZ = this.fixZ(this.p.z + between(this.chance, NEXT_DEST), this.p.z, this.world, true)
    order.comfort -= DEST_MISSED
    this.setMarker('dest', order.destZ)
    this.react('overshoot', true)
  },

  arrive(order: TaxiOrder): void {
    this.chaseWin()
    const endsStory = this.endStory(order)
    if (this.perfect(order.destZ)) {
      order.comfort = Math.min(100, order.comfort + PERFECT)
      if (!order.chase && !endsStory) this.sayLine('perfect')
    }
    this.remarkOnCar(order)
    order.stage = 'arrive'
    order.timer = ARRIVE
    this.clearMarker()
    this.emit('sfx', 'tick')
    this.emit('phone')
  },
} satisfies TaxiRoom
