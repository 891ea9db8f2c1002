// The stations around and ahead of the car: which there are, which bay is meant, and whether the driver may refuel there.
import type { MapStop } from '../map/loaded'
import { boxOverlap } from '../sim/contact/boxes'
import { C } from '../world/constants'
import type { DriveInStation, EnergyStation, RoadRect, StationBay, Supply } from '../world/stations/station'
import { quote } from './refuelling'
import type { EnergyRoom } from './state'
import { compatible, type EnergyProfile } from './vehicles'
import type { StationAhead, StationKind } from './view'

/** m ahead that are searched: further only while nothing suitable is found */
const LOOK_AHEAD = 6000
const LOOK_FAR = 12_000
/** segments that are laid for a search at a time */
const PIECE = 40
/** m before and behind the car in which a station is at hand: behind, forecourts are longer than kerbside bays */
const HERE_RANGE = 60
const PASSED = { driveIn: 30, kerbside: 12 }
const BEHIND = 60
/** half the length of a kerbside bay */
const BAY_HALF = 8
/** From this level down every station ahead shows its bay, */
export const SHOW_ZONE_LEVEL = 0.6
/** once it is so near (m). */
export const ZONE_RANGE = 150
const ZONE_COLOR = 'rgba(140, 200, 90, 0.40)'
/** s between two searches */
const SEARCH_EVERY = 0.25

/** m/s, rad, and m from a bay's left edge */
const STANDING = 0.3
const STRAIGHT = 0.26
const BAY_EDGE = 0.6
/** m by which a bay is larger than it looks */
const GENEROUS = 0.1

const TYPE: Readonly<Partial<Record<StationKind, string>>> = {
  fuel: '加油站',
  charge: '充电站',
  combo: '油电综合站',
  sa: '服务区',
  sa_fuel: '服务区加油站',
  sa_ev: '服务区充电区',
}
export const typeLabel = (kind: StationKind): string => TYPE[kind] ?? '补能站'

/** A station ahead; without a record while its stretch of the map's road is not built. */
export interface StationEntry extends StationAhead {
  z: number | null
  station: EnergyStation | null
  /** km of fuel or charge that the way there takes, on the map */
  needKm?: number
  stop?: MapStop
}

export interface NearStations {
  ahead: StationEntry[]
  here: EnergyStation | null
  /** the road's version */
  v: number
}

const isDriveIn = (station: EnergyStation): station is DriveInStation => station.layoutVersion === 2
const supplyOf = ({ kind }: Pick<EnergyProfile, 'kind'>): Supply => (kind === 'ev' ? 'charge' : 'fuel')
const contains = ({ z0, z1, u0, u1 }: RoadRect, z: number, u: number): boolean =>
  z >= z0 && z <= z1 && u >= u0 && u <= u1

