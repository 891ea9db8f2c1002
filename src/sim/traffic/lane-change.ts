// When a car of the traffic changes lanes, and how it gets across.

import { C } from '../../world/constants'
import type { Intersection } from '../../world/junction'
import { nearestLane } from '../../world/lanes'
import { boxOverlap, withRoom } from '../contact/boxes'
import { isMainLine } from '../highway/route'
import { SAME_LANE } from '../road-events/from-behind'
import type { TrafficCar } from './car'
import { hasPart, PULLS_OUT, UNLIMITED } from './following'
import { frameX, frameY } from './junction-view'
import { isLong, rightLane } from './lanes'
import type { TrafficRoom } from './state'
import type { View } from './step'

/** Tries a second: of everyone, of those in a hurry, and of those who have to. */
const EAGER = { car: 0.8, hurry: 3, must: 6 }
/** s behind the standing player until a car looks for a gap all the time */
const STOP_WAIT = 1.2
/** m/s across the road, at full pace (m/s) */
const ACROSS = { car: 1.4, urgent: 2, rage: 2.6 }
const FULL_PACE = 5.6
/** of that pace, however slowly a car rolls */
const SLOWEST = 0.3
/** m from the middle of a lane within which a car that stands there is in the way */
const BLOCKS = 2.1
/** m free behind one that rolls back; and behind one that rolls on, until it does: it must not edge back and forth */
const BACK_ROOM = 0.3
const BACK_ROOM_ROLLING = 1
/** m ahead of the player and of an ambulance within which a car makes way */
const KING_WAY = 55
const AMBULANCE_WAY = 45
/** m before the end of a lane from which a car looks for a gap in the next */
const LANE_END = 300
/** m before it where a car stands that has found none: room to cross over once there is one; and from where it brakes */
const LAST_GAP = 20
const LAST_GAP_LOOK = 80
/** m: an ambulance keeps out of the player's lane this far behind him */
const PLAYER_AHEAD = 70

/** m of room behind and ahead for a change of lanes: in town, to overtake on the main line, and to go back there */
const ROOM = { town: [9, 10], overtaking: [28, 22], back: [30, 45] } as const
/** On the main line: m and s to a slower car from which it is overtaken, and tries a second to go back to the right. */
const MAIN_LINE = { gap: 35, headway: 2.5, back: 0.3 }

/** m of room that a standing car, or the followed one, needs to a player who stands behind it */
const WAITING_PLAYER = 3
/** m behind a junction from where the queue behind the player reaches back into it */
const BACKS_UP = 60
/** s ahead in which whoever crosses a junction counts as there */
const CROSSERS = 3

