// Going on after the game was closed: a new road that begins a little behind the car, as far beside the map's line as
// the old one lay.

import { C } from '../../world/constants'
import { emptyFrame } from '../../world/frames'
import type { World } from '../../world/world'
import { beside } from '../geometry/pieces'
import { network } from '../network/build'
import { isIntercity } from '../network/legs'
import { CARRIAGE, HW_OFF, STOP } from '../network/measures'
import { dispatch, tripRoad } from './dispatch'
import { incidentClear, incidentsNear } from './incidents'
import { install, putPen } from './install'
import { CITY, mainStart } from './intercity/cross-section'
import { onward } from './intercity/main-events'
import { tollAt } from './intercity/road-ahead'
import { locate, RESUME_CAR } from './positions'
import type { ResumeSpot } from './records'
import { across, canon, driven, poseOn, type Run, runOf, seenFrom } from './traversal'

/** m around the car: plain road at height 0, give or take `LEVEL`; no fork and no plaza */
const PLAIN = 60
const LEVEL = 0.3
const QUIET = 400
/** m beside the map's line: no road ever lies as far */
const ASTRAY = 10

const centimetres = (metres: number): number => Math.round(metres * 100) / 100 + 0

/** The pose at a lane metre on the line that the phase follows. */
function poseAt(run: Run, ph: ResumeSpot['ph'], laneS: number) {
  const off = ph === 'main' ? HW_OFF : CARRIAGE
  return poseOn(run.lines(off), across(run, laneS, CARRIAGE, off))
}

export function resumeSpot(w: World, z: number): ResumeSpot | null {
  const at = locate(w, z)
  if (!at || at.hub || at.s - RESUME_CAR < 10) return null
  const run = runOf(at.from, at.leg)!
  if (!incidentClear(at.edge, canon(run, at.s), w.incidentDay ?? 0) || !isPlain(w, z)) return null
  if (tollAt(w, z) || tollAt(w, z - 320) || w.gores.some(g => Math.abs(g.z - z) < QUIET)) return null
  const ph = phaseAt(run, at.s, w.segAt(z)!.hw)
  if (!ph) return null
  const road = w.frame(z, emptyFrame())
  const lat = centimetres(seenFrom(poseAt(run, ph, at.s), road.x, -road.z).lat)
  return Math.abs(lat) < ASTRAY ? { node: at.from, leg: at.leg, ph, s: centimetres(at.s - RESUME_CAR), lat } : null
}

function isPlain(w: World, z: number): boolean {
  const { mapAt, hw } = w.segAt(z)!
  for (let d = -PLAIN; d <= PLAIN; d += C.SEG) {
    const s = w.segAt(z + d)
    if (!s || s.inter || s.mapAt?.edge !== mapAt!.edge || s.hw !== hw) return false
    if (Math.abs(s.y1) > LEVEL || Math.abs(s.y2) > LEVEL) return false
  }
  return true
}

function phaseAt(run: Run, laneS: number, hw: string | undefined): ResumeSpot['ph'] | null {
  const { edge, len } = run
  if (edge.kind === 'spur') return null
  if (!isIntercity(edge)) return laneS < len - STOP - 80 ? 'street' : null
  if (!hw && laneS < CITY - PLAIN) return 'street'
  if (edge.kind === 'prov') return !hw && laneS > CITY + PLAIN && laneS < len - CITY - 120 ? 'rural' : null
  const c = driven(run, canon(run, laneS - RESUME_CAR))
  return hw === 'hw' && c > mainStart() + 100 && c < edge.len - 300 - (onward(run) ? 0 : mainStart()) ? 'main' : null
}

/** A spot comes from a save. Its road, if all of it makes sense. */
function roadOf({ node, leg, ph, s, lat = 0 }: ResumeSpot): Run | null {
  const run = typeof node === 'string' && Number.isInteger(leg) ? runOf(node, leg) : null
  if (!run || !Number.isFinite(s) || !Number.isFinite(lat) || s < 0 || s >= run.len || Math.abs(lat) > ASTRAY)
    return null
  const { kind } = run.edge
  if (ph !== 'street') return (ph === 'main' && kind === 'corridor') || (ph === 'rural' && kind === 'prov') ? run : null
  return !isIntercity(run.edge) || (s < CITY && network().node(node)!.city) ? run : null
}

export function resume<W extends World>(w: W, spot: ResumeSpot): W {
  const run = spot && roadOf(spot)
  if (!run) throw new Error('真地图：续跑的位置不在地图上')
  const { node, leg, ph, s, lat = 0 } = spot
  install(w, { node, leg, s: 0 })
  // The offset was measured at the car, and a road is the map's line moved as a whole.
  const car = poseAt(run, ph, s + RESUME_CAR)
  const [x, y] = beside(car, lat)
  const start = poseAt(run, ph, s)
  putPen(w, [start[0] + x - car[0], start[1] + y - car[1], start[2]])
  if (ph !== 'street') {
    if (ph === 'main') Object.assign(w, { ow: 0, lim: 120 })
    dispatch(w, { node, leg, ph, tag: tripRoad(run, -s), s, cush: 0 })
    return w
  }
  // The spot may be of another day, and today's accident just there.
  w.resumeIncidents = incidentsNear(run.edge.id, canon(run, s + RESUME_CAR), w.incidentDay!).map(({ id }) => id)
  if (!isIntercity(run.edge)) dispatch(w, { node, leg, at0: Object.freeze({ s, lat }) })
  return w
}
