// Where a motorway leaves or enters a city: a bend out, the plaza, a bend back in. Only the own carriageway can be driven;
// the other direction's is the same sequence in a small world beside it.
import { cityName, tollName } from '../../../atlas/cities'
import { strHash } from '../../../core/hash'
import { C, LIM } from '../../../world/constants'
import { HW } from '../../../world/highway/constants'
import type { Segment } from '../../../world/segments'
import type { World } from '../../../world/world'
import { CARRIAGE, HW_OFF } from '../../network/measures'
import { cityOf, cityTag, enterEdge, exitTag, mapTag, next, tag } from '../dispatch'
import type { MainToll, MapWorld, TripTag } from '../records'
import { shift } from '../s-bend'
import { scratch } from '../scratch'
import { across, proj, type Run } from '../traversal'
import { BAR, CITY_BEND, GATE, lengthOfBend, MAIN_BEND, PLAZA_C, type PlazaBend, WID0 } from './cross-section'
import { aside, hangDecor } from './decor'
import { boardRows, noExitKm } from './distance-boards'
import { gateInAt } from './main-events'
import { advanceGantries, welcomeSign } from './notices'

/** Segments of a plaza: where its limit is announced, and from where it holds up to the barrier. */
const SIGN = WID0 + 1
const SLOW = WID0 + 2

/** Lays a segment of a bend; at its end the lane lies `off` m from the road's centre line. */
type BendSegment = (w: World, curve: number, off: number) => Segment

const motorwaySide: BendSegment = (w, curve) =>
  Object.assign(w.hwAdd(curve, w.lastY, 'hw', -C.HALF, -C.HALF, 'open', 'hw', 120), { fld: 1 })

const citySide: BendSegment = (w, curve) =>
  Object.assign(w.add(curve, w.lastY, 0, true), { openL: 1, openR: 1, lim: LIM.slow, limW: '', dist: w.dist })

/** Towards the city the other direction narrows to the street's two oncoming lanes. */
const otherCitySide: BendSegment = (w, curve, off) => {
  const left = Math.max(-C.HALF, C.HALF - 2 * off + 0.05)
  const before = w.segs.at(-1)?.pL2 ?? left
  return Object.assign(w.hwAdd(curve, w.lastY, 'hw', before, left, 'open', 'open', LIM.slow), { fld: 1 })
}

/** Segments that were laid, and the metres of the map's straight road that they cover. */
interface Piece {
  segments: Segment[]
  along: number
}

function bend(w: World, { D, n }: PlazaBend, way: 1 | -1, make: BendSegment): Piece {
  const { dth, along } = shift(way * D, n)
  let off = way > 0 ? PLAZA_C - D : PLAZA_C
  let heading = 0
  const segments = dth.map(turn => {
    off += C.SEG * Math.sin(heading + turn / 2)
    heading += turn
    return make(w, turn * C.SEG, off)
  })
  return { segments, along }
}

function plaza(w: World, mt: MainToll): Piece {
  const zb = (w.last() + 1 + BAR) * C.SEG
  const segments = Array.from({ length: GATE }, (_, k) => {
    const isToll = k >= WID0 && k < WID0 + HW.TN
    const edge = isToll ? 'plaza' : 'open'
    const lim = k >= SLOW && k < BAR ? 20 : 60
    const s = w.hwAdd(0, w.lastY, isToll ? 'toll' : 'wid', -C.HALF, -C.HALF, edge, edge, lim)
    if (k === SIGN) s.sp.push({ t: 'sign', u: C.HALF + 3.4, z: s.z + 2, lim: 20 })
    if (k === BAR) s.sp.push({ t: 'toll', z: zb, name: mt.name, mt: mt.kind })
    return Object.assign(s, { zb, mt })
  })
  return { segments, along: GATE * C.SEG }
}

function sequence(w: World, mt: MainToll, city: BendSegment): [first: Piece, plaza: Piece, last: Piece] {
  return mt.kind === 'out'
    ? [bend(w, CITY_BEND, 1, city), plaza(w, mt), bend(w, MAIN_BEND, -1, motorwaySide)]
    : [bend(w, MAIN_BEND, 1, motorwaySide), plaza(w, mt), bend(w, CITY_BEND, -1, city)]
}

/** Lays the driven sequence from lane metre `start`, with a tag for each of its three pieces; answers where it ends. */
function layGate(w: World, run: Run, kind: MainToll['kind'], start: number, tags: readonly TripTag[]): number {
  const { name, road = null } = run.edge
  const city = cityOf(kind === 'out' ? run.from : run.to)
  const mt: MainToll = Object.freeze({ kind, road, way: name, city, name: tollName(city) })
  const mapAt = mapTag(run)
  const i0 = w.last() + 1
  enterEdge(w, run, 0)
  const pieces = sequence(w, mt, citySide)
  let laneS = start
  pieces.forEach(({ segments, along }, p) => {
    for (const [k, s] of segments.entries()) tag(s, mapAt, laneS + C.SEG * k, tags[p])
    laneS += along
  })
  const barrier = pieces[1].segments[BAR]
  const origin = aside({ x: barrier.X, y: barrier.y1, z: barrier.Z, th: barrier.th }, 0, 0)
  const { dist } = w
  hangDecor(w, 'mt', i0, origin, () => {
    const other: MainToll = { ...mt, kind: kind === 'out' ? 'in' : 'out' }
    const first = other.kind === 'in' ? MAIN_BEND : CITY_BEND
    // Its barrier stands one segment behind the driven one: then both plazas cover the same stretch.
    const from = aside(origin, (BAR - 1) * C.SEG + lengthOfBend(first), first.D - 2 * PLAZA_C)
    const small = scratch({ ...from, th: from.th + Math.PI }, mt.name, 0, strHash(mt.name + other.kind), dist)
    sequence(small, other, otherCitySide)
    return small
  })
  return laneS
}

export function gateOut(w: MapWorld, run: Run): void {
  const city = cityTag(cityOf(run.from))
  const s = layGate(w, run, 'out', w.mq.s!, [city, city, w.mq.tag!])
  // The road on which the boards stand is not laid yet.
  const boards = w.lite ? {} : { board: boardRows(run), noexit: w.openRoad ? noExitKm(run) : undefined }
  next(w, 'main', { s, cush: 1, ...boards })
}

export function gateIn(w: MapWorld, run: Run): void {
  const city = cityOf(run.to)
  const arriving = exitTag(run)
  const start = across(run, proj(w, run, HW_OFF, gateInAt(run)).s, HW_OFF, CARRIAGE)
  advanceGantries(w, { kind: 'exit', b: cityName(city), sub: '终点' })
  const s = layGate(w, run, 'in', start, [arriving, arriving, arriving])
  welcomeSign(w, (w.last() + 1 - CITY_BEND.n) * C.SEG + 20, city)
  w.lim = LIM.slow
  w.limWhy = ''
  next(w, 'city1', { s })
}
