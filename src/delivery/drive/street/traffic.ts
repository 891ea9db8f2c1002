// The cars and e-bikes around the rider, and the clock of the traffic lights. Nothing of it is saved.
import { between, pick, type Random, rng } from '../../../core/random'
import { TRAFFIC } from '../../constants'
import { distance, norm, type Point, type Pose } from '../../district/geometry'
import type { Grid } from '../../district/grid'
import type { DistrictJunction } from '../../district/records'
import { approach, frameTime } from '../frame-time'
import { deepest } from '../ride-contacts'
import { type Crosser, freeDistance } from './free-distance'
import { chooseNext, curveBetween, frame, type LanePlace, type LaneSegment, laneAt, segmentsOf } from './lanes'
import { AMBER, type Axis, deliveryTrafficLight, type Light, type SignalPhase, signalState } from './signals'
import {
  BODIES,
  CAR_TYPES,
  contactWithVehicle,
  newVehicle,
  place,
  RATES,
  STOP_GAP,
  type TrafficAgent,
  toJunction,
  type VehicleContact,
  type VehicleType,
} from './vehicles'

/** m/s */
const CRUISE = { arterial: [10, 12.5], street: [7, 8.5], ebike: [5, 6.6] } as const
/** m from the rider within which none appears: at first, and while he watches */
const APPEAR = { first: 25, later: 60 }
/** Round a parked rider: after s of waiting, m to the left, at m/s sideways and ahead; not within m of a junction. */
const PASS = { wait: 1.5, shift: 1.2, sideways: 0.9, speed: 4, junction: 15 }
const NOBODY: readonly never[] = []

/** The speed from which it stands within `metres` without hard braking. */
const speedWithin = (metres: number) => Math.sqrt(2 * RATES.planned * Math.max(0, metres))

export class DeliveryTraffic {
  /** In the order in which they move. */
  readonly agents: TrafficAgent[] = []
  readonly segments: readonly LaneSegment[]
  /** How many there shall be. Too many go only by driving away. */
  cars: number
  bikes: number
  readonly radius: number
  time = 0
  private readonly random: Random
  private readonly lanes: Record<TrafficAgent['kind'], LaneSegment[]>
  private serial = 0

  constructor(
    readonly map: Grid,
    { seed = 20261021, cars = TRAFFIC.cars, bikes = TRAFFIC.bikes, radius = 190 } = {},
  ) {
    this.random = rng(seed)
    this.cars = cars
    this.bikes = bikes
    this.radius = radius
    this.segments = segmentsOf(map)
    this.lanes = {
      car: this.segments.filter(lane => lane.kind === 'car'),
      ebike: this.segments.filter(lane => lane.kind === 'bike'),
    }
  }

  /** Fills the roads around the rider, before the first step. */
  seed(x: number, z: number): void {
    for (let round = 0; round < 40; round++) this.populate({ x, z }, APPEAR.first)
  }

  /** `rider`: where he is, and then his parked bike while he walks. */
  step(seconds: number, rider: readonly Point[] = NOBODY, people: readonly Crosser[] = NOBODY): void {
    const dt = frameTime(seconds)
    if (!dt) return
    this.time += dt
    for (const agent of this.agents) {
      const free = freeDistance(this, agent, rider, people)
      const allowed = Math.min(agent.cruise, speedWithin(free), passRider(agent, dt))
      const wanted = free < 0.3 ? 0 : allowed
      agent.v = approach(agent.v, wanted, (wanted > agent.v ? RATES.speedUp : RATES.hardest) * dt)
      agent.stopped = agent.v < 0.1 ? agent.stopped + dt : 0
      this.advance(agent, agent.v * dt)
      place(agent)
    }
    if (rider[0]) this.populate(rider[0], APPEAR.later)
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

  private advance(agent: TrafficAgent, metres: number): void {
    const { curve, seg } = agent
    if (curve) {
      agent.t += metres / curve.length
      if (agent.t < 1) return
      agent.seg = curve.to
      agent.s = (agent.t - 1) * curve.length
      agent.curve = null
      agent.next = chooseNext(curve.to, this.random)
      return
    }
    agent.s += metres
    if (agent.s < seg.length) return
    agent.next ??= chooseNext(seg, this.random)
    if (agent.next) {
      agent.curve = curveBetween(seg, agent.next)
      agent.t = (agent.s - seg.length) / agent.curve.length
    } else {
      agent.s = seg.length
      agent.v = 0
    }
  }

  private populate(rider: Point, nearest: number): void {
    const { agents } = this
    let kept = 0
    let cars = 0
    for (const agent of agents) {
      if (distance(agent, rider) >= this.radius + 30) continue
      agents[kept++] = agent
      if (agent.kind === 'car') cars++
    }
    agents.length = kept
    let bikes = kept - cars
    for (let turn = 0; turn < 3 && cars < this.cars; turn++) if (this.spawn('car', rider, nearest)) cars++
    for (let turn = 0; turn < 2 && bikes < this.bikes; turn++) if (this.spawn('ebike', rider, nearest)) bikes++
  }

  private spawn(kind: TrafficAgent['kind'], rider: Point, nearest: number): boolean {
    const { random } = this
    for (let attempt = 0; attempt < 12; attempt++) {
      const lane = pick(random, this.lanes[kind])
      const s = 8 + random() * Math.max(0, lane.length - 33)
      const { x, z } = frame(lane, s)
      const away = norm(x - rider.x, z - rider.z)
      if (!(away >= nearest && away <= this.radius - 10)) continue
      const type = kind === 'car' ? pick(random, CAR_TYPES) : kind
      if (!this.hasRoom(lane, s, BODIES[type].length + 6)) continue
      const agent = this.add(type, lane, s, between(random, CRUISE[kind === 'car' ? lane.road.type.id : kind]))
      agent.v = 0.7 * agent.cruise
      return true
    }
    return false
  }

  private hasRoom(lane: LaneSegment, at: number, room: number): boolean {
    for (const { curve, seg, s } of this.agents) {
      if (curve ? curve.from === lane || curve.to === lane : seg === lane && Math.abs(s - at) < room) return false
    }
    return true
  }
}

/** Moves a car on a street round a rider who holds it up, and tells the speed that this allows. */
function passRider(agent: TrafficAgent, dt: number): number {
  const { curve, seg } = agent
  const onStreet = agent.kind === 'car' && !curve && !seg.road.type.signal
  if (!agent.blocked) agent.wait = Math.max(0, agent.wait - dt)
  else if (onStreet && agent.v < 3) agent.wait += dt
  const wantsPast = agent.wait > PASS.wait || (agent.shift > 0.05 && agent.beside)
  const mayPass = onStreet && seg.length - agent.s >= PASS.junction
  agent.shift = approach(agent.shift, wantsPast && mayPass ? PASS.shift : 0, PASS.sideways * dt)
  if (agent.shift <= 0.05) return Infinity
  // A curve begins in the middle of the lane.
  return curve ? PASS.speed : Math.min(PASS.speed, speedWithin(toJunction(agent) - STOP_GAP))
}
