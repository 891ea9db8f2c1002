// What a sidewalk is to those who walk it: where there is one, what stands on it, and where its doors are.
import { C } from '../../world/constants'
import type { Intersection } from '../../world/junction'
import { nearEdge, type RoadsideObject, startOf } from '../../world/roadside-objects'
import type { Segment } from '../../world/segments'
import type { World } from '../../world/world'
import type { Block, Blocks } from './lanes'
import type { Side } from './walker'

/** m behind a junction that its own scenery furnishes */
export const STUB_LEN = C.STUB * C.SEG
/** m: rows of bikes, platforms and houses hang on one segment and reach so far behind and ahead of it */
const HANGS = { behind: 22, ahead: 16, house: 60 }
const DOOR = new Set(['shop', 'old', 'resi', 'office', 'mall', 'mart'])

/** m, half the side of the square that a post takes */
const POSTS: Partial<Record<RoadsideObject['t'], number>> = {
  ...{ lamp: 0.25, upole: 0.25, guide: 0.25, ped: 0.3, pav: 3 },
  ...{ sign: 0.18, wsign: 0.18, bstop: 0.18, light: 0.18, noentry: 0.18, oneway: 0.18 },
}

/** m from the centre line to the kerb */
export const kerbOf = (seg: Segment, side: Side): number => (side > 0 ? C.HALF : C.HALF + seg.ow)

const around = ({ z, u }: { z: number; u: number }, along: number, across = along): Block => ({
  s0: z - along,
  s1: z + along,
  l0: u - across,
  l1: u + across,
})

/** The ground that an object takes, in `z` and `u`. */
export function foot(o: RoadsideObject): Block | null {
  switch (o.t) {
    case 'tree':
      return around(o, 0.2 * (o.big ?? 1) + 0.05)
    case 'pump':
      return around(o, 1, 0.55)
    case 'bikes':
      return { ...around(o, 0.3, 0.72), s1: o.z1 + 0.3 }
    case 'busPlatform':
      return { s0: o.z - 21, s1: o.z + 15, l0: o.u, l1: o.u + C.WALK + 0.5 }
    case 'box': {
      const faces = [o.side * o.u0, o.side * (o.u0 + o.d)]
      return { s0: o.z0, s1: o.z1, l0: Math.min(...faces), l1: Math.max(...faces) }
    }
    default: {
      const half = POSTS[o.t]
      return half ? around({ z: startOf(o), u: nearEdge(o) }, half) : null
    }
  }
}

/** The junction whose exit reaches to `z`. */
export function stubCover(world: World, z: number): Intersection | null {
  const { inters } = world
  for (let i = 0; i < inters.length; i++) {
    const { zEnd } = inters[i]
    if (z >= zEnd - 0.01 && z < zEnd + STUB_LEN) return inters[i]
  }
  return null
}

export function walkable(world: World, s: Segment | null, side: Side): s is Segment {
  if (s?.kind !== 0 || s.inter || s.dead || s.hw || s.gs !== undefined) return false
  if (s.tunnel || s.tunnelApproach || s.bridge) return false
  if (side > 0 ? s.openR || s.energyCityStation : s.openL) return false
  if (s.networkOpening?.side === side || s.z < (world.networkMouthUntil ?? s.z)) return false
  return !stubCover(world, s.z + 0.01)
}

/** Left and right. A destination's building or a station changes what stands on a segment. */
const known = new WeakMap<Segment, { sp: RoadsideObject[]; count: number; sides: Block[][] }>()

/** What reaches onto a segment's sidewalk, in `z` and metres from the centre line. */
function roadObs(seg: Segment, side: Side): readonly Block[] {
  let kept = known.get(seg)
  if (kept?.sp !== seg.sp || kept.count !== seg.sp.length) {
    kept = { sp: seg.sp, count: seg.sp.length, sides: [onSidewalk(seg, -1), onSidewalk(seg, 1)] }
    known.set(seg, kept)
  }
  return kept.sides[side > 0 ? 1 : 0]
}

function onSidewalk(seg: Segment, side: Side): Block[] {
  const kerb = kerbOf(seg, side)
  return seg.sp
    .flatMap(o => foot(o) ?? [])
    .map(b => (side > 0 ? b : { ...b, l0: -b.l1, l1: -b.l0 }))
    .filter(({ l0, l1 }) => l1 > kerb - 0.2 && l0 < kerb + C.WALK + 1)
}

/**
 * Adds what stands on a sidewalk within `reach` of `z`; across is measured from the kerb of `seg`.
 * @param frameZ gives them in the frame of a junction with this stop line instead
 */
export function staticObs(
  into: Blocks,
  world: World,
  seg: Segment,
  side: Side,
  z: number,
  reach: number,
  frameZ?: number,
): Blocks {
  const kerb = kerbOf(seg, side)
  for (let at = z - reach - HANGS.behind; at < z + reach + HANGS.ahead + C.SEG; at += C.SEG) {
    const other = world.segAt(at)
    if (!other?.sp.length) continue
    const blocks = roadObs(other, side)
    for (let i = 0; i < blocks.length; i++) {
      const { s0, s1, l0, l1 } = blocks[i]
      if (s1 <= z - reach || s0 >= z + reach) continue
      if (frameZ === undefined) into.add(s0, s1, l0 - kerb, l1 - kerb)
      else into.add(s0 - frameZ, s1 - frameZ, side * l0, side * l1)
    }
  }
  return into
}

/** m from the kerb to the front of a house that has a door at `z`, or null. */
export function doorFace(world: World, seg: Segment, side: Side, z: number): number | null {
  for (let at = z; at > z - HANGS.house; at -= C.SEG) {
    for (const o of world.segAt(at)?.sp ?? []) {
      if (o.t !== 'box' || o.side !== side || !DOOR.has(o.st) || o.d < 4 || z <= o.z0 + 1.2 || z >= o.z1 - 1.2) continue
      const face = o.u0 - kerbOf(seg, side)
      if (face >= C.WALK - 0.2 && face <= C.WALK + 0.9) return face
    }
  }
  return null
}

/** Whether nothing stands between two distances from the kerb, but for the house itself. */
export function isWayToDoorFree(blocks: Blocks, z: number, a: number, face: number): boolean {
  const end = face - 0.01
  return blocks.laneFree(z - 0.35, z + 0.35, (a - 0.28 + end) / 2, (end - a + 0.28) / 2)
}
