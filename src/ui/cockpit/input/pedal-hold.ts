// Which fingers stand on which pedal: it stays down until the last one is lifted.

export type Pedal = 'gas' | 'brake'
export const PEDALS: readonly Pedal[] = ['gas', 'brake']

export interface PedalHold {
  press(pedal: Pedal, pointerId: number, pointerType: string): void
  /** @returns whether the pointer stood on that pedal */
  release(pedal: Pedal, pointerId: number): boolean
  isDown(pedal: Pedal): boolean
  /** Pointers on a pedal, of one type or all. */
  pointers(pedal: Pedal, type?: string): number[]
}

export function createPedalHold(): PedalHold {
  const fingers: Record<Pedal, Map<number, string>> = { gas: new Map(), brake: new Map() }
  return {
    press: (pedal, pointerId, pointerType) => void fingers[pedal].set(pointerId, pointerType),
    release: (pedal, pointerId) => fingers[pedal].delete(pointerId),
    isDown: pedal => fingers[pedal].size > 0,
    pointers: (pedal, type) =>
      [...fingers[pedal]].filter(([, its]) => type === undefined || its === type).map(([id]) => id),
  }
}

/**
 * Whether one of the touches that remain on the screen stands on the element: null when that can't be told, for then
 * the pedal stays down.
 */
export function touchRemains(touches: Iterable<Touch>, element: Element): boolean | null {
  let unsure = false
  for (const { target } of touches) {
    if (!(target instanceof Node)) unsure = true
    else if (element.contains(target)) return true
  }
  return unsure ? null : false
}
