/*
 * Pins the seeded streams to known numbers, so that a change in the arithmetic shows, and checks
 * that copying a stream or a cursor leaves two that go on alike but apart.
 */
import { expect, test } from 'vitest'
import { clone } from './plain-data'
import { cloneR, cursorDraw, type RandomCursor, rng, rngc } from './random'

const take = (stream: () => number, n: number) => Array.from({ length: n }, stream)

// A seed is cut to 32 bits with | 0: 2 ** 32 + 1 and 1.9 both become 1, and a missing seed becomes
// 0.
test.each([
  [1, [0.6270739405881613, 0.002735721180215478, 0.5274470399599522]],
  [0, [0.26642920868471265, 0.0003297457005828619]],
  [2 ** 32 + 1, [0.6270739405881613]],
  [1.9, [0.6270739405881613]],
  [undefined, [0.26642920868471265]],
])('seed %s begins the same on every device', (seed, values) => {
  expect(take(rng(seed), values.length)).toEqual(values)
  expect(take(rngc(seed), values.length)).toEqual(values)
})

test('a copied or stored stream goes on where its source stood', () => {
  const source = rngc(5)
  const cursor: RandomCursor = { seed: 5 }
  for (let i = 0; i < 3; i++) expect(cursorDraw(cursor)).toBe(source())
  const copy = cloneR(source)
  const stored = clone(cursor)
  const next = take(copy, 4)
  expect(take(source, 4)).toEqual(next)
  expect(take(() => cursorDraw(stored), 4)).toEqual(next)
})
