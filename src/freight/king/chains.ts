// The way of the king run from each city.
import { type CityId, cities } from '../../atlas/cities'
import { corridor, type RoadKind } from '../../atlas/links'
import { mapRoutes } from '../../atlas/map-routes'
import type { KingLeg, KingRoute } from '../record'
import { KING_ROUTE, minutesOf, routes, routesFor } from '../road-choice'

const [HW, PROV] = ['highway', 'provincial'] as const

/** To which city, and on what road. */
type Hop = readonly [to: CityId, road: RoadKind]

// biome-ignore format: a table
const GENERATED: Readonly<Record<CityId, readonly Hop[]>> = {
  qinghe: [['linchuan', PROV], ['haizhou', HW], ['jiangcheng', HW]],
  linchuan: [['qinghe', HW], ['yunling', PROV], ['jiangcheng', PROV]],
  haizhou: [['jiangcheng', HW], ['linchuan', HW], ['qinghe', HW]],
  jiangcheng: [['haizhou', HW], ['linchuan', HW], ['qinghe', PROV]],
  yunling: [['qinghe', PROV], ['linchuan', PROV], ['haizhou', HW]],
  nanwan: [['qinghe', PROV], ['linchuan', PROV], ['haizhou', HW]],
  yunhu: [['nanwan', HW], ['qinghe', PROV], ['linchuan', PROV]],
}

/** The chain from the mountains would be too short: its first leg is this much longer. */
export const LENGTHENED = { city: 'yunling', km: 3, seconds: 60 }

export interface MapChain {
  km: number
  seconds: number
  hops: readonly (readonly [...Hop, km: number])[]
  /** One hop that stays on the motorways, changing at their hubs: the roads it may take, and what they are called. */
  hub?: { roads: string[]; via: string[]; tollMinor: number }
}

/** Each passes a service area: without fuel stations it is the only place to rest. */
// biome-ignore format: a table
const ON_MAP: Readonly<Record<CityId, MapChain>> = {
  linchuan: { km: 114.2, seconds: 2235, hops: [['qinghe', HW, 18.2], ['nanwan', PROV, 27.3], ['yunhu', HW, 40], ['yunling', PROV, 28.7]] },
  haizhou: { km: 192.8, seconds: 3060, hops: [['jiangcheng', HW, 62.7], ['linchuan', HW, 46.2], ['qinghe', HW, 17.9], ['nanwan', PROV, 26.8], ['yunhu', HW, 39.2]] },
  jiangcheng: { km: 120.4, seconds: 2275, hops: [['linchuan', PROV, 41.9], ['qinghe', HW, 16.7], ['nanwan', PROV, 25.1], ['yunhu', HW, 36.7]] },
  yunling: { km: 151.6, seconds: 2485, hops: [['jiangcheng', PROV, 30.9], ['haizhou', HW, 67], ['linchuan', PROV, 37.1], ['qinghe', HW, 16.6]] },
  qinghe: { km: 163.7, seconds: 2685, hops: [['linchuan', PROV, 18.1], ['jiangcheng', HW, 42.5], ['haizhou', HW, 67.6], ['nanwan', PROV, 35.5]] },
  nanwan: { km: 115.5, seconds: 2245, hops: [['qinghe', PROV, 25.2], ['linchuan', HW, 26.1], ['jiangcheng', HW, 37], ['yunling', PROV, 27.2]] },
  yunhu: { km: 145.4, seconds: 2465, hops: [['nanwan', HW, 35.2], ['haizhou', HW, 33.4], ['linchuan', PROV, 36], ['jiangcheng', HW, 40.8]] },
}

const seedOf = (city: CityId, first: number): number => first + 10007 * cities[city].goods
const sum = (legs: readonly KingLeg[], field: 'km' | 'dueSeconds' | 'tollMinor'): number =>
  legs.reduce((total, leg) => total + (leg[field] ?? 0), 0)

export function generatedRoute(city: CityId): KingRoute {
  const legs = GENERATED[city].map(([destination, road], i, hops) => {
    const origin = i ? hops[i - 1][0] : city
    return { ...routesFor(origin, destination, false).find(({ id }) => id === road)!, origin, destination }
  })
  if (city === LENGTHENED.city) {
    legs[0].km += LENGTHENED.km
    legs[0].dueSeconds += LENGTHENED.seconds
  }
  const [km, dueSeconds, tollMinor] = [sum(legs, 'km'), sum(legs, 'dueSeconds'), sum(legs, 'tollMinor')]
  return { ...KING_ROUTE, minutes: '13–16', seed: seedOf(city, 701000), km, dueSeconds, tollMinor, legs, version: 1 }
}

export function mapRoute(city: CityId, { km, seconds, hops, hub }: MapChain = ON_MAP[city]): KingRoute {
  const legs = hops.map(([destination, id, km], i): KingLeg => {
    const origin = i ? hops[i - 1][0] : city
    if (hub) {
      const { via, tollMinor } = hub
      return { id, name: via.join(' · '), origin, destination, km, corridorId: null, highwayName: via[0], tollMinor }
    }
    const { id: corridorId, highwayName = '', tollMinor = 0 } = corridor(origin, destination)!
    const { name } = routes.find(route => route.id === id)!
    return { id, name, origin, destination, km, corridorId, highwayName, tollMinor: id === HW ? tollMinor : 0 }
  })
  return {
    ...KING_ROUTE,
    // Saves know a way through hubs only in the older form.
    version: hub ? 2 : 3,
    map: { version: mapRoutes.version },
    hub: !!hub,
    roads: hub?.roads.slice() ?? legs.map(({ id, corridorId }) => `${corridorId}:${id === HW ? 'hw' : 'prov'}`),
    via: hub?.via.slice() ?? [],
    minutes: minutesOf(seconds),
    seed: seedOf(city, 701005),
    km,
    dueSeconds: seconds,
    tollMinor: sum(legs, 'tollMinor'),
    legs,
  }
}
