// Which car is to be followed: a red one that is there, else one that turns red or appears where the driver doesn't look.

import { between, pick } from '../../core/random'
import type { Sim } from '../../sim/sim'
import { newCar, type TrafficCar, type VehicleType } from '../../sim/traffic/car'
import { allowSpeed, hasPart } from '../../sim/traffic/following'
import { C } from '../../world/constants'
import { nearestLane } from '../../world/lanes'
import type { TaxiRoom } from '../state'

/** Paint: bright red, and wine red. */
const RED = 9
const REDS = [RED, 3]
const TYPES: readonly VehicleType[] = ['car', 'suv', 'hatch']
const SIZE = { len: 4.6, w: 1.86 }
/** m ahead of the driver: between which a car is chosen, and best */
const WINDOW = [8, 110] as const
export const IDEAL = 45
/** m/s */
const WANTED = [15.5, 17.5] as const
/** m ahead of the driver's reference point: fronts in his blind spots, rear ends far ahead */
const BESIDE = [1.5, 2, 1, 2.5]
const AHEAD = [72, 87, 102, 117, 132, 147]

/** The windscreen and the mirror: m from the reference point, which way they look, tangent of half their angle, range. */
const VIEWS = [
  { x: -0.35, z: 0, way: 1, tan: Math.tan((40 * Math.PI) / 180), range: Number.POSITIVE_INFINITY },
  { x: 0, z: -0.3, way: -1, tan: Math.tan((42 * Math.PI) / 180), range: 150 },
]

const isAtJunction = ({ world }: Sim, { z, len }: TrafficCar): boolean =>
  !!(world.inInter(z, 5) || world.inInter(z + len, 5))

export const chaseTarget = {
  /** Whether the driver sees no part of a car, as if the road were straight. */
  unseen({ x, z, len, w }: TrafficCar): boolean {
    const { p } = this
    const [sin, cos] = [Math.sin(p.psi), Math.cos(p.psi)]
    const corners = [x - w / 2, x + w / 2].flatMap(cx => [z, z + len].map(cz => [cx - p.x, cz - p.z] as const))
    return VIEWS.every(view => {
      const sides = new Set<number>()
      for (const [cx, cz] of corners) {
        const ahead = ((cx - view.x) * sin + (cz - view.z) * cos) * view.way
        const right = (cx - view.x) * cos - (cz - view.z) * sin
        if (ahead <= 0 || ahead >= view.range) continue
        if (Math.abs(right) <= ahead * view.tan) return false
        sides.add(Math.sign(right))
      }
      // With corners on both sides its body spans the view.
      return sides.size < 2
    })
  },

  /** Whether a new car has so many metres of room behind and ahead. Slows it to what its way allows. */
  chaseSpawnFree(car: TrafficCar, rear: number, ahead: number): boolean {
    const { x, z, len } = car
    const { ebike } = this
    const [from, to] = [z - rear, z + len + ahead]
    car.v = Math.min(
      car.v,
      allowSpeed(this.leader(car, x), this.trafficState.aheadV),
      allowSpeed(this.lightGap(z + len, car.v, true), 0),
    )
    if (ebike && Math.abs(ebike.x - x) < 2.2 && ebike.z + 2 > from && ebike.z - 1 < to) return false
    return !isAtJunction(this, car) && this.clearAt(x, from, to, car) && !this.ghostNear(x, from, to)
  },

  findChaseTarget(): TrafficCar | null {
    const front = this.frontZ()
    const suits = (car: TrafficCar) =>
      TYPES.includes(car.type) &&
      !(car.parked || hasPart(car) || car.hz || car.tx !== car.x || isAtJunction(this, car)) &&
      car.z - front >= WINDOW[0] &&
      car.z - front <= WINDOW[1]
    const candidates = this.cars.filter(suits)
    const best = [...candidates].sort((a, b) => Math.abs(a.z - front - IDEAL) - Math.abs(b.z - front - IDEAL))
    const car =
      best.find(({ col }) => REDS.includes(col)) ??
      candidates.find(one => this.unseen(one)) ??
      this.targetBeside() ??
      best[0] ??
      this.targetAhead()
    if (!car) return null
    if (!REDS.includes(car.col)) car.col = RED
    car.target = true
    car.vd = between(this.chance, WANTED)
    return car
  },

  /** A new car that pulls ahead out of a blind spot. */
  targetBeside(): TrafficCar | null {
    const { p } = this
    const mine = nearestLane(p.x)
    const lanes = [-C.LANE, 0, C.LANE].filter(x => x !== mine).sort((a, b) => Math.abs(b - mine) - Math.abs(a - mine))
    const cars = BESIDE.flatMap(front => lanes.map(x => redCar(p.z + front - SIZE.len, x, Math.max(p.v + 8, 15))))
    return this.addTarget(cars.find(car => this.chaseSpawnFree(car, 30, 8) && this.unseen(car)))
  },

  targetAhead(): TrafficCar | null {
    const { p } = this
    const cars = AHEAD.flatMap(rear => [0, -C.LANE, C.LANE].map(x => redCar(p.z + rear, x, Math.max(p.v, 9))))
    return this.addTarget(cars.find(car => this.chaseSpawnFree(car, 6, 6.4)))
  },

  addTarget(car: TrafficCar | undefined): TrafficCar | null {
    if (!car) return null
    car.type = pick(this.chance, TYPES)
    this.cars.push(car)
    return car
  },
} satisfies TaxiRoom

const redCar = (z: number, x: number, v: number): TrafficCar =>
  newCar({ z, x, v, vd: v, ...SIZE, col: RED, type: 'car' })
