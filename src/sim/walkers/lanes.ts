// Walking a straight way between things: `s` counts along it, `l` across.
import { KeptList } from '../traffic/kept-list'
import { ASIDE_V, BODY, towards } from './walker'

export interface Block {
  s0: number
  s1: number
  l0: number
  l1: number
}

/** m that people look ahead, and between the lanes that they try */
const LOOK = 1.8
const LANE = 0.2
/** m: in passing a shoulder may brush a thing */
const SLIM = BODY - 0.05

/** What is in one walker's way. It is filled anew for the next one. */
export class Blocks {
  private readonly kept = new KeptList<Block>(() => ({ s0: 0, s1: 0, l0: 0, l1: 0 }))

  clear(): this {
    this.kept.clear()
    return this
  }

  add(s0: number, s1: number, l0: number, l1: number): void {
    const block = this.kept.add()
    block.s0 = s0
    block.s1 = s1
    block.l0 = Math.min(l0, l1)
    block.l1 = Math.max(l0, l1)
  }

  addPerson(s: number, l: number): void {
    this.add(s - 0.32, s + 0.32, l - 0.3, l + 0.3)
  }

  /** Whether a body of radius `r` can walk lane `l` between two places, in any order. */
  laneFree(from: number, to: number, l: number, r = BODY): boolean {
    const s0 = Math.min(from, to)
    const s1 = Math.max(from, to)
    const { items, count } = this.kept
    for (let i = 0; i < count; i++) {
      const b = items[i]
      if (b.s0 < s1 && b.s1 > s0 && b.l0 < l + r && b.l1 > l - r) return false
    }
    return true
  }

  canStand(s: number, l: number): boolean {
    return this.laneFree(s - 0.3, s + 0.3, l, SLIM)
  }

  canWalkOn(s: number, dir: number, l: number): boolean {
    return this.laneFree(s, s + dir * 0.5, l, SLIM)
  }

  /** The lane to walk in: the preferred one, else his own, else the nearest free one. Null when all are blocked. */
  pickLane(s: number, dir: number, l: number, pref: number, lo: number, hi: number): number | null {
    const to = s + dir * LOOK
    if (this.laneFree(s, to, pref) && this.laneFree(s, s + dir * 0.6, l) && this.canReach(s, l, pref)) return pref
    if (this.laneFree(s, to, l)) return l
    let best: number | null = null
    let least = Number.POSITIVE_INFINITY
    for (let lane = lo; lane <= hi + 1e-6; lane += LANE) {
      const cost = Math.abs(lane - l) + 0.3 * Math.abs(lane - pref)
      if (cost >= least || !this.laneFree(s, to, lane) || !this.canReach(s, l, lane)) continue
      least = cost
      best = lane
    }
    return best
  }

  /** A step towards a lane, never through a post; but who is caught in something may leave it. */
  stepAcross(s: number, l: number, lane: number, dt: number): number {
    const next = towards(l, lane, ASIDE_V * dt)
    return this.canStand(s, next) || !this.canStand(s, l) ? next : l
  }

  /** A lane behind a row of bikes is free, but whoever chose it would stand before the row for ever. */
  private canReach(s: number, l: number, lane: number): boolean {
    return this.laneFree(s - 0.3, s + 0.3, (l + lane) / 2, Math.abs(l - lane) / 2 + SLIM) || !this.canStand(s, l)
  }
}
