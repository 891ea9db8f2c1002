// Everything around the player that can be hit, as boxes.

import { C } from '../../world/constants'
import { emptyFrame, type RoadFrame } from '../../world/frames'
import type { Intersection } from '../../world/junction'
import { pathAt } from '../../world/junction-path'
import { ifPoint } from '../../world/junction-shape'
import type { BoxObject, RoadsideObject } from '../../world/roadside-objects'
import type { Obstacle } from '../../world/segments'
import { streetGeometry } from '../../world/street/footprint'
import type { World } from '../../world/world'
import { emptyPose } from '../pose'
import type { Ebike } from '../state'
import type { CrossCar, GhostCar, OncomingCar, TrafficCar } from '../traffic/car'
import { type Box, distance } from './boxes'
import type { ContactRoom } from './state'

/** What a collision reads of the thing that was hit, and marks on it. */
export interface Hittable {
  kind?: string
  type?: string
  v?: number
  parked?: boolean
  brake?: boolean
  /** a crash with it is booked: further contact costs nothing */
  crashed?: boolean
  /** s, hazard lights */
  hazardUntil?: number
  playerContactUntil?: number
  unlockUntil?: number
  /** s, when it moved sideways last */
  laneT?: number
  leaveAt?: number
  accidentScene?: boolean
  readonly parkingViolation?: 'lane'
  mapIncident?: string
  /** id of the station that it belongs to */
  energyCity?: string
}

type Flag = 'movable' | 'reverse' | 'cross' | 'bike' | 'ghost'
type Target<Thing, Its extends Flag = never> = { o: Thing; box: Box } & { [flag in Its]: true } & {
  [flag in Exclude<Flag, Its>]?: undefined
}

/** Several targets may belong to one thing: whatever is booked or marked, is so on the thing. */
export type CollisionTarget =
  /** drives the player's way, and may be pushed or held */
  | Target<TrafficCar, 'movable'>
  | Target<OncomingCar, 'reverse'>
  | Target<CrossCar, 'cross'>
  | Target<Ebike, 'bike'>
  | Target<GhostCar, 'ghost'>
  /** stands: parked cars, barriers, walls, station furniture */
  | Target<Hittable>

/** Where something is on the road, from its rear end. */
export interface OnRoad {
  z: number
  x: number
  len: number
  w: number
  v?: number
  xv?: number
  opposite?: boolean
  accidentScene?: boolean
  yaw?: number
}

/** m around the player in which collisions look */
export const NEAR = 90
/** m, every car on a cross street */
export const CROSS_CAR = { len: 4.5, w: 1.8 }
/** m: roadworks longer than the first are hit in pieces of the second, which follow the road */
const LONG_WORKS = 12
const PIECE = 8
/** m */
const POST = 0.42
const PUMP = { len: 1.9, w: 1 }
const SIGN = { len: 0.3, w: 0.3 }

const road = emptyFrame()
const point = { x: 0, z: 0 }
const player = emptyPose()
const onPath = { x: 0, y: 0, a: 0, k: 0 }

const emptyBox = (): Box => ({ x: 0, z: 0, th: 0, len: 0, w: 0 })
/** the box that is looked at: one is made for good only of what counts */
const draft = emptyBox()

function besideRoad(
  { x, z, rx, rz, th }: RoadFrame,
  u: number,
  { len, w }: { len: number; w: number },
  out = emptyBox(),
): Box {
  out.x = x + rx * u
  out.z = z + rz * u
  out.th = th
  out.len = len
  out.w = w
  return out
}

/** What stands never moves: its boxes are made once. */
const standing = new WeakMap<object, Target<Hittable>[]>()

function stand(thing: object, boxes: Box[]): Target<Hittable>[] {
  const targets = boxes.map(box => ({ o: thing as Hittable, box }))
  standing.set(thing, targets)
  return targets
}

export function buildingBox(world: World, building: BoxObject): Box {
  const { x, z, rx, rz, halfX, halfZ } = streetGeometry.box(world, building)
  return { x, z, th: Math.atan2(rz, rx), len: 2 * halfZ, w: 2 * halfX }
}

/** What one can run into at a station with a forecourt; the roof is too high. */
function furniture(world: World, o: RoadsideObject): Box[] {
  const at = (z: number, u: number, size: { len: number; w: number }) => besideRoad(world.frame(z, road), u, size)
  if (o.t === 'pump') return o.energyCity ? [at(o.z, o.u, PUMP)] : []
  if (o.t === 'gsign') return o.station?.layoutVersion === 2 ? [at(o.z, o.u, SIGN)] : []
  if (o.t !== 'box' || !o.energyCity) return []
  const post = { len: POST, w: POST }
  if (o.st !== 'canopy') return [buildingBox(world, o)]
  const posts = o.posts as { z: number; u: number }[] | undefined
  if (posts) return posts.map(({ z, u }) => at(z, u, post))
  const middle = { ...world.frame((o.z0 + o.z1) / 2, road) }
  const half = (o.z1 - o.z0) / 2 - 1.8
  return [o.u0 + 0.45, o.u0 + o.d - 0.45].flatMap(u =>
    [-half, half].map(along => {
      const box = besideRoad(middle, u, post)
      return { ...box, x: box.x + middle.rz * along, z: box.z - middle.rx * along }
    }),
  )
}

