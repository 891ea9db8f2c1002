// The sheets before and after a road trip, and the transactions behind their buttons.
import type { Save } from '../../career/record'
import { post } from '../../family/chat/chat'
import { tripMsgs } from '../../family/chat/replies'
import type { Game } from '../../shell/game'
import type { DriveSpot } from '../../sim/map-state'
import { shownSave, turnTo } from '../../ui/career-sheets'
import { splitAction } from '../../ui/kit/actions'
import type { Mount } from '../../ui/kit/mount'
import { check, renew, renewCheck, start } from '../departure'
import { inspect, recoverable } from '../inspect'
import { defaults, HOME, normalize } from '../options'
import { isShift, type TripOptions } from '../record'
import { type Ending, recover, settle } from '../settle'
import { offeredOrigins, type ReceiptModel, receiptModel, type StartModel, startModel } from './models'

type Mounting<Model> = (onAction: (action: string) => void) => Pick<Mount<Model>, 'show' | 'hide'>

/**
 * How to mount each sheet. Tests pass plain objects here instead of drawn sheets.
 */
export interface SheetViews {
  start: Mounting<StartModel>
  receipt: Mounting<ReceiptModel>
}

/** What a sheet leaves for the drive that follows it. A reload forgets it. */
export interface Handover {
  /** the next drive begins with its ticket on the phone */
  isNewTicket: boolean
  /** where the ticket of that run ran out */
  expiredAt: { runId: string; at: DriveSpot | null } | null
  /** where that run is to begin */
  renewAt: Handover['expiredAt']
}

const SETTLING = '出发费不退，路上的过路费、油费等现在一起结算。'
const RECOVERY =
  '，这趟旅程没法继续了。\n结束它、清掉读不懂的旅程记录？原来的存档会另存一份，可以在存档帮助里换回；出发费不退，路上的花费不结算。'

/**
 * A whole number from 0 up to 0x7ffffffe; a draw of 0.5 gives 1073741823. Callers draw it before
 * the transaction begins, so the change itself contains no chance.
 */
export const drawSeed = (): number => Math.trunc(Math.random() * 0x7fffffff)

/**
 * Settling and the family's messages change the same candidate, so they are stored together or not
 * at all. The receipt has to come first, as the messages are made from it.
 */
function settleAndTell(candidate: Save, ending: Ending) {
  const receipt = settle(candidate, ending)
  const { fam } = candidate.career
  post(fam, tripMsgs(fam, receipt))
  return receipt
}

