// The bay of a station where the car has to stop, with an arrow and a word above it.
import { Group, Mesh, MeshBasicMaterial, type Object3D, type Scene, Sprite, SpriteMaterial, type Texture } from 'three'
import { emptyFrame } from '../../world/frames'
import { Buf, canvas, ID, lin, type Rgb, tex, UP, type Vec3 } from '../geometry'
import type { SceneObject } from '../scene-object'
import { box } from '../shapes'
import { LaneZone } from './lane-zone'

const COLOR = 'rgba(140, 200, 90, 0.40)'
/** m: the arrow above the road, its size, how far it bobs, and the word above it */
const ARROW = { y: 1.35, scale: 0.6, bob: 0.14, word: 1.33 }

/**
 * `update` shows or hides the painted field and the floating sign together; the sign is one group,
 * so the arrow and the word move as one.
 */
export class EnergyBay {
  private readonly zone: LaneZone
  private readonly sign = new Group()
  private readonly arrow = new Mesh(arrowGeometry(), new MeshBasicMaterial({ vertexColors: true }))
  /** Mirrors hide it. */
  readonly word: Sprite
  private readonly words = { fuel: wordTexture('加油'), ev: wordTexture('充电') }
  private readonly stillness = matchMedia('(prefers-reduced-motion: reduce)')
  private readonly frame = emptyFrame()

  constructor(scene: Scene) {
    this.zone = new LaneZone(scene)
    this.arrow.scale.setScalar(ARROW.scale)
    this.word = new Sprite(new SpriteMaterial({ map: this.words.fuel, depthWrite: false }))
    this.word.center.set(0.5, 0)
    this.word.scale.set(0.96, 0.4, 1)
    // The arrow's top lies at 2.15 * 0.6 = 1.29 in the group, so the word, anchored at its lower
    // edge, starts 0.04 m above it.
    this.word.position.y = ARROW.word
    this.sign.add(this.arrow, this.word)
    this.sign.visible = false
    scene.add(this.sign)
  }

  get objects(): readonly Object3D[] {
    return [this.zone.object, this.sign]
  }

  get textures(): readonly Texture[] {
    return Object.values(this.words)
  }

  update(G: SceneObject): void {
    const { energyZone: bay, world, t, energy } = G
    // A missing `turnBefore` yields undefined, which counts as no turn left, so the bay still
    // shows.
    this.sign.visible = !!bay && !G.demo && !G.turnBefore?.(bay.z0)
    if (!bay || !this.sign.visible) {
      this.zone.hide()
      return
    }
    // `||` also replaces an empty colour. The new object made here costs no rebuild: the zone
    // compares values, not identity.
    this.zone.show(world, { ...bay, col: bay.col || COLOR })
    const f = world.frame((bay.z0 + bay.z1) / 2, this.frame)
    const u = (bay.u0 + bay.u1) / 2
    // One swing takes 2 s, so the group's origin moves between 1.21 and 1.49 m above the road.
    const bob = this.stillness.matches ? 0 : ARROW.bob * Math.sin(Math.PI * t)
    this.sign.position.set(f.x + f.rx * u, f.y + ARROW.y + bob, f.z + f.rz * u)
    this.sign.rotation.y = -f.th
    this.word.material.map = this.words[energy?.profile?.kind ?? 'fuel']
  }
}

function arrowGeometry() {
  const B = new Buf()
  const gold = lin('#ffd16a')
  box(B, ID, -0.28, 0.28, 1.15, 2.15, -0.28, 0.28, gold)
  // 5 mm wider than the shaft on each side, or the two surfaces would coincide and flicker.
  box(B, ID, -0.285, 0.285, 1.8, 2.02, -0.285, 0.285, lin('#fff4d9'))
  const rim: Vec3[] = [
    [-0.65, 1.15, -0.65],
    [0.65, 1.15, -0.65],
    [0.65, 1.15, 0.65],
    [-0.65, 1.15, 0.65],
  ]
  const sides: readonly Rgb[] = ['#ad762c', '#e8ae46', '#ffd978', '#c59035'].map(lin)
  rim.forEach((a, i) => {
    const b = rim[(i + 1) % 4]
    // The sum of two neighbouring corners points out of the side between them: the first two give
    // (0, 0, -1.3).
    B.tri([0, 0.3, 0], a, b, [a[0] + b[0], 0, a[2] + b[2]], sides[i])
  })
  B.quad(rim[0], rim[1], rim[2], rim[3], UP, gold)
  return B.geom()!
}

function wordTexture(word: string): Texture {
  const picture = canvas(192, 80)
  const g = picture.getContext('2d')!
  g.font = 'bold 56px sans-serif'
  g.textAlign = 'center'
  g.textBaseline = 'middle'
  g.lineJoin = 'round'
  g.lineWidth = 5
  g.strokeStyle = '#173641'
  g.fillStyle = '#b7ecff'
  // Outline first: drawn after the fill, its inner half would cover the letters.
  g.strokeText(word, 96, 38)
  g.fillText(word, 96, 38)
  return tex(picture)
}
