// Sound as samples: what everything here is made of and shaped with. The same script makes the same sounds.
import { type Random, rng } from '../../src/core/random'

/** Hz */
export const RATE = 44100
export type Samples = Float32Array

export const samplesIn = (seconds: number): number => Math.round(seconds * RATE)
export const silence = (seconds: number): Samples => new Float32Array(samplesIn(seconds))

const STEPS: Readonly<Record<string, number>> = { C: -9, D: -7, E: -5, F: -4, G: -2, A: 0, B: 2 }

/** Hz of a name such as F#4; A4 is 440. */
export function note(name: string): number {
  const [, letter, sharp, octave] = /^([A-G])(#?)(\d)$/.exec(name)!
  return 440 * 2 ** ((STEPS[letter!] + sharp!.length) / 12 + Number(octave) - 4)
}

/** Adds a sound to another one, `at` seconds after its beginning; what reaches over the end is lost. */
export function add(to: Samples, sound: Samples, at = 0, level = 1): Samples {
  const from = samplesIn(at)
  const end = Math.min(sound.length, to.length - from)
  for (let i = Math.max(0, -from); i < end; i++) to[from + i] += level * sound[i]
  return to
}

export type Layer = readonly [sound: Samples, at?: number, level?: number]

/** Several sounds as one, as long as it takes. */
export function mix(...layers: readonly Layer[]): Samples {
  const length = Math.max(...layers.map(([sound, at = 0]) => sound.length / RATE + at))
  const out = silence(length)
  for (const [sound, at, level] of layers) add(out, sound, at, level)
  return out
}

/** A sine of a struck or plucked thing. */
export interface Partial {
  hz: number
  level: number
  /** s until it is 60 dB quieter */
  decay: number
  phase?: number
}

/** Sines that die away, each in its own time. */
export function ring(partials: readonly Partial[], seconds: number): Samples {
  const out = silence(seconds)
  for (const { hz, level, decay, phase = 0 } of partials) {
    if (hz > 0.45 * RATE) continue
    const w = (2 * Math.PI * hz) / RATE
    const r = 10 ** (-3 / (decay * RATE))
    const turn = 2 * r * Math.cos(w)
    let before = level * Math.sin(phase - w) * (1 / r)
    let now = level * Math.sin(phase)
    for (let i = 0; i < out.length; i++) {
      out[i] += now
      const next = turn * now - r * r * before
      before = now
      now = next
    }
  }
  return fade(out, 0.001, Math.min(0.02, seconds / 4))
}

/** Without it, a sound that is cut clicks. */
export function fade(sound: Samples, rise: number, fall: number): Samples {
  const [inward, outward] = [samplesIn(rise), samplesIn(fall)]
  for (let i = 0; i < inward && i < sound.length; i++) sound[i] *= i / inward
  for (let i = 0; i < outward && i < sound.length; i++) sound[sound.length - 1 - i] *= i / outward
  return sound
}

/** Without the silence around it. */
export function trim(sound: Samples, threshold = 0.01): Samples {
  const loud = (x: number): boolean => Math.abs(x) > threshold
  const pause = samplesIn(0.02)
  return sound.slice(Math.max(0, sound.findIndex(loud) - pause), sound.findLastIndex(loud) + 2 * pause)
}

/** Multiplies each sample by a value that depends on its time. */
export function shape(sound: Samples, level: (t: number) => number): Samples {
  for (let i = 0; i < sound.length; i++) sound[i] *= level(i / RATE)
  return sound
}

export function noise(seconds: number, seed: number): Samples {
  const R: Random = rng(seed)
  return silence(seconds).map(() => 2 * R() - 1)
}

export type FilterKind = 'low' | 'high' | 'band'

/** The usual second-order filter. `hz` may depend on the time. */
export function filter(
  sound: Samples,
  kind: FilterKind,
  hz: number | ((t: number) => number),
  q = Math.SQRT1_2,
): Samples {
  const out = new Float32Array(sound.length)
  let [x1, x2, y1, y2] = [0, 0, 0, 0]
  let [b0, b1, b2, a1, a2] = [0, 0, 0, 0, 0]
  for (let i = 0; i < sound.length; i++) {
    if (i % 32 === 0 && (i === 0 || typeof hz === 'function')) {
      const w = (2 * Math.PI * (typeof hz === 'function' ? hz(i / RATE) : hz)) / RATE
      const [sin, cos] = [Math.sin(w), Math.cos(w)]
      const alpha = sin / (2 * q)
      const a0 = 1 + alpha
      const edge = kind === 'low' ? 1 - cos : 1 + cos
      b0 = (kind === 'band' ? alpha : edge / 2) / a0
      b1 = kind === 'band' ? 0 : (kind === 'low' ? edge : -edge) / a0
      b2 = kind === 'band' ? -b0 : b0
      a1 = (-2 * cos) / a0
      a2 = (1 - alpha) / a0
    }
    const x = sound[i]
    const y = b0 * x + b1 * x1 + b2 * x2 - a1 * y1 - a2 * y2
    x2 = x1
    x1 = x
    y2 = y1
    y1 = y
    out[i] = y
  }
  return out
}

/** Works on a loop as if it had always been running. */
export function circular(loop: Samples, work: (sound: Samples) => Samples): Samples {
  const laps = new Float32Array(2 * loop.length)
  laps.set(loop)
  laps.set(loop, loop.length)
  return work(laps).slice(loop.length)
}

/** Delays of a room in samples: without a common divisor, or one would hear its walls. */
const WALLS = [1433, 1601, 1867, 2053, 2251, 2399, 2617, 2797]

/**
 * The room in which something sounds, without the thing itself.
 * @param decay s until it is 60 dB quieter
 * @param size 1 is a living room
 * @param dark Hz above which its walls swallow
 */
export function room(sound: Samples, { decay, size, dark }: { decay: number; size: number; dark: number }): Samples {
  const out = new Float32Array(sound.length)
  const lines = WALLS.map(length => new Float32Array(Math.round(length * size)))
  const gains = lines.map(line => 10 ** ((-3 * line.length) / (decay * RATE)))
  const soft = 1 - Math.exp((-2 * Math.PI * dark) / RATE)
  const damped = new Float64Array(lines.length)
  const heads = new Uint32Array(lines.length)
  for (let i = 0; i < sound.length; i++) {
    let sum = 0
    for (let k = 0; k < lines.length; k++) {
      damped[k] += soft * (lines[k][heads[k]] - damped[k])
      sum += damped[k]
    }
    out[i] = sum / lines.length
    for (let k = 0; k < lines.length; k++) {
      // Each wall throws back what it got and, mirrored, a share of all.
      lines[k][heads[k]] = sound[i] + gains[k] * (damped[k] - (2 * sum) / lines.length)
      heads[k] = heads[k] + 1 === lines[k].length ? 0 : heads[k] + 1
    }
  }
  return out
}
