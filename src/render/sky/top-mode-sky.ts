// What the sky gives to a driver in top mode: a rainbow over the road ahead by day, falling stars by night.
import { BufferAttribute, BufferGeometry, DynamicDrawUsage, type PerspectiveCamera, type Scene, Vector3 } from 'three'
import { clamp } from '../../core/math'
import type { SceneObject } from '../scene-object'
import { Meteors } from './meteors'
import { runTex, type SkyMesh, type SkyStage, skyMesh } from './sky-mesh'

/** m: the plane of the rainbow ahead, and the width of its band */
const RB_D = 280
const RB_BAND = 20
/** pieces of the arc */
const RB_N = 64
/** rad from the middle to where it meets the ground, seen by the driver */
const RB_SPAN = (50 * Math.PI) / 180
/** m below the ground where it begins */
const SUNK = 30
/** degrees: the top of the arc, lowest and highest; less than the last of a change is left alone */
const APEX = { low: 7, high: 26, step: 2 }
/** degrees that stay between the arc and the mirror, and pixels below its frame */
const CLEAR = 4
const FRAME = 10

const RAINBOW = [
  [0, 'rgba(148, 0, 211, 0)'],
  [0.1, 'rgba(110, 60, 230, 0.8)'],
  [0.24, 'rgba(40, 90, 255, 0.85)'],
  [0.4, 'rgba(0, 190, 110, 0.85)'],
  [0.56, 'rgba(250, 230, 40, 0.9)'],
  [0.72, 'rgba(255, 140, 0, 0.9)'],
  [0.88, 'rgba(240, 40, 40, 0.85)'],
  [1, 'rgba(240, 40, 40, 0)'],
] as const

/**
 * The corners of the rainbow, inner and outer in turn: a ring that stands upright, its middle below the ground.
 * @param apex degrees up to its top
 */
export function rainbowPos(apex: number, out: Float32Array): Float32Array {
  const inner = RB_D * Math.tan((apex * Math.PI) / 180) - RB_BAND
  const foot = RB_D * Math.tan(RB_SPAN)
  const r0 = (foot * foot + inner * inner) / (2 * inner)
  const r1 = r0 + RB_BAND
  const below = r0 - inner
  const a0 = Math.asin(clamp((below - SUNK) / r1, 0, 1))
  for (let k = 0; k <= RB_N; k++) {
    const a = a0 + ((Math.PI - 2 * a0) * k) / RB_N
    const [c, s] = [Math.cos(a), Math.sin(a)]
    out.set([c * r0, s * r0 - below, 0, c * r1, s * r1 - below, 0], 6 * k)
  }
  return out
}

/** The part of the screen above which nothing is seen: the rear-view mirror, in page pixels. */
export interface SkyView {
  H: number
  mirror: { y: number; h: number } | null
}

export class TopModeSky {
  private rainbow: SkyMesh | null = null
  private meteors: Meteors | null = null
  private readonly position = new BufferAttribute(new Float32Array((RB_N + 1) * 6), 3).setUsage(DynamicDrawUsage)
  /** degrees for which the arc was laid out */
  private apex = Number.NaN
  /** 0 to 1 */
  private shown = 0
  private t = Number.NaN
  /** pixels at the top of the picture that the arc leaves free */
  private rbTop = 0
  private readonly ray = new Vector3()

  constructor(private readonly scene: Scene) {}

  /** Both, made when they are first needed. */
  make(): SkyMesh[] {
    this.meteors ??= new Meteors(this.scene)
    if (!this.rainbow) {
      const geometry = new BufferGeometry()
      const uv = Array.from({ length: RB_N + 1 }, () => [0, 0.5, 1, 0.5]).flat()
      rainbowPos(APEX.low, this.position.array as Float32Array)
      geometry.setAttribute('position', this.position)
      geometry.setAttribute('uv', new BufferAttribute(new Float32Array(uv), 2))
      const piece = (k: number) => [2 * k, 2 * k + 1, 2 * k + 2, 2 * k + 1, 2 * k + 3, 2 * k + 2]
      geometry.setIndex(Array.from({ length: RB_N }, (_, k) => piece(k)).flat())
      this.rainbow = skyMesh(geometry, { map: runTex(128, 4, RAINBOW) })
      this.scene.add(this.rainbow)
    }
    return [this.rainbow, this.meteors.mesh]
  }

  /** For one picture of another size; the answer ends that. */
  borrow(rbTop: number, shown = this.shown): () => void {
    const own = { rbTop: 0, shown: this.shown, t: this.t, apex: Number.NaN }
    Object.assign(this, own, { rbTop, shown })
    return () => Object.assign(this, own)
  }

  /**
   * @param night 0 to 1
   * @param fx falling stars are wanted; the rainbow always is
   */
  update(G: SceneObject, night: number, fx: boolean, view: SkyView, stage: SkyStage): void {
    if (!this.rainbow && !G.king) return
    const [rainbow] = this.make()
    const dt = clamp(G.t - this.t || 0, 0, 0.1)
    this.t = G.t
    this.shown += ((G.king ? 1 : 0) - this.shown) * Math.min(1, 1.5 * dt)
    rainbow.material.opacity = this.shown * Math.max(0, 1 - 2 * night) * 0.8
    rainbow.visible = rainbow.material.opacity > 0.01
    if (rainbow.visible) this.arch(rainbow, view, stage)
    this.meteors!.update(fx ? this.shown * clamp(2 * night - 1, 0, 1) : 0, dt, stage)
  }

  /** Stands the arc over the road, as high as the gap below the mirror allows. */
  private arch(rainbow: SkyMesh, { H, mirror }: SkyView, { cam, scale, roadTh, roadY }: SkyStage): void {
    cam.updateMatrixWorld()
    const top = mirror?.h ? mirror.y + mirror.h + FRAME : this.rbTop
    const below = top ? this.elevation(cam, 1 - (2 * top) / H) - (mirror?.h ? CLEAR : 0) : APEX.high
    const apex = Math.max(APEX.low, Math.min(APEX.high, 0.7 * this.elevation(cam, 1), below))
    if (!(Math.abs(apex - this.apex) < APEX.step)) {
      this.apex = apex
      rainbowPos(apex, this.position.array as Float32Array)
      this.position.needsUpdate = true
    }
    const ahead = RB_D * scale
    const { x, z } = cam.position
    rainbow.position.set(x + Math.sin(roadTh) * ahead, roadY, z - Math.cos(roadTh) * ahead)
    rainbow.rotation.y = -roadTh
    rainbow.scale.setScalar(scale)
  }

  /** Degrees above the horizon at a height of the screen, from -1 to 1. */
  private elevation(cam: PerspectiveCamera, y: number): number {
    const { x, y: up, z } = this.ray.set(0, y, 0.5).unproject(cam).sub(cam.position)
    return (Math.atan2(up, Math.hypot(x, z)) * 180) / Math.PI
  }
}
