// Where a route leads, and how it gets there. All metres are those of the lane line, and of a ramp's own.
import type { CityId } from '../../atlas/cities'
import type { Direction } from '../../world/junction'
import type { StationKind } from '../../world/stations/station'
import type { EdgeKind } from '../network/types'
import type { Roadside } from '../tables/rows'

/** A junction and one of its legs. */
export interface NodeLeg {
  node: string
  leg: number
}

interface Named {
  id: string
  name: string
}

/** Reached by driving through the junction where its drives begin. */
export interface CityGoal extends Named {
  kind: 'city'
  city: CityId
  node: string
}

/** A landmark on a spur, or on a loop: that can be entered at its other end too, and is reached only `near` the landmark. */
export interface SpotGoal extends Named, NodeLeg {
  kind: 'spot'
  city: CityId
  edge: string
  alt?: NodeLeg
  near?: { x: number; y: number; r: number } | null
  x?: number
  y?: number
}

/** A depot or a place at the kerb: its street is entered by the leg that has it on the right. */
export interface KerbGoal extends Named, NodeLeg {
  kind: 'depot'
  city?: CityId
  edge: string
  c: number
}

/** An energy station, or the pump or charger of a service area; its side is entered by `node` and `leg`. */
export interface MapStop extends Named, NodeLeg, Roadside {
  kind: StationKind
  venue: 'city' | 'sa'
  /** `c` of a service area's exit */
  entry?: number
}

export interface StopGoal extends Omit<MapStop, 'kind'> {
  kind: 'station'
  stationKind: StationKind
}

export type MapGoal = CityGoal | SpotGoal | KerbGoal | StopGoal

/** Where a car can pull over. */
export interface CurbTarget extends Roadside {
  /** m from the junction that its side is entered at */
  s: number
  name: string
  /** the map's place that stands there */
  place: string | null
  /** or the landmark, by its id in the road book */
  spot?: string
  dest: KerbGoal
}

/** One junction of a route, or one split of a motorway: its `node` is then "hub:" and the ramp's id. */
export interface PlanStep {
  node: string
  inLeg: number
  /** null where the route ends at this junction */
  dir: Direction | null
  outLeg: number | null
  /** driven afterwards; behind a ramp, the motorway that it joins */
  edge: string | null
  /** m to the next step; of the last, m to an energy stop and else 0 */
  len: number
}

export interface RoutePlan {
  dest: MapGoal
  steps: readonly PlanStep[]
  /** from the car to the end of the last step */
  meters: number
  secs: number
  /** it ignores the roads that the drive is bound to, for none of them could be reached */
  loose?: true
  /** to an energy stop on the car's own stretch: one step, and no edge */
  direct?: true
}

export interface PlanOptions {
  avoid?: readonly EdgeKind[]
  /** roads of the atlas: not these, or none but these. Streets, connectors and the ring are always open */
  skip?: readonly string[]
  only?: readonly string[]
  noRing?: boolean
  /** where these leave no way, take any */
  recover?: boolean
}

/** The junction or split that a car comes to next, and the m to it. */
export interface PlanStart extends NodeLeg {
  d: number
}

export interface NavPosition extends PlanStart {
  /** under the car; on a ramp that is chosen, the motorway that it joins */
  edge: string
  /** where the stretch began */
  from: string
  /** m past a split that is still undecided; `d` is 0 then */
  over?: number
}

/** A route that a drive follows. */
export interface MapNavigation {
  dest: MapGoal
  plan: RoutePlan
  /** the step that the car comes to next */
  i: number
  reroutes: number
  opts?: PlanOptions | null
  /** the goal's own street: the car must leave it before it can arrive */
  away?: string | null
}

export type ActionKind = 'turn' | 'enter' | 'leave' | 'hub' | 'keep' | 'arrive'

/** What the driver is to do next. */
export interface MapGuidance extends NodeLeg {
  dest: MapGoal
  kind: ActionKind | 'reroute'
  dir: Direction | null
  /** m to the action and to the goal's street, s to there at the usual pace */
  d: number
  left: number
  secs: number
  label: string
  tip: string
  /** the action after it */
  next: { dir: Direction | 'end'; text: string } | null
}
