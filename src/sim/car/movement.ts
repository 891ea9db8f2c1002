// One step of the player's car along the road. The road helps: it takes over part of its own bends, turns the heading
// back, and its kerb is a soft wall that a car slides along.

import { clamp, wrapAngle } from '../../core/math'
import { C } from '../../world/constants'
import { emptyFrame } from '../../world/frames'
import type { DriveInStation } from '../../world/stations/station'
import type { World } from '../../world/world'
import { MARGIN } from '../edges/boundary-slide'
import { junctionFits } from '../edges/junction-area'
import { plazaSpan, roadRightAt } from '../edges/road-edge'
import { emptyPose } from '../pose'
import type { Player, WorldPose } from '../state'
import { ALIGN } from '../turning/follow-line'
import { TURN_OVER } from '../turning/limits'
import { turnHelp } from './handling'
import type { CarRoom } from './state'

/** per second, how fast the heading returns to the road */
export const ASSIST = 0.9
/** rad, relative to the road */
export const MAX_HEADING = 0.6
/** rad for each metre driven: how fast a heading beyond the limit is eased back under it */
const EASE = 0.1
/** m/s that a car keeps when a boundary has stopped its way ahead: the speedometer shows no speed it doesn't make */
export const CREEP = 0.6
/** m right of the centre line: nothing gets further out */
export const OUTER = C.HALF + C.WALK - 1
/** m beyond the kerb where the middle of a car stops */
const SOFT_KERB = 0.3
/** m beyond the edge that still count as road */
const EDGE_ROOM = 0.35

/** The heading that a vehicle may have after this step: behind a junction it may stand more across the road than `limit`. */
export const headingWithin = (limit: number, { psi, v }: Pick<Player, 'psi' | 'v'>, dt: number): number =>
  Math.max(limit, Math.abs(psi) - EASE * Math.abs(v) * dt)

const road = emptyFrame()
const start = emptyPose()
const tried = emptyPose()

/**
 * The road position after a way of `d` metres, `x` metres beside the centre line: on the inside of a bend that is more
 * of the road. A bend begins and ends within a step, and half a step's error is a jolt.
 */
function advance(world: World, z: number, x: number, d: number): number {
  let left = d
  let at = z
  for (;;) {
    const i = d < 0 ? Math.ceil(at / C.SEG) - 1 : Math.floor(at / C.SEG)
    const share = Math.max(0.25, 1 - (world.seg(i).curve / C.SEG ** 2) * x)
    const end = (d < 0 ? i : i + 1) * C.SEG
    if (Math.abs(left) <= Math.abs(end - at) * share) return at + left / share
    left -= (end - at) * share
    at = end
  }
}

