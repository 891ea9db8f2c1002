// The seven cities as a diagram, like a metro map: every road between them by name, and estimates of a journey. Saves can be
// checked with it, and journeys priced, before the real map has come.
import { clamp } from '../core/math'
import { C } from '../world/constants'
import { CITY_IDS, type CityId, type CityStyle, cities, isCityId } from './cities'
import { corridors, type FreightLink, type LinkId, roadSeed } from './links'
import { type Marker, PROV, SCHEMATIC, type SchematicPoint } from './schematic'

type Kind = 'hw' | 'prov'

export interface AtlasRoad {
  /** the link's id, a colon and the kind: the map's edges carry it too */
  id: string
  corridor: LinkId
  kind: Kind
  name: string
  /** a provincial road's number */
  code: string
  km: number
  /** a light truck's, in 0.1 yuan */
  tollMinor: number
  cities: FreightLink['cities']
}

export interface AtlasCity {
  id: CityId
  name: string
  district: string
  style: CityStyle
  map: SchematicPoint
  /** what the careers have there */
  pois: { kind: Marker[0]; name: string; route?: string; line?: string }[]
}

export interface AtlasLeg extends Pick<AtlasRoad, 'kind' | 'km' | 'tollMinor'> {
  road: string
  from: CityId
  to: CityId
}

export interface AtlasRoute {
  from: CityId
  to: CityId
  prefer: string
  legs: readonly AtlasLeg[]
  km: number
  tollMinor: number
  seconds: number
}

/** m/s of real driving */
const SPEED = { hw: 29, prov: 17 }
/** s from one motorway to the next, through a city, and from the last motorway into the city */
const NODE_PASS = 20
const CITY_PASS = 60
const HW_ARRIVE = 30
/** Weights on a road's seconds; a kind without one is not driven. They steer the choice, never the estimate. */
const PREFER: Readonly<Record<string, Partial<Record<Kind, number>>>> = {
  highway: { hw: 1, prov: 1 },
  scenic: { hw: 1, prov: 0.6 },
  noToll: { prov: 1 },
}

const ROADS: readonly AtlasRoad[] = Object.values(corridors).flatMap(
  ({ id, km, cities, highwayName, tollMinor = 0 }) => {
    const made = (kind: Kind, code: string, name: string, tollMinor: number): AtlasRoad =>
      Object.freeze({ id: `${id}:${kind}`, corridor: id, kind, name, code, km, tollMinor, cities })
    const provincial = made('prov', ...PROV[id], 0)
    return highwayName ? [made('hw', '', highwayName, tollMinor), provincial] : [provincial]
  },
)

const road = (id: unknown): AtlasRoad | null => ROADS.find(it => it.id === id) ?? null
const roadsAt = (city: string): AtlasRoad[] => ROADS.filter(it => it.cities.some(end => end === city))

/** The city at the other end of a road. */
function other(roadId: string, city: string): CityId | null {
  const [a, b] = road(roadId)?.cities ?? []
  return (city === a ? b : city === b ? a : null) ?? null
}

/** Driven metres of a shown distance. */
const meters = (km: number): number => (km * 1000) / C.SCALE

function roadSeconds(roadId: string): number {
  const found = road(roadId)
  return found ? meters(found.km) / SPEED[found.kind] : 0
}

const highwaysAt = (city: string): string[] =>
  isCityId(city) ? SCHEMATIC[city].highways.map(link => `${link}:hw`) : []

const passage = (before: AtlasLeg | undefined, kind: Kind): number =>
  before?.kind === 'hw' && kind === 'hw' ? NODE_PASS : CITY_PASS

function summary(from: CityId, to: CityId, prefer: string, legs: readonly AtlasLeg[]): AtlasRoute {
  const sum = (part: (leg: AtlasLeg, i: number) => number) => legs.reduce((total, leg, i) => total + part(leg, i), 0)
  const driving = sum((leg, i) => passage(legs[i - 1], leg.kind) + roadSeconds(leg.road))
  const seconds = Math.round(driving + (legs.at(-1)?.kind === 'hw' ? HW_ARRIVE : 0))
  return { from, to, prefer, legs, km: sum(leg => leg.km), tollMinor: sum(leg => leg.tollMinor), seconds }
}

function route(from: string, to: string, prefer = 'highway'): AtlasRoute | null {
  if (!isCityId(from) || !isCityId(to) || !Object.hasOwn(PREFER, prefer)) return null
  // By city and the kind of road that led there. Of equal costs the state that was made first wins.
  const states = new Map([['start', { city: from, cost: 0, legs: [] as AtlasLeg[], closed: false }]])
  for (;;) {
    const [state] = [...states.values()].filter(it => !it.closed).sort((p, q) => p.cost - q.cost)
    if (!state) return null
    if (state.city === to) return summary(from, to, prefer, state.legs)
    state.closed = true
    for (const { id, kind, km, tollMinor } of roadsAt(state.city)) {
      const weight = PREFER[prefer][kind]
      if (!weight) continue
      const city = other(id, state.city)!
      const cost = state.cost + roadSeconds(id) * weight + passage(state.legs.at(-1), kind)
      const known = states.get(`${city}|${kind}`)
      if (known && (known.closed || known.cost <= cost)) continue
      const leg = Object.freeze({ road: id, from: state.city, to: city, kind, km, tollMinor })
      states.set(`${city}|${kind}`, { city, cost, legs: [...state.legs, leg], closed: false })
    }
  }
}

/** @param busLineName what a bus route is called, for whoever knows */
function city(id: string, busLineName?: (route: string) => string | undefined): AtlasCity | null {
  if (!isCityId(id)) return null
  const { name, district, style, warehouse } = cities[id]
  const { point, markers } = SCHEMATIC[id]
  const pois = markers.map(([kind, text = warehouse, stop]) => {
    if (kind !== 'bus') return { kind, name: text }
    const line = `${text} ${busLineName?.(text) ?? '路'}`
    return { kind, route: text, line, name: stop ?? line }
  })
  return { id, name, district, style, map: [...point], pois }
}

function mapPoint(
  at?: { city?: string; road?: string; from?: string; progress?: unknown } | null,
): SchematicPoint | null {
  if (isCityId(at?.city)) return [...SCHEMATIC[at.city].point]
  if (!at?.road || !isCityId(at.from)) return null
  const to = other(at.road, at.from)
  if (!to) return null
  const [a, b] = [SCHEMATIC[at.from].point, SCHEMATIC[to].point]
  const t = clamp((typeof at.progress === 'number' && at.progress) || 0, 0, 1)
  return [a[0] + (b[0] - a[0]) * t, a[1] + (b[1] - a[1]) * t]
}

/** Null, or an empty list, for whatever does not exist. */
export const atlas = {
  version: 1,
  cityIds: CITY_IDS,
  roadIds: ROADS.map(it => it.id) as readonly string[],
  isCity: isCityId,
  ...{ city, road, roadsAt, other, highwaysAt, meters, roadSeconds, route, mapPoint },

  /** Of the road that is generated for a drive from this city. */
  routeSeed(roadId: string, from: string): number | null {
    const found = road(roadId)
    if (!found || !other(roadId, from)) return null
    return roadSeed(corridors[found.corridor], from, found.kind === 'hw' ? 'highway' : 'provincial')
  },
}
