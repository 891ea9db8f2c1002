// The depot and the receipt: what they show of the save, and what their buttons do.

import type { Save } from '../../career/record'
import { energyDepot } from '../../energy/screens/lines'
import { projectHomeGoalChange } from '../../family/home/retired-goal'
import type { Game } from '../../shell/game'
import { envelopeOf, invitationsOf, invitedActions, NO_INVITATIONS, shownSave, turnTo } from '../../ui/career-sheets'
import { busError } from '../../ui/error-text'
import type { Mount } from '../../ui/kit/mount'
import { BUS_CONFIG, isShift } from '../config'
import { selectRoute } from '../depot'
import { type DepotModel, depotModel } from '../depot-model'
import { inspect } from '../inspect/save'
import { receiptModel } from '../receipt'
import type { BusRunReceipt } from '../record'
import { routeIds, routes } from '../routes'
import type { DepotSheet, DepotState } from './depot'
import type { BusEnvelope } from './menu-sheet'
import type { ReceiptSheet } from './receipt'

/**
 * A sheet is given the handler for its actions once, when it is created, and afterwards is only
 * shown with a new model or hidden.
 */
export type MountSheet<Model> = (act: (action: string) => void) => Pick<Mount<Model>, 'show' | 'hide'>

export interface SheetMounts {
  depot: MountSheet<DepotSheet>
  receipt: MountSheet<ReceiptSheet>
}

export const SHIFT_FIRST = '请先继续或结束当前班次，再换车或开启另一班'
const INCOMPATIBLE = '公交存档版本暂不兼容，请保留存档并升级游戏'

/**
 * Blocked follows from the inspection alone, not from an open transaction. A failed inspection
 * without a reason still gets a text, so the player is never left with an empty message.
 */
function busEnvelope({ transactions: { open }, data }: Game): BusEnvelope {
  const { ok, reason } = inspect(data)
  return { ...envelopeOf(open, ok ? '' : reason || INCOMPATIBLE), blocked: !ok, transactionKind: open?.kind ?? '' }
}

/**
 * Turns any error into a model that is not ok, so the depot can still open and say what is wrong
 * with the save.
 */
function modelOf(save: Save): DepotModel {
  try {
    const model = depotModel(save)
    // The return value is dropped, so this call matters through what it does to its arguments or
    // by throwing, which leads to the catch below.
    if (model.ok) energyDepot(save, model, routes[model.routeId].route.length / 1000)
    return model
  } catch (error) {
    return { ok: false, reason: busError(error), routeName: BUS_CONFIG.route.name }
  }
}

/**
 * The envelope is spread last and wins where both have a field of the same name.
 */
export const depotState = (game: Game, save = shownSave(game)): DepotState => ({
  ...modelOf(save),
  ...busEnvelope(game),
})

export function createSheets(game: Game, mounts: SheetMounts) {
  // An action counts only while the game is in the mode of its sheet; a late press on a sheet that
  // has been left does nothing.
  const depot = mounts.depot(action => game.mode === 'bus-depot' && depotAct(action))
  const receipt = mounts.receipt(action => game.mode === 'bus-receipt' && receiptAct(action))
  /** the receipt that is on the screen */
  let shown: BusRunReceipt | null = null

  function hide(): void {
    depot.hide()
    receipt.hide()
  }

  const enter = (mode: 'bus-depot' | 'bus-receipt'): void => turnTo(game, mode, 'bus', hide)

  function renderDepot(): void {
    enter('bus-depot')
    const state = depotState(game)
    // A blocked save keeps only the way back and the help. An open save is stricter still: pending
    // leaves nothing but retry.
    const operating = state.blocked ? [] : ['continue', 'garage', 'receipt', ...routeIds.map(id => `route:${id}`)]
    depot.show({ ...state, actions: state.pending ? ['retry'] : ['back', 'save-help', ...operating] })
  }

  const invitations = ({ runId, starAfter, starBefore, family }: BusRunReceipt) =>
    invitationsOf(game, 'bus', runId, { star: starAfter > starBefore, family: family?.done })

  function renderReceipt(given?: unknown): void {
    enter('bus-receipt')
    const { open } = game.transactions
    const save = shownSave(game)
    // A receipt passed in comes first, then that of the open transaction, then the last one in the
    // save. The choice is kept because sharing later needs the very receipt that is on the screen.
    shown = (given ?? open?.receipt ?? save.career.bus?.lastReceipt ?? null) as BusRunReceipt | null
    const offered = shown ? invitations(shown) : NO_INVITATIONS
    receipt.show({
      ...busEnvelope(game),
      ...offered,
      receipt: shown && receiptModel(shown, save),
      goalHint: open ? '' : projectHomeGoalChange(shown?.homeGoalChange ?? null),
      actions: open ? ['retry'] : ['back', ...invitedActions(offered)],
    })
  }

  // Hides both sheets before the next screen opens.
  function leave(to: () => unknown): void {
    hide()
    to()
  }

  const goHome = (): void => leave(() => game.home.showApp(null))

  function depotAct(action: string): void {
    const { cockpit, data, driveEntry, home, preparation, saveHelp, sound, transactions } = game
    // Every other button gives up a departure that is being prepared, even a retry.
    if (action !== 'continue') preparation.cancel()
    sound.unlock()
    if (action === 'retry') void transactions.retry()
    else if (action === 'back') goHome()
    else if (action === 'save-help') saveHelp.open()
    else if (action === 'receipt') renderReceipt()
    else if (action === 'continue') isShift(data.shift) && driveEntry.enter()
    else if (action === 'garage') leave(() => home.openGarage('bus-depot'))
    else if (data.shift) cockpit.toast(SHIFT_FIRST, 'info')
    else {
      // What remains after the tests above is taken as a route action: route:202 gives 202. A
      // running shift has been turned away before this point.
      const id = action.slice('route:'.length)
      // The selection is made on the save that the transaction hands over, and the depot is drawn
      // again as its follow-up.
      void transactions.begin('bus', 'route', '保存公交线路', save => selectRoute(save, id), renderDepot)
    }
  }

  /** Until this is written, every start of the game shows the receipt again. */
  function acknowledge(after: () => void): void {
    // Writes to the save it is given and not to the game's data, so the mark belongs to the
    // transaction.
    const mark = ({ career }: Save): void => {
      career.homeApp = 'bus'
      if (career.bus?.lastReceipt) career.bus.lastReceipt.acknowledged = true
    }
    void game.transactions.begin('bus', 'ack', '保存公交收工进度', mark, after)
  }

  // Going back and opening the trial both leave the receipt, so they are passed through
  // acknowledge first. Hiding the trial, sharing and following stay on the sheet and need no such
  // save.
  function receiptAct(action: string): void {
    const { adBuffs, share, sound, transactions } = game
    sound.unlock()
    if (action === 'retry') void transactions.retry()
    else if (action === 'back') acknowledge(goHome)
    else if (action === 'adtrial-open') acknowledge(() => leave(() => adBuffs.act(action)))
    else if (action === 'adtrial-hide') adBuffs.act(action)
    else if (action === 'share') void share?.postReceipt('bus', shown)
    else if (action === 'follow') void share?.follow()
    else if (action === 'cityking') game.cityKing?.open('bus')
  }

  return { renderDepot, renderReceipt, hide }
}
