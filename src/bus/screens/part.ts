import type { Save } from '../../career/record'
import type { CareerDrive } from '../../shell/drive-entry'
import type { BuffTotals } from '../../social/ad-buffs'
import type { BusFacts } from '../../ui/home/models/garage'

/** What the rest of the game asks of the bus. */
export interface BusPart {
  drive: CareerDrive
  /** yuan on which blessings count, so far */
  adTotals(save: Save): BuffTotals
  renderDepot(): void
  renderReceipt(receipt: unknown): void
  settle(complete: boolean): void
  /** what the home screen shows of it */
  home(): BusFacts
  openDepot(): void
  /** begins a run if its plan is still the one that the player saw */
  start(kind: string, planId?: string): void
  /** scenery of the running or the selected route */
  sceneryProfile(): string
  /** the rules of excellent stops */
  openHelp(): void
}
