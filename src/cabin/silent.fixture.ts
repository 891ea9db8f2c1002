// A car without sound: what the game uses where there is none.
import type { MusicAnswer, Sound, SoundDiagnostics } from './sound'
import { normalizeVolumes } from './volumes'

const nothing = (): void => {}

const DIAGNOSTICS: SoundDiagnostics = {
  context: 'none',
  rate: 0,
  time: 0,
  clock: 'n/a',
  on: false,
  musicOn: false,
  recordings: { status: 'idle', total: 0, ok: 0, bad: 0 },
  engine: 'none',
  rebuilds: 0,
  rebuildReason: '',
  page: 'unknown',
  held: false,
  suspended: false,
  outputs: null,
  session: '',
  music: 'idle',
}
/**
 * One refusal shared by `playMusic` and `resumeMusic`, so a caller that checks `ok` takes the same
 * path as with muted music.
 */
const MUTED: MusicAnswer = { ok: false, reason: 'MUTED' }

/**
 * Each call builds a new object, so flags set on one sound don't show up in another; only the
 * constants above are shared.
 */
export const silentSound = (): Sound => ({
  on: true,
  musicOn: true,
  hornKind: 'std',
  volumes: normalizeVolumes(),
  unlock: nothing,
  suspend: nothing,
  resume: nothing,
  touched: nothing,
  hold: nothing,
  // A method rather than an arrow function, because `this` has to be the returned object: called
  // detached from it, it would not reach `on`.
  setOn(on) {
    this.on = on
  },
  setMusicOn(on) {
    this.musicOn = on
  },
  setVolumes: nothing,
  diagnostics: () => DIAGNOSTICS,
  play: nothing,
  engine: nothing,
  deliveryRide: nothing,
  deliveryAmbience: nothing,
  siren: nothing,
  rain: nothing,
  thunder: nothing,
  busAnnouncement: nothing,
  navAnnouncement: nothing,
  cancelAnnouncement: nothing,
  kingMusic: nothing,
  busKingSound: nothing,
  setMusicContext: () => 0,
  bgmScene: nothing,
  playMusic: () => MUTED,
  pauseMusic: nothing,
  resumeMusic: () => MUTED,
  stopMusic: nothing,
})
