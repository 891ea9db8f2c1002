// How loud a sound is to the ear, in LUFS, and how to bring it to a given loudness.
import { RATE, type Samples } from './dsp'

/** Hz and dB: how the head amplifies what is high, and how the ear leaves out what is deep. */
const HEAD = { hz: 1681.974, gain: 3.99984, q: 0.7071752 }
const EAR = { hz: 38.13547, q: 0.500327 }
/** s, and the step from one to the next */
const BLOCK = 0.4
const STEP = 0.1

function section(sound: Samples, b: readonly number[], a: readonly number[]): Samples {
  const out = new Float32Array(sound.length)
  let [x1, x2, y1, y2] = [0, 0, 0, 0]
  for (let i = 0; i < sound.length; i++) {
    const x = sound[i]
    const y = b[0] * x + b[1] * x1 + b[2] * x2 - a[0] * y1 - a[1] * y2
    x2 = x1
    x1 = x
    y2 = y1
    y1 = y
    out[i] = y
  }
  return out
}

/** What the ear makes of it. */
function weighted(sound: Samples): Samples {
  const k = Math.tan((Math.PI * HEAD.hz) / RATE)
  const high = 10 ** (HEAD.gain / 20)
  const band = high ** 0.4996667741545416
  const a0 = 1 + k / HEAD.q + k * k
  const heard = section(
    sound,
    [(high + (band * k) / HEAD.q + k * k) / a0, (2 * (k * k - high)) / a0, (high - (band * k) / HEAD.q + k * k) / a0],
    [(2 * (k * k - 1)) / a0, (1 - k / HEAD.q + k * k) / a0],
  )
  const j = Math.tan((Math.PI * EAR.hz) / RATE)
  const c0 = 1 + j / EAR.q + j * j
  return section(heard, [1, -2, 1], [(2 * (j * j - 1)) / c0, (1 - j / EAR.q + j * j) / c0])
}

const toLufs = (power: number): number => -0.691 + 10 * Math.log10(power + 1e-12)
const mean = (values: readonly number[]): number => values.reduce((sum, value) => sum + value, 0) / values.length

export function loudness(sound: Samples): number {
  const heard = weighted(sound)
  const length = Math.min(heard.length, Math.round(BLOCK * RATE))
  const powers: number[] = []
  for (let from = 0; from + length <= heard.length; from += Math.round(STEP * RATE)) {
    let sum = 0
    for (let i = from; i < from + length; i++) sum += heard[i] ** 2
    powers.push(sum / length)
  }
  // Pauses don't count.
  const loud = powers.filter(power => toLufs(power) > -70)
  const limit = toLufs(mean(loud)) - 10
  return toLufs(mean(loud.filter(power => toLufs(power) > limit)))
}

/** From here on, peaks are pressed down softly. */
const KNEE = 0.7
const TOP = 0.95
const press = (x: number): number =>
  Math.abs(x) < KNEE ? x : Math.sign(x) * (KNEE + (TOP - KNEE) * Math.tanh((Math.abs(x) - KNEE) / (TOP - KNEE)))

export function master(sound: Samples, lufs: number): Samples {
  let out = sound
  // Pressed peaks make it quieter, so it takes a few rounds.
  for (let round = 0; round < 4; round++) {
    const gain = 10 ** ((lufs - loudness(out)) / 20)
    out = out.map(x => press(gain * x))
  }
  return out
}
