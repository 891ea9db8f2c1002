// The recordings: fetched once, when sound is on, and decoded one after another. Whatever is missing, others stand in for.
import type { Packages } from '../../shell/packages/packages'
import type { SoundDiagnostics } from '../sound'
import type { VolumeKey } from '../volumes'
import { addGain, type Desk } from './graph'

/** How loud a recording plays: as loud as the tones that stand in for it. Most are mastered to about -16 LUFS. */
export const LEVELS: Readonly<Record<string, number>> = {
  order: 0.225,
  msg: 0.222,
  ok: 0.161,
  bad: 0.074,
  tick: 0.08,
  coin: 0.113,
  jackpot: 0.177,
  combo: 0.069,
  clink: 0.073,
  blink_on: 0.051,
  blink_off: 0.023,
  whoosh: 0.128,
  scrape: 0.165,
  crash: 0.104,
  door: 0.217,
  xhorn: 0.067,
  rev: 0.077,
  fine: 0.122,
  flash: 0.167,
  horn_std: 0.122,
  horn_duo: 0.087,
  horn_big: 0.14,
  horn_suona: 0.085,
  siren: 0.261,
  bus_door_open: 0.23,
  bus_door_close: 0.23,
  car_unlock: 0.15,
  car_lock: 0.15,
  car_door_open: 0.19,
  car_door_close: 0.217,
  slide_open: 0.19,
  slide_close: 0.217,
  trunk_open: 0.19,
  trunk_close: 0.217,
  cargo_open: 0.19,
  cargo_close: 0.217,
  tailgate_open: 0.19,
  tailgate_close: 0.217,
  'bike-bell': 0.085,
  'bike-bell-dingdong': 0.066,
  'bike-bell-chime': 0.04,
  'bike-bell-retro': 0.075,
}

/** s of a loop's body. Its file holds the body twice, so that the silence which encoders add lies outside the loop. */
const LOOPS: Readonly<Record<string, number>> = {
  engine: 84205 / 44100,
  siren: 131995 / 44100,
  eng_sport: 2,
  eng_v8: 1.8,
  skid: 1.5,
}

/** The careers that need a group of recordings; the others don't pay for its memory. */
const GROUPS: readonly [keys: RegExp, careers: readonly string[]][] = [
  [/^bus_(dingdong|stop_|voice_|king$)/, ['bus']],
  [/^nav_/, ['taxi', 'freight']],
]
const careersOf = (key: string): readonly string[] | undefined => GROUPS.find(([keys]) => keys.test(key))?.[1]

/**
 * Decodes an MP3. Browsers answer by a callback, by a promise, or by both.
 * @param text in Base64, also as a data address
 */
export function decodeMp3(context: BaseAudioContext, text: string): Promise<AudioBuffer> {
  return new Promise((resolve, reject) => {
    const binary = atob(text.slice(text.indexOf(',') + 1))
    // The decoder takes the bytes away: each attempt needs its own.
    const bytes = new Uint8Array(binary.length)
    // A callback for each of a song's bytes would stop the picture.
    for (let i = 0; i < bytes.length; i++) bytes[i] = binary.charCodeAt(i)
    context.decodeAudioData(bytes.buffer, resolve, reject)?.then(resolve, reject)
  })
}

export interface Playing {
  source: AudioBufferSourceNode
  gain: GainNode
}

export interface Recordings {
  get(key: string): AudioBuffer | undefined
  /** Some may still arrive. */
  pending(): boolean
  status(): SoundDiagnostics['recordings']
  /** Fetches and decodes what is missing; harmless at any time. */
  prepare(): void
  /** Makes room for the recordings of another career. */
  tune(career: string): void
  /** The context in which one was being decoded is gone. */
  decodeAgain(): void
  /** Plays one once, now, `rate` times as fast and high; null when it isn't there. */
  play(key: string, rate: number, channel: VolumeKey): Playing | null
  /** A loop that is not started yet, and where in it to start; null when it isn't there. */
  loop(key: string, target: AudioNode): { source: AudioBufferSourceNode; from: number } | null
}

