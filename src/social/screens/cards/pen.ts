// What every card is drawn with. Measures are pixels of a card; `y` of a text is its baseline.
import { roundRect } from '../../../cabin/round-rect'
import { cut } from '../../posting'

export const WIDTH = 720
const QUALITY = 0.9
/** px down to which a text shrinks before it is cut */
const SMALLEST = 18

const SANS =
  '"PingFang SC", "HarmonyOS Sans SC", MiSans, "Noto Sans SC", "Noto Sans CJK SC", "Microsoft YaHei", sans-serif'
const MONO = `"SF Mono", Menlo, "Roboto Mono", monospace, ${SANS}`

export interface Type {
  size: number
  weight?: number
  mono?: boolean
  align?: CanvasTextAlign
}

type Paint = string | CanvasGradient
export type Box = readonly [x: number, y: number, w: number, h: number]

export const black = (opacity: number): string => `rgba(0,0,0,${opacity})`
export const white = (opacity = 1): string => `rgba(255,255,255,${opacity})`

export class Pen {
  readonly g: CanvasRenderingContext2D

  constructor(height: number, ground: string) {
    this.g = Object.assign(document.createElement('canvas'), { width: WIDTH, height }).getContext('2d')!
    // A ticket's photo is half the size of its original.
    this.g.imageSmoothingQuality = 'high'
    this.rect([0, 0, WIDTH, height], ground)
  }

  /** A JPEG as a data address. */
  picture(): string {
    return this.g.canvas.toDataURL('image/jpeg', QUALITY)
  }

  measure(text: string, { size, weight = 600, mono }: Type): number {
    this.g.font = `${weight} ${size}px ${mono ? MONO : SANS}`
    return this.g.measureText(text).width
  }

  /** One line: smaller where it must be, and then cut. @returns how wide it has become */
  text(text: string | undefined, x: number, y: number, width: number, color: string, wanted: Type): number {
    if (!text) return 0
    const type = { ...wanted }
    while (this.measure(text, type) > width && type.size > SMALLEST) type.size -= 2
    let shown = text
    for (let n = text.length - 1; n >= 0 && this.measure(shown, type) > width; n--) shown = `${cut(text, n)}…`
    this.g.fillStyle = color
    this.g.textAlign = type.align ?? 'left'
    this.g.fillText(shown, x, y)
    return this.g.measureText(shown).width
  }

  rect(box: Box, paint: Paint, radius = 0): void {
    roundRect(this.g, ...box, radius)
    this.g.fillStyle = paint
    this.g.fill()
  }

  disc(x: number, y: number, radius: number, color: string): void {
    this.g.beginPath()
    this.g.arc(x, y, radius, 0, 2 * Math.PI)
    this.g.fillStyle = color
    this.g.fill()
  }

  /** @param points x and y in turn */
  private trace(points: readonly number[]): void {
    this.g.beginPath()
    for (let i = 0; i < points.length; i += 2) this.g.lineTo(points[i], points[i + 1])
  }

  shape(points: readonly number[], color: string): void {
    this.trace(points)
    this.g.fillStyle = color
    this.g.fill()
  }

  private stroke(lineWidth: number, color: string, dashes: number[] = []): void {
    Object.assign(this.g, { lineWidth, strokeStyle: color })
    this.g.setLineDash(dashes)
    this.g.stroke()
  }

  line(points: readonly number[], width: number, color: string, dashes?: number[]): void {
    this.trace(points)
    this.stroke(width, color, dashes)
  }

  ring(x: number, y: number, radius: number, width: number, color: string): void {
    this.g.beginPath()
    this.g.arc(x, y, radius, 0, 2 * Math.PI)
    this.stroke(width, color)
  }

  outline(box: Box, radius: number, width: number, color: string, dashes?: number[]): void {
    roundRect(this.g, ...box, radius)
    this.stroke(width, color, dashes)
  }

  /** From top to bottom; a stop is a share of the height and its colour. */
  fade(box: Box, ...stops: [number, string][]): void {
    const [, y, , h] = box
    const run = this.g.createLinearGradient(0, y, 0, y + h)
    for (const [at, color] of stops) run.addColorStop(at, color)
    this.rect(box, run)
  }

  /** It points to the right; `reach` is half its length. */
  arrow(x: number, y: number, color: string, reach = 10, width = 3): void {
    this.using({ lineCap: 'round', lineJoin: 'round' }, () => {
      this.line([x - reach, y, x + reach, y], width, color)
      this.line([x + reach - 8, y - 8, x + reach, y, x + reach - 8, y + 8], width, color)
    })
  }

  /** Whatever `draw` sets ends with it. */
  using(state: Partial<CanvasRenderingContext2D>, draw: () => void): void {
    this.g.save()
    Object.assign(this.g, state)
    draw()
    this.g.restore()
  }

  shadowed(opacity: number, shadowBlur: number, shadowOffsetY: number, draw: () => void): void {
    this.using({ shadowColor: black(opacity), shadowBlur, shadowOffsetY }, draw)
  }

  /** `draw` has its origin at the place, and is turned by the angle. */
  turned(x: number, y: number, angle: number, draw: () => void): void {
    this.using({}, () => {
      this.g.translate(x, y)
      this.g.rotate(angle)
      draw()
    })
  }

  inside(box: Box, radius: number, draw: () => void): void {
    this.using({}, () => {
      roundRect(this.g, ...box, radius)
      this.g.clip()
      draw()
    })
  }
}
