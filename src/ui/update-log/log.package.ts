/*
 * Installs the update log: merges the running channel's notes into the entries once, then joins
 * the mounted sheet with a check for open dialogs.
 */
import type { MainPart } from '../../shell/packages/main-parts'
import { element } from '../kit/element'
import { CHANNEL_NOTES } from './channel-notes'
import { ENTRIES } from './entries'
import { withChannelNotes } from './models/log'
import { createUpdateLog } from './opening'
import { mountUpdateLog } from './sheet'

/**
 * A dialog that is in the page but not displayed has no client rects and doesn't count.
 */
const dialogOpen = (): boolean =>
  [...document.querySelectorAll('[aria-modal="true"]')].some(dialog => dialog.getClientRects().length > 0)

export default {
  install(game) {
    const entries = withChannelNotes(ENTRIES, CHANNEL_NOTES, game.channel.runtime.channel)
    const host = element('update-log')
    game.updateLog = createUpdateLog(game, entries, close => ({ ...mountUpdateLog(host, close), dialogOpen }))
  },
} satisfies MainPart
