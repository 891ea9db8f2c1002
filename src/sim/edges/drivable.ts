// How far a pose lies outside the surface that a car may drive on, and the limits that widen it.
import { C } from '../../world/constants'
import { emptyFrame, emptyProjection } from '../../world/frames'
import { HW } from '../../world/highway/constants'
import type { Gore } from '../../world/highway/route'
import { ifLocal } from '../../world/junction-shape'
import { type Box, boxCorners, boxOutline, type GroundPose, taxiBox, vehicleBox } from '../contact/boxes'
import type { Sim } from '../sim'
import { junctionOutside } from './junction-area'
import { plazaSpan, roadRightAt, type Span } from './road-edge'

/** m a car's centre keeps from the kerb of a toll plaza */
const PLAZA_ROOM = 0.9
/** m before a kerb that count as touching it when cars are put somewhere */
const TOUCH = 0.02

const corner = emptyProjection()
const road = emptyFrame()

/** m behind a fork where its branches have parted */
export const noseLength = (fork: Gore): number => HW.noseSegments(fork) * C.SEG

export const drivable = {
  /**
   * Metres by which the car at a world pose lies outside the road near road position `at`.
   * @param fork the straight way of an undecided fork counts as road
   */
  roadOutside(pose: GroundPose, at: number, margin: number, fork = false): number {
    let out = 0
    for (const [x, z] of boxCorners(taxiBox(pose))) {
      this.world.project(x, z, at, corner)
      out = Math.max(out, this.pointOutside(corner.z, corner.u, margin, fork ? pose : null))
    }
    return out
  },

  pointOutside(z: number, u: number, margin: number, fork: GroundPose | null): number {
    const { world } = this
    const s = world.segAt(z)
    const plaza = plazaSpan(world, z)
    if (s && !s.hw && !plaza && world.taxiStationLayoutVersion === 2) {
      return world.energyStationPointOutside(z, u, margin)
    }
    let lo = -C.HALF - world.owAt(z)
    if (fork) lo = this.goreLowerLimit(C.HALF, lo, fork, z)
    if (plaza) lo = Math.min(lo, plaza.lo)
    return Math.max(u - roadRightAt(world, z) - margin, lo - margin - u)
  },

  /**
   * Metres by which a box lies beyond the road near road position `guess`. Who already stands outside may stay as far
   * outside: compare with what was before, and demand 0 only where something is put down anew.
   */
  collisionRoadOutside(box: Box, guess: number): number {
    let out = 0
    for (const [x, z] of boxOutline(box)) {
      this.world.project(x, z, guess, corner)
      out = Math.max(out, this.collisionPointOutside(corner.z, corner.u))
    }
    return out
  },

  collisionPointOutside(z: number, u: number): number {
    const { world, body } = this
    const highway = world.segAt(z)?.hw
    const plaza = plazaSpan(world, z)
    if (!body && !highway && !plaza && world.taxiStationLayoutVersion === 2) {
      const out = world.energyStationPointOutside(z, u, -TOUCH)
      // In the mouth of a station there is no kerb to touch.
      const atKerb = out > 0 && Math.abs(u - C.HALF) < TOUCH
      return atKerb ? Math.min(out, world.energyStationPointOutside(z, C.HALF + TOUCH, -TOUCH)) : out
    }
    let lo = highway ? world.pLAt(z) : -C.HALF - world.owAt(z)
    let hi = body && !highway ? world.energyBodyRightLimit(z) : C.HALF
    if (plaza) {
      lo = Math.min(lo, plaza.lo)
      hi = Math.max(hi, plaza.hi)
    }
    return Math.max(lo - u, u - hi) + TOUCH
  },

  /** The same for the player's vehicle at a pose; in a junction's frame its paving counts. */
  collisionPoseOutside(pose: GroundPose, guess: number): number {
    const { body, junction } = this
    if (junction && !body) return junctionOutside(junction.it, pose, -TOUCH)
    return this.collisionRoadOutside(vehicleBox(pose, body), guess)
  },

  /** Whether the car is where a fork may still be taken either way. */
  nearOpenFork(fork: Gore): boolean {
    const { z } = this.p
    return fork.dir === null && z >= fork.z - 10 && z <= fork.z + noseLength(fork) + 20
  },

  inOpenGore(): boolean {
    return this.world.gores.some(fork => this.nearOpenFork(fork))
  },

  /**
   * While a fork is undecided the road follows its ramp, and the way straight on lies to the left: the left limit moves
   * out to the far edge of that way.
   * @param outer the right limit, as a distance from the middle of a road
   */
  goreLowerLimit(outer: number, lower: number, pose: GroundPose, at?: number): number {
    const z = at ?? this.p.z
    let limit = lower
    for (const fork of this.world.gores) {
      if (!this.nearOpenFork(fork)) continue
      const f = this.world.frame(z, road)
      const { GF } = fork
      const cos = f.rx * GF.rx + f.rz * GF.rz
      if (cos < 0.5 || ifLocal(GF, pose.x, pose.z).y > noseLength(fork) + 2) continue
      limit = Math.min(limit, (-outer - fork.ow - ifLocal(GF, f.x, f.z).x) / cos)
    }
    return limit
  },

  /** The limits, widened where a toll plaza is spread out. */
  plazaBounds(z: number, lo: number, hi: number): Span {
    const plaza = plazaSpan(this.world, z)
    if (!plaza) return { lo, hi }
    return { lo: Math.min(lo, plaza.lo + PLAZA_ROOM), hi: Math.max(hi, plaza.hi - PLAZA_ROOM) }
  },
} satisfies ThisType<Sim>
