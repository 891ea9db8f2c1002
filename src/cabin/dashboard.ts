// The dashboard: every car has the same one in its own colours, and the better taxis their own details on it.
import type { TaxiCar } from '../taxi/garage/cars'
import type { CabinVehicle } from './mirrors'
import { type Context, down, fillRound, type Point, within } from './paint'
import { roundRect } from './round-rect'

/** The colours are those of the vehicle's catalogue. */
export type CabinCar = CabinVehicle & Partial<Pick<TaxiCar, 'dash' | 'trim' | 'carbon' | 'convertible'>>

/**
 * Has to be six hex digits, as shaded reads the channels by position.
 */
const PLAIN = '#1d1f23'

/** Where a dashboard is painted: `y` is its reference line, 3 px below its highest point. */
export interface Dashboard {
  W: number
  H: number
  y: number
}

/** Begins a path with the upper edge, `drop` px below it. */
export function dashEdge(g: Context, { W, y }: Dashboard, drop = 0): void {
  g.beginPath()
  g.moveTo(-2, y + 26 + drop)
  // The middle of the curve takes half from its ends and half from the control point: 26 / 2 - 32
  // / 2 = -3, hence 3 px above the reference line.
  g.quadraticCurveTo(W / 2, y - 32 + drop, W + 2, y + 26 + drop)
}

/**
 * Leaves the closed outline as the current path, to be filled or used as a clip. It reaches 2 px
 * past the screen at the sides and bottom.
 */
function dashShape(g: Context, at: Dashboard): void {
  dashEdge(g, at)
  g.lineTo(at.W + 2, at.H + 2)
  g.lineTo(-2, at.H + 2)
  g.closePath()
}

/** The line of light along the edge, in the colour of the mood light where there is one. */
export function edgeLight(g: Context, at: Dashboard, glow: string): void {
  g.save()
  g.strokeStyle = glow || 'rgb(255 255 255 / .09)'
  g.lineWidth = glow ? 3 : 2
  // The shadow makes the line glow; save and restore keep it off whatever is painted next.
  if (glow) Object.assign(g, { shadowColor: glow, shadowBlur: 12 })
  dashEdge(g, at)
  g.stroke()
  g.restore()
}

/** @param y reference line */
export function drawDash(g: Context, W: number, H: number, y: number, car: CabinCar, look: { glow?: string }): void {
  const at = { W, H, y }
  const { dash = PLAIN, trim, carbon, convertible, id } = car
  // One gradient fills both the hood and the dashboard, so their colours match where they meet.
  g.fillStyle = down(g, y - 30, H, [
    [0, shaded(dash, 1.35)],
    [0.2, dash],
    [1, shaded(dash, 0.6)],
  ])
  binnacle(g, at)
  g.fill()
  dashShape(g, at)
  g.fill()
  // The weave comes before the light along the edge, which it would otherwise partly cover.
  if (carbon) weave(g, at)
  edgeLight(g, at, look.glow ?? '')

  // Painted after the weave and the edge light, so that its shade lies over both where the hood
  // crosses them.
  hoodLight(g, at)
  if (trim) curve(g, [-2, y + 70], [W / 2, y + 22], [W + 2, y + 70], trim, 5)
  if (!convertible) {
    for (const x of [0.06, 0.8]) fillRound(g, { x: x * W, y: y + 46, w: 0.14 * W, h: 16 }, 6, 'rgb(0 0 0 / .45)')
  }
  // A convertible gets its own details whatever its id; a car without an entry stays plain.
  const details = convertible ? CONVERTIBLE : DETAILS[id]
  if (details) {
    within(
      g,
      () => dashShape(g, at),
      () => {
        stitches(g, at, details.thread)
        details.draw(g, at)
      },
    )
  }
}

/** Begins a path with the hood over the instruments. */
function binnacle(g: Context, { W, y }: Dashboard): void {
  g.beginPath()
  // From PI clockwise to 0 is the upper half, its top at y - 14. The path stays open, so stroking
  // it draws no line along the bottom.
  g.ellipse(W / 2, y + 20, Math.min(0.24 * W, 120), 34, 0, Math.PI, 0)
}

