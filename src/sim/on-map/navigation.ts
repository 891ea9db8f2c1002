// Following a route on the map: keeping step with the car, arriving, and planning anew when it has gone another way. It only
// guides: no fare depends on it, and it is never saved.
import { r1 } from '../../core/math'
import { network } from '../../map/network/build'
import { isIntercity } from '../../map/network/legs'
import { destination } from '../../map/routes/destinations'
import { STOP_BEHIND } from '../../map/routes/lines'
import { plan, planBack } from '../../map/routes/plan'
import { stationDirect } from '../../map/routes/stops'
import type {
  MapGoal,
  MapNavigation,
  NavPosition,
  NodeLeg,
  PlanOptions,
  RoutePlan,
  StopGoal,
} from '../../map/routes/types'
import { next, say } from '../../map/routes/wording'
import type { MapDriver, MapOwner, MapView } from '../map-state'
import { cameBy, landmarkFrom, leadOf, locateCar, navPosition } from './position'
import { stationStart } from './stations'

/** s between two checks; a plan is searched at most that often */
const CHECK = 0.25
/** m around the car in which it may stand in the station that it drives to */
const AT_STATION = 60
const REROUTE_PRIORITY = 2

export const MAP_VIEWS: readonly MapView[] = ['near', 'city', 'all']

/** The first step from the current one on that comes to this junction by this leg; -1 when there is none. */
export function stepAt({ plan, i }: MapNavigation, { node, leg }: Partial<NodeLeg>): number {
  for (let k = i; k < plan.steps.length; k++) if (plan.steps[k].node === node && plan.steps[k].inLeg === leg) return k
  return -1
}

/** The car is on the goal's own street: on its side of it, or near its landmark. */
function isThere(sim: MapDriver, goal: MapGoal, at: NavPosition): boolean {
  if (goal.kind === 'city' || at.edge !== goal.edge) return false
  if (goal.kind === 'spot') return !goal.near || !!landmarkFrom(sim, goal)?.isNear
  return goal.kind === 'depot' && cameBy(locateCar(sim), goal)
}

function hasArrived(sim: MapDriver, { dest, plan, i, away }: MapNavigation, at: NavPosition): boolean {
  if (dest.kind === 'city') return at.from === dest.node && i === plan.steps.length - 1
  if (dest.kind !== 'station') return !(away && dest.kind === 'depot') && isThere(sim, dest, at)
  if (at.edge !== dest.edge) return false
  const around = sim.world.energyStations(sim.p.z - AT_STATION, sim.p.z + AT_STATION)
  return around.some(station => station.id === dest.id && sim.energyInStation(station))
}

function directPlan(sim: MapDriver, goal: StopGoal, at: NavPosition, margin: number): RoutePlan | null {
  const start = stationStart(sim, locateCar(sim)!, at, goal, margin)
  return start && stationDirect(at, goal, start.left)
}

function end(sim: MapOwner): void {
  sim.nav = null
  sim.mapState.here.world = null
}

function arrive(sim: MapOwner, nav: MapNavigation): void {
  const { id, kind, name } = nav.dest
  end(sim)
  if (kind === 'station') sim.emit('toast', `已到${name}，停进绿色补能区`, 'good')
  else if (sim.navArrive) sim.navArrive(nav)
  else {
    sim.emit('toast', `导航结束：到${name}了`, 'good')
    sim.emit('trip-nav', { arrived: id })
  }
}

function change(nav: MapNavigation, route: RoutePlan, reroutes = 0): void {
  nav.plan = route
  nav.i = 0
  nav.reroutes += reroutes
}

function reroute(sim: MapOwner, nav: MapNavigation, at: NavPosition): void {
  const route = planBack(at, nav.dest, nav.opts)
  if (!route) {
    end(sim)
    sim.emit('toast', `算不出去${nav.dest.name}的路，导航已取消`, 'bad')
    return
  }
  const news = route.loose && !nav.plan.loose ? '这里不在这单的线路上，导航先带你回去' : '已重新规划'
  change(nav, route, 1)
  const action = next(route, 0, at.edge, leadOf(at))
  const words = action && action.kind !== 'arrive' ? say(route, action) : null
  sim.emit('toast', words ? `${news}：${words.label}${words.tip && ` · ${words.tip}`}` : news, 'info')
  if (sim.order) sim.navVoice('nav_reroute', REROUTE_PRIORITY)
}

/** Plans the last stretch to an energy stop, and the way round once it was missed. False before that stretch. */
function keepsToStop(sim: MapDriver, nav: MapNavigation, at: NavPosition): boolean {
  const { dest } = nav
  const direct = dest.kind === 'station' && directPlan(sim, dest, at, STOP_BEHIND)
  if (!direct && !nav.plan.direct) return false
  const route = direct || plan(at, dest)
  if (route) change(nav, route, direct ? 0 : 1)
  return true
}

