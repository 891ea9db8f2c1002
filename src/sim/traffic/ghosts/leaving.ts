// There is one road, the player's. A car that goes another way at a junction leaves it and drives on as a ghost.
import { clamp } from '../../../core/math'
import { C } from '../../../world/constants'
import { emptyFrame } from '../../../world/frames'
import { type Direction, type Intersection, isTurned } from '../../../world/junction'
import { EXIT } from '../../../world/junction-shape'
import { entryLane, keepTurnRoll, npcTurnDirection, npcTurnRoll, trafficTurnAllowed } from '../../../world/lanes'
import { carTurns, straightGhosts } from '../../accident/car-turns'
import { yawOf } from '../../accident/encounter'
import { cornerEnd } from '../../turning/turn-sweep'
import type { GhostCar, OncomingCar, TrafficCar } from '../car'
import { frameY } from '../junction-view'
import { isLong } from '../lanes'
import type { TrafficRoom } from '../state'

/** m that a ghost drives before it may vanish: straight on, round a corner, a long one, and at a fork */
export const GHOST_WAY = { straight: 190, turning: 200, long: 220, fork: 250 }
/** m/s that a ghost wants at least */
const SLOWEST = 6
/** m/s from which nobody turns off: an ambulance across the other lanes, or who learns too late that the player does */
const SWERVES = 10
/** m, the tightest corner */
const TIGHTEST = 6
/** m from the middle of the road where the outer lanes begin */
const OUTER = C.LANE / 2

const frame = emptyFrame()

/** The ambulance and the racer who comes up stay with the player. */
const followsPlayer = (car: TrafficCar): boolean => Boolean(car.amb || car.rcome)

/** Lanes from the middle one of the cross street, outwards. At a T-junction several lanes turn side by side. */
function exitLane(it: Intersection, isRight: boolean, lane: number): number {
  if (!it.noS) return isRight && lane > OUTER ? -1 : 0
  const index = Math.round(lane / C.LANE)
  return clamp(isRight ? -index : index + (it.oneIn ? 2 : 0), -1, 1)
}

