// Shops one can look into, on the dressed streets of the map: the wall opens between two piers, the glass stands back, and
// behind it lies a shallow room.

import { lookUp } from '../../../core/plain-data'
import { type Building, hasShop } from '../../../world/street/building-record'
import type { ShopLook } from '../../../world/street/shop-look'
import { DOWN, fp, fz, lin, mulc, type Rgb, UP } from '../../geometry'
import { colors } from '../../look/colors'
import { mapArt } from '../../look/map-art'
import { ENDS, TOP } from '../../shapes'
import type { Chunk } from '../chunk'
import { front, type Plot, ROAD } from './building-frame'
import { hangBoard, hangPlaque } from './storefront-boards'
import { drawRoom } from './storefront-room'

/** m: the glass from and to, and the board above it */
type Storey = readonly [glass0: number, glass1: number, board0?: number, board1?: number]

const STOREYS: Record<string, Storey> = {
  shop: [0.25, 3.05, 3.15, 4.05],
  resi: [0.25, 3.05, 3.15, 4],
  old: [0, 2.8, 2.85, 3.25],
  podium: [0.25, 4.2, 4.3, 5.1],
  mart: [0.25, 3, 3.1, 3.9],
  office: [0.2, 4.5],
  mall: [0.3, 5.2],
}

export interface StorePlan {
  storey: Storey
  /** without a board it has no name */
  look: Pick<ShopLook, 'in'> & Partial<ShopLook>
}

/** The hole in the wall, in the frame of the building. */
export interface Opening {
  /** from the far pier to the near one, and from the sill up */
  z0: number
  z1: number
  y0: number
  y1: number
  /** how far the glass stands back, and how deep the room behind it is */
  recess: number
  depth: number
}

const DOOR = lin('#3b3936')
const STEP = lin('#aaa69d')
const WOODEN_FRAME = lin('#4a3626')
const WOODEN_BOARDS = ['walnut', 'hinoki', 'indigo', 'redlacquer', 'lacquer']

/** What shop to set into the ground floor, if any. */
export function storePlan(b: Building, { L2 }: Plot, name?: string): StorePlan | null {
  const storey = lookUp(STOREYS, b.st)
  if (!storey || !b.hz || b.hid || b.back || b.form === 'factory' || L2 < 1.2) return null
  const isHouse = b.st === 'resi' || b.st === 'old'
  if (isHouse && !hasShop(b)) return null
  const isShop = b.st !== 'office' && b.st !== 'mall'
  const plain = b.st === 'mall' ? 'boutique' : b.seed % 2 ? 'agency' : 'hotel'
  const look = (isShop && name && mapArt.shop?.(name)) || { in: plain }
  return mapArt.stores?.cell(`in-${look.in}`) ? { storey, look } : null
}

/** True when the shop's name hangs on the road face. */
export function storefront(
  chunk: Chunk,
  b: Building,
  plot: Plot,
  { storey, look }: StorePlan,
  W: Rgb,
  name?: string,
): boolean {
  const { L2 } = plot
  const isOld = b.st === 'old'
  const isBig = b.st === 'office' || b.st === 'mall'
  const pier = Math.min(isOld ? 0.3 : 0.45, 0.12 * L2)
  const opening: Opening = {
    z0: pier - L2,
    z1: L2 - pier,
    // The sill clears the plinth.
    y0: Math.max(storey[0], 0.42),
    y1: storey[1],
    recess: isOld ? 0.16 : 0.3,
    depth: Math.max(1.2, Math.min(isBig ? 3.4 : 2.4, 0.35 * b.d)),
  }
  wallAround(chunk, plot, opening, storey[0], isOld ? colors.wood : mulc(W, 0.9))
  drawRoom(chunk, plot, opening, mapArt.stores!.cell(`in-${look.in}`, true)!, b.seed >>> 2)

  const frame = isOld
    ? colors.wood
    : isBig
      ? colors.steel
      : WOODEN_BOARDS.includes(look.board ?? '')
        ? WOODEN_FRAME
        : DOOR
  const width = isOld ? 1.5 : 1.8
  const room = Math.max(0, opening.z1 - width / 2 - 0.3)
  const door = { z: (((b.seed >>> 4) % 3) - 1) * 0.6 * room, width }
  drawDoor(chunk, plot, opening, door, isOld ? colors.wood : DOOR)
  glazing(chunk, plot, opening, door, frame, isOld ? OLD_GLAZING : isBig ? BIG_GLAZING : SHOP_GLAZING)

  const [, , board0, board1] = storey
  const board = look.board && mapArt.stores!.cell(`board-${look.board}`, look.lit)
  if (!name || !board || !board0 || !board1) return false
  const sign = { cell: board, look: look as ShopLook, name }
  hangBoard(chunk, plot, sign, board0 - 0.04, board1 + 0.05, !isOld)
  if (isOld) hangPlaque(chunk, plot, sign, door.z)
  return true
}

