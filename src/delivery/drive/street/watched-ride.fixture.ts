// A rider who works in the district's traffic, and somebody who notes whatever looks wrong there.
import { pick, rng } from '../../../core/random'
import { type Box, overlapDepth } from '../../../sim/contact/boxes'
import { distance, type Point, type Pose } from '../../district/geometry'
import type { Grid } from '../../district/grid'
import { DeliveryRide } from '../ride'
import type { RideIntent } from '../ride-input'
import { navOf } from '../routes/graph'
import { Guide, type GuideState } from '../routes/guide'
import { alongTheLine, busyStreet, lineAt } from '../test-rider.fixture'
import { CYCLE } from './signals'
import type { TrafficAgent } from './vehicles'

const DT = 1 / 20
const STANDING: RideIntent = { source: 'bar', brake: true }
/** s at a door; and s after which he pushes past who stands before him */
const STAY = [8, 70] as const
const PATIENCE = 40
/** m behind and above him: the eye of the camera that sees most */
const CAMERA = { back: 8.5, y: 4.8 }
/** m: his bike */
const BIKE = { length: 1.8, width: 0.7 }
/** m of height at which a car counts as seen */
const SEEN = 1.3

const boxOf = ({ x, z, yaw, length, width }: Pose & typeof BIKE): Box => ({
  x,
  z,
  th: Math.PI - yaw,
  len: length,
  w: width,
})

/** Whether a house stands between an eye and a car. */
function isHidden({ buildings }: Grid, eye: Point & { y: number }, { x, z }: Point): boolean {
  return buildings.some(({ x0, x1, z0, z1, h }) => {
    let [from, to] = [0, 1]
    for (const [a, b, low, high] of [
      [eye.x, x, x0, x1],
      [eye.z, z, z0, z1],
      [eye.y, SEEN, 0, h],
    ]) {
      const [first, last] = [(low - a) / (b - a), (high - a) / (b - a)]
      from = Math.max(from, Math.min(first, last))
      to = Math.min(to, Math.max(first, last))
    }
    return from < to
  })
}

/** He rides from door to door, minds lights and vehicles, and leaves his bike on the road. */
function errands(ride: DeliveryRide, map: Grid, { traffic }: ReturnType<typeof busyStreet>, seed: number) {
  const chance = rng(seed)
  const street = ride.traffic
  let count = 0
  let stay = 0
  let waited = 0
  let guide = next()

  function next(): Guide {
    const id = count++ % 2 ? `address:${pick(chance, map.addresses).id}` : `merchant:${pick(chance, map.merchants).id}`
    return new Guide(navOf(map), id)
  }

  const at = (metres: number) => [ride.x + Math.sin(ride.yaw) * metres, ride.z + Math.cos(ride.yaw) * metres] as const

  function isHeldByLight(): boolean {
    const junction = map.junctionAt(...at(2.5)) ? null : map.junctionAt(...at(5 + ride.v ** 2 / 10))
    const axis = Math.abs(Math.cos(ride.yaw)) > 0.7 ? 'ns' : 'ew'
    return !!junction?.lights && traffic.light(junction, axis) !== 'green'
  }

  function isHeld(state: GuideState): boolean {
    for (let ahead = 1.2; ahead < 2 + ride.v ** 2 / 10; ahead += 0.5) {
      if (traffic.contact(...(ahead < 2 ? at(ahead) : lineAt(state, state.progress + ahead)), 0.45)) return true
    }
    return false
  }

  return function intent(): RideIntent {
    const state = guide.update(ride, DT)
    if (stay > 0) {
      stay -= DT
      if (stay > 0) return STANDING
      if (ride.mode === 'walking') ride.mount(true)
      guide = next()
    } else if (guide.arrived && ride.stable()) {
      stay = STAY[0] + (STAY[1] - STAY[0]) * chance()
      if (chance() < 0.7) ride.dismount()
    }
    if (guide.arrived || !state || isHeldByLight()) return STANDING
    const isStopped = isHeld(state)
    waited = isStopped || (waited > PATIENCE && waited < PATIENCE + 2) ? waited + DT : 0
    ride.traffic = waited > PATIENCE ? null : street
    return isStopped && waited < PATIENCE ? STANDING : alongTheLine(ride, state)
  }
}

/** Everybody who is driven through, slides, comes or goes in sight, or stands longer than lights and the rider explain. */
export function watchedRide(map: Grid, seed: number, minutes: number, crowd?: number): string[] {
  const ride = new DeliveryRide(map)
  const street = busyStreet(map, ride, seed, crowd)
  const intent = errands(ride, map, street, seed)
  const { agents } = street.traffic
  const faults = new Set<string>()
  let before = new Map<TrafficAgent, Point>()
  /** m that each has moved on wheels that stand */
  const slid = new WeakMap<TrafficAgent, number>()

  const isSeen = (it: Point) => {
    const back = { x: ride.x - Math.sin(ride.yaw) * CAMERA.back, z: ride.z - Math.cos(ride.yaw) * CAMERA.back }
    return [
      { ...back, y: CAMERA.y },
      { x: ride.x, z: ride.z, y: 1.7 },
    ].some(eye => !isHidden(map, eye, it))
  }
  const nameOf = ({ type, id }: TrafficAgent) => `${type} ${id}`

  function look(): void {
    const now = new Map(agents.map(agent => [agent, { x: agent.x, z: agent.z }]))
    agents.forEach((agent, i) => {
      if (before.size > 0 && !before.has(agent) && isSeen(agent)) faults.add(`${nameOf(agent)} appears`)
      const moved = distance(agent, before.get(agent) ?? agent)
      slid.set(agent, agent.v > 0 ? 0 : (slid.get(agent) ?? 0) + moved)
      if (slid.get(agent)! > 0.1 || moved > agent.v * DT + 0.3) faults.add(`${nameOf(agent)} slides`)
      if (agent.stopped > 2 * CYCLE && distance(agent, ride) > 40) faults.add(`${nameOf(agent)} is stuck`)
      // Into those who stand he rides himself.
      if (agent.v > 0.3 && ride.traffic && overlapDepth(boxOf(agent), boxOf({ ...BIKE, ...ride.bike })) > 0.02) {
        faults.add(`${nameOf(agent)} drives into the rider`)
      }
      for (const other of agents.slice(0, i)) {
        if (distance(agent, other) < 7 && overlapDepth(boxOf(agent), boxOf(other)) > 0.1) {
          faults.add(`${nameOf(other)} and ${nameOf(agent)} overlap`)
        }
      }
    })
    for (const [agent, place] of before) if (!now.has(agent) && isSeen(place)) faults.add(`${nameOf(agent)} vanishes`)
    before = now
  }

  for (let frame = 0; frame < (minutes * 60) / DT; frame++) {
    ride.step(DT, intent())
    street.step(DT)
    look()
  }
  return [...faults]
}