export const ghostLeaving = {
  /** Turns car `j` of the traffic into a ghost that drives straight on. */
  ghostOf(j: number, dmax = GHOST_WAY.fork): GhostCar {
    const car = this.cars[j]
    const ghost = this.addGhost(car, dmax)
    const turn = carTurns.get(car)
    if (turn) carTurns.set(ghost, turn)
    // For the judge, and not for the stored road.
    if (car.laneT !== undefined) Object.defineProperty(ghost, 'laneT', { value: car.laneT })
    keepTurnRoll(car, ghost)
    this.dropCar(j)
    return ghost
  },

  /** A ghost in the place of a car on the road, which its list still holds. */
  addGhost(car: TrafficCar | OncomingCar, dmax: number): GhostCar {
    const { type = 'car', col, v, vd, len, w, crashed = false } = car
    const z0 = car.z + len / 2
    const f = this.world.frame(z0, frame)
    // One shape for all, as in `newCar`: what only some get is there too.
    const ghost: GhostCar = {
      type,
      col,
      x: f.x + f.rx * car.x,
      y: f.y,
      z: f.z + f.rz * car.x,
      th: f.th,
      v,
      vd: Math.max(vd || 10, SLOWEST),
      len,
      w,
      z0,
      d: 0,
      dmax,
      t: 0,
      crashed,
      it: undefined,
      yieldBoxes: undefined,
      arc: undefined,
      turn: undefined,
      R: undefined,
      lead: undefined,
      unseen: undefined,
    }
    straightGhosts.add(ghost)
    this.ghosts.push(ghost)
    return ghost
  },

  /** Whether car `i` has left the road at a junction just now. */
  leavesRoad(i: number): boolean {
    const car = this.cars[i]
    const it = this.junctionEntered(car)
    if (it?.noS) return this.teeTurn(i, it)
    return isLong(car) ? this.longStraight(i) : it !== null && this.laneStraight(i, it)
  },

  /** The way that a car takes: the one it has begun, or what the arrows of its lane make of `wanted`. */
  npcDirection(car: TrafficCar, it: Intersection, wanted: Direction): Direction {
    const begun = carTurns.get(car)
    if (begun?.start === it.zStop) return begun.dir
    if (isLong(car) && !it.noS) return 'S'
    return npcTurnDirection(...entryLane(it, car.x), wanted, npcTurnRoll(car))
  },

  /** Notes for the judge, once, from which lane a car went which way. */
  npcApproach(car: TrafficCar, it: Intersection, dir: Direction): void {
    if (carTurns.get(car)?.start === it.zStop) return
    const f = this.world.frame(it.zStop, frame)
    carTurns.set(car, {
      fromX: f.x + f.rx * car.x,
      fromZ: f.z + f.rz * car.x,
      fromYaw: yawOf(f.th),
      lane: car.x,
      dir,
      allowed: trafficTurnAllowed(it, car.x),
      start: it.zStop,
      // Where the road hasn't turned, the standard corner.
      end: cornerEnd(it, isTurned(it) ? it.dir : 'R'),
    })
  },

  /** The junction whose stop line a car has just crossed, if the car is free to choose its way. */
  junctionEntered(car: TrafficCar): Intersection | null {
    const front = car.z + car.len
    const it = this.world.nextInter(front - 8)
    return it && front >= it.zStop + 0.5 && front <= it.zStart + 1 && !car.target && !car.rival ? it : null
  },

  /** Where the road turns, a car follows it only if its lane leads there. */
  laneStraight(i: number, it: Intersection): boolean {
    const car = this.cars[i]
    if (!isTurned(it) || car.parked) return false
    if (followsPlayer(car)) {
      const isInFarLane = it.dir === 'L' ? car.tx >= OUTER : car.tx <= -OUTER
      const isTooFast = car.amb && car.v > SWERVES
      if (!(it.fixed || isTooFast) || !isInFarLane) return false
    } else {
      const goesOn = car.v > SWERVES && trafficTurnAllowed(it, car.x).includes('S')
      const dir = this.npcDirection(car, it, goesOn ? 'S' : it.dir)
      this.npcApproach(car, it, dir)
      if (dir === it.dir) return false
      if (dir !== 'S') return this.turnTrafficGhost(i, it, dir, car.x)
    }
    this.ghostOf(i, GHOST_WAY.straight).yieldBoxes = true
    return true
  },

  /** Where there is no way straight on, everybody turns by himself. */
  teeTurn(i: number, it: Intersection): boolean {
    const car = this.cars[i]
    const follows = isTurned(it) && !isLong(car)
    if (follows && followsPlayer(car)) return false
    const wanted = follows ? it.dir : this.teeSide(it, car.tx)
    if (followsPlayer(car) || it.xd || it.noL || it.noR) return this.turnTrafficGhost(i, it, wanted, car.tx)
    return this.turnTrafficGhost(i, it, this.npcDirection(car, it, wanted), car.x)
  },

  teeSide(it: Intersection, lane: number): 'L' | 'R' {
    if (it.xd) return it.xd > 0 ? 'R' : 'L'
    if (it.noR || it.noL) return it.noR ? 'L' : 'R'
    if (Math.abs(lane) > OUTER) return lane > 0 ? 'R' : 'L'
    return (this.trafficR ?? this.chance)() < 0.5 ? 'R' : 'L'
  },

  /** Sends car `i` round a quarter circle into the cross street. */
  turnTrafficGhost(i: number, it: Intersection, dir: Direction, lane: number): true {
    this.npcApproach(this.cars[i], it, dir)
    const ghost = this.ghostOf(i, GHOST_WAY.turning)
    const isRight = dir === 'R'
    const y = EXIT.R.y + (!isRight && it.owX ? C.OW : 0) + exitLane(it, isRight, lane) * C.LANE
    // A wide turn begins late: from an outer lane it would cut the way of a player who turns off on its inside.
    const lead = !isRight && it.owX && lane > -OUTER ? C.OW : 0
    straightGhosts.delete(ghost)
    ghost.arc = Math.PI / 2
    ghost.turn = isRight ? 1 : -1
    ghost.R = Math.max(TIGHTEST, y - lead - frameY(it, ghost.x, ghost.z))
    if (lead) ghost.lead = lead
    return true
  },
} satisfies TrafficRoom
