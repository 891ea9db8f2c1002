// Music in the background: it goes with the place and the light, and rests for some minutes after each piece.
import type { Clock } from '../../shell/clock'
import type { PackageData, Packages } from '../../shell/packages/packages'
import type { MusicScene, SoundDiagnostics } from '../sound'
import { addGain, type Desk, NEXT_TO_NOTHING } from './graph'
import type { AudioPlatform } from './platform'
import { decodeMp3 } from './recordings'

type Scene = MusicScene | 'snow'
type Group = 'home' | 'drive' | 'snow'

const GROUPS: Readonly<Record<Scene, Group>> = { home: 'home', day: 'drive', night: 'drive', snow: 'snow' }
/** How loud each piece plays: in the end they are equal, and below everything that matters. */
const LEVELS: Readonly<Record<Scene, number>> = { home: 0.207, day: 0.207, night: 0.306, snow: 0.253 }
/** ms from a change of place to the first note */
const LEAD: Readonly<Record<Group, number>> = { home: 2000, drive: 6000, snow: 1500 }
const LEAD_AFTER_SNOW = 1500
const SWITCHED_ON = 2000
/** ms between two pieces, at least and at most */
const REST = [120_000, 240_000] as const
/** s */
const FADE_IN = 1.5
const FADE_IN_AGAIN = 0.3
const FADE_OUT = 1.2
/** s before its end from which a piece counts as played */
const OVER = 0.5

interface Track {
  key: Scene
  buffer: AudioBuffer
}

export interface Music {
  /** Each frame. */
  setScene(scene: MusicScene | null, snowing: boolean): void
  /** Plays if it is time to. */
  play(): void
  switchedOn(): void
  /** The context is gone; the piece goes on where it was, in the next one. */
  interrupt(): void
  status(): SoundDiagnostics['music']
}

async function tryToDecode(
  open: () => BaseAudioContext | null | undefined,
  text: unknown,
): Promise<AudioBuffer | null> {
  try {
    const context = open()
    return context ? await decodeMp3(context, String(text)) : null
  } catch (error) {
    console.warn('[sound] music', error)
    return null
  }
}

/** @param openDecoder gives the context in which pieces are decoded; without one, that of the sound will do */
export function createMusic(
  desk: Desk,
  packages: Packages,
  clock: Clock,
  openDecoder: AudioPlatform['openDecoder'],
): Music {
  let scene: Scene | null = null
  /** what it would be without snow */
  let drive: 'day' | 'night' = 'day'
  let data: PackageData | null = null
  let fetching: 'loading' | 'late' | 'failed' | null = null
  /** the piece that is being decoded; the answer to an earlier request counts for nothing */
  let decoding: { key: Scene } | null = null
  /** pieces that can't be decoded; tried again in the next place */
  const broken = new Set<Scene>()
  let track: Track | null = null
  let playing: (Track & { source: AudioBufferSourceNode; gain: GainNode; since: number }) | null = null
  let interrupted: (Track & { position: number }) | null = null
  let cancelTimer: (() => void) | null = null

  function schedule(ms: number): void {
    cancelTimer?.()
    cancelTimer = clock.after(ms, () => {
      cancelTimer = null
      play()
    })
  }

  function stop(): void {
    cancelTimer?.()
    cancelTimer = interrupted = null
    if (!playing || !desk.graph) return
    const { source, gain } = playing
    const { currentTime } = desk.graph.context
    playing = null
    source.onended = null
    // It may still be fading in: from there it must go on, not from where that began.
    const level = gain.gain.value
    gain.gain.cancelScheduledValues(currentTime)
    gain.gain.setValueAtTime(level, currentTime)
    gain.gain.setTargetAtTime(0, currentTime, FADE_OUT / 4)
    source.stop(currentTime + FADE_OUT)
  }

  function rest(): void {
    playing = track = null
    schedule(REST[0] + (REST[1] - REST[0]) * Math.random())
  }

  function start({ key, buffer }: Track, position: number): void {
    if (position > buffer.duration - OVER) {
      rest()
      return
    }
    const { context, bgmGate } = desk.graph!
    const now = context.currentTime
    const gain = addGain(context, bgmGate)
    gain.gain.setValueAtTime(NEXT_TO_NOTHING, now)
    gain.gain.exponentialRampToValueAtTime(LEVELS[key], now + (position ? FADE_IN_AGAIN : FADE_IN))
    const source = context.createBufferSource()
    source.buffer = buffer
    source.connect(gain)
    source.onended = () => {
      if (playing?.source === source) rest()
    }
    source.start(now, position)
    playing = { key, buffer, source, gain, since: now - position }
  }

  async function fetchData(): Promise<void> {
    fetching = 'loading'
    try {
      data = await packages.load('bgm')
      fetching = null
      play()
    } catch (error) {
      console.warn('[sound] music', error)
      const isLate = (error as { code?: string }).code === 'timeout'
      fetching = isLate ? 'late' : 'failed'
      if (isLate) packages.onArrive('bgm', useLate, loseLate)
    }
  }

  function useLate(): void {
    if (fetching === 'loading') return
    fetching = null
    play()
  }

  function loseLate(): void {
    if (fetching === 'late') fetching = 'failed'
  }

  async function decode(key: Scene): Promise<void> {
    const request = { key }
    decoding = request
    const text = data![key === 'day' ? 'home' : key]
    let buffer: AudioBuffer | null = null
    for (const open of [openDecoder, () => desk.graph?.context]) {
      if (!buffer && decoding === request) buffer = await tryToDecode(open, text)
    }
    if (decoding !== request) return
    decoding = null
    if (buffer) track = { key, buffer }
    else broken.add(key)
    play()
  }

  function due(): Scene | null {
    const key = scene === 'snow' && broken.has('snow') ? drive : scene
    return key && !broken.has(key) ? key : null
  }

  function play(): void {
    const key = due()
    if (!key || !desk.musicOn || !desk.graph || playing || cancelTimer || decoding || fetching) return
    const goesOn = interrupted
    interrupted = null
    if (goesOn && GROUPS[goesOn.key] === GROUPS[key]) start(goesOn, goesOn.position)
    else if (!data) void fetchData()
    else if (track?.key === key) start(track, 0)
    else {
      // Never two of them: each takes some megabytes.
      track = null
      void decode(key)
    }
  }

  return {
    setScene(place, snowing) {
      const isDrive = place === 'day' || place === 'night'
      if (isDrive) drive = place
      const next: Scene | null = isDrive && snowing ? 'snow' : place
      if (next === scene) return
      const before = scene && GROUPS[scene]
      const group = next && GROUPS[next]
      scene = next
      if (group === before) return
      stop()
      decoding = track = null
      broken.clear()
      if (fetching !== 'loading') fetching = null
      if (group) schedule(before === 'snow' && group === 'drive' ? LEAD_AFTER_SNOW : LEAD[group])
    },
    play,
    switchedOn() {
      if (scene && !playing && !cancelTimer) schedule(SWITCHED_ON)
    },
    interrupt() {
      if (playing && desk.musicOn && desk.graph) {
        const position = Math.max(0, desk.graph.context.currentTime - playing.since)
        interrupted = { key: playing.key, buffer: playing.buffer, position }
      }
      if (playing) playing.source.onended = null
      playing = decoding = null
    },
    status() {
      if (playing) return 'playing'
      if (decoding) return 'decoding'
      return fetching ?? (data || track ? 'ready' : 'idle')
    },
  }
}
