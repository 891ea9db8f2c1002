// One batch of street scenery: vertex buffers, one for each material, and the way from road coordinates into them.
// Drawing files are functions over a chunk. Road coordinates are z along the centre line, u to the right, h above the
// road; chunk coordinates are the world's, counted from the chunk's origin.

import { C } from '../../world/constants'
import { emptyFrame } from '../../world/frames'
import type { Gore } from '../../world/highway/route'
import type { Segment } from '../../world/segments'
import type { Tunnel } from '../../world/structures/records'
import type { World } from '../../world/world'
import { Buf, Fr, type Frame, type Point, type Rgb, scratch, UP, type Vec3 } from '../geometry'
import type { Mark } from '../light/marks'
import { colors } from '../look/colors'
import { type ChunkGroup, meshSteps } from './group'
import { sprite } from './objects'
import type { Standing } from './props/standing-people'
import { road } from './roadway/road'
import type { TerrainMask } from './terrain-mask'

export type Step = () => void

export type RareBuffer = 'plants' | 'landmarks' | 'signs' | 'stores'

/** Segments of a chunk: 200 m of road. */
export const CHUNK_SIZE = 40
const SEGMENTS_PER_STEP = 5
/** parts that were put off and get a step of their own; the rest share one */
const PUT_OFF_STEPS = 3
const KERB = 0.15

/** Colours that a terrain mask may cut. */
const TERRAIN = new Set<Rgb>([
  colors.ground,
  colors.grass,
  colors.grass2,
  colors.plaza,
  colors.gasG,
  colors.field1,
  colors.field2,
  colors.field3,
  colors.field4,
  colors.field5,
])

type Corner = ReturnType<typeof scratch> & { cover?: number }

/** Of the bands along a road, which are most of it. */
const corners: readonly Corner[] = [scratch(), scratch(), scratch(), scratch()]

export class Chunk {
  /** everything solid and plainly coloured */
  readonly B = new Buf('b')
  /** windows of the facade atlas */
  readonly F = new Buf('f')
  /** texts of the text atlas */
  readonly T = new Buf('t')
  /** destination names */
  readonly V = new Buf('t')
  /** small details, hidden from 160 m on: nothing that makes an outline */
  readonly Dt = new Buf('b')
  /** water */
  readonly W = new Buf('b')
  /** x, y, z of every lamp that glows at night */
  readonly pts: number[] = []
  /** what shades or lights the ground */
  readonly marks: Mark[] = []
  /** who stands on the sidewalks; hidden with the small details */
  readonly people: Standing[] = []
  /** what few chunks have, made on first use */
  readonly rare: Partial<Record<RareBuffer, Buf>> = {}

  /** index of the first segment, and of the chunk */
  i0 = 0
  ci = 0
  /** `source`: the whole road, of which this may be only the stretch in view */
  world!: World & { source?: World }
  /** m by which everything is lowered, so that the main road lies on top where roads overlap */
  lower = 0
  /** half the length of the cross street inside junctions, and whether it carries lines */
  crossW = 260
  crossMarks = true
  /** of the segment being drawn */
  coverTunnel: Tunnel | null = null
  terrainMask: TerrainMask | null = null

  private readonly f = emptyFrame()
  private readonly putOff: Step[] = []

  constructor(readonly O: Vec3) {}

  private rareBuf(name: RareBuffer): Buf {
    this.rare[name] ??= new Buf(name === 'landmarks' ? 'f' : 't')
    return this.rare[name]
  }

  /** plants and woods */
  get Fl(): Buf {
    return this.rareBuf('plants')
  }

  /** landmarks of the map */
  get Lm(): Buf {
    return this.rareBuf('landmarks')
  }

  /** Painted signs of the map's quarters. */
  get signs(): Buf {
    return this.rareBuf('signs')
  }

  /** Shop interiors and the boards above their doors. */
  get stores(): Buf {
    return this.rareBuf('stores')
  }

