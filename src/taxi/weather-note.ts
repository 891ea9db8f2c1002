import type { Shift } from '../career/record'
import { formatClock } from '../core/figures'
import { RAIN_X, STORM_X, snowCoverOf, snowOf, stormOf, type WeatherPlan } from '../sim/weather-plan'

/** Game minutes before a storm at which it is announced. */
const WARNING = 10
/** A storm that has faded to half is over for the driver: game minutes before its end. */
const FADED = 2.5

/** Nobody forecasts to the minute. */
const about = (minute: number): string => formatClock(Math.round(minute / 30) * 30)

function snowNote(plan: WeatherPlan, clock: number, fares: boolean): string {
  if (clock >= plan.b) return snowCoverOf(plan, clock) > 0 ? '雪已停 · 残雪路滑' : ''
  if (clock < plan.a) return `预报 ${about(plan.a)} 前后有雪`
  return `下雪${fares && snowOf(plan, clock) >= 0.5 ? ` · 车费 ×${RAIN_X}` : ''} · 慢行`
}

function rainingNote(plan: WeatherPlan, clock: number): string {
  const { a, b, sa = 0, sb } = plan
  if (clock >= b) return ''
  const stormComes = !!sb && clock < sb - FADED
  if (stormOf(plan, clock) >= 0.5) return `暴雨 ×${STORM_X} · 注意安全`
  if (stormComes && clock >= sa - WARNING) return '暴雨预警 · 注意安全'
  if (clock < a) return `预报 ${about(a)} 前后有雨${stormComes ? '，有暴雨' : ''}`
  return stormComes ? `下雨 ×${RAIN_X} · ${about(sa)} 前后有暴雨` : `下雨 · 车费 ×${RAIN_X}`
}

/** What the driver should know of his shift's weather now, or nothing. */
export function rainNote(shift: Shift | null): string {
  if (!shift || !('rain' in shift) || !shift.rain) return ''
  const { rain, clock } = shift
  return rain.kind === 'snow' ? snowNote(rain, clock, shift.service !== 'bus') : rainingNote(rain, clock)
}
