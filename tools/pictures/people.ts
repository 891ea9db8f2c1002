// The family, from the front and down to the chest. A person is drawn around the middle of the face, whose half height
// is 42; the chest reaches down to about 210.
import { at, ball, disc, inside, line, lit, oval, path, rect } from './brush'

/**
 * Keep the order: both colours are spread into `lit` and `ball`, while index 1 alone gives flat
 * shadows such as the ears and the neck.
 */
type Pair = [lit: string, shaded: string]

/**
 * The names for `style` follow the keys of HAIR, so a new hairstyle can be chosen at once; each
 * name for `neck` is written out and needs its own entry in NECKS.
 */
export interface Look {
  skin: Pair
  hair: Pair
  style: keyof typeof HAIR
  coat: Pair
  /** what closes the coat at the neck */
  neck?: 'round' | 'shirt' | 'hood' | 'dress'
  glasses?: boolean
  /** eyes closed by laughing */
  laughing?: boolean
  /** cheeks and brows of an old face */
  old?: boolean
}

/**
 * `behind` is painted under the whole person and may be missing; `before` comes last, over the
 * forehead.
 */
interface Hair {
  behind?: (hair: Pair) => string
  before: (hair: Pair) => string
}

const strand = (d: string, hair: Pair): string => path(d, lit(...hair))

const HAIR = {
  short: {
    before: hair =>
      strand(
        'M-40 2C-48-34-28-56 2-55c30 0 46 20 39 57-4-6-6-14-7-22-20 2-44-1-56-13-4 8-11 14-13 20-2 5-3 9-5 13z',
        hair,
      ) + line('M-24-40c8-6 18-8 28-7', '#fff', 3, { opacity: 0.22 }),
  },
  bob: {
    behind: hair => strand('M-46-4c-2-34 18-54 46-54s48 20 46 54l2 44c0 8-5 11-12 11h-72c-7 0-12-3-12-11z', hair),
    before: hair =>
      strand('M-41 10C-50-28-30-55 0-55s50 27 41 65c-4-12-8-22-14-30-12 8-34 10-52 6-8 6-13 14-16 24z', hair) +
      line('M-26-38c8-7 18-9 28-8', '#fff', 3, { opacity: 0.25 }),
  },
  tied: {
    // The knot reaches from -77 to -43 and is painted first, so the mass of hair, whose top is at
    // -56, covers its lower part.
    behind: hair => disc(4, -60, 17, ball(...hair)) + strand('M-43 6c-6-40 14-62 43-62s49 22 43 62l-4 12h-78z', hair),
    before: hair =>
      strand(
        'M-41 8C-48-30-30-55 0-55s48 25 41 63c-3-14-7-26-15-34-16-2-30-8-38-16-4 16-16 26-24 32-3 6-4 12-5 18z',
        hair,
      ) + line('M-26-38c6-6 12-8 20-9', '#fff', 3, { opacity: 0.25 }),
  },
  bald: {
    before: hair =>
      strand('M-42 6c-6-16-5-32 6-42 3 12 2 28-1 40zM42 6c6-16 5-32-6-42-3 12-2 28 1 40z', hair) +
      line('M-18-45c12-6 26-6 36 0', hair[0], 5),
  },
  curls: {
    // Only the first and last index divide by 3, so the outer curls at -42 and 42 sit at -4 and
    // the inner two lower, at 14.
    behind: hair => [-42, -30, 30, 42].map((x, i) => disc(x, i % 3 ? 14 : -4, 16, ball(...hair))).join(''),
    before: hair =>
      [
        [-38, -18, 15],
        [-28, -36, 16],
        [-9, -46, 17],
        [12, -46, 17],
        [30, -35, 16],
        [39, -17, 15],
      ]
        .map(([x, y, r]) => disc(x!, y!, r!, ball(...hair)))
        .join(''),
  },
  pigtails: {
    // The sign `s` makes both sides from one drawing: for -1 the oval lies at -56 and turns by 18
    // degrees around its own middle, for 1 at 56 by -18, so both lower ends swing outwards.
    behind: hair =>
      [-1, 1]
        .map(
          s =>
            oval(s * 56, 6, 14, 25, lit(...hair), { transform: `rotate(${-s * 18} ${s * 56} 6)` }) +
            disc(s * 47, -16, 7, '#ff8f6b'),
        )
        .join(''),
    before: hair =>
      strand('M-41 4C-48-30-30-55 0-55s48 25 41 59c-2-10-4-18-8-24-20 4-46 4-66 0-4 6-6 14-8 24z', hair) +
      line('M-26-38c8-7 18-9 28-8', '#fff', 3, { opacity: 0.25 }),
  },
} satisfies Record<string, Hair>

/**
 * `person` hands the coat to whichever entry it picks; `shirt` and `dress` ignore it and keep
 * their own pale colours.
 */
const NECKS = {
  round: (coat: Pair): string => path('M-22 56c8 14 36 14 44 0l5 4c-8 20-46 20-54 0z', coat[1]),
  shirt: (): string =>
    path('M-16 54 0 74 16 54l10 8-14 24L0 74l-12 12-14-24z', '#ffffff') + path('M-12 86 0 74l12 12-12 4z', '#e8e2d8'),
  hood: (coat: Pair): string =>
    path('M-34 58c10-10 58-10 68 0 4 10-4 22-14 26-8-10-32-10-40 0-10-4-18-16-14-26z', lit(...coat)) +
    line('M-10 84v22M10 84v22', '#fff6e8', 3.5),
  dress: (): string => path('M-24 58c4 18 44 18 48 0l8 4c-6 30-58 30-64 0z', '#fff3e2'),
}

