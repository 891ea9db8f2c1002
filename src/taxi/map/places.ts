// Offers name their destinations as they do on any road. On the map a name means one place of a city, the same on every device.
import type { CityId } from '../../atlas/cities'
import { HOME_CITY } from '../../atlas/cities'
import { strHash } from '../../core/hash'
import { once } from '../../core/memo'
import { distance, pieceLength, right } from '../../map/geometry/pieces'
import { network } from '../../map/network/build'
import type { MapEdge } from '../../map/network/types'
import type { EndSpot } from '../../map/road/records'
import { endSpots } from '../../map/scenery/landmark-places'
import type { Place, Roadside } from '../../map/tables/rows'
import { type VenueKind, venueKind } from '../../world/venues/kinds'

/** A place of the map's table, a landmark (with its `mark`) or the airport. */
export interface TaxiPlace extends Omit<Place, 'kind' | 'area'> {
  kind: VenueKind | 'spot'
  mark?: string
}

const AIRPORT = 'lc-airport'
/** m between the points of a loop that are compared with its landmark */
const WALK = 2
/** characters that a name must share with a place */
const LEAST_SHARED = 2

/** Names of the home city that have no place of their own, and whose kind would lead to a wrong one. */
const ALIAS = new Map(
  Object.entries({
    实验中学考点: 'lc-foreign',
    护理培训中心: 'lc-uni',
    驾考中心: 'lc-driving',
    振兴机械: 'lc-auto',
    老厂区: 'lc-auto',
    汽车4S店: 'lc-auto',
    二手车市场: 'lc-auto',
    影视基地: 'lc-tv',
    城市美术馆: 'lc-expo',
    玫瑰庄园: 'lc-park',
    城市观景台: 'lc-park',
    城中村路口: 'lc-bar',
    新家小区门口: 'lc-xingfu',
    老街口: 'lc-nightmkt',
    老街民宿: 'lc-oldtown',
    老城面馆: 'lc-oldtown',
  }),
)

/** One particular establishment each: they never stand in for another name of their kind. */
const OWN = 'pet ktv civil tv kinder senior driving site spa wedding garden auto coach'.split(' ').map(id => `lc-${id}`)

/** Where a city has no place of a kind, these do, in this order. */
const FALLBACK: Partial<Record<VenueKind, readonly VenueKind[]>> = {
  shop: ['old', 'mall', 'market'],
  hotel: ['mall', 'office'],
  factory: ['office', 'site'],
  site: ['resi'],
  port: ['park', 'market'],
  metro: ['station'],
  rail: ['station'],
  station: ['rail'],
  stadium: ['school', 'park'],
  park: ['resi'],
  old: ['market', 'mall'],
  mall: ['market', 'old'],
  market: ['mall', 'old'],
  office: ['mall'],
  school: ['resi'],
  resi: ['market'],
  hospital: [],
}
const FALLBACK_OTHERS: readonly VenueKind[] = ['mall', 'old', 'market']

/** Where the regulars of the home city wait, when the taxi is near. */
export const REG_HOME: Readonly<Record<string, string>> = Object.freeze({
  xiaogezi: 'tech',
  zhou: 'chengbei',
  wang: 'xingfu',
  lin: 'resiE',
  jie: 'nightmkt',
  liu: 'wholesale',
  zhang: 'market',
  mei: 'dept',
  chen: 'metro',
  zhao: 'site',
  he: 'bar',
  sun: 'oldtown',
  wu: 'hospital',
  leo: 'foreign',
  sato: 'auto',
  acheng: 'ktv',
  fang: 'coach',
  jiyeon: 'plaza',
  luca: 'station',
})

export const cityOf = (edge: MapEdge): CityId => network().node(edge.a)!.city!

