/*
 * Builds the controllers around the save as one set of fields for the game's record. All but the
 * storage are handed the game itself; saves, transactions, save help and reset look up their
 * neighbours there when they are called, so the set must be entered in the record before they are
 * used.
 */
import { type Confirm, createAskConfirm } from '../ask'
import type { Clock } from '../clock'
import type { CloudSave } from '../cloud/cloud-save'
import type { Game } from '../game'
import type { Page } from '../page'
import { createFirstScreen, type PickView } from '../start/first-screen'
import { createLoading } from '../start/load'
import { createStorage } from '../storage/storage'
import type { Store } from '../storage/store'
import { createResetGame } from './reset'
import { createSaveHelp, type SaveHelpView } from './save-help'
import { createSaves } from './saves'
import { createTransactions } from './transactions'

/** What the controllers around the save need from outside. */
export interface SaveSurroundings {
  stores: readonly Store[]
  /**
   * Goes to the storage alone; without it the storage is built from the stores and the clock.
   */
  cloudSave?: CloudSave
  clock: Clock
  page: Page
  confirm: Confirm
  pick: PickView
  /**
   * Called at the first opening of the sheet. The answer takes actions such as 'save' or
   * 'restore:' followed by a copy's id.
   */
  mountSaveHelp(answer: (action: string) => unknown): SaveHelpView
  portraitOnly: boolean
}

/** Everything around the save, to be entered in the game's record. `game.loading.load()` then starts it. */
export const saveControllers = (game: Game, outside: SaveSurroundings) => {
  const { stores, clock, page, confirm, pick, mountSaveHelp, portraitOnly } = outside
  return {
    storage: createStorage(stores, clock, outside.cloudSave),
    saves: createSaves(game),
    transactions: createTransactions(game, clock, page),
    loading: createLoading(game, clock, page),
    firstScreen: createFirstScreen(game, page, pick, portraitOnly),
    saveHelp: createSaveHelp(game, page, mountSaveHelp),
    resetGame: createResetGame(game),
    askConfirm: createAskConfirm(game, confirm, page.hidden),
  } satisfies Partial<Game>
}
