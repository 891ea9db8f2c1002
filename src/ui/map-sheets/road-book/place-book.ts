// The taxi's road book: seven pages of places, each lit by the first ride there.

import { cityName, HOME_CITY } from '../../../atlas/cities'
import { memo } from '../../../core/memo'
import type { CityMap, MapPoint } from '../../../map/loaded'
import type { BookPage } from '../../../taxi/map/road-book'
import type { Snapshot } from '../../kit/actions'
import type { PhoneDrive } from '../../phone/models/drive'
import { boundsOf, degrees, phoneMapPose } from '../../phone/models/map-shapes'
import { isTurf } from '../../phone/models/map-surroundings'
import { type Projection, pointsOf } from '../../phone/models/point-text'
import type { CarOnPage } from './trip-book'

/** units of the longer side; m around the city, and between the points of a street */
const SIDE = 200
const MARGIN = 120
const SPACING = 25
/**
 * Kinds of edges that make up a city's drawing; on any other kind the car counts as being between
 * the cities.
 */
const IN_TOWN = ['street', 'loop', 'spur']
const CHARM = '挂件「落霞城市地图」'

export interface PageEntry extends BookPage {
  group: string
  got: number
  total: number
  /**
   * All places are lit. The reward may still be outstanding: it counts as given once the page's id
   * is in the career's book.
   */
  done: boolean
}

export interface PlaceBook extends Snapshot {
  taxi: true
  page: string
  pages: PageEntry[]
  title: string
  reward: { done: boolean; text: string; charm: string; charmProgress: string }
  map: {
    view: string
    lines: { kind: string; points: string; turf: boolean }[]
    /** `mine`: of this page */
    places: { id: string; at: MapPoint; mine: boolean; got: boolean }[]
    /**
     * Null if the car isn't in the city of this page.
     */
    me: CarOnPage | null
  }
  list: { id: string; name: string; got: boolean }[]
  /**
   * Summed over all pages, not just the open one.
   */
  total: { got: number; all: number }
}

/**
 * The part of a page that doesn't depend on the drive: projection, streets and places of one city.
 * An edge belongs to the city of its `a` end. The city needs at least one such street, or there
 * are no bounds to scale by.
 */
function layOut({ queries, routing, taxi }: CityMap, city: string) {
  const streets = queries.edges
    .filter(({ kind, a }) => IN_TOWN.includes(kind) && queries.node(a)!.city === city)
    .map(({ id, kind, a, ka }) => ({ id, kind, line: routing.wayPts(routing.hop(a, ka)!, SPACING) }))
  const [x0, y0, x1, y1] = boundsOf(streets.map(({ line }) => line))!
  // The longer side with both margins fills the 200 units. A city of 4760 × 2000 m gets 200 / 5000
  // = 0.04 units per metre, and its view is 200.0 × 89.6.
  const scale = SIDE / (Math.max(x1 - x0, y1 - y0) + 2 * MARGIN)
  const project: Projection = (x, y) => [(x - x0 + MARGIN) * scale, (y1 + MARGIN - y) * scale]
  // The south-east corner lies opposite the origin, so its projection is the size of the page.
  const corner = project(x1 + MARGIN, y0 - MARGIN)
  return {
    project,
    view: `0 0 ${corner.map(units => units.toFixed(1)).join(' ')}`,
    lines: streets.map(({ id, kind, line }) => ({ id, kind, points: pointsOf(line, project) })),
    places: taxi.bookPlaces(city).map(place => ({ ...place, at: project(...routing.curbPose(place)) })),
  }
}

/** Places on the two sides of a street share a spot: this page's lie above the others, and the lit ones on top. */
const layer = ({ mine, got }: { mine: boolean; got: boolean }): number => (mine ? 2 : 0) + (got ? 1 : 0)

/** The map never changes: a city is laid out once. */
const layoutsOf = memo((map: CityMap) => memo((city: string) => layOut(map, city)))

