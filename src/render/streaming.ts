// Keeps the street around the car in the scene: what comes into view is built, what is gone is freed.
import type { Group, Scene } from 'three'
import type { World } from '../world/world'
import { CHUNK_SIZE, createChunk, disposeGeometry } from './street/builder'

export class RoadScenery {
  world: World | null = null
  readonly chunks = new Map<number, Group>()

  constructor(private readonly scene: Scene) {}

  /** @param view road segments ahead */
  update(world: World, z: number, view: number): void {
    const at = z / 5
    const from = Math.floor(Math.max(at - 10, world.first) / CHUNK_SIZE)
    const to = Math.floor((at + view) / CHUNK_SIZE)
    for (const [ci, group] of this.chunks) {
      if (this.world === world && ci >= from && ci <= to) continue
      this.scene.remove(group)
      disposeGeometry(group)
      this.chunks.delete(ci)
    }
    this.world = world
    for (let ci = from; ci <= to; ci++) {
      if (this.chunks.has(ci)) continue
      world.ensure((ci + 1) * CHUNK_SIZE + 2)
      const chunk = createChunk(world, ci)
      chunk.build()
      const group = chunk.mesh()
      this.chunks.set(ci, group)
      this.scene.add(group)
    }
  }
}
