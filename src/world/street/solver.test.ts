/*
 * Runs the solver on small models and checks the finished grids against the same conditions the
 * rules were built from. Seeded streams make each run repeatable, and a counting wrapper shows how
 * much of a stream a solve uses up. That count matters because callers go on drawing from the same
 * stream.
 */
import { expect, test } from 'vitest'
import { rng } from '../../core/random'
import { Model, rule } from './solver'

/** Counts what a solve draws. */
function counted(seed: number): (() => number) & { draws: number } {
  const next = rng(seed)
  const random = () => {
    random.draws++
    return next()
  }
  random.draws = 0
  return random
}

// Two rows: colours that may not repeat, over sizes that must not exceed them.
const colours = { n: 4, H: rule(4, 4, (a, b) => a !== b) }
const sizes = { n: 6, H: rule(6, 6, (a, b) => Math.abs(a - b) < 3) }
const model = new Model([colours, sizes], [rule(4, 6, (a, b) => b <= a + 2)])
/**
 * Colour 3 has weight 0 and is never placed, so the top row holds 0 to 2.
 */
const W = [
  [1, 2, 3, 0],
  [1, 1, 1, 1, 1, 1],
]

test('every cell obeys its neighbours, its pin and the weights', () => {
  for (let seed = 0; seed < 60; seed++) {
    // A pin is a set of tiles, not a tile number: `1 << 4` leaves only size 4. By the rule between
    // the rows, the colour above it must then be 2.
    const grid = model.solve(12, rng(seed), W, (r, c) => (r === 1 && c === 5 ? 1 << 4 : null))!
    const top = grid[0]
    const below = grid[1]
    expect(below[5]).toBe(4)
    for (let c = 0; c < 12; c++) {
      expect(top[c]).toBeLessThan(3)
      expect(below[c]).toBeLessThanOrEqual(top[c] + 2)
      if (!c) continue
      expect(top[c]).not.toBe(top[c - 1])
      expect(Math.abs(below[c] - below[c - 1])).toBeLessThan(3)
    }
  }
})

test('the same stream gives the same grid and draws as often', () => {
  const a = counted(5)
  const b = counted(5)
  expect(model.solve(20, a, W)).toEqual(model.solve(20, b, W))
  expect(a.draws).toBe(b.draws)
})

test('a cell without any tile is given up without a draw', () => {
  const random = counted(1)
  // The pin leaves only colour 3, which has no weight, so the top row's first cell is empty before
  // anything is drawn.
  expect(model.solve(5, random, W, () => 1 << 3)).toBeNull()
  expect(model.solve(5, random, [[0, 0, 0, 0], W[1]])).toBeNull()
  expect(random.draws).toBe(0)
})

test('after a contradiction the next attempt draws on', () => {
  const row = { n: 3, H: rule(3, 3, (a, b) => a !== b) }
  const map = new Model([row, row, row, row], [row.H, row.H, row.H])
  const even = [1, 1, 1]
  const tries = new Set<number>()
  for (let seed = 0; seed < 100; seed++) {
    // Attempts share one stream. Starting it afresh would only repeat the same contradiction.
    const grid = map.solve(12, rng(seed), [even, even, even, even])!
    tries.add(grid.tries)
    for (let c = 0; c < 12; c++) for (let r = 1; r < 4; r++) expect(grid[r][c]).not.toBe(grid[r - 1][c])
  }
  expect(Math.max(...tries)).toBeGreaterThan(1)
})
