// The map's pictures, as the materials and the street need them. They arrive with the map, or never: ask for them while
// drawing, and draw without what is missing.
import type { Material, Texture } from 'three'
import type { RoadsideKinds } from '../../world/roadside-objects'
import type { ShopLook } from '../../world/street/shop-look'
import type { Cell } from '../geometry'
import type { Renderer } from '../renderer'
import type { SceneObject } from '../scene-object'
import type { Chunk } from '../street/chunk'

export interface FloraArt {
  /** plants, then full-width bands of wood whose names begin with "woods-" */
  names: readonly string[]
  /** by name */
  tiles: readonly Cell[]
  /** width to height of each plant */
  aspect: readonly number[]
  /** data addresses of two pictures of one size; the red of `alpha` is the opacity */
  color: string
  alpha: string
}

export interface GroundArt {
  /** grass, field, gravel, leaves */
  names: readonly string[]
  /** brings the pictures' average back to 1 */
  gain: number
  /** the size of one repeat of each picture */
  metres: readonly number[]
  /** data addresses of four grey pictures */
  tiles: readonly string[]
}

/** Painted boards of the districts: light boxes, flags and adverts, or shop interiors and the boards above their doors. */
export interface BoardArt {
  /** a lit one glows at night in its own colours */
  cell(key: string, lit?: boolean): Cell | null | undefined
  material: Material
}

export interface LandmarkArt {
  /** Places what of the landmarks moves, and the horizon where one stands around the camera. */
  frame(renderer: Renderer, drive: SceneObject, hasHorizon: boolean): void
  material(): Material
  draw(chunk: Chunk, object: RoadsideKinds['spurMark']): void
  /** another road of the map that crosses above */
  overpass(chunk: Chunk, object: RoadsideKinds['ovp']): void
}

/** Filled by whoever loads the map. */
export const mapArt: {
  flora?: FloraArt
  ground?: GroundArt
  signs?: BoardArt
  stores?: BoardArt
  shop?(name: string): ShopLook
  /** what the light box of a kind says */
  lightBoxes?: Readonly<Record<string, string>>
  /** and in which sRGB colour over its picture */
  boxInk?: Readonly<Record<string, string>>
  landmarks?: LandmarkArt
  /** the landmarks' materials in one grey picture; `gain` brings its average back to 1 */
  detail?: { atlas: Texture; gain: number }
} = {}
