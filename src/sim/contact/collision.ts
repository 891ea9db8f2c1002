// The player's move of this step meets what stands in its way.

import type { LongBody } from '../state'
import {
  type Box,
  boxOverlap,
  distance,
  type GroundPose,
  leavingContact,
  narrowDown,
  type Overlap,
  poseBetween,
  REAR,
  seenFrom,
  taxiBox,
  turned,
  vehicleBox,
  WIDTH,
} from './boxes'
import type { Contact } from './contact-slide'
import type { CrashKind } from './crash'
import type { ContactRoom } from './state'
import { type CollisionTarget, type Hittable, NEAR, type OnRoad } from './targets'

/** m between two looks at a move, and at most so many */
const LOOK = 0.25
const LOOKS = 32
/** m left before a contact: rounding must not bring the two together, or separating them would bounce the car off */
const GAP = 1e-4
/** m: two that overlap less across only scrape each other */
const SCRAPE = 0.45
/** m/s: slower is a scrape too */
const HARD = 1.5
/** s that a crossing or oncoming car waits after a hit */
export const CROSS_WAIT = 3
/** Cosine of the angle up to which two drive the same way. */
const SAME_WAY = 0.7

const overlap: Overlap = { depth: 0, x: 0, z: 0 }

/** m: further to the side of each other two only scrape */
export const sideLimit = (other: Box, width: number): number => (other.w + width) / 2 - SCRAPE

/** Whether somebody drives into the back of a player who stands, be it to back into a space. */
export function rearEndedWhileStopped(
  { ahead, right }: { ahead: number; right: number },
  side: number,
  playerV: number,
  other: Hittable,
): boolean {
  const stands = playerV > -0.05 && playerV < 0.3
  return ahead < 0 && Math.abs(right) <= side && stands && !other.parked && (other.v ?? 0) > 0.3
}

/** Whoever hits a wall or rail is told so, but for a scrape. */
export function withWalls(kind: CrashKind, other: Hittable): CrashKind {
  if (kind === '剐蹭') return kind
  if (other.kind === 'tunnelWall') return '撞上隧道墙壁'
  return other.kind === 'bridgeRail' ? '撞上桥梁护栏' : kind
}

/** The fraction of a move where a vehicle stops that would touch something at `at`. */
export const justBefore = (at: number, from: GroundPose, to: GroundPose): number =>
  Math.max(0, at - GAP / Math.max(GAP, distance(from, to)))

