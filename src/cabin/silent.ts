// A car without sound and with a glass that stays clean: what the game uses where there is neither.
import type { Windscreen } from './glass'
import type { Sound, Volumes } from './sound'

const nothing = (): void => {}

export const DEFAULT_VOLUMES: Readonly<Volumes> = {
  siren: 100,
  horn: 100,
  weather: 100,
  engine: 100,
  road: 100,
  effects: 100,
  music: 50,
  voice: 100,
}

export const silentSound = (): Sound => ({
  on: true,
  musicOn: true,
  hornKind: 'std',
  volumes: { ...DEFAULT_VOLUMES },
  unlock: nothing,
  suspend: nothing,
  resume: nothing,
  setOn(on) {
    this.on = on
  },
  setMusicOn(on) {
    this.musicOn = on
  },
  setVolumes: nothing,
  diagnostics: () => ({}),
  play: nothing,
  engine: nothing,
  siren: nothing,
  rain: nothing,
  thunder: nothing,
  busAnnouncement: nothing,
  navAnnouncement: nothing,
  cancelAnnouncement: nothing,
  kingMusic: nothing,
  busKingSound: nothing,
  setMusicContext: nothing,
  bgmScene: nothing,
  playMusic: nothing,
  pauseMusic: nothing,
  resumeMusic: nothing,
  stopMusic: nothing,
})

export const clearGlass = (): Windscreen => ({
  init: nothing,
  resize: nothing,
  scale: nothing,
  release: nothing,
  weather: nothing,
  bolt: () => false,
  boltNow: () => null,
  mode: () => 0,
  setMode: nothing,
  mist: nothing,
  wash: nothing,
  reset: nothing,
  fog: () => 0,
  holes: nothing,
  tick: () => false,
  draw: nothing,
})
