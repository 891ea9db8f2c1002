// What the rear-view mirror's glass shows of the own vehicle, over the picture of the street behind.
import type { Rect } from '../ui/cockpit/layout-record'
import { type Context, fillRound, fillShape, type Point, sheen, within } from './paint'
import { roundRect } from './round-rect'

export interface Glass extends Rect {
  /** radius of its corners */
  r: number
}

/** Paints inside the glass, in shares of its width and height. */
function inGlass(g: Context, glass: Glass, paint: (at: (x: number, y: number) => Point) => void): void {
  const { x, y, w, h, r } = glass
  within(
    g,
    () => roundRect(g, x, y, w, h, r),
    () => paint((u, v) => [x + u * w, y + v * h]),
  )
}

function bar(g: Context, { x, y, w, h }: Glass, from: number, to: number, color: string): void {
  g.fillStyle = color
  g.fillRect(x, y + from * h, w, (to - from) * h)
}

/** The posts beside the rear window, `top` and `foot` wide. */
function pillars(g: Context, at: (x: number, y: number) => Point, top: number, foot: number, color: string): void {
  fillShape(g, [at(0, 0), at(top, 0), at(foot, 1), at(0, 1)], color)
  fillShape(g, [at(1, 0), at(1 - top, 0), at(1 - foot, 1), at(1, 1)], color)
}

const LINING = 'rgb(28 27 26 / .88)'

/** The rear window of a car with its headrests. */
export function rearWindow(g: Context, glass: Glass): void {
  const { x, y, w, h, r } = glass
  inGlass(g, glass, at => {
    bar(g, glass, 0, 0.16, LINING)
    bar(g, glass, 0.82, 1, LINING)
    pillars(g, at, 0.1, 0.05, LINING)
    for (const left of [0.2, 0.66]) {
      fillRound(g, { x: x + left * w, y: y + 0.72 * h, w: 0.14 * w, h: 0.3 * h }, 4, 'rgb(52 50 48 / .9)')
    }
  })
  sheen(g, glass, r, [0.1, 0.45, 0.05])
}

const BURGUNDY = '#4d2029'

/** The rear deck of the convertible: its headrests sit low, so that the road shows above them. */
export function rearDeck(g: Context, glass: Glass, roofOpen: boolean): void {
  const { x, y, w, h } = glass
  inGlass(g, glass, at => {
    if (!roofOpen) {
      bar(g, glass, 0, 0.14, LINING)
      pillars(g, at, 0.11, 0.055, LINING)
    }
    bar(g, glass, 0.91, 1, BURGUNDY)
    for (const middle of [0.23, 0.77]) {
      g.strokeStyle = '#b9bec4'
      g.lineWidth = Math.max(1.5, 0.035 * h)
      roundRect(g, x + (middle - 0.065) * w, y + 0.67 * h, 0.13 * w, 0.34 * h, 0.1 * h)
      g.stroke()
      fillRound(g, { x: x + (middle - 0.05) * w, y: y + 0.76 * h, w: 0.1 * w, h: 0.27 * h }, 0.06 * h, '#6b2e3a')
      g.strokeStyle = '#b5707f'
      g.lineWidth = 1
      g.beginPath()
      g.moveTo(...at(middle - 0.035, 0.8))
      g.lineTo(...at(middle + 0.035, 0.8))
      g.stroke()
    }
  })
}

/** The plain glass of a high cab. */
export function plainGlass(g: Context, glass: Glass): void {
  inGlass(g, glass, () => {
    bar(g, glass, 0, 0.07, 'rgb(34 40 50 / .6)')
    bar(g, glass, 0.94, 1, 'rgb(34 40 50 / .6)')
    bar(g, glass, 0, 1, 'rgb(255 255 255 / .03)')
  })
}

/** The rim of the screen that shows the camera's picture, and its red dot. */
export function cameraScreen(g: Context, glass: Glass): void {
  const { x, y, w, h, r } = glass
  inGlass(g, glass, () => {
    g.strokeStyle = '#08090b'
    g.lineWidth = 3
    roundRect(g, x, y, w, h, r)
    g.stroke()
  })
  g.fillStyle = '#ff453a'
  g.beginPath()
  g.arc(x + w - 9, y + Math.min(10, h / 2), 2.5, 0, 2 * Math.PI)
  g.fill()
}

/** Where the cargo body hides what is behind, the mirror says so. */
export function blindPanel(g: Context, glass: Glass, isOff: boolean): void {
  const { x, y, h, r } = glass
  const hint = isOff ? '电子后视镜已关闭' : '车库可加装电子后视镜'
  fillRound(g, glass, r, '#1b2028')
  g.font = '10px sans-serif'
  g.textAlign = 'left'
  g.fillStyle = '#ccd1d8'
  if (h < 30) {
    g.fillText(`厢后盲区 · ${hint}`, x + 10, y + 0.65 * h)
    return
  }
  g.fillText('厢后盲区 · 留足车距', x + 10, y + 0.42 * h)
  g.fillStyle = '#98a0ab'
  g.fillText(hint, x + 10, y + 0.42 * h + 13)
}
