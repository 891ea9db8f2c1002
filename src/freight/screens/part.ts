import type { Save } from '../../career/record'
import type { CareerDrive } from '../../shell/drive/drive-entry'
import type { BuffTotals } from '../../social/ad-buffs'
import type { TruckBoard } from '../../ui/apps/models/fleets'
import type { CareerWall } from '../../ui/apps/models/titles'
import type { FreightHome } from '../../ui/home/models/garage-model'

/** What the rest of the game asks of the truck. */
export interface FreightPart {
  drive: CareerDrive
  adTotals(save: Save): BuffTotals
  home(): FreightHome | null
  openBoard(): void
  /** For the garage: the board of the save that is shown, with its envelope. Made anew. */
  board(): TruckBoard
  /** Chooses or buys a truck from the garage. False for any other action. */
  vehicleAct(action: string, after: () => void): boolean
  titlesModel(canShare: boolean): CareerWall
  renderBoard(): void
  renderReceipt(receipt: unknown): void
  settle(complete: boolean): void
  /** loads or unloads, once the save is confirmed */
  operate(operation: 'load' | 'unload' | 'nap' | 'wake'): void
}
