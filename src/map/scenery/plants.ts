// Clumps of grass, flowers, rapeseed and, along a bank, reeds. A clump is one object: a long road carries few.

import { between } from '../../core/random'
import type { Sliced } from '../../core/sliced'
import type { Tuft } from '../../world/roadside-objects'
import { bothSides, type Countryside, type Verge } from './countryside'
import type { LayoutItem } from './items'
import { gauss } from './noise'

/** m: between two clumps; from the road's edge at least, on average and at most */
const FLORA = { every: [5, 12], near: 1.2, mean: 5, far: 22 } as const

/** Tiles of the plants' picture; three colours of flowers follow each other. */
const GRASS = 0
const FLOWERS = 1
const REEDS = 4
const RAPE = 5
/** m, by tile */
// biome-ignore format: one row
const HEIGHTS = [[0.9, 1.35], [0.7, 1], [0.7, 1], [0.7, 1], [1.6, 2.2], [0.9, 1.2]] as const

/** rad, in hundredths: a plant looks the same from behind */
const HALF_TURN = 314 / 100
const CLUMPS_PER_SLICE = 120

const hundredths = (value: number): number => Math.round(value * 100) / 100

export const roadFlora = (land: Countryside, rape: boolean): Sliced<LayoutItem[]> =>
  bothSides(land, 'flora', verge => grow(verge, rape))

function* grow(verge: Verge, rape: boolean): Sliced {
  const { R, side, from, c0, c1, noise, waterGap, blocked } = verge
  const flowering = noise(110, 0x2a71, 0x5e03)
  const colour = noise(230, 0x41c9, 0x6d15)
  const fields = noise(340, 0x1b8e, 0x7f42)
  const e0 = from + FLORA.near
  for (let c = c0 + R() * 5, k = 1; c < c1; c += between(R, FLORA.every), k++) {
    if (k % CLUMPS_PER_SLICE === 0) yield
    const water = waterGap(c)
    const isBank = water < FLORA.far + 6
    const count = 2 + Math.floor(R() * 4)
    const out = isBank ? water - FLORA.near - 1 - R() * 4 : Math.min(FLORA.far, -FLORA.mean * Math.log(1 - 0.98 * R()))
    if (out < 0) continue
    const u = side * (e0 + out)
    if (blocked(c, u, 2.5)) {
      R()
      continue
    }
    const isField = rape && fields(c) > 0.9
    const tileOf = (): number => {
      if (isBank && R() < 0.75) return REEDS
      if (isField) return R() < 0.85 ? RAPE : GRASS
      return flowering(c) > 0.62 && R() < 0.55 ? FLOWERS + Math.min(2, Math.floor(colour(c) * 3)) : GRASS
    }
    const p: Tuft[] = []
    for (let left = count + (isField ? 2 : 0); left > 0; left--) {
      const dz = hundredths(1.3 * gauss(R) * (isField ? 2.5 : 1))
      const du = hundredths(1.3 * gauss(R) * (isField ? 2 : 1))
      // A plant may cross a line that the middle of its clump keeps.
      const own = side * (u + du)
      if (own < e0 || own > from + waterGap(c + dz) - (isBank ? 0.8 : 3) || blocked(c + dz, u + du, 0.8)) continue
      const tile = tileOf()
      p.push([
        dz,
        du,
        tile,
        hundredths(between(R, HEIGHTS[tile])),
        hundredths(HALF_TURN * R()),
        hundredths(0.82 + 0.2 * R()),
      ])
    }
    if (p.length) verge.items.push({ o: { t: 'flora', z: c, u, p }, c0: c, c1: c, side })
  }
}
