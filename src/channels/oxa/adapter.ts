import type { ChannelAdapter } from '../../shell/channel'
import { browserChannel } from '../browser'

/** A host with rewarded videos and nothing else. */
export const createChannel = (): ChannelAdapter => browserChannel('oxa', { playlist: false })
