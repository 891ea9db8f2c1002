/*
 * Builds street people, passengers, children and pets as bare geometry and measures their
 * vertices, without a renderer. A table pairs each name with a function that makes the parts and
 * with the height expected, and each row becomes a test of its own for height and winding. Another
 * test reads the passenger's skin weights vertex by vertex, and the last compares looks. Geometry
 * is made only inside the tests, so a figure that cannot be built fails under its own name.
 */
import { type BufferGeometry, Vector3 } from 'three'
import { expect, test } from 'vitest'
import { childGeometry, waitingGeometry } from './figures'
import { passengerGeometry } from './passenger'
import { catGeometry, dogGeometry } from './pets'
import { looks, routeLooks } from './waiting-looks'

const ages = ['young', 'adult', 'elder'] as const
const passengers = (['female', 'male'] as const).flatMap(sex =>
  ages.map(ageGroup => ({ sex, ageGroup, look: 0 }) as const),
)

const figures: [string, () => BufferGeometry[], height: number][] = [
  ...['community', 'elder', 'student'].flatMap(profile =>
    routeLooks(profile).map((look, i): (typeof figures)[number] => {
      const top = look.cap ? 1.769 : 1.743
      return [`${profile} ${i}`, () => [waitingGeometry(look)], top * look.h]
    }),
  ),
  ...passengers.map((figure): (typeof figures)[number] => [
    `${figure.sex} ${figure.ageGroup}`,
    () => {
      // Both parts are measured together, for the shirt alone does not reach the ground. They come
      // unscaled, with `w` and `h` beside them, so the same height holds for all ages.
      const { body, shirt } = passengerGeometry(figure)
      return [body, shirt]
    },
    1.743,
  ]),
  ['girl', () => [childGeometry('female')], 1.15],
  ['boy', () => [childGeometry('male')], 1.15],
  ['cat', () => [catGeometry()], 0.66],
  ['dog', () => [dogGeometry()], 1.06],
]

/** Triangles that the library would hide, for they wind against their normals. */
function inverted(geometry: BufferGeometry): number {
  const [position, normal] = ['position', 'normal'].map(name => geometry.getAttribute(name))
  const corner = () => new Vector3()
  const [a, b, c, n, sum] = [corner(), corner(), corner(), corner(), corner()]
  let count = 0
  for (let i = 0; i < position.count; i += 3) {
    a.fromBufferAttribute(position, i)
    b.fromBufferAttribute(position, i + 1).sub(a)
    c.fromBufferAttribute(position, i + 2).sub(a)
    sum.set(0, 0, 0)
    for (const k of [0, 1, 2]) sum.add(n.fromBufferAttribute(normal, i + k))
    // Written as a negation so that a triangle without area, or one with NaN in it, counts as
    // well.
    if (!(b.cross(c).dot(sum) > 0)) count++
  }
  return count / (position.count / 3)
}

test.each(figures)('%s stands upright on the ground, and faces outwards', (_, make, height) => {
  const geometries = make()
  const box = geometries.map(geometry => {
    geometry.computeBoundingBox()
    expect(inverted(geometry)).toBeLessThan(0.01)
    return geometry.boundingBox!
  })
  // One digit allows a deviation of less than 0.05, here and in the height.
  expect(Math.min(...box.map(({ min }) => min.y))).toBeCloseTo(0.01, 1)
  expect(Math.max(...box.map(({ max }) => max.y))).toBeCloseTo(height, 1)
})

test('the passenger waves with the right arm and moves nothing else', () => {
  for (const figure of passengers) {
    const { body, shirt } = passengerGeometry(figure)
    for (const geometry of [body, shirt]) {
      const [position, weights] = ['position', 'skinWeight'].map(name => geometry.getAttribute(name))
      let moving = 0
      for (let i = 0; i < weights.count; i++) {
        const [root, shoulder, arm, leg] = [weights.getX(i), weights.getY(i), weights.getZ(i), weights.getW(i)]
        expect(root + shoulder + arm + leg).toBeCloseTo(1)
        // What hangs wholly on the body or on a leg is at rest; the remainder has a share in
        // shoulder or arm.
        if (root === 1 || leg === 1) continue
        moving++
        expect(position.getX(i)).toBeLessThan(-0.13)
      }
      // Without this, a figure with no movable vertex would pass, as the loop would have checked
      // nothing.
      expect(moving).toBeGreaterThan(0)
    }
  }
})

test('routes without people of their own share the street’s', () => {
  expect(routeLooks('night')).toBe(looks)
})
