/*
 * Checks the moving parts of the wheel, the windmill and the balloons through the node and the
 * `update` that `createMoving` returns. The tests at the origin build one part by itself and look
 * at its vertices, its scale or its children. The last one loads the map, draws the ground into a
 * street chunk and compares the frame used there with the node's place. `mapArt` is shared by the
 * whole module, so its detail is reset after each test.
 */
import { Box3, type Mesh, type Object3D, type Points, PointsMaterial, Texture, Vector3 } from 'three'
import { afterEach, expect, test, vi } from 'vitest'
import { cityMap } from '../../map/loaded'
import { network } from '../../map/network/build'
import { roadFrom, toJunction } from '../../map/road/drives.fixture'
import { bringMap } from '../../sim/on-map/city-map'
import { mapArt } from '../look/map-art'
import { atOrigin } from '../street/builder'
import { balloons } from './balloons'
import type { Kit } from './kit'
import { bringLandmarks, MARKS } from './landmarks'
import { createMoving } from './moving'
import { wheel } from './wheel'
import { windmill } from './windmill'

// Replaces the shared materials with the points material alone. Its size of 3.6 is the full size
// of a bulb, on which the test of the far wheel counts.
vi.mock('../look/materials', () => ({ materials: () => ({ pts: new PointsMaterial({ size: 3.6 }) }) }))

afterEach(() => {
  mapArt.detail = undefined
})

const MOVING = { wheel, windmill, balloons }
const AT_ORIGIN = { id: 'nowhere', kind: '', x: 0, y: 0, h: 0 }
const NEAR = new Vector3(0, 0, 100)

/**
 * Reads the positions as the buffers hold them, without the transforms of the nodes, in the order
 * of traversal. Groups have no geometry and add nothing.
 */
function verticesOf(root: Object3D): number[] {
  const all: number[][] = []
  root.traverse(part => all.push([...((part as Mesh).geometry?.attributes.position.array ?? [])]))
  return all.flat()
}

test.each(Object.entries(MOVING))('the moving %s is finite and the same twice, with and without detail', (_, build) => {
  for (const detail of [undefined, { atlas: new Texture(), gain: 1 }]) {
    mapArt.detail = detail
    const [first, second] = [0, 1].map(() => verticesOf(createMoving(AT_ORIGIN, build).node))
    expect(first.length).toBeGreaterThan(1000)
    expect(first.every(Number.isFinite)).toBe(true)
    expect(second.join()).toBe(first.join())
  }
})

test('a cabin hangs straight below its place on the rim, however far that has turned', () => {
  const { node, update } = createMoving(AT_ORIGIN, wheel)
  // Relies on the order of the children: the rim second, the cabins third.
  const [, rim, cabins] = node.children
  // 17 comes again after 80, so the cabins must follow from the time alone and not from the update
  // before.
  for (const t of [0, 17, 80, 17]) {
    update(NEAR, 500, t, 0)
    const all = verticesOf(cabins)
    // The cabins share one buffer in equal parts, so the first twentieth of it is the first of 20
    // cabins.
    const first = new Box3().setFromArray(all.slice(0, all.length / 20))
    const pin = new Vector3(0, 0, 27.7).applyEuler(rim.rotation)
    // The top is 0.1 above the pin, the floor 4.4 below it, and the cabin is centred on it along
    // z.
    expect([first.max.y - pin.y, first.min.y - pin.y, first.getCenter(new Vector3()).z - pin.z]).toEqual(
      [0.1, -4.4, 0].map(metres => expect.closeTo(metres)),
    )
  }
})

test('a far wheel is drawn near, and looks as large as it is, with its bulbs; at 5 km it is gone', () => {
  const { node, update } = createMoving(AT_ORIGIN, wheel)
  const bulbs = node.getObjectByProperty('isPoints', true) as Points<never, PointsMaterial>
  // 300 lies within the limit of 500, the other two beyond it.
  for (const far of [300, 700, 3000]) {
    const eye = new Vector3(0, 0, far)
    update(eye, 500, 0, 0)
    const drawnAt = node.position.distanceTo(eye)
    expect(drawnAt).toBeLessThanOrEqual(500)
    // Distance over scale must give back the true distance, and so must the size of the bulbs.
    // Drawn at 500 m, a wheel 3000 m away would need a scale of 1/6 and bulbs of 0.6.
    expect([drawnAt / node.scale.x, (3.6 * drawnAt) / bulbs.material.size]).toEqual(Array(2).fill(expect.closeTo(far)))
  }
  update(new Vector3(0, 0, 5000), 500, 0, 0)
  expect(node.visible).toBe(false)
})

test('a rope runs from its post to the basket, and a balloon at rest has none', () => {
  const { node, update } = createMoving(AT_ORIGIN, balloons)
  // The balloons are set by the last argument, the time of the shift: at 840 one is aloft while
  // the next rests.
  update(NEAR, 500, 0, 840)
  const [aloft, rope, resting, slack] = node.children
  const { min, max } = new Box3().setFromObject(rope)
  expect([min.y, max.y]).toEqual([expect.closeTo(0.7), expect.closeTo(aloft.position.y)])
  expect([aloft.position.y > 28, resting.position.y, slack.visible]).toEqual([true, 0, false])
})

test.each(Object.entries(MOVING))(
  'the %s stands on its ground, from both ends of a loop that lies off',
  (kind, build) => {
    // The map goes first, as `bringLandmarks` asks for it; the draw below then goes through
    // `mapArt.landmarks`.
    bringMap()
    bringLandmarks()
    const landmark = cityMap()!
      .world.landmarks()
      .find(mark => mark.kind === kind)!
    const { a, ka, b, kb } = network().edge(landmark.id)!
    const { node, update } = createMoving(landmark, build)
    // The spy still runs the real function. `draw` looks it up in MARKS at each call, so the spy
    // gets the kit and with it the frame of the ground.
    const ground = vi.spyOn(MARKS as Record<string, (kit: Kit) => void>, kind)
    for (const start of [
      { node: a, leg: ka, s: 20 },
      { node: b, leg: kb, s: 20 },
    ]) {
      const world = roadFrom(start)
      // Shifts the driven road by 2 m, so that its ground lies off the map's own place. The node
      // must follow the ground, and is expected about 2 m from the landmark below.
      world.X += 2 * Math.cos(world.th)
      world.Z += 2 * Math.sin(world.th)
      toJunction(world)
      const chunk = Object.assign(atOrigin({ x: 520, z: -700 }), { world })
      mapArt.landmarks!.draw(chunk, world.segs.flatMap(s => s.sp).find(o => o.t === 'spurMark')!)
      // Comes after the draw, which reports where the ground lies. The map's y points along -z of
      // the scene, hence the minus sign.
      update(new Vector3(landmark.x, 0, -landmark.y), 500, 0, 0)
      // The frame counts from the chunk's origin, so that origin is taken off the node's position
      // before the two are compared.
      const { ox, oz, rx, rz } = ground.mock.lastCall![0].F
      const right = new Vector3(1, 0, 0).applyQuaternion(node.quaternion)
      expect([node.position.x - chunk.O[0], node.position.z - chunk.O[2], right.x, right.z]).toEqual(
        [ox, oz, rx, rz].map(n => expect.closeTo(n)),
      )
      expect(Math.hypot(node.position.x - landmark.x, node.position.z + landmark.y)).toBeCloseTo(2, 0)
      // The node's turn about y is the negative of the map's heading; the cosine makes whole turns
      // between them not matter.
      expect(Math.cos(node.rotation.y + landmark.h)).toBeCloseTo(1)
    }
  },
)
