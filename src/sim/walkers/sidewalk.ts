// A walker on a sidewalk of the main road: he keeps a lane of his own, goes round what is in it, and one day into a door.
import { between } from '../../core/random'
import { C } from '../../world/constants'
import { emptyFrame } from '../../world/frames'
import { aligned, geo, kerb } from './bands'
import { corner, lineY, toIF } from './corners'
import type { Blocks } from './lanes'
import { doorFace, isWayToDoorFree, kerbOf, staticObs, stubCover, walkable } from './roadside'
import type { Walkers } from './set'
import { BERTH, reach } from './vehicles'
import { A0, A1, APART, ASIDE_V, BODY, KERB, length, moved, towards, type Walker } from './walker'

/** m: how far he minds things and people, how far ahead the sidewalk must go on, how deep in a house he vanishes */
const AROUND = 3
export const EDGE_AHEAD = 0.9
export const INSIDE = 0.5
/** m from the camera where he ends, and where he does once his road is gone */
const FURTHEST = 260
const FURTHEST_LOOSE = 150
/** m/s */
const ESCAPE_V = 2.4
const DOOR_V = 1
/** s before a blocked sidewalk until he turns back */
const PATIENCE = 1.2

const frame = emptyFrame()

export function roadPose({ world }: Walkers, w: Walker, dt: number, fast = false): void {
  const f = world.frame(w.z, frame)
  const u = w.side * (kerbOf(w.seg!, w.side) + w.a)
  moved(w, f.x + f.rx * u, f.y + KERB, f.z + f.rz * u, dt, fast)
}

export function stepRoad(set: Walkers, w: Walker, dt: number): void {
  const seg = set.world.segAt(w.z)
  if (!seg || (seg.i === w.seg!.i && seg !== w.seg)) {
    w.mode = 'loose'
    stepLoose(set, w, dt)
    return
  }
  w.seg = seg
  const isOutside = !w.door && (w.z < set.lo - 10 || w.z > set.hi + 30)
  w.dead = (isOutside && !set.seen(w.wx, w.wz)) || set.dist(w.wx, w.wz) > FURTHEST
  if (w.dead) return
  const flees = dodgeBike(set, w, dt) || dodgeVehicle(set, w, dt)
  if (flees) w.wait = Math.max(w.wait, 0.5)
  else if (w.door) doorStep(w, w.door, dt)
  else if (w.wait > 0) w.wait -= dt
  else if (!walkable(set.world, set.world.segAt(w.z + w.dir * EDGE_AHEAD), w.side)) edge(set, w)
  else walk(set, w, dt)
  if (w.mode === 'road') roadPose(set, w, dt, flees)
}

/** His road was replaced by a turn: he walks straight on for as long as he is seen. */
export function stepLoose(set: Walkers, w: Walker, dt: number): void {
  w.dead = !set.seen(w.wx, w.wz) || set.dist(w.wx, w.wz) > FURTHEST_LOOSE
  moved(w, w.wx + Math.sin(w.yaw) * w.speed * dt, w.wy, w.wz + Math.cos(w.yaw) * w.speed * dt, dt)
}

/** Things and people around him, along `z` and across from his kerb. */
function nearObs(set: Walkers, w: Walker, noBike = false): Blocks {
  const { world, list, ebike } = set
  const { z, side } = w
  const from = kerbOf(w.seg!, side)
  const blocks = staticObs(set.blocks.clear(), world, w.seg!, side, z, AROUND)
  if (ebike && !noBike && Math.abs(ebike.z - z) < 6 && side * ebike.x > C.HALF - 1) {
    const a = side * ebike.x - from
    const half = ebike.w / 2 + 0.35
    blocks.add(ebike.z - 0.4, ebike.z + ebike.len + 0.4, a - half, a + half)
  }
  for (let i = 0; i < list.length; i++) {
    const o = list[i]
    if (o.mode === 'road') {
      if (o === w || o.side !== side || Math.abs(o.z - z) >= AROUND) continue
      const isFollowed = o.dir === w.dir && (o.z - z) * w.dir > 0.7 && o.speed >= w.speed && o.wait <= 0
      if (!isFollowed) blocks.addPerson(o.z, o.a)
    } else if (o.mode === 'if' && Math.abs(o.wx - w.wx) < 3.5 && Math.abs(o.wz - w.wz) < 3.5) {
      const f = world.frame(z, frame)
      const dx = o.wx - f.x
      const dz = o.wz - f.z
      blocks.addPerson(z + dx * f.rz - dz * f.rx, side * (dx * f.rx + dz * f.rz) - from)
    }
  }
  return blocks
}

