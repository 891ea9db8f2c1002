import type { HostBridge } from '../../shell/channel'
import { settle, TIMEOUT } from '../../shell/storage/store'

export const offers = (host: HostBridge, operation: string): boolean =>
  typeof (host.miniTool() as Record<string, unknown> | null)?.[operation] === 'function'

function buildIn(options: unknown): number {
  const build = Number((options as ReturnType<HostBridge['launchOptions']>)?.miniToolEnv?.buildVersion)
  return Number.isFinite(build) && build > 0 ? build : 0
}

/** The build number of the host's app; 0 when it can't be learnt. */
export async function getBuildVersion(host: HostBridge): Promise<number> {
  try {
    const build = buildIn(host.launchOptions())
    if (build) return build
  } catch {
    // It may still answer when it is asked.
  }
  if (!offers(host, 'getLaunchOptions')) return 0
  const answer = await settle(host.call('getLaunchOptions'), TIMEOUT)
  return answer.ok ? buildIn(answer.v) : 0
}