function keepToRoute(sim: MapOwner, nav: MapNavigation, at: NavPosition): void {
  const { dest } = nav
  // Along the landmark's loop either way is right.
  if (dest.kind === 'spot' && dest.near && at.edge === dest.edge) return
  const bound = nav.plan.loose && plan(at, dest, nav.opts)
  if (bound) {
    change(nav, bound)
    sim.emit('toast', '回到这单的线路上了，照线路导航', 'good')
  } else if (stepAt(nav, at) !== nav.i) reroute(sim, nav, at)
}

export const following = {
  /** Null off the network. Screens ask often: the answer of the last step holds while nothing has moved. */
  navAt(): NavPosition | null {
    const { z, world, version, at } = this.mapState.here
    return world === this.world && z === this.p.z && version === world.version ? at : navPosition(this)
  },

  /** Moves the route's step on, to the junction that the car comes to next. */
  navSync(): NavPosition | null {
    const {
      nav,
      world,
      mapState: { here },
    } = this
    here.world = nav && world
    if (!nav) return null
    here.z = this.p.z
    here.version = world.version
    here.at = navPosition(this)
    if (here.at) nav.i = Math.max(nav.i, stepAt(nav, here.at))
    return here.at
  },

  /** False for an unknown id and where there is no way; the navigation that runs goes on then. */
  navTo(place: string | MapGoal, opts: PlanOptions | null = null): boolean {
    const dest = typeof place === 'string' ? destination(place) : place
    if (!dest) return false
    if (dest.kind !== 'station') this.energyAbandonOnMap()
    const at = this.navAt()
    if (!at) return false
    const km = (metres: number) => r1((metres * this.distanceScale) / 1000)
    const landmark = landmarkFrom(this, dest)
    const justAhead = landmark?.isAhead && !landmark.isNear
    if (justAhead || isThere(this, dest, at)) {
      const way =
        justAhead && `就在这条${network().edge(at.edge)!.name}上，往前开 ${km(landmark.metres)} 公里就到${dest.name}`
      end(this)
      this.emit('toast', way || `已经在${dest.name}了`, 'info')
      return true
    }
    const route = (dest.kind === 'station' && directPlan(this, dest, at, 0)) || planBack(at, dest, opts)
    if (!route) return false
    this.navFollow(route, opts)
    const start = route.loose ? '这里不在这单的线路上，先带你回去 · ' : '开始导航：'
    this.emit('toast', `${start}去${dest.name} · 约 ${Math.max(0.1, km(route.meters))} 公里`, 'info')
    return true
  },

  /**
   * Follows a plan, without a word.
   * @param away the goal's street, when the car is on it and has to come round again
   */
  navFollow(plan: RoutePlan, opts: PlanOptions | null = null, away: string | null = null): void {
    this.nav = { dest: plan.dest, plan, i: 0, reroutes: 0, opts, away }
    this.mapState.checkIn = 0
    this.energyForgetNear()
  },

  navCancel(): void {
    // It keeps the route that the stop interrupted, and comes back here.
    if (this.energy?.nav && this.nav?.dest.kind === 'station') this.energyCancelNav()
    else {
      end(this)
      this.energyForgetNear()
    }
  },

  navTick(position?: NavPosition | null): void {
    const at = position === undefined ? this.navSync() : position
    const { nav } = this
    if (!nav || !at) return
    if (nav.away !== at.edge) nav.away = null
    if (hasArrived(this, nav, at)) arrive(this, nav)
    else if (!keepsToStop(this, nav, at)) keepToRoute(this, nav, at)
  },

  /** An arrival doesn't wait for the next check: the phone would draw a route that is over. */
  navStep(dt: number): void {
    const { nav, mapState } = this
    if (!nav) return
    const at = this.navSync()
    mapState.checkIn -= dt
    if (mapState.checkIn > 0 && !(at && hasArrived(this, nav, at))) return
    mapState.checkIn = CHECK
    this.navTick(at)
  },

  navMapAuto(): MapView {
    return isIntercity(network().edge(locateCar(this)?.edge)) ? 'all' : 'near'
  },

  navMapView(): MapView {
    return this.mapState.mapPick ?? this.navMapAuto()
  },

  navMapToggle(): void {
    const view = MAP_VIEWS[(MAP_VIEWS.indexOf(this.navMapView()) + 1) % MAP_VIEWS.length]
    this.mapState.mapPick = view === this.navMapAuto() ? null : view
  },

  /** The phone's map follows the road again. */
  navMapReset(): void {
    this.mapState.mapPick = null
  },

  /** Tells when the car has come into a city from outside; a drive that begins in one has not. */
  cityStep(): void {
    const tag = this.world.segAt(this.p.z)?.tripAt
    if (!tag) return
    const before = this.mapState.tag
    this.mapState.tag = tag
    if (tag.k === 'city' && before?.k === 'exit' && before.city === tag.city) this.emit('map-city', { city: tag.city })
  },
} satisfies ThisType<MapOwner>
