import type { ChannelAdapter } from '../../shell/channel'
import { browserChannel } from '../browser'
import { withNotes } from '../notes'
import { databaseShelf } from '../stand-in'
import { standInHost } from './stand-in'
import { createStore } from './store'

/** An upright app that takes no notes: they are shown in the page instead. */
export const createChannel = (host = standInHost(databaseShelf('sorvik'))): ChannelAdapter =>
  withNotes({
    ...browserChannel('sorvik', { share: true, portraitOnly: true }),
    saveStore: createStore(host.storage),
    orientation: { setPreferred: host.setPreferred },
    share: { canShare: () => true, share: host.postNote },
  })
