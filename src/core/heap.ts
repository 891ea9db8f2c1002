/** Hands out the cheapest item. Its very steps decide between equal routes, and routes are prices: leave them as they are. */
export class Heap<Item> {
  private readonly costs: number[] = []
  private readonly items: Item[] = []
  size = 0
  /** of the item that `pop` gave last */
  cost = 0

  clear(): void {
    this.size = 0
  }

  push(cost: number, item: Item): void {
    let at = this.size++
    while (at > 0) {
      const parent = (at - 1) >> 1
      if (!(this.costs[parent] > cost)) break
      this.put(at, this.costs[parent], this.items[parent])
      at = parent
    }
    this.put(at, cost, item)
  }

  pop(): Item | undefined {
    if (this.size === 0) return undefined
    const { costs, items } = this
    const top = items[0]
    this.cost = costs[0]
    const last = --this.size
    const cost = costs[last]
    let at = 0
    for (let child = 1; child < last; child = 2 * at + 1) {
      if (child + 1 < last && costs[child + 1] < costs[child]) child++
      if (!(costs[child] < cost)) break
      this.put(at, costs[child], items[child])
      at = child
    }
    this.put(at, cost, items[last])
    return top
  }

  private put(at: number, cost: number, item: Item): void {
    this.costs[at] = cost
    this.items[at] = item
  }
}
