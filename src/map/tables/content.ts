/*
 * Gathers the map's tables into one object and derives its type from them, so that a change to a
 * table's shape reaches whoever uses that type.
 */
import { CITIES } from './cities'
import { FIT } from './fit'
import { HUBS, JUNCTIONS, OVERPASSES } from './hubs'
import { TERRAIN, WATER } from './land'
import { PLACES } from './places'
import { LINKS, LOOP_MARKS, SPURS } from './roads'
import { DEPOTS, START, STATIONS } from './sites'

/** All that the network is built from. */
export const CONTENT = {
  CITIES,
  LINKS,
  SPURS,
  LOOP_MARKS,
  JUNCTIONS,
  HUBS,
  OVERPASSES,
  STATIONS,
  DEPOTS,
  PLACES,
  START,
  TERRAIN,
  WATER,
  FIT,
}

export type MapContent = typeof CONTENT
