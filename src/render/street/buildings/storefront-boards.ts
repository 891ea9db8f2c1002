// The boards above shops, in the material of their trade.

import { clamp } from '../../../core/math'
import type { ShopLook } from '../../../world/street/shop-look'
import { type Cell, covered, lin, mulc, type Rgb } from '../../geometry'
import { text } from '../../look/atlases/text-atlas'
import { colors } from '../../look/colors'
import { artX, BOT, TOP, ZN, ZP } from '../../shapes'
import type { Chunk } from '../chunk'
import { front, type Plot, ROAD } from './building-frame'

/** What hangs above a shop: the board's picture, and the name in its ink. */
export interface ShopSign {
  cell: Cell
  look: ShopLook
  name: string
}

const BACK = mulc(lin('#3b3936'), 1.2)
const EDGES = TOP | BOT | ZP | ZN

const inks = new Map<string, Rgb>()

function inkOf({ ink }: ShopLook): Rgb {
  if (!inks.has(ink)) inks.set(ink, lin(ink))
  return inks.get(ink)!
}

/** Along the whole front, from the height `y0` up to `y1`. */
export function hangBoard(chunk: Chunk, plot: Plot, sign: ShopSign, y0: number, y1: number, lettered: boolean): void {
  const { F, L2, xi, s } = plot
  const { look, name } = sign
  const end = L2 - 0.06
  front(chunk.B, plot, 0.005, 0.075, y0, y1, -end, end, BACK, EDGES)
  const pieces = Math.max(1, Math.round((2 * end) / 6))
  const [l, b, w, h] = sign.cell
  for (let i = 0; i < pieces; i++) {
    const z = (k: number) => -end + (2 * end * k) / pieces
    const piece: Cell = i % 2 ? [l + w, b, -w, h] : sign.cell
    artX(chunk.stores, F, xi - s * 0.07, z(i), z(i + 1), y0, y1, -s, piece, colors.white)
  }
  if (!lettered) return
  const height = y1 - y0
  /** A text whose sign has its middle so far right of the board's, as the reader sees it. */
  const write = (cell: Cell | undefined, middle: number, width: number, y: number) => {
    const z = s * middle
    artX(chunk.T, F, xi - s * 0.08, z - width / 2, z + width / 2, y - width / 8, y + width / 8, -s, cell, inkOf(look))
  }
  const [letters, english] = [name, look.en ?? ''].map(text.shopCell)
  const width = Math.min(3.8 * height, 2 * L2 - 0.6)
  write(letters, 0, width, (y0 + y1) / 2)
  if (!letters || !english) return
  // Any smaller, and a phone shows dots. It stands where the name ends, if the board has room for it.
  const small = 2.4 * height
  const [, from] = covered(letters, -width / 2, width / 2)
  const [, half] = covered(english, -small / 2, small / 2)
  if (from + 2 * half < end) write(english, from + half, small, y0 + 0.36 * height)
}

/** Over the door of an old house. */
export function hangPlaque(chunk: Chunk, plot: Plot, { cell, look, name }: ShopSign, door: number): void {
  const letters = text.shopCell(name)
  if (!letters) return
  const { F, L2, xi, s } = plot
  const width = Math.min(2.8, 2 * L2 - 1)
  const reach = Math.max(0, L2 - width / 2 - 0.2)
  const z = clamp(door, -reach, reach)
  const half = width / 2
  front(chunk.B, plot, 0.02, 0.115, 3.34, 4.21, z - half - 0.06, z + half + 0.06, colors.wood, ROAD | EDGES)
  artX(chunk.stores, F, xi - s * 0.12, z - half, z + half, 3.4, 4.15, -s, cell, colors.white)
  const w = Math.min(2.4, width - 0.2)
  artX(chunk.T, F, xi - s * 0.13, z - w / 2, z + w / 2, 3.475, 3.475 + w / 4, -s, letters, inkOf(look))
}
