/*
 * Draws one sea of route 501 into an empty chunk and drops vertical rays onto its triangles, to
 * find where the shore reaches the road and where it steps back.
 */
import { Ray, Vector3 } from 'three'
import { expect, test } from 'vitest'
import { BusWorld } from '../../bus/drive/world'
import { routes } from '../../bus/routes'
import type { BoxObject, RoadsideKinds } from '../../world/roadside-objects'
import type { DriveInStation } from '../../world/stations/station'
import { BUS_SCENERY } from './bus-landscapes'
import { Chunk } from './chunk'

test('the sea reaches the sidewalk, and leaves a fuel station dry', () => {
  const world = new BusWorld(routes['501'].route, { worldGenerationVersion: 1, energyVersion: 1 })
  const objects = world.segs.flatMap(({ sp }) => sp)
  const chunk = new Chunk([0, 0, 0])
  chunk.world = world
  const sea = objects.find(o => o.t === 'busLandscape' && o.style === 'sea') as RoadsideKinds['busLandscape']
  BUS_SCENERY.busLandscape!(chunk, sea, world.segAt(sea.z)!)

  const { p, nv } = chunk.B
  const [a, b, c] = [0, 3, 6].map(() => new Vector3())
  // The chunk holds nothing but this sea, so a hit on the sand of the beach counts as much as one
  // on water.
  const isUnderWater = (z: number, u: number): boolean => {
    const down = new Ray(new Vector3(...chunk.P(z, u, 50)), new Vector3(0, -1, 0))
    // Nine numbers make a triangle: three corners of x, y and z.
    for (let i = 0; i < 3 * nv; i += 9) {
      ;[a, b, c].forEach((corner, k) => void corner.fromArray(p, i + 3 * k))
      if (down.intersectTriangle(a, b, c, false, new Vector3())) return true
    }
    return false
  }
  expect(isUnderWater(4750, 12)).toBe(true)
  expect(isUnderWater(4940, 12)).toBe(true)
  const [{ bounds, z }] = world.energyStations(4700, 5000) as DriveInStation[]
  const shop = objects.find(o => o.t === 'box' && o.st === 'mart') as BoxObject
  // The shore steps back 5 m before and behind the forecourt, but the neighbouring beach reaches 4
  // m into that gap: both ends stay dry by about 1 m.
  for (const along of [bounds.z0, z, bounds.z1]) {
    for (const u of [12, bounds.u1, shop.u0 + shop.d]) expect(isUnderWater(along, u), `${along}, ${u}`).toBe(false)
  }
})
