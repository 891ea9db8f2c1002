// Eight people of the street: they wait at stops, and stand on the sidewalks.
import { appearanceColors, type PersonLook } from './look'

export interface WaitingLook<Color> extends PersonLook<Color> {
  /** breadth and height, 1 for the model as it is */
  w: number
  h: number
}

/**
 * Colours are still hex strings here. The variants below change this form, and appearanceColors
 * comes last.
 */
type Look = WaitingLook<string>

const BUS_LOOKS: readonly Look[] = [
  {
    shirt: '#536778',
    pants: '#343b46',
    hair: '#211f1d',
    skin: '#d8b99d',
    w: 0.94,
    h: 1.06,
    bag: 'case',
    bagColor: '#605248',
  },
  {
    shirt: '#8c6960',
    pants: '#454c55',
    hair: '#35302c',
    skin: '#e2c3a9',
    w: 0.88,
    h: 0.96,
    longHair: true,
    bag: 'tote',
    bagColor: '#bdb5a5',
  },
  {
    shirt: '#727768',
    pants: '#3d4143',
    hair: '#24221f',
    skin: '#c6a48a',
    w: 1.12,
    h: 1.09,
    cap: true,
    outfit: 'sweater',
  },
  {
    shirt: '#b5b2a9',
    pants: '#393b40',
    hair: '#2e2b29',
    skin: '#d9b398',
    w: 0.96,
    h: 1.03,
    bag: 'case',
    bagColor: '#393e44',
  },
  {
    shirt: '#9b8965',
    pants: '#4b545c',
    hair: '#38312c',
    skin: '#dfbca1',
    w: 0.87,
    h: 0.87,
    ponytail: true,
    bag: 'pack',
    bagColor: '#525f59',
    pose: 'phone',
    outfit: 'hoodie',
  },
  {
    shirt: '#69796f',
    pants: '#726d65',
    hair: '#a4a49e',
    skin: '#c9a98d',
    w: 1.04,
    h: 0.92,
    hairStyle: 'crop',
  },
  {
    shirt: '#77717d',
    // bare legs under the skirt
    pants: '#dbb69c',
    hair: '#302a26',
    skin: '#dbb69c',
    w: 0.91,
    h: 0.98,
    longHair: true,
    skirt: '#42464d',
    bag: 'tote',
    bagColor: '#877864',
    outfit: 'sweater',
  },
  {
    shirt: '#5b7471',
    pants: '#69645b',
    hair: '#433a32',
    skin: '#c7a88f',
    w: 1.08,
    h: 1,
    bag: 'pack',
    bagColor: '#80705f',
  },
]

/**
 * Converted once and handed out as the same array to each caller, so a change to it would show on
 * every route that uses it.
 */
export const looks = BUS_LOOKS.map(appearanceColors)

const BAG = '#80705f'

/**
 * Built from the named fields alone, so caps, long hair and poses of the base look drop out.
 * Heights go round 0.89, 0.91 and 0.93. Odd places get a ponytail and a tote: number 5 has no bag
 * colour of its own and takes BAG.
 */
const elder = ({ shirt, pants, skin, w, bagColor = BAG }: Look, i: number): Look => ({
  shirt,
  pants,
  skin,
  w,
  h: 0.89 + (i % 3) * 0.02,
  hair: i % 2 ? '#b9bcb3' : '#dddcd3',
  hairStyle: 'crop',
  outfit: 'sweater',
  ...(i % 2 ? { ponytail: true, bag: 'tote', bagColor } : {}),
})

/**
 * The order of the fields matters. The look's own bag colour replaces BAG, while all that follows
 * the spread replaces the look's values: without `cap: false`, number 2 would keep his cap. Number
 * 5 gets the height 0.96 + 2 * 0.02 = 1 and a phone.
 */
const student = (look: Look, i: number): Look => ({
  bagColor: BAG,
  ...look,
  h: 0.96 + (i % 3) * 0.02,
  hair: '#302a26',
  cap: false,
  outfit: 'hoodie',
  bag: 'pack',
  pose: i % 2 ? 'phone' : 'stand',
})

/** Who waits along a bus route, by its profile. */
export function routeLooks(profile: string): typeof looks {
  // An unknown profile gets the ordinary looks. The other two make a new array at each call, with
  // as many people in the same order.
  const change = profile === 'elder' ? elder : profile === 'student' ? student : null
  return change ? BUS_LOOKS.map((look, i) => appearanceColors(change(look, i))) : looks
}