/** A delivery rider crosses the sidewalk where he stands. */
function dodgeBike(set: Walkers, w: Walker, dt: number): boolean {
  const { ebike } = set
  if (!ebike || w.door) return false
  const off = w.z - ebike.z - ebike.len / 2
  const across = Math.abs(w.a - (w.side * ebike.x - kerbOf(w.seg!, w.side)))
  if (across >= ebike.w / 2 + BODY + 0.4 || Math.abs(off) >= ebike.len / 2 + BODY + 0.5) return false
  const blocks = nearObs(set, w, true)
  const step = (off >= 0 ? 1 : -1) * ESCAPE_V * dt
  if (blocks.canStand(w.z + step, w.a)) w.z += step
  else if (blocks.canStand(w.z - step, w.a)) w.z -= step
  return true
}

/** A vehicle comes along the sidewalk; one beside the kerb reaches nobody. */
function dodgeVehicle(set: Walkers, w: Walker, dt: number): boolean {
  const car = set.vehicles.threat(w.wx, w.wz, true)
  if (!car) return false
  const f = set.world.frame(w.z, frame)
  const middle = w.side * ((car.x - f.x) * f.rx + (car.z - f.z) * f.rz) - kerbOf(w.seg!, w.side)
  const half = reach(car, f.rx, f.rz)
  if (middle + half < 0.05) return false
  const [inner, outer] = [middle - half - BERTH, middle + half + BERTH]
  const goal = outer <= A1 + 0.3 ? outer + 0.05 : inner >= A0 ? inner - 0.05 : A1 + 0.3
  const a = towards(w.a, goal, ESCAPE_V * dt)
  if (nearObs(set, w).canStand(w.z, a)) w.a = a
  return true
}

function doorStep(w: Walker, door: NonNullable<Walker['door']>, dt: number): void {
  w.a = towards(w.a, door.a, DOOR_V * dt)
  if (w.a !== door.a) return
  w.dead = door.enter
  w.door = null
}

function turnBack(set: Walkers, w: Walker, pause: readonly [number, number]): void {
  w.dir = w.dir > 0 ? -1 : 1
  w.stuck = 0
  w.wait = between(set.r, pause)
}

/** The sidewalk ends: at a junction he walks on in its frame, anywhere else he turns back. */
function edge(set: Walkers, w: Walker): void {
  const { world } = set
  const ahead = w.z + w.dir * EDGE_AHEAD
  const it = w.dir > 0 ? world.segAt(ahead)?.inter : stubCover(world, ahead)
  if (!it?.IF || !(w.dir > 0 ? w.z < it.zStop + 0.5 : aligned(it) && set.sceneOf(it))) {
    turnBack(set, w, [0.5, 1.3])
    return
  }
  const { near, far } = geo(world, it)
  toIF(w, it, w.side * (kerb(w.dir > 0 ? near : far, w.side) + w.a), w.z - it.zStop)
  if (w.dir < 0) lineY(w, far, -1)
  else {
    w.from = 'main'
    corner(set, w, near)
  }
}

function walk(set: Walkers, w: Walker, dt: number): void {
  const blocks = nearObs(set, w)
  const lane = blocks.pickLane(w.z, w.dir, w.a, w.pref, A0, A1)
  if (lane === null) {
    w.stuck += dt
    if (w.stuck > PATIENCE) turnBack(set, w, [0.4, 1])
    return
  }
  w.stuck = 0
  spreadRoad(set, w, blocks, dt)
  w.a = blocks.stepAcross(w.z, w.a, lane, dt)
  if (blocks.canWalkOn(w.z, w.dir, w.a)) {
    const way = w.speed * (Math.abs(lane - w.a) > 0.6 ? 0.6 : 1) * dt
    w.z += w.dir * way
    w.life -= way
  }
  if (w.life > 0 || w.doorTry === w.seg!.i) return
  w.doorTry = w.seg!.i
  const face = doorFace(set.world, w.seg!, w.side, w.z)
  if (face !== null && isWayToDoorFree(blocks, w.z, w.a, face)) w.door = { a: face + INSIDE, enter: true }
}

/** Two who are too close step apart; where there is no room, the one behind waits. */
function spreadRoad({ list }: Walkers, w: Walker, blocks: Blocks, dt: number): void {
  for (let i = 0; i < list.length; i++) {
    const o = list[i]
    if (o === w || o.mode !== 'road' || o.side !== w.side || o.door) continue
    const d = length(o.z - w.z, o.a - w.a)
    if (d >= APART) continue
    const isOuter = w.a > o.a || (w.a === o.a && w.id > o.id)
    const a = towards(w.a, isOuter ? A1 + 0.2 : A0 - 0.2, Math.min(APART - d, ASIDE_V * dt))
    if (blocks.canStand(w.z, a)) w.a = a
    else if (o.dir === w.dir && (o.z - w.z) * w.dir > 0) w.wait = Math.max(w.wait, 0.3)
  }
}
