// Every pane of the city by itself: its light by night, and how far its glass takes the wall's colour by day. A wall reads
// its panes from a place of its own here, so that no two buildings are lit alike.
import { DataTexture } from 'three'
import { between, pick, type Random, rng } from '../../../core/random'
import { type Rgb, WHITE } from '../../geometry'
import { mipmapped } from '../textures'

/**
 * Bays across, storeys up. Homes take the left half, glass towers the right one, and between them lies what has no glass
 * yet. From `late` on most panes are lit, and in the topmost storeys, which shops take, all.
 */
export const LIGHTS = { width: 256, height: 128, open: 112, towers: 128, late: 112, shops: 124 } as const

const PANE = `vec2(${1 / LIGHTS.width}, ${1 / LIGHTS.height})`

/**
 * Shader text that looks a pane up: `behind(panes)`, by bays across and storeys up. What one reads ends at the pane's edge,
 * however near one is, and fades into the mean where a pane is smaller than two pixels.
 */
export const behindPane = `uniform sampler2D windowLights;
vec4 behind(vec2 panes) {
  vec2 across = dFdx(panes);
  vec2 down = dFdy(panes);
  vec2 pixel = abs(across) + abs(down) + 0.00001;
  vec2 seam = floor(panes + 0.5);
  vec2 at = seam + clamp((panes - seam) / pixel, -0.5, 0.5);
  // From near, a pixel's breadth would let the neighbour's light in.
  vec2 breadth = (0.02 + 2.5 * smoothstep(0.15, 0.5, max(pixel.x, pixel.y))) * ${PANE};
  return textureGrad(windowLights, at * ${PANE}, across * breadth, down * breadth);
}`

const AMBER: readonly Rgb[] = [
  [1, 0.68, 0.32],
  [1, 0.76, 0.43],
  [1, 0.58, 0.23],
  [1, 0.84, 0.57],
]
const COOL: readonly Rgb[] = [
  [0.62, 0.84, 1],
  [0.86, 0.95, 1],
]
const DARK: Rgb = [0, 0, 0]

const DIM = [0.65, 1] as const

/** One of eight is cool, or a television. */
const lamp = (random: Random): Rgb => pick(random, random() < 0.13 ? COOL : AMBER)

export function windowLights(): DataTexture {
  const random = rng(2207)
  const { width, height, open, towers, late, shops } = LIGHTS
  const data = new Uint8Array(width * height * 4)
  const put = (x: number, y: number, [red, green, blue]: Rgb, strength: number, tint: number) => {
    const at = 4 * (y * width + x)
    const light = 255 * strength
    data[at] = red * light
    data[at + 1] = green * light
    data[at + 2] = blue * light
    data[at + 3] = 255 * tint
  }
  for (let y = 0; y < height; y++) {
    const share = y < late ? 0.4 : 0.8
    for (let x = 0; x < open; x++) {
      const light = y >= shops ? WHITE : random() < share ? lamp(random) : DARK
      put(x, y, light, y >= shops ? 1 : between(random, DIM), 0.12 + 0.2 * random())
    }
    // An office has several panes, and now and then a whole floor is still at work.
    for (let x = towers; x < width; ) {
      const isFloor = random() < 0.03
      const end = Math.min(width, x + Math.floor(between(random, isFloor ? [10, 24] : [1, 4])))
      const light = isFloor || random() < 0.34 ? lamp(random) : DARK
      const strength = between(random, DIM)
      for (; x < end; x++) put(x, y, light, strength * (random() < 0.15 ? 0.1 : 1), 0.6 + 0.4 * random())
    }
  }
  const texture = mipmapped(new DataTexture(data, width, height), true)
  texture.anisotropy = 4
  return texture
}
