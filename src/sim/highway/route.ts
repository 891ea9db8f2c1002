// What a ride keeps of its highway. Plain data: a truck's save holds it.
import { C } from '../../world/constants'
import { HW } from '../../world/highway/constants'
import type { HighwayRoute, ServiceArea } from '../../world/highway/route'

/** The stretch over which the average speed is measured. Metres and seconds of the drive. */
export interface Section {
  z0: number
  t0: number
  /** km/h so far, 0 in the first moments */
  avg: number
  done: boolean
  /** where and when the car was last, and what it has spent in the service area */
  saLastZ?: number
  saLastT?: number
  saDistance?: number
  saTime?: number
}

export interface HighwayTrip extends HighwayRoute {
  /** yuan, paid by the passenger */
  fee: number
  /** m that wrong turns have added */
  extra: number
  /** the car is on the highway; it has left it again. Both also when the highway was given up. */
  on: boolean
  done: boolean
  /** s expected for what is left of the way */
  left?: number
  sec?: Section
  /** the entry barrier lies behind */
  inPassed?: boolean
  /** a truck has paid at the exit */
  freightPaid?: boolean
}

/** Where the way through a service area has merged into the main line again. */
export const saEnd = ({ zPlaza1 }: ServiceArea): number => zPlaza1 + (HW.SA.BN + HW.MN) * C.SEG

/** Whether a kind of highway piece is main line: the merge counts. */
export const isMainLine = (kind: string | undefined): boolean => kind === 'hw' || kind === 'mrg'
