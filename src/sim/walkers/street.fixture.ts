// People around a drive as the renderer would move them, seen from the driver's seat.
import { memo } from '../../core/memo'
import type { Intersection } from '../../world/junction'
import type { Sim } from '../sim'
import { createStreetWalkers } from './set'

export function peopleAround(sim: Sim, seed = 7) {
  const set = createStreetWalkers(seed)
  const sceneOf = memo((it: Intersection) => sim.world.interScene(it))
  const view = { x: 0, z: 0, fx: 0, fz: -1, cos: Math.cos(0.8) }
  function update(dt: number): void {
    const { x, z, th } = sim.playerPose()
    Object.assign(view, { x, z, fx: Math.sin(th), fz: -Math.cos(th) })
    set.update(sim, view, dt, 2, sceneOf)
  }
  return { set, update }
}
