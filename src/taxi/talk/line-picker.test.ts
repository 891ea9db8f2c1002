import { expect, test, vi } from 'vitest'
import { line } from './line-picker'

test.each([
  [['a'], 'aaa'],
  [['a', 'b'], 'abab'],
  [['a', 'b', 'c', 'd', 'e'], 'abcda'],
])('%j is said in the order %s', (pool, order) => {
  const first = vi.fn(() => 0)
  const spoken = Array.from(order, () => line(pool, first))
  expect(spoken.join('')).toBe(order)
  expect(first).toHaveBeenCalledTimes(order.length)
})

test('an empty pool is silence without a draw', () => {
  const never = () => {
    throw new Error('drawn')
  }
  expect([line([], never), line(undefined, never)]).toEqual(['', ''])
})
