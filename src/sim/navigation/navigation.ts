// The way to the passenger or the destination. Behind an open junction there is no road yet, so no route can be searched:
// the order has a direction for every junction instead, and whoever follows it gets there.
import { rng } from '../../core/random'
import type { TaxiOrder } from '../../taxi/types'
import { C } from '../../world/constants'
import { type Direction, type Intersection, isTurn } from '../../world/junction'
import { LANES, trafficTurnAllowed } from '../../world/lanes'
import { FRONT } from '../contact/boxes'
import { TURN_LATE } from '../turning/limits'
import type { NavigationRoom } from './state'

/** What every display shows of the way: the next junction, and where to go there. */
export interface NavInstruction {
  /** a ramp has only the frame and the position of its fork */
  it: Intersection
  /** m from the car's front to the stop line, negative behind it; a ramp has none */
  d?: number
  dir: Direction
  /** the car that is followed turns here */
  chase?: true
  ramp?: 'on' | 'off' | 'hub'
  /** a bus route turns here, whatever the junction's own direction */
  bus?: boolean
}

/** m ahead within which a junction is announced, and behind its stop line within which it still counts */
export const NAV_D = 320
const NAV_BEHIND = 18
/** m behind a stop line where the turn of the car that is followed is still shown */
const CHASE_BEHIND = 15
/** m from a junction: a target before that needs no direction there */
const TARGET_ROOM = 5

/** Before a turn the driver should come down to 30 km/h: m/s², s to react, and the least distance in m. */
const SLOW = { v2: 69, brake: 2.5, react: 1.5, least: 90 }

const ONE_WAY_LANES = [-3 * C.LANE, -2 * C.LANE, ...LANES]

/** Road position that the order leads to now, null while nobody has to drive. */
export const targetOf = ({ stage, z, destZ }: TaxiOrder): number | null =>
  stage === 'pickup' ? z : stage === 'trip' ? destZ : null

export const navigation = {
  /**
   * The order's direction at a junction, null where it has none. A junction keeps it, whoever asks first.
   * @param tz another target than the order's
   */
  planDir(it: Intersection, tz?: number): Direction | null {
    const { order } = this
    if (!order || this.demo || order.chase?.state === 'waiting') return null
    const target = tz ?? targetOf(order)
    const chase = order.chase?.state
    if (target === null || (chase !== 'on' && target <= it.zEnd + TARGET_ROOM)) return null
    // The way to the highway is straight.
    if (order.stage === 'trip' && order.hw && !order.hw.on) return 'S'
    order.plan ??= {}
    // So does a car drive that looks for a place to stop.
    order.plan[it.id] = chase === 'stop' ? 'S' : (order.plan[it.id] ?? this.drawDir(order, it))
    return order.plan[it.id]
  },

  /** The direction of a route on the map, for a drive that follows one. */
  routeDir(_it: Intersection): Direction | null {
    return null
  },

  /** In a daily challenge everyone meets the same turns. */
  drawDir({ rs, ps }: TaxiOrder, { id, xd }: Intersection): Direction {
    const r = rng((this.daily ? rs : ps) ^ Math.imul(Number(id) + 1, 0x9e3779b1))()
    if (r < 0.5) return 'S'
    if (xd) return xd > 0 ? 'R' : 'L'
    return r < 0.75 ? 'R' : 'L'
  },

  /** The next junction, and the metres from the car's front to its stop line. */
  navInter(): { it: Intersection; d: number } | null {
    const front = this.p.z + FRONT
    const it = this.junction?.it ?? this.world.nextInter(front - NAV_BEHIND)
    if (!it || it.zStop - front > NAV_D) return null
    return { it, d: it.zStop - front }
  },

  /** What to do at the next junction, also when that is to go straight on. */
  navTurn(): NavInstruction | null {
    const { order } = this
    if (!order || this.demo || targetOf(order) === null || order.chase?.state === 'waiting') return null
    const ramp = order.hw && this.rampNext()
    if (ramp) return ramp
    const next = this.navInter()
    if (!next) return null
    const { it, d } = next
    if (order.chase?.state === 'on') {
      const isShown = isTurn(it.dir) && this.p.z + FRONT < it.zStart + CHASE_BEHIND
      return isShown ? { it, d, dir: it.dir!, chase: true } : null
    }
    const dir = it.dir ? null : this.planDir(it)
    return dir && { it, d, dir }
  },

  nextTurn(): NavInstruction | null {
    const next = this.navTurn()
    return next && next.dir !== 'S' ? next : null
  },

  /** Whether a junction is still to be decided, on this road or on a copy of it. */
  isUndecided({ id, dir, zStop }: Intersection): boolean {
    return !dir && (zStop >= this.p.z + FRONT - TURN_LATE || id === this.junction?.it.id)
  },

  /** The first turn that is still to be taken before road position `z`: behind it the road isn't there yet. */
  turnBefore(z: number): Intersection | null {
    if (this.order?.chase?.state === 'on') return null
    const isAhead = (it: Intersection) => it.zStop < z && this.isUndecided(it)
    return this.world.inters.find(it => isAhead(it) && isTurn(this.planDir(it))) ?? null
  },

  /** m that the car needs to come down to the speed of a turn; negative where it may still turn behind the stop line */
  turnRoom(): number {
    const v = Math.max(0, this.p.v)
    return (v * v - SLOW.v2) / (2 * SLOW.brake) + SLOW.react * v
  },

  /** The junction ahead if its driver can't choose there any more: the car is in it, or so fast that it goes straight on. */
  settledJunction(): Intersection | null {
    const { p, world } = this
    const it = world.inters.find(({ zEnd }) => zEnd > p.z)
    if (!it || it.dir) return it ?? null
    const mustTurn = it.noS || it.wrong?.S
    return !mustTurn && it.zStop - p.z - FRONT < this.turnRoom() ? it : null
  },

  /** m before a turn from which the driver should be slowing down */
  turnWarnD(): number {
    return Math.max(SLOW.least, this.turnRoom())
  },

  /** The entry lane nearest to the car from which the arrows allow `dir`, m from the centre line. */
  turnGuideLane(it: Intersection, dir: Direction): number | null {
    const { x } = this.p
    const lanes = (it.oneIn ? ONE_WAY_LANES : LANES).filter(lane => trafficTurnAllowed(it, lane).includes(dir))
    const [first, ...others] = lanes
    if (first === undefined) return null
    return others.reduce((near, lane) => (Math.abs(lane - x) < Math.abs(near - x) ? lane : near), first)
  },
} satisfies NavigationRoom
