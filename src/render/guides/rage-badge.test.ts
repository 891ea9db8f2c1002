/*
 * Places the badge for one camera and turns its size in metres back into pixels, to check the
 * limits that `update` keeps near and far.
 */
import { PerspectiveCamera, Scene, Texture } from 'three'
import { expect, test, vi } from 'vitest'
import type { VehicleBatch } from '../actors/vehicle-batch'
import { carGeom } from '../actors/vehicles/vehicle'
import type { SceneObject } from '../scene-object'
import { straightRoad } from '../street/roadside.fixture'
import { createRageMarker3d } from './rage-badge'

vi.mock('../geometry', async original => ({
  ...(await original<object>()),
  // Every property read gives a function that does nothing, so the badge's drawing code runs
  // without a real canvas.
  canvas: () => ({ getContext: () => new Proxy({}, { get: () => () => {} }) }),
  tex: () => new Texture(),
}))
vi.stubGlobal('Path2D', class {})
vi.stubGlobal('matchMedia', () => ({ matches: false }))

const HEIGHT = 400
const HEADROOM = 80

test.each([3, 6, 60])('%i m ahead its name stays below the mirror, in its full size and before the car', z => {
  const model = { meshes: [{ geometry: carGeom('suv').body }] } as unknown as VehicleBatch
  const { sprite, update } = createRageMarker3d(new Scene(), new Map([['suv', model]]))
  const camera = new PerspectiveCamera(50, 2, 0.3, 500).translateY(1.2)
  const car = { z, x: 0, v: 10, len: 4.7, type: 'suv', rage: true }
  // In phase 'come' `update` would return before placing the sprite; at `t` 0 the badge still
  // bears its name, hence 44 pixels.
  const drive = { rage: { car, phase: 'away' }, cars: [car], world: straightRoad({}), t: 0 }
  update(drive as unknown as SceneObject, camera, 0, HEIGHT, false, HEADROOM)

  const depth = -sprite.position.z
  const pixels = (metres: number) => (metres * HEIGHT) / (2 * depth * Math.tan((25 * Math.PI) / 180))
  expect(pixels(sprite.scale.x)).toBeCloseTo(44)
  expect(pixels(sprite.position.y + sprite.scale.y - 1.2)).toBeLessThan(HEADROOM + 0.01)
  // At 3 and 6 m the badge sinks and moves in front of the car; at 60 m it fits and stays above
  // the car's middle, beyond `z`.
  expect(depth < z).toBe(z < 60)
})
