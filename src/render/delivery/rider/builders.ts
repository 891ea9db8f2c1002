// How the player's rider and his things are built. Each builder enters what it makes in the parts that it is mixed into.
import { type BufferGeometry, type Material, Mesh, type Object3D, SkinnedMesh } from 'three'
import { buildBike } from '../../actors/ebike/bike'
import { gripHands, wristCuff } from '../../actors/ebike/gloves'
import { cubeGeometry, panelGeometry } from '../../actors/ebike/shape-kit'
import { deliveryRiderRig } from '../../actors/people/rider'
import { hang, RiderFigure } from '../../actors/people/rider-figure'
import { labelMaterial, riderLabelTexture } from '../../actors/people/uniform'
import { canvas, tex } from '../../geometry'
import { BAG_GRIP, paperBagGeometry } from './paper-bag'
import type { RiderParts } from './rider-parts'
import { SHADOW_OF, softShadow } from './soft-shadow'

/** m: above which height of the arm at rest a sleeve is laid back, and where its seam comes to lie */
const LAID_BACK = { from: 1.2, x: 0.3, y: 1.22, z: -0.45 }

/**
 * The triangles below the seams of the shoulders. His eye is behind his shoulders and would look into the open sleeves, so
 * their upper halves run back out of the picture.
 */
function sleevesOf(body: BufferGeometry): BufferGeometry {
  const sleeves = body.clone()
  const { position, normal, skinWeight } = sleeves.attributes
  const [x, y, z] = deliveryRiderRig.shoulder
  const kept: number[] = []
  for (let i = 0; i < skinWeight.count; i += 3) {
    const triangle = [i, i + 1, i + 2]
    if (triangle.every(vertex => skinWeight.getX(vertex) < 0.3)) kept.push(...triangle)
  }
  for (const i of kept.filter(vertex => position.getY(vertex) > LAID_BACK.from)) {
    const out = Math.sign(position.getX(i)) * (LAID_BACK.x - x)
    position.setXYZ(i, position.getX(i) + out, LAID_BACK.y + position.getZ(i) - z, LAID_BACK.z + y - position.getY(i))
    normal.setXYZ(i, normal.getX(i), normal.getZ(i), -normal.getY(i))
    skinWeight.setXYZ(i, 1, 0, 0)
  }
  return sleeves.setIndex(kept)
}

const hidden = <T extends Object3D>(part: T): T => Object.assign(part, { visible: false })

export const builders = {
  box(root: Object3D, x: number, y: number, z: number, w: number, h: number, d: number, color: string): Mesh {
    const { resources } = this
    const geometry = resources.sharedGeometry(`${w}:${h}:${d}`, () => cubeGeometry(w, h, d))
    return hang(root, new Mesh(geometry, resources.mat(color)), x, y, z)
  },

  /** Without a root it is for the caller to hang up. */
  paperBag(root: Object3D | null, x = 0, y = 0, z = 0, scale = 1): Mesh {
    const { resources } = this
    const bag = new Mesh(resources.sharedGeometry('delivery-paper-bag', paperBagGeometry), resources.plain)
    bag.position.set(x, y, z)
    bag.scale.setScalar(scale)
    root?.add(bag)
    return bag
  },

  makeRider(): void {
    const { resources } = this
    this.rider = new RiderFigure(resources, resources.keep(labelMaterial(resources.keep(riderLabelTexture()))))
    this.bag = hidden(this.paperBag(this.rider.arms[1].lower, 0, -deliveryRiderRig.grip - BAG_GRIP))
    this.bag.rotation.y = Math.PI / 2
    this.placedBag = hidden(this.paperBag(null))
  },

  makeSleeves(): void {
    const { root, body } = this.rider
    this.sleeves = hidden(hang(root, new SkinnedMesh(this.resources.keep(sleevesOf(body.geometry)), body.material)))
    this.sleeves.bind(body.skeleton, body.bindMatrix)
    this.sleeves.frustumCulled = false
  },

  makeBike(mirrorMaterial?: Material): void {
    this.model = buildBike(this.resources, mirrorMaterial)
    this.makeGripHands()
    this.makeSticker()
  },

  makeGripHands(): void {
    const { resources } = this
    const plain = (geometry: BufferGeometry) => hidden(new Mesh(resources.keep(geometry), resources.plain))
    this.gripHands = hang(this.model.steeringParts, plain(gripHands()))
    const cuff = wristCuff()
    this.wristCuffs = this.rider.arms.map(({ lower }) => hang(lower, plain(cuff), 0, -deliveryRiderRig.forearm))
  },

  /** It faces up, and stands upright for who comes from behind. */
  makeSticker(): void {
    const { resources } = this
    const decal = panelGeometry(0.4, 0.4)
      .rotateX(-Math.PI / 2)
      .rotateY(Math.PI)
    const picture = resources.keep(Object.assign(tex(canvas(256, 256)), { anisotropy: 4 }))
    const print = Object.assign(labelMaterial(picture), { polygonOffset: true, polygonOffsetFactor: -2 })
    const mesh = hang(this.model.box.lid, new Mesh(resources.keep(decal), resources.keep(print)), 0, 0.0275)
    this.sticker = { mesh: hidden(mesh), picture }
  },

  makeShadows(): void {
    const { resources } = this
    const ground = resources.keep(panelGeometry(2, 2).rotateX(-Math.PI / 2))
    // The shader spreads it.
    this.shadow = Object.assign(new Mesh(ground, resources.keep(softShadow())), { frustumCulled: false })
    this.parkedShadow = hang(this.model.bike, this.shadow.clone(), 0, 0.018)
    this.parkedShadow.scale.copy(SHADOW_OF.bike)
  },
} satisfies ThisType<RiderParts>

/** Puts every builder onto a table of methods. */
export const mixin = <Table extends object>(table: Table): Table & typeof builders => Object.assign(table, builders)