/** The kerb from which one walks to a landmark. */
function kerbAt(edge: MapEdge, { x, y }: EndSpot): Omit<Roadside, 'edge'> {
  if (edge.kind === 'spur') return { c: edge.len / 2, side: 1 }
  const [lead, arc] = edge.pieces
  // A corner loop goes round its landmark.
  if (edge.corner && arc.t === 'arc') return { c: pieceLength(lead) + pieceLength(arc) / 2, side: arc.ang > 0 ? 1 : -1 }
  const track = network().centreTrack(edge)
  let c = 0
  for (let at = WALK; at <= edge.len; at += WALK) if (distance(track(at), [x, y]) < distance(track(c), [x, y])) c = at
  const [px, py, heading] = track(c)
  const [rx, ry] = right(heading)
  return { c, side: (x - px) * rx + (y - py) * ry > 0 ? 1 : -1 }
}

const landmarkPlaces = once(() =>
  endSpots()
    .filter(spot => spot.edge !== AIRPORT)
    .map((spot): TaxiPlace => {
      const edge = network().edge(spot.edge)!
      const { id, name, mark } = spot
      return Object.freeze({ id, city: cityOf(edge), edge: edge.id, ...kerbAt(edge, spot), kind: 'spot', mark, name })
    }),
)

export const spots = (city: string): TaxiPlace[] => landmarkPlaces().filter(place => place.city === city)

export const airport = once((): TaxiPlace | null => {
  const edge = network().edge(AIRPORT)
  if (!edge) return null
  const c = edge.len / 2
  return Object.freeze({ id: AIRPORT, city: HOME_CITY, edge: AIRPORT, c, side: 1, kind: 'airport', name: edge.place! })
})

/** The places that may stand in for any name. */
export const commonPlaces = (city: string): Place[] =>
  network()
    .placesIn(city)
    .filter(({ id }) => !OWN.includes(id))

const chosenBy = (key: string, pool: readonly Place[]): Place | null => pool[(strHash(key) >>> 0) % pool.length] ?? null

/** "大学城图书馆" is in 大学城, and the 人民医院 of 海州 is the 海州人民医院. */
function containing(name: string, places: readonly Place[]): Place | null {
  let best: Place | null = null
  let most = LEAST_SHARED - 1
  for (const place of places) {
    const shared = name.includes(place.name) ? place.name.length : place.name.includes(name) ? name.length : 0
    if (shared > most) [best, most] = [place, shared]
  }
  return best
}

function ofKind(name: string, kind: VenueKind, city: string): Place | null {
  const common = commonPlaces(city)
  // A shop's name leads to a shopping street or a market, never to another shop.
  const kinds = [kind, ...(FALLBACK[kind] ?? FALLBACK_OTHERS)].filter(other => other !== 'shop')
  const pool = kinds.map(other => common.filter(place => place.kind === other)).find(pool => pool.length)
  return chosenBy(`${name}:${city}`, pool ?? common)
}

/** Null in a city without places, and for an airport where there is none. */
export function placeFor(name: string, city: string): TaxiPlace | null {
  const places = network().placesIn(city)
  if (!places.length) return null
  const landmark = spots(city).find(place => place.name === name)
  if (landmark) return landmark
  const kind = venueKind(name)
  const isHome = city === HOME_CITY
  if (kind === 'airport') return isHome ? airport() : null
  return (
    places.find(place => place.name === name) ??
    (isHome ? network().place(ALIAS.get(name) ?? '') : null) ??
    containing(name, places) ??
    ofKind(name, kind, city)
  )
}

/** In another city a ride ends somewhere, whatever was drawn. */
export const crossPlace = (name: string, city: string): TaxiPlace | null =>
  placeFor(name, city) ?? chosenBy(`${name}:${city}`, commonPlaces(city))

export function regularHome(id: string): Place | null {
  if (Object.hasOwn(REG_HOME, id)) return network().place(`lc-${REG_HOME[id]}`)
  const homes = network()
    .placesIn(HOME_CITY)
    .filter(place => place.kind === 'resi')
  return chosenBy(`reg:${id}`, homes)
}
