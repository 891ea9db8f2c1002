// The light that the car's own headlamps throw on the road. It follows hills and bends.

import { BufferAttribute, BufferGeometry, DynamicDrawUsage, Mesh, type MeshBasicMaterial, type Scene } from 'three'
import type { WorldPose } from '../../sim/state'
import { C } from '../../world/constants'
import { emptyProjection } from '../../world/frames'
import { headlightPoolMaterial } from '../look/shaders/vehicle-patch'
import type { SceneObject } from '../scene-object'

/** points across and along */
const COLUMNS = 5
const ROWS = 35
/** m between them with dipped beams; the first rows lie below the car */
const STEP = { across: 3, along: 1, behind: 4 }
/** how much farther high beams reach */
const HIGH = { across: 1.5, along: 3 }
/** m */
const ABOVE = 0.045
/** m from the middle of a car to its nose */
const NOSE = 2

export class HeadlightPool {
  readonly mesh: Mesh<BufferGeometry, MeshBasicMaterial>
  private readonly points = new BufferAttribute(new Float32Array(COLUMNS * ROWS * 3), 3).setUsage(DynamicDrawUsage)
  private readonly place = emptyProjection()

  constructor(scene: Scene) {
    const uv: number[] = []
    const index: number[] = []
    for (let i = 0; i < COLUMNS * ROWS; i++) {
      const [column, row] = [i % COLUMNS, Math.floor(i / COLUMNS)]
      uv.push(column / (COLUMNS - 1), row / (ROWS - 1))
      if (column === COLUMNS - 1 || row === ROWS - 1) continue
      index.push(i, i + 1, i + COLUMNS + 1, i, i + COLUMNS + 1, i + COLUMNS)
    }
    const geometry = new BufferGeometry().setIndex(index)
    geometry.setAttribute('position', this.points)
    geometry.setAttribute('uv', new BufferAttribute(new Float32Array(uv), 2))
    this.mesh = new Mesh(geometry, headlightPoolMaterial())
    this.mesh.renderOrder = 2
    this.mesh.frustumCulled = false
    this.mesh.visible = false
    scene.add(this.mesh)
  }

  /** @param strength 0 to 1 */
  update(G: SceneObject, car: WorldPose, strength: number): void {
    const { mesh } = this
    mesh.visible = strength > 0
    mesh.material.opacity = strength
    if (mesh.visible) this.lay(G, car)
  }

  private lay(G: SceneObject, { x, z, th }: WorldPose): void {
    const { world, p, body } = G
    const { psi = 0 } = p
    const isHigh = G.beam?.() === 2
    const across = STEP.across * (isHigh ? HIGH.across : 1)
    const along = STEP.along * (isHigh ? HIGH.along : 1)
    const nose = body?.front ?? NOSE
    this.mesh.position.set(x, 0, z)
    const points = this.points.array
    const sin = Math.sin(th)
    const cos = Math.cos(th)
    for (let row = 0, at = 0; row < ROWS; row++) {
      const a = nose + (row - STEP.behind) * along
      // The road is level across: one search tells a whole row how far along it each point lies.
      const middle = world.project(x + sin * a, z - cos * a, p.z + a * Math.cos(psi), this.place)
      const askew = cos * middle.frame.rz - sin * middle.frame.rx
      for (let column = 0; column < COLUMNS; column++) {
        const s = (column - (COLUMNS - 1) / 2) * across
        const road = middle.z + s * askew
        const { y1, y2, z: start } = world.seg(Math.floor(road / C.SEG))
        points[at++] = sin * a + cos * s
        points[at++] = y1 + ((y2 - y1) * (road - start)) / C.SEG + ABOVE
        points[at++] = sin * s - cos * a
      }
    }
    this.points.needsUpdate = true
  }
}
