// On the map of seven cities stations are searched along the roads that one can drive, and the way there is a navigation like
// any other. The one that it interrupts goes on afterwards.
import { cityMap, type MapNavigation, type MapStop } from '../map/loaded'
import type { NavPosition, RoutePlan } from '../map/routes/types'
import { drivesOnMap, type MapDriver } from '../sim/map-state'
import { C } from '../world/constants'
import type { EnergyStation, RoadRect } from '../world/stations/station'
import type { World } from '../world/world'
import { range } from './consumption'
import { quote } from './refuelling'
import type { EnergyRoom } from './state'
import { type NearStations, type StationEntry, typeLabel } from './stations'
import { compatible } from './vehicles'

/** The station that the player drives to. */
export interface StationGoal {
  stop: MapStop
  /** of the last search: m of road to the stop, negative behind it, null on another road */
  left: number | null
  near: NearStations | null
  /** as soon as its stretch of road is built, and that road */
  station: EnergyStation | null
  world: World | null
  version: number
  approached: boolean
  arrived: boolean
  /** m, where the car came back onto the road */
  exitZ: number | null
}

/** A navigation that goes on when the way to the station has ended. */
export interface Interrupted extends Pick<MapNavigation, 'dest' | 'opts' | 'away'> {
  /** where its way was worked out last */
  tried?: string
}

/** m around the car in which built stations are looked up */
const BUILT = { behind: 60, ahead: 180 }
const HERE = { behind: 30, ahead: 60 }
const NEAR_GOAL = { behind: 150, ahead: 250, station: 120 }
/** m after which the driver has left a station behind: past its ends, back on the road, past a stop that was never built */
const LEFT = { ends: 12, road: 20, unbuilt: 60 }

const groundOf = (station: EnergyStation): RoadRect => (station.layoutVersion === 2 ? station.bounds : station.zone)

/** The car is still on the road from which the navigation led back. */
function leadBack(sim: MapDriver, { dest, opts, away }: Interrupted, at: NavPosition | null): boolean {
  const plan = away && at?.edge === away ? cityMap()?.routing.planBack(at, dest, opts) : null
  if (!plan) return false
  sim.navFollow(plan, opts, away)
  sim.emit('toast', `已恢复导航：去${dest.name}`, 'info')
  return true
}

