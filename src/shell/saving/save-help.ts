// The one sheet on which the player sees whether his progress is safe, and chooses between copies of it.
import type { Game } from '../game'
import type { Page } from '../page'
import { recoverySummary, type SaveHelpModel } from '../save/summary'
import type { ListedCopy } from '../storage/storage'

export interface RestoreAnswer {
  ok?: true
  /** the switch has begun and may only be tried again */
  started?: boolean
  error?: string
}

export interface SaveHelpView {
  open(model: SaveHelpModel): void
  isOpen(): boolean
  updateSaveStatus(status: string, unsaved: boolean, cloudAllowed: boolean, recoveryAllowed: boolean): void
  updateCloud(cloud: SaveHelpModel['cloud']): void
}

export interface SaveHelp {
  open(): void
  isOpen(): boolean
  /** the player is where he can choose another copy: at home, with nothing being written or published */
  mayChoose(): boolean
}

const GO_HOME = '请先回到首页，等当前保存或分享结束后再恢复。'
const UNCONFIRMED = '恢复尚未确认。两份进度会保留，请重试确认后再继续游戏。'
const SAVED = '本次进度已确认保存'

/** @param mount makes the sheet; it is asked at the first opening */
export function createSaveHelp(
  game: Game,
  page: Page,
  mount: (answer: (action: string, write?: string) => unknown) => SaveHelpView,
): SaveHelp {
  let view: SaveHelpView | undefined

  const mayChoose = (): boolean =>
    game.mode === 'garage' && !game.transactions.open && !game.share?.inFlight && !game.delivery?.open

  const listed = (copies: ListedCopy[]) =>
    copies.map(({ id, data, savedAt }) => ({ id, rows: recoverySummary(data, savedAt) }))

  function model(): SaveHelpModel {
    const { data, saves, storage } = game
    const recoveries = listed(storage.recoveryList())
    const earlier = saves.loaded && !recoveries.length ? listed(storage.earlierList()) : []
    return {
      loaded: saves.loaded,
      status: saves.status(),
      unsaved: saves.unsaved(),
      cloud: game.cloud?.view() ?? null,
      cloudAllowed: mayChoose(),
      recoveryAllowed: mayChoose() && saves.loaded,
      current: recoveries.length || earlier.length ? recoverySummary(data, 0).slice(0, -1) : [],
      recoveries,
      earlier,
    }
  }

  function updateStatus(): void {
    const { saves } = game
    view?.updateSaveStatus(saves.status(), saves.unsaved(), mayChoose(), mayChoose() && saves.loaded)
    if (game.cloud && view?.isOpen()) view.updateCloud(game.cloud.view())
  }

  async function restore(id: string): Promise<RestoreAnswer> {
    const { data, saves, storage } = game
    if (!saves.loaded || saves.onTrial || !mayChoose()) return { started: false, error: GO_HOME }
    if (await storage.restore(id, JSON.stringify(data))) {
      page.reload()
      return { ok: true }
    }
    return { started: storage.restoring, error: UNCONFIRMED }
  }

  async function saveNow(): Promise<void> {
    const { saves, storage, transactions } = game
    const confirmed = transactions.open ? transactions.retry() : storage.reopen().then(() => saves.save())
    if (await confirmed) game.cockpit.toast(SAVED, 'good')
  }

  /** The player closed the sheet after he saw other copies: they are kept, and he plays on. */
  function keepCurrent(): void {
    if (!game.saves.loaded || !game.storage.acknowledge()) return
    void game.saves.save()
    if (game.mode === 'garage' && !game.firstScreen.picking) game.home.render()
  }

  function answer(action: string, write?: string): unknown {
    const ofCloud = game.cloud?.answer(action, write)
    if (ofCloud !== undefined) return ofCloud
    if (action.startsWith('restore:')) return restore(action.slice('restore:'.length))
    if (action === 'save') return saveNow()
    if (action === 'keep-current') return keepCurrent()
    if (action !== 'retry') return undefined
    if (game.transactions.open) return game.transactions.retry()
    return game.saves.loaded ? undefined : game.loading.load(true)
  }

  return {
    mayChoose,
    isOpen: () => view?.isOpen() ?? false,
    open() {
      game.preparation.cancel()
      if (view?.isOpen()) return
      if (!view) {
        view = mount(answer)
        game.saves.watch(updateStatus)
      }
      view.open(model())
    },
  }
}
