// Cars that are not on the player's road: those that left it at a junction, and those of the cross street. They are met
// in the world. Asked for every car while there are any, so nothing is allocated.
import { C } from '../../world/constants'
import { emptyFrame, type RoadFrame } from '../../world/frames'
import type { Box } from '../contact/boxes'
import type { CrossCar, GhostCar, OncomingCar } from './car'
import { allowSpeed, UNLIMITED } from './following'
import type { Follower } from './leader'
import type { TrafficRoom } from './state'

/** A car of the cross street, or on its way through a junction, as the traffic of this step finds it. */
export interface Crosser extends Box {
  car: CrossCar | OncomingCar
  /** m, road position of its junction's stop line */
  line: number
}

export const newCrosser = (): Crosser => ({ car: null as never, line: 0, x: 0, z: 0, th: 0, len: 0, w: 0 })

/** m along the road within which ghosts are followed, and within which they may cross the lane */
const NEAR = 90
const CROSSING = 60
/** m behind a junction within which its cross street may be the road */
const CROSS_STREET = 230
/** m ahead within which anyone is followed, and to the side of the lane's middle */
const AHEAD = 60
const BESIDE = 1.9
/** Cosine of the angle up to which two drive the same way. */
const SAME_WAY = 0.7
/** m ahead of the front, where the lane is looked at for someone who crosses it */
const LOOKS = [2, 6, 10, 14, 18]
/** Of them, those at which one who drives the same way can still be in the way. */
const LOOKS_ALONG = 3

/** s: who turns left behind the player lets those pass who come towards him */
const COMES_TOWARDS = 2.5

/** m from a car's front to the furthest of these places, in whichever lane */
const LOOKED_AT = LOOKS[LOOKS.length - 1] + C.HALF

/** Where the lane lies from a car's front on. A car asks for two lanes in one step, so the frames are kept. */
const seen = {
  car: null as Follower | null,
  front: 0,
  t: 0,
  at: emptyFrame(),
  ahead: LOOKS.map(emptyFrame),
  isAhead: false,
}

/** A point seen along a heading: m ahead, and to either side. */
const view = { along: 0, aside: 0 }

function look(x: number, z: number, th: number, toX: number, toZ: number): typeof view {
  const s = Math.sin(th)
  const c = Math.cos(th)
  view.along = (toX - x) * s - (toZ - z) * c
  view.aside = Math.abs((toX - x) * c + (toZ - z) * s)
  return view
}

export const worldSearch = {
  /** m to the next of them in lane `lx`; `strangerV` is his speed. */
  worldAhead(car: Follower, lx: number): number {
    const { trafficState: traffic } = this
    traffic.strangerV = 0
    if (!this.isNearWorldCars(car)) return UNLIMITED
    this.lookAlongRoad(car)
    let best = UNLIMITED
    for (let i = 0; i < this.ghosts.length; i++) {
      const ghost = this.ghosts[i]
      const apart = roadGap(ghost, car)
      if (apart >= NEAR) continue
      const along = gapAlong(lx, ghost)
      // A long vehicle that crosses a turn gives way itself.
      const across = apart < CROSSING && !ghost.it ? this.gapAcross(lx, ghost, ghost) : UNLIMITED
      if (along < best) {
        best = along
        traffic.strangerV = ghost.v
      }
      if (across < best) {
        best = across
        traffic.strangerV = 0
      }
    }
    const { crossing } = traffic
    for (let i = 0; i < crossing.count; i++) {
      const crosser = crossing.items[i]
      const along = gapAlong(lx, crosser)
      // Who crosses gives way himself, but may be held up half across the road.
      const crosses = along === UNLIMITED && Math.abs(crosser.line - car.z) < CROSSING
      const gap = crosses ? this.gapAcross(lx, crosser, crosser.car, 'P' in crosser.car ? COMES_TOWARDS : 1) : along
      if (gap >= best) continue
      best = gap
      traffic.strangerV = crosses ? 0 : crosser.car.v
    }
    return best
  },

  isNearWorldCars(car: Follower): boolean {
    const { crossing } = this.trafficState
    for (let i = 0; i < crossing.count; i++) {
      const { line } = crossing.items[i]
      if (car.z > line - NEAR && car.z < line + CROSS_STREET) return true
    }
    for (let i = 0; i < this.ghosts.length; i++) if (roadGap(this.ghosts[i], car) < NEAR) return true
    return false
  },

  lookAlongRoad(car: Follower): void {
    const front = car.z + car.len
    if (seen.car === car && seen.front === front && seen.t === this.t) return
    seen.car = car
    seen.front = front
    seen.t = this.t
    seen.isAhead = false
    this.world.frame(front, seen.at)
  },

  /** m to where someone takes the lane, now or within some seconds */
  gapAcross(lx: number, { x, z, th, len, w }: Box, { v }: { v: number }, seconds = 1): number {
    const { at, ahead } = seen
    const half = len / 2 + 1.5
    const side = w / 2 + 1.2
    const reach = LOOKED_AT + half + v * seconds + side
    if (Math.abs(x - at.x) > reach || Math.abs(z - at.z) > reach) return UNLIMITED
    if (!seen.isAhead) {
      for (let k = 0; k < LOOKS.length; k++) this.world.frame(seen.front + LOOKS[k], ahead[k])
      seen.isAhead = true
    }
    const isAlong = Math.cos(th - at.th) >= SAME_WAY
    for (let k = 0; k < (isAlong ? LOOKS_ALONG : LOOKS.length); k++) {
      const lane = ahead[k]
      const { along, aside } = look(x, z, th, lane.x + lane.rx * lx, lane.z + lane.rz * lx)
      if (along > -half && along < half + (isAlong ? 0 : v * seconds) && aside < side) return 4 * k + 0.5
    }
    return UNLIMITED
  },
} satisfies TrafficRoom

const roadGap = ({ z0, d }: GhostCar, car: Follower): number => Math.abs(z0 + d - car.z)

/** m to someone in the lane who drives its way */
function gapAlong(lx: number, { x, z, th, len }: Box): number {
  const lane: RoadFrame = seen.at
  const half = len / 2
  if (Math.cos(th - lane.th) < SAME_WAY) return UNLIMITED
  const { along, aside } = look(lane.x + lane.rx * lx, lane.z + lane.rz * lx, lane.th, x, z)
  return along < -half || along > AHEAD || aside > BESIDE ? UNLIMITED : along - half
}

/** The speed that a ghost on its way straight on may have towards a body on the ground. */
export function ghostYield(
  ghost: GhostCar,
  body: { x: number; z: number; th: number; len: number; w: number },
): number {
  const { along, aside } = look(ghost.x, ghost.z, ghost.th, body.x, body.z)
  const c = Math.abs(Math.cos(body.th - ghost.th))
  const s = Math.abs(Math.sin(body.th - ghost.th))
  const reach = ghost.w / 2 + (body.len / 2) * s + (body.w / 2) * c + 0.3
  if (along <= 0 || along >= 40 || aside >= reach) return UNLIMITED
  return allowSpeed(along - ghost.len / 2 - (body.len / 2) * c - (body.w / 2) * s, 0)
}
