// What the driver is told of a route: the next thing to do, and the cities and roads that it leads through.
import { cityName } from '../../atlas/cities'
import { network } from '../network/build'
import { isIntercity } from '../network/legs'
import type { MapEdge } from '../network/types'
import { isHub, moveOf, splitAt } from './trips'
import type { ActionKind, PlanStep, RoutePlan } from './types'

export interface GuidanceAction {
  i: number
  step: PlanStep
  kind: ActionKind
  /** from the step at which the search began */
  meters: number
}

/** m before a split from which the driver is told to stay on the motorway: shown only the turn after it, he would take the ramp */
const KEEP_D = 2000
const TURN_WORDS = { S: '直行', R: '右转', L: '左转' }

const edgeOf = (id?: string | null): MapEdge | null => network().edge(id)

/** Connectors have no name worth telling. */
const named = (edge: MapEdge): boolean => !!(edge.road || edge.ring)

/** The name of a node's city; of a motorway junction, the city it lies near. */
function endCity(nodeId: string): string {
  const node = network().node(nodeId)
  return cityName(node?.city ?? node?.near ?? '')
}

/** Empty for a motorway junction. */
const cityAt = (nodeId: string): string => cityName(network().node(nodeId)?.city ?? '')

/** The junction at the far end of the road that a step drives. */
const stepEnd = (step: PlanStep): string => moveOf(step)?.way.to ?? step.node

const beforeSplit = (plan: RoutePlan, i: number): boolean => isHub(plan.steps[i + 1]?.node ?? '')

/** The first city that the route reaches from a step on. */
function cityFrom(plan: RoutePlan, from: number): string {
  let end = ''
  for (let i = from; i < plan.steps.length && !cityAt(end); i++) if (!beforeSplit(plan, i)) end = stepEnd(plan.steps[i])
  return endCity(end)
}

/** The first road with a name between the cities, and where it leads. */
function roadAhead(plan: RoutePlan, from: number): { e: MapEdge; city: string } {
  for (let i = from; i < plan.steps.length; i++) {
    const e = edgeOf(plan.steps[i].edge)
    if (!e || !isIntercity(e)) break
    if (named(e)) return { e, city: cityFrom(plan, i) }
  }
  const step = plan.steps[from]
  return { e: edgeOf(step.edge)!, city: endCity(stepEnd(step)) }
}

function actionAt(plan: RoutePlan, i: number, before: string | null | undefined): ActionKind | null {
  const { dir, edge } = plan.steps[i]
  if (!dir || i === plan.steps.length - 1) return 'arrive'
  const outOfTown = isIntercity(edgeOf(edge))
  if (outOfTown !== isIntercity(edgeOf(before))) return outOfTown ? 'enter' : 'leave'
  return dir === 'S' ? null : 'turn'
}

/**
 * The first thing to do from step `from` on.
 * @param here the edge under the car
 * @param lead m from the car to that step; without them no split is announced that is only passed
 */
export function next(plan: RoutePlan, from: number, here?: string | null, lead = Infinity): GuidanceAction | null {
  let meters = 0
  for (let i = from; i < plan.steps.length; i++) {
    const step = plan.steps[i]
    const atSplit = step.dir === 'R' ? 'hub' : lead + meters <= KEEP_D ? 'keep' : null
    const kind = isHub(step.node) ? atSplit : actionAt(plan, i, (i === from && here) || plan.steps[i - 1]?.edge)
    if (kind) return { i, step, kind, meters }
    meters += step.len
  }
  return null
}

export function say(plan: RoutePlan, { i, step, kind }: GuidanceAction): { label: string; tip: string } {
  const { dest } = plan
  const turn = TURN_WORDS[step.dir ?? 'S']
  const street = edgeOf(step.edge)?.name ?? ''
  const split = splitAt(step.node)
  if (split) {
    const { h, A, B } = split
    if (kind === 'keep') return { label: `直行走${A.name}`, tip: `${h.name} · 别上${B.name}` }
    return { label: `靠右走${B.name}`, tip: `${h.name} · 往${cityFrom(plan, i)}` }
  }
  if (kind === 'enter') {
    const { e, city } = roadAhead(plan, i)
    return { label: `${turn}${e.kind === 'corridor' ? '上' : '走'}${e.name}`, tip: `往${city}` }
  }
  if (kind === 'leave') return { label: `进${endCity(step.node)}`, tip: street ? `${turn} · ${street}` : turn }
  if (kind === 'turn') return { label: turn, tip: street }
  if (dest.kind === 'city') return { label: `到达${dest.name}`, tip: '就在前面路口' }
  if (dest.kind === 'station') return { label: `${turn}进${edgeOf(dest.edge)?.name}`, tip: `前往${dest.name}` }
  return { label: `${turn}进${street}`, tip: `到${dest.name}` }
}

/** Cities and the roads between them, from the car to the goal. */
export function chain(plan: RoutePlan, from: number, here?: string | null): string[] {
  const { steps, dest } = plan
  const roadName = (edge: MapEdge) => (named(edge) ? edge.name : '')
  const under = edgeOf(here)
  const names = [under && isIntercity(under) ? roadName(under) : cityAt(steps[from]?.node ?? '')]
  for (let i = from; i < steps.length; i++) {
    const step = steps[i]
    const edge = edgeOf(step.edge)
    const last = i === steps.length - 1
    const split = isHub(step.node)
    if (split && step.dir === 'S') names.push(cityAt(steps[i + 1]?.node ?? ''))
    else if (edge && isIntercity(edge)) {
      const endsEarly = (last && dest.kind === 'station') || (!split && beforeSplit(plan, i))
      names.push(roadName(edge), endsEarly ? '' : cityAt(stepEnd(step)))
    } else if (last) names.push(cityAt(step.node))
  }
  if (dest.kind !== 'city') names.push(dest.name)
  return names.filter(Boolean).filter((name, i, kept) => name !== kept[i - 1])
}
