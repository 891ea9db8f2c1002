// All that stands still in the district. Buildings, railings, trees and lamps are drawn by the builders of the street.
import { Group } from 'three'
import { centre, grown, inside, norm, type Point, type Rect, seenFrom } from '../../../delivery/district/geometry'
import type { Grid } from '../../../delivery/district/grid'
import { KERB_HEIGHT } from '../../../delivery/district/ground'
import type { DistrictBlock, SidewalkProp } from '../../../delivery/district/records'
import type { Rgb } from '../../geometry'
import { colors } from '../../look/colors'
import { Resources } from '../../resources'
import { atOrigin, type Chunk, disposeGeometry } from '../../street/builder'
import { drawBox } from '../../street/buildings/buildings'
import { drawTree } from '../../street/greenery/trees'
import type { ChunkGroup } from '../../street/group'
import { rail } from '../../street/props/fences'
import { drawPavilion } from '../../street/props/hinterland'
import { drawLamp } from '../../street/props/sidewalk'
import { drawJunction, drawOn, drawRoad, eastwards } from './district-roads'
import { drawEntrances, signMesh } from './entrances'

/** A tree of this layer stands in a pit. */
const IN_PIT = 3
/** m from a block up to which trees and lamps are its own */
const PROP_REACH = 15
/** m from a block at which pickets and small branches are left out */
const DETAIL_REACH = 110

/** m: windows and balconies of a house with an address begin above its door */
const ENTRANCE_FLOOR = 4.2

const gap = ({ x0, x1, z0, z1 }: Rect, { x, z }: Point): number =>
  norm(Math.max(x0 - x, 0, x - x1), Math.max(z0 - z, 0, z - z1))

function pave(chunk: Chunk, { x0, x1, z0, z1 }: Rect, height: number, color: Rgb): void {
  drawOn(chunk, eastwards(0)).strip(x0, x1, z0, z1, height, color)
}

function ownerOf({ blocks }: Grid, prop: SidewalkProp): DistrictBlock | null {
  const block = blocks.reduce((best, it) => (gap(it.inner, prop) < gap(best.inner, prop) ? it : best))
  return inside(block.inner, prop.x, prop.z, PROP_REACH) ? block : null
}

function blockChunk(map: Grid, block: DistrictBlock): Chunk {
  const chunk = atOrigin(centre(block.inner))
  const own = <T extends { block: string }>(things: readonly T[]) => things.filter(thing => thing.block === block.id)
  pave(chunk, block.inner, KERB_HEIGHT, colors[block.theme === 'resi' || block.theme === 'old' ? 'court' : 'plaza'])
  for (const { area } of own(map.alleys)) pave(chunk, area, KERB_HEIGHT + 0.004, colors.alley)
  for (const { line, sprite, interior } of own(map.buildings)) {
    drawBox(drawOn(chunk, line), interior ? { gf: ENTRANCE_FLOOR, ...sprite } : sprite)
  }
  for (const fence of own(map.fences)) {
    const { x0, z0, z1 } = seenFrom(fence.line, fence)
    const box = { z: z0, z0, z1, u0: x0, d: 0.12, h0: 0, h: 1.7, seed: 0, col: 0 }
    rail(drawOn(chunk, fence.line), { t: 'box', st: 'rail', side: 1, both: true, ...box })
  }
  drawOn(chunk, eastwards(0))
  for (const { kind, x, z, k = 0, sp = 0 } of own(map.landmarks)) {
    if (kind === 'pavilion') drawPavilion(chunk, { z: x, u: z })
    else drawTree(chunk, { z: x, u: z, k, sp, big: 1.1, L: IN_PIT })
  }
  for (const { kind, line, along: z, u, k, sp } of map.props.filter(prop => ownerOf(map, prop) === block)) {
    if (kind === 'tree') drawTree(drawOn(chunk, line), { z, u, k, sp, big: 0.85, L: IN_PIT })
    else drawLamp(drawOn(chunk, line), { t: 'lamp', z, u, side: 1 })
  }
  return chunk
}

/** All roads are a few thousand triangles: one draw is cheaper than culling them. */
function streetChunk(map: Grid): Chunk {
  const chunk = atOrigin(centre(map.streets))
  for (const road of map.roads) drawRoad(chunk, road, road.axis === 'z' ? map.ew : map.ns)
  for (const junction of map.junctions) drawJunction(chunk, junction)
  pave(chunk, grown(map.bounds, 400), -0.04, colors.ground)
  for (const { outer, line, sprite } of map.buildings) if (outer) drawBox(drawOn(chunk, line), sprite)
  drawEntrances(chunk, map)
  return chunk
}

export class DistrictMesh {
  readonly group = Object.assign(new Group(), { name: 'delivery-map' })
  private readonly resources = new Resources()
  private readonly blocks: { inner: Rect; group: ChunkGroup }[] = []

  constructor(map: Grid) {
    try {
      this.group.add(streetChunk(map).mesh())
      for (const block of map.blocks) {
        const group = blockChunk(map, block).mesh()
        this.group.add(group)
        this.blocks.push({ inner: block.inner, group })
      }
      if (map.merchants.length) this.group.add(signMesh(map, this.resources))
    } catch (error) {
      this.destroy()
      throw error
    }
  }

  /** Leaves out what is too small to see from `eye`. Houses stay at any distance: in the fog they still stand against the sky. */
  seenFrom(eye: Point): void {
    for (const { inner, group } of this.blocks) {
      const { detail } = group.userData
      if (detail) detail.visible = gap(inner, eye) < DETAIL_REACH
    }
  }

  destroy(): void {
    disposeGeometry(this.group)
    this.resources.dispose()
    this.group.removeFromParent().clear()
  }
}
