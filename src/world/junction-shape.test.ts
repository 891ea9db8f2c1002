/*
 * Pins the numbers that road, traffic and drawing share: where turns end, how round the kerbs are,
 * how frame and world coordinates convert, and how a path of arcs is followed. The expected values
 * follow from 5 m segments and the road widths, so changing either moves many of them at once.
 */
import { expect, test } from 'vitest'
import type { Intersection } from './junction'
import { path, pathAt } from './junction-path'
import {
  cornerOut,
  cornersOf,
  EXIT,
  EXIT_L2,
  ifLocal,
  ifPoint,
  junctionCorners,
  lightBulge,
  TURN_D,
  TURN_D2,
  turnEnd,
  turnPts,
} from './junction-shape'

const roads = (owIn: number, owS: number, owX: number): Intersection => ({ owIn, owS, owX }) as Intersection

test('both turns end at a right angle on the lanes of the cross street', () => {
  const sum = (D: readonly number[]): number => D.reduce((a, d) => a + d, 0)
  expect(sum(TURN_D)).toBeCloseTo(Math.PI / 2, 12)
  expect(sum(TURN_D2)).toBeCloseTo(Math.PI / 2, 12)
  expect(turnEnd(TURN_D)).toEqual([expect.closeTo(19.443, 3), expect.closeTo(14.911, 3)])
  // The wide turn ends exactly 7 m further along y than the normal one, 21.911 against 14.911,
  // which is the target its bisection searches for.
  expect(turnEnd(TURN_D2)).toEqual([expect.closeTo(14.635, 3), expect.closeTo(21.911, 3)])
  expect(turnPts(roads(0, 0, 0), 'R').at(-1)).toEqual([EXIT.R.x, EXIT.R.y])
  expect(turnPts(roads(0, 0, 7), 'L').at(-1)).toEqual([expect.closeTo(EXIT_L2.x), expect.closeTo(EXIT_L2.y)])
})

// Radii come in the order near right, near left, far right, far left, and a missing exit drops its
// corners. Each is the smallest of 8 and the room along x and y: a two-way cross street puts its
// far edge at 27.161, leaving 30 - 27.161 = 2.839. The bulge is taken at y = 25, which lies before
// that edge, hence 0.
test.each([
  [roads(0, 0, 0), [8, 8, 8, 8], 0.651],
  [roads(0, 0, 7), [8, 8, 2.839, 2.839], 0],
  [roads(7, 0, 0), [8, 7.193, 8, 8], 0.651],
  [roads(7, 0, 7), [8, 7.385, 2.839, 2.839], 0],
  [{ ...roads(0, 0, 0), noR: true } as Intersection, [8, 8], 0],
  [{ ...roads(0, 0, 0), noS: true } as Intersection, [8, 8], 0],
])('kerbs of %o are as round as the roads allow', (it, radii, bulge) => {
  expect(junctionCorners(it).map(c => c.r)).toEqual(radii.map(r => expect.closeTo(r, 2)))
  expect(lightBulge(it)).toBeCloseTo(bulge, 2)
})

test('a corner is road up to its arc and sidewalk behind it', () => {
  for (const c of cornersOf(roads(7, 7, 0))) {
    // Steps `d` metres from the arc's centre diagonally towards the road, so a `d` above the
    // radius lands on the road and a smaller one in the sidewalk.
    const on = (d: number): number => cornerOut(c, c.cx - c.sx * d * Math.SQRT1_2, c.cy - c.sy * d * Math.SQRT1_2, 0)
    expect(on(c.r + 0.5)).toBe(0)
    expect(on(c.r - 0.5)).toBeCloseTo(0.5)
    expect(cornerOut(c, c.xe - c.sx, c.cy, 0)).toBe(Number.POSITIVE_INFINITY)
    // With half a metre to spare the same point is still road.
    expect(cornerOut(c, c.cx - c.sx * (c.r - 0.5) * Math.SQRT1_2, c.cy - c.sy * (c.r - 0.5) * Math.SQRT1_2, 0.5)).toBe(
      0,
    )
  }
})

test('the frame leads into the world and back', () => {
  const th = 0.7
  const IF = { x: 100, y: 3, z: -50, th, rx: Math.cos(th), rz: Math.sin(th) }
  const p = ifPoint(IF, 4, 9)
  expect(ifLocal(IF, p.x, p.z)).toEqual({ x: expect.closeTo(4), y: expect.closeTo(9) })
  // Forward is (sin th, -cos th).
  expect(ifPoint(IF, 0, 10).x).toBeCloseTo(100 + 10 * Math.sin(th))
})

test('a path runs through arcs and goes on straight at both ends', () => {
  const out = { x: 0, y: 0, a: 0, k: 0 }
  const quarter = (Math.PI / 2) * 10
  // Ten metres straight, then a quarter circle of radius 10 to the right, ending at (10, 20). The
  // empty last piece must move neither the end point nor its heading.
  const P = path(0, 0, 0, [
    [10, 0],
    [quarter, 0.1],
    [0, 0],
  ])
  expect(P).toMatchObject({ len: expect.closeTo(10 + quarter), x1: expect.closeTo(10), y1: expect.closeTo(20) })
  expect(pathAt(P, -3, out)).toEqual({ x: 0, y: -3, a: 0, k: 0 })
  const half = 10 * Math.SQRT1_2
  expect(pathAt(P, 10 + quarter / 2, out)).toEqual({
    x: expect.closeTo(10 - half),
    y: expect.closeTo(10 + half),
    a: expect.closeTo(Math.PI / 4),
    k: 0.1,
  })
  expect(pathAt(P, P.len + 5, out)).toEqual({
    x: expect.closeTo(15),
    y: expect.closeTo(20),
    a: expect.closeTo(Math.PI / 2),
    k: 0,
  })
})
