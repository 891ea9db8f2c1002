// The cars and e-bikes around the rider, and the clock of the traffic lights. Nothing of it is saved.
import { clamp } from '../../../core/math'
import { between, pick, type Random, rng } from '../../../core/random'
import { TRAFFIC } from '../../constants'
import { distance, grown, norm, type Point, type Pose, type Rect } from '../../district/geometry'
import type { Grid } from '../../district/grid'
import type { DistrictJunction } from '../../district/records'
import { approach, frameTime } from '../frame-time'
import { deepest } from '../ride-contacts'
import { type Crosser, freeDistance } from './free-distance'
import { pathBetween, REACH } from './junction-path'
import { chooseNext, frame, type LanePlace, type LaneSegment, laneAt, segmentsOf } from './lanes'
import { passStanding } from './passing'
import { MOVES, type RiderPoint, sureWay } from './rider-way'
import { askForWay } from './right-of-way'
import { isHidden } from './sight'
import { AMBER, type Axis, deliveryTrafficLight, type Light, type SignalPhase, signalState } from './signals'
import {
  BODIES,
  CAR_TYPES,
  contactWithVehicle,
  newVehicle,
  place,
  RATES,
  type TrafficAgent,
  type VehicleContact,
  type VehicleType,
} from './vehicles'

/** m/s */
const CRUISE = { arterial: [10, 12.5], street: [7, 8.5], ebike: [5, 6.6] } as const
/** m from the rider within which none appears: at first, and later */
const APPEAR = { first: 25, later: 60 }
/** m beyond the radius at which one is forgotten that he can't see */
const FORGET = 30
/** m that a house hides less than it is wide: he may look past its corner */
const SEAM = 1
/** m/s below which the rider hardly moves */
const STANDING = 1.5
/** m/s² before a bend */
const GENTLE = 2
const NOBODY: readonly never[] = []

/** The speed from which it stands within `metres` without hard braking. */
const speedWithin = (metres: number) => Math.sqrt(2 * RATES.planned * Math.max(0, metres))

/** The speed that the way through the junction ahead allows. */
function bendSpeed({ curve, next, seg, s, t }: TrafficAgent): number {
  const path = curve ?? (next && seg.length - s < 60 ? pathBetween(seg, next) : null)
  if (!path?.radius) return Infinity
  const toBend = path.lead - (curve ? t * path.length : s - seg.length + REACH)
  if (toBend < -(path.radius * Math.PI) / 2) return Infinity
  return Math.sqrt(path.speed ** 2 + 2 * GENTLE * Math.max(0, toBend))
}

export class DeliveryTraffic {
  /** In the order in which they move. */
  readonly agents: TrafficAgent[] = []
  readonly segments: readonly LaneSegment[]
  /** How many there shall be. Too many go only by driving away. */
  cars: number
  bikes: number
  readonly radius: number
  time = 0
  /** The rider and his parked bike. */
  readonly riders: RiderPoint[] = []
  private readonly random: Random
  private readonly lanes: Record<TrafficAgent['kind'], LaneSegment[]>
  private serial = 0
  /** Who is looked at next, whether he may be forgotten. */
  private turn = 0
  /** what hides vehicles */
  private readonly houses: Rect[]
  private readonly sides: (TrafficAgent | null)[]

  constructor(
    readonly map: Grid,
    { seed = 20261021, cars = TRAFFIC.cars, bikes = TRAFFIC.bikes, radius = 190 } = {},
  ) {
    this.random = rng(seed)
    this.cars = cars
    this.bikes = bikes
    this.radius = radius
    this.segments = segmentsOf(map)
    this.houses = map.buildings.map(house => grown(house, -SEAM))
    this.sides = Array(this.segments.at(-1)!.side + 1).fill(null)
    this.lanes = {
      car: this.segments.filter(lane => lane.kind === 'car'),
      ebike: this.segments.filter(lane => lane.kind === 'bike'),
    }
  }

  /** Fills the roads around the rider, before the first step. */
  seed(x: number, z: number): void {
    this.agents.length = 0
    for (let car = 0; car < this.cars; car++) this.spawn('car', { x, z }, true)
    for (let bike = 0; bike < this.bikes; bike++) this.spawn('ebike', { x, z }, true)
  }

  /** `rider`: where he is, and then his parked bike while he walks. */
  step(seconds: number, rider: readonly Point[] = NOBODY, people: readonly Crosser[] = NOBODY): void {
    const dt = frameTime(seconds)
    if (!dt) return
    this.time += dt
    this.noteRider(rider, dt)
    this.noteSides()
    for (const agent of this.agents) {
      askForWay(this, agent, people, dt)
      const pace = Math.min(agent.cruise, bendSpeed(agent), passStanding(this.agents, agent, this.riders, dt))
      const free = freeDistance(this.sides, agent, this.riders, people)
      const allowed = Math.min(pace, speedWithin(free))
      const wanted = free < 0.3 ? 0 : allowed
      agent.v = approach(agent.v, wanted, (wanted > agent.v ? RATES.speedUp : RATES.hardest) * dt)
      agent.stopped = agent.v < 0.1 ? agent.stopped + dt : 0
      this.advance(agent, agent.v * dt)
      place(agent)
    }
    if (rider[0]) this.renew(rider[0])
  }

