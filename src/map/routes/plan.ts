// The quickest way to a goal; to an energy stop, the shortest.

import { Heap } from '../../core/heap'
import { memo, once } from '../../core/memo'
import { network } from '../network/build'
import type { MapEdge } from '../network/types'
import { energyDestination, stopEntry, stopS, stopsAlong } from './stops'
import { isHub, type Move, movesFrom, speed } from './trips'
import type { MapGoal, MapStop, NodeLeg, PlanOptions, PlanStart, PlanStep, RoutePlan } from './types'

/** s for each move out of a junction: of equal ways, the one with fewer turns */
const TURN = { S: 0, R: 5, L: 12 }
/** m/s on a ramp, and from the car to the first junction */
const RAMP_SPEED = (80 / 3.6) * 0.8
const FIRST_SPEED = 10
/** m that a stop's entrance may lie behind and still be reached */
export const ENTRY_SLACK = 3

interface Exit {
  move: Move
  next: State
  /** s for the turn, on the ramp and then along the edge */
  turn: number
  ramp: number
  drive: number
}

interface State extends NodeLeg {
  hub: boolean
  exits(): readonly Exit[]
}

/** The best known way to a state or, without one, to a goal. */
interface Way {
  state: State | null
  secs: number
  meters: number
  /** how it was reached: from where, by which move, and how many m of it */
  before: Way | null
  move: Move | null
  len: number
  final: boolean
}

const exitBy = (move: Move, hub: boolean): Exit => ({
  move,
  next: stateAt(move.to.node)(move.to.leg),
  turn: hub ? 0 : TURN[move.dir],
  ramp: (move.ramp?.len ?? 0) / RAMP_SPEED,
  drive: move.span / speed(move.way.edge),
})

const stateAt: (node: string) => (leg: number) => State = memo((node: string) =>
  memo((leg: number) => {
    const hub = isHub(node)
    return { node, leg, hub, exits: once(() => movesFrom({ node, leg }).map(move => exitBy(move, hub))) }
  }),
)

function isBarred({ kind, road, ring }: MapEdge, { avoid, skip, only, noRing }: PlanOptions): boolean {
  if (avoid?.includes(kind) || (noRing && ring)) return true
  return !!road && (!!skip?.includes(road) || (!!only && !only.includes(road)))
}

const onward = (before: Way, { move, next, turn, ramp, drive }: Exit): Way => ({
  state: next,
  secs: before.secs + ramp + drive + turn,
  meters: before.meters + move.len,
  before,
  move,
  len: move.len,
  final: false,
})

function startAt({ node, leg, d }: PlanStart): Way {
  const meters = Math.max(0, d)
  return {
    state: stateAt(node)(leg),
    secs: meters / FIRST_SPEED,
    meters,
    before: null,
    move: null,
    len: 0,
    final: false,
  }
}

const isOnMap = ({ node }: NodeLeg): boolean => isHub(node) || !!network().node(node)

const leaves = (state: State, move: Move, by?: NodeLeg): boolean => state.node === by?.node && move.outLeg === by.leg

/** The ways to the goal's id or, without a goal, to all energy stops by theirs. */
function search(at: PlanStart, goal: MapGoal | null, options: PlanOptions): Map<string, Way> {
  const toStops = !goal || goal.kind === 'station'
  const cost = (way: Way) => (toStops ? way.meters : way.secs)
  const open = new Heap<Way>()
  const ways = new Map<State, Way>()
  const arrivals = new Map<string, Way>()

  function arrive(id: string, way: Way): void {
    const known = arrivals.get(id)
    if (known && cost(known) <= cost(way)) return
    arrivals.set(id, way)
    if (goal) open.push(cost(way), way)
  }

  function passStops(before: Way, move: Move): void {
    for (const stop of stopsAlong(move.way)) {
      const s = stopS(stop)
      if ((goal && goal.id !== stop.id) || stopEntry(stop) < move.start - ENTRY_SLACK || s > move.start + move.span)
        continue
      const len = (move.ramp?.len ?? 0) + s - move.start
      const secs = before.secs + len / speed(move.way.edge) + TURN[move.dir]
      arrive(stop.id, { state: null, secs, meters: before.meters + len, before, move, len, final: false })
    }
  }

  function follow(before: Way, state: State, exit: Exit): void {
    const { move, next, turn } = exit
    const { edge } = move.way
    if (goal?.kind === 'spot' || goal?.kind === 'depot') {
      if (leaves(state, move, goal) || (goal.kind === 'spot' && leaves(state, move, goal.alt))) {
        arrive(goal.id, {
          state: null,
          secs: before.secs + turn,
          meters: before.meters,
          before,
          move,
          len: 0,
          final: false,
        })
        return
      }
    }
    // Whoever is on a barred motorway may stay on it.
    if (edge.kind === 'spur' || ((!state.hub || move.ramp) && isBarred(edge, options))) return
    if (toStops) passStops(before, move)
    const way = onward(before, exit)
    const known = ways.get(next)
    if (known && (known.final || cost(known) <= cost(way))) return
    ways.set(next, way)
    open.push(cost(way), way)
  }

  if (!isOnMap(at)) return arrivals
  const start = startAt(at)
  ways.set(start.state!, start)
  open.push(cost(start), start)
  for (let way = open.pop(); way?.state; way = open.pop()) {
    const { state } = way
    if (ways.get(state) !== way) continue
    way.final = true
    if (goal?.kind === 'city' && state.node === goal.node) return arrivals.set(goal.id, way)
    for (const exit of state.exits()) follow(way, state, exit)
  }
  return arrivals
}

