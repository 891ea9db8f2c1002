// The player has turned off, or has passed a ramp by, and the road is another one. Whoever drove on the way that it no
// longer takes drives on along it, as a ghost, until nobody sees him.
import { wrapAngle } from '../../../core/math'
import { C } from '../../../world/constants'
import { emptyFrame, frameIn } from '../../../world/frames'
import type { Intersection } from '../../../world/junction'
import type { Segment } from '../../../world/segments'
import { light } from '../../../world/signals'
import { paceOn } from '../../highway/traffic'
import type { GhostCar, OncomingCar } from '../car'
import { allowSpeed, UNLIMITED } from '../following'
import { ONC_STOP } from '../oncoming/lanes'
import type { TrafficRoom } from '../state'
import { GHOST_WAY } from './leaving'

export interface OldWay {
  segs: readonly Segment[]
  /** m to the right of its middle */
  x: number
  /** -1 comes towards where the road has left it */
  dir: 1 | -1
  /** m, road position where its front has to stop */
  stop?: number
}

/** A stored ghost has forgotten its way, and drives straight on until nobody sees it. */
const ways = new WeakMap<GhostCar, OldWay>()

/** segments of a junction */
const INSIDE = 5
/** rad by which a street may bend: further round, what was laid for it would lead back across the player's new road */
const BENDS = 1
/** m behind a junction within which a car is near enough to matter to the player when he looks away */
const NEAR = 60
/** m that a car keeps from the edge where the lanes close */
const EDGE = 0.3

const frame = emptyFrame()

const segmentAt = ({ segs }: OldWay, z: number): Segment | undefined => segs[Math.floor(z / C.SEG) - segs[0].i]

/** Who is past the end of a way never comes to it. */
function setOff(ghost: GhostCar, way: OldWay): void {
  if (segmentAt(way, ghost.z0)) ways.set(ghost, way)
}

export const oldWays = {
  /** Before the road turns at a junction: its way straight on, as it is now. The turn bends the pieces inside. */
  wayStraightOn({ i0, IF }: Intersection): Segment[] {
    const { segs, first } = this.world
    const start = Math.max(0, i0 - first)
    const end = segs.findIndex((s, k) => k > start && Math.abs(wrapAngle(s.th - IF.th)) > BENDS)
    return segs.slice(start, end < 0 ? undefined : end).map(s => (s.i <= i0 + INSIDE ? { ...s } : s))
  },

  /** Car `i` is past the junction `it` at which the road turns. It still stops at the next light. */
  sendStraightOn(i: number, it: Intersection, segs: readonly Segment[]): void {
    const { x, z, len } = this.cars[i]
    const next = this.world.nextInter(z + len)
    const isHeld = next && next !== it && light(next, this.t) !== 'g' && next.zStop > z + len
    const ghost = this.ghostOf(i, z < it.zEnd + NEAR ? GHOST_WAY.straight : 0)
    if (z < it.zEnd) ghost.yieldBoxes = true
    setOff(ghost, { segs, x, dir: 1, stop: isHeld ? next.zStop - 1 : undefined })
  },

  /** The same for an oncoming car, which gets no further than to that junction. */
  leaveComing(car: OncomingCar, it: Intersection, segs: readonly Segment[]): void {
    const next = this.oncNext(car.z)
    const line = next && light(next, this.t) !== 'g' ? next : it
    const ghost = this.addGhost(car, 0)
    ghost.th += Math.PI
    ghost.yieldBoxes = true
    setOff(ghost, { segs, x: car.x, dir: -1, stop: line.zEnd + ONC_STOP })
  },

  keepOnWay(ghost: GhostCar, way: OldWay): void {
    ways.set(ghost, way)
  },

  hasOldWay(ghost: GhostCar): boolean {
    return ways.has(ghost)
  },

  /** m/s that the way allows, and on a ramp the next one ahead: there one goes behind the other, also where there are
   * several lanes. */
  paceOnWay(ghost: GhostCar): number {
    const way = ways.get(ghost)
    if (!way) return UNLIMITED
    const { dir, segs, stop } = way
    const at = ghost.z0 + dir * ghost.d
    const front = at + (dir * ghost.len) / 2
    const toStop = stop === undefined ? UNLIMITED : allowSpeed((stop - front) * dir, 0)
    const s = segmentAt(way, front)
    if (!s?.hw || s.hw === 'hw') return toStop
    let pace = Math.min(this.paceBehindCars(ghost), paceOn(s, front), toStop)
    for (const other of this.ghosts) {
      const ahead = other.z0 + other.d - at
      if (ahead <= 0 || ways.get(other)?.segs !== segs) continue
      pace = Math.min(pace, allowSpeed(ahead - (ghost.len + other.len) / 2, other.v))
    }
    return pace
  },

  /** Puts a ghost that has moved back onto its way. Behind the end of that it goes straight on. */
  followWay(ghost: GhostCar): void {
    const way = ways.get(ghost)
    if (!way) return
    const z = ghost.z0 + way.dir * ghost.d
    const s = segmentAt(way, z)
    if (!s) return
    if (s.hw) {
      const left = s.pL! + ((s.pL2! - s.pL!) * (z - s.z)) / C.SEG
      way.x = Math.max(way.x, left + ghost.w / 2 + EDGE)
    }
    const f = frameIn(s, z, frame)
    ghost.x = f.x + f.rx * way.x
    ghost.y = f.y
    ghost.z = f.z + f.rz * way.x
    ghost.th = way.dir > 0 ? f.th : f.th + Math.PI
  },
} satisfies TrafficRoom
