// Both sides of a street: solved as a grid of tiles, furnished cell by cell, then tidied.
import { type Sliced, whole } from '../../core/sliced'
import { C } from '../constants'
import { DISTRICTS, pickDist, S_W } from '../districts'
import type { RoadsideObject } from '../roadside-objects'
import type { World } from '../world'
import { B_MID, CORNER, F_MALLA, F_MALLB, F_PARK, F_SHOP, S_TREE, STREET } from './tiles'

/** Segments of a cell. */
const CELL = 3
/** Cells that are furnished in one go. */
const SLICE = 4

/** Where the solver gives up: suits every rule. */
const plainGrid = (cols: number): number[][] => [S_TREE, F_SHOP, B_MID].map(tile => Array(cols).fill(tile))

/** These were laid with the oncoming lanes in mind. */
const IN_PLACE = new Set<RoadsideObject['t']>(['lamp', 'cone', 'wbar', 'wsign'])

/** What decides where an object stands across the road. */
interface Lateral {
  side?: number
  u?: number
  u0?: number
  /** moved out already */
  shL?: boolean
}

const isLeft = (o: Lateral): boolean => (o.side ? o.side < 0 : o.u !== undefined && o.u < -C.HALF)

export const layout = {
  /** Furnishes both sides of `len` segments. The district may change here, and that belongs to the road. */
  street(i0: number, len: number): void {
    whole(this.streetSlices(i0, len))
  },

  *streetSlices(i0: number, len: number): Sliced {
    if (this.rs() < 0.4) this.dist = pickDist(this.dist, this.rs())
    for (let i = i0; i < i0 + len; i++) this.seg(i).dist = this.dist
    if (this.lite) return
    for (const side of [-1, 1] as const) yield* this.furnish(side, i0, len)
    if (this.ow) this.shiftLeft(i0, len)
    yield
    this.declutter(i0, len)
  },

  solveSide(cols: number): readonly number[][] {
    const { hood } = this
    const { F, B } = hood ?? DISTRICTS[this.dist]
    const corner = hood ? CORNER & ~(1 << F_PARK) : CORNER
    const grid = STREET.solve(cols, this.r, [hood?.S ?? S_W, F, B], (r, c) => {
      if (r !== 1) return null
      if (cols === 1) return corner
      return c === 0 ? corner | (1 << F_MALLA) : c === cols - 1 ? corner | (1 << F_MALLB) : null
    })
    if (grid) {
      this.stats.solved++
      this.stats.tries += grid.tries
    } else {
      this.stats.fallback++
    }
    return grid ?? plainGrid(cols)
  },

  *furnish(side: -1 | 1, i0: number, len: number): Sliced {
    const cols = Math.max(1, Math.floor(len / CELL))
    const [S, F, B] = this.solveSide(cols) as [number[], number[], number[]]
    // The last cell takes what is left over.
    const start = (c: number): number => C.SEG * (c < cols ? i0 + CELL * c : i0 + len)
    for (let c = 0; c < cols; c++) {
      if (c % SLICE === 0) yield
      const cell = { side, z0: start(c), z1: start(c + 1), F: F[c], B: B[c], S: S[c] }
      const zEnd = cell.F === F_MALLA ? start(c + 2) : cell.z1
      const made: RoadsideObject[] = []
      if (this.hood) this.made = made
      const out = this.front(side, cell.z0, cell.z1, zEnd, cell.F)
      this.back(side, cell.z0, cell.z1, out, cell.B)
      this.walk(side, cell.z0, cell.z1, cell.S, cell.F)
      if (this.hood) {
        this.hood.dress(this, { ...cell, made })
        this.made = null
      }
    }
  },

  /** On a two-way road the left side stands behind the oncoming lanes. A long object is met on several segments. */
  shiftLeft(i0: number, len: number): void {
    for (let i = i0; i < i0 + len; i++) {
      for (const object of this.seg(i).sp) {
        const o = object as Lateral
        if (o.shL || IN_PLACE.has(object.t) || !isLeft(o)) continue
        if (o.u0 !== undefined) o.u0 += this.ow
        if (o.u !== undefined) o.u -= this.ow
        o.shL = true
      }
    }
  },
} satisfies ThisType<World>
