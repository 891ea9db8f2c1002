import { isRecord } from '../../core/checks'
import type { ChannelAdapter } from '../../shell/channel'
import { settle } from '../../shell/storage/store'
import { browserChannel } from '../browser'
import { withNotes } from '../notes'
import { databaseShelf } from '../stand-in'
import { getBuildVersion } from './build-version'
import { standInHost } from './stand-in'
import { createStore } from './store'

/** ms in which the host must have opened its editor: until it has, the game sells nothing */
const EDITOR_WAIT = 15_000

/** An app of notes: the game runs in its container, and reaches all through its bridge. */
export function createChannel(
  host = standInHost(databaseShelf('nembla'), databaseShelf('nembla-account')),
): ChannelAdapter {
  const post = (operation: string) => async (values?: unknown) => {
    const answer = await settle(host.call(operation, values as Record<string, unknown>), EDITOR_WAIT)
    if (answer.ok) return { ok: true, ...(isRecord(answer.v) && answer.v) }
    throw answer.timeout ? Object.assign(new Error(`${operation}: no answer`), { code: 'SHARE_TIMEOUT' }) : answer.error
  }
  return withNotes({
    ...browserChannel('nembla', { share: true }),
    host,
    buildVersion: () => getBuildVersion(host),
    saveStore: createStore(host),
    share: {
      canShare: () => host.has('postNote'),
      share: post('postNote'),
      canComment: () => host.has('postComment'),
      commentChallenge: post('postComment'),
      readLaunchSnapshot: () => host.call('getLaunchOptions'),
    },
  })
}
