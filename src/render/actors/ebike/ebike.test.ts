/*
 * Checks the shapes of bikes, riders and walkers by measuring their triangles, without rendering
 * anything. Signed volume and a comparison of winding with normals show whether a shape is closed
 * and faces outwards, first on simple solids of known size and then on real parts. The baked
 * traffic bike is also tested for direction, colours and vertex count. The last tests hold limits
 * on which vertices the rider's bones move and on how far a walker's body reaches.
 */
import { Box3, type BufferAttribute, type BufferGeometry, Triangle, Vector3 } from 'three'
import { expect, test } from 'vitest'
import { ORANGE } from '../people/look'
import { riderGeometry } from '../people/rider'
import { streetWalkerGeometry } from '../people/street-walker'
import { carGeom } from '../vehicles/vehicle'
import { MUDGUARD } from './finishes'
import { gripHands, wristCuff } from './gloves'
import { ebikeGeom } from './in-traffic'
import { axleProfileGeometry, fairingGeometry, paddedBoxGeometry, wheelGeometry } from './shape-kit'

/**
 * Takes each three entries in turn as a triangle, so the geometry must have no index. Given
 * 'normal', the "corners" are the three normals of that triangle.
 */
const triangles = ({ attributes }: BufferGeometry, name = 'position') =>
  Array.from({ length: attributes[name].count / 3 }, (_, i) =>
    new Triangle().setFromAttributeAndIndices(attributes[name] as BufferAttribute, 3 * i, 3 * i + 1, 3 * i + 2),
  )
/**
 * Adds up the signed tetrahedra between the origin and each triangle. Faces wound inwards count as
 * negative, and a hole makes the sum wrong. `cross` overwrites `b`, which does no harm as the
 * triangles are made anew for each call.
 */
const volume = (shape: BufferGeometry) => triangles(shape).reduce((sum, { a, b, c }) => sum + a.dot(b.cross(c)) / 6, 0)
const bounds = (shape: BufferGeometry) =>
  new Box3().setFromBufferAttribute(shape.attributes.position as BufferAttribute)

/** The share of its area that is wound against its normals. */
function insideOut(shape: BufferGeometry): number {
  // The sum is not scaled to length 1, since only the sign of its product with the face's normal
  // is used.
  const normals = triangles(shape, 'normal').map(({ a, b, c }) => a.add(b).add(c))
  const area = (list: Triangle[]) => list.reduce((sum, one) => sum + one.getArea(), 0)
  const all = triangles(shape)
  return area(all.filter((one, i) => one.getNormal(new Vector3()).dot(normals[i]) < 0)) / area(all)
}

// The expected volumes follow from the measures: radius 1 and width 2 give 2π, and a ring from
// radius 1 to 2 with width 1 gives (4 - 1)π. Half of that ring has the right volume only if its
// cut ends are closed.
test.each([
  ['cylinder', wheelGeometry(1, 2, 60), 2 * Math.PI],
  ['padded box', paddedBoxGeometry(1, 2, 3, 0.01), 6],
  ['ring', axleProfileGeometry([0, 1, 0, 2, 1, 2, 1, 1], 60), 3 * Math.PI],
  ['half a ring', axleProfileGeometry([0, 1, 0, 2, 1, 2, 1, 1], 30, 1, 1 + Math.PI), 1.5 * Math.PI],
  [
    'fairing',
    fairingGeometry([
      [1, 0, 1, 1],
      [2, 0, 1, 1],
    ]),
    3.81,
  ],
])('a %s is closed and faces outwards', (_, shape, expected) => {
  // One decimal allows the ratio to be off by 0.05, since flat facets enclose slightly less than a
  // true circle.
  expect(volume(shape) / expected).toBeCloseTo(1, 1)
  expect(insideOut(shape)).toBe(0)
})

test('nothing is inside out: mirrored gloves and legs, cuffs and mudguards', () => {
  const { fixed, body } = ebikeGeom()
  // The last two have been through the baking, so they also test its reversal of mirrored
  // triangles.
  for (const shape of [gripHands(), wristCuff(), axleProfileGeometry(MUDGUARD, 16, -1.3, 1.4), fixed, body]) {
    expect(insideOut(shape)).toBeLessThan(0.005)
  }
})

test('the e-bike of the traffic faces -z, and leaves all orange to the colour of its fleet', () => {
  const { fixed, body, label } = ebikeGeom()
  const { color, ecol, position } = fixed.attributes
  const vertices = Array.from({ length: color.count }, (_, i) => i)
  // Red alone is compared, which is stricter than the whole colour: another colour with the same
  // red fails too.
  expect(vertices.filter(i => Math.abs(color.getX(i) - ORANGE[0]) < 1e-4)).toEqual([])
  // Green above 0.5 picks out the headlamp, whose glow has 0.67 there; the tail lamp has 0.01.
  expect(Math.max(...vertices.filter(i => ecol.getY(i) > 0.5).map(i => position.getZ(i)))).toBeLessThan(-0.5)
  expect(body.attributes.color.array.every(value => value === 1)).toBe(true)
  expect(bounds(body).max.y).toBeCloseTo(1.894)
  // The box hangs at z = -0.7 with its rear label 0.247 behind that, which makes 0.947 after the
  // half turn.
  expect(bounds(label).max.z).toBeCloseTo(0.947)
})

test('an e-bike of the traffic costs less than four cars', () => {
  const size = ({ fixed, body }: Record<'fixed' | 'body', BufferGeometry>) =>
    fixed.attributes.position.count + body.attributes.position.count
  // Label and visor are left out of the bike's count.
  expect(size(ebikeGeom())).toBeLessThan(4 * size(carGeom('car')))
})

test('bones bend the sleeves, and move nothing else', () => {
  const { position, skinWeight } = riderGeometry().body.attributes
  // A first weight below 1 means that another bone has a share in the vertex.
  const moved = Array.from({ length: position.count }, (_, i) => i).filter(i => skinWeight.getX(i) < 1)
  expect(Math.min(...moved.map(i => Math.abs(position.getX(i))))).toBeGreaterThan(0.14)
  expect(Math.min(...moved.map(i => position.getY(i)))).toBeCloseTo(0.82, 1)
  // A single NaN among the positions would spoil the bounds and the drawing.
  expect(position.array.every(Number.isFinite)).toBe(true)
})

test('a walker’s body has neither arms nor legs', () => {
  const body = bounds(streetWalkerGeometry().shirt)
  expect(body.max.x).toBeLessThan(0.21)
  expect(body.min.y).toBeGreaterThan(0.89)
})
