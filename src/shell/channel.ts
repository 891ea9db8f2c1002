// Where the game is published. All that differs between hosts is reached through one record; what a host lacks is absent,
// and the feature that needs it stays away. One folder in `src/channels/` makes it for each.

import type { RewardedAds } from '../channels/rewarded-ad'
import type { SafeArea } from '../channels/safe-area'
import type { Leaderboard } from '../social/city-king/answers'
import type { CloudSave } from './cloud/cloud-save'
import type { Game } from './game'
import type { PackageSource } from './packages/packages'
import type { Store } from './storage/store'

/** Each switches a feature; the comment says what holds when a flag is absent. */
export interface Capabilities {
  share?: boolean
  login?: boolean
  network?: boolean
  externalLink?: boolean
  ads?: boolean
  /** the songs' App; there */
  playlist?: boolean
  /** no landscape; both */
  portraitOnly?: boolean
  /** lines about the cloud save in the diagnostics; none */
  cloudDiagnostics?: boolean
  /** the sound page of the settings; there */
  soundDiagnostics?: boolean
}

export interface ShareResult {
  ok: boolean
  reason?: string
  message?: string
  /** shown in the page instead of posted */
  preview?: boolean
  /** the host's own page is still open until then */
  closed?: Promise<unknown>
}

export interface HostBridge {
  /** the host's container around the game, or null */
  miniTool(): unknown
  launchOptions(): { miniToolEnv?: { buildVersion?: unknown } } | null
  has(operation: string): boolean
  /** Rejects with {errCode, errMsg}. */
  call(operation: string, values?: Record<string, unknown>): Promise<unknown>
}

export interface ChannelAdapter {
  runtime: { channel: string; capabilities: Capabilities; naming: null }
  share: {
    canShare(): boolean
    share(note?: unknown): Promise<ShareResult>
    canComment?(): boolean
    commentChallenge?(challenge: unknown): Promise<ShareResult>
    readLaunchSnapshot?(): Promise<unknown>
  }
  auth: { login(): Promise<unknown>; checkSession(): Promise<boolean> }
  /** Small texts on the device. Nothing throws; what can't be read is null. */
  storage: { get(key: string): string | null; set(key: string, value: string): void; remove(key: string): void }
  ads: RewardedAds
  /** keeps the page clear of notches and bars; without it the browser's own distances hold */
  safeArea?: SafeArea

  /** the host's own place for the save, trusted before the browser's */
  saveStore?: Store
  /** Enters in the game what only this channel has. Called once, before the save is read. */
  extend?(game: Game): void
  /** further rows for the parts that come on demand */
  parts?: Record<string, PackageSource>
  host?: HostBridge
  /** of the host's app; 0 when it can't be learnt */
  buildVersion?(): Promise<number>
  /** Asks for landscape, portrait or nothing; answers whether it is landscape now. */
  orientation?: { setPreferred(landscape: boolean | null): boolean | Promise<boolean> }
  diagnostics?: { hostInfo(): string }
  cloudSave?: CloudSave
  leaderboard?: Leaderboard
}
