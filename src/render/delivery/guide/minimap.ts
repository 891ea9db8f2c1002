// The small map on the rider's phone. Where he looks is up, and what lies beyond the edge sticks to it.
import { clamp } from '../../../core/math'
import { grown, type Point, type Rect, rect } from '../../../delivery/district/geometry'
import type { District } from '../../../delivery/district/records'
import { asphalt, type Theme } from '../../../delivery/district/specs'
import type { GuideState } from '../../../delivery/drive/routes/guide'
import { deliveryBikeGlyph } from './bike-glyph'

/** Pixels for a metre in the picture of the streets; metres from the top of the map to its bottom. */
const PX = 2
const SPAN = 220
/** How far down the rider stands: he sees more ahead than behind. */
const RIDER_AT = 0.62
const DASHES = [6, 5]

const COLOR = {
  ground: '#3a4247',
  block: '#4c5559',
  road: '#c9cfd1',
  arterial: '#e6dfc8',
  route: '#ffb84d',
  dest: '#ff7a45',
  me: '#ffffff',
  bike: '#efc575',
  ink: '#292d30',
  shop: '#efc575',
  drop: '#8fd0ae',
  cabinet: '#5fd08a',
}
const THEME_COLOR: Partial<Record<Theme, string>> = { food: '#6b5a4a', plaza: '#4f6b55', office: '#4b5868' }

export interface MinimapMarks {
  /** the offer that he is looking at */
  preview?: { shop: Point; drop: Point } | null
  /** the orders in hand that he is not riding to */
  stops?: readonly (Point & { pickup: boolean })[]
  cabinets?: readonly Point[]
}

type Context = CanvasRenderingContext2D

function paintStreets({ bounds, blocks, alleys, roads }: District): HTMLCanvasElement {
  const base = document.createElement('canvas')
  base.width = Math.ceil((bounds.x1 - bounds.x0) * PX)
  base.height = Math.ceil((bounds.z1 - bounds.z0) * PX)
  const g = base.getContext('2d')
  if (!g) return base
  const fill = ({ x0, x1, z0, z1 }: Rect, colour: string) => {
    g.fillStyle = colour
    g.fillRect((x0 - bounds.x0) * PX, (z0 - bounds.z0) * PX, (x1 - x0) * PX, (z1 - z0) * PX)
  }
  fill(bounds, COLOR.ground)
  for (const { inner, theme } of blocks) fill(inner, THEME_COLOR[theme] ?? COLOR.block)
  for (const { area } of alleys) fill(grown(area, -1, 0), COLOR.road)
  for (const { axis, at, from, to, type } of roads) {
    const [left, right] = [at - asphalt(type), at + asphalt(type)]
    fill(
      axis === 'z' ? rect(left, right, from, to) : rect(from, to, left, right),
      type.signal ? COLOR.arterial : COLOR.road,
    )
  }
  return base
}

export class DeliveryMinimap {
  private readonly base: HTMLCanvasElement
  /** Of the present picture: the rider, the map's turn, pixels for a metre, and for a pixel of the page. */
  private readonly view = { x: 0, z: 0, turn: 0, scale: 1, unit: 1 }

  /** px of the canvas: where the last mark was set */
  private readonly mark = { x: 0, y: 0 }

  constructor(
    private readonly canvas: HTMLCanvasElement,
    private readonly map: District,
  ) {
    this.base = paintStreets(map)
  }

  /** `heading`: the camera's. `bike`: where it is parked. */
  draw(
    x: number,
    z: number,
    heading: number,
    state?: GuideState | null,
    bike?: Point | null,
    marks?: MinimapMarks | null,
  ): void {
    const { canvas, view } = this
    const unit = Math.min(2, devicePixelRatio || 1)
    const width = Math.round(canvas.clientWidth * unit)
    const height = Math.round(canvas.clientHeight * unit)
    const g = width > 0 && height > 0 && canvas.getContext('2d')
    if (!g) return
    if (canvas.width !== width) canvas.width = width
    if (canvas.height !== height) canvas.height = height
    Object.assign(view, { x, z, turn: heading + Math.PI, scale: height / SPAN, unit })

    g.setTransform(1, 0, 0, 1, 0, 0)
    g.fillStyle = COLOR.ground
    g.fillRect(0, 0, width, height)
    g.lineCap = g.lineJoin = 'round'
    const preview = marks?.preview
    this.drawGround(g, state, preview)

    if (marks?.cabinets) this.drawCabinets(g, marks.cabinets, preview ? null : state?.poi)
    if (marks?.stops) for (const stop of marks.stops) this.dot(g, stop, stop.pickup ? COLOR.shop : COLOR.drop, 4)
    if (preview) {
      this.tag(g, preview.drop, COLOR.drop, '送')
      this.tag(g, preview.shop, COLOR.shop, '取')
    } else if (state) this.dot(g, state.poi, COLOR.dest, 5.5)
    if (bike) {
      this.moveTo(g, bike, 10)
      disc(g, 8, COLOR.bike, COLOR.ink)
      deliveryBikeGlyph(g, 5.4, COLOR.ink)
    }
    this.moveTo(g, view, 0)
    arrow(g, 7)
  }

