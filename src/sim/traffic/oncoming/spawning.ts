// Where oncoming cars come from. They draw from a stream of their own, in a fixed order and also when they are refused:
// everybody meets the same cars in a daily challenge.
import { between, type Random } from '../../../core/random'
import { C } from '../../../world/constants'
import { emptyFrame } from '../../../world/frames'
import { HW } from '../../../world/highway/constants'
import type { Gore } from '../../../world/highway/route'
import { type Intersection, isTurned } from '../../../world/junction'
import { type JunctionPath, path } from '../../../world/junction-path'
import { EXIT } from '../../../world/junction-shape'
import { greenOf, light, lightLeft } from '../../../world/signals'
import { distance } from '../../contact/boxes'
import type { OncomingCar, VehicleType } from '../car'
import { isFarOut, oIn, oS } from '../cross-street/lanes'
import { allowSpeed } from '../following'
import { buildOf, COLORS, FAR_END, REFILL, UNNOTICED } from '../population'
import type { TrafficRoom } from '../state'
import { isOpenTwoWay, ONC_BEHIND, ONC_LOOK, ONC_STOP, ONC_X } from './lanes'
import { isBehindHouses } from './sight'

/** Oncoming cars for each one of the player's direction. */
const ONC_K = 0.55
/** m between two looks at the road */
const SAMPLE = 10
/** m that a new car keeps from others, and from a junction */
const ROOM = 15
const JUNCTION_ROOM = 8
/** Share of the small cars that take the outer lane, and of its wanted speed with which a car starts. */
const OUTER_LANE = 0.45
const STARTS = 0.9
/** s for which oncoming traffic is laid onto a new street, and m behind the junction where it begins */
const FILL_T = 1.5
const FILL_FROM = 60
/** m ahead of the player up to which a new street is filled; and from when on he looks down it (cosine) */
const FILL_TO = 800
const LOOKS_DOWN = 0.6
/** Out of a cross street: m from the player at least, m down that street, m/s, and s of green that must be left */
const EMERGE = { ahead: 60, from: 44, v: 7, green: 12 }
/** m that the car before must have driven of the same path */
const HEADWAY = 30
/** m down the straight branch of a fork, near the end of its scenery */
const FORK_START = (HW.GN + 22) * C.SEG - 8

const frame = emptyFrame()

export function oncCar(type: VehicleType, R: Random): OncomingCar {
  const { len, w, v } = buildOf(type)
  const v6 = v[0] + v[1] * R()
  const col = Math.floor(R() * COLORS)
  const onRoad = { it: null, P: null, s: 0, lane: 0, sStop: -1, toRoad: false } as const
  return { z: 0, x: 0, v: 0, vd: v6, v6, len, w, type, col, brake: false, dead: 0, honk: false, ...onRoad }
}

/** A fork serves as a junction without lights, legs or cross street. */
function forkJunction(gore: Gore): Intersection {
  gore.fit ??= { IF: gore.GF, zStop: gore.z, zEnd: gore.z, dir: null, gore } as Intersection
  return gore.fit
}

