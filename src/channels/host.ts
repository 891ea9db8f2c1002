import type { ChannelAdapter } from '../shell/channel'

/** The page runs in a host's own container: no entry for tests is open there. */
export const insideHost = ({ host }: Pick<ChannelAdapter, 'host'>): boolean => !!host?.miniTool()
