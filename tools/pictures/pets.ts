// The cat and the dog of the family, from the front. A head is drawn around its middle, half as wide as 50.
import { at, ball, disc, inside, line, lit, oval, path } from './brush'

export interface Fur {
  lit: string
  shaded: string
  /** paws and chest */
  pale: string
  ear: string
}

/** The cat at home is black, a lump of coal with eyes; its friend from downstairs is ginger. */
const COAL: Fur = { lit: '#6a6677', shaded: '#26232e', pale: '#4a4655', ear: '#c98a95' }
export const GINGER: Fur = { lit: '#ffc27a', shaded: '#d97a2c', pale: '#fff0dc', ear: '#f0a08c' }

export const cat = (x: number, y: number, k: number, coat = COAL): string => {
  const fur = lit(coat.lit, coat.shaded)
  const body = 'M-34 36c-16 24-24 50-22 84 0 12 6 18 18 18h76c12 0 18-6 18-18 2-34-6-60-22-84z'
  return at(
    x,
    y,
    line('M50 122c34 0 42-26 30-52', coat.shaded, 17) +
      path(body, fur) +
      inside(
        body,
        line('M-14 96v46M14 96v46', '#15131a', 4, { opacity: 0.35 }) +
          path('M-16 44c4 24 28 24 32 0l4 12c-6 24-34 24-40 0z', coat.pale, { opacity: 0.6 }),
      ) +
      oval(-18, 134, 15, 9, coat.pale) +
      oval(18, 134, 15, 9, coat.pale) +
      path('M-46-12-42-58c0-4 3-5 6-2l28 26zM46-12l-4-46c0-4-3-5-6-2L8-34z', fur) +
      path('M-38-24l1-20 14 13zM38-24l-1-20-14 13z', coat.ear) +
      oval(0, 0, 52, 42, ball(coat.lit, coat.shaded)) +
      [-1, 1]
        .map(
          s =>
            oval(s * 21, -2, 11.5, 12, '#ffe27a') +
            oval(s * 21, -1, 5, 9.5, '#1c1a23') +
            disc(s * 21 - 3, -6, 2.8, '#fff'),
        )
        .join('') +
      path('M-5 12h10l-5 6z', '#f0a0a0') +
      line('M-10 22q5 5 10-3 5 8 10 3', '#15131a', 2.6) +
      line('M-58 6l-20-4M-58 14l-19 3M58 6l20-4M58 14l19 3', '#cfcad8', 1.8, { opacity: 0.8 }) +
      path('M-36 36c20 12 52 12 72 0l2 9c-22 13-54 13-76 0z', lit('#ff8468', '#c9352f')) +
      disc(0, 51, 7, ball('#fff0a8', '#d8962a')),
    k,
  )
}

/** The country dog is yellow with a white muzzle; the one that the family takes in is as pale as a rice cake. */
export const YELLOW: Fur = { lit: '#f8cf92', shaded: '#bf7f3e', pale: '#fff6e6', ear: '#a5672e' }
export const RICE_CAKE: Fur = { lit: '#fffaf0', shaded: '#dcc09a', pale: '#ffffff', ear: '#c99a68' }

export const dogHead = (coat: Fur, asleep = false): string =>
  // one ear up, one folded
  path('M-46-10-48-54c0-5 4-7 8-4l28 24z', lit(coat.lit, coat.shaded)) +
  path('M-40-24l-1-20 14 12z', '#e8a58a') +
  path('M12-36 34-54c6-5 12-3 16 3 6 9 8 20 6 32-10 2-16-4-18-12l-6 12z', lit(coat.shaded, coat.ear)) +
  oval(0, 0, 50, 43, ball(coat.lit, coat.shaded)) +
  oval(0, 16, 27, 22, coat.pale) +
  path('M-5-42h10l4 42h-18z', coat.pale) +
  (asleep
    ? line('M-28-5q8 8 15 0M13-5q7 8 15 0', '#2f2019', 3.2)
    : [-20, 20].map(x => disc(x, -4, 6, '#2f2019') + disc(x - 2, -6, 2.2, '#fff')).join('') +
      path('M-8 22h16v10c0 6-3 10-8 10s-8-4-8-10z', lit('#ff9c94', '#e05f66'))) +
  path('M-9 4c0-4 18-4 18 0 0 5-5 9-9 9s-9-4-9-9z', '#2f2019') +
  line('M-15 19q8 6 15-4 7 10 15 4', '#2f2019', 2.8)

export const dog = (x: number, y: number, k: number, coat = YELLOW): string => {
  const fur = lit(coat.lit, coat.shaded)
  const body = 'M-34 34c-18 26-24 54-22 88 0 11 6 16 17 16h78c11 0 17-5 17-16 2-34-4-62-22-88z'
  return at(
    x,
    y,
    path('M48 118c26 4 46-12 44-36-1-12-14-14-18-4-5 12-14 18-26 18z', fur) +
      path(body, fur) +
      inside(
        body,
        path('M-22 30h44c8 30 6 62-2 84h-40c-8-22-10-54-2-84z', coat.pale) +
          line('M-22 100v42M22 100v42', coat.ear, 4, { opacity: 0.5 }),
      ) +
      oval(-24, 134, 16, 9, coat.pale) +
      oval(24, 134, 16, 9, coat.pale) +
      dogHead(coat) +
      path('M-36 36c20 12 52 12 72 0l2 9c-22 13-54 13-76 0z', lit('#6fb3b0', '#2c7a7c')) +
      disc(0, 51, 7, ball('#fff0a8', '#d8962a')),
    k,
  )
}
