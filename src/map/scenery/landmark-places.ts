// Where the landmarks of scenic roads and of three loops stand: once on the map, for what is drawn in every frame and for
// the ends of trips, and once as an item of their road's layout.
import { wrapAngle } from '../../core/math'
import { once } from '../../core/memo'
import type { Sliced } from '../../core/sliced'
import { C } from '../../world/constants'
import { bearing, beside, type MapPose, pieceLength } from '../geometry/pieces'
import { network } from '../network/build'
import { turnLeg } from '../network/legs'
import { CARRIAGE } from '../network/measures'
import type { MapEdge } from '../network/types'
import type { EndSpot, Landmark } from '../road/records'
import { spurParts } from '../road/spurs'
import { seenFrom } from '../road/traversal'
import { emptyLayout, itemOf, type LayoutItem, mirror, overlaps, placeOf, type Side, type StreetLayout } from './items'
import { MEADOW, PAVING, streetLayout } from './street-layout'

/** m from the centre line: the outer edge of a sidewalk, and a landmark beside the road */
const ROAD_EDGE = CARRIAGE + C.HALF + C.WALK
const BESIDE = ROAD_EDGE + 1
/**
 * Landmarks that stand beside their road, and the metres before and behind them where nothing else stands there. Trees on
 * either side of the road would hide them in its bend for longer.
 */
const CLEAR_OF: Readonly<Record<string, { all: number; trees: number }>> = {
  pier: { all: 25, trees: 100 },
  lighthouse: { all: 25, trees: 100 },
  airport: { all: 80, trees: 130 },
  wheel: { all: 45, trees: 170 },
}
const AIRPORT_DEPTH = 300
/** m of the streets before a corner loop that are open towards its landmark, and what stands there all the same */
const VIEW = 420
const SLENDER: ReadonlySet<string> = new Set(['lamp', 'upole', 'ped', 'bstop'])
/** among the codes of ground */
const GRASS = 1

interface Mark {
  kind: string
  /** its origin; to its right lies the water or the airfield, behind it a loop's neck */
  pose: MapPose
  /** m of the centre line abreast of it */
  c: number
  side: Side
  /** m: to the water or the airport's depth; flat ground around a centre; to the loop's centre */
  size: { dw?: number; rEdge?: number; rc?: number }
  /** m, of the loop around it */
  R?: number
}

const poseAt = (edge: MapEdge, c: number): MapPose => network().centreTrack(edge)(c)

/** Beside the road where the water comes nearest. */
function byWater(edge: MapEdge, from: number, to: number, sides: readonly Side[]): Mark | null {
  let best: { c: number; side: Side; water: number } | null = null
  for (let c = from; c <= to; c += C.SEG) {
    for (const side of sides) {
      const water = network().shore(edge.id, c)[side > 0 ? 'R' : 'L']?.[0]
      if (water !== undefined && (!best || water < best.water)) best = { c, side, water }
    }
  }
  if (!best) return null
  const { c, side, water } = best
  const [x, y, h] = beside(poseAt(edge, c), side * BESIDE)
  return { kind: edge.mark!, pose: [x, y, side > 0 ? h : h + Math.PI], c, side, size: { dw: water - BESIDE } }
}

/** The middle of a scenic road's loop: its landmark, or a green where that stands outside. */
function spurCentre(edge: MapEdge): Mark {
  const { arc1, arc3, al, R } = spurParts(edge.pieces)
  const [x, y] = beside(poseAt(edge, arc1 + R * al), -R)
  return {
    kind: Object.hasOwn(CLEAR_OF, edge.mark!) ? 'park' : edge.mark!,
    pose: [x, y, poseAt(edge, 0)[2]],
    c: arc1 + 0.6 * (arc3 - arc1),
    side: -1,
    // The loop is one-way: its inner sidewalk lies right beside the lanes.
    size: { rEdge: R + CARRIAGE - C.HALF - C.WALK },
    R,
  }
}

function markOut(edge: MapEdge): Mark | null {
  const { arc1, arc3, R } = spurParts(edge.pieces)
  if (edge.mark === 'pier' || edge.mark === 'lighthouse') return byWater(edge, arc1, arc3, [1])
  if (edge.mark !== 'airport') return null
  const c = (arc1 + arc3) / 2
  return {
    kind: 'airport',
    pose: beside(poseAt(edge, c), BESIDE),
    c,
    side: 1,
    size: { dw: AIRPORT_DEPTH, rc: R + BESIDE },
  }
}

function loopMark(edge: MapEdge): Mark | null {
  if (edge.mark === 'wheel') return byWater(edge, 0, edge.len, [1, -1])
  const [lead, circle] = edge.pieces
  if (!edge.mark || !edge.corner || edge.pieces.length !== 3 || circle?.t !== 'arc') return null
  const side = circle.ang > 0 ? 1 : -1
  const centre = beside(poseAt(edge, pieceLength(lead!)), side * circle.r)
  return {
    kind: edge.mark,
    pose: [centre[0], centre[1], bearing(poseAt(edge, 0), centre)],
    c: pieceLength(lead!) + pieceLength(circle) / 2,
    side,
    size: { rEdge: circle.r - ROAD_EDGE },
    R: circle.r,
  }
}

