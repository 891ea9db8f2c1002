// Lists that are filled anew in every step, without making garbage.
import type { Intersection } from '../../world/junction'
import type { Sim } from '../sim'

/** Its records are used again after `clear`: nobody may hold on to one. */
export class KeptList<T> {
  readonly items: T[] = []
  private readonly made: T[] = []
  private readonly make: () => T

  constructor(make: () => T) {
    this.make = make
  }

  clear(): void {
    this.items.length = 0
  }

  /** A record with old values, at the end of the list. */
  add(): T {
    const { items, made } = this
    if (made.length === items.length) made.push(this.make())
    const item = made[items.length]!
    items.push(item)
    return item
  }
}

/** A list about a junction that is filled once in a step, for whoever asks first. It lies beside the stored record. */
export function perJunction<T>(
  make: () => T,
  fill: (list: KeptList<T>, sim: Sim, it: Intersection) => void,
): (sim: Sim, it: Intersection) => readonly T[] {
  const known = new WeakMap<Intersection, { sim: Sim | null; t: number; list: KeptList<T> }>()
  return (sim, it) => {
    let kept = known.get(it)
    if (!kept) {
      kept = { sim: null, t: 0, list: new KeptList(make) }
      known.set(it, kept)
    }
    if (kept.sim !== sim || kept.t !== sim.t) {
      kept.sim = sim
      kept.t = sim.t
      kept.list.clear()
      fill(kept.list, sim, it)
    }
    return kept.list.items
  }
}