/** @param arrived hears of each decoded recording, and without a key when no more will come */
export function createRecordings(desk: Desk, packages: Packages, arrived: (key?: string) => void): Recordings {
  /** what is not decoded yet, and what may have to be decoded again */
  let encoded: Map<string, string> | null = null
  const decoded = new Map<string, AudioBuffer>()
  const failed = new Set<string>()
  const status: SoundDiagnostics['recordings'] = { status: 'idle', total: 0, ok: 0, bad: 0 }
  let career = 'taxi'
  let loading = false
  let complete = false
  let queue: string[] = []
  /** what is being decoded; the answer to an earlier request counts for nothing */
  let current: { key: string } | null = null

  const wanted = (key: string): boolean => careersOf(key)?.includes(career) ?? true

  async function fetchData(): Promise<void> {
    loading = true
    status.status = 'loading'
    try {
      const data = await packages.load('sfx')
      encoded = new Map(Object.entries(data as Record<string, string>))
      packages.release('sfx')
      loading = false
      prepare()
    } catch (error) {
      loading = false
      console.warn('[sound] recordings', error)
      const isLate = (error as { code?: string }).code === 'timeout'
      status.status = isLate ? 'late' : 'failed'
      if (isLate) packages.onArrive('sfx', prepare, lose)
      arrived()
    }
  }

  function lose(): void {
    if (status.status === 'late') status.status = 'failed'
    arrived()
  }

  function prepare(): void {
    if (current || loading || complete || !desk.graph) return
    if (!desk.on) {
      if (encoded) status.status = 'waiting'
    } else if (encoded) decodeAll(encoded)
    else void fetchData()
  }

  function decodeAll(from: ReadonlyMap<string, string>): void {
    queue = [...from.keys()].filter(key => wanted(key) && !decoded.has(key) && !failed.has(key))
    complete = !queue.length
    status.status = complete ? 'done' : 'decoding'
    status.total += queue.length
    if (complete) arrived()
    else decodeNext()
  }

  function decodeNext(): void {
    current = null
    const left = desk.graph ? queue.filter(wanted) : []
    status.total -= queue.length - left.length
    queue = left
    const key = queue.shift()
    if (key !== undefined) void decode(key)
    // A change of career may have made others wanted.
    else prepare()
  }

  async function decode(key: string): Promise<void> {
    const request = { key }
    current = request
    let buffer: AudioBuffer | null = null
    try {
      buffer = await decodeMp3(desk.graph!.context, encoded!.get(key)!)
    } catch (error) {
      if (current === request) console.warn(`[sound] ${key}`, error)
    }
    if (current !== request) return
    if (buffer) {
      status.ok++
      if (!careersOf(key)) encoded!.delete(key)
      if (wanted(key)) decoded.set(key, buffer)
    } else {
      status.bad++
      failed.add(key)
      encoded!.delete(key)
    }
    if (buffer) arrived(key)
    decodeNext()
  }

  return {
    get: key => decoded.get(key),
    pending: () => loading || !!current || status.status === 'late',
    status: () => ({ ...status }),
    prepare,

    tune(to) {
      career = to
      for (const key of decoded.keys()) if (!wanted(key)) decoded.delete(key)
      if (!encoded) return
      complete = false
      prepare()
    },

    decodeAgain() {
      if (current && desk.graph) void decode(current.key)
    },

    play(key, rate, channel) {
      const buffer = decoded.get(key)
      const level = LEVELS[key]
      if (!buffer || !level || !desk.graph) return null
      const { context, channels } = desk.graph
      const gain = addGain(context, channels[channel], level)
      const source = context.createBufferSource()
      source.buffer = buffer
      source.playbackRate.value = rate
      source.connect(gain)
      source.start()
      return { source, gain }
    },

    loop(key, target) {
      const buffer = decoded.get(key)
      const body = LOOPS[key]
      if (!buffer || !body || !desk.graph) return null
      const source = desk.graph.context.createBufferSource()
      source.buffer = buffer
      source.loop = true
      source.loopStart = Math.max(0, (buffer.duration - body) / 2)
      source.loopEnd = source.loopStart + body
      source.connect(target)
      return { source, from: source.loopStart }
    },
  }
}
