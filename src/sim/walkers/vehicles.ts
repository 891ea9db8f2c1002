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

const frame = emptyFrame()
const pose = emptyPose()
const point = { x: 0, z: 0 }
const onPath = { x: 0, y: 0, a: 0, k: 0 }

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
    const { x, z, th } = G.playerPose(pose)
    const [front, rear] = [body?.front ?? FRONT, body?.rear ?? REAR]
    const ahead = (front - rear) / 2
    this.add(x + Math.sin(th) * ahead, z - Math.cos(th) * ahead, th, front + rear, body?.width ?? 1.8, G.p.v)
    for (const car of G.cars) this.onRoad(car, car.xv ? Math.atan2(car.xv, Math.max(4, car.v)) : 0)
    for (const car of G.onc ?? []) {
      if (!car.it || !car.P) this.onRoad(car, Math.PI)
      else {
        pathAt(car.P, car.s - car.len / 2, onPath)
        this.inFrame(car.it.IF, onPath.x, onPath.y, onPath.a, car, car.v)
      }
    }
    for (const { cross, IF, zStop } of world.inters) {
      for (const car of cross) this.inFrame(IF, car.u, car.z - zStop, (car.dir * Math.PI) / 2, CROSS_CAR, car.v)
    }
    for (const ghost of G.ghosts ?? []) this.add(ghost.x, ghost.z, ghost.th, ghost.len, ghost.w, ghost.v)
    if (ebike) this.onRoad(ebike, ebike.yaw, true)
  }

  /** The first vehicle that is at a point of the world, or is about to be. */
  threat(x: number, z: number, noBike = false): VehicleBody | null {
    for (const one of this.kept.items) {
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

  private onRoad(car: { z: number; x: number; len: number; w: number; v: number }, yaw: number, bike = false): void {
    const { world, p } = this.drive
    const middle = car.z + car.len / 2
    // Asking for road that is not there would lay it.
    if (Math.abs(middle - p.z) > NEAR_ALONG || !world.segAt(middle)) return
    const f = world.frame(middle, frame)
    this.add(f.x + f.rx * car.x, f.z + f.rz * car.x, f.th + yaw, car.len, car.w, car.v, bike)
  }

  private inFrame(IF: JunctionFrame, x: number, y: number, a: number, size: { len: number; w: number }, v: number) {
    ifPoint(IF, x, y, point)
    this.add(point.x, point.z, IF.th + a, size.len, size.w, v)
  }

  private add(x: number, z: number, th: number, len: number, w: number, v: number, bike = false): void {
    if (length(x - this.view.x, z - this.view.z) > NEAR) return
    const one = this.kept.add()
    one.x = x
    one.z = z
    one.fx = Math.sin(th)
    one.fz = -Math.cos(th)
    one.hl = len / 2
    one.hw = w / 2
    one.v = v
    one.bike = bike
  }
}
