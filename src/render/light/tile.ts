// One square of the ground plan, painted from the marks around it. Plain numbers: four for each texel.
import { clamp } from '../../core/math'
import { C } from '../../world/constants'
import type { Mark, MarkKind } from './marks'

/** texels along a tile's edge; m of a texel, and of a tile */
export const TILE = 64
export const TEXEL = 0.5
export const TILE_M = TILE * TEXEL

/** m above the ground up to which the sun is hidden. It runs on below 0, so that edges stay straight between texels. */
export const SHADE = 0
/** how much of the sky is hidden, or the asphalt worn, 0 to 1 */
export const DARK = 1
/** light of lamps and shops, 1 below a lamp */
export const LIGHT = 2
/** the height of the ground in the world */
export const GROUND = 3

/** Where shadows fall. */
export interface Shadows {
  /** on the ground, of length 1 */
  x: number
  z: number
  /** m of shadow for each metre of a house's height, and of anything smaller */
  ofHouses: number
  ofThings: number
  /** 0 without a sun, 1 in the clear */
  strength: number
}

const NO_SHADE = -4
/** m by which shade rises for each metre inside its edge: of a house, and of leaves */
const RISE = { block: 4, crown: 1.7 }
/** m: the dark at the foot of a house, and the light before a shop */
const REACH = { foot: 3, shop: 7.5 }
/** m that a lamp's pool reaches for each metre of its height */
const POOL = 1.5
/** One lane's segment in so many is mended. */
const LANES_PER_MEND = 14
/** m from a mark beyond which it does nothing */
const FARTHEST = 36

/** Towers would leave no sun in the street: above the fourth floor they count less and less. */
const shadeHeight = (height: number): number => Math.min(height, 10 + height / 4, 24)

/** 1 at 0, softly to 0 at 1. */
const fade = (t: number): number => (t < 1 ? (1 - t * t) ** 2 : 0)

const length = (x: number, z: number): number => Math.sqrt(x * x + z * z)

/** The same for a texel on every visit, 0 to 1. */
function speckle(x: number, z: number): number {
  const mixed = Math.imul(Math.floor(x / TEXEL), 0x27d4eb2d) ^ Math.imul(Math.floor(z / TEXEL), 0x165667b1)
  return (Math.imul(mixed ^ (mixed >>> 15), 0x85ebca6b) >>> 8) / 2 ** 24
}

/** One record for all: numbers that are handed to a callback and back would be garbage, a hundred thousand for a tile. */
class Texel {
  /** m from the mark's middle: to its right, and along it */
  u = 0.5
  v = 0.5
  /** left as it is, the mark does nothing here */
  value = 0.5
}

const texel = new Texel()

/** Marks never add up: a junction and the road through it both bring the same trees. */
class Painter {
  constructor(
    private readonly texels: Float32Array,
    readonly x0: number,
    readonly z0: number,
    readonly shadows: Shadows,
  ) {}

  /**
   * Raises a channel around a mark, up to `margin` from it and from where `cast` metres of shadow carry it.
   * @param paint gives each texel its value
   */
  raise(channel: number, m: Mark, margin: number, cast: number, paint: (texel: Texel) => void): void {
    const { texels, x0, z0, shadows } = this
    const { rx, rz } = m
    const wide = Math.abs(rx) * m.across + Math.abs(rz) * m.along + margin
    const deep = Math.abs(rz) * m.across + Math.abs(rx) * m.along + margin
    const [castX, castZ] = [shadows.x * cast, shadows.z * cast]
    const i0 = Math.max(0, Math.floor((m.x - wide + Math.min(0, castX) - x0) / TEXEL))
    const i1 = Math.min(TILE, (m.x + wide + Math.max(0, castX) - x0) / TEXEL)
    const j0 = Math.max(0, Math.floor((m.z - deep + Math.min(0, castZ) - z0) / TEXEL))
    const j1 = Math.min(TILE, (m.z + deep + Math.max(0, castZ) - z0) / TEXEL)
    for (let j = j0; j < j1; j++) {
      const z = z0 + (j + 0.5) * TEXEL - m.z
      for (let i = i0; i < i1; i++) {
        const x = x0 + (i + 0.5) * TEXEL - m.x
        const at = 4 * (j * TILE + i) + channel
        texel.u = x * rx + z * rz
        texel.v = z * rx - x * rz
        texel.value = NO_SHADE
        paint(texel)
        if (texel.value > texels[at]) texels[at] = texel.value
      }
    }
  }

  /** The shadows' direction as a mark sees it: to its right, and along it. */
  seenFrom({ rx, rz }: Mark): [u: number, v: number] {
    const { x, z } = this.shadows
    return [x * rx + z * rz, z * rx - x * rz]
  }

  /** A value that fades over `reach` metres around a mark. */
  halo(channel: number, m: Mark, reach: number, value: number): void {
    this.raise(channel, m, reach, 0, texel => {
      const { u, v } = texel
      const away = length(Math.max(0, Math.abs(u) - m.across), Math.max(0, Math.abs(v) - m.along))
      if (away < reach) texel.value = value * (1 - away / reach) ** 2
    })
  }
}

