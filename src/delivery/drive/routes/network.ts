// The district as a directed graph: roads, alleys, and a way to every door.
import { centre, type Point, type Side } from '../../district/geometry'
import { merchantRow } from '../../district/merchants'
import type { District, DistrictBlock, DistrictRoad } from '../../district/records'
import type { RoadType, Theme } from '../../district/specs'
import { direction, lengthOf, type XZ } from './polyline'
import type { Field } from './walk-field'

/** m/s, only for comparing routes */
export const SPEED = { arterial: 9.5, street: 8, alley: 5.5, link: 3.8 }
/** m: places on a road that are nearer than this share a node */
const SAME_PLACE = 0.75
const ENTER: Partial<Record<Theme, string>> = { food: '进小巷', office: '进写字楼' }

export interface NavNode extends Point {
  kind: 'junction' | 'stop' | 'poi'
  out: NavEdge[]
}

/** What a piece of a route runs on. */
export interface Way {
  kind: RoadType['id'] | 'alley' | 'link'
  road?: DistrictRoad
  /** what the guide says where the way to an address leaves the road */
  enter?: { text: string; name: string }
}

export interface NavEdge extends Way {
  id: number
  /** the id of the same edge in the other direction */
  back: number
  to: NavNode
  /** on a road, its centre line */
  pts: readonly XZ[]
  length: number
  /** s */
  cost: number
  /** its direction at the start and at the end */
  first: XZ
  last: XZ
}

/** A door that can be ridden to. */
export interface NavPoi extends Point {
  /** "merchant:" or "address:", and its id */
  id: string
  kind: 'merchant' | 'address'
  name: string
  node: NavNode
  /** of a merchant: the face of its block */
  side?: Side
  /** of an address */
  block?: string
  reachable?: boolean
}

export interface Network {
  edges: NavEdge[]
  pois: Map<string, NavPoi>
}

const onRoad = (road: DistrictRoad, at: number): XZ => (road.axis === 'z' ? [road.at, at] : [at, road.at])
const alongRoad = (road: DistrictRoad, [x, z]: XZ) => (road.axis === 'z' ? z : x)
const nodeAt = (kind: NavNode['kind'], [x, z]: XZ): NavNode => ({ kind, x, z, out: [] })

/** The order in which the edges are made settles ties between routes. */
export function networkOf(map: District, fieldOf: (block: DistrictBlock) => Field): Network {
  const edges: NavEdge[] = []
  const pois = new Map<string, NavPoi>()
  const stations = new Map(map.roads.map(road => [road, [] as { at: number; node: NavNode }[]]))
  const blockOf = (id: string) => map.blocks.find(block => block.id === id)!

  function attach(road: DistrictRoad, at: number): NavNode {
    const known = stations.get(road)!.find(station => Math.abs(station.at - at) < SAME_PLACE)
    const node = known?.node ?? nodeAt('stop', onRoad(road, at))
    if (!known) stations.get(road)!.push({ at, node })
    return node
  }

  function link(a: NavNode, b: NavNode, points: XZ[], way: Way): void {
    const length = lengthOf(points)
    const add = (from: NavNode, to: NavNode, pts: XZ[]) => {
      const id = edges.length
      const ends = { first: direction(pts[0], pts[1]), last: direction(pts.at(-2)!, pts.at(-1)!) }
      edges.push({ ...way, id, back: id ^ 1, to, pts, length, cost: length / SPEED[way.kind], ...ends })
      from.out.push(edges[id])
    }
    add(a, b, points)
    add(b, a, [...points].reverse())
  }

  /** `inward` ends at the door. */
  function linkDoor(road: DistrictRoad, inward: XZ[], poi: NavPoi, enter?: Way['enter']): void {
    const at = alongRoad(road, inward[0])
    link(attach(road, at), poi.node, [onRoad(road, at), ...inward], { kind: 'link', enter })
  }

  function addPoi(kind: NavPoi['kind'], id: string, name: string, { x, z }: Point): NavPoi {
    const poi = { id: `${kind}:${id}`, kind, name, x, z, node: nodeAt('poi', [x, z]) }
    pois.set(poi.id, poi)
    return poi
  }

  for (const { x, z, ns, ew } of map.junctions) {
    const node = nodeAt('junction', [x, z])
    stations.get(ns)!.push({ at: z, node })
    stations.get(ew)!.push({ at: x, node })
  }
  for (const { area, block } of map.alleys) {
    const { n, s } = blockOf(block).roads
    const { x } = centre(area)
    link(attach(n, x), attach(s, x), [onRoad(n, x), onRoad(s, x)], { kind: 'alley' })
  }
  for (const { id, building, door } of map.merchants) {
    const { block, face } = map.buildings.find(it => it.id === building)!
    const poi = addPoi('merchant', id, merchantRow(id).name, door)
    poi.side = face as Side
    linkDoor(blockOf(block).roads[poi.side], [[door.x, door.z]], poi)
  }
  for (const { id, name, door, block: blockId } of map.addresses) {
    const block = blockOf(blockId)
    const exits = fieldOf(block).exits([door.x, door.z])
    const poi = Object.assign(addPoi('address', id, name, door), { block: blockId, reachable: exits.length > 0 })
    const enter = { text: ENTER[block.theme] ?? '进小区', name: block.name }
    for (const { road, pts } of exits) linkDoor(road, pts.reverse(), poi, enter)
  }
  for (const [road, list] of stations) {
    list.sort((a, b) => a.at - b.at)
    list.slice(1).forEach((to, index) => {
      const from = list[index]
      link(from.node, to.node, [onRoad(road, from.at), onRoad(road, to.at)], { kind: road.type.id, road })
    })
  }
  return { edges, pois }
}
