// Textures that need no picture file: soft glows, the grain of asphalt, ripples, turn arrows and map pins.
import {
  type CanvasTexture,
  DataTexture,
  LinearFilter,
  LinearMipmapLinearFilter,
  RepeatWrapping,
  type Texture,
} from 'three'
import { roundRect } from '../../cabin/round-rect'
import { clamp } from '../../core/math'
import { rng } from '../../core/random'
import { canvas, tex } from '../geometry'

/** Gives a data texture mipmaps; `repeat` tiles it in both directions. */
export function mipmapped<T extends Texture>(texture: T, repeat = false): T {
  texture.generateMipmaps = true
  texture.minFilter = LinearMipmapLinearFilter
  texture.magFilter = LinearFilter
  if (repeat) texture.wrapS = texture.wrapT = RepeatWrapping
  texture.needsUpdate = true
  return texture
}

/**
 * A white texture with the given opacities, top row first. Glows keep only white and alpha this way: a canvas would
 * convert its gradient's colours, which shows as coloured specks on some phones.
 */
export function maskTex(size: number, alpha: ArrayLike<number>): DataTexture {
  const data = new Uint8Array(size * size * 4).fill(255)
  for (let y = 0; y < size; y++) {
    for (let x = 0; x < size; x++) {
      data[((size - 1 - y) * size + x) * 4 + 3] = Math.round(clamp(alpha[y * size + x], 0, 1) * 255)
    }
  }
  const texture = new DataTexture(data, size, size)
  texture.minFilter = texture.magFilter = LinearFilter
  texture.needsUpdate = true
  return texture
}

/** A disc whose opacity runs through `stops`: [distance from the centre 0 to 1, opacity], ascending. */
export function radialMask(size: number, stops: readonly (readonly [number, number])[]): DataTexture {
  const alpha = new Float32Array(size * size)
  const half = size / 2
  for (let i = 0; i < alpha.length; i++) {
    const d = Math.hypot((i % size) + 0.5 - half, Math.floor(i / size) + 0.5 - half) / half
    if (d >= 1) continue
    const k = stops.findIndex((stop, n) => n > 0 && stop[0] >= d)
    const [d0, a0] = stops[k - 1]
    const [d1, a1] = stops[k]
    alpha[i] = a0 + ((a1 - a0) * (d - d0)) / (d1 - d0)
  }
  return maskTex(size, alpha)
}

/** A soft glow, for additive sprites and points. */
export const glowTex = (): DataTexture =>
  radialMask(64, [
    [0, 1],
    [0.25, 0.45],
    [1, 0],
  ])

/** A solid dot with a soft rim: far signal lamps keep their colour before a bright sky. */
export const dotTex = (): DataTexture =>
  radialMask(64, [
    [0, 1],
    [0.42, 1],
    [0.56, 0.35],
    [1, 0],
  ])

/**
 * The grain of asphalt: red is fine grit, green the broad unevenness of the paving, both around 0.5. For open ground blue
 * shows slabs with their joints, and alpha the rows of a field.
 */
export function surfaceTex(): DataTexture {
  const random = rng(418)
  const stone = rng(57)
  const size = 64
  const data = new Uint8Array(size * size * 4)
  const turn = (2 * Math.PI) / size
  const tones = Array.from({ length: (size * size) / (SLAB.long * SLAB.wide) }, () => 132 + 20 * stone())
  for (let y = 0; y < size; y++) {
    const course = Math.floor(y / SLAB.wide)
    for (let x = 0; x < size; x++) {
      const broad = 0.3 * Math.sin(turn * x) * Math.sin(turn * y) + 0.13 * Math.cos(turn * (x + 2 * y))
      const along = (x + (course % 2) * (SLAB.long / 2)) % size
      const isJoint = along % SLAB.long === 0 || y % SLAB.wide === 0
      const slab = isJoint ? 84 : tones[(course * size) / SLAB.long + Math.floor(along / SLAB.long)]
      const row = 128 + 90 * Math.sin(turn * 8 * x)
      data.set([Math.round(70 + 116 * random()), Math.round((0.5 + broad) * 255), slab, row], (y * size + x) * 4)
    }
  }
  return mipmapped(new DataTexture(data, size, size), true)
}

/** texels */
const SLAB = { long: 16, wide: 8 }

