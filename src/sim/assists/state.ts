// What the assists remember from one step to the next.
import type { Sim } from '../sim'
import type { AebStop } from './assists'
import type { BlindSpotLamp } from './blind-spot'
import type { Threat } from './emergency-braking'

export interface AssistState {
  /** what the emergency brake holds the car for */
  threat: Threat | null
  /** since it stands under that brake */
  stop: AebStop | null
  /** share of a full battery that braking may still bring back */
  regenCredit: number
  /** it does so until then (s) */
  regenUntil: number
  /** the mirror's lamps, and until when (s) the left and the right one stay lit */
  blindSpot: Record<'l' | 'r', BlindSpotLamp>
  lampUntil: [number, number]
}

/** The operations of this folder: they alone may write `sim.assistState`, and these fields of the drive. */
export type AssistRoom = ThisType<Sim & { assistState: AssistState; cruiseKmh: number }>

export const newAssistState = (): AssistState => ({
  threat: null,
  stop: null,
  regenCredit: 0,
  regenUntil: 0,
  blindSpot: { l: 0, r: 0 },
  lampUntil: [0, 0],
})
