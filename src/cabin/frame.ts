// The cabin around the driver: a still picture over the street, clear where glass is. The order of painting decides what
// the darkness outside reaches: draw, cut the mirror's glass, darken what is there, then lay reflections behind it.
import { clamp } from '../core/math'
import type { CockpitLayout } from '../ui/cockpit/layout-record'
import { type CabinCar, dashEdge, drawDash, edgeLight } from './dashboard'
import { hasHighCab, MIRROR_RIM, mirrorGlassRadius, type SideMirror } from './mirrors'
import { type Context, cutRound, down, fillRound, fillShape, type Point, run, shade, within } from './paint'
import { blindPanel, cameraScreen, type Glass, plainGlass, rearDeck, rearWindow } from './rear-view'
import { roundRect } from './round-rect'
import { drawSideMirrors } from './side-mirrors'

export interface CabinLook {
  /** colour of the mood light, empty without one */
  glow: string
  roofOpen: boolean
  /** the mirror's camera; empty where the vehicle can't have one */
  eMirror: 'on' | 'off' | 'none' | ''
  /** darkness outside, 0 to 1 */
  dark: number
  side: readonly SideMirror[] | null
}

export type CabinLayout = Pick<CockpitLayout, 'dash' | 'roof' | 'mirrorX' | 'mirrorTop' | 'mirrorW' | 'mirrorH'>

/** Everything that a painter may ask for. */
interface Cabin extends CabinLayout {
  g: Context
  W: number
  H: number
  car: CabinCar
  look: CabinLook
  glass: Glass
}

/** @param density pixels of the canvas for one of the layout */
export function drawCabin(
  canvas: HTMLCanvasElement,
  W: number,
  H: number,
  density: number,
  layout: CabinLayout,
  car: CabinCar,
  look: CabinLook,
): void {
  const [width, height] = [Math.round(W * density), Math.round(H * density)]
  // A new size, even the same one, gives the canvas new memory.
  if (canvas.width !== width) canvas.width = width
  if (canvas.height !== height) canvas.height = height
  Object.assign(canvas.style, { width: `${W}px`, height: `${H}px` })
  const g = canvas.getContext('2d')
  if (!g) return
  g.setTransform(density, 0, 0, density, 0, 0)
  g.clearRect(0, 0, W, H)

  const { mirrorX, mirrorTop, mirrorW, mirrorH } = layout
  const glass: Glass = {
    x: mirrorX + MIRROR_RIM,
    y: mirrorTop + MIRROR_RIM,
    w: mirrorW - 2 * MIRROR_RIM,
    h: mirrorH - 2 * MIRROR_RIM,
    r: mirrorGlassRadius(mirrorH, car),
  }
  const dark = clamp(look.dark, 0, 1)
  const cabin: Cabin = { ...layout, g, W, H, car, look: { ...look, dark }, glass }
  if (hasHighCab(car)) highCab(cabin)
  else if (car.convertible) convertibleCabin(cabin)
  else carCabin(cabin)
  darken(cabin)
  reflect(cabin)
  if (look.side) drawSideMirrors(g, look.side, car, dark)
}

const LINING = '#1d1a16'
/** px below the dashboard's line: behind its edge, which comes down to 26 at the sides */
const FOOT = 30

function carCabin(cabin: Cabin): void {
  const { g, W, roof, dash, glass, look } = cabin
  g.fillStyle = down(g, 0, roof + 14, [
    [0, '#100e0b'],
    [0.75, LINING],
    [1, 'rgb(29 26 22 / 0)'],
  ])
  g.fillRect(0, 0, W, roof + 14)
  pillars(cabin, [0.12, 0.035], dash + FOOT, ['#0f0d0a', '#1f1b16'])
  mirror(cabin, 8, [roof - 4, 2], 0.4 * cabin.mirrorH)
  if (look.eMirror === 'on') cameraScreen(g, glass)
  else rearWindow(g, glass)
  dashboard(cabin)
}

function convertibleCabin(cabin: Cabin): void {
  const { g, W, roof, dash, glass, look } = cabin
  if (!look.roofOpen) {
    g.fillStyle = down(g, 0, roof + 12, [
      [0, '#100e0b'],
      [1, LINING],
    ])
    g.fillRect(0, 0, W, roof + 12)
  }
  const rail = clamp(0.024 * W, 8, 13)
  g.fillStyle = down(g, roof - rail, roof, [
    [0, '#26221e'],
    [1, '#0f0d0b'],
  ])
  g.fillRect(0, roof - rail, W, rail)
  g.fillStyle = CHROME
  g.fillRect(0.065 * W, roof - 2, 0.87 * W, 2)
  pillars(cabin, [0.09, 0.03], dash + FOOT, ['#0f0d0a', '#1f1b16'])
  bothSides(
    W,
    [
      [0.077 * W, 0],
      [0.09 * W, 0],
      [0.03 * W, dash + FOOT],
      [0.024 * W, dash + FOOT],
    ],
    edge => {
      fillShape(g, edge, CHROME)
    },
  )
  mirror(cabin, 6, [roof - 2, 4], 0.4 * cabin.mirrorH)
  if (look.eMirror === 'on') cameraScreen(g, glass)
  else rearDeck(g, glass, look.roofOpen)
  dashboard(cabin)
}

