// The drive drops cars that the mirrors still show. Their pictures drive on at their last speed until they are out of
// sight: they meet nobody, and never come near the player again.
import { distance } from '../../sim/contact/boxes'
import { emptyPose } from '../../sim/pose'
import { EBIKE_GONE } from '../../sim/road-events/ebike'
import type { Ebike, WorldPose } from '../../sim/state'
import type { CrossCar, OncomingCar, TrafficCar } from '../../sim/traffic/car'
import { X_OUT } from '../../sim/traffic/cross-street/lanes'
import { exitSide, ONC_BEHIND } from '../../sim/traffic/oncoming/lanes'
import { C } from '../../world/constants'
import { emptyFrame } from '../../world/frames'
import type { Direction, Intersection } from '../../world/junction'
import { type JunctionPath, path, pathAt } from '../../world/junction-path'
import { ifPoint } from '../../world/junction-shape'
import type { Segment } from '../../world/segments'
import type { World } from '../../world/world'
import type { SceneObject } from '../scene-object'
import { SIGHT } from '../streaming/visibility'

type Vehicle = TrafficCar | OncomingCar | CrossCar

/** A vehicle that was seen in the last picture. */
interface Sighting {
  /** 1 drives the player's way, -1 towards him; a cross-street car has its junction */
  dir: 1 | -1
  it: Intersection | null
  picture: number
  /** m, where it was on the road, on its path or on the cross street; and when */
  at: number
  t: number
  segment: Segment | null
}

interface Leaving<Car> {
  car: Car
  /** m of its middle at time `t`, s */
  from: number
  t: number
}

export interface RoadDeparture<Car = TrafficCar | OncomingCar> extends Leaving<Car> {
  dir: 1 | -1
  /** m, its rear end now */
  z: number
  /** m/s */
  v: number
  len: number
  /** the side of the player that it is on, and the road under it */
  side: number
  segment: Segment | null
}

export interface JunctionDeparture extends Leaving<OncomingCar | CrossCar> {
  it: Intersection
  /** the way that the road took there when it left */
  taken: Direction | null
  P: JunctionPath
  /** where it is now, in the junction's frame */
  place: { x: number; y: number; a: number; k: number }
}

/** One that has left the street for the motorway: the other direction's road lies beside the driven one there. */
export interface CarriagewayDeparture extends Leaving<TrafficCar | OncomingCar> {
  road: World
  /** m to the right of its middle */
  u: number
  /** m/s */
  v: number
  /** where it is now, in the world */
  place: WorldPose
}

const MOST = 128
/** m behind the player at which one that comes up is gone: a few points in the mirror */
const COMES_UP = 90
/** s in which the player has turned away from the street that he leaves */
const TURNS = 6
/** m ahead up to which somebody may leave the street in sight */
const AHEAD = 500
const point = { x: 0, z: 0 }
const frame = emptyFrame()
const pose = emptyPose()

const isCrossing = (car: Vehicle): car is CrossCar => car.kind === 'xcar'
const isOnPath = (car: Vehicle): car is OncomingCar & { it: Intersection; P: JunctionPath } =>
  'P' in car && car.P !== null
/** m, the middle of a vehicle along its own kind of way */
const middleOf = (car: Vehicle): number =>
  isCrossing(car) ? car.u * car.dir : isOnPath(car) ? car.s - car.len / 2 : car.z + car.len / 2

const isUsable = (s: Segment | null, dir: number): boolean => !!s && (dir > 0 || s.ow > 0 || !!s.inter?.owIn)

function keepIf<T>(list: T[], stays: (item: T) => boolean): void {
  let n = 0
  for (const item of list) if (stays(item)) list[n++] = item
  list.length = n
}

export class Departures {
  readonly onRoad: RoadDeparture[] = []
  readonly atJunctions: JunctionDeparture[] = []
  readonly besideRoad: CarriagewayDeparture[] = []
  /** the delivery rider who was dropped before he was back at the kerb */
  bike: RoadDeparture<Ebike> | null = null
  /** the one on the street that the player has just turned off, and where */
  bikeLeft: { car: Ebike; z: number; segment: Segment; t: number } | null = null
  private lastBike: Ebike | null = null
  private bikeSegment: Segment | null = null
  private readonly seen = new Map<Vehicle, Sighting>()
  private picture = 0
  /** of the last picture */
  private last: Partial<Pick<SceneObject, 'world' | 'cars' | 'onc' | 't'>> & { drive?: SceneObject } = {}

