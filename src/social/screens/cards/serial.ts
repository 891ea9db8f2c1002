// What makes a ticket one of its kind: its number, and the bars that stand for it.
import { dateKey } from '../../../core/dates'
import { hash31 } from '../../../core/hash'
import type { PosterModel } from '../../notes/note'

export const serial = (
  { subtitle, heading, value }: Pick<PosterModel, 'subtitle' | 'heading' | 'value'>,
  today: Date,
): string => `${dateKey(today)}-${String(hash31([subtitle, heading, value].join('|')) % 10000).padStart(4, '0')}`

/** Where each bar begins and how wide it is, px. */
export function barcode(seed: string, width: number): [x: number, width: number][] {
  const bars: [number, number][] = []
  let state = hash31(seed)
  for (let x = 0; x < width; ) {
    // The product loses its last digits, and the bars depend on that: this is no `Math.imul`.
    state = (state * 1103515245 + 12345) >>> 0
    const bar = 2 + ((state >>> 16) % 4)
    if ((state >>> 8) % 3 && x + bar <= width) bars.push([x, bar])
    x += bar + 2 + ((state >>> 20) % 3)
  }
  return bars
}
