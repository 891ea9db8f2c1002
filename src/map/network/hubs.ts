// The ramps that lead from one motorway to another.
import { memo } from '../../core/memo'
import { dubins } from '../geometry/dubins'
import { fault } from '../geometry/fault'
import { beside, lengthOf, type MapPose, type Track, tidy, track, walk } from '../geometry/pieces'
import type { HubRow } from '../tables/rows'
import { grouped } from './grouped'
import { entryOf, legPose } from './legs'
import { HW_OFF, MEASURES, OFF_RAMP } from './measures'
import type { Roads } from './roads'
import type { Hop, HubRamp, RampEnd, Traversal } from './types'

const { GATE_ROOM, HUB_R } = MEASURES

function layRamp(roads: Roads, row: HubRow): HubRamp {
  /** `d` m after the node `at`, or before it. */
  function rampEnd(id: string, at: string, d: number, after: boolean): [RampEnd, MapPose] {
    const edge = roads.edge(id) ?? fault(`枢纽 ${row.id} 的高速不在地图上`)
    const fwd = at === (after ? edge.a : edge.b)
    const c = after ? d : edge.len - d
    const { node, leg } = entryOf(edge, fwd)
    const centre = walk(legPose(roads.node(node)!, leg), roads.traverse(node, leg)!.center, c)
    return [{ edge: id, fwd, c, d, ab: fwd ? c : edge.len - c, at }, beside(centre, HW_OFF)]
  }
  const [from, start] = rampEnd(row.from, row.fromAt, row.dA, !!row.fromAway)
  const [to, end] = rampEnd(row.to, row.toAt, row.dB, !row.toToward)
  const { id, name, r = HUB_R, turns } = row
  const pieces = tidy([...OFF_RAMP, ...dubins(walk(start, OFF_RAMP), end, r, turns && [turns])])
  return { id, name, r, from, to, start, end, pieces, len: lengthOf(pieces) }
}

export function buildHubs(roads: Roads, rows: readonly HubRow[]) {
  const hubs: readonly HubRamp[] = rows.map(row => layRamp(roads, row))
  const byId = grouped(hubs, hub => hub.id)
  const leaving = grouped(
    [...hubs].sort((p, q) => p.from.c - q.from.c),
    hub => hub.from.edge,
  )
  const hubsFrom = (edgeId: string, fwd: boolean): HubRamp[] => leaving(edgeId).filter(hub => hub.from.fwd === fwd)

  const hopOf = memo((way: Traversal): Hop => {
    const { node, leg } = entryOf(way.edge, way.fwd)
    const clen = lengthOf(way.center)
    const splits = hubsFrom(way.edge.id, way.fwd).map(({ id, from }) => ({ id, s: (from.c * way.len) / clen }))
    return Object.freeze({ ...way, p0: legPose(roads.node(node)!, leg), clen, hubs: splits })
  })

  return {
    hubs,
    hub: (id: string): HubRamp | null => byId(id)[0] ?? null,
    /** The ramps that split off a motorway in one direction, the nearest first. */
    hubsFrom,
    /** Poses on a ramp. */
    rampTrack: memo((hub: HubRamp): Track => track(hub.start, hub.pieces)),

    /** The same record at every call; null for an empty leg. */
    hop(nodeId: string, leg: number): Hop | null {
      const way = roads.traverse(nodeId, leg)
      return way && hopOf(way)
    },

    /** m that a split or merge of the hub at `at` must keep from the node where the drive starts, or where it ends. */
    hubRoom(nodeId: string, at: string, merge: boolean, start: boolean): number {
      if (!roads.node(nodeId)?.jct) return GATE_ROOM + (start && !merge ? 190 : 30)
      if (nodeId !== at) return 300
      return start && merge ? 250 : 100
    },
  }
}

export type Hubs = ReturnType<typeof buildHubs>
