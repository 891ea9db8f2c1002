/*
 * Checks the corner radii and glass sizes of the mirrors for cars, buses and freight, then runs
 * the real vehicle lists through `hasBlindRear`.
 */
import { expect, test } from 'vitest'
import { BUS_CONFIG } from '../bus/config'
import { vehicles as trucks } from '../freight/trucks'
import { hasBlindRear, mirrorGlassRadius, sideMirrorGlass, sideMirrorRadius } from './mirrors'

const CAR = { id: 'c1' }
const BUS = { id: 'bus', bus: true }

// For 36 px a car gets min(18 - 4, 0.3 * 36) = 10.8. At 16 px the bus is held to 8 - 4 = 4, below
// its usual 5.
test.each([
  [36, CAR, 10.8],
  [30, CAR, 9],
  [36, BUS, 5],
  [36, { id: 'freight_box', freight: true }, 5],
  // A small van has the cabin of a car.
  [36, { id: 'freight_van', freight: true }, 10.8],
  [16, BUS, 4],
])('the glass of a rear-view mirror %d px high in %o has corners of %d px', (height, car, radius) => {
  expect(mirrorGlassRadius(height, car)).toBeCloseTo(radius)
})

// For 60 by 40 the rim is 2.8 rounded to 3, the glass 34 high and its radius 0.3 * 34 = 10.2. At 4
// by 4 the rims leave no glass.
test.each([
  [60, 40, 3, CAR, 10.2],
  [120, 80, 6, CAR, 20.4],
  [120, 80, 6, { id: 'freight_van', freight: true }, 5],
  [4, 4, 3, CAR, 0],
])('a side mirror of %d by %d px has a rim of %d px', (w, h, rim, car, radius) => {
  const glass = sideMirrorGlass({ side: 'l', x: 10, y: 20, w, h })
  expect(glass).toEqual({
    side: 'l',
    x: 10 + rim,
    y: 20 + rim,
    w: Math.max(0, w - 2 * rim),
    h: Math.max(0, h - 2 * rim),
  })
  expect(sideMirrorRadius(glass.w, glass.h, car)).toBeCloseTo(radius)
})

test('only cargo takes the street behind from the rear-view mirror', () => {
  const all = [...Object.values(BUS_CONFIG.vehicles), ...Object.values(trucks)]
  expect(all.filter(hasBlindRear).map(({ id }) => id)).toEqual(['freight_box', 'freight_heavy'])
})
