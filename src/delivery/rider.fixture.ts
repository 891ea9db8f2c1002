// A rider with the App, and orders made to measure.
import type { DeliveryShift, Save } from '../career/record'
import { NEWEST_LOG } from '../core/newest-log'
import { rng } from '../core/random'
import { newGame } from '../shell/save/defaults'
import type { Handoff } from './constants'
import type { Point } from './district/geometry'
import { type DeliveryResult, deliver } from './money/pay'
import type { DeliveryOffer } from './orders/offers'
import { accept, pickup } from './orders/orders'
import type { DeliveryOrder, DeliveryProfile, RiderPose } from './record'
import { runOf } from './shift'
import { install } from './shop/install'
import { address, merchant } from './world'

/**
 * Lets a test read `career.delivery` without a null check. The cast at the end of `newRider` holds
 * because `install` must have made the profile by then: `Object.assign` throws on a missing
 * target.
 */
export type RiderSave = Save & { career: { delivery: DeliveryProfile } }
export type WorkingSave = RiderSave & { shift: DeliveryShift }

/** With ¥1,000 left. */
export function newRider(fields: Partial<DeliveryProfile> = {}, seed = 1): RiderSave {
  const save = newGame()
  // The cash is set before `install`, so the installation works on this sum.
  Object.assign(save.career, { cash: 1550, seenVer: NEWEST_LOG })
  install(save, rng(seed))
  // Comes after `install`, so the given fields win. The merge is shallow: a given `history` or
  // `totals` replaces the whole object.
  Object.assign(save.career.delivery!, fields)
  return save as RiderSave
}

/**
 * Takes only x and z from the point, and puts rider and bike on the same spot in two separate
 * objects.
 */
export const poseAt = ({ x, z }: Point): RiderPose => ({ mode: 'riding', x, z, yaw: 0, bike: { x, z, yaw: 0 } })
export const atShop = ({ merchantId }: { merchantId: string }): RiderPose => poseAt(merchant(merchantId)!.door)
export const atHome = ({ addressId }: { addressId: string }): RiderPose => poseAt(address(addressId)!.door)

/** ¥16 and ¥3.2 for being on time; ready at once, and due in 100 s. */
export const someOffer = (fields: Partial<DeliveryOffer> = {}): DeliveryOffer => ({
  ...{ id: 'offer:0', seq: 0, merchantId: 'tea', addressId: 'blk00:1', kind: 'door', distance: 300, tags: [] },
  ...{ payMinor: 160, bonusMinor: 32, prepSeconds: 0, promiseSeconds: 100, createdAt: 0, expiresAt: 1e6 },
  ...fields,
})

/**
 * The inspection demands floor, room and lift of an order of kind 'up', so the three go together.
 */
export const UPSTAIRS = { kind: 'up', floor: 6, room: 602, lift: 'stairs' } as const

/** Accepts an order and picks it up, now; a shift that begins with it is dry. */
export function carry(save: Save, offer: Partial<DeliveryOffer> = {}): DeliveryOrder {
  // Before the first order there is no run, and the time is 0.
  const time = runOf(save)?.time ?? 0
  const order = accept(save, someOffer(offer), time, poseAt({ x: 500, z: 0 }))
  // The colon matters: the id 'delivery:run:1:1' ends in ':1', but 'delivery:run:1:11' does not.
  // So only the first order of a run replaces the weather that `start` chose.
  if (order.id.endsWith(':1')) runOf(save)!.weather = 'clear'
  return pickup(save, order.id, order.readyAt, atShop(order))
}

/**
 * The seconds count from acceptance, not from the start of the shift: an order accepted at 80 and
 * handed over after 30 is delivered at 110.
 */
export const handOver = (save: Save, order: DeliveryOrder, seconds: number, handoff?: Handoff): DeliveryResult =>
  deliver(save, order.id, order.acceptedAt + seconds, atHome(order), handoff)

/** He has delivered one order and carries the next. */
export function workingRider(fields: Partial<DeliveryProfile> = {}): WorkingSave {
  const save = newRider(fields)
  // 80 s is within the 100 s promised. This delivery leaves the receipt, and the next `carry` the
  // open order, that tests address by index 0.
  handOver(save, carry(save), 80)
  carry(save, UPSTAIRS)
  return save as WorkingSave
}
