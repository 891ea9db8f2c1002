// A car that is wedged gets free by itself: who pushes for six seconds and has no way out is put down nearby, for nothing.
// Only ever backwards, so that no order, fare or stop gains by it.

import { wheelToDelta } from '../car/handling'
import type { DriveInput } from '../state'
import type { CrossCar } from '../traffic/car'
import { type Box, boxOverlap, distance, type GroundPose, leavingContact, vehicleBox, withRoom } from './boxes'
import type { Landing } from './landing'
import type { ContactRoom } from './state'
import type { CollisionTarget } from './targets'

/** s of pushing, between two looks for a way out, and after an escape */
const PATIENCE = 6
const RETRY = 2
const COOLDOWN = 10
/** s between two touches of a long vehicle that pushes: each takes its throttle, and uphill it gathers anew */
const GATHERING = 0.5
/** m/s: faster is no standstill */
const STILL = 0.5
/** m that a pushing car may creep; along the kerbs of a station some more */
const CREEP = 0.35
const STATION_CREEP = 3
/** m: a way out is this long, and tried in steps */
const STEP = 0.125
const STEPS = 6

export type EscapeResult = { ok: true /** m */; back: number } | { ok: false; reason?: string }

/** The room in which something counts as touching the vehicle. */
const closeTo = (box: Box): Box => withRoom(box, 1.2, 0.4)

