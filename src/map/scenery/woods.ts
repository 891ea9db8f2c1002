// Bands of woodland far from the road: flat silhouettes.

import { r1 } from '../../core/math'
import { between } from '../../core/random'
import type { Sliced } from '../../core/sliced'
import { bothSides, type Countryside, type Verge } from './countryside'
import type { LayoutItem } from './items'

/** m, but for `dense`: the noise from which there is wood */
const WOODS = { away: [58, 110], len: [40, 80], gap: [10, 45], h: [9, 14], dense: 0.32, water: 140 } as const
/** m between two looks for water and obstacles */
const CHECK = 10

export const roadWoods = (land: Countryside): Sliced<LayoutItem[]> => bothSides(land, 'woods', grow)

function* grow({ R, side, from, c0, c1, noise, waterGap, blocked, items }: Verge): Sliced {
  const presence = noise(420, 0x3c55, 0x6a19)
  const kinds = noise(900, 0x24d7, 0x58b3)
  for (let c = c0 + R() * 45; c < c1; c += between(R, WOODS.gap)) {
    const len = Math.round(between(R, WOODS.len))
    const u = side * (from + between(R, WOODS.away))
    const h = r1(between(R, WOODS.h))
    const checks = Array.from({ length: Math.ceil(len / CHECK) + 1 }, (_, k) => c + Math.min(k * CHECK, len))
    const grows =
      presence(c + len / 2) > WOODS.dense &&
      c + len < c1 &&
      checks.every(at => waterGap(at) >= WOODS.water && !blocked(at, u, 6))
    if (grows) {
      items.push({
        o: { t: 'wood', z: c, z1: c + len, u: r1(u), h, k: kinds(c) < 0.5 ? 0 : 1 },
        c0: c,
        c1: c + len,
        side,
      })
    }
    c += grows ? len : len / 2
  }
  yield
}
