// The lamps of the camera mirror: amber while someone drives beside the car or comes up fast, red when the driver
// signals to that side. They only tell; nothing else reads them.
import { C } from '../../world/constants'
import type { Segment } from '../../world/segments'
import type { AssistRoom } from './state'

/** 0 off, 1 amber, 2 red */
export type BlindSpotLamp = 0 | 1 | 2

/** s for which a lamp stays lit */
const HOLD = 0.4
/** m/s from which the player, and others, count */
const MOVES = 3
const OTHERS_MOVE = 2
/** m around a junction without lamps */
const JUNCTION = 10
/** m in which cars are looked at */
const RANGE = 50
/** m behind the player's rear that count as beside him */
const BESIDE = 3
/** Who comes up from behind: m/s faster, m and s away. */
const COMES_UP = { faster: 0.5, gap: 40, time: 3.5 }
/** m to the side that are another lane, and the next one at most */
const NEXT_LANE = [1.5, 1.5 * C.LANE] as const

const SIDES = [
  { lamp: 'l', i: 0, bit: 1, signal: -1 },
  { lamp: 'r', i: 1, bit: 2, signal: 1 },
] as const

/** Streets and the main line of a motorway: elsewhere lanes part and join. */
function hasPlainLanes(s: Segment | null): boolean {
  if (s?.kind !== 0 || s.inter || s.gs !== undefined || s.energyDock || s.energyCityStation) return false
  return s.hw === undefined || s.hw === 'hw'
}

export const blindSpots = {
  blindSpotTick(): void {
    const { blink, t } = this
    const { blindSpot, lampUntil } = this.assistState
    const active = this.watchesBlindSpots()
    const lit = active ? this.besidePlayer() : 0
    for (const { lamp, i, bit, signal } of SIDES) {
      if (!active) lampUntil[i] = 0
      else if (lit & bit) lampUntil[i] = t + HOLD
      blindSpot[lamp] = t >= lampUntil[i] ? 0 : blink === signal ? 2 : 1
    }
  },

  watchesBlindSpots(): boolean {
    const { demo, over, p, world } = this
    if (demo || over || p.gear !== 'D' || p.v <= MOVES || Math.abs(p.x) > C.HALF || this.turnState.isInside)
      return false
    if (this.mirrorState() !== 'on') return false
    return !world.inInter(p.z, JUNCTION) && hasPlainLanes(world.segAt(p.z))
  },

  /** The sides on which someone is, or will be: 1 left, 2 right, 3 both. */
  besidePlayer(): number {
    const { p, world } = this
    const { z0: rear, z1 } = this.playerSpan()
    const middle = (rear + z1) / 2
    let sides = 0
    for (const { parked, z, len, v, x, tx } of this.cars) {
      if (parked || v < OTHERS_MOVE || Math.abs(z - p.z) > RANGE) continue
      const gap = rear - z - len
      const faster = v - p.v
      const isBeside = gap <= BESIDE && z < middle
      const comesUp = gap > 0 && faster >= COMES_UP.faster && gap <= Math.min(COMES_UP.gap, faster * COMES_UP.time)
      if (!(isBeside || comesUp) || !hasPlainLanes(world.segAt(z))) continue
      sides |= this.sideOf(x, z)
      if (tx !== x) sides |= this.sideOf(tx, z)
    }
    return sides
  },

  /** Where a lane lies, seen from the player: 1 next to him on the left, 2 on the right, 0 elsewhere. */
  sideOf(x: number, z: number): 0 | 1 | 2 {
    const across = x - this.p.x
    const far = Math.abs(across)
    if (far < NEXT_LANE[0] || far > NEXT_LANE[1] || Math.abs(x) > C.HALF || !this.world.laneOk(x, z)) return 0
    return across < 0 ? 1 : 2
  },
} satisfies AssistRoom
