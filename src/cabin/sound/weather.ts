// An ambulance, rain on the roof, thunder after the flash.
import { clamp } from '../../core/math'
import {
  addFilter,
  addGain,
  addLoop,
  addTone,
  approach,
  type Desk,
  type Graph,
  makeNoise,
  NEXT_TO_NOTHING,
  silence,
  white,
} from './graph'
import { LEVELS, type Recordings } from './recordings'

const SIREN_SYNTH = 0.07

const RAIN = 0.055
const STORM = 1.6
/** s of rain; not a whole second, or one would hear it begin again together with the road */
const RAIN_LENGTH = 2.3
/** dry calls after which its voice is given up */
const DRY = 25
/** a smaller change can't be heard */
const AUDIBLE = 0.0005

/** s of thunder, made once for the life of the page */
const ROLL_LENGTH = 5
/** how near a strike cracks */
const CRACK = 0.6

export interface Weather {
  siren(level: number): void
  rain(level: number): void
  thunder(near: number, delay: number): void
}

/** Noise in which each sample wanders from the one before: all depth and no hiss. */
export function makeRoll(context: BaseAudioContext): AudioBuffer {
  let at = 0
  return makeNoise(context, ROLL_LENGTH, () => {
    at = (at + 0.02 * white()) / 1.02
    return 3.5 * at
  })
}

/**
 * The weather's voices in one context.
 * @param roll the noise of thunder
 */
export function createWeather(desk: Desk, graph: Graph, recordings: Recordings, roll: () => AudioBuffer): Weather {
  const { context, channels, noise } = graph
  let siren: { gain: GainNode; scale: number } | null = null
  let shower: { gain: GainNode; source: AudioBufferSourceNode } | null = null
  let wobble = 0
  let dryCalls = 0
  let rainLevel = 0

  function addSiren(): NonNullable<typeof siren> {
    const gain = addGain(context, channels.siren)
    const loop = recordings.loop('siren', gain)
    if (loop) {
      loop.source.start(0, loop.from)
      return { gain, scale: LEVELS.siren! }
    }
    const tone = addTone(context, addFilter(context, gain, 'lowpass', 2400), 'triangle', 850)
    const turns = context.createOscillator()
    turns.type = 'square'
    turns.frequency.value = 1.25
    const step = context.createGain()
    step.gain.value = 120
    turns.connect(step).connect(tone.frequency)
    tone.start()
    turns.start()
    return { gain, scale: SIREN_SYNTH }
  }

  function addShower(): NonNullable<typeof shower> {
    const gain = addGain(context, channels.weather)
    const band = addFilter(context, addFilter(context, gain, 'lowpass', 5200), 'highpass', 700)
    const source = addLoop(context, band, makeNoise(context, RAIN_LENGTH, white))
    source.start()
    return { gain, source }
  }

  /** Comes and goes a little, as rain does. */
  function nextRainLevel(strength: number): number {
    wobble = (wobble + 0.12 * (Math.random() - 0.5)) * 0.92
    return desk.on && strength > 0 ? Math.min(STORM, strength) * RAIN * (1 + wobble) : 0
  }

  function hear(sound: AudioBuffer, through: AudioNode, start: number, length: number, from: number): void {
    const source = context.createBufferSource()
    source.buffer = sound
    source.connect(through)
    source.start(start, from)
    source.stop(start + length + 0.05)
  }

  /** Lets a value wander along points in time, beginning at the first. */
  function wander(param: AudioParam, [first, ...others]: readonly [value: number, at: number][]): void {
    param.setValueAtTime(...first!)
    for (const point of others) param.exponentialRampToValueAtTime(...point)
  }

  /** The dull part, in three rolls, each weaker. */
  function rumble(start: number, near: number): void {
    const isClose = near > CRACK
    const length = 2.6 + 1.6 * (1 - near) + 0.8 * Math.random()
    const peak = 0.09 + 0.14 * near
    const gain = addGain(context, channels.weather)
    const muffle = addFilter(context, gain, 'lowpass', 20000)
    wander(muffle.frequency, [
      [isClose ? 1400 : 700 + 500 * near, start],
      [isClose ? 220 : 180, start + 0.8 * length],
    ])
    const rolls = [0, 1, 2].flatMap((k): [number, number][] => {
      const at = start + length * (0.2 + 0.2 * k)
      return [
        [peak * (0.3 + 0.25 * Math.random()), at],
        [peak * (0.85 - 0.2 * k) * (0.8 + 0.3 * Math.random()), at + 0.08 * length],
      ]
    })
    wander(gain.gain, [
      [NEXT_TO_NOTHING, start],
      [peak, start + (isClose ? 0.05 : 0.25 + 0.3 * (1 - near))],
      ...rolls,
      [NEXT_TO_NOTHING, start + length],
    ])
    hear(roll(), muffle, start, length, Math.random() * Math.max(0, ROLL_LENGTH - length - 0.1))
  }

  /** The sharp part of a near strike, which small loudspeakers can tell, too. */
  function crack(start: number, near: number): void {
    const peak = 0.08 + (0.14 * (near - CRACK)) / (1 - CRACK)
    const gain = addGain(context, channels.weather)
    const muffle = addFilter(context, gain, 'lowpass', 4500)
    wander(muffle.frequency, [
      [4500, start],
      [700, start + 0.4],
    ])
    wander(gain.gain, [
      [NEXT_TO_NOTHING, start],
      [peak, start + 0.006],
      [0.35 * peak, start + 0.09],
      [NEXT_TO_NOTHING, start + 0.55],
    ])
    hear(noise, addFilter(context, muffle, 'highpass', 180), start, 0.55, 0.4 * Math.random())
  }

  return {
    siren(level) {
      if (!siren && !level) return
      siren ??= addSiren()
      approach(context, siren.gain.gain, desk.on ? clamp(level, 0, 1) * siren.scale : 0, 0.1)
    },

    rain(strength) {
      if (!shower && !strength) return
      shower ??= addShower()
      const level = nextRainLevel(strength)
      dryCalls = level ? 0 : dryCalls + 1
      if (dryCalls > DRY && !rainLevel) {
        silence(shower.source, shower.gain)
        shower = null
        dryCalls = 0
        return
      }
      if (Math.abs(level - rainLevel) < AUDIBLE && (level || !rainLevel)) return
      rainLevel = level
      approach(context, shower.gain.gain, level, 0.4)
    },

    thunder(near, delay) {
      if (!desk.on) return
      const closeness = clamp(near || 0, 0, 1)
      const start = context.currentTime + Math.max(0, delay)
      rumble(start, closeness)
      if (closeness > CRACK) crack(start, closeness)
    },
  }
}
