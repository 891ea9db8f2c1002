// The player passes a ramp straight on, and behind the fork the road is another one. Whoever was on the ramp drives on
// along it, as a ghost, until nobody sees him. Whoever had gone straight on is on the road now, and of its traffic again.
import { C } from '../../world/constants'
import { emptyFrame, frameIn } from '../../world/frames'
import { HW } from '../../world/highway/constants'
import type { Gore } from '../../world/highway/route'
import { ifLocal } from '../../world/junction-shape'
import type { Segment } from '../../world/segments'
import type { Sim } from '../sim'
import type { GhostCar } from '../traffic/car'
import { allowSpeed, UNLIMITED } from '../traffic/following'
import { straightWay } from './fork-ghosts'
import { paceOn } from './traffic'

/** A way that the road no longer takes, and where across it a car drives. */
interface Ramp {
  segs: readonly Segment[]
  x: number
  /** m, road position where it leads back to the main line: only the way through a service area does */
  merge: number
}

/** A stored ghost has forgotten its ramp, and drives straight on until nobody sees it. */
const ramps = new WeakMap<GhostCar, Ramp>()

/** m behind a fork up to which a ramp that was passed by is still drawn: to the end of its toll plaza */
const DRAWN = 290
/** m that a car keeps from the edge where the lanes close */
const EDGE = 0.3
/** At the merge: m before it where a car waits for room, from where it looks, and what it needs behind and ahead. */
const MERGE = { line: 42, looks: 100, behind: 150, ahead: 20 }

const frame = emptyFrame()

const segmentAt = ({ segs }: Ramp, z: number): Segment | undefined => segs[Math.floor(z / C.SEG) - segs[0].i]

export const passedRamp = {
  /** Before the road is laid anew: sends the cars on the ramp on their way. */
  leaveOnRamp(fork: Gore): void {
    const segs = this.world.segs.slice(fork.i + 1 - this.world.first)
    const area = fork.kind === 'sa' ? fork.rt.sa : null
    // The way through a service area leads back to the main line: who is there already stays.
    const merge = area ? area.zPlaza1 + HW.SA.BN * C.SEG : UNLIMITED
    const end = area || fork.hub ? UNLIMITED : fork.z + DRAWN
    for (let i = this.cars.length - 1; i >= 0; i--) {
      const { z, len, x } = this.cars[i]
      if (z + len / 2 <= fork.z || z > merge) continue
      if (z < end) ramps.set(this.ghostOf(i, 0), { segs, x, merge })
      else this.dropCar(i)
    }
  },

  /** After it: those who had gone straight on are on the road. Past its next fork they still go another way than it. */
  joinBehind(fork: Gore): void {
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
    let pace = Math.min(this.paceBehindCars(ghost), s ? paceOn(s, front) : UNLIMITED)
    const toLine = ramp.merge - MERGE.line - front
    if (toLine < MERGE.looks && toLine > 0 && !this.hasRoomAtMerge(ramp.merge))
      pace = Math.min(pace, allowSpeed(toLine, 0))
    for (const other of this.ghosts) {
      const ahead = other.z0 + other.d - at
      if (ahead <= 0 || ramps.get(other)?.segs !== ramp.segs) continue
      pace = Math.min(pace, allowSpeed(ahead - (ghost.len + other.len) / 2, other.v))
    }
    return pace
  },

  hasRoomAtMerge(merge: number): boolean {
    return this.hwFree(C.LANE, merge - MERGE.behind, merge + MERGE.ahead)
  },

  /** Whether a ghost has come through a service area, and is on the road again. */
  leavesRamp(ghost: GhostCar): boolean {
    const ramp = ramps.get(ghost)
    if (!ramp || ghost.z0 + ghost.d < ramp.merge) return false
    this.hwRejoin(ghost)
    return true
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
