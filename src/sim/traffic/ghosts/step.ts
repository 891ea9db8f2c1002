// Ghosts drive on in the world, behind one another and around whoever is in their way, until nobody can see them go.

import { clamp } from '../../../core/math'
import { C } from '../../../world/constants'
import { emptyProjection, type Projection } from '../../../world/frames'
import { isTurned } from '../../../world/junction'
import { nearestLane } from '../../../world/lanes'
import { type Box, boxOverlap, distance, seenFrom } from '../../contact/boxes'
import { emptyPose } from '../../pose'
import { type GhostCar, newCar } from '../car'
import { allowSpeed, HARD_BRAKING, STARTING, UNLIMITED } from '../following'
import { KeptList } from '../kept-list'
import type { TrafficRoom } from '../state'
import { ghostYield } from '../world-ahead'

/** What a view test reads of a vehicle. */
export type Seen = Pick<GhostCar, 'x' | 'y' | 'z' | 'len' | 'w'>

/** Ghosts that left at a fork of the highway: they vanish in view where their way ends. A stored one has forgotten it. */
export const hwSplit = new WeakSet<GhostCar>()

/** s after which a ghost has lived long enough; one that was made out of sight has more */
const AGE = { seen: 60, unseen: 150 }
/** m from the player, and behind him, at which one that was made out of sight is spent; and any at all is gone */
const UNSEEN = { far: 600, behind: 150 }
const OUT_OF_REACH = 500
/** s: a spent ghost that stands so long is removed, and any that the player pushes against so long */
const GHOST_STILL_SEC = 5
const PUSHED = 4
/** m from the player within which all cars of the road count, and not only those in a bend */
const BOXES = 200
/** s of the way of an oncoming car that counts as taken */
const COMES = 1
/** m within which ghosts are followed, and the player is looked for straight ahead */
const FOLLOWS = 60
const PLAYER_AHEAD = 40
/** m/s² sideways in a corner */
const CORNERING = 4
/** m that the windscreen and the mirrors reach, where no camera says better */
const SIGHT = { ahead: 700, behind: 220 }
/** s between two looks whether a ghost cuts across the road, and m along it within which that matters */
const ROAD_CHECK = 0.25
const ROAD_NEAR = 300
/** cosine of the angle within which a ghost drives along the road */
const ALIGNED = 0.95

/** s for which the player has pushed against it, it has stood since it was spent, and when its place is looked at next */
const memories = new WeakMap<GhostCar, { pushed: number; still: number; checkAt: number; rejoinAt: number }>()

function memoryOf(ghost: GhostCar) {
  let memory = memories.get(ghost)
  if (!memory) {
    memory = { pushed: 0, still: 0, checkAt: 0, rejoinAt: 0 }
    memories.set(ghost, memory)
  }
  return memory
}

const pose = emptyPose()
const onRoad = emptyProjection()
const way: Box = { x: 0, z: 0, th: 0, len: PLAYER_AHEAD, w: 0 }
const boxes = new KeptList<Box>(() => ({ x: 0, z: 0, th: 0, len: 0, w: 0 }))

