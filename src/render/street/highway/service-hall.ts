// The hall of a highway's service area, always right of the road, with what stands in front of it.

import type { BoxObject } from '../../../world/roadside-objects'
import { lin } from '../../geometry'
import { text } from '../../look/atlases/text-atlas'
import { colors } from '../../look/colors'
import { artX, box, CLOSED, TOP, textQ, ZP } from '../../shapes'
import { bframe, front, type Plot, part, ROAD } from '../buildings/building-frame'
import type { Chunk } from '../chunk'
import { saPlanter } from '../greenery/planters'
import { drawTree } from '../greenery/trees'

const WALL = lin('#e4dfd1')
const ROOF = lin('#485d61')
const FRAME = lin('#c7cec7')
const GLAZING = lin('#27474a')
const BENCH = lin('#8a6950')
const BINS = [lin('#42725a'), lin('#3b737b')]

/**
 * `s` is the direction from the guests' side `xi` to the rear `xo`, so `xi - s * d` lies d metres
 * in front of the hall. The parts below keep to this sign.
 */
export function serviceHall(chunk: Chunk, b: BoxObject): void {
  const { B, T } = chunk
  const plot = bframe(chunk, b)
  const { F, L2, xi, xo, s } = plot
  const { h } = b
  // The walls end 0.4 m below the top, inside the roof slab, which begins at 0.65 m below it. With
  // h = 5 they reach 4.6 and the slab starts at 4.35, so no gap shows.
  part(B, plot, xi, xo, 0, h - 0.4, -L2, L2, WALL)
  part(B, plot, xi - s * 1.7, xo + s * 0.4, h - 0.65, h, -L2 - 0.6, L2 + 0.6, ROOF, null, CLOSED)
  front(B, plot, 0.2, 1.5, 0, 0.15, -L2, L2, colors.plaza, ROAD | TOP | ZP)
  hallFront(chunk, b, plot)
  nearEnd(chunk, plot)
  const x = (xi + xo) / 2
  textQ(T, F, text.cell('餐饮 · 卫生间'), x - 5.6, x + 5.6, 3.9, 5.1, L2 + 0.04, ROOF)
  artX(T, F, xi - s * 0.11, -4.5, 4.5, 4.3, 5.3, -s, text.cell('服务区'), ROOF)
  furniture(chunk, (b.z0 + b.z1) / 2, xi, s)
}

function hallFront({ B }: Chunk, { h }: BoxObject, plot: Plot): void {
  const { glass, glassN } = colors
  // Panes of 4.6 m repeat every 6 m, each with a post at its lower z edge. With L2 = 15 they are
  // centred on -12, -6, 0, 6 and 12.
  for (let z = -plot.L2 + 3; z < plot.L2 - 1; z += 6) {
    front(B, plot, 0, 0.02, 0.8, 3.45, z - 2.3, z + 2.3, GLAZING, ROAD, glassN)
    front(B, plot, -0.1, 0.08, 0.15, h - 0.65, z - 2.55, z - 2.3, FRAME, ROAD | ZP)
  }
  // The entrance stands out 5 cm against the 2 cm of the glazing, so it covers any pane behind it.
  front(B, plot, 0, 0.05, 0.15, 3.4, -1.5, 1.5, glass, ROAD, glassN)
  // The canopy reaches 0.1 m into the wall, which closes the joint.
  part(B, plot, plot.xi - plot.s * 2.7, plot.xi + plot.s * 0.1, 3.6, 3.95, -3.7, 3.7, ROOF, null, CLOSED)
}

function nearEnd({ B }: Chunk, plot: Plot): void {
  const { L2, xi, xo, s } = plot
  part(B, plot, xi, xo, 0.6, 3.3, L2, L2 + 0.02, GLAZING, colors.glassN, ZP)
  const depth = Math.abs(xo - xi)
  // Posts go from the front corner to the rear. A depth of 14 m gets five, the last exactly at
  // `xo`; a depth that 3.5 does not divide leaves the rear corner without one.
  for (let d = 0; d <= depth; d += 3.5) {
    const x = xi + s * d
    part(B, plot, x - 0.1, x + 0.1, 0.15, 3.45, L2 - 0.05, L2 + 0.08, FRAME)
  }
}

/** Benches, planters with trees, and bins; the guests' side of the hall lies at `xi`. */
function furniture(chunk: Chunk, middle: number, xi: number, s: number): void {
  const { B } = chunk
  const { pole2 } = colors
  for (const dz of [-18, 18]) {
    const F = chunk.frameAt(middle + dz, xi - s * 3)
    box(B, F, -0.5, 0.5, 0.46, 0.62, -1.4, 1.4, BENCH)
    // The factor `s` puts the backrest on the hall's side of the seat, so that guests look away
    // from the building.
    part(B, { F, s: 1 }, s * 0.35, s * 0.5, 0.62, 1.24, -1.4, 1.4, BENCH)
    for (const x of [-0.3, 0.3]) {
      for (const z of [-1, 1]) box(B, F, x - 0.06, x + 0.06, 0.12, 0.46, z - 0.06, z + 0.06, pole2)
    }
  }
  // Each planter and its pair of bins stand 3 m further along the road than a bench: -18 + 3 and
  // 18 + 3.
  for (const dz of [-15, 21]) {
    const [z, u] = [middle + dz, xi - s * 4.7]
    saPlanter(chunk, z, u)
    drawTree(chunk, { z, u, big: 0.85, k: 0.4 })
    const F = chunk.frameAt(z, xi - s * 2.625)
    BINS.forEach((color, i) => {
      // The lids are 0.64 m wide, so a spacing of 0.65 leaves 1 cm between them. Wider lids need a
      // wider spacing.
      const at = i * 0.65
      box(B, F, -0.275, 0.275, 0.1, 1.1, at - 0.26, at + 0.26, color)
      box(B, F, -0.375, 0.375, 1.1, 1.2, at - 0.32, at + 0.32, pole2)
    })
  }
}
