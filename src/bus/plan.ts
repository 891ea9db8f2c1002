// What a run will be: its scenario, passengers, timetable and weather. The forecast is read from the very plan that the
// start then takes, and the same input always gives the same plan.
import { strHash } from '../core/hash'
import { clone } from '../core/plain-data'
import { cursorDraw } from '../core/random'
import { CLOCK_RATE } from '../sim/moment'
import { type WeatherPlan, weatherPlan } from '../sim/weather-plan'
import { C } from '../world/constants'
import type { BusConfig, BusVehicle, KindConfig, RunKind } from './config'
import type { ChallengeDefinition, ScenarioObstacle } from './fun/record'
import { LOADED } from './fun/skill'
import type { BusRoute } from './manifest'
import { sumOf } from './passengers'
import { GENERAL_SCENARIOS, routeDefinition, type Scenario } from './routes'
import { buildDemandPlan, type DemandPlan } from './service/demand'

export interface BusPlanInput extends Pick<BusConfig, 'route' | 'destinationWeights' | 'doors' | 'scheduleRates'> {
  runSeq: number
  cycleId: number
  kind: RunKind
  activeMembers: number
  seed: number
  kindConfig: KindConfig
  funRules: BusConfig['fun']
}

export interface BusPlan {
  version: 1
  /** the hash of `sourceKey`, which is the whole input as text */
  planId: string
  sourceKey: string
  kind: RunKind
  scenario: string
  /** only of a line's own scenarios */
  scenarioText?: string
  /** the stop where the scenario brings more riders, or -1 */
  affectedIndex: number
  routeSnapshot: BusRoute
  /** with the scenario's riders, and the time that they take */
  kindConfig: KindConfig
  stationBoardRates: number[]
  destinationWeights: number[][]
  demand: DemandPlan
  weather: { rain: WeatherPlan | null; stateAfter: number }
  obstacles: ScenarioObstacle[]
}

export interface VehicleForecast {
  vehicleId: string
  capacity: number
  capacityLeftBehind: number
  deliverable: number
  recommended: boolean
  reasonCode: 'capacity' | 'enough'
  challenges: ChallengeDefinition[]
}

export interface PlanForecast extends Pick<BusPlan, 'planId' | 'kind' | 'scenario' | 'scenarioText'> {
  kindName: string
  routeId: string
  routeName: string
  affectedStops: { index: number; name: string }[]
  weather: 'clear' | 'snow' | 'storm' | 'rain'
  totalPlanned: number
  /** the most people aboard, if all could get on */
  peakRange: { min: number; max: number }
  obstacles: number
  vehicles: VehicleForecast[]
}

/** What the streams of a run begin at, mixed with its seed. */
export const SALT = { demand: 0, traffic: 0x1a87b4c9, weather: 0x7e41d2b5 } as const

type Occasion = Omit<Scenario, 'text'> & { text?: string; extraSeconds?: number }

const GENERAL: Record<(typeof GENERAL_SCENARIOS)[number], Omit<Occasion, 'id'>> = {
  normal: {},
  market: { index: 1, factor: 1.4, extraSeconds: 15 },
  school: { index: 3, factor: 2, boardRate: 0.85, extraSeconds: 10 },
  stadium: { index: 7, factor: 3 },
}
/** After a match, so many more ride on to the coach station and the railway. */
const CROWD_HOMEWARDS = 1.5
/** game minutes in which rain comes to its full strength */
const RAIN_RAMP = 8

const hash = (text: string): number => strHash(text) >>> 0

function occasionOf(routeId: string, key: string): Occasion {
  const choices = routeDefinition(routeId)?.scenarios ?? GENERAL_SCENARIOS.map(id => ({ id, ...GENERAL[id] }))
  return choices[hash(`${key}:scenario`) % choices.length]
}

/** s that all passengers take to get on and off. */
const doorSeconds = ({ cohorts }: DemandPlan, rates: BusConfig['scheduleRates'], pace: number[] = []): number =>
  sumOf(cohorts, it => it.planned * (1 / rates.boardRate / (pace[it.origin] ?? 1) + 1 / rates.alightRate))

/** Draws a run's weather, and moves the cursor. */
export function drawWeather(cursor: { seed: number; state: number }, kind: KindConfig): WeatherPlan | null {
  return weatherPlan(() => cursorDraw(cursor), kind.startClock, kind.startClock + kind.targetSeconds * CLOCK_RATE)
}

function weatherOf(seed: number, kind: KindConfig, mustRain: boolean): BusPlan['weather'] {
  const cursor = { seed: seed ^ SALT.weather, state: seed ^ SALT.weather }
  const drawn = drawWeather(cursor, kind)
  const end = Math.ceil(kind.startClock + kind.targetSeconds * CLOCK_RATE + RAIN_RAMP)
  return { rain: mustRain ? { a: kind.startClock - RAIN_RAMP, b: end } : drawn, stateAfter: cursor.state }
}