/** Null between the cities. */
function whereIs(sim: PhoneDrive, { queries, world }: CityMap): { city: string; page: string } | null {
  const at = world.locate(sim.world, sim.p.z)
  // Inside a hub no edge is looked up, so the car has no page there.
  const edge = at && !at.hub ? queries.edge(at.edge) : null
  const city = edge && IN_TOWN.includes(edge.kind) && queries.node(edge.a)!.city
  // The home city is split into pages by the district of the street; any other city has a single
  // page under its own id.
  return city ? { city, page: city === HOME_CITY ? `lc-${edge.dist}` : city } : null
}

/**
 * Three stages: not all lit, all lit but not yet awarded, and awarded. The charm is mentioned on
 * the home city's pages alone.
 */
function rewardOf({ career }: PhoneDrive, page: PageEntry, pages: PageEntry[]): PlaceBook['reward'] {
  const { book = {}, charms } = career
  const done = page.id in book
  const title = `称号「${page.title}」${page.cash ? ` · ¥${page.cash}` : ''}`
  const earned = `已获得${title}${page.cash ? ' 已入账' : ''}`
  const text = done ? earned : page.done ? '点满了，下一单送到时发称号' : `点满得${title}`
  if (page.city !== HOME_CITY) return { done, text, charm: '', charmProgress: '' }
  if (charms.includes('citymap')) return { done, text, charm: `已获得${CHARM}`, charmProgress: '' }
  // Counts awarded pages. One that is fully lit but still waits for its award isn't included.
  const full = pages.filter(({ id, city }) => city === HOME_CITY && id in book).length
  return { done, text, charm: `落霞四页点满送${CHARM}`, charmProgress: `（已满 ${full} / 4）` }
}

/** @param wanted a page's id; without one it is the page on which the car is */
export function projectTaxiBook(sim: PhoneDrive, map: CityMap, wanted?: string): PlaceBook {
  // A career without deliveries has no `places`, which reads as nothing lit. Being lit depends on
  // the key, not on its value.
  const { places: delivered = {}, roads } = sim.career
  const layoutOf = layoutsOf(map)
  const placesOn = ({ id, city }: BookPage) => layoutOf(city).places.filter(place => place.page === id)
  const isLit = ({ id }: { id: string }) => id in delivered
  // Every page is counted, not just the open one, because the tabs and the total need the numbers.
  // A page without places is not `done`, although its 0 of 0 would match.
  const pages = map.taxi.BOOK.map((page): PageEntry => {
    const [total, got] = [placesOn(page).length, placesOn(page).filter(isLit).length]
    const group = page.city === HOME_CITY ? cityName(HOME_CITY) : '外城'
    return { ...page, group, got, total, done: total > 0 && got === total }
  })
  const car = whereIs(sim, map)
  // The wanted page, else the car's, else the first. An unknown id thus falls through to the car's
  // page and does no harm.
  const page = pages.find(({ id }) => id === wanted) ?? pages.find(({ id }) => id === car?.page) ?? pages[0]
  const { project, view, lines, places } = layoutOf(page.city)
  const [x, y, heading] = phoneMapPose(sim)
  const sum = (key: 'got' | 'total') => pages.reduce((count, entry) => count + entry[key], 0)
  // Names of unlit places are replaced here, so the view doesn't get them. The map carries the
  // places of the whole city and marks this page's as `mine`, while the list holds this page's
  // alone. Sorting works on the mapped copy, so the remembered layout keeps its order.
  return {
    taxi: true,
    page: page.id,
    pages,
    title: page.city === HOME_CITY ? `${page.group} · ${page.name}` : page.name,
    reward: rewardOf(sim, page, pages),
    map: {
      view,
      lines: lines.map(({ id, kind, points }) => ({ kind, points, turf: isTurf(map, id, roads) })),
      places: places
        .map(place => ({ id: place.id, at: place.at, mine: place.page === page.id, got: isLit(place) }))
        .sort((a, b) => layer(a) - layer(b)),
      me: car?.city === page.city ? { at: project(x, y), heading: degrees(heading) } : null,
    },
    list: placesOn(page).map(place => ({
      id: place.id,
      name: isLit(place) ? place.name : '？？？',
      got: isLit(place),
    })),
    total: { got: sum('got'), all: sum('total') },
    actions: ['close', ...pages.map(({ id }) => `page:${id}`)],
  }
}
