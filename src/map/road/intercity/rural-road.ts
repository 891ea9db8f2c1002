// The middle of a provincial road: two-way, with shoulders in place of sidewalks, over the land's hills.
import { C } from '../../../world/constants'
import { turnBetween } from '../../geometry/pieces'
import { network } from '../../network/build'
import { CARRIAGE } from '../../network/measures'
import { layout } from '../../scenery/layout'
import { place } from '../../scenery/placing'
import { stations } from '../../scenery/stations'
import { cityOf, enterEdge, exitTag, mapTag, next, penZ, tag } from '../dispatch'
import type { MapWorld } from '../records'
import { SHORE_PROFILES, shore } from '../shores'
import { canon, height, proj, type Run, type Stretch } from '../traversal'
import { bridges } from '../water-bridges'
import { CITY, POST_U } from './cross-section'
import { welcomeSign } from './notices'
import { overpasses } from './overpasses'

/** Segments before its end: where the next city begins, and its welcome sign. */
const ARRIVAL = 10
const WELCOME = 8
/** m from a junction: nearer things are those of the city stretch */
const COUNTRY = CITY + 10
/** m that are laid at once, at least: a picture waits for them */
const PIECE = 1200
/** m around a border between two pieces without a bridge, a crossing road or a station: each is laid in one */
const CLEAR = { water: 200, crossing: 250, station: 120 }

export function rural(w: MapWorld, run: Run): void {
  const z = penZ(w)
  const { lim } = run.edge
  enterEdge(w, run, C.OW)
  if (w.lim !== lim) w.lims.push({ z, lim, why: '' })
  w.lim = lim
  w.limWhy = ''
  layPiece(w, run, proj(w, run, CARRIAGE, w.mq.s!).s, true)
  w.at({ t: 'sign', u: POST_U.ramp, z: z + 2, lim })
}

export const ruralOn = (w: MapWorld, run: Run): void => layPiece(w, run, w.mq.s!, false)

function layPiece(w: MapWorld, run: Run, s0: number, isFirst: boolean): void {
  const left = Math.max(1, Math.round((run.len - CITY - s0) / C.SEG))
  const n = pieceLength(w, run, s0, left)
  const arrives = n === left
  const end = s0 + n * C.SEG
  const stretch: Stretch = { run, i0: w.last() + 1, n, s0, off: CARRIAGE }
  layCountryRoad(w, stretch, arrives)
  if (!w.lite) {
    const isCountry = (from: number, to: number): boolean => from >= COUNTRY && to <= run.len - COUNTRY
    place(w, stretch, layout(run.edge).items, isCountry, from => (isFirst || from >= s0) && (arrives || from < end))
  }
  stations(w, stretch)
  bridges(w, stretch)
  overpasses(w, stretch)
  shore(w, stretch, SHORE_PROFILES.country)
  w.after = false
  if (arrives) welcomeSign(w, (stretch.i0 + Math.max(0, n - WELCOME)) * C.SEG, cityOf(run.to))
  next(w, arrives ? 'city1' : 'rural2', { s: end })
}

/** Segments up to the first open place behind `PIECE`, or all that are left. */
function pieceLength(w: MapWorld, run: Run, s0: number, left: number): number {
  const most = left - PIECE / C.SEG / 2
  for (let n = PIECE / C.SEG; n < most; n++) if (isOpen(w, run, canon(run, s0 + n * C.SEG))) return n
  return left
}

function isOpen(w: MapWorld, { edge }: Run, c: number): boolean {
  const map = network()
  const isFar = (metres: number) => (thing: { c: number }) => Math.abs(thing.c - c) > metres
  return (
    !map.bridgeNear(edge.id, c, CLEAR.water) &&
    map.crossingsOn(edge.id).every(isFar(CLEAR.crossing)) &&
    map.stationsOn(edge.id).every(isFar(CLEAR.station)) &&
    (w.lite || layout(edge).items.every(({ c0, c1 }) => c1 < c || c0 > c))
  )
}

function layCountryRoad(w: MapWorld, { run, n, s0 }: Stretch, arrives: boolean): void {
  const mapAt = mapTag(run)
  const arriving = exitTag(run)
  const before = arrives ? n - ARRIVAL : n
  for (let k = 0; k < n; k++) {
    const laneS = s0 + C.SEG * k
    const end = laneS + C.SEG
    const s = w.add(turnBetween(run.pieces, laneS, end) * C.SEG, height(run, end, CARRIAGE), 0, true)
    s.ow = C.OW
    s.openL = 1
    s.openR = 1
    s.dist = w.dist
    tag(s, mapAt, laneS, k < before ? w.mq.tag! : arriving)
  }
}
