// What a ride remembers besides its order.
import type { Sim } from '../sim/sim'
import type { BrakeEpisode } from './comfort/hard-brakes'
import type { Venues } from './orders/venues'
import type { TaxiOffer } from './types'

export interface RideState {
  /** s to the next offer */
  offerIn: number
  /** the braking that the passenger feels */
  braking: BrakeEpisode | null
  /** buildings of destinations; the view is open for a new one in the next step */
  venues: Venues | null
  isViewOpen: boolean
}

/** The operations of this folder: they alone may write `sim.rideState`, and these fields of the drive. */
export type TaxiRoom = ThisType<Sim & { rideState: RideState; offer: TaxiOffer | null; halt: boolean; ending: boolean }>

export const newRideState = (): RideState => ({ offerIn: 1.5, braking: null, venues: null, isViewOpen: false })
