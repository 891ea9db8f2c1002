// What a shift keeps for the length of a visit. Times are seconds on its clock.

import type { Grade } from '../../../sim/accident/card'
import type { Handoff } from '../../constants'
import type { Point, Pose } from '../../district/geometry'
import type { DistrictJunction, DistrictRoad } from '../../district/records'
import type { DeliveryInterior, FlatDoor, Zone } from '../interior'
import type { DeliveryRide } from '../ride'
import type { Axis } from '../street/signals'

export const NEVER = Number.NEGATIVE_INFINITY

export type ActionIcon = 'bag' | 'door' | 'box' | 'bike' | 'walk'

/** The one thing that the rider can do where he is. */
export interface ContextAction {
  action: string
  label: string
  icon: ActionIcon
  allowed: boolean
  /** told when it is pressed although it is not allowed */
  why?: string
  /** the orders concerned; none while the food is not ready */
  ids?: readonly string[]
  /** of a pickup: the order whose kitchen may be reported, and whether a cabinet stands here too */
  report?: string
  swap?: boolean
  /** at the customer's flat */
  door?: FlatDoor
  alt?: { action: string; label: string }
}

/** A short action on the spot. */
export interface Handling {
  action: string
  label: string
  icon: ActionIcon
  ids?: readonly string[]
  t: number
  dur: number
  handoff?: Handoff
  /** on the keypad, after a ride to the wrong floor */
  note?: string
}

/** He runs to a door and back by himself. */
export interface ErrandWalk {
  ctx: ContextAction
  door: Pose
  /** where he got off; null when he came on foot */
  back: Point | null
  phase: 'out' | 'hand' | 'back'
  /** within the leg: its time, and the least distance to its end with the time of that */
  t: number
  best: number
  bestAt: number
  pace: number
  /** the seconds that each phase is reckoned to take */
  span: Record<ErrandWalk['phase'], number>
}

export interface BuildingVisit {
  /** of the order */
  id: string
  layout: DeliveryInterior
  walker: DeliveryRide
  /** the last one that he stood in */
  zone: Zone
  /** the meal is handed over */
  done: boolean
}

export interface LiftPanel {
  building: string
  room: number
  floors: number[]
  note: string
}

export interface Fade {
  phase: 'out' | 'in'
  t: number
  /** what happens in the dark */
  change?: () => void
}

export type Tone = 'ok' | 'warn' | 'late'

export interface NavStrip {
  kind: string
  text: string
  road: string
  side: string
  /** m */
  toNext: number
  remaining: number
  /** game minutes; 0 in a building */
  eta: number
  place: string
  arrived: boolean
  /** the bike must stay outside the gate */
  ban?: boolean
  /** the second line: on arrival, and in a building */
  hint?: string
  sub?: string
}

export type Offence = 'red' | 'wrong'

/** How he has ridden lately: for fines, and as evidence. */
export interface RoadRecord {
  junction: DistrictJunction | null
  /** how he came into it */
  enterAxis: Axis
  enterYaw: number
  red: boolean
  /** s against the traffic, and s until that counts again */
  wrong: number
  cool: number
  onRoad: DistrictRoad | null
  laneRoad: DistrictRoad | null
  laneIdx: number
  laneSince: number
  laneChangeAt: number
  repairAt: number
  hitByAt: number
  scrapeAt: number
  bellAt: number
  /** collisions with vehicles; those of an earlier visit have no id */
  hitLog: { at: number; id?: string }[]
  verdictLast: { id: string; at: number; verdict: Grade } | null
}

export const cleanRecord = (): RoadRecord => ({
  ...{ junction: null, enterAxis: 'ns', enterYaw: 0, red: false, wrong: 0, cool: 0 },
  ...{ onRoad: null, laneRoad: null, laneIdx: 0, laneSince: 0, laneChangeAt: NEVER },
  ...{ repairAt: NEVER, hitByAt: NEVER, scrapeAt: NEVER, bellAt: NEVER, hitLog: [], verdictLast: null },
})
