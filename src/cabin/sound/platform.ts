/** What the browser gives the sound. */
export interface AudioPlatform {
  /** null where there is no audio */
  openContext(): AudioContext | null
  /** The page can't be seen. */
  hidden(): boolean
  /** The browser is handling a touch, click or key; also true where it doesn't tell. */
  inGesture(): boolean
  /** How the page's sound mixes with that of other apps, where the browser knows; for the diagnostics. */
  session(): string
}

export const browserAudio: AudioPlatform = {
  openContext: () => (typeof AudioContext === 'undefined' ? null : new AudioContext()),
  hidden: () => document.hidden,
  inGesture: () => navigator.userActivation?.isActive ?? true,
  session: () => (navigator as { audioSession?: { type: string } }).audioSession?.type ?? '',
}
