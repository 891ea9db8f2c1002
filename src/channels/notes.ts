/*
 * Adds the sharing of notes to a channel, as a copy of its adapter with the notes package and a
 * share controller.
 */
import type { ChannelAdapter } from '../shell/channel'
import { packageModule } from '../shell/packages/packages'
import notesAddress from '../shell/sharing/notes.package?package'
import { createShare } from '../shell/sharing/share'

/** A channel whose players share notes. */
export const withNotes = (channel: ChannelAdapter): ChannelAdapter => ({
  ...channel,
  parts: { notes: packageModule(notesAddress) },
  // Replaces the channel's own `extend`, which isn't called.
  extend(game) {
    game.share = createShare(game, channel)
  },
})
