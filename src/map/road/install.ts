// Turns an ordinary `World` into a road of the map. The operations that differ are put on the world itself, so that its
// copies carry them along. Nothing of such a road is drawn from a stream: it follows from the map alone.

import { C, LIM } from '../../world/constants'
import { World } from '../../world/world'
import type { MapPose } from '../geometry/pieces'
import { network } from '../network/build'
import { isIntercity } from '../network/legs'
import { CARRIAGE, MEASURES } from '../network/measures'
import type { StartSpot } from '../network/types'
import { interScene, layExit } from '../scenery/junction-scene'
import { prepared, workAhead } from '../scenery/layout'
import { dispatch, enterEdge } from './dispatch'
import { block } from './intercity/phases'
import { courseBehind, goreMiss, goreScene } from './intercity/splits'
import { exitsAt } from './junctions'
import type { TripStart } from './queries'
import type { MapWorld } from './records'
import { poseOn, runOf } from './traversal'

/**
 * The class's own methods. Once `install` puts replacements on an instance, `this.block()` would
 * find the replacement and recurse, so each fallback goes through here with `.call(this)`.
 */
const generated = World.prototype

type Replaced =
  | 'block'
  | 'prepareBlock'
  | 'turn'
  | 'interScene'
  | 'prepareInterScene'
  | 'goreMiss'
  | 'goreScene'
  | 'courseBehind'
  | 'ensure'

/**
 * `Object.assign` copies these onto the world, where own properties hide the prototype's methods
 * of the same name. Each one decides for itself whether the map or the generated code answers.
 */
const operations: Pick<World, Replaced> & ThisType<MapWorld> = {
  block() {
    // A world with a `plan` still lays its blocks by the generated code. The bare `block` below is
    // the imported function, not this method.
    if (this.plan) generated.block.call(this)
    else block(this)
  },

  prepareBlock() {
    const { node, leg, dead, ph } = this.mq
    const run = this.plan || dead ? null : runOf(node, leg)
    // With a plan, a dead end or no road on that leg there is nothing to wait for, so the answer
    // is true.
    return !run || prepared([run.edge], ph ? 'country' : 'city')
  },

  turn(it, dir) {
    const hasTurned = generated.turn.call(this, it, dir)
    if (!hasTurned || it.mapNode === undefined) return hasTurned
    const isBehind = ({ z }: { z: number }): boolean => z <= it.zStop
    const fork = this.adoptW
    // A fork brings its own complete list. Without one, only what stands up to the stop line
    // stays, because the road beyond it is laid anew.
    this.ovps = fork ? fork.ovps : this.ovps?.filter(isBehind)
    this.depots = fork ? fork.depots : this.depots?.filter(isBehind)
    if (fork) {
      this.mq = fork.mq!
      // The world's own forks all stay, so of the adopted ones only those past the stop line are
      // added.
      this.gores = [...this.gores, ...fork.gores.filter(g => !isBehind(g))]
    } else {
      const leg = network().turnLeg(it.mapLeg!, dir)
      dispatch(this, { node: it.mapNode, leg })
      enterEdge(this, runOf(it.mapNode, leg)!, C.OW)
    }
    return true
  },

  interScene(it) {
    return it.mapNode === undefined ? generated.interScene.call(this, it) : interScene(this, it)
  },

  prepareInterScene(it) {
    if (it.mapNode === undefined) return true
    // An exit that is absent adds nothing to the list.
    const roads = Object.values(exitsAt(it.mapNode, it.mapLeg!)).flatMap(exit => exit?.edge ?? [])
    // `layExit` is not called until every road of the junction is prepared.
    return prepared(roads, 'city') && layExit(it)
  },

  goreMiss(g) {
    if (g.mq) goreMiss(this, g)
    else generated.goreMiss.call(this, g)
  },

  goreScene(g) {
    return g.hub ? goreScene(this, g) : generated.goreScene.call(this, g)
  },

  courseBehind(g) {
    return g.hub ? courseBehind(this, g) : null
  },

  /** Every picture asks for road. When there is enough, the time goes to the scenery of long roads that may come. */
  ensure(i) {
    if (this.last() >= i) workAhead()
    else generated.ensure.call(this, i)
  },
}

/**
 * The map's y runs against the world's Z: a pose at (3, 5) puts the pen at X 3, Z -5. The heading
 * is taken over unchanged.
 */
export function putPen(w: World, [x, y, heading]: MapPose): void {
  w.X = x
  w.Z = -y
  w.th = heading
}

export function install<W extends World>(w: W, { node, leg, s }: StartSpot): W {
  const run = runOf(node, leg)
  // Checked before anything is written, so a bad start leaves `w` as it was. NaN and infinite
  // distances fail too.
  if (!run || !Number.isFinite(s)) throw new Error('真地图：出发点不在地图上')
  const emptied: Partial<World> = {
    segs: [],
    first: 0,
    inters: [],
    obst: [],
    gores: [],
    lims: [],
    plan: null,
    lastOld: [null, null],
    lastY: 0,
    after: false,
    fk: null,
    adoptW: null,
    lim: LIM.city,
    limWhy: '',
    mapWorld: true,
    depots: [],
    ovps: undefined,
    incidentDay: w.incidentDay ?? 0,
    resumeIncidents: [],
    wideRamps: 1,
    version: w.version + 1,
  }
  Object.assign(w, emptied, operations)
  putPen(w, poseOn(run.lines(CARRIAGE), s))
  enterEdge(w, run, C.OW)
  // Only near its junction is a street straight, so that the pen's place on it can be measured.
  dispatch(
    w,
    s > MEASURES.LEAD && !isIntercity(run.edge) ? { node, leg, at0: Object.freeze({ s, lat: 0 }) } : { node, leg },
  )
  return w
}

export function create(shift: TripStart): World {
  const { seed, milestone } = shift.trip
  const start = network().start(milestone.city)
  if (!start) throw new Error(`真地图里没有${milestone.city}的出发点`)
  // The same trip and milestone give the same seed: 12 with index 5 gives 9.
  const w = new World(
    seed ^ milestone.index,
    shift.bridgeVersion,
    shift.tunnelVersion,
    shift.energyVersion,
    shift.energyStationVersion,
    shift.taxiStationLayoutVersion,
  )
  w.openRoad = true
  // `install` keeps this day and falls back to 0 only where none is set.
  w.incidentDay = shift.day
  return install(w, start)
}
