// The loading scene of the freight card: trucks, forklift, cargo and pallet, each standing on the edge of its cell.
import { at, disc, inside, line, lit, path, rect } from './brush'
import { wheel } from './cars'
import { LOADING } from './trucks'

/** Drives to the right; the forks are drawn by the scene, which lifts them. */
const forklift = (): string =>
  rect(70, 2, 5, 60, 1.5, lit('#8b93a0', '#4b525e')) +
  rect(77, 2, 4, 62, 1.5, lit('#a6aebb', '#5a626f')) +
  rect(79, 44, 4, 20, 1.5, '#3a404a') +
  // driver with a helmet
  path('M27 46c0-9 3.5-14 9.5-14 5 0 8.5 3 9 8l9 3.5-1 4-12-1.5V50H27z', lit('#5f8fc9', '#2f5288')) +
  disc(38, 24.5, 6.2, lit('#ffdcbb', '#eba97c')) +
  path('M30.5 23.5c0-5 3-8.3 7.5-8.3s7.3 2.8 7.5 7.2l3 1.1z', lit('#ffffff', '#d5dbe2')) +
  line('M56 42l-4.5 9', '#2a2f38', 2.5) +
  // roof on four posts
  line('M17 40 22 6M61 40 56 6', '#3a404a', 3) +
  rect(16, 3, 46, 5, 2.5, '#3a404a') +
  path(
    'M4 60V42c0-4 2-6 6-6h12c3 0 4.5 1.5 5.5 4.5l2 5.5h28c3 0 5-1 6.5-4l1-2h3c2 0 3 1 3 3v17z',
    lit('#ffd873', '#df8a1f'),
  ) +
  path('M4 52h67v8H4z', '#b5651a') +
  line('M9 39h12', '#fff', 2, { opacity: 0.7 }) +
  wheel(20, 68, 10, '#f3d9a0', 5) +
  wheel(60, 68, 11, '#f3d9a0', 5)

const carton = (x: number, y: number, width: number, height: number): string =>
  rect(x, y, width, height, 1.5, lit('#f0c58d', '#c18a4d')) +
  rect(x + width / 2 - 2, y, 4, height, 0, '#f8e2bd') +
  rect(x, y, width, 2, 1, '#ffe9c8')

const boxes = (): string => carton(0, 2, 23, 24) + carton(24, 7, 20, 19)

const fragile = (): string =>
  rect(0, 1, 44, 25, 2, lit('#b6dbee', '#5b93b8')) +
  rect(0, 1, 44, 2.5, 1, '#e3f4fc') +
  rect(3, 5, 38, 18, 1.5, '#f4fbff') +
  path('M17 7h10c0 5-1.5 8-4 8.7v3.3h3v1.7h-8V19h3v-3.3c-2.5-.7-4-3.7-4-8.7z', '#3f7fa8') +
  line('M9 18v-8m-2.5 2.5L9 10l2.5 2.5M35 18v-8m-2.5 2.5L35 10l2.5 2.5', '#3f7fa8', 1.8)

const urgent = (): string =>
  rect(0, 1, 44, 18, 2, lit('#ff9077', '#cf3d33')) +
  rect(0, 1, 44, 2.5, 1, '#ffc4b2') +
  rect(4, 5, 36, 11, 1.5, '#fff4e4') +
  path('M23.5 5.5l-6 6.2h4l-1.5 4.3 6.5-6.3h-4z', '#e8862a') +
  line('M8 9h5M8 12h3M31 9h5M33 12h3', '#d86a5a', 1.5)

const pallet = (): string =>
  rect(0, 0, 48, 2.2, 0.5, '#e3b77c') +
  rect(1, 2.2, 46, 1.8, 0, '#8a5f33') +
  rect(0, 4, 48, 2, 0.5, '#c8965a') +
  [0, 20, 41].map(x => rect(x, 2, 7, 2.5, 0, '#c8965a')).join('')

const CELLS: [x: number, y: number, width: number, height: number, shapes: string][] = [
  [0, 0, 324, 107, LOADING.heavy],
  [0, 109, 248, 111, LOADING.box],
  [0, 222, 200, 64, LOADING.pickup],
  [0, 288, 200, 73, LOADING.van],
  [0, 363, 120, 68, forklift()],
  [0, 433, 44, 26, boxes()],
  [0, 461, 44, 26, fragile()],
  [0, 489, 44, 19, urgent()],
  [0, 510, 48, 6, pallet()],
]

/** Nothing reaches over the edge of its cell, or it would show in the neighbour's. */
export const freightAnimation = (): string =>
  CELLS.map(([x, y, width, height, shapes]) => at(x, y, inside(`M0 0h${width}v${height}H0z`, shapes))).join('')
