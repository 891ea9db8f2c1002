// The vehicles near the camera as people see them: boxes in the world, with the way that they are about to make.

import { emptyFrame } from '../../world/frames'
import type { JunctionFrame } from '../../world/junction'
import { pathAt } from '../../world/junction-path'
import { ifPoint } from '../../world/junction-shape'
import { FRONT, REAR } from '../contact/boxes'
import { CROSS_CAR } from '../contact/targets'
import { emptyPose } from '../pose'
import { KeptList } from '../traffic/kept-list'
import type { WalkerDrive, WalkerView } from './set'
import { BODY, length } from './walker'

export interface VehicleBody {
  /** its centre, and the unit vector of its nose */
  x: number
  z: number
  fx: number
  fz: number
  /** half its length and width */
  hl: number
  hw: number
  v: number
  bike: boolean
}

/** m from the camera; along the road, which may go round a corner, up to the second */
const NEAR = 90
const NEAR_ALONG = 160
/** s of its way that people keep clear */
const AHEAD = 1.3
/** m by which they go round it */
export const BERTH = BODY + 0.35

/** what is read of a vehicle besides its place */
interface Moving {
  len: number
  w: number
  v: number
}

const frame = emptyFrame()
const point = { x: 0, z: 0 }
/** the vehicle that is entered next: its centre and heading in the world, and in the frame of a junction */
const at = emptyPose()
const onPath = { x: 0, y: 0, a: 0, k: 0 }
const player: Moving = { len: 0, w: 0, v: 0 }

export const stands = ({ v }: VehicleBody): boolean => Math.abs(v) < 0.5

/** Half of what it covers along a unit vector of the world. */
export const reach = ({ fx, fz, hl, hw }: VehicleBody, ax: number, az: number): number =>
  Math.abs(fx * ax + fz * az) * hl + Math.abs(fx * az - fz * ax) * hw

export class Vehicles {
  private readonly kept = new KeptList<VehicleBody>(() => ({ ...point, fx: 0, fz: 0, hl: 0, hw: 0, v: 0, bike: false }))
  private view!: WalkerView
  private drive!: WalkerDrive

  gather(G: WalkerDrive, view: WalkerView): void {
    const { world, body, ebike } = G
    this.view = view
    this.drive = G
    this.kept.clear()
    const front = body?.front ?? FRONT
    const rear = body?.rear ?? REAR
    const ahead = (front - rear) / 2
    G.playerPose(at)
    at.x += Math.sin(at.th) * ahead
    at.z -= Math.cos(at.th) * ahead
    player.len = front + rear
    player.w = body?.width ?? 1.8
    player.v = G.p.v
    this.add(player, player)
    const { cars, onc = [], ghosts = [] } = G
    for (let i = 0; i < cars.length; i++) {
      const car = cars[i]
      this.onRoad(car, car.xv ? Math.atan2(car.xv, Math.max(4, car.v)) : 0)
    }
    for (let i = 0; i < onc.length; i++) {
      const car = onc[i]
      if (!car.it || !car.P) this.onRoad(car, Math.PI)
      else {
        pathAt(car.P, car.s - car.len / 2, onPath)
        this.inFrame(car.it.IF, car, car)
      }
    }
    for (const { cross, IF, zStop } of world.inters) {
      for (let i = 0; i < cross.length; i++) {
        const car = cross[i]
        onPath.x = car.u
        onPath.y = car.z - zStop
        onPath.a = (car.dir * Math.PI) / 2
        this.inFrame(IF, CROSS_CAR, car)
      }
    }
    for (const ghost of ghosts) {
      at.x = ghost.x
      at.z = ghost.z
      at.th = ghost.th
      this.add(ghost, ghost)
    }
    if (ebike) this.onRoad(ebike, ebike.yaw, true)
  }

  /** The first vehicle that is at a point of the world, or is about to be. */
  threat(x: number, z: number, noBike = false): VehicleBody | null {
    const { items, count } = this.kept
    for (let i = 0; i < count; i++) {
      const one = items[i]
      const dx = x - one.x
      const dz = z - one.z
      if (Math.abs(dz * one.fx - dx * one.fz) >= one.hw + BODY + 0.3 || (noBike && one.bike)) continue
      const along = dx * one.fx + dz * one.fz
      const end = one.hl + BODY + 0.25
      if (along > -end - AHEAD * Math.max(0, -one.v) && along < end + AHEAD * Math.max(0, one.v)) return one
    }
    return null
  }

  /** The same for a point of a junction's frame. */
  threatIn(IF: JunctionFrame, x: number, y: number): VehicleBody | null {
    ifPoint(IF, x, y, point)
    return this.threat(point.x, point.z)
  }

  private onRoad(car: Moving & { z: number; x: number }, yaw: number, bike = false): void {
    const { world, p } = this.drive
    const middle = car.z + car.len / 2
    // Asking for road that is not there would lay it.
    if (Math.abs(middle - p.z) > NEAR_ALONG || !world.segAt(middle)) return
    const f = world.frame(middle, frame)
    at.x = f.x + f.rx * car.x
    at.z = f.z + f.rz * car.x
    at.th = f.th + yaw
    this.add(car, car, bike)
  }

  /** One that is at `onPath`. */
  private inFrame(IF: JunctionFrame, size: Omit<Moving, 'v'>, speed: Pick<Moving, 'v'>): void {
    ifPoint(IF, onPath.x, onPath.y, at)
    at.th = IF.th + onPath.a
    this.add(size, speed)
  }

  /** Enters one that is at `at`. */
  private add({ len, w }: Omit<Moving, 'v'>, { v }: Pick<Moving, 'v'>, bike = false): void {
    if (length(at.x - this.view.x, at.z - this.view.z) > NEAR) return
    const one = this.kept.add()
    one.x = at.x
    one.z = at.z
    one.fx = Math.sin(at.th)
    one.fz = -Math.cos(at.th)
    one.hl = len / 2
    one.hw = w / 2
    one.v = v
    one.bike = bike
  }
}