/** Piers and columns, and the thickness of the wall that one sees in the opening. */
function wallAround({ B }: Chunk, plot: Plot, opening: Opening, foot: number, color: Rgb): void {
  const { F, L2, xi, s } = plot
  const { z0, z1, y0, y1, recess } = opening
  front(B, plot, 0, 0, foot, y1, -L2, z0, color)
  front(B, plot, 0, 0, foot, y1, z1, L2, color)
  const bays = Math.max(1, Math.round((z1 - z0) / 7))
  for (let i = 1; i < bays; i++) {
    const z = z0 + ((z1 - z0) * i) / bays
    front(B, plot, -recess, 0, y0, y1, z - 0.22, z + 0.22, color, ROAD | ENDS)
  }
  const xg = xi + s * recess
  const at = (x: number, y: number, z: number) => fp(F, x, y, z)
  const flat = (y: number, out: typeof UP, shade: number) =>
    B.quad(at(xi, y, z0), at(xi, y, z1), at(xg, y, z1), at(xg, y, z0), out, mulc(color, shade))
  flat(y1, DOWN, 0.62)
  flat(y0, UP, 0.8)
  for (const [z, dir] of [
    [z0, 1],
    [z1, -1],
  ]) {
    B.quad(at(xi, y0, z), at(xg, y0, z), at(xg, y1, z), at(xi, y1, z), fz(F, dir), mulc(color, 0.78))
  }
}

interface Door {
  /** its middle */
  z: number
  width: number
}

function drawDoor({ B }: Chunk, plot: Plot, { y0, y1, recess }: Opening, { z, width }: Door, color: Rgb): void {
  const top = y0 + Math.min(2.45, y1 - y0 - 0.3)
  const half = width / 2
  /** Flat pieces that face the road, so many metres before the glass. */
  const strip = (low: number, high: number, from: number, to: number, c = color, out = 0.05) =>
    front(B, plot, out - recess, out - recess, low, high, z + from, z + to, c)
  strip(y0, top + 0.09, -half - 0.08, -half)
  strip(y0, top + 0.09, half, half + 0.08)
  strip(top, top + 0.09, -half, half)
  strip(y0, top, -0.025, 0.025)
  strip(y0, y0 + 0.12, -half, half)
  for (const side of [-0.1, 0.1]) strip(y0 + 0.85, y0 + 1.4, side - 0.02, side + 0.02, colors.steel, 0.09)
  front(B, plot, -recess, 0.5, -0.05, y0 + 0.012, z - half - 0.2, z + half + 0.2, STEP, ROAD | TOP | ENDS)
}

interface Glazing {
  /** m between mullions, and how wide they are */
  step: number
  mullion: number
  /** height of the transom above the sill, and of the kick rail */
  transom: number
  kick: number
}

const SHOP_GLAZING: Glazing = { step: 1.9, mullion: 0.06, transom: 2.3, kick: 0.32 }
const OLD_GLAZING: Glazing = { step: 1.2, mullion: 0.08, transom: 2.3, kick: 0.55 }
const BIG_GLAZING: Glazing = { step: 2, mullion: 0.06, transom: 2.9, kick: 0 }

function glazing({ B }: Chunk, plot: Plot, opening: Opening, door: Door, color: Rgb, style: Glazing): void {
  const { z0, z1, y0, y1, recess } = opening
  const strip = (low: number, high: number, from: number, to: number) =>
    front(B, plot, 0.045 - recess, 0.045 - recess, low, high, from, to, color)
  strip(y1 - 0.1, y1, z0, z1)
  const frameHalf = door.width / 2 + 0.08
  for (const [from, to] of [
    [z0, door.z - frameHalf],
    [door.z + frameHalf, z1],
  ]) {
    if (to - from < 0.1) continue
    if (style.kick)
      front(B, plot, -recess - 0.04, 0.04 - recess, y0, y0 + style.kick, from, to, color, ROAD | TOP | ENDS)
    else strip(y0, y0 + 0.1, from, to)
  }
  if (y1 - y0 > 2.7) strip(y0 + style.transom, y0 + style.transom + 0.07, z0, z1)
  const parts = Math.max(1, Math.round((z1 - z0) / style.step))
  for (let i = 1; i < parts; i++) {
    const z = z0 + ((z1 - z0) * i) / parts
    if (Math.abs(z - door.z) > frameHalf + 0.3) strip(y0, y1, z - style.mullion / 2, z + style.mullion / 2)
  }
}
