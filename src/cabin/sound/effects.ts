// Every short sound of the game, by its name: a recording, or what stands in for it until that has arrived.
import { lookUp } from '../../core/plain-data'
import type { VolumeKey } from '../volumes'
import { approach, type Desk, type Graph } from './graph'
import { hornVoice } from './horns'
import { LEVELS, type Playing, type Recordings } from './recordings'
import { burst, type Part, synthesize, tone } from './synthesis'

/** A long run of good driving rises no further than an octave. */
const HIGHEST_COMBO = 12
/**
 * The factor between two pitches `n` semitones apart: 12 gives 2, an octave, and 0 gives 1.
 */
const semitones = (n: number): number => 2 ** (n / 12)
/**
 * A count of 0, which is what `play` passes when none is given, becomes 1; a count of 20 becomes
 * 12.
 */
const comboStep = (n: number): number => Math.min(HIGHEST_COMBO, n || 1)

/**
 * This list and the next three are shared by several names in `VOICES`: a change to `DOOR` is
 * heard for both `door` and `car_door_close`.
 */
const DOOR = [tone(110, 0.12, 'sine', 0.35, 0, 60), burst(0.08, 0.2, 500, 0.02)]
const HATCH_OPENS = [burst(0.04, 0.07, 1300), burst(0.35, 0.035, 500, 0.05)]
const DOOR_OPENS = [burst(0.05, 0.08, 1400), burst(0.18, 0.04, 700, 0.06)]
const HATCH_CLOSES = [
  tone(135, 0.17, 'sine', 0.14, 0, 55),
  burst(0.12, 0.095, 1100, 0.015),
  tone(380, 0.045, 'triangle', 0.035, 0.15, 180),
]
/**
 * The fourteen short notes cycle through 1568, 1830, 2092 and 2354 Hz, over a chord of four longer
 * tones.
 */
const JACKPOT = [
  ...Array.from({ length: 14 }, (_, i) => tone(1568 + 262 * (i % 4), 0.09, 'square', 0.05, 0.07 * i)),
  tone(523, 0.9, 'sawtooth', 0.05, 0.1),
  tone(659, 0.9, 'sawtooth', 0.045, 0.1),
  tone(784, 0.9, 'sawtooth', 0.045, 0.1),
  tone(1047, 0.9, 'triangle', 0.06, 0.1),
]
/**
 * The same figure of three notes twice, the second 0.5 s after the first.
 */
const RING = [0, 0.5].flatMap(at => [
  tone(1175, 0.09, 'sine', 0.1, at),
  tone(1480, 0.09, 'sine', 0.1, at + 0.1),
  tone(1175, 0.09, 'sine', 0.1, at + 0.2),
])

