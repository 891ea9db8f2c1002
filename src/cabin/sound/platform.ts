/** What the browser gives the sound. */
export interface AudioPlatform {
  /** null where there is no audio */
  openContext(): AudioContext | null
  /** A context that only decodes, to few samples; null where there is none */
  openDecoder(): BaseAudioContext | null
  /** The page can't be seen. */
  hidden(): boolean
  /** The browser is handling a touch, click or key; also true where it doesn't tell. */
  inGesture(): boolean
  /** How the page's sound mixes with that of other apps, where the browser knows; for the diagnostics. */
  session(): string
}

/** Hz; quiet music needs no more, and takes half the memory */
const DECODED_RATE = 22050

export const browserAudio: AudioPlatform = {
  openContext: () => (typeof AudioContext === 'undefined' ? null : new AudioContext()),
  openDecoder: () =>
    typeof OfflineAudioContext === 'undefined' ? null : new OfflineAudioContext(1, DECODED_RATE, DECODED_RATE),
  hidden: () => document.hidden,
  inGesture: () => navigator.userActivation?.isActive ?? true,
  session: () => (navigator as { audioSession?: { type: string } }).audioSession?.type ?? '',
}
