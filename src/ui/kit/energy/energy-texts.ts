// How fuel and charge read on the cards of every career.

import { formatYuan } from '../../../core/figures'
import { clamp } from '../../../core/math'
import type { EnergyKind, EnergyView, StationAhead, StationKind } from '../../../energy/view'

/**
 * Partial, so a lookup can give undefined and a reader needs a fallback of its own.
 */
export const stationKindLabels: Partial<Record<StationKind, string>> = {
  fuel: '加油',
  charge: '充电',
  combo: '油电',
  sa: '服务区',
}

export const NO_STATION_NEARBY = '当前搜索范围内没找到可用的补能站'
export const NO_SERVICE_AREA_AHEAD = '当前前方搜索范围内没找到可用的服务区'

/** What the driver shares with a passenger at a service area. */
export const companionTreatNames = {
  water: '矿泉水',
  snack: '饼干',
  bread: '面包',
  noodles: '方便面',
  coffee: '咖啡',
} as const

/**
 * Undefined, NaN and infinities become 0, so the formatters built on it never print them.
 */
const orZero = (n: number | undefined): number => (Number.isFinite(n) ? (n as number) : 0)

/**
 * Rounds before it looks at the sign: -0.4 becomes zero and loses its minus. The sign goes before
 * the currency mark, as in -¥123.4 for -1234.
 */
export function formatMoneyMinor(minor: number): string {
  const whole = Math.round(orZero(minor))
  return `${whole < 0 ? '-' : ''}${formatYuan(Math.abs(whole))}`
}

/**
 * Takes a fraction and gives a whole percent: 0.255 becomes 26, and 1.2 is held at 100.
 */
export const percentOf = (fraction: number | undefined): number => clamp(Math.round(orZero(fraction) * 100), 0, 100)

/**
 * The unrounded value picks the form, so 9.96 reads 10.0 km while 10.4 reads 10 km. Negative
 * ranges read 0.0 km.
 */
export function formatEnergyRange(km: number): string {
  const left = Math.max(0, orZero(km))
  return `${left < 10 ? left.toFixed(1) : Math.round(left)} km`
}

export const reserveLabel = (view: Pick<EnergyView, 'reserveKm'>): string => `备用 ${formatEnergyRange(view.reserveKm)}`

/**
 * Below 100 m the distance is rounded to tens, so 94 reads 90 米 and 95 reads 100 米; from 100 on it
 * reads 0.1 km.
 */
export function formatStationDistance(distance: number): string {
  const metres = orZero(distance)
  return metres < 100 ? `${Math.round(metres / 10) * 10} 米` : `${(metres / 1000).toFixed(1)} km`
}

type Level = Pick<EnergyView, 'kind' | 'label' | 'level' | 'percent' | 'reserve' | 'reserveKm' | 'rangeKm'>

/**
 * On reserve the main supply counts as empty, whatever the other fields say. Otherwise `percent`,
 * from 0 to 100, goes before the fraction `level`, which serves only when `percent` is not a
 * finite number.
 */
export function energyPercent(view: Pick<Level, 'reserve' | 'percent' | 'level'>): number {
  if (view.reserve) return 0
  return Number.isFinite(view.percent) ? clamp(Math.round(view.percent), 0, 100) : percentOf(view.level)
}

/**
 * The range follows the same `reserve` flag as the percent, so 0% stands beside the reserve
 * distance and not the normal range.
 */
export function formatLevelLine(view: Level): string {
  const name = view.label || (view.kind === 'ev' ? '电量' : '油量')
  const range = view.reserve ? reserveLabel(view) : `续航 ${formatEnergyRange(view.rangeKm)}`
  return `${name} ${energyPercent(view)}% · ${range}`
}

export const notApplicableLabel = (view: Pick<EnergyView, 'kind' | 'fuel'>): string =>
  view.kind === 'ev' ? '不适用：本车充电' : `不适用：本车加${view.fuel || '汽油'}`

export const reachLabel = (view: Pick<EnergyView, 'kind'>, station: Pick<StationAhead, 'reachable'>): string =>
  `${view.kind === 'ev' ? '电' : '油'}${station.reachable ? '够' : '可能不够'}`

/** The next station along the roads of the seven-city map, in one line; empty elsewhere. */
export function energyRouteLine(view: EnergyView): string {
  if (!view.near.routeSearch) return ''
  const usable = view.near.ahead.filter(station => station.compatible)
  // A station the driver navigates to wins even when another usable one comes earlier in the list;
  // without one, list order decides.
  const next = usable.find(station => station.navigated) ?? usable[0]
  if (!next) return '沿路线 50 km 内没找到可用的补能站'
  // Only freight can read as a detour; for other careers a station off the route still reads as
  // ahead.
  const way = view.career === 'freight' && !next.onRoute ? '绕行' : '前方'
  return `${way} ${formatEnergyRange(next.distanceM / 1000)} ${next.name} · ${reachLabel(view, next)}`
}

/** The one-line hint of a freight card; empty when there is nothing to say. */
export function projectEnergyFreightLine(view: EnergyView | null | undefined): string {
  // Route search has a line of its own, which also tells when nothing usable was found. Without
  // route search, no usable station leaves the hint empty.
  if (!view?.enabled || !view.near) return ''
  if (view.near.routeSearch) return energyRouteLine(view)
  const next = view.near.ahead.find(station => station.compatible)
  if (!next) return ''
  // A service area keeps its fixed name. For other kinds the station's own label goes first, then
  // the table, then nothing.
  const kind = next.kind === 'sa' ? '服务区' : next.typeLabel || stationKindLabels[next.kind] || ''
  return `前方 ${formatStationDistance(next.distanceM)} ${kind} · ${view.kind === 'ev' ? '充电' : '加油'}`
}

/** The energy line of a vehicle card. */
export interface VehicleEnergy {
  kind: EnergyKind
  percent: number
  rangeLabel: string
  fullRangeLabel: string
  fuel: string
  tone: 'normal' | 'low' | 'critical'
  /** The level is known: the vehicle is owned and energy counts. */
  showLevel: boolean
}

/**
 * Fills the gaps of a loose record: a kind other than `ev` counts as fuel, missing ranges become
 * 0, and the level is shown unless `showLevel` is false.
 */
export function projectEnergyVehicle(
  vehicle: {
    kind?: string
    level?: number
    rangeKm?: number
    fullRangeKm?: number
    fuel?: string | null
    showLevel?: boolean
  } = {},
): VehicleEnergy {
  // The tone is taken from this rounded percent, so colour and number agree: 8 is critical, 9 to
  // 25 low, and 26 normal.
  const percent = percentOf(vehicle.level)
  return {
    kind: vehicle.kind === 'ev' ? 'ev' : 'fuel',
    percent,
    rangeLabel: formatEnergyRange(vehicle.rangeKm ?? 0),
    fullRangeLabel: formatEnergyRange(vehicle.fullRangeKm ?? 0),
    fuel: vehicle.fuel ?? '',
    tone: percent <= 8 ? 'critical' : percent <= 25 ? 'low' : 'normal',
    showLevel: vehicle.showLevel ?? true,
  }
}

/**
 * The order is the priority: a nap or rest hides tiredness, and tiredness hides freshness, so a
 * driver who is both tired and fresh gets the warning.
 */
export function fatigueLabel(rest: string | null | undefined, tired: boolean, fresh: boolean): string {
  if (rest === 'nap') return '小睡中'
  if (rest === 'rest') return '休息中 · 疲劳恢复'
  if (tired) return '疲劳驾驶 · 交付无守法奖'
  return fresh ? '精神饱满 · 疲劳增长减半' : '疲劳'
}
