// Turns road into static meshes. It knows no state of the game: what it draws is in the world handed to a chunk.
import type { BufferGeometry, Object3D } from 'three'
import { C } from '../../world/constants'
import { emptyFrame, type RoadFrame } from '../../world/frames'
import type { RoadsideObject } from '../../world/roadside-objects'
import type { Segment } from '../../world/segments'
import type { World } from '../../world/world'
import { CHUNK_SIZE, Chunk } from './chunk'
import type { ChunkGroup } from './group'
import { StreetMesh } from './street-mesh'

export { CHUNK_SIZE, Chunk } from './chunk'

/** m */
export const CHUNK_M = CHUNK_SIZE * C.SEG

/** m: chunks that begin in one square count from its middle, so the graphics card is told one place for all of them */
const SQUARE = 2048

/** The chunk of segments 40 · ci to 40 · ci + 39. Asking for its origin may make the world lay road. */
export function createChunk(world: World, ci: number): Chunk {
  const chunk = atOrigin(world.frame(ci * CHUNK_M, emptyFrame()))
  chunk.ci = ci
  chunk.i0 = ci * CHUNK_SIZE
  chunk.world = world
  return chunk
}

/** A bare chunk near a world position, for junctions, forks and single drawings: the caller hands it a world. */
export const atOrigin = ({ x, z }: { x: number; z: number }): Chunk =>
  new Chunk([Math.round(x / SQUARE) * SQUARE, 0, Math.round(z / SQUARE) * SQUARE])

/** Frees every geometry of a group once. Materials are shared and stay. */
export function disposeGeometry(group: Object3D): void {
  const geometries = new Set<BufferGeometry>()
  group.traverse(object => {
    if (object instanceof StreetMesh) object.free()
    else if ('geometry' in object) geometries.add(object.geometry as BufferGeometry)
  })
  for (const geometry of geometries) geometry.dispose()
}

/**
 * A new road begins 30 m behind the car, so the mirrors would show its edge. This lays the street's first 200 m once more
 * behind it, straight and level; no car ever gets there.
 */
export function startScenery(world: World): ChunkGroup {
  const start = world.frame(0, emptyFrame())
  const first = world.seg(0)
  const segs = Array.from({ length: CHUNK_SIZE }, (_, k) => backdropSegment(first, world.seg(k), k - CHUNK_SIZE))
  const backdrop: World = Object.create(world, {
    first: { value: -CHUNK_SIZE },
    segs: { value: segs },
    inters: { value: [] },
    gores: { value: [] },
    ensure: { value() {} },
    frame: {
      value(z: number, o: RoadFrame): RoadFrame {
        const { x, y, z: Z, th, rx, rz } = start
        return Object.assign(o, { x: x + Math.sin(th) * z, y, z: Z - Math.cos(th) * z, th, rx, rz })
      },
    },
  })
  const chunk = createChunk(backdrop, -1)
  chunk.build()
  const group = chunk.mesh()
  group.visible = false
  return group
}

function backdropSegment({ ow, gL, gR }: Segment, real: Segment, i: number): Segment {
  const standing = real.sp.filter(o => o.t === 'box' || o.t === 'tree' || o.t === 'lamp')
  const bare = { kind: 0, curve: 0, dth: 0, solid: false, stop: false, inter: null, mh: 0 } as const
  return { ...bare, i, z: i * C.SEG, ow, gL, gR, sp: standing.map(movedBack) } as unknown as Segment
}

function movedBack<T extends RoadsideObject>(object: T): T {
  const copy: Record<string, unknown> = { ...object }
  for (const key of ['z', 'z0', 'z1']) {
    const value = copy[key]
    if (typeof value === 'number' && Number.isFinite(value)) copy[key] = value - CHUNK_M
  }
  return copy as T
}
