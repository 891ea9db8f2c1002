import type { CrossCar } from '../sim/traffic/car'
import type { District } from './constants'
import type { RoadFrame } from './frames'
import type { Gore } from './highway/route'
import type { Corner } from './junction-shape'
import type { Segment } from './segments'

/** Left, straight on, right. */
export type Direction = 'L' | 'S' | 'R'

export const isTurn = (dir: Direction | null): dir is 'L' | 'R' => dir === 'L' || dir === 'R'

/** Whether the road turns at a junction. */
export const isTurned = (it: Intersection): it is Intersection & { dir: 'L' | 'R' } => isTurn(it.dir)

/** Where a junction lies: the centre of its stop line, heading along the entry road. Local x right, local y forward. */
export type JunctionFrame = RoadFrame

/** A signalled junction: six segments from the stop line to the far zebra. Metres of road position. */
export interface Intersection {
  /** a text on a bus line */
  id: number | string
  zStop: number
  /** start of the interior, 5 m after the stop line */
  zStart: number
  /** end of the far zebra, 30 m after the stop line */
  zEnd: number
  /** s, phase offset of the signal */
  off: number
  /** cars on the cross street now */
  cross: CrossCar[]
  /** s until the next of them */
  spawnT: number
  /** name of the cross street */
  name: string
  /** name of the road that enters */
  road: string
  /** index of the first of its segments */
  i0: number
  /** the way taken; null until it is decided, and never changed after */
  dir: Direction | null
  /** 0 to 999,999,999; everything that must not move the road's stream draws from it */
  seed: number
  dist: District
  IF: JunctionFrame
  /** oncoming width, 0 or 7, of the entry road, the road straight on and the cross street */
  owIn: number
  owS: number
  owX: number
  /** travel direction of a one-way cross street: 1 to the right, -1 to the left, 0 when it is two-way */
  xd: -1 | 0 | 1
  /** district behind the junction; the road after a turn goes on with it */
  distO: District

  /** on the square of a junction scene: its rounded kerbs */
  corners?: Corner[]
  /** on the square of a map junction: oncoming width of the entry road, and where the left and right exits begin */
  ow?: number
  xL?: number
  xR?: number
  /** every light shows green */
  allGreen?: boolean
  /** the player crossed the stop line on red; that was settled */
  redIn?: boolean
  redDone?: boolean
  /** he was told why his rear wheels cut the corner */
  walkCut?: boolean
  /** he was warned of his inner wheels, and of a car alongside */
  laneTip?: boolean
  swingTip?: boolean
  /** held green for the driver's top mode */
  kingG?: boolean | number
  /** a long vehicle waits or drives straight across the turn here: nobody else may enter */
  lgh?: boolean
  /** s, timing of its own */
  g?: number
  y?: number
  cycle?: number
  /** on the map: its node, the leg by which it is entered, and the cross street's name on the left */
  mapNode?: string
  mapLeg?: number
  nameL?: string
  /** missing legs */
  noL?: boolean
  noS?: boolean
  noR?: boolean
  /** the entry road is one-way over all five lanes */
  oneIn?: boolean
  /** false where nobody can come out of the left leg */
  inL?: boolean
  /** nobody drives across */
  noX?: boolean
  /** m of oncoming lanes that are driven on, where that differs from those that are built: entry, straight on, across */
  tIn?: number
  tS?: number
  tX?: number
  /** it only stands for this fork, and has nothing but a frame and a place */
  gore?: Gore
  /** by direction: the one-way street that one would enter from its end, else empty */
  wrong?: Partial<Record<Direction, string>>
  /** the direction is preset by a fixed route */
  fixed?: boolean
}

/** What the maker of a junction states; the rest has a beginning of its own. */
export type IntersectionSpec = Partial<Intersection> & Pick<Intersection, 'id' | 'zStop' | 'off'>

/** The fields keep this order for ever: stored roads are compared field by field. */
export function intersection(spec: IntersectionSpec): Intersection {
  const { id, zStop, off } = spec
  const start = { id, zStop, zStart: zStop + 5, zEnd: zStop + 30, off, cross: [], spawnT: 0 }
  // With `Object.assign` a browser would keep so many fields as a dictionary, which is slow to read.
  return { ...start, ...spec } as Intersection
}

/** Marks segment `k` (0 to 5) of a junction: zebra and stop line, four inside, the far zebra. */
export function intersectionSegment(segment: Segment, it: Intersection, k: number): Segment {
  segment.kind = k === 0 || k === 5 ? 1 : 2
  segment.inter = it
  if (k === 0) segment.stop = true
  return segment
}
