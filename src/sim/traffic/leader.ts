// Who is next ahead in a lane, however he got there: the question that the traffic asks most.

import { C } from '../../world/constants'
import { FRONT, REAR } from '../contact/boxes'
import type { TrafficCar } from './car'
import { UNLIMITED } from './following'
import { obstacleEnd, obstacleStart } from './lanes'
import { obstaclesAcross } from './obstacles'
import type { TrafficRoom } from './state'

/** Whoever looks ahead; the player's stand-in has only the first two. */
export type Follower = Pick<TrafficCar, 'z' | 'len'> & Partial<TrafficCar>

/** Curve of a segment, as the road gives it: only junctions bend more. */
export const TIGHT = 1
/** m: nobody needs to know of anyone further away */
const FAR = 150
/** m: nearer ones are measured along the lane, which is shorter on the inside of a bend */
const CLOSE = 30
/** m between two cars side by side that are no more in each other's way */
const BESIDE = 0.1
/** m/s: a player slower than the first blocks all lanes that his car covers, one faster than the second only his own */
const SPREADS = 3
const KEEPS_LANE = 4

const NO_SWING: { lo?: number; hi?: number } = {}

const width = (car: Follower): number => car.w ?? 1.8

export const leaderSearch = {
  /** m to the next one ahead in lane `lx`. Read `aheadV` and `isPlayerAhead` in `trafficState` at once. */
  leader(car: Follower, lx: number): number {
    const { trafficState: traffic } = this
    let gap = this.carAhead(car, lx)
    traffic.isPlayerAhead = false
    if (this.ghosts.length || traffic.crossing.count) {
      const beside = this.worldAhead(car, lx)
      if (beside < gap) {
        gap = beside
        traffic.aheadV = traffic.strangerV
      }
    }
    const standing = this.obstacleAhead(car, lx)
    if (standing < gap) {
      gap = standing
      traffic.aheadV = 0
    }
    const { ebike } = this
    if (ebike && Math.abs(ebike.x - lx) < 1.6 && ebike.z > car.z && ebike.z - car.z - car.len < gap) {
      gap = ebike.z - car.z - car.len
      traffic.aheadV = ebike.v
    }
    const player = this.playerAhead(car, lx)
    if (player < gap) {
      gap = player
      traffic.aheadV = Math.max(0, this.p.v)
      traffic.isPlayerAhead = true
    }
    return gap
  },

  /** The same for the player, whose rear end is at `rear`. */
  playerLeader(rear: number): number {
    const { player } = this.trafficState
    player.z = rear
    return this.leader(player, this.p.x)
  },

  carAhead(car: Follower, lx: number): number {
    const { cars } = this
    const { leaders: line, player } = this.trafficState
    const { z } = car
    const front = z + car.len
    const own = width(car)
    let best = UNLIMITED
    let first = 0
    let v = 0
    for (let place = line.first(z); place < cars.length; place++) {
      const atLeast = line.rearAt(place) - front
      if (atLeast >= CLOSE && (atLeast > best || atLeast > FAR)) break
      const i = line.carAt(place)
      const other = cars[i]
      if (other === car) continue
      // One that straddles a line blocks both lanes.
      const aside = Math.abs(other.x - lx)
      if (aside >= 2.1 && aside >= (other.w + own) / 2 + 0.3) continue
      const rear = other.z
      if (rear <= z) continue
      let gap = rear - front
      // Who is beside a car of the traffic already, and leaves it room, would wait for it in turn.
      if (gap < 0 && car !== player && aside >= (other.w + own) / 2 + BESIDE) continue
      if (gap < CLOSE) gap = this.bentGap(car, other, gap, lx)
      if (gap > best || (gap === best && i > first)) continue
      best = gap
      first = i
      v = other.v
    }
    this.trafficState.aheadV = v
    return best
  },

  /** The gap between two cars in a lane, which a bend shortens on its inside. */
  bentGap(car: Pick<Follower, 'z' | 'len'>, other: Pick<Follower, 'z' | 'len'>, gap: number, lx: number): number {
    if (lx === 0) return gap
    const end = other.z + other.len / 2
    let along = 0
    let isInside = false
    for (let z = car.z + car.len / 2; z < end; ) {
      const next = Math.min(end, (Math.floor(z / C.SEG) + 1) * C.SEG)
      const curve = this.world.segAt(z)?.curve ?? 0
      const shorter = Math.abs(curve) > TIGHT ? Math.max(0, (lx * curve) / C.SEG ** 2) : 0
      along += (next - z) * (1 - shorter)
      if (shorter > 0.05) isInside = true
      z = next
    }
    return isInside ? Math.min(gap, along - (car.len + other.len) / 2 - 1) : gap
  },

  obstacleAhead(car: Follower, lx: number): number {
    let best = UNLIMITED
    for (const o of obstaclesAcross(this.world.obst, lx, 2.1)) {
      if (Math.abs(o.x - lx) >= 2.1) continue
      const start = obstacleStart(o)
      const isAhead = start > car.z || (o.warning && !o.warning.fallen && obstacleEnd(o) > car.z)
      if (isAhead) best = Math.min(best, start - car.z - car.len)
    }
    return best
  },

  /** m to the player's car, where it is in the way. */
  playerAhead(car: Follower, lx: number): number {
    const { trafficState: traffic } = this
    if (car === traffic.player) return UNLIMITED
    const v = Math.abs(this.p.v)
    if (v < SPREADS) traffic.isPlayerSlow = true
    else if (v > KEEPS_LANE) traffic.isPlayerSlow = false
    if (this.letsPass(car, lx)) return UNLIMITED
    return this.body ? this.longBodyAhead(car, lx) : this.taxiAhead(car, lx)
  },

  /** A car that was just released drives past a player who stands beside it. */
  letsPass(car: Follower, lx: number): boolean {
    if ((car.unlockUntil ?? 0) <= this.t || car.tx !== car.x || lx !== car.x) return false
    const { x0, x1, z1 } = this.playerSpan()
    const half = width(car) / 2 + 0.05
    return z1 <= car.z + car.len && (x1 <= lx - half || x0 >= lx + half)
  },

  longBodyAhead(car: Follower, lx: number): number {
    const { x0, x1, z0 } = this.playerSpan()
    const half = width(car) / 2 + 0.3
    // Whoever is behind its tail keeps out of all that its turn will sweep.
    const { lo = x0, hi = x1 } = (car.z + car.len < z0 + 0.5 && this.swingZone()) || NO_SWING
    return z0 > car.z && Math.max(x1, hi) > lx - half && Math.min(x0, lo) < lx + half ? z0 - car.z - car.len : UNLIMITED
  },

  taxiAhead(car: Follower, lx: number): number {
    const { p } = this
    const front = car.z + car.len
    const rear = p.z - REAR
    const isBehind = rear > car.z
    if (!isBehind && !(this.trafficState.isPlayerSlow && front < p.z + FRONT)) return UNLIMITED
    const half = width(car) / 2
    if (isBehind && Math.abs(p.x - lx) < Math.max(2.1, 0.9 + half + 0.3)) return rear - front
    // The nose of a car that stands askew blocks whoever is not past it yet.
    const there = this.trafficState.isPlayerSlow ? this.playerSpanBetween(lx - half - 0.3, lx + half + 0.3) : null
    if (there && there.z1 > front) return Math.max(0, rear - front)
    return this.turnsAcross(front, lx, half) ? rear - front : UNLIMITED
  },

  /** Whether the player's assisted turn will lead across a lane: those behind him there wait. */
  turnsAcross(front: number, lx: number, half: number): boolean {
    const { p } = this
    const { line } = this.turnState
    if (!line?.cross || this.real() || p.z >= line.z1 || front > p.z - 2.1) return false
    return line.cross.some(x => Math.abs(x - lx) <= 0.9 + half + 0.3)
  },
} satisfies TrafficRoom
