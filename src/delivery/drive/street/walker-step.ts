// One moment of one person's walk.
import { pick, type Random } from '../../../core/random'
import { aheadOf, distance, norm, type Point, rightOf } from '../../district/geometry'
import type { RideMap } from '../../district/ground'
import { approach } from '../frame-time'
import { distanceAt, shareAlong } from '../routes/polyline'
import { axisOf } from './signals'
import type { DeliveryTraffic } from './traffic'
import type { Crosswalk, WalkNode } from './walk-graph'
import { BODY, headingTo, place, type SidewalkWalker } from './walker'

/** m/s on the road, at least */
const HURRY = 1.6
/** s of their phase that must be left for people to start across */
const START = 10
/**
 * Chance that he takes a crosswalk at a corner that offers one; otherwise he goes on along a
 * sidewalk.
 */
const CROSS_SHARE = 0.4
/** s until he gives up: on the road, and on the sidewalk */
const PATIENCE = { road: 1.5, sidewalk: 4 }

export interface Surroundings {
  map: RideMap
  random: Random
  /** the rider, and his parked bike */
  blockers: readonly Point[]
  /**
   * With null, no light or vehicle holds anyone up; only the blockers still do.
   */
  traffic: DeliveryTraffic | null
}

/**
 * `path` ends at `to`. `crossing`, `stuck` and `home` stay as they are, so a caller that needs
 * them reset does it itself.
 */
function walkTo(walker: SidewalkWalker, from: WalkNode, to: WalkNode, path: Point[], via: Crosswalk | null = null) {
  Object.assign(walker, { from, to, path, via, across: false })
}

function chooseAtCorner(walker: SidewalkWalker, random: Random): void {
  // walkGraph gives each corner two sidewalk links and this drops at most one, so the last pick
  // below has something to choose from.
  const onward = walker.to.links.filter(link => link.to !== walker.from)
  const crosswalks = onward.filter(link => link.via)
  const crosses = crosswalks.length > 0 && random() < CROSS_SHARE
  const { to, via } = pick(random, crosses ? crosswalks : onward.filter(link => !link.via))
  // The length of `path` tells how far he is: 3 points before the near kerb, 2 on the road, 1 on
  // the last stretch to the corner.
  walkTo(walker, walker.to, to, via ? [...via.pts, to] : [to], via)
}

/** Back the way he came; but who has just crossed a road stays on this side of it. */
function turnBack(walker: SidewalkWalker): void {
  const { to: corner, x, z } = walker
  let goal = walker.from
  // Here `from` lies across the road, so he takes the neighbouring corner whose line from `corner`
  // passes nearest to him.
  if ((walker.via || walker.across) && walker.path.length === 1) {
    const offLine = (end: Point) => {
      const [a, b] = [
        [corner.x, corner.z],
        [end.x, end.z],
      ] as const
      return distanceAt(a, b, shareAlong(a, b, x, z), x, z)
    }
    goal = corner.neighbours.reduce((best, next) => (offLine(next) < offLine(best) ? next : best))
  }
  walkTo(walker, corner, goal, [goal])
  walker.crossing = false
  walker.stuck = 0
}

/**
 * Asked at the kerb, before he steps off. Once he is on the road, mayGoOnRoad decides instead.
 */
function canCross({ j, road, pts: [a, b] }: Crosswalk, traffic: DeliveryTraffic | null): boolean {
  if (!traffic) return true
  if (j.lights) {
    const { axis, left } = traffic.phase(j)
    // The phase must belong to the other road and last long enough: with 10 s left he stays, with
    // 10.1 s he may go.
    if (axis === axisOf(road) || left <= START) return false
  }
  // Six probes, both ends included: on a crosswalk 10 m long, one every 2 m.
  for (let fifth = 0; fifth <= 5; fifth++) {
    if (traffic.contact(a.x + ((b.x - a.x) * fifth) / 5, a.z + ((b.z - a.z) * fifth) / 5, 0.6)) return false
  }
  const x = (a.x + b.x) / 2
  const z = (a.z + b.z) / 2
  for (const agent of traffic.agents) {
    if (!j.lights && agent.curve?.via === j) return false
    const isNear = norm(agent.x - x, agent.z - z) < (j.lights ? 12 : 22)
    // Measured from the vehicle's centre to the middle of the crosswalk: one that has it more than
    // 2 m behind has passed, and one that hardly moves doesn't count.
    if (isNear && agent.v > 0.5 && aheadOf(agent, x, z) >= -2) return false
  }
  return true
}

function isVehicleComing({ agents }: DeliveryTraffic, x: number, z: number): boolean {
  for (const agent of agents) {
    if (agent.v <= 1) continue
    const ahead = aheadOf(agent, x, z)
    // For a car 4.5 m long this reaches 10.25 m from its centre, which is 8 m from its front.
    const inItsWay = ahead > 0 && ahead < 8 + agent.length / 2
    if (inItsWay && Math.abs(rightOf(agent, x, z)) < agent.width / 2 + 0.6) return true
  }
  return false
}

/**
 * (fx, fz) must have length 1, as the two products are then metres ahead and metres to the side.
 */
