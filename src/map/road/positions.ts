// Between places of the map and positions of a road that is laid along it.
import { C } from '../../world/constants'
import type { World } from '../../world/world'
import type { MapPosition } from '../loaded'
import { network } from '../network/build'
import type { Hop, StartSpot } from '../network/types'
import type { LaidDepot } from './records'
import { canon, lane, type Run, runAlong } from './traversal'

/** m: a resumed car stands this far into its road, and a truck's road begins this far before its depot */
export const RESUME_CAR = 30
export const DEPOT_LEAD = 150

export function locate(w: World, z: number): MapPosition | null {
  const s = w.segAt(z)
  return s?.mapAt ? { ...s.mapAt, s: s.mapS! + z - s.z } : null
}

export function here(w: World, z: number): { loc: MapPosition; hop: Hop } | null {
  const loc = locate(w, z)
  const found = loc && network().hop(loc.from, loc.leg)
  return found ? { loc, hop: found } : null
}

function driveOn(edgeId: string, side: number): Run | null {
  const edge = network().edge(edgeId)
  return edge && runAlong(edge, side > 0)
}

export function laneAt(edge: string, c: number, side: number): number | null {
  const run = driveOn(edge, side)
  return run && lane(run, c)
}

export function canonAt(edge: string, laneS: number, side: number): number | null {
  const run = driveOn(edge, side)
  return run && canon(run, laneS)
}

export function zOf(w: World, edge: string, c: number, side: number, minZ = Number.NEGATIVE_INFINITY): number | null {
  const run = driveOn(edge, side)
  if (!run) return null
  const laneS = lane(run, c)
  for (let k = 0; k < w.segs.length; k++) {
    const { mapAt } = w.segs[k]
    // A corner loop has both ends at one junction: only the leg tells the direction.
    if (mapAt?.edge !== edge || mapAt.hub || mapAt.from !== run.from || mapAt.leg !== run.leg) continue
    const { mapS, z } = w.segs[k]
    // Where the next segment counts its metres anew, this one covers the gap.
    const after = w.segs[k + 1]
    const end = Math.max(mapS! + C.SEG, after?.mapAt?.edge === edge && !after.mapAt.hub ? after.mapS! : 0)
    const found = z + laneS - mapS!
    if (laneS >= mapS! && laneS < end && found >= minZ) return found
  }
  return null
}

export function depotStart(city: string): StartSpot {
  const depot = network().depot(city)
  if (!depot) throw new Error(`真地图里没有${city}的货运仓库`)
  const run = driveOn(depot.edge, depot.side)!
  return { node: run.from, leg: run.leg, s: lane(run, depot.c) - DEPOT_LEAD }
}

export const depotOffset = (city: string): number => depotStart(city).s + DEPOT_LEAD

/** The last depot of the city that still stands on the road. */
export function depotAt(w: World, city: string): LaidDepot | null {
  const stands = ({ z }: LaidDepot): boolean =>
    !!w.segAt(z)?.sp.some(o => o.t === 'freightWarehouse' && o.depot && o.city === city && o.z === z)
  return w.depots?.findLast(depot => depot.city === city && stands(depot)) ?? null
}
