// Guard rails, median barriers and the kerbs of toll plazas keep a vehicle on the highway. Leaning on them straightens the
// car; only driving into one sideways is a scrape.
import { C } from '../../world/constants'
import { emptyProjection } from '../../world/frames'
import { HW } from '../../world/highway/constants'
import { ifLocal } from '../../world/junction-shape'
import type { Segment } from '../../world/segments'
import { type GroundPose, narrowDown, overlapDepth } from '../contact/boxes'
import type { CollisionTarget } from '../contact/targets'
import type { Sim } from '../sim'
import { noseLength } from './drivable'
import { hasCurb, type Span } from './road-edge'

/** m, half the width of a car: its middle stays that far inside */
const HALF_CAR = 0.9
/** m between the open lanes and the wall beside them, and between the right kerb of a ramp and its rail */
const LEFT_WALL = 0.5
const RAMP_RAIL = 1
/** m beyond the lanes: the median barrier, and the rail behind the emergency lane */
const MEDIAN = 0.75
const EMERGENCY_LANE = 3.15
/** m before the barrier between which a car is led into a toll lane, to this much room on either side */
const FUNNEL = { from: 30, to: 14, end: -6.6, room: 0.4, wide: 1.75 }
/** m/s outwards and m/s ahead: more is a scrape */
const SCRAPE = { out: 1.6, v: 8 }

const point = emptyProjection()

/** The toll lane that a car at `x` is nearest to, as far as it is led into it already. */
function funnel(d: number, x: number): Span | null {
  if (d <= FUNNEL.end || d >= FUNNEL.from) return null
  const centres = HW.PLAZA.LANES.map((_, j) => HW.PLAZA.laneX(j, d))
  const lane = centres.reduce((best, centre) => (Math.abs(centre - x) < Math.abs(best - x) ? centre : best))
  const open = Math.max(0, (d - FUNNEL.to) / (FUNNEL.from - FUNNEL.to))
  const room = FUNNEL.room + (FUNNEL.wide - FUNNEL.room) * open
  return { lo: lane - room, hi: lane + room }
}

