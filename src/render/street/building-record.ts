// What a building's record says, as far as its drawing reads it.
import type { BoxObject } from '../../world/roadside-objects'
import type { Signage } from './shop-signs'

export interface Building extends BoxObject {
  /** index of the shop on the ground floor; none or negative: no shop */
  shop?: number
  /** index of the shop's colour */
  sc?: number
  /** m, top of a residential block's ground floor */
  gf?: number
  /** of a mall */
  name?: string
  /** a district's shop name */
  sign?: string
  /** dressed by a district of the map */
  hz?: boolean | number
  /** in the back row */
  back?: boolean
  form?: 'gable' | 'factory'
  /** index of a pitched roof's colour */
  rc?: number
  /** facade style in place of the kind's own */
  fac?: string
  /** the part above `at` stands back by `x` from the road and by `z` from both ends */
  tier?: { at: number; x: number; z: number }
  /** what stands on a flat roof */
  top?: string
  crown?: boolean
  /** a stair hut and a water tank */
  roof?: boolean
  /** a factory's chimney */
  chim?: boolean | number
  /** lanterns under the eaves of an old house */
  lan?: boolean
  sgn?: Signage
}

/** A factory's ground floor has no room for one. */
export const hasShop = ({ shop = -1, form }: Building): boolean => shop >= 0 && form !== 'factory'