export const ghostStep = {
  ghostTick(dt: number): void {
    const { ghosts } = this
    this.holdForLong()
    if (!ghosts.length) return
    const player = this.playerBox()
    boxes.clear()
    if (ghosts.some(ghost => ghost.it || ghost.yieldBoxes)) this.worldBoxes()
    for (let i = ghosts.length - 1; i >= 0; i--) {
      const ghost = ghosts[i]
      if (!this.isPushedAway(ghost, dt) && !this.rejoinsRoad(ghost)) {
        if (!this.yieldGhostCollision(ghost, player, dt)) move(ghost, this.ghostPace(ghost, player), dt)
        this.followWay(ghost)
        if (!this.isSpent(ghost) || !this.mayVanish(ghost, dt)) continue
        if (hwSplit.has(ghost)) this.hwRejoin(ghost)
      }
      ghosts.splice(i, 1)
    }
  },

  /** Notes whom a ghost may meet inside a junction: the cars of the road, both ways, and those that cross it. */
  worldBoxes(): void {
    const { cars, onc } = this
    for (let i = 0; i < cars.length; i++) if (this.mayMeetGhosts(cars[i])) this.roadBox(cars[i], false, boxes.add())
    for (let i = 0; i < onc.length; i++) {
      const car = onc[i]
      if (car.it || !this.mayMeetGhosts(car)) continue
      // It cuts across their way, so they mind where it will be in a moment.
      const box = this.roadBox(car, true, boxes.add())
      const way = car.v * COMES
      box.x += (Math.sin(box.th) * way) / 2
      box.z -= (Math.cos(box.th) * way) / 2
      box.len += way
    }
    const { crossing } = this.trafficState
    for (let i = 0; i < crossing.count; i++) {
      const { x, z, th, len, w } = crossing.items[i]
      const box = boxes.add()
      box.x = x
      box.z = z
      box.th = th
      box.len = len
      box.w = w
    }
  },

  mayMeetGhosts({ z, len }: { z: number; len: number }): boolean {
    if (Math.abs(z - this.p.z) <= BOXES) return true
    const it = this.world.inInter(z + len / 2, 5)
    return it !== null && isTurned(it)
  },

  ghostPace(ghost: GhostCar, player: Box): number {
    const { it, d, z0, len } = ghost
    let pace = Math.min(ghost.vd, paceBehind(ghost, this.ghosts), this.paceOnWay(ghost))
    if (hwSplit.has(ghost)) pace = Math.min(pace, this.paceBehindCars(ghost))
    if (it && d < it.zEnd - z0 + len / 2 + 2) it.lgh = true
    if (it || ghost.yieldBoxes) {
      for (let i = 0; i < boxes.count; i++) pace = Math.min(pace, ghostYield(ghost, boxes.items[i]))
    }
    const beforePlayer = ghostYield(ghost, player)
    if (beforePlayer < pace && boxOverlap(wayAhead(ghost), player)) pace = beforePlayer
    return ghost.arc ? Math.min(pace, Math.sqrt(CORNERING * ghost.R!)) : pace
  },

  /** A ghost must never lock the player in. */
  isPushedAway(ghost: GhostCar, dt: number): boolean {
    const { p } = this
    const hit = this.accidentState.impact
    const memory = memoryOf(ghost)
    const pushes = hit?.c === ghost && this.t - hit.t < 0.1 && Math.abs(p.v) < 0.5 && p.thr > 0.2 && p.brk < 0.1
    memory.pushed = pushes ? memory.pushed + dt : 0
    return memory.pushed >= PUSHED
  },

  /** Whether it has driven its way, or lived its time. */
  isSpent(ghost: GhostCar): boolean {
    if (ghost.d >= ghost.dmax || ghost.t > (ghost.unseen ? AGE.unseen : AGE.seen)) return true
    if (!ghost.unseen) return false
    this.playerPose(pose)
    return distance(pose, ghost) > UNSEEN.far || seenFrom(pose, ghost).ahead < -UNSEEN.behind
  },

  mayVanish(ghost: GhostCar, dt: number): boolean {
    const memory = memoryOf(ghost)
    memory.still = ghost.v < 0.1 ? memory.still + dt : 0
    const isAtEnd = hwSplit.has(ghost) && ghost.d > ghost.dmax && !this.hasOldWay(ghost)
    // On a way that he has left nobody is in the player's.
    if (isAtEnd || (memory.still > GHOST_STILL_SEC && !this.hasOldWay(ghost))) return true
    return distance(this.playerPose(pose), ghost) > OUT_OF_REACH || !this.ghostInView(ghost) || this.ghostOnRoad(ghost)
  },

  /** Whether anybody could see a vehicle: the cameras know, and without them a wide cone and the mirrors' reach count. */
  ghostInView(car: Seen): boolean {
    if (this.sees) return this.sees(car)
    const { x, z, th } = this.playerPose(pose)
    const far = distance(pose, car)
    const ahead = (car.x - x) * Math.sin(th) - (car.z - z) * Math.cos(th)
    const radius = car.len / 2 + 5
    return (far < SIGHT.ahead + radius && ahead > 0.4 * far - radius) || (far < SIGHT.behind + radius && ahead < radius)
  },

  /** Roads bend: a ghost that keeps straight on for long may come across the player's lanes. */
  ghostOnRoad(ghost: GhostCar): boolean {
    const at = ghost.arc || this.hasOldWay(ghost) ? null : this.ghostPlace(ghost, 'checkAt')
    return !!at && Math.abs(at.z - this.p.z) < ROAD_NEAR && Math.abs(at.u) < C.HALF + this.world.owAt(at.z) + 4
  },

  /** One that has turned into the street that the player took too is traffic again: only that follows the bends. */
  rejoinsRoad(ghost: GhostCar): boolean {
    const at = ghost.arc === 0 && !ghost.crashed && this.world.mapWorld && this.ghostPlace(ghost, 'rejoinAt')
    if (!at || Math.abs(at.u) > C.HALF || Math.cos(ghost.th - at.frame.th) < ALIGNED) return false
    const { v, vd, len, w, col, type } = ghost
    const z = at.z - len / 2
    if (this.world.segAt(z)?.kind !== 0) return false
    const car = newCar({ z, x: at.u, v, vd, len, w, col, type })
    car.tx = nearestLane(at.u)
    this.cars.push(car)
    return true
  },

  /** Where a ghost is along the road; null if nowhere, and until its timer is due. Read it at once. */
  ghostPlace(ghost: GhostCar, timer: 'checkAt' | 'rejoinAt'): Projection | null {
    const { world, p } = this
    const memory = memoryOf(ghost)
    if (this.t < memory[timer]) return null
    memory[timer] = this.t + ROAD_CHECK
    const guess = world.project(ghost.x, ghost.z, p.z, onRoad).z
    const laid = clamp(guess, world.first * C.SEG, world.last() * C.SEG)
    const { u, frame: f } = world.project(ghost.x, ghost.z, laid, onRoad)
    return Math.hypot(f.x + f.rx * u - ghost.x, f.z + f.rz * u - ghost.z) < 1 ? onRoad : null
  },
} satisfies TrafficRoom

