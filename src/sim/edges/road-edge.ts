// Where the road ends to the left and to the right. Lateral positions in metres, right positive.
import { C } from '../../world/constants'
import { HW } from '../../world/highway/constants'
import type { Segment } from '../../world/segments'
import type { World } from '../../world/world'
import type { Sim } from '../sim'
import type { LongBody } from '../state'

/** What lies outside the lanes: an emergency lane, a shoulder, or a sidewalk (''). */
export type OutsideLanes = '应急车道' | '路肩' | ''

export interface Span {
  lo: number
  hi: number
}

/** Guard rails or the kerbs of a toll plaza stand beside this segment. */
export const hasCurb = (s: Segment | null): boolean => Boolean(s?.hw) || HW.PLAZA.covers(s)

/** The kerbs of a toll plaza, where it is spread out. */
export function plazaSpan(world: World, z: number): Span | null {
  const s = world.segAt(z)
  if (!s || !HW.PLAZA.covers(s)) return null
  const d = s.zb! - z
  return { lo: HW.PLAZA.edgeL(d, s.hw ? world.pLAt(z) : -C.HALF), hi: HW.PLAZA.edgeR(d) }
}

/** The right edge of the road; stations widen it for long bodies. */
export function roadRightAt(world: World, z: number, body?: LongBody | null): number {
  const kerb = body ? world.energyBodyRightLimit(z) : C.HALF
  const plaza = plazaSpan(world, z)
  if (plaza) return Math.max(kerb, plaza.hi)
  return world.segAt(z)?.hw === 'sa' ? Math.max(kerb, C.HALF + HW.SA.PAVE) : kerb
}

export const roadEdge = {
  /** What counts as road beside the car. */
  roadEdges(): Span {
    const { world, p } = this
    const plaza = plazaSpan(world, p.z)
    let lo = -C.HALF - world.owAt(p.z)
    if (this.hwEdge()) lo = this.goreLowerLimit(C.HALF, lo, this.playerPose())
    return { lo: plaza ? Math.min(lo, plaza.lo) : lo, hi: roadRightAt(world, p.z) }
  },

  /** Whether a long body stands off the road; a turn may cut the kerb a little. */
  bodyOffRoad({ lo, hi }: Span): boolean {
    const { body, world } = this
    const bounds = this.playerBounds()
    if (!bounds) return false
    const right = Math.min(roadRightAt(world, bounds.z0, body), roadRightAt(world, bounds.z1, body))
    const room = this.bodyTurnAt() ? 0.1 : 0.02
    return bounds.x1 > Math.max(right, hi) + room || bounds.x0 < lo - room
  },

  hwEdge(): OutsideLanes {
    const { x, z } = this.p
    const s = this.world.segAt(z)
    if (!s) return ''
    if (s.hw) return s.hw === 'hw' || s.hw === 'mrg' ? '应急车道' : '路肩'
    return (x > 0 ? s.openR : s.openL) ? '路肩' : ''
  },
} satisfies ThisType<Sim>
