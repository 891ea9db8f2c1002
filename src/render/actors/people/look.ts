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
}

export const CREAM = lin('#cbc8bf')
export const SHOE = lin('#34383e')
export const INK = lin('#302b2b')

const COLORS = ['shirt', 'pants', 'hair', 'skin', 'skirt', 'bagColor'] as const

export function appearanceColors<L extends PersonLook<string>>(look: L): Omit<L, keyof PersonLook> & PersonLook {
  const colors = COLORS.filter(key => look[key]).map(key => [key, lin(look[key]!)])
  return { ...look, ...Object.fromEntries(colors) }
}
