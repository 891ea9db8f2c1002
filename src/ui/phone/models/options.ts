import type { Career, Challenge } from '../../../career/record'
import type { EnergyView } from '../../../energy/view'
import type { CardModel } from './snapshot'

/** What the phone shows that no drive knows. */
export interface PhoneOptions {
  career: Career
  /** a friend's result to beat */
  challenge: Challenge | null
  /** the ticket of the road trip lies on the phone */
  ticketOpen: boolean
  /** the owner's medal of a tier, as a picture */
  medal(tier: number): string
  /** puts the words of the driver's family into a text */
  familyText(text: string): string
  /** the card of a station at hand, or of those nearby */
  energyCard(view: EnergyView, order: { hasOrder: boolean }): CardModel | null
}
