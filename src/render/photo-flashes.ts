// Onlookers take pictures of a driver in top mode. Only the eye meets these flashes: they draw from the page's chance.
import { AdditiveBlending, type Scene, Sprite, SpriteMaterial } from 'three'
import { C } from '../world/constants'
import { emptyFrame } from '../world/frames'
import { materials } from './look/materials'
import type { SceneObject } from './scene-object'

/** s */
const DURATION = 0.12
const PICTURE = 1 / 60
/** of each that is not flashing, in each picture */
const CHANCE = 0.035

export class PhotoFlashes {
  readonly sprites: readonly Sprite[]
  /** s that each still shines */
  private readonly left: number[]
  private readonly frame = emptyFrame()

  constructor(scene: Scene) {
    const look = { map: materials().glowTex, blending: AdditiveBlending, depthWrite: false, fog: false }
    const material = new SpriteMaterial({ ...look, transparent: true })
    this.sprites = Array.from({ length: 6 }, () => new Sprite(material))
    this.left = this.sprites.map(() => 0)
    for (const sprite of this.sprites) {
      sprite.renderOrder = 2
      sprite.visible = false
      scene.add(sprite)
    }
  }

  update(G: SceneObject, kingFx: boolean): void {
    const isWatched = !!G.king && kingFx && !G.hz
    this.sprites.forEach((sprite, i) => {
      if (this.left[i] > 0) this.left[i] = kingFx ? this.left[i] - PICTURE : 0
      else if (isWatched && Math.random() < CHANCE) this.flash(sprite, i, G)
      sprite.visible = this.left[i] > 0
    })
  }

  /** From one of the sidewalks ahead. */
  private flash(sprite: Sprite, i: number, { world, p }: SceneObject): void {
    const side = Math.random() < 0.5 ? -1 : 1
    const f = world.frame(p.z + 15 + 55 * Math.random(), this.frame)
    const u = side * (C.HALF + 1.5 + 2.5 * Math.random())
    sprite.position.set(f.x + f.rx * u, f.y + 1.5, f.z + f.rz * u)
    const size = 0.9 + 0.6 * Math.random()
    sprite.scale.set(size, size, 1)
    this.left[i] = DURATION
  }
}
