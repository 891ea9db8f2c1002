// What the sheets of all careers have in common: a depot, a board, a ticket office, a receipt.
import type { CareerId } from '../career/careers'
import type { Save } from '../career/record'
import type { Game, Mode } from '../shell/game'
import type { SaveTransaction } from '../shell/saving/transactions'
import type { AdTrial } from './kit/receipt/ad-trial'
import type { FollowState } from './kit/receipt/follow-author'
import type { RankLine } from './kit/receipt/rank-line'

/** The write that is open, or what is wrong with the save. */
export interface Envelope {
  /** a transaction is open, and is being written just now */
  pending: boolean
  busy: boolean
  error: string
  transactionLabel: string
}

/** @param fault what the career's inspector has found */
export const envelopeOf = (open: Pick<SaveTransaction, 'busy' | 'error' | 'label'> | null, fault = ''): Envelope => ({
  pending: !!open,
  busy: !!open?.busy,
  error: open?.error || fault,
  transactionLabel: open?.label ?? '',
})

/** While a write is open, only it can be tried again; a sheet that has the button also leads to the help. */
export const passes = ({ busy, pending }: Envelope, action: string): boolean =>
  !busy && (!pending || action === 'retry' || action === 'save-help')

/** A change that is being written is shown as if it had happened. */
export const shownSave = ({ transactions, data }: Game): Save => transactions.open?.candidate ?? data

/**
 * A sheet takes the place of the drive, the home screen or another sheet.
 * @param hideSheets those of the career: each opens anew, and slides up
 */
export function turnTo(game: Game, mode: Mode, career: CareerId, hideSheets: () => void): void {
  const { cockpit, home, mapSheet, pausePanel, roadbook, screens } = game
  game.paused = false
  if (game.mode === mode) return
  cockpit.clearInput(true)
  cockpit.stopKingFx()
  // Notices of the drive would lie over the buttons.
  if (game.mode === 'drive') cockpit.clearToasts()
  for (const sheet of [mapSheet, roadbook]) if (sheet?.isOpen()) sheet.close()
  game.mode = mode
  hideSheets()
  home.hide()
  home.introduce(career)
  pausePanel.hide()
  screens.showOnly(mode)
  cockpit.drawCabin()
}

/** What others offer on a receipt, once it is saved. */
export interface Invitations {
  canShare: boolean
  shareBusy: boolean
  follow: FollowState | null
  cityKing: RankLine | null
  adTrial: AdTrial | null
}

export const NO_INVITATIONS: Invitations = {
  canShare: false,
  shareBusy: false,
  follow: null,
  cityKing: null,
  adTrial: null,
}

/** @param moments what may have gone well, and whether it has */
export function invitationsOf(
  game: Game,
  career: 'bus' | 'freight',
  runId: string,
  moments: Record<string, unknown>,
): Invitations {
  const { adBuffs, cityKing, share, transactions } = game
  if (transactions.open) return NO_INVITATIONS
  const key = `${career}:${runId}`
  const wentWell = Object.keys(moments).filter(moment => moments[moment])
  return {
    canShare: !!share?.possible,
    shareBusy: !!share?.inFlight,
    follow: share?.receiptFollow(key, wentWell) ?? null,
    cityKing: cityKing?.line(career, key, false) ?? null,
    adTrial: adBuffs.trial(),
  }
}

export const invitedActions = ({ canShare, follow, adTrial, cityKing }: Invitations): string[] => [
  ...(canShare ? ['share'] : []),
  ...(follow ? ['follow'] : []),
  ...(adTrial ? ['adtrial-open', 'adtrial-hide'] : []),
  ...(cityKing?.action ? ['cityking'] : []),
]