/** What stands in for a recording, and what never has one. */
const VOICES: Readonly<Record<string, readonly Part[] | ((n: number) => readonly Part[])>> = {
  order: [tone(1318, 0.13, 'sine', 0.25), tone(1318, 0.16, 'sine', 0.25, 0.19)],
  msg: [tone(988, 0.07, 'sine', 0.12), tone(1319, 0.1, 'sine', 0.12, 0.08)],
  ok: [tone(880, 0.1, 'sine', 0.2), tone(1320, 0.14, 'sine', 0.2, 0.1)],
  bad: [tone(300, 0.2, 'sawtooth', 0.08, 0, 180)],
  tick: [tone(1000, 0.04, 'sine', 0.08)],
  coin: [tone(1568, 0.08, 'square', 0.08), tone(2093, 0.22, 'square', 0.08, 0.08)],
  jackpot: JACKPOT,
  // A count of 1 gives 523 × 2^(1/12), about 554 Hz, and 12 gives 1046 Hz; the second tone lies a
  // fifth higher, at 1.5 times the note.
  combo(n) {
    const note = 523 * semitones(comboStep(n))
    return [tone(note, 0.08, 'triangle', 0.13), tone(1.5 * note, 0.14, 'triangle', 0.11, 0.07)]
  },
  // A function, so that each coin draws its own pitch between 2093 and 2493 Hz; a plain list would
  // fix one when the module loads.
  clink: () => [tone(2093 + 400 * Math.random(), 0.06, 'square', 0.03)],
  ding: [tone(2093, 0.12, 'sine', 0.12), tone(2093, 0.14, 'sine', 0.12, 0.17)],
  ring: RING,
  fine: [tone(660, 0.12, 'square', 0.1), tone(440, 0.12, 'square', 0.1, 0.13), tone(330, 0.25, 'square', 0.1, 0.26)],

  whoosh: [burst(0.32, 0.28, 2600)],
  crash: [burst(0.5, 0.6, 700), tone(90, 0.3, 'sawtooth', 0.25, 0, 40)],
  scrape: [burst(0.35, 0.35, 2500)],
  flash: [burst(0.06, 0.25, 6000)],

  door: DOOR,
  car_door_close: DOOR,
  car_door_open: DOOR_OPENS,
  // Two short beeps and the click of the lock.
  car_unlock: [tone(2200, 0.05, 'square', 0.03), tone(2200, 0.05, 'square', 0.03, 0.09), burst(0.03, 0.08, 1800, 0.16)],
  car_lock: [burst(0.03, 0.09, 1600), tone(240, 0.04, 'sine', 0.05, 0, 140)],
  slide_open: DOOR_OPENS,
  slide_close: [burst(0.3, 0.05, 900), tone(110, 0.12, 'sine', 0.3, 0.28, 60)],
  trunk_open: HATCH_OPENS,
  cargo_open: HATCH_OPENS,
  tailgate_open: HATCH_OPENS,
  trunk_close: [tone(120, 0.12, 'sine', 0.3, 0, 60), burst(0.08, 0.16, 600, 0.02)],
  cargo_close: HATCH_CLOSES,
  tailgate_close: HATCH_CLOSES,
  freight_shift: [burst(0.13, 0.065, 1050), tone(185, 0.07, 'sine', 0.065, 0, 105), burst(0.07, 0.04, 850, 0.13)],
  freight_move: [burst(0.26, 0.065, 650), tone(125, 0.12, 'sine', 0.09, 0.18, 65)],
  bus_door_open: [burst(0.8, 0.12, 7500), tone(190, 0.055, 'sine', 0.045, 0, 100)],
  bus_door_close: [burst(0.35, 0.07, 6500), burst(0.65, 0.11, 7500, 0.35), tone(190, 0.07, 'sine', 0.06, 0.36, 100)],

  xhorn: [tone(470, 0.25, 'square', 0.05), tone(590, 0.25, 'square', 0.045)],
  rev: [tone(70, 0.5, 'sawtooth', 0.12, 0, 190), tone(140, 0.45, 'sawtooth', 0.05, 0.05, 330), burst(0.4, 0.12, 400)],
  // Here the count serves as a flag: 0, also the default, means the lamp goes out and gives the
  // lower tone.
  blink: lit => [tone(lit ? 1250 : 900, 0.025, 'square', 0.035)],
  spray: [burst(0.5, 0.16, 5200), burst(0.3, 0.08, 1200, 0.05)],
  wipe: [burst(0.34, 0.07, 1600), tone(140, 0.05, 'sine', 0.035, 0.3)],

  'indoor-step': [burst(0.045, 0.026, 1050), burst(0.045, 0.007, 650, 0.075)],
  'bag-rustle': [burst(0.19, 0.035, 1900), burst(0.12, 0.017, 1250, 0.15)],
  'box-close': [burst(0.09, 0.038, 320)],
  'lift-button': [tone(1050, 0.07, 'sine', 0.025)],
  'lift-arrive': [tone(784, 0.38, 'sine', 0.045), tone(622, 0.5, 'sine', 0.03, 0.19)],
  knock: [0, 0.17, 0.34].map(at => burst(0.05, 0.07, 520, at)),

  'bike-bell': [tone(2400, 0.4, 'sine', 0.048), tone(3200, 0.25, 'sine', 0.019), tone(2400, 0.38, 'sine', 0.035, 0.13)],
  'bike-bell-dingdong': [tone(1568, 0.32, 'sine', 0.05), tone(1175, 0.45, 'sine', 0.05, 0.2)],
  'bike-bell-chime': [
    tone(3520, 0.12, 'sine', 0.035),
    tone(3520, 0.12, 'sine', 0.035, 0.1),
    tone(4186, 0.2, 'sine', 0.03, 0.2),
  ],
  'bike-bell-retro': [
    tone(1760, 0.5, 'triangle', 0.05),
    tone(1760, 0.45, 'triangle', 0.04, 0.16),
    tone(2093, 0.3, 'sine', 0.015, 0.02),
  ],
}