export const collision = {
  collide(dt: number): void {
    this.warningCollide()
    if (this.body) this.busCollide(dt)
    else if (this.moveState.sweep) this.manualCollide(dt)
    else this.laneCollide()
  },

  /** Warning triangles fall over when anyone touches them; it costs nothing. */
  warningCollide(): void {
    for (const { warning } of this.world.obst) {
      if (!warning || warning.fallen) continue
      const { z, x } = warning
      const triangle = this.roadBox({ z: z - 0.25, x, len: 0.5, w: 0.8 })
      const meets = (car: OnRoad, reverse = false) =>
        car.z - 1 <= z && z <= car.z + car.len + 1 && boxOverlap(this.roadBox(car, reverse), triangle)
      if (this.cars.some(car => meets(car)) || this.onc.some(car => !car.it && meets(car, true))) {
        warning.fallen = true
      } else if (Math.abs(z - this.p.z) < 30 && this.moveMeets(triangle)) {
        warning.fallen = true
        this.emit('toast', '撞到三角架了', 'info')
        this.react('triangle', true)
      }
    }
  },

  /** Whether the player's move of this step touches a box. */
  moveMeets(box: Box): boolean {
    const from = this.moveState.sweep?.from ?? this.poseAt(this.moveState.from)
    const to = this.playerPose()
    const looks = Math.max(1, Math.ceil(distance(from, to) / LOOK))
    for (let i = 0; i <= looks; i++) {
      if (boxOverlap(vehicleBox(poseBetween(from, to, i / looks), this.body), box)) return true
    }
    return false
  },

  /** Where a target was when the step began: the traffic has moved already, and may have driven into the player. */
  boxBefore({ o, box, movable }: CollisionTarget, dt: number): Box {
    if (!movable || !o.v) return box
    const { z, x, v, xv = 0, len, w } = o
    return this.roadBox({ z: z - v * dt, x: x - xv * dt, v, xv, len, w })
  },

  manualCollide(dt: number): void {
    const { sweep } = this.moveState
    if (!sweep) return
    const { from, to } = sweep
    const looks = Math.min(LOOKS, Math.max(1, Math.ceil((distance(from, to) + turned(from, to) * REAR) / LOOK)))
    const before = (target: CollisionTarget) => this.boxBefore(target, dt)
    const meets = (box: Box) => freePart(from, to, box, looks)
    const find = (targets: CollisionTarget[]) => firstContact(from, to, targets, null, looks, before, meets)
    if (!find(this.collisionTargets(NEAR, closeBy(from, to)))) return
    const targets = this.collisionTargets()
    const contact = find(targets)
    if (!contact) return
    this.contactState.isBlocked = true
    if (!this.slideSideContact(contact, targets, dt)) this.stopAtContact(contact, targets)
  },

  stopAtContact({ from, to, at, target }: Contact, targets: CollisionTarget[]): void {
    const { p } = this
    const other: Hittable = target.o
    const hit = poseBetween(from, to, justBefore(at, from, to))
    this.setPlayerPose(hit)
    this.noteDistance(distance(from, hit))
    const { kind, impact, brushed } = this.describeContact(target, hit, to)
    this.noteHit(other, other.v ?? 0, p.v, target.box)
    p.v = p.xv = 0
    if (other.v && (other.unlockUntil ?? 0) <= this.t) other.v = 0
    if (target.cross) this.holdCrossCollision(target.o, CROSS_WAIT)
    if (target.reverse) this.holdOncoming(target.o, CROSS_WAIT)
    // A rider who lies there already is only moved around.
    if (!target.bike || !target.o.hit) this.bookContact(target, kind, impact, brushed)
    this.separateContacts(targets)
  },

  bookContact(target: CollisionTarget, kind: CrashKind, impact: number, brushed: boolean): void {
    const other: Hittable = target.o
    if (target.bike) {
      target.o.hit = true
      target.o.t = 0
    }
    if (this.rage && other === this.rage.car) this.rage.hit = true
    if (brushed) this.brushStopped(other)
    else this.crash(Math.max(impact, 3), kind, other)
    this.holdCollisionCar(target)
  },

  /** What kind of collision this is, how fast (m/s), and whether it only touches a car again that waits after a hit. */
  describeContact(
    target: CollisionTarget,
    hit: GroundPose,
    to: GroundPose,
  ): { kind: CrashKind; impact: number; brushed: boolean } {
    const { v, gear } = this.p
    const { box } = target
    const other: Hittable = target.o
    const otherV = other.v ?? 0
    const sameWay = Math.cos(box.th - hit.th) > SAME_WAY
    const seen = seenFrom(hit, box)
    const side = sideLimit(box, WIDTH)
    const impact = Math.abs(v - (sameWay ? otherV : -0.5 * otherV))
    const rearEnded = !target.bike && !target.cross && sameWay && rearEndedWhileStopped(seen, side, v, other)

    let kind: CrashKind = '追尾'
    if (target.bike) kind = '撞上电动车'
    else if (target.cross || !sameWay) kind = '撞车'
    else if (rearEnded) kind = '被追尾'
    else if (gear === 'R') kind = '倒车撞车'
    else if (other.kind === 'work') kind = '撞上施工围挡'
    else if (seen.ahead < 0 && !other.parked) kind = '被追尾'
    if (!rearEnded && (Math.abs(seen.right) > side || impact < HARD)) kind = '剐蹭'

    // Pushing head-on into a waiting car is felt as the hit that it is.
    const sideways = () =>
      boxOverlap(taxiBox(to), box, overlap) &&
      Math.abs(overlap.x * Math.sin(hit.th) - overlap.z * Math.cos(hit.th)) < SAME_WAY
    const brushed = kind === '剐蹭' && sameWay && this.stoppedCarContact(other) && sideways()
    return { kind: withWalls(kind, other), impact, brushed }
  },
} satisfies ContactRoom

/** m from the player, besides a thing's own length, within which a move may touch it: most steps look no further. */
export const closeBy = (from: GroundPose, to: GroundPose, body: LongBody | null = null): number =>
  distance(from, to) + 8 + (body ? Math.max(body.front, body.rear) : 0)

/** The first thing that a move touches, as `meets` finds it; of two at once the one listed first. */
export function firstContact(
  from: GroundPose,
  to: GroundPose,
  targets: CollisionTarget[],
  body: LongBody | null,
  looks: number,
  boxBefore: (target: CollisionTarget) => Box,
  meets: (box: Box) => Pick<Contact, 'at' | 'axis'> | null,
): Contact | null {
  const near = closeBy(from, to, body)
  let first: Contact | null = null
  for (const target of targets) {
    const { box } = target
    if (distance(box, to) > box.len + near) continue
    const before = boxBefore(target)
    if (leavingContact(from, to, box, body, looks, before)) continue
    const contact = meets(box)
    if (contact && contact.at < (first?.at ?? 2)) first = { from, to, target, before, ...contact }
  }
  return first
}

/** The fraction of a move before it touches a box; null when it never does. */
function freePart(from: GroundPose, to: GroundPose, box: Box, looks: number): { at: number } | null {
  const touches = (t: number) => boxOverlap(taxiBox(poseBetween(from, to, t)), box)
  if (touches(0)) return { at: 0 }
  for (let j = 1; j <= looks; j++) {
    if (touches(j / looks)) return { at: narrowDown((j - 1) / looks, j / looks, touches).free }
  }
  return null
}
