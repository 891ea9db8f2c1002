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
const DARK = 1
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
/** m: from higher up a lamp's light is spread thinner */
const STREET_LAMP = 9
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

/**
 * What is being painted, and with what. One record for all marks: numbers that a callback is handed or that it remembers
 * would be garbage, a hundred thousand for a tile. They begin as fractions, or the first fraction would change its shape.
 */
class Brush {
  texels: Float32Array = new Float32Array(0)
  /** the corner with the least x and z */
  x0 = 0.5
  z0 = 0.5
  shadows: Shadows = { x: 0.5, z: 0.5, ofHouses: 0.5, ofThings: 0.5, strength: 0.5 }

  /** m from the mark's middle to the texel: to the mark's right, and along it */
  u = 0.5
  v = 0.5
  /** what the texel gets; left as it is, the mark does nothing here */
  value = 0.5

  /** the shadows' direction as the mark sees it: to its right, and along it */
  du = 0.5
  dv = 0.5
  /** m around the mark that are painted, and m of shadow that carry them away */
  reach = 0.5
  cast = 0.5
  /** m: half the breadth of a house's shadow, and the height up to which it hides the sun */
  half = 0.5
  top = 0.5
  /** a crown's shadow is so much longer than broad */
  stretch = 0.5
  /** at the mark itself */
  most = 0.5
}

const brush = new Brush()

/**
 * Raises a channel around a mark, up to `reach` from it and from where `cast` carries it. Marks never add up: a junction and
 * the road through it both bring the same trees.
 * @param paint gives a texel its value
 */
function raise(channel: number, m: Mark, paint: (m: Mark) => void): void {
  const { texels, x0, z0, shadows, reach, cast } = brush
  const { rx, rz } = m
  const wide = Math.abs(rx) * m.across + Math.abs(rz) * m.along + reach
  const deep = Math.abs(rz) * m.across + Math.abs(rx) * m.along + reach
  const castX = shadows.x * cast
  const castZ = shadows.z * cast
  const i0 = Math.max(0, Math.floor((m.x - wide + Math.min(0, castX) - x0) / TEXEL))
  const i1 = Math.min(TILE, (m.x + wide + Math.max(0, castX) - x0) / TEXEL)
  const j0 = Math.max(0, Math.floor((m.z - deep + Math.min(0, castZ) - z0) / TEXEL))
  const j1 = Math.min(TILE, (m.z + deep + Math.max(0, castZ) - z0) / TEXEL)
  for (let j = j0; j < j1; j++) {
    const z = z0 + (j + 0.5) * TEXEL - m.z
    for (let i = i0; i < i1; i++) {
      const x = x0 + (i + 0.5) * TEXEL - m.x
      const at = 4 * (j * TILE + i) + channel
      brush.u = x * rx + z * rz
      brush.v = z * rx - x * rz
      brush.value = NO_SHADE
      paint(m)
      if (brush.value > texels[at]) texels[at] = brush.value
    }
  }
}

/** The same on the spot, without a shadow. */
function raiseHere(channel: number, m: Mark, paint: (m: Mark) => void): void {
  brush.cast = 0
  raise(channel, m, paint)
}

function seeShadows({ rx, rz }: Mark): void {
  const { x, z } = brush.shadows
  brush.du = x * rx + z * rz
  brush.dv = z * rx - x * rz
}

/** A value that fades over `reach` metres around a mark. */
function halo({ across, along }: Mark): void {
  const { u, v, reach, most } = brush
  const away = length(Math.max(0, Math.abs(u) - across), Math.max(0, Math.abs(v) - along))
  if (away < reach) brush.value = most * (1 - away / reach) ** 2
}

function block(m: Mark): void {
  seeShadows(m)
  brush.top = shadeHeight(m.height)
  brush.half = Math.abs(brush.dv) * m.across + Math.abs(brush.du) * m.along
  brush.reach = 1
  brush.cast = (brush.top - NO_SHADE) * brush.shadows.ofHouses
  raise(SHADE, m, blockShade)
  brush.reach = Math.min(REACH.foot, 0.6 + m.height / 3)
  brush.most = 0.55
  raiseHere(DARK, m, halo)
}

function blockShade({ across, along }: Mark): void {
  const { u, v, du, dv, half, top, shadows } = brush
  // How far the texel is beyond the two faces that the shadow leaves.
  const pastSide = (du < 0 ? -u : u) - across
  const pastEnd = (dv < 0 ? -v : v) - along
  const inside = Math.min(2 * across + pastSide, 2 * along + pastEnd, half - Math.abs(u * dv - v * du))
  const behind = Math.max(0, pastSide / Math.max(1e-3, Math.abs(du)), pastEnd / Math.max(1e-3, Math.abs(dv)))
  brush.value = Math.min(RISE.block * inside, top - behind / shadows.ofHouses)
}

