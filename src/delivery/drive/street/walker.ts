// One person on foot: who he is, and where he is drawn.
import { between, type Random } from '../../../core/random'
import { drawLook, type WalkerLook } from '../../../sim/walkers/look'
import type { Point, Pose } from '../../district/geometry'
import type { RideMap } from '../../district/ground'
import type { Crosswalk, WalkNode } from './walk-graph'

/** m: his radius, and how far he keeps to the right, so that two can pass */
export const BODY = 0.28
const KEEP = 0.35
const SPEED = [1.05, 1.5] as const

export interface Walk {
  from: WalkNode
  to: WalkNode
  /** what is left of it; the last point is `to` */
  path: Point[]
}

/** `x` and `z` are his place on the line that he walks along. */
export interface SidewalkWalker extends Pose, Walk {
  id: number
  look: WalkerLook
  speed: number
  /** where he is drawn and can be hit */
  px: number
  pz: number
  v: number
  /** the phase of his stride, and how wide he swings */
  gait: number
  amp: number
  via: Crosswalk | null
  /** he is on the road; he has crossed it away from a crosswalk */
  crossing: boolean
  across: boolean
  /** while he may still give up a crossing: the kerb he left, and the walk he takes up from there */
  home: (Omit<Walk, 'path'> & { back: Point }) | null
  /** s: walled in on the road, held up on the sidewalk, still to stand after a fright */
  roadWait: number
  stuck: number
  hit: number
  /** about to run across: after `wait` s, facing `face`; `keep` is the walk that he has interrupted */
  dart: { wait: number; face: number; keep: Walk } | null
  /** he has stepped aside by this much, for `t` s more */
  aside: (Point & { t: number }) | null
}

export const headingTo = (from: Point, to: Point): number => Math.atan2(to.x - from.x, to.z - from.z)

export function newWalker(id: number, { x, z }: Point, from: WalkNode, to: WalkNode, random: Random): SidewalkWalker {
  const look = drawLook(random)
  const stride = { speed: between(random, SPEED), gait: random() * 6.28, amp: 0, v: 0 }
  const walk = { from, to, path: [to], via: null, crossing: false, across: false, home: null }
  const troubles = { roadWait: 0, stuck: 0, hit: 0, dart: null, aside: null }
  return { id, look, x, z, px: x, pz: z, yaw: headingTo(from, to), ...stride, ...walk, ...troubles }
}

const spot: Point = { x: 0, z: 0 }

function pushFree(map: RideMap): void {
  for (let pass = 0; pass < 2; pass++) {
    const contact = map.contact(spot.x, spot.z, BODY)
    if (!contact) return
    spot.x += contact.nx * contact.depth
    spot.z += contact.nz * contact.depth
  }
}

/** His drawn place follows smoothly, round trees and cabinets; after an endless `dt` it is there at once. */
export function place(walker: SidewalkWalker, map: RideMap, dt: number): void {
  const { aside, yaw } = walker
  const keep = walker.crossing || walker.dart ? 0 : KEEP
  const away = aside ? Math.min(1, aside.t) : 0
  spot.x = walker.x - Math.cos(yaw) * keep + (aside?.x ?? 0) * away
  spot.z = walker.z + Math.sin(yaw) * keep + (aside?.z ?? 0) * away
  pushFree(map)
  const follow = 1 - Math.exp(-8 * dt)
  spot.x = walker.px + (spot.x - walker.px) * follow
  spot.z = walker.pz + (spot.z - walker.pz) * follow
  pushFree(map)
  walker.px = spot.x
  walker.pz = spot.z
}