export const movement = {
  /** Moves a car that the player drives; answers whether it stands off the road then. */
  moveTaxi(dt: number, yaw: number): boolean {
    const offRoad = this.roadLeads() ? this.moveCityRoad(dt, yaw) : this.moveManual(dt, yaw)
    this.driftTick(dt, offRoad)
    return offRoad
  },

  /** Whether the car moves along the road; else it moves freely in the world. */
  roadLeads(): boolean {
    const { p, world } = this
    if (this.junction) return false
    if (!this.real()) return !this.inOpenGore() || !this.hwEdge()
    if (this.hwEdge() || Math.cos(p.psi + p.snowSlip) < 0) return false
    return !world.inters.some(({ dir, zStop, zEnd }) => dir && dir !== 'S' && p.z >= zStop - 40 && p.z <= zEnd + 5)
  },

  moveCityRoad(dt: number, yaw: number): boolean {
    const { p, world } = this
    const { x: x0, z: z0 } = p
    const from = this.playerPose(start)
    const curve = world.curveAt(z0) / C.SEG ** 2
    const line = this.lineHere()
    const roadHeading = from.th - p.psi
    if (line) p.psi = wrapAngle(this.followLine(dt, yaw, line, from.th) - roadHeading)
    else this.turnAlongRoad(dt, yaw, curve)

    p.xv = p.v * Math.sin(p.psi + p.snowSlip)
    const x = x0 + p.xv * dt
    const station = world.energyCityStationAt(z0, x) ?? world.energyCityStationAt(z0, x0)
    p.x = this.withinKerbs(x, dt, station, from)
    const along = p.v * dt
    if (this.real() || line) {
      p.z = advance(world, z0, p.x, along * Math.cos(p.psi + p.snowSlip))
    } else {
      p.z += along
    }
    // On a line the heading in the world counts, and the road has turned under the car.
    if (line) p.psi = wrapAngle(roadHeading + p.psi - world.frame(p.z, road).th)
    if (station) this.keepOnPaving(station, from, x0, z0)
    this.noteSweep(from)
    return this.besideRoad()
  },

  turnAlongRoad(dt: number, yaw: number, curve: number): void {
    const { p } = this
    const real = this.real()
    const free = this.turnState.isInside || (!real && this.t < this.contactState.freeUntil)
    const back = free ? 0 : p.psi * ASSIST * Math.min(1, Math.abs(p.v) / 3)
    let turn = yaw - p.v * curve * (real ? 0.85 : 0.45)
    if (this.turnIt && !real) {
      // A wheel that is still turned takes over bit by bit: the view would jerk.
      const help = turnHelp(p.v) * clamp((this.turnIt.zEnd + TURN_OVER - p.z) / TURN_OVER, 0, 1)
      turn = (yaw - p.v * curve) * (1 - help) - p.psi * help * ALIGN
    }
    const most = headingWithin(MAX_HEADING, p, dt)
    p.psi = clamp(p.psi + (turn - back) * dt, -most, most)
  },

  /** Where the car gets that wants to `x`. One that stands beyond the kerb may stay there, and come back. */
  withinKerbs(x: number, dt: number, station: DriveInStation | null, from: WorldPose): number {
    const { p } = this
    const left = this.world.owAt(p.z)
    const highway = this.hwEdge()
    let hi = station ? station.bounds.u1 - 0.9 : OUTER
    let lo = -OUTER - left
    if (highway) ({ lo, hi } = this.plazaBounds(p.z, this.goreLowerLimit(hi, lo, from), hi))
    if (x > hi || x < lo) p.psi *= 0.2
    // Behind a junction the road may be narrower: a car that stands outside then is drawn in, not thrown.
    const pull = Math.max(1.5, 0.3 * Math.abs(p.v)) * dt
    const wanted = clamp(x, Math.min(lo, p.x + pull), Math.max(hi, p.x - pull))
    if (station || highway) return wanted

    const kerb = C.HALF + SOFT_KERB
    const outwards = (wanted > kerb && wanted > p.x) || (wanted < -kerb - left && wanted < p.x)
    if (!outwards) return wanted
    if (Math.abs(p.xv) > 1.2) this.shakeAtLeast(0.12)
    return wanted > 0 ? Math.max(p.x, kerb) : Math.min(p.x, -kerb - left)
  },

  /** A station's kerbs run at a slant: the car slides along them, or loses the part of its move that leads out. */
  keepOnPaving(station: DriveInStation, from: WorldPose, x0: number, z0: number): void {
    const { p } = this
    const allowed = this.roadOutside(from, p.z, MARGIN) + 1e-6
    const fits = () => this.roadOutside(this.playerPose(tried), p.z, MARGIN) <= allowed
    if (fits()) return
    this.noteBlocked()
    if (this.slideStationBoundary(station, from)) return

    const { x, z } = p
    const ways = [
      [x0, z],
      [x, z0],
      [x0, z0],
    ] as const
    const way = ways.findIndex(([wayX, wayZ]) => {
      p.x = wayX
      p.z = wayZ
      return fits()
    })
    if (way < 0 || Math.abs(p.v) > 1.2) this.shakeAtLeast(0.12)
    if (way < 0) {
      this.setPlayerPose(from, z0)
      p.v = p.xv = 0
    } else if (way === 0) {
      p.xv = 0
    } else {
      p.v = clamp(p.v, -CREEP, CREEP)
    }
  },

  /** Whether the car stands beside the road. In an assisted turn the junction's paving decides, not the kerbs. */
  besideRoad(): boolean {
    const { p, world, turnIt } = this
    if (world.energyCityStationAt(p.z, p.x)) return false
    const lo = Math.min(-C.HALF - world.owAt(p.z), plazaSpan(world, p.z)?.lo ?? 0)
    if (p.x <= roadRightAt(world, p.z) + EDGE_ROOM && p.x >= lo - EDGE_ROOM) return false
    const turning = this.turnState.line && turnIt && !this.real() && world.inInter(p.z, 0)
    return !(turning && junctionFits(turnIt, this.playerPose(tried), MARGIN))
  },

  /** Whether the car stands off the road before it moves. */
  standsOffRoad(): boolean {
    const { p, junction } = this
    if (junction) return !junctionFits(junction.it, this.playerPose(tried), MARGIN)
    const { lo, hi } = this.roadEdges()
    if (this.body) return this.bodyOffRoad({ lo, hi })
    const out = p.x > hi + EDGE_ROOM || p.x < lo - EDGE_ROOM
    return out && !this.world.energyCityStationAt(p.z, p.x)
  },

  /** The move of this step as two poses in the world: what the collisions look at. */
  noteSweep(from: WorldPose): void {
    const { moveState: move } = this
    move.sweep ??= { from: emptyPose(), to: emptyPose() }
    const { sweep } = move
    Object.assign(sweep.from, from)
    this.playerPose(sweep.to)
    move.distance = Math.hypot(sweep.to.x - from.x, sweep.to.z - from.z)
  },
} satisfies CarRoom
