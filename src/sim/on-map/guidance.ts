// What the strip on the phone says of a route: the next thing to do, how far away it is, and what comes after it.
import { network } from '../../map/network/build'
import { STOP } from '../../map/network/measures'
import { STOP_BEHIND } from '../../map/routes/lines'
import { isHub, speed } from '../../map/routes/trips'
import type { MapGuidance, MapNavigation, NavPosition, PlanStep, RoutePlan, StopGoal } from '../../map/routes/types'
import { type GuidanceAction, next, say } from '../../map/routes/wording'
import { FRONT } from '../contact/boxes'
import type { MapDriver } from '../map-state'
import { landmarkFrom, leadOf, locateCar } from './position'
import { inServiceArea, stationStart, stationTurnIn } from './stations'

/**
 * The part of the answer that differs from one last stretch to another; lastStretch fills in the
 * rest.
 */
type Words = Pick<MapGuidance, 'dir' | 'd' | 'label' | 'tip'>

const speedOn = (edge: string): number => speed(network().edge(edge)!)

/** The goal lies `left` m ahead on the car's own road. */
function lastStretch(
  { dest }: MapNavigation,
  { node, leg, edge }: NavPosition,
  left: number,
  words: Words,
): MapGuidance {
  // One road's speed holds for all of `left`, since no other road comes before the goal.
  return { dest, kind: 'arrive', ...words, next: null, left, secs: left / speedOn(edge), node, leg }
}

function toStop(sim: MapDriver, nav: MapNavigation, stop: StopGoal, at: NavPosition): MapGuidance {
  // The margin is the one that keepsToStop uses, so strip and navigation agree on when a stop
  // counts as missed. The reroute words stand until the next check has planned the way round.
  const start = stationStart(sim, locateCar(sim)!, at, stop, STOP_BEHIND)
  if (!start)
    return {
      ...lastStretch(nav, at, 0, { dir: 'S', d: 0, label: '正在重新规划', tip: '已驶离补能路线' }),
      kind: 'reroute',
    }
  // A negative distance shows as 0, which keeps secs from going below zero too.
  const left = Math.max(0, start.left)
  // Here `d` counts to the ramp but `left` to the stop itself. Once the car is in the area, the
  // plain words further down take over.
  if (stop.venue === 'sa' && !inServiceArea(sim)) {
    return lastStretch(nav, at, left, {
      dir: 'R',
      d: Math.max(0, start.entry),
      label: `靠右进入${stop.name}`,
      tip: '服务区入口',
    })
  }
  const turnIn = stop.venue === 'city' && stationTurnIn(sim, stop)
  if (!turnIn)
    return lastStretch(nav, at, left, { dir: 'S', d: left, label: `前往${stop.name}`, tip: '右侧绿色补能区停稳' })
  return lastStretch(nav, at, left, {
    dir: 'R',
    d: turnIn.d,
    label: '右转进站',
    tip: `照地上的线开进绿色${turnIn.charge ? '充电区' : '加油区'}`,
  })
}

/** m from the car's front to the stop line: on the road once that is laid, and until then by the map. */
function toStopLine(sim: MapDriver, { node, inLeg }: PlanStep, toCentre: number): number {
  // The same node and leg can come up again on a way round. A decided junction therefore counts
  // only while the car is in it, any other only while it is undecided.
  const it = sim.world.inters.find(
    it => it.mapNode === node && it.mapLeg === inLeg && (it.dir ? it === sim.junction?.it : sim.isUndecided(it)),
  )
  // Map lengths run to the junction's centre, and the line lies STOP before that. Close by this
  // may be negative; alongRoute clamps it.
  if (!it) return toCentre - STOP
  return it.dir ? 0 : it.zStop - (sim.p.z + FRONT)
}

function after(plan: RoutePlan, action: GuidanceAction): MapGuidance['next'] {
  // The search starts one step behind the action's own, or it would find the same action again.
  const following = action.kind === 'arrive' ? null : next(plan, action.i + 1)
  if (!following) return null
  const { label, tip } = say(plan, following)
  return { dir: following.step.dir ?? 'end', text: following.kind === 'turn' && tip ? `${label} · ${tip}` : label }
}

function alongRoute(sim: MapDriver, { dest, plan, i }: MapNavigation, at: NavPosition): MapGuidance | null {
  const lead = leadOf(at)
  const action = next(plan, i, at.edge, lead)
  if (!action) return null
  let left = lead
  let secs = lead / speedOn(at.edge)
  // `lead` covers the rest of the present road, the steps what follows: a lead of 200 m and steps
  // of 500 and 300 make 1000. A step without an edge adds metres but no time.
  for (const { edge, len } of plan.steps.slice(i)) {
    left += len
    if (edge) secs += len / speedOn(edge)
  }
  const { step, kind } = action
  const way = lead + action.meters
  // A hub is measured to its node, not to a stop line. A fork that is passed but undecided stays
  // at 0.
  const d = Math.max(0, isHub(step.node) ? way : toStopLine(sim, step, way))
  return {
    dest,
    kind,
    dir: step.dir,
    d,
    ...say(plan, action),
    next: after(plan, action),
    left,
    secs,
    node: step.node,
    leg: step.inLeg,
  }
}

export const guidance = {
  /** @param asked another navigation than the one that runs: the one that waits for an energy stop */
  navGuide(asked?: MapNavigation | null): MapGuidance | null {
    const nav = asked ?? this.nav
    const at = nav && this.navAt()
    if (!nav || !at) return null
    const { dest } = nav
    // Only a direct plan has the stop on the present road; until then a station is led to like
    // other goals.
    if (dest.kind === 'station' && nav.plan.direct) return toStop(this, nav, dest, at)
    const metres = landmarkFrom(this, dest)?.metres
    // Compared with undefined because 0 m is a valid distance.
    if (metres === undefined) return alongRoute(this, nav, at)
    return lastStretch(nav, at, metres, {
      dir: 'S',
      d: metres,
      label: `顺着${network().edge(at.edge)!.name}开`,
      tip: `到${dest.name}`,
    })
  },
} satisfies ThisType<MapDriver>
