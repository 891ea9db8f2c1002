// The landmarks by the water: a fishing port, and a lake with a pagoda.

import { rng } from '../../../core/random'
import { Fr, type Frame, fp, lin } from '../../geometry'
import { colors } from '../../look/colors'
import { CLOSED, ENDS, XN, XP } from '../../shapes'
import type { Chunk } from '../chunk'
import { around } from '../faces'
import { mound } from '../greenery/hills'
import { drawTree } from '../greenery/trees'
import { GH } from '../ground'
import { WARNING } from '../palettes'
import { type Solids, solidsIn } from './landmark-solids'

/**
 * Builds the waterside scenery: `port` with its quay, cranes and boats, and `lake` with its hills,
 * pagoda and pavilion. Each makes its solids from the chunk and the frame, lays water and quay,
 * and passes the solids on to small helpers. Hills and trees need the chunk itself, because they
 * are drawn by the greenery code. Some of the colours are exported, and the quay's is used by the
 * airport and the railway station too.
 */
const { white, curb, steel, pole2, glass, hill1, hill2 } = colors
export const QUAY = lin('#b4b0a6')
export const SIGNAL_RED = lin('#c8463a')
export const ROOF_TILE = lin('#4a4f57')
export const LACQUER = lin('#a8322b')
const GOLD = lin('#d8a640')
const CRANE = lin('#2f6fb3')
const CRANE_CABIN = lin('#e9e7df')
const HULL = lin('#2c5b8c')
const CONTAINERS = ['#ae6c4c', '#345f73', '#c9a23f', '#5d8a54', '#8a3d3d'].map(lin)

export function port(chunk: Chunk, F: Frame): void {
  const solids = solidsIn(chunk.B, F)
  const { block } = solids
  solids.water([92, 230], [-98, -30])
  block([38, 92], [GH, 0.4], [-100, -40], QUAY)
  block([38, 40], [0.4, 0.55], [-100, -40], curb)
  block([91.4, 92], [0.4, 0.65], [-100, -40], curb)
  containers(solids)
  for (const z of [-58, -86]) crane(solids, z)
  block([166, 172], [GH, 1.2], [-96, -56], QUAY)
  lighthouse(solids)
  // The lighthouse's point of light, inside the lantern, which runs from 22.8 to 25.
  chunk.pts.push(...solids.p(169, 24, -92))
  for (let k = 0; k < 4; k++) boat(solids, k)
}

function containers({ block }: Solids): void {
  for (let k = 0; k < 4; k++) {
    for (let j = 0; j < 3; j++) {
      const [x, z] = [44 + 3.1 * k, -48 - 15 * j]
      // The height of a stack follows from its place, so the port looks the same whenever it is
      // built. For k = 2, j = 1 the sum is 17, and 17 % 3 = 2 gives levels 0 to 2: three
      // containers, up to 0.4 + 3 * 2.6 = 8.2 m.
      for (let level = 0; level <= (7 * k + 3 * j) % 3; level++) {
        const y = 0.4 + 2.6 * level
        block([x, x + 2.6], [y, y + 2.6], [z - 12, z], CONTAINERS[(k + j + level) % CONTAINERS.length])
      }
    }
  }
}

/**
 * `c` is the crane's middle along z. The legs at x 78 and 90 stand on the quay, which ends at 92,
 * while the boom reaches out to 126 over the water.
 */
function crane({ block }: Solids, c: number): void {
  for (const x of [78, 90]) {
    for (const z of [c - 7, c + 7]) block(around(x, 0.6), [0.4, 30], around(z, 0.6), CRANE)
    block(around(x, 0.8), [0.4, 1.1], around(c, 8), steel)
  }
  for (const z of [c - 7, c + 7]) block([77.4, 90.6], [17, 18], around(z, 0.6), CRANE)
  block([78, 90], [18, 19], around(c, 7.6), CRANE, CLOSED)
  block([74, 126], [30, 32], around(c, 1.2), CRANE, CLOSED)
  block([82, 87], [32, 37], around(c, 3), SIGNAL_RED, CLOSED)
  block([83.5, 85.5], [26, 30], around(c, 1.5), CRANE_CABIN, CLOSED)
  // The ropes hang from the boom's underside at 30 to the top of the yellow spreader at 12.
  for (const z of [c - 0.8, c + 0.8]) block(around(108, 0.05), [12, 30], around(z, 0.04), pole2)
  block([104, 112], [11.5, 12], around(c, 1.2), WARNING, CLOSED)
}

