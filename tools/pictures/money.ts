// Coins and notes that fly and rain in the driving view. They turn in the air, so they are drawn flat and seen from the front.
import { HI_CAR, istar } from '../../src/ui/icons/shapes'
import { at, ball, disc, line, lit, path, rect } from './brush'

/** 24 × 24 */
export const coin = (): string =>
  disc(12, 12, 11.5, lit('#ffeaa0', '#b8770f')) +
  disc(12, 12, 9.4, ball('#ffdf7a', '#e09a22')) +
  path(istar(12.4, 12.6, 6), '#b06c0c', { opacity: 0.6 }) +
  path(istar(12, 12, 6), '#fff6cf') +
  line('M4.4 9.4a8.1 8.1 0 0 1 3.8-4.5', '#fff', 1.3, { opacity: 0.9 })

/** 52 × 26: a note of no country, with a taxi where others have a portrait. */
export const bill = (): string => {
  const field = 'M26 4a9 9 0 1 0 .1 0z'
  return (
    rect(0.5, 0.5, 51, 25, 2.5, lit('#fff1c4', '#e3b458')) +
    rect(2.8, 2.8, 46.4, 20.4, 1.5, lit('#f9bb6f', '#d9733f')) +
    path('M2.8 17c8-5 14-5 23 0s15 5 23.4 0v5c0 .8-.4 1.2-1.2 1.2H4c-.8 0-1.2-.4-1.2-1.2z', '#fff1c4', {
      opacity: 0.28,
    }) +
    path(field, lit('#fffaf0', '#f6d58a')) +
    at(
      15.7,
      2,
      path(HI_CAR, '#7a3f2c') + path('M20 16.6h8c.6 0 1 .3 1.2.8l2.6 6.2H16.2l2.6-6.2c.2-.5.6-.8 1.2-.8z', '#fff1c4'),
      0.43,
    ) +
    path(istar(8.6, 13, 3.6) + istar(43.4, 13, 3.6), '#fff1c4') +
    line('M4 1.7h16', '#fff', 1, { opacity: 0.7 })
  )
}
