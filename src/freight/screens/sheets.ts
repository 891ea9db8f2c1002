// The dispatch board and the receipt: what they show, and what a press on them does. Every change is a save transaction.
import { canStart } from '../../career/careers'
import type { Save } from '../../career/record'
import { money } from '../../core/money'
import type { Game } from '../../shell/game'
import { envelopeOf, invitationsOf, shownSave, turnTo } from '../../ui/career-sheets'
import { splitAction } from '../../ui/kit/actions'
import { boardModel, closedBoard } from '../board'
import { ensure, isShift } from '../career'
import { purchase, SHIFT_FIRST, select, setLegacyRoads } from '../garage'
import { inspect } from '../inspect/save'
import { access } from '../install'
import type { FreightRunReceipt } from '../record'
import { start } from '../start'
import { isTruckId, vehicles } from '../trucks'
import type { FreightPart } from './part'
import { type BoardSnapshot, projectBoard, projectReceipt, type ReceiptSnapshot } from './snapshots'

/**
 * What the controller needs of a screen: draw this snapshot, or go away. Drawing again replaces
 * what was shown.
 */
interface View<Snapshot> {
  show(snapshot: Snapshot): void
  hide(): void
}

export interface FreightViews {
  board(act: (action: string) => void): View<BoardSnapshot>
  receipt(act: (action: string) => void): View<ReceiptSnapshot>
}

type Sheets = Pick<FreightPart, 'board' | 'openBoard' | 'renderBoard' | 'renderReceipt' | 'vehicleAct'>

/**
 * Joins the two views to the game. The views get their action handlers once, here; both handlers
 * are function declarations, so they can be passed before their text is reached.
 */