export function createTripSheets(game: Game, mounts: SheetViews, handover: Handover) {
  // Each view reports its presses under its own screen name, which act compares with the current
  // mode.
  const views = {
    'trip-start': mounts.start(action => act('trip-start', action)),
    'trip-receipt': mounts.receipt(action => act('trip-receipt', action)),
  }
  type Screen = keyof typeof views
  // The options chosen on the start sheet, kept between redraws. Null means that the next pick
  // starts from the career's defaults.
  let picked: TripOptions | null = null

  const moment = () => ({ data: game.data, open: game.transactions.open })
  const lastReceipt = () => shownSave(game).career.trip?.lastReceipt

  // Reads the shown save, and falls back to home if the chosen origin is no longer offered, so a
  // stale choice can't reach the purchase.
  function pick(): TripOptions {
    const { career } = shownSave(game)
    picked ??= { ...defaults(career), prefer: 'highway' }
    if (!offeredOrigins(career).includes(picked.origin)) picked.origin = HOME
    return picked
  }

  function hide(): void {
    for (const view of Object.values(views)) view.hide()
  }

  function renderStart(): void {
    turnTo(game, 'trip-start', 'taxi', hide)
    views['trip-start'].show(startModel(moment(), pick(), game.preparation.pending))
  }

  function renderReceipt(): void {
    // Without a receipt there is nothing to print, and the start sheet is shown instead.
    const receipt = lastReceipt()
    if (!receipt) {
      renderStart()
      return
    }
    turnTo(game, 'trip-receipt', 'taxi', hide)
    const { share } = game
    const sharing = { possible: !!share?.possible, busy: !!share?.inFlight }
    views['trip-receipt'].show(receiptModel(moment(), receipt, sharing))
  }

  function renderAnew(): void {
    picked = null
    renderStart()
  }

  function goHome(): void {
    hide()
    game.home.render()
  }

  // Runs once a purchase is written. The old expiry spot is cleared so that it can't serve a later
  // ticket; renewTrip has copied what it needs into renewAt before calling this.
  function driveOff(): void {
    picked = handover.expiredAt = null
    handover.isNewTicket = true
    game.driveEntry.enter(true)
  }

  /** The map comes before the money goes: a load that fails costs nothing. */
  function mayBuy(answer: ReturnType<typeof check>, redraw: () => void, again: () => void): boolean {
    // True lets the purchase go on now. The callback is the whole purchase function, so calling it
    // repeats the check on the save as it is then.
    if (answer.ok) return game.mapPackage.prepare(again)
    redraw()
    game.cockpit.toast(answer.reason, 'info')
    return false
  }

  function startTrip(): void {
    // A copy, because pick hands out the shared object and may change its origin while the
    // purchase is still under way.
    const options = { ...pick() }
    if (!mayBuy(check(game.data, options), renderStart, startTrip)) return
    const seed = drawSeed()
    void game.transactions.begin(
      'trip',
      'start',
      '确认出发与出发费',
      candidate => start(candidate, options, seed),
      driveOff,
    )
  }

  function renewTrip(): void {
    if (!mayBuy(renewCheck(game.data), renderReceipt, renewTrip)) return
    const seed = drawSeed()
    const { expiredAt } = handover
    // The spot counts only if it belongs to the run of the receipt on show. Otherwise it is null,
    // and the drive gets no spot from here.
    const at = expiredAt && expiredAt.runId === lastReceipt()?.runId ? expiredAt.at : null
    // The id of the new run is known only after the change has run on the candidate. It is kept
    // here for the callback that follows the write.
    let runId = ''
    const change = (candidate: Save) => {
      runId = renew(candidate, seed).trip.runId
    }
    void game.transactions.begin('trip', 'renew', '确认续票', change, () => {
      handover.renewAt = { runId, at }
      driveOff()
    })
  }

  function choose(action: string): void {
    const [list, id] = splitAction(action)
    // The action weather:snow replaces just the weather of the current pick. If normalize rejects
    // the combination, the previous pick stays.
    picked = normalize({ ...pick(), [list]: id }, game.data.career) ?? picked
    renderStart()
  }

  // Actions with a fixed meaning. Any other name is taken by act as an option and goes to choose.
  const buttons: Record<string, () => void> = {
    back: goHome,
    garage() {
      hide()
      game.home.openGarage('trip-start')
    },
    receipt: renderReceipt,
    start: startTrip,
    renew: renewTrip,
    again: renderAnew,
    share: () => game.share?.postReceipt('trip', lastReceipt()),
  }

  function act(screen: Screen, action: string): void {
    const { preparation, saveHelp, sound, transactions } = game
    // A press from a sheet that is no longer the current screen is dropped.
    if (game.mode !== screen) return
    preparation.cancel()
    sound.unlock()
    // Retry and help must come before the test for an open transaction, since they serve exactly
    // that case. The rest is ignored while one is open, so pressing start twice pays once.
    if (action === 'retry') void transactions.retry()
    else if (action === 'save-help') saveHelp.open()
    else if (!transactions.open) (Object.hasOwn(buttons, action) ? buttons[action] : choose)(action)
  }

  function offerRecovery(): void {
    const { askConfirm, cockpit, data, transactions } = game
    const found = inspect(data)
    if (found.ok || transactions.open) return
    // A save that can't be recovered only gets its reason as a toast; no question is asked and
    // nothing is changed.
    if (!recoverable(data)) {
      cockpit.toast(found.reason, 'bad')
      return
    }
    // Recovery runs as a transaction after the player agrees. The simulation is dropped in its
    // callback, so refusing the question leaves all as it was.
    void askConfirm(found.reason + RECOVERY, () =>
      transactions.begin('trip', 'recover', '结束读不懂的旅程', recover, () => {
        game.sim = null
        goHome()
        cockpit.toast('旅程已经结束，原来的存档另存了一份', 'info')
      }),
    )
  }

  async function writeSettlement(ending: Ending): Promise<void> {
    const { cockpit, transactions } = game
    if (transactions.open || !isShift(game.data.shift)) return
    // Tells apart two failures: the change was never run, or it ran and wasn't written. The toast
    // about storage belongs to the first.
    let tried = false
    const change = (candidate: Save) => {
      tried = true
      return settleAndTell(candidate, ending)
    }
    // The drive is given up only in the callback, after the settlement has been written. Until
    // then a failure can still return to it.
    const settled = await transactions.begin('trip', 'settle', '确认旅程结算', change, () => {
      game.sim = null
      renderReceipt()
    })
    // A transaction still open keeps the trip's settlement waiting for a retry, so neither the
    // pause nor the toast is wanted then.
    if (settled || transactions.open) return
    // Nothing was begun, so the player gets his pause back, with its ways out.
    if (game.mode === 'drive') game.pausePanel.show()
    if (!tried) cockpit.toast('存档暂时不能写入，这趟先留着，稍后再结算', 'bad')
  }

  // Damage is looked for first, because a trip that can't be read can't be settled and goes to
  // recovery. Without agreement it asks, then calls itself with agreed set, so the state is tested
  // again after the answer.
  function settleTrip(agreed: boolean, ending: Ending = {}): void {
    const { askConfirm, data, screens, transactions } = game
    if (transactions.open || data.shift?.kind !== 'trip') return
    if (!inspect(data).ok) offerRecovery()
    else if (agreed) {
      // At once, and not in the dark: a paused drive doesn't ask for its end a second time.
      game.paused = game.mode === 'drive'
      // The settlement is handed to leaveDrive and not started directly, so leaving the drive and
      // writing the result stay one sequence.
      void screens.leaveDrive(() => writeSettlement(ending))
    } else {
      const question = ending.place ? `在${ending.place.name}结束这趟旅程？` : '结束旅程？'
      void askConfirm(question + SETTLING, () => settleTrip(true, ending))
    }
  }

  return {
    hide,
    renderStart,
    renderReceipt,
    offerRecovery,
    settle: settleTrip,

    renderTransaction(): void {
      // Settling and renewing belong to the receipt sheet. Other kinds, and no transaction at all,
      // go to the start sheet.
      const kind = game.transactions.open?.kind
      if (kind === 'settle' || kind === 'renew') renderReceipt()
      else renderStart()
    },

    openStart(): void {
      const { cockpit, data, driveEntry, home, saves, transactions } = game
      // Does nothing during an open transaction or before the saves are loaded, when there is no
      // save to judge.
      if (transactions.open || !saves.loaded) return
      home.closeSheet()
      // The order matters: a damaged trip may still look like a trip shift, so it has to be caught
      // before the drive is entered. A sound trip is continued, another shift gives a toast, and
      // no shift opens a fresh start sheet.
      if (!inspect(data).ok) offerRecovery()
      else if (isShift(data.shift)) driveEntry.enter()
      else if (data.shift) cockpit.toast('收车后再出发', 'info')
      else renderAnew()
    },
  }
}

export type TripSheets = ReturnType<typeof createTripSheets>
