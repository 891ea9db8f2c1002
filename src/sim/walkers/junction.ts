// A walker's step in the frame of a junction, whatever he does there.
import { clamp } from '../../core/math'
import { C } from '../../world/constants'
import { ifPoint } from '../../world/junction-shape'
import { geo, pastKerb } from './bands'
import { arrive } from './corners'
import { crossStep, waitStep } from './crossing'
import { lineStep } from './lines'
import type { Walkers } from './set'
import { roadPose } from './sidewalk'
import { type Ground, steer } from './steering'
import { APART, ASIDE_V, type GoTo, KERB, length, moved, type Walker } from './walker'

/** m from the player to a junction ahead and behind whose people go when unseen; from the camera where they go anyway */
const KEPT = { ahead: 460, behind: 60, most: 520 }
/** s before a place that is taken until he makes do with where he is */
const PATIENCE = 1

const point = { x: 0, z: 0 }

const CORNER: Ground = {
  ok: ({ world }, { it }, x, y) => pastKerb(world, it!, x, y) >= -0.05 && !(y > 5.05 && y < geo(world, it!).s0 - 0.05),
}

export function ifPose({ world }: Walkers, w: Walker, dt: number, fast = false): void {
  const { x, y } = w
  const it = w.it!
  const isOnCrossStreet = y > C.SEG + 0.05 && y < geo(world, it).s0 - 0.05
  const up = isOnCrossStreet ? 0 : KERB * clamp((pastKerb(world, it, x, y) + 0.15) / 0.25, 0, 1)
  ifPoint(it.IF, x, y, point)
  moved(w, point.x, it.IF.y + up, point.z, dt, fast)
}

export function stepIF(set: Walkers, w: Walker, dt: number): void {
  const { act } = w
  const it = w.it!
  const isAway = it.zStop > set.lastZ + KEPT.ahead || it.zEnd + Math.max(0, w.y - 30) < set.lastZ - KEPT.behind
  const isLeft = (isAway || !set.world.inters.includes(it)) && !set.seen(w.wx, w.wz)
  w.dead = isLeft || set.dist(w.wx, w.wz) > KEPT.most
  if (w.dead || !act) return
  let fast = false
  if (act.k === 'cross') fast = crossStep(set, w, act, dt)
  else if (act.k !== 'to' && dodge(set, w, dt)) fast = true
  else {
    spread(set, w, dt)
    if (act.k === 'to') toStep(set, w, act, dt)
    else if (act.k === 'wait') waitStep(set, w, act, dt)
    else lineStep(set, w, act, dt)
  }
  if (w.mode === 'road') roadPose(set, w, dt)
  else if (!w.dead) ifPose(set, w, dt, fast)
}

/** Who waits or walks a line jumps aside for a vehicle that has mounted the kerb, as those on the sidewalks do. */
function dodge(set: Walkers, w: Walker, dt: number): boolean {
  const it = w.it!
  const { IF } = it
  const car = set.vehicles.threat(w.wx, w.wz)
  if (!car) return false
  const beside = (w.wz - car.z) * car.fx - (w.wx - car.x) * car.fz
  if (Math.abs(beside) > car.hw + 0.4) return false
  const step = (beside < 0 ? -1 : 1) * 2.4 * dt
  const x = w.x + step * (car.fx * IF.rz - car.fz * IF.rx)
  const y = w.y - step * (car.fx * IF.rx + car.fz * IF.rz)
  if (!CORNER.ok(set, w, x, y)) return false
  w.x = x
  w.y = y
  return true
}

function toStep(set: Walkers, w: Walker, to: GoTo, dt: number): void {
  const left = length(to.x - w.x, to.y - w.y)
  if (left <= w.speed * dt) {
    w.x = to.x
    w.y = to.y
    arrive(set, w, to)
    return
  }
  // Where somebody else stands he would circle for ever.
  if (left < 1.2) w.stuck += dt
  if (w.stuck > left / w.speed + PATIENCE) arrive(set, w, to)
  else steer(set, w, to.x, to.y, w.speed, dt, CORNER)
}

/** Two who are too close drift apart, but never towards the road. */
function spread({ list, world }: Walkers, w: Walker, dt: number): void {
  for (let i = 0; i < list.length; i++) {
    const o = list[i]
    if (o === w || o.it !== w.it) continue
    const d = length(w.x - o.x, w.y - o.y)
    if (d >= APART) continue
    const step = Math.min(APART - d, ASIDE_V * dt)
    const x = w.x + step * (d ? (w.x - o.x) / d : Math.sign(w.id - o.id))
    const y = w.y + step * (d ? (w.y - o.y) / d : 0)
    if (pastKerb(world, w.it!, x, y) < 0.35) continue
    w.x = x
    w.y = y
  }
}
