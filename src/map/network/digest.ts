/*
 * Boils the tables and the laid roads and ramps down to one hexadecimal number. The values are
 * written as JSON in a fixed order and that text is hashed, so swapping two entries of the list
 * changes the text just as moving a road does.
 */
import { strHash } from '../../core/hash'
import type { Pieces } from '../geometry/pieces'
import type { MapContent } from '../tables/content'
import type { Hubs } from './hubs'
import type { Roads } from './roads'

/** To the centimetre and the microradian: browsers differ in the last digits. */
const rounded = (pieces: Pieces): number[][] =>
  pieces.map(piece =>
    piece.t === 'line' ? [Math.round(piece.len * 100)] : [Math.round(piece.r * 100), Math.round(piece.ang * 1e6)],
  )

/**
 * Sorts a copy, as the lists belong to the map. Nodes and edges come from Maps keyed by id, so no
 * two ids are equal and the comparison needs no 0.
 */
const byId = <T extends { id: string }>(list: readonly T[]): T[] => [...list].sort((p, q) => (p.id < q.id ? -1 : 1))

/** Changes whenever something moves that a save may refer to. */
export function digest(map: Roads & Hubs, content: MapContent): string {
  const { START, STATIONS, DEPOTS, TERRAIN, WATER, JUNCTIONS, OVERPASSES, HUBS } = content
  const text = JSON.stringify([
    ...[START, STATIONS, DEPOTS, TERRAIN, WATER, JUNCTIONS, OVERPASSES, HUBS],
    map.hubs.map(hub => rounded(hub.pieces)),
    byId(map.nodes).map(({ id, city, x, y, th, dist }) => [id, city, x, y, th, dist]),
    byId(map.edges).map(({ id, kind, name, road = '', a, ka, b, kb, dist, lim, sa, one = 0, pieces }) => [
      ...[id, kind, name, road, a, ka, b, kb, dist, lim, sa, one],
      rounded(pieces),
    ]),
  ])
  // Without `>>> 0` a negative hash would print with a minus sign; -1 becomes ffffffff.
  return (strHash(text) >>> 0).toString(16)
}
