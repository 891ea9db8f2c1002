// The screen between the grips: speed and battery.
import { type CanvasTexture, Mesh, MeshBasicMaterial, type Object3D } from 'three'
import { clamp } from '../../../core/math'
import { panelGeometry } from '../../actors/ebike/shape-kit'
import { dashMount } from '../../actors/ebike/steering'
import { hang } from '../../actors/people/rider-figure'
import { canvas, tex } from '../../geometry'
import type { Resources } from '../../resources'

/**
 * Paints speed and battery onto a canvas texture that hangs on the steering parts. Each call of
 * set compares the speed and the whole percent with those painted last, and returns early when
 * both are the same. Otherwise it repaints the whole canvas, background first, and marks the
 * texture for upload.
 */
const [LIT, DARK, LOW, CELL] = ['#bff3e2', '#22323a', '#ff8a5c', '#7fe0b0']
/** Two turn arrows and the headlight's sign: printed on the glass, and never lit. */
const SIGNS =
  'M62 16 74 6V12H84V20H74V26ZM194 16 182 6V12H172V20H182V26ZM128 8a8 8 0 0 0 0 16ZM132 9h10v3h-10ZM132 15h10v3h-10ZM132 21h10v3h-10Z'

type Pen = CanvasRenderingContext2D

/**
 * Uses the fill colour that it finds, so the caller sets that first. The width returned lets the
 * next piece follow on.
 */
function write(g: Pen, text: string, size: number, x: number, align: CanvasTextAlign): number {
  Object.assign(g, { font: `bold ${size}px sans-serif`, textAlign: align }).fillText(text, x, 98)
  return g.measureText(text).width
}

function paintBattery(g: Pen, battery: number | null, percent: number | null): void {
  const isLow = percent !== null && percent < 20
  for (let i = 0; i < 5; i++) {
    // Cells fill from the bottom, at thresholds 0.02, 0.22, 0.42, 0.62 and 0.82: a battery of 0.5
    // lights three. Null counts as 0 and lights none.
    g.fillStyle = (battery ?? 0) > 0.2 * i + 0.02 ? (isLow ? LOW : CELL) : DARK
    g.fillRect(24, 62 - 10.5 * i, 20, 8)
  }
  g.fillStyle = g.strokeStyle = percent === null ? DARK : isLow ? LOW : LIT
  g.lineWidth = 3
  g.strokeRect(19, 18, 30, 56)
  g.fillRect(27, 11, 14, 6)
  if (percent === null) return
  const width = (text: string, size: number) =>
    Object.assign(g, { font: `bold ${size}px sans-serif` }).measureText(text).width
  // Centres number and sign together under the battery, whose middle is x 34. With widths 24 and
  // 12 the number starts at 34 - 37 / 2 = 15.5 and the sign at 40.5.
  const left = 34 - (width(`${percent}`, 21) + 1 + width('%', 13)) / 2
  write(g, '%', 13, left + write(g, `${percent}`, 21, left, 'left') + 1, 'left')
}

export class Dash {
  private readonly texture: CanvasTexture
  /**
   * NaN equals nothing, so the constructor's own set always gets past the comparison and paints
   * the first picture.
   */
  private speed: number | null = Number.NaN
  private percent: number | null = null

  constructor(steeringParts: Object3D, resources: Resources) {
    const { width, height, position, quaternion } = dashMount
    this.texture = resources.keep(Object.assign(tex(canvas(256, 112)), { anisotropy: 4 }))
    const material = resources.keep(new MeshBasicMaterial({ map: this.texture, fog: false }))
    hang(steeringParts, new Mesh(resources.keep(panelGeometry(width, height)), material), ...position).quaternion.copy(
      quaternion,
    )
    this.set(0, null)
  }

  /** Whole km/h, null where the screen tells it; and 0 to 1, null where batteries never run down. */
  set(speed: number | null, battery: number | null): void {
    // The colour goes by the rounded value: 0.196 becomes 20 and is not low, 0.194 becomes 19 and
    // is.
    const percent = battery === null ? null : clamp(Math.round(battery * 100), 0, 100)
    if (speed === this.speed && percent === this.percent) return
    this.speed = speed
    this.percent = percent
    const g = this.texture.image.getContext('2d')!
    g.fillStyle = '#0f1a1f'
    g.fillRect(0, 0, 256, 112)
    g.fillStyle = 'rgba(191,243,226,.05)'
    g.fillRect(0, 0, 256, 40)
    g.fillStyle = DARK
    g.fill(new Path2D(SIGNS))
    g.fillStyle = LIT
    if (speed !== null) {
      // Aligned right, so further digits grow to the left and the unit stays in place.
      write(g, `${speed}`, 74, 186, 'right')
      write(g, 'km/h', 19, 192, 'left')
    }
    paintBattery(g, battery, percent)
    this.texture.needsUpdate = true
  }
}
