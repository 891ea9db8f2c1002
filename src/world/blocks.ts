// One block of the city: a street of 250 to 645 m that may bend and climb, then a junction. The road stream `rs` decides
// all that shapes the road, in exactly this order: one draw more or less changes every later street.
import { clamp, ease } from '../core/math'
import { rng } from '../core/random'
import { C, TWO_P } from './constants'
import { emptyFrame } from './frames'
import { type Intersection, intersection, intersectionSegment } from './junction'
import { SIGN_U } from './limits'
import { ROADS } from './names'
import type { RoadsideKinds } from './roadside-objects'
import { markParking, type Obstacle } from './segments'
import type { World } from './world'

/** The shape of a street, in segments counted from its first one. */
interface StreetShape {
  len: number
  /** the exit scenery of the junction before draws the street up to here */
  st0: number
  /** height at the end, m */
  y1: number
  curve(k: number): number
  /** height at the end of segment `k`, m */
  height(k: number): number
}

/** Up to here a street's bends add up to at most 70°, rad. */
const MAX_TURN = 1.22
const MAX_GRADE = 0.08

export const blocks = {
  /** A small part of the work that `block` would do first. True once nothing of it is left. */
  prepareBlock(): boolean {
    return true
  },

  /** The next stretch of road, with the energy stations that it needs. */
  block(): void {
    const first = this.last() + 1
    if (this.plan) {
      // Only the approach street may have oncoming lanes.
      if (this.plan.k !== 'app') this.ow = 0
      this.hwBlock()
    } else {
      this.cityBlock()
    }
    this.energyFill(first, this.last())
  },

  cityBlock(): void {
    const i0 = this.last() + 1
    const shape = this.streetShape()
    const { len, st0 } = shape
    const cross = this.crossName()
    const sign = this.laneSegments(shape, cross)
    const candidate = this.parkCar(i0, len, st0)
    this.perhapsRoadWorks(i0, len, st0)
    const it = this.layJunction(cross, shape.y1)
    this.street(i0 + st0, len - st0)
    this.limBlock(i0, len + 6, st0 + 4, sign, it.seed)
    this.carve(i0 + 40, i0 + len - 24)
    this.decideRoads(it)
    if (candidate) this.obst.splice(this.obst.indexOf(candidate), 1)
  },

  streetShape(): StreetShape {
    const draw = this.rs
    const y0 = this.lastY
    const len = 50 + Math.floor(draw() * 80)
    const form = draw()
    const radius = 150 + draw() * 350
    const sign = draw() < 0.5 ? -1 : 1
    let y1 = draw() < 0.45 ? y0 : clamp(y0 + (draw() * 2 - 1) * 12, -16, 16)

    // Behind a junction the road stays flat as far as the junction's exits are drawn.
    const climb0 = this.after ? C.STUB_ROAD : 0
    const climb1 = Math.max(climb0, Math.round(len * 0.85))
    const rise = (climb1 - climb0) * C.SEG * MAX_GRADE
    y1 = y0 + clamp(y1 - y0, -rise, rise)

    const st0 = this.after ? C.STUB : 0
    const bend0 = Math.max(st0 + 2, Math.round(len * 0.1))
    const bend1 = len - 12
    const window = bend1 - bend0
    const bends = form < 0.2 || window < 12 ? 0 : form < 0.6 || window < 44 ? 1 : 2
    const arc = bends === 2 ? window / 2 : window
    let strength = (25 / radius) * sign
    // The ends of an arc ease in and out: it turns three quarters of a full one.
    if ((Math.abs(strength) / 5) * arc * 0.75 > MAX_TURN) strength = (sign * MAX_TURN * 5) / (arc * 0.75)
    const envelope = (u: number): number => (u < 0.25 ? ease(u / 0.25) : u > 0.75 ? ease((1 - u) / 0.25) : 1)

    return {
      len,
      st0,
      y1,
      curve(k) {
        if (!bends || k < bend0 || k >= bend1) return 0
        const u = (k - bend0) / window
        if (bends === 1) return strength * envelope(u)
        return u < 0.5 ? strength * envelope(2 * u) : -strength * envelope(2 * u - 1)
      },
      height: k => y0 + (y1 - y0) * ease((k - climb0) / Math.max(1, climb1 - climb0)),
    }
  },

  /** A street never crosses one of its own name. */
  crossName(): string {
    const i = Math.floor(this.rs() * ROADS.length)
    return ROADS[i] === this.road ? ROADS[(i + 1) % ROADS.length] : ROADS[i]
  },

  /** Lays the street up to its junction; returns its limit sign. */
  laneSegments({ len, st0, curve, height }: StreetShape, cross: string): RoadsideKinds['sign'] {
    let sign!: RoadsideKinds['sign']
    for (let k = 0; k < len; k++) {
      const s = this.add(curve(k), height(k), 0)
      if (k >= len - 8) s.solid = true
      if (k === len - 4) s.arrow = true
      if (k === st0 + 4) {
        sign = { t: 'sign', u: SIGN_U, z: s.z }
        s.sp.push(sign)
      }
      // Here the junction's exit scenery has its own lamps.
      if (k < st0) s.sp = []
      if (k === len - 30) s.sp.push({ t: 'guide', u: 6.25, road: this.road, cross, z: s.z })
      if (st0 && this.ow) {
        if (k < 8) s.solidO = true
        if (k === 0) s.stopO = true
      }
    }
    return sign
  },

  /**
   * Perhaps a car parked in the right lane. One that won't stay is returned: it takes part in all decisions about its
   * block and is taken away at the end.
   */
  parkCar(i0: number, len: number, st0: number): Obstacle | null {
    const draw = this.rs
    const roll = draw()
    if (roll >= 0.55) return null
    const at = st0 + 12 + Math.floor(draw() * Math.max(1, len - 30 - st0))
    const car: Obstacle = markParking({
      kind: 'car',
      z: (i0 + at) * C.SEG + 1,
      x: 3.8,
      v: 0,
      len: 4.5,
      w: 1.8,
      col: Math.floor(draw() * 9),
      type: draw() < 0.3 ? 'suv' : 'car',
      parked: true,
      brake: false,
    })
    this.obst.push(car)
    const stays = roll < (this.roadGen === 1 || this.roadGen === 2 ? 0.35 : 0.2)
    return stays ? null : car
  },

  perhapsRoadWorks(i0: number, len: number, st0: number): void {
    const draw = this.rs
    const length = 30 + Math.floor(draw() * 16)
    const latest = len - 34 - Math.ceil(length / C.SEG)
    const roll = draw()
    if (roll >= 0.3 || latest <= st0 + 20) return
    let lane = (Math.floor(draw() * 3) - 1) * C.LANE
    const z = (i0 + st0 + 18 + Math.floor(draw() * (latest - st0 - 18))) * C.SEG
    const near = (o: Obstacle, gap: number): boolean => o.z < z + length + gap && o.z + o.len > z - gap
    // Between works in the middle and a car at the kerb no bus would get through.
    if (lane === 0 && this.obst.some(o => o.kind === 'car' && o.x > 0 && near(o, 30))) lane = -C.LANE
    const clash = this.obst.some(o => Math.abs(o.x - lane) < 2.5 && near(o, 10))
    if (roll < 0.1 && !clash) this.roadWork(z, lane, length)
  },

  layJunction(cross: string, y: number): Intersection {
    const i0 = this.last() + 1
    const it = intersection({
      id: this.newId(),
      zStop: i0 * C.SEG,
      off: this.rs() * C.CYCLE,
      name: cross,
      road: this.road,
      i0,
      dir: null,
      seed: Math.floor(this.rs() * 1e9),
      dist: this.dist,
    })
    if (this.allGreen) it.allGreen = true
    this.inters.push(it)
    for (let k = 0; k < 6; k++) {
      intersectionSegment(this.add(0, y, 1), it, k)
      if (k === 0) it.IF = this.frame(it.zStop, emptyFrame())
    }
    return it
  },

  /** Perhaps a cutting, bridge or tunnel between two segments: whatever this world has. */
  carve(first: number, last: number): void {
    const version = this.tunnelVersion ?? 0
    const cutting = version >= 2 && this.tunnelRun(first, last, 58, 110)
    if (!cutting && this.bridgeVersion === 1) this.bridgeRun(first, last, 30, 44)
    if (version === 1) this.tunnelRun(first, last, 24, 54)
  },

  /** Which roads behind the junction are two-way, from a stream of the junction's own. */
  decideRoads(it: Intersection): void {
    const draw = rng(it.seed ^ 0x3c6ef372)
    const p = TWO_P[this.dist]
    it.owIn = this.ow
    it.owS = draw() < p ? C.OW : 0
    it.owX = draw() < p ? C.OW : 0
    if (it.owX) it.xd = 0
    // Where only one of the two roads is two-way, its oncoming cars need the cross street to come from or go to.
    else if (!it.owIn !== !it.owS) it.xd = it.owIn ? 1 : -1
    else it.xd = draw() < 0.5 ? 1 : -1
    for (let k = 1; k < 5; k++) this.seg(it.i0 + k).ow = Math.max(it.owIn, it.owS)
    this.seg(it.i0 + 5).ow = it.owS
    this.ow = it.owS
    this.after = true
    it.distO = this.dist
  },
} satisfies ThisType<World>
