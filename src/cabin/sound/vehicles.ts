// What the driver hears of the car: its engine or motor, the road, the wind, the tyres.
import { clamp } from '../../core/math'
import type { CabinSound } from '../sound'
import { engineRate, IDLE, profileOf } from './engine-profiles'
import { addFilter, addGain, addLoop, addTone, approach, type Graph, silence } from './graph'
import type { Recordings } from './recordings'

/** The loop that every car may use. */
export const ENGINE = 'engine'
/** of a cabin in which one hardly hears the engine */
const QUIET = 0.35
const SKID = 'skid'
/** The highest levels of the squeal: recorded, and made of noise. It stays below every signal. */
const SQUEAL_REC = 0.07
const SQUEAL_SYNTH = 0.045

/** Two sines that rise with the speed: a motor and its whine. */
export interface Motor {
  steer(hz: readonly [motor: number, whine: number], pace: number): void
  fade(levels: readonly [motor: number, whine: number], pace: number): void
}

/** @param partials how strong the motor's overtones are, from its own tone upwards */
export function addMotor({ context, channels }: Graph, partials: readonly number[]): Motor {
  // In a periodic wave, index 0 stands for the constant part and index 1 for the fundamental. The
  // leading 0 therefore puts partials[0] on the motor's own tone and partials[1] an octave above
  // it.
  const sines = Float32Array.of(0, ...partials)
  const wave = context.createPeriodicWave(new Float32Array(sines.length), sines)
  // Both voices join the engine channel directly and not a car's engineGain, so runEngine can turn
  // engineGain down to 0 for an electric car while its motor is still heard.
  const voices = [wave, 'sine' as const].map(shape => {
    const gain = addGain(context, channels.engine)
    const tone = addTone(context, gain, shape, IDLE)
    tone.start()
    return { gain, tone }
  })
  return {
    steer(hz, pace) {
      voices.forEach(({ tone }, i) => {
        approach(context, tone.frequency, hz[i], pace)
      })
    },
    fade(levels, pace) {
      voices.forEach(({ gain }, i) => {
        approach(context, gain.gain, levels[i], pace)
      })
    },
  }
}

interface Squeal {
  peak: number
  gain: GainNode
  steer(strength: number): void
  /** null for a recording */
  synthetic: AudioScheduledSourceNode[] | null
}

export interface Vehicles {
  /** Whether the engine is a recording by now. */
  readonly recorded: boolean
  /** Plays a loop in place of the one that runs, or of the tone that stood in for it. */
  useLoop(key: string): void
  engine(speed: number, throttle: number, active: boolean, cabin?: CabinSound): void
  /** The rider has the road, but neither engine nor tyres of a car. */
  ride(road: number, moving: boolean): void
}

const SILENT: CabinSound = {}

