/*
 * Pins down the planner with scripted draws, then with many seeded ones, and reads the strength
 * curves at chosen minutes. The scripted cases also count the draws, because a stored random
 * stream must stay in step whatever the weather.
 */
import { expect, test } from 'vitest'
import { rng } from '../core/random'
import { boltEnv, rainOf, snowCoverOf, snowOf, stormOf, type WeatherPlan, weatherPlan } from './weather-plan'

const DAY = [420, 1020] as const

function planFrom(draws: number[], charm?: string) {
  let used = 0
  // Draws beyond the script give 0.5 but are still counted.
  const plan = weatherPlan(() => draws[used++] ?? 0.5, ...DAY, charm)
  return { plan, used }
}

// Four draws settle whether and when; rain takes three more for its storm. Rain from the rainbell
// stays at four, since its further draws come from a generator of its own.
test.each([
  ['rain', [0.1, 0.5, 0.5, 0.5, 0.9], undefined, 7],
  ['snow', [0.3, 0.5, 0.5, 0.5], undefined, 4],
  ['clear', [0.5, 0.5, 0.5, 0.5], undefined, 4],
  ['rain', [0.5, 0.5, 0.5, 0.5], 'rainbell', 4],
  ['snow', [0.5, 0.5, 0.5, 0.5], 'snowball', 4],
  ['clear', [0.6, 0.5, 0.5, 0.5], 'snowball', 4],
])('%s from %j with charm %s takes %4$i draws', (weather, draws, charm, count) => {
  const { plan, used } = planFrom(draws, charm)
  expect(plan ? (plan.kind ?? 'rain') : 'clear').toBe(weather)
  expect(used).toBe(count)
  // With 0.5 for each, the start is 420 + 600 × 0.34 = 624, and the length 90 + 75 = 165 leads to
  // 789.
  if (plan) expect([plan.a, plan.b]).toEqual([624, 789])
})

test('over many shifts the weather keeps its shares and its marks their order', () => {
  const seen = { rain: 0, snow: 0, clear: 0, storm: 0 }
  const R = rng(11)
  for (let i = 0; i < 10_000; i++) {
    const plan = weatherPlan(R, ...DAY)
    seen[plan ? (plan.kind ?? 'rain') : 'clear']++
    if (!plan) continue
    expect(plan.b - plan.a).toBeGreaterThanOrEqual(90)
    expect(plan.b - plan.a).toBeLessThanOrEqual(240)
    if (plan.sa === undefined || plan.sb === undefined) continue
    seen.storm++
    expect(plan.sa).toBeGreaterThanOrEqual(plan.a + 15)
    // Start and end are each rounded, which together can add up to one minute.
    expect(plan.sb).toBeLessThanOrEqual(Math.min(plan.b - 10, DAY[1] - 15) + 1)
    expect(plan.sb - plan.sa).toBeGreaterThanOrEqual(15)
  }
  expect(seen.rain / 10_000).toBeCloseTo(0.28, 1)
  expect(seen.snow / 10_000).toBeCloseTo(0.1, 1)
  // About 560 storms are drawn (0.28 × 0.2 × 10,000), less those for which the rain leaves under
  // 15 minutes.
  expect(seen.storm).toBeGreaterThan(300)
})

test('rain is no snow, and snow stays on the road after it fell', () => {
  const rain: WeatherPlan = { a: 390, b: 540, sa: 450, sb: 480 }
  const snow: WeatherPlan = { a: 390, b: 540, kind: 'snow' }
  expect([rainOf(rain, 420), stormOf(rain, 465), snowOf(rain, 420)]).toEqual([1, 1, 0])
  expect([rainOf(snow, 420), stormOf(snow, 465), snowOf(snow, 420)]).toEqual([0, 0, 1])
  // At 585 the cover is fully built and 45 of the 90 melting minutes remain, hence 0.5.
  expect([snowCoverOf(snow, 585), snowCoverOf(snow, 630)]).toEqual([0.5, 0])
  expect([rainOf(null, 420), stormOf({ a: 1, b: 900 }, 450)]).toEqual([0, 0])
})

test('a bolt is over after 0.6 s', () => {
  expect(boltEnv(0.1, 0.4)).toBeCloseTo(0.75 * Math.exp(-0.06 / 0.07))
  // A missing time fails `t >= 0`, so it gives darkness instead of NaN.
  expect([boltEnv(0.61, 1), boltEnv(undefined as unknown as number, 1)]).toEqual([0, 0])
})
