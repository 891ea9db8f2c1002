// What the ambulance and the rage driver share: they come up in the player's lane, from far behind.
import { nearestLane } from '../../world/lanes'
import { REAR } from '../contact/boxes'
import type { Sim } from '../sim'
import { newCar, type TrafficCar } from '../traffic/car'

/** m between the middles of two cars in one lane, and of room around a new one */
export const SAME_LANE = 1.7
const ROOM = 5

/** m from a car's front to the player's rear. */
export const gapBehind = ({ p }: Sim, car: TrafficCar): number => p.z - REAR - car.z - car.len

/** Puts a car `gap` metres behind the player; null where there is no road or no room. */
export function sendFromBehind(sim: Sim, gap: number, build: Omit<TrafficCar, 'kind' | 'z' | 'x' | 'tx'>) {
  const x = nearestLane(sim.p.x)
  const z = sim.p.z - REAR - gap - build.len
  const [from, to] = [z - ROOM, z + build.len + ROOM]
  if (!sim.world.segAt(z) || !sim.clearAt(x, from, to) || sim.ghostNear(x, from, to)) return null
  const car = newCar({ z, x, ...build })
  car.v = Math.min(car.v, sim.safeStart(car))
  sim.cars.push(car)
  return car
}
