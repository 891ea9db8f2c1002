// Taking stations off the road again. Other worlds may share the segments, so whatever changes is a copy.
import { C } from '../constants'
import type { RoadsideObject } from '../roadside-objects'
import type { Segment } from '../segments'
import type { World } from '../world'
import { type DriveInStation, type EnergyStation, stationOf } from './station'

/** m around a freight warehouse: no station may be built, and none that could stand elsewhere stays */
const DOCK = 90
const DOCK_CLEARING = 110

/** m around its middle within which all of a kerbside station stands */
export const KERBSIDE = 40

type Test = (o: RoadsideObject) => boolean

export const stationRemoval = {
  segmentsBetween(z0: number, z1: number): Segment[] {
    const index = (z: number): number => Math.max(0, Math.floor(z / C.SEG) - this.first)
    return this.segs.slice(index(z0), index(z1) + 1)
  },

  /** Puts a changed copy in a segment's place. */
  replaceSegment(s: Segment, change: Partial<Segment>): Segment {
    const copy = { ...s, ...change }
    this.segs[s.i - this.first] = copy
    return copy
  },

  /** Takes objects off a segment and marks it, so that it is drawn again. */
  thinSegment(s: Segment, isGone: Test, mark: string): Segment {
    const energyCityLayoutStamp = (s.energyCityLayoutStamp ?? '') + mark
    return this.replaceSegment(s, { sp: s.sp.filter(o => !isGone(o)), energyCityLayoutStamp })
  },

  /** Takes away a kerbside station's sign, pumps and canopy. Its shop stays a shop. */
  energyDrop(st: EnergyStation): void {
    const isGone: Test = o => {
      if (stationOf(o) === st) return true
      if ((o.t !== 'pump' && o.t !== 'box') || o.side !== 1 || o.energyCity) return false
      if (o.t === 'pump') return o.z === st.z
      return o.st === 'canopy' && Math.abs((o.z0 + o.z1) / 2 - st.z) < 0.01
    }
    for (const s of this.segmentsBetween(st.z - KERBSIDE, st.z + KERBSIDE)) {
      if (s.sp.some(isGone)) this.thinSegment(s, isGone, `-${st.id}-off`)
    }
  },

  /** Takes away all that belongs to the stations with these ids. */
  energyRemove(ids: Set<string>, mark: string): void {
    if (!ids.size) return
    const isNamed = (id: unknown): boolean => ids.has(id as string)
    const isGone: Test = o =>
      isNamed(stationOf(o)?.id) ||
      ('energyFallback' in o && isNamed(o.energyFallback)) ||
      ('energyCity' in o && isNamed(o.energyCity)) ||
      (o.t === 'energy-city-ground' && isNamed(o.layout.id))
    for (const s of this.segs) {
      const isInside = isNamed(s.energyCityStation?.id)
      if (!isInside && !s.sp.some(isGone)) continue
      const copy = this.thinSegment(s, isGone, mark)
      if (isInside) delete copy.energyCityStation
    }
  },

  /** A station went without a successor: the road behind it counts from the one before. */
  energyForget(st: EnergyStation): void {
    const i = Math.floor(st.z / C.SEG) - this.first
    const { energyFuelZ = 0, energyEvZ = 0 } = this.segs[i - 1] ?? {}
    for (const s of this.segs.slice(Math.max(0, i))) {
      const isFuel = s.energyFuelZ === st.z
      const isCharge = s.energyEvZ === st.z
      if (isFuel || isCharge) this.replaceSegment(s, { ...(isFuel && { energyFuelZ }), ...(isCharge && { energyEvZ }) })
    }
  },

  /** The road was cut at `z`: no forecourt may reach beyond. */
  energyCityCut(z: number): void {
    const cut = new Set<DriveInStation>()
    for (const { energyCityStation: st } of this.segs) if (st && st.bounds.z1 > z) cut.add(st)
    this.energyRemove(new Set([...cut].map(st => st.id)), '-cut')
    for (const st of cut) this.energyForget(st)
  },

  /** A freight warehouse comes to `z`: stations make way and are made up for elsewhere. */
  energyStationDock(z: number): void {
    if (this.energyStationVersion !== 1) return
    for (let i = Math.floor((z - DOCK) / C.SEG); i <= Math.floor((z + DOCK) / C.SEG); i++) {
      const s = this.segs[i - this.first]
      if (s) s.energyDock = 1
    }
    let from = z - 120
    const ids = new Set<string>()
    for (const o of this.segs.flatMap(s => s.sp)) {
      if (o.t !== 'gsign' || !o.station || Math.abs(o.station.z - z) >= DOCK_CLEARING) continue
      if (!o.energyFallback && o.station.layoutVersion !== 2) continue
      ids.add(o.station.id)
      // A station that was moved has left its first shop behind, under its first id.
      if (o.energyFallback) ids.add(o.energyFallback)
      from = Math.min(from, o.station.z - 40)
    }
    this.energyRemove(ids, '-dock')
    this.energyFill(Math.max(this.first, Math.floor(from / C.SEG)), this.last())
  },
} satisfies ThisType<World>