/** It blocks the right lane before the market, where that can be passed safely. */
function unloadingTruck({ stops, signals, turns }: BusRoute): ScenarioObstacle[] {
  const len = 6
  const isSafe = (z: number): boolean =>
    stops.every(stop => Math.abs(stop.z - z) >= 61) &&
    signals.every(signal => Math.abs(signal.z - z) > 50) &&
    turns.every(({ start, end }) => z + len < start - 35 || z > end + 35)
  const z = [85, 100, 115].map(before => stops[1].z - before).find(isSafe)
  if (z === undefined) return []
  return [{ id: 'market-unloading', kind: 'car', z, x: C.LANE, len, w: 2.1, type: 'truck', parked: true, v: 0, col: 4 }]
}

export function buildPlan(input: BusPlanInput): BusPlan {
  const { runSeq, cycleId, kind, activeMembers, seed, route, funRules, doors, scheduleRates } = input
  const usual = { kindConfig: input.kindConfig, destinationWeights: input.destinationWeights }
  // The timetable's rates don't choose the scenario: tuning them must not change anybody's passengers.
  const chosenBy = { runSeq, cycleId, kind, activeMembers, seed, route, ...usual, funRules, doors }
  const sourceKey = JSON.stringify({ ...chosenBy, scheduleRates })
  const occasion = occasionOf(route.id, JSON.stringify(chosenBy))
  const { id: scenario, text, index = -1, factor = 1, boardRate = 1, extraSeconds = 0 } = occasion

  const today = clone(usual)
  const { kindConfig, destinationWeights } = today
  const stationBoardRates = route.stops.map((_, stop) => (stop === index ? boardRate : 1))
  if (index >= 0) kindConfig.singleDemand[index] *= factor
  if (scenario === 'stadium') for (const to of [8, 9]) destinationWeights[index][to] *= CROWD_HOMEWARDS

  const riders = { route, activeMembers, seed, initialState: seed }
  const demand = buildDemandPlan({ ...riders, ...today })
  const scheduled = doorSeconds(buildDemandPlan({ ...riders, ...usual }), scheduleRates)
  kindConfig.targetSeconds += Math.ceil(Math.max(0, doorSeconds(demand, doors, stationBoardRates) - scheduled))
  kindConfig.targetSeconds += extraSeconds

  return {
    version: 1,
    planId: `bus-plan-${hash(sourceKey).toString(16)}`,
    sourceKey,
    kind,
    scenario,
    routeSnapshot: clone(route),
    kindConfig,
    stationBoardRates,
    destinationWeights,
    demand,
    weather: weatherOf(seed, kindConfig, !!occasion.rain),
    obstacles: scenario === 'market' ? unloadingTruck(route) : [],
    ...(text && { scenarioText: text }),
    affectedIndex: index,
  }
}

/** The run of a driver who serves every stop. */
function estimate({ demand: { cohorts, queues } }: BusPlan, capacity: number) {
  const leaving = queues.map(() => 0)
  const result = { peak: 0, deliverable: 0, capacityLeftBehind: 0 }
  let load = 0
  queues.forEach((queue, stop) => {
    load -= leaving[stop]
    const boarding = queue.slice(0, capacity - load)
    for (const cohort of boarding) leaving[cohorts[cohort].destination]++
    load += boarding.length
    result.peak = Math.max(result.peak, load)
    result.deliverable += boarding.length
    result.capacityLeftBehind += queue.length - boarding.length
  })
  return result
}

export function selectChallenges(plan: BusPlan, { capacity }: BusVehicle): ChallengeDefinition[] {
  const isLoaded = estimate(plan, capacity).peak >= Math.ceil(LOADED * capacity)
  const second = isLoaded ? 'loaded-clean-leg' : 'calm-on-time'
  return [
    { id: 'one-pass-stops', kind: 'one-pass-stops', target: 3, evaluateAt: 'station' },
    { id: second, kind: second, target: 1, evaluateAt: isLoaded ? 'leg' : 'settlement' },
  ]
}

export function forecast(plan: BusPlan, buses: readonly BusVehicle[]): PlanForecast {
  const { planId, kind, scenario, scenarioText, routeSnapshot: route, affectedIndex: index } = plan
  const { rain } = plan.weather
  const { peak, deliverable: totalPlanned } = estimate(plan, Infinity)
  const vehicles = buses.map((bus): VehicleForecast => {
    const { capacityLeftBehind, deliverable } = estimate(plan, bus.capacity)
    return {
      vehicleId: bus.id,
      capacity: bus.capacity,
      capacityLeftBehind,
      deliverable,
      recommended: false,
      reasonCode: capacityLeftBehind ? 'capacity' : 'enough',
      challenges: selectChallenges(plan, bus),
    }
  })
  const most = Math.max(...vehicles.map(({ deliverable }) => deliverable))
  const best = vehicles.find(({ deliverable }) => deliverable === most)
  if (best) best.recommended = true
  return {
    planId,
    kind,
    scenario,
    ...(scenarioText && { scenarioText }),
    kindName: plan.kindConfig.name,
    routeId: route.id,
    routeName: route.name,
    affectedStops: index < 0 ? [] : [{ index, name: route.stops[index].name }],
    weather: !rain ? 'clear' : (rain.kind ?? (rain.sa === undefined ? 'rain' : 'storm')),
    totalPlanned,
    peakRange: { min: peak, max: peak },
    obstacles: plan.obstacles.length,
    vehicles,
  }
}
