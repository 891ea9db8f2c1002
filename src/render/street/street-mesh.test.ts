import { BufferGeometry, Frustum, Matrix4, MeshBasicMaterial, PerspectiveCamera, Scene, Vector3 } from 'three'
import { expect, test } from 'vitest'
import { Buf, Fr, WHITE } from '../geometry'
import { box } from '../shapes'
import { Shelf } from './shelf'
import { runBoxes, StreetMesh } from './street-mesh'

/**
 * Shared by all meshes here, since a leader draws only for meshes of its own shelf and material.
 */
const material = new MeshBasicMaterial()

/** Posts on both sides of a bend, 400 m of them, and the same once more: as the exits of a junction follow each other. */
function avenue() {
  const B = new Buf('b')
  for (let i = 0; i < 800; i++) {
    // An angle in radians on a circle of 300 m, so posts stand 1 m apart. Post 399 is at 1.33;
    // post 400 starts again at 0, in the same place as the first but far from it in the buffer.
    const a = (i % 400) / 300
    const F = Fr([300 - 300 * Math.cos(a), 0, -300 * Math.sin(a)], Math.cos(a), Math.sin(a))
    for (const x of [-9, 9]) box(B, F, x, x + 0.3, 0, 4, 0, 0.3, WHITE)
  }
  return B
}

function standing(B: Buf, first = 0, shelf?: Shelf) {
  const geometry = shelf?.geometry ?? B.geom() ?? new BufferGeometry()
  const mesh = new StreetMesh({ geometry, first, count: B.nv, shelf, free() {} }, material, runBoxes(B.p, B.nv))
  mesh.position.set(5000, 3, -7000)
  // Culling reads matrixWorld, and no scene is there to update it.
  mesh.updateMatrixWorld()
  return mesh
}

/** How often each vertex is drawn, from where, and in how many calls of the library. */
function picture(meshes: readonly StreetMesh[], yaw: number, vertices: number) {
  const camera = new PerspectiveCamera(50, 1, 0.3, 900)
  // Seen from the mesh this is (64, 1.3, -185), on the middle line of the bend at an angle of
  // about 0.66. A yaw of -0.66 therefore looks along the road.
  camera.position.set(5064, 4.3, -7185)
  camera.rotation.y = yaw
  camera.updateMatrixWorld()
  const frustum = new Frustum().setFromProjectionMatrix(
    new Matrix4().multiplyMatrices(camera.projectionMatrix, camera.matrixWorldInverse),
  )
  const drawn = new Uint8Array(vertices)
  const from: number[] = []
  let x = 0
  const drawArrays = (_: unknown, start: number, count: number) => {
    // Notes for each vertex the x of the model matrix in force, which tells whose place it was
    // drawn from.
    for (let i = start; i < start + count; i++) {
      drawn[i]++
      from[i] = x
    }
  }
  const uniforms = {
    setValue(_: unknown, name: string, matrix: Matrix4) {
      if (name === 'modelMatrix') x = matrix.elements[12]
    },
  }
  const renderer = {
    getContext: () => ({ drawArrays }),
    info: { update() {} },
    properties: { get: () => ({ currentProgram: { getUniforms: () => uniforms } }) },
  }
  // All meshes must be culled before the first is drawn: a leader gathers the stretches of later
  // meshes during this pass.
  const listed = meshes.filter(mesh => mesh.intersectsFrustum(frustum))
  for (const mesh of listed) {
    // The library would set the leader's matrix itself; those of other places arrive through
    // setValue.
    x = mesh.position.x
    mesh.onBeforeRender()
    drawArrays(null, mesh.geometry.drawRange.start, mesh.geometry.drawRange.count)
    mesh.onAfterRender(renderer as never, new Scene(), camera)
  }
  return { drawn, from, frustum, calls: listed.length }
}

/** Of each vertex of a mesh that is drawn alone, how often it is drawn and whether it is in view. */
function look(mesh: StreetMesh, yaw: number) {
  const { position } = mesh.geometry.attributes
  const { drawn, frustum } = picture([mesh], yaw, position.count)
  const at = new Vector3()
  return Array.from(drawn, (times, i) => ({
    times,
    isInView: frustum.containsPoint(at.fromBufferAttribute(position, i).add(mesh.position)),
  }))
}

