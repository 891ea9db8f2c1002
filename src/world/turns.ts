// Turning at a junction, and the copies of the road that run ahead of it. The road behind a turn depends only on the
// world's seed, the junction and the direction, however far the road straight on was already laid: so a copy can show it
// before the turn, and the renderer can prepare it.
import { cloneR, rngc } from '../core/random'
import { LIM } from './constants'
import type { Direction, Intersection } from './junction'
import { turnD } from './junction-shape'
import type { World } from './world'

/** A new beginning for both streams; each junction and direction has its own. */
export function turnSeed(seed: number, id: number, dir: Direction): number {
  let h =
    Math.imul(seed ^ 0x85ebca6b, 0xc2b2ae35) ^ Math.imul(id + 1, 0x9e3779b1) ^ (dir === 'L' ? 0x27d4eb2f : 0x165667b1)
  h = Math.imul(h ^ (h >>> 16), 0x85ebca6b)
  h = Math.imul(h ^ (h >>> 13), 0xc2b2ae35)
  return h ^ (h >>> 16)
}

export const turns = {
  /** Takes a direction at a junction, once and for all. True when that changed the road. */
  turn(it: Intersection, dir: Direction): boolean {
    if (it.dir) return false
    it.dir = dir
    if (dir === 'S') return false
    const prepared = this.fk?.[dir]
    this.fk = null
    this.bend(it, dir)
    this.forgetBeyond(it)
    this.startStreet(it)
    const h = turnSeed(this.seed, Number(it.id), dir)
    this.startStreams(h)
    this.idB = 1_000_000 + ((h >>> 0) % 1_000_000_000)
    this.idN = 0
    const isValid = prepared?.it === it && prepared.ver === this.version
    this.turnAt = it.i0 + 5
    this.version++
    this.adoptW = isValid ? this.adopt(prepared.w, it) : null
    return true
  },

  /** Drops the road behind the junction and bends its inside; the pen goes to the start of the cross street. */
  bend(it: Intersection, dir: Direction): void {
    const iFar = it.i0 + 5
    this.ensure(iFar)
    this.segs.length = iFar + 1 - this.first
    const start = this.seg(it.i0 + 1)
    this.X = start.X
    this.Z = start.Z
    this.th = start.th
    turnD(it, dir).forEach((dth, k) => {
      const s = this.seg(it.i0 + 1 + k)
      s.X = this.X
      s.Z = this.Z
      s.th = this.th
      s.dth = dth
      s.curve = 5 * dth
      s.ow = Math.max(it.owIn, it.owS, it.owX)
      this.advance(dth)
    })
    this.lastY = this.seg(iFar).y2
  },

  forgetBeyond(it: Intersection): void {
    this.inters = this.inters.filter(other => other.zStop <= it.zStop)
    this.obst = this.obst.filter(o => o.z + o.len < it.zEnd)
    this.gores = this.gores.filter(g => g.z <= it.zStop)
    this.lims = this.lims.filter(l => l.z <= it.zStop)
    this.plan = null
  },

  /** The cross street becomes the road; the limit holds until its first sign. */
  startStreet(it: Intersection): void {
    const far = this.seg(it.i0 + 5)
    this.lim = far.lim || LIM.city
    this.limWhy = far.limW || ''
    this.road = it.name
    this.ow = it.owX
    this.after = true
    this.lastOld = [null, null]
    this.dist = it.distO ?? this.dist
  },

  startStreams(seed: number): void {
    this.rs = rngc(seed)
    this.r = rngc(seed ^ 0x5851f42d)
  },

  /** A copy that lays the same road from here on. It shares the records of the road so far: read them only. */
  shadow(lite: boolean): World {
    // Marks that no stored form holds and operations replaced on this world come along.
    const w: World = Object.create(Object.getPrototypeOf(this), Object.getOwnPropertyDescriptors(this))
    w.segs = [...this.segs]
    w.inters = [...this.inters]
    w.obst = [...this.obst]
    w.gores = [...this.gores]
    w.lims = [...this.lims]
    w.lastOld = [...this.lastOld]
    w.stats = { solved: 0, tries: 0, fallback: 0 }
    w.rs = cloneR(this.rs)
    w.r = cloneR(this.r)
    w.lite = lite
    w.fk = null
    w.adoptW = null
    return w
  },

  /** Turns a shadow at a junction and leaves the records it shares untouched. Returns its own copy of the junction. */
  branch(it: Intersection, dir: Direction): Intersection {
    const copy = { ...it }
    this.inters = this.inters.map(other => (other === it ? copy : other))
    for (let i = it.i0; i <= it.i0 + 5; i++) {
      const s = this.segs[i - this.first]
      if (s) this.segs[i - this.first] = { ...s, inter: copy }
    }
    this.turn(copy, dir)
    return copy
  },

  /** The road behind a turn that may come, to be prepared ahead of time. The same world until the road changes. */
  fork(it: Intersection, dir: 'L' | 'R'): World | null {
    const known = this.fk?.[dir]
    if (known?.it === it && known.ver === this.version) return known.w
    if (this.plan || it.dir) return null
    // Energy stations before the junction settle with the road behind it: they must not do so in the copy alone.
    this.ensure(it.i0 + 6)
    const w = this.shadow(false)
    w.branch(it, dir)
    this.fk = { ...this.fk, [dir]: { it, dir, ver: this.version, w } }
    return w
  },

  /** Takes over the road that was prepared for the turn at `it`, and goes on where that one stopped. */
  adopt(w: World, it: Intersection): World {
    for (let i = it.i0 + 6; i <= w.last(); i++) this.segs.push(w.segs[i - w.first])
    for (const other of w.inters) {
      if (other.zStop <= it.zStop) continue
      if (this.allGreen) other.allGreen = true
      this.inters.push(other)
    }
    this.obst.push(...w.obst.filter(o => o.z >= it.zEnd))
    this.lims.push(...w.lims.filter(l => l.z > it.zStop))
    const { X, Z, th, lastY, ow, lim, limWhy, road, dist, after, lastOld, r, rs, idB, idN } = w
    Object.assign(this, { X, Z, th, lastY, ow, lim, limWhy, road, dist, after, lastOld, r, rs, idB, idN })
    w.ensure = () => {}
    w.dead = true
    return w
  },
} satisfies ThisType<World>
