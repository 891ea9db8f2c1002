// What a district is built from.
import { frozen } from '../../core/frozen'
import type { Pose } from './geometry'

/** Widths on one side of the centre line, from the middle outwards. */
export interface RoadType {
  id: 'arterial' | 'street'
  car: number
  bike: number
  walk: number
  /** for cars, in one direction */
  lanes: number
  signal: boolean
}

export const TYPES: Readonly<Record<RoadType['id'], RoadType>> = frozen({
  arterial: { id: 'arterial', car: 7, bike: 2.5, walk: 4.5, lanes: 2, signal: true },
  street: { id: 'street', car: 3.5, bike: 0, walk: 3.5, lanes: 1, signal: false },
})

/** From the centre line to the kerb, and to the back of the sidewalk. */
export const asphalt = (type: RoadType): number => type.car + type.bike
export const corridor = (type: RoadType): number => type.car + type.bike + type.walk

/** A food street, a newer and an old compound behind fences, an open square, offices. */
export type Theme = 'food' | 'resi' | 'old' | 'plaza' | 'office'

export interface DistrictSpec {
  id: string
  seed: number
  /** where the north–south roads lie, from the west, and the east–west roads, from the north */
  xs: readonly number[]
  zs: readonly number[]
  ns: readonly RoadType['id'][]
  ew: readonly RoadType['id'][]
  roadNames?: { ns: readonly string[]; ew: readonly string[] }
  /** by column, then by row */
  blocks: readonly (readonly Theme[])[]
  blockNames?: readonly (readonly string[])[]
  /** depth of the buildings all around */
  outer: number
  start: Pose
}

export const CITY: DistrictSpec = frozen({
  id: 'linchuan',
  seed: 20261021,
  xs: [0, 130, 260, 390, 520],
  zs: [0, 110, 220, 330],
  ns: ['street', 'street', 'arterial', 'street', 'street'],
  ew: ['street', 'arterial', 'street', 'street'],
  roadNames: {
    ns: ['西园路', '文昌路', '落霞大道', '春风路', '东湖路'],
    ew: ['桂花街', '滨河大道', '和平路', '南湖路'],
  },
  blocks: [
    ['old', 'food', 'resi'],
    ['resi', 'food', 'old'],
    ['office', 'plaza', 'food'],
    ['resi', 'office', 'old'],
  ],
  blockNames: [
    ['和平里', '老街食集', '滨河雅苑'],
    ['锦绣家园', '长乐坊', '槐荫里'],
    ['北国中心', '落霞广场', '桥北夜市'],
    ['湖畔新居', '落霞大厦', '石桥里'],
  ],
  outer: 24,
  start: { x: 268.25, z: 165, yaw: Math.PI },
})

/** Four blocks to try things in. */
export const SANDBOX: DistrictSpec = frozen({
  id: 'sandbox',
  seed: 20261020,
  xs: [0, 130, 260],
  zs: [0, 110, 220],
  ns: ['street', 'arterial', 'street'],
  ew: ['street', 'arterial', 'street'],
  blocks: [
    ['food', 'old'],
    ['resi', 'office'],
  ],
  outer: 24,
  start: { x: 138.2, z: 165, yaw: Math.PI },
})
