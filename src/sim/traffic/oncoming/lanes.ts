// The two lanes left of the double yellow line. A car in them drives towards smaller `z`: `z` is its front.

import { clamp } from '../../../core/math'
import { C } from '../../../world/constants'
import type { Intersection } from '../../../world/junction'
import type { JunctionPath } from '../../../world/junction-path'
import type { Segment } from '../../../world/segments'
import type { OncomingCar } from '../car'
import { UNLIMITED } from '../following'
import { obstacleEnd, obstacleStart } from '../lanes'
import type { TrafficRoom } from '../state'

/** m, the middle of the inner and of the outer lane */
export const ONC_X = [-7, -10.5] as const
/** m ahead of the player within which cars are wanted, and behind him */
export const ONC_LOOK = 950
export const ONC_BEHIND = 150
/** m before the far end of a junction, its stop line, that a car aims at */
export const ONC_STOP = 0.8

export const isTwoWay = (s: Segment | null): s is Segment => s !== null && s.ow > 0 && !s.one
/** Outside junctions. */
export const isOpenTwoWay = (s: Segment | null): boolean => isTwoWay(s) && s.kind === 0 && !s.noOnc

export const laneOf = ({ x }: Pick<OncomingCar, 'x'>): 0 | 1 => (x < -C.HALF - C.LANE ? 1 : 0)

/** The side of the junction, as the player sees it, by which a path leaves. */
export const exitSide = ({ parts }: JunctionPath): 'L' | 'R' => (parts.some(({ k }) => k < 0) ? 'R' : 'L')

/** Whether a car that has to leave by the cross street does so to its left, across the player's side: never against the flow. */
export function oncAutoLeft(car: OncomingCar, it: Intersection): boolean {
  return laneOf(car) === 0 && it.xd !== -1 && !it.noL && !it.noR && !it.wrong?.L && !it.wrong?.R
}

/** m/s at which a car moves around an incident, at full pace (m/s), and the least share of it */
const ACROSS = 1.6
const FULL_PACE = 5.6
const LEAST = 0.3
/** m ahead within which an incident counts, and ahead and behind within which the other lane must be free of cars */
const INCIDENT = 110
const FREE = { ahead: 35, behind: 16 }

export const oncomingLanes = {
  /** Whether the oncoming lane centred at `x` is free from `za` to `zb`. */
  oncFree(x: number, za: number, zb: number): boolean {
    const taken = this.onc.some(car => !car.it && Math.abs(car.x - x) < 1 && car.z < zb && car.z + car.len > za)
    return !taken && !this.hasIncident(x, 2.5 / 2 + 0.2, za, zb)
  },

  /** Whether something stands within `half` metres to either side of `x`. */
  hasIncident(x: number, half: number, za: number, zb: number): boolean {
    return this.world.obst.some(
      o => o.mapIncident && Math.abs(o.x - x) < o.w / 2 + half && obstacleStart(o) < zb && obstacleEnd(o) > za,
    )
  },

  /** The junction that a car with its front at `z` comes to next. */
  oncNext(z: number): Intersection | null {
    const { inters } = this.world
    for (let i = inters.length - 1; i >= 0; i--) if (inters[i].zEnd <= z + 0.5) return inters[i]
    return null
  },

  /** m to an incident in a car's lane. The car moves over as soon as the other lane is free, and stays there. */
  oncObstacle(car: OncomingCar, dt: number): number {
    const { x, z, len, w } = car
    let gap = UNLIMITED
    for (const o of this.world.obst) {
      if (!o.mapIncident || o.x >= -C.HALF || Math.abs(o.x - x) >= (o.w + w) / 2 + 0.25) continue
      const ahead = z - obstacleEnd(o)
      if (ahead < INCIDENT && obstacleStart(o) < z + len) gap = Math.min(gap, Math.max(0, ahead))
    }
    if (gap === UNLIMITED && car.avoidLane === undefined) return gap
    const lane = car.avoidLane ?? (car.lane ? 0 : 1)
    if (!this.mayMoveOver(car, ONC_X[lane])) return gap
    car.avoidLane = lane
    const way = ACROSS * clamp(car.v / FULL_PACE, LEAST, 1) * dt
    car.x += clamp(ONC_X[lane] - x, -way, way)
    if (Math.abs(ONC_X[lane] - car.x) < 0.001) {
      car.lane = lane
      car.avoidLane = undefined
    }
    return gap
  },

  mayMoveOver(car: OncomingCar, x: number): boolean {
    const { p, body } = this
    const half = car.w / 2 + 0.3
    const from = car.z - FREE.ahead
    const to = car.z + car.len + FREE.behind
    const isThere = (o: OncomingCar) => Math.abs(o.x - x) < o.w / 2 + half && o.z < to && o.z + o.len > from
    if (this.onc.some(other => other !== car && !other.it && isThere(other))) return false
    if (this.hasIncident(x, half, car.z - INCIDENT, car.z + car.len + 5)) return false
    return Math.abs(p.x - x) >= (body?.width ?? 1.8) / 2 + half || p.z <= from || p.z >= to
  },
} satisfies TrafficRoom
