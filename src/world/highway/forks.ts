// What happens at a fork: passed by on the straight branch, the run is laid anew from there; and the first stretch of
// both branches, as the scenery draws it.
import { C } from '../constants'
import { emptyFrame, type RoadFrame } from '../frames'
import { stubWorld } from '../junction-scene'
import { type RoadsideKinds, rightSide } from '../roadside-objects'
import type { Segment } from '../segments'
import type { World } from '../world'
import { HW } from './constants'
import { hasShortEntry } from './ramps'
import type { Gore, HighwayRoute } from './route'

/** The branch that the road does not follow is drawn this much lower, m. */
const DROP = 0.03

/** The first stretch of the ramp and of the straight branch, as roads of their own. */
export interface GoreScene {
  ws: [ramp: World, straight: World]
  /** m */
  lower: [ramp: number, straight: number]
}

/** By the frames of their forks, which a copy of a fork has too. */
const courses = new WeakMap<RoadFrame, readonly Segment[]>()

export const forks = {
  /** The car passed fork `g` on the straight branch: the road beyond is laid anew. */
  goreMiss(g: Gore): void {
    const { rt } = g
    this.cutAfter(g.i)
    g.dir = 'S'
    if (g.kind === 'sa') {
      // No miss: the rest of the run stays what it was.
      this.hwBuild('sas', rt)
      return
    }
    this.goOnBehind(g, rt)
  },

  /** Lays the way to the next entry or exit behind fork `g`, which was missed. */
  goOnBehind(g: Gore, rt: HighwayRoute): void {
    rt.from = g
    rt.miss = (rt.miss ?? 0) + 1
    this.hwBuild(g.kind === 'on' ? 'app' : 'hw', rt)
  },

  /** Reads the world and the fork and changes neither: it may be asked ahead of time, with a copy of the fork. */
  goreScene(g: Gore): GoreScene {
    const missed = g.dir === 'S'
    const ramp = this.rampBranch(g, missed)
    const straight = this.straightBranch(g, missed)
    this.paintGore(g, ramp)
    return { ws: [ramp, straight], lower: missed ? [DROP, 0] : [0, DROP] }
  },

  /** An empty road that starts at the fork and has the positions of the main road. */
  branchAt(g: Gore, seed: number, ow: number): World {
    const { x, y, z, th } = g.GF
    const w = stubWorld(this, seed, x, y, z, th, 0, this.road, ow)
    w.first = g.i + 1
    return w
  },

  rampBranch(g: Gore, missed: boolean): World {
    const w = this.branchAt(g, g.seed, 0)
    if ((g.kind === 'on' && !g.rampProfile) || hasShortEntry(this)) {
      Object.defineProperty(w, 'roadGen', { value: 3, configurable: true })
    }
    if (g.kind === 'sa') {
      w.saPath(g, missed ? HW.SA.RN + HW.SA.PN : HW.GN, false)
      // Whoever passes it by has seen its buildings, and sees them still.
      if (missed) w.saScenery(g.z + HW.SA.RN * C.SEG, C.HALF, g.rt.sa!.name, g.seed)
    } else if (g.kind === 'on') {
      w.hwRamp('on')
      if (missed && this.entryToll()) w.hwPlazaIn(null)
      else w.hwMerge(null, HW.GN - w.hwRampSegments('on') + (missed ? HW.MN : 0))
    } else if (!missed) {
      w.hwRamp('off')
      w.hwWiden(w.hwRampLeft('off'), -C.HALF, HW.WN, HW.GN - w.hwRampSegments('off'))
    } else if (g.rt.tname) {
      // The whole exit: the branch not taken must not end in view.
      w.hwRamp('off')
      w.hwLink(w.hwPlaza(g.rt.tname))
    } else w.hwRamp('off', 20)
    return w
  },

  /**
   * Where the road behind a fork would go on for who passes it, with the positions of the road; null for a straight line.
   * The same segments at every call.
   */
  courseBehind(g: Gore): readonly Segment[] | null {
    if (g.kind !== 'off') return null
    const known = courses.get(g.GF) ?? this.straightBranch(g, false).segs
    courses.set(g.GF, known)
    return known
  },

  /** The main line to the next exit, as it will be laid for who misses exit `g`. */
  lineBehind(g: Gore): Segment[] {
    const { bridgeVersion, tunnelVersion } = this
    const w = Object.assign(this.branchAt(g, g.seed, 0), { bridgeVersion, tunnelVersion })
    w.goOnBehind(g, { ...g.rt })
    return w.segs.filter(s => s.hw === 'hw')
  },

  straightBranch(g: Gore, missed: boolean): World {
    const w = this.branchAt(g, g.seed + 7919, g.kind === 'on' ? g.ow : 0)
    const nose = HW.noseSegments(g)
    const far = { on: HW.CITY_STUB, sa: HW.SA_STUB, off: HW.MAIN_STUB }[g.kind]
    const n = missed ? HW.GN : far
    const line = g.kind === 'off' && !missed ? this.lineBehind(g) : []
    for (let k = 0; k < n; k++) {
      const { curve, y2 } = line[k] ?? { curve: 0, y2: w.lastY }
      if (g.kind === 'on') w.add(0, y2, 0).openR = k < nose ? 3 : 2
      else w.hwMainSeg(curve, y2, k < nose ? 'gore' : 'open')
    }
    if (g.kind === 'on') {
      w.street(w.first, C.STUB)
      for (const s of w.segs) s.sp = s.sp.filter(o => !rightSide(o))
    }
    return w
  },

  /** Where the branches have not separated yet: no rail between them, but painted ground, and a cushion at its end. */
  paintGore(g: Gore, ramp: World): void {
    const nose = HW.noseSegments(g)
    const left = ramp.segs[0].pL!
    const end = g.z + nose * C.SEG
    for (const s of ramp.segs.slice(0, nose)) {
      s.eL = 'gore'
      s.sp = s.sp.filter(o => o.t !== 'cush')
    }
    ramp.segs[nose - 1].sp.push({ t: 'cush', u: left - 0.95, z: end - 2.1 })

    const pts: RoadsideKinds['gorea']['pts'] = []
    const f = emptyFrame()
    let before = 0
    for (let m = 0; m <= nose * C.SEG; m++) {
      const z = g.z + m
      ramp.frame(z, f)
      // How far the ramp's left edge lies beyond the straight branch's kerb.
      const gap = (f.x + f.rx * left - g.GF.x) * g.GF.rx + (f.z + f.rz * left - g.GF.z) * g.GF.rz - C.HALF
      if (gap > 0) {
        if (!pts.length) pts.push([z - gap / (gap - before), left])
        if (m % C.SEG === 0) pts.push([z, left - gap / Math.cos(f.th - g.GF.th)])
      }
      before = gap
    }
    // A city street's edge line lies further inside its kerb.
    ramp.segs[0].sp.push({ t: 'gorea', pts, lw: g.kind === 'on' ? 0.23 : 0.1 })
  },
} satisfies ThisType<World>
