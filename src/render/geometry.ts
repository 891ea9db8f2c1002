// The kit in which every 3D model of the game is written: colours, local frames and growing vertex buffers.
// Metres, Y up, colours in linear light.
import {
  BufferAttribute,
  BufferGeometry,
  CanvasTexture,
  Color,
  DoubleSide,
  LinearFilter,
  LinearMipmapLinearFilter,
  SRGBColorSpace,
} from 'three'

export type Vec3 = readonly [number, number, number]
/** red, green, blue in linear light, 0 to 1 */
export type Rgb = Vec3
/** A position; `cover` says how far it lies under a tunnel's cover, 0 to 1. */
export type Point = Vec3 & { cover?: number }
/**
 * A part of a picture, in texture units. A short text is kept without the blank on its sides: `share` is how much of a
 * sign's width its cell covers, around the middle.
 */
export type Cell = readonly [left: number, bottom: number, width: number, height: number, share?: number]

/** Where a cell begins and ends on a sign that reaches from `from` to `to`. */
export function covered([, , , , share = 1]: Cell, from: number, to: number): [number, number] {
  const blank = ((to - from) * (1 - share)) / 2
  return [from + blank, to - blank]
}

/** Converts an sRGB colour ("#5b5d62" or 0x5b5d62) into linear light. */
export function lin(value: string | number): [number, number, number] {
  const { r, g, b } = new Color(value)
  return [r, g, b]
}

export const WHITE: Rgb = [1, 1, 1]

export const mulc = (c: Rgb, k: number): [number, number, number] => [c[0] * k, c[1] * k, c[2] * k]

/** From `a` to `b`: colours, and points. */
export const mixc = (a: Vec3, b: Vec3, t: number): [number, number, number] => [
  a[0] + (b[0] - a[0]) * t,
  a[1] + (b[1] - a[1]) * t,
  a[2] + (b[2] - a[2]) * t,
]

/** The same direction with length 1. */
export const unit = (v: Vec3): [number, number, number] => unitInto(scratch(), v)

export function unitInto(into: [number, number, number], v: Vec3): [number, number, number] {
  const length = Math.sqrt(v[0] * v[0] + v[1] * v[1] + v[2] * v[2]) || 1
  for (let k = 0; k < 3; k++) into[k] = v[k] / length
  return into
}

export function canvas(width: number, height: number): HTMLCanvasElement {
  const c = document.createElement('canvas')
  c.width = width
  c.height = height
  return c
}

/** A new canvas with what `paint` paints on it. */
export function painted(
  width: number,
  height: number,
  paint: (g: CanvasRenderingContext2D) => void,
): HTMLCanvasElement {
  const picture = canvas(width, height)
  paint(picture.getContext('2d')!)
  return picture
}

export function tex(picture: HTMLCanvasElement, mips = true): CanvasTexture {
  const t = new CanvasTexture(picture)
  t.colorSpace = SRGBColorSpace
  t.generateMipmaps = mips
  t.minFilter = mips ? LinearMipmapLinearFilter : LinearFilter
  t.magFilter = LinearFilter
  return t
}

/**
 * For flat transparent things that are seen from both sides. The library would draw them twice, and look for their shader
 * anew each time.
 */
export const BOTH_SIDES = { side: DoubleSide, forceSinglePass: true } as const

/**
 * Marks the first `count` items of a rewritten dynamic attribute for upload. A hidden mesh may be rewritten several
 * times before its next upload, so a pending range only ever grows.
 */
export function updateAttribute(attribute: BufferAttribute, count: number): void {
  const end = count * attribute.itemSize
  if (!isNews(attribute, end)) return
  const pending = attribute.updateRanges[0]
  if (pending) pending.count = Math.max(pending.count, end)
  else attribute.addUpdateRange(0, end)
  attribute.needsUpdate = true
}

/** The numbers that the graphics card has of each dynamic attribute, or is about to get. */
const sent = new WeakMap<BufferAttribute, Float32Array>()

/** An upload costs more than comparing a thousand numbers, and colours or parked cars are the same in most pictures. */
function isNews(attribute: BufferAttribute, end: number): boolean {
  const { array } = attribute
  let known = sent.get(attribute)
  if (!known) {
    known = new Float32Array(array.length).fill(Number.NaN)
    sent.set(attribute, known)
  }
  let i = 0
  while (i < end && known[i] === array[i]) i++
  if (i >= end) return false
  for (; i < end; i++) known[i] = array[i]
  return true
}

/** An origin and a horizontal right vector (rx, 0, rz). Local x is right, y up, z towards the viewer. */
export interface Frame {
  ox: number
  oy: number
  oz: number
  rx: number
  rz: number
}

