/*
 * Feeds `line` fixed or seeded draws, so the order of the results shows what it remembers about a
 * pool; that memory hangs on the array and outlives a call, so each case brings its own array.
 */
import { expect, test, vi } from 'vitest'
import { rng } from '../../core/random'
import { line, only } from './line-picker'

test.each([
  [['a'], 'aaa'],
  [['a', 'b'], 'abab'],
  [['a', 'b', 'c', 'd', 'e'], 'abcda'],
])('%j is said in the order %s', (pool, order) => {
  // A draw of 0 starts each search at index 0. With five lines the memory holds three: after a, b,
  // c, d it is b, c, d, so a comes again before e is ever reached.
  const first = vi.fn(() => 0)
  const spoken = Array.from(order, () => line(pool, first))
  expect(spoken.join('')).toBe(order)
  expect(first).toHaveBeenCalledTimes(order.length)
})

test('passenger after passenger, half of a long pool comes before a line is heard again', () => {
  const pool = Array.from('abcdefghijkl')
  const chance = rng(4)
  const spoken: string[] = []
  for (let passengers = 0; passengers < 20; passengers++) {
    const said: string[] = []
    for (let n = 0; n < 5; n++) said.push(line(pool, chance, { said }))
    spoken.push(...said)
  }
  const pauses = spoken.map((text, i) => spoken.indexOf(text, i + 1) - i).filter(pause => pause > 0)
  expect(Math.min(...pauses)).toBeGreaterThan(pool.length / 2)
})

test('what this passenger has said comes last, and what is not true now not at all', () => {
  const pool = ['a', ...only({ h: [5, 9] }, 'b'), 'c', 'd', 'e', 'f']
  const said: string[] = []
  const next = () => {
    said.push(line(pool, () => 0, { said, isTrue: () => false }))
    return said.at(-1)
  }
  // b is never true here. After f all the others are said and the memory holds d, e, f, so the
  // first fresh ones, a and then c, return.
  expect(Array.from({ length: 7 }, next).join('')).toBe('acdefac')
  expect(line([pool[1]], () => 0, { isTrue: () => false })).toBe('')
})

test('an empty pool is silence without a draw', () => {
  const never = () => {
    throw new Error('drawn')
  }
  expect([line([], never), line(undefined, never)]).toEqual(['', ''])
})
