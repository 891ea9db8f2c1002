// What a ride remembers besides its order.
import type { Sim } from '../sim/sim'
import type { BrakeEpisode } from './comfort/hard-brakes'
import type { Venues } from './orders/venues'

export interface RideState {
  /** the braking that the passenger feels */
  braking: BrakeEpisode | null
  /** buildings of destinations; the view is open for a new one in the next step */
  venues: Venues | null
  isViewOpen: boolean
}

/** The operations of this folder: they alone may write `sim.rideState`. */
export type TaxiRoom = ThisType<Sim & { rideState: RideState }>

export const newRideState = (): RideState => ({ braking: null, venues: null, isViewOpen: false })
