// The whole network from above, with its water, its stops and one route: a wrong sign in a table shows at once.
import type { MapLine } from './geometry/pieces'
import type { StreetKind } from './loaded'
import { network } from './network/build'
import { destination } from './routes/destinations'
import { cityLabels, curbPose, line, overview } from './routes/lines'
import { plan } from './routes/plan'
import { energyStops } from './routes/stops'

/**
 * Widths are metres, because the viewBox below is laid out in map metres too. Each pair is spread
 * into `stroke` as its colour and width, so the order inside it matters.
 */
const ROADS: Record<StreetKind, [colour: string, metres: number]> = {
  street: ['#fff', 45],
  loop: ['#cfd4dc', 40],
  spur: ['#b58ad6', 45],
  prov: ['#e8c454', 55],
  corridor: ['#e88a3c', 80],
  ramp: ['#d0452f', 40],
}
const WATER = '#8fc1e3'

/**
 * Map y grows to the north and SVG y downwards, so y changes sign: (-150, 7075) is written as
 * -150,-7075. `dot` and the labels must flip it as well.
 */
const points = (pts: MapLine): string => pts.map(([x, y]) => `${Math.round(x)},${Math.round(-y)}`).join(' ')
const area = (pts: MapLine, colour: string): string => `<polygon points="${points(pts)}" fill="${colour}"/>`
const stroke = (pts: MapLine, colour: string, metres: number): string =>
  `<polyline points="${points(pts)}" fill="none" stroke="${colour}" stroke-width="${metres}" stroke-linejoin="round"/>`
const dot = ([x, y]: readonly number[], colour: string): string =>
  `<circle cx="${x}" cy="${-y}" r="70" fill="${colour}"/>`

export default function show(stage: HTMLElement): void {
  const { areas, depots } = network()
  const { sea, lakes, rivers, cities } = areas()
  const route = plan({ node: 'jc-r3c4', leg: 3, d: 0 }, destination('city:yunhu')!)!
  // Later layers paint over earlier ones. Rivers come after the cities, whose grey areas would
  // hide them, and the route is 36 m wide, so even a 40 m road shows at both its edges. Without a
  // sea, an empty polygon draws nothing.
  const layers = [
    [sea ?? [], ...lakes].map(pts => area(pts, WATER)),
    cities.map(({ pts }) => area(pts, '#9aa3ad')),
    rivers.map(({ pts, w }) => stroke(pts, WATER, w)),
    overview().map(({ kind, pts }) => stroke(pts, ...ROADS[kind])),
    stroke(line(route, 0), '#1f6fe0', 36),
    energyStops().map(stop => dot(curbPose(stop), '#1c9c58')),
    depots.map(depot => dot(curbPose(depot), '#222')),
    cityLabels().map(
      ({ name, x, y }) =>
        `<text x="${x}" y="${-y}" font-size="420" font-weight="700" text-anchor="middle">${name}</text>`,
    ),
  ]
  // `flat` is needed because the route is a single string among arrays of strings.
  stage.innerHTML = `<svg viewBox="-11000 -10300 18000 18800" style="display:block;background:#dde6d2">${layers.flat().join('')}</svg>`
}