  add(type: VehicleType, lane: LaneSegment, s: number, cruise: number): TrafficAgent {
    const agent = newVehicle(++this.serial, type, lane, s, cruise)
    agent.next = chooseNext(lane, this.random)
    this.agents.push(agent)
    return agent
  }

  contact(x: number, z: number, radius: number): VehicleContact | null {
    let best: VehicleContact | null = null
    for (const agent of this.agents) best = deepest(best, contactWithVehicle(agent, x, z, radius))
    return best
  }

  lane(x: number, z: number, yaw: number): LanePlace | null {
    return laneAt(this.map, x, z, yaw)
  }

  frame(lane: LaneSegment, s: number): Pose {
    return frame(lane, s)
  }

  light(junction: DistrictJunction, axis: Axis, ago = 0): Light {
    return deliveryTrafficLight(junction, axis, this.time - ago)
  }

  phase(junction: DistrictJunction): SignalPhase {
    return signalState(junction, this.time)
  }

  /** The light, the seconds it will last, and the light in `eta` seconds. */
  countdown(junction: DistrictJunction, axis: Axis, eta: number): { state: Light; left: number; arrive: Light } {
    const state = this.light(junction, axis)
    const left = this.phase(junction).left - (state === 'green' ? AMBER : 0)
    return { state, left, arrive: this.light(junction, axis, -eta) }
  }

  signals(): (SignalPhase & { j: DistrictJunction })[] {
    return this.map.junctions.filter(j => j.lights).map(j => ({ j, ...this.phase(j) }))
  }

  private noteSides(): void {
    const { sides, agents } = this
    sides.fill(null)
    for (const agent of agents) {
      agent.beyond = sides[agent.seg.side]
      sides[agent.seg.side] = agent
    }
  }

  private noteRider(points: readonly Point[], dt: number): void {
    const { riders } = this
    riders.length = Math.min(riders.length, points.length)
    for (let i = 0; i < points.length; i++) {
      const { x, z } = points[i]
      riders[i] ??= { x, z, vx: 0, vz: 0, turn: 0, sure: 0, seconds: 0 }
      const rider = riders[i]
      const vx = (x - rider.x) / dt
      const vz = (z - rider.z) / dt
      const speed = norm(vx, vz)
      rider.turn = speed < MOVES ? 0 : Math.asin(clamp((rider.vx * vz - rider.vz * vx) / speed ** 2, -1, 1)) / dt
      rider.vx = vx
      rider.vz = vz
      rider.seconds = speed < STANDING ? rider.seconds + dt : 0
      rider.x = x
      rider.z = z
      rider.sure = sureWay(this.map, rider, this.time)
    }
  }

  private advance(agent: TrafficAgent, metres: number): void {
    const { curve, seg, next } = agent
    if (curve) {
      agent.t += metres / curve.length
      if (agent.t < 1) return
      agent.seg = curve.to
      agent.s = REACH + (agent.t - 1) * curve.length
      agent.curve = null
      agent.enters = false
      agent.next = chooseNext(curve.to, this.random)
      return
    }
    agent.s += metres
    if (!next || agent.s < seg.length - REACH) return
    agent.curve = pathBetween(seg, next)
    agent.t = (agent.s - seg.length + REACH) / agent.curve.length
  }

  /** One at most goes and comes in a frame, where the rider can't see it. */
  private renew(rider: Point): void {
    const { agents } = this
    this.turn = (this.turn + 1) % Math.max(1, agents.length)
    const agent = agents[this.turn]
    if (agent && distance(agent, rider) > this.radius + FORGET) {
      if (isHidden(this.houses, rider, agent, agent.seg.forward)) agents.splice(this.turn, 1)
    }
    let cars = 0
    for (const { kind } of agents) if (kind === 'car') cars++
    if (cars < this.cars) this.spawn('car', rider)
    else if (agents.length - cars < this.bikes) this.spawn('ebike', rider)
  }

  private spawn(kind: TrafficAgent['kind'], rider: Point, isFirst = false): void {
    const { random } = this
    for (let attempt = 0; attempt < (isFirst ? 400 : 2); attempt++) {
      const lane = pick(random, this.lanes[kind])
      const s = 8 + random() * Math.max(0, lane.length - 33)
      const place = frame(lane, s)
      const away = distance(place, rider)
      if (!(away >= (isFirst ? APPEAR.first : APPEAR.later) && away <= this.radius - 10)) continue
      const type = kind === 'car' ? pick(random, CAR_TYPES) : kind
      if (!this.hasRoom(lane, s, BODIES[type].length + 6)) continue
      if (!isFirst && !isHidden(this.houses, rider, place, lane.forward)) continue
      const agent = this.add(type, lane, s, between(random, CRUISE[kind === 'car' ? lane.road.type.id : kind]))
      agent.v = 0.7 * agent.cruise
      return
    }
  }

  private hasRoom(lane: LaneSegment, at: number, room: number): boolean {
    for (const { curve, seg, s } of this.agents) {
      if (curve ? curve.from === lane || curve.to === lane : seg === lane && Math.abs(s - at) < room) return false
    }
    return true
  }
}
