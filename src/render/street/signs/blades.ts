// Signs that stick out from the fronts of houses: upright ones with a shop's name, small ones with an alley's.
import type { RoadsideKinds } from '../../../world/roadside-objects'
import { type Frame, fp, fz, lin, type Rgb } from '../../geometry'
import { text } from '../../look/atlases/text-atlas'
import { colors } from '../../look/colors'
import { mapArt } from '../../look/map-art'
import { box, textQ } from '../../shapes'
import type { Chunk } from '../chunk'
import { shopColor } from '../palettes'

type Blade = RoadsideKinds['blade']

/** The panel's place: lateral from x0 to x1, heights. */
interface Panel {
  x0: number
  x1: number
  h0: number
  h1: number
}

const LIT: Rgb = [0.9, 0.9, 0.85]
const FRAME = lin('#3a3d40')

export function drawBlade(chunk: Chunk, blade: Blade): void {
  const { z, side, u0, sc } = blade
  const F = chunk.frameAt(z, 0)
  const isAlley = sc < 0
  const near = side * (u0 - 0.15)
  const far = side * (u0 - (isAlley ? 1 : 1.3))
  const [h0, h1] = isAlley ? [2.6, 3.2] : [2.9, 5.9]
  const panel: Panel = { x0: Math.min(near, far), x1: Math.max(near, far), h0, h1 }
  const [b0, b1] = [Math.min(side * u0, near), Math.max(side * u0, near)]
  box(chunk.B, F, b0, b1, h1 - 0.4, h1 - 0.33, -0.03, 0.03, colors.pole2)
  if (isAlley) alleyName(chunk, F, panel, blade.text)
  else if (!blade.text || !bladeArt(chunk, F, panel, blade)) plainBlade(chunk, F, panel, blade)
}

function alleyName(chunk: Chunk, F: Frame, { x0, x1, h0, h1 }: Panel, name: string): void {
  const [x, y] = [(x0 + x1) / 2, (h0 + h1) / 2]
  box(chunk.B, F, x0, x1, h0, h1, -0.03, 0.03, colors.board)
  textQ(chunk.T, F, text.cell(name), x - 0.4, x + 0.4, y - 0.1, y + 0.1, 0.035, colors.white)
}

function plainBlade(chunk: Chunk, F: Frame, panel: Panel, { sc, text: name }: Blade): void {
  const { x0, x1, h0, h1 } = panel
  const color = shopColor(sc)
  box(chunk.B, F, x0, x1, h0, h1, -0.1, 0.1, color, color)
  box(chunk.B, F, x0 + 0.08, x1 - 0.08, h0 + 0.08, h1 - 0.08, 0.1, 0.105, colors.white, LIT)
  upright(chunk, F, panel, name, 0.2, 0.2, 0.11, color)
}

/** A shop's name, one character below the other, with margins to the panel's edges. */
function upright(chunk: Chunk, F: Frame, p: Panel, name: string, dx: number, dy: number, z: number, color: Rgb): void {
  const h = Math.min(4 * (p.x1 - p.x0 - dx), p.h1 - p.h0 - dy)
  const [x, y] = [(p.x0 + p.x1) / 2, (p.h0 + p.h1) / 2]
  textQ(chunk.T, F, text.cell(name, true), x - h / 8, x + h / 8, y - h / 2, y + h / 2, z, color)
}

/** In dressed districts the blade is a painted board; false where its picture is missing. */
function bladeArt(chunk: Chunk, F: Frame, panel: Panel, { hz, text: name }: Blade): boolean {
  const shop = hz ? mapArt.shop?.(name) : undefined
  const cell = shop && mapArt.stores?.cell(`board-${shop.board}`, shop.lit)
  if (!cell || !text.cell(name, true)) return false
  const { x0, x1, h0, h1 } = panel
  box(chunk.B, F, x0 - 0.05, x1 + 0.05, h0 - 0.05, h1 + 0.05, -0.08, 0.08, FRAME)
  // The grain of the board runs upwards.
  const [u, v, w, h] = cell
  const uv = [u, v + h, u, v, u + w, v, u + w, v + h]
  const board = chunk.stores
  for (const face of [1, -1]) {
    const at = (x: number, y: number) => fp(F, x, y, face * 0.085)
    board.quad(at(x0, h0), at(x1, h0), at(x1, h1), at(x0, h1), fz(F, face), colors.white, null, uv)
  }
  upright(chunk, F, panel, name, 0.22, 0.3, 0.092, lin(shop.ink))
  return true
}
