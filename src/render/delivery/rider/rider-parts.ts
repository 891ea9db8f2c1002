// The player's own rider and all that he rides and carries.
import type { CanvasTexture, Material, Mesh, SkinnedMesh } from 'three'
import type { Operations } from '../../../core/compose'
import type { BikeModel } from '../../actors/ebike/bike'
import type { RiderFigure } from '../../actors/people/rider-figure'
import { type builders, mixin } from './builders'
import type { ScopedResources } from './scopes'
import { deliveryBoxSticker } from './stickers'

export interface RiderLook {
  paint?: { value: string }
  sticker?: { style: string; value: string }
}

export interface RiderParts extends Operations<[typeof builders]> {}

export class RiderParts {
  rider!: RiderFigure
  /** All that he sees of himself. */
  sleeves!: SkinnedMesh
  model!: BikeModel
  /** The gloves turn with the handlebar and the cuffs with the arms: they overlap, so that no wrist shows a kink. */
  gripHands!: Mesh
  wristCuffs!: readonly Mesh[]
  /** in his left hand, and left at a door */
  bag!: Mesh
  placedBag!: Mesh
  /** his own, and that of the bike when he has left it */
  shadow!: Mesh
  parkedShadow!: Mesh
  sticker!: { mesh: Mesh; picture: CanvasTexture }

  constructor(
    readonly resources: ScopedResources,
    mirrorMaterial?: Material,
  ) {
    this.makeRider()
    this.makeSleeves()
    this.makeBike(mirrorMaterial)
    this.makeShadows()
  }

  setLook({ paint, sticker }: RiderLook): void {
    if (paint?.value) this.model.bikePaint.color.set(paint.value)
    const { style = 'none', value = '' } = sticker ?? {}
    deliveryBoxSticker(this.sticker.picture.image, style, value)
    this.sticker.picture.needsUpdate = true
    this.sticker.mesh.visible = style !== 'none'
  }
}

mixin(RiderParts.prototype)
