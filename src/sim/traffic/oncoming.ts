// The cars that come towards the player on two-way roads.
import type { Sim } from '../sim'
import { obstacleEnd, obstacleStart } from './lanes'

export const oncoming = {
  /** Whether the oncoming lane centred at `x` is free from `za` to `zb`. */
  oncFree(x: number, za: number, zb: number): boolean {
    const taken = this.onc.some(car => !car.it && Math.abs(car.x - x) < 1 && car.z < zb && car.z + car.len > za)
    return (
      !taken &&
      !this.world.obst.some(
        o => o.mapIncident && Math.abs(o.x - x) < (o.w + 2.5) / 2 + 0.2 && obstacleStart(o) < zb && obstacleEnd(o) > za,
      )
    )
  },
} satisfies ThisType<Sim>
