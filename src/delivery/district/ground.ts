// What everything that moves asks of the district: what is in the way, and what ground this is.
import { frozen } from '../../core/frozen'
import { inside, type Pose } from './geometry'
import type { District, DistrictBlock, DistrictJunction } from './records'
import { contactWith, deeper, type StaticContact, type StaticSolid, solidsOf } from './solids'
import { asphalt, corridor } from './specs'

/** The two kinds of lane, the sidewalk, three kinds of ground within a block, and whatever lies beyond. */
export type Surface = 'car' | 'bike' | 'walk' | 'alley' | 'plaza' | 'court' | 'out'

export const isAsphalt = (surface: Surface): boolean => surface === 'car' || surface === 'bike'

/** m/s */
export const CAPS: Readonly<Partial<Record<Surface, number>>> = frozen({
  walk: 15 / 3.6,
  court: 19 / 3.6,
  plaza: 15 / 3.6,
  alley: 28 / 3.6,
})
/** m by which all but the asphalt is raised */
export const KERB_HEIGHT = 0.15
/** m, side of a cell in the index of solids */
const CELL = 8

/** All that the ride knows of where it is: the district, or the inside of a building. */
export interface RideMap {
  start: Pose
  /** Every solid that may lie within `radius`, and some more. `into` is a list of the caller's to fill anew. */
  nearby(x: number, z: number, radius: number, into?: StaticSolid[]): readonly StaticSolid[]
  /** The deepest one; `list` is what `nearby` gave, for several circles close together. */
  contact(x: number, z: number, radius: number, list?: readonly StaticSolid[]): StaticContact | null
  surface(x: number, z: number): Surface
  /** m/s; infinite where there is none */
  cap(x: number, z: number): number
  junctionAt(x: number, z: number, pad?: number): DistrictJunction | null
}

/** What cameras and meshes ask besides. */
export interface ViewMap {
  height(x: number, z: number): number
  /** Within a building, fence or cabinet. */
  solidAt(x: number, y: number, z: number, pad?: number): boolean
}

export interface Ground extends RideMap, ViewMap {
  solids: readonly StaticSolid[]
  blockAt(x: number, z: number): DistrictBlock | null
}

const cellOf = (metres: number) => Math.floor(metres / CELL)

function indexOf({ bounds }: District, solids: readonly StaticSolid[]): RideMap['nearby'] {
  const [west, east, north, south] = [cellOf(bounds.x0), cellOf(bounds.x1), cellOf(bounds.z0), cellOf(bounds.z1)]
  const rows = south - north + 1
  const cells = Array.from({ length: (east - west + 1) * rows }, (): number[] => [])
  solids.forEach((solid, index) => {
    for (let i = cellOf(solid.x0); i <= cellOf(solid.x1); i++) {
      for (let j = cellOf(solid.z0); j <= cellOf(solid.z1); j++) cells[(i - west) * rows + j - north]?.push(index)
    }
  })
  /** For each solid, the last question that it was an answer to. */
  const stamps = new Float64Array(solids.length)
  let stamp = 0

  return (x, z, radius, into = []) => {
    let count = 0
    stamp++
    for (let i = Math.max(west, cellOf(x - radius)); i <= Math.min(east, cellOf(x + radius)); i++) {
      for (let j = Math.max(north, cellOf(z - radius)); j <= Math.min(south, cellOf(z + radius)); j++) {
        for (const index of cells[(i - west) * rows + j - north]) {
          if (stamps[index] !== stamp) into[count++] = solids[index]
          stamps[index] = stamp
        }
      }
    }
    into.length = count
    return into
  }
}

export function groundOf(district: District): Ground {
  const { roads, alleys, blocks, junctions, bounds, start } = district
  const solids = solidsOf(district)
  const nearby = indexOf(district, solids)
  const found: StaticSolid[] = []

  function blockAt(x: number, z: number): DistrictBlock | null {
    for (const block of blocks) if (inside(block.inner, x, z)) return block
    return null
  }

  function surface(x: number, z: number): Surface {
    let kind: Surface | undefined
    for (const { axis, at, type, from, to, walkFrom, walkTo } of roads) {
      const u = Math.abs((axis === 'z' ? x : z) - at)
      const along = axis === 'z' ? z : x
      if (along >= from && along <= to && u <= asphalt(type)) {
        if (u <= type.car) return 'car'
        kind = 'bike'
      } else if (along >= walkFrom && along <= walkTo && u <= corridor(type)) kind ??= 'walk'
    }
    if (kind) return kind
    for (const { area } of alleys) if (inside(area, x, z)) return 'alley'
    const block = blockAt(x, z)
    return !block ? 'out' : block.theme === 'plaza' ? 'plaza' : 'court'
  }

  return {
    start,
    solids,
    nearby,
    blockAt,
    surface,
    height: (x, z) => (isAsphalt(surface(x, z)) ? 0 : KERB_HEIGHT),
    cap: (x, z) => CAPS[surface(x, z)] ?? Infinity,

    contact(x, z, radius, list = nearby(x, z, radius + 0.5, found)) {
      let best = contactWith(list, x, z, radius)
      best = deeper(best, 1, 0, bounds.x0 - x + radius, 'bounds')
      best = deeper(best, -1, 0, x + radius - bounds.x1, 'bounds')
      best = deeper(best, 0, 1, bounds.z0 - z + radius, 'bounds')
      return deeper(best, 0, -1, z + radius - bounds.z1, 'bounds')
    },

    junctionAt(x, z, pad = 0) {
      for (const junction of junctions) if (inside(junction.square, x, z, pad)) return junction
      return null
    },

    solidAt(x, y, z, pad = 0) {
      for (const { kind, x0, x1, z0, z1, h = 0 } of nearby(x, z, 0.1 + pad, found)) {
        if (kind === 'rect' && y < h + pad && x > x0 - pad && x < x1 + pad && z > z0 - pad && z < z1 + pad) return true
      }
      return false
    },
  }
}
