// A vehicle while it is drawn: its nose looks to -z, x is its right, and it stands on the ground around the origin.
import { BufferAttribute, type BufferGeometry } from 'three'
import { Buf, type Cell, lin, type Point, type Rgb, type Vec3 } from '../../geometry'
import { colors } from '../../look/colors'
import type { VehicleDef } from './table'

export const GLASS = lin('#263b47')
/** the upper edge of side windows, where the sky shows in them */
export const GLASS_SKY = lin('#637d89')
/** every other sector of a hub */
export const RIM_DARK = lin('#505a64')
/** the ground below a vehicle */
export const CONTACT_SHADOW: Rgb = [0.05, 0.05, 0.055]

/** How a surface takes light, by its colour: panes mirror the sky, metal and lamps shine at their edges. */
const SURFACE = new Map<Rgb, number>([
  [CONTACT_SHADOW, -1],
  [GLASS, 1],
  [GLASS_SKY, 1],
  [colors.glass, 1],
  [colors.rim, 0.45],
  [RIM_DARK, 0.45],
  [colors.steel, 0.45],
  [colors.head, 0.7],
  [colors.tail, 0.7],
])

/** What keeps its own colours on a vehicle of any paint: it also knows its surfaces, and which wheel turns where. */
export class FixedBuf extends Buf {
  /** height and z of the axle while its wheel is drawn */
  hub: readonly [number, number] | null = null
  private readonly surfaces: number[] = []
  private readonly hubs: number[] = []
  /** of faces at either end, and of the shadow: a vertex's place from the middle, and half the size */
  private readonly panels: number[] = []

  constructor() {
    super('b')
  }

  override v(pos: Point, normal: Vec3, color: Rgb, emissive?: Rgb | null, u?: number, v?: number, rect?: Cell): void {
    super.v(pos, normal, color, emissive, u, v, rect)
    this.surfaces.push(SURFACE.get(color) ?? 0)
    this.hubs.push(this.hub?.[0] ?? 0, this.hub?.[1] ?? 0)
    this.panels.push(0, 0, 0, 0)
  }

  /** A pane, its lower edge first, takes the sky's colour towards its upper edge. */
  override quad(a: Point, b: Point, c: Point, d: Point, out: Vec3, color: Rgb, emissive?: Rgb | null): void {
    const first = this.nv
    super.quad(a, b, c, d, out, color, emissive)
    if (out[0] === 0 && !this.hub) this.measure(first, a, d)
    if (color !== GLASS) return
    for (let i = first; i < this.nv; i++) if (this.p[3 * i + 1] > a[1] + 0.01) this.c.set(GLASS_SKY, 3 * i)
  }

  /** The quad from vertex `first` on, whose one edge across holds `a` and whose other holds `d`. */
  private measure(first: number, a: Point, d: Point): void {
    const { p, nv } = this
    const xs = Array.from({ length: nv - first }, (_, i) => p[3 * (first + i)])
    const middle = (Math.min(...xs) + Math.max(...xs)) / 2
    const half = Math.hypot(d[1] - a[1], d[2] - a[2]) / 2
    for (let i = first; i < nv; i++) {
      const x = p[3 * i] - middle
      const isLow = Math.hypot(p[3 * i + 1] - a[1], p[3 * i + 2] - a[2]) < half
      this.panels.splice(4 * i, 4, x, isLow ? -half : half, Math.abs(x), half)
    }
  }

  override geom(): BufferGeometry | null {
    return (
      super
        .geom()
        ?.setAttribute('vehicleSurface', new BufferAttribute(new Float32Array(this.surfaces), 1))
        .setAttribute('panel', new BufferAttribute(new Float32Array(this.panels), 4))
        .setAttribute('wheelHub', new BufferAttribute(new Float32Array(this.hubs), 2)) ?? null
    )
  }
}

export interface Draft extends VehicleDef {
  /** takes the paint: white is the paint itself, grey a darker one */
  body: Buf
  fixed: FixedBuf
  /** half the width */
  hw: number
  /** z of the rear and front faces */
  rear: number
  front: number
  /** m ahead of the rear, and the radius of their wheels */
  axles: readonly number[]
  radius: number
  /** few details */
  low: boolean
}
