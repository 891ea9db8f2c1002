// The roof over the pumps of an energy station.

import { C } from '../../../world/constants'
import type { BoxObject } from '../../../world/roadside-objects'
import { lin, type Rgb } from '../../geometry'
import { mark } from '../../light/marks'
import { text } from '../../look/atlases/text-atlas'
import { colors } from '../../look/colors'
import { BOT, textQ, WALLS } from '../../shapes'
import { across, bframe, part } from '../buildings/building-frame'
import type { Chunk } from '../chunk'
import { saPlanter } from '../greenery/planters'
import { drawTree } from '../greenery/trees'
import { shopColor } from '../palettes'

interface Canopy extends BoxObject {
  posts?: { u: number; z: number }[]
  /** "charge", "combo", or fuel */
  energyKind?: string
  /** of a bus route */
  busEnergy?: boolean
}

const ACCENT = lin('#ba453d')
const COLUMN = lin('#d6d9d5')
const LAMP: Rgb = [1, 0.98, 0.9]
/** what the lamps throw back: as bright as they are it was one white sheet above whoever fills up */
const CEILING: Rgb = [0.2, 0.192, 0.168]
/** m: a post any nearer to the middle would stand in a lane */
const POST_MIN = C.HALF + 0.35

export function canopy(chunk: Chunk, b: BoxObject): void {
  const { B } = chunk
  const { h0, h, d, u0, side, busEnergy, energyFallback } = b as Canopy
  const plot = bframe(chunk, b)
  const { L2 } = plot
  const [x0, x1] = across(plot)
  const isOwn = b.serviceArea || energyFallback || busEnergy || u0 < C.HALF
  const fascia = isOwn ? ACCENT : shopColor(b.sc)
  part(B, plot, x0, x1, h0 + 0.2, h, -L2, L2, colors.white)
  part(B, plot, x0, x1, h0, h0 + 0.2, -L2, L2, fascia, fascia, WALLS)
  part(B, plot, x0 - 0.12, x1 + 0.12, h0 + 0.18, h, L2 - 0.02, L2 + 0.12, ACCENT)
  part(B, plot, x0, x1, h0, h0, -L2, L2, colors.white, CEILING, BOT)
  for (const share of [0.25, 0.75]) {
    const x = x0 + share * (x1 - x0)
    part(B, plot, x - 0.16, x + 0.16, h0 - 0.08, h0, 1 - L2, L2 - 1, colors.white, LAMP, WALLS | BOT)
  }
  mark(chunk, 'shop', plot.F, x0, x1, L2)
  mark(chunk, 'low', plot.F, x0, x1, L2)
  for (const [x, z] of postPlaces(b, x0, x1, L2)) {
    part(B, plot, x - 0.16, x + 0.16, 0, h0, z - 0.16, z + 0.16, COLUMN)
    part(B, plot, x - 0.21, x + 0.21, 0, 0.65, z - 0.21, z + 0.21, ACCENT)
  }
  const x = (x0 + x1) / 2
  textQ(chunk.T, plot.F, text.cell(label(b)), x - 1.8, x + 1.8, h0 + 0.22, h - 0.04, L2 + 0.16, colors.white)
  if (busEnergy) greenery(chunk, (b.z0 + b.z1) / 2, side * (u0 + d + 3))
}

/** Where its posts stand in the frame of the canopy: the record's own places, else near the corners. */
function postPlaces(b: Canopy, x0: number, x1: number, L2: number): (readonly [x: number, z: number])[] {
  if (b.posts) return b.posts.map(({ u, z }) => [u, (b.z0 + b.z1) / 2 - z] as const)
  const places = [x0 + 0.45, x1 - 0.45].filter(x => Math.abs(x) > POST_MIN)
  return places.flatMap(x => [L2 - 1.8, 1.8 - L2].map(z => [x, z] as const))
}

function label({ energyKind, energyFallback }: Canopy): string {
  if (energyKind === 'charge') return '充电站'
  return energyKind === 'combo' || energyFallback ? '加油 · 充电' : '加油站'
}

function greenery(chunk: Chunk, middle: number, u: number): void {
  for (const dz of [-15, 0, 15]) {
    saPlanter(chunk, middle + dz, u)
    drawTree(chunk, { z: middle + dz, u: u + 2 * Math.sign(u), big: 0.9, k: 0.45, sp: dz ? 0 : 1 })
  }
}
