// The fastest way from anywhere in the district to a door. An offer's pay follows from its route, so the same question
// must have the same answer on every phone and in every version.

import { Heap } from '../../../core/heap'
import type { Grid } from '../../district/grid'
import type { DistrictBlock } from '../../district/records'
import { corridor } from '../../district/specs'
import { type NavEdge, type NavPoi, type Network, networkOf, SPEED } from './network'
import { distanceAt, isAgainst, lengthOf, shareAlong, type Turn, turnOf, type XZ } from './polyline'
import { type Entry, type NavRoute, shape } from './route-line'
import { Field } from './walk-field'

/** s */
const TURN: Record<Turn, number> = { straight: 0, right: 2, left: 4, uturn: 9 }

/** The place `t` on a road's edge, `d` m from the point that was asked for. */
export interface RoadSpot {
  edge: NavEdge
  t: number
  d: number
}

/** A way onto the roads: straight from where the rider is, or by a `lead` out of his block. */
interface Start {
  spot: RoadSpot | null
  lead?: XZ[]
}

export class Nav {
  private readonly fields = new Map<DistrictBlock, Field>()
  private readonly network: Network
  private readonly heap = new Heap<number>()
  /** For each edge: the cost to its end, and the edge before it or how the route begins on it. */
  private readonly costs: Float64Array
  private readonly before: (NavEdge | Entry)[]

  constructor(private readonly map: Grid) {
    this.network = networkOf(map, block => this.field(block))
    this.costs = new Float64Array(this.network.edges.length)
    this.before = [...this.network.edges]
  }

  poi(id: string): NavPoi | null {
    return this.network.pois.get(id) ?? null
  }

  /** `moving`: he rides, so that setting off the other way means turning round. */
  route(x: number, z: number, yaw: number, poiId: string, moving: boolean): NavRoute | null {
    const poi = this.poi(poiId)
    if (!poi) return null
    const from = { x, z, yaw, moving }
    const block = this.map.blockAt(x, z)
    const walk = block && block.id === poi.block && this.field(block).path([x, z], [poi.x, poi.z])
    if (walk) return shape([], { t: 0, lead: walk }, from, poi, lengthOf(walk) / SPEED.link)

    const exits = block ? this.field(block).exits([x, z]) : []
    const starts: Start[] = exits.map(({ pts }) => ({ spot: this.locate(...pts.at(-1)!), lead: pts }))
    if (starts.length === 0) starts.push({ spot: this.locate(x, z) })
    this.costs.fill(Infinity)
    this.heap.clear()
    for (const start of starts) this.setOff(start, yaw, moving)

    const last = this.search(poi)
    if (!last) return null
    const chain: NavEdge[] = []
    let step: NavEdge | Entry = last
    for (; 'id' in step; step = this.before[step.id]) chain.unshift(step)
    return shape(chain, step, from, poi, this.costs[last.id])
  }

  /** Measured beyond each road's own width, so that a sidewalk belongs to its road and not to the one round the corner. */
  locate(x: number, z: number): RoadSpot | null {
    let best: RoadSpot | null = null
    let least = Infinity
    for (const edge of this.network.edges) {
      if (!edge.road || edge.back < edge.id) continue
      const t = shareAlong(edge.pts[0], edge.pts[1], x, z)
      const d = distanceAt(edge.pts[0], edge.pts[1], t, x, z)
      if (d - corridor(edge.road.type) < least) {
        least = d - corridor(edge.road.type)
        best = { edge, t, d }
      }
    }
    return best
  }

  private field(block: DistrictBlock): Field {
    if (!this.fields.has(block)) this.fields.set(block, new Field(this.map, block))
    return this.fields.get(block)!
  }

  private setOff({ spot, lead }: Start, yaw: number, moving: boolean): void {
    if (!spot) return
    const toRoad = (lead ? lengthOf(lead) : spot.d) / SPEED.link
    for (const edge of [spot.edge, this.network.edges[spot.edge.back]]) {
      const t = edge === spot.edge ? spot.t : 1 - spot.t
      const turning = moving && !lead && isAgainst(edge.first, yaw) ? TURN.uturn : 0
      this.reach(edge, toRoad + ((1 - t) * edge.length) / SPEED[edge.kind] + turning, { t, lead })
    }
  }

  private reach(edge: NavEdge, cost: number, before: NavEdge | Entry): void {
    if (cost >= this.costs[edge.id]) return
    this.costs[edge.id] = cost
    this.before[edge.id] = before
    this.heap.push(cost, edge.id)
  }

  /** Over edges and not over nodes, for a turn has its price. */
  private search({ node: door }: NavPoi): NavEdge | null {
    const { heap } = this
    while (heap.size > 0) {
      const edge = this.network.edges[heap.pop()!]
      const { cost } = heap
      if (cost > this.costs[edge.id]) continue
      if (edge.to === door) return edge
      for (const next of edge.to.out) {
        if (next.id === edge.back && edge.to.out.length > 1) continue
        if (next.to.kind === 'poi' && next.to !== door) continue
        this.reach(next, cost + next.cost + TURN[turnOf(edge.last, next.first)], edge)
      }
    }
    return null
  }
}

const navs = new WeakMap<Grid, Nav>()

/** The district's one graph. The first question takes a noticeable moment. */
export function navOf(map: Grid): Nav {
  if (!navs.has(map)) navs.set(map, new Nav(map))
  return navs.get(map)!
}
