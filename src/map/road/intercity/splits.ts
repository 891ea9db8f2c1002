// The forks of the map's motorways: passing one straight on, and what is seen of an interchange's two branches.
import { C } from '../../../world/constants'
import { HW } from '../../../world/highway/constants'
import type { GoreScene } from '../../../world/highway/forks'
import type { Gore } from '../../../world/highway/route'
import type { RoadsideKind } from '../../../world/roadside-objects'
import type { Segment } from '../../../world/segments'
import type { World } from '../../../world/world'
import { network } from '../../network/build'
import { CARRIAGE, HW_OFF } from '../../network/measures'
import { enterEdge } from '../dispatch'
import type { Dispatch, MapWorld } from '../records'
import { scratch } from '../scratch'
import { across, height, proj, type Run, runOf } from '../traversal'
import { hubRamp, straightSegments } from './hub-ramps'
import { gateInAt, motorwayCurve, onward } from './main-events'
import { block } from './phases'

/** m: the branch that the road does not follow is drawn lower */
const DROP = 0.03
/** A ramp that was passed by is seen until it is this many metres away. One that turns back ends after so many segments. */
const FADED = 1400
const LONGEST = 1000

const FURNITURE: ReadonlySet<RoadsideKind> = new Set(['sign', 'gantry', 'hsign', 'dboard', 'cush', 'gorea', 'ovp'])

export function goreMiss(w: MapWorld, g: Gore): void {
  const mq = g.mq!
  w.cutAfter(g.i)
  g.dir = 'S'
  w.ovps = w.ovps?.filter(({ z }) => z < g.z)
  w.depots = w.depots?.filter(({ z }) => z < g.z)
  w.mq = mq
  enterEdge(w, runOf(mq.node, mq.leg)!, 0)
  // The road that was cut may have reached a city.
  w.after = false
  w.block()
}

export function goreScene(w: World, g: Gore): GoreScene {
  const missed = g.dir === 'S'
  const ramp = rampBranch(w, g, missed)
  const straight = mainLineBehind(w, g, missed ? HW.GN : straightSegments(g.hubStub!))
  w.paintGore(g, ramp)
  const untaken = missed ? ramp : straight
  untaken.goreRoadOnly = true
  for (const s of untaken.segs) s.sp = s.sp.filter(o => FURNITURE.has(o.t))
  return { ws: [ramp, straight], lower: missed ? [DROP, 0] : [0, DROP] }
}

const courses = new WeakMap<Dispatch, readonly Segment[]>()

/** The same segments at every call. */
export function courseBehind(w: World, g: Gore): readonly Segment[] {
  const known = courses.get(g.mq!) ?? mainLineBehind(w, g, straightSegments(g.hubStub!)).segs
  courses.set(g.mq!, known)
  return known
}

/** So much of the motorway as it is laid for who stays on it: it may bend right behind the fork. */
function mainLineBehind(w: World, g: Gore, segments: number): World {
  const { node, leg, s } = g.mq!
  const line = w.branchAt(g, g.seed, 0)
  const startOn = (run: Run, laneS: number): number => proj(line, run, HW_OFF, across(run, laneS, CARRIAGE, HW_OFF)).s
  let run = runOf(node, leg)!
  let at = startOn(run, s!)
  for (let k = 0; k < segments; k++) {
    const next = at > gateInAt(run) - C.SEG / 2 ? onward(run) : null
    if (next) {
      run = next
      at = startOn(run, 0)
    }
    const curve = motorwayCurve(line, run, at, k === 0 || !!next)
    line.hwMainSeg(curve, height(run, at + C.SEG, HW_OFF), k < HW.noseSegments(g) ? 'gore' : 'open')
    at += C.SEG
  }
  return line
}

function rampBranch(w: World, g: Gore, missed: boolean): World {
  const mq = g.mq!
  const run = runOf(mq.node, mq.leg)!
  const ramp = Object.assign(scratch(g.GF, run.edge.name, 0, g.seed, run.edge.dist), {
    first: g.i + 1,
    wideRamps: w.wideRamps,
    goreRoadOnly: missed,
    mq,
  })
  hubRamp(ramp, run, network().hub(g.hub!)!, g)
  const hasFaded = (s: Segment, k: number): boolean =>
    !!s.inter || k >= LONGEST || (k >= HW.MAIN_STUB && Math.hypot(s.X - g.GF.x, s.Z - g.GF.z) >= FADED)
  while (missed && !ramp.segs.some(hasFaded)) block(ramp)
  ramp.segs.length = missed ? ramp.segs.findIndex(hasFaded) : HW.GN
  for (const s of ramp.segs) s.gs = undefined
  return ramp
}
