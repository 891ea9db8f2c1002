// Energy stations of the city road. None of this draws from the road's or the scenery's stream: a station's kind comes
// from a hash of its place, so stations change neither the road nor what else stands beside it.
import { C } from '../constants'
import { nearEdge, type RoadsideObject } from '../roadside-objects'
import type { Segment } from '../segments'
import type { World } from '../world'
import { type EnergyStation, type StationKind, type Supply, stationOf, supplies } from './station'

/** Each supply is found again after at most `GAP` m; a station up to `REACH` m away makes another one needless. */
const GAP = 4000
const REACH = 4500
/** m, from its centre: the road a kerbside station needs, and one with a forecourt */
const KERB_REACH = 20
export const FORECOURT_REACH = 38
/** m behind a junction that its own scenery furnishes */
const EXIT = C.STUB * C.SEG

/** A number of 32 bits for a place beside the road. */
export function stationHash(seed: number, segment: number, side: number): number {
  let h =
    Math.imul(seed ^ 0x6a09e667, 0x9e3779b1) ^ Math.imul(segment, 0x85ebca6b) ^ Math.imul(side > 0 ? 1 : 2, 0xc2b2ae35)
  h = Math.imul(h ^ (h >>> 16), 0x7feb352d)
  h = Math.imul(h ^ (h >>> 15), 0x846ca68b)
  return (h ^ (h >>> 16)) >>> 0
}

const stationName = (kind: StationKind, road: string): string =>
  `${kind === 'charge' ? '顺路快充' : '顺路能源'} · ${road || '城区'}站`

/** Where a car stops for a station without a forecourt. */
export const kerbZone = (z: number, reach = 8): EnergyStation['zone'] => ({
  z0: z - reach,
  z1: z + reach,
  u0: C.LANE / 2 + 0.15,
  u1: C.HALF - 0.1,
})

const isPlain = (s: Segment): boolean => !s.hw && !s.bridge && !s.tunnel && !s.inter && !s.openR && !s.energyDock

