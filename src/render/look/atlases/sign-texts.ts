// Every text that the street's signs carry from the start.
import { cities, tollName } from '../../../atlas/cities'
import { renamed } from '../../../atlas/former-names'
import { corridors } from '../../../atlas/links'
import { BUS_CONFIG } from '../../../bus/config'
import { type BusRoute, TOWN_LIMIT } from '../../../bus/manifest'
import { routes } from '../../../bus/routes'
import { HW } from '../../../world/highway/constants'
import { HW_TEXT, HWAY } from '../../../world/highway/destinations'
import { ALLEYS, MALLS, ROADS, SHOPS } from '../../../world/names'

/** What the text atlas needs to know of the bus lines and the freight network. */
export interface SignCareers {
  /** the first line, and all of them */
  bus?: { route: BusRoute; routes: Readonly<Record<string, { route: BusRoute }>> }
  freight?: {
    cities: Record<string, { name: string; district: string; warehouse: string }>
    corridors: Record<string, { cities: readonly [string, string]; highwayName?: string }>
    tollName(city: string): string
    /** former names of roads, exits and toll stations, which orders in transit keep */
    renamed: Record<string, string>
  }
}

/** Set at start-up, before the first material is made. */
export const signCareers: SignCareers = {
  bus: { route: BUS_CONFIG.route, routes },
  freight: { cities, corridors, tollName, renamed },
}

/** A face in one flat colour that shares the texts' material maps this cell, to be as bright as the text on it. */
export const SOLID = '@guide-solid'

// biome-ignore format: a list of words
const FIXED = [
  '加油站', '加油', '报刊', '公交', '便利店', '前方路口', '60', 'TAXI', '92# 7.62', '95# 8.11', '←', '→', '↑',
  '前方施工', '施工', '80', '40', '学校区域', '老城区', '充电', '快充', '加油 · 充电', '补能', '顺路能源', '顺路快充',
  '云岭服务区 · 加油', '停稳关门后补能', '匝道', '餐饮 · 卫生间', '出口 ↑', '充电站', '加油车位', '充电车位', '加油充电',
  '入口', '出口', 'ETC专用',
]
const DIGITS = [...'0123456789', ' ']
const TUNNELS = ['青山隧道', '滨河隧道']
const BUS_HIGHWAY = ['海城方向', '跨城高速', '海城', '前方减速']

/** A bus line's limits, cross streets and portals. */
const lineTexts = ({ limit = TOWN_LIMIT, speedZones = [], signals, structures = [] }: BusRoute): string[] => [
  ...[limit, ...speedZones.map(zone => zone.limit)].map(String),
  ...signals.flatMap(({ name }) => name ?? []),
  ...structures.flatMap(({ kind, name }) => (kind === 'bridge' ? [] : name)),
]

/** In the order in which they take their places; duplicates count once, at the first. */
export function signTexts({ bus, freight }: SignCareers): string[] {
  const texts = [...FIXED, SOLID, ...DIGITS, ...TUNNELS, ...SHOPS, ...MALLS, ...ROADS]
  texts.push(...ALLEYS.map(name => `${name}巷`), ...HW_TEXT)
  if (bus) {
    texts.push('55', '101路', bus.route.name, ...bus.route.stops.map(stop => stop.name))
    texts.push(...Object.values(bus.routes).flatMap(({ route }) => lineTexts(route)), ...BUS_HIGHWAY)
  }
  if (freight) {
    for (const { name, district, warehouse } of Object.values(freight.cities)) {
      texts.push(warehouse, `${name} · ${district}`)
    }
    for (const { cities, highwayName } of Object.values(freight.corridors)) {
      if (highwayName) texts.push(highwayName, ...cities.flatMap(c => [freight.cities[c].name, freight.tollName(c)]))
    }
  }
  return texts
}

/** Names on the 11 m boards of toll plazas: an ordinary cell stretched that far would show its pixels. */
export function boardTexts({ freight }: SignCareers): string[] {
  const links = Object.values(freight?.corridors ?? {}).filter(link => link.highwayName)
  return [
    ...Object.values(HWAY).map(way => way.tname),
    HW.ENTRY_NAME,
    ...links.flatMap(link => link.cities.map(city => freight!.tollName(city))),
  ]
}
