// What a car does that the player has hit: it waits, and then makes room or drives on, without pushing anyone.
import type { Intersection } from '../../world/junction'
import type { Contact, CrossCar, GhostCar, OncomingCar, TrafficCar } from '../traffic/car'
import { type Box, boxOverlap, noWorseOverlap, seenFrom, vehicleBox, WIDTH, withRoom } from './boxes'
import type { ContactRoom } from './state'
import type { CollisionTarget } from './targets'

/** s that a car stands after the last contact, and after the player ran into its back, however long he goes on pushing */
const HOLD = 1.5
const REAR_HOLD_SEC = 2
/** s: a pause this long begins a new contact with an oncoming car */
const PAUSE = 0.5
/** s for which no contact stops a car that drives off */
export const UNLOCK = 6
/** m/s and m/s², out of a contact */
const AHEAD = 1.5
const BACK = 0.75
const ACCELERATION = 2
/** m: a way is tried in steps of this length */
const STEP = 0.04
const STILL = 1e-6

/** Cars with a part in an event have ways of their own. */
export const inEvent = ({ target, amb, rage, rival, pull }: TrafficCar): boolean =>
  Boolean(target || amb || rage || rival || pull)

/**
 * One step out of a contact, from position `at`: ahead if there is a way, else back. Where the way ahead was found
 * blocked is remembered until it is free beyond, or the car would edge back and forth.
 * @param way how far one gets in a direction
 */
function contactStep(
  contact: Contact,
  at: number,
  dt: number,
  way: (direction: 1 | -1, distance: number) => number,
): number {
  const tick = Math.min(dt, 0.1)
  const reach = (direction: 1 | -1, top: number) => {
    const before = contact.direction === direction ? (contact.speed ?? 0) : 0
    return Math.min(top, before + ACCELERATION * tick) * tick
  }
  const blockedAt = contact.forwardBlockedAt ?? null
  const ahead = reach(1, AHEAD)
  const probe = Math.max(ahead, blockedAt === null ? 0 : blockedAt - at + STEP)
  const free = way(1, probe)
  let next = at
  if (free >= at + probe - STILL) {
    next = at + ahead
    contact.forwardBlockedAt = null
  } else if (blockedAt === null) {
    next = free
    contact.forwardBlockedAt = at + probe
  }
  const goesBack = Math.abs(next - at) < STILL
  if (goesBack) next = way(-1, reach(-1, BACK))
  const moved = Math.abs(next - at)
  contact.blocked = moved < STILL
  contact.direction = contact.blocked ? 0 : goesBack ? -1 : 1
  contact.speed = contact.blocked ? 0 : moved / tick
  return next
}

/** m/s of a car after `contactStep`: it shows no speed backwards. */
const speedAhead = ({ direction, speed = 0 }: Contact): number => (direction === 1 ? speed : 0)

const ghostContacts = new WeakMap<GhostCar, Contact>()

