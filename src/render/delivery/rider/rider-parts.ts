// The player's own rider and all that he rides and carries.
import {
  type BufferGeometry,
  type CanvasTexture,
  type Material,
  Mesh,
  MeshBasicMaterial,
  type MeshLambertMaterial,
  SkinnedMesh,
} from 'three'
import { type BikeModel, buildBike } from '../../actors/ebike/bike'
import { gripHands, wristCuff } from '../../actors/ebike/gloves'
import { panelGeometry } from '../../actors/ebike/shape-kit'
import { deliveryRiderRig } from '../../actors/people/rider'
import { hang, RiderFigure } from '../../actors/people/rider-figure'
import { labelMaterial, riderLabelTexture } from '../../actors/people/uniform'
import { canvas, tex } from '../../geometry'
import type { Resources } from '../../resources'
import { flatRing } from '../flat-shapes'
import { BAG_GRIP, paperBagGeometry } from './paper-bag'
import { deliveryBoxSticker } from './stickers'

export interface RiderLook {
  paint?: { value: string }
  sticker?: { style: string; value: string }
}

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

export class RiderParts {
  readonly rider: RiderFigure
  /** All that he sees of himself. */
  readonly sleeves: SkinnedMesh
  readonly model: BikeModel
  /** The gloves turn with the handlebar and the cuffs with the arms: they overlap, so that no wrist shows a kink. */
  readonly gripHands: Mesh
  readonly wristCuffs: readonly Mesh[]
  /** in his left hand, and left at a door */
  readonly bag: Mesh
  readonly placedBag: Mesh
  /** his own, and that of the bike when he has left it */
  readonly shadow: Mesh
  readonly parkedShadow: Mesh
  private readonly sticker: Mesh<BufferGeometry, MeshLambertMaterial>
  private readonly stickerPicture: CanvasTexture

  constructor(resources: Resources, mirrorMaterial?: Material) {
    const plain = (geometry: BufferGeometry) =>
      Object.assign(new Mesh(resources.keep(geometry), resources.plain), { visible: false })
    this.rider = new RiderFigure(resources, resources.keep(labelMaterial(resources.keep(riderLabelTexture()))))
    const { root, body, arms } = this.rider
    this.sleeves = hang(root, new SkinnedMesh(resources.keep(sleevesOf(body.geometry)), body.material))
    this.sleeves.bind(body.skeleton, body.bindMatrix)
    Object.assign(this.sleeves, { visible: false, frustumCulled: false })

    const bag = paperBagGeometry()
    this.bag = hang(arms[1].lower, plain(bag), 0, -deliveryRiderRig.grip - BAG_GRIP)
    this.bag.rotation.y = Math.PI / 2
    this.placedBag = plain(bag)

    this.model = buildBike(resources, { mirrorMaterial })
    this.gripHands = hang(this.model.steeringParts, plain(gripHands(true)))
    const cuff = wristCuff()
    this.wristCuffs = arms.map(({ lower }) => hang(lower, plain(cuff), 0, -deliveryRiderRig.forearm))

    // It faces up, and stands upright for who comes from behind.
    const decal = panelGeometry(0.4, 0.4)
      .rotateX(-Math.PI / 2)
      .rotateY(Math.PI)
    this.stickerPicture = resources.keep(Object.assign(tex(canvas(256, 256)), { anisotropy: 4 }))
    const print = Object.assign(labelMaterial(this.stickerPicture), { polygonOffset: true, polygonOffsetFactor: -2 })
    this.sticker = hang(this.model.box.lid, new Mesh(resources.keep(decal), resources.keep(print)), 0, 0.0275)
    this.sticker.visible = false

    const shade = new MeshBasicMaterial({ color: '#293e32', opacity: 0.22, transparent: true, depthWrite: false })
    this.shadow = new Mesh(resources.keep(flatRing(0, 1, 24).scale(0.38, 1, 0.67)), resources.keep(shade))
    this.parkedShadow = hang(this.model.bike, this.shadow.clone(), 0, 0.018)
  }

  setLook({ paint, sticker }: RiderLook): void {
    if (paint?.value) this.model.bikePaint.color.set(paint.value)
    const { style = 'none', value = '' } = sticker ?? {}
    deliveryBoxSticker(this.stickerPicture.image, style, value)
    this.stickerPicture.needsUpdate = true
    this.sticker.visible = style !== 'none'
  }
}
