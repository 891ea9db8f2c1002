// Wave function collapse on a grid of few rows: fills every cell with a tile so that neighbours suit each other.
import type { Random } from '../../core/random'

/** For each tile, the set of tiles (bit i for tile i) that may stand behind it, or below it. */
export type Rules = readonly number[]

/** One list of tiles per row. */
export interface Grid extends Array<number[]> {
  /** attempts needed */
  tries: number
}

type Weights = readonly (readonly number[])[]

/** Narrows a cell to a set of tiles; nothing leaves it free. */
type Pin = (r: number, c: number) => number | null | undefined

/** What one call of `solve` works on. */
interface Solving {
  cols: number
  rnd: Random
  W: Weights
  /** w·ln w of each weight */
  L: Weights
  pin?: Pin
  /** tiles still possible in each cell, row by row */
  wave: Int32Array
  /** cells whose neighbours are to be looked at */
  stack: Int32Array
}

interface Row {
  /** number of its tiles, at most 30 */
  n: number
  /** what may follow each of them along the row */
  H: Rules
}

const MAX_TRIES = 12

export function rule(na: number, nb: number, ok: (a: number, b: number) => boolean): number[] {
  return Array.from({ length: na }, (_, a) => {
    let mask = 0
    for (let b = 0; b < nb; b++) if (ok(a, b)) mask |= 1 << b
    return mask
  })
}

const flip = (rules: Rules, nb: number): Rules => rule(nb, rules.length, (b, a) => (rules[a] & (1 << b)) !== 0)

/** What any tile of the set `mask` allows. */
function union(rules: Rules, mask: number): number {
  let result = 0
  for (let i = 0; mask; i++, mask >>>= 1) if (mask & 1) result |= rules[i]
  return result
}

const decided = (mask: number): boolean => (mask & (mask - 1)) === 0

const logWeights = (weights: readonly number[]): number[] => weights.map(w => (w > 0 ? w * Math.log(w) : 0))

export class Model {
  readonly R: number
  /** `H` and `V` read the other way: what may stand before a tile, and above it */
  readonly HL: readonly Rules[]
  readonly VU: readonly (Rules | null)[]

  constructor(
    readonly rows: readonly Row[],
    /** for each row but the last, what may stand below each tile */
    readonly V: readonly Rules[],
  ) {
    this.R = rows.length
    this.HL = rows.map(row => flip(row.H, row.n))
    this.VU = rows.map((row, r) => (r ? flip(V[r - 1], row.n) : null))
  }

  /**
   * Fills `cols` columns by the rows' weights `W`; null when twelve attempts ended in a contradiction. Every undecided
   * cell draws a number in every round: the caller's stream depends on it.
   */
  solve(cols: number, rnd: Random, W: Weights, pin?: Pin): Grid | null {
    const N = this.R * cols
    const wave = new Int32Array(N)
    // Each push follows a loss of tiles, so this is always enough.
    const stack = new Int32Array(N * 32 + 8)
    const s: Solving = { cols, rnd, W, L: W.map(logWeights), pin, wave, stack }
    for (let tries = 1; tries <= MAX_TRIES; tries++) {
      if (!this.begin(s) || !this.propagate(wave, stack, N, cols) || !this.collapse(s)) continue
      const rows = this.rows.map((_, r) => Array.from(wave.subarray(r * cols, (r + 1) * cols), m => 31 - Math.clz32(m)))
      return Object.assign(rows, { tries })
    }
    return null
  }

  /** Every cell gets all tiles that have a weight and suit its pin. */
  private begin({ cols, W, pin, wave, stack }: Solving): boolean {
    for (let r = 0; r < this.R; r++) {
      let full = 0
      for (let i = 0; i < this.rows[r].n; i++) if (W[r][i] > 0) full |= 1 << i
      for (let c = 0; c < cols; c++) {
        const k = r * cols + c
        wave[k] = full & (pin?.(r, c) ?? -1)
        if (!wave[k]) return false
        stack[k] = k
      }
    }
    return true
  }

  /** Decides cell after cell, the least open one first. */
  private collapse(s: Solving): boolean {
    for (let k = this.leastOpen(s); k >= 0; k = this.leastOpen(s)) {
      s.wave[k] = 1 << pick(s.wave[k], s.W[Math.floor(k / s.cols)], s.rnd)
      s.stack[0] = k
      if (!this.propagate(s.wave, s.stack, 1, s.cols)) return false
    }
    return true
  }

  /** The undecided cell of least entropy, or -1. */
  private leastOpen({ cols, rnd, W, L, wave }: Solving): number {
    let best = -1
    let least = 1e9
    for (let r = 0, k = 0; r < this.R; r++) {
      const w = W[r]
      const l = L[r]
      for (let c = 0; c < cols; c++, k++) {
        if (decided(wave[k])) continue
        let sw = 0
        let swl = 0
        for (let i = 0, m = wave[k]; m; i++, m >>>= 1) {
          if (!(m & 1)) continue
          sw += w[i]
          swl += l[i]
        }
        const entropy = Math.log(sw) - swl / sw + rnd() * 0.0001
        if (entropy < least) {
          least = entropy
          best = k
        }
      }
    }
    return best
  }

  /** Takes from the neighbours of the first `height` cells on the stack what no longer suits; false when one runs out. */
  propagate(wave: Int32Array, stack: Int32Array, height: number, cols: number): boolean {
    const tighten = (k: number, allowed: number): boolean => {
      const narrowed = wave[k] & allowed
      if (narrowed === wave[k]) return true
      if (!narrowed) return false
      wave[k] = narrowed
      stack[height++] = k
      return true
    }
    while (height > 0) {
      const k = stack[--height]
      const r = Math.floor(k / cols)
      const c = k - r * cols
      const m = wave[k]
      if (c > 0 && !tighten(k - 1, union(this.HL[r], m))) return false
      if (c < cols - 1 && !tighten(k + 1, union(this.rows[r].H, m))) return false
      if (r > 0 && !tighten(k - cols, union(this.VU[r]!, m))) return false
      if (r < this.R - 1 && !tighten(k + cols, union(this.V[r], m))) return false
    }
    return true
  }
}

/** A tile of the set, by weight. */
function pick(mask: number, weights: readonly number[], rnd: Random): number {
  let total = 0
  for (let i = 0, m = mask; m; i++, m >>>= 1) if (m & 1) total += weights[i]
  let x = rnd() * total
  let tile = 0
  for (let i = 0, m = mask; m; i++, m >>>= 1) {
    if (!(m & 1)) continue
    tile = i
    x -= weights[i]
    if (x <= 0) break
  }
  return tile
}