function block(painter: Painter, m: Mark): void {
  const { across, along } = m
  const top = shadeHeight(m.height)
  const { ofHouses } = painter.shadows
  const [du, dv] = painter.seenFrom(m)
  const [su, sv] = [du < 0 ? -1 : 1, dv < 0 ? -1 : 1]
  const [perU, perV] = [du, dv].map(d => 1 / Math.max(1e-3, Math.abs(d)))
  const half = Math.abs(dv) * across + Math.abs(du) * along
  painter.raise(SHADE, m, 1, (top - NO_SHADE) * ofHouses, texel => {
    const { u, v } = texel
    const inside = Math.min(across + su * u, along + sv * v, half - Math.abs(u * dv - v * du))
    const behind = Math.max(0, (su * u - across) * perU, (sv * v - along) * perV)
    texel.value = Math.min(RISE.block * inside, top - behind / ofHouses)
  })
  painter.halo(DARK, m, Math.min(REACH.foot, 0.6 + m.height / 3), 0.55)
}

function crown(painter: Painter, m: Mark): void {
  const radius = m.across
  const { ofThings } = painter.shadows
  const cast = m.height * ofThings
  const stretch = length(1, 0.8 * ofThings)
  const [du, dv] = painter.seenFrom(m)
  painter.raise(SHADE, m, (radius + 1.5) * stretch, cast, texel => {
    const { u, v } = texel
    const inside = radius - length((u * du + v * dv - cast) / stretch, u * dv - v * du)
    if (inside < -2) return
    const gaps = speckle(m.x + u * m.rx - v * m.rz, m.z + u * m.rz + v * m.rx)
    texel.value = Math.min(RISE.crown * inside, 1.3) + 0.55 - 2.3 * gaps * gaps * gaps
  })
  painter.raise(DARK, m, radius / 2, 0, texel => {
    texel.value = 0.36 * fade(length(texel.u, texel.v) / (1.5 * radius))
  })
}

/** Thinner than a texel, so its shadow is a faint stroke. */
function post(painter: Painter, m: Mark): void {
  const { ofThings, strength } = painter.shadows
  const cast = m.height * ofThings
  const [du, dv] = painter.seenFrom(m)
  const width = 0.6 + m.across
  painter.raise(DARK, m, width, cast, texel => {
    const { u, v } = texel
    const t = clamp(u * du + v * dv, 0, cast)
    const stroke = 0.34 * strength * (1 - (0.5 * t) / cast) * fade(length(u - t * du, v - t * dv) / width)
    texel.value = Math.max(stroke, 0.5 * fade(length(u, v) / width))
  })
}

/** Two tracks in each lane, some wear along its lines, and here and there a stretch of one lane that was paved anew. */
function lanes(painter: Painter, m: Mark): void {
  const turn = (4 * Math.PI) / C.LANE
  const mended = Math.floor(LANES_PER_MEND * speckle(m.x, m.z)) - 3
  painter.raise(DARK, m, 0.3, 0, texel => {
    const { u, v } = texel
    if (Math.abs(u) > m.across || Math.abs(v) > m.along + 0.3) return
    const x = u + m.offset
    const inside = Math.min(1.2 - Math.abs(x - mended * C.LANE), m.along - 0.3 - Math.abs(v))
    texel.value =
      0.09 - 0.06 * Math.cos(x * turn) - 0.03 * Math.cos((x * turn) / 2) + 0.11 * clamp(inside / TEXEL + 0.5, 0, 1)
  })
}

function lamp(painter: Painter, m: Mark): void {
  const reach = Math.min(POOL * m.height, FARTHEST)
  painter.raise(LIGHT, m, reach, 0, texel => {
    texel.value = fade(length(texel.u, texel.v) / reach) ** 2
  })
}

const PAINT: Record<MarkKind, (painter: Painter, m: Mark) => void> = {
  block,
  crown,
  post,
  lanes,
  low: (painter, m) => painter.halo(DARK, m, 0.9, 0.45),
  lamp,
  shop: (painter, m) => painter.halo(LIGHT, m, REACH.shop, 0.85),
}

/** Between the heights of the marks, the nearest counting most. */
function groundAt(marks: readonly Mark[], x: number, z: number): number {
  let sum = 0
  let weights = 0
  for (const m of marks) {
    const away = (m.x - x) * (m.x - x) + (m.z - z) * (m.z - z) + 100
    const weight = 1 / (away * away * away)
    sum += weight * m.y
    weights += weight
  }
  return weights ? sum / weights : 0
}

/** Paints the tile whose corner with the least x and z is at `x0`, `z0`. */
export function paintTile(texels: Float32Array, x0: number, z0: number, marks: readonly Mark[], shadows: Shadows) {
  const [a, b, c, d] = [0, 1, 2, 3].map(k => groundAt(marks, x0 + (k & 1) * TILE_M, z0 + (k >> 1) * TILE_M))
  for (let j = 0, at = 0; j < TILE; j++) {
    const left = a + ((c - a) * (j + 0.5)) / TILE
    const right = b + ((d - b) * (j + 0.5)) / TILE
    for (let i = 0; i < TILE; i++, at += 4) {
      texels[at + SHADE] = NO_SHADE
      texels[at + DARK] = texels[at + LIGHT] = 0
      texels[at + GROUND] = left + ((right - left) * (i + 0.5)) / TILE
    }
  }
  const painter = new Painter(texels, x0, z0, shadows)
  const [x, z] = [x0 + TILE_M / 2, z0 + TILE_M / 2]
  for (const m of marks) {
    const reach = TILE_M / 2 + m.across + m.along + FARTHEST
    if (Math.abs(m.x - x) < reach && Math.abs(m.z - z) < reach) PAINT[m.kind](painter, m)
  }
}