export const laneChange = {
  chooseLane(car: TrafficCar, view: View, dt: number): void {
    const eager = this.wishForLane(car, view)
    const waited = this.stopWait(car, view, dt)
    if (car.tx !== car.x) {
      if (!car.rage && (!car.pull || car.tx < car.x)) this.giveUpLane(car)
      return
    }
    if (!eager && isMainLine(car.hz)) this.keepRight(car, dt)
    if (!eager || view.held || car.parked) return
    const R = this.trafficR ?? this.chance
    if (R() >= dt * eager && waited < STOP_WAIT) return
    if (car.pull) {
      this.takeLane(car, this.chasePullDetour(car, view.gap) ? -1 : 1, view)
      return
    }
    const side = R() >= 0.5 && !isMainLine(car.hz) ? 1 : -1
    if (!this.takeLane(car, side, view)) this.takeLane(car, -side, view)
  },

  /** How eagerly a car wants to leave its lane, in tries a second; 0 when it is content. */
  wishForLane(car: TrafficCar, { gap, v, player }: View): number {
    const { amb } = this
    if (car.rage || car.rcome || car.tHold || this.saHoldsLane(car)) return 0
    if (this.makesWayForKing(car) || this.isClosedAhead(car, car.x)) return EAGER.must
    if (car.pull) return car.x < 3.4 || this.chasePullDetour(car, gap) ? EAGER.must : 0
    if (amb && amb !== car && !car.parked && car.tx === car.x && Math.abs(amb.x - car.x) < 1) {
      const ahead = car.z - amb.z - amb.len
      if (ahead < AMBULANCE_WAY && car.z > amb.z) return EAGER.must
    }
    const chases = Boolean(car.target || car.rival)
    const hurries = chases || Boolean(car.amb)
    // An ambulance waits for the player to give way.
    if (car.amb && player && Math.abs(this.p.x - car.x) < SAME_LANE && !this.eventState.ambulance.go) return 0
    const isFast = isMainLine(car.hz) && !car.amb
    const near = isFast ? Math.max(MAIN_LINE.gap, MAIN_LINE.headway * car.v) : hurries ? 40 : 30
    if (gap >= near || v >= car.vd - (chases || isFast ? 2 : 3)) return 0
    return hurries ? EAGER.hurry : EAGER.car
  },

  keepRight(car: TrafficCar, dt: number): void {
    if (car.x >= 3.4 || car.saFlow !== undefined || car.rage || car.target) return
    if ((this.trafficR ?? this.chance)() >= MAIN_LINE.back * dt) return
    const lane = rightLane(car.x)
    const [from, to] = [car.z - ROOM.back[0], car.z + car.len + ROOM.back[1]]
    if (this.hwFree(lane, from, to, car) && !this.ghostNear(lane, from, to)) car.tx = lane
  },

  /** Whether a lane ends further on because the road leads back over itself. */
  isClosedAhead(car: TrafficCar, lane: number): boolean {
    if (lane >= -C.LANE / 2) return false
    const front = car.z + car.len
    // The shortest way back is shorter than the look ahead.
    return !!this.world.segAt(front + LANE_END)?.under || !!this.world.segAt(front + LANE_END / 2)?.under
  },

  /** m until a car has to stand and wait for its gap, for its lane ends: those in it behind the end drive towards it. */
  lastGap(car: TrafficCar): number {
    if (!this.isClosedAhead(car, car.tx) || hasPart(car)) return UNLIMITED
    const front = car.z + car.len
    for (let ahead = 0; ahead < LAST_GAP_LOOK; ahead += C.SEG) {
      const s = this.world.segAt(front + ahead)
      if (s?.under) return ahead ? Math.max(0, s.z - front - LAST_GAP) : UNLIMITED
    }
    return UNLIMITED
  },

  makesWayForKing(car: TrafficCar): boolean {
    if (!this.king || car.rival || car.target || car.rage) return false
    const { z, x } = this.p
    return car.z > z && car.z < this.frontZ() + KING_WAY && Math.abs(car.x - x) < 1.8
  },

  /** s for which a car has stood behind the player, who stands without a light being red. */
  stopWait(car: TrafficCar, { gap, v, player, red }: View, dt: number): number {
    const { trafficState: traffic } = this
    const stands = player && v <= 0.3 && this.p.v >= -0.1 && gap < 18 && car.v < 1
    if (!stands || red || car.tHold || car.parked || hasPart(car)) {
      traffic.stoodFor.delete(car)
      return 0
    }
    const time = (traffic.stoodFor.get(car) ?? 0) + dt
    traffic.stoodFor.set(car, time)
    return time
  },

  /** Begins a change to the lane beside, if there is room. */
  takeLane(car: TrafficCar, side: number, { gap, v, player }: View): boolean {
    const lane = car.x + side * C.LANE
    const from = car.z - ROOM.town[0]
    const to = car.z + car.len + ROOM.town[1]
    const it = this.world.inInter(car.z, 5)
    if (Math.abs(lane) > 3.6 || (lane < -1 && isLong(car)) || (it && !this.isStuckIn(it, car))) return false
    if (this.isClosedAhead(car, lane) || this.obstacleAhead(car, lane) < wayAcross(car, lane)) return false
    if (car.amb && Math.abs(this.p.x - lane) < 2.2 && this.p.z > car.z && this.p.z - car.z < PLAYER_AHEAD) return false
    const isFree = isMainLine(car.hz)
      ? this.hwFree(lane, car.z - ROOM.overtaking[0], car.z + car.len + ROOM.overtaking[1], car)
      : this.clearForPlayer(lane, from, to, car) && !this.playerInLane(lane, this.minds(car, from), to, car.w)
    if (!isFree || (it ? this.isCrossedAt(it, car, lane) : this.isStrangerIn(lane, from, to))) return false
    if (car.target && !this.chaseLaneAllowed(car, lane, gap, v)) return false
    car.tx = nearestLane(lane)
    if (car.target) this.chaseLaneStarted(car)
    if (car.amb && player) this.ambPullsOut()
    return true
  },

  /** From where on a car minds the player: one who waits for it to change lanes must not keep it from that. */
  minds(car: TrafficCar, from: number): number {
    return (car.pull || car.v < 0.1) && Math.abs(this.p.v) < 0.3 ? car.z - WAITING_PLAYER : from
  },

  /** Whether somebody who is not on the road, or not yet, drives in a stretch of a lane. */
  isStrangerIn(lane: number, from: number, to: number): boolean {
    return this.ghostNear(lane, from, to) || this.worldAhead({ z: from, len: 0 }, lane) < to - from
  },

  /** Nobody changes lanes in a junction, but for those whom the standing player keeps there: they would shut it. */
  isStuckIn(it: Intersection, car: TrafficCar): boolean {
    const { z, v } = this.p
    return car.v < 0.1 && Math.abs(v) < 0.3 && z > car.z && z < it.zEnd + BACKS_UP && !hasPart(car)
  },

  /** Whether somebody who is not on the road takes the place beside a car in a junction, or is about to. */
  isCrossedAt(it: Intersection, car: TrafficCar, lane: number): boolean {
    const { x, z, th, len, w } = this.roadBox({ ...car, x: lane })
    const place = { x: frameX(it, x, z), z: -frameY(it, x, z), th: th - it.IF.th, len: len + 1, w }
    return this.oncTargets(it).some(other => {
      const way = 2 * other.o.v * CROSSERS
      return other.way !== 'along' && boxOverlap(place, withRoom(other, way, 0))
    })
  },

  /** Goes back when somebody came beside it meanwhile; with both lanes taken it waits between them. */
  giveUpLane(car: TrafficCar): void {
    if (!this.alongside(car, car.tx, 1.2)) return
    const back = car.tx - Math.sign(car.tx - car.x) * C.LANE
    const isOpen = Math.abs(back) <= C.LANE && !car.tHold && this.world.laneOk(back, car.z + car.len)
    if (!isOpen || this.alongside(car, back, 2)) return
    car.tx = back
    if (car.target) this.chaseLaneReturning(car)
    if (car.amb) this.ambFallsBack()
  },

  moveAcross(car: TrafficCar, dt: number): void {
    car.xv = 0
    const way = car.tx - car.x
    if (!way) return
    const side = way > 0 ? 1 : -1
    const pace = Math.min(acrossOf(car) * Math.max(SLOWEST, Math.min(1, car.v / FULL_PACE)), this.swingRoom(car, side))
    const x = Math.abs(way) <= pace * dt ? car.tx : car.x + side * pace * dt
    if (x === car.x || !this.sideFree(car, x, (car.unlockMerge ?? 0) > this.t)) return
    car.laneT = this.t
    car.xv = (x - car.x) / dt
    car.x = x
  },

  /** Whether a car that pulls out stands too close to what is before it to get out by rolling on, and can roll back. */
  rollsBack(car: TrafficCar, gap: number): boolean {
    const across = Math.abs(car.tx - car.x) - C.LANE + BLOCKS
    if (gap >= PULLS_OUT.gap + (across * PULLS_OUT.v) / (SLOWEST * ACROSS.car)) return false
    const from = car.z - (car.v > 0 ? BACK_ROOM_ROLLING : BACK_ROOM)
    return this.isFreeBehind(car, from) && !this.playerInLane(car.x, from, car.z, car.w)
  },
} satisfies TrafficRoom

const acrossOf = ({ rage, target, amb }: TrafficCar): number =>
  rage ? ACROSS.rage : target || amb ? ACROSS.urgent : ACROSS.car

/** m that have to be free of obstacles: a change ends before them, and who stops at the kerb goes there behind them. */
function wayAcross(car: TrafficCar, lane: number): number {
  const isForStop = car.pull && car.stopZ !== undefined && lane > C.LANE / 2
  return isForStop ? car.stopZ! - car.z - car.len : (C.LANE / acrossOf(car)) * car.v
}
