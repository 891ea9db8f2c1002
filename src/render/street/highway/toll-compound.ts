// The yard of a toll station, left of the plaza: office, canteen, flags, parked cars and trees behind a low wall.

import { cellChance } from '../../../core/hash'
import { PLAZA } from '../../../world/highway/plaza-outline'
import type { RoadsideKinds } from '../../../world/roadside-objects'
import { type Frame, lin, type Rgb } from '../../geometry'
import { text } from '../../look/atlases/text-atlas'
import { colors } from '../../look/colors'
import { box, CLOSED, cyl, textQ, XP, ZP } from '../../shapes'
import type { Chunk } from '../chunk'
import type { Span } from '../faces'
import { drawTree } from '../greenery/trees'
import { GH } from '../ground'
import { drawParked } from './parked-cars'

const YARD = lin('#a9a69e')
const OFFICE = lin('#ecebe6')
const TRIM = lin('#d9d5cb')
const NAME_INK = lin('#1d5fae')
const FLAGS = [lin('#c4302b'), colors.red, lin('#2f6fb3')]

/** m left of the centre line: the wall towards the road, and the far one */
const NEAR = 22.55
const BACK = 57.55
const FLOOR = 0.02

/** A box by its distances to the left, its heights, and its positions in the station's frame. */
type Block = (left: Span, y: Span, z: Span, color: Rgb, glow?: Rgb, faces?: number) => void

export function tollCompound(chunk: Chunk, F: Frame, { z: bar, name }: RoadsideKinds['toll']): void {
  const block: Block = ([near, far], y, z, color, glow, faces) =>
    box(chunk.B, F, -far, -near, ...y, ...z, color, glow, faces)
  block([NEAR, BACK], [GH, FLOOR], [-40, 24], YARD)
  block([PLAZA.edgeR(-32) + 0.3, NEAR], [GH, FLOOR], [-32, -26], colors.hwRoad)
  walls(block)
  office(block)
  textQ(chunk.T, F, text.cell(name), -47.45, -38.65, 11.9, 14.1, 10.12, NAME_INK)
  block([41.55, 53.55], [0, 4.2], [14, 22], TRIM)
  block([41.35, 53.75], [4.2, 4.5], [13.8, 22.2], colors.roofRed)
  FLAGS.forEach((color, k) => {
    const z = 13 + 2.6 * k
    cyl(chunk.B, F, -28.55, FLOOR, z, 0.07, 0.05, 11.5, 6, colors.steel)
    block([28.53, 28.57], [9.6, 11.2], [z - 2.3, z - 0.05], color)
  })
  for (let k = 0; k < 5; k++) {
    drawParked(chunk, { z: bar + 34 - 5.5 * k, u: -30.05, col: (Math.round(bar) >>> k) % 9, truck: k === 4 })
  }
  for (let z = -36; z <= 20; z += 8) if (z !== -28) drawTree(chunk, { z: bar - z, u: -24.75, k: cellChance(z, 3) })
  for (let z = -34; z <= 16; z += 10) drawTree(chunk, { z: bar - z, u: -61.55, big: 1.2, k: cellChance(z, 5), sp: 1 })
}

/** With a gate towards the road; open towards approaching traffic. */
function walls(block: Block): void {
  const height: Span = [FLOOR, 1.1]
  block([NEAR, NEAR + 0.25], height, [-40, -33], TRIM)
  block([NEAR, NEAR + 0.25], height, [-25, 24], TRIM)
  block([NEAR, BACK], height, [-40, -39.75], TRIM)
  block([BACK - 0.25, BACK], height, [-40, 24], TRIM)
}

function office(block: Block): void {
  const { glass, glassN } = colors
  block([36.05, 50.05], [0, 11.4], [-22, 10], OFFICE)
  block([35.95, 50.15], [11.4, 12], [-22.1, 10.1], TRIM)
  for (const y of [0.9, 4.5, 8.1]) {
    block([36.02, 36.05], [y, y + 1.7], [-21, 9], glass, glassN, XP)
    block([37.05, 49.05], [y, y + 1.7], [10, 10.03], glass, glassN, ZP)
  }
  block([33.85, 36.05], [3, 3.25], [-8, -2], TRIM, undefined, CLOSED)
  for (const z of [-7.6, -2.4]) block([34.15, 34.35], [0, 3], [z - 0.1, z + 0.1], colors.steel)
}
