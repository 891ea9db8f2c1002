// Every vehicle on the street but the player's own. It reads the drive and changes nothing in it; whatever it remembers
// about a vehicle lies beside the records.
import { Color, Euler, Group, InstancedMesh, Matrix4, type PerspectiveCamera, Sprite, type Vector3 } from 'three'
import { type CrossCar, type GhostCar, isAmbulance, type OncomingCar, type VehicleType } from '../../sim/traffic/car'
import { C } from '../../world/constants'
import { emptyFrame, frameIn } from '../../world/frames'
import type { Gore } from '../../world/highway/route'
import type { Intersection, JunctionFrame } from '../../world/junction'
import { pathAt } from '../../world/junction-path'
import { ifPoint } from '../../world/junction-shape'
import type { World } from '../../world/world'
import { materials } from '../look/materials'
import type { Detail } from '../quality'
import type { SceneObject } from '../scene-object'
import type { Range, Ranges } from '../streaming/visibility'
import { Departures } from './departures'
import { EbikeFigure } from './ebike/display'
import { shareRows } from './instances'
import { MirrorPass } from './mirror-pass'
import { NoseAngles } from './nose-angles'
import type { Conditions, PlacedVehicle, SignalDirection, VehicleAddition } from './placed-vehicle'
import { Siren } from './siren'
import { oppositeFlow, surfaceTime, type TimedCar } from './timed-traffic'
import { type Signalling, signalDirection, TurnSignals } from './turn-signals'
import { VEHICLE_EXTRAS, VehicleBatch } from './vehicle-batch'
import { colOf } from './vehicle-colors'
import { VehicleLamps } from './vehicle-lamps'
import { CARDEF, knownType, vehicleTypes } from './vehicles/table'
import { WarningTriangles } from './warning-triangles'
import { timedSpin, WheelAngles } from './wheel-angles'

/** m: mirrors show cars of a cross street behind the car up to here */
const CROSS_BEHIND = 185
/** m between two ranges, so that no road lies in both */
const APART = 1e-6

/** A car of the drive, or a thing that stands on the road. */
interface RoadVehicle extends Signalling {
  v: number
  col?: number
  brake?: boolean
  /** m/s to the right */
  xv?: number
  mapIncident?: string
  opposite?: boolean
  yaw?: number
}

export interface TrafficView {
  /** the camera's place */
  eye: Vector3
  /** what the renderer knows of the road */
  road: World
  ranges: Ranges
  q: Detail
  light: { lampN: number; gloom: number }
  /** s since the last step of the drive: every vehicle is that much further on */
  sinceStep?: number
}

const touches = ({ z, len }: { z: number; len: number }, { from, to }: Range): boolean => z + len >= from && z <= to

export class Traffic {
  readonly group = new Group()
  readonly batches: ReadonlyMap<VehicleType, VehicleBatch>
  /** Whatever else vehicles carry joins here. */
  private readonly additions: readonly VehicleAddition[] = [new TurnSignals(), new VehicleLamps()]
  private readonly wheels = new WheelAngles()
  private readonly noses = new NoseAngles()
  private readonly departures = new Departures()
  private readonly triangles = new WarningTriangles()
  private readonly siren = new Siren()
  /** the rider of the drive, and one whom it has left behind */
  private readonly ebike = new EbikeFigure()
  private readonly departedBike = new EbikeFigure()
  private t = 0
  private sinceStep = 0
  private road!: World
  private isDetailed = true
  private drive!: SceneObject
  private ranges!: Ranges
  /** what is placed now shows only in a mirror */
  private isMirror = false
  private readonly mirrorPass: MirrorPass

  /** what is being placed */
  private readonly next: PlacedVehicle = {
    type: 'car',
    def: CARDEF.car,
    color: new Color(),
    brake: false,
    signal: 0,
    spin: 0,
    cover: 0,
    transform: new Matrix4(),
  }
  /** Where it is put; a positive slope raises the nose. A record, for fractions that are handed on are garbage. */
  private readonly inWorld = { x: 0, y: 0, z: 0, heading: 0, slope: 0 }
  private readonly turn = new Euler(0, 0, 0, 'YXZ')
  private readonly frame = emptyFrame()
  private readonly ahead = emptyFrame()
  private readonly point = { x: 0, z: 0 }
  private readonly onPath = { x: 0, y: 0, a: 0, k: 0 }