/** Those that no recording may replace. */
const ALWAYS_SYNTHETIC = ['ding']

/** Which recording plays for a name that isn't its own, and how fast. */
const TAKES: Readonly<Record<string, (n: number, desk: Desk) => [key: string, rate?: number]>> = {
  // One step less than the count, so the first of a run plays at the recording's own speed; from
  // 12 on the rate stays at 2^(11/12), about 1.89.
  combo: n => ['combo', semitones(comboStep(n) - 1)],
  // The coins of a shower differ.
  clink: () => ['clink', 0.92 + 0.22 * Math.random()],
  blink: lit => [lit ? 'blink_on' : 'blink_off'],
  // A kind of "std" asks for `horn_std`. Where `LEVELS` has no such key, `playRecording` declines
  // and `hornVoice` takes over.
  horn: (_, { hornKind }) => [`horn_${hornKind}`],
}

function channelOf(name: string): VolumeKey {
  if (name === 'horn' || name === 'xhorn' || name.startsWith('bike-bell')) return 'horn'
  return name === 'rev' ? 'engine' : 'effects'
}

export interface Effects {
  play(name: string, n?: number): void
}

/** The effects of one context. */
export function createEffects(desk: Desk, graph: Graph, recordings: Recordings): Effects {
  // Stays set after a horn has ended; stopping a source that is already over does no harm in Web
  // Audio.
  let lastHorn: Playing | null = null

  /** One horn at a time, however often it is pressed. */
  function cutHorn({ source, gain }: Playing): void {
    // The level goes down before the source stops 0.1 s later, as a cut at full level would click.
    approach(graph.context, gain.gain, 0, 0.02)
    source.stop(graph.context.currentTime + 0.1)
  }

  // Tries the recording and tells `play` whether it sounds; false means that the synthetic voice
  // must stand in.
  function playRecording(name: string, n: number): boolean {
    if (ALWAYS_SYNTHETIC.includes(name)) return false
    // A name without an entry in `TAKES` is its own key at normal speed: "coin" gives "coin" and
    // 1.
    const [key, rate = 1] = lookUp(TAKES, name)?.(n, desk) ?? [name]
    // Checks own keys only, so a name such as "constructor", which every object inherits, isn't
    // taken for a recording.
    if (!Object.hasOwn(LEVELS, key)) return false
    const playing = recordings.play(key, rate, channelOf(name))
    if (playing && name === 'horn') {
      // The old horn has to be cut before `lastHorn` is replaced, or the new one would be silenced
      // instead. This happens only once the new recording plays.
      if (lastHorn) cutHorn(lastHorn)
      lastHorn = playing
    }
    return !!playing
  }

  // An unknown name yields an empty list, so there are no parts to synthesize.
  function voiceOf(name: string, n: number): readonly Part[] {
    if (name === 'horn') return hornVoice(desk.hornKind)
    const voice = lookUp(VOICES, name) ?? []
    return typeof voice === 'function' ? voice(n) : voice
  }

  return {
    play(name, n = 0) {
      // The condition does work itself: `playRecording` starts the sound, and only its false leads
      // to synthesis. With the sound off, neither is reached.
      if (desk.on && !playRecording(name, n)) synthesize(graph, channelOf(name), voiceOf(name, n))
    },
  }
}