/** Its rim catches the light; its face lies in the shade and comes out of it towards the driver. */
function hoodLight(g: Context, at: Dashboard): void {
  const { y } = at
  binnacle(g, at)
  g.fillStyle = down(g, y - 14, y + 20, [
    [0, 'rgb(0 0 0 / .5)'],
    [0.4, 'rgb(0 0 0 / .35)'],
    [1, 'rgb(0 0 0 / 0)'],
  ])
  g.fill()
  g.strokeStyle = down(g, y - 14, y + 8, [
    [0, 'rgb(255 255 255 / .16)'],
    [1, 'rgb(255 255 255 / 0)'],
  ])
  g.lineWidth = 1.5
  g.stroke()
}

/**
 * Takes #rrggbb only. The plain colour is 29, 31, 35; at 1.35 it becomes rgb(39 42 47). Channels
 * stop at 255.
 */
function shaded(color: string, factor: number): string {
  const channels = [1, 3, 5].map(at => Number.parseInt(color.slice(at, at + 2), 16) * factor)
  return `rgb(${channels.map(value => Math.min(255, Math.round(value))).join(' ')})`
}

function curve(g: Context, from: Point, control: Point, to: Point, color: string, width: number): void {
  g.strokeStyle = color
  g.lineWidth = width
  g.beginPath()
  g.moveTo(...from)
  g.quadraticCurveTo(...control, ...to)
  g.stroke()
}

function line(g: Context, from: Point, to: Point, color: string, width = 1): void {
  g.strokeStyle = color
  g.lineWidth = width
  g.beginPath()
  g.moveTo(...from)
  g.lineTo(...to)
  g.stroke()
}

/**
 * Two dashed seams that follow the upper edge, 9 and 14 px below it. Restoring also ends the dash
 * pattern, which would otherwise break up later lines.
 */
function stitches(g: Context, at: Dashboard, thread: string): void {
  g.save()
  Object.assign(g, { globalAlpha: 0.7, lineWidth: 1, strokeStyle: thread })
  g.setLineDash([3, 4])
  for (const drop of [9, 14]) {
    dashEdge(g, at, drop)
    g.stroke()
  }
  g.restore()
}

interface Details {
  /** colour of the seams */
  thread: string
  /**
   * Called with the dashboard's outline as the clip, after the seams, so it may paint past the
   * edge and covers what lies beneath.
   */
  draw(g: Context, at: Dashboard): void
}

const CONVERTIBLE: Details = {
  thread: '#b5707f',
  draw(g, { W, H, y }) {
    for (const x of [0.13 * W, 0.87 * W]) {
      ellipse(g, x, y + 54, Math.min(18, 0.047 * W), 12, '#a9aeb4')
      // Smaller than the light ellipse below it, which stays visible as a ring. The slats are
      // shorter still and end within the dark face.
      ellipse(g, x, y + 54, Math.min(14, 0.036 * W), 9, '#16171a')
      const reach = Math.min(11, 0.028 * W)
      for (const slat of [-4, 0, 4]) line(g, [x - reach, y + 54 + slat], [x + reach, y + 54 + slat], '#6d7278')
    }
    for (const x of [0.24 * W, 0.76 * W]) line(g, [x, y + 88], [x, H], 'rgb(255 255 255 / .06)')
  },
}

const BROWN = '#8b6a4a'

/**
 * Keyed by the vehicle's id. Partial makes the lookup possibly undefined, which is why drawDash
 * checks it.
 */
