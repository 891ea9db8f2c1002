// A street of the map with the junction at its end. Every street measures anew where the pen stands and takes the number
// of segments that brings its stop line nearest to the map's: so the errors of rounding never add up.
import { C } from '../../world/constants'
import { SIGN_U } from '../../world/limits'
import type { RoadsideKinds } from '../../world/roadside-objects'
import type { Segment } from '../../world/segments'
import type { World } from '../../world/world'
import { turnBetween } from '../geometry/pieces'
import { network } from '../network/build'
import { CARRIAGE, STOP } from '../network/measures'
import { depots } from '../scenery/depots'
import { cityItems, ground, NEAR, prepare } from '../scenery/layout'
import { place } from '../scenery/placing'
import { stations } from '../scenery/stations'
import { cityOf, cityTag, dispatch, enterEdge, mapTag, next, tag, tripRoad } from './dispatch'
import { streetIncidents } from './incidents'
import { CITY } from './intercity/cross-section'
import { type Exits, exitsAt, guideSign, layJunction } from './junctions'
import type { LanePoint, MapTag, MapWorld } from './records'
import { SHORE_PROFILES, shore } from './shores'
import { spurBack, spurParts, spurSeg } from './spurs'
import { poseOn, type Run, type Stretch, where } from './traversal'
import { bridges } from './water-bridges'

/** Segments: the shortest street; before the stop line the solid lines, the arrows and the guide sign. */
const SHORTEST = 20
const SOLID = 8
const ARROWS = 4
const GUIDE = 30

/**
 * What reaches beyond this lane metre stands beside the junction, where the road bends when the player turns: the
 * junction's own scenery draws it. Only the row of houses at the head of a T-junction does.
 */
export const streetEnd = (run: Run): number => run.len - STOP + C.SEG / 2

/** A segment of a street as it leaves the pen; its lamps and its ground are those of the fixed layout. */
export function streetSegment(w: World, run: Run, laneS: number, turn: number): Segment {
  const s = w.add(turn * C.SEG, 0, 0, true)
  s.ow = w.ow
  s.dist = run.edge.dist
  if (run.edge.one) s.one = true
  if (!w.lite) ground(s, run, laneS + C.SEG / 2)
  return s
}

/** The lines of the oncoming lanes, on the first segments behind a junction. */
export function oncomingStop(segments: readonly Segment[]): void {
  segments.slice(0, SOLID).forEach((s, k) => {
    if (s.one) return
    s.solidO = true
    if (k === 0) s.stopO = true
  })
}

/** @param start where the pen stands, when that is not near the junction that `run` leaves */
export function street(w: MapWorld, run: Run, start: LanePoint = where(w, run)): void {
  const { edge } = run
  const exits = exitsAt(run.to, run.toLeg)
  const mapAt = mapTag(run)
  enterEdge(w, run, C.OW)
  const { out, back } = layLanes(w, run, start, mapAt)
  const { n } = back
  markApproach(w, back, exits)
  layJunction(w, run, exits, mapAt)
  openStreet(w, back, n + 6)

  // The way back along a scenic road counts its metres anew.
  const turned = edge.kind === 'spur' ? spurParts(run.pieces).back : Number.POSITIVE_INFINITY
  furnish(w, out, (s0, s1) => s0 < turned && s1 <= streetEnd(run))
  if (back !== out) furnish(w, back, s0 => s0 >= turned)
  stations(w, out)
  depots(w, out)
  bridges(w, out)
  streetIncidents(w, out)
  shore(w, { ...out, n }, SHORE_PROFILES.street)

  w.after = true
  const leg = network().turnLeg(run.toLeg, 'S')
  dispatch(w, exits.S ? { node: run.to, leg } : { node: run.to, leg, dead: true })
  if (!w.lite) for (const exit of Object.values(exits)) if (exit && exit.edge !== edge) prepare(exit.edge)
}

