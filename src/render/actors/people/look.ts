// What a person looks like.
import { lin, type Rgb } from '../../geometry'

/** Arms hanging, reading a phone, or one arm ready to wave. */
export type Pose = 'stand' | 'phone' | 'wave'

/** With colours as people write them, or in linear light as the kit takes them. */
export interface PersonLook<Color = Rgb> {
  shirt: Color
  pants: Color
  hair: Color
  skin: Color
  /** a jacket when absent */
  outfit?: 'hoodie' | 'sweater' | 'jacket'
  hairStyle?: 'short' | 'crop'
  longHair?: boolean
  ponytail?: boolean
  cap?: boolean
  skirt?: Color
  /** backpack, shoulder bag or briefcase */
  bag?: 'pack' | 'tote' | 'case'
  bagColor?: Color
  /** the face of a child */
  child?: boolean
  /** never seen from nearby: fewer triangles */
  far?: boolean
  /** with hanging arms when absent */
  pose?: Pose
  /** without legs and hands, and without sleeves unless they are articulated: limbs that move are parts of their own */
  bodyOnly?: boolean
  articulatedSleeves?: boolean
  deliveryHelmet?: boolean
  deliveryUniform?: boolean
}

export const CREAM = lin('#cbc8bf')
export const SHOE = lin('#34383e')
export const SKIN = lin('#d8b99d')
/** Of a rider's helmet and uniform. In traffic exactly this colour becomes the fleet's. */
export const ORANGE = lin('#ea7737')
export const INK = lin('#302b2b')

const COLORS = ['shirt', 'pants', 'hair', 'skin', 'skirt', 'bagColor'] as const

export function appearanceColors<L extends PersonLook<string>>(look: L): Omit<L, keyof PersonLook> & PersonLook {
  const colors = COLORS.filter(key => look[key]).map(key => [key, lin(look[key]!)])
  return { ...look, ...Object.fromEntries(colors) }
}
