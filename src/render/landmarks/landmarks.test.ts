/*
 * Checks that every landmark's ground builds into finite geometry that repeats exactly, and pins
 * the balloon's height and the beam's strength at chosen values.
 */
import { expect, test } from 'vitest'
import { balloonAt, SPOTS } from './balloons'
import { beamLevel } from './beams'
import { Kit } from './kit'
import { MARKS } from './landmarks'

test.each(Object.keys(MARKS))('%s is finite and the same twice, with and without detail', kind => {
  for (const skinned of [false, true]) {
    const build = () => {
      const kit = Kit.apart(skinned)
      MARKS[kind]!(kit, {})
      return [kit.to.B, kit.to.Lm].flatMap(({ p, nv }) => [...p.subarray(0, nv * 3)])
    }
    const first = build()
    expect(first.length).toBeGreaterThan(1000)
    expect(first.every(Number.isFinite)).toBe(true)
    expect(build().join()).toBe(first.join())
  }
})

test.each([
  [0, 0, false],
  [23, 0, true],
  [44, 15, true],
  [75, 31.2, true],
  [132, 15, false],
  [-18, 15, false],
])('after %d s a balloon is %d m up', (t, y, burn) => {
  expect(balloonAt(t, SPOTS[0])).toEqual({ y: expect.closeTo(y), burn })
})

// Clear sky at 4250 m gives (6000 - 4250) / 3500 = 0.5. Full rain sets both gloom and storm, which
// brings the reach down to 1800 m, so the level there is just 0.
test.each([
  [2500, 0.15, 0, 0],
  [2500, 0.45, 0, 0.5],
  [4250, 1, 0, 0.5],
  [1800, 1, 1, 0],
])('beams at %d m, night %d, rain %d', (d, night, rain, level) => {
  expect(beamLevel(d, { night, gloom: rain, storm: rain })).toBeCloseTo(level)
})