/** For a road heading th the right vector is (cos th, sin th). */
export const Fr = (o: Vec3, rx: number, rz: number): Frame => ({ ox: o[0], oy: o[1], oz: o[2], rx, rz })

/** The world point of a local one. */
export const fp = (F: Frame, x: number, y: number, z: number): [number, number, number] => [
  F.ox + F.rx * x - F.rz * z,
  F.oy + y,
  F.oz + F.rz * x + F.rx * z,
]

/**
 * A record for one point after the other. A street has a million of them: where most are made, they are written into a few
 * records again and again, and a buffer keeps none that it is handed.
 */
export const scratch = (): [number, number, number] => [0.5, 0.5, 0.5]

/** As `fp`, into a record. */
export function fpInto(point: [number, number, number], F: Frame, x: number, y: number, z: number): Vec3 {
  point[0] = F.ox + F.rx * x - F.rz * z
  point[1] = F.oy + y
  point[2] = F.oz + F.rz * x + F.rx * z
  return point
}

/** Outward along local ±x. */
export const fx = (F: Frame, s: number): [number, number, number] => [F.rx * s, 0, F.rz * s]

/** Outward along local ±z; +z faces the viewer. */
export const fz = (F: Frame, s: number): [number, number, number] => [-F.rz * s, 0, F.rx * s]

export const ID: Readonly<Frame> = Fr([0, 0, 0], 1, 0)
export const UP: Vec3 = [0, 1, 0]
export const DOWN: Vec3 = [0, -1, 0]
const DARK: Rgb = [0, 0, 0]

/** `b` general scenery, `f` facades (tiles of an atlas), `t` texts and pictures; any other: plain colour. */
export type BufKind = 'b' | 'f' | 't' | ''

/** A growing list of triangles, written straight into the arrays that the graphics card takes. */
export class Buf {
  cap = 256
  /** vertices written */
  nv = 0
  p = new Float32Array(256 * 3)
  n = new Float32Array(256 * 3)
  c = new Float32Array(256 * 3)
  /** emitted colour, lit at night */
  e?: Float32Array
  /** tunnel cover */
  tc?: Float32Array
  uv?: Float32Array
  /** the atlas rectangle of the vertex's tile */
  ar?: Float32Array
  /** While a list hangs here, every vertex appends its skin weight. */
  personWeight?: number[]

  constructor(kind: BufKind = '') {
    if (kind === 'b') {
      this.e = new Float32Array(256 * 3)
      this.tc = new Float32Array(256)
    }
    if (kind === 'f' || kind === 't') this.uv = new Float32Array(256 * 2)
    if (kind === 'f') this.ar = new Float32Array(256 * 4)
  }

  grow(): void {
    this.cap *= 2
    this.p = doubled(this.p)
    this.n = doubled(this.n)
    this.c = doubled(this.c)
    if (this.e) this.e = doubled(this.e)
    if (this.tc) this.tc = doubled(this.tc)
    if (this.uv) this.uv = doubled(this.uv)
    if (this.ar) this.ar = doubled(this.ar)
  }

  v(pos: Point, normal: Vec3, color: Rgb, emissive?: Rgb | null, u = 0, v = 0, rect?: Cell, weight = 0): void {
    if (this.nv === this.cap) this.grow()
    const i = this.nv++
    put(this.p, i, pos)
    put(this.n, i, normal)
    put(this.c, i, color)
    if (this.e) put(this.e, i, emissive ?? DARK)
    if (this.tc) this.tc[i] = pos.cover ?? 0
    if (this.uv) {
      this.uv[i * 2] = u
      this.uv[i * 2 + 1] = v
    }
    if (this.ar) for (let k = 0; k < 4; k++) this.ar[i * 4 + k] = rect![k]!
    if (this.personWeight) this.personWeight.push(weight)
  }

  /** A flat quadrilateral, corners in order around its edge; it faces `out`. `uv` has two numbers a corner. */
  quad(
    a: Point,
    b: Point,
    c: Point,
    d: Point,
    out: Vec3 | null | undefined,
    color: Rgb,
    emissive?: Rgb | null,
    uv?: readonly number[] | null,
    rect?: Cell,
  ): void {
    const isTurned = faceNormal(a, b, c, out)
    const first = this.nv
    this.v(a, facing, color, emissive, 0, 0, rect)
    this.v(isTurned ? d : b, facing, color, emissive, 0, 0, rect)
    this.v(c, facing, color, emissive, 0, 0, rect)
    this.v(a, facing, color, emissive, 0, 0, rect)
    this.v(c, facing, color, emissive, 0, 0, rect)
    this.v(isTurned ? b : d, facing, color, emissive, 0, 0, rect)
    if (!uv || !this.uv) return
    for (let k = 0; k < 6; k++) {
      const corner = (isTurned ? TURNED_QUAD : QUAD)[k]
      this.uv[2 * (first + k)] = uv[2 * corner]
      this.uv[2 * (first + k) + 1] = uv[2 * corner + 1]
    }
  }

