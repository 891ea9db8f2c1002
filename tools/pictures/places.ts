// Where the family's pictures are taken, each 400 × 300.
import { disc, down, line, lit, oval, path, rect } from './brush'

/** The studio: a warm cloth lit from the left. */
export const studio = (from = '#ffe6c4', to = '#d99a72'): string =>
  rect(0, 0, 400, 300, 0, lit(from, to)) +
  oval(130, 90, 190, 150, '#fff6e0', { opacity: 0.28 }) +
  oval(120, 80, 120, 95, '#fff6e0', { opacity: 0.28 })

/**
 * The glass is inset by 8 on each side of the frame (34 + 8 = 42, 118 - 16 = 102), and the
 * greenery ends exactly at its edges, 42, 144 and 168, so it needs no clipping. The curtains
 * mirror each other around the middle bar at 93.
 */
export const livingRoom = (): string =>
  rect(0, 0, 400, 300, 0, lit('#f7dcb4', '#d9a678')) +
  rect(34, 26, 118, 150, 8, '#fff8ea') +
  rect(42, 34, 102, 134, 4, down('#a9d8f0', '#fbe3c0')) +
  path('M42 168v-34l20-16 18 12 24-26 40 30v34z', '#7fb09a') +
  line('M93 34v134M42 96h102', '#fff8ea', 7) +
  path('M14 18h32c6 60 0 110-18 156H14zM172 18h-32c-6 60 0 110 18 156h14z', lit('#ff9f84', '#d9664f')) +
  rect(318, 120, 52, 8, 4, '#8a5a3a') +
  path('M332 92h24l-4 28h-16z', lit('#f3e3c4', '#c9a06c')) +
  path('M344 94c-20-8-24-28-18-40 10 6 16 16 18 26 0-16 6-30 18-36 6 18-2 40-18 50z', lit('#8fc48a', '#3f7f56'))

/**
 * Each hill closes with a drop to the lower edge: the far one ends at 152 and falls 148, the near
 * one at 200 and falls 100. Moving an end means changing its drop too.
 */
export const field = (): string =>
  rect(0, 0, 400, 300, 0, down('#8fc8ee', '#ffe6c0')) +
  disc(322, 62, 30, '#fff6d6') +
  path('M0 176c60-34 120-30 190-8s150 8 210-16v148H0z', '#8fbf86') +
  path('M0 214c90-26 170-18 240-4s120 2 160-10v100H0z', lit('#7fb86a', '#3f8150')) +
  oval(70, 60, 44, 13, '#fff', { opacity: 0.85 }) +
  oval(96, 50, 30, 13, '#fff', { opacity: 0.85 }) +
  disc(36, 150, 26, '#5f9c6c') +
  disc(60, 160, 20, '#4f8a60')

/**
 * The sun's middle lies on the horizon at 158, and the water, painted after it, covers the lower
 * half.
 */
export const seaside = (): string =>
  rect(0, 0, 400, 300, 0, down('#7c86c4', '#ffc79a')) +
  disc(200, 158, 44, lit('#fff3c4', '#ffb35c')) +
  rect(0, 158, 400, 142, 0, down('#e8987a', '#4f6a9c')) +
  line('M150 172h100M166 186h68M140 202h120M176 218h48', '#ffe6b0', 4, { opacity: 0.7 }) +
  path('M0 250c80-22 180-10 400-26v76H0z', lit('#f6d9a8', '#c99668'))
