// What the painters of the cabin share: colours that run, plain shapes, and holes.
import type { Rect } from '../ui/cockpit/layout-record'
import { roundRect } from './round-rect'

export type Context = CanvasRenderingContext2D
export type Point = readonly [x: number, y: number]
export type Stops = readonly (readonly [at: number, color: string])[]

/** A colour that runs from one point to another. */
export function run(g: Context, [x0, y0]: Point, [x1, y1]: Point, stops: Stops): CanvasGradient {
  const gradient = g.createLinearGradient(x0, y0, x1, y1)
  for (const [at, color] of stops) gradient.addColorStop(at, color)
  return gradient
}

export const down = (g: Context, from: number, to: number, stops: Stops): CanvasGradient =>
  run(g, [0, from], [0, to], stops)

export function fillShape(g: Context, points: readonly Point[], color: string | CanvasGradient): void {
  g.fillStyle = color
  g.beginPath()
  for (const [x, y] of points) g.lineTo(x, y)
  g.fill()
}

export function fillRound(g: Context, { x, y, w, h }: Rect, r: number, color: string | CanvasGradient): void {
  g.fillStyle = color
  roundRect(g, x, y, w, h, r)
  g.fill()
}

/** Paints only where `path` lies: it is the current path when `paint` begins. */
export function within(g: Context, path: () => void, paint: () => void): void {
  g.save()
  path()
  g.clip()
  paint()
  g.restore()
}

/** Takes a rounded pane out of all that is painted, whatever the fill is. */
export function cutRound(g: Context, { x, y, w, h }: Rect, r: number): void {
  g.save()
  g.globalCompositeOperation = 'destination-out'
  fillRound(g, { x, y, w, h }, r, '#000')
  g.restore()
}

/** Light on a pane, from the top left. */
export function sheen(g: Context, { x, y, w, h }: Rect, r: number, [top, middle, bottom]: readonly number[]): void {
  const light = run(
    g,
    [x, y],
    [x + w, y + h],
    [
      [0, `rgb(255 255 255 / ${top})`],
      [middle!, 'rgb(255 255 255 / 0)'],
      [1, `rgb(255 255 255 / ${bottom})`],
    ],
  )
  fillRound(g, { x, y, w, h }, r, light)
}

/** The darkness of the street on whatever is painted so far: `dark` from 0 to 1. */
export const shade = (dark: number): string => `rgb(4 6 12 / ${(dark * 0.62).toFixed(3)})`