/** Lays the segments up to the stop line. `back` is `out`, but for a scenic road. */
function layLanes(w: World, run: Run, start: LanePoint, mapAt: MapTag): { out: Stretch; back: Stretch } {
  const tripAt = cityTag(cityOf(run.to))
  // The road stays as far beside the map's line as it begins: round a corner that makes it shorter or longer.
  const [, , endHeading] = poseOn(run.lines(CARRIAGE), run.len)
  const gained = start.lat * Math.sin(endHeading - w.th)
  const n = Math.max(SHORTEST, Math.round((run.len - STOP - start.s - gained) / C.SEG))
  const out: Stretch = { run, i0: w.last() + 1, n, s0: start.s, off: CARRIAGE }
  const spur = run.edge.kind === 'spur' ? spurParts(run.pieces) : null
  let back = out
  let corrected = (_k: number): number => 0
  let turnedTo = start.s
  for (let k = 0; k < back.n; k++) {
    if (spur && back === out && out.s0 + C.SEG * k >= spur.back) {
      const { base, n, dth } = spurBack(w, run, out.s0 + C.SEG * k, k)
      back = { ...out, s0: base, n }
      corrected = dth
    }
    const laneS = back.s0 + C.SEG * k
    const s = streetSegment(w, run, laneS, turnBetween(run.pieces, turnedTo, laneS + C.SEG) + corrected(k))
    turnedTo = laneS + C.SEG
    tag(s, mapAt, laneS, tripAt)
    if (spur) spurSeg(s, spur, back === out ? laneS : Math.max(laneS, spur.back), turnedTo)
  }
  return { out, back }
}

function markApproach(w: World, { run, i0, n }: Stretch, exits: Exits): void {
  const before = (k: number): Segment => w.seg(i0 + n - k)
  for (let k = 1; k <= SOLID; k++) before(k).solid = true
  before(ARROWS).arrow = true
  const missing = (['S', 'R', 'L'] as const).find(dir => !exits[dir])
  if (missing) before(ARROWS).arrowT = missing
  if (n >= GUIDE) before(GUIDE).sp.push(guideSign(run, exits, before(GUIDE).z))
}

/** The beginning of a street: the oncoming stop line, and the limit, which holds for `limited` segments. */
function openStreet(w: World, { run: { edge }, i0, n }: Stretch, limited: number): void {
  if (w.after) oncomingStop(w.segs.slice(i0 - w.first, i0 - w.first + n))
  const k = (w.after ? C.STUB : 0) + 4
  const sign = k < n ? w.at<RoadsideKinds['sign']>({ t: 'sign', u: SIGN_U, z: (i0 + k) * C.SEG }) : null
  const fixed = edge.kind === 'spur' || edge.kind === 'loop' ? edge.lim : undefined
  w.limBlock(i0, limited, Math.min(k, limited), sign, undefined, fixed)
}

/** What begins near the junction behind belongs to that junction's scenery. */
function furnish(w: World, stretch: Stretch, keep: (s0: number, s1: number) => boolean): void {
  if (w.lite) return
  const from = w.after ? NEAR : Number.NEGATIVE_INFINITY
  place(w, stretch, cityItems(stretch.run.edge), (s0, s1) => s0 >= from && s1 >= stretch.s0 - C.SEG && keep(s0, s1))
}

/** The first stretch of a road between cities is a street. */
export function cityOut(w: MapWorld, run: Run): void {
  const s0 = where(w, run).s
  const n = Math.max(1, Math.round((CITY - s0) / C.SEG))
  const stretch: Stretch = { run, i0: w.last() + 1, n, s0, off: CARRIAGE }
  const end = s0 + n * C.SEG
  const mapAt = mapTag(run)
  enterEdge(w, run, C.OW)
  for (let k = 0; k < n; k++) {
    const laneS = s0 + C.SEG * k
    const s = streetSegment(w, run, laneS, turnBetween(run.pieces, laneS, laneS + C.SEG))
    tag(s, mapAt, laneS, cityTag(cityOf(run.from)))
  }
  openStreet(w, stretch, n)
  furnish(w, stretch, start => start < end)
  w.after = false
  next(w, run.edge.kind === 'corridor' ? 'gate0' : 'rural', { tag: tripRoad(run, stretch.i0 * C.SEG - s0), s: end })
}

/** Beyond a T-junction the road must go on until the player turns: nobody sees it, and nobody drives there. */
export function deadEnd(w: World): void {
  for (let k = 0; k < 40; k++) w.add(0, w.lastY, 0, true).dead = true
}
