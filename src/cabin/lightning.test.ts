/*
 * Runs one flash through small ticks with a fixed random source, then checks the pause before the
 * next strike.
 */
import { expect, it } from 'vitest'
import { createLightning } from './lightning'

it('flashes twice for a near bolt, is over after 0.6 s and takes the next one 8 s later', () => {
  const lightning = createLightning(() => 0.75)
  const seen: number[] = []
  expect(lightning.now()).toBeNull()
  expect(lightning.strike(0.8)).toBe(true)
  for (let t = 0; t < 0.58; t += 0.02) {
    lightning.tick(0.02)
    seen.push(lightning.now()!.a)
  }
  const peaks = seen.filter((a, i) => a > (seen[i - 1] ?? 0) && a >= (seen[i + 1] ?? 0))
  expect(peaks).toHaveLength(2)
  lightning.tick(0.1)
  expect(lightning.now()).toBeNull()
  expect(lightning.strike(0.2)).toBe(false)
  // About 0.68 s have gone since the strike; 7.5 more make 8.18, past the minimum of 8.
  lightning.tick(7.5)
  expect(lightning.strike(0.2)).toBe(true)
})
