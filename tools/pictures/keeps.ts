// What the family keeps: posed photographs, a child's drawings, a note, a brushed character, a shell, the medals.
import { at, down, inside, line, lit, oval, path, rect, turned } from './brush'
import { arm, DAUGHTER, DRIVER, FATHER, MOTHER, person, WIFE } from './people'
import { cat, dog } from './pets'
import { field, livingRoom, seaside, studio } from './places'
import { STEADY } from './steady'

export type Driver = keyof typeof DRIVER

/** The light of the room over everyone, strongest where it comes from. */
export const finish = (shapes: string): string =>
  shapes + path('M0 0h400v300H0z', lit('#fff2d0', '#6a3a3a'), { opacity: 0.1 })

export const solo = (who: Driver) => (): string =>
  finish(
    livingRoom() +
      person(222, 112, 1.08, DRIVER[who]) +
      cat(196, 214, 0.7) +
      arm('M284 212c16 34-10 66-66 64', DRIVER[who], [212, 274], 32),
  )

export const pup = (who: Driver) => (): string =>
  finish(
    field() +
      person(150, 116, 1.08, DRIVER[who]) +
      dog(262, 178, 0.95) +
      arm('M216 200c8 42 44 58 80 44', DRIVER[who], [300, 242], 32),
  )

export const folks = (who: Driver) => (): string =>
  finish(
    studio() +
      person(92, 122, 0.96, FATHER) +
      person(308, 126, 0.96, MOTHER) +
      person(200, 112, 1.06, { ...DRIVER[who], laughing: true }),
  )

export const couple = (): string =>
  finish(
    seaside() +
      turned(4, 142, 200, person(142, 112, 1.12, DRIVER.male)) +
      turned(-5, 258, 200, person(252, 130, 1.06, WIFE)),
  )

export const family = (): string =>
  finish(
    studio('#ffdfc0', '#c9806a') +
      person(66, 104, 0.8, FATHER) +
      person(334, 108, 0.8, MOTHER) +
      person(150, 92, 0.88, DRIVER.male) +
      person(250, 98, 0.86, WIFE) +
      person(200, 190, 0.82, DAUGHTER),
  )

/** 280 × 270, for the white card of an instant photo. */
export const catPortrait = (): string =>
  rect(0, 0, 280, 270, 0, lit('#ffd9a0', '#e58a6a')) +
  rect(0, 196, 280, 74, 0, lit('#b9d0e8', '#6f8fb8')) +
  oval(140, 226, 96, 16, '#3a4a6a', { opacity: 0.3 }) +
  cat(136, 96, 1.05)

export const dogPortrait = (): string =>
  rect(0, 0, 280, 270, 0, down('#a9d8f0', '#fdebc8')) +
  path('M0 178c70-20 190-20 280 0v92H0z', lit('#a5cf86', '#5a9a5c')) +
  oval(140, 226, 96, 16, '#2f5a3c', { opacity: 0.3 }) +
  dog(136, 96, 1.05)

/** 420 × 420: a sticky note whose lower corner lifts; the words are written on it by the game. */
export const stickyNote = (): string =>
  path('M30 372C120 398 280 396 398 356l-8 34C280 412 120 412 36 396z', '#15101a', { opacity: 0.22 }) +
  path('M26 22h368v300c-6 26-22 46-48 58H26z', lit('#fff3a6', '#ffd55e')) +
  rect(26, 22, 368, 54, 0, '#f0bf48', { opacity: 0.3 }) +
  path('M346 380c6-26 2-42-6-56 20 6 38 4 54-2-6 26-22 46-48 58z', lit('#fffbe0', '#eebc4a')) +
  line('M34 30h180', '#fff', 5, { opacity: 0.7 })

/** 300 × 440: a strip of rice paper with the character 稳 and the seal of who wrote it. */
export const calligraphy = (): string =>
  rect(18, 14, 268, 420, 3, '#15101a', { opacity: 0.18 }) +
  rect(14, 8, 272, 420, 3, lit('#fffaf0', '#ecdcbc')) +
  rect(14, 8, 272, 16, 3, lit('#b98452', '#7a4d2c')) +
  rect(14, 412, 272, 16, 3, lit('#b98452', '#7a4d2c')) +
  rect(28, 36, 244, 364, 2, '#fffdf6', { opacity: 0.7 }) +
  at(24, 284, path(STEADY, lit('#3d3632', '#15110f')), 0.252) +
  rect(212, 330, 40, 40, 5, lit('#e2483a', '#b3261f')) +
  line('M222 340h20v20h-20zM232 340v20M222 350h20', '#fff1e2', 3)

