// What is drawn for the first time in the middle of a drive stalls it: textures go to the graphics card, shaders are
// compiled. So all of it is made ready before, a little after each picture.
import type { Object3D, PerspectiveCamera, Scene, Texture, WebGLRenderer } from 'three'
import { type SceneRequest, sceneKeys } from './scene-resources'

/** Things that are made together, and made ready together. */
export interface Resource {
  /** may be hidden, or empty as yet */
  objects?: readonly Object3D[]
  /** besides those that the objects' materials carry */
  textures?: readonly Texture[]
}

interface Prepared extends Resource {
  /** on the graphics context as it is now */
  warm: boolean
}

interface Waiter {
  keys: readonly string[]
  resolve(): void
  reject(error: Error): void
}

export interface PreparationStage {
  gl: Pick<WebGLRenderer, 'initTexture' | 'compileAsync' | 'getRenderTarget' | 'setRenderTarget'> &
    Pick<WebGLRenderer, 'getActiveCubeFace' | 'getActiveMipmapLevel' | 'info'>
  scene: Scene
  cam: PerspectiveCamera
  readonly lost: boolean
  /** Makes what belongs to a key; throws when there is no such key. */
  make(key: string): Resource
  /** Calls back after the next picture. */
  afterFrame(step: () => void): void
  /** ms */
  now(): number
}

/** ms of work between two pictures: a slow phone has few of them, and somebody waits */
const GAP = 24

export const afterFrame = (step: () => void): void => void requestAnimationFrame(() => setTimeout(step))

const lostError = () => new Error('画面恢复后请重试')

export class Preparation {
  private readonly things = new Map<string, Prepared>()
  private queue: string[] = []
  private waiters: Waiter[] = []
  private isScheduled = false
  private last: SceneRequest | null = null
  /** how often the graphics context came back */
  private epoch = 0

  constructor(private readonly stage: PreparationStage) {}

  /** Makes what a drive shows, without making it ready. */
  create(request: SceneRequest): void {
    for (const key of sceneKeys(request)) this.thing(key)
  }

  prepared(request: SceneRequest): boolean {
    return !this.stage.lost && sceneKeys(request).every(key => this.isWarm(key))
  }

  /** Resolves when nothing in such a drive is drawn for the first time any more. */
  prepare(request: SceneRequest): Promise<void> {
    this.last = request
    if (this.stage.lost) return Promise.reject(lostError())
    const keys = sceneKeys(request)
    const needed = keys.filter(key => !this.isWarm(key))
    if (!needed.length) return Promise.resolve()
    // The newest wish comes first.
    this.queue = [...new Set([...needed, ...this.queue])]
    return new Promise((resolve, reject) => {
      this.waiters.push({ keys, resolve, reject })
      this.schedule()
    })
  }

  /** Somebody waits for a drive. */
  get busy(): boolean {
    return this.waiters.length > 0
  }

  /** The graphics context came back, empty. */
  renew(): void {
    this.epoch++
    for (const thing of this.things.values()) thing.warm = false
    this.queue = this.waiters.flatMap(({ keys }) => keys)
    // Whoever was refused asks again before a drive.
    if (this.last) this.prepare(this.last).catch(() => {})
  }

  private thing(key: string): Prepared {
    let thing = this.things.get(key)
    if (!thing) {
      thing = { ...this.stage.make(key), warm: false }
      this.things.set(key, thing)
    }
    return thing
  }

  private isWarm(key: string): boolean {
    return !!this.things.get(key)?.warm
  }

  private schedule(): void {
    if (this.isScheduled || !this.queue.length) return
    this.isScheduled = true
    this.stage.afterFrame(() => {
      this.step().then(
        () => this.goOn(),
        error => this.fail(error),
      )
    })
  }

  /** As much as fits between two pictures. Shaders are compiled side by side. */
  private async step(): Promise<void> {
    const { epoch, stage } = this
    if (stage.lost) throw lostError()
    const end = stage.now() + GAP
    const begun: Prepared[] = []
    const compiled: Promise<unknown>[] = []
    for (const key of this.queue) {
      if (stage.now() >= end) break
      const isMade = this.things.has(key)
      const thing = this.thing(key)
      if (thing.warm || (!isMade && stage.now() >= end)) continue
      begun.push(thing)
      compiled.push(this.warm(thing))
    }
    await Promise.all(compiled)
    if (stage.lost) throw lostError()
    // Lost and back meanwhile: the next step begins anew.
    if (epoch !== this.epoch) return
    // A shader's first use asks the graphics card about it, and waits for every answer.
    for (const program of stage.gl.info.programs ?? []) program.getUniforms()
    for (const thing of begun) thing.warm = true
  }

  /** The delivery district draws on the same context, maybe right now: its target comes back before this returns. */
  private warm({ objects = [], textures = [] }: Resource): Promise<unknown> {
    const { gl, scene, cam } = this.stage
    const target = gl.getRenderTarget()
    const [face, level] = [gl.getActiveCubeFace(), gl.getActiveMipmapLevel()]
    gl.setRenderTarget(null)
    try {
      for (const texture of new Set([...textures, ...objects.flatMap(mapsOf)])) gl.initTexture(texture)
      return Promise.all(objects.map(object => gl.compileAsync(object, cam, scene)))
    } finally {
      gl.setRenderTarget(target, face, level)
    }
  }

  private goOn(): void {
    this.isScheduled = false
    this.queue = this.queue.filter(key => !this.isWarm(key))
    const done = this.waiters.filter(({ keys }) => keys.every(key => this.isWarm(key)))
    this.waiters = this.waiters.filter(waiter => !done.includes(waiter))
    for (const { resolve } of done) resolve()
    this.schedule()
  }

  private fail(error: Error): void {
    const { waiters } = this
    this.isScheduled = false
    this.queue = []
    this.waiters = []
    for (const { reject } of waiters) reject(error)
  }
}

function mapsOf(object: Object3D): Texture[] {
  const maps: Texture[] = []
  object.traverse(part => {
    if (!('material' in part)) return
    for (const material of [part.material].flat() as { map?: Texture | null }[])
      if (material.map) maps.push(material.map)
  })
  return maps
}
