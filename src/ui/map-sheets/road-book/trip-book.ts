// The road book of a road trip: where one has been, and where one can go.

import { cityName } from '../../../atlas/cities'
import type { CityMap, MapGoal, MapPoint } from '../../../map/loaded'
import type { MapDriver } from '../../../sim/map-state'
import type { Snapshot } from '../../kit/actions'
import type { PhoneDrive } from '../../phone/models/drive'
import { degrees, phoneMapPose } from '../../phone/models/map-shapes'
import { pointsOf } from '../../phone/models/point-text'
import { far, journeyOf, kmText, spanOf, tripDriveTime } from '../../phone/models/road-trip'
import { mapRouteLines } from '../../phone/models/whole-job-map'
import { networkMap, type RoadLink } from './network-map'
import { PLACE_STORIES } from './stories'

/** The painted map, north up, and the metres that it covers. */
export interface RoadbookArt {
  /**
   * World metres, with y growing to the north: x0 and y1 are the top left corner of the painting.
   */
  box: { x0: number; x1: number; y0: number; y1: number }
  src: string
}

/** on this trip, on an earlier one, or never */
export type Visited = 'now' | 'before' | ''

export interface CarOnPage {
  /**
   * Already projected to the page, like the other points of BookMap and BookGoal.
   */
  at: MapPoint
  /** degrees */
  heading: number
}

export interface BookMap {
  /**
   * An SVG viewBox: left, top, width and height.
   */
  view: string
  img: { src: string; x: number; y: number; width: number; height: number } | null
  /**
   * The city is null when the way leads to a spot, so no city name is marked as the destination.
   */
  route: { points: string; city: string | null; end: MapPoint } | null
  /** on the painting only the visited ones */
  lines: { kind: string; points: string; visited: Visited }[]
  labels: { city: string; at: MapPoint; text: string; visited: Visited }[]
  me: CarOnPage
}

export interface BookGoal {
  /**
   * Also the key into PLACE_STORIES and the tail of the to: action, so all three must agree.
   */
  id: string
  kind: 'city' | 'spot'
  name: string
  at: MapPoint
  story: string
  where: string
  /** distance and time; null without a way */
  trip: string | null
  here: boolean
  /**
   * Stays false for spots, and for the city where the car is now.
   */
  been: boolean
  dest: boolean
}

export interface TripBook extends Snapshot {
  /**
   * Lets RoadbookView tell this snapshot from the taxi one by a plain truth test.
   */
  taxi?: false
  book: BookMap
  places: BookGoal[]
  nav: { id: string; dest: string; left: string; span: string } | null
  stats: { km: string; time: string; total: string }
}

interface Seen {
  cities: readonly string[]
  roads: readonly string[]
}

type Traveller = MapDriver & PhoneDrive

const NOWHERE: Seen = { cities: [], roads: [] }

/**
 * Gathers both footprints once and returns a judge that is asked for each road or city. This trip
 * is tried first, so what was seen on both counts as now.
 */
function visits(sim: Traveller): (isIn: (seen: Seen) => boolean) => Visited {
  const { cities, roads } = journeyOf(sim)?.visited ?? NOWHERE
  const now = { cities, roads: [...roads, ...(sim.tripRoads ?? [])] }
  const before = sim.career.trip?.footprint ?? NOWHERE
  return isIn => (isIn(now) ? 'now' : isIn(before) ? 'before' : '')
}

/**
 * One driven link is enough to mark a whole line. A link with a city needs road and city in the
 * same footprint; one without needs just the road.
 */
const isDriven = (links: RoadLink[], { roads, cities }: Seen): boolean =>
  links.some(({ road, city }) => roads.includes(road) && (!city || cities.includes(city)))

function bookMap(sim: Traveller, map: CityMap, art: RoadbookArt | null): BookMap {
  const { project, view, lines, labels } = networkMap(map)
  const visited = visits(sim)
  const [carX, carY, heading] = phoneMapPose(sim)
  const { nav, line } = mapRouteLines(sim)
  const end = line.at(-1)
  let img: BookMap['img'] = null
  // The page's y runs down while the world's runs up, so the north-west corner gives x and y, and
  // the south-east one gives a positive width and height.
  if (art) {
    const [x, y] = project(art.box.x0, art.box.y1)
    const [right, bottom] = project(art.box.x1, art.box.y0)
    img = { src: art.src, x, y, width: right - x, height: bottom - y }
  }
  // With a painting the view shrinks or grows to its frame, and unvisited lines are dropped. The
  // route starts with the car's own position, so it joins the car to the rest of the line; an
  // empty line gives no route.
  return {
    view: img ? `${img.x} ${img.y} ${img.width} ${img.height}` : view,
    img,
    route:
      nav && end
        ? {
            points: pointsOf([[carX, carY], ...line], project),
            city: nav.dest.kind === 'city' ? nav.dest.city : null,
            end: project(...end),
          }
        : null,
    lines: lines
      .map(({ kind, points, links }) => ({ kind, points, visited: visited(seen => isDriven(links, seen)) }))
      .filter(({ visited }) => visited || !art),
    labels: labels.map(label => ({ ...label, visited: visited(({ cities }) => cities.includes(label.city)) })),
    me: { at: project(carX, carY), heading: degrees(heading) },
  }
}

/** Told as the navigation there would tell it. */
function tripTo(sim: Traveller, { routing }: CityMap, dest: MapGoal): string | null {
  // Each step needs the one before, so a missing position or plan ends without a trip. The guide
  // is asked about a trial plan here, and the running navigation stays as it is.
  const at = sim.navAt()
  const plan = at && routing.planBack(at, dest)
  const guide = plan && sim.navGuide({ dest, plan, i: 0, reroutes: 0 })
  return guide && `${far(sim, guide.left)} · ${spanOf(guide.secs)}`
}

/**
 * Plans a way to every place each time it is called, so its cost grows with the number of places.
 */
function bookGoals(sim: Traveller, map: CityMap): BookGoal[] {
  const visited = visits(sim)
  const place = sim.locate?.()
  return networkMap(map).places.map(({ goal, at }) => {
    const { id, kind, name, city } = goal
    const isCity = kind === 'city'
    const here = isCity && place?.k === 'city' && place.city === city
    return {
      ...{ id, kind, name, at, here },
      story: PLACE_STORIES[id] ?? '',
      where: isCity ? '城市' : `景点 · ${cityName(city)}`,
      trip: tripTo(sim, map, goal),
      been: isCity && !here && !!visited(({ cities }) => cities.includes(city)),
      dest: sim.nav?.dest.id === id,
    }
  })
}

export function projectTripBook(sim: Traveller, map: CityMap, art: RoadbookArt | null): TripBook {
  const places = bookGoals(sim, map)
  const guide = sim.navGuide()
  // The trip's stored total must not yet hold today's distance, since the two are added: 120
  // stored and 5 today show as 125.
  const { km } = sim.shift.today
  return {
    book: bookMap(sim, map, art),
    places,
    nav: guide && { id: guide.dest.id, dest: guide.dest.name, left: far(sim, guide.left), span: spanOf(guide.secs) },
    stats: { km: kmText(km), time: tripDriveTime(sim), total: kmText((sim.career.trip?.totals.km ?? 0) + km) },
    actions: ['close', 'go', 'cancel', ...places.filter(({ trip }) => trip).map(({ id }) => `to:${id}`)],
  }
}
