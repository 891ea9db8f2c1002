import type { TrafficCar } from '../../sim/traffic/car'

/** "Follow that car": an order whose destination drives ahead. */
export interface ChaseTask {
  /** no car yet, behind it, it pulls over, and the two ends */
  state: 'waiting' | 'on' | 'stop' | 'done' | 'lost'
  car: TrafficCar | null
  /** s behind it, until it pulls over, out of reach, and to the next look for a car */
  t: number
  dur: number
  lost: number
  retry: number
  /** the last junction whose way was told */
  turnSaid?: number | string
  /** m/s that the car likes */
  vd0?: number
  /** while it pulls over: the driver is past its middle, and s for which he has been far past it */
  ahead: boolean
  passT: number
  /** its stop was fitted to the map */
  mapStop?: boolean
}

export const newChase = (): ChaseTask => ({
  state: 'waiting',
  car: null,
  t: 0,
  dur: 0,
  lost: 0,
  retry: 0,
  ahead: false,
  passT: 0,
})

/** What the followed car remembers of its changes of lane. */
export interface ChaseLane {
  /** it is between two lanes; on its way back to where it came from */
  changing: boolean
  returning: boolean
  /** s of the drive before which it begins no change, and none against `dir`, the side of the last */
  ready: number
  reverseReady: number
  dir: number
  /** the lane that the passenger has called out */
  saidTx: number | null
  /** s for which it has stood */
  blocked: number
}
