// What the navigation knows of a ride's highway: the ramp to take next, and what the phone's strip says.
import { C } from '../../world/constants'
import { HW } from '../../world/highway/constants'
import type { Gore } from '../../world/highway/route'
import type { Intersection } from '../../world/junction'
import { FRONT } from '../contact/boxes'
import { noseLength } from '../edges/drivable'
import type { NavInstruction } from '../navigation/navigation'
import type { Sim } from '../sim'
import { type HighwayTrip, saEnd } from './route'

export interface HighwayGuide {
  k: 'on' | 'ramp' | 'mrg' | 'sa' | 'hw' | 'exit' | 'off' | 'tollIn' | 'toll'
  /** m from the car's front */
  d: number
  name: string
  sign: string
  /** in the rightmost lane */
  lane: boolean
  kmh: number
  /** km/h, average over a stretch that is measured */
  avg?: number
  saName?: string
  saPhase?: 'entry' | 'plaza' | 'exit'
  /** bend of the road ahead */
  c?: number
}

type Step = Pick<HighwayGuide, 'k' | 'd' | 'saName' | 'saPhase' | 'c'>

/** m before a fork: its ramp is announced; the strip speaks of the exit */
const RAMP_NEAR = 180
const EXIT_NEAR = 520
/** m ahead where the strip's arrow looks for a bend */
const BEND_LOOK = 150
/** m behind the entry barrier: it still counts as ahead; the plaza has closed */
const AT_BARRIER = 3
const ENTRY_TAIL = (HW.TN - HW.BAR + HW.IN_NN) * C.SEG

/** Voice and signs know a turn by its junction, so a fork keeps what stands in for one. */
const standIns = new WeakMap<Gore, Intersection>()

function forkAsJunction(fork: Gore): Intersection {
  if (!standIns.has(fork)) standIns.set(fork, { IF: fork.GF, zStop: fork.z, dir: null } as Intersection)
  return standIns.get(fork)!
}

export const highwayGuide = {
  /** The highway of the running ride, until its exit barrier. */
  hwRide(): HighwayTrip | null {
    const { order } = this
    return order?.stage === 'trip' && order.hw && !order.hw.done ? order.hw : null
  },

  rampNext(): NavInstruction | null {
    const route = this.hwRide()
    const fork = route && (route.gOn?.dir === null ? route.gOn : route.gOff)
    if (!fork || fork.dir) return null
    const d = fork.z - (this.p.z + FRONT)
    if (d > RAMP_NEAR || d < -noseLength(fork)) return null
    return { it: forkAsJunction(fork), dir: 'R', ramp: fork === route.gOn ? 'on' : 'off' }
  },

  hwGuide(): HighwayGuide | null {
    const route = this.hwRide()
    if (!route) return null
    const { name, sign, sec } = route
    const { x, v } = this.p
    return {
      ...this.hwStep(route),
      name,
      sign,
      lane: x > C.LANE / 2,
      kmh: v * 3.6,
      ...(sec && !sec.done && { avg: sec.avg }),
    }
  },

  /** What comes next on the highway, and in how many metres. */
  hwStep({ sa, gOn, gOff, zTollIn, zToll = 0, inPassed }: HighwayTrip): Step {
    const { hz, world } = this
    const { z } = this.p
    const front = z + FRONT
    if (sa?.taken && z >= sa.zGore && z < saEnd(sa)) {
      const saPhase = z < sa.zPlaza0 ? 'entry' : z < sa.zPlaza1 ? 'plaza' : 'exit'
      return {
        k: 'sa',
        d: Math.max(0, (saPhase === 'entry' ? sa.zPlaza0 : saEnd(sa)) - front),
        saName: sa.name,
        saPhase,
      }
    }
    if (gOn && !gOn.dir) return { k: 'on', d: gOn.z - front }
    if (zTollIn && !inPassed && front < zTollIn + AT_BARRIER) return { k: 'tollIn', d: zTollIn - front }
    const isBehindBarrier = !!zTollIn && front >= zTollIn && z < zTollIn + ENTRY_TAIL
    if (isBehindBarrier || (hz === 'ramp' && world.segAt(z)?.ramp === 'on')) return { k: 'ramp', d: 0 }
    if (hz === 'mrg') return { k: 'mrg', d: 0 }
    if (!gOff || gOff.dir) return { k: hz === 'ramp' ? 'off' : 'toll', d: zToll - front }
    const d = gOff.z - front
    return { k: d < EXIT_NEAR ? 'exit' : 'hw', d, c: world.curveAt(z + BEND_LOOK) }
  },
} satisfies ThisType<Sim>
