/*
 * Sums the areas of all quads from `zoneShape` and compares them with the plain rectangle: an
 * overlap would push the sum up, a gap would pull it down.
 */
import { expect, test } from 'vitest'
import { zoneShape } from './lane-zone'

type Quad = ReturnType<typeof zoneShape>['fill'][number]

const area = (quad: Quad): number =>
  Math.abs(quad.reduce((sum, [z, u], i) => sum + z * quad[(i + 1) % 4][1] - quad[(i + 1) % 4][0] * u, 0)) / 2

test.each([
  { zone: { z0: 100, z1: 122 }, width: 3.25 },
  { zone: { z0: 5, z1: 41, u0: 1.6, u1: 5.15 }, width: 3.55 },
  { zone: { z0: 0, z1: 1, u0: 0, u1: 0.5 }, width: 0.5 },
])('field and edge cover $zone once', ({ zone, width }) => {
  const { fill, edge } = zoneShape(zone)
  const covered = [...fill, ...edge].reduce((sum, quad) => sum + area(quad), 0)
  const whole = width * (zone.z1 - zone.z0)
  expect(covered).toBeLessThan(whole)
  // what the rounded corners take
  expect(covered).toBeGreaterThan(whole - 0.05)
  for (const [z, u] of [...fill, ...edge].flat()) {
    expect(z >= zone.z0 - 1e-9 && z <= zone.z1 + 1e-9).toBe(true)
    expect(u >= (zone.u0 ?? 1.9) - 1e-9 && u <= (zone.u1 ?? 5.15) + 1e-9).toBe(true)
  }
})
