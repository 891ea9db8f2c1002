import { rng } from '../../src/core/random'

/** A picture computed pixel by pixel, in shades of grey. */
export interface Grey {
  width: number
  height: number
  pixels: Uint8Array
}

/** Fills a picture; the shade runs from 0 to 1. */
export function grey(width: number, height: number, shade: (x: number, y: number) => number): Grey {
  const pixels = new Uint8Array(width * height)
  for (let i = 0; i < pixels.length; i++) {
    const value = shade(i % width, Math.floor(i / width))
    pixels[i] = Math.round(255 * Math.min(1, Math.max(0, value)))
  }
  return { width, height, pixels }
}

export const smooth = (from: number, to: number, v: number): number => {
  const t = Math.min(1, Math.max(0, (v - from) / (to - from)))
  return t * t * (3 - 2 * t)
}

/** Soft random hills from −1 to 1 over a plane: `octaves` of them, each half as high and twice as fine. */
export function noise(seed: number, octaves: number): (x: number, y: number) => number {
  const random = rng(seed)
  const lattice = Float32Array.from({ length: 65536 }, () => random() * 2 - 1)
  const value = (x: number, y: number): number => lattice[((y & 255) << 8) | (x & 255)]
  const layer = (x: number, y: number): number => {
    const [i, j] = [Math.floor(x), Math.floor(y)]
    const [u, v] = [smooth(0, 1, x - i), smooth(0, 1, y - j)]
    const top = value(i, j) + (value(i + 1, j) - value(i, j)) * u
    const bottom = value(i, j + 1) + (value(i + 1, j + 1) - value(i, j + 1)) * u
    return top + (bottom - top) * v
  }
  return (x, y) => {
    let [sum, height, all] = [0, 1, 0]
    for (let k = 0; k < octaves; k++) {
      sum += layer(x * 2 ** k + 17 * k, y * 2 ** k + 31 * k) * height
      all += height
      height /= 2
    }
    return sum / all
  }
}
