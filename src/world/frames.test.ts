/*
 * Checks that road and world coordinates agree in both directions on one shared road: frames join
 * up, projection undoes them, and a building's box lands where its road coordinates say.
 */
import { expect, test } from 'vitest'
import { emptyFrame, emptyProjection } from './frames'
import { streetGeometry } from './street/footprint'
import { World } from './world'

const world = new World(11)
world.ensure(1000)

test('the centre line has no gap and no kink, on bends and slopes', () => {
  // Just before `z` the frame comes from the segment before, at `z` from the next one. The first
  // segment has none before it.
  const gaps = world.segs.slice(1).map(({ z }) => {
    const end = world.frame(z - 1e-9, emptyFrame())
    const next = world.frame(z, emptyFrame())
    return Math.hypot(end.x - next.x, end.y - next.y, end.z - next.z, end.th - next.th)
  })
  expect(Math.max(...gaps)).toBeLessThan(1e-6)
})

test('a point beside the road is found again from a guess nearby', () => {
  const out = emptyProjection()
  for (let z = 100; z < 4900; z += 37) {
    const f = world.frame(z, emptyFrame())
    const found = world.project(f.x + 3 * f.rx, f.z + 3 * f.rz, z + (z % 2 ? 20 : -20), out)
    expect(found).toBe(out)
    expect(found.z).toBeCloseTo(z, 4)
    expect(found.u).toBeCloseTo(3, 4)
  }
})

test('a building stands on its side of the road, within its bounds', () => {
  // At heading 0 world x equals u and world z is minus road z, so 50 to 70 becomes -70 to -50.
  const b = { side: -1, z0: 50, z1: 70, u0: 10, d: 6, h: 9, h0: 2 } as const
  // The road starts straight towards -Z.
  expect(streetGeometry.box(world, b)).toMatchObject({ x: -13, z: -60, x0: -16, x1: -10, z0: -70, z1: -50, base: 2 })
})
