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
export function unit([x, y, z]: Vec3): [number, number, number] {
  const length = Math.hypot(x, y, z) || 1
  return [x / length, y / length, z / length]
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
  if (count <= 0) return
  const end = count * attribute.itemSize
  const pending = attribute.updateRanges[0]
  if (pending) pending.count = Math.max(pending.count, end)
  else attribute.addUpdateRange(0, end)
  attribute.needsUpdate = true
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
    if (this.ar) this.ar.set(rect as readonly number[], i * 4)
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
    const n = faceNormal(a, b, c)
    const turned = turnTowards(n, out)
    const corners = turned ? [a, d, c, b] : [a, b, c, d]
    for (const k of QUAD_ORDER) {
      const source = turned && k > 0 ? 4 - k : k
      this.v(corners[k], n, color, emissive, uv?.[source * 2], uv?.[source * 2 + 1], rect)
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
    const n = faceNormal(a, b, c)
    const corners = [a, b, c]
    for (const k of turnTowards(n, out) ? TURNED : STRAIGHT) {
      this.v(corners[k], normals?.[k] ?? n, color, emissive, 0, 0, undefined, weights?.[k])
    }
  }

  /** Gives the memory back. Nothing may be drawn or read here afterwards. */
  free(): void {
    for (const array of [this.p, this.n, this.c, this.e, this.tc, this.uv, this.ar]) if (array) keep(array)
    this.nv = this.cap = 0
    this.p = this.n = this.c = NOTHING
  }

  /** The finished geometry, or null when nothing was drawn. */
  geom(): BufferGeometry | null {
    let result: BufferGeometry | null = null
    for (const step of this.geomSteps(g => {
      result = g
    })) {
      step()
    }
    return result
  }

  /** The same work in steps for several frames. Drawing must be over before the first of them runs. */
  geomSteps(done: (geometry: BufferGeometry | null) => void): (() => void)[] {
    let geometry: BufferGeometry | null = null
    const step = (name: string, size: number, values: () => Float32Array) => () => {
      if (this.nv === 0) return
      geometry ??= new BufferGeometry()
      geometry.setAttribute(name, new BufferAttribute(values().slice(0, this.nv * size), size))
    }
    const steps = [step('position', 3, () => this.p), step('normal', 3, () => this.n), step('color', 3, () => this.c)]
    if (this.e) steps.push(step('ecol', 3, () => this.e!))
    if (this.tc) steps.push(step('tunnelCover', 1, () => this.tc!))
    if (this.uv) steps.push(step('uv', 2, () => this.uv!))
    if (this.ar) steps.push(step('arect', 4, () => this.ar!))
    steps.push(() => {
      geometry?.computeBoundingSphere()
      done(geometry)
    })
    return steps
  }
}

/** What `draw` draws, as a new geometry. */
export function drawn(draw: (B: Buf) => void, kind: BufKind = 'b'): BufferGeometry {
  const B = new Buf(kind)
  draw(B)
  return B.geom() ?? new BufferGeometry()
}

const QUAD_ORDER = [0, 1, 2, 0, 2, 3]
const STRAIGHT = [0, 1, 2]
const TURNED = [0, 2, 1]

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

function faceNormal(a: Vec3, b: Vec3, c: Vec3): [number, number, number] {
  const ux = b[0] - a[0]
  const uy = b[1] - a[1]
  const uz = b[2] - a[2]
  const vx = c[0] - a[0]
  const vy = c[1] - a[1]
  const vz = c[2] - a[2]
  const x = uy * vz - uz * vy
  const y = uz * vx - ux * vz
  const z = ux * vy - uy * vx
  const length = Math.hypot(x, y, z) || 1
  return [x / length, y / length, z / length]
}

/** Turns the normal over when it points away from `out`, and says so. */
function turnTowards(n: [number, number, number], out: Vec3 | null | undefined): boolean {
  if (!out || n[0] * out[0] + n[1] * out[1] + n[2] * out[2] >= 0) return false
  n[0] = -n[0]
  n[1] = -n[1]
  n[2] = -n[2]
  return true
}
