// The few cars that drive through a service area. They pass the pumps in the left lane, and come back to the right one
// before the plaza narrows.

import { C } from '../../world/constants'
import type { Gore, ServiceArea } from '../../world/highway/route'
import { ifLocal } from '../../world/junction-shape'
import type { Sim } from '../sim'
import type { GhostCar, TrafficCar } from '../traffic/car'
import { allowSpeed, BRAKING, UNLIMITED } from '../traffic/following'
import { saEnd } from './route'

/** m of the player before the fork and behind the merge, within which the area has its traffic */
const ALIVE = { before: 700, behind: 100 }
/** m of a car before the fork and behind the merge, within which it belongs to the area */
const BELONGS = { before: 160, behind: 120 }
/** New cars: m before the fork, s between two, how many at most, and the m around the player that he sees. */
const FLOW = { before: 140, every: 14, most: 4, seenBehind: 160, seenAhead: 480 }

/** m/s on the plaza, on its last 65 m, and of a car that has begun to change lanes */
export const PLAZA_V = 9.5
const LEAVING = { v: 5, within: 65 }
const MERGING_V = 3
/** m from the plaza's ends: the left lane is used; a car without a gap waits */
const LEFT_LANE = { from: 24, to: 36 }
const WAITS = { left: 70, right: 20 }
/** m of room for a change of lanes, and to the car ahead that changes first */
const ROOM = 12
const QUEUE = 20
/** m/s */
const STANDING = 0.3

/** m behind the plaza where the ramp back is still clear of the main line; m around there in which a car on that counts */
const GIVE_WAY = { line: 38, before: 150, past: 10 }

/** s until a fork gets its next car */
const timers = new WeakMap<Gore, number>()

const isIn = (car: TrafficCar, lane: number): boolean => Math.abs(car.x - lane) <= 0.1
const isAlive = (area: ServiceArea, z: number): boolean =>
  z >= area.zGore - ALIVE.before && z <= saEnd(area) + ALIVE.behind

export const serviceAreaTraffic = {
  saTrafficTick(dt: number, fork: Gore): void {
    const { p } = this
    const area = fork.rt.sa
    if (fork.dir === 'S' || !area || !isAlive(area, p.z)) return
    const left = Math.max(0, (timers.get(fork) ?? 0) - dt)
    timers.set(fork, left)
    const z = fork.z - FLOW.before
    if (left > 0 || (z > p.z - FLOW.seenBehind && z < p.z + FLOW.seenAhead)) return
    if (this.cars.filter(car => car.saFlow === fork.id).length >= FLOW.most) return
    const s = this.world.segAt(z)
    if (s?.hw !== 'hw' || this.ghostNear(C.LANE, z - 30, z + 35)) return
    if (this.hwCar(z, s, 0, 0, fork.id)) timers.set(fork, FLOW.every)
  },

  /** The service area that a car drives through. A car that is through with it becomes an ordinary one here. */
  saCarRoute(car: TrafficCar): ServiceArea | null {
    if (car.saFlow === undefined) return null
    const fork = this.world.gores.find(g => g.id === car.saFlow)
    const area = fork?.kind === 'sa' && fork.dir !== 'S' && fork.rt.sa
    if (area && car.z >= fork.z - BELONGS.before && car.z < saEnd(area) + BELONGS.behind) return area
    car.saFlow = undefined
    return null
  },

  /** Such a car is kept however far it is from the player, as long as he may meet it. */
  saKeeps(car: TrafficCar): boolean {
    const area = this.saCarRoute(car)
    return !!area && isAlive(area, this.p.z)
  },

  /** Up to the plaza's end it keeps to the lanes of its way. */
  saHoldsLane(car: TrafficCar): boolean {
    const area = this.saCarRoute(car)
    return !!area && car.z < area.zPlaza1
  },

  saLaneTarget({ z }: TrafficCar, { zPlaza0, zPlaza1 }: ServiceArea): number {
    return z >= zPlaza0 + LEFT_LANE.from && z < zPlaza1 - LEFT_LANE.to ? 0 : C.LANE
  },

  /** Whether a car right ahead still waits to get into the same lane. */
  saMergeQueued(car: TrafficCar, area: ServiceArea, lane: number): boolean {
    const isAhead = (other: TrafficCar) =>
      other.z > car.z && other.z < car.z + car.len + QUEUE && Math.abs(other.x - car.x) < 1
    const waits = (other: TrafficCar) => !isIn(other, lane) && this.saLaneTarget(other, area) === lane
    return !isIn(car, lane) && this.cars.some(other => other.saFlow === car.saFlow && isAhead(other) && waits(other))
  },

  /** On the ramp back a car waits for those that come down the main line's right lane; returns the m/s it may drive. */
  saGiveWay(car: TrafficCar, { zPlaza1 }: ServiceArea): number {
    const line = zPlaza1 + GIVE_WAY.line
    const room = line - car.z - car.len
    const fork = this.world.gores.find(g => g.id === car.saFlow)
    if (!fork || room < -1) return UNLIMITED
    const comes = ({ x, z, z0, d }: GhostCar) => {
      const before = line - z0 - d
      return before > -GIVE_WAY.past && before < GIVE_WAY.before && ifLocal(fork.GF, x, z).x > C.LANE / 2
    }
    return this.ghosts.some(comes) ? allowSpeed(Math.max(0, room), 0) : UNLIMITED
  },

  /** Steers a car through a service area; returns the m/s that it may drive. */
  saCarLane(car: TrafficCar, area: ServiceArea): number {
    const { zPlaza0, zPlaza1 } = area
    if (car.z >= zPlaza1) return this.saGiveWay(car, area)
    const front = car.z + car.len
    const lane = this.saLaneTarget(car, area)
    // From two lanes away nobody claims his while somebody is between, who may want the same.
    const isCutOff = Math.abs(lane - car.x) > C.LANE + 0.1 && this.alongside(car, 0, C.LANE / 2)
    const isQueued = isCutOff || this.saMergeQueued(car, area, lane)
    const hasRoom = (from: number, to: number) => this.hwFree(lane, from, to, car) && !this.ghostNear(lane, from, to)
    // The car behind would hold the gap that the one ahead needs, and both would stand.
    if (isQueued && car.tx === lane) car.tx = car.x
    // One that stands holds up those behind it in either lane: minding them too, all would stand for ever.
    const behind = car.v < STANDING ? 0 : ROOM
    if (car.tx !== lane && (car.x === lane || (!isQueued && hasRoom(car.z - behind, front + ROOM)))) car.tx = lane

    const cap =
      front > zPlaza1 - LEAVING.within
        ? LEAVING.v
        : Math.sqrt(PLAZA_V ** 2 + 2 * BRAKING * Math.max(0, zPlaza0 - front))
    if (isIn(car, lane)) return cap
    const stop = lane === 0 ? zPlaza0 + WAITS.left : zPlaza1 - WAITS.right
    // Who has missed the left lane goes on: he would stand beside those who want back into his.
    const goesOn = car.tx === lane || (lane === 0 && front > stop)
    return Math.min(cap, Math.max(allowSpeed(Math.max(0, stop - front), 0), goesOn ? MERGING_V : 0))
  },
} satisfies ThisType<Sim>
