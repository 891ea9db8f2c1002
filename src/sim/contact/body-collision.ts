// Buses and trucks are rigid bodies that swing: their whole move is swept, and taken back to where it first touches.
import { wrapAngle } from '../../core/math'
import type { LongBody } from '../state'
import { looksAlong, sweepBody } from './body-sweep'
import { type Box, seenFrom, vehicleBox } from './boxes'
import { closeBy, firstContact, justBefore, rearEndedWhileStopped, sideLimit, withWalls } from './collision'
import type { Contact } from './contact-slide'
import type { CrashKind } from './crash'
import type { ContactRoom } from './state'
import { type CollisionTarget, type Hittable, NEAR } from './targets'

/** the part of a move that is left out before a contact */
const GAP = 0.002
/** s that others stand after a hit */
const WAIT = 1.5

export const bodyCollision = {
  // Does nothing without a long body. The move runs from `moveState.from` to the present pose, so
  // the player must have moved already when this is called.
  busCollide(dt: number): void {
    const { body } = this
    if (!body) return
    const from = this.poseAt(this.moveState.from)
    const to = this.playerPose()
    const before = (target: CollisionTarget) => this.boxBefore(target, dt)
    const meets = (box: Box) => sweepBody(from, to, body, box)
    const looks = looksAlong(from, to, body)
    const find = (targets: CollisionTarget[]) => firstContact(from, to, targets, body, looks, before, meets)
    // A search close to the move comes first; the full list is built only after a hit, because the
    // slide and the separation need it as well.
    if (!find(this.collisionTargets(NEAR, closeBy(from, to, body)))) return
    const targets = this.collisionTargets()
    const contact = find(targets)
    if (!contact) return
    this.contactState.isBlocked = true
    if (!this.slideSideContact(contact, targets, dt)) this.stopBodyAtContact(contact, targets, body, dt)
  },

  stopBodyAtContact({ from, to, at, target }: Contact, targets: CollisionTarget[], body: LongBody, dt: number): void {
    const { p } = this
    const { from: start } = this.moveState
    const other: Hittable = target.o
    // The kind and the impact depend on `p.v`, so they are taken before it is cleared below.
    const { kind, impact } = this.describeBodyContact(vehicleBox(from, body), target)
    const brushed = kind === '剐蹭' && this.stoppedCarContact(other)
    // A contact at 0.5 keeps at most 0.498 of the move; at 0.001 the second term is 0 instead of
    // negative.
    const part = Math.min(justBefore(at, from, to), Math.max(0, at - GAP))
    p.z = start.z + (p.z - start.z) * part
    p.x = start.x + (p.x - start.x) * part
    p.psi = start.psi + wrapAngle(p.psi - start.psi) * part
    this.noteDistance(this.moveState.distance * part)
    // Both speeds are handed over here because the lines below clear them.
    this.noteHit(other, other.v ?? 0, p.v, target.box)
    p.v = p.thr = 0
    this.stopOther(target)
    if (brushed) this.brushStopped(other)
    else this.crash(impact, kind, other, kind === '剐蹭' ? this.swingWhy(from, to, target, dt) : '')
    this.holdCollisionCar(target)
    this.separateContacts(targets)
  },

  /** @param before the body's box where the move began */
  describeBodyContact(before: Box, { o, box, cross, reverse }: CollisionTarget): { kind: CrashKind; impact: number } {
    const { v } = this.p
    const other: Hittable = o
    const otherV = other.v ?? 0
    const seen = seenFrom(before, box)
    const side = sideLimit(box, before.w)
    let kind: CrashKind = '追尾'
    // The order decides: being hit from behind at a stop is settled before the sideways test, and
    // a sideways contact before the tests of direction.
    if (!cross && !reverse && rearEndedWhileStopped(seen, side, v, other)) kind = '被追尾'
    else if (Math.abs(seen.right) > side) kind = '剐蹭'
    else if (v < -0.05) kind = '倒车撞车'
    else if (reverse) kind = '撞车'
    else if (seen.ahead < 0 && !other.parked) kind = '被追尾'
    else if (other.kind === 'work') kind = '撞上施工围挡'

    // Closing speed: 10 m/s against an oncoming car at 8 makes 18. A scrape counts as 3 at any
    // speed, and from behind only the other's surplus counts, such as 8 for 8 m/s into a standing
    // bus.
    let impact = Math.abs(v) + (reverse ? otherV : 0)
    if (kind === '剐蹭') impact = 3
    if (kind === '被追尾') impact = Math.max(0, otherV - v)
    return { kind: withWalls(kind, other), impact }
  },

  stopOther(target: CollisionTarget): void {
    const { movable, cross, reverse, ghost } = target
    // One that frees itself from the player drives on, however he pushes.
    if (movable && (target.o.unlockUntil ?? 0) > this.t) return
    // Whoever crosses or comes towards the player is also held for `WAIT`; a `ghost` that is
    // nothing else only loses its speed.
    if (movable || cross || reverse || ghost) target.o.v = 0
    if (movable || reverse) target.o.brake = true
    if (cross) this.holdCrossCollision(target.o, WAIT)
    if (reverse) this.holdOncoming(target.o, WAIT)
  },
} satisfies ContactRoom
