/*
 * Builds the adapter of "pimbo" by laying the host's save store, cloud save and leaderboard over
 * the browser's adapter. The build profile decides first which of the two online features exist;
 * `extend` later gives the game a controller for those that do.
 */
import { buildProfile } from '../../core/build-profile'
import type { ChannelAdapter } from '../../shell/channel'
import { deviceClock } from '../../shell/clock'
import { createCloud } from '../../shell/cloud/controller'
import { packageModule } from '../../shell/packages/packages'
import { browserPage } from '../../shell/page'
import { hostRules } from '../../shell/save/rules'
import { createCityKing } from '../../shell/sharing/city-king'
import { normalize } from '../../social/city-king/totals'
import sheetAddress from '../../social/screens/city-king/city-king.package?package'
import { browserChannel } from '../browser'
import { databaseShelf } from '../stand-in'
import { createCloudSave } from './cloud-save'
import { standInHost } from './stand-in'
import { createStore } from './store'

/** An app of games, with a cloud save and a leaderboard; it takes no notes. */
export function createChannel(host = standInHost(name => databaseShelf(`pimbo-${name}`))): ChannelAdapter {
  // Only an explicit false switches a feature off; a profile that doesn't mention it leaves it on.
  const cloudSave = buildProfile.cloudSave === false ? undefined : createCloudSave(host.cloud, deviceClock)
  const leaderboard = buildProfile.rank === false ? undefined : host.leaderboard
  const browser = browserChannel('pimbo', { cloudDiagnostics: true })
  return {
    ...browser,
    saveStore: createStore(host.storage),
    diagnostics: { hostInfo: host.hostInfo },
    leaderboard,
    cloudSave,
    parts: { cityKing: packageModule(sheetAddress) },
    extend(game) {
      if (cloudSave) game.cloud = createCloud(game, cloudSave, browserPage)
      // The cloud is set up before this return, so it works without a leaderboard.
      if (!leaderboard) return
      game.cityKing = createCityKing(game, leaderboard, browser.storage)
      // `hostRules` is shared beyond this adapter, and gets its rule only where there is a
      // leaderboard.
      hostRules.normalize = normalize
    },
  }
}
