// What stands out from a building's walls: plinth, cornice, glazing bars, canopy, balconies, fins and lanterns.

import { type Building, hasShop } from '../../../world/street/building-record'
import { mulc, type Rgb } from '../../geometry'
import { colors } from '../../look/colors'
import { cyl, ENDS, TOP, ZN } from '../../shapes'
import type { Chunk } from '../chunk'
import { wallColor } from '../palettes'
import { front, isWalked, type Plot, PROUD, part, ROAD } from './building-frame'
import type { Tier } from './buildings'
import { groundFloor } from './facade-bands'

/**
 * These styles count as shops even when `hasShop` says no: their layers glaze the ground floor
 * without asking it.
 */
const SHOP_KINDS = ['mart', 'podium', 'mall']
/** m, top of the glass that bars divide */
const GLASS_TOP: Record<string, number> = { office: 4.5, mall: 5.2 }

const LANTERN: Rgb = [0.8, 0.09, 0.03]
/** Its candle shines out below. */
const LANTERN_FOOT: Rgb = [1, 0.42, 0.14]

/** `hasStore`: a storefront brings a frame of its own. */
export function buildingDetail(chunk: Chunk, b: Building, plot: Plot, tier: Tier | null, hasStore: boolean): void {
  if (b.st === 'frame') return
  const { B } = chunk
  const { L2 } = plot
  const W = wallColor(b.col)
  const isShop = hasShop(b) || SHOP_KINDS.includes(b.st)
  // With a tier the lower walls end at `tier.at`, so the first cornice, the fins and the balconies
  // go by that height. A second cornice then follows the tier's own plan at `b.h`.
  const h = tier?.at ?? b.h
  plinth(chunk, b, plot, W)
  cornice(B, b, plot, h, W)
  if (tier) cornice(B, b, tier, b.h, W)
  if ((isShop || b.st === 'office') && !hasStore) glazingBars(B, plot, GLASS_TOP[b.st] ?? 2.8)
  // Canopy and balconies want different values, 0 and 1, of the same two seed bits, so no building
  // gets both.
  if (isShop && b.st !== 'mall' && L2 > 4 && (b.seed & 3) === 0) {
    const half = Math.min(3.6, L2 - 0.4)
    front(B, plot, 0, 0.56, 2.75, 2.88, -half, half, mulc(W, 0.65), PROUD)
  }
  if (b.st === 'resi' && L2 > 4 && (b.seed & 3) === 1) balconies(B, groundFloor(b), h, plot, W)
  if (b.st === 'office' && L2 > 5 && b.seed % 2 === 0) {
    // Without a tier the fins end where the office's windows do: from 4.5 up to 28.5 on a building
    // of 30 m.
    const top = h - (tier ? 1 : 1.5)
    for (const z of [-0.7 * L2, 0.7 * L2]) front(B, plot, 0, 0.035, 4.5, top, z - 0.09, z + 0.09, colors.steel)
  }
}

type Buffer = Chunk['B']

function plinth(chunk: Chunk, b: Building, plot: Plot, W: Rgb): void {
  const { L2, xi, xo, s } = plot
  const end = L2 + 0.012
  const color = mulc(W, 0.64)
  front(chunk.B, plot, 0, 0.012, 0.15, 0.42, -end, end, color)
  // The near end is left out under the same condition as in `shell`, so plinth and wall appear
  // together there.
  part(chunk.B, plot, xi - s * 0.012, xo, 0.15, 0.42, -end, end, color, null, b.hid && !isWalked(chunk) ? ZN : ENDS)
}

function cornice(B: Buffer, b: Building, plot: Plot, top: number, W: Rgb): void {
  const [out, drop] = b.st === 'old' ? [0.22, 0.24] : [0.16, 0.14]
  const end = plot.L2 + 0.08
  front(B, plot, -0.05, out, top - drop, top + 0.08, -end, end, mulc(W, 0.83), PROUD)
}

function glazingBars(B: Buffer, plot: Plot, top: number): void {
  const { L2 } = plot
  // Half a length of 13 gives three parts and bars at -4.33 and 4.33. Below 8 there is one part
  // and no bar.
  const parts = Math.min(4, Math.max(1, Math.floor(L2 / 4)))
  for (let i = 1; i < parts; i++) {
    const z = -L2 + (i * 2 * L2) / parts
    front(B, plot, 0, 0.027, 0.42, top, z - 0.035, z + 0.035, colors.pole2)
  }
}

function balconies(B: Buffer, ground: number, h: number, plot: Plot, W: Rgb): void {
  const z = 0.25 * plot.L2
  const piece = (out: number, y0: number, y1: number, color: Rgb, faces: number) =>
    front(B, plot, 0, out, y0, y1, z - 1.05, z + 1.05, color, faces)
  for (let floor = 0; floor < 2; floor++) {
    const y = ground + 0.42 + 3 * floor
    // Keeps the rail below the plain band at the top. With `ground` 1.2 the floors lie at 1.62 and
    // 4.62, so a height of 6.5 has room for the first alone.
    if (y + 1.05 >= h - 1.2) return
    piece(0.55, y, y + 0.12, mulc(W, 0.83), PROUD)
    piece(0.55, y + 0.12, y + 0.86, mulc(W, 0.93), ROAD | ENDS)
    piece(0.565, y + 0.86, y + 0.92, colors.steel, ROAD | ENDS | TOP)
  }
}

/** A row under the eaves of an old house. */
export function lanterns({ B }: Chunk, { h }: Building, plot: Plot): void {
  const { F, L2, xi, s } = plot
  const x = xi - s * 0.45
  // For `L2` = 5 they hang at 3.4, 0.2 and -3; at 1.3 or less there are none. Being 0.45 out from
  // the wall keeps them under the eaves of `oldRoof`, which reach 0.6.
  for (let z = L2 - 1.6; z > -L2 + 1; z -= 3.2) {
    cyl(B, F, x, h - 1.25, z, 0.02, 0.25, 0.14, 5, colors.red, LANTERN_FOOT)
    cyl(B, F, x, h - 1.11, z, 0.25, 0.2, 0.46, 5, colors.red, LANTERN)
    front(B, plot, 0.43, 0.47, h - 0.65, h - 0.1, z - 0.02, z + 0.02, colors.dark, ROAD | ENDS)
  }
}
