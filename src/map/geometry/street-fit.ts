// How a street bends between its two junctions: with the widest radius that fits. The search takes seconds for the whole map,
// so its results stand in a table, under a key made of all that they depend on.
import { strHash } from '../../core/hash'
import { alignment, type Corner, tau } from './bends'
import { fault } from './fault'
import {
  ahead,
  bearing,
  beside,
  distance,
  fwd,
  type Located,
  line,
  type MapPose,
  type Piece,
  right,
  turnOf,
} from './pieces'

export interface FitOptions {
  /** m of straight road at each junction */
  lead: number
  rMin: number
  rMax: number
  /** a spiral's length in radii */
  sig: number
  /** m that the street should bulge to its right */
  bow?: number
  /** for messages */
  id?: string
}

export const STREET_FIT: Readonly<FitOptions> = { lead: 120, rMin: 150, rMax: 500, sig: 0.15 }

/** One bend; two, so many m out from each junction; or a bulge, which begins and ends so many m out. */
type Form = readonly ['1'] | readonly ['2', fromStart: number, fromEnd: number] | readonly ['b', fromEnds: number]
export type StreetFit = readonly ['L'] | readonly [...Form, radius: number]

export interface FitLogEntry {
  key: string
  /** the table had it */
  hit: boolean
  start: MapPose
  end: MapPose
  o: FitOptions
  fit: StreetFit
}

/** m between the places that the search tries for a corner */
const SEARCH_STEP = 10

function fitKey(start: MapPose, end: MapPose, { lead, rMin, rMax, sig, bow = 0 }: FitOptions): string {
  const poses = [...start, ...end].map(value => value.toFixed(6))
  return (strHash(`${poses}|${[lead, rMin, rMax, sig, bow]}`) >>> 0).toString(36)
}

/** The lines of the two legs meet so many m ahead of the start and behind the end; parallel ones have no `cross`. */
function meeting(start: MapPose, end: MapPose): { cross: number; fromStart: number; fromEnd: number } {
  const [ax, ay] = fwd(start[2])
  const [bx, by] = fwd(end[2])
  const dx = end[0] - start[0]
  const dy = end[1] - start[1]
  const cross = ax * by - ay * bx
  return { cross, fromStart: (dx * by - dy * bx) / cross, fromEnd: (ax * dy - ay * dx) / cross }
}

function fitPoints(
  start: MapPose,
  end: MapPose,
  { bow = 0 }: FitOptions,
  form: Form | readonly [...Form, number],
): Located[] {
  if (form[0] === '1') return [ahead(start, meeting(start, end).fromStart)]
  if (form[0] === '2') return [ahead(start, form[1]), ahead(end, -form[2])]
  const middle: MapPose = [(start[0] + end[0]) / 2, (start[1] + end[1]) / 2, bearing(start, end)]
  return [ahead(start, form[1]), beside(middle, bow), ahead(end, -form[1])]
}

function streetBuild(start: MapPose, end: MapPose, o: FitOptions, fit: StreetFit): Piece[] | null {
  if (fit[0] === 'L') return [line(distance(start, end))]
  const radius = fit[fit.length - 1] as number
  const corners = fitPoints(start, end, o, fit).map(([x, y]): Corner => [x, y, radius])
  return alignment(start, corners, end, o.sig, o.lead)
}

/** The radius at which the bends in these corners use up a straight between them, or at an end. */
function widestRadius(
  start: MapPose,
  end: MapPose,
  o: FitOptions,
  points: Located[],
  fromStart: number,
  fromEnd: number,
): number {
  const headings = [start[2], ...points.slice(1).map((point, i) => bearing(points[i], point)), end[2]]
  const tangents = [0, ...points.map((_, i) => tau(turnOf(headings[i], headings[i + 1]), o.sig)), 0]
  const room = [fromStart - o.lead, ...points.slice(1).map((point, i) => distance(points[i], point)), fromEnd - o.lead]
  return room.reduce((least, metres, i) => {
    const need = tangents[i] + tangents[i + 1]
    return need ? Math.min(least, metres / need) : least
  }, Infinity)
}

export function streetFit(start: MapPose, end: MapPose, o: FitOptions): StreetFit {
  const [rx, ry] = right(start[2])
  const aside = (end[0] - start[0]) * rx + (end[1] - start[1]) * ry
  if (!o.bow && Math.abs(turnOf(start[2], end[2])) < 1e-9 && Math.abs(aside) < 1e-6) return ['L']

  let best = null as StreetFit | null
  let widest = 0
  /** Of equal radii the first stays. */
  function attempt(form: Form, fromStart: number, fromEnd: number): void {
    const radius = Math.min(o.rMax, widestRadius(start, end, o, fitPoints(start, end, o, form), fromStart, fromEnd))
    if (radius < o.rMin - 1e-9 || radius <= widest + 1e-9) return
    const fit: StreetFit = [...form, radius]
    if (!streetBuild(start, end, o, fit)) return
    best = fit
    widest = radius
  }

  const apart = distance(start, end)
  const nearest = o.lead + SEARCH_STEP
  if (o.bow) for (let out = nearest; out < apart / 2; out += SEARCH_STEP) attempt(['b', out], out, out)
  if (best) return best

  const { cross, fromStart, fromEnd } = meeting(start, end)
  const bendable = Math.abs(cross) > 0.02 && tau(turnOf(start[2], end[2]), o.sig) > 0
  if (bendable && fromStart > o.lead && fromEnd > o.lead) attempt(['1'], fromStart, fromEnd)
  if (best) return best

  for (let a = nearest; a < apart - o.lead; a += SEARCH_STEP) {
    for (let b = nearest; a + b < apart + 1e-6; b += SEARCH_STEP) attempt(['2', a, b], a, b)
  }
  return best ?? fault(`两个路口之间排不出街（${o.id ?? fitKey(start, end, o)}）`)
}

/** Lays streets by a table of fits, searches those that it lacks, and writes down which it was. */
export function streetLayer(table: Readonly<Record<string, StreetFit>>) {
  const fitLog: FitLogEntry[] = []
  function street(start: MapPose, end: MapPose, o: FitOptions): Piece[] {
    const key = fitKey(start, end, o)
    const hit = Object.hasOwn(table, key)
    const fit = hit ? table[key] : streetFit(start, end, o)
    fitLog.push({ key, hit, start, end, o, fit })
    return streetBuild(start, end, o, fit) ?? fault(`两个路口之间的街照排法排不出来（${o.id ?? key}）`)
  }
  return { street, fitLog }
}
