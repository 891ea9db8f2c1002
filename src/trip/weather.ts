// A trip outlasts any plan of weather, so its time is cut into windows, each with a plan like that of a shift. They follow
// from the seed and the clock alone: a reload draws nothing again. Game minutes.
import type { TripShift } from '../career/record'
import { type Random, rng } from '../core/random'
import { type WeatherPlan, weatherPlan } from '../sim/weather-plan'
import type { Journey } from './record'

type Kind = 'clear' | 'rain' | 'snow'

export interface WeatherWindow {
  index: number
  from: number
  /** where the next one begins */
  to: number
  plan: WeatherPlan | null
  kind: Kind
}

type Spell = Pick<WeatherWindow, 'to' | 'plan'>

/** later than any ticket ends */
const FAR = 1000000
const FATE_LEN = 480
/** from the end of a fall to the next window: no window begins on a white road */
const SETTLES = { rain: 10, snow: 100 }
const SNOW_LEAD = 30
const MOST_WINDOWS = 200000
const WEIGHTS: readonly (readonly [Kind, number])[] = [
  ['clear', 0.35],
  ['rain', 0.45],
  ['snow', 0.2],
]

const kindOf = (plan: WeatherPlan | null): Kind => (plan ? (plan.kind ?? 'rain') : 'clear')
const settled = (plan: WeatherPlan): number => plan.b + SETTLES[plan.kind ?? 'rain']

/** What was bought falls from the first picture on. */
function boughtPlan(weather: string, start: number): WeatherPlan | null {
  const fall = { a: start - 30, b: start + FAR }
  if (weather === 'snow') return { kind: 'snow', ...fall }
  if (weather === 'storm') return { ...fall, sa: start + 10, sb: fall.b }
  return weather === 'drizzle' ? fall : null
}

function fate(R: Random, from: number, before?: Kind): Spell {
  const plan = weatherPlan(R, from, from + FATE_LEN)
  if (!plan) return { plan, to: from + FATE_LEN }
  // Only at the departure may it be raining already.
  const late = before ? Math.max(0, from - plan.a) : 0
  for (const mark of ['a', 'b', 'sa', 'sb'] as const) if (plan[mark] !== undefined) plan[mark] += late
  return { plan, to: Math.max(from + FATE_LEN, settled(plan)) }
}

function nextKind(draw: number, before?: Kind): Kind {
  const candidates = WEIGHTS.filter(([kind]) => kind !== before)
  let left = draw * candidates.reduce((sum, [, weight]) => sum + weight, 0)
  for (const [kind, weight] of candidates) {
    if (weight > left) return kind
    left -= weight
  }
  return candidates.at(-1)![0]
}

function changeable(R: Random, from: number, before?: Kind): Spell {
  const [which, long, stormy, stormLong, stormAt] = [R(), R(), R(), R(), R()]
  const kind = nextKind(which, before)
  if (kind === 'clear') return { plan: null, to: from + 60 + Math.floor(long * 61) }
  const [a, length] =
    kind === 'snow' ? [from + SNOW_LEAD, 80 + Math.floor(long * 71)] : [from, 70 + Math.floor(long * 81)]
  const plan: WeatherPlan = { ...(kind === 'snow' && { kind }), a, b: a + length }
  if (kind === 'rain' && length >= 90 && stormy < 0.4) {
    const storm = 20 + Math.floor(stormLong * 21)
    plan.sa = from + 15 + Math.floor(stormAt * (length - 25 - storm))
    plan.sb = plan.sa + storm
  }
  return { plan, to: settled(plan) }
}

const DRAWN = new Map([
  ['fate', { salt: 0x5bd1e995, draw: fate }],
  ['changeable', { salt: 0x2c1b3c6d, draw: changeable }],
])

export function weatherWindow({ options, weather }: Journey, start: number, clock: number): WeatherWindow {
  const drawn = DRAWN.get(options.weather)
  if (!drawn) {
    const plan = boughtPlan(options.weather, start)
    return { index: 0, from: start, to: Number.POSITIVE_INFINITY, plan, kind: kindOf(plan) }
  }
  let from = start
  let kind: Kind | undefined
  for (let index = 0; index <= MOST_WINDOWS; index++) {
    const { to, plan } = drawn.draw(rng(weather.seed ^ Math.imul(index + 1, 0x9e3779b1) ^ drawn.salt), from, kind)
    kind = kindOf(plan)
    if (clock < to) return { index, from, to, plan, kind }
    from = to
  }
  throw new Error('旅程天气窗口过多')
}

const PLAN_FIELDS = ['kind', 'a', 'b', 'sa', 'sb'] as const

/** Gives the shift the plan of the window in force. */
export function syncWeather(shift: TripShift): { changed: boolean; window: WeatherWindow } {
  const { trip, rain, start, clock } = shift
  const window = weatherWindow(trip, start, clock)
  const { index, plan } = window
  const changed = trip.weather.window !== index || !rain !== !plan || PLAN_FIELDS.some(f => rain?.[f] !== plan?.[f])
  if (changed) {
    shift.rain = plan && { ...plan }
    trip.weather.window = index
  }
  return { changed, window }
}
