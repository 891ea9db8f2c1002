// What the car touches, and how it gets free.
import type { Sim } from '../sim'
import type { WorldPose } from '../state'
import type { Hittable } from './targets'
import type { TrailSpot } from './tow'

export interface ContactState {
  /** something stopped or redirected the car in this step */
  isBlocked: boolean
  /** a neighbour holds the car outside a narrowing kerb */
  isPinned: boolean
  /** when either was so last */
  blockedT: number
  /** until then (s) nothing turns the car back towards the road */
  freeUntil: number
  /** the driver backs out with the accelerator */
  backsOut: boolean
  /** when the player last crashed into a car */
  crashT: number
  /** what the car slid along last, and when */
  slidAlong: Hittable | null
  slidT: number
  /** s of pushing against something, and where that began */
  pushedFor: number
  pushedFrom: WorldPose | null
  /** no escape, and no look for one, before these times */
  escapeAfter: number
  lookAfter: number
  /** this step ends with an escape */
  escapes: boolean
  /** driven places, the last at the end: a tow may return there */
  trail: TrailSpot[]
}

/** The operations of this folder: they alone may write `sim.contactState`, and these fields of the drive. */
export type ContactRoom = ThisType<Sim & { contactState: ContactState; crashCd: number; bumpCd: number }>

export const newContactState = (): ContactState => ({
  isBlocked: false,
  isPinned: false,
  blockedT: Number.NEGATIVE_INFINITY,
  freeUntil: 0,
  backsOut: false,
  crashT: Number.NEGATIVE_INFINITY,
  slidAlong: null,
  slidT: Number.NEGATIVE_INFINITY,
  pushedFor: 0,
  pushedFrom: null,
  escapeAfter: 0,
  lookAfter: 0,
  escapes: false,
  trail: [],
})