export const stationCoverage = {
  /** The station of a gas-station cell centred at `z`. */
  station(z: number, side: number): EnergyStation {
    const i = Math.floor(z / C.SEG)
    const roll = stationHash(this.seed, i, side) % 100
    const kind = roll < 50 ? 'fuel' : roll < 85 ? 'combo' : 'charge'
    return {
      id: `st-${i}-${side}`,
      kind,
      venue: 'city',
      name: stationName(kind, this.road),
      z,
      zone: kerbZone(z),
      side: 1,
    }
  },

  /** The stations between two positions of the road that is there, in road order. */
  energyStations(z0: number, z1: number): EnergyStation[] {
    const found: EnergyStation[] = []
    if (this.energyVersion !== 1) return found
    for (let k = Math.max(0, Math.floor(z0 / C.SEG) - 6 - this.first); k < this.segs.length; k++) {
      const { z, sp } = this.segs[k]
      if (z > z1 + 10) break
      for (let i = 0; i < sp.length; i++) {
        const st = stationOf(sp[i])
        if (st && st.z >= z0 && st.z <= z1 && !found.includes(st)) found.push(st)
      }
    }
    return found.sort((a, b) => a.z - b.z)
  },

  /** Whether a car can stop at a kerbside station at `z`. */
  energyStationSafe(z: number): boolean {
    return this.energyRoomAt(z, KERB_REACH, isPlain)
  },

  /** Whether the road leaves room for a forecourt at `z`. */
  energyCityLayoutSafe(z: number): boolean {
    const isFree = (s: Segment): boolean => isPlain(s) && s.kind === 0 && !s.tunnelApproach && !s.energyCityStation
    return this.energyRoomAt(z, FORECOURT_REACH, isFree) && !this.isJunctionExit(z - FORECOURT_REACH)
  },

  /** Whether a junction's exit draws its own houses, trees and sidewalk at `z`. */
  isJunctionExit(z: number): boolean {
    return this.inters.some(it => z >= it.zEnd && z < it.zEnd + EXIT)
  },

  energyRoomAt(z: number, reach: number, suits: (s: Segment) => boolean): boolean {
    for (let i = Math.floor((z - reach) / C.SEG); i <= Math.floor((z + reach) / C.SEG); i++) {
      const s = this.segs[i - this.first]
      if (!s || !suits(s)) return false
    }
    return !this.energyBlocked(z - reach, z + reach, C.LANE / 2)
  },

  /** Whether something between `z0` and `z1` reaches to the right of `u`. */
  energyBlocked(z0: number, z1: number, u: number): boolean {
    return this.obst.some(o => o.x + o.w / 2 > u && o.z < z1 && o.z + o.len > z0)
  },

  /** Sees to the stations of the newly laid segments `first` to `last`. */
  energyFill(first: number, last: number): void {
    if (this.lite) return
    if (this.energyStationVersion === 1) this.energyCover(first, last)
    this.energyCityLayouts(first, last)
  },

  /** Puts a station where fuel or charging would be too far away. Every segment remembers the last of each. */
  energyCover(first: number, last: number): void {
    const forecourts = this.taxiStationLayoutVersion === 2
    const fits = (z: number): boolean => (forecourts ? this.energyCityLayoutSafe(z) : this.energyStationSafe(z))
    const usable = this.energyStations((first - 6) * C.SEG, (last + 1) * C.SEG).filter(
      st => st.venue === 'sa' || st.layoutVersion === 2 || fits(st.z),
    )
    const before = this.segs[first - 1 - this.first]
    let fuel = before?.energyFuelZ ?? 0
    let charge = before?.energyEvZ ?? 0
    let next = 0
    for (let i = first; i <= last; i++) {
      const s = this.segs[i - this.first]
      const z = s.z + C.SEG / 2
      for (; next < usable.length && usable[next].z <= z; next++) {
        const st = usable[next]
        if (supplies(st, 'fuel')) fuel = Math.max(fuel, st.z)
        if (supplies(st, 'charge')) charge = Math.max(charge, st.z)
      }
      if (z - Math.min(fuel, charge) >= GAP && z >= first * C.SEG + 40 && fits(z)) {
        const covered = (supply: Supply, latest: number): boolean =>
          z - latest < GAP || usable.some((st, k) => k >= next && supplies(st, supply) && st.z <= latest + REACH)
        if (!covered('fuel', fuel) || !covered('charge', charge)) {
          this.energyFallback(z, first, last)
          fuel = z
          charge = z
        }
      }
      s.energyFuelZ = fuel
      s.energyEvZ = charge
    }
  },

  /** Makes room on the right at `z`, within segments `first` to `last`, for a station that serves everyone. */
  energyFallback(z: number, first: number, last: number): EnergyStation {
    const st: EnergyStation = { ...this.station(z, 1), kind: 'combo', name: stationName('combo', this.road) }
    const gone = new Set<RoadsideObject>()
    for (let i = Math.floor((z - 10) / C.SEG); i <= Math.floor((z + 10) / C.SEG); i++) {
      const s = this.segs[i - this.first]
      s.gR = 3
      for (const o of s.sp) if (yields(o)) gone.add(o)
    }
    for (let i = first; i <= last; i++) {
      const s = this.segs[i - this.first]
      if (s.sp.some(o => gone.has(o))) s.sp = s.sp.filter(o => !gone.has(o))
    }
    const seed = stationHash(this.seed, Math.floor(z / C.SEG), 1)
    const mark = { energyFallback: st.id }
    const box = {
      t: 'box',
      side: 1,
      z: z - 8,
      z0: z - 8,
      z1: z + 8,
      L: 1,
      seed,
      col: 2,
      sc: seed % 6,
      ...mark,
    } as const
    this.span({ ...box, st: 'canopy', u0: 13.25, d: 9, h0: 4.8, h: 5.6 })
    this.span({ ...box, st: 'mart', u0: 24.75, d: 8, h0: 0, h: 4.4 })
    this.at({ t: 'pump', side: 1, z, u: 15.55, kind: 'pump', ...mark })
    this.at({ t: 'pump', side: 1, z, u: 19.95, kind: 'charger', ...mark })
    this.at({ t: 'gsign', side: 1, z: z - 8.8, u: 10.95, station: st, ...mark })
    return st
  },
} satisfies ThisType<World>

/** What makes room for a station: all on the right but signs and lamps. */
const yields = (o: RoadsideObject): boolean =>
  o.t !== 'sign' && o.t !== 'guide' && o.t !== 'wsign' && o.t !== 'lamp' && nearEdge(o) > C.HALF
