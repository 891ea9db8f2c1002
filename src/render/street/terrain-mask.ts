// Ground lies far out from every road, and junctions and forks bring roads of their own: so their ground is cut away where
// it would cover another road.
import { strHash } from '../../core/hash'
import { C } from '../../world/constants'
import type { RoadEdge, Segment } from '../../world/segments'
import type { World } from '../../world/world'
import type { Point, Vec3 } from '../geometry'
import type { Chunk } from './chunk'
import { FAR } from './ground'

type Polygon = readonly Point[]

/** Cuts a triangle of ground: what remains are convex pieces beside the roads. */
export interface TerrainMask {
  /** @param ownRoad the road to whose edge the ground is attached: it does not cut it */
  (triangle: Polygon, ownRoad?: Segment): Polygon[]
  /** world coordinates: all the ground that it may have to cut, with room for the width of a road that comes near */
  ground: Box
  /** equal for two masks of the same roads */
  signature(): string
}

/** A point (x, y, z) is inside where a·x + b·y + c·z + d ≥ 0. */
type Plane = readonly [a: number, b: number, c: number, d: number]

interface Footprint {
  segment: Segment
  /** takes away ground however deep it lies */
  isBottomless: boolean
  planes: Plane[]
  box: Box
}

export type Box = readonly [x0: number, x1: number, z0: number, z1: number]

/** m around a scenery's own roads: only roads that begin in there take part */
const AROUND = 300
/** m to both sides of them: as far as their ground reaches, and half a wide road */
const ABREAST = FAR + 40
/** m: ground this little below a road still goes */
const ALLOWANCE = 0.025
const TOUCHING = 1e-6
/** roads that are looked at together */
const STRETCH = 12

/** m from the centre line: the far edge of a highway's opposite carriageway */
const OPPOSITE = 20.8
/** where that carriageway runs alone, before its portal */
const APPROACH = [-21.1, -21.1, -6] as const
/** m beside a highway's lanes, and at map interchanges, where the branches lie close, its real shoulders by kind of edge */
const VERGE = 1
const SHOULDER: Partial<Record<RoadEdge, number>> = { hw: 3.1, rail: 0.95, med: 0.75, gore: 0 }
const OTHER_SHOULDER = { left: 0.5, right: 0.8 }

/**
 * @param world the main road
 * @param branches the scenery's own roads
 * @param chunk what is cut, in its own coordinates
 * @param under ground under the main road goes however deep it lies; at a map interchange, under every road
 */
export function terrainMask(
  world: World,
  branches: readonly World[],
  { O }: Pick<Chunk, 'O'>,
  under = false,
): TerrainMask {
  const isHub = branches.some(branch => branch.goreRoadOnly)
  const roads: Footprint[] = []
  for (const [road, s] of roadsNear(world, branches)) {
    const footprint = footprintOf(s, O, isHub, isHub || (under && road === world))
    if (footprint) roads.push(footprint)
  }

  // Most triangles lie far from most roads: whole stretches are passed over at once.
  const stretches = Array.from({ length: Math.ceil(roads.length / STRETCH) }, (_, i) => {
    const part = roads.slice(STRETCH * i, STRETCH * (i + 1))
    const side = (k: number, outermost: typeof Math.min) => outermost(...part.map(({ box }) => box[k]))
    return { part, box: [side(0, Math.min), side(1, Math.max), side(2, Math.min), side(3, Math.max)] as const }
  })

  const clip = (triangle: Polygon, ownRoad?: Segment): Polygon[] => {
    const box = boxOf(triangle)
    let pieces: Polygon[] = [triangle]
    for (const stretch of stretches) {
      if (!overlap(stretch.box, box)) continue
      for (const road of stretch.part) {
        if (!overlap(road.box, box)) continue
        const isOwn = ownRoad && !(isHub && road.isBottomless) && isSameRoad(road.segment, ownRoad)
        if (!isOwn) pieces = outside(pieces, road.planes)
      }
    }
    return pieces
  }
  return Object.assign(clip, { ground: groundOf(branches), signature: () => terrainSignature(world, branches) })
}

