// All that the map's world, the routes and the careers take for granted of the tables. Only tests ask: run them after every
// change of a table.
import { buildNetwork } from '../network/build'
import { CONTENT } from '../tables/content'
import { lines, overpasses, ramps, rampsOverRoads } from './crossings'
import * as roads from './roads'
import { depots, places, stations } from './sites'

/** Throws at the first fault. */
export function validate(content = CONTENT) {
  const map = buildNetwork(content)
  roads.junctions(map, content)
  const shortest = roads.edges(map, content)
  const maxGrade = roads.grades(map, content)
  const bridges = roads.bridges(map, content)
  const rest = [
    roads.oneWayStreets,
    roads.reachability,
    stations,
    depots,
    places,
    ramps,
    overpasses,
    rampsOverRoads,
    lines,
  ]
  for (const check of rest) check(map, content)
  return {
    nodes: map.nodes.length,
    edges: map.edges.length,
    ...shortest,
    maxGrade,
    bridges,
    oneway: map.edges.filter(edge => edge.one).length,
    tees: map.nodes.filter(node => node.tee !== undefined).length,
    depots: map.depots.length,
    places: map.places.length,
    hubs: map.hubs.length,
    overpasses: map.crossings.length,
  }
}
