// A car that touches another one's side, or something at a station, slides along it: only what presses inwards is lost.
import { MARGIN } from '../edges/boundary-slide'
import {
  type Box,
  boxOverlap,
  distance,
  type GroundPose,
  type Heading,
  narrowDown,
  noWorseOverlap,
  type Overlap,
  poseBetween,
  REAR,
  turned,
  vehicleBox,
} from './boxes'
import { HAZARD_SEC } from './crash'
import type { ContactRoom } from './state'
import type { CollisionTarget, Hittable } from './targets'

/** The first thing that a move touches. */
export interface Contact {
  from: GroundPose
  to: GroundPose
  /** fraction of the move that is free */
  at: number
  target: CollisionTarget
  /** where it was when the step began */
  before: Box
  /** the side on which a long body's swept hull touches it */
  axis?: Heading
}

/** The pose in which the two just overlap, and the way out. */
interface Touch {
  at: number
  pose: GroundPose
  out: Heading
}

/**
 * When a contact may slide: cosine of the angle between the headings at least, how far the player and the other one may
 * face the contact, and the metres that are left between them.
 */
interface SlideRule {
  headings: number
  facing: number
  otherFacing: number
  gap: number
}

const SIDE: SlideRule = { headings: 0.95, facing: 0.25, otherFacing: 0.25, gap: 0.002 }
/** Who starts beside a car that he hit gets away at a wider angle. */
const STARTING: SlideRule = { headings: 0.7, facing: 0.7, otherFacing: 0.7, gap: 0.002 }
const STATION: SlideRule = { headings: -1, facing: 0.95, otherFacing: 1, gap: 1e-6 }

/** m/s towards each other, at most */
const CLOSING = 2.5
/** m by which a slide may change a move, and the steps in which it is tried */
const FURTHEST = 0.08
const STEP = 0.06
/** m/s² lost while sliding */
const FRICTION = 0.8
/** s: a pause this long begins a new contact */
const PAUSE = 0.25

const overlap: Overlap = { depth: 0, x: 0, z: 0 }

const dot = (a: Heading, b: Heading): number => a.x * b.x + a.z * b.z
const facing = (th: number): Heading => ({ x: Math.sin(th), z: -Math.cos(th) })
const pushed = (pose: GroundPose, way: Heading, by: number): GroundPose => ({
  x: pose.x + way.x * by,
  z: pose.z + way.z * by,
  th: pose.th,
})

/** The side of a box that is nearest to a direction: a narrow post must not be left over the car's front. */
function sideOf({ th }: Box, out: Heading): Heading {
  const ahead = facing(th)
  const right = facing(th + Math.PI / 2)
  const side = Math.abs(dot(right, out)) >= Math.abs(dot(ahead, out)) ? right : ahead
  const sign = dot(side, out) < 0 ? -1 : 1
  return { x: side.x * sign, z: side.z * sign }
}

