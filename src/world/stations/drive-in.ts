// Stations with a forecourt: each kerbside station gets one where it stands, moves a little, or goes.
import { C } from '../constants'
import { endOf, nearEdge, type RoadsideKinds, type RoadsideObject, startOf } from '../roadside-objects'
import type { World } from '../world'
import { FORECOURT_REACH, kerbZone, stationHash } from './coverage'
import { forecourt } from './forecourt'
import { KERBSIDE } from './removal'
import { type DriveInStation, type EnergyStation, supplies } from './station'

/** m: the start of a drive stays clear; how far a station may move */
const START = 120
const MOVE = 200
/** m between two forecourts, and from one to a bus stop */
const APART = 110
const FROM_BUS_STOP = 90
/** m behind a station in which a car merges back into the lanes */
const MERGE = 90
/** m: a forecourt this near makes a station needless that supplies no more */
const NEIGHBOUR = 120
/** m, the roadside that makes way, from the kerb outwards */
const CLEARED = 34
/** m beyond a bay: pumps and posts on its island */
const ISLAND = 0.8

type Sign = RoadsideKinds['gsign']

export const driveInStations = {
  /** Settles the kerbside stations from 300 m before segment `first` to the end of segment `last`. */
  energyCityLayouts(first: number, last: number): void {
    if (this.taxiStationLayoutVersion !== 2 || this.lite) return
    const order = (st: EnergyStation): number => (st.kind === 'combo' ? 0 : 1)
    const listed = this.energyStations(Math.max(0, first - 60) * C.SEG, (last + 1) * C.SEG)
    for (const st of listed.sort((a, b) => order(a) - order(b) || a.z - b.z)) {
      if (st.venue === 'city' && st.layoutVersion !== 2) this.energyCitySettle(st)
    }
  },

  energyCitySettle(st: EnergyStation): void {
    const sign = this.energySign(st)
    if (this.energyCityFits(st.z)) {
      if (sign) this.energyCityLay(st, sign)
    } else if (this.energyCityReplaces(st)) {
      this.energyDrop(st)
    } else if (this.last() > Math.floor((st.z + MOVE + FORECOURT_REACH) / C.SEG)) {
      // Only now is the road there on which the nearest place is looked for.
      const z = this.energyCityPlace(st.z)
      this.energyDrop(st)
      if (z !== null && sign) this.energyCityLay({ ...st, id: `${st.id}-m`, z, zone: kerbZone(z) }, sign)
      else this.energyForget(st)
    }
  },

  energyCityFits(z: number): boolean {
    return (
      z >= START &&
      this.energyCityLayoutSafe(z) &&
      !this.energyBlocked(z - FORECOURT_REACH, z + MERGE, -C.LANE / 2) &&
      !this.busStops?.some(stop => Math.abs(stop.z - z) < FROM_BUS_STOP) &&
      !this.energyCityNear(z, APART)
    )
  },

  /** Whether a forecourt that `suits` lies within `reach` of `z`. */
  energyCityNear(z: number, reach: number, suits: (st: DriveInStation) => boolean = () => true): boolean {
    for (let i = Math.floor((z - reach) / C.SEG); i <= (z + reach) / C.SEG; i++) {
      const st = this.segs[i - this.first]?.energyCityStation
      if (st && Math.abs(st.z - z) < reach && suits(st)) return true
    }
    return false
  },

  /** Whether a forecourt nearby supplies all that `st` does. */
  energyCityReplaces(st: EnergyStation): boolean {
    const needs = (['fuel', 'charge'] as const).filter(supply => supplies(st, supply))
    return this.energyCityNear(st.z, NEIGHBOUR, other => needs.every(supply => supplies(other, supply)))
  },

  /** The nearest place that fits a station, ahead before behind. */
  energyCityPlace(z: number): number | null {
    for (let d = C.SEG; d <= MOVE; d += C.SEG) {
      if (this.energyCityFits(z + d)) return z + d
      if (this.energyCityFits(z - d)) return z - d
    }
    return null
  },

  energySign(st: EnergyStation): Sign | undefined {
    const isSign = (o: RoadsideObject): o is Sign => o.t === 'gsign' && o.station === st
    return this.segmentsBetween(st.z - KERBSIDE, st.z + KERBSIDE)
      .flatMap(s => s.sp)
      .findLast(isSign)
  },

  /** Gives a kerbside station a forecourt. Other worlds may share its records: they stay as they are. */
  energyCityLay(kerbside: EnergyStation, sign: Sign): void {
    const st: DriveInStation = { ...kerbside, ...forecourt(kerbside.z, kerbside.kind, !!this.mapWorld) }
    const { z0, z1 } = st.bounds
    const there = this.segmentsBetween(z0 - 10, z1 + 10).flatMap(s => s.sp)
    const gone = new Set(there.filter(o => isInTheWay(o, z0 - 1, z1 + 1))).add(sign)
    // A long building goes from all of its segments.
    const from = Math.min(z0, ...[...gone].map(startOf))
    const to = Math.max(z1, ...[...gone].map(endOf))
    for (const s of this.segmentsBetween(from - 10, to + 10)) {
      const isInside = s.z >= z0 && s.z < z1
      if (!isInside && !s.sp.some(o => gone.has(o))) continue
      const change = { sp: s.sp.filter(o => !gone.has(o)), energyCityLayoutStamp: st.id }
      this.replaceSegment(s, isInside ? { ...change, energyCityStation: st } : change)
    }
    this.at({ ...sign, z: st.z - 1, u: 8.65, station: st })
    this.furnishForecourt(st, sign.energyFallback ? { energyFallback: sign.energyFallback } : {})
  },

  furnishForecourt(st: DriveInStation, fallback: { energyFallback?: string }): void {
    const { z, bays } = st
    const seed = stationHash(this.seed, Math.floor(z / C.SEG), 1)
    const part = { side: 1, energyCity: st.id, ...fallback } as const
    const box = { t: 'box', L: 1, col: 2, sc: 2, seed, energyKind: st.kind, ...part } as const
    const posts = bays.flatMap(bay => [-2.2, 2.2].map(dz => ({ u: bay.zone.u1 + ISLAND, z: z + dz })))
    this.span({ ...box, st: 'canopy', z: z - 6.5, z0: z - 6.5, z1: z + 6.5, u0: 10.4, d: 13.6, h0: 4.8, h: 5.6, posts })
    this.span({ ...box, st: 'mart', z: z - 6, z0: z - 6, z1: z + 6, u0: 26, d: 7, h0: 0, h: 4.4 })
    for (const bay of bays) {
      const pump = { t: 'pump', u: bay.zone.u1 + ISLAND, ...part } as const
      if (bay.kinds) {
        this.at({ ...pump, z: z - 0.9, kind: 'pump' })
        this.at({ ...pump, z: z + 0.9, kind: 'charger' })
      } else this.at({ ...pump, z, kind: bay.kind === 'fuel' ? 'pump' : 'charger' })
    }
    const { z0, z1 } = st.bounds
    this.span({ t: 'energy-city-ground', z: z0, z0, z1, layout: st, ...fallback })
  },
} satisfies ThisType<World>

/** Whether something on the right would stand on a forecourt from `z0` to `z1`. */
function isInTheWay(o: RoadsideObject, z0: number, z1: number): boolean {
  const u = nearEdge(o)
  return u >= C.HALF && u <= CLEARED && endOf(o) >= z0 && startOf(o) <= z1
}