  constructor() {
    const rows = shareRows(
      vehicleTypes.map(type => CARDEF[type].cap),
      VEHICLE_EXTRAS,
    )
    this.batches = new Map(vehicleTypes.map((type, i) => [type, new VehicleBatch(type, rows[i])]))
    for (const { body, fixed } of this.batches.values()) this.group.add(body, fixed)
    for (const { objects } of this.additions) this.group.add(...objects)
    this.group.add(this.triangles.mesh, this.siren.group, this.ebike.group, this.departedBike.group)
    this.mirrorPass = new MirrorPass([...this.batches.values(), ...this.additions.flatMap(({ mirrored }) => mirrored)])
  }

  /** With all that only a drive shows. */
  make(): Group {
    this.ebike.make()
    return this.group
  }

  update(G: SceneObject, { eye, road, ranges, q, light, sinceStep = 0 }: TrafficView): void {
    const { world, ghosts = [] } = G
    const snowCover = G.weatherState?.snowCover ?? 0
    const t = G.t + sinceStep
    this.sinceStep = sinceStep
    this.showDetail(q > 0)
    this.drive = G
    this.road = road
    this.ranges = ranges
    this.begin({ t, snowCover, lampN: light.lampN, gloom: light.gloom })
    // What can be hit comes first: a kind that has no room left drops the vehicles after it.
    this.along(G)
    for (const it of world.inters) {
      for (let i = 0; i < it.cross.length; i++) this.crossing(it.cross[i], it, eye, ranges)
    }
    for (const ghost of ghosts) this.ghost(ghost)
    this.towards(G)
    this.departures.update(G, road, sinceStep)
    this.departedOnRoad()
    this.triangles.update(world, ranges)
    this.roadEvents()
    for (const { car, it, place } of this.departures.atJunctions) {
      this.dress(car, car.v, false)
      this.placeOnPath(it.IF, place)
    }
    for (const { car, place } of this.departures.besideRoad) {
      this.dress(car, car.v, false)
      this.placeAt(place.x, place.y, place.z, place.th)
    }
    oppositeFlow(road, t, ranges, this.opposite)
    this.overhead(ranges.main.from, ranges.main.to)
    this.finish()
  }

  /** Lets a mirror's camera take its picture: with the vehicles that only it shows, without those that it doesn't. */
  inMirror(camera: PerspectiveCamera, draw: () => void): void {
    this.mirrorPass.begin()
    this.forMirror(true)
    try {
      this.along(this.drive)
      this.towards(this.drive)
      this.departedOnRoad()
      this.roadEvents()
      const { main, mirror } = this.ranges
      if (mirror.from < main.from) this.overhead(mirror.from, Math.min(mirror.to, main.from) - APART)
      if (mirror.to > main.to) this.overhead(Math.max(mirror.from, main.to) + APART, mirror.to)
      this.mirrorPass.cull(camera)
      draw()
    } finally {
      this.mirrorPass.end()
      this.forMirror(false)
      this.roadEvents()
    }
  }

  /** Frees what it has made, and leaves the scene. The street's materials stay. */
  destroy(): void {
    if (!this.group.children.length) return
    this.ebike.destroy()
    this.departedBike.destroy()
    const own = new Set<{ dispose(): void }>([...this.batches.values()].flatMap(batch => batch.geometries()))
    this.group.traverse(part => {
      if (part instanceof InstancedMesh) own.add(part).add(part.geometry)
      else if (!(part instanceof Sprite)) return
      own.add(part.material)
      if (part.material.map) own.add(part.material.map)
    })
    for (const shared of Object.values(materials())) own.delete(shared)
    for (const thing of own) thing.dispose()
    this.group.removeFromParent().clear()
  }

  private forMirror(isMirror: boolean): void {
    this.isMirror = isMirror
    for (const addition of this.additions) addition.forMirror?.(isMirror)
  }

  /** Whether a vehicle belongs into this picture. A mirror adds only what the windscreen's picture left out. */
  private shows(car: { z: number; len: number }): boolean {
    const { main, mirror } = this.ranges
    return this.isMirror ? touches(car, mirror) && !touches(car, main) : touches(car, main)
  }

