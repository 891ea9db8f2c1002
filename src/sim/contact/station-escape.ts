// Out of a forecourt there is only one way: through a mouth in its kerb, back to the right lane.
import { wrapAngle } from '../../core/math'
import { C } from '../../world/constants'
import type { DriveInStation } from '../../world/stations/station'
import { MARGIN } from '../edges/boundary-slide'
import type { RoadPose } from '../pose'
import { TRIMMED } from '../step'
import { boxOverlap, noWorseOverlap, taxiBox, withRoom } from './boxes'
import { type Landing, passage } from './landing'
import type { ContactRoom } from './state'
import type { CollisionTarget } from './targets'

/** m: a mouth further behind is not used */
const FURTHEST = 60
/** m by which the car first backs off */
const SET_BACK = [0, 3, 6]
const STEP = 0.15

export const stationEscape = {
  /** The station on whose forecourt a car stands; long bodies have no trouble there. */
  forecourtHere(): DriveInStation | null {
    return this.body ? null : this.world.energyCityStationAt(this.p.z, this.p.x)
  },

  stationEscapePose(station: DriveInStation, targets: CollisionTarget[]): Landing | null {
    const { z, x, psi } = this.p
    const { edge } = station.layout
    const bays = station.bays.map(({ zone }) => (zone.u0 + zone.u1) / 2)
    const lanes = [x, ...bays, (bays[0] + bays[1]) / 2, station.bounds.u1 - 1.5]
    for (const { apron, road } of station.entrances.toReversed()) {
      if (road > z || road < z - FURTHEST) continue
      const gate = { z: apron, x: edge, psi: 0 }
      const end = { z: road, x: C.LANE, psi: 0 }
      const pose = this.poseAt(end)
      const room = withRoom(taxiBox(pose), 0.5, 0.3)
      if (targets.some(target => boxOverlap(room, passage(target))) || !this.isDrivable([gate, end], targets)) continue
      const slope = (apron - road) / (edge - C.LANE)
      for (const back of SET_BACK) {
        for (const lane of lanes) {
          const aside = { z: z - back, x: lane, psi: 0 }
          // On the slanted middle of the mouth already, drawn out to this lane.
          const turn = { z: apron + (lane - edge) * slope, x: lane, psi: 0 }
          if (this.isDrivable([{ z, x, psi }, aside, turn, gate], targets)) return { pose, z: road }
        }
      }
    }
    return null
  },

  /** Whether a car gets along a way of straight pieces without leaving the paving more, or touching more, than now. */
  isDrivable(way: RoadPose[], targets: CollisionTarget[]): boolean {
    const { world, p } = this
    const start = this.playerPose()
    const before = taxiBox(start)
    const front = this.frontEdge(start, p.z) + 0.001
    const paved = this.roadOutside(start, p.z, MARGIN) + 1e-6
    const outside = this.collisionPoseOutside(start, p.z) + 1e-6
    const fits = (at: RoadPose) => {
      const pose = this.poseAt(at)
      return (
        at.z >= world.first * C.SEG + TRIMMED &&
        noWorseOverlap(before, taxiBox(pose), targets) &&
        this.frontEdge(pose, at.z) <= front &&
        this.roadOutside(pose, at.z, MARGIN) <= paved &&
        this.collisionPoseOutside(pose, at.z) <= outside
      )
    }
    return way.slice(1).every((to, i) => {
      const from = way[i]
      const turn = wrapAngle(to.psi - from.psi)
      const length = Math.hypot(to.z - from.z, to.x - from.x) + Math.abs(turn) * 3
      const steps = Math.max(1, Math.ceil(length / STEP))
      for (let k = 1; k <= steps; k++) {
        const part = k / steps
        const at = {
          z: from.z + (to.z - from.z) * part,
          x: from.x + (to.x - from.x) * part,
          psi: from.psi + turn * part,
        }
        if (!fits(at)) return false
      }
      return true
    })
  },
} satisfies ContactRoom
