// A flash in the sky: it lights the street, and a near one is seen as a stroke on the horizon. The windscreen says when.
import { AdditiveBlending, PlaneGeometry } from 'three'
import type { Flash } from '../../cabin/glass'
import { clamp } from '../../core/math'
import { rng } from '../../core/random'
import { canvas, mixc, type Rgb, tex } from '../geometry'
import type { Renderer } from '../renderer'
import type { Daylight } from './daylight'
import { type SkyMesh, type SkyStage, skyMesh } from './sky-mesh'

/** m ahead where the stroke stands, and rad up to its top */
const BOLT_D = 300
const BOLT_EL = (36 * Math.PI) / 180
/** m below the road: houses hide its foot */
const SUNK = 4
/** Farther flashes only light the sky. */
const SEEN = 0.35
const BOLT_C: Rgb = [0.75, 0.8, 1]

export class Lightning {
  private stroke: SkyMesh | null = null

  constructor(private readonly R: Pick<Renderer, 'scene' | 'hemi' | 'fog'>) {}

  /** The stroke, made when it is first needed. */
  make(): SkyMesh {
    if (this.stroke) return this.stroke
    const upright = new PlaneGeometry().translate(0, 0.5, 0)
    this.stroke = skyMesh(upright, { map: tex(strokePicture(), false), blending: AdditiveBlending })
    this.R.scene.add(this.stroke)
    return this.stroke
  }

  /** Comes after the light of the hour was set: it is only raised. */
  update(flash: Flash | null, light: Daylight, stage: SkyStage): void {
    if (this.stroke) this.stroke.visible = false
    if (!flash?.a) return
    const { a, near } = flash
    const strength = a * (0.5 + 0.5 * near)
    this.R.hemi.intensity = light.hemiI * (1 + 1.4 * strength)
    this.R.fog.color.setRGB(...mixc(light.fogC, BOLT_C, 0.4 * strength))
    if (near >= SEEN && a > 0.01) this.strike(flash, stage)
  }

  private strike({ a, near, az, flip }: Flash, { cam, scale, roadTh, roadY }: SkyStage): void {
    const stroke = this.make()
    const bearing = roadTh + az
    const distance = BOLT_D * scale
    const height = distance * Math.tan(BOLT_EL)
    const { x, z } = cam.position
    stroke.visible = true
    stroke.material.opacity = Math.min(1, a * (0.55 + 0.45 * near))
    stroke.position.set(x + Math.sin(bearing) * distance, roadY - SUNK, z - Math.cos(bearing) * distance)
    stroke.rotation.y = -bearing
    stroke.scale.set((flip ? -0.25 : 0.25) * height, height, 1)
  }
}

/** Width and colour of each pass, from the glow to the core. */
const PASSES = [
  [16, 'rgba(140, 165, 255, 0.16)'],
  [7, 'rgba(185, 205, 255, 0.4)'],
  [2.2, '#fff'],
] as const

const WIDTH = 128
const EDGE = 40

/** A jagged path from the top with two branches, always the same. */
function strokePicture(): HTMLCanvasElement {
  const picture = canvas(WIDTH, 512)
  const pen = picture.getContext('2d')!
  pen.lineCap = pen.lineJoin = 'round'
  const R = rng(29)

  const main: [number, number][] = [[WIDTH / 2, 0]]
  for (let [x, y] = [WIDTH / 2, 0]; y < 512; main.push([x, Math.min(512, y)])) {
    y += 14 + R() * 26
    x = clamp(x + (R() - 0.5) * 34, 18, 110)
  }
  const branch = (): [number, number][] => {
    let [x, y] = main[3 + Math.floor(R() * (main.length - 8))]
    const points: [number, number][] = [[x, y]]
    const drawn = R() < 0.5 ? -1 : 1
    // At the edge of the picture it would run straight down.
    const side = x < EDGE ? 1 : x > WIDTH - EDGE ? -1 : drawn
    for (let n = 3 + Math.floor(R() * 4); n > 0; n--) {
      y += 12 + R() * 20
      x += side * (6 + R() * 12) + (R() - 0.5) * 10
      points.push([clamp(x, 6, 122), y])
    }
    return points
  }
  const paths = [main, branch(), branch()]
  for (const [width, color] of PASSES) {
    pen.strokeStyle = color
    paths.forEach((path, i) => {
      pen.lineWidth = i ? 0.6 * width : width
      pen.beginPath()
      for (const [x, y] of path) pen.lineTo(x, y)
      pen.stroke()
    })
  }
  return picture
}
