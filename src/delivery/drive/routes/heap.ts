/** A queue of ids by cost. How equal costs come out decides between equal routes, and so the pay: leave it as it is. */
export class Heap {
  private readonly costs: number[] = []
  private readonly ids: number[] = []
  size = 0
  /** of the id that `pop` gave last */
  cost = 0

  clear(): void {
    this.size = 0
  }

  push(cost: number, id: number): void {
    let at = this.size++
    while (at > 0) {
      const parent = (at - 1) >> 1
      if (!(this.costs[parent]! > cost)) break
      this.put(at, this.costs[parent]!, this.ids[parent]!)
      at = parent
    }
    this.put(at, cost, id)
  }

  pop(): number {
    const { costs, ids } = this
    const top = ids[0]!
    this.cost = costs[0]!
    const last = --this.size
    const cost = costs[last]!
    let at = 0
    for (let child = 1; child < last; child = 2 * at + 1) {
      if (child + 1 < last && costs[child + 1]! < costs[child]!) child++
      if (!(costs[child]! < cost)) break
      this.put(at, costs[child]!, ids[child]!)
      at = child
    }
    this.put(at, cost, ids[last]!)
    return top
  }

  private put(at: number, cost: number, id: number): void {
    this.costs[at] = cost
    this.ids[at] = id
  }
}
