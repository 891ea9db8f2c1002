// A turn lays the road anew behind the junction; everything on it is expressed on the new road without moving.
import { wrapAngle } from '../../core/math'
import { C } from '../../world/constants'
import { emptyFrame, emptyProjection } from '../../world/frames'
import type { Direction, Intersection } from '../../world/junction'
import { exitOf, ifLocal } from '../../world/junction-shape'
import { trafficTurnAllowed } from '../../world/lanes'
import type { World } from '../../world/world'
import type { GroundPose } from '../contact/boxes'
import type { Player } from '../state'
import type { OncomingCar } from '../traffic/car'
import { oX } from '../traffic/cross-street/lanes'
import { isLong } from '../traffic/lanes'
import type { TurningRoom } from './state'

/** m behind the stop line: whoever is past it stays on the old road */
const PASSED = 3
const ONCOMING_PASSED = 5
/** m behind the junction for which that road is still drawn */
const DRAWN = C.STUB_ROAD * C.SEG
/** m to the side that nobody notices there */
const BENT = 0.5
/** m behind and ahead of a known road position in which a pose is looked for on another road, and between two looks */
const SEARCH = [8, 12] as const
const LOOK = 0.25

const frame = emptyFrame()
const onRoad = emptyProjection()

/** A pose of the world on a road, near position `z`: inside a bend several places are close, and the first one counts. */
export function turnProjection(w: World, { x, z: worldZ, th }: GroundPose, z: number): Pick<Player, 'z' | 'x' | 'psi'> {
  let nearest = z
  let least = Number.POSITIVE_INFINITY
  for (let at = z - SEARCH[0]; at <= z + SEARCH[1]; at += LOOK) {
    const f = w.frame(at, frame)
    const along = Math.abs((x - f.x) * f.rz - (worldZ - f.z) * f.rx)
    if (along >= least) continue
    least = along
    nearest = at
  }
  w.project(x, worldZ, nearest, onRoad)
  return { z: onRoad.z, x: onRoad.u, psi: wrapAngle(th - onRoad.frame.th) }
}

export const roadSwitch = {
  /** Turns the road at a junction, once: whoever comes second, the player or the car he follows, changes nothing. */
  applyTurn(it: Intersection, dir: Direction): void {
    if (it.dir) return
    this.forgetPreview()
    const exit = this.turnState.exitPose
    const pose = exit ?? this.playerPose()
    if (this.junction?.it === it && !exit) this.leaveFrame()
    if (it.wrong?.[dir]) this.wrongFine(it, dir)
    if (dir === 'S') {
      this.world.turn(it, dir)
      this.afterTurn(it)
      return
    }
    const allowed = trafficTurnAllowed(it, this.p.x)
    this.turnState.taken = {
      it,
      dir,
      allowed,
      red: dir === 'R' && Boolean(it.redIn),
      sig: this.signaled(dir === 'R' ? 1 : -1),
    }
    this.leaveBehind(it)
    this.world.turn(it, dir)
    this.xTurned(it)
    // A car that has left a junction stands this far beyond the point where the new road begins.
    const beyond = exit ? Math.abs(ifLocal(it.IF, exit.x, exit.z).x) - Math.abs(exitOf(it, dir).x) : 0
    if (exit) this.setPlayerPose(pose, it.zEnd + Math.max(0, beyond))
    else Object.assign(this.p, turnProjection(this.world, pose, this.p.z))
    // The collisions compare with the last step: there was no jump.
    this.noteFront()
    this.afterTurn(it)
    if (oX(it)) this.oncNewStreet(it)
    this.emit('sfx', 'tick')
  },

  /** Whoever is past the stop line stays on the road straight on. */
  leaveBehind(it: Intersection): void {
    const line = it.zStop + PASSED
    const way = this.wayStraightOn(it)
    for (let i = this.cars.length - 1; i >= 0; i--) {
      const car = this.cars[i]
      // The nose of a long one would be swung round the corner.
      const lead = car.z + (isLong(car) && !it.noS ? car.len : car.len / 2)
      if (lead > line && !car.rival) this.sendStraightOn(i, it, way)
    }
    for (let i = this.onc.length - 1; i >= 0; i--) {
      const car = this.onc[i]
      const middle = car.z + car.len / 2
      // A junction further on is gone with its road.
      const isGone = car.it ? car.it.zStop > it.zStop : middle > it.zStop + ONCOMING_PASSED && !this.isInLine(car, it)
      if (isGone) this.onc.splice(i, 1)
      if (isGone && !car.it) this.leaveComing(car, it, way)
      else if (!car.it && middle > it.zStop + ONCOMING_PASSED) this.oncToIF(car, it, car.z - it.zStop)
    }
    this.ebTurnedOff(line)
  },

  /** Whether an oncoming car can come to the junction in a straight line, along what is still drawn of its road. */
  isInLine({ z, x }: OncomingCar, it: Intersection): boolean {
    if (z > it.zEnd + DRAWN) return false
    const f = this.world.frame(z, frame)
    const { x: aside, y } = ifLocal(it.IF, f.x + f.rx * x, f.z + f.rz * x)
    return Math.hypot(aside - x, y - z + it.zStop) < BENT
  },

  /** Settles the pickup or the destination on the road that lies there now. */
  afterTurn(it: Intersection): void {
    const { order } = this
    if (order?.stage === 'pickup' && order.z > it.zEnd) {
      order.z = this.fixZ(order.z, it.zStop)
      this.setMarker('pax', order.z, order.pax.col)
    }
    if (order?.stage !== 'trip') return
    if (order.chase?.car && !this.cars.includes(order.chase.car)) this.chaseLost()
    if (order.hw && !order.hw.on) {
      if (it.dir !== 'S') this.hwReplan(order)
      return
    }
    if (order.destZ <= it.zEnd) return
    const { chase, destZ } = order
    if (chase?.state === 'on' || chase?.state === 'waiting' || chase?.car?.stopZ !== undefined) return
    // What the building needs beyond a plain stop belongs to the planned way.
    const plain = this.shift.freight || chase ? null : this.spotZ(destZ, it.zStop)
    order.destZ = this.fixZ(destZ, it.zStop, this.world, true)
    this.setMarker('dest', order.destZ)
    if (it.dir !== 'S') this.openVenueView()
    if (plain !== null && order.destZ > plain) this.destShift(order, order.destZ - plain)
  },
} satisfies TurningRoom