/** Equal as long as the same roads lie around a scenery. */
export function terrainSignature(world: World, branches: readonly World[]): string {
  let count = 0
  let [a, b] = [1, 1]
  for (const [, s] of roadsNear(world, branches)) {
    count++
    for (const value of shapeOf(s)) {
      // Writing all these numbers out as text would take longer than everything else here.
      number[0] = typeof value === 'string' ? strHash(value) : Number(value ?? Number.NaN)
      a = Math.imul(a ^ bits[0], 0x01000193) ^ (a >>> 15)
      a = Math.imul(a ^ bits[1], 0x01000193) ^ (a >>> 15)
      b = Math.imul(b ^ bits[1], 0x5bd1e995) ^ (b >>> 13)
      b = Math.imul(b ^ bits[0], 0x5bd1e995) ^ (b >>> 13)
    }
  }
  return [count, a, b].join()
}

const number = new Float64Array(1)
const bits = new Int32Array(number.buffer)

/** The roads that ground may have to make way for, piece by piece, each with the world that it belongs to. */
function* roadsNear(world: World, branches: readonly World[]): Iterable<[World, Segment]> {
  const starts = boxOf(branches.flatMap(branch => branch.segs.map(({ X, Z }): Point => [X, 0, Z])))
  const isHub = branches.some(branch => branch.goreRoadOnly)
  for (const road of [world, ...branches]) {
    for (const s of road.segs) {
      // Behind an interchange's fork the branches are drawn, whose edges are narrower than the main road's.
      const isDrawn = !s.dead && !(isHub && road === world && s.gs !== undefined)
      if (isDrawn && isWithin(starts, s, AROUND)) yield [road, s]
    }
  }
}

/** Ground lies abreast of the road that it belongs to. */
function groundOf(branches: readonly World[]): Box {
  const ends = branches.flatMap(({ segs }) =>
    segs.flatMap(({ X, Z, th }) =>
      [-ABREAST, ABREAST].map((u): Point => [X + Math.cos(th) * u, 0, Z + Math.sin(th) * u]),
    ),
  )
  return boxOf(ends)
}

/** A piece of road begins in the box, or within `margin` m of it. */
export const isWithin = ([x0, x1, z0, z1]: Box, { X, Z }: Segment, margin = 0): boolean =>
  X >= x0 - margin && X <= x1 + margin && Z >= z0 - margin && Z <= z1 + margin

/** All that a road's footprint depends on. */
// biome-ignore format: a list of fields
const shapeOf = (s: Segment) => [
  s.X, s.Z, s.y1, s.y2, s.th, s.dth, s.hw, s.pL, s.pL2, s.eL, s.eR, !!s.opp, s.ow, isSquare(s),
  s.energyCityStation?.bounds.u1,
]

/** Inside a junction, which has corners in place of sidewalks. */
const isSquare = (s: Segment): boolean => !!s.inter && !s.stop

/** The main road and a branch may each hold a copy of one piece of road. */
const isSameRoad = (a: Segment, b: Segment): boolean =>
  a === b || (a.X === b.X && a.Z === b.Z && a.th === b.th && shapeOf(a).join() === shapeOf(b).join())

/** Lateral bounds of a road with its sidewalks or verges: left at its start and at its end, and right. */
function edges(s: Segment, isHub: boolean): readonly [left: number, left2: number, right: number] {
  if (s.oncomingApproach !== undefined) return APPROACH
  if (s.hw) {
    const left = isHub ? (SHOULDER[s.eL!] ?? OTHER_SHOULDER.left) : VERGE
    const right = isHub ? (SHOULDER[s.eR!] ?? OTHER_SHOULDER.right) : VERGE
    const opposite = -OPPOSITE - (isHub ? 0 : VERGE)
    return [s.opp ? opposite : s.pL! - left, s.opp ? opposite : s.pL2! - left, C.HALF + right]
  }
  const walk = isSquare(s) ? 0 : C.WALK
  const left = -C.HALF - s.ow - walk
  return [left, left, Math.max(C.HALF + walk, s.energyCityStation?.bounds.u1 ?? 0)]
}