  /** A triangle that faces `out`, with soft shading where corner normals are given. */
  tri(
    a: Point,
    b: Point,
    c: Point,
    out: Vec3 | null | undefined,
    color: Rgb,
    emissive?: Rgb | null,
    normals?: readonly Vec3[] | null,
    weights?: readonly number[] | null,
  ): void {
    const second = faceNormal(a, b, c, out) ? 2 : 1
    const third = 3 - second
    this.v(a, normals?.[0] ?? facing, color, emissive, 0, 0, undefined, weights?.[0])
    this.v(second === 1 ? b : c, normals?.[second] ?? facing, color, emissive, 0, 0, undefined, weights?.[second])
    this.v(second === 1 ? c : b, normals?.[third] ?? facing, color, emissive, 0, 0, undefined, weights?.[third])
  }

  /** Gives the memory back. Nothing may be drawn or read here afterwards. */
  free(): void {
    for (const array of [this.p, this.n, this.c, this.e, this.tc, this.uv, this.ar]) if (array) keep(array)
    this.nv = this.cap = 0
    this.p = this.n = this.c = NOTHING
    this.e = this.tc = this.uv = this.ar = undefined
  }

  /** The finished geometry, or null when nothing was drawn. */
  geom(): BufferGeometry | null {
    if (!this.nv) return null
    const geometry = new BufferGeometry()
    for (const [name, size, values] of this.attributes()) {
      geometry.setAttribute(name, new BufferAttribute(values().slice(), size))
    }
    geometry.computeBoundingSphere()
    return geometry
  }

  /** What its vertices have; `values` shows what is written by the time it is called, and copies nothing. */
  attributes(): [name: string, size: number, values: () => Float32Array][] {
    return ATTRIBUTES.filter(([field]) => this[field]).map(([field, name, size]) => [
      name,
      size,
      () => this[field]!.subarray(0, this.nv * size),
    ])
  }
}

const ATTRIBUTES = [
  ['p', 'position', 3],
  ['n', 'normal', 3],
  ['c', 'color', 3],
  ['e', 'ecol', 3],
  ['tc', 'tunnelCover', 1],
  ['uv', 'uv', 2],
  ['ar', 'arect', 4],
] as const

/** What `draw` draws, as a new geometry. */
export function drawn(draw: (B: Buf) => void, kind: BufKind = 'b'): BufferGeometry {
  const B = new Buf(kind)
  draw(B)
  return B.geom() ?? new BufferGeometry()
}

/** A quad's corners in its two triangles. */
const QUAD = [0, 1, 2, 0, 2, 3]
const TURNED_QUAD = [0, 3, 2, 0, 2, 1]

const NOTHING = new Float32Array(0)
/** Arrays to write into again, by length: new memory costs more time than all the numbers that a street writes into it. */
const spare = new Map<number, Float32Array<ArrayBuffer>[]>()
const MOST_SPARE = 4

function keep(array: Float32Array): void {
  const alike = spare.get(array.length) ?? []
  spare.set(array.length, alike)
  if (alike.length < MOST_SPARE) alike.push(array as Float32Array<ArrayBuffer>)
}

function doubled(from: Float32Array): Float32Array<ArrayBuffer> {
  const length = from.length * 2
  const to = spare.get(length)?.pop() ?? new Float32Array(length)
  to.set(from)
  keep(from)
  return to
}

function put(array: Float32Array, i: number, value: Vec3): void {
  array[i * 3] = value[0]
  array[i * 3 + 1] = value[1]
  array[i * 3 + 2] = value[2]
}

/** of the face that is being written */
const facing = scratch()

/** Sets `facing`. True when it had to be turned over, not to point away from `out`. */
function faceNormal(a: Vec3, b: Vec3, c: Vec3, out: Vec3 | null | undefined): boolean {
  const ux = b[0] - a[0]
  const uy = b[1] - a[1]
  const uz = b[2] - a[2]
  const vx = c[0] - a[0]
  const vy = c[1] - a[1]
  const vz = c[2] - a[2]
  const x = uy * vz - uz * vy
  const y = uz * vx - ux * vz
  const z = ux * vy - uy * vx
  const isTurned = !!out && x * out[0] + y * out[1] + z * out[2] < 0
  const length = (Math.sqrt(x * x + y * y + z * z) || 1) * (isTurned ? -1 : 1)
  facing[0] = x / length
  facing[1] = y / length
  facing[2] = z / length
  return isTurned
}
