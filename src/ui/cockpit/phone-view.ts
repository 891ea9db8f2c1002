// What the cockpit asks of the phone on the dashboard. The phone shows plain records and answers with nothing: the
// cockpit reads the player's choices off its elements.
import type { Drive, Game } from '../../shell/game'
import type { SimEvents } from '../../sim/events'
import type { SlideState } from '../kit/slide'

export interface PhoneSnapshot {
  clock: string
  stage: string
  /** what a full slide does */
  slide: { action?: string; label: string; disabled?: boolean } | null
  mapShown: boolean
  /** m along the road */
  targetZ?: number
  targetKind?: string
  card: { kind: string; energy?: unknown; passengerChat?: { id: string; text: string } | null }
  /** the door switch of a bus, beside the pedals */
  door?: BusDoor
  verdict?: unknown
  [detail: string]: unknown
}

export interface BusDoor {
  label: string
  phase: string
  enabled: boolean
  stateLabel: string
  reason: string
  open: boolean
}

export interface ScrollState {
  shown: boolean
  moreTop: boolean
  moreBottom: boolean
  top: string
  height: string
}

export interface PhoneView {
  update(snapshot: PhoneSnapshot): void
  updateMap(model: unknown): void
  setSlide(part: Partial<SlideState>): void
  setScroll(part: Partial<ScrollState>): void
  /** a passenger pays at the bus's door */
  board(boarding: SimEvents['bus-board'][0]): void
  /** a message of the family lies over the phone */
  notify(message: unknown): void
}

/** How each career's drive becomes what its phone shows. */
export interface PhoneModels {
  project(sim: Drive, game: Game): PhoneSnapshot
  projectMap?(sim: Drive, targetZ: number, kind: string, size: { width: number; height: number }): unknown
}
