/*
 * Checks the shortcut past walls and that its cached result is rebuilt when the same array
 * changes.
 */
import { expect, test } from 'vitest'
import type { Obstacle } from '../../world/segments'
import { obstaclesAcross } from './obstacles'

const at = (kind: Obstacle['kind'], x: number, z: number) => ({ kind, x, z, len: 5, w: 0.3 }) as Obstacle

// Walls at -7 and 6 bound the shortcut: 3.5 + 2.1 = 5.6 fits, 4 + 2.1 = 6.1 does not. The first
// splice changes only the last element, the second only the length.
test('walls are passed over only by those who are far from them, and nothing else ever is', () => {
  const all = Array.from({ length: 40 }, (_, i) => at('tunnelWall', i % 2 ? 6 : -7, 5 * i))
  const [parked, works] = [at('car', 3.5, 20), at('work', 0, 90)]
  all.push(parked)
  expect(obstaclesAcross(all, 3.5, 2.1)).toEqual([parked])
  for (const x of [4, -5]) expect(obstaclesAcross(all, x, 2.1)).toBe(all)
  all.splice(-1, 1, works)
  expect(obstaclesAcross(all, 0, 2.1)).toEqual([works])
  all.splice(3, 0, parked)
  expect(obstaclesAcross(all, 0, 2.1)).toEqual([parked, works])
})
