/*
 * Tests how a run is planned, from the draws for its passengers up to the forecast and the drive
 * itself. Plans are built from fixed seeds, so exact numbers can be expected. Some tests compare a
 * plan with the run that follows from it; others hold the catalogue of lines, scenarios and texts
 * to its rules.
 */
import { expect, test } from 'vitest'
import { clone } from '../core/plain-data'
import { rng } from '../core/random'
import { newGame } from '../shell/save/defaults'
import { newCompany, TestDriver, veteranCompany } from './company.fixture'
import { BUS_CONFIG } from './config'
import { selectRoute } from './depot'
import { depotModel, type SoundDepot } from './depot-model'
import { sumOf } from './passengers'
import { type BusPlan, buildPlan } from './plan'
import { busRouteContent, stories } from './route-texts'
import { routeConfig, routeIds, routes, scenarioIds } from './routes'
import { buildDemandPlan } from './service/demand'
import { settle } from './settle'
import { previewPlan, start } from './start-run'

/** One plan for each scenario that a line's seeds bring. */
function plansOf(routeId: string): Record<string, BusPlan> {
  // Seeds 0 to 29 are tried, and plans with the same scenario overwrite each other. A scenario
  // that none of these seeds hits is simply missing from the result.
  const save = veteranCompany()
  selectRoute(save, routeId)
  const plans = Array.from({ length: 30 }, (_, seed) => previewPlan(save, 'peak', seed))
  return Object.fromEntries(plans.map(plan => [plan.scenario, plan]))
}

test('passengers are drawn stop by stop, then the members, then the queues from their ends', () => {
  // These settings leave only the order of the queue to chance: one single rider and one member
  // both board at stop 1, whatever the seed.
  const kindConfig = { ...BUS_CONFIG.kinds.peak, singleDemand: [0, 1], passTripProbability: 1, originWeights: [0, 1] }
  const route = { stops: BUS_CONFIG.route.stops.slice(0, 3) }
  const destinationWeights = [
    [0, 1, 1],
    [0, 0, 1],
  ]
  for (let seed = 0; seed < 8; seed++) {
    const plan = buildDemandPlan({ route, kindConfig, destinationWeights, activeMembers: 1, seed, initialState: seed })
    // Two counts and a destination; a trip, its origin and destination; one swap.
    const draws = Array.from({ length: 7 }, rng(seed))
    expect(plan.cohorts.map(({ ticket }) => ticket)).toEqual(['single', 'pass'])
    // The seventh draw picks a partner for the last of two in the queue: below 0.5 they change
    // places, otherwise the order stands.
    expect(plan.queues).toEqual([[], draws[6] < 0.5 ? [1, 0] : [0, 1], []])
    // The state moves by the same step at each draw, so one draw more or fewer shows here. The
    // bitwise or wraps the sum to 32 bits, as the generator does.
    expect(plan.demandStateAfter).toBe((seed + 7 * 0x6d2b79f5) | 0)
  }
})

test.each(routeIds)('on line %s the run that was forecast is the run that starts', id => {
  const save = veteranCompany()
  selectRoute(save, id)
  const before = JSON.stringify(save)
  const { forecasts } = depotModel(save) as SoundDepot
  expect(JSON.stringify(save)).toBe(before)
  for (const { planId, kind, scenario, totalPlanned, weather, vehicles } of forecasts) {
    // Each forecast starts from its own copy, since a settled run changes the save that the other
    // plan ids were made from.
    const candidate = clone(save)
    const run = start(candidate, kind, { expectedPlanId: planId })
    expect([run.fun!.plan.scenario, run.weatherSnapshot === null]).toEqual([scenario, weather === 'clear'])
    const { metrics, fun } = settle(new TestDriver(candidate).until().save, true)
    const { deliverable, capacityLeftBehind, challenges } = vehicles[0]
    expect(metrics).toMatchObject({ planned: totalPlanned, deliveredOnTime: deliverable, capacityLeftBehind })
    expect(fun!.challenges.map(it => it.kind)).toEqual(challenges.map(it => it.kind))
    // The first bus wins a tie, so the second is recommended only where the first leaves somebody
    // behind.
    expect(vehicles.map(it => it.recommended)).toEqual(capacityLeftBehind ? [false, true] : [true, false])
    expect(() => start(candidate, kind, { expectedPlanId: planId })).toThrow('班次预报已变化，请重新选择')
  }
})

