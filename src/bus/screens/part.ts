import type { Save } from '../../career/record'
import type { CareerDrive } from '../../shell/drive/drive-entry'
import type { BuffTotals } from '../../social/ad-buffs'
import type { BusDepot } from '../../ui/apps/models/fleets'
import type { BusFacts } from '../../ui/home/models/garage'
import type { BusTitleWall } from '../title-wall'
import type { BusShare } from './share'

/** What the rest of the game asks of the bus. */
export interface BusPart {
  drive: CareerDrive
  /** what cards and notes need of it */
  share: BusShare
  /** yuan on which blessings count, so far */
  adTotals(save: Save): BuffTotals
  renderDepot(): void
  renderReceipt(receipt: unknown): void
  settle(complete: boolean): void
  /** what the home screen shows of it */
  home(): BusFacts
  openDepot(): void
  /** For the garage: the depot of the save that is shown, with its envelope and its tanks. Made anew; never throws. */
  depot(): BusDepot
  /** Chooses, buys or fills a bus from the garage. False for any other action. */
  vehicleAct(action: string, after: () => void): boolean
  titlesModel(canShare: boolean): BusTitleWall
  /** for tests in the console: the king of the running drive reigns at once, for his whole time */
  forceKing(): void
  /** begins a run if its plan is still the one that the player saw */
  start(kind: string, planId?: string): void
  /** scenery of the running or the selected route */
  sceneryProfile(): string
  /** the player wants more or fewer remarks of passengers */
  chatChanged(): void
  /** the rules of excellent stops */
  openHelp(): void
}
