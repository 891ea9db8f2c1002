// What the cockpit asks of the phone on the dashboard. The phone shows plain records and answers with nothing: the
// cockpit reads the player's choices off its elements.
import type { Drive, Game } from '../../../shell/game'
import type { SlideState } from '../../kit/gestures/slide'
import type { BoardingIncome } from '../../phone/models/bus-card'
import type { PassengerFlow } from '../../phone/models/bus-platform'
import type { PhoneMapSnapshot } from '../../phone/models/map-shapes'
import type { MapKind, PhoneSnapshot } from '../../phone/models/snapshot'

export interface ScrollState {
  shown: boolean
  moreTop: boolean
  moreBottom: boolean
  top: string
  height: string
}

/** A message of the family. */
export interface PhoneNotification {
  /** role of the one who writes */
  who: string
  avatar: string
  name: string
  text: string
}

export interface PhoneView {
  update(snapshot: PhoneSnapshot): void
  updateMap(map: PhoneMapSnapshot): void
  setSlide(part: Partial<SlideState>): void
  setScroll(part: Partial<ScrollState>): void
  /** a passenger pays at the bus's door */
  board(boarding: BoardingIncome): void
  /** passengers at that door, in every frame while it is open */
  flow(flow: PassengerFlow): void
  /** a message lies over the phone; null takes it away */
  notify(message: PhoneNotification | null): void
  /** the phone has another size */
  refreshLayout(): void
  destroy(): void
}

/** How each career's drive becomes what its phone shows. */
export interface PhoneModels {
  project(sim: Drive, game: Game): PhoneSnapshot
  /** Works out the way of an order that begins to ring. */
  prepareOffer(sim: Drive): void
  projectMap(sim: Drive, targetZ: number, kind: MapKind, size: { width: number; height: number }): PhoneMapSnapshot
}
