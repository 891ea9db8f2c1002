import type { MainPart } from '../../shell/packages/main-parts'
import { CHANNEL_NOTES } from './channel-notes'
import { ENTRIES } from './entries'
import { withChannelNotes } from './models/log'
import { createUpdateLog } from './opening'
import { mountUpdateLog } from './sheet'

const dialogOpen = (): boolean =>
  [...document.querySelectorAll('[aria-modal="true"]')].some(dialog => dialog.getClientRects().length > 0)

export default {
  install(game) {
    const CHANGELOG = withChannelNotes(ENTRIES, CHANNEL_NOTES, game.channel.runtime.channel)
    const host = document.getElementById('update-log')!
    game.updateLog = createUpdateLog(game, CHANGELOG, close => ({ ...mountUpdateLog(host, close), dialogOpen }))
    Object.assign(globalThis.VQ ?? {}, { CHANGELOG })
    Object.assign(globalThis.VQ?.ui ?? {}, { mountUpdateLog })
  },
} satisfies MainPart
