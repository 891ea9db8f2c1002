// What the assists remember from one step to the next.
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

export const newAssistState = (): AssistState => ({ threat: null, stop: null, regenCredit: 0, lampUntil: [0, 0] })