  /**
   * The chunk point at road position z, lateral u, height h.
   * @param point to write it into, where none is kept
   */
  P(z: number, u: number, h: number, point: Corner = scratch()): Point {
    const { f, O, coverTunnel } = this
    this.world.frame(z, f)
    point[0] = f.x + f.rx * u - O[0]
    point[1] = f.y + h - this.lower - O[1]
    point[2] = f.z + f.rz * u - O[2]
    const isCovered = coverTunnel && h <= coverTunnel.wallH + coverTunnel.archH + 0.01
    if (isCovered || point.cover) point.cover = isCovered ? this.world.tunnelCover(z, u) : 0
    return point
  }

  /** A local frame on the road: x right, y up, z back towards approaching traffic. */
  frameAt(z: number, u: number): Frame {
    const origin = this.P(z, u, 0)
    return Fr(origin, this.f.rx, this.f.rz)
  }

  /** A flat band along the road. */
  strip(z0: number, z1: number, u0: number, u1: number, h: number, color: Rgb, emissive?: Rgb): void {
    this.strip2(z0, z1, u0, u1, u0, u1, h, color, emissive)
  }

  /** A flat band from [a0, b0] at z0 to [a1, b1] at z1. */
  strip2(
    z0: number,
    z1: number,
    a0: number,
    b0: number,
    a1: number,
    b1: number,
    h: number,
    color: Rgb,
    emissive?: Rgb,
  ): void {
    const a = this.P(z0, a0, h, corners[0])
    const b = this.P(z0, b0, h, corners[1])
    const c = this.P(z1, b1, h, corners[2])
    const d = this.P(z1, a1, h, corners[3])
    // A quad takes its normal from its first corners: they must not lie on one point.
    if (b0 - a0 > b1 - a1) this.groundQuad(a, b, c, d, UP, color, emissive)
    else this.groundQuad(c, d, a, b, UP, color, emissive)
  }

  /** A band that slopes across the road. */
  slopeStrip(z0: number, z1: number, u0: number, u1: number, h0: number, h1: number, color: Rgb): void {
    this.slope(z0, z1, u0, h0, u1, h1, color)
  }

  /** The same; the road `own`, to which it belongs, does not cut it. */
  slope(z0: number, z1: number, ua: number, ha: number, ub: number, hb: number, color: Rgb, own?: Segment): void {
    const a = this.P(z0, ua, ha)
    const b = this.P(z0, ub, hb)
    this.groundQuad(a, b, this.P(z1, ub, hb), this.P(z1, ua, ha), UP, color, undefined, false, own)
  }

  /** Ground between two bounds that run straight from [ua0, ua1] at a to [ub0, ub1] at b. */
  bandStrip(a: number, b: number, ua0: number, ua1: number, ub0: number, ub1: number, h: number, color: Rgb): void {
    if (ua1 - ua0 <= 0.001 && ub1 - ub0 <= 0.001) return
    this.strip2(a, b, ua0, Math.max(ua0, ua1), ub0, Math.max(ub0, ub1), h, color)
  }

  /** The face of a kerb along the road; it looks right (dir 1) or left (-1). */
  curbFace(z0: number, z1: number, u: number, dir: number): void {
    const a = this.P(z0, u, 0)
    const out: Vec3 = [dir * this.f.rx, 0, dir * this.f.rz]
    this.B.quad(a, this.P(z1, u, 0), this.P(z1, u, KERB), this.P(z0, u, KERB), out, colors.curb)
  }

  /** The face of a slanted kerb; it looks to larger u (dir 1) or smaller u (-1). */
  curbFaceAlong(a: number, ua: number, b: number, ub: number, dir: number): void {
    this.P((a + b) / 2, 0, 0)
    const out: Vec3 = [dir * this.f.rx, 0, dir * this.f.rz]
    this.B.quad(this.P(a, ua, 0), this.P(b, ub, 0), this.P(b, ub, KERB), this.P(a, ua, KERB), out, colors.curb)
  }

