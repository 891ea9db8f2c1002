// The proud horn of a bus in its top mode. It stops with the drive and goes on where it stopped.
import type { MusicAnswer, MusicContext } from '../sound'
import { addGain, approach, type Desk, NEXT_TO_NOTHING } from './graph'
import type { Recordings } from './recordings'

const TRACK = 'bus-king'
const RECORDING = 'bus_king'
const LEVEL = 0.2
/** s before its end from which nothing is worth going on with */
const OVER = 0.3

export interface King {
  /** The token of the present career and run; that of an earlier one plays nothing. */
  readonly token: number
  restart(): void
  play(on: boolean, fresh?: boolean): void
  /** For the top mode itself: it chooses the horn. */
  begin(on: boolean, fresh?: boolean): void
  playTrack(track: string, token: number, offset?: number): MusicAnswer
  pause(token: number): void
  resume(token: number): MusicAnswer
  stop(token: number): void
  /** Its recording has come. */
  arrived(): void
  stopWaiting(): void
  /** The context is gone. The answer goes on in the new one. */
  interrupt(): () => void
}

const refuse = (reason: 'WRONG_CONTEXT' | 'MISSING_TRACK' | 'MUTED'): MusicAnswer => ({ ok: false, reason })

export function createKing(desk: Desk, recordings: Recordings, current: Readonly<MusicContext>): King {
  let token = 0
  let chosen = false
  let paused = false
  let waiting = false
  /** s into the recording at which it stopped */
  let position = 0
  let playing: { source: AudioBufferSourceNode; gain: GainNode; since: number } | null = null

  const isChosen = (): boolean => chosen && current.app === 'bus'

  function halt(): void {
    if (!playing || !desk.graph) return
    const { context } = desk.graph
    const { source, gain, since } = playing
    playing = null
    position += context.currentTime - since
    approach(context, gain.gain, 0, 0.06)
    source.stop(context.currentTime + 0.3)
  }

  function start(buffer: AudioBuffer): void {
    const { context, kingGate } = desk.graph!
    const now = context.currentTime
    const gain = addGain(context, kingGate, LEVEL)
    if (position > 0) {
      // In the middle of a note it would click.
      gain.gain.setValueAtTime(NEXT_TO_NOTHING, now)
      gain.gain.exponentialRampToValueAtTime(LEVEL, now + 0.08)
    }
    const source = context.createBufferSource()
    source.buffer = buffer
    source.connect(gain)
    source.start(now, position)
    playing = { source, gain, since: now }
  }

  function play(on: boolean, fresh = false): void {
    waiting = false
    if (!desk.graph) return
    halt()
    if (fresh) position = 0
    if (!on || !desk.on || !isChosen()) return
    const buffer = recordings.get(RECORDING)
    if (!buffer) waiting = recordings.pending()
    else if (position < buffer.duration - OVER) start(buffer)
  }

  function playTrack(track: string, given: number, offset?: number): MusicAnswer {
    if (given !== token || current.app !== 'bus' || track !== TRACK) return refuse('WRONG_CONTEXT')
    if (!recordings.get(RECORDING)) return refuse('MISSING_TRACK')
    if (!desk.on) return refuse('MUTED')
    if (offset !== undefined && Number.isFinite(offset) && offset >= 0) {
      halt()
      position = offset
    }
    chosen = true
    play(true)
    return { ok: true }
  }

  return {
    get token() {
      return token
    },
    restart() {
      play(false)
      chosen = paused = false
      token++
    },
    play,
    begin(on, fresh) {
      // A loaded drive that is in the mode already doesn't blow its horn.
      if (current.app !== 'bus' || (on && !fresh && !chosen)) return
      if (on) chosen = true
      play(on, fresh)
    },
    playTrack,
    pause(given) {
      if (given !== token) return
      if (playing) paused = true
      play(false)
    },
    resume: given => (given === token && paused && chosen ? playTrack(TRACK, token) : refuse('MISSING_TRACK')),
    stop(given) {
      if (given !== token) return
      play(false)
      chosen = paused = false
    },
    arrived() {
      if (waiting) play(true)
    },
    stopWaiting() {
      waiting = false
    },
    interrupt() {
      const wasHeard = !!playing && desk.on
      halt()
      return () => {
        if (wasHeard && desk.graph) play(true)
      }
    },
  }
}
