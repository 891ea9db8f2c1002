// What the game asks of its sound. No caller checks whether there is any: every call is safe at every moment.
import type { Volumes } from './volumes'

export type { Volumes } from './volumes'

/** What the music goes with. */
export type MusicScene = 'home' | 'day' | 'night'

/** The car as its driver hears it. */
export interface CabinSound {
  /** the id of the vehicle, see `engineProfiles` */
  profile?: string
  quiet?: boolean
  roofOpen?: boolean
  /** how much the tyres squeal, 0 to 1 */
  squeal?: number
}

export interface BusAnnouncement {
  runId: string
  /** of the stop on its route */
  index: number
  /** keys of recordings: the chime, then what is said */
  clips: string[]
}

/** Whose sounds are heard. Sounds of another career or run end when it changes. */
export interface MusicContext {
  app: string
  /** the id of a bus's run, null for all others */
  runId: unknown
}

/** What a rider hears around him; `wind` and `traffic`: 1 is full. */
export interface Surroundings {
  outside: boolean
  wind: number
  traffic: number
  /** "quiet", "lift", "coffee", "tea" or another shop */
  room: string
  rain: boolean
  /** -1 left to 1 right */
  pan: number
}

export type MusicAnswer = { ok: true } | { ok: false; reason: 'WRONG_CONTEXT' | 'MISSING_TRACK' | 'MUTED' }

/** The state of the sound, for players who hear none. */
export interface SoundDiagnostics {
  /** of the browser's audio context; "none" without one */
  context: string
  /** Hz */
  rate: number
  /** s on the context's clock */
  time: number
  clock: 'n/a' | 'moving' | 'stalled' | 'unknown'
  on: boolean
  musicOn: boolean
  recordings: {
    status: 'idle' | 'waiting' | 'loading' | 'late' | 'failed' | 'decoding' | 'done'
    total: number
    ok: number
    bad: number
  }
  engine: 'recording' | 'synth' | 'none'
  rebuilds: number
  rebuildReason: string
  page: string
  /** An advert speaks in place of the game. */
  held: boolean
  suspended: boolean
  outputs: number | null
  session: string
  music: 'playing' | 'decoding' | 'loading' | 'late' | 'failed' | 'ready' | 'idle'
}

export interface Sound {
  /** all but the music */
  on: boolean
  musicOn: boolean
  hornKind: string
  readonly volumes: Volumes
  /** Called at the start of every handler of a touch, key or click: only then may sound begin. */
  unlock(): void
  suspend(): void
  resume(): void
  /** Any touch or click on the page: sound that broke meanwhile begins again. */
  touched(): void
  /** An advert speaks in place of the game: until it is let go, nothing wakes the sound. Twice is harmless. */
  hold(on: boolean): void
  setOn(on: boolean): void
  setMusicOn(on: boolean): void
  setVolumes(volumes: unknown): void
  diagnostics(): SoundDiagnostics

  /** One short sound. `n` is the count of a "combo", and whether the lamp of a "blink" lights up. */
  play(name: string, n?: number): void

  /**
   * The car, each frame.
   * @param speed m/s
   * @param throttle 0 to 1
   */
  engine(speed: number, throttle: number, active: boolean, cabin?: CabinSound): void
  /** The rider's electric bicycle, each frame. */
  deliveryRide(speed: number, active: boolean): void
  /** What sounds around the rider; null while he hears nothing. `dispose` ends it for good. */
  deliveryAmbience(around: Surroundings | null, dispose?: boolean): void
  /** @param level 0 without an ambulance, 1 beside it */
  siren(level: number): void
  /** @param level 0 when it is dry, 1 in full rain, up to 1.6 in a storm */
  rain(level: number): void
  /**
   * @param near 0 to 1
   * @param delay s after the flash
   */
  thunder(near: number, delay: number): void

  busAnnouncement(announcement: BusAnnouncement): void
  /** The higher priority interrupts the lower. */
  navAnnouncement(prompt: string, priority: number): void
  cancelAnnouncement(): void

  /** The horn of the bus's top mode; `fresh` from its beginning. */
  kingMusic(on: boolean, fresh?: boolean): void
  /** The same, as that mode begins and ends: without one, nothing plays on. */
  busKingSound(on: boolean, fresh?: boolean): void
  /** The answer is the token with which the music of this context is played. */
  setMusicContext(context: MusicContext): number
  playMusic(track: string, token: number, offset?: number): MusicAnswer
  pauseMusic(token: number): void
  resumeMusic(token: number): MusicAnswer
  stopMusic(token: number): void
  /** The music of a scene, or none; snow has its own by day and by night. */
  bgmScene(scene: MusicScene | null, snowing: boolean): void
}
