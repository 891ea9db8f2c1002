// The map's pictures of plants and ground, as the materials need them. They arrive with the map, or never.
import type { Cell } from '../geometry'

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

/** Filled by whoever loads the map. */
export const mapArt: { flora?: FloraArt; ground?: GroundArt } = {}