/** Whether something that is on the road is within `range` metres of `z`, or long and nearly there. */
function isAlong(thing: OnRoad, z: number, range: number): boolean {
  const away = Math.abs(thing.z - z)
  return away <= range || away <= thing.len + 40
}

const isFar = (box: Box, reach: number): boolean => distance(box, player) > box.len + reach

export const targets = {
  /** The box of something that is given in road coordinates. */
  roadBox(thing: OnRoad, reverse = false, out?: Box): Box {
    const { z, x, len, opposite, accidentScene } = thing
    const box = besideRoad(this.world.frame(z + len / 2, road), x, thing, out)
    if (reverse || opposite) box.th += Math.PI
    if (accidentScene) box.th += thing.yaw ?? 0
    if (!this.body) return box
    // A long body meets cars as they are drawn: turned a little while they change lanes.
    const { v = 0, xv = 0 } = thing
    box.th += Math.atan(xv / Math.max(4, v)) * Math.min(1, v / 3)
    return box
  },

  /**
   * @param range m along the road
   * @param reach m in a straight line from the player to what is no longer than that: for those who ask in every step
   */
  collisionTargets(range = NEAR, reach = Number.POSITIVE_INFINITY): CollisionTarget[] {
    const { cars, onc, ebike } = this
    const { obst } = this.world
    const { z } = this.p
    const found: CollisionTarget[] = []
    this.playerPose(player)
    for (let i = 0; i < cars.length; i++) {
      const car = cars[i]
      if (!isAlong(car, z, range) || isFar(this.roadBox(car, false, draft), reach)) continue
      const box = { ...draft }
      found.push(car.parked ? { o: car, box } : { o: car, box, movable: true })
    }
    for (let i = 0; i < obst.length; i++) {
      const o = obst[i]
      if (!isAlong(o, z, range)) continue
      for (const target of standing.get(o) ?? stand(o, this.obstacleBoxes(o))) {
        if (!isFar(target.box, reach)) found.push(target)
      }
    }
    if (ebike && !ebike.hurt) found.push({ o: ebike, box: this.roadBox(ebike), bike: true })
    for (let i = 0; i < onc.length; i++) {
      const car = onc[i]
      if (!car.it && Math.abs(car.z - z) > range) continue
      if (!isFar(this.oncomingBox(car, draft), reach)) found.push({ o: car, box: { ...draft }, reverse: true })
    }
    for (const it of this.world.inters) {
      if (it.cross.length && Math.abs(it.zStop - z) <= range) this.addCrossCars(found, it)
    }
    if (this.ghosts.length) this.addGhosts(found, range)
    if (this.world.taxiStationLayoutVersion === 2) this.addFurniture(found, range)
    return found
  },

  obstacleBoxes(o: Obstacle): Box[] {
    if (o.kind !== 'work' || o.len <= LONG_WORKS) return [this.roadBox(o)]
    const pieces = Array.from({ length: Math.ceil(o.len / PIECE) }, (_, i) => i * PIECE)
    return pieces.map(at => this.roadBox({ ...o, z: o.z + at, len: Math.min(PIECE, o.len - at) }))
  },

  oncomingBox(car: OncomingCar, out = emptyBox()): Box {
    const { it, P, s, len, w } = car
    if (!it || !P) return this.roadBox(car, true, out)
    const { x, y, a } = pathAt(P, s - len / 2, onPath)
    ifPoint(it.IF, x, y, out)
    out.th = it.IF.th + a
    out.len = len
    out.w = w
    return out
  },

  /** The box that a cross-street car has, or would have at `u`. */
  crossBox(it: Intersection, car: CrossCar, u = car.u): Box {
    const { x, z } = ifPoint(it.IF, u, car.z - it.zStop, point)
    return { x, z, th: it.IF.th + (car.dir * Math.PI) / 2, len: CROSS_CAR.len, w: CROSS_CAR.w }
  },

  addCrossCars(found: CollisionTarget[], it: Intersection): void {
    for (const car of it.cross) {
      // Where another crash has stopped a car, a taxi may pass through it.
      const passable = !this.body && car.dead > 0 && !car.playerCrossContact
      if (!car.gone && !passable) found.push({ o: car, box: this.crossBox(it, car), cross: true })
    }
  },

  addGhosts(found: CollisionTarget[], range: number): void {
    const { x, z } = this.playerPose()
    for (const ghost of this.ghosts) {
      const reach = range + ghost.len
      if (Math.abs(ghost.x - x) > reach || Math.abs(ghost.z - z) > reach) continue
      const { len, w, th } = ghost
      found.push({ o: ghost, box: { x: ghost.x, z: ghost.z, th, len, w }, ghost: true })
    }
  },

  addFurniture(found: CollisionTarget[], range: number): void {
    const { world, p } = this
    const first = found.length
    for (let i = Math.max(0, Math.floor((p.z - range) / C.SEG) - world.first); i < world.segs.length; i++) {
      const s = world.segs[i]
      if (s.z >= p.z + range) return
      if (!s.energyCityStation) continue
      for (const o of s.sp) {
        // What is long stands in the lists of several segments.
        const own = standing.get(o) ?? stand(o, furniture(world, o))
        if (own.length && !found.includes(own[0], first)) for (const target of own) found.push(target)
      }
    }
  },
} satisfies ContactRoom
