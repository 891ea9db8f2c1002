// The arrows painted in the lanes.
import { C } from '../../../world/constants'
import type { Direction, Intersection } from '../../../world/junction'
import { trafficTurnAllowed } from '../../../world/lanes'
import type { Segment } from '../../../world/segments'
import { UP } from '../../geometry'
import { colors } from '../../look/colors'
import type { Chunk } from '../chunk'
import { MARK_H } from '../ground'

/** Convex outlines, metres: right of the lane's middle, and forward. */
type Arrow = readonly (readonly (readonly [x: number, y: number])[])[]

// biome-ignore format: one outline a line
export const ARROWS = {
  S: [
    [[-0.15, 0.6], [0.15, 0.6], [0.15, 3], [-0.15, 3]],
    [[0.45, 3], [0, 4.4], [-0.45, 3]],
  ],
  L: [
    [[-0.15, 0.6], [0.15, 0.6], [0.15, 2.9], [-0.15, 2.9]],
    [[-0.15, 2.6], [0.15, 2.9], [-0.3, 3.35], [-0.6, 3.05]],
    [[-0.2, 3.6], [-0.95, 3.55], [-0.7, 2.85]],
  ],
  /** the bend of `L` beside the shaft of `S` */
  BRANCH: [
    [[-0.15, 1.9], [-0.15, 2.5], [-0.3, 2.65], [-0.6, 2.35]],
    [[-0.2, 2.9], [-0.95, 2.85], [-0.7, 2.15]],
  ],
} satisfies Record<string, Arrow>

/** Paints an arrow in the lane centred at `lane`; `flip` -1 turns left into right. */
export function laneArrow(chunk: Chunk, z: number, lane: number, arrow: Arrow, flip: 1 | -1 = 1): void {
  for (const outline of arrow) {
    const [first, ...rest] = outline.map(([x, y]) => chunk.P(z + y, lane + flip * x, MARK_H))
    for (let i = 1; i < rest.length; i++) chunk.B.tri(first, rest[i - 1], rest[i], UP, colors.line)
  }
}

/** The arrows before a junction: one for each lane, with all the ways that traffic may go from it. */
export function laneArrows(chunk: Chunk, s: Segment): void {
  const junction = chunk.world.nextInter(s.z) ?? expected(s)
  const lanes = [-C.LANE, 0, C.LANE]
  if (s.one && s.ow) lanes.unshift(-C.HALF - s.ow + C.LANE / 2, -2 * C.LANE)
  for (const lane of lanes) {
    const ways = trafficTurnAllowed(junction, lane)
    const turn = ways.includes('S') ? ARROWS.BRANCH : ARROWS.L
    if (ways.includes('S')) laneArrow(chunk, s.z, lane, ARROWS.S)
    if (ways.includes('L')) laneArrow(chunk, s.z, lane, turn)
    if (ways.includes('R')) laneArrow(chunk, s.z, lane, turn, -1)
  }
}

/** The junction to come, on scenery that is built before it. */
function expected({ arrowT, one }: Segment): Pick<Intersection, 'dir' | 'noL' | 'noS' | 'noR' | 'oneIn'> {
  const lacks = (way: Direction): boolean => arrowT === way
  return { dir: null, noS: lacks('S'), noL: lacks('L'), noR: lacks('R'), oneIn: one }
}