/** m/s that the ghosts ahead of one allow */
function paceBehind({ x, z, th, len, w }: GhostCar, ghosts: readonly GhostCar[]): number {
  const s = Math.sin(th)
  const c = Math.cos(th)
  let pace = UNLIMITED
  for (const other of ghosts) {
    const ahead = (other.x - x) * s - (other.z - z) * c
    const aside = Math.abs((other.x - x) * c + (other.z - z) * s)
    // One that left the road between two lanes stays between them.
    const isBeside = aside >= Math.max(2, (w + other.w) / 2 + 0.1)
    if (ahead <= 0 || ahead > FOLLOWS || isBeside || Math.cos(other.th - th) < 0.9) continue
    pace = Math.min(pace, allowSpeed(ahead - (len + other.len) / 2, other.v))
  }
  return pace
}

/** The strip that a ghost will drive over: a player who is beside it doesn't stop it. */
function wayAhead({ x, z, th, len, w }: GhostCar): Box {
  const middle = (len + PLAYER_AHEAD) / 2
  way.x = x + Math.sin(th) * middle
  way.z = z - Math.cos(th) * middle
  way.th = th
  way.w = w
  return way
}

function move(ghost: GhostCar, pace: number, dt: number): void {
  ghost.v = Math.max(0, clamp(pace, ghost.v - HARD_BRAKING * dt, ghost.v + STARTING * dt))
  const moved = ghost.v * dt
  let turn = 0
  if (ghost.arc && ghost.d >= (ghost.lead ?? 0)) {
    const angle = Math.min(ghost.arc, moved / ghost.R!)
    ghost.arc -= angle
    turn = angle * ghost.turn!
  }
  ghost.x += Math.sin(ghost.th + turn / 2) * moved
  ghost.z -= Math.cos(ghost.th + turn / 2) * moved
  ghost.th += turn
  ghost.d += moved
  ghost.t += dt
}