  /**
   * Once for each picture.
   * @param road what the renderer knows of the road
   * @param sinceStep s since the last step of the drive; those on the road are moved on by whoever draws them
   */
  update(G: SceneObject, road: World, sinceStep = 0): void {
    const { world, cars, onc = [], t, p } = G
    this.forgetOtherDrives(G)
    this.picture++
    for (let i = 0; i < onc.length; i++) {
      const car = onc[i]
      if (car.it || (car.z - p.z > -SIGHT.roadRear && car.z - p.z < AHEAD)) this.see(car, -1, null, road, t)
    }
    for (let i = 0; i < cars.length; i++) {
      const car = cars[i]
      if (Math.abs(car.z - p.z) < SIGHT.roadRear) this.see(car, 1, null, road, t)
    }
    for (const it of world.inters) {
      for (let i = 0; i < it.cross.length; i++) this.see(it.cross[i], it.cross[i].dir, it, road, t)
    }
    this.seen.forEach(this.miss, this)
    G.playerPose(pose)
    this.followBike(G, road)
    keepIf(this.onRoad, one => followRoad(one, G, road))
    keepIf(this.atJunctions, one => followPath(one, t + sinceStep, road))
    keepIf(this.besideRoad, one => followCarriageway(one, t + sinceStep))
  }

  /** The vehicle whose middle was at road position `z` when it was seen last. */
  seenAt(z: number): object | undefined {
    for (const car of this.seen.keys()) if (car.z + ('len' in car ? car.len / 2 : 0) === z) return car
    return undefined
  }

  /** Most are still there: so this is handed each one, where a loop would make a pair of them. */
  private miss(sighting: Sighting, car: Vehicle): void {
    if (sighting.picture === this.picture) return
    this.seen.delete(car)
    const G = this.last.drive!
    const list: readonly Vehicle[] = sighting.it?.cross ?? (sighting.dir > 0 ? G.cars : (G.onc ?? []))
    if (!list.includes(car)) this.depart(car, sighting, G)
  }

  private followBike(G: SceneObject, road: World): void {
    const { ebike = null, p, t } = G
    const car = this.lastBike
    this.lastBike = ebike
    if (car && car !== ebike && car.v > 0 && car.z + car.len < p.z - EBIKE_GONE.behind) {
      const { z, v, len } = car
      this.bike = { car, from: z + len / 2, t, dir: 1, z, v, len, side: 1, segment: null }
    }
    if (this.bike && !followRoad(this.bike, G, road)) this.bike = null

    const { bikeSegment: segment, bikeLeft: left } = this
    if (car && !ebike && segment && car.z > p.z && road.segAt(segment.z) !== segment) {
      this.bikeLeft = { car, z: car.z, segment, t }
    }
    if (left) left.z = left.car.z + left.car.v * (t - left.t)
    if (left && t - left.t > TURNS) this.bikeLeft = null
    this.bikeSegment = ebike && road.segAt(ebike.z)
  }

  /** Also a list that was replaced: its cars have not driven away. */
  private forgetOtherDrives(G: SceneObject): void {
    const { last } = this
    const { world, cars, onc, t } = G
    if (last.drive !== G || last.world !== world || last.cars !== cars || last.onc !== onc || t < last.t!) {
      this.seen.clear()
      this.bike = this.lastBike = this.bikeLeft = null
      this.onRoad.length = this.atJunctions.length = this.besideRoad.length = 0
      this.last = { drive: G, world, cars, onc }
    }
    this.last.t = t
  }

  private see(car: Vehicle, dir: 1 | -1, it: Intersection | null, road: World, t: number): void {
    let sighting = this.seen.get(car)
    if (!sighting) {
      if (this.seen.size + this.onRoad.length + this.atJunctions.length + this.besideRoad.length >= MOST) return
      sighting = { dir, it, picture: 0, at: 0, t, segment: null }
      this.seen.set(car, sighting)
    }
    sighting.picture = this.picture
    sighting.at = middleOf(car)
    sighting.t = t
    sighting.segment = it || isOnPath(car) ? null : road.segAt(sighting.at)
  }

