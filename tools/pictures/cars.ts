// The taxis of the garage from the side, each in a cell of 96 × 64, driving to the right.
import { at, disc, down, faint, ground, inside, line, lit, path, rect } from './brush'

/**
 * One taxi as plain data for `draw`. All coordinates are absolute within the cell, so the parts
 * fit only their own body. `flank` must start at x 0 and stay open at its right end, because
 * `draw` adds the lower edge and closes it.
 */
interface Car {
  /** lit, own and shaded colour of the paint */
  paint: [string, string, string]
  /** outline of the whole body, wheels left out */
  body: string
  /** panes, from the back to the front */
  glass: string[]
  /** y of the lower edge of the glass */
  sill: number
  /**
   * Only the x of the centres. Their height follows from the radius and the ground line, so a
   * larger wheel still stands on the road.
   */
  wheels: [rear: number, front: number]
  /**
   * Also sets the dark arch, which is 1.4 larger: a radius of 9.2 cuts an arch of 10.6 around the
   * same centre.
   */
  radius: number
  /**
   * Colours the spokes as well as the ring around them.
   */
  rim: string
  /**
   * When left out, the undefined value reaches `wheel` and its default of 5 applies.
   */
  spokes?: number
  /** edges that catch the light */
  shine: string
  /** upper edge of the lower side, which lies in its own shade */
  flank: string
  /** doors and trim, drawn on the body and cut by the wheel arches */
  trim: string
  /** lamps and all that stands out of the body */
  parts: string
  /** what an open car shows above its doors */
  behind?: string
}

/**
 * Shared by wheels, arches and the shadow. The cell is 64 high, so the shadow, 3.2 to either side
 * of this line, still fits; the lower side of the body is closed at 60, just below it.
 */
const GROUND = 56

/** A wheel that stands on `ground`. */
export const wheel = (x: number, ground: number, r: number, rim: string, spokes = 5): string => {
  // The caller gives the ground and not the centre, so that a change of radius cannot lift the
  // wheel. A bus wheel of 12 on ground 84 has its centre at 72, where its arch is drawn.
  const y = ground - r
  // Each spoke is its own stroke from the hub, and all are joined into one path. `spokes` must be
  // at least 1, since the stroke width is divided by it.
  const star = Array.from({ length: spokes }, (_, i) => {
    // The quarter turn taken off makes the first spoke point straight up. As y grows downwards,
    // the others follow clockwise: with 5 spokes the second stands at -18 degrees, up and to the
    // right.
    const a = (i * 2 * Math.PI) / spokes - Math.PI / 2
    // The tip lies at 0.56 of the radius, which is the inner edge of the ring: that is drawn at
    // 0.62 with a width of 0.12 and so covers 0.56 to 0.68. Change these numbers together, or a
    // gap opens between spoke and ring.
    return `M${x} ${y}L${x + Math.cos(a) * r * 0.56} ${y + Math.sin(a) * r * 0.56}`
  }).join('')
  // Painted from the tyre inwards, with the ring last. The spoke width shrinks as their number
  // grows, so they cover about the same share of the wheel: 5 spokes are 0.22 of the radius wide,
  // and 10 are 0.11.
  return (
    disc(x, y, r, lit('#3a3d47', '#17181d')) +
    disc(x, y, r * 0.68, '#454952') +
    line(star, rim, (1.1 * r) / spokes) +
    `<circle cx="${x}" cy="${y}" r="${r * 0.62}" fill="none" stroke="${rim}" stroke-width="${r * 0.12}"/>`
  )
}

/** Two headrests behind the glass, seen against the other side's windows. */
const seats = (y: number): string =>
  faint(0.45, rect(30.5, y - 5.5, 5, 12, 2, '#22344a') + rect(51, y - 5.5, 5, 12, 2, '#22344a'))

/**
 * Takes all panes of a car as one path, so a single clip serves them all. The clip matters: the
 * headrests reach 6.5 below the sill and the streaks of light cross the pillars, and both would
 * otherwise show on the paint.
 */
