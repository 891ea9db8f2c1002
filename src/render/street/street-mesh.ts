// A mesh of street that draws only what the camera can see. Its ground reaches so far to both sides that no camera would
// ever leave it out as a whole; but it was written along the road, so triangles that follow each other lie together.
import { type BufferGeometry, type Frustum, type Material, Mesh, Sphere, type WebGLRenderer } from 'three'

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

export function sphereAround(boxes: Float32Array): Sphere {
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

export class StreetMesh extends Mesh<BufferGeometry, Material> {
  /** where the stretches that the last camera sees begin and end, in vertices; only the first `ends` count */
  private readonly seen: number[] = []
  private ends = 0
  /** the geometry's own range, while a stretch is drawn */
  private readonly whole = { start: 0, count: 0 }

  constructor(
    geometry: BufferGeometry,
    material: Material,
    private readonly boxes: Float32Array,
  ) {
    super(geometry, material)
  }

  override intersectsFrustum(frustum: Frustum): boolean {
    if (!super.intersectsFrustum(frustum)) return false
    const m = this.matrixWorld.elements
    for (let i = 0; i < 6; i++) {
      const { normal, constant } = frustum.planes[i]
      for (let k = 0; k < 16; k += 4) sides[4 * i + k / 4] = normal.x * m[k] + normal.y * m[k + 1] + normal.z * m[k + 2]
      sides[4 * i + 3] += constant
    }
    const { seen, boxes, geometry } = this
    const { start, count } = geometry.drawRange
    const end = Math.min(start + count, geometry.attributes.position.count)
    let ends = 0
    for (let run = Math.floor(start / RUN); run * RUN < end; run++) {
      if (!isSeen(boxes, run * BOX)) continue
      if (!ends || run * RUN - seen[ends - 1] >= GAP) {
        seen[ends] = Math.max(start, run * RUN)
        ends += 2
      }
      seen[ends - 1] = Math.min(end, (run + 1) * RUN)
    }
    this.ends = ends
    return ends > 0
  }

  /** The library draws the first stretch, */
  override onBeforeRender(): void {
    const { start, count } = this.geometry.drawRange
    this.whole.start = start
    this.whole.count = count
    if (this.ends) this.geometry.setDrawRange(this.seen[0], this.seen[1] - this.seen[0])
  }

  /** and the others follow at once, while shader and vertices are still in place. */
  override onAfterRender(renderer: WebGLRenderer): void {
    const gl = renderer.getContext()
    for (let i = 2; i < this.ends; i += 2) {
      const count = this.seen[i + 1] - this.seen[i]
      gl.drawArrays(gl.TRIANGLES, this.seen[i], count)
      renderer.info.update(count, gl.TRIANGLES, 1)
    }
    this.geometry.setDrawRange(this.whole.start, this.whole.count)
  }
}
