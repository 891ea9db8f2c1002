// A picture that holds many: where each of them stands.
import type { Cell } from '../geometry'

/** px from the top left */
export type Rect = readonly [x: number, y: number, w: number, h: number]

export interface Sheet {
  width: number
  height: number
  places: Readonly<Record<string, Rect>>
}

/** px around each place that are painted but not shown, or its neighbours would show at the edges */
const BLEED = 1.5

/** Places of one size in rows, from `first` on, under the keys "family-name". */
export function grid(family: string, names: readonly string[], first: Rect, columns: number): Record<string, Rect> {
  const [x, y, w, h] = first
  const place = (i: number): Rect => [x + w * (i % columns), y + h * Math.floor(i / columns), w, h]
  return Object.fromEntries(names.map((name, i) => [`${family}-${name}`, place(i)]))
}

export function cellOf({ width, height, places }: Sheet, key: string): Cell | null {
  if (!places[key]) return null
  const [x, y, w, h] = places[key]
  return [(x + BLEED) / width, 1 - (y + h - BLEED) / height, (w - 2 * BLEED) / width, (h - 2 * BLEED) / height]
}
