/*
 * Checks generated textures by the bytes in their image data: tiled ones by steps between
 * neighbouring texels, the mask and the glow by single opacities.
 */
import type { DataTexture } from 'three'
import { expect, test } from 'vitest'
import { glowTex, maskTex, surfaceTex, waterNormalTex } from './textures'

const texel = ({ image }: DataTexture, x: number, y: number, channel: number): number => {
  const { data, width } = image as { data: Uint8Array; width: number }
  return data[(y * width + x) * 4 + channel]
}

test('ripples and paving join without a seam on all four edges', () => {
  for (const [texture, size, channel] of [
    [waterNormalTex(), 128, 0],
    [waterNormalTex(), 128, 1],
    [surfaceTex(), 64, 1],
  ] as const) {
    const steps = (x0: number, x1: number, across: boolean) =>
      Array.from({ length: size }, (_, i) =>
        Math.abs(
          across
            ? texel(texture, x0, i, channel) - texel(texture, x1, i, channel)
            : texel(texture, i, x0, channel) - texel(texture, i, x1, channel),
        ),
      )
    for (const across of [true, false]) {
      // The steepest step between inner neighbours sets the limit for the wrap from the last texel
      // to the first.
      const inside = Math.max(...Array.from({ length: size - 1 }, (_, x) => steps(x, x + 1, across)).flat())
      expect(Math.max(...steps(size - 1, 0, across))).toBeLessThanOrEqual(inside)
    }
  }
})

test('a mask stands the way its picture does, with opacities kept in range', () => {
  const mask = maskTex(2, [1.3, -0.2, 0.5, 0])
  // `maskTex` flips rows, so y = 1 reads the top one: 1.3 clamps to 255, -0.2 to 0; below, 0.5
  // rounds from 127.5 to 128.
  expect([texel(mask, 0, 1, 3), texel(mask, 1, 1, 3), texel(mask, 0, 0, 3)]).toEqual([255, 0, 128])
})

test('a glow fades out before the edge of its square', () => {
  const glow = glowTex()
  expect(texel(glow, 32, 32, 3)).toBeGreaterThan(240)
  // The stop at 0.25 has opacity 0.45, about 115: x = 39 lies just inside it at 123, x = 40 just
  // outside at 112.
  expect(texel(glow, 39, 32, 3)).toBeGreaterThan(115)
  expect(texel(glow, 40, 32, 3)).toBeLessThan(115)
  expect(texel(glow, 0, 0, 3)).toBe(0)
})
