// What a building's record says: the street and the map's quarters write it, the drawing reads it.
import type { BoxObject, RoadsideObject } from '../roadside-objects'

/** A picture, and where it hangs: `f` is a share of the building's length, from its `z0` end. */
interface Hung {
  k: string
  f: number
}

/** An advert flat on the facade. */
export interface FacePanel extends Hung {
  y0: number
  h: number
  w: number
}

/** Shared by all copies of a building: whoever needs another makes a new one. */
export interface Signage {
  awning?: number
  /** a split curtain in the door */
  noren?: Hung
  flags?: { k: string; f: readonly number[] }
  /** light boxes, from below */
  stack?: { f: number; n: readonly string[] }
  /** on the roof */
  bill?: string
  /** on the end wall: 1 the far one, -1 the near one */
  wall?: { k: string; e: number }
  face?: FacePanel
  face2?: FacePanel
}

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

export const hasSigns = (o: RoadsideObject): o is Building & { sgn: Signage } => o.t === 'box' && !!o.sgn