export const contactSlide = {
  /** Whether the player stands beside a car that he hit and that waits, or has just begun to slide away from it. */
  stoppedCarContact(other: Hittable): boolean {
    if (!other.crashed || (other.playerContactUntil ?? 0) <= this.t || (other.v ?? 0) >= 0.3) return false
    return Math.abs(this.p.v) < 0.5 || this.slidesAlong(other)
  },

  slidesAlong(other: Hittable): boolean {
    return this.contactState.slidAlong === other && this.t - this.contactState.slidT < PAUSE
  },

  /** Turns a move into a slide along what it touches, if the touch is shallow; else changes nothing. */
  slideSideContact(contact: Contact, targets: CollisionTarget[], dt: number): boolean {
    const { from, to, target } = contact
    const { p } = this
    const rule = this.slideRule(target)
    if (!rule || Math.cos(to.th - target.box.th) < rule.headings) return false
    const touch = this.touchOf(contact)
    if (!touch) return false
    const out = rule === STATION ? sideOf(target.box, touch.out) : touch.out
    const side = dot(facing(touch.pose.th), out)
    const otherSide = dot(facing(target.box.th), out)
    const closing = p.v * side - (target.o.v ?? 0) * otherSide
    if (Math.abs(side) > rule.facing || Math.abs(otherSide) > rule.otherFacing || Math.abs(closing) > CLOSING) {
      return false
    }
    const hit = poseBetween(from, to, Math.max(0, touch.at - 1e-4))
    const slid = this.besideContact(hit, contact, out, rule.gap)
    if (distance(slid, to) > FURTHEST || !this.canSlide(from, hit, slid, rule === STATION, targets)) return false
    this.slideTo(from, slid, target.o, side, dt)
    if (rule === STARTING) this.brushStopped(target.o)
    else this.crash(3, '剐蹭', target.o, this.swingWhy(from, to, target, dt))
    return true
  },

  slideRule({ o, cross, reverse, bike, ghost }: CollisionTarget): SlideRule | null {
    if (this.demo || cross || reverse || bike || ghost) return null
    const { p, body, world } = this
    const other: Hittable = o
    if (!body && other.energyCity && world.energyCityStationAt(p.z, p.x)) return STATION
    if (other.kind !== 'car') return null
    return this.stoppedCarContact(other) ? STARTING : SIDE
  },

  /** Null for a move that begins inside the other one, or misses it. */
  touchOf({ from, to, at, target, before, axis }: Contact): Touch | null {
    const { box } = target
    const touchAt = (t: number): Touch | null => {
      const pose = poseBetween(from, to, t)
      if (!boxOverlap(vehicleBox(pose, this.body), box, overlap)) return null
      return { at, pose, out: { x: overlap.x, z: overlap.z } }
    }
    if (boxOverlap(vehicleBox(from, this.body), before)) return null
    for (const more of [0.00005, 0.0002, 0.001, 0.003]) {
      const touch = touchAt(Math.min(1, at + more))
      if (touch) return touch
    }
    if (touchAt(1)) {
      const { touching } = narrowDown(at, 1, touchAt)
      return { ...touchAt(touching)!, at: touching }
    }
    if (!axis) return null
    // A swept hull touches a little before the body does.
    const pose = poseBetween(from, to, at)
    const mine = vehicleBox(pose, this.body)
    const sign = dot({ x: mine.x - box.x, z: mine.z - box.z }, axis) < 0 ? -1 : 1
    return { at, pose, out: { x: axis.x * sign, z: axis.z * sign } }
  },

  /** Where a move ends without the part that leads into the other one. */
  besideContact(hit: GroundPose, { from, to, target }: Contact, out: Heading, gap: number): GroundPose {
    const { body } = this
    const swing = turned(from, to) * (body ? Math.max(body.front, body.rear) : REAR)
    const into = Math.min(0, dot({ x: to.x - hit.x, z: to.z - hit.z }, out))
    const slid = pushed(to, out, gap + swing - into)
    return boxOverlap(vehicleBox(slid, body), target.box, overlap) ? pushed(slid, overlap, overlap.depth + gap) : slid
  },

  canSlide(from: GroundPose, hit: GroundPose, slid: GroundPose, station: boolean, targets: CollisionTarget[]): boolean {
    const { p, body } = this
    const outside = (pose: GroundPose) =>
      station ? this.roadOutside(pose, p.z, MARGIN) : this.collisionPoseOutside(pose, p.z)
    if (outside(slid) > outside(from) + 1e-6) return false
    const before = vehicleBox(from, body)
    const steps = Math.max(1, Math.ceil(distance(hit, slid) / STEP))
    for (let i = 1; i <= steps; i++) {
      if (!noWorseOverlap(before, vehicleBox(poseBetween(hit, slid, i / steps), body), targets)) return false
    }
    return true
  },

  /** @param side how far the car faces the contact: that part of its speed goes once for each contact */
  slideTo(from: GroundPose, slid: GroundPose, other: Hittable, side: number, dt: number): void {
    const { p } = this
    const speed = Math.abs(p.v) * (this.slidesAlong(other) ? 1 : Math.sqrt(1 - side * side))
    p.v = Math.sign(p.v) * Math.max(0, speed - FRICTION * Math.min(0.1, dt))
    this.contactState.slidAlong = other
    this.contactState.slidT = this.t
    this.setPlayerPose(slid)
    p.xv = p.v * Math.sin(p.psi + p.snowSlip)
    this.noteDistance(distance(from, slid))
  },

  /** Another touch of a car that was hit and waits: it costs nothing more. */
  brushStopped(other: Hittable): void {
    this.spoilDrift()
    other.hazardUntil = this.t + HAZARD_SEC
  },
} satisfies ContactRoom
