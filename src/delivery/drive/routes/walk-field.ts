// Ways within one block, on a grid of 1 m: from a door to the roads around, or to another place in it.

import { Heap } from '../../../core/heap'
import { grown, norm, OUTWARD, runsEastWest, SIDES, type Side } from '../../district/geometry'
import type { Ground } from '../../district/ground'
import type { DistrictBlock, DistrictRoad } from '../../district/records'
import { clearance } from '../../district/solids'
import { asphalt } from '../../district/specs'
import { apart, dot, minus, moved, type XZ } from './polyline'

/** m around the block that the grid covers: as far as the kerbs. */
const MARGIN = 6
/** m from a solid: too near to stand; kept by a straight line; from which a step costs nothing extra; measured. */
const CLEAR = 0.6
const LINE = 0.8
const ROOM = 2
const REACH = 2.5
/** An exit that costs this much more than the nearest is of no use. */
const DETOUR = 70
/** m along the sidewalk, to get past a tree in front of an exit */
const SIDESTEPS = [0, 0.75, -0.75, 1.5, -1.5, 2.25, -2.25, 3, -3]
const STEP_I = [1, -1, 0, 0, 1, 1, -1, -1]
const STEP_J = [0, 0, 1, -1, 1, -1, 1, -1]

export interface FieldExit {
  side: Side
  road: DistrictRoad
  /** from the start to the kerb */
  pts: XZ[]
}

/** All fields search with the same arrays, one at a time. */
const heap = new Heap<number>()
let costs = new Float64Array(0)
let before = new Int32Array(0)

export class Field {
  private readonly x0: number
  private readonly z0: number
  private readonly w: number
  private readonly h: number
  /** For each cell `i + j * w`: from its centre to the nearest solid; index into `SIDES` on a sidewalk, else −1. */
  private readonly room: Float32Array
  private readonly sides: Int8Array
  private readonly blocked: Uint8Array

  constructor(
    map: Pick<Ground, 'solids'>,
    private readonly block: DistrictBlock,
  ) {
    const { x0, x1, z0, z1 } = grown(block.inner, MARGIN)
    const w = Math.ceil(x1 - x0)
    const h = Math.ceil(z1 - z0)
    this.x0 = x0
    this.z0 = z0
    this.w = w
    this.h = h
    this.room = new Float32Array(w * h).fill(REACH)
    this.sides = new Int8Array(w * h)
    this.blocked = new Uint8Array(w * h)

    for (const solid of map.solids) {
      const near = grown(solid, REACH)
      for (let j = Math.max(0, Math.floor(near.z0 - z0)); j < Math.min(h, near.z1 - z0); j++) {
        for (let i = Math.max(0, Math.floor(near.x0 - x0)); i < Math.min(w, near.x1 - x0); i++) {
          const room = Math.max(0, clearance(solid, x0 + i + 0.5, z0 + j + 0.5))
          this.room[i + j * w] = Math.min(this.room[i + j * w], room)
        }
      }
    }
    for (let j = 0; j < h; j++) {
      for (let i = 0; i < w; i++) {
        this.sides[i + j * w] = this.outside(x0 + i + 0.5, z0 + j + 0.5)
        this.blocked[i + j * w] = this.isWithinRim(i, j) && this.room[i + j * w] >= CLEAR ? 0 : 1
      }
    }
  }

  /** The ways out of the block, the nearest first. */
  exits(from: XZ): FieldExit[] {
    return this.search(from).flatMap(cell => {
      const side = SIDES[this.sides[cell]]
      const walk = this.trace(cell, from)
      const crossing = this.cross(walk.at(-1)!, side)
      return crossing ? [{ side, road: this.block.roads[side], pts: [...this.pull(walk), ...crossing] }] : []
    })
  }

  /** Without leaving the block. */
  path(from: XZ, to: XZ): XZ[] | null {
    const goal = this.cellAt(to[0], to[1])
    if (goal < 0 || !this.search(from, goal).includes(goal)) return null
    return this.pull([...this.trace(goal, from).slice(0, -1), to])
  }

  private outside(x: number, z: number): number {
    const { x0, x1, z0, z1 } = this.block.inner
    const farthest = Math.max(z0 - z, z - z1, x0 - x, x - x1)
    if (farthest <= 0.3) return -1
    return farthest === z0 - z ? 0 : farthest === z - z1 ? 1 : farthest === x0 - x ? 2 : 3
  }

