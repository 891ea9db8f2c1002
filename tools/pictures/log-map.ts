// The picture of the update log: the seven cities and their roads as the map has them, with one freight route.
import { CITY_IDS, cityName } from '../../src/atlas/cities'
import { distance, samples } from '../../src/map/geometry/pieces'
import { network } from '../../src/map/network/build'
import type { MapEdge } from '../../src/map/network/types'
import { WATER } from '../../src/map/tables/land'
import { at, disc, line, lit, oval, path, rect } from './brush'

/**
 * The cities are fitted to the height inside MARGIN; main.ts lists the file with the same 400 by
 * 200.
 */
const [WIDTH, HEIGHT, MARGIN] = [400, 200, 20]
const ROUTE = { road: 'linjiang:hw', ends: ['linchuan', 'jiangcheng'] }
/** m between two points of a road */
const STEP = 400

/**
 * Longer tuples fit too, so samples of a road that carry more than x and y can be passed on as
 * they are.
 */
type Point = readonly [x: number, y: number, ...rest: unknown[]]

const BLUE = '#a3cfe0'

/** The sea of the table ends at the edge of the land; that of the picture goes on. */
const beyondTheEdge = ([x, y]: Point): Point => [
  x >= 10_000 || x <= -11_500 ? x * 3 : x,
  y >= 6000 || y <= -10_000 ? y * 2 : y,
]

const label = (x: number, y: number, text: string, size: number, colour: string): string =>
  `<text x="${x}" y="${y}" font-family="sans-serif" font-size="${size}" font-weight="700" fill="${colour}" ` +
  `stroke="#eef0dc" stroke-width="3" stroke-linejoin="round" paint-order="stroke">${text}</text>`

/**
 * Drawn around 0, 0, so that `at` puts its middle on a point of the road.
 */
const TRUCK =
  disc(0, 0, 11, '#fffaec') +
  rect(-2, -5, 9.5, 8, 1, '#e0762c') +
  path('M-3 3v-6h-3l-2 3v3z', '#3d8b92') +
  disc(-5, 3.8, 1.8, '#33363f') +
  disc(4, 3.8, 1.8, '#33363f')

export function freightMap(): string {
  const map = network()
  // A city stands at the mean of its nodes; it needs at least one, as 0 / 0 would spread NaN
  // through the scale and every place.
  const middleOf = (city: string): Point => {
    const nodes = map.nodes.filter(node => node.city === city)
    return [
      nodes.reduce((sum, { x }) => sum + x, 0) / nodes.length,
      nodes.reduce((sum, { y }) => sum + y, 0) / nodes.length,
    ]
  }
  const [xs, ys] = [0, 1].map(axis => CITY_IDS.map(city => middleOf(city)[axis] as number))
  // Pixels for each unit of the map: the outermost cities in y land 20 from the upper and lower
  // edges. A span of 16 000 gives 160 / 16 000 = 0.01. The spread in x has no say in it.
  const k = (HEIGHT - 2 * MARGIN) / (Math.max(...ys) - Math.min(...ys))
  const centre = (values: number[]) => (Math.max(...values) + Math.min(...values)) / 2
  // The map's y grows upwards and the picture's downwards, hence the minus. Whole pixels keep the
  // paths short.
  const place = ([x, y]: Point) =>
    [Math.round(WIDTH / 2 + (x - centre(xs)) * k), Math.round(HEIGHT / 2 - (y - centre(ys)) * k)] as const
  // After the first pair, SVG reads further pairs behind an M as lines.
  const through = (points: readonly Point[]) => `M${points.map(point => place(point).join(' ')).join(' ')}`
  const pointsOf = (edge: MapEdge) => samples(map.centreTrack(edge), edge.len, STEP)
  // Each road begins with its own M, so the joined text is one path in which the roads stay apart.
  const roads = (wanted: (edge: MapEdge) => boolean) =>
    map.edges
      .filter(wanted)
      .map(edge => through(pointsOf(edge)))
      .join('')
  const isRoute = ({ road }: MapEdge) => road === ROUTE.road
  // The points follow the order of the map's edges; the truck stands on the middle entry of this
  // list.
  const route = map.edges.filter(isRoute).flatMap(pointsOf)

  // The motorway ends at the edge of a city.
  const intoTown = ROUTE.ends.map(middleOf).map(town => {
    // Sorting happens in place, so a copy is sorted: the truck still needs `route` in its own
    // order.
    const [nearest] = [...route].sort((a, b) => distance(a, town) - distance(b, town))
    return through([nearest, town])
  })
  const wholeRoute = roads(isRoute) + intoTown.join('')

  const cities = CITY_IDS.map(city => {
    const [x, y] = place(middleOf(city))
    const isEnd = ROUTE.ends.includes(city)
    // This one name begins 38 to the left of its dot, the others 10 to the right.
    const left = x + (city === 'jiangcheng' ? -38 : 10)
    return (
      disc(x, y, isEnd ? 7 : 5, '#fffaec') +
      disc(x, y, isEnd ? 4.5 : 3, isEnd ? '#e0762c' : '#5c6f68') +
      label(left, y + 5, cityName(city), isEnd ? 14 : 12, isEnd ? '#8a3d10' : '#3f514b')
    )
  })
  // Later shapes cover earlier ones: water, small roads, corridors, then the route as a pale band
  // of 7 under an orange one of 4, and last the cities and the truck.
  return (
    rect(0, 0, WIDTH, HEIGHT, 0, lit('#eef0dc', '#cddfbd')) +
    path(`${through(WATER.sea!.pts.map(beyondTheEdge))}z`, BLUE) +
    line(WATER.rivers.map(({ pts }) => through(pts)).join(''), BLUE, 3) +
    WATER.lakes.map(({ c, rx, ry }) => oval(...place(c), rx * k, ry * k, BLUE)).join('') +
    line(
      roads(({ kind }) => kind === 'prov'),
      '#b3b08f',
      1.5,
    ) +
    line(
      roads(({ kind }) => kind === 'corridor'),
      '#7fa78e',
      2.5,
    ) +
    line(wholeRoute, '#fffaec', 7) +
    line(wholeRoute, '#e0762c', 4) +
    cities.join('') +
    at(...place(route[Math.floor(route.length / 2)]), TRUCK)
  )
}
