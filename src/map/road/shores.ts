// Water beside the road: each segment learns where its shore lies, and what would stand in the water goes.
import { clamp } from '../../core/math'
import { C } from '../../world/constants'
import type { RoadsideKinds, RoadsideObject, Tuft } from '../../world/roadside-objects'
import type { Segment } from '../../world/segments'
import type { Bridge, Shore, ShoreEnd } from '../../world/structures/records'
import type { World } from '../../world/world'
import { network } from '../network/build'
import { MEASURES } from '../network/measures'
import { removeObjects } from '../scenery/placing'
import { canon, type Stretch } from './traversal'

/** m from the lane line: where the land beside the road begins, and where it stops being flat when the water is far */
type Land = readonly [start: number, flatTo: number]
type Profile = Record<'R' | 'L', Land>

const OPEN = Number.POSITIVE_INFINITY
export const SHORE_PROFILES = {
  street: { R: [9.75, 54.75], L: [16.75, 61.75] },
  motorway: { R: [C.HALF + 4.6, OPEN], L: [22.4, OPEN] },
  country: { R: [C.HALF + 1.6, OPEN], L: [C.HALF + C.OW + 1.6, OPEN] },
} satisfies Record<string, Profile>

/** m: water nearer than `BEACH` gets a gentle slope, which becomes the ordinary bank over the next `BLEND` */
const BEACH = 90
const BLEND = 40
/** m from flat land down to the water */
const BANK_DROP = 0.8
/** The water beside a bridge sinks to that under it by this slope; bridges count within so many segments. */
const RAMP_K = 0.1
const BRIDGE_REACH = 30

/** The shoreline, the end of the flat land, and how far the beach has become a bank. */
function shoreProfile(water: number, start: number, flatTo: number): { u0: number; k: number; bl: number } {
  const u0 = Math.max(start + 0.5, water)
  const bl = clamp((u0 - start - BEACH) / BLEND, 0, 1)
  const near = Math.min(u0, start + 4)
  return { u0, k: near + (Math.min(u0, flatTo) - near) * bl, bl }
}

export function shore(w: World, stretch: Stretch, profile: Profile): void {
  if (w.lite) return
  const { i0, n } = stretch
  const segments = w.segs.slice(i0 - w.first, i0 + n - w.first)
  const around = w.segmentsBetween((i0 - BRIDGE_REACH) * C.SEG, (i0 + n + BRIDGE_REACH) * C.SEG)
  const spans = [...new Set(around.flatMap(s => s.bridge ?? []))]
  const gone = new Set<RoadsideObject>()
  let start = waterAt(stretch, segments[0].mapS!, profile)
  for (const [k, s] of segments.entries()) {
    const end = waterAt(stretch, segments[k + 1]?.mapS ?? s.mapS! + C.SEG, profile)
    for (const side of s.bridge || s.canalBank ? [] : (['L', 'R'] as const)) {
      const a = start[side] ?? end[side]
      if (!a || !showsWater(s, side)) continue
      const caps = spans.length ? { ya: waterCap(spans, s.z), yb: waterCap(spans, s.z + C.SEG) } : {}
      s[`w${side}`] = { a, b: end[side] ?? a, k: a[4] === 'sea' ? 'sea' : 'river', ...caps }
    }
    if (s.wL || s.wR) drown(s, gone)
    start = end
  }
  if (!gone.size) return
  removeObjects(w, i0 * C.SEG, (i0 + n) * C.SEG, o => gone.has(o))
  const pylons = new Set([...gone].flatMap(o => (o.t === 'pyl' ? o.z : [])))
  for (const o of pylons.size ? w.segs.flatMap(s => s.sp) : []) if (o.t === 'pyl' && pylons.has(o.z2!)) o.z2 = null
}

