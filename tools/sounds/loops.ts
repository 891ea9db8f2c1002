// Sounds without an end. Everything in them comes round in exactly their length, so that no seam can be heard.
import { type Random, rng } from '../../src/core/random'
import { circular, filter, noise, RATE, type Samples } from './dsp'
import { blown } from './instruments'

interface Hum {
  hz: number
  level: number
  /** Hz by which it strays */
  breadth?: number
}

/** Sines that fit into the loop a whole number of times, each with weaker neighbours that let it flutter. */
function hum(samples: number, tones: readonly Hum[], R: Random): Samples {
  const out = new Float32Array(samples)
  const grid = RATE / samples
  for (const { hz, level, breadth = 0 } of tones) {
    const reach = Math.round(breadth / grid)
    for (let k = -reach; k <= reach; k++) {
      const w = (2 * Math.PI * (Math.round(hz / grid) + k)) / samples
      const share = k ? (0.5 * R()) / (1 + Math.abs(k)) : 1
      // Were all of them in step, each turn would be a sharp knock.
      const phase = 2 * Math.PI * R()
      for (let i = 0; i < samples; i++) out[i] += level * share * Math.sin(w * i + phase)
    }
  }
  return out
}

interface Engine {
  samples: number
  /** turns of the crankshaft's full cycle in the loop, and how many cylinders fire in one */
  cycles: number
  cylinders: number
  /** how uneven they fire, 0 to 1 */
  burble: number
  /** Hz above which its pipe grows soft */
  warmth: number
  /** how strong the metal around it sounds */
  metal: number
  seed: number
}

/** Warm and even: it is with the driver for hours. */
function engine({ samples, cycles, cylinders, burble, warmth, metal, seed }: Engine): Samples {
  const R = rng(seed)
  const cycle = (cycles * RATE) / samples
  const tones: Hum[] = []
  for (let k = 1; k * cycle < 3200; k++) {
    const hz = k * cycle
    const fires = k % cylinders === 0
    const half = k % (cylinders / 2) === 0
    const strength = fires ? 1 : (half ? 0.5 : 0.22) * burble
    // The pipe favours two places. A phone plays nothing of them: there, the metal is all that one hears.
    const pipe = 0.5 + Math.exp(-(((hz - 110) / 70) ** 2)) + 0.7 * Math.exp(-(((hz - 290) / 130) ** 2))
    const shell = metal * Math.exp(-(((hz - 680) / 330) ** 2))
    tones.push({ hz, level: strength * (pipe / (1 + (hz / warmth) ** 2) + shell), breadth: 2.2 })
  }
  const air = circular(noise(samples / RATE, seed + 1), sound => filter(filter(sound, 'band', 420, 0.5), 'low', 1100))
  return hum(samples, tones, R).map((x, i) => x + 0.5 * air[i])
}

/** High and low in turn, as far as it must be heard and no sharper. */
function siren(samples: number): Samples {
  const seconds = samples / RATE
  const [low, high] = [740, 988]
  // Twice high and low; in all, the tone must turn a whole number of times.
  const middle = Math.round(((low + high) / 2) * seconds) / seconds
  const pitch = (t: number): number =>
    middle + ((high - low) / 2) * Math.tanh(25 * Math.sin((4 * Math.PI * t) / seconds))
  return circular(
    blown(pitch, seconds, () => 1, { edge: 0.66, overtones: 9 }),
    sound => filter(filter(sound, 'low', 2600), 'high', 300),
  )
}

/** Rubber that just lets go: one hoarse tone, never a scream. */
function skid(samples: number): Samples {
  const R = rng(91)
  const tone = hum(
    samples,
    [
      { hz: 905, level: 1, breadth: 40 },
      { hz: 1810, level: 0.35, breadth: 60 },
      { hz: 2715, level: 0.1, breadth: 60 },
    ],
    R,
  )
  const rubber = circular(noise(samples / RATE, 92), sound => filter(sound, 'band', 1150, 1.4))
  return tone.map((x, i) => x + 1.6 * rubber[i])
}

/** One body each; the file holds it twice. */
export const LOOPS: Readonly<Record<string, () => Samples>> = {
  engine: () => engine({ samples: 84205, cycles: 23, cylinders: 4, burble: 0.5, warmth: 420, metal: 1.1, seed: 81 }),
  eng_sport: () => engine({ samples: 88200, cycles: 18, cylinders: 6, burble: 0.6, warmth: 900, metal: 0.8, seed: 83 }),
  eng_v8: () => engine({ samples: 79380, cycles: 12, cylinders: 8, burble: 1, warmth: 650, metal: 0.5, seed: 85 }),
  siren: () => siren(131995),
  skid: () => skid(66150),
}