export const onMap = {
  energyNearOnMap(): NearStations {
    const { p, world } = this
    const { profile, level, nav } = this.energy!
    const built = world.energyStations(p.z - BUILT.behind, p.z + BUILT.ahead)
    const usable = built.filter(({ kind }) => compatible(kind, profile))
    const here =
      usable.find(station => this.energyInStation(station)) ??
      usable.find(({ z }) => z >= p.z - HERE.behind && z < p.z + HERE.ahead) ??
      null
    const left = range(this.energy!, profile).km
    const found = cityMap()?.routing.stationsAhead(this) ?? []
    const ahead = found.map(({ stop, distanceM, needKm, onRoute }): StationEntry => {
      const { id, name, kind, venue } = stop
      const station = built.find(one => one.id === id) ?? null
      return {
        id,
        name,
        kind,
        typeLabel: typeLabel(kind),
        distanceM,
        compatible: true,
        fullPriceMinor: quote(profile, level, 1, venue).priceMinor,
        navigated: id === nav,
        z: station?.z ?? null,
        station,
        needKm,
        reachable: needKm <= left,
        onRoute,
        routeSearch: true,
        stop,
      }
    })
    return { ahead, here, v: world.version }
  },

  energyNavOnMap(id: string): boolean {
    const { energyState: state } = this
    const stop = this.energyNearInfo(true).ahead.find(station => station.id === id)?.stop
    const routing = cityMap()?.routing
    if (!stop || !routing || !drivesOnMap(this)) return false
    const before = this.nav
    if (!this.navTo(routing.energyDestination(stop))) return false
    state.goal = {
      stop,
      left: null,
      near: null,
      station: null,
      world: null,
      version: 0,
      approached: false,
      arrived: false,
      exitZ: null,
    }
    if (before && before.dest.kind !== 'station') {
      state.interrupted = before
      state.resumes = null
    }
    if (this.energyStationFlow()) this.energyPauseListen(stop, 'navigation')
    return true
  },

  /** The station is no goal any more; the navigation still leads there. */
  energyCancelOnMap(): void {
    const { energyState: state } = this
    state.goal = null
    if (state.interrupted) state.resumes = state.interrupted
    state.interrupted = null
    if (this.nav?.dest.kind === 'station' && drivesOnMap(this)) this.navCancel()
    if (this.energyStationFlow() && this.energy!.listenPause?.reason === 'navigation') this.energyResumeListen()
  },

  /** The driver sets out for another place: the way to the station ends, and nothing goes on after it. */
  energyAbandonOnMap(): void {
    if (!this.energy?.nav) return
    this.energyEndNav()
    this.energyState.interrupted = null
    this.energyCancelOnMap()
  },

  /** What goes on after the station leads elsewhere now. @param plan null where the way is still to be found */
  energyGoOnTo({ dest, opts, away }: Interrupted, plan: RoutePlan | null): void {
    this.energyState.interrupted = plan && { dest, opts, plan, away, i: 0, reroutes: 0 }
    this.energyState.resumes = plan ? null : { dest, opts, away }
  },

  /** What goes on after the station begins where the car is now. */
  energyKeepPace(plan: RoutePlan, i: number): void {
    Object.assign(this.energyState.interrupted!, { plan, i })
  },

  /** Whether an interrupted navigation still has a purpose. */
  energyMayResume(): boolean {
    return !this.over && !this.ending
  },

  /** Goes on with the navigation that the way to a station interrupted: tried anew on every other road. */
  energyResumeOnMap(): void {
    const { energyState: state } = this
    state.goal = null
    state.interrupted = null
    const goal = state.resumes
    if (!goal) return
    if (!drivesOnMap(this) || this.nav || !this.energyMayResume()) {
      state.resumes = null
      return
    }
    const at = this.navAt()
    const place = `${at?.edge}:${at?.node}`
    if (goal.tried === place) return
    const isFirst = goal.tried === undefined
    goal.tried = place
    if (leadBack(this, goal, at) || this.navTo(goal.dest, goal.opts)) state.resumes = null
    else if (isFirst) this.emit('toast', `算不出去${goal.dest.name}的路，导航已取消`, 'bad')
  },

  /** Whether the driver has left the station behind; then it is no goal any more. */
  energyPassedOnMap(near: NearStations): boolean {
    const goal = this.energyState.goal
    if (!goal) return false
    if (goal.near !== near) this.energyLookForGoal(goal, near)
    const { p } = this
    const { station, left } = goal
    if (this.energyInStation(station)) {
      goal.arrived = true
      goal.exitZ = null
      return false
    }
    goal.exitZ = goal.arrived && Math.abs(p.x) <= C.HALF ? (goal.exitZ ?? p.z) : null
    if (!goal.approached && !goal.arrived) return false
    let isPassed = left !== null && left < -LEFT.unbuilt
    if (station) {
      const { z0, z1 } = groundOf(station)
      const isBack = goal.exitZ !== null && Math.abs(p.z - goal.exitZ) > LEFT.road
      isPassed = p.z > z1 + LEFT.ends || (goal.arrived && p.z < z0 - LEFT.ends) || isBack
    }
    if (isPassed) this.energyCancelNav()
    return isPassed
  },

  energyLookForGoal(goal: StationGoal, near: NearStations): void {
    const { p, world } = this
    const map = cityMap()
    const at = map?.world.locate(world, p.z)
    const left = (at && map?.routing.stopLeft(at, goal.stop)) ?? null
    goal.near = near
    goal.left = left
    if (left !== null && left >= 0) goal.approached = true
    if (goal.world !== world || goal.version !== world.version) goal.station = null
    goal.world = world
    goal.version = world.version
    if (left === null || left <= -NEAR_GOAL.behind || left >= NEAR_GOAL.ahead) return
    const around = world.energyStations(p.z - NEAR_GOAL.station, p.z + NEAR_GOAL.station)
    goal.station = around.find(({ id }) => id === goal.stop.id) ?? goal.station
  },
} satisfies EnergyRoom