  /** These are no instances: a mirror shows what is in its range, whatever the windscreen does. */
  private roadEvents(): void {
    const { amb, ebike, world, ghosts } = this.drive
    const leaving = amb ? null : ghosts?.find(isAmbulance)
    const { bike, bikeLeft: left } = this.departures
    const range = this.isMirror ? this.ranges.mirror : this.ranges.main
    this.siren.group.visible = !!leaving || (!!amb && touches(amb, range))
    this.ebike.group.visible = !!ebike && touches(ebike, range)
    this.departedBike.group.visible = left ? !this.isMirror : !!bike && touches(bike, range)
    if (amb) this.siren.placeOnRoad(amb, amb.z + amb.v * this.sinceStep, world, this.t)
    if (leaving) this.siren.placeBeside(leaving, leaving.v * this.sinceStep, this.t)
    if (ebike) this.ebike.place(ebike, ebike.z + ebike.v * this.sinceStep, this.road)
    if (left) this.departedBike.place(left.car, left.z, { frame: (z, f) => frameIn(left.segment, z, f) })
    else if (bike) this.departedBike.place(bike.car, bike.z, this.road)
  }

  private along({ cars, world }: SceneObject): void {
    const { obst } = world
    for (let i = 0; i < cars.length; i++) this.carOf(cars[i], world)
    for (let i = 0; i < obst.length; i++) if (obst[i].kind === 'car') this.carOf(obst[i], world)
  }

  private towards({ onc = [], world }: SceneObject): void {
    for (let i = 0; i < onc.length; i++) this.oncoming(onc[i], world)
  }

  private showDetail(isHigh: boolean): void {
    if (isHigh === this.isDetailed) return
    this.isDetailed = isHigh
    for (const batch of this.batches.values()) batch.showDetail(isHigh)
  }

  private begin(conditions: Conditions): void {
    this.t = conditions.t
    for (const batch of this.batches.values()) batch.clear()
    for (const addition of this.additions) addition.begin(conditions)
  }

  private finish(): void {
    for (const batch of this.batches.values()) batch.upload()
    for (const addition of this.additions) addition.finish()
  }

  private carOf(car: RoadVehicle, world: World): void {
    if (!this.shows(car)) return
    const { z, x, len, v, xv = 0, parked, hit, brake = false } = car
    this.dress(car, parked || hit ? 0 : v, brake, signalDirection(car, world, this.t))
    // The nose turns into a lane change as fast as the car really moves; a car that waits between lanes points ahead.
    const across = xv ? Math.atan2(xv, Math.max(4, v)) * Math.min(1, v / 3) : 0
    let yaw = this.noses.turn(car, across, this.t)
    if (car.mapIncident) yaw += (car.opposite ? Math.PI : 0) + (car.yaw ?? 0)
    const ahead = parked || hit ? 0 : this.sinceStep
    this.placeCar(z + len / 2 + v * ahead, x + xv * ahead, yaw)
  }

  private crossing(car: CrossCar, { IF, zStop }: Intersection, eye: Vector3, { main, mirror }: Ranges): void {
    const { u, z, dir, dead, v } = car
    const speed = dead > 0 ? 0 : v
    const { x, z: Z } = ifPoint(IF, u + dir * speed * this.sinceStep, z - zStop, this.point)
    if (z > Math.max(main.to, mirror.to)) return
    if (z < main.from && Math.hypot(x - eye.x, Z - eye.z) >= CROSS_BEHIND) return
    this.dress(car, speed, speed < 1)
    this.placeAt(x, IF.y, Z, IF.th + (dir * Math.PI) / 2)
  }

  private ghost(car: GhostCar): void {
    const { x, y, z, th, v } = car
    const way = v * this.sinceStep
    // Whoever was changing lanes when he left the road turns straight bit by bit.
    if (!this.noses.has(car)) this.noses.pass(this.departures.seenAt(car.z0), car)
    const heading = th + this.noses.turn(car, 0, this.t)
    this.dress(car, v, false)
    this.placeAt(x + Math.sin(th) * way, y, z - Math.cos(th) * way, heading)
  }

