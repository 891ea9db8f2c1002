// From the buffers of a chunk to one group of meshes, one for each material.

import { BufferAttribute, BufferGeometry, Group, type Material, Mesh, type Object3D, Points } from 'three'
import { C } from '../../world/constants'
import type { Buf } from '../geometry'
import type { Mark } from '../light/marks'
import { mapArt } from '../look/map-art'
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
  /** for the ground plan */
  marks: readonly Mark[]
}

export interface ChunkGroup extends Group {
  userData: ChunkData
}

export function meshSteps(chunk: Chunk, done: (group: ChunkGroup) => void): Step[] {
  const made = new Map<Buf, BufferGeometry | null>()
  const { B, F, T, V, Dt, W } = chunk
  const steps = [B, F, T, V, Dt, W].flatMap(buffer => buffer.geomSteps(geometry => made.set(buffer, geometry)))
  const finish = () => {
    const group = assemble(chunk, made)
    for (const buffer of [B, F, T, V, Dt, W, ...Object.values(chunk.rare)]) buffer.free()
    done(group)
  }
  return [...steps, finish]
}

function assemble(chunk: Chunk, made: Map<Buf, BufferGeometry | null>): ChunkGroup {
  const { B, F, T, V, Dt, W, O, rare, pts, i0 } = chunk
  const M = materials()
  const group = new Group() as ChunkGroup
  group.position.set(...O)
  const add = (buffer: Buf | undefined, material: Material | undefined): Mesh | undefined => {
    const geometry = buffer && material && (made.get(buffer) ?? buffer.geom())
    if (!geometry) return undefined
    const mesh = new Mesh(geometry, material)
    group.add(mesh)
    return mesh
  }
  group.userData = { base: add(B, M.base), detail: add(Dt, M.base), z0: i0 * C.SEG, marks: chunk.marks }
  add(F, M.facade)
  add(T, M.text)
  add(W, M.water)
  add(rare.landmarks, mapArt.landmarks?.material())
  add(rare.plants, flora.material())
  add(V, M.venueText)
  add(rare.litSigns, mapArt.signs?.material(true))
  add(rare.signs, mapArt.signs?.material(false))
  add(rare.litStores, mapArt.stores?.material(true))
  add(rare.stores, mapArt.stores?.material(false))
  if (pts.length) {
    const geometry = new BufferGeometry()
    geometry.setAttribute('position', new BufferAttribute(new Float32Array(pts), 3))
    group.add(new Points(geometry, M.pts))
  }
  group.traverse(freeze)
  group.traverse(leaveToCard)
  return group
}

/**
 * A street takes tens of megabytes: once the graphics card has it, nobody else keeps it. So it has to be built anew for a
 * graphics context that comes back.
 */
function leaveToCard(object: Object3D): void {
  if (!('geometry' in object)) return
  for (const attribute of Object.values((object.geometry as BufferGeometry).attributes) as BufferAttribute[]) {
    attribute.onUpload(() => {
      attribute.array = NOTHING
    })
  }
}

const NOTHING = new Float32Array(0)

/** A finished group never moves. */
function freeze(object: Object3D): void {
  object.updateMatrix()
  object.matrixAutoUpdate = false
}