/**
 * Later shapes cover earlier ones: the ears reach in to 31 on either side and the head, 38 wide to
 * each side, hides their inner part. The glasses come last, as they have to lie over the eyes.
 */
const face = (look: Look): string => {
  const ink = '#3a2620'
  // A laughing eye is an arc 6 to either side of `x`, so the one at -15 runs from -21 to -9.
  const eye = (x: number): string =>
    look.laughing ? line(`M${x - 6} 4q6-8 12 0`, ink, 3.4) : disc(x, 2, 4.4, ink) + disc(x - 1.4, 0.4, 1.5, '#fff')
  return (
    disc(-39, 6, 8, look.skin[1]) +
    disc(39, 6, 8, look.skin[1]) +
    path('M-38-8c0-26 16-38 38-38s38 12 38 38c0 30-16 50-38 50S-38 22-38-8z', ball(...look.skin)) +
    eye(-15) +
    eye(15) +
    line('M-21-11q6-4 12-1M21-11q-6-4-12-1', look.old ? look.hair[1] : look.hair[0], 2.6, { opacity: 0.8 }) +
    line('M-1 8q3 4 0 6', look.skin[1], 2.8) +
    oval(-24, 14, 7, 4.5, '#ff8468', { opacity: 0.38 }) +
    oval(24, 14, 7, 4.5, '#ff8468', { opacity: 0.38 }) +
    path('M-12 19q12 5 24 0c-2 9-7 12-12 12s-10-3-12-12z', '#b5463f') +
    path('M-10 20q10 4 20 0l-1 3q-9 3-18 0z', '#fff') +
    (look.old ? line('M-19 13q-5 6-4 13M19 13q5 6 4 13', look.skin[1], 2) : '') +
    (look.glasses
      ? `<g fill="#fff" fill-opacity=".18" stroke="#5b4a40" stroke-width="2.4"><circle cx="-15" cy="2" r="11"/><circle cx="15" cy="2" r="11"/></g>` +
        line('M-4 1q4-3 8 0', '#5b4a40', 2.4)
      : '')
  )
}

/** A person with the middle of the face at x, y; `k` is the size. */
export function person(x: number, y: number, k: number, look: Look): string {
  // The annotation widens the entry to Hair: `short` and `bald` have no `behind`, so their exact
  // types would not let it be taken out here.
  const { behind }: Hair = HAIR[look.style]
  const chest = 'M-26 54c-26 6-46 14-52 40l-14 186H92L78 94C72 68 52 60 26 54z'
  // The order of the strings is the order of painting. The neck spans 28 to 64: its lower end lies
  // on the coat, which starts at 54, under the collar, and its upper end is hidden by the face,
  // whose chin is at 42. The empty string stands in for a missing `behind`, which would otherwise
  // be joined in as the word "undefined".
  return at(
    x,
    y,
    (behind?.(look.hair) ?? '') +
      path(chest, lit(...look.coat)) +
      inside(
        chest,
        line('M-54 118l-9 160M54 118l9 160', look.coat[1], 5, { opacity: 0.7 }) +
          line('M-66 100c4-14 14-22 28-27', '#fff', 5, { opacity: 0.3 }),
      ) +
      rect(-15, 28, 30, 36, 14, look.skin[1]) +
      NECKS[look.neck ?? 'round'](look.coat) +
      face(look) +
      HAIR[look.style].before(look.hair),
    k,
  )
}

/** An arm laid around someone or something, from the elbow to the hand. */
export const arm = (d: string, look: Look, hand: [x: number, y: number], width = 30): string =>
  line(d, look.coat[1], width + 3, { opacity: 0.35 }) +
  line(d, lit(...look.coat), width) +
  disc(hand[0], hand[1], width * 0.46, ball(...look.skin))

/**
 * These pairs are shared, so changing one recolours several people; only the father has a skin of
 * his own.
 */
const DARK: Pair = ['#5d4238', '#2b1d1a']
const GREY: Pair = ['#e3e0de', '#a8a4a6']
const SKIN: Pair = ['#ffe3c9', '#efb28a']

/** The driver wears the same jacket in every picture. */
export const DRIVER = {
  male: { skin: SKIN, hair: DARK, style: 'short', coat: ['#5f93cf', '#2f5590'], neck: 'shirt' },
  female: { skin: SKIN, hair: DARK, style: 'bob', coat: ['#5f93cf', '#2f5590'], neck: 'shirt' },
} satisfies Record<string, Look>
export const WIFE: Look = {
  skin: SKIN,
  hair: ['#7a4f3c', '#3d241c'],
  style: 'tied',
  coat: ['#ff9f84', '#d9564a'],
  neck: 'dress',
}
/**
 * Without a `neck` she gets the round collar, in the shaded colour of her coat.
 */
export const MOTHER: Look = {
  skin: SKIN,
  hair: GREY,
  style: 'curls',
  coat: ['#c98bb4', '#8a4c7c'],
  old: true,
  laughing: true,
}
export const FATHER: Look = {
  skin: ['#fbd9bb', '#e3a47c'],
  hair: GREY,
  style: 'bald',
  coat: ['#9aa974', '#5f7148'],
  neck: 'shirt',
  old: true,
  glasses: true,
}
export const DAUGHTER: Look = {
  skin: SKIN,
  hair: DARK,
  style: 'pigtails',
  coat: ['#ffd873', '#e89a2c'],
  neck: 'dress',
  laughing: true,
}
