/*
 * Gathers the map's road queries into one object, so that callers need not import the modules
 * behind it. Most members are passed through unchanged, and the exports of `positions` enter by
 * spreading, so their names there are the names callers use. The few methods written here first
 * turn an id into an edge or node of the network, then hand that on.
 */
import { network } from '../network/build'
import { HW_OFF } from '../network/measures'
import { endSpots, landmarks } from '../scenery/landmark-places'
import { layoutCache } from '../scenery/layout'
import { hoodFor, hoods } from '../scenery/quarters/streets'
import { signTexts } from '../scenery/sign-texts'
import { incidentClear, incidents } from './incidents'
import { create, install } from './install'
import { CITY, mainStart, PLAZA_C } from './intercity/cross-section'
import { boardRows } from './intercity/distance-boards'
import { ahead, gateAhead, tollAt } from './intercity/road-ahead'
import * as positions from './positions'
import type { MapWorldQueries } from './queries'
import { resume, resumeSpot } from './resume'
import { signal } from './signal-plan'
import { streetsNear } from './street-lines'
import { runAlong } from './traversal'

/** The map's world as everybody else sees it. */
export const mapWorld: MapWorldQueries = {
  install,
  create,
  resume,
  resumeSpot,
  ...positions,
  streetsNear,
  tollAt,
  gateAhead,
  ahead,
  boardAt(id, fwd) {
    const edge = network().edge(id)
    // An unknown id and a road of another kind both give an empty list.
    return edge?.kind === 'corridor' ? boardRows(runAlong(edge, fwd)) : []
  },
  corridor: Object.freeze({ CITY, HW_OFF, PLAZA_C, mainStart }),
  signal(id, leg, mine) {
    const node = network().node(id)
    return node && signal(node, leg, mine)
  },
  incidents,
  incidentClear,
  landmarks,
  endSpots,
  signTexts,
  hoods,
  hoodOf(id, end) {
    const edge = network().edge(id)
    // Both a missing edge and an edge end without a quarter end up as null.
    return (edge && hoodFor(edge, end)?.id) ?? null
  },
  layoutCache,
}
