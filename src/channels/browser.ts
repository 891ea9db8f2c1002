import type { Capabilities, ChannelAdapter } from '../shell/channel'
import { createRewardedAds } from './rewarded-ad'
import { installChannelSafeArea } from './safe-area'

function quietly<Result>(work: () => Result): Result | null {
  try {
    return work()
  } catch {
    // A store that is full or switched off: what lies here can be missed.
    return null
  }
}

/** What every channel has: the browser, and rewarded videos. */
export const browserChannel = (channel: string, capabilities: Capabilities): ChannelAdapter => ({
  runtime: {
    channel,
    capabilities: { share: false, login: false, network: true, externalLink: false, ads: true, ...capabilities },
    naming: null,
  },
  share: { canShare: () => false, share: async () => ({ ok: false, reason: `${channel}-share-unsupported` }) },
  auth: { login: async () => null, checkSession: async () => false },
  storage: {
    get: key => quietly(() => localStorage.getItem(key)),
    set: (key, value) => void quietly(() => localStorage.setItem(key, value)),
    remove: key => void quietly(() => localStorage.removeItem(key)),
  },
  ads: createRewardedAds(),
  safeArea: quietly(installChannelSafeArea) ?? undefined,
})
