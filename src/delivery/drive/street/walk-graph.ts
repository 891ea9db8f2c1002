// Where people walk: round each block, and over the crosswalks to the next.
import { grown, type Point } from '../../district/geometry'
import type { District, DistrictBlock, DistrictJunction, DistrictRoad } from '../../district/records'

/** m from a block to the line people walk on, and from a junction to the middle of its crosswalk */
const LANE = 1
export const ZEBRA = 2.4

export interface Crosswalk {
  /** the road that it crosses, and the junction beside it */
  road: DistrictRoad
  j: DistrictJunction
  /** its ends, in the order of the link that it belongs to */
  pts: [Point, Point]
}

/** A corner of a block. */
export interface WalkNode extends Point {
  block: DistrictBlock
  links: { to: WalkNode; via: Crosswalk | null }[]
  /** the two corners next to it on its block */
  neighbours: WalkNode[]
}

function link(a: WalkNode, b: WalkNode, via: Crosswalk | null = null): void {
  a.links.push({ to: b, via })
  b.links.push({ to: a, via: via && { ...via, pts: [via.pts[1], via.pts[0]] } })
  if (via) return
  a.neighbours.push(b)
  b.neighbours.push(a)
}

function cornersOf(block: DistrictBlock) {
  const { x0, x1, z0, z1 } = grown(block.inner, LANE)
  const node = (x: number, z: number): WalkNode => ({ x, z, block, links: [], neighbours: [] })
  return { block, nw: node(x0, z0), ne: node(x1, z0), se: node(x1, z1), sw: node(x0, z1) }
}

export function walkGraph({ blocks, junctions }: District): WalkNode[] {
  /** `inward`: 1 where the crosswalk lies south or east of the junction. */
  function crosswalk(a: WalkNode, b: WalkNode, road: DistrictRoad, beside: DistrictRoad, inward: number): void {
    const j = junctions.find(({ ns, ew }) => (ns === road && ew === beside) || (ns === beside && ew === road))!
    const end = ({ x, z }: Point) =>
      road.axis === 'z' ? { x, z: j.z + inward * (j.hz + ZEBRA) } : { x: j.x + inward * (j.hx + ZEBRA), z }
    link(a, b, { road, j, pts: [end(a), end(b)] })
  }

  const all = blocks.map(cornersOf)
  const at = (i: number, j: number) => all.find(({ block }) => block.i === i && block.j === j)
  for (const { block, nw, ne, se, sw } of all) {
    const { n, s, w, e } = block.roads
    link(nw, ne)
    link(ne, se)
    link(se, sw)
    link(sw, nw)
    const east = at(block.i + 1, block.j)
    if (east) {
      crosswalk(ne, east.nw, e, n, 1)
      crosswalk(se, east.sw, e, s, -1)
    }
    const south = at(block.i, block.j + 1)
    if (south) {
      crosswalk(sw, south.nw, s, w, 1)
      crosswalk(se, south.ne, s, e, -1)
    }
  }
  return all.flatMap(({ nw, ne, se, sw }) => [nw, ne, se, sw])
}
