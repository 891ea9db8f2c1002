// Where a vehicle may be at a station with a forecourt. A car has the exact areas with their slanted kerbs; a long body
// has all of the station and a right boundary that widens and narrows slowly, so that no kerb ever traps it.

import { clamp } from '../../core/math'
import { C } from '../constants'
import type { World } from '../world'
import { RIGHT } from './forecourt'
import type { DriveInStation, EnergyStation, RoadRect, StationArea, StationBay } from './station'

/** m before a station where the boundary begins to widen, and behind it where it is back at the kerb */
const BODY_HEAD = 10
const BODY_TAIL = 25
/** m outwards per metre along the road */
const BODY_HEAD_SLOPE = 1
const BODY_TAIL_SLOPE = 0.35
/** segments around a position whose stations can widen the road there */
const BODY_REACH = Math.ceil(((RIGHT - C.HALF) / BODY_TAIL_SLOPE + 40) / C.SEG)
/** of the line into a bay, m to the side per metre along the road */
const APPROACH_SLOPE = 0.45

/** m: a point on a slanted kerb is inside */
const ROUNDING = 1e-9

/** A long body stands on the widened stretch before or behind a station. */
const MOUTH = { mouth: true } as const

/** How far a point lies outside a rectangle that is `margin` larger on every side, along the worse axis. */
function stationRectOutside(r: RoadRect, z: number, u: number, margin: number): number {
  return Math.max(0, r.z0 - margin - z, z - r.z1 - margin, r.u0 - margin - u, u - r.u1 - margin)
}

function stationCutOutside(area: StationArea, z: number, u: number): number {
  let out = -Infinity
  for (const { a, b, c } of area.cuts) out = Math.max(out, a * z + b * u - c)
  return out
}

/** 0 or less inside the area grown by `margin`. */
export function stationAreaOutside(area: StationArea, z: number, u: number, margin: number): number {
  return Math.max(stationRectOutside(area, z, u, margin), stationCutOutside(area, z, u) - margin)
}

/** About the smallest move that brings a point into an area grown by `margin`. */
export function energyStationAreaNearest(
  area: StationArea,
  z: number,
  u: number,
  margin: number,
): { z: number; u: number } {
  const to = { z, u }
  for (let pass = 0, moved = true; moved && pass < 6; pass++) {
    moved = false
    to.z = clamp(to.z, area.z0 - margin, area.z1 + margin)
    to.u = clamp(to.u, area.u0 - margin, area.u1 + margin)
    for (const { a, b, c } of area.cuts) {
      const out = a * to.z + b * to.u - c - margin
      if (out <= 0) continue
      to.z -= a * out
      to.u -= b * out
      moved = true
    }
  }
  return { z: to.z - z, u: to.u - u }
}

export interface BayApproach {
  /** where the line leaves the middle of the right lane, and where it has reached the bay */
  start: number
  end: number
  /** lateral middle of the bay */
  u: number
  /** where the car stops */
  stop: number
}

/** The way from the lane into a bay: early enough to reach the outer one in front of the inner one's island. */
export function energyBayApproach(st: EnergyStation, bay?: StationBay | null): BayApproach | null {
  if (st.layoutVersion !== 2 || !bay) return null
  const { z0, z1, u0, u1 } = bay.zone
  const u = (u0 + u1) / 2
  const end = z0 + 1.5
  const start = Math.min(st.entrances[0].road, Math.max(st.bounds.z0 + 1, end - (u - C.LANE) / APPROACH_SLOPE))
  return { start, end, u, stop: (z0 + z1) / 2 }
}

export const stationSpace = {
  /** The station on whose drivable areas a point lies. */
  energyCityStationAt(z: number, u: number): DriveInStation | null {
    if (this.taxiStationLayoutVersion !== 2 || u <= C.HALF) return null
    const st = this.segAt(z)?.energyCityStation
    return st?.areas.some(area => stationAreaOutside(area, z, u, 0) <= ROUNDING) ? st : null
  },

  /** How far a point lies outside what a car may drive on: the road, and the station beside it. */
  energyStationPointOutside(z: number, u: number, margin: number): number {
    let out = Math.max(0, u - C.HALF - margin, -C.HALF - this.owAt(z) - margin - u)
    if (this.taxiStationLayoutVersion !== 2 || u <= C.HALF) return out
    // The corner of a car may already be past the station's last segment.
    const st =
      this.segAt(z)?.energyCityStation ??
      this.segAt(z - C.SEG)?.energyCityStation ??
      this.segAt(z + C.SEG)?.energyCityStation
    if (st) for (const area of st.areas) out = Math.min(out, stationAreaOutside(area, z, u, margin))
    return out
  },

  /** The right boundary of the road for long bodies. */
  energyBodyRightLimit(z: number): number {
    let limit: number = C.HALF
    if (this.taxiStationLayoutVersion !== 2) return limit
    const at = Math.floor(z / C.SEG) - this.first
    let before = this.segs[at - BODY_REACH - 1]?.energyCityStation
    for (let k = at - BODY_REACH; k <= at + BODY_REACH; k++) {
      const st = this.segs[k]?.energyCityStation
      if (st && st !== before) {
        const { z0, z1, u1 } = st.bounds
        const opening = C.HALF + (z - (z0 - BODY_HEAD)) * BODY_HEAD_SLOPE
        const closing = C.HALF + (z1 + BODY_TAIL - z) * BODY_TAIL_SLOPE
        limit = Math.max(limit, Math.min(u1, opening, closing))
      }
      before = st
    }
    return limit
  },

  /** The station in which a long body stands, or the widened road beside one. */
  energyBodyStationAt(z: number, u: number): DriveInStation | typeof MOUTH | null {
    if (this.taxiStationLayoutVersion !== 2 || u <= C.HALF) return null
    const st = this.segAt(z)?.energyCityStation
    if (st && z >= st.bounds.z0 && z <= st.bounds.z1 && u <= st.bounds.u1) return st
    return u <= this.energyBodyRightLimit(z) ? MOUTH : null
  },
} satisfies ThisType<World>
