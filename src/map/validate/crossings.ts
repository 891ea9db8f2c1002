// Ramps, and wherever one road's line meets another's.
import { C } from '../../world/constants'
import { HW } from '../../world/highway/constants'
import { distance, type Located, reverse, type Sample, samples, walk } from '../geometry/pieces'
import { boxesMeet, boxOf, segmentsCross } from '../geometry/shapes'
import type { MapNetwork } from '../network/build'
import { crossingFinder, crossingSine, isMerge } from '../network/crossings'
import { entryOf, isIntercity } from '../network/legs'
import { MERGE } from '../network/measures'
import type { HubRamp, MapEdge, RampEnd } from '../network/types'
import { type Check, check, SLACK, straightOver } from './check'
import { posesMeet, SA_CLEAR } from './roads'

/** m that a ramp keeps from a city's junctions, its ends from water, and its split from the next one */
const CLEAR = { city: 400, water: 300, split: 500 }
/** m of straight motorway before and behind a fork's scenery */
const FORK_MARGIN = 20
/** m from a crossing to the ends of its roads */
const CROSSING_FROM = 200
/** m between the points that are looked at */
const SPACING = { ramp: 10, line: 20 }

/**
 * Looks at one end of a ramp on the road that it leaves or joins. end.c counts metres in the
 * direction of driving, while end.ab counts them from the edge's a, as service areas and bridges
 * do, so the two must not be swapped when the ramp uses the b-to-a side.
 */
function rampEnd(map: MapNetwork, hub: HubRamp, end: RampEnd): void {
  const edge = map.edge(end.edge)!
  const merge = end === hub.to
  // With start true this gives the room needed behind the ramp end, otherwise the room before it.
  // Driving forward the road starts at a, driving back it starts at b, which is what start ===
  // end.fwd picks.
  const room = (start: boolean) => map.hubRoom(entryOf(edge, start === end.fwd).node, end.at, merge, start)
  // A ramp that joins also uses up the merging stretch, so that comes off what is left of the
  // road.
  const rest = edge.len - end.c - (merge ? MERGE.metres : 0)
  check(
    end.c >= room(true) - SLACK && rest >= room(false) - SLACK,
    `${hub.id} 离城（主线收费站那一套）或分岔点太近，或者汇入段压到另一头的收费站`,
  )
  for (const { name, s } of edge.sa) check(Math.abs(s - end.ab) >= SA_CLEAR, `${hub.id} 挨着${name}`)
  check(!map.bridgeNear(edge.id, end.ab, CLEAR.water), `${hub.id} 挨着桥`)
}

export const ramps: Check = map => {
  const cityNodes = map.nodes.filter(node => node.city)
  for (const hub of map.hubs) {
    const { id, pieces, from } = hub
    // The limit is the smaller of the two radii, so a hub whose own r is tighter than ON_RADIUS
    // may bend as tightly as that r.
    check(
      pieces.every(piece => piece.t === 'line' || piece.r >= Math.min(hub.r, HW.ON_RADIUS) - SLACK),
      `${id} 匝道弯太急`,
    )
    for (let s = 0; s <= hub.len; s += SPACING.ramp) {
      const pose = map.rampTrack(hub)(s)
      check(!map.waterAt(pose[0], pose[1]), `${id} 匝道压在水里（${s} 米处）`)
      const near = cityNodes.find(({ x, y }) => distance(pose, [x, y]) < CLEAR.city)
      check(!near, `${id} 匝道离城里路口太近（${near?.id}）`)
    }
    check(
      pieces.some(piece => piece.t === 'line' && piece.len >= map.HUB_LINE),
      `${id} 匝道中间没有 ${map.HUB_LINE} 米的直路`,
    )
    check(posesMeet(walk(hub.start, pieces), hub.end), `${id} 匝道接不上 ${hub.to.edge}`)
    rampEnd(map, hub, from)
    rampEnd(map, hub, hub.to)
    const motorway = map.edge(from.edge)!.pieces
    // from.c counts along the driven direction but the pieces lie from a to b, so for the other
    // carriageway they are reversed before the two are compared.
    const driven = from.fwd ? motorway : reverse(motorway)
    check(straightOver(driven, from.c - FORK_MARGIN, from.c + HW.GN * C.SEG + FORK_MARGIN), `${id} 分岔口不在直路上`)
    // The list holds the hub itself too, at a distance of 0, hence the test for identity.
    for (const other of map.hubsFrom(from.edge, from.fwd)) {
      check(other === hub || Math.abs(other.from.c - from.c) >= CLEAR.split, `${id} 和 ${other.id} 的分岔口挨得太近`)
    }
  }
}

export const overpasses: Check = map => {
  for (const { a, b } of map.crossings) {
    // Crossings with a ramp are judged in rampsOverRoads, and those at a node are no bridges.
    if (a.kind === 'hub' || a.node) continue
    for (const { id, c } of [a, b])
      check(c >= CROSSING_FROM && c <= map.edge(id)!.len - CROSSING_FROM, `${id} 的跨线桥离路两头太近`)
  }
}

export const rampsOverRoads: Check = map => {
  const { between } = crossingFinder(map)
  for (const hub of map.hubs) {
    for (const edge of map.edges)
      check(isIntercity(edge) || !between(hub, edge).length, `${hub.id} 匝道压过城里的路 ${edge.id}`)
    for (const crossing of between(hub, map.edge(hub.to.edge)!)) {
      // A sine of 0.5 means that the lines meet at 30° or more. The ramp must also have 200 m left
      // after it: one of 900 m may pass under the road up to its metre 700. A crossing that fails
      // this is still right if it is the merge itself.
      const passesUnder = crossingSine(crossing) >= 0.5 && crossing.a.c <= hub.len - CROSSING_FROM
      check(passesUnder || isMerge(hub, crossing), `${hub.id} 匝道斜着横穿要汇入的 ${hub.to.edge}，或者刚钻过去就汇入`)
    }
  }
}

/** No two roads cross, but at their junction or on a bridge that the tables know of. */
export const lines: Check = (map, { OVERPASSES }) => {
  const atJunction = ({ a, b }: MapEdge, point: Located) =>
    [map.node(a)!, map.node(b)!].some(({ x, y }) => distance(point, [x, y]) < map.LEAD)
  const roads = map.edges.map(edge => {
    const points = samples(map.centreTrack(edge), edge.len, SPACING.line).filter(point => point[2] % SPACING.line === 0)
    return { edge, points, box: boxOf(points) }
  })

  function cross(first: MapEdge, p: Sample[], second: MapEdge, q: Sample[]): boolean {
    for (let i = 1; i < p.length; i++) {
      for (let j = 1; j < q.length; j++) {
        if (!segmentsCross(p[i - 1], p[i], q[j - 1], q[j])) continue
        // Roads may touch where both have a junction within LEAD of the meeting point. If just one
        // of them has, it is a crossing all the same.
        if (!atJunction(first, p[i - 1]) || !atJunction(second, p[i - 1])) return true
      }
    }
    return false
  }

  roads.forEach(({ edge: first, points, box }, i) => {
    for (const { edge: second, points: others } of roads.slice(i + 1).filter(road => boxesMeet(road.box, box))) {
      const pair = [first.id, second.id]
      // Edges come in the order of the map, not upper before lower, so the pair is matched either
      // way round.
      const bridged = OVERPASSES.some(({ upper, lower }) => pair.includes(upper) && pair.includes(lower))
      check(bridged || !cross(first, points, second, others), `${first.id} 和 ${second.id} 相交`)
    }
  })
}
