// A car without sound and with a glass that stays clean: what the game uses where there is neither.
import type { Windscreen } from './glass'
import { createLightning } from './lightning'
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
  hold: nothing,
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

/** It shows lightning all the same: the sky knows of it only through the glass. */
export function clearGlass(): Windscreen {
  const lightning = createLightning()
  let isDark = false
  return {
    init: nothing,
    resize: nothing,
    scale: nothing,
    release: nothing,
    weather(_rain, fx, _night, _lite, _storm, _snow, roof) {
      isDark = !fx || roof
    },
    bolt: near => !isDark && lightning.strike(near),
    boltNow: lightning.now,
    mode: () => 0,
    setMode: nothing,
    mist: nothing,
    wash: nothing,
    reset: lightning.reset,
    fog: () => 0,
    holes: nothing,
    tick(dt) {
      lightning.tick(dt)
      return false
    },
    draw: nothing,
  }
}