function isBlocked({ px, pz }: SidewalkWalker, fx: number, fz: number, blockers: readonly Point[]): boolean {
  for (const { x, z } of blockers) {
    const ahead = (x - px) * fx + (z - pz) * fz
    if (ahead > 0 && ahead < 1.6 && Math.abs((z - pz) * fx - (x - px) * fz) < 0.75) return true
  }
  return false
}

function isCloseToAny({ px, pz }: SidewalkWalker, blockers: readonly Point[]): boolean {
  for (const { x, z } of blockers) if (norm(x - px, z - pz) < 1.1) return true
  return false
}

/** Walled in, he waits, then goes back; walled in again, he squeezes past rather than block the junction. */
function mayGoOnRoad(walker: SidewalkWalker, fx: number, fz: number, around: Surroundings, dt: number): boolean {
  const { blockers, traffic } = around
  const { px, pz, home } = walker
  const isWalled =
    (isBlocked(walker, fx, fz, blockers) && isCloseToAny(walker, blockers)) ||
    traffic?.contact(px + fx * 0.45, pz + fz * 0.45, BODY)
  walker.roadWait = isWalled ? walker.roadWait + dt : 0
  // Waiting for a moving vehicle leaves `roadWait` at 0, so that alone never sends him back.
  if (!isWalled) return !traffic || !isVehicleComing(traffic, px + fx * 1.2, pz + fz * 1.2)
  // `home` serves once: with it gone, the next wait of over 1.5 s returns true and he walks on
  // though still walled in.
  if (home && walker.roadWait > PATIENCE.road) {
    walkTo(walker, home.from, home.to, [home.back, home.to])
    walker.home = null
    walker.roadWait = 0
  }
  return walker.roadWait > PATIENCE.road
}

function stand(walker: SidewalkWalker, dt: number): void {
  walker.v = 0
  // From the full 0.32 of a walk, the swing is gone after 0.16 s.
  walker.amp = Math.max(0, walker.amp - 2 * dt)
}

/** Whether he is still waiting: to run across, or at the kerb of a crosswalk. */
function waits(walker: SidewalkWalker, traffic: DeliveryTraffic | null, dt: number): boolean {
  const { dart, aside, via, path } = walker
  if (dart) {
    if (dart.wait > 0) {
      dart.wait -= dt
      walker.yaw = dart.face
      return true
    }
    walker.dart = null
    walker.crossing = true
  }
  if (aside) {
    aside.t -= dt
    if (aside.t <= 0) walker.aside = null
  }
  // The 0.3 m exceed the 0.05 m at which stride reports a point as reached, so in short steps he
  // is stopped here while the kerb is still `path[0]`.
  if (!via || walker.crossing || path.length < 3 || distance(walker, path[0]) >= 0.3) return false
  if (!canCross(via, traffic)) return true
  walker.crossing = true
  // `from` equals `to`, so when he is back at that corner chooseAtCorner rules out none of its
  // links.
  walker.home = { back: path[0], from: walker.from, to: walker.from }
  walker.roadWait = 0
  return false
}

/** Returns the point that he has come to, if any. */
function stride(walker: SidewalkWalker, around: Surroundings, dt: number): Point | undefined {
  const { crossing } = walker
  const target = walker.path[0]
  const left = distance(walker, target)
  const yaw = left < 1e-6 ? walker.yaw : headingTo(walker, target)
  const fx = Math.sin(yaw)
  const fz = Math.cos(yaw)

  const isHeldUp = !crossing && isBlocked(walker, fx, fz, around.blockers)
  // mayGoOnRoad may replace `path` here, while `target` still holds the old point for the rest of
  // this step.
  const mayGo = (crossing ? mayGoOnRoad(walker, fx, fz, around, dt) : !isHeldUp) && walker.hit <= 0
  walker.hit = Math.max(0, walker.hit - dt)
  walker.stuck = isHeldUp ? walker.stuck + dt : 0
  if (walker.stuck > PATIENCE.sidewalk) {
    turnBack(walker)
    return
  }

  const wanted = !mayGo ? 0 : crossing ? Math.max(HURRY, walker.speed) : walker.speed
  walker.v = approach(walker.v, wanted, (wanted > walker.v ? 2.5 : 4) * dt)
  // Capped at what is left, so he can't overshoot the point and turn round for it.
  const metres = Math.min(left, walker.v * dt)
  walker.x += fx * metres
  walker.z += fz * metres
  walker.yaw = yaw
  walker.gait += metres * 3.4
  walker.amp = walker.v > 0.15 ? 0.32 * Math.min(1, walker.v / 1.2) : Math.max(0, walker.amp - 2 * dt)
  return left - metres < 0.05 ? target : undefined
}

export function stepWalker(walker: SidewalkWalker, around: Surroundings, dt: number): void {
  let reached: Point | undefined
  if (waits(walker, around.traffic, dt)) stand(walker, dt)
  else reached = stride(walker, around, dt)
  place(walker, around.map, dt)

  const { path } = walker
  // He may have given up in this very step, and have another way by now.
  if (reached !== path[0]) return
  path.shift()
  // With only the corner left he is off the road, and the sidewalk's rules for blockers apply
  // again.
  if (path.length === 1) walker.crossing = false
  if (path.length === 0) chooseAtCorner(walker, around.random)
}
