import type { TrafficCar } from './car'

/**
 * The cars in the order in which they stand on the road, so that a search for the one ahead meets only those nearby. It
 * holds for one round of the traffic, while cars drive on one by one; otherwise it lists them as they come.
 */
export class LeaderIndex {
  private readonly order: number[] = []
  /** m, rear ends at the start of the round, in this order */
  private readonly rear: number[] = []
  /** m that nobody outruns in the round */
  private reach = 0
  private isSorted = false

  /** The list of cars keeps its length and order until `forget`. */
  sort(cars: readonly TrafficCar[], dt: number): void {
    const { order, rear } = this
    if (order.length !== cars.length) {
      order.length = rear.length = cars.length
      for (let i = 0; i < cars.length; i++) order[i] = i
    }
    let fastest = 0
    // Hardly anybody has overtaken since the last round.
    for (let k = 0; k < order.length; k++) {
      const i = order[k]
      const { z, v } = cars[i]
      let at = k
      for (; at > 0 && (rear[at - 1] > z || (rear[at - 1] === z && order[at - 1] > i)); at--) {
        order[at] = order[at - 1]
        rear[at] = rear[at - 1]
      }
      order[at] = i
      rear[at] = z
      fastest = Math.max(fastest, v)
    }
    this.reach = (fastest + 10) * dt + 0.01
    this.isSorted = true
  }

  forget(): void {
    this.isSorted = false
  }

  /** The first place in which a car beyond `z` may be found. */
  first(z: number): number {
    if (!this.isSorted) return 0
    const from = z - this.reach
    let low = 0
    let high = this.rear.length
    while (low < high) {
      const middle = (low + high) >> 1
      if (this.rear[middle] > from) high = middle
      else low = middle + 1
    }
    return low
  }

  /** m: no car from this place on has its rear end before it */
  rearAt(place: number): number {
    return this.isSorted ? this.rear[place] : Number.NEGATIVE_INFINITY
  }

  carAt(place: number): number {
    return this.isSorted ? this.order[place] : place
  }
}
