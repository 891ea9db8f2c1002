// The cross street as its cars know it, in the frame of the junction.
import { C } from '../../../world/constants'
import type { Intersection } from '../../../world/junction'
import { EXIT } from '../../../world/junction-shape'
import type { CrossCar } from '../car'

/** m from the junction at which a car is removed: a speck, also for a player who turns into its street */
export const X_OUT = 260
/** m before the kerb of the main road where a car can still wait */
const BEFORE_KERB = 3

/** y of a lane. Everybody keeps right, and the fast ones take the inner lane. */
export function xLaneY({ owX }: Intersection, dir: 1 | -1, fast: boolean): number {
  return EXIT.R.y + (dir < 0 ? owX : 0) - (fast ? 0 : dir * C.LANE)
}

/** m from the middle of the main road to where a car of that direction reaches it. */
function xEdge({ owIn, owS }: Intersection, dir: 1 | -1): number {
  return C.HALF + BEFORE_KERB + (dir > 0 ? Math.max(owIn, owS) : 0)
}

/** m that a car still has to the main road; negative once it is there. */
export const toEdge = (it: Intersection, { u, dir }: CrossCar): number => -xEdge(it, dir) - u * dir

/** m before the main road up to which a car meets nobody, and nobody minds it */
const FAR_OUT = 60
export const isFarOut = (it: Intersection, car: CrossCar): boolean => toEdge(it, car) > FAR_OUT

/** m of oncoming lanes that are driven on: of the entry road, straight on, and of the cross street. */
export const oIn = (it: Intersection): number => it.tIn ?? it.owIn ?? 0
export const oS = (it: Intersection): number => it.tS ?? it.owS ?? 0
export const oX = (it: Intersection): number => it.tX ?? it.owX ?? 0
