// An interchange: a ramp of one lane from one motorway onto another, along the map's own path.
import { C } from '../../../world/constants'
import { HW } from '../../../world/highway/constants'
import type { Gore } from '../../../world/highway/route'
import { pieceLength, turnBetween } from '../../geometry/pieces'
import { network } from '../../network/build'
import { CARRIAGE, HW_OFF } from '../../network/measures'
import type { HubRamp } from '../../network/types'
import { dispatch, mapTag, penZ, tag, tripRoad } from '../dispatch'
import type { MapWorld } from '../records'
import { correction } from '../s-bend'
import { across, along, height, proj, type Run, runAlong, seenFrom } from '../traversal'
import { POST_U } from './cross-section'
import { gateInAt, motorwayCurve, onward } from './main-events'
import { advanceGantries, announce } from './notices'
import { addOverpass, selfCross } from './overpasses'
import { forkRoute } from './service-areas'

/** The fork is rounded to a segment. That is taken out from `HUB_FIX` m into the longest straight, over twice `HUB_HALF` segments. */
const HUB_FIX = 20
const HUB_HALF = 10
/** From this segment of the ramp on, this limit. */
const LIMITS = [
  [0, 120],
  [18, 60],
  [30, 80],
] as const

/** Segments of the straight branch that a fork's scenery draws: it shows no plaza, and ends before one. */
export const straightSegments = (hubStub: number): number =>
  Math.min(HW.MAIN_STUB, Math.max(HW.GN, Math.floor(hubStub / C.SEG)))

/** m of main line from there on: at a motorway junction the next motorway goes on without a kink. */
function mainLineFrom(run: Run, motorwayS: number): number {
  const next = onward(run)
  return gateInAt(run) - motorwayS + (next ? gateInAt(next) : 0)
}

/** m after which a loop crosses the motorway that it leaves: on its ramp, or where the motorway that it joins does. */
const comesBack = ({ id, len, to }: HubRamp): number =>
  network()
    .crossingsOnHub(id)
    .find(({ other }) => selfCross(id, other))?.c ?? len + to.d

export function hubPart(w: MapWorld, run: Run): void {
  const map = network()
  const hub = map.hub(w.mq.hub!)!
  const onto = map.edge(hub.to.edge)!.name
  const motorwayS = proj(w, run, HW_OFF, along(run, hub.from.c, HW_OFF)).s
  advanceGantries(w, { kind: 'exit', b: onto, sub: '枢纽' })
  if (!w.lite) announce(w, { t: 'hsign', u: POST_U.main, z: penZ(w) - 120, a: hub.name, b: `${onto} →`, hub: true })
  const g = w.gore('off', forkRoute(w, hub.id, onto))
  g.hub = hub.id
  g.hubStub = mainLineFrom(run, motorwayS) - 60
  g.ghostMax = straightSegments(g.hubStub) * C.SEG - 40
  if (turnBetween(hub.pieces, 0, hub.len) > Math.PI) g.loop = comesBack(hub)
  g.mq = Object.freeze({ ...w.mq, ph: 'main', hub: undefined, gs: g.id, s: across(run, motorwayS, HW_OFF, CARRIAGE) })
  hubRamp(w, run, hub, g)
}

/** Lays the ramp and its merge, into the driven world or into a branch of the fork's scenery. */
export function hubRamp(w: MapWorld, run: Run, hub: HubRamp, g: Gore): void {
  const i0 = w.last() + 1
  layRamp(w, run, hub)
  const ramp = w.segs.slice(i0 - w.first)
  for (const crossing of w.lite ? [] : network().crossingsOnHub(hub.id)) {
    if (crossing.kind === 'edge' && selfCross(hub.id, crossing.other)) continue
    // The metres jump where the ramp is corrected: so the search goes backwards.
    const s = ramp.findLast(({ mapS }) => mapS! <= crossing.c) ?? ramp[0]
    addOverpass(w, s.z + crossing.c - s.mapS!, 0, crossing.ang - crossing.h, crossing)
  }
  w.gsMark(g)
  merge(w, hub)
}

function longestStraight({ pieces }: HubRamp): number {
  let best = { at: 0, len: 0 }
  let at = 0
  for (const piece of pieces) {
    if (piece.t === 'line' && piece.len > best.len) best = { at, len: piece.len }
    at += pieceLength(piece)
  }
  return best.at
}

function layRamp(w: MapWorld, run: Run, hub: HubRamp): void {
  const left = w.hwRampLeft('off')
  const mapAt = Object.freeze({ ...mapTag(run), hub: hub.id })
  const straight = longestStraight(hub)
  let n = Math.max(HW.ON_RN + 1, Math.round(hub.len / C.SEG))
  let corrected: ((k: number) => number) | undefined
  let rampS = 0
  for (let k = 0; k < n; k++) {
    if (!corrected && rampS >= straight + HUB_FIX) {
      const error = seenFrom(network().rampTrack(hub)(straight), w.X, -w.Z)
      rampS = straight + error.s
      n = k + Math.max(1, Math.round((hub.len - rampS) / C.SEG))
      corrected = correction(error.lat, k, HUB_HALF)
    }
    const turn = turnBetween(hub.pieces, rampS, k === n - 1 ? hub.len : rampS + C.SEG) + (corrected?.(k) ?? 0)
    const [from, lim] = LIMITS.findLast(([from]) => from <= k)!
    const s = w.hwAdd(turn * C.SEG, w.lastY, 'ramp', left, left, 'wall', 'rail', lim)
    s.ramp = 'off'
    tag(s, mapAt, rampS, w.mq.tag!)
    if (k === 0) s.sp.push({ t: 'cush', u: left - 0.95, z: s.z + 0.4 })
    else if (k === from) s.sp.push({ t: 'sign', u: POST_U.ramp, z: s.z + 2, lim })
    rampS += C.SEG
  }
}

function merge(w: MapWorld, { to }: HubRamp): void {
  const run = runAlong(network().edge(to.edge)!, to.fwd)
  const s0 = proj(w, run, HW_OFF, along(run, to.c, HW_OFF)).s
  const laneS = (k: number): number => across(run, s0 + C.SEG * k, HW_OFF, CARRIAGE)
  const mapAt = mapTag(run)
  const road = tripRoad(run, penZ(w) - laneS(0))
  w.road = run.edge.name
  for (let k = 0; k < HW.MN; k++) {
    const motorwayS = s0 + C.SEG * k
    const y = height(run, motorwayS + C.SEG, HW_OFF)
    tag(w.mergeSeg(k, null, true, motorwayCurve(w, run, motorwayS, k === 0), y), mapAt, laneS(k), road)
  }
  dispatch(w, { node: run.from, leg: run.leg, ph: 'main', tag: road, s: laneS(HW.MN), cush: 0 })
}
