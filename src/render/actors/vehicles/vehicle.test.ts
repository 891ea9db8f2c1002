/*
 * Builds the meshes of every vehicle type, in full and with few details, and measures their
 * vertices against CARDEF. Both tests read raw attributes through one helper, so a shape that
 * outgrows its table entry or loses a wheel fails under its own type.
 */
import type { BufferGeometry } from 'three'
import { expect, test } from 'vitest'
import type { VehicleType } from '../../../sim/traffic/car'
import { vehicleTypes } from './table'
import { carGeom, wheelRadius } from './vehicle'

/** triangles of a wheel, in full and with few details */
const WHEEL = { full: 84, low: 24 }
const wheels = (type: VehicleType) => (type === 'semi' ? 10 : 4)

/**
 * Each type stands here twice, since `low` takes another path through the shapes and must keep the
 * same measures.
 */
const table = vehicleTypes.flatMap(type => [
  { type, low: false },
  { type, low: true },
])

const values = (geometry: BufferGeometry, name: string): number[][] => {
  const { array, itemSize, count } = geometry.getAttribute(name)
  return Array.from({ length: count }, (_, i) => [...array.slice(i * itemSize, (i + 1) * itemSize)])
}

test.each(table)('$type (low: $low) rolls on its wheels, and nothing else turns', ({ type, low }) => {
  const { fixed } = carGeom(type, low)
  const points = values(fixed, 'position')
  // A hub height of 0 marks a vertex that doesn't turn; the index `i` still counts all vertices,
  // so it finds the matching position.
  const rolling = values(fixed, 'wheelHub').flatMap(([y, z], i) => (y ? [{ y, z, at: points[i] }] : []))
  expect(rolling).toHaveLength(3 * wheels(type) * WHEEL[low ? 'low' : 'full'])
  const radius = wheelRadius(type)
  for (const { y, z, at } of rolling) {
    expect(y).toBeCloseTo(radius)
    // Only y and z count, because a wheel turns about an axle along x.
    expect(Math.hypot(at[1] - y, at[2] - z)).toBeLessThan(radius + 0.001)
  }
})

test.each(table)('$type (low: $low) fits its measures', ({ type, low }) => {
  const { body, fixed, def } = carGeom(type, low)
  for (const geometry of [body, fixed]) {
    geometry.computeBoundingBox()
    const { min, max } = geometry.boundingBox!
    expect(Math.max(max.x, -min.x)).toBeLessThan(def.W / 2 + 0.03)
    expect(Math.max(max.z, -min.z)).toBeLessThan(def.L / 2 + 0.03)
    expect(min.y).toBeGreaterThan(-0.001)
  }
  // The traffic hangs lit lamps exactly before these.
  const points = values(fixed, 'position')
  const lamps = (color: readonly number[]) => {
    const heights = values(fixed, 'ecol').flatMap((e, i) =>
      e.every((v, k) => Math.abs(v - color[k]) < 1e-6) ? [points[i][1]] : [],
    )
    // Without a vertex of that colour the middle is NaN and the lowest Infinity, so a missing lamp
    // fails too.
    return { low: Math.min(...heights), middle: (Math.min(...heights) + Math.max(...heights)) / 2 }
  }
  expect(lamps([1, 0.95, 0.8]).middle).toBeCloseTo(def.head)
  expect(lamps([0.5, 0.02, 0.02]).low).toBeCloseTo(def.brake)
  // Six vertices are the two triangles of one quad.
  expect(values(fixed, 'vehicleSurface').filter(([code]) => code === -1)).toHaveLength(6)
})
