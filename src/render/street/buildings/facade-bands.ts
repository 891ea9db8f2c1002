// The walls of buildings: horizontal bands from the ground up, plain or with windows.

import { type Building, hasShop } from '../../../world/street/building-record'
import { fpInto, fx, fz, mulc, type Rgb, scratch, type Vec3 } from '../../geometry'
import { facade } from '../../look/atlases/facade-atlas'
import type { FacadeStyle } from '../../look/atlases/facade-styles'
import { LIGHTS } from '../../look/atlases/window-lights'
import { colors } from '../../look/colors'
import { SHOP_STOREY } from '../../look/shaders/facade-patch'
import type { Chunk } from '../chunk'
import { glassColor, shopColor, wallColor } from '../palettes'
import { isWalked, type Plot } from './building-frame'

export interface Band {
  /** m above the road */
  from: number
  to: number
  /** a plain colour, or windows */
  paint: Rgb | FacadeStyle
  glow?: Rgb
}

/** m: walls reach this far into the ground, so that no building floats on a slope */
const FOUNDATION = -3
/** m: less height than this shows no windows */
const WINDOWS = 0.4
/** m: more wood than this is a storey, with windows */
const WOODEN_STOREY = 1

/** A band's top and paint; it begins where the one before it ends. */
type Layer = readonly [top: number, paint: Rgb | FacadeStyle, glow?: Rgb]

const { glass, glassN, wood, dark, white, concrete } = colors
const LIT: Rgb = [1, 1, 1]

const CURTAIN_WALLS: readonly FacadeStyle[] = ['office', 'fins']
const OPEN_LATE: readonly FacadeStyle[] = ['mall', 'podium']

/** The record's own windows where the atlas has them, else the kind's. */
const windows = ({ fac }: Building, own: FacadeStyle): FacadeStyle => (fac && facade.has(fac) ? fac : own)

/** Any brighter at night, and a shop's strip would outshine its own letters. */
const sign = (b: Building, top: number, glow = 0.6): Layer => [top, shopColor(b.sc), mulc(shopColor(b.sc), glow)]

/** The glow of a mall's, which is five times as tall. */
const LARGE_SIGN = 0.25

/** A glazed ground floor with the strip for the shop's name. */
const shopFront = (b: Building, W: Rgb, glassTop: number, wallTop: number, signTop: number): Layer[] => [
  [0.25, mulc(W, 0.72)],
  [glassTop, glass, glassN],
  [wallTop, W],
  sign(b, signTop),
]

const factory = (b: Building, W: Rgb): Layer[] => [
  [0.4, mulc(W, 0.72)],
  [1.6, W],
  [b.h - 1.4, windows(b, 'factory')],
  [b.h, mulc(W, 0.72)],
]

const LAYERS: Record<string, (b: Building, W: Rgb) => Layer[]> = {
  shop: (b, W) => [
    ...shopFront(b, W, 3.05, 3.15, 4.05),
    [4.2, W],
    [b.h - 0.8, windows(b, 'shop')],
    [b.h, mulc(W, 0.72)],
  ],
  resi(b, W) {
    const ground = groundFloor(b)
    const low: Layer[] = hasShop(b) ? [...shopFront(b, W, 3.05, 3.15, 4), [ground, W]] : [[ground, mulc(W, 0.86)]]
    return [...low, [b.h - 1.2, windows(b, b.seed % 2 ? 'resiB' : 'resi')], [b.h, mulc(W, 0.86)]]
  },
  old(b, W) {
    const low: Layer[] = hasShop(b)
      ? [[0, mulc(W, 0.72)], [2.8, glass, glassN], [2.85, wood], sign(b, 3.25)]
      : [
          [0.3, mulc(W, 0.72)],
          [2.8, wood],
        ]
    return [...low, [3.3, W], [b.h, 'old']]
  },
  office: (b, W) => [
    [0.2, dark],
    [4.5, glass, glassN],
    [b.h - 1.5, windows(b, 'office')],
    [b.h, mulc(W, 0.55)],
  ],
  podium: (b, W) => [...shopFront(b, W, 4.2, 4.3, 5.1), [5.2, W], [b.h - 0.8, 'podium'], [b.h, mulc(W, 0.72)]],
  mall: (b, W) => [
    [0.3, dark],
    [5.2, glass, glassN],
    [6, W],
    [b.h - 7, 'mall'],
    [b.h - 6.5, W],
    sign(b, b.h - 2.2, LARGE_SIGN),
    [b.h - 1.9, W],
    [b.h - 1.5, white, LIT],
    [b.h, mulc(W, 0.72)],
  ],
  mart: (b, W) => [...shopFront(b, W, 3, 3.1, 3.9), [b.h, W]],
  frame: b => [
    [0.4, concrete],
    [b.h, 'frame'],
  ],
}

