// The player passes a ramp straight on, and behind the fork the road is another one. Whoever was on the ramp drives on
// along it, as a ghost, until nobody sees him. Whoever had gone straight on is on the road now, and of its traffic again.
import { C } from '../../world/constants'
import { emptyFrame, frameIn } from '../../world/frames'
import type { Gore } from '../../world/highway/route'
import { ifLocal } from '../../world/junction-shape'
import type { Segment } from '../../world/segments'
import type { Sim } from '../sim'
import type { GhostCar } from '../traffic/car'
import { allowSpeed, UNLIMITED } from '../traffic/following'
import { straightWay } from './fork-ghosts'
import { saEnd } from './route'
import { paceOn } from './traffic'

/** A way that the road no longer takes, and where across it a car drives. */
interface Ramp {
  segs: readonly Segment[]
  x: number
  /** m, road position before which cars stop: they stay in a service area */
  stop: number
}

/** A stored ghost has forgotten its ramp, and drives straight on until nobody sees it. */
const ramps = new WeakMap<GhostCar, Ramp>()

/** m behind a fork up to which a ramp that was passed by is still drawn: to the end of a toll plaza, or not quite of a
 * service area's */
const DRAWN = { toll: 290, area: 250 }
/** m that a car keeps from the edge where the lanes close */
const EDGE = 0.3
/** m of room that a car has when the way through a service area becomes the main line under it */
const ROOM = 5
/** m along the road: where it looks for that, too far from the player for him to notice */
const ASIDE = [0, 10, -10, 20, -20, 35]

const frame = emptyFrame()

const segmentAt = ({ segs }: Ramp, z: number): Segment | undefined => segs[Math.floor(z / C.SEG) - segs[0].i]

export const passedRamp = {
  /** Before the road is laid anew: sends the cars on the ramp on their way. What lies further on goes with its cars. */
  leaveOnRamp(fork: Gore): void {
    const segs = this.world.segs.slice(fork.i + 1 - this.world.first)
    const isArea = fork.kind === 'sa'
    const end = fork.hub ? UNLIMITED : fork.z + (isArea ? DRAWN.area : DRAWN.toll)
    for (let i = this.cars.length - 1; i >= 0; i--) {
      const { z, len, x } = this.cars[i]
      if (z + len / 2 <= fork.z) continue
      if (z + len < end) ramps.set(this.ghostOf(i, 0), { segs, x, stop: isArea ? end : UNLIMITED })
      // Past a service area the road is the same again.
      else if (!isArea) this.dropCar(i)
    }
  },

  /** After it: those who had gone straight on are on the road. Past its next fork they still go another way than it. */
  joinBehind(fork: Gore): void {
    // Behind an interchange the next fork may be near, and is not laid yet.
    if (fork.hub) this.world.ensure(Math.floor((fork.z + straightWay(fork)) / C.SEG))
    const next = this.world.gores.find(({ dir, z }) => !dir && z > fork.z)
    for (let i = this.ghosts.length - 1; i >= 0; i--) {
      const ghost = this.ghosts[i]
      const { x, y } = ifLocal(fork.GF, ghost.x, ghost.z)
      const isAlong = !ghost.arc && Math.cos(ghost.th - fork.GF.th) > 0.99 && !this.isOnRamp(ghost)
      if (!isAlong || y < 0 || Math.abs(x) > C.HALF) continue
      if (next && fork.z + y > next.z) ghost.dmax = ghost.d + next.z + straightWay(next) - fork.z - y
      else {
        this.ghosts.splice(i, 1)
        this.joinRoad(ghost, fork.z + y, x)
      }
    }
    const area = fork.kind === 'sa' && fork.rt.sa
    if (area) this.makeRoomBeside(fork.z + DRAWN.area, saEnd(area))
  },

  /** Who has come out of a service area may be where somebody drives who went past it: he goes a little on or back. */
  makeRoomBeside(from: number, to: number): void {
    for (let i = this.cars.length - 1; i >= 0; i--) {
      const car = this.cars[i]
      const { x, z, len } = car
      if (car.saFlow === undefined || z + len < from || z > to) continue
      const way = ASIDE.find(d => this.clearAt(x, z + d - ROOM, z + d + len + ROOM, car))
      if (way === undefined) this.dropCar(i)
      else car.z += way
    }
  },

  isOnRamp(ghost: GhostCar): boolean {
    return ramps.has(ghost)
  },

  /** m/s that the way and the next one ahead allow there: one goes behind the other, also where there are several lanes. */
  paceOnRamp(ghost: GhostCar): number {
    const ramp = ramps.get(ghost)
    if (!ramp) return UNLIMITED
    const at = ghost.z0 + ghost.d
    const front = at + ghost.len / 2
    const s = segmentAt(ramp, front)
    let pace = Math.min(this.paceBehindCars(ghost), s ? paceOn(s, front) : UNLIMITED, allowSpeed(ramp.stop - front, 0))
    for (const other of this.ghosts) {
      const ahead = other.z0 + other.d - at
      if (ahead <= 0 || ramps.get(other)?.segs !== ramp.segs) continue
      pace = Math.min(pace, allowSpeed(ahead - (ghost.len + other.len) / 2, other.v))
    }
    return pace
  },

  /** Puts a ghost that has moved back onto its ramp. Behind the end of that it goes straight on. */
  keepToRamp(ghost: GhostCar): void {
    const ramp = ramps.get(ghost)
    const z = ghost.z0 + ghost.d
    const s = ramp && segmentAt(ramp, z)
    if (!s) return
    const left = s.hw ? s.pL! + ((s.pL2! - s.pL!) * (z - s.z)) / C.SEG : -C.HALF
    ramp.x = Math.max(ramp.x, left + ghost.w / 2 + EDGE)
    const f = frameIn(s, z, frame)
    ghost.x = f.x + f.rx * ramp.x
    ghost.y = f.y
    ghost.z = f.z + f.rz * ramp.x
    ghost.th = f.th
  },
} satisfies ThisType<Sim>
