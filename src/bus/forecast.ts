// A run's plan in the words of the depot and the home screen.
import { lookUp } from '../core/plain-data'
import type { ChallengeKind } from './fun/record'
import type { PlanForecast } from './plan'

export const CHALLENGE_NAMES: Record<ChallengeKind, string> = {
  'one-pass-stops': '优秀停靠三站',
  'loaded-clean-leg': '满载稳如山',
  'calm-on-time': '从容赶点',
}

const SCENARIOS = {
  normal: '平常的一班，练好每次停靠',
  market: '菜市场客流增加',
  school: '学校集中上客，耐心等上下车',
  stadium: '体育中心散场，后半程客流集中',
}
const UNLOADING = '菜市场卸货，提前绕行后靠站'
const WEATHER = { clear: '晴天', snow: '途中有雪', rain: '途中有雨', storm: '途中有暴雨' }
const BUSES: Record<string, string> = { bus_short: '小型公交', bus_large: '大容量公交' }

/**
 * An empty name counts as none, and a kind other than peak reads as off-peak.
 */
export const kindNameOf = ({ kind, kindName }: { kind: string; kindName?: string }): string =>
  kindName || (kind === 'peak' ? '高峰' : '平峰')

/**
 * Without a recommended bus the text starts straight with the figures of each bus, joined by a
 * semicolon.
 */
function advice({ vehicles }: PlanForecast): string {
  const best = vehicles.find(({ recommended }) => recommended)
  const clauses = vehicles.map(
    it => `${BUSES[it.vehicleId]}预计送达 ${it.deliverable} 人、满员未载 ${it.capacityLeftBehind} 人`,
  )
  return (best ? `推荐${BUSES[best.vehicleId]}。` : '') + clauses.join('；')
}

export function projectBusForecast(forecast: PlanForecast, selectedId: string) {
  const { planId, kind, scenario, obstacles, vehicles } = forecast
  // Equal bounds are printed once: 12 and 12 give 12, while 12 and 18 give 12–18.
  const { min, max } = forecast.peakRange
  // This is only the fallback, since a text that the forecast brings wins. A scenario missing from
  // the table reads as a normal day.
  const usual = scenario === 'market' && obstacles ? UNLOADING : (lookUp(SCENARIOS, scenario) ?? SCENARIOS.normal)
  // An id that isn't in the forecast falls back to the first bus, so `vehicles` must hold at least
  // one.
  const own = vehicles.find(({ vehicleId }) => vehicleId === selectedId) ?? vehicles[0]
  return {
    available: true,
    reason: '',
    planId,
    kind,
    title: `${kindNameOf(forecast)}预报`,
    scenarioText: forecast.scenarioText || usual,
    weatherText: WEATHER[forecast.weather],
    peakRangeText: `${min === max ? max : `${min}–${max}`} 人`,
    vehicleAdvice: advice(forecast),
    challenges: own.challenges.map(({ kind }) => CHALLENGE_NAMES[kind]),
  }
}
