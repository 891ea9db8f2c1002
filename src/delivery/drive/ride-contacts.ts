// The bike against walls, cars and people.
import { norm, type Pose } from '../district/geometry'
import type { StaticContact, StaticSolid } from '../district/solids'
import type { DeliveryRide } from './ride'
import type { TrafficAgent } from './street/vehicles'

export interface Contact extends StaticContact {
  /** when it is a vehicle */
  agent?: TrafficAgent
}

export interface MovingObstacles {
  contact(x: number, z: number, radius: number): Contact | null
}

/** The two as they were at the moment of an impact, for the judge. */
export interface ImpactScene {
  rider: Pose & { v: number }
  car: Pose & Pick<TrafficAgent, 'v' | 'length' | 'type'> & { turning: boolean }
}

export interface RideImpact {
  at: number
  /** at which they closed */
  speed: number
  /** a solid's id, "bounds", or one that begins with "traffic:" or "walker:" */
  id: string
  /** the other one was the faster */
  byOther: boolean
  scene?: ImpactScene
}

const PASSES = 4
/** m beyond touching to which he is pushed */
export const SLACK = 0.001

/** The first on a tie. */
export const deepest = <C extends Contact>(a: C | null, b: C | null | undefined): C | null =>
  b && b.depth > (a?.depth ?? 0) ? b : a

/** Vehicles and people as one, for a ride's `traffic`. */
export const together = (a: MovingObstacles, b: MovingObstacles): MovingObstacles => ({
  contact: (x, z, radius) => deepest(a.contact(x, z, radius), b.contact(x, z, radius)),
})

const found: StaticSolid[] = []

/** The bike is five circles in a row. */
function touch({ map, traffic, C, x, z, yaw }: DeliveryRide): Contact | null {
  const list = map.nearby(x, z, C.bikeHalf + C.bikeRadius + 0.5, found)
  let best: Contact | null = null
  for (let circle = -2; circle <= 2; circle++) {
    const px = x + (Math.sin(yaw) * C.bikeHalf * circle) / 2
    const pz = z + (Math.cos(yaw) * C.bikeHalf * circle) / 2
    best = deepest<Contact>(best, map.contact(px, pz, C.bikeRadius, list))
    best = deepest(best, traffic?.contact(px, pz, C.bikeRadius))
  }
  return best
}

function sceneOf(ride: DeliveryRide, { x, z, yaw, v, length, type, curve }: TrafficAgent): ImpactScene {
  const turning = !!curve && curve.from.road !== curve.to.road
  return { rider: { x: ride.x, z: ride.z, yaw: ride.yaw, v: ride.v }, car: { x, z, yaw, v, length, type, turning } }
}

function giveWay(ride: DeliveryRide, { nx, nz, depth, id, agent }: Contact): void {
  const { glance, glanceLoss } = ride.C
  ride.x += nx * (depth + SLACK)
  ride.z += nz * (depth + SLACK)

  const fx = Math.sin(ride.yaw)
  const fz = Math.cos(ride.yaw)
  const dot = fx * nx + fz * nz
  /** 1 head-on, 0 alongside */
  const into = ride.v >= 0 ? -dot : dot
  const mine = Math.abs(ride.v) * Math.max(0, into)
  const other = agent ? Math.max(0, agent.v * (Math.sin(agent.yaw) * nx + Math.cos(agent.yaw) * nz)) : 0
  if (mine > 1 || other > 1) ride.impact(mine + other, id, other > mine, agent && sceneOf(ride, agent))
  if (into <= 0) return

  const tx = fx - dot * nx
  const tz = fz - dot * nz
  if (into <= glance && norm(tx, tz) > 0.001 && Math.abs(ride.v) > 0.2) {
    ride.yaw = Math.atan2(tx, tz)
    ride.v *= 1 - glanceLoss * into
  } else ride.v *= Math.max(0, (1 - into) / (1 - glance)) * (1 - glanceLoss * glance)
}

export function resolve(ride: DeliveryRide, dt: number): void {
  let pass = 0
  for (; pass < PASSES; pass++) {
    const contact = touch(ride)
    if (!contact) break
    giveWay(ride, contact)
  }
  ride.contactSeconds = pass > 0 ? ride.contactSeconds + dt : 0
  if (pass > 0) ride.touches++
}
