// Short sounds from tones and hisses, where there is no recording.
import type { VolumeKey } from '../volumes'
import { addFilter, addGain, addTone, type Graph, NEXT_TO_NOTHING } from './graph'

export interface Tone {
  /** Hz */
  frequency: number
  /** s */
  length: number
  wave: OscillatorType
  /** at its loudest */
  level: number
  /** s until it begins */
  delay?: number
  /** Hz at its end */
  slide?: number
}

/** White noise that dies away. */
export interface Burst {
  /** s */
  length: number
  level: number
  /** Hz above which it is muffled */
  cutoff: number
  delay?: number
}

export type Part = Tone | Burst

export const tone = (
  frequency: number,
  length: number,
  wave: OscillatorType,
  level: number,
  delay = 0,
  slide?: number,
): Tone => ({ frequency, length, wave, level, delay, slide })

export const burst = (length: number, level: number, cutoff: number, delay = 0): Burst => ({
  length,
  level,
  cutoff,
  delay,
})

/** s in which a tone rises; without it, it clicks */
const RISE = 0.012
/** s after its end in which a voice is still there */
const TAIL = 0.05

export function synthTone(
  graph: Graph,
  channel: VolumeKey,
  { frequency, length, wave, level, delay = 0, slide }: Tone,
) {
  const { context, channels } = graph
  const start = context.currentTime + delay
  const gain = addGain(context, channels[channel])
  const source = addTone(context, gain, wave, frequency)
  source.frequency.setValueAtTime(frequency, start)
  if (slide) source.frequency.exponentialRampToValueAtTime(slide, start + length)
  gain.gain.setValueAtTime(NEXT_TO_NOTHING, start)
  gain.gain.exponentialRampToValueAtTime(level, start + RISE)
  gain.gain.exponentialRampToValueAtTime(NEXT_TO_NOTHING, start + length)
  source.start(start)
  source.stop(start + length + TAIL)
}

function synthBurst(graph: Graph, channel: VolumeKey, { length, level, cutoff, delay = 0 }: Burst) {
  const { context, channels, noise } = graph
  const start = context.currentTime + delay
  const gain = addGain(context, channels[channel])
  const source = context.createBufferSource()
  source.buffer = noise
  source.loop = length > 0.5
  source.connect(addFilter(context, gain, 'lowpass', cutoff))
  gain.gain.setValueAtTime(level, start)
  gain.gain.exponentialRampToValueAtTime(NEXT_TO_NOTHING, start + length)
  // Two bursts in a row must not be the same one.
  source.start(start, Math.random() / 2)
  source.stop(start + length + TAIL)
}

export function synthesize(graph: Graph, channel: VolumeKey, parts: readonly Part[]): void {
  for (const part of parts) {
    if ('wave' in part) synthTone(graph, channel, part)
    else synthBurst(graph, channel, part)
  }
}
