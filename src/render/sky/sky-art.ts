// The pictures of the sky. They arrive on demand; until then, or without them, the sky shows what is drawn here.

import { DataTexture } from 'three'
import { rng } from '../../core/random'
import { letGo } from '../look/let-go'
import { pixelsOf } from '../look/texture-image'
import { maskTex, mipmapped } from '../look/textures'

/** The cells of the cloud picture; the first `n` hold clouds. */
export const CLOUD_ATLAS = { cols: 3, rows: 3, n: 6, aspect: 2 }

/** The strips of the band picture, with the width to height ratio at which each is shown. */
export const BAND_ATLAS = { rows: 2, aspect: [5.87, 7.66] }
/** The thin strips are painted dark: brightness times this is opacity. */
const BAND_GAIN = 1.6

/** Brightness of the sun from its centre outwards: a disc of eight steps, then a soft halo. */
// biome-ignore format: a row of numbers
const SUN = [
  252, 251, 251, 251, 251, 251, 250, 250, 115, 61, 57, 53, 50, 48, 46, 44, 42, 40, 39, 38, 37, 37, 36, 36, 36, 36, 35,
  35, 34, 32, 31, 29, 28, 26, 24, 22, 21, 19, 17, 16, 14, 13, 12, 11, 10, 8, 7, 6, 6, 5, 4, 3, 3, 2, 2, 1, 1, 1, 0, 0,
  0, 0, 0, 0,
]

/** A cloud of fourteen soft discs. */
export function cloudTex(): DataTexture {
  const random = rng(5)
  const size = 128
  const alpha = new Float32Array(size * size)
  for (let k = 0; k < 14; k++) {
    const cx = 24 + random() * 80
    const cy = 50 + random() * 30
    const r = 14 + random() * 22
    for (let y = Math.floor(cy - r); y < Math.min(size, cy + r); y++) {
      for (let x = Math.max(0, Math.floor(cx - r)); x < Math.min(size, cx + r); x++) {
        const d = Math.hypot(x + 0.5 - cx, y + 0.5 - cy) / r
        const i = y * size + x
        if (d < 1) alpha[i] += (1 - alpha[i]) * 0.9 * (1 - d)
      }
    }
  }
  return maskTex(size, alpha)
}

/** The cloud picture holds brightness in its upper half and opacity in its lower one. */
export function cloudAtlas(picture: HTMLImageElement): DataTexture {
  const paint = () => {
    const { width, height, gray } = pixels(picture)
    const half = height / 2
    return texture(width, half, gray, (x, y) => gray(x, y + half))
  }
  return letGo(paint(), () => paint().image)
}

export function bandAtlas(picture: HTMLImageElement): DataTexture {
  const { width, height, gray } = pixels(picture)
  return texture(width, height, full, (x, y) => Math.min(255, Math.round(gray(x, y) * BAND_GAIN)))
}

/** Both are added to the sky, so black shows nothing. */
export function sunMoon(picture: HTMLImageElement): { sun: DataTexture; moon: DataTexture } {
  const { width, height, gray } = pixels(picture)
  return { sun: sunTex(), moon: texture(width, height, gray, full) }
}

function sunTex(): DataTexture {
  const n = SUN.length
  const gray: Shade = (x, y) => {
    const d = Math.hypot(x + 0.5 - n, y + 0.5 - n) - 0.5
    const i = Math.max(0, Math.floor(d))
    return i < n - 1 ? Math.round(SUN[i] + (SUN[i + 1] - SUN[i]) * Math.max(0, d - i)) : 0
  }
  return texture(2 * n, 2 * n, gray, full)
}

/** 0 to 255. The clouds have half a million pixels: a record for each would hold the first picture up. */
type Shade = (x: number, y: number) => number
const full: Shade = () => 255

/** Built from pixels: picture textures of the clouds showed coloured specks on some phones. */
function texture(width: number, height: number, gray: Shade, alpha: Shade) {
  const data = new Uint8Array(width * height * 4)
  for (let y = 0; y < height; y++) {
    for (let x = 0; x < width; x++) {
      const i = ((height - 1 - y) * width + x) * 4
      data[i] = data[i + 1] = data[i + 2] = gray(x, y)
      data[i + 3] = alpha(x, y)
    }
  }
  return mipmapped(new DataTexture(data, width, height))
}

function pixels(picture: HTMLImageElement) {
  const { width, height } = picture
  const data = pixelsOf(picture)
  return { width, height, gray: ((x, y) => data[(y * width + x) * 4]) satisfies Shade }
}
