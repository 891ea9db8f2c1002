// The goals that have an id: cities, landmarks and depots.
import { cities } from '../../atlas/cities'
import { network } from '../network/build'
import { entryOf } from '../network/legs'
import type { MapEdge } from '../network/types'
import { endSpots } from '../scenery/landmark-places'
import type { CityGoal, KerbGoal, MapGoal, SpotGoal } from './types'

/**
 * Written into a depot's id and cut off again when the id is looked up, so both must use this one
 * constant.
 */
const DEPOT = 'depot:'

/**
 * The a end of the edge must lie in a city: the spot takes its city from there, and its main entry
 * is the drive from a to b.
 */
function spotOn(edge: MapEdge, name: string): SpotGoal {
  const city = network().node(edge.a)!.city!
  const spot: SpotGoal = { id: `spot:${edge.id}`, kind: 'spot', city, name, ...entryOf(edge, true), edge: edge.id }
  if (edge.kind === 'spur') return spot
  const near = endSpots().find(end => end.edge === edge.id) ?? null
  // Without an end spot on this edge `near` stays null and x and y are absent, since spreading
  // null adds no keys.
  return { ...spot, alt: entryOf(edge, false), near, ...(near && { x: near.x, y: near.y }) }
}

/** What the player can choose. */
export function destinations(): (CityGoal | SpotGoal)[] {
  const map = network()
  return [
    ...map.cityIds.map(
      (city): CityGoal => ({
        id: `city:${city}`,
        kind: 'city',
        city,
        name: cities[city].name,
        node: map.start(city)!.node,
      }),
    ),
    ...map.edges.flatMap(edge => (edge.place ? spotOn(edge, edge.place) : [])),
  ]
}

/**
 * The sign of `side` picks the direction of the drive: above zero from a to b, otherwise from b to
 * a.
 */
function depotOf(cityId: string): KerbGoal | null {
  const map = network()
  const depot = map.depot(cityId)
  if (!depot) return null
  const { city, edge, c, side } = depot
  return {
    id: DEPOT + city,
    kind: 'depot',
    city,
    name: cities[city].warehouse,
    ...entryOf(map.edge(edge)!, side > 0),
    edge,
    c,
  }
}

/**
 * Depots are missing from the list of choices, so their ids are resolved by city; an unknown id
 * gives null.
 */
export const destination = (id: string): MapGoal | null =>
  id.startsWith(DEPOT) ? depotOf(id.slice(DEPOT.length)) : (destinations().find(goal => goal.id === id) ?? null)