/** The road as a solid: four sides, and its surface as the floor. */
function footprintOf(s: Segment, [ox, oy, oz]: Vec3, isHub: boolean, isBottomless: boolean): Footprint | null {
  const x0 = s.X - ox
  const z0 = s.Z - oz
  const mid = s.th + s.dth / 2
  const along = [Math.sin(mid) * C.SEG, -Math.cos(mid) * C.SEG] as const
  const [left, left2, right] = edges(s, isHub)
  const at = (x: number, z: number, th: number, u: number) => [x + Math.cos(th) * u, z + Math.sin(th) * u] as const
  const [x1, z1, th1] = [x0 + along[0], z0 + along[1], s.th + s.dth]
  const corners = [at(x0, z0, s.th, left), at(x0, z0, s.th, right), at(x1, z1, th1, right), at(x1, z1, th1, left2)]

  const next = (i: number) => corners[(i + 1) % 4]
  const area = corners.reduce((sum, [x, z], i) => sum + x * next(i)[1] - next(i)[0] * z, 0)
  if (Math.abs(area) < 1e-8) return null
  const turn = Math.sign(area)
  const planes = corners.map(([x, z], i): Plane => {
    const dx = (next(i)[0] - x) * turn
    const dz = (next(i)[1] - z) * turn
    return [-dz, 0, dx, dz * x - dx * z]
  })
  if (!isBottomless) {
    const rise = (s.y2 - s.y1) / C.SEG ** 2
    const a = -rise * along[0]
    const c = -rise * along[1]
    planes.push([a, 1, c, oy - s.y1 - a * x0 - c * z0 + ALLOWANCE])
  }
  return { segment: s, isBottomless, planes, box: boxOf(corners.map(([x, z]): Point => [x, 0, z])) }
}

const distance = (plane: Plane, p: Point): number => plane[0] * p[0] + plane[1] * p[1] + plane[2] * p[2] + plane[3]

/** Most land lies far below a road, or begins exactly where it ends: nothing to cut. */
function isClear(polygon: Polygon, planes: readonly Plane[]): boolean {
  for (let i = 0; i < planes.length; i++) {
    let beyond = 0
    while (beyond < polygon.length && distance(planes[i], polygon[beyond]) < TOUCHING) beyond++
    if (beyond === polygon.length) return true
  }
  return false
}

/** What of some polygons lies outside a convex solid: the same list, where that is all of them. */
function outside(polygons: Polygon[], planes: readonly Plane[]): Polygon[] {
  let left: Polygon[] | null = null
  for (let i = 0; i < polygons.length; i++) {
    const pieces = isClear(polygons[i], planes) ? null : cut(polygons[i], planes)
    if (pieces) {
      left ??= polygons.slice(0, i)
      left.push(...pieces)
    } else left?.push(polygons[i])
  }
  return left ?? polygons
}

/** The pieces around the solid; null when it takes nothing away. */
function cut(polygon: Polygon, planes: readonly Plane[]): Polygon[] | null {
  const left: Polygon[] = []
  let rest = polygon
  for (const plane of planes) {
    const [inside, beyond] = split(rest, plane)
    if (inside.length < 3) return null
    if (beyond.length >= 3) left.push(beyond)
    rest = inside
  }
  return left
}

function split(polygon: Polygon, plane: Plane): [inside: Point[], outside: Point[]] {
  const inside: Point[] = []
  const beyond: Point[] = []
  let last = polygon[polygon.length - 1]
  let before = distance(plane, last)
  for (const point of polygon) {
    const now = distance(plane, point)
    if (before >= 0 !== now >= 0) {
      const t = before / (before - now)
      const crossing: Point = [
        last[0] + (point[0] - last[0]) * t,
        last[1] + (point[1] - last[1]) * t,
        last[2] + (point[2] - last[2]) * t,
      ]
      inside.push(crossing)
      beyond.push(crossing)
    }
    ;(now >= 0 ? inside : beyond).push(point)
    last = point
    before = now
  }
  return [inside, beyond]
}

function boxOf(points: Polygon): Box {
  const box: [number, number, number, number] = [Infinity, -Infinity, Infinity, -Infinity]
  for (const point of points) {
    const x = point[0]
    const z = point[2]
    if (x < box[0]) box[0] = x
    if (x > box[1]) box[1] = x
    if (z < box[2]) box[2] = z
    if (z > box[3]) box[3] = z
  }
  return box
}

const overlap = (a: Box, b: Box): boolean => a[0] <= b[1] && b[0] <= a[1] && a[2] <= b[3] && b[2] <= a[3]