export function createFreightSheets(game: Game, views: FreightViews): Sheets {
  const boardView = views.board(boardAct)
  const receiptView = views.receipt(receiptAct)
  /** the road of each offer */
  const chosen = new Map<string, string>()

  // The one way to a save from these sheets. The mutation works on a candidate, and what must
  // follow a stored change belongs in after, not behind the call.
  const change = (
    kind: string,
    label: string,
    mutation: (candidate: Save) => unknown,
    after: () => unknown,
    view?: 'garage',
  ) => void game.transactions.begin('freight', kind, label, mutation, after, view)

  // An open transaction has the say over the notice; the reason from inspect() is used only when
  // none is open.
  function envelope() {
    const { open } = game.transactions
    return envelopeOf(open, open ? '' : inspect(game.data).reason)
  }

  function hide(): void {
    boardView.hide()
    receiptView.hide()
  }

  // Drops the running simulation before the mode turns, and hands over hide so that the sheets can
  // be cleared.
  function showScreen(mode: 'freight-board' | 'freight-receipt'): void {
    game.sim = null
    turnTo(game, mode, 'freight', hide)
  }

  // Builds a fresh snapshot at each call. During a recovery the save isn't read for offers, and a
  // closed board stands in.
  function board(): BoardSnapshot {
    const model = game.transactions.open?.kind === 'recover' ? closedBoard('') : boardModel(shownSave(game))
    return projectBoard(model, envelope(), chosen)
  }

  function renderBoard(): void {
    // Recovery comes first. If recoverFreight() takes over, nothing is drawn here; it has been
    // given renderBoard to come back to.
    if (game.transactions.recoverFreight(renderBoard)) return
    showScreen('freight-board')
    const snapshot = board()
    // Offers change between rounds. Choices for offers that are gone are dropped, so the map
    // doesn't grow with dead ids.
    for (const offerId of chosen.keys()) if (!snapshot.offers.some(({ id }) => id === offerId)) chosen.delete(offerId)
    boardView.show(snapshot)
  }

  function leave(to: () => unknown): void {
    hide()
    to()
  }

  // Presses that need a truck at rest. boardAct() reaches this table only after it has turned away
  // a running shift.
  const betweenRuns: Record<string, (rest: string) => void> = {
    roads(kind) {
      const legacy = kind === 'legacy'
      // Both sides are booleans, so a press on the map already in use ends here without a save.
      if (legacy === !!game.data.career.freight?.legacyRoads) return
      change('roads', legacy ? '切到旧版路线' : '切回七城地图', save => setLegacyRoads(save, legacy), renderBoard)
    },
    route(rest) {
      // The id of an offer has colons of its own.
      const colon = rest.lastIndexOf(':')
      // Cutting at the last colon leaves the others in the offer's id: "a:b:c" sets road "c" for
      // offer "a:b". Road ids must therefore hold no colon.
      chosen.set(rest.slice(0, colon), rest.slice(colon + 1))
      renderBoard()
    },
    start(offerId) {
      if (!canStart(game.data, 'freight', game.shifts.careersContext()).ok) return
      // Read from a fresh board, so routeId already includes the road the player chose. If the
      // offer has gone meanwhile, the board is redrawn instead.
      const offer = board().offers.find(({ id }) => id === offerId)
      if (!offer) return renderBoard()
      // The drive may have to wait for the map: until then the board shows the run.
      change(
        'start',
        '确认接单与运输路线',
        save => start(save, offerId, offer.routeId),
        () => {
          renderBoard()
          game.driveEntry.enter(true)
        },
      )
    },
  }

  // The order of the checks matters. An open transaction lets nothing but a retry through; going
  // back and the save help come before inspect(), so a save with problems doesn't trap the player;
  // the shift check comes after the actions that are allowed during a run.
  function boardAct(action: string): unknown {
    const { cockpit, data, home, preparation, saveHelp, sound, transactions } = game
    // A press may still arrive after the screen has changed.
    if (game.mode !== 'freight-board') return
    // Any press but continue gives up the drive that is being prepared.
    if (action !== 'continue') preparation.cancel()
    sound.unlock()
    if (transactions.open) return action === 'retry' && transactions.retry()
    if (action === 'back') return leave(home.render)
    if (action === 'save-help') return saveHelp.open()
    if (!inspect(data).ok) return
    if (action === 'continue') return isShift(data.shift) && game.driveEntry.enter()
    if (action === 'receipt') return renderReceipt()
    if (action === 'garage') return leave(() => home.openGarage('freight-board'))
    if (data.shift) return cockpit.toast(SHIFT_FIRST, 'info')
    const [verb, rest] = splitAction(action)
    return betweenRuns[verb]?.(rest)
  }

  const invitations = ({ runId, complete, king, family }: FreightRunReceipt) =>
    invitationsOf(game, 'freight', runId, { king: complete && king, family: family?.done })

  function renderReceipt(given?: unknown): void {
    // A receipt passed in wins; otherwise the last one of the shown save is used. Without either,
    // the board is drawn.
    const receipt = (given as FreightRunReceipt | null) ?? shownSave(game).career.freight?.lastReceipt
    if (!receipt) {
      renderBoard()
      return
    }
    showScreen('freight-receipt')
    receiptView.show(projectReceipt(receipt, envelope(), invitations(receipt)))
  }

  // Runs as a mutation on the candidate. It relies on a stored receipt being there, as it is when
  // the receipt screen is left.
  function acknowledge({ career }: Save): void {
    career.freight!.lastReceipt!.acknowledged = true
  }

  function receiptAct(action: string): unknown {
    const { adBuffs, data, home, share, sound, transactions } = game
    if (game.mode !== 'freight-receipt') return
    sound.unlock()
    // As on the board, an open transaction accepts only a retry.
    if (transactions.open) return action === 'retry' && transactions.retry()
    const receipt = data.career.freight!.lastReceipt!
    if (action === 'share') return share?.postReceipt('freight', receipt)
    if (action === 'cityking') return game.cityKing?.open('freight')
    if (action === 'follow') return share?.follow()
    if (action === 'adtrial-hide') return adBuffs.act(action)
    // Where to go once the receipt is acknowledged. Actions other than next and back belong to the
    // ad buffs.
    const next = () =>
      leave(action === 'next' ? renderBoard : action === 'back' ? home.render : () => adBuffs.act(action))
    // The first departure saves the acknowledgement and moves on afterwards; later ones leave at
    // once without another save. Sharing, following and hiding the trial returned earlier and
    // don't acknowledge anything.
    return receipt.acknowledged ? next() : change('ack', '保存本次收工进度', acknowledge, next)
  }

  return {
    board,
    renderBoard,
    renderReceipt,

    // Locked freight leads to the install page. On the first visit the career record is created in
    // a transaction, and the board is drawn after it.
    openBoard() {
      const { data, saves, transactions } = game
      if (transactions.open || !saves.loaded || data.career.homeApp !== 'freight') return
      if (!access(data.career).unlocked) game.home.showApp('freight-install')
      else if (data.career.freight) renderBoard()
      else change('init', '开通城际货运', ({ career }) => ensure(career), renderBoard)
    },

    // Returns false only for verbs of others. True means the press was dealt with, even if it was
    // refused for a bad save, an unknown truck or a running shift.
    vehicleAct(action, after) {
      const [verb, id] = splitAction(action)
      if (verb !== 'select' && verb !== 'buy') return false
      if (!inspect(game.data).ok || !isTruckId(id)) return true
      const { name, priceMinor } = vehicles[id]
      // Held back as a function, because the purchase must wait for the player's confirmation.
      const buy = () => change('purchase', '确认货车购买', save => purchase(save, id), after, 'garage')
      if (game.data.shift) game.cockpit.toast(SHIFT_FIRST, 'info')
      else if (verb === 'select') change('select', '保存货车选择', save => select(save, id), after, 'garage')
      else void game.askConfirm(`花 ${money(priceMinor / 10)} 买「${name}」？`, buy)
      return true
    },
  }
}
