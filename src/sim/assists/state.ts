// What the assists remember from one step to the next.
import type { Sim } from '../sim'
import type { AebStop } from './assists'
import type { Threat } from './emergency-braking'

export interface AssistState {
  /** what the emergency brake holds the car for */
  threat: Threat | null
  /** since it stands under that brake */
  stop: AebStop | null
  /** share of a full battery that braking may still bring back */
  regenCredit: number
  /** until when (s) the mirror's left and right lamps stay lit */
  lampUntil: [number, number]
}

/** The operations of this folder: they alone may write `sim.assistState`. */
export type AssistRoom = ThisType<Sim & { assistState: AssistState }>

export const newAssistState = (): AssistState => ({ threat: null, stop: null, regenCredit: 0, lampUntil: [0, 0] })