  private isWithinRim(i: number, j: number): boolean {
    return i >= 1 && j >= 1 && i < this.w - 1 && j < this.h - 1
  }

  /** −1 on the grid's rim and beyond. */
  private cellAt(x: number, z: number): number {
    const i = Math.floor(x - this.x0)
    const j = Math.floor(z - this.z0)
    return this.isWithinRim(i, j) ? i + j * this.w : -1
  }

  private centre(cell: number): XZ {
    return [this.x0 + (cell % this.w) + 0.5, this.z0 + Math.floor(cell / this.w) + 0.5]
  }

  /** The first cell reached on each sidewalk, and the goal when it is found. It never runs along a sidewalk. */
  private search(from: XZ, goal = -1): number[] {
    const { w, blocked, room, sides } = this
    const found: number[] = []
    const start = this.cellAt(from[0], from[1])
    if (start < 0) return found
    if (costs.length < room.length) {
      costs = new Float64Array(room.length)
      before = new Int32Array(room.length)
    }
    costs.fill(Infinity)
    costs[start] = 0
    before[start] = -1
    heap.clear()
    heap.push(0, start)

    let sidesFound = 0
    let nearestExit = Infinity
    while (heap.size > 0) {
      const cell = heap.pop()!
      const { cost } = heap
      if (cost > costs[cell]) continue
      if (cell === goal) return [goal]
      if (goal < 0 && cost > nearestExit + DETOUR) break
      if (sides[cell] >= 0) {
        if (!(sidesFound & (1 << sides[cell]))) found.push(cell)
        sidesFound |= 1 << sides[cell]
        nearestExit = Math.min(nearestExit, cost)
        continue
      }
      for (let step = 0; step < 8; step++) {
        const [across, down] = [STEP_I[step], STEP_J[step] * w]
        const next = cell + across + down
        const isDiagonal = step >= 4
        if (blocked[next] && next !== goal) continue
        if (isDiagonal && (blocked[cell + across] || blocked[cell + down])) continue
        // Narrow places cost more, so that a way keeps to the middle of a gate.
        const sum = cost + (isDiagonal ? Math.SQRT2 : 1) * (1 + 1.5 * Math.max(0, ROOM - room[next]))
        if (sum >= costs[next]) continue
        costs[next] = sum
        before[next] = cell
        heap.push(sum, next)
      }
    }
    return found
  }

  /** The way of the last search. */
  private trace(end: number, from: XZ): XZ[] {
    const points: XZ[] = []
    for (let cell = end; before[cell] >= 0; cell = before[cell]) points.push(this.centre(cell))
    return [from, ...points.reverse()]
  }

  private clear(a: XZ, b: XZ): boolean {
    const parts = Math.ceil(apart(a, b) / 0.3)
    for (let part = 1; part < parts; part++) {
      const x = a[0] + ((b[0] - a[0]) * part) / parts
      const z = a[1] + ((b[1] - a[1]) * part) / parts
      const cell = this.cellAt(x, z)
      if (cell < 0 || this.blocked[cell]) return false
      const offCentre = norm(((x - this.x0) % 1) - 0.5, ((z - this.z0) % 1) - 0.5)
      if (this.room[cell] - offCentre < LINE) return false
    }
    return true
  }

  /** Leaves out the points that a straight line can do without. */
  private pull(points: XZ[]): XZ[] {
    const kept = [points[0]]
    for (let next = 1; next < points.length; next++) {
      while (next + 1 < points.length && this.clear(kept.at(-1)!, points[next + 1])) next++
      kept.push(points[next])
    }
    return kept
  }

  /** From a point on the sidewalk to just beyond the kerb. */
  private cross(from: XZ, side: Side): XZ[] | null {
    const { at, type } = this.block.roads[side]
    const out: XZ = [OUTWARD[side].x, OUTWARD[side].z]
    const toKerb = dot(minus([at, at], from), out) - (asphalt(type) - 0.6)
    if (toKerb <= 0) return [from]
    for (const sidestep of SIDESTEPS) {
      const a = moved(from, runsEastWest(side) ? [1, 0] : [0, 1], sidestep)
      const b = moved(a, out, toKerb)
      if (this.clear(from, a) && this.clear(a, b)) return sidestep === 0 ? [b] : [a, b]
    }
    return null
  }
}