  private oncoming(car: OncomingCar, world: World): void {
    const { z, x, len, v, brake, it, P, s, mapIncident } = car
    // Those on a junction are in every picture already.
    if (it ? this.isMirror : !this.shows(car)) return
    const own = mapIncident ? signalDirection(car, world, this.t) : it ? signalDirection(car) : 0
    const signal = this.isMirror ? 0 : own
    this.dress(car, v, brake, signal)
    const way = v * this.sinceStep
    if (it && P) this.placeOnPath(it.IF, pathAt(P, s - len / 2 + way, this.onPath))
    else this.placeCar(z + len / 2 - way, x, Math.PI)
  }

  private departedOnRoad(): void {
    for (const one of this.departures.onRoad) {
      if (!this.shows(one)) continue
      this.dress(one.car, one.v, false)
      this.placeCar(one.z + one.len / 2 + one.dir * one.v * this.sinceStep, one.car.x, one.dir < 0 ? Math.PI : 0)
    }
  }

  private readonly opposite = (car: TimedCar, z: number, phase: number, fork: Gore | null): void => {
    this.paint(car, false, 0).spin = timedSpin(car.type, car.v, this.t, phase)
    if (!fork) {
      this.placeCar(z, car.x, Math.PI)
      return
    }
    const course = this.drive.world.courseBehind(fork)
    const s = course?.[Math.floor(z / C.SEG) - course[0].i]
    const { x, y, z: Z, th, rx, rz } = s ? frameIn(s, z, this.frame) : fork.GF
    const on = s ? 0 : z - fork.z
    this.placeAt(x + rx * car.x + rz * on, y, Z + rz * car.x - rx * on, th + Math.PI)
  }

  /** The cars of the streets that cross above the road. */
  private overhead(from: number, to: number): void {
    const time = surfaceTime(this.drive) + this.sinceStep
    for (const car of this.drive.world.surfaceTraffic(time, from, to)) {
      this.paint(car, false, 0).spin = timedSpin(car.type, car.v, time, car.col)
      this.placeAt(car.x, car.y, car.z, car.heading, car.slope)
    }
  }

  /** Says what the next vehicle looks like. */
  private dress(
    car: { type?: string; col?: number; z: number },
    speed: number,
    brake: boolean,
    signal: SignalDirection = 0,
  ): void {
    const next = this.paint(car, brake, signal)
    next.spin = this.wheels.roll(car, next.type, speed, this.t)
  }

  private paint(car: { type?: string; col?: number }, brake: boolean, signal: SignalDirection): PlacedVehicle {
    const { next } = this
    next.type = knownType(car.type)
    next.def = CARDEF[next.type]
    next.color = colOf(next.type, car.col)
    next.brake = brake
    next.signal = signal
    next.cover = 0
    return next
  }

  /** On the road, its centre at `z`; `yaw` is relative to the road. */
  private placeCar(z: number, x: number, yaw: number): void {
    const { inWorld, road, frame, ahead, next } = this
    road.frame(z, frame)
    road.frame(z + 2, ahead)
    inWorld.x = frame.x + frame.rx * x
    inWorld.y = frame.y
    inWorld.z = frame.z + frame.rz * x
    inWorld.heading = frame.th + yaw
    inWorld.slope = 0.8 * Math.atan2(ahead.y - frame.y, 2) * (Math.cos(yaw) < 0 ? -1 : 1)
    next.cover = road.tunnelCover(z, x)
    this.place()
  }

  private placeOnPath(IF: JunctionFrame, { x, y, a }: { x: number; y: number; a: number }): void {
    const at = ifPoint(IF, x, y, this.point)
    this.placeAt(at.x, IF.y, at.z, IF.th + a)
  }

  private placeAt(x: number, y: number, z: number, heading: number, slope = 0): void {
    const { inWorld } = this
    inWorld.x = x
    inWorld.y = y
    inWorld.z = z
    inWorld.heading = heading
    inWorld.slope = slope
    this.place()
  }

  private place(): void {
    const { next, turn } = this
    const { x, y, z, heading, slope } = this.inWorld
    next.transform.makeRotationFromEuler(turn.set(slope, -heading, 0)).setPosition(x, y, z)
    if (!this.batches.get(next.type)!.add(next)) return
    for (const addition of this.additions) addition.add(next)
  }
}
