// Trees of the open country: stretches of forest, clumps, a lone tree, short windbreaks. The order of the draws is part of
// the result.

import { clamp } from '../../core/math'
import { between } from '../../core/random'
import type { Sliced } from '../../core/sliced'
import { network } from '../network/build'
import { bothSides, type Countryside, type Verge } from './countryside'
import type { LayoutItem } from './items'
import { gauss } from './noise'

/** Metres unless stated. */
const TREES = {
  forestGap: 8.5,
  /** tries for each m² of forest */
  forestTry: 1 / 40,
  clumpEvery: [70, 160] as readonly [number, number],
  clumpSigma: 4.5,
  rowGap: 8.5,
  /** densities from which there is forest, and clumps */
  forest: 0.62,
  sparse: 0.36,
  /** the strip in which they stand */
  near: 6,
  far: 40,
}

/** m, of the grid in which planted trees are looked up */
const CELL = 8
/** m along the road: a piece of windbreak, the longest one, and from one to the next */
const ROW = { piece: 40, longest: 80, apart: 200 }
/**
 * With the default tuning the tries per metre of road come to 40 / 40 = 1, so a slice covers the
 * work of about 600 m.
 */
const TRIES_PER_SLICE = 600

/**
 * What the three passes share. `plant` remembers every tree it has set, so a later pass also keeps
 * its distance from the trees of an earlier one.
 */
interface Grove extends Verge {
  tune: typeof TREES
  /** m, where the strip begins */
  e0: number
  /**
   * 0 up to a road height of 4 m, 1 from 20 m; a height of 12 m gives 0.5.
   */
  hilly(c: number): number
  density(c: number): number
  /**
   * `out` is the unsigned distance from the road's line, and `conifers` a chance from 0 to 1. A
   * spot that is refused is dropped without a word to the caller.
   */
  plant(c: number, out: number, big: number, gap: number, conifers: number): void
}

/**
 * The passes draw from one generator and compete for the same ground, so swapping them would
 * change the whole result.
 */
export function roadTrees(land: Countryside, tune?: Partial<typeof TREES>): Sliced<LayoutItem[]> {
  return bothSides(land, 'trees', function* (verge) {
    const grove = groveOf(verge, { ...TREES, ...tune })
    yield* forest(grove)
    clumps(grove)
    yield
    windbreaks(grove)
    yield
  })
}

function groveOf(verge: Verge, tune: typeof TREES): Grove {
  const { R, side, edge } = verge
  const wide = verge.noise(420, 0x51ed, 0x2c1b)
  const fine = verge.noise(130, 0x7a3d, 0x1f77)
  const hilly = (c: number): number => clamp((network().edgeHeight(edge.id, c) - 4) / 16, 0, 1)
  const planted = new Map<number, { c: number; out: number; gap: number }[]>()
  const cellOf = (metres: number): number => Math.floor(metres / CELL)
  // Two cells may share a key without harm, since `isCrowded` measures the real distance to each
  // tree it finds.
  const key = (along: number, across: number): number => along * 64 + across

  function isCrowded(c: number, out: number, gap: number): boolean {
    for (let i = cellOf(c - gap); i <= cellOf(c + gap); i++) {
      for (let j = cellOf(out - gap); j <= cellOf(out + gap); j++) {
        const near = planted.get(key(i, j))
        if (near?.some(tree => Math.hypot(tree.c - c, tree.out - out) < Math.max(gap, tree.gap))) return true
      }
    }
    return false
  }

  return {
    ...verge,
    tune,
    e0: verge.from + tune.near,
    hilly,
    // Water takes off 0.5 at its edge, 0.25 at 45 m and nothing from 90 m.
    density: c =>
      0.68 * wide(c) + 0.32 * fine(c) + 0.1 * hilly(c) - 0.06 - 0.5 * Math.max(0, 1 - verge.waterGap(c) / 90),
    plant(c, out, big, gap, conifers) {
      const u = side * out
      // The refusal comes before the two draws for the tree's look, so a refused tree doesn't use
      // them up.
      if (c < verge.c0 || c > verge.c1 || verge.blocked(c, u, 2.5 * big) || isCrowded(c, out, gap)) return
      const cell = key(cellOf(c), cellOf(out))
      planted.set(cell, [...(planted.get(cell) ?? []), { c, out, gap }])
      verge.items.push({ o: { t: 'tree', z: c, u, k: R(), sp: R() < conifers ? 1 : 0, big, L: 0 }, c0: c, c1: c, side })
    },
  }
}

