// Where the cars of a cross street meet the rest of the traffic.
import { C } from '../../../world/constants'
import type { Intersection } from '../../../world/junction'
import { pathAt } from '../../../world/junction-path'
import { exitOf, ifPoint } from '../../../world/junction-shape'
import { CROSS_CAR } from '../../contact/targets'
import { type CrossCar, newCar } from '../car'
import { UNLIMITED } from '../following'
import { halfAcross } from '../junction-view'
import type { KeptList } from '../kept-list'
import { isOpenTwoWay, laneOf } from '../oncoming/lanes'
import { oncCar } from '../oncoming/spawning'
import type { TrafficRoom } from '../state'
import type { Crosser } from '../world-ahead'
import { isFarOut } from './lanes'

const HALF_LEN = CROSS_CAR.len / 2
const HALF_W = CROSS_CAR.w / 2
/** Cosine of the angle up to which two drive the same way. */
const SAME_WAY = 0.7
/** s */
const COMING = 0.8
/** m/s: nobody wants more on a 60 km/h road */
const FASTEST = 15.5
/** m around a car that must be free for it to join the traffic: those behind it follow closely */
const ROOM = 0.3
/** m: cars that come from further down the street that the player turns into were never seen */
const UNSEEN = 55
/** m: from there on they belong to the traffic of that street, which may bend */
const REPLACED = 160

/** where a car is in the frame of its junction */
const place = { x: 0, y: 0, a: 0, k: 0 }
const point = { x: 0, z: 0 }

/** A point of the cross street on the road that the player has turned into: `z`, and the middle of its lane. */
export function onNewRoad(it: Intersection, side: 1 | -1, x: number, y: number): { z: number; lane: number } {
  const exit = exitOf(it, side > 0 ? 'R' : 'L')
  // Never a negative zero: it would not survive being stored.
  return { z: it.zEnd + (x - exit.x) * side, lane: Math.round(((exit.y - y) * side) / C.LANE) * C.LANE + 0 }
}

/** A car that stands at `place`. */
function enter(list: KeptList<Crosser>, car: Crosser['car'], it: Intersection): void {
  const size = 'len' in car ? car : CROSS_CAR
  const one = list.add()
  ifPoint(it.IF, place.x, place.y, point)
  one.car = car
  one.line = it.zStop
  one.x = point.x
  one.z = point.z
  one.th = it.IF.th + place.a
  one.len = size.len
  one.w = size.w
}

export const crossMeeting = {
  /** m that are free before a car, or before one that is about to start. Read `crossV`, the speed ahead, at once. */
  xAhead(it: Intersection, car: Pick<CrossCar, 'dir' | 'u' | 'z'>): number {
    const { dir, u } = car
    const lane = car.z - it.zStop
    let best = UNLIMITED
    let speed = 0
    for (const other of it.cross) {
      const ahead = (other.u - u) * dir
      const gap = ahead - CROSS_CAR.len
      if (other === car || other.dir !== dir || Math.abs(other.z - car.z) > 1.5 || ahead < 0 || gap >= best) continue
      best = gap
      speed = other.v
    }
    const around = this.oncTargets(it)
    for (let i = 0; i < around.count; i++) {
      const { o, way, x, z, th, len, w } = around.items[i]
      if (way === 'cross') continue
      const ahead = (x - u) * dir
      // One who is about to come into the lane counts as there.
      const comes = Math.max(0, Math.sign(lane + z) * Math.cos(th)) * o.v * COMING
      const aside = Math.abs(lane + z) - comes
      const reach = halfAcross(len / 2, w / 2, th)
      if (aside >= halfAcross(w / 2, len / 2, th) + HALF_W || ahead + reach < -HALF_LEN) continue
      // Who has turned into this street is followed; anybody else is in the way.
      const isAlong = way !== 'along' && Math.sin(th) * dir >= SAME_WAY
      const gap = ahead - reach - HALF_LEN
      if ((way !== 'along' && ahead <= 0) || gap >= best) continue
      best = gap
      speed = isAlong ? o.v : 0
    }
    this.trafficState.crossV = speed
    return best
  },

  /** Notes the cars of all cross streets, and those on a path through a junction, in the world. */
  xWorld(): void {
    const { onc } = this
    const { crossing } = this.trafficState
    crossing.clear()
    for (const it of this.world.inters) {
      for (let i = 0; i < it.cross.length; i++) {
        const car = it.cross[i]
        if (isFarOut(it, car)) continue
        place.x = car.u
        place.y = car.z - it.zStop
        place.a = (car.dir * Math.PI) / 2
        enter(crossing, car, it)
      }
    }
    for (let i = 0; i < onc.length; i++) {
      const car = onc[i]
      if (!car.it || !car.P) continue
      pathAt(car.P, car.s - car.len / 2, place)
      enter(crossing, car, car.it)
    }
  },

  /** Makes a car that drives down the player's new street one of its traffic, if there is room. */
  xJoin(it: Intersection, { dir, u, z, v, v0, col, crashed }: CrossCar): boolean {
    const { z: middle, lane } = onNewRoad(it, dir, u, z - it.zStop)
    const from = middle - HALF_LEN - ROOM
    const to = middle + HALF_LEN + ROOM
    if (middle < it.zEnd || Math.abs(lane) > C.LANE || !this.clearAt(lane, from, to)) return false
    const { ebike } = this
    const isBeside = ebike && Math.abs(ebike.x - lane) < ebike.w / 2 + HALF_W + 0.2
    if (isBeside && ebike.z < to && ebike.z + ebike.len > from) return false
    const v6 = Math.min(v0, FASTEST)
    const car = newCar({ z: middle - HALF_LEN, x: lane, v, vd: v0, v6, ...CROSS_CAR, col, type: 'car' })
    if (crashed) car.crashed = true
    this.cars.push(car)
    return true
  },

  /** The street that the player turns into gets oncoming traffic of its own: those far down it join that, or make room. */
  xTurned(it: Intersection): void {
    const side = it.dir === 'R' ? 1 : -1
    const { cross } = it
    for (let i = cross.length - 1; i >= 0; i--) {
      const car = cross[i]
      if (car.dir === side || car.u * side <= UNSEEN) continue
      // In the real handling he looks down that street already.
      const isSeen = this.isCrossCarSeen(it, car)
      if (isSeen && car.u * side <= REPLACED) continue
      cross.splice(i, 1)
      if (isSeen) this.xComes(it, side, car)
    }
  },

  /** Makes a car that comes up the player's new street one of its oncoming traffic. */
  xComes(it: Intersection, side: 1 | -1, { u, z, v, v0, col }: CrossCar): void {
    const { z: middle, lane: x } = onNewRoad(it, side, u, z - it.zStop)
    const front = middle - HALF_LEN
    this.world.ensure(Math.ceil((middle + HALF_LEN) / C.SEG))
    const isOpen = isOpenTwoWay(this.world.segAt(front)) && !this.world.inInter(front, 0)
    if (!isOpen || !this.oncFree(x, front, middle + HALF_LEN)) return
    const v6 = Math.min(v0, FASTEST)
    const car = oncCar('car', () => 0)
    this.onc.push(Object.assign(car, { z: front, x, v, vd: v6, v6, col, lane: laneOf({ x }) }))
  },

  isCrossCarSeen(it: Intersection, car: CrossCar): boolean {
    return this.ghostInView({ ...this.crossBox(it, car), y: it.IF.y })
  },
} satisfies TrafficRoom
