// A highway run: from a junction along a street to the entry fork, over the ramp onto the main line, and back into the
// city. It is built at once, in phases. Each phase draws from a stream of its own, so that the length of one changes
// nothing in the next.

import { clamp } from '../../core/math'
import { rngc } from '../../core/random'
import { C, LIM } from '../constants'
import type { Intersection } from '../junction'
import type { World } from '../world'
import { HW } from './constants'
import { hasShortEntry } from './ramps'
import type { Gore, GoreKind, HighwayPhase, HighwayRoute } from './route'

/** segments of the first approach street */
const APPROACH = { min: 72, max: 110 }

/** What each phase lays, and what follows; `code` parts the phases' streams. */
const PHASES: Record<HighwayPhase, { code: number; lay(w: World, rt: HighwayRoute): HighwayPhase | null }> = {
  app: { code: 1, lay: (w, rt) => (w.hwApp(rt) ? 'on' : null) },
  on: {
    code: 2,
    lay(w, rt) {
      w.hwRamp('on')
      if (w.entryToll()) w.hwPlazaIn(rt)
      w.hwMerge(rt, HW.MN)
      w.gsMark(rt.gOn!)
      return 'hw'
    },
  },
  hw: { code: 3, lay: (w, rt) => w.hwMain(rt) ?? 'off' },
  off: {
    code: 4,
    lay(w, rt) {
      w.hwOff(rt)
      return null
    },
  },
  sa: {
    code: 5,
    lay(w, rt) {
      w.hwSA(rt, true)
      return 'hw2'
    },
  },
  sas: {
    code: 6,
    lay(w, rt) {
      w.hwSA(rt, false)
      return 'hw2'
    },
  },
  hw2: {
    code: 7,
    lay(w, rt) {
      w.hwMain2(rt)
      return 'off'
    },
  },
}

export const highwayRun = {
  /**
   * Lays a whole highway run behind the first junction from `zFrom` on, which is returned, and writes into `rt` where
   * everything is.
   */
  hwRoute(zFrom: number, rt: HighwayRoute): Intersection {
    this.plan = null
    if (![rt.seed, rt.zGore, rt.zGoal].every(Number.isFinite)) throw new Error('A highway run needs its numbers')
    let it = this.nextInter(zFrom)
    for (let more = 0; !it && more < 8; more++) {
      this.block()
      it = this.nextInter(zFrom)
    }
    if (!it) throw new Error(`No junction behind ${zFrom} m for a highway run`)
    this.cutAfter(it.i0 + 5)
    this.after = true
    rt.from = null
    rt.appLen = clamp(Math.round((rt.zGore - it.zEnd) / C.SEG), APPROACH.min, APPROACH.max)
    this.hwBuild('app', rt)
    return it
  },

  /** Builds a run from phase `k` to its end. */
  hwBuild(k: HighwayPhase, rt: HighwayRoute): void {
    this.plan = { k, rt }
    try {
      while (this.plan) this.block()
    } finally {
      this.plan = null
    }
  },

  /** The pending phase of a run. */
  hwBlock(): void {
    const { k, rt } = this.plan!
    const { code, lay } = PHASES[k]
    const { r, rs } = this
    this.r = this.rs = rngc(rt.seed + code * 7919 + (rt.miss ?? 0) * 104729)
    try {
      const next = lay(this, rt)
      this.plan = next && { k: next, rt }
    } finally {
      this.r = r
      this.rs = rs
    }
  },

  /** Drops the road behind segment `i` and goes on from its end. */
  cutAfter(i: number): void {
    this.ensure(i)
    this.segs.length = i - this.first + 1
    const s = this.segs.at(-1)!
    const end = s.z + C.SEG
    if (this.taxiStationLayoutVersion === 2) this.energyCityCut(end)
    this.X = s.X
    this.Z = s.Z
    this.th = s.th
    this.advance(s.dth)
    this.lastY = s.y2
    this.ow = s.ow || 0
    if (!s.hw) {
      this.lim = s.lim || LIM.city
      this.limWhy = s.limW || ''
    }
    this.inters = this.inters.filter(it => it.zEnd <= end)
    this.obst = this.obst.filter(o => o.z + o.len <= end)
    this.gores = this.gores.filter(g => g.z <= end)
    this.lims = this.lims.filter(l => l.z <= end)
    this.lastOld = [null, null]
    this.turnAt = i
    this.version++
    this.fk = null
    this.adoptW = null
  },

  /** A fork at the end of the road. */
  gore(kind: GoreKind, rt: HighwayRoute): Gore {
    const { th } = this
    const g: Gore = {
      id: this.newId(),
      kind,
      i: this.last(),
      z: (this.last() + 1) * C.SEG,
      dir: null,
      rt,
      seed: Math.floor(this.rs() * 1e9),
      ow: this.ow,
      GF: { x: this.X, y: this.lastY, z: this.Z, th, rx: Math.cos(th), rz: Math.sin(th) },
    }
    if (kind === 'on' && !hasShortEntry(this)) g.rampProfile = 1
    if (kind === 'off' && this.wideRamps) g.wide = 1
    this.gores.push(g)
    return g
  },

  /** The road behind a fork is drawn by the fork's scenery. */
  gsMark(g: Gore): void {
    for (let i = g.i + 1; i <= g.i + HW.GN; i++) {
      const s = this.segs[i - this.first]
      if (s) s.gs = g.id
    }
  },
} satisfies ThisType<World>
