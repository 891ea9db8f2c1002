// A mesh of street that draws only what the camera can see. Its ground reaches so far to both sides that no camera would
// ever leave it out as a whole; but it was written along the road, so triangles that follow each other lie together.
import {
  type BufferGeometry,
  type Camera,
  type Frustum,
  type Material,
  type Matrix4,
  Mesh,
  type Scene,
  Sphere,
  type WebGLRenderer,
} from 'three'
import type { Place } from './card'

/** vertices that are seen or left out together */
const RUN = 3 * 48
/** vertices: leaving out fewer between two stretches is not worth another draw call */
const GAP = 3 * 96
/** Numbers of an upright box: its middle, the direction (x, z) of its length, and half its length, height and width. */
const BOX = 8
/** m: for rounding, and for what a shader moves */
const SLACK = 0.5

/** One box for each run of vertices, turned along the run's longest edge. */
export function runBoxes(p: Float32Array, count: number): Float32Array {
  const boxes = new Float32Array(Math.ceil(count / RUN) * BOX)
  for (let first = 0; first < count; first += RUN) {
    boxAround(p, 3 * first, 3 * Math.min(count, first + RUN), boxes, (first / RUN) * BOX)
  }
  return boxes
}

function boxAround(p: Float32Array, from: number, to: number, boxes: Float32Array, at: number): void {
  let ax = 1e-3
  let az = 0
  for (let i = from; i < to; i += 9) {
    const dx = p[i + 3] - p[i]
    const dz = p[i + 5] - p[i + 2]
    if (dx * dx + dz * dz <= ax * ax + az * az) continue
    ax = dx
    az = dz
  }
  const length = Math.sqrt(ax * ax + az * az)
  ax /= length
  az /= length
  let a0 = Number.POSITIVE_INFINITY
  let y0 = a0
  let b0 = a0
  let a1 = -a0
  let y1 = a1
  let b1 = a1
  for (let i = from; i < to; i += 3) {
    const a = p[i] * ax + p[i + 2] * az
    const y = p[i + 1]
    const b = p[i + 2] * ax - p[i] * az
    if (a < a0) a0 = a
    if (a > a1) a1 = a
    if (y < y0) y0 = y
    if (y > y1) y1 = y
    if (b < b0) b0 = b
    if (b > b1) b1 = b
  }
  boxes[at] = ((a0 + a1) * ax - (b0 + b1) * az) / 2
  boxes[at + 1] = (y0 + y1) / 2
  boxes[at + 2] = ((a0 + a1) * az + (b0 + b1) * ax) / 2
  boxes[at + 3] = ax
  boxes[at + 4] = az
  boxes[at + 5] = (a1 - a0) / 2 + SLACK
  boxes[at + 6] = (y1 - y0) / 2 + SLACK
  boxes[at + 7] = (b1 - b0) / 2 + SLACK
}

function sphereAround(boxes: Float32Array): Sphere {
  const all = new Sphere()
  const one = new Sphere()
  for (let at = 0; at < boxes.length; at += BOX) {
    one.center.fromArray(boxes, at)
    one.radius = Math.sqrt(boxes[at + 5] ** 2 + boxes[at + 6] ** 2 + boxes[at + 7] ** 2)
    all.union(one)
  }
  return all
}

/** The sides of a camera's view in the frame of a mesh, four numbers each. */
const sides = new Float64Array(24)

function isSeen(boxes: Float32Array, at: number): boolean {
  const ax = boxes[at + 3]
  const az = boxes[at + 4]
  for (let i = 0; i < sides.length; i += 4) {
    const x = sides[i]
    const y = sides[i + 1]
    const z = sides[i + 2]
    const middle = x * boxes[at] + y * boxes[at + 1] + z * boxes[at + 2] + sides[i + 3]
    const along = Math.abs(x * ax + z * az) * boxes[at + 5]
    const across = Math.abs(z * ax - x * az) * boxes[at + 7]
    if (middle + along + Math.abs(y) * boxes[at + 6] + across < 0) return false
  }
  return true
}

/** The library's, whose types leave this out. */
interface Program {
  getUniforms(): { setValue(gl: unknown, name: string, value: Matrix4): void }
}

export class StreetMesh extends Mesh<BufferGeometry, Material> {
  readonly boundingSphere: Sphere
  /** the part that may be seen, in vertices of its own */
  private from = 0
  private to = Number.POSITIVE_INFINITY