function waterAt({ run, off }: Stretch, laneS: number, profile: Profile): Record<'L' | 'R', ShoreEnd | null> {
  const { L, R } = network().shore(run.edge.id, canon(run, laneS))
  const end = (water: typeof L, shift: number, land: Land): ShoreEnd | null => {
    if (!water || water[0] + shift <= 0) return null
    const [near, far, kind] = water
    const { u0, k, bl } = shoreProfile(near + shift, ...land)
    return [
      u0,
      Math.max(u0 + 2, far + shift),
      k,
      bl,
      kind === 'sea' ? 'sea' : 'river',
      far >= MEASURES.SHORE.far - 1e-6,
    ]
  }
  return { L: end(run.fwd ? L : R, off, profile.L), R: end(run.fwd ? R : L, -off, profile.R) }
}

/** Only the outer verge of a road is drawn down to the water. */
function showsWater(s: Segment, side: 'L' | 'R'): boolean {
  if (s.hw) return !!s.fld && (side === 'R' ? s.eR === 'hw' : s.eL === 'med')
  return side === 'R' ? !s.energyCityStation && (s.openR ?? 0) < 2 : (s.openL ?? 0) < 2
}

const waterCap = (spans: readonly Bridge[], z: number): number =>
  Math.min(...spans.map(({ waterY, from, to }) => waterY + RAMP_K * Math.max(0, from - z, z - to)))

/** The shore at a share `t` of the segment. */
function between({ a, b }: Shore, t: number): { u0: number; u1: number; k: number; bl: number } {
  const mix = (i: 0 | 1 | 2 | 3): number => a[i] + (b[i] - a[i]) * clamp(t, 0, 1)
  return { u0: mix(0), u1: mix(1), k: mix(2), bl: mix(3) }
}

/** m that a thing reaches to either side */
const radiusOf = (o: RoadsideKinds['tree' | 'pyl' | 'hill']): number =>
  o.t === 'hill' ? o.w / 2 : o.t === 'pyl' ? 7 : 2.5

/** Collects what the water and its bank would swallow on a segment. Plants only thin out, and follow the slope. */
function drown(s: Segment, gone: Set<RoadsideObject>): void {
  const isWet = (side: number, near: number, far: number, shares: number[]): boolean => {
    const water = side < 0 ? s.wL : s.wR
    if (!water) return false
    const at = shares.map(t => between(water, t))
    const from = Math.min(...at.map(({ u0, k, bl }) => (k - 1) * (1 - bl) + (u0 - 2) * bl))
    return far > from && near < Math.max(...at.map(({ u1 }) => u1 + 2))
  }
  for (const o of s.sp) {
    if (o.t === 'box') {
      if (isWet(o.side, o.u0, o.u0 + o.d, [0, 1])) gone.add(o)
    } else if (o.t === 'tree' || o.t === 'pyl' || o.t === 'hill') {
      const u = Math.abs(o.u)
      if (isWet(o.u, u - radiusOf(o), u + radiusOf(o), [(o.z - s.z) / C.SEG])) gone.add(o)
    } else if (o.t === 'flora') {
      const water = o.u < 0 ? s.wL : s.wR
      if (water) o.p = o.p.flatMap(tuft => onBank(o, tuft, s, water))
      if (!o.p.length) gone.add(o)
    }
  }
}

function onBank(clump: RoadsideKinds['flora'], tuft: Tuft, s: Segment, water: Shore): Tuft[] {
  const [dz, du, tile, h, turn, light] = tuft
  const way = clump.flip ? -1 : 1
  const { u0, k, bl } = between(water, (clump.z + way * dz - s.z) / C.SEG)
  const u = Math.abs(clump.u + way * du)
  if (u > u0 - 0.6) return []
  if (u <= k) return [tuft]
  const drop = BANK_DROP * (1 - bl) * Math.min(1, (u - k) / Math.max(0.1, u0 - k))
  return [[dz, du, tile, h, turn, light, -Math.round(drop * 100) / 100]]
}
