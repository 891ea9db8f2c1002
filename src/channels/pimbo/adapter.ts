import { buildProfile } from '../../core/build-profile'
import type { ChannelAdapter } from '../../shell/channel'
import { deviceClock } from '../../shell/clock'
import { createCloud } from '../../shell/cloud/controller'
import { browserPage } from '../../shell/page'
import { browserChannel } from '../browser'
import { databaseShelf } from '../stand-in'
import { createCloudSave } from './cloud-save'
import { standInHost } from './stand-in'
import { createStore } from './store'

/** An app of games, with a cloud save and a leaderboard; it takes no notes. */
export function createChannel(host = standInHost(name => databaseShelf(`pimbo-${name}`))): ChannelAdapter {
  const cloudSave = buildProfile.cloudSave === false ? undefined : createCloudSave(host.cloud, deviceClock)
  return {
    ...browserChannel('pimbo', { cloudDiagnostics: true }),
    saveStore: createStore(host.storage),
    diagnostics: { hostInfo: host.hostInfo },
    leaderboard: buildProfile.rank === false ? undefined : host.leaderboard,
    cloudSave,
    extend(game) {
      if (cloudSave) game.cloud = createCloud(game, cloudSave, browserPage)
    },
  }
}
