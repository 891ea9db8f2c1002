// What the driver has told others by signals, lamps and horn, and in which lane he drives. What the dashboard shows, and what
// a run stores, stands in the drive itself.
import type { Intersection } from '../../world/junction'
import type { Blink } from '../events'
import type { Sim } from '../sim'
import type { TrafficCar } from '../traffic/car'

export interface SignalState {
  /** side and time (s) of the signal switched off last */
  offSide: Blink
  offT: number
  /** a finger holds the lever: a short signal goes on */
  isLeverHeld: boolean
  /** s since the lever began to come back; for which the car has kept its lane; for which the signal has no purpose */
  returning: number
  settledFor: number
  staleFor: number
  /** the junction ahead for which the signal of a lane change stays on */
  keptFor: Intersection | null
  /** the side that the navigation has the car signal */
  navSide: Blink
  /** side and time of the last turn of the wheel */
  steerSide: Blink
  steerT: number
  /** lane of the last step, -1 left to 1 right; when the car came there, and when by driving, signalled or not */
  lane: number | null
  laneSince: number
  changedT: number
  wasSignalled: boolean
  /** the headlamps: 0 off, 1 dipped, 2 high */
  lamp: 0 | 1 | 2
  /** the high beam is dipped for others */
  isDipped: boolean
  /** when the last single flash began; before then no car ahead is asked to move over (s) */
  flashedT: number
  flashAfter: number
  /** when the horn sounded last */
  honkedT: number
  /** who has been urged, how often, and when last */
  urged: TrafficCar | null
  urges: number
  urgedT: number
  /** green lights in a row */
  greens: number
  /** told in this drive: signal in time; the signal is still on; a double flash moves cars */
  toldSignal: boolean
  toldStale: boolean
  toldFlash: boolean
}

/** The operations of this folder: they alone may write `sim.signalState`, and these fields of the drive. */
export type LawRoom = ThisType<
  Sim & {
    signalState: SignalState
    blink: Blink
    blinkFlash: number
    blinkAuto: boolean
    blinkMan: boolean
    blinkOnT: number
    _sigT: number
    hi: boolean
    hiT: number
    flashT: number
    yelT: number
  }
>

export const newSignalState = (): SignalState => ({
  offSide: 0,
  offT: -9,
  isLeverHeld: false,
  returning: 0,
  settledFor: 0,
  staleFor: 0,
  keptFor: null,
  navSide: 0,
  steerSide: 0,
  steerT: Number.NEGATIVE_INFINITY,
  lane: null,
  laneSince: Number.NEGATIVE_INFINITY,
  changedT: Number.NEGATIVE_INFINITY,
  wasSignalled: false,
  lamp: 0,
  isDipped: false,
  flashedT: -9,
  flashAfter: 0,
  honkedT: Number.NEGATIVE_INFINITY,
  urged: null,
  urges: 0,
  urgedT: -99,
  greens: 0,
  toldSignal: false,
  toldStale: false,
  toldFlash: false,
})
