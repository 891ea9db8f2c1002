// Copies of one mesh. What each has of its own is a row of numbers, and meshes that change together keep their rows in one
// buffer: an upload to the graphics card costs far more than the numbers in it.
import {
  type BufferGeometry,
  type Color,
  DynamicDrawUsage,
  InstancedInterleavedBuffer,
  InstancedMesh,
  InterleavedBufferAttribute,
  type Material,
  type Matrix4,
} from 'three'

/** Numbers of a row: its transform, its colour, and then whatever else the mesh's shader asks for. */
const TRANSFORM = 16
const COLOR = 3

/** The rows of one mesh. */
export class Rows {
  constructor(
    readonly buffer: InstancedInterleavedBuffer,
    private readonly first: number,
  ) {}

  /** Where the numbers of a copy begin. */
  at(i: number): number {
    return (this.first + i) * this.buffer.stride
  }

  /** @param from the first of its numbers, of those that follow the colour */
  extra(from: number): InterleavedBufferAttribute {
    return this.attribute(TRANSFORM + COLOR + from, 1)
  }

  setExtra(i: number, from: number, value: number): void {
    this.buffer.array[this.at(i) + TRANSFORM + COLOR + from] = value
  }

  attribute(from: number, size: number): InterleavedBufferAttribute {
    const attribute = new InterleavedBufferAttribute(this.buffer, size, this.at(0) + from)
    // A mesh that is freed frees its attributes, and the library forgot these: their buffer goes all the same.
    return Object.assign(attribute, { dispose() {} })
  }

  /** Sends the first `count` rows to the graphics card, with the next picture and with all that lies before them. */
  send(count: number): void {
    if (!count) return
    const { buffer } = this
    const pending = buffer.updateRanges[0]
    if (pending) pending.count = Math.max(pending.count, this.at(count))
    else buffer.addUpdateRange(0, this.at(count))
    buffer.needsUpdate = true
  }
}

/** One buffer for several meshes, with so much room for the copies of each. */
export function shareRows(rooms: readonly number[], extras = 0): Rows[] {
  const width = TRANSFORM + COLOR + extras
  const all = rooms.reduce((sum, room) => sum + room, 0)
  const buffer = new InstancedInterleavedBuffer(new Float32Array(all * width), width)
  buffer.setUsage(DynamicDrawUsage)
  let first = 0
  return rooms.map(room => {
    first += room
    return new Rows(buffer, first - room)
  })
}

export class Instances<M extends Material = Material> extends InstancedMesh<BufferGeometry, M> {
  constructor(
    geometry: BufferGeometry,
    material: M,
    readonly rows: Rows,
    isTinted = false,
  ) {
    super(geometry, material, 0)
    this.instanceMatrix = rows.attribute(0, TRANSFORM) as never
    // The shader that the first picture compiles has to know of it.
    if (isTinted) this.instanceColor = rows.attribute(TRANSFORM, COLOR) as never
    this.matrixAutoUpdate = false
  }

  /** They are all over the road: culling them as one would never help. For an empty mesh the library would change shaders. */
  override intersectsFrustum(): boolean {
    return this.count > 0
  }

  override getMatrixAt(i: number, matrix: Matrix4): Matrix4 {
    return matrix.fromArray(this.rows.buffer.array, this.rows.at(i))
  }

  override setMatrixAt(i: number, matrix: Matrix4): this {
    matrix.toArray(this.rows.buffer.array as never, this.rows.at(i))
    return this
  }

  override getColorAt(i: number, color: Color): Color {
    return color.fromArray(this.rows.buffer.array as never, this.rows.at(i) + TRANSFORM)
  }

  override setColorAt(i: number, color: Color): this {
    color.toArray(this.rows.buffer.array as never, this.rows.at(i) + TRANSFORM)
    return this
  }
}