const DETAILS: Readonly<Partial<Record<string, Details>>> = {
  c5: {
    thread: BROWN,
    draw(g, { W, y }) {
      for (const x of [0.13, 0.87]) {
        g.strokeStyle = '#a38b66'
        g.lineWidth = 2
        // Frames the dark slots that drawDash has painted: they run from y + 46 to y + 62, the
        // frame from y + 45 to y + 63.
        roundRect(g, (x - 0.071) * W, y + 45, 0.142 * W, 18, 6)
        g.stroke()
      }
    },
  },
  c6: {
    thread: BROWN,
    draw(g, { W, y }) {
      // Covers the middle of a trim line, which passes at y + 46 in the centre, as details come
      // after the trim.
      fillRound(g, { x: 0.25 * W, y: y + 26, w: 0.5 * W, h: 34 }, 7, '#15120f')
      g.fillStyle = '#a87f52'
      g.fillRect(0.28 * W, y + 52, 0.44 * W, 2)
      for (const drop of [35, 40, 45]) line(g, [0.28 * W, y + drop], [0.72 * W, y + drop], '#55524e')
      line(g, [0.23 * W, y + 71], [0.77 * W, y + 71], '#7b5233', 3)
    },
  },
  c7: {
    thread: '#7d8ea6',
    draw(g, { W, y }) {
      fillRound(g, { x: 0.29 * W, y: y + 25, w: 0.42 * W, h: 13 }, 4, '#0b0f16')
      line(g, [0.32 * W, y + 31], [0.68 * W, y + 31], '#8fc4ec')
      g.save()
      Object.assign(g, { shadowColor: '#7fc2f4', shadowBlur: 5 })
      curve(g, [0.05 * W, y + 73], [W / 2, y + 30], [0.95 * W, y + 73], '#8fc9f2', 1.5)
      g.restore()
    },
  },
}

function ellipse(g: Context, x: number, y: number, rx: number, ry: number, color: string): void {
  g.fillStyle = color
  g.beginPath()
  g.ellipse(x, y, rx, ry, 0, 0, 2 * Math.PI)
  g.fill()
}

/** px: a thread of the carbon fibre */
const THREAD = 4
/**
 * Made for the first carbon dashboard and then shared. It holds only translucent light and shade,
 * so it suits a car of any colour.
 */
let tile: HTMLCanvasElement | null = null

/** Carbon fibre, darker towards the driver. */
function weave(g: Context, at: Dashboard): void {
  tile ??= weaveTile()
  const pattern = tile && g.createPattern(tile, 'repeat')
  // Without a tile or a pattern the dashboard simply keeps its plain surface.
  if (!pattern) return
  const { W, H, y } = at
  within(
    g,
    () => dashShape(g, at),
    () => {
      // The screen's diagonal: a square reaching this far each way from the pivot still covers the
      // dashboard when turned by 45 degrees.
      const reach = Math.hypot(W, H)
      g.save()
      g.translate(W / 2, y)
      g.rotate(Math.PI / 4)
      g.fillStyle = pattern
      g.fillRect(-reach, -reach, 2 * reach, 2 * reach)
      // Undoes the turn before the shading, whose gradient has to run straight down the screen.
      g.restore()
      g.fillStyle = down(g, y - 30, H, [
        [0, 'rgb(0 0 0 / 0)'],
        [1, 'rgb(0 0 0 / .45)'],
      ])
      g.fillRect(0, y - 40, W, H)
    },
  )
}

function weaveTile(): HTMLCanvasElement | null {
  const canvas = document.createElement('canvas')
  // Two threads each way, 8 px, is the smallest piece that repeats without a break in the pattern.
  canvas.width = canvas.height = 2 * THREAD
  const g = canvas.getContext('2d')
  if (!g) return null
  for (const [x, y] of [
    [0, 0],
    [THREAD, 0],
    [0, THREAD],
    [THREAD, THREAD],
  ] as const) {
    // Cells on the diagonal shade downwards and the other two sideways, so that threads seem to
    // pass over and under each other.
    const end = x === y ? { x, y: y + THREAD } : { x: x + THREAD, y }
    const thread = g.createLinearGradient(x, y, end.x, end.y)
    thread.addColorStop(0, 'rgb(255 255 255 / .11)')
    thread.addColorStop(0.5, 'rgb(255 255 255 / .03)')
    thread.addColorStop(1, 'rgb(0 0 0 / .25)')
    g.fillStyle = thread
    g.fillRect(x, y, THREAD, THREAD)
  }
  return canvas
}
