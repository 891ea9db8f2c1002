// The shape of a junction in its own frame: the centre of the stop line is (0, 0), x points right and y along the entry
// road; headings are 0 along +y and grow to the right. Road, traffic, rules, collisions and drawing share these numbers.
import { C } from './constants'
import type { Direction, Intersection, JunctionFrame } from './junction'
import { rightSide } from './roadside-objects'
import type { Segment } from './segments'

type Point = [x: number, y: number]
type Roads = Pick<Intersection, 'owX'>

/** The road after a junction: where it starts, and its heading. */
export interface Exit {
  x: number
  y: number
  a: number
}

/** A rounded kerb: inside its circle lies the sidewalk, between the circle and the two kerb lines the road. */
export interface Corner {
  /** 1 where the block lies to the right, -1 to the left */
  sx: 1 | -1
  /** -1 the block before the cross street, 1 the one behind it */
  sy: 1 | -1
  /** x of the entry or straight road's kerb, y of the cross street's */
  xe: number
  ye: number
  /** radius */
  r: number
  /** how far the corner's paving reaches into the block, along x and along y */
  U: number
  V: number
  /** centre of the arc */
  cx: number
  cy: number
  /** it also paves the first segment of the left exit */
  stubL?: true
}

/** The largest radius of a kerb. */
const CORNER_R = 8

/** Heading change of each of the five segments that a turn bends: done after three, then along the cross street. */
export const TURN_D: readonly number[] = [0.5, 0.5, Math.PI / 2 - 1, 0, 0]

/** The points between the five segments of a turn, from (0, 5) on. */
function walkTurn(D: readonly number[]): Point[] {
  let x = 0
  let y = 5
  let a = 0
  const points: Point[] = [[x, y]]
  for (const d of D) {
    x += 5 * Math.sin(a + d / 2)
    y += 5 * Math.cos(a + d / 2)
    a += d
    points.push([x, y])
  }
  return points
}

export const turnEnd = (D: readonly number[]): Point => walkTurn(D).at(-1)!

const wideTurn = (a: number): number[] => [a, 0.33, 0.35, 0.35, Math.PI / 2 - a - 1.03]

/** A left turn into a two-way street reaches its far half, so it is wider. */
export const TURN_D2: readonly number[] = (() => {
  const target = turnEnd(TURN_D)[1] + C.OW
  let lo = 0
  let hi = 0.5
  let a = 0
  for (let i = 0; i < 40; i++) {
    a = (lo + hi) / 2
    if (turnEnd(wideTurn(a))[1] > target) lo = a
    else hi = a
  }
  return wideTurn(a)
})()

const [RIGHT_X, RIGHT_Y] = turnEnd(TURN_D)
const [WIDE_X, WIDE_Y] = turnEnd(TURN_D2)

export const EXIT: Readonly<Record<Direction, Exit>> = {
  S: { x: 0, y: 30, a: 0 },
  R: { x: RIGHT_X, y: RIGHT_Y, a: Math.PI / 2 },
  L: { x: -RIGHT_X, y: RIGHT_Y, a: -Math.PI / 2 },
}
export const EXIT_L2: Exit = { x: -WIDE_X, y: WIDE_Y, a: -Math.PI / 2 }

export const exitOf = (it: Roads, dir: Direction): Exit => (dir === 'L' && it.owX ? EXIT_L2 : EXIT[dir])

export function turnD(it: Roads, dir: Direction): number[] {
  return (dir === 'L' && it.owX ? TURN_D2 : TURN_D).map(d => (dir === 'R' ? d : -d))
}

/** The line of a turn through the junction, six points. */
export const turnPts = (it: Roads, dir: Direction): Point[] => walkTurn(turnD(it, dir))

/** y of the cross street's far edge, and of its middle. */
export const crossFar = (it: Roads): number => RIGHT_Y + C.HALF + it.owX
export const crossMid = (it: Roads): number => RIGHT_Y + it.owX / 2