export const escaping = {
  /** A new step: what held the car in the last one may have gone. */
  forgetContact(dt: number, { gas, brake }: DriveInput): void {
    const { contactState: contact } = this
    if (this.crashCd > 0) this.crashCd -= dt
    if (this.bumpCd > 0) this.bumpCd -= dt
    // After a contact the entertainment handling lets the car back out along its own heading for a second.
    if (contact.isBlocked && !this.real()) contact.freeUntil = this.t + 1
    contact.isBlocked = contact.isPinned = contact.escapes = false
    contact.backsOut = this.p.gear === 'R' && gas && !brake
  },

  /** Something has stopped or redirected the car. */
  noteBlocked(): void {
    this.contactState.isBlocked = true
  },

  /** A neighbour holds the car outside a narrowing kerb. */
  notePinned(): void {
    this.contactState.isPinned = true
  },

  /** @param input the driver's own */
  escapeTick(dt: number, input: DriveInput, locked: boolean): void {
    const { contactState: contact } = this
    if (contact.isBlocked || contact.isPinned) contact.blockedT = this.t
    const blocked = this.t - contact.blockedT <= GATHERING
    const pushes = input.gas && !input.brake && !locked && blocked && Math.abs(this.p.v) <= STILL
    if (!pushes || !this.isOnDuty()) {
      contact.pushedFor = 0
      contact.pushedFrom = null
      return
    }
    const pose = this.playerPose()
    const creep = this.forecourtHere() ? STATION_CREEP : CREEP
    if (!contact.pushedFrom || distance(contact.pushedFrom, pose) > creep) {
      contact.pushedFrom = pose
      contact.pushedFor = 0
    }
    contact.pushedFor += dt
    if (contact.pushedFor < PATIENCE || this.t < contact.escapeAfter || this.t < contact.lookAfter) return
    contact.lookAfter = this.t + RETRY
    contact.escapes = this.isStuck()
  },

  /** Whether the shift still goes on, for somebody who drives himself. */
  isOnDuty(): boolean {
    return !this.demo && !this.over && (!this.ending || Boolean(this.order))
  },

  isStuck(): boolean {
    const targets = this.collisionTargets()
    const near = closeTo(this.playerBox())
    const crossing = targets.flatMap(({ o, box, cross }) =>
      cross && o.playerCrossContact && boxOverlap(near, box) ? [o] : [],
    )
    // While one of them can still leave, the player waits.
    if (crossing.length) return crossing.every(car => this.isCrossCarStuck(car))
    return Boolean(this.forecourtHere()) || this.escapeTrapped(targets)
  },

  isCrossCarStuck(car: CrossCar): boolean {
    const it = this.world.inters.find(({ cross }) => cross.includes(car))
    const contact = car.playerCrossContact
    if (!it || !contact || contact.until > this.t) return false
    const at = car.u * car.dir
    const probe = Math.max(0.04, (contact.forwardBlockedAt ?? at) - at + 0.04)
    const reached = (direction: 1 | -1, way: number) =>
      Math.abs(this.crossContactPath(it, car, direction, way) - car.u) >= way - 1e-6
    return !reached(1, probe) && !reached(-1, 0.04)
  },

  /** Whether no short way leads out: back or ahead, with the wheel straight or turned fully. */
  escapeTrapped(targets: CollisionTarget[]): boolean {
    return [-1, 1].every(direction => [-1, 0, 1].every(wheel => !this.leadsOut(direction * STEP, wheel, targets)))
  },

  leadsOut(step: number, wheel: number, targets: CollisionTarget[]): boolean {
    const { body } = this
    const start = this.playerPose()
    const bend = Math.tan(wheelToDelta(wheel)) / this.drive.wheelbase
    const limits = this.stuckDepths(start).map(depth => depth + 1e-6)
    let pose: GroundPose = start
    for (let i = 1; i <= STEPS; i++) {
      const th = pose.th + (bend * step) / 2
      pose = { x: pose.x + Math.sin(th) * step, z: pose.z - Math.cos(th) * step, th: pose.th + bend * step }
      if (this.stuckDepths(pose).some((depth, k) => depth > limits[k])) return false
      const box = vehicleBox(pose, body)
      const blocks = (target: CollisionTarget) =>
        boxOverlap(box, target.box) && !leavingContact(start, pose, target.box, body, i)
      if (targets.some(blocks)) return false
    }
    return true
  },

  /** How deep a pose is in what may hold the vehicle: the road's edge, a narrowing kerb, a missing leg. */
  stuckDepths(pose: GroundPose): [edge: number, kerb: number, leg: number] {
    const { z } = this.p
    const kerb = this.contactState.isPinned ? this.curbOutside(pose, z) : 0
    return [this.collisionPoseOutside(pose, z), kerb, this.missingLegDepth(pose)]
  },

  /** Ends a step, for buses and trucks all of their own: moves a car whose escape is due. */
  finishEscape(): void {
    if (!this.contactState.escapes) return
    this.contactState.escapes = false
    if (!this.escapeVehicle().ok) return
    this.emit('vehicle-escaped')
    this.emit('toast', '已自动脱困，请重新踩油门', 'info')
  },

  /** @param tow whoever pays needs no contact, and is lifted back further if need be */
  escapeVehicle(tow = false): EscapeResult {
    const { p } = this
    if (!this.isOnDuty() || this.isHeld() || Math.abs(p.v) >= STILL) return { ok: false }
    if (!tow && (this.contactState.pushedFor < PATIENCE || this.t < this.contactState.escapeAfter)) return { ok: false }
    const station = this.forecourtHere()
    const targets = this.collisionTargets(this.world.tunnelSectionAt(p.z) ? 180 : 90)
    const near = closeTo(this.playerBox())
    if (!tow && !station && !targets.some(target => boxOverlap(near, target.box))) {
      return { ok: false, reason: '周围已畅通，请尝试起步' }
    }
    const landing =
      (station ? this.stationEscapePose(station, targets) : this.nearbyLanding(targets, tow)) ??
      (tow ? this.towFallback() : null)
    if (!landing) return { ok: false, reason: '附近暂无安全空位，请稍后再试' }
    const back = Math.max(0, p.z - landing.z)
    this.putDown(landing)
    return { ok: true, back }
  },

  /** Nothing of the old place may act on: no speed, no pedal, no move for the collisions to look at. */
  putDown({ pose, z, far }: Landing): void {
    const { p, contactState: contact } = this
    if (far) {
      this.leaveFrame()
      contact.trail = contact.trail.filter(spot => spot.z < z - 1)
    }
    this.setPlayerPose(pose, z)
    p.v = p.acc = p.alat = p.xv = p.thr = p.brk = p.steer = 0
    p.gear = 'D'
    this.forgetGear()
    this.forgetMove()
    contact.pushedFor = 0
    contact.pushedFrom = null
    contact.escapeAfter = this.t + COOLDOWN
    this.letGo()
  },
} satisfies ContactRoom
