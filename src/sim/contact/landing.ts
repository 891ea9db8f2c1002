// Where a stuck vehicle can be put down: always behind its front, never back across anything that counts, and free.
import { clamp, wrapAngle } from '../../core/math'
import { C } from '../../world/constants'
import { emptyFrame, emptyProjection } from '../../world/frames'
import { HW } from '../../world/highway/constants'
import type { Segment } from '../../world/segments'
import { noseLength } from '../edges/drivable'
import type { RoadPose } from '../pose'
import {
  type Box,
  boxCorners,
  boxOverlap,
  distance,
  type GroundPose,
  overlapDepth,
  poseBetween,
  REAR,
  vehicleBox,
  withRoom,
} from './boxes'
import type { ContactRoom } from './state'
import type { CollisionTarget, Hittable } from './targets'

export interface Landing {
  pose: GroundPose
  /** its road position */
  z: number
  /** lifted there: nothing was on the way */
  far?: boolean
}

/** m back that are tried, and in tunnels some more: there is no way out to the side */
const BACK = [0, 1.5, 3, 5, 8, 12, 18, 24, 32]
const BACK_IN_TUNNEL = [...BACK, 40, 48, 64, 80, 96, 120]
/** m: further back the way follows the road */
const STRAIGHT = 32
/** m: outside a toll plaza nobody is put down further out */
const OUTERMOST = 3.6
/** s for which moving cars keep their way free */
const PASSAGE = 0.75

const road = emptyFrame()
const corner = emptyProjection()

/** Highway or street: nobody is moved from one to the other. */
export const sameKind = (a: Segment, b: Segment): boolean => (a.hw ?? '') === (b.hw ?? '')

/** The box that something takes in the next moment: a fast car crosses a gap between two free ends. */
export function passage({ o, box }: CollisionTarget): Box {
  const way = ((o as Hittable).v ?? 0) * PASSAGE
  return {
    ...box,
    x: box.x + (Math.sin(box.th) * way) / 2,
    z: box.z - (Math.cos(box.th) * way) / 2,
    len: box.len + Math.abs(way),
  }
}

export const landing = {
  /** The nearest free place behind the vehicle; a tow prefers lane centres. */
  nearbyLanding(targets: CollisionTarget[], tow: boolean): Landing | null {
    const { p, body } = this
    const start = this.playerPose()
    const front = this.frontEdge(start, p.z)
    const distances = this.world.tunnelSectionAt(p.z) ? BACK_IN_TUNNEL : BACK
    const floor = this.landingFloor(distances.at(-1)!, false)
    const lanes = this.landingLanes(front, tow)
    for (const back of distances) {
      if (p.z - back < floor) break
      for (const lane of lanes) {
        const to = this.landingPlace(p.z - back, lane, start, tow)
        if (!to) continue
        const pose = this.poseAt(to)
        // Nobody lands ahead of where he stood.
        if (this.frontEdge(pose, to.z) > front + 0.001) continue
        const room = withRoom(vehicleBox(pose, body), 0.5, 0.3)
        if (targets.some(target => boxOverlap(room, passage(target)))) continue
        if (this.isWayClear(start, to, pose, targets)) return { pose, z: to.z }
      }
    }
    return null
  },

  /** The road position behind which the vehicle never gets again. */
  landingFloor(reach: number, lifted: boolean): number {
    const { world, body, p } = this
    const first = world.first * C.SEG + (body?.rear ?? REAR) + 1
    const cuts: number[] = []
    for (let z = Math.max(first, p.z - reach); z < p.z + C.SEG; z += C.SEG) cuts.push(world.segAt(z)?.zb ?? first)
    if (!lifted) {
      for (const it of world.inters) cuts.push(it.zStop, it.zEnd)
      for (const fork of world.gores) cuts.push(fork.z, fork.z + noseLength(fork))
    }
    const passed = cuts.filter(cut => cut > first && cut <= p.z)
    return Math.max(first, ...passed.map(cut => Math.min(cut + 0.1, p.z)), this.servedRoad())
  },

  /** Where the work that is done ends: a bus never returns before a stop that it has served. */
  servedRoad(): number {
    return Number.NEGATIVE_INFINITY
  },

  landingLanes(front: number, tow: boolean): number[] {
    const { p, world } = this
    const barrier = world.segAt(p.z)?.zb
    // In a toll lane there is only the way straight back.
    if (barrier && barrier > front - 7 && barrier < front + 30) return [p.x]
    const nearest = Math.round(p.x / C.LANE) * C.LANE
    const lanes = tow ? [clamp(nearest, -C.LANE, C.LANE), 0, C.LANE, -C.LANE, p.x] : [p.x, nearest, 0, C.LANE, -C.LANE]
    return [...new Set(lanes)]
  },

  /** A place on an open lane, fully on the road. Who faced backwards still does, but after a tow. */
  landingPlace(z: number, lane: number, start: GroundPose, tow: boolean): RoadPose | null {
    const { world, p } = this
    const s = world.segAt(z)
    const here = world.segAt(p.z)
    if (!s || !here) return null
    const plaza = HW.PLAZA.covers(s)
    const samePlaza = plaza && HW.PLAZA.covers(here) && s.zb === here.zb
    if (!sameKind(s, here) && !samePlaza) return null
    const x = this.curbFit(z, lane)
    if (!plaza && (Math.abs(x) > OUTERMOST || !world.laneOk(x, z))) return null
    const turned = wrapAngle(start.th - world.frame(z, road).th)
    const to = { z, x, psi: tow || Math.cos(turned) > 0.5 ? 0 : turned }
    const pose = this.poseAt(to)
    const isOut = this.collisionPoseOutside(pose, z) > 1e-6 || this.missingLegDepth(pose) > this.missingLegDepth(start)
    return isOut ? null : to
  },

  /** Road position of the foremost corner. */
  frontEdge(pose: GroundPose, guess: number): number {
    const corners = boxCorners(vehicleBox(pose, this.body))
    return Math.max(...corners.map(([x, z]) => this.world.project(x, z, guess, corner).z))
  },

  /** The way may lead past cars, but through no fence and over no kerb. */
  isWayClear(start: GroundPose, to: RoadPose, pose: GroundPose, targets: CollisionTarget[]): boolean {
    const { p, body } = this
    const back = p.z - to.z
    const steps = Math.max(1, Math.ceil(Math.max(distance(start, pose), back) / 0.5))
    const outside = this.collisionPoseOutside(start, p.z) + 1e-6
    const before = vehicleBox(start, body)
    const fences = targets.filter(({ o }) => (o as Hittable).parked && (o as Hittable).kind !== 'car')
    for (let i = 1; i <= steps; i++) {
      const part = i / steps
      const at = {
        z: p.z - back * part,
        x: p.x + (to.x - p.x) * part,
        psi: p.psi + wrapAngle(to.psi - p.psi) * part,
      }
      const between = back > STRAIGHT ? this.poseAt(at) : poseBetween(start, pose, part)
      if (this.collisionPoseOutside(between, at.z) > outside) return false
      const box = vehicleBox(between, body)
      if (fences.some(fence => overlapDepth(box, fence.box) > overlapDepth(before, fence.box) + 1e-6)) return false
    }
    return true
  },
} satisfies ContactRoom
