// What the game asks of its sound. No caller checks whether there is any: every call is safe at every moment.

export const VOLUME_KEYS = ['siren', 'horn', 'weather', 'engine', 'road', 'effects', 'music', 'voice'] as const
export type VolumeKey = (typeof VOLUME_KEYS)[number]
/** Per cent of full level. */
export type Volumes = Record<VolumeKey, number>

/** What the music goes with. */
export type MusicScene = 'home' | 'day' | 'night'

export interface Sound {
  on: boolean
  musicOn: boolean
  hornKind: string
  readonly volumes: Volumes
  /** Called at the start of every handler of a touch, key or click: only then may sound begin. */
  unlock(): void
  suspend(): void
  resume(): void
  /** An advert speaks in place of the game: until it is let go, nothing wakes the sound. Twice is harmless. */
  hold(on: boolean): void
  setOn(on: boolean): void
  setMusicOn(on: boolean): void
  setVolumes(volumes: unknown): void
  diagnostics(): Record<string, unknown>
  play(name: string, n?: number): void
  engine(...moment: unknown[]): void
  siren(...moment: unknown[]): void
  rain(...moment: unknown[]): void
  thunder(...moment: unknown[]): void
  busAnnouncement(...message: unknown[]): void
  navAnnouncement(...message: unknown[]): void
  cancelAnnouncement(): void
  /** The music of the bus's top mode; `fresh` from its beginning. */
  kingMusic(on: boolean, fresh?: boolean): void
  /** The bus horn's own sound, with that music. */
  busKingSound(on: boolean, fresh?: boolean): void
  setMusicContext(context: unknown): void
  /** The music of a scene, or none; snow has its own by day and by night. */
  bgmScene(scene: MusicScene | null, snowing: boolean): void
  playMusic(): void
  pauseMusic(): void
  resumeMusic(): void
  stopMusic(): void
}
