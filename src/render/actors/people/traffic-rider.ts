// A rider as he sits on an e-bike of the traffic.
import { Mesh, Vector3 } from 'three'
import type { Resources } from '../../resources'
import { gripHands, wrist } from '../ebike/gloves'
import { RiderFigure, reach, SEATED } from './rider-figure'

/** In the frame of the bike, with his gloves on its grips. */
export function trafficRider(resources: Resources): RiderFigure {
  const rider = new RiderFigure(resources)
  rider.root.position.y = SEATED.lift
  rider.sit()
  for (const arm of rider.arms) {
    reach(arm, new Vector3(...wrist(arm.side)).sub(rider.root.position))
    arm.hand.removeFromParent()
  }
  rider.root.add(new Mesh(resources.keep(gripHands(false)).translate(0, -SEATED.lift, 0), resources.plain))
  return rider
}
