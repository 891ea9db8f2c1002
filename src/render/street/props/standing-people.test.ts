/*
 * Places one person on a straight road and looks at the mesh from 30 m and from 120 m, on either
 * side of the limit at which its shape changes. Vertex counts and bounding boxes of the two shapes
 * are then compared: the simple one must be much lighter but keep its outline.
 */
import { Box3, type Camera, Frustum, Matrix4, MeshBasicMaterial, PerspectiveCamera } from 'three'
import { expect, test } from 'vitest'
import type { RoadsideKinds } from '../../../world/roadside-objects'
import { Chunk } from '../chunk'
import { straightRoad } from '../roadside.fixture'
import { drawStanding, StandingMesh } from './standing-people'

const viewOf = ({ projectionMatrix, matrixWorldInverse }: Camera) =>
  new Frustum().setFromProjectionMatrix(new Matrix4().multiplyMatrices(projectionMatrix, matrixWorldInverse))

test.each([0, 3, 6])('from afar a person (%s) has a third of the triangles, and is as tall and as wide', ci => {
  const chunk = Object.assign(new Chunk([0, 0, 0]), { world: straightRoad() })
  drawStanding(chunk, { t: 'ped', z: 200, u: 7, ci, pants: 1, hair: 0, pose: 0 } as RoadsideKinds['ped'])
  const mesh = new StandingMesh(chunk.people[0], new MeshBasicMaterial())
  const [near, far] = [30, 120].map(away => {
    const camera = new PerspectiveCamera()
    camera.position.set(0, 1, mesh.position.z + away)
    camera.updateMatrixWorld()
    mesh.updateMatrixWorld()
    // This call is what picks the shape, so it has to come before the geometry is read.
    expect(mesh.intersectsFrustum(viewOf(camera))).toBe(true)
    return { vertices: mesh.geometry.attributes.position.count, box: new Box3().setFromObject(mesh, true) }
  })
  expect(far.vertices).toBeLessThan(near.vertices / 3)
  expect(far.box.min.distanceTo(near.box.min)).toBeLessThan(0.06)
  expect(far.box.max.distanceTo(near.box.max)).toBeLessThan(0.06)
})