function planOf(end: Way, dest: MapGoal): RoutePlan {
  const steps: PlanStep[] = []
  if (end.state) steps.push({ node: end.state.node, inLeg: end.state.leg, dir: null, outLeg: null, edge: null, len: 0 })
  for (let way = end; way.before && way.move; way = way.before) {
    const { node, leg } = way.before.state!
    steps.push({
      node,
      inLeg: leg,
      dir: way.move.dir,
      outLeg: way.move.outLeg,
      edge: way.move.way.edge.id,
      len: way.len,
    })
  }
  return { dest, steps: steps.reverse(), meters: end.meters, secs: end.secs }
}

/** Null when there is no way. */
export function plan(at: PlanStart, dest: MapGoal, options?: PlanOptions | null): RoutePlan | null {
  const way = search(at, dest, options ?? {}).get(dest.id)
  return way ? planOf(way, dest) : null
}

/** A drive that is bound to certain roads, and has left them, is led on by any. */
export function planBack(at: PlanStart, dest: MapGoal, options?: PlanOptions | null): RoutePlan | null {
  const bound = plan(at, dest, options)
  if (bound || !(options?.only || options?.recover)) return bound
  const free = plan(at, dest)
  return free && { ...free, loose: true }
}

/** One search for the ways to all energy stops; a plan is put together when it is first asked for. */
export function planToStops(at: PlanStart): (stop: MapStop) => RoutePlan | null {
  const ways = search(at, null, {})
  return memo(stop => {
    const way = ways.get(stop.id)
    return way ? planOf(way, energyDestination(stop)) : null
  })
}

type Distance = Pick<RoutePlan, 'meters' | 'secs'>

/** A search that goes on from question to question. */
function searchOn(at: PlanStart): (goal: NodeLeg) => Distance | null {
  const open = new Heap<Way>()
  const ways = new Map<State, Way>()
  /** the quickest ways to the states of each junction, the first ones first */
  const passed = new Map<string, Way[]>()

  function pass(way: Way): void {
    const state = way.state!
    way.final = true
    const others = passed.get(state.node)
    if (others) others.push(way)
    else passed.set(state.node, [way])
    for (const exit of state.exits()) {
      if (exit.move.way.edge.kind === 'spur') continue
      const known = ways.get(exit.next)
      if (known?.final) continue
      const beyond = onward(way, exit)
      if (known && known.secs <= beyond.secs) continue
      ways.set(exit.next, beyond)
      open.push(beyond.secs, beyond)
    }
  }

  function found({ node, leg }: NodeLeg): Distance | null {
    let best: Distance | null = null
    for (const { state, secs, meters } of passed.get(node) ?? []) {
      const exit = state!.exits().find(({ move }) => move.outLeg === leg)
      if (exit && secs + exit.turn < (best?.secs ?? Infinity)) best = { secs: secs + exit.turn, meters }
    }
    return best
  }

  if (isOnMap(at)) {
    const start = startAt(at)
    ways.set(start.state!, start)
    open.push(start.secs, start)
  }
  return goal => {
    let best = found(goal)
    // No way that is still open is shorter than the last one was.
    while (!best || best.secs > open.cost) {
      const way = open.pop()
      if (!way) break
      if (ways.get(way.state!) !== way) continue
      pass(way)
      if (way.state!.node === goal.node) best = found(goal)
    }
    return best
  }
}

interface Search {
  at: PlanStart
  distanceTo(goal: NodeLeg): Distance | null
}

/** The two last ones: from the car, and from a kerb where a passenger may stand. */
let [latest, former]: (Search | null)[] = [null, null]

const isFrom = (search: Search | null, { node, leg, d }: PlanStart): search is Search =>
  search?.at.node === node && search.at.leg === leg && search.at.d === d

/** How long the way of `plan` is to where a street begins. Whoever looks for a kerb asks for many: they share one search. */
export function planLength(at: PlanStart, goal: NodeLeg): Distance | null {
  if (isFrom(latest, at)) return latest.distanceTo(goal)
  const search = isFrom(former, at) ? former : { at, distanceTo: searchOn(at) }
  former = latest
  latest = search
  return search.distanceTo(goal)
}
