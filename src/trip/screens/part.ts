import type { CareerDrive } from '../../shell/drive/drive-entry'
import type { PauseLabels } from '../../ui/settings/models/settings'
import type { TripPlace, TripReceipt } from '../record'

/** What the rest of the game asks of the road trip. */
export interface TripPart {
  drive: CareerDrive
  openStart(): void
  renderStart(): void
  /** the last one */
  renderReceipt(): void
  renderTransaction(): void
  /** where the trip of a receipt was ended, if that was a place with a name */
  receiptPlace(receipt: TripReceipt): TripPlace | null
  /** city of the last milestone; empty when the trip can't be read */
  city(): string
  /** asks first, unless the player has agreed already */
  settle(agreed: boolean): void
  /** home, where the trip waits at its last milestone */
  leave(): void
  /** A trial drive on a copy of the save. False when it has not begun. */
  startTrial(): boolean
  /** a trial ends, and with it the copy of the save on which it ran */
  endTrial(): void
  /** what the ways out are called in the pause */
  pauseLabels(): PauseLabels
  /** back to the last milestone */
  goBack(): void
  offerRecovery(): void
  /** a city or a toll was reached */
  onTripEvent(): void
  /** five times a second while any drive runs: the ticket may have run out */
  tick(): void
  /** the phone is put away on the open road, and comes out where there is something to do */
  refreshPhone(): void
  phoneAway(): boolean
  /** a half-dragged icon of the phone goes back */
  dropGesture(): void
  /** the ticket lies on the phone */
  ticketOpen(): boolean
  closeTicket(): void
  /** the driver stays where the road trip may end */
  endAt(place: TripPlace): void
}
