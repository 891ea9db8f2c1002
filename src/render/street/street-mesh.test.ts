import { BufferGeometry, Frustum, Matrix4, MeshBasicMaterial, PerspectiveCamera, Vector3 } from 'three'
import { expect, test } from 'vitest'
import { Buf, Fr, WHITE } from '../geometry'
import { box } from '../shapes'
import { runBoxes, StreetMesh, sphereAround } from './street-mesh'

/** Posts on both sides of a bend, 400 m of them, and the same once more: as the exits of a junction follow each other. */
function avenue() {
  const B = new Buf('b')
  for (let i = 0; i < 800; i++) {
    const a = (i % 400) / 300
    const F = Fr([300 - 300 * Math.cos(a), 0, -300 * Math.sin(a)], Math.cos(a), Math.sin(a))
    for (const x of [-9, 9]) box(B, F, x, x + 0.3, 0, 4, 0, 0.3, WHITE)
  }
  const boxes = runBoxes(B.p, B.nv)
  const geometry = B.geom() ?? new BufferGeometry()
  geometry.boundingSphere = sphereAround(boxes)
  const mesh = new StreetMesh(geometry, new MeshBasicMaterial(), boxes)
  mesh.position.set(5000, 3, -7000)
  mesh.updateMatrixWorld()
  return mesh
}

/** How often each vertex is drawn, and whether it is in view. */
function look(mesh: StreetMesh, yaw: number) {
  const camera = new PerspectiveCamera(50, 1, 0.3, 900)
  camera.position.set(5064, 4.3, -7185)
  camera.rotation.y = yaw
  camera.updateMatrixWorld()
  const frustum = new Frustum().setFromProjectionMatrix(
    new Matrix4().multiplyMatrices(camera.projectionMatrix, camera.matrixWorldInverse),
  )
  const { drawRange, attributes } = mesh.geometry
  const drawn = new Uint8Array(attributes.position.count)
  const drawArrays = (_: unknown, start: number, count: number) => {
    for (let i = 0; i < count; i++) drawn[start + i]++
  }
  if (mesh.intersectsFrustum(frustum)) {
    mesh.onBeforeRender()
    drawArrays(null, drawRange.start, drawRange.count)
    mesh.onAfterRender({ getContext: () => ({ drawArrays }), info: { update() {} } } as never)
  }
  const at = new Vector3()
  return Array.from(drawn, (times, i) => ({
    times,
    isInView: frustum.containsPoint(at.fromBufferAttribute(attributes.position, i).add(mesh.position)),
  }))
}

test.each([-0.66, 0, 1, 2.5, 4])('a camera turned by %s gets all that it sees, once, and little else', yaw => {
  const vertices = look(avenue(), yaw)
  const seen = vertices.filter(({ isInView }) => isInView)
  expect(seen.every(({ times }) => times === 1)).toBe(true)
  expect(vertices.filter(({ times }) => times).length).toBeLessThan(seen.length + 0.1 * vertices.length)
})

test('of a mesh that shows only a part of itself nothing else is drawn, and the part stays', () => {
  const mesh = avenue()
  mesh.geometry.setDrawRange(15_000, 27_000)
  const vertices = look(mesh, -0.66)
  const isRight = ({ times, isInView }: (typeof vertices)[0], i: number) =>
    i < 15_000 || i >= 42_000 ? times === 0 : times === 1 || !isInView
  expect(vertices.every(isRight)).toBe(true)
  expect(vertices.some(({ times }) => times)).toBe(true)
  expect(mesh.geometry.drawRange).toEqual({ start: 15_000, count: 27_000 })
})
