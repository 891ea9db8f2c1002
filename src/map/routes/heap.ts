/** Hands out the item of least priority. Its very steps decide between equal routes, and routes are prices: change nothing. */
export class Heap<Item> {
  private readonly entries: { priority: number; item: Item }[] = []

  push(priority: number, item: Item): void {
    const { entries } = this
    let at = entries.length
    while (at > 0 && entries[(at - 1) >> 1].priority > priority) {
      entries[at] = entries[(at - 1) >> 1]
      at = (at - 1) >> 1
    }
    entries[at] = { priority, item }
  }

  pop(): Item | undefined {
    const { entries } = this
    const root = entries[0]
    const last = entries.pop()
    if (last === undefined || last === root) return last?.item
    let at = 0
    for (let child = 1; child < entries.length; child = 2 * at + 1) {
      if (child + 1 < entries.length && entries[child + 1].priority < entries[child].priority) child++
      if (entries[child].priority >= last.priority) break
      entries[at] = entries[child]
      at = child
    }
    entries[at] = last
    return root.item
  }
}