  /** Only a vehicle that was dropped for its distance goes on: any other has become another one, or was towed away. */
  private depart(car: Vehicle, { dir, it, at, t: seenAt, segment }: Sighting, { p, t: now, world }: SceneObject): void {
    const from = middleOf(car)
    const leaving = { from, t: car.v ? Math.min(now, seenAt + Math.abs(from - at) / car.v) : now }
    const place = { x: 0, y: 0, a: 0, k: 0 }
    if (isCrossing(car)) {
      if (!it || from <= X_OUT || car.dead > 0) return
      const P = path(0, car.z - it.zStop, (dir * Math.PI) / 2, [[0, 0]])
      this.atJunctions.push({ ...leaving, car, it, taken: it.dir, P, place })
    } else if (isOnPath(car)) {
      if (car.toRoad || car.s < car.P.len || car.it.dir === exitSide(car.P)) return
      this.atJunctions.push({ ...leaving, car, it: car.it, taken: car.it.dir, P: car.P, place })
    } else {
      const other = dir < 0 && otherCarriageway(world, from)
      if (other) {
        const { x, z, rx, rz } = world.frame(from, frame)
        const on = other.project(x + rx * car.x, z + rz * car.x, 0)
        const v = paceOf(car, this.besideRoad)
        this.besideRoad.push({ ...leaving, car, road: other, from: on.z, u: on.u, v, place: emptyPose() })
        return
      }
      // Those that drive the player's way stay in the drive until the mirrors lose them.
      const isFarBehind = dir < 0 && car.z + car.len < p.z - ONC_BEHIND
      const leavesWorld = dir < 0 && from < 0 && world.first === 0
      if (!isFarBehind && !leavesWorld) return
      const z = (segment ? at : from) - car.len / 2
      const v = paceOf(car, this.onRoad)
      this.onRoad.push({ ...leaving, car, dir, z, v, len: car.len, side: Math.sign(p.z - from), segment })
    }
  }
}

/** m/s: nobody drives through those who left in its lane before. */
function paceOf({ v, x }: TrafficCar | OncomingCar, left: readonly (RoadDeparture | CarriagewayDeparture)[]): number {
  for (const ahead of left) if (Math.abs(ahead.car.x - x) < C.LANE / 2) v = Math.min(v, ahead.v)
  return v
}

/** The road on which an oncoming car drives on where the street of a city ends before a motorway. */
function otherCarriageway(world: World, z: number): World | null {
  const s = world.segAt(z)
  return (s && !isUsable(s, -1) && s.decor?.scene().ws[0]) || null
}

function followCarriageway({ v, from, t, road, u, place }: CarriagewayDeparture, now: number): boolean {
  const z = from + v * (now - t)
  if (z >= road.last() * C.SEG) return false
  const f = road.frame(z, frame)
  place.x = f.x + f.rx * u
  place.y = f.y
  place.z = f.z + f.rz * u
  place.th = f.th
  return Math.hypot(place.x - pose.x, place.z - pose.z) <= AHEAD
}

/** Moves a departure on; false when it is over. */
function followRoad(one: RoadDeparture<unknown>, { world, p, t }: SceneObject, road: World): boolean {
  const { dir, len, segment } = one
  const isReplaced = segment && segment.z >= world.first * C.SEG && world.segAt(segment.z) !== segment
  const middle = one.from + dir * one.v * (t - one.t)
  const away = (p.z - middle) * one.side
  // Before the start of the road it meets nobody.
  const near = dir > 0 ? COMES_UP : middle < 0 ? 0 : SIGHT.near
  if (isReplaced || away < near + len / 2) return false
  // Round a bend it is nearer than along the road.
  if (away > SIGHT.rear && distance(road.frame(middle, frame), pose) > SIGHT.rear) return false
  one.z = middle - len / 2
  one.segment = road.segAt(middle)
  return middle < 0 ? world.first === 0 : isUsable(one.segment, dir)
}

function followPath({ car, from, t, it, taken, P, place }: JunctionDeparture, now: number, road: World): boolean {
  pathAt(P, from + car.v * (now - t), place)
  const isFollowed = it.dir !== taken && it.dir === (place.x > 0 ? 'R' : 'L')
  ifPoint(it.IF, place.x, place.y, point)
  const far = Math.hypot(point.x - pose.x, point.z - pose.z)
  const isAhead = (point.x - pose.x) * Math.sin(pose.th) > (point.z - pose.z) * Math.cos(pose.th)
  const reach = isAhead ? AHEAD : SIGHT.rear
  return !isFollowed && far <= reach && far >= SIGHT.near && road.inters.includes(it)
}
