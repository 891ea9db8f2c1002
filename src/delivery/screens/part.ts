import type { Save } from '../../career/record'
import type { CareerDrive } from '../../shell/drive-entry'
import type { BuffTotals } from '../../social/ad-buffs'
import type { DeliveryFacts } from '../../ui/home/models/delivery-home'

/** What the rest of the game asks of the rider. */
export interface DeliveryScreen {
  drive: CareerDrive
  /** what the home screen shows of it */
  home(): DeliveryFacts
  /** the rider has meals with him */
  carrying(): boolean
  /** what the running shift would bring home now */
  pendingFamilyNetMinor(): number
  /** works out the district's streets ahead of a shift */
  warmUp(): void
  openScreen(): void
  /** opens the rider's screen, and there the end of the shift */
  finish(agreed: boolean): void
  /** the rider's screen is open */
  readonly open: boolean
  readonly paused: boolean
  /** yuan on which blessings count, so far */
  adTotals(save: Save): BuffTotals
  /** darkness of its street, 0 to 1 */
  readonly night: number
  /** lets `dt` seconds pass, and draws */
  frame(dt: number): void
  pause(): void
  /** writes the ride's checkpoint into a save */
  snapshot(save: Save): void
  releaseInput(): void
  /** the window has a new size */
  resize(): void
  paint(): void
  /** leaves a ride whose record was put back to an earlier state */
  leaveLostRide(): void
}
