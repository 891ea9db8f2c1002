// What the strip says on the way to a place: the next turn if there is one, else the place itself.
import { FRONT } from '../../../sim/contact/boxes'
import type { NavInstruction } from '../../../sim/navigation/navigation'
import { C } from '../../../world/constants'
import type { Direction, Intersection } from '../../../world/junction'
import type { PhoneDrive } from './drive'
import { highwayGuideLine } from './highway-line'
import {
  type GuideLine,
  roadAhead,
  roadName,
  SLOW_DOWN,
  shownDistance,
  stripLine,
  TURN_SIGNS,
  tooFastToTurn,
  warned,
} from './strip-line'

/** Where the driver is led. Distances in metres of road. */
export interface GuideTarget {
  z: number
  /** in place of the way from the car to `z` */
  d?: number
  /** the way there turns where the navigation says so */
  planned?: boolean
  /** it is a car that drives on */
  chase?: boolean
  tone: 'pickup' | 'dest'
  name: string
  /** colour of the place on the road where the car has to stop */
  zone: string
  arriveD?: number
  arriveTip?: string
  nearD?: number
  nearTip?: string
  straightTip?: string
  /** the next bend or turn of a fixed route, when it comes first */
  routeTurn?: RouteTurn | null
}

export interface RouteTurn {
  dir: 'L' | 'R'
  /** m to its start; 0 or less inside it */
  d: number
  /** the junction, or false for a bend of the road */
  junction: boolean
  it?: Intersection
}

const ARRIVED = 30
const NEAR = 150

/** m, and s of driving, before a turn within which the car should be in its lane; the second for buses */
const LANE_BY = 220
const LANE_TIME = 9
const BUS_LANE_BY = 80

/** m to the car that is followed */
const TOO_FAR = 90
const OVERTAKEN = -5

export function guideLine(sim: PhoneDrive, target: GuideTarget): GuideLine {
  const highway = highwayGuideLine(sim)
  if (highway) return highway
  if (target.routeTurn) return routeTurnGuideLine(sim, target.routeTurn)
  const turn = (target.planned || target.chase) && sim.order ? sim.navTurn() : null
  if (turn && !turn.ramp) return turnGuideLine(sim, turn)
  return target.chase ? chaseGuideLine(sim, target.z) : targetGuideLine(sim, target)
}

/** Whether the car is in a lane for the turn, and how it gets there. */
function laneFor(sim: PhoneDrive, it: Intersection, dir: Direction) {
  const lane = sim.turnGuideLane(it, dir)
  const off = sim.p.x - (lane ?? 0)
  return { lane, isIn: Math.abs(off) <= C.LANE / 2, hint: off > 0 ? '先靠左' : '先靠右' }
}

export function turnGuideLine(sim: PhoneDrive, { it, d = 0, dir, chase }: NavInstruction): GuideLine {
  const { arrow, label, tip } = TURN_SIGNS[dir]
  const lane = laneFor(sim, it, dir)
  const isFree = chase || dir === 'S'
  const isTooFast = !isFree && tooFastToTurn(sim, d)
  const isLate = !isFree && !lane.isIn && d <= Math.max(LANE_BY, sim.p.v * LANE_TIME)
  return stripLine({
    className: warned('turn', isTooFast || isLate),
    arrow,
    distance: shownDistance(sim, d),
    label: ` ${label}`,
    tip: chase ? '跟上目标车' : isTooFast ? SLOW_DOWN : lane.isIn || dir === 'S' ? tip : lane.hint,
  })
}

/** A turn of a route that never changes. */
export function routeTurnGuideLine(sim: PhoneDrive, turn: RouteTurn): GuideLine {
  const { dir, d, junction, it } = turn
  const isAhead = d > 0
  const side = dir === 'R' ? '右' : '左'
  const distance = isAhead ? shownDistance(sim, d) : null
  const label = (text: string) => (isAhead ? ` ${text}` : text)
  if (!junction || !it) {
    const tip = isAhead ? '提前减速，沿弯道行驶' : '沿弯道行驶，保持平稳'
    return stripLine({ className: 'turn', arrow: dir === 'R' ? '↗' : '↖', distance, label: label(`${side}弯`), tip })
  }
  const lane = laneFor(sim, it, dir)
  const isTooFast = isAhead && tooFastToTurn(sim, d)
  const isLate = isAhead && !lane.isIn && d < BUS_LANE_BY
  let tip = dir === 'R' ? '留出车尾空间' : '保持平稳'
  if (isTooFast) tip = SLOW_DOWN
  else if (isAhead && !lane.isIn) tip = `${lane.hint}，走${lane.lane === 0 ? '中间车道' : `${side}转车道`}`
  else if (isAhead) tip = `路口${side}转，减速让行`
  const sign = TURN_SIGNS[dir]
  return stripLine({
    className: warned('turn', isTooFast || isLate),
    arrow: sign.arrow,
    distance,
    label: label(sign.label),
    tip,
  })
}

function targetGuideLine(sim: PhoneDrive, target: GuideTarget): GuideLine {
  const className = target.tone === 'pickup' ? '' : 'to'
  const turn = target.planned ? sim.turnBefore(target.z) : null
  if (turn) {
    const side = sim.planDir(turn) === 'R' ? '右' : '左'
    const distance = shownDistance(sim, turn.zStop - sim.p.z - FRONT)
    return stripLine({ className, arrow: '↑', distance, tip: `沿${roadName(sim)}直行，然后${side}转` })
  }
  const left = target.d ?? target.z - sim.p.z
  return stripLine({ className, distance: shownDistance(sim, left), ...approach(sim, target, left) })
}

function approach(sim: PhoneDrive, target: GuideTarget, left: number): Pick<GuideLine, 'arrow' | 'tip'> {
  const { name, zone, arriveD = ARRIVED, nearD = NEAR } = target
  if (left < arriveD) return { arrow: '↱', tip: target.arriveTip || `到达${name}附近，靠右停进${zone}区域` }
  if (left < nearD) return { arrow: '↱', tip: target.nearTip || `即将到达${name}，请提前靠右` }
  return roadAhead(sim, target.straightTip || `沿${roadName(sim)}直行`)
}

function chaseGuideLine(sim: PhoneDrive, z: number): GuideLine {
  const gap = z - sim.p.z
  let tip = '跟紧前方红色目标车'
  if (gap > TOO_FAR) tip = '目标越来越远，加速跟上！'
  else if (gap < OVERTAKEN) tip = '你超过目标了，让它在前面'
  return stripLine({ className: 'chase', arrow: '⚑', distance: shownDistance(sim, Math.abs(gap)), tip })
}
