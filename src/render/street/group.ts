// From the buffers of a chunk to one group of meshes, one for each material.
import { BufferGeometry, Group, type Material, type Mesh, type Object3D } from 'three'
import { C } from '../../world/constants'
import type { Buf } from '../geometry'
import type { Mark } from '../light/marks'
import { mapArt } from '../look/map-art'
import { materials } from '../look/materials'
import { flora } from '../look/plants'
import { giveAttribute, shelve } from './card'
import type { Chunk, Step } from './chunk'
import { LampGlow } from './lamp-glow'
import { type Standing, StandingMesh } from './props/standing-people'
import { runBoxes, StreetMesh } from './street-mesh'

/** What `userData` of a finished group holds. */
export interface ChunkData {
  /** triangles in drawing order, without an index: a range of them can be shown alone */
  base?: StreetMesh
  detail?: Object3D
  /** road position of the first segment */
  z0: number
  /** for the ground plan */
  marks: readonly Mark[]
}

export interface ChunkGroup extends Group {
  userData: ChunkData
}

/** What a buffer has become. */
interface Made {
  geometry: BufferGeometry
  boxes: Float32Array
}

/** Hands a buffer over, one attribute in each step. Drawing must be over before the first of them runs. */
function bufferSteps(buffer: Buf, made: Map<Buf, Made>): Step[] {
  const measure = () => {
    if (!buffer.nv) return
    const geometry = new BufferGeometry()
    made.set(buffer, { geometry, boxes: runBoxes(buffer.p, buffer.nv) })
  }
  const attributes = buffer.attributes().map(([name, size, values]) => () => {
    if (buffer.nv) giveAttribute(made.get(buffer)!.geometry, name, values(), size)
  })
  return [measure, ...attributes]
}

export function meshSteps(chunk: Chunk, done: (group: ChunkGroup) => void): Step[] {
  const made = new Map<Buf, Made>()
  const { B, F, T, V, Dt, W, rare } = chunk
  const handOverRare = () => {
    for (const buffer of Object.values(rare)) for (const step of bufferSteps(buffer, made)) step()
  }
  const finish = () => {
    const group = assemble(chunk, made)
    for (const buffer of [B, F, T, V, Dt, W, ...Object.values(rare)]) buffer.free()
    done(group)
  }
  return [...[B, F, T, V, Dt, W].flatMap(buffer => bufferSteps(buffer, made)), handOverRare, finish]
}

function assemble(chunk: Chunk, made: Map<Buf, Made>): ChunkGroup {
  const { B, F, T, V, Dt, W, O, rare, pts, i0 } = chunk
  const M = materials()
  const group = new Group() as ChunkGroup
  group.position.set(...O)
  const add = (buffer: Buf | undefined, material: Material | undefined): StreetMesh | undefined => {
    const part = buffer && made.get(buffer)
    if (!material) part?.geometry.dispose()
    if (!part || !material) return undefined
    const mesh = new StreetMesh(shelve(part.geometry), material, part.boxes)
    group.add(mesh)
    return mesh
  }
  const base = add(B, M.base)
  const detail = withPeople(add(Dt, M.base), chunk.people, group)
  group.userData = { base, detail, z0: i0 * C.SEG, marks: chunk.marks }
  add(F, M.facade)
  add(T, M.text)
  add(W, M.water)
  add(rare.landmarks, mapArt.landmarks?.material())
  add(rare.plants, flora.material())
  add(V, M.venueText)
  add(rare.signs, mapArt.signs?.material)
  add(rare.stores, mapArt.stores?.material)
  if (pts.length) group.add(new LampGlow(pts))
  group.traverse(freeze)
  group.updateMatrixWorld()
  group.updateMatrixWorld = stay
  return group
}

/** It stands out here: a function in `assemble` would keep the whole chunk alive, with its buffers. */
function stay(): void {}

/** They hang on the small details, and are hidden with them. */
function withPeople(detail: Mesh | undefined, people: readonly Standing[], group: Group): Object3D | undefined {
  if (!people.length) return detail
  const holder = detail ?? new Group()
  if (!detail) group.add(holder)
  return holder.add(...people.map(person => new StandingMesh(person, materials().base)))
}

/** A finished group never moves, and no picture looks through it for what might have. */
function freeze(object: Object3D): void {
  object.updateMatrix()
  object.matrixAutoUpdate = false
}
