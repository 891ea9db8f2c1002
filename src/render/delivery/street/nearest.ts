/** The nearest few of what is offered in a frame, nearest first, without a new list. */
export class Nearest<T> {
  readonly things: T[] = []
  readonly distances: Float64Array
  count = 0

  constructor(most: number) {
    this.distances = new Float64Array(most)
  }

  clear(): void {
    this.count = 0
  }

  offer(thing: T, distance: number): void {
    const { things, distances } = this
    if (this.count === distances.length && distance >= distances[this.count - 1]) return
    this.count = Math.min(this.count + 1, distances.length)
    let i = this.count - 1
    for (; i > 0 && distances[i - 1] > distance; i--) {
      things[i] = things[i - 1]
      distances[i] = distances[i - 1]
    }
    things[i] = thing
    distances[i] = distance
  }
}
