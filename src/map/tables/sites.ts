// Energy stations, freight depots, and where a drive in each city begins.
import type { CityId } from '../../atlas/cities'
import type { Depot, StartRow, StationRow } from './rows'

/**
 * c is in metres from the start of the edge. On the S roads the number after "st" in the id is c /
 * 25: S101-st102 stands at 102 × 25 = 2550, so a station moved along such a road needs a new id to
 * keep to that pattern. side is 1 or -1, and the checks read a missing one as 1. They also want a
 * straight stretch here, with room to junctions, bridges, and the depots and places of the same
 * edge.
 */
export const STATIONS: readonly StationRow[] = [
  { id: 'lc-st1', edge: 'lc-r3c4-lc-r3c5', c: 224, kind: 'combo' },
  { id: 'lc-st2', edge: 'lc-r6c10-lc-r7c10', c: 249, kind: 'combo' },
  { id: 'lc-st3', edge: 'lc-r8c1-lc-r8c2', c: 223, kind: 'combo' },
  { id: 'lc-st4', edge: 'lc-r2c9-lc-r2c10', c: 263, kind: 'combo' },
  { id: 'hz-st1', edge: 'hz-r3c2-hz-r3c3', c: 286, kind: 'combo' },
  { id: 'hz-st2', edge: 'hz-r1c1-hz-r1c2', c: 232, kind: 'combo' },
  { id: 'jc-st1', edge: 'jc-r3c1-jc-r3c2', c: 270, kind: 'combo' },
  { id: 'bg-st1', edge: 'bg-r2c1-bg-r2c2', c: 235, kind: 'combo' },
  { id: 'qh-st1', edge: 'qh-r1c3-qh-r2c3', c: 293, kind: 'combo' },
  { id: 'nw-st1', edge: 'nw-r1c2-nw-r2c2', c: 259, kind: 'combo' },
  { id: 'yh-st1', edge: 'yh-r2c1-yh-r2c2', c: 255, kind: 'combo' },
  { id: 'S101-st102', edge: 'S101', c: 2550, kind: 'combo', name: '霞海驿站' },
  { id: 'S102-st148', edge: 'S102', c: 3700, kind: 'combo', name: '东江站' },
  { id: 'S102-st251', edge: 'S102', c: 6275, kind: 'combo', name: '沿江东站', side: -1 },
  { id: 'S102-st362', edge: 'S102', c: 9050, kind: 'combo', name: '沿江西站', side: 1 },
  { id: 'S102-st496', edge: 'S102', c: 12400, kind: 'combo', name: '西江站' },
  { id: 'S103-st139', edge: 'S103', c: 3475, kind: 'combo', name: '霞江东站' },
  { id: 'S103-st236', edge: 'S103', c: 5900, kind: 'combo', name: '霞江西站', side: 1 },
  { id: 'S105-st68', edge: 'S105', c: 1700, kind: 'combo', name: '秋霞站', side: -1 },
  { id: 'S106-st143', edge: 'S106', c: 3575, kind: 'combo', name: '海湾站' },
  { id: 'S107-st118', edge: 'S107', c: 2950, kind: 'combo', name: '湖湾南站' },
  { id: 'S107-st210', edge: 'S107', c: 5250, kind: 'combo', name: '湖湾中站', side: 1 },
  { id: 'S107-st292', edge: 'S107', c: 7300, kind: 'combo', name: '湖湾北站' },
  { id: 'S108-st107', edge: 'S108', c: 2675, kind: 'combo', name: '秋湾站', side: -1 },
  { id: 'S201-st152', edge: 'S201', c: 3800, kind: 'combo', name: '江北站' },
  { id: 'S202-st133', edge: 'S202', c: 3325, kind: 'combo', name: '北秋站', side: 1 },
]

/**
 * One row for each city: the checks fail on a second one. The edge has to be a two-way street of
 * that same city. Two rows also serve the tests of broken tables: the first has a place of
 * linchuan moved on top of it, and the one of haizhou stands on a street that is made one-way, so
 * moving either depot can upset those cases.
 */
export const DEPOTS: readonly Depot[] = [
  { city: 'linchuan', edge: 'lc-r1c8-lc-r1c9', c: 292, side: -1 },
  { city: 'haizhou', edge: 'hz-r1c2-hz-r1c3', c: 296, side: -1 },
  { city: 'jiangcheng', edge: 'jc-r3c3-jc-r4c3', c: 253, side: -1 },
  { city: 'yunling', edge: 'bg-r1c2-bg-r2c2', c: 230, side: -1 },
  { city: 'qinghe', edge: 'qh-r3c2-qh-r3c3', c: 283, side: 1 },
  { city: 'nanwan', edge: 'nw-r1c2-nw-r1c3', c: 271, side: -1 },
  { city: 'yunhu', edge: 'yh-r2c3-yh-r3c3', c: 264, side: -1 },
]

/** The first is the player's own door. */
export const START: Readonly<Record<CityId, StartRow>> = {
  linchuan: ['lc-r4c4', 1, 60],
  haizhou: ['hz-r2c2', 1, 60],
  jiangcheng: ['jc-r2c3', 3, 60],
  yunling: ['bg-r1c1', 1, 60],
  qinghe: ['qh-r1c1', 1, 60],
  nanwan: ['nw-r2c2', 3, 60],
  yunhu: ['yh-r2c2', 1, 60],
}
