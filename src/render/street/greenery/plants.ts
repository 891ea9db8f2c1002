// Plants cut from the map's pictures: crossed cards that look alike from all sides, grass and flowers, and far woods. None
// of them stands without the pictures.

import type { RoadsideKinds } from '../../../world/roadside-objects'
import {
  type Cell,
  type Frame,
  fpInto,
  mulc,
  type Point,
  type Rgb,
  scratch,
  UP,
  unitInto,
  type Vec3,
} from '../../geometry'
import { mapArt } from '../../look/map-art'
import { flora } from '../../look/plants'
import type { Chunk } from '../chunk'
import { GH } from '../ground'

/** A tile of the plants' picture, with its width to height. */
export interface PlantTile {
  cell: Cell
  aspect: number
}

export function plantTile(which: number | string): PlantTile | undefined {
  const art = mapArt.flora
  const i = typeof which === 'string' ? (art?.names.indexOf(which) ?? -1) : which
  const cell = flora.ready() ? flora.tiles()[i] : undefined
  return cell && { cell, aspect: art?.aspect[i] ?? 1 }
}

/** A ball of leaves that is lit as one: its centre and half its size. */
export interface Crown {
  centre: Point
  size: Vec3
}

export interface Card {
  cell: Cell
  /** its middle */
  x: number
  y: number
  z: number
  w: number
  h: number
  /** rad */
  yaw: number
  color: Rgb
  /** without one it is as bright as the ground */
  crown?: Crown
}

/** Two upright pictures that cross at right angles. */
export function cardX(chunk: Pick<Chunk, 'Fl'>, F: Frame, { cell, x, y, z, w, h, yaw, color, crown }: Card): void {
  for (let turn = 0; turn < 2; turn++) {
    const dx = (Math.cos(yaw + (turn * Math.PI) / 2) * w) / 2
    const dz = (Math.sin(yaw + (turn * Math.PI) / 2) * w) / 2
    for (let i = 0; i < 4; i++) {
      const side = i === 0 || i === 3 ? -1 : 1
      fpInto(cardCorners[i], F, x + side * dx, i < 2 ? y - h / 2 : y + h / 2, z + side * dz)
      if (crown) crownNormal(cardNormals[i], cardCorners[i], crown)
    }
    picture(chunk, cardCorners, cell, color, crown && cardNormals)
  }
}

const cardCorners = Array.from({ length: 4 }, scratch)
const cardNormals = Array.from({ length: 4 }, scratch)

/** Outward from the crown's middle and a little up. */
function crownNormal(normal: [number, number, number], p: Point, { centre, size }: Crown): void {
  for (let k = 0; k < 3; k++) normal[k] = (p[k] - centre[k]) / size[k]
  normal[1] += 0.35
  unitInto(normal, normal)
}

const TRIANGLES = [0, 1, 2, 0, 2, 3]

/** Four corners, from the foot's left around the picture. Its material shows it from both sides. */
function picture(
  { Fl }: Pick<Chunk, 'Fl'>,
  corners: readonly Point[],
  cell: Cell,
  color: Rgb,
  normals?: readonly Vec3[],
): void {
  for (const i of TRIANGLES) {
    const at = 2 * Fl.nv
    Fl.v(corners[i], normals?.[i] ?? UP, color)
    Fl.uv![at] = i === 0 || i === 3 ? cell[0] : cell[0] + cell[2]
    Fl.uv![at + 1] = i < 2 ? cell[1] : cell[1] + cell[3]
  }
}

/** m below the road: the open country, and how deep a plant's foot is in it */
const FOOT = GH - 0.06

/** In full light the picture would be far paler than the lawn it grows from. */
const TUFT_COLOR: Rgb = [0.56, 0.66, 0.64]

/** Tufts of grass and flowers. */
export function drawTufts(chunk: Chunk, { z, u, p, flip }: RoadsideKinds['flora']): void {
  const way = flip ? -1 : 1
  for (const [along, aside, index, h, yaw, light, drop = 0] of p) {
    const tile = plantTile(index)
    if (!tile) continue
    const F = chunk.frameAt(z + way * along, u + way * aside)
    const y = FOOT + drop + h / 2
    cardX(chunk, F, { cell: tile.cell, x: 0, y, z: 0, w: h * tile.aspect, h, yaw, color: mulc(TUFT_COLOR, light) })
  }
}

/** Darker and cooler than the picture, like the solid trees. */
const WOOD_COLOR: Rgb = [0.66, 0.72, 0.66]
/** m: a wood's foot is buried */
const WOOD_FOOT = -1.2

/** One piece of a far wood: the corners of its foot, then those of its top above them, and the share of the picture. */
export function woodQuad(
  chunk: Chunk,
  [l, b, w, h]: Cell,
  [a0, b0, a1, b1]: readonly [Point, Point, Point, Point],
  flip = false,
  from = 0,
  to = 1,
): void {
  const [u0, u1] = flip ? [1 - from, 1 - to] : [from, to]
  picture(chunk, [a0, b0, b1, a1], [l + u0 * w, b, (u1 - u0) * w, h], WOOD_COLOR)
}

/** Two rows of trees along the road, which thin out towards their ends. */
export function drawWood(chunk: Chunk, { z, z1, u, h, k, flip }: RoadsideKinds['wood']): void {
  const tile = plantTile(k ? 'woods-conifer' : 'woods-broadleaf')
  if (!tile) return
  const length = z1 - z
  const pieces = Math.max(1, Math.round(length / (h * tile.aspect)))
  const row = (u: number, h: number, pieces: number, thinning: number) => {
    const top = (x: number) => h * (0.3 + 0.7 * Math.min(1, (x - z) / thinning, (z1 - x) / thinning)) + WOOD_FOOT
    const piece = length / pieces
    for (let i = 0; i < pieces; i++) {
      const start = z + i * piece
      const end = start + piece
      // The top is straight between these.
      const cuts = [z + thinning, z1 - thinning].filter(x => x > start && x < end)
      const stops = [start, ...cuts, end]
      for (let j = 1; j < stops.length; j++) {
        const [a, b] = [stops[j - 1], stops[j]]
        const corners = [
          chunk.P(a, u, WOOD_FOOT),
          chunk.P(b, u, WOOD_FOOT),
          chunk.P(a, u, top(a)),
          chunk.P(b, u, top(b)),
        ] as const
        woodQuad(chunk, tile.cell, corners, !!flip, (a - start) / piece, (b - start) / piece)
      }
    }
  }
  row(u, h, pieces, Math.min(0.4 * length, 1.5 * h))
  row(u + 7 * Math.sign(u), 1.15 * h, pieces + 1, Math.min(0.4 * length, 2.2 * h))
}