/** 260 × 200: a scallop from the first trip to the sea. */
export const shell = (): string => {
  const fan =
    'M130 186c-12 0-22-4-30-12L22 112C4 96 6 66 22 52c4-18 22-30 40-28 14-14 34-18 50-10 12-6 24-6 36 0 16-8 36-4 50 10 18-2 36 10 40 28 16 14 18 44 0 60l-78 62c-8 8-18 12-30 12z'
  const ribs = [-100, -74, -42, -12, 18, 48, 78, 102]
  return (
    at(3, 6, path(fan, '#15101a', { opacity: 0.2 })) +
    path('M92 158l-26 16c-6 4-4 12 4 12h120c8 0 10-8 4-12l-26-16z', lit('#ffd9bc', '#cf8a6e')) +
    path(fan, lit('#fff4e4', '#f0a58a')) +
    inside(
      fan,
      ribs
        .map(x =>
          line(`M130 190Q${130 + x * 0.5} 120 ${130 + x * 1.15} ${10 + Math.abs(x) * 0.35}`, '#cf7a64', 4, {
            opacity: 0.55,
          }),
        )
        .join('') +
        ribs
          .map(x =>
            line(`M125 190Q${123 + x * 0.5} 120 ${122 + x * 1.15} ${10 + Math.abs(x) * 0.35}`, '#fff', 4, {
              opacity: 0.6,
            }),
          )
          .join('') +
        line('M30 116C70 70 190 70 230 116M62 142c30-32 106-32 136 0', '#e58f78', 6, { opacity: 0.4 }),
    ) +
    line('M34 62c6-12 16-20 28-22', '#fff', 6, { opacity: 0.9 })
  )
}

/** Metals of the medals on their stands: the lit, own and shaded colour of the rim, and the face under the character. */
const METALS = {
  bronze: ['#f0b083', '#c4743f', '#6b3415', '#9c572c'],
  silver: ['#f4f7fa', '#b4bcc6', '#58626e', '#868f9a'],
  gold: ['#ffe48e', '#ecb22e', '#8a5607', '#bb841b'],
  platinum: ['#fffdf6', '#e4e1d8', '#8a8475', '#938d7f'],
  diamond: ['#f0fdff', '#a6e6f6', '#24809f', '#4499b5'],
  star: ['#93a2ff', '#4f63d8', '#1e2870', '#34429c'],
} as const

export type Metal = keyof typeof METALS
export const METAL_NAMES = Object.keys(METALS) as Metal[]

/** 200 × 232: a hexagon whose rim has six facets, each as bright as it is turned to the light. */
export const medal = (metal: Metal) => (): string => {
  const [light, own, shade, face] = METALS[metal]
  const corner = (r: number, i: number): string => {
    const a = (i * Math.PI) / 3
    return `${(100 + r * Math.sin(a)).toFixed(1)} ${(116 - r * Math.cos(a)).toFixed(1)}`
  }
  const hexagon = (r: number): string => `M${[0, 1, 2, 3, 4, 5].map(i => corner(r, i)).join('L')}z`
  const facets = (outer: number, inner: number, colours: readonly string[]): string =>
    colours
      .map((colour, i) =>
        path(`M${corner(outer, i)}L${corner(outer, i + 1)}L${corner(inner, i + 1)}L${corner(inner, i)}z`, colour),
      )
      .join('')
  return (
    path(hexagon(115), metal === 'star' ? '#e8b64a' : shade) +
    // clockwise from the upper right side
    facets(metal === 'star' ? 108 : 111, 101, [own, own, shade, shade, own, light]) +
    path(hexagon(102), lit(light, own)) +
    (metal === 'star' ? path(hexagon(95), '#e8b64a') : '') +
    facets(92, 86, [shade, own, light, own, shade, shade]) +
    path(hexagon(87), face) +
    inside(
      hexagon(87),
      path('M0 130 110 0h40L0 180z', '#fff', { opacity: 0.1 }) +
        path('M0 205 175 0h14L0 221z', '#fff', { opacity: 0.08 }),
    )
  )
}
