// The forks of the map's motorways: passing one straight on, and what is seen of an interchange's two branches.
import { HW } from '../../../world/highway/constants'
import type { GoreScene } from '../../../world/highway/forks'
import type { Gore } from '../../../world/highway/route'
import type { RoadsideKind } from '../../../world/roadside-objects'
import type { Segment } from '../../../world/segments'
import type { World } from '../../../world/world'
import { network } from '../../network/build'
import { enterEdge } from '../dispatch'
import type { MapWorld } from '../records'
import { scratch } from '../scratch'
import { runOf } from '../traversal'
import { hubRamp, straightSegments } from './hub-ramps'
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
  const straight = w.straightBranch(g, missed)
  w.paintGore(g, ramp)
  if (!missed) straight.segs.length = straightSegments(g.hubStub!)
  const untaken = missed ? ramp : straight
  untaken.goreRoadOnly = true
  for (const s of untaken.segs) s.sp = s.sp.filter(o => FURNITURE.has(o.t))
  return { ws: [ramp, straight], lower: missed ? [DROP, 0] : [0, DROP] }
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