test.each([-0.66, 0, 1, 2.5, 4])('a camera turned by %s gets all that it sees, once, and little else', yaw => {
  const vertices = look(standing(avenue()), yaw)
  const seen = vertices.filter(({ isInView }) => isInView)
  expect(seen.every(({ times }) => times === 1)).toBe(true)
  // Some surplus is expected, as runs of 144 vertices are drawn whole and small gaps are drawn
  // over. It may reach a tenth of the mesh.
  expect(vertices.filter(({ times }) => times).length).toBeLessThan(seen.length + 0.1 * vertices.length)
})

test('of a mesh that shows only a part of itself nothing else is drawn', () => {
  const mesh = standing(avenue())
  // Neither limit is a multiple of 144, so the first and the last run have to be cut.
  mesh.show(15_000, 42_000)
  const vertices = look(mesh, -0.66)
  const isRight = ({ times, isInView }: (typeof vertices)[0], i: number) =>
    i < 15_000 || i >= 42_000 ? times === 0 : times === 1 || !isInView
  expect(vertices.every(isRight)).toBe(true)
  // Without this, a mesh that draws nothing at all could pass.
  expect(vertices.some(({ times }) => times)).toBe(true)
})

test('what shares a shelf is drawn in one call, from its own place, and without what is hidden between', () => {
  const B = avenue()
  const n = B.nv
  let pictures = 0
  const shelf = new Shelf('', new BufferGeometry(), 4 * n, () => pictures)
  const street = [0, 1, 2, 3].map(() => standing(B, shelf.take(n), shelf))
  // A millimetre is enough to need a matrix of its own, but too little to change noticeably what
  // is in view.
  street[3].position.x += 1e-3
  street[3].updateMatrixWorld()
  const alone = picture([standing(B)], -0.66, n).drawn
  const [, hidden, ...others] = street
  // The second list leaves a hole in the shelf; the third begins with later vertices and then goes
  // back to the first.
  for (const shown of [street, [street[0], ...others], [...others, street[0]], [hidden]]) {
    pictures++
    const { calls, drawn, from } = picture(shown, -0.66, 4 * n)
    expect(calls).toBe(1)
    for (const [i, mesh] of street.entries()) {
      const isRight = alone.every((times, k) => {
        // Relies on the shelf having given out its room in order from 0.
        const at = i * n + k
        return drawn[at] === (shown.includes(mesh) ? times : 0) && (!drawn[at] || from[at] === mesh.position.x)
      })
      expect(isRight, `mesh ${i} of ${shown.length}`).toBe(true)
    }
  }
})

test('a shelf gives no vertex twice, and all room comes back', () => {
  const shelf = new Shelf('', new BufferGeometry(), 1000, () => 0)
  const taken: [first: number, count: number][] = []
  const used = new Uint8Array(1000)
  let chance = 7
  const next = (n: number) => {
    // A fixed seed makes each run the same. The product is cut to 32 bits and made unsigned, so
    // next(n) gives 0 to n - 1: the first chance is 1025555898, of which next(120) makes 28, and
    // count is 29.
    chance = (Math.imul(chance, 1664525) + 1013904223) >>> 0
    return Math.floor((chance / 2 ** 32) * n)
  }
  for (let i = 0; i < 2000; i++) {
    const count = 1 + next(120)
    if (next(2) && shelf.hasRoom(count)) {
      const first = shelf.take(count)
      taken.push([first, count])
      expect(used.subarray(first, first + count).some(Boolean)).toBe(false)
      used.fill(1, first, first + count)
    } else if (taken.length) {
      const [first, count] = taken.splice(next(taken.length), 1)[0]
      shelf.give(first, count)
      used.fill(0, first, first + count)
    }
  }
  expect(shelf.isEmpty).toBe(false)
  for (const [first, count] of taken) shelf.give(first, count)
  expect(shelf.isEmpty).toBe(true)
  // Works only if the pieces given back have become one stretch again.
  expect(shelf.take(1000)).toBe(0)
})
