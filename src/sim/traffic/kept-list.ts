// Lists that are filled anew in every step, without making garbage. An array that is emptied throws its memory away, so
// these only forget how many of their records are in use.
import type { Intersection } from '../../world/junction'
import type { Sim } from '../sim'

/** Its records are used again after `clear`: nobody may hold on to one. */
export class KeptList<T> {
  /** of these, the first `count` are on the list */
  readonly items: T[] = []
  count = 0
  private readonly make: () => T

  constructor(make: () => T) {
    this.make = make
  }

  clear(): void {
    this.count = 0
  }

  /** A record with old values, at the end of the list. */
  add(): T {
    const { items, count } = this
    if (count === items.length) items.push(this.make())
    this.count = count + 1
    return items[count]
  }

  some(suits: (item: T) => boolean): boolean {
    for (let i = 0; i < this.count; i++) if (suits(this.items[i])) return true
    return false
  }
}

/** A list about a junction that is filled once in a step, for whoever asks first. It lies beside the stored record. */
export function perJunction<T>(
  make: () => T,
  fill: (list: KeptList<T>, sim: Sim, it: Intersection) => void,
): (sim: Sim, it: Intersection) => KeptList<T> {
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
    return kept.list
  }
}