/** m, top of a residential block's ground floor */
export const groundFloor = (b: Building): number => b.gf ?? (hasShop(b) ? 4 : 1.2)

/** The bands of a building, from below the ground to its top, without gap or overlap. */
export function bandsOf(b: Building): Band[] {
  const W = wallColor(b.col)
  const layers = b.form === 'factory' ? factory(b, W) : (LAYERS[b.st]?.(b, W) ?? [[b.h, W] satisfies Layer])
  let from = FOUNDATION
  const bands = layers.map(([to, paint, glow]): Band => {
    const band = { from, to, paint: typeof paint === 'string' && to - from <= WINDOWS ? W : paint, glow }
    from = to
    return band
  })
  return clipBands(bands, FOUNDATION, b.h)
}

/** What of the bands lies between two heights. Where two overlap the later wins: parapets stay when floors give way. */
export function clipBands(bands: readonly Band[], low: number, high: number): Band[] {
  const kept: Band[] = []
  for (const band of bands) {
    const from = Math.max(low, band.from)
    const to = Math.min(high, band.to)
    if (to <= from) continue
    for (let last = kept.at(-1); last && last.to > from; last = kept.at(-1)) {
      last.to = from
      if (last.to > last.from) break
      kept.pop()
    }
    kept.push({ ...band, from, to })
  }
  return kept
}

/** The walls of one prism. `noGlass` leaves the road face open where a storefront is set in. */
export function shell(
  chunk: Chunk,
  b: Building,
  plot: Plot,
  bands: readonly Band[],
  back: boolean,
  noGlass = false,
): void {
  const { F, L2, xi, xo, s } = plot
  const near = !b.hid || isWalked(chunk)
  for (const band of bands) {
    const wall = (x0: number, z0: number, x1: number, z1: number, out: Vec3) =>
      drawBand(chunk, b, band, plot, x0, z0, x1, z1, out)
    if (!noGlass || band.paint !== glass) wall(xi, -L2, xi, L2, fx(F, -s))
    if (near) wall(xi, L2, xo, L2, fz(F, 1))
    wall(xi, -L2, xo, -L2, fz(F, -1))
    if (back) wall(xo, -L2, xo, L2, fx(F, s))
  }
}

const corners = [scratch(), scratch(), scratch(), scratch()] as const

/** One face of a band: from (x0, z0) to (x1, z1) in the building's frame. */
export function drawBand(
  { B, F: windowed }: Chunk,
  { col, seed }: Pick<Building, 'col' | 'seed'>,
  { from, to, paint, glow }: Band,
  { F }: Plot,
  x0: number,
  z0: number,
  x1: number,
  z1: number,
  out: Vec3,
): void {
  const a = fpInto(corners[0], F, x0, from, z0)
  const b = fpInto(corners[1], F, x1, from, z1)
  const c = fpInto(corners[2], F, x1, to, z1)
  const d = fpInto(corners[3], F, x0, to, z0)
  const length = Math.hypot(x1 - x0, z1 - z0)
  // A tile shows four bays of four storeys. Whole bays and storeys set a building's windows off from its neighbours', and
  // whole bays fill a wall, or its corners would cut through windows. Whole tiles change the panes' lights alone.
  const windows = (style: FacadeStyle, low: number, storeys: number, wall = wallColor(col)) => {
    const isTower = CURTAIN_WALLS.includes(style)
    const zone = isTower ? LIGHTS.towers : style === 'frame' ? LIGHTS.open : 0
    const tiles = style === 'frame' ? 0 : (((seed >>> 4) + Math.floor(from)) % 14) + (x0 === x1 ? 0 : 7)
    const left = zone + 4 * tiles + (seed % 4)
    const bays = Math.max(1, Math.round(length / facade.styles[style][1]))
    const [u0, v0, u1, v1] = [left, low, left + bays, low + storeys].map(n => n / 4)
    const color = isTower ? glassColor(col) : wall
    windowed.quad(a, b, c, d, out, color, null, [u0, v0, u1, v0, u1, v1, u0, v1], facade.rect(style))
  }
  const floor = (seed >>> 2) % 4
  if (typeof paint === 'string') {
    const low = OPEN_LATE.includes(paint) ? LIGHTS.late : 4 * ((seed >>> 9) % 16)
    const storeys = (to - from) / facade.styles[paint][2]
    // A mall has few storeys: whole ones, and windows in the lowest.
    if (paint === 'mall') windows(paint, low + (floor | 1), Math.round(storeys) || storeys)
    else windows(paint, low + floor, storeys)
  } else if (paint === glass) windows('podium', SHOP_STOREY, 1)
  else if (paint === wood && to - from > WOODEN_STOREY) windows('old', seed % 4, 1, wood)
  else B.quad(a, b, c, d, out, paint, glow)
}