function lighthouse({ drum, closedCyl }: Solids): void {
  const at = [169, -92] as const
  for (let k = 0; k < 6; k++) {
    // Each ring starts with the radius at which the one below ends, so the shaft tapers without
    // steps. The last, k = 5, runs from 19.2 to 22.8, where the lantern begins.
    const [y, r] = [1.2 + 3.6 * k, 2.3 - 0.12 * k]
    drum({ at, y: [y, y + 3.6], r: [r, r - 0.12], sides: 10 }, k % 2 ? white : SIGNAL_RED)
  }
  drum({ at, y: [22.8, 25], r: [1.4, 1.4], sides: 8 }, glass, false, [1, 0.9, 0.6])
  closedCyl({ at, y: [25, 26.8], r: [1.8, 0.2], sides: 8 }, SIGNAL_RED)
}

function boat({ block, solidPlan }: Solids, k: number): void {
  // The boats lie 13 m apart in two rows: even ones at z -38, odd ones at -64.
  const [x, z] = [108 + 13 * k, k % 2 ? -64 : -38]
  // biome-ignore format: an outline
  solidPlan([[x, z - 6], [x + 1.7, z - 3.8], [x + 1.7, z + 4.5], [x - 1.7, z + 4.5], [x - 1.7, z - 3.8]], [GH, 1.4], k % 2 ? HULL : white)
  block(around(x, 1.2), [1.4, 3.2], [z - 1, z + 2.5], white)
  block(around(x, 1.23), [2.1, 2.8], [z - 1.03, z + 2.53], glass, XP | XN | ENDS, colors.glassN)
  block(around(x, 0.08), [3.2, 6.5], [z - 0.5, z - 0.3], pole2)
}

/** Middle, half width, height, half depth, and whether it is of the darker green. */
export type Hill = readonly [x: number, z: number, w: number, h: number, d: number, isDark: boolean]

export function hills({ B }: Chunk, F: Frame, seed: number, all: readonly Hill[]): void {
  // One random sequence serves the whole list in order. Putting in or moving a hill can change the
  // shapes of those after it.
  const random = rng(seed)
  for (const [x, z, w, h, d, isDark] of all) {
    mound(B, Fr(fp(F, x, 0, z), F.rx, F.rz), { w, h, d }, isDark ? hill2 : hill1, random)
  }
}

export function lake(chunk: Chunk, F: Frame, bar: number): void {
  const solids = solidsIn(chunk.B, F)
  const { block } = solids
  solids.water([44, 190], [-98, -44])
  block([38, 44], [GH, 0.35], [-100, -40], QUAY)
  // The kerb is in two pieces: the gap from z -60 to -50 is where the pavilion's platform leads
  // out over the water.
  block([43.5, 44], [0.35, 0.6], [-100, -60], curb)
  block([43.5, 44], [0.35, 0.6], [-50, -40], curb)
  hills(chunk, F, 7311, [
    [150, -72, 54, 64, 33, true],
    [215, -66, 62, 46, 40, false],
    [98, -80, 27, 24, 20, false],
  ])
  pagoda(solids)
  pavilion(solids)
  // Trees take the road's coordinates, not the frame's. `bar + 64` is 64 m beyond the barrier,
  // which is z -64 in the frame, and u 40 and 42 lie on the quay (38 to 44).
  for (let k = 0; k < 6; k++) drawTree(chunk, { z: bar + 64 + 6 * k, u: k % 2 ? 42 : 40, big: 1.1, k: 0.35 + 0.08 * k })
}

function pagoda({ block, hip, drum }: Solids): void {
  const at = [98, -80] as const
  const [x, z] = at
  const [foot, storey, storeys] = [9, 3.3, 5]
  for (let k = 0; k < storeys; k++) {
    // Each storey is 0.45 m narrower on every side than the one below: the half width goes from
    // 3.4 down to 1.6.
    const [y, r] = [foot + storey * k, 3.4 - 0.45 * k]
    block(around(x, r), [y, y + storey], around(z, r), white)
    block(around(x, 0.45), [y + 0.7, y + 2.1], around(z, r + 0.04), colors.dark, ENDS, colors.glassN)
    hip(at, r + 1.1, y + 2.7, 1, ROOF_TILE)
  }
  // 9 + 3.3 * 5 - 0.6 = 24.9, the height at which the topmost roof starts. The spire's foot is
  // thus hidden inside that roof.
  const y = foot + storey * storeys - 0.6
  drum({ at, y: [y, y + 3.2], r: [0.35, 0.05], sides: 6 }, GOLD)
}

function pavilion({ block, hip }: Solids): void {
  block([38, 53], [GH, 0.5], [-61, -49], QUAY)
  for (const side of [-2, 2]) {
    for (const z of [-57, -53]) block(around(49 + side, 0.15), [0.5, 3.6], around(z, 0.15), LACQUER)
    // These two beams run along z, the pair below across them, so that the four posts carry a
    // closed square under the roof.
    block(around(49 + side, 0.18), [3.2, 3.6], [-57, -53], LACQUER, CLOSED)
    block([47, 51], [3.2, 3.6], around(-55 + side, 0.18), LACQUER, CLOSED)
  }
  hip([49, -55], 3.2, 3.6, 2.4, ROOF_TILE)
}
