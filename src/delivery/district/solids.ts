// What stands in the way, and how a circle is pushed out of it.
import { clamp } from '../../core/math'
import { around, norm, OUTWARD, type Point, type Rect, rect } from './geometry'
import type { District } from './records'

/** A circle's rectangle is the square around it. */
export type StaticSolid = Rect & { id: string; h?: number } & (
    | { kind: 'rect' }
    | { kind: 'circle'; x: number; z: number; r: number }
  )

/** The circle gets free when it moves by `depth` along the normal. */
export interface StaticContact {
  nx: number
  nz: number
  depth: number
  id: string
}

/** m. Only a tree's trunk is in the way. */
const TRUNK = 0.15
const HEIGHT = { fence: 1.7, cabinet: 2, pavilion: 5.2, tree: 4, lamp: 9 }

/** Their order settles which of two equally deep contacts counts. */
export function solidsOf({ buildings, fences, cabinets, landmarks, props }: District): StaticSolid[] {
  const box = (id: string, { x0, x1, z0, z1 }: Rect, h: number): StaticSolid => ({
    ...rect(x0, x1, z0, z1),
    kind: 'rect',
    id,
    h,
  })
  const post = (id: string, it: Point & { kind: keyof typeof HEIGHT; radius: number }): StaticSolid => {
    const r = it.kind === 'tree' ? Math.min(it.radius, TRUNK) : it.radius
    return { ...around(it, r), kind: 'circle', id, h: HEIGHT[it.kind], x: it.x, z: it.z, r }
  }
  return [
    ...buildings.map(building => box(building.id, building, building.h)),
    ...fences.map((fence, index) => box(`fence${index}`, fence, HEIGHT.fence)),
    ...cabinets.map(cabinet => box(cabinet.id, cabinet, HEIGHT.cabinet)),
    ...landmarks.map((landmark, index) => post(`${landmark.kind}L${index}`, landmark)),
    ...props.map((prop, index) => post(`${prop.kind}${index}`, prop)),
  ]
}

/** The deeper of a contact so far and a new one; the earlier on a tie. */
export const deeper = (best: StaticContact | null, nx: number, nz: number, depth: number, id: string) =>
  depth > (best?.depth ?? 0) ? { nx, nz, depth, id } : best

/** From a point to the surface of a solid; 0 or less within it. */
export const clearance = (solid: StaticSolid, x: number, z: number): number =>
  solid.kind === 'circle'
    ? norm(x - solid.x, z - solid.z) - solid.r
    : norm(x - clamp(x, solid.x0, solid.x1), z - clamp(z, solid.z0, solid.z1))

/** The deepest contact of a circle with the solids of a list. */
export function contactWith(list: readonly StaticSolid[], x: number, z: number, radius: number): StaticContact | null {
  let best: StaticContact | null = null
  for (const solid of list) {
    const isRound = solid.kind === 'circle'
    const dx = x - (isRound ? solid.x : clamp(x, solid.x0, solid.x1))
    const dz = z - (isRound ? solid.z : clamp(z, solid.z0, solid.z1))
    const d = norm(dx, dz)
    const depth = (isRound ? solid.r : 0) + radius - d
    if (d > 1e-6) best = deeper(best, dx / d, dz / d, depth, solid.id)
    else if (isRound) best = deeper(best, 1, 0, depth, solid.id)
    else {
      const [west, east, north, south] = [x - solid.x0, solid.x1 - x, z - solid.z0, solid.z1 - z]
      const least = Math.min(west, east, north, south)
      const out = OUTWARD[least === west ? 'w' : least === east ? 'e' : least === north ? 'n' : 's']
      best = deeper(best, out.x, out.z, least + radius, solid.id)
    }
  }
  return best
}
