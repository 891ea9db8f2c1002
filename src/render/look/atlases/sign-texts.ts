// Every text that the street's signs carry from the start.
import { cities, tollName } from '../../../atlas/cities'
import { corridors } from '../../../atlas/links'
import { BUS_CONFIG } from '../../../bus/config'
import { type BusRoute, TOWN_LIMIT } from '../../../bus/manifest'
import { routes } from '../../../bus/routes'
import { HW } from '../../../world/highway/constants'
import { HW_TEXT, HWAY } from '../../../world/highway/destinations'
import { ALLEYS, MALLS, ROADS, SHOPS } from '../../../world/names'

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

const highways = () => Object.values(corridors).filter(link => link.highwayName)

/** In the order in which they take their places; duplicates count once, at the first. */
export function signTexts(): string[] {
  const { name, stops } = BUS_CONFIG.route
  return [
    ...[...FIXED, SOLID, ...DIGITS, ...TUNNELS, ...SHOPS, ...MALLS, ...ROADS],
    ...ALLEYS.map(alley => `${alley}巷`),
    ...HW_TEXT,
    ...['55', '101路', name, ...stops.map(stop => stop.name)],
    ...Object.values(routes).flatMap(({ route }) => lineTexts(route)),
    ...BUS_HIGHWAY,
    ...Object.values(cities).flatMap(city => [city.warehouse, `${city.name} · ${city.district}`]),
    ...highways().flatMap(link => [link.highwayName!, ...link.cities.flatMap(id => [cities[id].name, tollName(id)])]),
  ]
}

/** Names on the 11 m boards of toll plazas: an ordinary cell stretched that far would show its pixels. */
export const boardTexts = (): string[] => [
  ...Object.values(HWAY).map(way => way.tname),
  HW.ENTRY_NAME,
  ...highways().flatMap(link => link.cities.map(id => tollName(id))),
]