export const stations = {
  /** Road position up to which the search may lay road; 0 forbids it: the way of an order is planned on the road there is. */
  energySearchLimit(): number {
    return this.order || this.offer ? 0 : Number.POSITIVE_INFINITY
  },

  /** Whether every station ahead shows its bay, however full the vehicle is. */
  energyShowAll(): boolean {
    return false
  },

  /** Whether road may be laid for the search: only when the driver asks for it. */
  energyMaySearch(): boolean {
    const isAsked = this.energyState.isListOpen || !!this.energy!.nav
    return isAsked && this.world.taxiStationLayoutVersion === 2 && this.energySearchLimit() > 0
  },

  /** Lays a piece of the road that the search wants to see; false when none is missing. */
  energySearchRoad(): boolean {
    const { world, p } = this
    const last = Math.floor(Math.min(p.z + this.energyState.look, this.energySearchLimit()) / C.SEG) + 1
    const laid = world.last()
    if (laid < last) world.ensure(Math.min(last, laid + PIECE))
    return world.last() > laid
  },

  /** Kilometres of road at once would stop the picture: what a search did not need for its answer comes step by step. */
  energySearchOn(): void {
    this.energyState.isLaying &&= this.energyMaySearch() && this.energySearchRoad()
  },

  /** Between two road positions. Kerbside stations that are still to become forecourts, or to go, don't count. */
  energyUsable(from: number, to: number): EnergyStation[] {
    const { world } = this
    const found = world.energyStations(from, to)
    return world.taxiStationLayoutVersion === 2 ? found.filter(st => st.venue !== 'city' || isDriveIn(st)) : found
  },

  /** A scan of thousands of metres: the second is made only when the first finds nothing suitable. */
  energyStationsAhead(): EnergyStation[] {
    const { world, p, energyState: search } = this
    const driveIn = world.taxiStationLayoutVersion === 2
    const limit = this.energySearchLimit() || p.z + LOOK_AHEAD
    const from = p.z - (driveIn ? BEHIND : PASSED.kerbside)
    const find = () => this.energyUsable(from, Math.min(p.z + (driveIn ? search.look : LOOK_AHEAD), limit))
    if (!this.energyMaySearch()) return find()
    const suits = ({ z, kind }: EnergyStation) => z >= p.z && compatible(kind, this.energy!.profile)
    const findWithin = (distance: number) => {
      search.look = distance
      let found = find()
      while (!found.some(suits) && this.energySearchRoad()) found = find()
      return found
    }
    search.isLaying = true
    const found = findWithin(LOOK_AHEAD)
    return found.some(suits) ? found : findWithin(LOOK_FAR)
  },

  /** @param anew also when the last search is still fresh */
  energyNearInfo(anew = false): NearStations {
    const { energyState: search } = this
    const known = search.near
    const isFresh = known?.v === this.world.version && this.t - search.nearT < SEARCH_EVERY
    if (known && isFresh && !anew) return known
    const found = this.world.mapWorld ? this.energyNearOnMap() : this.energyNearOnRoad()
    search.near = found
    search.nearT = this.t
    return found
  },

  energyNearOnRoad(): NearStations {
    const { p } = this
    const { profile } = this.energy!
    const isFlowing = this.energyStationFlow()
    const ahead: StationEntry[] = []
    let here: EnergyStation | null = null
    for (const station of this.energyStationsAhead()) {
      const distance = station.z - p.z
      const passed = isDriveIn(station) ? PASSED.driveIn : PASSED.kerbside
      if (isFlowing && this.energyInStation(station)) here = station
      else if (!here && compatible(station.kind, profile) && distance > -passed && distance < HERE_RANGE) here = station
      if (distance >= 0) ahead.push(this.energyEntry(station, distance))
    }
    return { ahead, here, v: this.world.version }
  },

  energyEntry(station: EnergyStation, distance: number): StationEntry {
    const { profile, level, nav } = this.energy!
    const { id, name, kind, venue, z } = station
    return {
      id,
      name,
      kind,
      typeLabel: typeLabel(kind),
      distanceM: Math.round((distance * this.distanceScale) / 10) * 10,
      compatible: compatible(kind, profile),
      fullPriceMinor: quote(profile, level, 1, venue).priceMinor,
      navigated: id === nav,
      z,
      station,
    }
  },

  /** The nearest station ahead that serves this vehicle. */
  energyNearest(): StationEntry | null {
    return this.energyNearInfo(true).ahead.find(station => station.compatible) ?? null
  },

  energyInStation(station: EnergyStation | null): boolean {
    if (!station) return false
    const { p, world } = this
    if (isDriveIn(station)) return world.energyCityStationAt(p.z, p.x)?.id === station.id
    if (station.venue === 'sa') return contains(station.zone, p.z, p.x)
    return this.energyStationFlow() && this.energyTouches(station.zone)
  },

  /** Whether the car's body reaches into a bay. */
  energyTouches({ z0, z1, u0, u1 }: RoadRect): boolean {
    const middle = this.poseAt({ z: (z0 + z1) / 2, x: (u0 + u1) / 2, psi: 0 })
    const bay = { x: middle.x, z: middle.z, th: middle.th, len: z1 - z0 + GENEROUS, w: u1 - u0 + GENEROUS }
    return boxOverlap(this.playerBox(), bay)
  },

  /** The bay of a forecourt for this vehicle: the one it touches before any other. */
  energyBay(station: EnergyStation): StationBay | null {
    if (!isDriveIn(station)) return null
    const supply = supplyOf(this.energy!.profile)
    const bays = station.bays.filter(({ kind, kinds = [kind] }) => kinds.includes(supply))
    return bays.find(({ zone }) => this.energyTouches(zone)) ?? bays[0] ?? null
  },

  /** Why the driver's business does not let him refuel now; '' when it does. */
  energyBlocked(): string {
    const { offer, order } = this
    if (offer) return '先处理新订单'
    const chase = order?.chase?.state
    if (chase === 'on' || chase === 'waiting') return '跟车中不能补能'
    const isFree = !order || order.stage === 'pickup' || order.stage === 'trip'
    return isFree ? '' : '先完成当前上下车'
  },

  energyCanOpen(station: EnergyStation | null): { ok: boolean; reason: string } {
    const reason = station ? this.energyRefusal(station) : ''
    return { ok: !!station && !reason, reason }
  },

  /** What has to be done first; '' when refuelling may begin. */
  energyRefusal(station: EnergyStation): string {
    const { p, world } = this
    const { profile } = this.energy!
    const isEv = profile.kind === 'ev'
    const inFlow = isDriveIn(station) || this.energyStationFlow()
    if (inFlow && !compatible(station.kind, profile)) {
      return `本站不支持这辆车，请选择${isEv ? '充电站' : '加油站'}`
    }
    const blocked = this.energyBlocked()
    if (blocked) return blocked
    if (world.inInter(p.z, 0)) return '路口内不能补能'
    const area = isEv ? '绿色充电区' : '绿色加油区'
    if (station.venue === 'sa') {
      if (!this.energyTouches(station.zone)) return `靠右碰到${area}`
    } else if (inFlow) {
      const bay = this.energyBay(station)
      if (!this.energyTouches(bay?.zone ?? station.zone)) return bay ? `靠近${area}` : '靠右碰到绿色补能区'
    } else {
      const place = this.energyParking(station)
      if (place) return place
    }
    return Math.abs(p.v) > STANDING ? '先停稳' : ''
  },

  /** How the car has to be moved to stand in a kerbside bay. */
  energyParking({ z, zone }: EnergyStation): string {
    const { p } = this
    const off = p.z - z
    const metres = Math.max(1, Math.round(Math.abs(off) - BAY_HALF))
    if (off < -BAY_HALF) return `再往前 ${metres} 米`
    if (off > BAY_HALF) return `再往后 ${metres} 米`
    if (p.x < zone.u0 + BAY_EDGE || p.x > zone.u1) return '靠右停进绿色补能框'
    return Math.abs(p.psi) > STRAIGHT ? '车身摆正一些' : ''
  },

  /** The bay that is painted on the ground now. */
  energyShownBay(): RoadRect | null {
    const { p } = this
    const { level, profile, nav } = this.energy!
    const { ahead, here } = this.energyNearInfo()
    const showsAll = level <= SHOW_ZONE_LEVEL || this.energyShowAll()
    const isFlowing = this.energyStationFlow()
    for (const { station, compatible: serves, navigated } of ahead) {
      if (!station || !serves || station.z - p.z > ZONE_RANGE) continue
      const isMeant = showsAll || isFlowing || navigated || station.venue === 'sa'
      if (isMeant) return this.energyBay(station)?.zone ?? station.zone
    }
    if (!here || !compatible(here.kind, profile)) return null
    const isMeant = showsAll || here.id === nav || (isFlowing && this.energyInStation(here))
    return isMeant ? (this.energyBay(here)?.zone ?? here.zone) : null
  },

  energyPaintBay(): void {
    const bay = this.energyShownBay()
    const shown = this.energyZone
    if (bay && shown && bay.z0 === shown.z0 && bay.u0 === shown.u0) return
    this.energyZone = bay && { ...bay, col: ZONE_COLOR }
  },
} satisfies EnergyRoom
