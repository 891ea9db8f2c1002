// What a map world lays next. A road between cities is laid in phases, one for each block: a motorway from one event to
// the next (service area, interchange, plaza), a provincial road in pieces between its two city stretches.

import { C } from '../../../world/constants'
import { isIntercity } from '../../network/legs'
import { CARRIAGE, HW_OFF } from '../../network/measures'
import { layout, prepare } from '../../scenery/layout'
import { place } from '../../scenery/placing'
import { dispatch, enterEdge, mapTag, penZ, tag, tripRoad } from '../dispatch'
import type { MapWorld, Phase } from '../records'
import { SHORE_PROFILES, shore } from '../shores'
import { cityOut, deadEnd, street } from '../streets'
import { across, height, proj, type Run, runOf, type Stretch } from '../traversal'
import { bridges } from '../water-bridges'
import { POST_U } from './cross-section'
import { BOARD_AFTER, NOEXIT_AT } from './distance-boards'
import { hubPart } from './hub-ramps'
import { type MainEvent, mainEvents, motorwayCurve, onward } from './main-events'
import { announceBends, announceEvent } from './notices'
import { overpasses } from './overpasses'
import { rural, ruralOn } from './rural-road'
import { saPart, saSkip } from './service-areas'
import { gateIn, gateOut } from './toll-plazas'

const PHASES: Record<Phase, (w: MapWorld, run: Run) => void> = {
  gate0: gateOut,
  main: mainNext,
  sa: saPart,
  sas: saSkip,
  main2: mainNext,
  hub: hubPart,
  cont: nextMotorway,
  gate1: gateIn,
  rural,
  rural2: ruralOn,
  city1: cityIn,
}

/** segments from one limit sign of the main line to the next */
const SIGN_EVERY = 80

export function block(w: MapWorld): void {
  const { node, leg, dead, ph, at0 } = w.mq
  const run = dead ? null : runOf(node, leg)
  if (!run) deadEnd(w)
  else if (!isIntercity(run.edge)) street(w, run, at0)
  else if (ph) PHASES[ph](w, run)
  else cityOut(w, run)
}

/** The main line up to its next event. */
function mainNext(w: MapWorld, run: Run): void {
  // Behind a service area `s` still names its fork: only the pen knows how far the road has come.
  const motorwayS = proj(w, run, HW_OFF, across(run, w.mq.s!, CARRIAGE, HW_OFF)).s
  const [end, ...forks] = mainEvents(run)
  const event = forks.reduce((first, fork) => (fork.at > motorwayS + C.SEG && fork.at < first.at ? fork : first), end)
  mainRun(w, run, motorwayS, event)
  if (!w.lite && !w.goreRoadOnly) prepare(event.onto)
}

function mainRun(w: MapWorld, run: Run, s0: number, event: MainEvent): void {
  const n = Math.max(1, Math.round((event.at - s0) / C.SEG))
  const stretch: Stretch = { run, i0: w.last() + 1, n, s0, off: HW_OFF }
  layMainLine(w, stretch)
  if (!w.lite) furnish(w, stretch)
  announceEvent(w, event.ph)
  announceBends(w, stretch)
  bridges(w, stretch)
  overpasses(w, stretch)
  shore(w, stretch, SHORE_PROFILES.motorway)
  const passed = w.gores.find(g => g.id === w.mq.gs)
  if (passed) w.gsMark(passed)
  const { node, leg, tag } = w.mq
  const { ph, hub, sa } = event
  dispatch(w, { node, leg, ph, tag, s: across(run, s0 + n * C.SEG, HW_OFF, CARRIAGE), hub, sa })
}

function layMainLine(w: MapWorld, { run, n, s0 }: Stretch): void {
  const mapAt = mapTag(run)
  for (let k = 0; k < n; k++) {
    const motorwayS = s0 + C.SEG * k
    const y = height(run, motorwayS + C.SEG, HW_OFF)
    const s = w.hwMainSeg(motorwayCurve(w, run, motorwayS, k === 0), y, 'hw')
    tag(s, mapAt, across(run, motorwayS, HW_OFF, CARRIAGE), w.mq.tag!)
    if (Math.round(motorwayS / C.SEG) % SIGN_EVERY === SIGN_EVERY / 2) {
      s.sp.push({ t: 'sign', u: POST_U.limit, z: s.z + 2, lim: 120 })
    }
  }
}

function furnish(w: MapWorld, stretch: Stretch): void {
  const { run, i0, n, s0 } = stretch
  const { cush, board, noexit } = w.mq
  const z = i0 * C.SEG
  const length = n * C.SEG
  if (cush) w.at({ t: 'cush', u: -C.HALF - 0.95, z: z + 0.4 })
  if (!w.goreRoadOnly) {
    // What began before the stretch stands there already, unless the road itself begins here.
    const isFirst = i0 === w.first
    place(w, stretch, layout(run.edge).hw, (from, to) => (isFirst ? to : from) >= s0 && from < s0 + length)
  }
  if (board?.length && length > 60) {
    w.at({ t: 'dboard', u: POST_U.main, z: z + Math.min(BOARD_AFTER, length / 2), rows: [...board] })
  }
  if (noexit && length > NOEXIT_AT + C.SEG) {
    w.at({ t: 'hsign', u: POST_U.main, z: z + NOEXIT_AT, a: '前方无出口', b: noexit, dist: 1 })
  }
}

/** At a motorway junction the next motorway goes on without a kink. */
function nextMotorway(w: MapWorld, before: Run): void {
  const run = onward(before)!
  enterEdge(w, run, 0)
  dispatch(w, { node: run.from, leg: run.leg, ph: 'main', tag: tripRoad(run, penZ(w)), s: 0, cush: 0 })
  mainNext(w, run)
}

function cityIn(w: MapWorld, run: Run): void {
  w.after = false
  street(w, run, proj(w, run, CARRIAGE, w.mq.s!))
}
