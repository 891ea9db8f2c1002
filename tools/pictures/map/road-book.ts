// The road book's map, in watercolour. Land, water and towns are read from the map itself, so that its roads fit.
import { rng } from '../../../src/core/random'
import { network } from '../../../src/map/network/build'
import { ROAD_BOOK } from '../../../src/render/map-pictures/road-book-box'

/**
 * Metres, with y growing upwards, while the picture's y grows downwards from `box.y1`. One scale,
 * taken from the width, serves both axes, so the box has to be square.
 */
const { box, size } = ROAD_BOOK
/** m a pixel */
const SCALE = (box.x1 - box.x0) / size
/** The height in metres from which a wash is laid on. */
const WASHES = [
  [-1000, '#d6dfae'],
  [6, '#c2d59c'],
  [25, '#a9c58c'],
  [60, '#9db282'],
  [120, '#b0a883'],
] as const
/**
 * `paper` ignores what it is put on: its noise turns cream with an alpha of 1.1 × red − 0.32, so a
 * red of 0.5 gives 0.23.
 */
const WET_EDGE = `<filter id="wet"><feGaussianBlur stdDeviation="1"/></filter>
<filter id="wash"><feTurbulence type="fractalNoise" baseFrequency="2e-2" numOctaves="4"/><feDisplacementMap in="SourceGraphic" scale="34" xChannelSelector="R" yChannelSelector="G"/><feGaussianBlur stdDeviation="2"/></filter>
<filter id="paper"><feTurbulence type="fractalNoise" baseFrequency="12e-3" numOctaves="6"/><feColorMatrix values="0 0 0 0 1 0 0 0 0 98e-2 0 0 0 0 9e-1 11e-1 0 0 0 -32e-2"/></filter>`

/** All of the picture where `holds`, in rows of `step` pixels. */
function area(step: number, holds: (x: number, y: number) => unknown): string {
  let path = ''
  for (let y = 0; y < size; y += step) {
    // -1 means that no run is open, since 0 is a real start.
    let from = -1
    // One step past the last cell closes a run that touches the right edge. This needs a `size`
    // that divides by `step`.
    for (let x = 0; x <= size; x += step) {
      const isIn = x < size && holds(box.x0 + (x + step / 2) * SCALE, box.y1 - (y + step / 2) * SCALE)
      if (isIn && from < 0) from = x
      if (isIn || from < 0) continue
      // With a step of 8, a run from 16 that ends before 40 in the top row becomes M16 0H40v8H16z.
      path += `M${from} ${y}H${x}v${step}H${from}z`
      from = -1
    }
  }
  return path
}

export function roadBook(): string {
  const map = network()
  // One stream feeds the plants first, then the houses. Another number of plants would move the
  // houses; filtering them does not, as it follows the draws.
  const random = rng(29)
  // The washes overlap, so their heights must rise: ground at 70 m lies in four and shows the
  // fourth.
  const washes = WASHES.map(
    ([height, colour]) =>
      `<path d="${area(8, (x, y) => map.terrain(x, y) > height)}" fill="${colour}" filter="url(#wash)"/>`,
  )
  const water = area(2, (x, y) => map.waterAt(x, y))
  const towns = map.nodes.filter(({ city }) => city)
  const at = (x: number, y: number) => `transform="translate(${(x - box.x0) / SCALE} ${(box.y1 - y) / SCALE})"`
  const country = Array.from(
    { length: 900 },
    () => [box.x0 + random() * size * SCALE, box.y0 + random() * size * SCALE] as const,
  )
    .sort((a, b) => b[1] - a[1])
    .filter(([x, y]) => !map.waterAt(x, y) && towns.every(town => Math.hypot(town.x - x, town.y - y) > 600))
    .map(([x, y]) =>
      map.terrain(x, y) > 40
        ? `<g ${at(x, y)} opacity="70%"><path d="M-18 6Q-6 -8 0 -15Q7 -6 18 6z" fill="#93ab7c"/><path d="M0 -15Q7 -6 18 6H3z" fill="#6c8a68"/></g>`
        : `<g ${at(x, y)} opacity="35%" fill="#6f9d5c"><circle r="4"/><circle cx="6" cy="2" r="3"/></g>`,
    )
  const grounds = towns.map(({ x, y }) => `<circle ${at(x, y)} r="21" fill="#ecd2ac"/>`)
  const houses = towns.map(
    ({ x, y }) =>
      `<g ${at(x + 100 + random() * 200, y + 100 + random() * 200)}><path d="M-3 0h6v4h-6z" fill="#fbf3e0"/><path d="M-4 0l4-4 4 4z" fill="#c9785c"/></g>`,
  )
  // Water covers the wavering washes. Its stroke lies under its fill, which hides the seams
  // between rows and leaves a rim of 1.5 px.
  return `${WET_EDGE}<path d="M0 0h${size}v${size}H0z" fill="#f3ecd6"/>${washes.join('')}${country.join('')}<g filter="url(#wash)">${grounds.join('')}</g>${houses.join('')}
<g filter="url(#wet)"><path d="${water}" stroke="#6fa5bd" stroke-width="3"/><path d="${water}" fill="#97c5d6"/></g><rect width="${size}" height="${size}" filter="url(#paper)"/>`
}
