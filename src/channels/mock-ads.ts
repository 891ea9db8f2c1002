// Adverts that pay without being shown: `?debug&ads-mock` in the page's address, for whoever works on the game.

import type { ChannelAdapter } from '../shell/channel'
import { insideHost } from './host'
import type { RewardedAds } from './rewarded-ad'

/** Longest that a made-up advert plays, and stays after it has paid; ms. */
const LONGEST = { play: 10_000, close: 30_000 }
const USUAL = 300

const sleep = (ms: number): Promise<void> => new Promise(resolve => setTimeout(resolve, ms))

function duration(text: string | null, longest: number, missing = 0): number {
  const ms = text ? Number(text) : missing
  return ms >= 0 ? Math.min(longest, ms) : missing
}

/** The page's own adverts, or null where the address asks for none or a host shows real ones. */
export function mockAds(query: string, channel: Pick<ChannelAdapter, 'host'>): RewardedAds | null {
  const parameters = new URLSearchParams(query)
  const asked = parameters.has('debug') && parameters.has('ads-mock')
  if (!asked || insideHost(channel)) return null
  const close = parameters.get('ads-mock-close-ms')
  return {
    isSupported: async () => true,
    async showRewarded() {
      await sleep(duration(parameters.get('ads-mock-ms'), LONGEST.play, USUAL))
      if (parameters.get('ads-mock') === 'fail') return { ok: false, reason: 'closed' }
      return {
        ok: true,
        reason: 'rewarded',
        ...(close !== null && { closed: sleep(duration(close, LONGEST.close)) }),
      }
    },
  }
}
