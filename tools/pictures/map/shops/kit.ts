// What the pictures of signs and shops share: lettering, rows of things, light, and a few wares that come back.
import type { Sheet } from '../../../../src/render/look/sheet'
import { at, ball, disc, down, faint, inside, line, lit, oval, path, rect, turned } from '../../brush'

export const PAPER = '#fffaf0'
export const SHADE = '#1a1522'

const SANS = 'font-family="Noto Sans CJK SC, sans-serif" font-weight="900"'
export const SERIF = 'font-family="Noto Serif CJK SC, serif" font-weight="900"'

/** Centred on x, y. */
export const word = (text: string, x: number, y: number, size: number, fill: string, face = SANS): string =>
  `<text x="${x}" y="${y + 0.37 * size}" ${face} font-size="${size}" fill="${fill}" text-anchor="middle">${text}</text>`

/** One character below the other, the first centred on x, y. */
export const column = (text: string, x: number, y: number, size: number, fill: string, face = SANS): string =>
  each([...text], (letter, i) => word(letter, x, y + 1.08 * size * i, size, fill, face))

export const each = <T>(list: readonly T[], draw: (item: T, i: number) => string): string => list.map(draw).join('')

export const times = (length: number, draw: (i: number) => string): string =>
  Array.from({ length }, (_, i) => draw(i)).join('')

/** The same drawing at each of some places, [x, y, size]. */
export const strewn = (places: readonly (readonly number[])[], shapes: string): string =>
  each(places, ([x, y, k]) => at(x!, y!, shapes, k))

export const nth = <T>(list: readonly T[], i: number): T => list[i % list.length]

/** Light that fades towards its rim. */
export const halo = (x: number, y: number, r: number, colour: string, strength = 0.05): string =>
  faint(
    strength * 8,
    times(10, i => disc(x, y, r * (1 - i / 11), colour, { opacity: 0.14 })),
  )

export const rays = (x: number, y: number, r: number, count: number, colour: string, opacity: number): string =>
  faint(
    opacity,
    times(count, i =>
      turned((360 * i) / count, x, y, path(`M${x} ${y}l${r} ${(-1.5 * r) / count}v${(3 * r) / count}z`, colour)),
    ),
  )

/** The short white stroke where an edge catches the light. */
export const shine = (d: string, width: number, opacity = 0.6): string => line(d, PAPER, width, { opacity })

export const sparkle = (colour = PAPER): string => path('M0 -8Q1 -1 8 0Q1 1 0 8Q-1 1 -8 0Q-1 -1 0 -8', colour)

/** Three wisps that rise from x, y. */
export const steam = (x: number, y: number, k: number, colour = PAPER): string =>
  at(
    x,
    y,
    each(
      [
        [-12, 0],
        [0, -5],
        [12, 0],
      ],
      ([dx, dy]) => line(`M${dx} ${dy}c-7 -7 6 -12 0 -19c-3 -4 -1 -7 1 -9`, colour, 3, { opacity: 0.6 }),
    ),
    k,
  )

/** From its stalk at x, y, pointing `degrees` right of up. */
export const leaf = (x: number, y: number, length: number, degrees: number, fill: string): string =>
  turned(degrees, x, y, at(x, y, path('M0 0Q-5 -6 0 -14Q5 -6 0 0', fill), length / 14))

export const blossom = (x: number, y: number, r: number, fill: string, heart = '#f6d365'): string =>
  times(5, i => turned(72 * i, x, y, disc(x, y - 0.55 * r, 0.48 * r, fill))) + disc(x, y, 0.28 * r, heart)

export const cloud = (fill = PAPER): string =>
  path('M-30 0a10 10 0 0 1 8 -16a15 15 0 0 1 28 -4a12 12 0 0 1 20 8a7 7 0 0 1 0 12z', fill)

/** A plant in a pot that stands on x, y. */
export const potted = (x: number, y: number, k: number, pot = lit('#d98a5f', '#a85a3a')): string =>
  at(
    x,
    y,
    each([-58, 55, -30, 28, -6], (degrees, i) =>
      leaf(0, -11, 18 + 3 * i, degrees, nth(['#3f7d4e', '#5c9c5e', '#78b56c'], i)),
    ) + path('M-7 -12h14l-2 12h-10z', pot),
    k,
  )

/** Hangs from y 0 down to `drop`. */
export const pendant = (x: number, drop: number, fill: string): string =>
  halo(x, drop + 10, 30, '#fff3c9') +
  line(`M${x} 0V${drop}`, '#4a3d36', 1) +
  disc(x, drop + 9, 4, '#fff8dc') +
  path(`M${x - 11} ${drop + 9}a11 10 0 0 1 22 0z`, fill)

export const lantern = (x: number, y: number, k = 1): string =>
  at(
    x,
    y,
    halo(0, 0, 26, '#ffcf87') +
      line('M0 -40V20', '#d9a441', 1) +
      rect(-5, -13, 10, 26, 1, '#e2b455') +
      oval(0, 0, 14, 11, ball('#ff8a5c', '#c22f24')) +
      line('M-3 -10q-8 10 0 20M3 -10q8 10 0 20', '#ffd18a', 0.7) +
      rect(-1.5, 16, 3, 9, 1, '#d8402f'),
    k,
  )

/** Bamboo baskets, stacked on x, y. */
export const steamer = (x: number, y: number, tiers: number, k = 1): string =>
  at(
    x,
    y,
    times(
      tiers,
      i =>
        rect(-17, -9 * (i + 1), 34, 8.4, 2, lit('#ecc787', '#c09250')) + rect(-17, -9 * i - 3, 34, 1.4, 0, '#9b6f38'),
    ) + path(`M-17 ${-9 * tiers}q17 -13 34 0z`, lit('#f0d298', '#c99c58')),
    k,
  )

/** Stands on 0, 0, and is 40 wide. */
export const teapot = (fill: string, dark: string): string =>
  line('M-11 -17c-14 -4 -13 14 0 11', dark, 2.6) +
  path('M10 -5q9 -2 9 -11q0 -3 4 -4l-4 -1q-4 1 -4 6l-5 1z', dark) +
  oval(0, -20, 7, 3, dark) +
  disc(0, -24, 2.2, fill) +
  path('M-7 0c-11 -6 -9 -20 3 -20h8c12 0 14 14 3 20z', fill) +
  shine('M-9 -11q0 -5 5 -6', 1)

/** The grain of a plank of that size. */
export const grain = (w: number, h: number, colour: string, opacity: number, lines = 12): string =>
  faint(
    opacity,
    times(lines, i => {
      const [y, sway] = [((i + 0.5) * h) / lines + 1.5 * Math.sin(i * 7), 4 * Math.sin(i * 2.3)]
      return line(`M0 ${y}q${w / 4} ${sway} ${w / 2} 0t${w / 2} 0`, colour, 0.6 + (i % 3) * 0.5)
    }),
  )

export const wash = (w: number, h: number, from: string, to: string): string => rect(0, 0, w, h, 0, down(from, to))

export const framed = (x: number, y: number, w: number, h: number, shapes: string): string =>
  at(x, y, inside(`M0 0h${w}v${h}H0z`, shapes))

/** Every place of a sheet with its drawing. */
export function sheet({ width, height, places }: Sheet, drawings: Record<string, () => string>): string {
  const cells = each(Object.entries(places), ([key, place]) => {
    if (!drawings[key]) throw new Error(`Nothing is drawn for ${key}`)
    return framed(...place, drawings[key]())
  })
  return rect(0, 0, width, height, 0, '#6b6158') + cells
}
