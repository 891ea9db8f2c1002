/*
 * Pins down that the device's insets turn with the page, and that a window is enlarged only from a
 * short side of 600 px on.
 */
import { expect, test } from 'vitest'
import { controlInsets, turnInsets } from './screen'
import { pageScale, type UiSize } from './ui-scale'

const NOTCH = { t: 47, r: 0, b: 34, l: 0 }

test('on an upright phone that shows landscape, the notch is on the left, above the key back of the host', () => {
  expect(turnInsets(NOTCH, 1)).toEqual({ t: 0, r: 34, b: 0, l: 47 })
  expect(controlInsets(NOTCH, 1)).toEqual({ l: 47, r: 34, b: 0, backX: 96, backY: 64 })
})

test('on a phone on its side that shows portrait, the notch at its left is on top', () => {
  const side = { t: 0, r: 34, b: 21, l: 47 }
  expect(turnInsets(side, -1)).toEqual({ t: 47, r: 0, b: 34, l: 21 })
  expect(controlInsets(side, -1)).toEqual({ l: 21, r: 0, b: 0, backX: 0, backY: 0 })
})

// The first row is one pixel short of a tablet. In the third, 600 / 430 (about 1.4) holds the
// factor 1.6 back; in the fourth, 820 / 430 (about 1.9) leaves it whole.
test.each<[number, number, UiSize, number]>([
  [599, 1000, 'xl', 1],
  [768, 1024, 'mid', 1.2],
  [600, 900, 'xl', 600 / 430],
  [820, 1180, 'xl', 1.6],
  [1180, 820, 'std', 1],
])('a window of %i × %i with the size %s is scaled by %d', (width, height, size, scale) => {
  expect(pageScale(width, height, size)).toBeCloseTo(scale)
})
