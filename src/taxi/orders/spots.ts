// Where people get in and out: a kerb at which a car can stop, and when it has stopped there.
import { C } from '../../world/constants'
import type { Intersection } from '../../world/junction'
import type { Obstacle } from '../../world/segments'
import type { World } from '../../world/world'
import type { TaxiRoom } from '../state'
import type { StopMarker } from '../types'
import { VENUE_BACK } from './venue-layout'

/** m from a junction to a pickup; to a destination, whose building stands clear of the junction's corners */
const AFTER_INTER = 60
const AFTER_INTER_DEST = C.STUB * C.SEG + VENUE_BACK + 2
/** m around a junction, a tunnel or bridge, and roadworks (before and behind) where nobody stops */
const AT_INTER = 25
const AT_STRUCTURE = 55
const AT_WORKS = [30, 20] as const
/** m behind tunnels, bridges and parked cars, and behind roadworks: room to come back to the kerb */
const ROOM = 60
const ROOM_AT_WORKS = 25
/** m from a parked car, and how far ahead and behind a driver sees that it is there */
const AT_PARKED = 45
const SEEN_AHEAD = 320
const SEEN_BEHIND = 150

const MOVES = 8
/** segments of road that have to be there beyond a spot */
const BEYOND = 20

/** m from the kerb side's edge to the marker, and the painted zone around it */
const MARKER_U = C.HALF + 1.1
const ZONE = { back: 14, ahead: 8 }
const ZONE_COL = { pax: 'rgba(48,200,130,0.42)', dest: 'rgba(60,140,255,0.42)' }
/** m/s, and m to the left and right of the right lane's edges */
const STOPPED = 0.6
const IN_LANE = C.LANE / 2 - 0.2
const AT_KERB = C.HALF + 0.4
/** m before the spot where the back door is at the passenger, and how exact a perfect stop is */
const DOOR = 1
const EXACT = 2.5
/** yuan */
const PERFECT_TIP = 3

const FIXED: Obstacle['kind'][] = ['work', 'bridgeRail', 'tunnelWall']

/** The end of the tunnel at `z`; a cutting ends where its walls do. */
function tunnelEnd(w: World, z: number): number | undefined {
  const tunnel = w.tunnelVersion ? w.tunnelSectionAt(z) : null
  return tunnel && 'approachTo' in tunnel ? tunnel.approachTo : tunnel?.to
}

const bridgeEnd = (w: World, z: number): number | undefined =>
  w.bridgeVersion === 1 ? w.segAt(z)?.bridge?.to : undefined

function isOutOfTown(w: World, z: number): boolean {
  const s = w.mapWorld ? null : w.segAt(z)
  return Boolean(s?.hw || s?.zb)
}

/** A highway is laid whole, up to the end of the road that leads from it into town. */
function townAgain(w: World, z: number): number {
  while (isOutOfTown(w, z)) z += C.SEG
  return z
}

/** Where someone who can't stop at `z` finds the next chance, or null where he can stop. */
export function nextChance(w: World, z: number, pz: number, gap: number): number | null {
  if (isOutOfTown(w, z)) return townAgain(w, z) + ROOM
  for (const endAt of [tunnelEnd, bridgeEnd]) {
    const end = endAt(w, z) ?? endAt(w, z - AT_STRUCTURE) ?? endAt(w, z + AT_STRUCTURE)
    if (end !== undefined) return end + ROOM
  }
  const justBehind = (it: Intersection) => z > it.zEnd && z < it.zEnd + gap
  const it = w.inInter(z, AT_INTER) ?? w.inters.find(justBehind)
  if (it) return it.zEnd + gap

  const works = w.obst.find(o => o.kind === 'work' && o.z - AT_WORKS[0] < z && z < o.z + o.len + AT_WORKS[1])
  if (works) return works.z + works.len + ROOM_AT_WORKS

  const isSeen = (o: Obstacle) => o.z < pz + SEEN_AHEAD && o.z + o.len > pz - SEEN_BEHIND
  const parked = w.obst.findLast(o => o.kind === 'car' && Math.abs(o.z - z) <= AT_PARKED && isSeen(o))
  return parked ? parked.z + parked.len + ROOM : null
}

function settle(w: World, z: number, pz: number, gap: number): number {
  const lay = () => w.ensure(Math.floor(z / C.SEG) + BEYOND)
  lay()
  for (let moves = 0; moves < MOVES; moves++) {
    const next = nextChance(w, z, pz, gap)
    if (next === null) break
    z = next
    lay()
  }
  return z
}

export const spots = {
  /** m that a destination keeps from the junction before it. Freight has no building there. */
  destGap(): number {
    return this.shift.freight ? AFTER_INTER : AFTER_INTER_DEST
  },

  /**
   * Settles a spot, and takes away the parked cars around it that nobody has seen yet.
   * @param pz from where the driver looks
   * @param dest people get out here
   */
  fixZ(z: number, pz?: number, road?: World, dest = false): number {
    const w = road ?? this.world
    const spot = settle(w, z, pz ?? this.p.z, dest ? this.destGap() : AFTER_INTER)
    const isClear = (o: Obstacle) => FIXED.includes(o.kind) || Math.abs(o.z - spot) > AT_PARKED
    // A copy of the road that runs ahead shares the list's records, not the list.
    if (!w.obst.every(isClear)) w.obst = w.obst.filter(isClear)
    return spot
  },

  /** Where a pickup at `z` would settle. Changes nothing on the road. */
  spotZ(z: number, pz?: number): number {
    return settle(this.world, z, pz ?? this.p.z, AFTER_INTER)
  },

  setMarker(kind: 'pax' | 'dest', z: number, col: string | null = null): void {
    this.marker = { kind, z, u: MARKER_U, col } satisfies StopMarker
    this.zone = { z0: z - ZONE.back, z1: z + ZONE.ahead, col: ZONE_COL[kind] }
  },

  clearMarker(): void {
    this.marker = this.zone = null
  },

  /** The car stands in the zone of a stop at `z`, at the kerb. */
  arrived(z: number): boolean {
    const ahead = z - this.p.z
    return ahead > -ZONE.ahead && ahead < ZONE.back && this.standsAtKerb()
  },

  standsAtKerb(): boolean {
    const { p } = this
    return Math.abs(p.v) < STOPPED && p.x > IN_LANE && Math.abs(p.x) < AT_KERB
  },

  /** The back door is right at the passenger: that is a move of style. */
  perfect(z: number): boolean {
    if (Math.abs(z - this.p.z - DOOR) > EXACT) return false
    this.stat('perfect')
    this.count('perfects')
    this.style('完美停靠', PERFECT_TIP)
    return true
  },
} satisfies TaxiRoom