  // Of a leader: what it draws in this picture
  /** where stretches begin and end, in vertices of the geometry; only the first `ends` count */
  private readonly stretches: number[] = []
  private ends = 0
  /** another leader, who counts from another place, is drawn right after it */
  private next: StreetMesh | null = null
  private isFirst = true

  constructor(
    private readonly place: Place,
    material: Material,
    private readonly boxes: Float32Array,
  ) {
    super(place.geometry, material)
    this.boundingSphere = sphereAround(boxes)
  }

  /** Shows only these of its vertices. */
  show(from: number, to: number): void {
    this.from = from
    this.to = to
  }

  free(): void {
    this.place.free()
  }

  isAt({ matrixWorld }: StreetMesh): boolean {
    const here = this.matrixWorld.elements
    const there = matrixWorld.elements
    return here[12] === there[12] && here[13] === there[13] && here[14] === there[14]
  }

  /** Begins a new picture. */
  lead(first?: StreetMesh): void {
    this.ends = 0
    this.isFirst = !first
    this.next = first?.next ?? null
    if (first) first.next = this
  }

  /** True for the first that a picture has of a shelf and a material: the library draws it, and it draws the others. */
  override intersectsFrustum(frustum: Frustum): boolean {
    if (!super.intersectsFrustum(frustum)) return false
    const m = this.matrixWorld.elements
    for (let i = 0; i < 6; i++) {
      const { normal, constant } = frustum.planes[i]
      for (let k = 0; k < 16; k += 4) sides[4 * i + k / 4] = normal.x * m[k] + normal.y * m[k + 1] + normal.z * m[k + 2]
      sides[4 * i + 3] += constant
    }
    const { boxes, from, place } = this
    const to = Math.min(this.to, place.count)
    let leader: StreetMesh | undefined
    for (let run = Math.floor(from / RUN); run * RUN < to; run++) {
      if (!isSeen(boxes, run * BOX)) continue
      const start = place.first + Math.max(from, run * RUN)
      const end = place.first + Math.min(to, (run + 1) * RUN)
      // Between two meshes there may be what nobody should see.
      const gap = leader ? GAP : 1
      leader ??= this.leader()
      leader.extend(start, end, gap)
    }
    return leader === this && this.isFirst
  }

  private leader(): StreetMesh {
    const { shelf } = this.place
    if (shelf) return shelf.leaderOf(this)
    this.lead()
    return this
  }

  /** @param gap vertices: what begins nearer to the last stretch joins it */
  private extend(start: number, end: number, gap: number): void {
    const { stretches } = this
    const last = this.ends ? stretches[this.ends - 1] : Number.POSITIVE_INFINITY
    if (start < last || start - last >= gap) {
      stretches[this.ends] = start
      this.ends += 2
    }
    stretches[this.ends - 1] = end
  }

  /** The library draws the first stretch, */
  override onBeforeRender(): void {
    const [start, end] = this.stretches
    this.geometry.setDrawRange(start, end - start)
  }

  /** and the others follow at once, while shader and vertices are still in place. */
  override onAfterRender(renderer: WebGLRenderer, _: Scene, camera: Camera): void {
    this.geometry.setDrawRange(0, Number.POSITIVE_INFINITY)
    this.draw(renderer, 2)
    if (!this.next) return
    const gl = renderer.getContext()
    const { currentProgram } = renderer.properties.get(this.material) as { currentProgram: Program }
    const uniforms = currentProgram.getUniforms()
    for (let other: StreetMesh | null = this.next; other; other = other.next) {
      other.modelViewMatrix.multiplyMatrices(camera.matrixWorldInverse, other.matrixWorld)
      uniforms.setValue(gl, 'modelViewMatrix', other.modelViewMatrix)
      uniforms.setValue(gl, 'modelMatrix', other.matrixWorld)
      other.draw(renderer, 0)
    }
  }

  private draw(renderer: WebGLRenderer, from: number): void {
    const gl = renderer.getContext()
    for (let i = from; i < this.ends; i += 2) {
      const count = this.stretches[i + 1] - this.stretches[i]
      gl.drawArrays(gl.TRIANGLES, this.stretches[i], count)
      renderer.info.update(count, gl.TRIANGLES, 1)
    }
  }
}
