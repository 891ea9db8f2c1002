// What a route answers at the junctions of the road: for the arrows, the voice, the blinker and the pin. Where no route leads,
// the answers are those of any road.
import type { CurbTarget } from '../../map/loaded'
import { zOf } from '../../map/road/positions'
import { hubNode } from '../../map/routes/trips'
import type { MapNavigation } from '../../map/routes/types'
import { C } from '../../world/constants'
import type { Gore } from '../../world/highway/route'
import { type Direction, type Intersection, isTurn } from '../../world/junction'
import { FRONT } from '../contact/boxes'
import type { MapDriver, MapOwner } from '../map-state'
import { NAV_D, type NavInstruction, navigation, targetOf } from '../navigation/navigation'
import {
  kerbOf,
  PV_JUNCTIONS,
  PV_TURNS,
  previewLimit,
  type TargetPreview,
  targetPreview,
} from '../navigation/target-preview'
import { stepAt } from './navigation'

/** m behind the car's front that a fork is still announced, and beyond the estimate that a target is looked for */
const FORK_BEHIND = 2
const TARGET_SLACK = 300
/** s behind a decided junction in which no copy of the road is laid: the turn itself already takes the longest frame */
const AFTER_TURN = 0.1

/** The voice knows a fork again by this record. */
const markers = new WeakMap<Gore, Intersection>()

function rampTurn({ world, p }: MapDriver, nav: MapNavigation): NavInstruction | null {
  const front = p.z + FRONT
  let fork: Gore | null = null
  for (const other of world.gores) {
    if (other.hub && !other.dir && other.z > front - FORK_BEHIND && other.z < (fork?.z ?? Infinity)) fork = other
  }
  if (!fork?.hub || fork.z - front > NAV_D) return null
  if (nav.plan.steps[stepAt(nav, { node: hubNode(fork.hub), leg: 0 })]?.dir !== 'R') return null
  if (!markers.has(fork)) markers.set(fork, { zStop: fork.z, IF: fork.GF, dir: null } as Intersection)
  return { it: markers.get(fork)!, d: fork.z - front, dir: 'R', ramp: 'hub' }
}

function junctionTurn(sim: MapDriver): NavInstruction | null {
  const next = sim.navInter()
  const dir = next && !next.it.dir ? sim.routeDir(next.it) : null
  return next && dir && { ...next, dir }
}

/** The route leads to the order's target: not to an energy stop on the way, and not after a car. */
const leadsToOrder = ({ nav, order, energyState }: MapDriver): boolean =>
  !!nav && !energyState.interrupted && !!order && !order.chase

/** Laid roads and their copies have records of their own for a junction. */
const isSame = (a: Intersection, b: Intersection): boolean =>
  a.mapNode === b.mapNode && a.mapLeg === b.mapLeg && a.zStop === b.zStop

/** Turns of the route from a junction on; `first` is one of its steps. */
function turnsLeft(nav: MapNavigation, first: Intersection): number {
  const from = stepAt(nav, { node: first.mapNode, leg: first.mapLeg })
  return nav.plan.steps.reduce((sum, { dir }, k) => (k >= from && isTurn(dir) ? sum + 1 : sum), 0)
}

/** The same preview once some of its turns are taken; null when it began elsewhere. */
function goneOn(known: TargetPreview, first: Intersection, zCap: number): TargetPreview | null {
  const taken = known.turns.findIndex(it => isSame(it, first))
  return taken < 0 ? null : { ...known, turns: known.turns.slice(taken), zs: known.zs.slice(taken), zCap }
}

/** Lays a copy of the road through the turns of the route, up to the kerb. */
function layPreview(
  sim: MapDriver,
  { edge, c, side }: CurbTarget,
  first: Intersection,
  estimate: number,
  zCap: number,
): TargetPreview | null {
  const w = sim.world.shadow(true)
  const turns: Intersection[] = []
  const reach = Math.min(estimate + TARGET_SLACK, zCap)
  let from = first.zStop
  for (let n = 0; n < PV_JUNCTIONS; n++) {
    w.ensure(Math.floor(reach / C.SEG) + 1)
    const z = turns.length ? zOf(w, edge, c, side, turns[turns.length - 1].zStop) : null
    if (z !== null) return { w, z, zs: turns.map(() => z), turns, zCap }
    const it = w.inters.find(other => other.zStop >= from && other.zStop < reach && sim.isUndecided(other))
    if (!it) break
    from = it.zStop + 1
    const dir = sim.routeDir(it)
    if (!isTurn(dir)) continue
    if (turns.length === PV_TURNS) break
    turns.push(w.branch(it, dir))
  }
  return null
}

export const turns = {
  /** Also for the junctions of a copy of the road. */
  routeDir(it: Intersection): Direction | null {
    const { nav } = this
    return (nav && it.mapNode && nav.plan.steps[stepAt(nav, { node: it.mapNode, leg: it.mapLeg })]?.dir) || null
  },

  nextTurn(): NavInstruction | null {
    if (!this.nav) return navigation.nextTurn.call(this)
    const next = junctionTurn(this)
    return next && isTurn(next.dir) ? next : null
  },

  navTurn(): NavInstruction | null {
    const { nav, order } = this
    if (!nav || !order || order.chase) return navigation.navTurn.call(this)
    return this.demo || targetOf(order) === null ? null : (rampTurn(this, nav) ?? junctionTurn(this))
  },

  turnBefore(z: number): Intersection | null {
    if (!leadsToOrder(this)) return navigation.turnBefore.call(this, z)
    return (
      (!this.demo && this.world.inters.find(it => it.zStop < z && this.isUndecided(it) && isTurn(this.routeDir(it)))) ||
      null
    )
  },

  /**
   * Laying the road behind the turns takes longer than a frame has, and it stays the same until there is another route.
   * @param estimate where the target would lie on a road without turns
   */
  navPreview(estimate: number): TargetPreview | null | undefined {
    const { world, order, nav, mapState } = this
    const kerb = order && kerbOf(order)
    if (!nav || !kerb || !leadsToOrder(this)) return targetPreview.navPreview.call(this, estimate)
    const zCap = previewLimit(this.p.z)
    const first = this.turnBefore(Math.min(estimate, zCap))
    if (!first) return { w: world, z: estimate, zs: [], turns: [], zCap }
    if (world.plan || turnsLeft(nav, first) > PV_TURNS) return null
    const { kept } = mapState
    const known = kept?.kerb === kerb && kept.plan === nav.plan && goneOn(kept.preview, first, zCap)
    if (!known && this.t < this.guidanceState.decidedT + AFTER_TURN) return undefined
    const preview = known || layPreview(this, kerb, first, estimate, zCap)
    mapState.kept = preview && { kerb, plan: nav.plan, preview }
    return preview
  },
} satisfies ThisType<MapOwner>
