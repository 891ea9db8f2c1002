// From the buffers of a chunk to one group of meshes, one for each material.
import { BufferAttribute, BufferGeometry, Group, type Material, Mesh, type Object3D, Points } from 'three'
import { C } from '../../world/constants'
import type { Buf } from '../geometry'
import { materials } from '../look/materials'
import { flora } from '../look/plants'
import type { Chunk, Step } from './chunk'

/** What `userData` of a finished group holds. */
export interface ChunkData {
  /** triangles in drawing order, without an index: a range of them can be shown alone */
  base?: Mesh
  detail?: Mesh
  /** road position of the first segment */
  z0: number
}

export function meshSteps(chunk: Chunk, done: (group: Group) => void): Step[] {
  const made = new Map<Buf, BufferGeometry | null>()
  const { B, F, T, V, Dt, W } = chunk
  const steps = [B, F, T, V, Dt, W].flatMap(buffer => buffer.geomSteps(geometry => made.set(buffer, geometry)))
  return [...steps, () => done(assemble(chunk, made))]
}

function assemble(chunk: Chunk, made: Map<Buf, BufferGeometry | null>): Group {
  const { B, F, T, V, Dt, W, O, plants, pts, i0 } = chunk
  const M = materials()
  const group = new Group()
  group.position.set(...O)
  const add = (buffer: Buf | undefined, material: Material | undefined): Mesh | undefined => {
    const geometry = buffer && material && (made.get(buffer) ?? buffer.geom())
    if (!geometry) return undefined
    const mesh = new Mesh(geometry, material)
    group.add(mesh)
    return mesh
  }
  const data: ChunkData = { base: add(B, M.base), detail: add(Dt, M.base), z0: i0 * C.SEG }
  add(F, M.facade)
  add(T, M.text)
  add(W, M.water)
  add(plants, flora.material())
  add(V, M.venueText)
  if (pts.length) {
    const geometry = new BufferGeometry()
    geometry.setAttribute('position', new BufferAttribute(new Float32Array(pts), 3))
    group.add(new Points(geometry, M.pts))
  }
  Object.assign(group.userData, data)
  group.traverse(freeze)
  return group
}

/** A finished group never moves. */
function freeze(object: Object3D): void {
  object.updateMatrix()
  object.matrixAutoUpdate = false
}