  private drawGround(g: Context, state: GuideState | null | undefined, preview: MinimapMarks['preview']): void {
    const { canvas, view, base } = this
    g.save()
    g.translate(canvas.width / 2, canvas.height * RIDER_AT)
    g.rotate(view.turn)
    g.scale(view.scale, view.scale)
    g.translate(-view.x, -view.z)
    g.drawImage(base, this.map.bounds.x0, this.map.bounds.z0, base.width / PX, base.height / PX)
    if (state) {
      const { line, s, progress } = state
      g.beginPath()
      for (let i = 0; i < line.length; i++) if (!(s[i + 1] < progress)) g.lineTo(line[i][0], line[i][1])
      stroke(g, COLOR.route, 7)
    }
    if (preview) {
      g.setLineDash(DASHES)
      leg(g, view, preview.shop, COLOR.shop)
      leg(g, preview.shop, preview.drop, COLOR.drop)
    }
    g.restore()
  }

  /** Beyond the edge one may stand where the goal's mark does: it would look out from under it. */
  private drawCabinets(g: Context, cabinets: readonly Point[], goal?: Point | null): void {
    const { mark, view } = this
    if (goal) this.moveTo(g, goal, 8)
    const { x, y } = mark
    for (const cabinet of cabinets) {
      this.moveTo(g, cabinet, 10)
      if (!goal || Math.hypot(mark.x - x, mark.y - y) > 13 * view.unit) this.tag(g, cabinet, COLOR.cabinet, '电')
    }
  }

  /** Sets the origin on a point, `inset` within the edges at least, in pixels of the page. True when it lies beyond. */
  private moveTo(g: Context, point: Point, inset: number): boolean {
    const { width, height } = this.canvas
    const { turn, scale, unit } = this.view
    const dx = point.x - this.view.x
    const dz = point.z - this.view.z
    const x = width / 2 + (dx * Math.cos(turn) - dz * Math.sin(turn)) * scale
    const y = height * RIDER_AT + (dx * Math.sin(turn) + dz * Math.cos(turn)) * scale
    const heldX = clamp(x, inset * unit, width - inset * unit)
    const heldY = clamp(y, inset * unit, height - inset * unit)
    Object.assign(this.mark, { x: heldX, y: heldY })
    g.setTransform(unit, 0, 0, unit, heldX, heldY)
    return heldX !== x || heldY !== y
  }

  private dot(g: Context, point: Point, colour: string, size: number): void {
    disc(g, this.moveTo(g, point, 8) ? 0.8 * size : size, colour, COLOR.me)
  }

  private tag(g: Context, point: Point, colour: string, letter: string): void {
    this.moveTo(g, point, 10)
    disc(g, 8, colour, COLOR.me)
    g.font = 'bold 10px sans-serif'
    g.textAlign = 'center'
    g.textBaseline = 'middle'
    g.fillStyle = COLOR.ink
    g.fillText(letter, 0, 0.5)
  }
}

function stroke(g: Context, colour: string, width: number): void {
  g.strokeStyle = colour
  g.lineWidth = width
  g.stroke()
}

function leg(g: Context, from: Point, to: Point, colour: string): void {
  g.beginPath()
  g.moveTo(from.x, from.z)
  g.lineTo(to.x, to.z)
  stroke(g, colour, 3.2)
}

function disc(g: Context, radius: number, colour: string, outline: string): void {
  g.beginPath()
  g.arc(0, 0, radius, 0, 2 * Math.PI)
  g.fillStyle = colour
  g.fill()
  stroke(g, outline, 1.5)
}

function arrow(g: Context, size: number): void {
  g.beginPath()
  g.moveTo(0, -size)
  g.lineTo(0.72 * size, 0.8 * size)
  g.lineTo(0, 0.38 * size)
  g.lineTo(-0.72 * size, 0.8 * size)
  g.closePath()
  g.fillStyle = COLOR.me
  g.fill()
  stroke(g, COLOR.ink, 1.5)
}
