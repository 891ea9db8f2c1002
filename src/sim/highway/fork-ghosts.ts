// Cars on the branch of a fork that the road does not follow. Past a service area that branch meets the road again, and
// when the player stays on it, it becomes the road: so these ghosts mind the cars on it, and may become cars once more.

import { C } from '../../world/constants'
import { emptyFrame, emptyProjection } from '../../world/frames'
import { HW } from '../../world/highway/constants'
import type { Gore } from '../../world/highway/route'
import { nearestLane } from '../../world/lanes'
import type { Sim } from '../sim'
import { type GhostCar, isAmbulance, newCar } from '../traffic/car'
import { allowSpeed, UNLIMITED } from '../traffic/following'
import { GHOST_WAY } from '../traffic/ghosts/leaving'
import { hwSplit } from '../traffic/ghosts/step'

/** m ahead within which a car is followed, and of air beside it */
const FOLLOWS = 90
const AIR = 0.6
/**
 * m of the straight branch that are drawn while the road follows the ramp, but for the last: there a ghost vanishes. So far
 * behind an exit the main line may cross a street of the town.
 */
const STUB_WAY = { on: HW.CITY_STUB * C.SEG - 40, sa: HW.SA_STUB * C.SEG - 40, off: HW.MAIN_STUB * C.SEG - 160 }

export const straightWay = ({ kind, ghostMax }: Gore): number => ghostMax ?? STUB_WAY[kind]

const frame = emptyFrame()
const onRoad = emptyProjection()

export const forkGhosts = {
  /**
   * Car `j` takes the branch of a fork that the road doesn't follow. When its way is over it goes even in view: it would
   * cut across a bending highway.
   */
  hwGhost(j: number, fork: Gore): void {
    const { x } = this.cars[j]
    const isOpen = fork.dir !== 'S'
    const ghost = this.ghostOf(j, isOpen ? straightWay(fork) : GHOST_WAY.fork)
    if (isOpen && fork.kind === 'on') ghost.unseen = true
    hwSplit.add(ghost)
    const segs = isOpen && this.world.courseBehind(fork)
    if (segs) this.keepOnWay(ghost, { segs, x, dir: 1 })
  },

  /** m/s that the cars of the road allow such a ghost */
  paceBehindCars({ x, z, th, len, w, z0, d }: GhostCar): number {
    const [sin, cos] = [Math.sin(th), Math.cos(th)]
    let pace = UNLIMITED
    for (const car of this.cars) {
      if (Math.abs(car.z - z0 - d) > FOLLOWS) continue
      const f = this.world.frame(car.z + car.len / 2, frame)
      const dx = f.x + f.rx * car.x - x
      const dz = f.z + f.rz * car.x - z
      const ahead = dx * sin - dz * cos
      const isInWay = ahead > 0 && Math.abs(dx * cos + dz * sin) < (w + car.w) / 2 + AIR
      if (isInWay) pace = Math.min(pace, allowSpeed(ahead - (len + car.len) / 2, car.v))
    }
    return pace
  },

  /** Its way is over: where that is on the main line, a car of the traffic takes its place. */
  hwRejoin(ghost: GhostCar): void {
    const { x, z, th, z0, d } = ghost
    const { world } = this
    if (world.segAt(z0 + d)?.hw !== 'hw') return
    const { z: middle, u, frame: f } = world.project(x, z, z0 + d, onRoad)
    if (Math.abs(u) <= C.LANE + 1 && Math.cos(th - f.th) >= 0.99) this.joinRoad(ghost, middle, u)
  },

  /** A car of the traffic takes the place of a ghost whose middle is at `z`, `u`. */
  joinRoad(ghost: GhostCar, z: number, u: number): void {
    const { v, vd, len, w, col, type, crashed } = ghost
    const rear = z - len / 2
    const hz = this.world.segAt(z + len / 2)?.hw
    const own = hz ? { hz } : { v6: vd / this.limK(z + len / 2 + 25, rear) }
    const car = newCar({ z: rear, x: u, v, vd, len, w, col, type, ...own })
    if (crashed) car.crashed = true
    car.tx = nearestLane(u)
    this.cars.push(car)
    if (isAmbulance(ghost) && !this.amb) this.ambReturns(car)
  },
} satisfies ThisType<Sim>
