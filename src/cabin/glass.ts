import type { CockpitLayout } from '../ui/cockpit/layout-record'
import type { Glass } from './rear-view'

/** A lightning flash: brightness now, nearness, side (rad off the road) and whether its picture is mirrored. */
export interface Flash {
  a: number
  near: number
  az: number
  flip: boolean
}

/** The windscreen: drops, snow, leaves, wipers and lightning on the glass. Safe without a canvas. */
export interface Windscreen {
  init(canvas: HTMLCanvasElement | null): void
  resize(w: number, h: number, dpr: number, layout: CockpitLayout): void
  scale(dpr: number): void
  release(): void
  weather(rain: number, fx: boolean, night: number, lite: boolean, storm: number, snow: number, roof: boolean): void
  /** @returns whether the flash starts */
  bolt(near: number): boolean
  boltNow(): Flash | null
  mode(): 0 | 1 | 2
  setMode(mode: 0 | 1 | 2): void
  mist(): void
  wash(): void
  reset(): void
  /** how thick the film of water is, 0 to 1 */
  fog(): number
  /** side mirrors that stay clear */
  holes(housings: readonly Glass[]): void
  /** @returns whether a redraw is due */
  tick(dt: number, kmh: number): boolean
  draw(): void
}
