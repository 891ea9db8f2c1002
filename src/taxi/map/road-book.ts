// The road book collects the places to which the taxi has brought somebody. A full page earns a title.
import type { CityId } from '../../atlas/cities'
import { HOME_CITY } from '../../atlas/cities'
import { network } from '../../map/network/build'
import type { Sim } from '../../sim/sim'
import type { TaxiOrder } from '../types'
import { airport, spots, type TaxiPlace } from './places'

export interface BookPage {
  id: string
  city: CityId
  name: string
  title: string
  /** yuan */
  cash: number
}

/**
 * The ids must equal the page that bookPlaces gives its places: lc- and the area number at home,
 * the city id elsewhere. A page that matches no place is never earned.
 */
export const BOOK: readonly BookPage[] = [
  { id: 'lc-0', city: 'linchuan', name: '老城', title: '老城活地图', cash: 0 },
  { id: 'lc-1', city: 'linchuan', name: '住宅', title: '住宅区熟脸', cash: 0 },
  { id: 'lc-2', city: 'linchuan', name: '商务区', title: '商务区快车', cash: 0 },
  { id: 'lc-3', city: 'linchuan', name: '新区', title: '新区开路人', cash: 0 },
  { id: 'haizhou', city: 'haizhou', name: '海州', title: '海州熟门熟路', cash: 200 },
  { id: 'jiangcheng', city: 'jiangcheng', name: '江城', title: '江城熟门熟路', cash: 200 },
  { id: 'qinghe', city: 'qinghe', name: '秋水', title: '秋水熟门熟路', cash: 200 },
]

/** for all pages of the home city */
const CHARM = 'citymap'

export interface BookPlace extends Pick<TaxiPlace, 'id' | 'name' | 'kind' | 'edge' | 'c'> {
  page: string
}

export function bookPlaces(city: string): BookPlace[] {
  const map = network()
  const isHome = city === HOME_CITY
  // Landmarks get the key spot: and their edge, since their rides are entered under mapDest.spot.
  // The airport counts for the home city alone.
  const sights = [...spots(city), ...(isHome && airport() ? [airport()!] : [])].map(place => ({
    ...place,
    id: `spot:${place.edge}`,
    kind: 'spot' as const,
    area: map.edge(place.edge)!.dist,
  }))
  return [...map.placesIn(city), ...sights].map(({ id, name, kind, edge, c, area }) => ({
    ...{ id, name, kind, edge, c },
    page: isHome ? `lc-${area}` : city,
  }))
}

/** Enters a ride that has ended, with all that it earns. Returns what the driver is to be told. */
export function enterInBook(sim: Sim, { mapDest }: TaxiOrder): string[] {
  const { career } = sim
  career.places ??= {}
  career.book ??= {}
  const { places, book } = career
  const news: string[] = []
  const delivered = mapDest?.place ?? mapDest?.spot
  // The first visit's day stays; later rides to the same place change nothing and bring no
  // message.
  if (delivered && !Object.hasOwn(places, delivered)) {
    places[delivered] = career.days
    news.push(`路书点亮新地点：${mapDest!.name}`)
  }
  for (const { id, city, name, title, cash } of BOOK) {
    const entries = id in book ? [] : bookPlaces(city).filter(({ page }) => page === id)
    // every() is true for an empty list, so without the length check a page already earned, or one
    // without places, would pay its bonus after each ride.
    if (!entries.length || !entries.every(place => place.id in places)) continue
    book[id] = career.days
    sim.addBonus('book', cash)
    news.push(`路书点满${name}：获得称号「${title}」${cash ? `，奖励 ¥${cash}` : ''}`)
  }
  // Pages of other cities pass the test unseen, so the home pages alone decide. The look into
  // charms keeps a second one from being added.
  if (BOOK.every(({ id, city }) => city !== HOME_CITY || id in book) && !career.charms.includes(CHARM)) {
    career.charms.push(CHARM)
    news.push('获得挂件「落霞城市地图」，车库里能挂上')
  }
  return news
}