export function junctionCorners(it: Pick<Intersection, 'owIn' | 'owS' | 'owX' | 'noL' | 'noS' | 'noR'>): Corner[] {
  const near = RIGHT_Y - C.HALF
  const far = crossFar(it)
  const xR = Math.abs(exitOf(it, 'R').x)
  const xL = Math.abs(exitOf(it, 'L').x)
  const entryL = C.HALF + it.owIn
  const straightL = C.HALF + it.owS
  // The left exit of a two-way cross street starts so close that this corner needs its first segment too.
  const stub = it.owX ? C.SEG : 0
  const corners: Corner[] = []
  const add = (sx: 1 | -1, sy: 1 | -1, xe: number, ye: number, U: number, V: number): Corner | undefined => {
    const r = Math.min(CORNER_R, U, V)
    if (r <= 0.6) return
    const corner = { sx, sy, xe, ye, r, U, V, cx: xe + sx * r, cy: ye + sy * r }
    corners.push(corner)
    return corner
  }
  if (!it.noR) add(1, -1, C.HALF, near, xR - C.HALF, near)
  if (!it.noL) {
    const corner = add(-1, -1, -entryL, near, xL + stub - entryL, near)
    if (corner && stub) corner.stubL = true
  }
  if (!it.noS && !it.noR) add(1, 1, C.HALF, far, xR - C.HALF, 30 - far)
  if (!it.noS && !it.noL) add(-1, 1, -straightL, far, xL - straightL, 30 - far)
  return corners
}

const known = new WeakMap<object, Corner[]>()

/** `junctionCorners`, worked out once for each junction: its shape never changes. */
export function cornersOf(it: Intersection): Corner[] {
  let corners = known.get(it)
  if (!corners) {
    corners = junctionCorners(it)
    known.set(it, corners)
  }
  return corners
}

/** Where the near left corner paves the left exit's first segment, that segment keeps only its right side. */
export function cornerStub(it: Intersection, seg?: Segment | null): void {
  if (!seg || !cornersOf(it).some(corner => corner.stubL)) return
  seg.cornerL = true
  seg.sp = seg.sp.filter(rightSide)
}

/** How far the far right corner pushes the kerb out where the signal pole stands. */
export function lightBulge(it: Intersection): number {
  const corner = cornersOf(it).find(c => c.sx > 0 && c.sy > 0)
  return corner ? cornerBulge(corner, 25) : 0
}

/** Distance of the rounded kerb from the straight kerb line at `y`. */
export function cornerBulge(c: Corner, y: number): number {
  const v = c.sy * (y - c.ye)
  return v < 0 || v >= c.r ? 0 : c.r - Math.sqrt(c.r ** 2 - (c.r - v) ** 2)
}

/**
 * How deep a point lies in the sidewalk of a corner: 0 on the road, Infinity outside the corner's square. `margin`
 * widens the road by as much.
 */
export function cornerOut(c: Corner, x: number, y: number, margin: number): number {
  const r = c.r - margin
  const u = c.sx * (x - c.xe) - margin
  const v = c.sy * (y - c.ye) - margin
  if (u < 0 || v < 0 || u > r || v > r) return Number.POSITIVE_INFINITY
  return Math.max(0, r - Math.hypot(x - c.cx, y - c.cy))
}

/** A point of the frame in the world, and back. */
export function ifPoint(IF: JunctionFrame, x: number, y: number, out = { x: 0, z: 0 }): { x: number; z: number } {
  out.x = IF.x + IF.rx * x + IF.rz * y
  out.z = IF.z + IF.rz * x - IF.rx * y
  return out
}

export function ifLocal(IF: JunctionFrame, wx: number, wz: number): { x: number; y: number } {
  const dx = wx - IF.x
  const dz = wz - IF.z
  return { x: dx * IF.rx + dz * IF.rz, y: dx * IF.rz - dz * IF.rx }
}