const panes = (d: string, sill: number): string =>
  path(d, lit('#cfeaf7', '#41658a')) +
  inside(d, seats(sill) + path('M6 40 30 8h6L12 40zM42 40 66 8h3L45 40z', '#fff', { opacity: 0.3 }))

/**
 * Builds a car from back to front, as later shapes cover earlier ones. `behind` comes before the
 * body so that the doors hide the feet of the seats. Inside the body outline the arches follow the
 * trim and cut through it. Lamps and mirrors come after the clipped part because bumpers and the
 * like may reach past the outline, and the wheels close the stack.
 */
const draw = (car: Car): string => {
  // The body fades from light to own and the lower side from own to shade, so the two meet in the
  // middle colour.
  const [light, own, shade] = car.paint
  // The panes can be joined without a separator because each begins with an absolute move and
  // closes itself. An empty list skips glass and headrests together, which is why the open car
  // brings its own seats in `behind`.
  return (
    ground(48, GROUND, 45, 3.2) +
    (car.behind ?? '') +
    path(car.body, down(light, own)) +
    inside(
      car.body,
      path(`${car.flank}V60H0z`, down(own, shade)) +
        car.trim +
        car.wheels.map(x => disc(x, GROUND - car.radius, car.radius + 1.4, '#17181d')).join(''),
    ) +
    line(car.shine, '#fff', 1, { opacity: 0.55 }) +
    (car.glass.length ? panes(car.glass.join(''), car.sill) : '') +
    car.parts +
    car.wheels.map(x => wheel(x, GROUND, car.radius, car.rim, car.spokes)).join('')
  )
}

/**
 * One call draws several gaps, as `d` may hold any number of strokes. They are slightly
 * see-through, so the paint still tints them.
 */
const seam = (d: string, colour: string): string => line(d, colour, 0.7, { opacity: 0.7 })
/**
 * The point is the upper left corner, and the grip reaches 4 forward from it.
 */
const handle = (x: number, y: number, colour: string): string => rect(x, y, 4, 1.1, 0.5, colour)
/**
 * Also used for the bus and the e-bike of the career pictures. The front end of the city bus
 * repeats these two colours by hand, so a change here has to be made there as well.
 */
export const lamp = (d: string): string => path(d, lit('#ffffff', '#ffe39a'))
/**
 * Like `lamp`, shared with the career pictures, while the rear end of the city bus holds its own
 * copy of the colours.
 */
export const tail = (d: string): string => path(d, lit('#ff7562', '#c22a26'))
/**
 * The point is the rear upper corner. The shape is 4.8 long and 2.8 high, so the saloon's mirror
 * at 61, 30 ends at 65.8, 32.8, by the front foot of its glass.
 */
const mirror = (x: number, y: number, colour: string): string =>
  path(`M${x} ${y}h3.6c.8 0 1.2.5 1.2 1.2v1.6h-3c-1.2 0-1.8-1-1.8-2.8z`, colour)

/**
 * The order carries meaning: the index picks the cell in `garageCars`, and entry 0 is the taxi of
 * `firstTaxi`. Add new cars at the end, or the existing ones move to other cells.
 */
