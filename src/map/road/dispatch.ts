// The state of a map world's generator, and the tags that it leaves on its segments.
import type { CityId } from '../../atlas/cities'
import { C } from '../../world/constants'
import type { Segment } from '../../world/segments'
import type { World } from '../../world/world'
import { network } from '../network/build'
import type { Dispatch, MapTag, MapWorld, Phase, RoadTag, TripTag } from './records'
import type { Run } from './traversal'

export function dispatch(w: World, mq: Dispatch): void {
  w.mq = Object.freeze(mq)
}

/** Goes on along the same road with another phase. */
export const next = (w: MapWorld, ph: Phase, fields?: Partial<Dispatch>): void =>
  dispatch(w, { ...w.mq, ph, ...fields })

/** Road position of the next segment. */
export const penZ = (w: World): number => (w.last() + 1) * C.SEG

/** A motorway junction counts to the city near it. */
export function cityOf(id: string): CityId {
  const node = network().node(id)!
  return (node.city ?? node.near)!
}

const cityTags = new Map<CityId, TripTag>()

/** The same record for all of a city. */
export function cityTag(city: CityId): TripTag {
  if (!cityTags.has(city)) cityTags.set(city, Object.freeze({ k: 'city', city }))
  return cityTags.get(city)!
}

export const tripRoad = ({ edge, from, to, len }: Run, z0: number): RoadTag =>
  Object.freeze({ k: 'road', road: edge.road ?? null, from: cityOf(from), to: cityOf(to), z0, len })

export const exitTag = ({ edge, to }: Run): TripTag =>
  Object.freeze({ k: 'exit', city: cityOf(to), road: edge.road ?? null })

export const mapTag = ({ edge, fwd, from, leg }: Run): MapTag => Object.freeze({ edge: edge.id, fwd, from, leg })

/** @param laneS where the segment begins, in metres of the lane line */
export function tag(s: Segment, mapAt: MapTag, laneS: number, tripAt: TripTag): Segment {
  s.mapAt = mapAt
  s.mapS = laneS
  s.tripAt = tripAt
  return s
}

/** New segments belong to this edge. */
export function enterEdge(w: World, { edge }: Run, ow: number): void {
  w.road = edge.name
  w.dist = edge.dist
  w.ow = ow
}