export const yielding = {
  playerBox(): Box {
    return vehicleBox(this.playerPose(), this.body)
  },

  holdCollisionCar(target: CollisionTarget): void {
    if (!target.movable) return
    const car = target.o
    if (!this.isHeldByContact(car)) {
      car.playerBackLimit = car.z - 2
      car.playerContactFrom = this.t
    }
    car.playerContactUntil = this.t + HOLD
  },

  isHeldByContact(car: TrafficCar): boolean {
    return (car.playerContactUntil ?? 0) > this.t
  },

  /** One contact has one end: pushing on doesn't put it off. */
  holdCrossCollision(car: CrossCar, seconds: number): void {
    if (this.demo) {
      car.dead = seconds
      return
    }
    car.playerCrossContact ??= { until: this.t + seconds, backLimit: car.u * car.dir - 4 }
    car.dead = Math.max(0, car.playerCrossContact.until - this.t)
  },

  /** It stands once for each contact, and then drives on or backs away. */
  holdOncoming(car: OncomingCar, seconds: number): void {
    if (this.t - (car.touchT ?? -PAUSE) >= PAUSE) car.dead = Math.max(car.dead, seconds)
    car.touchT = this.t
  },

  /** How far `car` gets on its way from one position towards another; `boxAt` gives its box at a position. */
  contactPath(car: CrossCar | GhostCar, from: number, to: number, boxAt: (at: number) => Box): number {
    const targets = this.collisionTargets()
    const own = targets.find(target => target.o === car)
    if (!own) return from
    const others: { box: Box }[] = [...targets, { box: this.playerBox() }]
    const steps = Math.max(1, Math.ceil(Math.abs(to - from) / STEP))
    let at = from
    let box = boxAt(from)
    for (let i = 1; i <= steps; i++) {
      const next = from + ((to - from) * i) / steps
      const there = boxAt(next)
      if (!noWorseOverlap(box, there, others, own)) break
      at = next
      box = there
    }
    return at
  },

  /** Where on the cross street a car gets that wants to drive so far ahead or back. */
  crossContactPath(it: Intersection, car: CrossCar, direction: 1 | -1, distance: number): number {
    const limit = direction < 0 ? (car.playerCrossContact?.backLimit ?? -Infinity) : -Infinity
    const wanted = Math.max(limit, car.u * car.dir + direction * distance)
    return this.contactPath(car, car.u, wanted * car.dir, u => this.crossBox(it, car, u))
  },

  /** Moves a cross-street car that has a `playerCrossContact`. */
  yieldCrossCollision(it: Intersection, car: CrossCar, dt: number): void {
    const contact = car.playerCrossContact
    if (!contact) return
    car.v = 0
    car.dead = Math.max(0, contact.until - this.t)
    if (car.dead > 0) return
    const way = (direction: 1 | -1, distance: number) => this.crossContactPath(it, car, direction, distance) * car.dir
    car.u = contactStep(contact, car.u * car.dir, dt, way) * car.dir
    car.v = speedAhead(contact)
  },

  /** Moves a ghost that the player has hit and still touches; false leaves it to the traffic. */
  yieldGhostCollision(ghost: GhostCar, playerBox: Box, dt: number): boolean {
    if (!ghost.crashed || !ghost.yieldBoxes) return false
    const { x, z, th, len, w, d } = ghost
    const boxAt = (at: number): Box => ({
      x: x + Math.sin(th) * (at - d),
      z: z - Math.cos(th) * (at - d),
      th,
      len,
      w,
    })
    if (!boxOverlap(boxAt(d), withRoom(playerBox, 0.6, 0.6))) {
      ghostContacts.delete(ghost)
      return false
    }
    const contact = ghostContacts.get(ghost) ?? { backLimit: d - 3 }
    ghostContacts.set(ghost, contact)
    const next = contactStep(contact, d, dt, (direction, distance) =>
      this.contactPath(ghost, d, Math.max(contact.backLimit, d + direction * distance), boxAt),
    )
    const there = boxAt(next)
    ghost.x = there.x
    ghost.z = there.z
    ghost.d = next
    ghost.t += dt
    ghost.v = speedAhead(contact)
    return true
  },

  /** Whether a contact with the player holds a car; then the traffic leaves it alone for this step. */
  yieldCollisionCar(car: TrafficCar, dt: number): boolean {
    if (car.parked || !this.isHeldByContact(car)) return false
    const since = this.t - (car.playerContactFrom ?? this.t)
    if (since >= REAR_HOLD_SEC && this.playerSpan().z1 <= car.z + 0.5) {
      car.playerContactUntil = this.t
      car.unlockUntil = this.t + UNLOCK
      return false
    }
    car.v = car.xv = 0
    car.brake = true
    if (this.contactState.backsOut && !inEvent(car)) this.makeRoomBehind(car, dt)
    return true
  },

  /** A car behind the player backs off when he reverses; if it can't, those behind it are asked to. */
  makeRoomBehind(car: TrafficCar, dt: number): void {
    const targets = this.collisionTargets()
    const own = targets.find(target => target.o === car)
    if (!own || !this.isRightBehind(own.box)) return
    const z = Math.max(car.playerBackLimit ?? car.z, car.z - BACK * dt)
    const wanted = this.roadBox({ ...car, z })
    const others: { box: Box }[] = [...targets, { box: this.playerBox() }]
    if (this.collisionRoadOutside(wanted, z) <= 1e-6 && noWorseOverlap(own.box, wanted, others, own)) {
      car.z = z
      return
    }
    for (const target of targets) {
      if (!target.movable || target.o.z >= car.z || target.o.z <= this.p.z - 25) continue
      if (boxOverlap(target.box, wanted)) this.holdCollisionCar(target)
    }
  },

  isRightBehind(box: Box): boolean {
    const { ahead, right } = seenFrom(this.playerPose(), box)
    return ahead < 0 && Math.abs(right) <= (box.w + (this.body?.width ?? WIDTH)) / 2 + 0.3
  },
} satisfies ContactRoom
