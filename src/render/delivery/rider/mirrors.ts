// The two mirrors on the handlebar share one small picture of the street behind, taken every few frames.
import { DoubleSide, MeshBasicMaterial, type Object3D, PerspectiveCamera, type Scene, type WebGLRenderer } from 'three'
import type { BikeModel } from '../../actors/ebike/bike'
import { PANE } from '../../actors/ebike/steering'
import { lin } from '../../geometry'
import { firstPatch, glsl } from '../../look/shaders/patches'
import { createTarget } from '../../mirrors/mirror-glass'
import type { Resources } from '../../resources'

const MIRROR_GLASS = lin('#3c4549')

/** px, samples, and frames from one picture to the next */
const USUAL = { width: 384, height: 116, samples: 4, every: 2 }
const LEVELS = new Map([
  [4, { ...USUAL, every: 4 }],
  [5, { width: 192, height: 58, samples: 0, every: 8 }],
])
/** ms after which a picture is too old on any phone */
const OLDEST = 250

/** @param stored the level that driving has settled on, if any */
export function deliveryMirrorLevel(setting: string | undefined, stored?: string | number | null): number {
  if (setting === 'high') return 0
  if (setting === 'smooth') return 4
  const level = Number.parseInt(String(stored), 10)
  return level >= 0 && level <= 5 ? level : 0
}

export class HandlebarMirrors {
  readonly material: MeshBasicMaterial
  readonly target = createTarget()
  private readonly camera = new PerspectiveCamera(24, (2 * PANE.width) / PANE.height, 0.3, 160)
  private every = USUAL.every
  private readonly live = { value: 0 }
  /** frames since the last picture, and when it was taken: null when there is none */
  private age = 0
  private takenAt: number | null = null
  private readonly wasVisible: boolean[] = []

  constructor(resources: Resources) {
    resources.keep(this.target)
    const glass = new MeshBasicMaterial({ map: this.target.texture, fog: false, side: DoubleSide })
    // One shader for live and dark glass. The picture holds the screen's own bytes, which nothing has converted.
    this.material = firstPatch(resources.keep(glass), {
      key: 'vq-handlebar-mirror-v1',
      uniforms: { live: this.live },
      head: 'uniform float live;',
      color: `diffuseColor = vec4(mix(${glsl(MIRROR_GLASS)}, sRGBTransferEOTF(diffuseColor).rgb, live), 1.0);`,
    })
    this.camera.rotation.order = 'YXZ'
    this.setLevel(0)
  }

  setLevel(level: number): void {
    const { width, height, samples, every } = LEVELS.get(level) ?? USUAL
    this.every = every
    if (width === this.target.width) return
    this.target.samples = samples
    this.target.setSize(width, height)
    this.forget()
  }

  forget(): void {
    this.takenAt = null
  }

  /** Live mirrors show their picture; the others are dark glass. */
  show(isLive: boolean): void {
    if (Number(isLive) === this.live.value) return
    this.live.value = Number(isLive)
    this.forget()
  }

  /** Whether this frame takes a new picture. A held mirror keeps the one it has. */
  isDue(isHeld: boolean, now: number): boolean {
    if (!this.live.value) return false
    if (this.takenAt !== null && (isHeld || (++this.age < this.every && now - this.takenAt < OLDEST))) return false
    this.age = 0
    this.takenAt = now
    return true
  }

  /** From between the mirrors, back and a little down. */
  take(gl: WebGLRenderer, scene: Scene, { bike, front }: BikeModel, hidden: readonly Object3D[]): void {
    const { camera, wasVisible } = this
    bike.localToWorld(camera.position.set(0, PANE.y, front.position.z - 0.03))
    camera.rotation.set(-0.06, bike.rotation.y, 0)
    const before = gl.getRenderTarget()
    for (let i = 0; i < hidden.length; i++) {
      wasVisible[i] = hidden[i].visible
      hidden[i].visible = false
    }
    try {
      gl.setRenderTarget(this.target)
      gl.render(scene, camera)
    } finally {
      gl.setRenderTarget(before)
      for (let i = 0; i < hidden.length; i++) hidden[i].visible = wasVisible[i]
    }
  }
}