function* forest({ R, c0, c1, e0, tune, noise, hilly, density, plant }: Grove): Sliced {
  const rim = noise(70, 0x6b2f, 0x1d4c)
  const tries = Math.round((c1 - c0) * tune.far * tune.forestTry)
  for (let k = 1; k <= tries; k++) {
    if (k % TRIES_PER_SLICE === 0) yield
    const c = between(R, [c0, c1])
    const deep = between(R, [12 * rim(c), tune.far])
    const surplus = density(c) - tune.forest
    // The chance grows with the surplus and falls with depth: a surplus of 0.06 at 20 m gives 0.5
    // * 0.65 = 0.325. Below the forest's density no chance is drawn.
    if (surplus < 0 || R() > Math.min(1, surplus / 0.12) * (1 - (0.7 * deep) / tune.far)) continue
    const big = clamp(1.75 + 0.22 * gauss(R), 1.2, 2.4)
    plant(c, e0 + deep, big, (tune.forestGap * big) / 1.75, 0.2 + 0.35 * hilly(c))
  }
}

function clumps({ R, c0, c1, e0, tune, hilly, density, plant }: Grove): void {
  for (let c = c0 + R() * tune.clumpEvery[0]; c < c1; c += between(R, tune.clumpEvery)) {
    const dense = density(c)
    // Such ground was left to `forest`.
    if (dense >= tune.forest) continue
    if (dense < tune.sparse) {
      if (R() < 0.12) plant(c, e0 + 4 + R() * 30, 1.6 + 0.25 * gauss(R), 5, 0.2)
      continue
    }
    const out = e0 + 2 + R() * 30
    for (let left = 3 + Math.floor(R() * 4); left > 0; left--) {
      const big = clamp(1.7 + 0.25 * gauss(R), 1.2, 2.3)
      const at = c + tune.clumpSigma * gauss(R)
      plant(at, Math.max(e0, out + tune.clumpSigma * gauss(R)), big, (3.6 * big) / 1.7, 0.15 + 0.3 * hilly(c))
    }
  }
}

function windbreaks({ R, c0, c1, e0, tune, noise, density, waterGap, plant }: Grove): void {
  const rows = noise(260, 0x3301, 0x4402)
  let start = Number.NEGATIVE_INFINITY
  let end = start
  for (let c = c0; c < c1; c += ROW.piece) {
    if (rows(c) < 0.84 || density(c) >= tune.forest || waterGap(c) < 120) continue
    // The infinite start lets the first piece through. After it, a piece must adjoin the last one
    // or lie over 200 m beyond it. From 0, pieces at 0 and 40 make a row of 80 m, the one at 80 is
    // refused, and the next can start at 320.
    if (c > end + ROW.apart) start = c
    else if (c !== end || c - start >= ROW.longest - 1e-6) continue
    end = c + ROW.piece
    const out = e0 + 1.8 + 0.6 * gauss(R)
    for (let at = c + 2 * R(); at < Math.min(c1, end); at += tune.rowGap + 2.4 * gauss(R)) {
      if (R() > 0.2) plant(at, Math.max(e0 - 0.5, out + 1.4 * gauss(R)), 1.6 + 0.22 * gauss(R), 5.5, 0.15)
    }
  }
}
