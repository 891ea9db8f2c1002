// The side of a city bus, cut into bands that the stop scene puts together: the rear end, the doorway with its doors
// taken out, a plain piece of body and the front end. One unit of the scene is 16 pixels.
import { at, disc, down, faint, inside, line, lit, path, rect } from './brush'
import { wheel } from './cars'

const TOP = 5
const SILL = 36
const FLOOR = 58
const BODY = down('#e9fff4', '#93dcb6')
const SKIRT = down('#3fa37f', '#22705c')

/** Roof, light upper side, a line of cream and the darker skirt. */
const side = (x: number, width: number): string =>
  rect(x, TOP, width, FLOOR - TOP, 0, BODY) +
  rect(x, TOP, width, 3, 0, '#ffffff') +
  rect(x, SILL + 3, width, 1.2, 0, '#fff3d0') +
  rect(x, SILL + 4.2, width, FLOOR - SILL - 4.2, 0, SKIRT) +
  rect(x, FLOOR - 1.5, width, 1.5, 0, '#184a40')

/** A seat seen through the glass. */
const seat = (x: number, y: number): string =>
  path(`M${x} ${y}v-9c0-1.6 1-2.6 2.6-2.6s2.6 1 2.6 2.6v9z`, lit('#ff9a76', '#c24c3c'))

const rear = (): string => {
  const outline = `M4 ${TOP}h4.5v${FLOOR - TOP}H2.4c-1.2 0-1.9-.7-1.9-1.9V9C.5 6.3 1.5 ${TOP} 4 ${TOP}z`
  return inside(
    outline,
    side(0, 9) +
      rect(0.5, 42, 2.2, 7, 0.6, lit('#ff7562', '#c22a26')) +
      line('M5 47h2.5M5 49.5h2.5M5 52h2.5', '#184a40', 0.9),
  )
}

const doorway = (): string => {
  // Doors of 34 units close against the right edge.
  const opening = 'M2 7h34v51H2z'
  return (
    side(0, 36) +
    path(opening, lit('#ffe9bd', '#c98f58')) +
    inside(
      opening,
      rect(4, 12, 13, 19, 2, lit('#cfeaf7', '#7fb0cc')) +
        rect(20, 12, 13, 19, 2, lit('#cfeaf7', '#7fb0cc')) +
        rect(0, 51, 40, 8, 0, down('#8a6a54', '#5f4638')) +
        at(0, 0, seat(5, 52) + seat(25, 52)) +
        rect(4.5, 47, 8, 5, 1.2, '#b5453a') +
        rect(24.5, 47, 8, 5, 1.2, '#b5453a') +
        line('M18.5 7v45', '#ffd257', 1.5) +
        line('M3 10.5h32', '#ffd257', 1) +
        line('M10 10.5v3M27 10.5v3', '#fff6e2', 0.9) +
        rect(2, 56.5, 34, 1.5, 0, '#ffd257') +
        path('M2 7h34v4H2z', '#5a3a2a', { opacity: 0.25 }),
    ) +
    rect(0, 7, 2, 51, 0, '#1f5a4c')
  )
}

const plain = (): string => {
  const glass =
    'M4.5 12h37a2.5 2.5 0 0 1 2.5 2.5v17a2.5 2.5 0 0 1-2.5 2.5h-37A2.5 2.5 0 0 1 2 31.5v-17A2.5 2.5 0 0 1 4.5 12z'
  return (
    side(0, 46) +
    path(glass, lit('#b9dcec', '#2c4f66')) +
    inside(
      glass,
      faint(0.75, seat(7, 36) + seat(19, 36) + seat(31, 36)) +
        line('M0 16h46', '#ffd257', 0.7, { opacity: 0.7 }) +
        path('M6 36 24 10h5L11 36zM31 36 49 10h3L34 36z', '#fff', { opacity: 0.22 }),
    ) +
    rect(22.6, 12, 0.9, 22, 0, '#bfeed6') +
    inside(`M0 0h46v${FLOOR}H0z`, disc(23, 54, 7.6, '#12332d')) +
    wheel(23, 60.3, 6.4, '#dfe9e4', 6)
  )
}

const front = (): string =>
  inside(
    `M0 ${TOP}h.8c1.6 0 2.4 1 2.6 2.6L4 40v16.5c0 1-.5 1.5-1.5 1.5H0z`,
    side(0, 4) + path('M1.6 10h3v24H2z', lit('#cfeaf7', '#41658a')) + rect(2, 43, 3, 4, 0.8, lit('#ffffff', '#ffe39a')),
  )

export const busBands = (): string =>
  [at(0, 0, rear()), at(10, 0, doorway()), at(46, 0, plain()), at(92, 0, front())]
    .map(band => at(0, 0, band, 16))
    .join('')