function crown(m: Mark): void {
  const { ofThings } = brush.shadows
  seeShadows(m)
  brush.stretch = length(1, 0.8 * ofThings)
  brush.reach = (m.across + 1.5) * brush.stretch
  brush.cast = m.height * ofThings
  raise(SHADE, m, crownShade)
  brush.reach = m.across / 2
  raiseHere(DARK, m, crownFoot)
}

function crownShade(m: Mark): void {
  const { u, v, du, dv, cast, stretch } = brush
  const inside = m.across - length((u * du + v * dv - cast) / stretch, u * dv - v * du)
  if (inside < -2) return
  const gaps = speckle(m.x + u * m.rx - v * m.rz, m.z + u * m.rz + v * m.rx)
  brush.value = Math.min(RISE.crown * inside, 1.3) + 0.55 - 2.3 * gaps * gaps * gaps
}

function crownFoot({ across }: Mark): void {
  brush.value = 0.36 * fade(length(brush.u, brush.v) / (1.5 * across))
}

/** Thinner than a texel, so its shadow is a faint stroke. */
function post(m: Mark): void {
  seeShadows(m)
  brush.reach = 0.6 + m.across
  brush.cast = m.height * brush.shadows.ofThings
  raise(DARK, m, postShade)
}

function postShade(): void {
  const { u, v, du, dv, cast, reach, shadows } = brush
  const t = clamp(u * du + v * dv, 0, cast)
  const stroke = 0.34 * shadows.strength * (1 - (0.5 * t) / cast) * fade(length(u - t * du, v - t * dv) / reach)
  brush.value = Math.max(stroke, 0.5 * fade(length(u, v) / reach))
}

function lanes(m: Mark): void {
  brush.reach = 0.3
  raiseHere(DARK, m, wear)
}

/** Two tracks in each lane, some wear along its lines, and here and there a stretch of one lane that was paved anew. */
function wear(m: Mark): void {
  const { u, v } = brush
  if (Math.abs(u) > m.across || Math.abs(v) > m.along + 0.3) return
  const mended = Math.floor(LANES_PER_MEND * speckle(m.x, m.z)) - 3
  const x = u + m.offset
  const turn = (x * 4 * Math.PI) / C.LANE
  const inside = Math.min(1.2 - Math.abs(x - mended * C.LANE), m.along - 0.3 - Math.abs(v))
  brush.value = 0.09 - 0.06 * Math.cos(turn) - 0.03 * Math.cos(turn / 2) + 0.11 * clamp(inside / TEXEL + 0.5, 0, 1)
}

function low(m: Mark): void {
  brush.reach = 0.9
  brush.most = 0.45
  raiseHere(DARK, m, halo)
}

function lamp(m: Mark): void {
  brush.reach = Math.min(POOL * m.height, FARTHEST)
  brush.most = Math.min(1, STREET_LAMP / m.height)
  raiseHere(LIGHT, m, pool)
}

function pool(): void {
  brush.value = brush.most * fade(length(brush.u, brush.v) / brush.reach) ** 2
}

function shop(m: Mark): void {
  brush.reach = REACH.shop
  brush.most = 0.85
  raiseHere(LIGHT, m, halo)
}

const PAINT: Record<MarkKind, (m: Mark) => void> = { block, crown, post, lanes, low, lamp, shop }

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
  const a = groundAt(marks, x0, z0)
  const b = groundAt(marks, x0 + TILE_M, z0)
  const c = groundAt(marks, x0, z0 + TILE_M)
  const d = groundAt(marks, x0 + TILE_M, z0 + TILE_M)
  for (let j = 0, at = 0; j < TILE; j++) {
    const left = a + ((c - a) * (j + 0.5)) / TILE
    const right = b + ((d - b) * (j + 0.5)) / TILE
    for (let i = 0; i < TILE; i++, at += 4) {
      texels[at + SHADE] = NO_SHADE
      texels[at + DARK] = texels[at + LIGHT] = 0
      texels[at + GROUND] = left + ((right - left) * (i + 0.5)) / TILE
    }
  }
  brush.texels = texels
  brush.x0 = x0
  brush.z0 = z0
  brush.shadows = shadows
  const x = x0 + TILE_M / 2
  const z = z0 + TILE_M / 2
  for (const m of marks) {
    const reach = TILE_M / 2 + m.across + m.along + FARTHEST
    if (Math.abs(m.x - x) < reach && Math.abs(m.z - z) < reach) PAINT[m.kind](m)
  }
}
