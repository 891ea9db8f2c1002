/*
 * Checks a light's colour, time left and elapsed red together at fixed clock times.
 */
import { expect, test } from 'vitest'
import { light, lightLeft, redElapsed } from './signals'

// Offset 50 at 60 s gives 110 % 56 = 54: red for 6 s, 2 left.
test.each([
  [{ off: 0 }, 0, 'g', 45, -1],
  [{ off: 0 }, 45, 'y', 3, -1],
  [{ off: 0 }, 48, 'r', 8, 0],
  [{ off: 50 }, 60, 'r', 2, 6],
  [{ off: 0, y: 0 }, 45, 'r', 11, 0],
  [{ off: 0, g: 20, y: 3, cycle: 40 }, 30, 'r', 10, 7],
  [{ off: 0, kingG: true }, 50, 'g', 9, -1],
  [{ off: 0, kingG: true, allGreen: true }, 50, 'g', 99, -1],
])('%o at %i s shows %s', (it, t, colour, left, red) => {
  expect([light(it, t), lightLeft(it, t), redElapsed(it, t)]).toEqual([colour, left, red])
})
