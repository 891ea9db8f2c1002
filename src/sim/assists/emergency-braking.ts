// What the automatic emergency brake brakes for.

import { FULL_BRAKE } from '../car/pedals'
import { seenFrom } from '../contact/boxes'
import type { Hittable } from '../contact/targets'
import { emptyPose } from '../pose'
import { type Ahead, CAR } from './obstacles-ahead'
import type { AssistRoom } from './state'

/** Something too close to stop for at leisure. Braking holds on to it up to `releaseGap` metres. */
export interface Threat {
  o: Ahead['o']
  /** m from the car's front */
  gap: number
  releaseGap: number
}

/** m, the furthest it looks */
const FURTHEST = 25
/** m beside the car that must stay free */
const ASIDE = 0.12
/** m/s: a slower car has nothing to brake, and who comes closer more slowly is no threat */
const MOVES = 0.15
const CLOSES = 0.2
/** s to the contact from which it brakes, and for which it foresees where others will be */
const LAST_MOMENT = 1
const FORESIGHT = 2

const me = emptyPose()
interface Corner {
  /** which one, on its own box */
  along: 1 | -1
  across: 1 | -1
  /** m, seen from the car */
  ahead: number
  right: number
}
/** Of the thing that is looked at, in order around it. */
const corners: Corner[] = [
  { along: -1, across: -1, ahead: 0, right: 0 },
  { along: 1, across: -1, ahead: 0, right: 0 },
  { along: 1, across: 1, ahead: 0, right: 0 },
  { along: -1, across: 1, ahead: 0, right: 0 },
]

/** Notes the corners, and tells how far ahead the nearest lies. */
function placeCorners(
  { ahead, right }: { ahead: number; right: number },
  turn: number,
  len: number,
  w: number,
): number {
  const s = Math.sin(turn) / 2
  const c = Math.cos(turn) / 2
  let nearest = Number.POSITIVE_INFINITY
  for (const corner of corners) {
    corner.ahead = ahead + corner.along * c * len - corner.across * s * w
    corner.right = right + corner.along * s * len + corner.across * c * w
    nearest = Math.min(nearest, corner.ahead)
  }
  return nearest
}

/** Where the side between two corners crosses the line `edge` metres beside the car; Infinity when it doesn't. */
function crossing(from: Corner, to: Corner, edge: number): number {
  const before = from.right - edge
  const after = to.right - edge
  if (before * after >= 0) return Number.POSITIVE_INFINITY
  return from.ahead + (before / (before - after)) * (to.ahead - from.ahead)
}

/**
 * How far ahead the thing begins within `half` metres beside the car's middle, when it has moved `shift` metres to the
 * right by then; Infinity when it stays clear. Its outline counts: a long barrier in the next lane may stand askew.
 */
function nearestInLane(shift: number, half: number): number {
  let nearest = Number.POSITIVE_INFINITY
  let from = corners[3]
  for (const to of corners) {
    if (Math.abs(to.right + shift) <= half) nearest = Math.min(nearest, to.ahead)
    nearest = Math.min(nearest, crossing(from, to, -half - shift), crossing(from, to, half - shift))
    from = to
  }
  return nearest
}

function speedOf(target: Ahead): number {
  if ('pedestrian' in target) return 0
  const { v = 0, parked }: Hittable = target.o
  return parked ? 0 : Math.max(0, v)
}

export const emergencyBraking = {
  /**
   * The first thing found that can only just be avoided.
   * @param held what it brakes for already: braking goes on until that pulls away, or it would begin anew all the time
   */
  assistThreat(held: Threat | null): Threat | null {
    const { p, body, drive } = this
    const front = body?.front ?? CAR.front
    const half = (body ? body.width / 2 : CAR.half) + ASIDE
    const decel = Math.max(2, FULL_BRAKE * this.weatherState.grip * drive.brakeK)
    const ordinary = Math.min(FURTHEST, (p.v * p.v) / (2 * decel) + 0.45 * p.v + 5)
    const horizon = Math.max(ordinary, held?.releaseGap ?? 0)
    this.playerPose(me)
    for (const target of this.obstaclesWithin(horizon)) {
      const { o, box } = target
      const seen = seenFrom(me, box)
      if (seen.ahead <= 0) continue
      const turn = box.th - me.th
      const first = placeCorners(seen, turn, box.len, box.w) - front
      if (first > horizon) continue

      const speed = speedOf(target)
      const closing = p.v - speed * Math.cos(turn)
      let near = nearestInLane(0, half)
      if (near === Number.POSITIVE_INFINITY) {
        const until = Math.min(Math.max(0, first) / Math.max(CLOSES, closing), FORESIGHT)
        near = nearestInLane(speed * Math.sin(turn) * until, half)
      }
      const gap = near - front
      if (gap > horizon || gap < -front) continue

      const keeps = held?.o === o && gap <= held.releaseGap && closing >= -CLOSES
      const stopGap = 1.2 + 0.35 * closing + closing ** 2 / (2 * decel)
      if (!keeps) {
        if (p.v <= MOVES || closing < CLOSES) continue
        if (gap >= stopGap || Math.max(0, gap) / closing > LAST_MOMENT) continue
      }
      if (this.isOffRoad(target) && this.collisionPoseOutside(me, p.z) <= 0) continue
      return { o, gap, releaseGap: keeps ? held.releaseGap : Math.min(FURTHEST, Math.max(gap, stopGap) + 2) }
    }
    return null
  },
} satisfies AssistRoom