export const highwayKerbs = {
  /** Between which lateral positions the middle of the vehicle stays at `z`; 1e9 is no limit. */
  curbLimits(s: Segment, z: number, x: number, pose: GroundPose): Span {
    const { world, body } = this
    const limits = { lo: -1e9, hi: 1e9 }
    const wall = world.pLAt(z) - LEFT_WALL + HALF_CAR
    if (s.hw === 'ramp' || s.hw === 'sa') {
      if (s.hw === 'sa' || !this.besideOpenFork(z, pose)) limits.lo = wall
      limits.hi = C.HALF + RAMP_RAIL - HALF_CAR
    } else if (s.hw === 'hw' || s.hw === 'mrg') {
      limits.lo = s.eL === 'med' ? -C.HALF - MEDIAN + HALF_CAR : wall
      if (s.eR === 'hw') limits.hi = C.HALF + EMERGENCY_LANE - HALF_CAR
    }
    if (!s.zb) return limits
    const d = s.zb - (z + 2)
    if (HW.PLAZA.covers(s)) {
      // Behind the barrier all of the vehicle has to fit into the road that goes on.
      const room = d < FUNNEL.end ? (body ? body.width / 2 : HALF_CAR) + HALF_CAR : 1.2
      limits.lo = HW.PLAZA.edgeL(d, s.hw ? world.pLAt(z) : -C.HALF) + room
      limits.hi = HW.PLAZA.edgeR(d) - room
    }
    const lane = funnel(d, x)
    if (!lane) return limits
    return { lo: Math.max(limits.lo, lane.lo), hi: Math.min(limits.hi, lane.hi) }
  },

  /** Whether the other branch of a fork may still be reached on the left. */
  besideOpenFork(z: number, pose: GroundPose): boolean {
    return this.world.gores.some(fork => {
      if (fork.z > z || fork.dir === 'S') return false
      return fork.dir === null || ifLocal(fork.GF, pose.x, pose.z).y < noseLength(fork)
    })
  },

  /** The lateral position nearest to `x` at which a vehicle may be put down. */
  curbFit(z: number, x: number): number {
    const s = this.world.segAt(z)
    if (!s || !hasCurb(s)) return x
    const { lo, hi } = this.curbLimits(s, z, x, this.poseAt({ z, x, psi: 0 }))
    return Math.min(Math.max(x, lo), hi)
  },

  /** m by which a pose lies outside the limits */
  curbOutside(pose: GroundPose, guess: number): number {
    const { z, u } = this.world.project(pose.x, pose.z, guess, point)
    const s = this.world.segAt(z)
    if (!s || !hasCurb(s)) return 0
    const { lo, hi } = this.curbLimits(s, z, u, pose)
    return Math.max(0, lo - u, u - hi)
  },

  /** How deep the player is in the worst of his contacts. */
  contactDepth(targets: CollisionTarget[]): number {
    const box = this.playerBox()
    return targets.reduce((depth, target) => Math.max(depth, overlapDepth(box, target.box)), 0)
  },

  /** After the car has moved: back inside, and the collisions look at the move that remains. */
  holdAtRails(dt: number): void {
    const { p, world } = this
    const { sweep } = this.moveState
    const s = world.segAt(p.z)
    if (this.demo || !s || !hasCurb(s) || (!s.hw && !world.gores.length)) return
    this.hwWall(s, dt)
    if (sweep) this.noteSweep(sweep.from)
  },

  hwWall(s: Segment, dt: number): void {
    const { p } = this
    const { from } = this.moveState
    const { lo, hi } = this.curbLimits(s, p.z, p.x, this.playerPose())
    if (p.x >= lo && p.x <= hi) return
    const side = p.x > hi ? 1 : -1
    const limit = side > 0 ? hi : lo
    const scrape = !s.zb && p.xv * side > SCRAPE.out && Math.abs(p.v) > SCRAPE.v
    const blocked = this.moveAside(this.pulledIn(side, limit, dt))
    // A narrowing plaza is a wall for a car that its neighbour keeps outside.
    if (blocked && s.zb && (p.x - limit) * side > 0.3) {
      Object.assign(p, from)
      p.v = p.xv = 0
      this.noteDistance(0)
      this.notePinned()
      this.shakeAtLeast(0.08)
      return
    }
    if (p.psi * side > 0) p.psi *= 0.3
    this.shakeAtLeast(scrape ? 0.5 : 0.08)
    if (scrape) this.crash(3, '剐蹭')
  },

  /** How far inwards the car gets in this step: what it stood outside before, it comes back slowly. */
  pulledIn(side: 1 | -1, limit: number, dt: number): number {
    const { p, world } = this
    const { from } = this.moveState
    const s = world.segAt(from.z)
    if (!s || !hasCurb(s)) return limit
    const { lo, hi } = this.curbLimits(s, from.z, from.x, this.playerPose())
    const before = side > 0 ? from.x - hi : lo - from.x
    if (before <= 0.15) return limit
    const out = Math.abs(p.x - limit)
    const most = Math.max(0, out - before) + Math.max(1.5, 0.3 * Math.abs(p.v)) * dt
    return p.x - side * Math.min(out, most)
  },

  /** Moves the vehicle across the road, up to 5 cm before somebody who stands there; answers whether somebody does. */
  moveAside(x: number): boolean {
    const { p } = this
    const from = p.x
    const targets = this.collisionTargets(30)
    const isFree = (part: number) => {
      p.x = from + (x - from) * part
      return this.contactDepth(targets) <= allowed
    }
    const allowed = this.contactDepth(targets) + 1e-6
    if (isFree(1)) return false
    const { free } = narrowDown(0, 1, part => !isFree(part), 10)
    p.x = from + (x - from) * Math.max(0, free - 0.05 / Math.abs(x - from))
    return true
  },
} satisfies ThisType<Sim>
