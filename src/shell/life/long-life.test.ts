/*
 * Plays 200 shifts of randomly picked kinds, shopping after each, on a fixed clock and seeded
 * random numbers, so that a failing run repeats itself.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { pick, rng } from '../../core/random'
import { Life, WORKS } from './life.fixture'

beforeEach(() => {
  vi.useFakeTimers({ now: new Date(2026, 11, 26) })
  vi.spyOn(Math, 'random').mockImplementation(rng(2))
})
afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
})

test('through 200 shifts of every kind the books add up, the home is paid off, and the save stays small', async () => {
  const chance = rng(1)
  const life = new Life(chance)
  await life.begin()
  let largest = 0
  for (let shifts = 0; shifts < 200; shifts++) {
    await life.work(pick(chance, WORKS))
    await life.shop()
    // Keeps the peak over the whole life, as a save that swells and shrinks again would pass a
    // check of the last length.
    largest = Math.max(largest, life.stored.length)
  }
  expect(Math.min(...Object.values(life.count))).toBeGreaterThan(10)
  expect(life.save.career.homeEstate.mortgage).toMatchObject({ paidTerms: 150, totalTerms: 150 })
  expect(largest).toBeLessThan(50_000)
})
