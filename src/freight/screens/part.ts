import type { Save } from '../../career/record'
import type { CareerDrive } from '../../shell/drive-entry'
import type { BuffTotals } from '../../social/ad-buffs'
import type { FreightHome } from '../../ui/home/models/garage-model'

/** What the rest of the game asks of the truck. */
export interface FreightPart {
  drive: CareerDrive
  adTotals(save: Save): BuffTotals
  home(): FreightHome | null
  openBoard(): void
  renderBoard(): void
  renderReceipt(receipt: unknown): void
  settle(complete: boolean): void
  /** loads or unloads, once the save is confirmed */
  operate(operation: 'load' | 'unload' | 'nap' | 'wake'): void
}
