// A move that ended outside the road is pushed back along the shortest way, and the heading stays as the driver wants it:
// the car slides along the kerb, and steering away always frees it. A slide never carries the car further than its move.
import { clamp } from '../../core/math'
import { C } from '../../world/constants'
import { emptyProjection } from '../../world/frames'
import type { Intersection } from '../../world/junction'
import { cornerOut, cornersOf, ifPoint } from '../../world/junction-shape'
import { energyStationAreaNearest } from '../../world/stations/space'
import type { DriveInStation, StationArea } from '../../world/stations/station'
import { boxCorners, distance, type GroundPose, REAR, taxiBox, turned } from '../contact/boxes'
import type { Sim } from '../sim'
import type { WorldPose } from '../state'
import { type Area, type FramePoint, junctionAreas, junctionOutside, junctionSamples } from './junction-area'

/** m forgiven at every kerb */
export const MARGIN = 0.3

/** The shortest push that brings a point inside, to within `before` metres of it; null for one that is inside. */
function pushInside(it: Intersection, areas: Area[], { x, y }: FramePoint, before: number): FramePoint | null {
  let push = { x: 0, y: 0 }
  let best = Number.POSITIVE_INFINITY
  for (const a of areas) {
    const dx = clamp(x, a.x0 - before, a.x1 + before) - x
    const dy = clamp(y, a.y0 - before, a.y1 + before) - y
    if (dx * dx + dy * dy >= best) continue
    best = dx * dx + dy * dy
    push = { x: dx, y: dy }
  }
  for (const c of cornersOf(it)) {
    if (best <= 1e-16) break
    const depth = cornerOut(c, x, y, MARGIN + before)
    if (!(depth * depth < best)) continue
    const away = Math.max(1e-9, Math.hypot(x - c.cx, y - c.cy))
    best = depth * depth
    push = { x: ((x - c.cx) / away) * depth, y: ((y - c.cy) / away) * depth }
  }
  return best > 1e-16 ? push : null
}

/** The pose to which a move inside a junction slides, or null when the kerb stops it. */
export function slideJunctionBoundary(it: Intersection, from: GroundPose, to: WorldPose): WorldPose | null {
  const before = junctionOutside(it, from, MARGIN)
  const areas = junctionAreas(it, MARGIN)
  const limit = distance(from, to) + REAR * turned(from, to) + 1e-6
  const pose = { ...to }
  for (let pass = 0; pass < 16; pass++) {
    // One point at a time: pushing it moves the others.
    let push: FramePoint | null = null
    for (const point of junctionSamples(it, taxiBox(pose))) {
      push = pushInside(it, areas, point, before)
      if (push) break
    }
    if (push) {
      const moved = ifPoint(it.IF, push.x, push.y)
      pose.x += moved.x - it.IF.x
      pose.z += moved.z - it.IF.z
    }
    if (distance(from, pose) > limit) return null
    if (junctionOutside(it, pose, MARGIN) <= before + 1e-8) return pose
    if (!push) return null
  }
  return null
}

const corner = emptyProjection()

export const boundarySlide = {
  /** Slides the car, which has just moved from `previous`, back onto a station's paving; false changes nothing. */
  slideStationBoundary(station: DriveInStation, previous: WorldPose): boolean {
    const { p } = this
    const desired = this.playerPose()
    const before = this.roadOutside(previous, p.z, MARGIN)
    const limit = distance(previous, desired) + 3 * turned(previous, desired) + 0.002
    const endless = Number.POSITIVE_INFINITY
    const road = { z0: -endless, z1: endless, u0: -C.HALF - this.world.owAt(p.z), u1: C.HALF, cuts: [] }
    const areas = [road, ...station.areas]
    const pose = { ...desired }
    for (let pass = 0; pass < 12; pass++) {
      const moved = this.pushOntoPaving(areas, pose, MARGIN + before)
      this.playerPose(pose)
      if (distance(previous, pose) > limit + 1e-6) break
      if (this.roadOutside(pose, p.z, MARGIN) <= before + 1e-6) return true
      if (!moved) break
    }
    this.setPlayerPose(desired, p.z)
    return false
  },

  /** Moves the car by what its first corner outside needs. */
  pushOntoPaving(areas: StationArea[], pose: GroundPose, margin: number): boolean {
    const { p, world } = this
    for (const [x, z] of boxCorners(taxiBox(pose))) {
      world.project(x, z, p.z, corner)
      let push = { z: 0, u: 0 }
      let best = Number.POSITIVE_INFINITY
      for (const area of areas) {
        const to = energyStationAreaNearest(area, corner.z, corner.u, margin)
        const length2 = to.z * to.z + to.u * to.u
        if (length2 >= best) continue
        best = length2
        push = to
      }
      if (best <= 1e-24) continue
      p.x += push.u
      p.z += push.z
      return true
    }
    return false
  },
} satisfies ThisType<Sim>
