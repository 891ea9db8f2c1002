// The way of all sounds to the loudspeaker, built anew with every audio context.
import { VOLUME_KEYS, type VolumeKey, type Volumes } from '../volumes'

/** What lives longer than a context. `graph` is replaced when its context breaks: read it at each use, never keep it. */
export interface Desk {
  graph: Graph | null
  /** all but the music */
  on: boolean
  musicOn: boolean
  hornKind: string
  volumes: Volumes
}

/** An exponential change can't begin or end at nothing. */
export const NEXT_TO_NOTHING = 0.0001

const MASTER = 0.8
/** s; below it a slider crackles */
const VOLUME_GLIDE = 0.015
/** What dips while somebody speaks. */
const UNDER_SPEECH: readonly VolumeKey[] = ['engine', 'road']

export interface Graph {
  readonly context: AudioContext
  /** a second of white noise, for every voice that hisses */
  readonly noise: AudioBuffer
  /** Engine, road and music: they dip under an announcement. */
  readonly bed: GainNode
  readonly channels: Readonly<Record<VolumeKey, GainNode>>
  /** Music that follows the switch of the music, and music that follows that of the effects. */
  readonly bgmGate: GainNode
  readonly kingGate: GainNode
  applySwitches(switches: Pick<Desk, 'on' | 'musicOn'>): void
  applyVolumes(volumes: Volumes): void
  /** Falls silent at once and for good. */
  release(): void
}

export function addGain(context: BaseAudioContext, target: AudioNode, level = 0): GainNode {
  const gain = context.createGain()
  gain.gain.value = level
  gain.connect(target)
  return gain
}

export function addFilter(
  context: BaseAudioContext,
  target: AudioNode,
  type: BiquadFilterType,
  frequency: number,
  q?: number,
): BiquadFilterNode {
  const filter = context.createBiquadFilter()
  filter.type = type
  filter.frequency.value = frequency
  if (q !== undefined) filter.Q.value = q
  filter.connect(target)
  return filter
}

export function addTone(
  context: BaseAudioContext,
  target: AudioNode,
  wave: OscillatorType | PeriodicWave,
  frequency: number,
): OscillatorNode {
  const tone = context.createOscillator()
  if (typeof wave === 'object') tone.setPeriodicWave(wave)
  else tone.type = wave as OscillatorType
  tone.frequency.value = frequency
  tone.connect(target)
  return tone
}

export function addLoop(context: BaseAudioContext, target: AudioNode, buffer: AudioBuffer): AudioBufferSourceNode {
  const source = context.createBufferSource()
  source.buffer = buffer
  source.loop = true
  source.connect(target)
  return source
}

/** @param seconds of one channel, filled sample by sample */
export function makeNoise(context: BaseAudioContext, seconds: number, sample: () => number): AudioBuffer {
  const buffer = context.createBuffer(1, Math.round(seconds * context.sampleRate), context.sampleRate)
  const samples = buffer.getChannelData(0)
  for (let i = 0; i < samples.length; i++) samples[i] = sample()
  return buffer
}

export const white = (): number => Math.random() * 2 - 1

const aims = new WeakMap<AudioParam, number>()

/**
 * Lets a parameter approach a value from now on.
 * @param pace s in which it covers 63 % of the way
 */
export function approach(context: BaseAudioContext, param: AudioParam, value: number, pace: number): void {
  // Voices are steered in every frame: an unchanged aim must not pile up in the browser's list of changes.
  if (aims.get(param) === value) return
  aims.set(param, value)
  param.setTargetAtTime(value, context.currentTime, pace)
}

/** Ends a voice that is no longer needed; one that never began is fine, too. */
export function silence(...nodes: (AudioNode | null | undefined)[]): void {
  for (const node of nodes) {
    try {
      if (node && 'stop' in node) (node as AudioScheduledSourceNode).stop()
    } catch {
      // It had not been started.
    }
    node?.disconnect()
  }
}

export function buildGraph(context: AudioContext, desk: Desk): Graph {
  const master = addGain(context, context.destination)
  const bed = addGain(context, master, 1)
  const effects = addGain(context, master)
  const effectsInBed = addGain(context, bed)
  const gateOf = (key: VolumeKey) => (key === 'music' ? bed : UNDER_SPEECH.includes(key) ? effectsInBed : effects)
  const channels = Object.fromEntries(
    VOLUME_KEYS.map(key => [key, addGain(context, gateOf(key), desk.volumes[key] / 100)]),
  ) as Record<VolumeKey, GainNode>
  const bgmGate = addGain(context, channels.music)
  const kingGate = addGain(context, channels.music)

  const graph: Graph = {
    context,
    noise: makeNoise(context, 1, white),
    bed,
    channels,
    bgmGate,
    kingGate,
    applySwitches({ on, musicOn }) {
      master.gain.value = on || musicOn ? MASTER : 0
      for (const gate of [effects, effectsInBed, kingGate]) gate.gain.value = Number(on)
      bgmGate.gain.value = Number(musicOn)
    },
    applyVolumes(volumes) {
      for (const key of VOLUME_KEYS) approach(context, channels[key].gain, volumes[key] / 100, VOLUME_GLIDE)
    },
    release() {
      master.gain.value = 0
      master.disconnect()
    },
  }
  graph.applySwitches(desk)
  return graph
}
