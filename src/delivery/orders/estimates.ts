// The seconds that the rider spends off his bike, as the game plays them. The pay counts others.
import { deliveryConfig as C } from '../constants'
import { distance } from '../district/geometry'
import type { Rider } from '../profile'
import type { Errand } from '../record'
import { climbPerFloor, runPace } from '../shop/gear'
import { address, gateOf } from '../world'

/** Until the meal has changed hands, and from then until he rides again. */
export interface Visit {
  to: number
  back: number
}

/** s, however few the stairs */
export const LEAST_CLIMB = 1.2

export function errandSeconds(profile: Rider): Visit {
  const walk = C.errandWalk / runPace(profile)
  return { to: walk + C.errandHand, back: walk }
}

export function upSeconds({ floor = 0, lift }: Pick<Errand, 'floor' | 'lift'>, profile: Rider): Visit {
  const { toLift, callLift, toDoor, back, toPorch, toBike } = C.insideWalk
  const fade = C.fadeOut + C.fadeIn
  const climb = floor * climbPerFloor(profile)
  const up = lift === 'elevator' ? callLift + C.liftSeconds : Math.max(LEAST_CLIMB, climb)
  const down = lift === 'elevator' ? C.liftSeconds : Math.max(LEAST_CLIMB, climb / 2)
  return {
    to: errandSeconds(profile).back + fade + toLift + up + toDoor + C.knockSeconds,
    back: back + down + toPorch + fade + toBike,
  }
}

/** From the gate to the door, and back. */
export function gateWalk(order: Pick<Errand, 'gate' | 'addressId'>, profile: Rider): number {
  const home = address(order.addressId)
  const gate = order.gate && gateOf(home)
  return home && gate ? (2 * distance(gate, home.door)) / (C.runSpeed * runPace(profile)) : 0
}
