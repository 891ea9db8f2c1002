// Whether built scenery still shows the road as it is.
import { C } from '../../world/constants'
import type { Intersection } from '../../world/junction'
import type { Segment } from '../../world/segments'
import type { World } from '../../world/world'
import { CHUNK_SIZE } from '../street/chunk'
import { type Box, isWithin, terrainSignature } from '../street/terrain-mask'

/** Stations, warehouses and destination buildings may change road that is laid. Two marks for each segment of a chunk. */
export type Layout = readonly (string | undefined)[]

export function layoutOf(world: World, ci: number): Layout {
  const marks: (string | undefined)[] = []
  for (let i = ci * CHUNK_SIZE; i < (ci + 1) * CHUNK_SIZE; i++) {
    const s = world.segAt(i * C.SEG)
    marks.push(s?.energyCityLayoutStamp, s?.venueStamp)
  }
  return marks
}

export function hasLayout(world: World, ci: number, marks: Layout = []): boolean {
  for (let k = 0; k < CHUNK_SIZE; k++) {
    const s = world.segAt((ci * CHUNK_SIZE + k) * C.SEG)
    if (s?.energyCityLayoutStamp !== marks[2 * k] || s?.venueStamp !== marks[2 * k + 1]) return false
  }
  return true
}

/** Neighbours take part in seams, slopes and the mouths of tunnels: segments before and behind a chunk. */
const BEFORE = 11
const BEHIND = 12

interface SegmentState {
  i: number
  segment: Segment | null
  /** a copy, for a turn bends the segments of its junction in place */
  values: Record<string, unknown>
  dir: Intersection['dir']
}

/** The road that a chunk was built from. */
export type RoadState = readonly SegmentState[]

const directionAt = (s: Segment | null): Intersection['dir'] => s?.inter?.dir ?? null

export function roadStateOf(world: World, ci: number): RoadState {
  const state: SegmentState[] = []
  for (let i = Math.max(0, ci * CHUNK_SIZE - BEFORE); i < (ci + 1) * CHUNK_SIZE + BEHIND; i++) {
    const segment = world.segAt(i * C.SEG)
    state.push({ i, segment, values: { ...segment, sp: segment && [...segment.sp] }, dir: directionAt(segment) })
  }
  return state
}

/** @param turned a junction whose prepared turn the road took over: it kept its own six segments */
export function isRoadCurrent(state: RoadState | undefined, world: World, turned?: Intersection | null): boolean {
  return !!state?.every(entry => {
    if (turned && entry.i >= turned.i0 && entry.i <= turned.i0 + 5) return true
    const s = world.segAt(entry.i * C.SEG)
    return s === entry.segment && directionAt(s) === entry.dir && (!s || hasValues(s, entry.values))
  })
}

function hasValues(s: Segment, values: Record<string, unknown>): boolean {
  const fields = Object.entries(s)
  return (
    fields.length === Object.keys(values).length &&
    fields.every(
      ([name, value]) => value === values[name] || (name === 'sp' && sameItems(value, values.sp as unknown[])),
    )
  )
}

const sameItems = (a: readonly unknown[], b: readonly unknown[]): boolean =>
  a.length === b.length && a.every((item, i) => item === b[i])

/** The roads for which the far ground of a junction or fork made way. */
export interface TerrainStamp {
  /** of the world, when last found current */
  version: number
  last: number
  /** where new road would need more of it; null until its first step ran */
  ground: Box | null
  /** of a junction: what it takes to see whether a change of the road meant it */
  junction?: { signature: string; exits: readonly World[] }
}

export const terrainStamp = (world: World): TerrainStamp => ({
  version: world.version,
  last: world.last(),
  ground: null,
})

export function isTerrainCurrent(stamp: TerrainStamp | undefined, world: World): boolean {
  if (!stamp) return false
  const last = world.last()
  if (stamp.version !== world.version) {
    const { junction } = stamp
    if (!junction) return false
    if (terrainSignature(world, junction.exits) !== junction.signature) return false
    stamp.version = world.version
  } else if (stamp.last !== last) {
    if (!stamp.ground || last < stamp.last) return false
    for (let i = Math.max(world.first, stamp.last + 1); i <= last; i++) {
      if (isWithin(stamp.ground, world.seg(i))) return false
    }
  }
  stamp.last = last
  return true
}
