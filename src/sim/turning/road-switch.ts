// A turn lays the road anew behind the junction; everything on it is expressed on the new road without moving.
import type { Direction, Intersection } from '../../world/junction'
import { exitOf, ifLocal } from '../../world/junction-shape'
import type { Sim } from '../sim'

export const roadSwitch = {
  applyTurn(it: Intersection, dir: Direction): void {
    if (it.dir) return
    const exit = this._exitPose
    const pose = exit ?? this.playerPose()
    if (!this.world.turn(it, dir)) return
    // Whoever is past the stop line stays on the old road, and that is gone.
    for (let i = this.cars.length - 1; i >= 0; i--) {
      const { z, len, rival } = this.cars[i]!
      if (z + len / 2 > it.zStop + 3 && !rival) this.dropCar(i)
    }
    // A car that has left a junction stands this far beyond the point where the new road begins.
    const beyond = exit ? Math.abs(ifLocal(it.IF, exit.x, exit.z).x) - Math.abs(exitOf(it, dir).x) : 0
    this.setPlayerPose(pose, exit ? it.zEnd + Math.max(0, beyond) : undefined)
    // The collisions compare with the last step: there was no jump.
    this.prevFront = this.p.z + 2
    this.emit('sfx', 'tick')
  },
} satisfies ThisType<Sim>