test('a forecast needs no record, and stores none', () => {
  const save = newGame()
  // The empty objects ask only that there are two forecasts, not what they hold.
  expect(depotModel(save)).toMatchObject({ routeId: '101', activeMembers: 12, slotsLeft: 4, forecasts: [{}, {}] })
  expect(save.career.bus).toBeUndefined()
})

test('every scenario comes, and changes what it says', () => {
  const plans: Record<string, BusPlan> = Object.assign({}, ...routeIds.map(plansOf))
  expect(Object.keys(plans).sort()).toEqual([...scenarioIds].sort())
  const { normal, market, school, stadium } = plans
  const riders = sumOf(normal.demand.cohorts, ({ planned }) => planned)
  // The plan rounds its additional door time up to whole seconds, so the remainder lies between 0
  // and 1; the margin is for floating point.
  expect(normal.kindConfig.targetSeconds - 720 - 1.1 * riders).toSatisfy(extra => extra > -1e-6 && extra < 1 + 1e-6)
  expect([normal.obstacles, market.obstacles]).toMatchObject([[], [{ z: 645, type: 'truck' }]])
  // The factor of 2 turns the catalogue's 4 riders at stop 3 into 8, on a clone.
  expect([school.kindConfig.singleDemand[3], school.stationBoardRates[3]]).toEqual([8, 0.85])
  expect(stadium.destinationWeights[7].slice(8)).toEqual([1.5, 4.5])
  expect(plans['campus-graduate'].stationBoardRates[3]).toBe(0.8)
  // Forced rain begins 8 game minutes before the start, here at 1260, to be at full strength by
  // then.
  expect(plans['night-rain'].weather.rain).toMatchObject({ a: 1252 })
  expect(BUS_CONFIG.kinds.peak.singleDemand[3], 'the catalogue stays as it is').toBe(4)
})

test('the rates of the timetable change a plan, but not its passengers', () => {
  const plan = previewPlan(newCompany(), 'peak')
  // The source key holds the whole input, so parsing it is enough to build the same plan again.
  const input = JSON.parse(plan.sourceKey)
  const slower = { ...input, scheduleRates: { boardRate: 1, alightRate: 1 } }
  expect(buildPlan(input)).toEqual(plan)
  expect(buildPlan(slower)).toMatchObject({ scenario: plan.scenario, demand: plan.demand })
  // The id hashes the rates too, whereas the scenario is chosen from a text without them.
  expect(buildPlan(slower).planId).not.toBe(plan.planId)
})

test('a line lays its own rules over those of 101', () => {
  // An unknown line gives null, even when its id is a name that every object inherits.
  expect([routeConfig(), routeConfig('T2'), routeConfig('constructor')]).toEqual([BUS_CONFIG, null, null])
  expect(routeConfig('202')!.doors).toMatchObject({ boardRate: 0.8, stopSpeed: 0.25 })
  expect(routeConfig('T1')).toMatchObject({ memberCaps: [0, 0, 0], destinationWeights: Array(3).fill([0, 0, 0, 1]) })
  expect(routeConfig('501')!.destinationWeights[1]).toEqual([0, 0, 1, 1, 2])
})

test('every story and every stop has its speaker and fits a bubble, and every correction finds its story', () => {
  const corrected: string[] = []
  for (const { id, route } of Object.values(routes).filter(({ route }) => route.profile)) {
    const { stops } = busRouteContent[id]
    const told = stories(route)!
    // The first stop has no lines of its own, hence the slice.
    expect(Object.keys(stops!)).toEqual(route.stops.slice(1).map(({ name }) => name))
    for (const line of [...told, ...Object.values(stops!).flat()]) expect(line).toMatch(/^[^：]{2,6}：.{8,24}$/)
    // Each story that differs from the route's own text adds its line's id once, so a correction
    // that no longer matches shortens the list.
    corrected.push(...told.flatMap((line, i) => (line === route.stories![i] ? [] : id)))
  }
  expect(corrected).toEqual(['301', '301', '501', 'T1', 'T1', 'T1', 'T1'])
})
