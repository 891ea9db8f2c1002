// Who wants to ride from where to where. The order of the draws is part of every forecast: one more or fewer changes all
// passengers after it.
import { cursorDraw, type Random } from '../../core/random'
import type { KindConfig } from '../config'
import type { BusRoute } from '../manifest'

export type Ticket = 'single' | 'pass'

export interface PlannedCohort {
  origin: number
  destination: number
  ticket: Ticket
  planned: number
}

export interface DemandPlan {
  version: 1
  /** in the order in which their first passengers were drawn */
  cohorts: PlannedCohort[]
  /** by stop: each waiting passenger's cohort, in the order of boarding */
  queues: number[][]
  demandStateAfter: number
}

export interface DemandInput {
  route: Pick<BusRoute, 'stops'>
  kindConfig: KindConfig
  destinationWeights: readonly number[][]
  activeMembers: number
  seed: number
  initialState: number
}

/** An index from `first` on, with one draw. */
function weighted(draw: Random, weights: readonly number[], first = 0): number {
  let sum = 0
  for (let i = first; i < weights.length; i++) sum += weights[i] ?? 0
  if (!(sum > 0)) throw new Error('公交客流目的站权重无效')
  let point = draw() * sum
  for (let i = first; i < weights.length; i++) {
    point -= weights[i] ?? 0
    if (point < 0) return i
  }
  return weights.length - 1
}

function shuffle(draw: Random, list: number[]): number[] {
  for (let k = list.length - 1; k > 0; k--) {
    const j = Math.floor(draw() * (k + 1))
    ;[list[k], list[j]] = [list[j], list[k]]
  }
  return list
}

export function buildDemandPlan(input: DemandInput): DemandPlan {
  const { route, kindConfig: kind, destinationWeights, activeMembers } = input
  const cursor = { seed: input.seed | 0, state: input.initialState | 0 }
  const draw = () => cursorDraw(cursor)
  const cohorts: PlannedCohort[] = []

  function addRider(origin: number, ticket: Ticket): void {
    const destination = weighted(draw, destinationWeights[origin] ?? [], origin + 1)
    const alike = cohorts.find(it => it.origin === origin && it.destination === destination && it.ticket === ticket)
    if (alike) alike.planned++
    else cohorts.push({ origin, destination, ticket, planned: 1 })
  }

  for (let stop = 0; stop < route.stops.length - 1; stop++) {
    const riders = Math.round((kind.singleDemand[stop] ?? 0) * (0.8 + 0.4 * draw()))
    for (let rider = 0; rider < riders; rider++) addRider(stop, 'single')
  }
  for (let member = 0; member < activeMembers; member++) {
    if (draw() < kind.passTripProbability) addRider(weighted(draw, kind.originWeights), 'pass')
  }
  const queues = route.stops.map((_, stop) =>
    shuffle(
      draw,
      cohorts.flatMap(({ origin, planned }, index) => (origin === stop ? Array<number>(planned).fill(index) : [])),
    ),
  )
  return { version: 1, cohorts, queues, demandStateAfter: cursor.state }
}