/** A landmark is shown as long as the segment at `c` is: that lies later on the road than its far end. */
function anchored(edge: MapEdge, { kind, pose, side, size }: Mark, c: number): LayoutItem {
  const road = beside(poseAt(edge, c), CARRIAGE)
  const { s: dz, lat: u } = seenFrom(road, pose[0], pose[1])
  return { o: { t: 'spurMark', kind, z: c, u, dz, rot: wrapAngle(pose[2] - road[2]), ...size }, c0: c, c1: c, side }
}

function hides(item: LayoutItem, mark: Mark | null): boolean {
  if (!mark || !Object.hasOwn(CLEAR_OF, mark.kind)) return false
  const { all, trees } = CLEAR_OF[mark.kind]!
  const isTree = item.o.t === 'tree'
  const clear = isTree ? trees : all
  return (isTree || item.side === mark.side) && overlaps(item, mark.c - clear, mark.c + clear)
}

export function* spurLayout(out: StreetLayout, edge: MapEdge): Sliced {
  const { stem, arc1, arc3, back } = spurParts(edge.pieces)
  function* avenue(from: number, to: number): Sliced<LayoutItem[]> {
    const part = emptyLayout()
    yield* streetLayout(part, edge, from, Math.ceil((to - from) / C.SEG))
    return part.items.filter(({ c0, c1 }) => c0 >= from && c1 <= to)
  }
  const wayOut = yield* avenue(0, stem)
  const wayBack = wayOut.map(item => {
    const o = { ...item.o }
    placeOf(o).z = edge.len - item.c0
    mirror(o, item.side, C.OW)
    return itemOf(o)
  })
  const outer = markOut(edge)
  const circle = yield* avenue(stem, back)
  out.items = [...wayOut, ...wayBack, ...circle.filter(item => item.side > 0 && !hides(item, outer))]
  if (edge.mark) {
    const centre = spurCentre(edge)
    out.items.push(anchored(edge, centre, centre.c))
  }
  if (outer) out.items.push(anchored(edge, outer, Math.min(outer.c + 150, arc3)))
  for (let i = 0; i * C.SEG < edge.len; i++) {
    const c = (i + 0.5) * C.SEG
    // The lawn of the loop's middle goes on to the sidewalk.
    out.gL[i] = edge.mark && c > arc1 && c < arc3 ? GRASS : MEADOW
    out.gR[i] = MEADOW
  }
}

export function* loopLayout(out: StreetLayout, edge: MapEdge): Sliced {
  yield* streetLayout(out, edge, 0, Math.ceil(edge.len / C.SEG))
  const mark = loopMark(edge)
  if (!mark) return
  out.items = [...out.items.filter(item => !hides(item, mark)), anchored(edge, mark, mark.c)]
  // The plot beside the sidewalk lies over the rim of the lawn. At the junction it meets only itself.
  if (mark.R) out[mark.side > 0 ? 'gR' : 'gL'].fill(GRASS)
}

/**
 * Who drives round a corner loop has its landmark abeam all the way, and never before him. So he sees it while he comes:
 * the last streets are open towards it.
 */
export function openView(out: StreetLayout, edge: MapEdge): void {
  const map = network()
  for (const isEnd of [false, true]) {
    const [node, leg] = isEnd ? [edge.b, edge.kb] : [edge.a, edge.ka]
    const ahead = map.node(node)!.legs[turnLeg(leg, 'S')]
    const loop = ahead ? map.edge(ahead) : null
    const mark = loop?.corner && loopMark(loop)
    if (!mark) continue
    const [from, to] = isEnd ? [Math.max(0, edge.len - VIEW), edge.len] : [0, VIEW]
    const side: Side = seenFrom(poseAt(edge, from), mark.pose[0], mark.pose[1]).lat > 0 ? 1 : -1
    out.items = out.items.filter(item => item.side !== side || SLENDER.has(item.o.t) || !overlaps(item, from, to))
    const ground = out[side > 0 ? 'gR' : 'gL']
    for (let i = Math.floor(from / C.SEG); i * C.SEG < to; i++) if (ground[i] !== PAVING) ground[i] = GRASS
  }
}

/** One frozen record for each marked road that `make` has one for. */
function listOf<T>(make: (edge: MapEdge) => T | null): readonly T[] {
  const marked = network().edges.filter(edge => edge.mark)
  return Object.freeze(marked.flatMap(edge => Object.freeze(make(edge)) ?? []))
}

export const landmarks = once(() =>
  listOf((edge): Landmark | null => {
    const mark = edge.kind === 'spur' ? markOut(edge) : loopMark(edge)
    if (!mark) return null
    const [x, y, h] = mark.pose
    return { id: edge.id, kind: mark.kind, x, y, h, dw: mark.size.dw, R: mark.R }
  }),
)

export const endSpots = once(() =>
  listOf((edge): EndSpot | null => {
    const isSpur = edge.kind === 'spur'
    const mark = isSpur ? spurCentre(edge) : loopMark(edge)
    if (!mark || !edge.place) return null
    const [x, y] = mark.pose
    const r = mark.R ? mark.R + (isSpur ? 60 : 30) : 120
    return { id: `spot:${edge.id}`, edge: edge.id, name: edge.place, mark: edge.mark!, x, y, r }
  }),
)
