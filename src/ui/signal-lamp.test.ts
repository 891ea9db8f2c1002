/*
 * Checks the text of signalKey for lights at various distances and speeds.
 */
import { expect, test } from 'vitest'
import { signalKey } from './signal-lamp'

const off = { king: false, green: false }

// Third row: at 20 m/s the car needs 2.5 s for 50 m, the red lasts 5 s, and 50 is below the
// stopping limit of about 87, hence the mark.
test.each([
  [null, 10, ''],
  [{ d: -2, s: 'g', left: 5, ...off }, 10, ''],
  [{ d: 50, s: 'r', left: 5, ...off }, 20, 'r5!'],
  [{ d: 8, s: 'r', left: 5, ...off }, 2, 'r5'],
  [{ d: 50, s: 'r', left: 2, ...off }, 20, 'r2'],
  [{ d: 120, s: 'r', left: 9, ...off }, 20, 'r9'],
  [{ d: 60, s: 'g', left: 0.2, ...off }, 18, 'g1!'],
  [{ d: 50, s: 'g', left: 0.2, ...off }, 18, 'g1'],
  [{ d: 50, s: 'y', left: 1.4, ...off }, 20, 'y2!'],
  [{ d: 50, s: 'g', left: 9, king: true, green: false }, 10, 'gK'],
  [{ d: 50, s: 'g', left: 99, king: false, green: true }, 10, 'gG'],
] as const)('%j at %i m/s shows "%s"', (light, speed, key) => {
  expect(signalKey(light, speed)).toBe(key)
})