export const oncomingSpawning = {
  /** How many are wanted now: fewer where less of the road around is two-way. */
  oncWant(): number {
    const { world, p } = this
    const samples = (ONC_BEHIND + ONC_LOOK) / SAMPLE
    let twoWay = 0
    for (let i = 0; i < samples; i++) if (isOpenTwoWay(world.segAt(p.z - ONC_BEHIND + i * SAMPLE))) twoWay++
    return twoWay && Math.round((this.density() * ONC_K * twoWay) / samples)
  },

  oncFill(z0: number, z1: number): void {
    const want = this.oncWant()
    for (let tries = 0; tries < 4 * want && this.onc.length < want; tries++) this.oncSpawn(z0 + this.oncR() * (z1 - z0))
  },

  /** The player has turned into another street: it fills while its road is laid. */
  oncNewStreet(it: Intersection): void {
    const { trafficState: traffic } = this
    traffic.fillT = FILL_T
    traffic.fillZ = it.zEnd + FILL_FROM
  },

  /** Replaces what is missing, at the end of a step. */
  oncRefill(dt: number): void {
    const { p, oncR: R, trafficState: traffic } = this
    if (traffic.fillT > 0) {
      traffic.fillT -= dt
      const looks = Math.cos(this.worldHeading() - this.world.frame(traffic.fillZ, frame).th) > LOOKS_DOWN
      this.oncFill(Math.max(traffic.fillZ, looks ? p.z + UNNOTICED : 0), p.z + FILL_TO)
    }
    if (R() >= REFILL * dt || this.onc.length >= this.oncWant()) return
    if (R() >= 0.5) {
      const z = p.z + between(R, FAR_END)
      // Whether it is noticed is asked only where there is road: the question would lay it.
      if (this.world.segAt(z) && !this.isNoticed(z) && this.oncSpawn(z)) return
    }
    if (!this.oncEmerge()) this.oncGore()
  },

  /** Tries to add a car with its front at `z`, on the open road. */
  oncSpawn(z: number): boolean {
    const { world, oncR: R } = this
    if (!isOpenTwoWay(world.segAt(z)) || world.inInter(z, JUNCTION_ROOM)) return false
    const car = oncCar(this.carType(z, R), R)
    const tail = z + car.len
    if (!isOpenTwoWay(world.segAt(tail)) || world.inInter(tail, JUNCTION_ROOM)) return false
    car.lane = car.type === 'bus' || car.type === 'truck' || R() < OUTER_LANE ? 1 : 0
    car.x = ONC_X[car.lane]
    if (!this.oncFree(car.x, z - ROOM, tail + ROOM)) return false
    car.z = z
    car.vd = car.v6 * this.limK(z - 25, z)
    // No faster than it can stop, for a queue, a corner or a light.
    const it = this.oncNext(z)
    const ahead = this.oncLeader(car, it)
    car.v = Math.min(STARTS * car.vd, allowSpeed(ahead.gap, ahead.v))
    if (it && (!oIn(it) || isTurned(it) || light(it, this.t) !== 'g'))
      car.v = Math.min(car.v, allowSpeed(z - it.zEnd - ONC_STOP, 0))
    this.onc.push(car)
    return true
  },

  /** Where the two-way road begins nobody can come straight on: a car turns in from the cross street. */
  oncEmerge(): boolean {
    const { p, t, oncR: R } = this
    const isAhead = ({ zStop }: Intersection) => zStop - p.z >= EMERGE.ahead && zStop - p.z <= ONC_LOOK
    const it = this.world.inters.find(one => !one.dir && isAhead(one) && oIn(one) && !oS(one) && one.inL !== false)
    if (!it || light(it, t) !== 'g' || it.cross.some(car => !isFarOut(it, car))) return false
    if (lightLeft(it, t) < Math.min(EMERGE.green, 0.8 * greenOf(it))) return false
    const lane = R() < 0.5 ? 1 : 0
    const x = ONC_X[lane]
    if (!this.oncFree(x, it.zStop - HEADWAY, it.zStop + 3)) return false
    if (this.onc.some(other => other.it === it && other.s < HEADWAY)) return false
    const car = oncCar(this.carType(it.zStop, R), R)
    // Both lanes turn about one centre.
    const radius = EXIT.R.y - C.LANE * lane
    const way = path(-EMERGE.from, radius, Math.PI / 2, [
      [x - radius + EMERGE.from, 0],
      [(Math.PI / 2) * radius, 1 / radius],
      [car.len + 2, 0],
    ])
    const place = this.oncomingBox({ ...car, it, P: way })
    const eye = this.playerPose()
    if (distance(place, eye) < UNNOTICED && !isBehindHouses(this.world, p.z, it.zStop, eye, place)) return false
    return this.comeOnPath(car, it, lane, way, EMERGE.v)
  },

  /** A street that ends at the ramp to a highway gets its cars from the fork's straight branch, far out in the fog. */
  oncGore(): boolean {
    const { p, oncR: R } = this
    const isAhead = ({ z }: Gore) => z >= p.z && z - p.z <= ONC_LOOK && z + FORK_START - p.z >= FAR_END[0]
    const gore = this.world.gores.find(g => g.kind === 'on' && !g.dir && g.ow && isAhead(g))
    if (!gore) return false
    const it = forkJunction(gore)
    const lane = R() < 0.5 ? 1 : 0
    const x = ONC_X[lane]
    if (this.onc.some(other => other.it === it && Math.abs(other.x - x) < 1 && other.s < HEADWAY)) return false
    const car = oncCar(this.carType(gore.z, R), R)
    return this.comeOnPath(
      car,
      it,
      lane,
      path(x, FORK_START, Math.PI, [[FORK_START + car.len + 2, 0]]),
      STARTS * car.vd,
    )
  },

  comeOnPath(car: OncomingCar, it: Intersection, lane: 0 | 1, P: JunctionPath, v: number): true {
    this.onc.push(Object.assign(car, { it, P, lane, x: ONC_X[lane], v, toRoad: true }))
    return true
  },
} satisfies TrafficRoom
