/*
 * Checks that each grey picture of GROUND and MATERIALS has the brightness asked for, repeats
 * without a visible seam and differs from the others; all are rendered once, before the tests.
 */
import { expect, test } from 'vitest'
import { GROUND, grain, MATERIALS } from './grains'

const SIZE = 256

const pictures = [
  ...Object.entries(GROUND).map(([name, shade]) => [name, 200, grain(shade, 200).pixels] as const),
  ...Object.entries(MATERIALS).map(([name, shade]) => [name, 204, grain(shade, 204).pixels] as const),
]

test.each(pictures)('%s keeps its mean of %i, and changes no more at its seams than inside', (_, mean, pixels) => {
  expect(pixels.reduce((sum, grey) => sum + grey, 0) / pixels.length).toBeCloseTo(mean, 0)
  for (const [across, along] of [
    [1, SIZE],
    [SIZE, 1],
  ]) {
    const steps = Array.from({ length: SIZE }, (_, line) => {
      let sum = 0
      for (let k = 0; k < SIZE; k++)
        sum += Math.abs(pixels[line * across + k * along] - pixels[((line + 1) % SIZE) * across + k * along])
      return sum / SIZE
    })
    // `pop` runs first, so the maximum covers only the inner steps.
    expect(steps.pop()).toBeLessThanOrEqual(1.1 * Math.max(...steps) + 0.5)
  }
})

test('no two are alike', () => {
  // Four grounds and fourteen materials; a new one raises the number.
  expect(new Set(pictures.map(([, , pixels]) => pixels.join())).size).toBe(18)
})
