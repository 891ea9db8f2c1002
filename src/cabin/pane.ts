// The windscreen as everything on it knows it: its place on the screen, and the weather behind it.
import type { CockpitLayout } from '../ui/cockpit/layout-record'
import type { Context } from './paint'

/** Page pixels; the glass reaches from `roof` down to `dash`. */
export interface Pane extends Pick<CockpitLayout, 'roof' | 'dash' | 'hz'> {
  W: number
  H: number
}

export interface Weather {
  /** 0 to 1 */
  rain: number
  storm: number
  snow: number
  night: number
  /** weather effects are on */
  fx: boolean
  /** the picture's quality is reduced */
  lite: boolean
  /** the car stands under a roof */
  sheltered: boolean
  kmh: number
}

/** Falls on the glass: nothing does under a roof. */
export const falling = ({ sheltered }: Weather, strength: number): number => (sheltered ? 0 : strength)

export const isPlain = ({ fx, lite }: Weather): boolean => !fx || lite

/** A share of one comes with that probability. */
export function wholeNumber(share: number, random: () => number): number {
  const whole = Math.floor(share)
  return whole + (random() < share - whole ? 1 : 0)
}

/** Takes out what is not kept, in place: these lists change in every frame. */
export function keepOnly<T>(list: T[], isKept: (item: T) => boolean): void {
  let kept = 0
  for (const item of list) if (isKept(item)) list[kept++] = item
  list.length = kept
}

export const dropOldest = (list: unknown[], most: number): void => {
  if (list.length > most) list.splice(0, list.length - most)
}

/** A small picture that is painted once. */
export function picture(size: number, paint: (g: Context) => void): HTMLCanvasElement {
  const canvas = document.createElement('canvas')
  canvas.width = canvas.height = size
  const g = canvas.getContext('2d')
  if (!g) throw new Error('2D canvas is missing')
  paint(g)
  return canvas
}
