// All nodes and edges of the map, and the ways through them.
import type { CityId } from '../../atlas/cities'
import { memo } from '../../core/memo'
import { LIM } from '../../world/constants'
import { fault } from '../geometry/fault'
import {
  ahead,
  beside,
  lengthOf,
  type MapPose,
  offset,
  reverse,
  type Track,
  track,
  turnedRound,
} from '../geometry/pieces'
import type { MapContent } from '../tables/content'
import type { Port } from '../tables/rows'
import { buildCity, closeRing, type FreeLeg } from './city-grid'
import { createDraft, type Draft } from './draft'
import { entryOf, legPose } from './legs'
import { CARRIAGE, STOP } from './measures'
import type { MapEdge, MapNode, Traversal } from './types'

/** km/h */
const LINK_LIMITS = { corridor: 120, prov: 80 }

/** The order of the steps is the order of the ids, on which equal routes and the digest depend. */
function layRoads({ CITIES, JUNCTIONS, LINKS, SPURS, LOOP_MARKS, FIT }: MapContent, cityIds: CityId[]): Draft {
  const draft = createDraft(FIT)
  const rings = new Map(cityIds.map(id => [id, buildCity(draft, id, CITIES[id])]))
  // Junctions have to stand before the ports are resolved below, since a port of two parts is
  // looked up among the draft's nodes.
  for (const junction of JUNCTIONS)
    draft.addNode({ ...junction, city: null, jct: true, th: junction.bear[0]!, dist: 1 })

  function take(port: Port): Pick<FreeLeg, 'node' | 'k'> {
    const missing = () => fault(`找不到城边的腿 ${port.join('')}`)
    // Two parts name a node, behind a one-character prefix, and its leg; three name a city, a side
    // and a number, to be found in that city's ring. Either way a port that leads nowhere ends in
    // the fault.
    if (port.length === 2) return draft.nodes.has(port[0].slice(1)) ? { node: port[0].slice(1), k: port[1] } : missing()
    const leg = rings.get(port[0])?.find(({ side, n }) => side === port[1] && n === port[2]) ?? missing()
    leg.taken = true
    return leg
  }
  // Links, spurs and open legs all claim their places first, so that closeRing gets rings on which
  // the taken legs are already marked.
  const linkEnds = LINKS.map(link => [take(link.a), take(link.b)])
  const spurEnds = SPURS.map(({ city, side, n }) => take([city, side, n]))
  // An open leg is claimed like the others but gets no edge; the node only counts it as a gap.
  for (const id of cityIds) for (const [side, n] of CITIES[id].open ?? []) draft.leaveGap(take([id, side, n]).node)
  for (const [id, ring] of rings) closeRing(draft, id, CITIES[id], ring)

  LINKS.forEach(({ road, ring = false, ...link }, i) => {
    // Ends are matched to links by index, so both lists must keep the same order and length.
    const [{ node: a, k: ka }, { node: b, k: kb }] = linkEnds[i]
    draft.addEdge({ ...link, ...(road && { road }), ring, a, ka, b, kb, dist: 1, lim: LINK_LIMITS[link.kind] })
  })
  SPURS.forEach(({ id, name, reach, r, mark, place }, i) => {
    const { node, k } = spurEnds[i]
    const { dist } = draft.nodes.get(node)!
    draft.addEdge({
      id,
      kind: 'spur',
      name,
      a: node,
      ka: k,
      b: node,
      kb: k,
      reach,
      r,
      mark,
      place,
      dist,
      lim: LIM.slow,
    })
  })

  // Marks for an id that no edge has go into a throwaway object and are dropped.
  for (const [id, landmark] of Object.entries(LOOP_MARKS)) Object.assign(draft.edges.get(id) ?? {}, landmark)
  // Waits until the edges are laid, as a leg is null until its edge arrives. Legs [p, null, q, r]
  // on a node with a gap give tee 1; a node without a gap gets no tee.
  for (const node of draft.nodes.values()) if (node.gap && node.legs.includes(null)) node.tee = node.legs.indexOf(null)
  return draft
}

export function buildRoads(content: MapContent) {
  const cityIds = Object.keys(content.CITIES) as CityId[]
  const draft = layRoads(content, cityIds)
  // A Map keeps the order of insertion, so the cities' own nodes come before the motorway
  // junctions.
  const nodes: readonly MapNode[] = [...draft.nodes.values()]
  const edges: readonly MapEdge[] = [...draft.edges.values()]
  const node = (id: string): MapNode | null => draft.nodes.get(id) ?? null
  const edge = (id: string | null | undefined): MapEdge | null => draft.edges.get(id ?? '') ?? null

  // The edge is the sole argument, so the direction is fixed outside and each of the two has its
  // own memo.
  const drive = (forward: boolean) =>
    memo((edge: MapEdge): Traversal => {
      const entry = entryOf(edge, forward)
      const { node: to, leg: toLeg } = entryOf(edge, !forward)
      // Reversed before the offset, so that the lane line lies on the right of whoever drives it.
      // On a bent edge the two directions therefore differ in `len`: the lane outside a quarter
      // turn is longer than the centre line by CARRIAGE · π / 2, the one inside shorter by as
      // much.
      const center = forward ? edge.pieces : reverse(edge.pieces)
      const pieces = offset(center, CARRIAGE)
      const start = beside(legPose(node(entry.node)!, entry.leg), CARRIAGE)
      return Object.freeze({ edge, fwd: forward, to, toLeg, center, pieces, start, len: lengthOf(pieces) })
    })
  const [forwards, backwards] = [drive(true), drive(false)]

  function traverse(nodeId: string, leg: number): Traversal | null {
    const road = edge(node(nodeId)?.legs[leg])
    // The node alone does not tell the ends of a corner loop apart: with a = b, ka 0 and kb 1, leg
    // 0 drives forwards and leg 1 backwards. A spur has one leg for both ends and so runs
    // forwards.
    return road && (road.a === nodeId && road.ka === leg ? forwards : backwards)(road)
  }

  const centreTrack = memo((edge: MapEdge): Track => track(legPose(node(edge.a)!, edge.ka), edge.pieces))

  return {
    nodes,
    edges,
    node,
    edge,
    cityIds: cityIds as readonly CityId[],
    edgeIds: edges.map(it => it.id) as readonly string[],
    cityNodes: (city: string): string[] => nodes.filter(it => it.city === city).map(it => it.id),
    fitLog: draft.fitLog,
    /** The same record at every call; null for an empty leg. */
    traverse,
    /** Poses on an edge's centre line, by `c`. */
    centreTrack,

    /** Leaving by this leg is against a one-way street. */
    against(nodeId: string, leg: number): boolean {
      const road = edge(node(nodeId)?.legs[leg])
      // With `one` 1 traffic runs from a to b, so it is b that may not be left; with -1 it is a.
      return !!road?.one && nodeId === (road.one === 1 ? road.b : road.a)
    },

    /** For a car that enters the node by this leg. */
    stopLine(nodeId: string, leg: number): MapPose | null {
      const junction = node(nodeId)
      // The pose is turned to face the centre, so minus STOP goes back out along the leg, and the
      // shift to the side is then to the right of the arriving car.
      return junction && beside(ahead(turnedRound(legPose(junction, leg)), -STOP), CARRIAGE)
    },
  }
}

export type Roads = ReturnType<typeof buildRoads>
