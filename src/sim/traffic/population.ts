// Which cars share the road with the player.
import type { Random } from '../../core/random'
import { LIM } from '../../world/constants'
import type { Sim } from '../sim'

/** Ordinary cars drive this much faster where 80 km/h are allowed. */
const FAST_STREET = 1.35

export const population = {
  /** Factor on a car's own speed at `z`, or at `z0` where there is no road yet. */
  limK(z: number, z0: number): number {
    const s = this.world.segAt(z) ?? this.world.segAt(z0)
    return s && !s.hw && s.lim === LIM.city ? FAST_STREET : 1
  },

  /** Whoever had a part in an event drives on like everyone else. */
  plainCar(car: { z: number; len: number; v6?: number; vd: number }, R?: Random): void {
    car.v6 = 11 + 4 * (R ?? this.chance)()
    car.vd = car.v6 * this.limK(car.z + car.len + 25, car.z)
  },
} satisfies ThisType<Sim>