const CHROME = '#a3a8ad'

function highCab(cabin: Cabin): void {
  const { g, W, roof, dash, glass, look, car } = cabin
  g.fillStyle = '#1d222a'
  g.fillRect(0, 0, W, roof)
  fillShape(
    g,
    [
      [0, 0],
      [0.065 * W, 0],
      [0.025 * W, dash + FOOT],
      [0, dash + FOOT],
    ],
    '#14181e',
  )
  fillShape(
    g,
    [
      [W, 0],
      [0.955 * W, 0],
      [0.977 * W, dash + FOOT],
      [W, dash + FOOT],
    ],
    '#14181e',
  )
  mirror(cabin, 6, [roof - 2, 3], 8)
  if (look.eMirror === 'on') cameraScreen(g, glass)
  else {
    plainGlass(g, glass)
    if (car.freight) blindPanel(g, glass, look.eMirror === 'off')
  }
  dashboard(cabin)
  g.fillStyle = '#0d1014'
  g.fillRect(0, dash + 25, W, 11)
}

const dashboard = ({ g, W, H, dash, car, look }: Cabin): void => drawDash(g, W, H, dash, car, look)

/** Paints a shape of the left side, and its mirror image. */
function bothSides(W: number, shape: readonly Point[], paint: (shape: readonly Point[]) => void): void {
  paint(shape)
  paint(shape.map(([x, y]) => [W - x, y]))
}

/**
 * The posts beside the windscreen, from the roof into the dashboard.
 * @param widths at the top and at the foot, in shares of the screen
 * @param colors at the side window and at the windscreen
 */
function pillars({ g, W }: Cabin, widths: readonly [number, number], foot: number, colors: readonly string[]): void {
  const [top, low] = widths.map(width => width * W) as [number, number]
  bothSides(
    W,
    [
      [0, 0],
      [top, 0],
      [low, foot],
      [0, foot],
    ],
    shape => {
      const [outer, inner] = shape as [Point, Point]
      fillShape(
        g,
        shape,
        run(g, outer, inner, [
          [0, colors[0]],
          [1, colors[1]],
        ]),
      )
    },
  )
}

/** The housing on its stem, and the hole for the picture of the street behind. */
function mirror(cabin: Cabin, width: number, [from, into]: readonly [number, number], corner: number): void {
  const { g, W, mirrorX: x, mirrorTop: y, mirrorW: w, mirrorH: h, glass } = cabin
  g.fillStyle = '#14110d'
  g.fillRect(W / 2 - width / 2, from, width, y + into - from)
  fillRound(
    g,
    { x, y, w, h },
    corner,
    down(g, y, y + h, [
      [0, '#2c2721'],
      [0.3, '#17130f'],
      [1, '#0f0c09'],
    ]),
  )
  cutRound(g, glass, glass.r)
}

/** Paints everywhere but on the mirror's glass. */
function besideGlass({ g, W, H, glass }: Cabin, paint: () => void): void {
  const { x, y, w, h, r } = glass
  g.save()
  roundRect(g, x, y, w, h, r)
  g.rect(0, 0, W, H)
  g.clip('evenodd')
  paint()
  g.restore()
}

function darken(cabin: Cabin): void {
  const { g, W, H, dash, look } = cabin
  if (!look.dark) return
  besideGlass(cabin, () => {
    g.globalCompositeOperation = 'source-atop'
    g.fillStyle = shade(look.dark)
    g.fillRect(0, 0, W, H)
  })
  if (!look.glow) return
  g.save()
  g.globalAlpha = look.dark
  edgeLight(g, { W, H, y: dash }, look.glow)
  g.restore()
}

/** By day the windscreen reflects the dashboard, and its upper edge is tinted. */
function reflect(cabin: Cabin): void {
  const { g, W, H, dash, roof, look, car } = cabin
  const day = 1 - look.dark
  if (!day) return
  besideGlass(cabin, () => {
    g.globalCompositeOperation = 'destination-over'
    if (!(car.convertible && look.roofOpen)) {
      const height = Math.max(18, 0.06 * H)
      g.fillStyle = down(g, roof, roof + height, [
        [0, `rgb(38 104 110 / ${day * 0.26})`],
        [1, 'rgb(38 104 110 / 0)'],
      ])
      g.fillRect(0, roof, W, height)
    }
    within(
      g,
      () => {
        dashEdge(g, { W, H, y: dash })
        g.lineTo(W + 2, dash - 34)
        g.quadraticCurveTo(W / 2, dash - 92, -2, dash - 34)
        g.closePath()
      },
      () => reflectDash(cabin, day),
    )
  })
}

function reflectDash({ g, W, dash }: Cabin, day: number): void {
  g.lineWidth = 1
  g.strokeStyle = `rgb(255 255 255 / ${day * 0.08})`
  for (const rise of [8, 13]) {
    g.beginPath()
    g.moveTo(0.3 * W, dash - rise - 2)
    g.quadraticCurveTo(W / 2, dash - rise - 9, 0.7 * W, dash - rise - 2)
    g.stroke()
  }
  g.fillStyle = down(g, dash - 70, dash - 4, [
    [0, 'rgb(222 234 246 / 0)'],
    [1, `rgb(222 234 246 / ${day * 0.13})`],
  ])
  g.fillRect(0, dash - 95, W, 125)
}
