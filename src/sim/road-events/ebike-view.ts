// The road as the delivery rider sees it: where he can come out, what is ahead of him, and whether he may move over.
import { C } from '../../world/constants'
import type { BoxObject, RoadsideObject } from '../../world/roadside-objects'
import type { Obstacle } from '../../world/segments'
import { FRONT, REAR } from '../contact/boxes'
import type { Sim } from '../sim'
import type { Ebike } from '../state'
import { UNLIMITED } from '../traffic/following'
import type { EventRoom } from './state'

/** m */
export const EBIKE = { len: 1.8, w: 0.75 }
const EB_FROM = ['shop', 'old', 'podium', 'mall', 'resi']

interface Thing {
  z: number
  x: number
  len: number
  w: number
}

/** What is next ahead of the rider. Read it at once. */
const ahead = { gap: UNLIMITED, v: 0, obstacle: null as Obstacle | null }
const taxi: Thing = { z: 0, x: 0, len: FRONT + REAR, w: 1.8 }

function taxiOf({ p }: Sim): Thing {
  taxi.z = p.z - REAR
  taxi.x = p.x
  return taxi
}

/** A block of flats counts when its ground floor is high enough for shops. */
const isShopFront = (o: RoadsideObject): o is BoxObject =>
  o.t === 'box' &&
  o.side === 1 &&
  !o.back &&
  EB_FROM.includes(o.st) &&
  (o.st !== 'resi' || Number(o.gf) > 4) &&
  o.h >= 2.5 &&
  o.d >= 3

function note(bike: Ebike, o: Thing, v: number, obstacle: Obstacle | null): void {
  const gap = o.z - bike.z - bike.len
  if (o.z <= bike.z || gap >= ahead.gap || Math.abs(o.x - bike.x) >= (o.w + bike.w) / 2 + 0.1) return
  ahead.gap = gap
  ahead.v = v
  ahead.obstacle = obstacle
}

export const ebikeView = {
  /** A place inside the first shop on the right between two road positions. */
  ebDoor(za: number, zb: number): { z: number; x: number } | null {
    for (let at = za; at <= zb; at += C.SEG) {
      const s = this.world.segAt(at)
      for (const shop of s?.sp.filter(isShopFront) ?? []) {
        const z = Math.max(s!.z, shop.z0 + 3)
        if (z + EBIKE.len <= shop.z1 - 1.5) return { z, x: shop.u0 + 1.2 }
      }
    }
    return null
  },

  ebGap(bike: Ebike): Readonly<typeof ahead> {
    ahead.gap = UNLIMITED
    ahead.v = 0
    ahead.obstacle = null
    for (const car of this.cars) note(bike, car, car.v, null)
    for (const o of this.world.obst) note(bike, o, 0, o)
    note(bike, taxiOf(this), Math.max(0, this.p.v), null)
    return ahead
  },

  /** Whether something stands where he wants to ride. */
  ebJam({ z, tx, w }: Ebike): boolean {
    const isInWay = (o: Thing) => o.x + o.w / 2 > tx - w / 2 - 0.6 && o.z < z + 25 && o.z + o.len > z - 8
    return this.world.obst.some(isInWay) || this.cars.some(car => car.v < 1.5 && isInWay(car))
  },

  /** Whether he may move across to `nx`. Entering the road he minds those who come up from behind, but not the player. */
  ebFree(bike: Ebike, nx: number): boolean {
    const enters = bike.phase === 'in'
    const blocks = (o: Thing, behind: number, before: number, room: number) =>
      o.z + o.len > bike.z - 0.5 - behind &&
      o.z < bike.z + bike.len + 0.5 + before &&
      Math.abs(o.x - nx) < Math.min((o.w + bike.w) / 2 + room, Math.abs(o.x - bike.x))
    const room = enters ? 0.6 : 0.2
    if (this.cars.some(car => blocks(car, enters ? 3 + 1.5 * Math.max(0, car.v - bike.v) : 1.5, 1.5, room)))
      return false
    return !this.world.obst.some(o => blocks(o, 0, 0, room)) && !blocks(taxiOf(this), 0, 0, 0.2)
  },
} satisfies EventRoom