const CARS: Car[] = [
  // old family saloon: three upright boxes, a little faded
  {
    paint: ['#f6e9c4', '#e0c98b', '#a98746'],
    body: 'M6 47.5V36.5c0-2 1-3.2 3-3.5l12-1.3L28.5 21.8c.8-1 1.7-1.5 3-1.5H54c1.3 0 2.3.5 3.2 1.5L66.5 32l19 2.2c3 .4 4.8 2.2 4.8 5V47.5c0 1.4-.9 2.3-2.3 2.3H8.3C6.9 49.8 6 48.9 6 47.5z',
    glass: ['M25.3 31.6l5.4-7.9c.4-.6 1-.9 1.7-.9H42.7v8.8z', 'M45 22.8h8.4c.7 0 1.3.3 1.8.8l7.3 8H45z'],
    sill: 31.6,
    wheels: [23, 73],
    radius: 7.8,
    rim: '#c9ccd2',
    shine: 'M31.5 21.3H54M9 34.2l12-1.2M67 33.3l16 1.9',
    flank: 'M0 40h96',
    trim:
      seam('M43.8 32V48M65.5 33.5l-1 6V48M27 32.5v6', '#7d5f2c') +
      handle(36.8, 35.2, '#8f6f35') +
      handle(57.2, 35.2, '#8f6f35') +
      rect(6, 42.6, 84, 1.5, 0, '#7b6034'),
    parts:
      lamp('M84.5 35.8h3c1.7.3 2.6 1.4 2.7 3v1.7H84.5z') +
      tail('M6 36.2h4.2v4.3H6z') +
      rect(4.4, 45.2, 7, 3, 1.4, lit('#c3c6cd', '#7c8089')) +
      rect(85, 45.2, 7, 3, 1.4, lit('#c3c6cd', '#7c8089')) +
      mirror(61, 30, '#c9ad6c'),
  },
  // electric saloon: one soft bow, closed nose
  {
    paint: ['#8fdcf0', '#3fa6cf', '#1c6390'],
    body: 'M4.5 46V38.5c0-2.8 1.3-4.3 4-5C15.5 31.7 21 28 27 24.2c4.6-2.9 9.2-4.2 15.5-4.2 9.5 0 17 5 25 12.3 7 .4 13.5 1.4 18.5 3.3 3.6 1.4 5.5 3.6 5.5 6.7V44.5c0 3.4-2 5.4-5.4 5.4H10c-3.5 0-5.5-2-5.5-5.4z',
    glass: ['M20.5 31.7c3.8-2 7-4.5 10.2-6.2 3.3-1.7 6.9-2.6 11.6-2.7v8.9z', 'M44.5 22.8c7 .3 12.5 4 18 8.9h-18z'],
    sill: 31.7,
    wheels: [22, 74],
    radius: 8.2,
    rim: '#e6eef2',
    spokes: 9,
    shine: 'M29 24.3c4-2.3 8.5-3.3 13.5-3.3 5 0 9.5 1.4 13.7 3.9M70 33.7c6 .4 11 1.3 15 2.8',
    flank: 'M0 42C20 38 70 38 96 43',
    trim:
      seam('M43.4 32V48.5M64.8 33c-1 2-1.3 4-1.3 7v8M24 32.5c1.5 2 2 4 2.2 6', '#134d73') +
      handle(36.4, 35, '#d9f3fb') +
      handle(57, 35, '#d9f3fb') +
      rect(30, 47.4, 36, 2.6, 0, '#17415e'),
    parts:
      lamp('M82.5 36.4c3.5.8 6 2.2 7.6 4.4l-6-.6c-1.4-.2-2-1.2-1.6-3.8z') +
      tail('M4.6 37c1.8-.4 4-.6 6.4-.4l-.6 2H4.5z') +
      mirror(60.5, 30.4, '#2a86b3'),
  },
  // executive saloon: long, calm, a line of chrome
  {
    paint: ['#6f86b4', '#3a4f80', '#1d294c'],
    body: 'M3 46.5V36.5c0-2.2 1-3.4 3.3-3.8L19 30.8C24 26 28.5 22.3 32 20.7c1.6-.7 3-1 5-1H50c2.6 0 4.7.7 6.8 2.1 3.6 2.4 7.5 5.6 11.7 9.7 7.5.4 14.5 1.4 20 3 3.1.9 4.5 2.7 4.5 5.5v5c0 3.2-1.8 4.9-4.8 4.9H7.8C4.8 49.9 3 48.2 3 45z',
    glass: [
      'M22.5 30.7c4-3.7 7.8-6.6 10.7-7.9 1-.4 2-.6 3.3-.6h6.6v8.5z',
      'M45.2 22.2h4.6c1.9 0 3.4.5 5 1.5 2.6 1.7 5.4 4 8.7 7H45.2z',
    ],
    sill: 30.7,
    wheels: [20.5, 75],
    radius: 8.3,
    rim: '#dfe3ea',
    spokes: 10,
    shine: 'M34 21c1-.3 2-.4 3-.4h13c1.8 0 3.3.4 4.8 1.2M6.5 33.9l12-1.7M70 32.7c6 .4 11.5 1.2 16.5 2.5',
    flank: 'M0 40.5 96 39',
    trim:
      seam('M44.2 31V48.5M66.5 32.5l-1.5 6v10M24.5 31.5v5', '#121b36') +
      handle(36.6, 34.8, '#dfe3ea') +
      handle(58.6, 34.6, '#dfe3ea') +
      rect(3, 46, 90, 1, 0, '#c6ccd8'),
    parts:
      line('M21.5 31.3h43', '#dfe3ea', 0.9) +
      lamp('M85 35.4c3 .6 5.4 1.6 7 3.2v2.6l-6-.8c-1.2-.2-1.6-1-1.5-2.2z') +
      rect(91, 41.8, 2.2, 4.6, 0.8, '#dfe3ea') +
      tail('M3 36.5l7-.8v3.2l-7 .6z') +
      mirror(62.5, 29.2, '#31446f'),
  },
  // four-door sports car: low, wide wheels, a small tail
  {
    paint: ['#ff8a6b', '#e23b30', '#8f1a20'],
    body: 'M4 46V38.5c0-1.5-.4-3-1.2-4.7-.4-1 .3-1.8 1.3-1.7l9.4.6C21 28.5 28 24.8 34 23.6c3-.6 6-.9 9-.9 8.5 0 14.5 3 22.5 9.6 8.5.5 16 2 21.5 4.5 3.8 1.7 5.5 3.9 5.5 7v1.5c0 2.2-1.3 3.4-3.6 3.4H9.5C6 49.9 4 48 4 44.5z',
    glass: ['M23 31.9c4-2.6 8-4.6 12-5.5 2.3-.5 4.6-.8 7.2-.8v6.6z', 'M44.4 25.7c6 .2 10.3 2.3 15.8 6.7l-15.8-.2z'],
    sill: 32,
    wheels: [21, 74.5],
    radius: 8.9,
    rim: '#f0c96a',
    spokes: 5,
    shine: 'M33 24.8c3.5-.8 6.5-1.1 10-1.1 4.5 0 8 .8 11.5 2.3M69 33.8c7 .6 12.5 1.9 17 3.8',
    flank: 'M0 44c16-6 50-6 96-1',
    trim:
      seam('M43.3 32V48M64 33.5c-1.5 2-2 4.5-2 7.5v7M26 33c1 1.6 1.6 3.4 1.8 5', '#6d1218') +
      handle(36.2, 35, '#8f1a20') +
      handle(55.5, 35, '#8f1a20') +
      rect(28, 47.6, 38, 2.6, 0, '#2a1114'),
    parts:
      lamp('M82.5 37.2c4 1 6.8 2.6 8.2 4.8l-6.5-1c-1.3-.2-2-1.6-1.7-3.8z') +
      tail('M4 37.6l7.5-.2-.6 2H4z') +
      mirror(58.5, 30.8, '#b92a27'),
  },
  // family SUV: upright, roof rails, dark skirts
  {
    paint: ['#b9d6a6', '#6f9f74', '#3a6350'],
    body: 'M5 45V33c0-2.3.5-3.8 1.4-5.7l5-9.8c.9-1.7 2-2.5 4-2.5H52c2 0 3.5.6 4.8 2l11 12.3 17 2.6c3.9.6 6 2.8 6 6.4v4.5c0 2.7-1.5 4.2-4.2 4.2H9.2C6.5 48 5 46.5 5 43.8z',
    glass: [
      'M11.5 28.5l4.3-8.8c.5-1 1.2-1.5 2.3-1.5h7.4v10.3z',
      'M27.7 18.2h15.5v10.3H27.7z',
      'M45.4 18.2H51c1.3 0 2.2.4 3 1.3l7.8 9H45.4z',
    ],
    sill: 28.5,
    wheels: [22, 74],
    radius: 9.2,
    rim: '#d9dcd8',
    shine: 'M16 16h36M70 30.6l14 2.1',
    flank: 'M0 37h96',
    trim:
      seam('M44.3 29V47M66 30l-2 8v9M26.6 29v7', '#284a3b') +
      handle(36.8, 32, '#d9dcd8') +
      handle(57, 32, '#d9dcd8') +
      rect(0, 43.5, 96, 8, 0, '#2f3b38'),
    parts:
      line('M17 13.4h32', '#3a4744', 1.5) +
      line('M20 14.8v-1M46 14.8v-1', '#3a4744', 1.5) +
      lamp('M84 33.5l2.5.4c2.7.5 4 1.8 4.3 4.1l-5.6-.3c-1-.1-1.5-.8-1.4-1.8z') +
      tail('M5.2 31h3.4v6.5H5z') +
      mirror(60.6, 26.6, '#3a4744'),
  },
  // six-seat van: a tall lounge with a sliding door
  {
    paint: ['#fffaf0', '#e6dccb', '#a8977f'],
    body: 'M4 45.5V21c0-4 2.2-7 6.5-7.3C25 12.7 40 12.7 52 13.4c3.5.2 6 1.3 8.3 3.6L73.5 30l12 3.4c4.3 1.2 6.2 3.6 6.2 7.6v3c0 3-1.6 4.5-4.5 4.5H8.5C5.6 48.5 4 47 4 44z',
    glass: [
      'M7 28.5V21c0-2.4 1-3.9 3.5-4 4-.3 8-.4 12-.5v12z',
      'M24.7 16.5c6.3-.1 12.5-.1 18.3.1v11.9H24.7z',
      'M45.2 16.7l6.3.3c2.6.1 4.5.9 6.3 2.7l9.2 8.8H45.2z',
    ],
    sill: 28.5,
    wheels: [21, 75],
    radius: 8.2,
    rim: '#c9b48c',
    spokes: 7,
    shine: 'M10 14.8c14-1 29-1 42-.3',
    flank: 'M0 38h96',
    trim:
      seam('M44.1 16V47M23.6 29v9M69 30l-2 7v10', '#7d6c55') +
      rect(8, 32.2, 34, 1, 0, '#b3a287') +
      handle(46.5, 34.5, '#8f7d63') +
      handle(38, 35.5, '#8f7d63') +
      rect(0, 45, 96, 1.3, 0, '#c9a86a'),
    parts:
      lamp('M84 34l2 .6c3 .9 4.6 2.3 5.2 4.7l-6-.6c-1-.1-1.5-.7-1.4-1.7z') +
      rect(89.5, 41, 2.2, 4.2, 0.8, '#8c8577') +
      tail('M4 30h2.8v8.5H4z') +
      mirror(65.5, 27, '#b9ab95'),
  },
  // electric flagship: long bow of a roof in a second colour, bars of light
  {
    paint: ['#efe9fb', '#b6abd6', '#6a5f96'],
    body: 'M3.5 46V37.5c0-2.2 1-3.7 3.3-4.6C14 30 20 25.8 27 22.3c5-2.5 10.5-3.6 17.5-3.6 11 0 18.5 5 27 12.3 5.5.5 10.5 1.7 14.7 3.4 4.5 1.9 6.5 4.3 6.5 7.6v2.5c0 3.5-2 5.4-5.5 5.4H9c-3.5 0-5.5-2-5.5-5.4z',
    glass: ['M17.5 31c4.5-2.2 8-4.7 12-6.6 4-1.8 8-2.7 13-2.8V31z', 'M44.7 21.6c8.5 0 14 3.6 21.3 9.4H44.7z'],
    sill: 31,
    wheels: [20.5, 75.5],
    radius: 8.7,
    rim: '#f3effc',
    spokes: 12,
    shine: 'M73 32.3c5 .5 9.5 1.5 13 2.9M8 33.7c2-.8 4-1.7 6-2.7',
    flank: 'M0 43c20-5 70-5 96-1',
    trim:
      seam('M43.6 31V48M67.5 32c-1.5 2-2 4.5-2 8v8M22 32c1.5 1.8 2 3.5 2.2 5', '#51477a') +
      line('M35.5 35h4.5M57 35h4.5', '#51477a', 0.9) +
      rect(29, 47.6, 38, 2.6, 0, '#3b3460'),
    parts:
      line('M14.5 30.5c4.5-2 8.5-4.8 12.9-7 5-2.4 10.2-3.5 17.1-3.5 10.5 0 17.5 4.5 25.5 11', '#3b3460', 1.7) +
      line('M82.5 36.5c4.5 1 7.4 2.5 9 4.9', '#fff6d8', 1.5) +
      line('M4.3 37.3c2.6-.7 5.2-1 8-1', '#f0524a', 1.5) +
      mirror(64, 29.4, '#8f84b6'),
  },
  // open grand tourer: four cream seats under the sky
  {
    paint: ['#e07a8d', '#a82c4a', '#5a1530'],
    body: 'M3.5 46V37.5c0-2.4 1.2-3.7 3.7-4.2C13 32 18 31.2 24 31l42 .6c8.5.4 15.5 1.6 21 3.8 4 1.6 5.7 3.8 5.7 7v2.1c0 3.5-2 5.4-5.5 5.4H9c-3.5 0-5.5-2-5.5-5.4z',
    glass: [],
    sill: 32,
    wheels: [21, 75],
    radius: 8.7,
    rim: '#f1e6cf',
    spokes: 10,
    shine: 'M8 34.4c5.5-1.2 10.5-1.9 16-2.1M68 32.9c7 .4 13 1.4 18 3.2',
    flank: 'M0 44c18-6 56-6 96-2',
    trim:
      seam('M30 32v7M62.5 32.5c-1.5 2-2 4.5-2 7.5v8M34.5 48c-1-5-1.5-10-1-16', '#420d22') +
      handle(37, 35, '#f1e6cf') +
      rect(29, 47.6, 38, 2.6, 0, '#33101d'),
    behind:
      path('M12 33c2-3.6 6.5-5 13-4.6l3 4.6z', lit('#6d4a52', '#37212a')) +
      path('M27.5 33.5l-1.5-9c-.3-1.7.6-2.6 2-2.6s2.4.7 2.8 2.3l2.7 9.3z', lit('#fff6e2', '#d9c096')) +
      path('M42 33.5l-1.5-10c-.3-1.7.6-2.6 2-2.6s2.4.7 2.8 2.3l2.7 10.3z', lit('#fff6e2', '#d9c096')) +
      line('M58 32.5l-1.6-4.5', '#2b2028', 1.7) +
      path('M66.5 32.5 55.5 21l2-.6L71 32.5z', lit('#d6eef8', '#6d95b3')) +
      line('M66.8 32.2 56 20.9', '#5a1530', 1.5),
    parts:
      rect(24, 30.6, 40, 1.5, 0.7, '#f1e6cf') +
      lamp('M83 36.2c4 1 6.9 2.6 8.4 4.8l-6.6-.9c-1.4-.2-2.1-1.7-1.8-3.9z') +
      tail('M3.6 37.6l7-.6-.6 2.2H3.5z') +
      mirror(60.5, 29.6, '#8a2440'),
  },
]

/** The taxi that everyone starts with, for pictures that tell of the road. */
export const firstTaxi = (): string => draw(CARS[0])

/**
 * Four to a row, with a step of 100 by 68 that leaves 4 free between cells of 96 by 64. Car 5
 * lands at 102, 70; a ninth would open a third row at y 138.
 */
export const garageCars = (): string =>
  CARS.map((car, i) => at(2 + 100 * (i % 4), 2 + 68 * Math.floor(i / 4), draw(car))).join('')