  /** A quad of ground: where the chunk has a terrain mask, terrain makes way for other roads. */
  groundQuad(
    a: Point,
    b: Point,
    c: Point,
    d: Point,
    out: Vec3,
    color: Rgb,
    emissive?: Rgb,
    force = false,
    own?: Segment,
  ): void {
    const mask = this.terrainMask
    if (!mask || !(force || TERRAIN.has(color))) {
      this.B.quad(a, b, c, d, out, color, emissive)
      return
    }
    this.fans(mask([a, b, c], own), out, color, emissive)
    this.fans(mask([a, c, d], own), out, color, emissive)
  }

  private fans(pieces: readonly (readonly Point[])[], out: Vec3, color: Rgb, emissive?: Rgb): void {
    for (const piece of pieces) {
      for (let i = 2; i < piece.length; i++) this.B.tri(piece[0], piece[i - 1], piece[i], out, color, emissive)
    }
  }

  /** Puts off a part of something that is too large for one step, until all segments are drawn. */
  later(draw: Step): void {
    const { world, lower } = this
    this.putOff.push(() => {
      Object.assign(this, { world, lower, coverTunnel: null })
      draw()
    })
  }

  /** Draws the segments from index a up to b of the chunk's own road. */
  build(a = this.i0, b = this.i0 + CHUNK_SIZE): void {
    for (let i = a; i < b; i++) {
      const s = this.world.segAt(i * C.SEG)
      if (s && !this.drawnElsewhere(s)) this.segment(s)
    }
  }

  /** Junctions and forks have scenery of their own, for the road may turn there. */
  private drawnElsewhere(s: Segment): boolean {
    return (!!s.inter && !s.stop) || !!s.dead || (!!s.gs && !!this.fork(s.gs))
  }

  /** A chunk reaches beyond the view, so its fork may not be in view yet. */
  fork(id: Gore['id']): Gore | undefined {
    const { gores, source } = this.world
    return [...gores, ...(source?.gores ?? [])].find(gore => gore.id === id)
  }

  private segment(s: Segment): void {
    const { lower } = this
    this.coverTunnel = s.tunnel ?? null
    this.lower = lower + (s.under ?? 0)
    road(this, s)
    for (const object of s.sp) sprite(this, s, object)
    this.lower = lower
  }

  /** Draws a small world: its segments from position k0 up to k1. */
  buildAll(world: World, lower: number, k0 = 0, k1 = Number.POSITIVE_INFINITY): void {
    this.world = world
    this.lower = lower
    for (const s of world.segs.slice(k0, k1)) {
      this.coverTunnel = s.tunnel ?? null
      if (!s.pre) road(this, s)
      for (const object of s.sp) sprite(this, s, object)
    }
  }

  /** Everything there is to do for a chunk of the road, in pieces that fit into frames. */
  buildSteps(done: (group: ChunkGroup) => void): Step[] {
    const steps: Step[] = []
    for (let i = this.i0; i < this.i0 + CHUNK_SIZE; i += SEGMENTS_PER_STEP) {
      steps.push(() => this.build(i, i + SEGMENTS_PER_STEP))
    }
    return [...steps, ...this.meshSteps(done)]
  }

  /** Draws segments k0 to k1 of a small world, n in each step. */
  sceneSteps(world: World, lower: number, k0: number, k1: number, n: number): Step[] {
    const steps: Step[] = []
    const end = Math.min(k1, world.segs.length)
    for (let k = k0; k < end; k += n) steps.push(() => this.buildAll(world, lower, k, Math.min(k + n, end)))
    return steps
  }

  /** Turns the buffers into one group. They are read when the steps run, not before; afterwards the chunk is spent. */
  meshSteps(done: (group: ChunkGroup) => void): Step[] {
    const catchUp = (n: number) => () => {
      for (const draw of this.putOff.splice(0, n)) draw()
    }
    return [...Array(PUT_OFF_STEPS).fill(catchUp(1)), catchUp(Number.POSITIVE_INFINITY), ...meshSteps(this, done)]
  }

  mesh(): ChunkGroup {
    let group!: ChunkGroup
    for (const step of this.meshSteps(result => {
      group = result
    })) {
      step()
    }
    return group
  }
}