/** The car's voices in one context. */
export function createVehicles(graph: Graph, recordings: Recordings): Vehicles {
  const { context, channels, noise } = graph
  const engineGain = addGain(context, channels.engine)
  // Sound runs from muffle into engineGain. The idle tone and each recorded loop are plugged in at
  // muffle, so one filter and one gain serve whichever source is running, and swapping the source
  // leaves both settings alone.
  const muffle = addFilter(context, engineGain, 'lowpass', 20000)
  const roadGain = addGain(context, channels.road)
  addLoop(context, addFilter(context, roadGain, 'lowpass', 420), noise).start()

  let idle: OscillatorNode | null = addTone(context, muffle, 'triangle', 55)
  idle.start()
  let loop: { key: string; source: AudioBufferSourceNode } | null = null
  let motor: Motor | null = null
  let wind: { gain: GainNode; band: BiquadFilterNode } | null = null
  let squeal: Squeal | null = null

  function useLoop(key: string): void {
    // A key that has no recording yet falls back to ENGINE. If that loop already runs, the next
    // line returns, so calling this on every update does not start the sound afresh.
    const wanted = recordings.get(key) ? key : ENGINE
    if (loop?.key === wanted) return
    const next = recordings.loop(wanted, muffle)
    // Without a new loop the old source or the idle tone must play on, so nothing is silenced or
    // replaced before this point.
    if (!next) return
    next.source.start(0, next.from)
    silence(loop?.source, idle)
    loop = { key: wanted, source: next.source }
    idle = null
  }

  function driveMotor(kmh: number, throttle: number, on: boolean, vol: number): void {
    // The motor is built when an electric car is first active. Once it exists, calls with on false
    // must get past this line, because they fade it out after a change of car or a stop.
    if (!motor && !on) return
    motor ??= addMotor(graph, [1, 0.2, 0.08, 0.03])
    const u = Math.min(200, kmh)
    // At 100 km/h the motor hums at 95 + 310 = 405 Hz and whines at 620 + 1400 = 2020 Hz. From 200
    // km/h on both stay at 715 and 3420 Hz.
    motor.steer([95 + 3.1 * u, 620 + 14 * u], 0.15)
    const hum = (0.006 + 0.00009 * u + 0.006 * throttle) * vol
    const whine = (0.0008 + 0.00003 * u + 0.0012 * throttle) * vol
    motor.fade(on ? [hum, whine] : [0, 0], 0.12)
  }

  function blowWind(v: number, open: boolean): void {
    // The wind's nodes are made when the roof is first open at an active car, and then kept.
    // Closing the roof only takes the level to 0, while the noise loop runs on for the next time.
    if (!wind && open) {
      const gain = addGain(context, channels.road)
      const band = addFilter(context, gain, 'bandpass', 1100, 0.6)
      addLoop(context, band, noise).start()
      wind = { gain, band }
    }
    if (!wind) return
    approach(context, wind.gain.gain, open ? Math.min(0.09, 0.0016 * v) : 0, 0.2)
    approach(context, wind.band.frequency, 700 + 15 * v, 0.2)
  }

  function recordedSqueal(): Squeal | null {
    const gain = addGain(context, channels.road)
    const skid = recordings.loop(SKID, gain)
    if (!skid) return null
    const { source, from } = skid
    source.start(0, from)
    const steer = (strength: number) => approach(context, source.playbackRate, 0.94 + 0.1 * strength, 0.1)
    return { peak: SQUEAL_REC, gain, steer, synthetic: null }
  }

  function noisySqueal(): Squeal {
    const gain = addGain(context, channels.road)
    const band = addFilter(context, gain, 'bandpass', 1500, 3)
    const hiss = addLoop(context, band, noise)
    const tone = addTone(context, addGain(context, band, 0.25), 'triangle', 880)
    const tremble = context.createOscillator()
    tremble.frequency.value = 9
    const depth = context.createGain()
    depth.gain.value = 22
    // An oscillator connected to a parameter adds to its value. The pitch swings 22 Hz up and down
    // nine times a second around whatever centre steer sets, so the two don't disturb each other.
    tremble.connect(depth).connect(tone.frequency)
    const synthetic = [hiss, tone, tremble]
    for (const source of synthetic) source.start()
    return {
      peak: SQUEAL_SYNTH,
      gain,
      steer(strength) {
        approach(context, tone.frequency, 820 + 160 * strength, 0.1)
        approach(context, band.frequency, 1300 + 400 * strength, 0.1)
      },
      synthetic,
    }
  }

  function squealTyres(strength: number): void {
    // The recording may arrive after the noisy squeal was built. That one is faded and its sources
    // stop 0.3 s later, after the fade has begun. Clearing squeal lets the line below build the
    // recorded one at the next positive strength. A recorded squeal has synthetic null and never
    // comes in here.
    if (squeal?.synthetic && recordings.get(SKID)) {
      approach(context, squeal.gain.gain, 0, 0.05)
      for (const source of squeal.synthetic) source.stop(context.currentTime + 0.3)
      squeal = null
    }
    if (strength > 0) squeal ??= recordedSqueal() ?? noisySqueal()
    if (!squeal) return
    approach(context, squeal.gain.gain, strength * squeal.peak, strength > 0 ? 0.08 : 0.15)
    squeal.steer(strength)
  }

  function runEngine(kmh: number, throttle: number, active: boolean, { profile: vehicle, quiet }: CabinSound): void {
    const profile = profileOf(vehicle)
    const isElectric = 'ev' in profile
    // This also runs for cars with a combustion engine: on is then false, which fades a motor left
    // over from an electric car.
    driveMotor(kmh, throttle, active && isElectric, profile.vol)
    approach(context, muffle.frequency, isElectric ? 20000 : profile.lp, 0.1)
    if (isElectric) {
      approach(context, engineGain.gain, 0, 0.1)
      return
    }
    const rate = engineRate(profile, kmh, throttle)
    const loudness = (quiet ? QUIET : 1) * profile.vol
    // Only a loop that already runs is changed here. The first one has to come through useLoop
    // from outside; until then the idle tone follows the same rate.
    if (loop) {
      useLoop(profile.rec ?? ENGINE)
      approach(context, loop.source.playbackRate, rate, 0.12)
    } else if (idle) approach(context, idle.frequency, IDLE * rate, 0.12)
    // At full throttle a loop reaches 0.05 + 0.075 = 0.125 and the idle tone 0.053, before
    // loudness. A quiet cabin with a vol of 1 brings the loop down to about 0.044.
    const level = loop ? 0.05 + 0.075 * throttle : 0.018 + 0.035 * throttle
    approach(context, engineGain.gain, active ? level * loudness : 0, 0.15)
  }

  return {
    get recorded() {
      return loop !== null
    },
    useLoop,

    engine(speed, throttle, active, cabin = SILENT) {
      // Speed comes in m/s, and a negative one counts as standing still. The engine gets km/h, but
      // road and wind reckon in m/s: the road's level stops rising at 0.14 / 0.0055, about 25 m/s
      // or 92 km/h.
      const v = Math.max(0, speed)
      runEngine(3.6 * v, throttle, active, cabin)
      approach(context, roadGain.gain, active ? Math.min(0.14, 0.0055 * v) : 0, 0.2)
      blowWind(v, active && !!cabin.roofOpen)
      squealTyres(active ? clamp(cabin.squeal ?? 0, 0, 1) : 0)
    },

    ride(road, moving) {
      for (const voice of [engineGain, wind?.gain, squeal?.gain]) {
        if (voice) approach(context, voice.gain, 0, 0.035)
      }
      // Here road is the level itself, whereas engine derives it from the speed. Both steer the
      // same roadGain, so the later call decides.
      approach(context, roadGain.gain, moving ? road : 0, 0.15)
    },
  }
}
