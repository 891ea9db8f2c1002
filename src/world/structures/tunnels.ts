// Bored tunnels, and cuttings: the road dips into a trench with a covered middle, and a second road may cross above.
import { ease } from '../../core/math'
import { C } from '../constants'
import { emptyFrame } from '../frames'
import type { Segment } from '../segments'
import type { World } from '../world'
import { rampHeights } from './carving'
import type { Bore, BoredTunnel, Cutting, SurfaceRoad, Tunnel } from './records'

/** the largest `curve`: radius 250 m, in older worlds 625 m */
const MAX_CURVE = 0.1
const OLD_MAX_CURVE = 0.04
/** segments between a bridge and a tunnel */
const FROM_BRIDGE = 12
/** m: the shortest ramp of a cutting, and its shortest cover */
const MIN_RAMP = 100
const MIN_COVER = 60
/** m around it without scenery */
const CLEARED = 8
/** from a bore's edge to the centre of its wall */
const WALL = 0.15

/** The own carriageway and the opposite one. */
const HIGHWAY_BORES: Bore[] = [
  [-6.2, 8.55],
  [-21.1, -6.45],
]

function boresOf(s: Segment): Bore[] {
  return s.hw ? HIGHWAY_BORES.map(([left, right]) => [left, right]) : [[-(C.HALF + s.ow + C.WALK + WALL), 9.9]]
}

export const tunnels = {
  /** Looks for a place for a tunnel or cutting; `exclude` may forbid a road position. */
  tunnelRun(
    first: number,
    last: number,
    minimum: number,
    maximum: number,
    exclude?: (z: number) => boolean,
  ): Tunnel | null {
    const maxCurve = this.tunnelVersion === 1 ? OLD_MAX_CURVE : MAX_CURVE
    const isAllowed = (s: Segment): boolean =>
      !s.tunnel &&
      !s.tunnelApproach &&
      !s.openL &&
      !s.openR &&
      !exclude?.(s.z) &&
      this.canCarve(s, maxCurve, () => true) &&
      !this.bridgeNear(s.i)
    return this.carveRun(first, last, minimum, maximum, isAllowed, (from, to) => this.markTunnel(from, to))
  },

  bridgeNear(i: number): boolean {
    for (let k = i - FROM_BRIDGE; k <= i + FROM_BRIDGE; k++) if (this.segs[k - this.first]?.bridge) return true
    return false
  },

  /** Makes segments `first` to `last` - 1 a tunnel, of the kind that this world has. */
  markTunnel(first: number, last: number): Tunnel | null {
    const start = this.seg(first)
    const isBored = (this.tunnelVersion ?? 0) < 2 || (this.tunnelVersion === 4 && start.hw)
    return isBored ? this.boreTunnel(first, last) : this.markCutting(first, last)
  },

  boreTunnel(first: number, last: number): BoredTunnel {
    const from = C.SEG * first
    const to = C.SEG * last
    const bores = boresOf(this.seg(first))
    const tunnel: BoredTunnel = { version: 1, from, to, name: '青山隧道', wallH: 4.8, archH: 2.8, bores }
    this.clearAround(from - CLEARED, to + CLEARED, ['sign'])
    for (let i = first; i < last; i++) {
      const s = this.seg(i)
      s.tunnel = tunnel
      this.wallIn(s, tunnel)
    }
    return tunnel
  },

  /** The inner faces of the walls are the edges of the bores. */
  wallIn(s: Segment, tunnel: Tunnel): void {
    for (const [left, right] of tunnel.bores) {
      for (const x of [left - WALL, right + WALL]) {
        this.obst.push({ kind: 'tunnelWall', z: s.z, x, len: C.SEG, w: 0.3, v: 0, parked: true, tunnel })
      }
    }
  },

  /** Null where the ramps would be too short or steep; then nothing has changed. */
  markCutting(first: number, last: number): Cutting | null {
    const start = this.seg(first)
    const a = C.SEG * first
    const b = C.SEG * last
    const y0 = start.y1
    const y1 = this.seg(last - 1).y2
    const depth = start.hw ? 5.5 : 4.75
    const level = Math.min(y0, y1) - depth
    const open = Math.floor((last - first) * 0.8)
    const down = Math.round((open * (y0 - level)) / (y0 + y1 - 2 * level))
    const from = a + C.SEG * down
    const to = b - C.SEG * (open - down)
    if (from - a < MIN_RAMP || b - to < MIN_RAMP || to - from < MIN_COVER) return null
    const m0 = this.gradeAt(first - 1, 0)
    const m1 = this.gradeAt(last, 0)
    const heights = rampHeights({ a, from, to, b, y0, level, y1, m0, m1 })
    if (!heights) return null

    const cutting: Cutting = {
      version: 2,
      from,
      to,
      approachFrom: a,
      approachTo: b,
      bankY0: y0,
      bankY1: y1,
      bottomY: level,
      depth,
      name: '滨河隧道',
      wallH: 4.2,
      archH: 0.15,
      bores: boresOf(start),
    }
    this.clearAround(a - CLEARED, b + CLEARED, ['sign'])
    for (let i = first; i < last; i++) {
      const s = this.seg(i)
      s.tunnelApproach = cutting
      this.setHeights(s, heights[i - first], heights[i - first + 1])
      if (s.z >= from && s.z < to) s.tunnel = cutting
      this.wallIn(s, cutting)
    }
    if ((this.tunnelVersion ?? 0) >= 3 && !start.hw) cutting.surfaceRoad = this.surfaceRoadOver(cutting)
    return cutting
  },

  surfaceRoadOver({ from, to, approachFrom: a, approachTo: b, bankY0: y0, bankY1: y1 }: Cutting): SurfaceRoad {
    const z = Math.floor((from + to) / 10) * 5
    const frame = this.frame(z, emptyFrame())
    // Above the line between the banks over its whole width.
    frame.y = y0 + ((y1 - y0) * (z - a)) / (b - a) + (Math.abs(y1 - y0) * 7) / (b - a) + 0.2
    return {
      version: 1,
      id: `surface-${this.seed}-${z}`,
      z,
      halfWidth: 3.5,
      walk: 2.25,
      halfLength: 120,
      frame,
      seed: this.seed ^ Math.imul(z, 2654435761),
    }
  },

  /** The tunnel, or the whole lowered stretch of a cutting, at `z`. */
  tunnelSectionAt(z: number): Tunnel | null {
    const s = this.segAt(z)
    return s?.tunnelApproach ?? s?.tunnel ?? null
  },

  /** The tunnel that covers `z`, and the lateral position `u` if given. */
  tunnelAt(z: number, u?: number): Tunnel | null {
    const tunnel = this.segAt(z)?.tunnel
    if (!tunnel || z < tunnel.from || z >= tunnel.to) return null
    if (u === undefined) return tunnel
    for (const [left, right] of tunnel.bores) if (u >= left && u <= right) return tunnel
    return null
  },

  /** 0 in the open, 1 from 20 m inside a tunnel on. */
  tunnelCover(z: number, u?: number): number {
    const tunnel = this.tunnelAt(z, u)
    return tunnel ? ease(Math.min((z - tunnel.from) / 20, (tunnel.to - z) / 20)) : 0
  },
} satisfies ThisType<World>