/** The ripples of water as a seamless normal map. */
export function waterNormalTex(): DataTexture {
  const random = rng(17)
  const size = 128
  const waves = Array.from({ length: 9 }, (_, i) => ({
    fx: 1 + Math.floor(6 * random()),
    fy: Math.floor(7 * random()) - 3,
    phase: 6.283 * random(),
    a: 0.6 / (1 + 0.35 * i),
  }))
  const turn = 6.283185 / size
  const height = new Float64Array(size * size)
  for (let i = 0; i < height.length; i++) {
    const x = i % size
    const y = Math.floor(i / size)
    for (const { fx, fy, phase, a } of waves) {
      height[i] += a * Math.sin(turn * (fx * x + fy * y) + phase)
      height[i] += 0.6 * a * Math.sin(turn * (fy * x - fx * y) + 1.7 * phase)
    }
  }
  const at = (x: number, y: number) => height[((y + size) % size) * size + ((x + size) % size)]
  const data = new Uint8Array(size * size * 4)
  for (let y = 0; y < size; y++) {
    for (let x = 0; x < size; x++) {
      const nx = -0.9 * (at(x + 1, y) - at(x - 1, y))
      const ny = -0.9 * (at(x, y + 1) - at(x, y - 1))
      const length = Math.hypot(nx, ny, 1)
      const i = (y * size + x) * 4
      const byte = (n: number) => Math.floor(((n / length) * 0.5 + 0.5) * 255)
      data[i] = byte(nx)
      data[i + 1] = byte(ny)
      data[i + 2] = byte(1)
      data[i + 3] = 255
    }
  }
  return mipmapped(new DataTexture(data, size, size), true)
}

/** The outline of an arrow that turns right, in a 256 × 320 drawing. */
const TURN_ARROW =
  'M73 228 L73 132 C73 88 99 62 143 62 L163 62 L163 30 Q163 24 168 28 L224 73 Q231 79 224 85 L168 130 Q163 134 163 128 ' +
  'L163 96 L143 96 C120 96 111 108 111 132 L111 228 Q111 236 103 236 L81 236 Q73 236 73 228 Z'

/**
 * The arrow that floats above a turn, to the left for a negative `sign`, with a plate below it for `label`. A caller
 * that shows the label on a plate of its own says so and gets the arrow alone.
 */
export function turnTex(sign: number, label?: string, separateLabel = false): CanvasTexture {
  const picture = canvas(384, 480)
  const g = picture.getContext('2d')!
  g.scale(1.5, 1.5)
  g.save()
  if (sign < 0) {
    g.translate(256, 0)
    g.scale(-1, 1)
  }
  const arrow = new Path2D(TURN_ARROW)
  g.lineJoin = 'round'
  g.shadowColor = 'rgba(12,35,65,.28)'
  g.shadowBlur = 6
  g.shadowOffsetY = 4
  g.strokeStyle = '#254c78'
  g.lineWidth = 12
  g.stroke(arrow)
  g.shadowColor = 'transparent'
  g.strokeStyle = '#fff'
  g.lineWidth = 9
  g.stroke(arrow)
  const blue = g.createLinearGradient(0, 30, 0, 236)
  blue.addColorStop(0, '#388eff')
  blue.addColorStop(1, '#1764ce')
  g.fillStyle = blue
  g.fill(arrow)
  g.restore()
  if (label && !separateLabel) {
    roundRect(g, 48, 254, 160, 52, 12)
    g.fillStyle = '#164575'
    g.fill()
    g.strokeStyle = '#e8f3ff'
    g.lineWidth = 2.5
    g.stroke()
    centredText(g, label, 128, 281, 36)
  }
  return tex(picture)
}

/** A map pin with two or three characters on it. */
export function labelTex(text: string, color: string): CanvasTexture {
  const picture = canvas(128, 160)
  const g = picture.getContext('2d')!
  g.fillStyle = color
  g.beginPath()
  g.arc(64, 60, 56, 0, Math.PI * 2)
  g.fill()
  g.beginPath()
  g.moveTo(30, 100)
  g.lineTo(64, 156)
  g.lineTo(98, 100)
  g.fill()
  // Three characters are as wide as the pin's head, and less large.
  centredText(g, text, 64, 62, Math.min(40, 102 / text.length))
  return tex(picture, false)
}

function centredText(g: CanvasRenderingContext2D, text: string, x: number, y: number, size: number): void {
  g.fillStyle = '#fff'
  g.font = `bold ${size}px sans-serif`
  g.textAlign = 'center'
  g.textBaseline = 'middle'
  g.fillText(text, x, y)
}
