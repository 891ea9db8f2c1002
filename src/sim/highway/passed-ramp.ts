// The player passes a ramp straight on, and behind the fork the road is another one. Whoever was on the ramp drives on
// along it, as a ghost, until nobody sees him. Whoever had gone straight on is on the road now, and of its traffic again.
import { C } from '../../world/constants'
import { emptyProjection } from '../../world/frames'
import type { Gore } from '../../world/highway/route'
import { ifLocal } from '../../world/junction-shape'
import type { Sim } from '../sim'
import { hwSplit } from '../traffic/ghosts/step'
import { straightWay } from './fork-ghosts'
import { saEnd } from './route'

/** m behind a fork up to which a service area that was passed by is still drawn, or nearly */
const AREA_DRAWN = 250
/** m of room that a car has when the way through a service area becomes the main line under it */
const ROOM = 5
/** m along the road: where it looks for that, too far from the player for him to notice */
const ASIDE = [0, 10, -10, 20, -20, 35]

const onRoad = emptyProjection()

export const passedRamp = {
  /**
   * Before the road is laid anew: sends the cars on the ramp on their way. They drive further than it is drawn: so far off
   * nobody misses a road under them, but everybody would see them go.
   */
  leaveOnRamp(fork: Gore): void {
    const segs = this.world.segs.slice(fork.i + 1 - this.world.first)
    const stop = fork.kind === 'sa' ? fork.z + AREA_DRAWN : undefined
    for (let i = this.cars.length - 1; i >= 0; i--) {
      const { z, len, x } = this.cars[i]
      // Past a service area the road is the same again.
      if (z + len / 2 <= fork.z || (stop && z + len >= stop)) continue
      this.keepOnWay(this.ghostOf(i, 0), { segs, x, dir: 1, stop })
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
      const hasParted = hwSplit.has(ghost)
      if (ghost.arc || y < 0 || (this.hasOldWay(ghost) && !hasParted)) continue
      const at = hasParted ? ghost.z0 + ghost.d : fork.z + y
      if (next && at > next.z) {
        if (!hasParted && Math.abs(x) > C.HALF) continue
        ghost.dmax = ghost.d + next.z + straightWay(next) - at
        continue
      }
      const { z, u, frame } = this.world.project(ghost.x, ghost.z, at, onRoad)
      if (Math.abs(u) > C.HALF || Math.cos(ghost.th - frame.th) < 0.99) continue
      this.ghosts.splice(i, 1)
      this.joinRoad(ghost, z, u)
    }
    const area = fork.kind === 'sa' && fork.rt.sa
    if (area) this.makeRoomBeside(fork.z + AREA_DRAWN, saEnd(area))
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
} satisfies ThisType<Sim>
