// Which way the car goes at a junction.
import type { Direction, Intersection } from '../../world/junction'
import type { Sim } from '../sim'

export const junctionTurn = {
  /** Commits a junction to a direction, for good. */
  decide(it: Intersection, dir: Direction): void {
    this.applyTurn(it, dir)
  },
} satisfies ThisType<Sim>
