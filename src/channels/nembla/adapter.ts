import type { ChannelAdapter } from '../../shell/channel'
import { browserChannel } from '../browser'
import { databaseShelf } from '../stand-in'
import { getBuildVersion } from './build-version'
import { standInHost } from './stand-in'
import { createStore } from './store'

/** An app of notes: the game runs in its container, and reaches all through its bridge. */
export function createChannel(
  host = standInHost(databaseShelf('nembla'), databaseShelf('nembla-account')),
): ChannelAdapter {
  const post = (operation: string) => async (values?: unknown) => {
    await host.call(operation, values as Record<string, unknown>)
    return { ok: true }
  }
  return {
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
  }
}
