// Where people walk at a junction, in its frame: two bands across the main road, each with its crosswalk. The cross street
// between them is never entered.
import { C } from '../../world/constants'
import type { Intersection } from '../../world/junction'
import type { JunctionScene } from '../../world/junction-scene'
import { cornerBulge, cornersOf, crossFar, type Exit, exitOf } from '../../world/junction-shape'
import type { World } from '../../world/world'
import type { Block } from './lanes'
import { foot, STUB_LEN } from './roadside'
import type { Side } from './walker'

/** y where the far crosswalk's segment begins, and where the junction ends */
const FAR_Y = 5 * C.SEG
export const END_Y = 6 * C.SEG

export interface Band {
  /** where the main road goes on from here: -1 the near band, 1 the far one */
  out: Side
  /** a T-junction has no far crosswalk */
  none: boolean
  /** where people walk, and the stripes */
  y0: number
  y1: number
  c0: number
  c1: number
  /** m from the centre line, left and right: the straight kerbs, and the rounded ones behind which people wait */
  hk: readonly [number, number]
  wk: readonly [number, number]
}

export interface WalkGeometry {
  near: Band
  far: Band
  /** y where the cross street ends */
  s0: number
  /** what stands around, `s` along x and `l` along y; null until the junction's scenery is known */
  obs: Block[] | null
}

export const kerb = (band: Band, side: Side): number => band.hk[side > 0 ? 1 : 0]
export const waitingKerb = (band: Band, side: Side): number => band.wk[side > 0 ? 1 : 0]
export const sideOf = (x: number): Side => (x < 0 ? -1 : 1)

/** Only then is y the road position behind the stop line, all along the exit. */
export const aligned = ({ dir }: Intersection): boolean => !dir || dir === 'S'

function bulge(it: Intersection, out: Side, side: Side, y: number): number {
  for (const corner of cornersOf(it)) if (corner.sy === out && corner.sx === side) return cornerBulge(corner, y)
  return 0
}

function band(it: Intersection, out: Side, ow: number, [y0, y1, c0, c1]: readonly number[]): Band {
  const most = (side: Side) => Math.max(bulge(it, out, side, y0), bulge(it, out, side, y1))
  const [left, right] = [C.HALF + ow, C.HALF]
  return { out, none: out > 0 && !!it.noS, y0, y1, c0, c1, hk: [left, right], wk: [left + most(-1), right + most(1)] }
}

const known = new WeakMap<Intersection, WalkGeometry>()

export function geo(world: World, it: Intersection): WalkGeometry {
  let found = known.get(it)
  if (!found) {
    // A two-way cross street pushes the far crosswalk out.
    const s0 = Math.max(FAR_Y, crossFar(it))
    const far = s0 > FAR_Y ? [s0 + 0.3, 29.7, s0 + 0.35, 29.75] : [25.65, 29.7, 26, 29.25]
    const near = band(it, -1, world.segAt(it.zStop)?.ow ?? it.owIn, [0.35, 4.65, 1, 4.25])
    found = { near, far: band(it, 1, it.owS, far), s0, obs: null }
    known.set(it, found)
  }
  return found
}

/** m by which a point lies beyond the kerb; negative on the main road. */
export function pastKerb(world: World, it: Intersection, x: number, y: number): number {
  const { near, far } = geo(world, it)
  const here = y < FAR_Y / 2 ? near : far
  const side = sideOf(x)
  return Math.abs(x) - kerb(here, side) - bulge(it, here.out, side, y)
}

const NOTHING: readonly Block[] = []

export function sceneryBoxes(world: World, it: Intersection, scene: JunctionScene | undefined): readonly Block[] {
  const found = geo(world, it)
  if (!found.obs && scene) {
    const exits = (['S', 'R', 'L'] as const).map((dir, i) => boxesOf(scene.stubs[i], exitOf(it, dir)))
    found.obs = [boxesOf(scene.plaza, { x: 0, y: C.SEG, a: 0 }), ...exits].flat()
  }
  return found.obs ?? NOTHING
}

function boxesOf({ segs, zOff = 0 }: World, { x, y, a }: Exit): Block[] {
  const [sin, cos] = [Math.sin(a), Math.cos(a)]
  const feet = segs.slice(0, C.STUB + zOff / C.SEG).flatMap(({ sp }) => sp.flatMap(o => foot(o) ?? []))
  return feet
    .filter(({ s0 }) => s0 - zOff <= STUB_LEN + 5)
    .map(({ s0, s1, l0, l1 }) => {
      const corners = [s0 - zOff, s1 - zOff].flatMap(z => [l0, l1].map(u => ({ z, u })))
      const xs = corners.map(({ z, u }) => x + z * sin + u * cos)
      const ys = corners.map(({ z, u }) => y + z * cos - u * sin)
      return { s0: Math.min(...xs), s1: Math.max(...xs), l0: Math.min(...ys), l1: Math.max(...ys) }
    })
}
