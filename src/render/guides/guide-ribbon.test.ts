/*
 * Checks the two pure steps behind the ribbon without a scene: the path that `junctionGuide`
 * plans, by its end lane and smoothness, and the mesh that `ribbonGeometry` builds from points.
 */
import { expect, test } from 'vitest'
import type { Direction } from '../../world/junction'
import { exitOf } from '../../world/junction-shape'
import { junctionGuide, ribbonGeometry } from './guide-ribbon'

test.each<[Direction, number, number]>([
  ['R', 3.5, 0],
  ['R', 0, 7],
  ['L', -3.5, 0],
  ['L', -3.5, 7],
  ['S', 0, 7],
])('the way %s from lane %d leaves a junction (cross street %d) in the lane of the same number', (dir, lane, owX) => {
  const exit = exitOf({ owX }, dir)
  const way = junctionGuide({ owX }, dir, lane)
  const [x, y] = way.at(-1)!
  // Projects the offset from the exit onto the axis across the exit's heading, which gives the
  // lane there.
  expect((x - exit.x) * Math.cos(exit.a) - (y - exit.y) * Math.sin(exit.a)).toBeCloseTo(lane, 6)
  expect(way[0][0]).toBe(lane)
  // It bends nowhere sharply, and never jumps.
  for (let i = 2; i < way.length; i++) {
    const [a, b, c] = [way[i - 2], way[i - 1], way[i]]
    const step = Math.hypot(c[0] - b[0], c[1] - b[1])
    const bend = Math.atan2(c[0] - b[0], c[1] - b[1]) - Math.atan2(b[0] - a[0], b[1] - a[1])
    expect(step).toBeLessThan(1.6)
    // The sine ignores a jump of a full turn between two `atan2` results. A 10 m arc has 32 steps
    // of about 0.05 rad.
    expect(Math.abs(Math.sin(bend))).toBeLessThan(0.12)
  }
})

test('a ribbon is 1.3 m wide, lies face up and repeats every 4 m', () => {
  const points = [0, 1, 2, 3].map(i => ({ x: 0, y: 0, z: -2 * i }))
  const { attributes, index } = ribbonGeometry(points)
  const { position, uv } = attributes
  const at = (i: number) => [position!.getX(i), position!.getZ(i)]
  expect(at(0)).toEqual([expect.closeTo(-0.65), expect.closeTo(0)])
  expect(at(1)).toEqual([expect.closeTo(0.65), expect.closeTo(0)])
  // Each point has two vertices, so 7 belongs to the fourth point: 6 m / 4 m = 1.5.
  expect(uv!.getY(7)).toBeCloseTo(1.5)
  const [a, b, c] = [0, 1, 2].map(k => at(index!.getX(k))) as [number[], number[], number[]]
  // The upward part of the first triangle's normal, here 1.3 * 2 = 2.6; a reversed winding would
  // make it negative.
  expect((b[1] - a[1]) * (c[0] - a[0]) - (b[0] - a[0]) * (c[1] - a[1])).toBeGreaterThan(0)
})
