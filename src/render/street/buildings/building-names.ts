// The name over a shop, on the building's end for who approaches and on its road face for who passes, and a mall's screen.

import type { Building } from '../../../world/street/building-record'
import { fp, fz, lin, type Rgb } from '../../geometry'
import { text } from '../../look/atlases/text-atlas'
import { colors } from '../../look/colors'
import { artX, textQ } from '../../shapes'
import type { Chunk } from '../chunk'
import { depthAt, type Plot } from './building-frame'

/** m, lower and upper edge of the strip that carries the name */
const STRIP = {
  old: [2.85, 3.25],
  mart: [3.1, 3.9],
  resi: [3.15, 4],
  shop: [3.15, 4.05],
} as const

/** Two advertisements share a mall's screen. */
const SCREEN = [lin('#ff4f7b'), lin('#4fc3ff')] as const

/** `hasBoard`: a storefront has hung the name on the road face. */
export function drawName(chunk: Chunk, b: Building, plot: Plot, name: string, hasBoard: boolean): void {
  const cell = text.cell(name)
  const { F, L2, xi, s } = plot
  const middle = depthAt(plot, 0.5)
  const write = (width: number, y0: number) =>
    textQ(chunk.T, F, cell, middle - width / 2, middle + width / 2, y0, y0 + width / 4, L2 + 0.03, colors.white)
  if (b.st === 'mall') {
    if (b.hid) return
    write(Math.min(0.8 * b.d, 16), b.h - 6.4)
    mallScreen(chunk, b, plot, middle)
    return
  }
  if (!b.hid) {
    const [y0, y1] = STRIP[b.st as keyof typeof STRIP] ?? STRIP.shop
    const width = Math.min(4 * (y1 - y0), 0.9 * b.d)
    write(width, (y0 + y1) / 2 - width / 8)
  }
  const [y0, height] = b.st === 'old' ? [2.85, 0.4] : [3.15, 0.85]
  const width = Math.min(4 * height, 2 * L2 - 2)
  if (hasBoard || width <= 0.8) return
  const y = y0 + height / 2 - width / 8
  artX(chunk.T, F, xi - s * 0.03, L2 - 1.2 - width, L2 - 1.2, y, y + width / 4, -s, cell, colors.white)
}

function mallScreen({ B }: Chunk, { d, h }: Building, { F, L2 }: Plot, middle: number): void {
  const width = 0.56 * d
  const height = Math.min(0.56 * width, h - 14)
  if (height <= 0) return
  const at = (x: number, y: number) => fp(F, middle + (x * width) / 2, h - 7.4 - y * height, L2 + 0.02)
  const half = (x: number, y: number, color: Rgb) => B.tri(at(-1, 1), at(1, 0), at(x, y), fz(F, 1), color, color)
  half(1, 1, SCREEN[0])
  half(-1, 0, SCREEN[1])
}
