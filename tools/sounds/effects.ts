// The short sounds. Tones come from one scale, D E F# A B: they rise with good news, fall with bad, and fit the music.
import { rng } from '../../src/core/random'
import { add, fade, filter, type Layer, mix, note, type Samples, shape, silence } from './dsp'
import { blown, breath, click, coin, mallet, thump } from './instruments'

/**
 * Force works twice: mallet takes it as the touch, which strengthens the upper partials and the
 * knock, and the layer's level follows it too. A force of 0.4 gives a level of 0.4 + 0.6 * 0.4 =
 * 0.64; left out, both are 1.
 */
const play = (...notes: readonly [name: string, at: number, life: number, force?: number][]): Samples =>
  mix(...notes.map(([name, at, life, force = 1]): Layer => [mallet(note(name), life, force), at, 0.4 + 0.6 * force]))

/** Heard through glass, or from the next lane. */
const outside = (sound: Samples, hz: number): Samples => filter(sound, 'low', hz)

/** Two horns behind the grille, held for a moment. */
function horn(tones: readonly number[], seconds: number, edge = 0.82): Samples {
  const strength = (t: number) => Math.min(1, t / 0.005) * Math.min(1, (seconds - t) / 0.05)
  // Each pipe starts 1.2 % flat and settles with the breath. Each further one is 0.12 softer, so
  // the third of horn_big has a level of 0.76.
  const pipes = tones.map(
    (hz, i): Layer => [
      blown(t => hz * (1 - 0.012 * Math.exp(-t / 0.03)), seconds, strength, { edge }),
      0,
      1 - 0.12 * i,
    ],
  )
  const sound = filter(filter(mix(...pipes), 'low', 3200), 'high', 180)
  // The plate before them rings where the ear is keenest.
  return mix([sound], [filter(sound, 'band', 2100, 0.8), 0, 1.2])
}

/** A folk oboe: every note is pushed from below. */
function suona(): Samples {
  const tune = ['A5', 'B5', 'D6', 'E6', 'D6'].map(note)
  // A note outlasts the step by 0.04 s, just the time of its release: the first begins to fade at
  // 0.12 s, when the second sets in, and is gone at 0.16 s. Change one and the other must follow,
  // or gaps appear.
  const [step, length] = [0.12, 0.16]
  return mix(
    ...tune.map((hz, i): Layer => {
      const seconds = i === tune.length - 1 ? 0.34 : length
      const pitch = (t: number) => hz * (1 - 0.06 * Math.exp(-t / 0.018) + 0.006 * Math.sin(2 * Math.PI * 6.5 * t))
      const strength = (t: number) => Math.min(1, t / 0.012) * Math.min(1, (seconds - t) / 0.04)
      return [filter(blown(pitch, seconds, strength, { edge: 0.9 }), 'band', 2100, 0.6), i * step]
    }),
  )
}

/** A small engine that is asked for more. */
function rev(): Samples {
  const seconds = 0.62
  const pitch = (t: number) => 48 + 92 * Math.sin((Math.PI * Math.min(1, t / 0.52)) / 2) ** 2
  const strength = (t: number) => Math.min(1, t / 0.06) * Math.min(1, (seconds - t) / 0.2)
  // With blown's usual 18 overtones, 48 Hz would reach only 864 Hz, short of the 900 Hz filter
  // below; 26 of them reach 1248 Hz.
  const engine = blown(pitch, seconds, strength, { edge: 0.86, overtones: 26 })
  return mix([filter(engine, 'low', 900)], [breath(seconds, [120, 700], { peak: 0.6, seed: 5 }), 0, 0.5])
}

/** Small loudspeakers leave out the blow itself: the panel and the air around it must tell of it, too. */
const door = (deep: number, latch: number, seed: number): Samples =>
  mix(
    [thump(deep, 0.6 * deep, 0.2), 0, 0.8],
    [thump(2.3 * deep, 1.7 * deep, 0.11), 0.002, 0.6],
    [breath(0.15, [220, 1500], { seed }), 0.003, 1.5],
    [click([latch, 1.7 * latch], 0.04, seed), 0.016, 0.35],
  )
const latch = (hz: number, seed: number): Samples =>
  mix([click([hz, 1.53 * hz, 2.4 * hz], 0.05, seed)], [thump(160, 110, 0.06), 0, 0.4])
/**
 * The ripple moves the level between 0.7 and 1, 23 times a second.
 */
const slide = (seconds: number, seed: number): Samples =>
  shape(breath(seconds, [180, 1400], { peak: 0.45, seed }), t => 0.85 + 0.15 * Math.sin(2 * Math.PI * 23 * t))
const hatchOpens = (hz: number, seconds: number, seed: number): Samples =>
  mix([latch(hz, seed)], [breath(seconds, [90, 620], { peak: 0.4, seed }), 0.05, 0.55])

/** Air leaves a bus door's cylinder. */
const hiss = (seconds: number, seed: number): Samples => breath(seconds, [1500, 7500], { peak: 0.05, seed })

function scrape(): Samples {
  const R = rng(11)
  const rough = breath(0.42, [700, 3600], { peak: 0.12, seed: 12 })
  // The gain function keeps state between calls, so it relies on t rising from sample to sample.
  // With next at 0, a grip is drawn at the very start; each then holds for 6 to 18 ms at a level
  // between 0.25 and 1.
  let grip = 1
  let next = 0
  return shape(rough, t => {
    if (t >= next) {
      grip = 0.25 + 0.75 * R()
      next = t + 0.006 + 0.012 * R()
    }
    return grip
  })
}

/** A phone's loudspeaker has nothing below 400 Hz: the weight lies in the sheet metal, not in the thud. */
function crash(): Samples {
  const R = rng(21)
  // All pieces draw from the same R, so one more draw, or another order, changes every piece after
  // it. The power of 1.5 crowds them towards the blow: a draw of 0.5 lands at 0.19 s instead of
  // 0.24 s.
  const pieces = Array.from({ length: 9 }, (_, i): Layer => {
    const hz = 900 + 2600 * R()
    return [click([hz, 1.6 * hz], 0.05 + 0.05 * R(), 30 + i), 0.06 + 0.36 * R() ** 1.5, 0.1 + 0.14 * R()]
  })
  return mix(
    [thump(120, 42, 0.45), 0, 0.5],
    [breath(0.14, [900, 3600], { peak: 0.01, seed: 23 }), 0, 4],
    [breath(0.5, [380, 1500], { peak: 0.004, seed: 22 }), 0, 1.6],
    [click([470, 690, 1130], 0.35, 24), 0, 0.5],
    ...pieces,
  )
}

/** Rising, and home at the end: the one moment that may shine. */
function jackpot(): Samples {
  const run = ['D5', 'E5', 'F#5', 'A5', 'B5', 'D6', 'E6', 'F#6']
  // The last step starts at 7 * 0.065 = 0.455 s and rings on into the chord, which is strummed
  // from 0.54 s; the steps grow from a level of 0.55 to 0.83.
  const steps = run.map((name, i): Layer => [mallet(note(name), 0.3, 0.8), 0.065 * i, 0.55 + 0.04 * i])
  const chord = ['D4', 'A4', 'D5', 'F#5', 'A5'].map(
    (name, i): Layer => [mallet(note(name), 1.1, 0.7), 0.54 + 0.012 * i, 0.6],
  )
  return mix(...steps, ...chord, [coin(note('A6'), 1), 0.56, 0.3])
}

/** A scooter's horn: one tin disc, thin and nasal. */
const beep = (name: string, seconds: number): Samples =>
  filter(filter(horn([note(name)], seconds, 0.9), 'high', 700), 'low', 4200)

/**
 * Each key becomes a file name in main.ts and also picks the dB offset there, so a renamed key
 * quietly loses its offset. Since main.ts brings every sound to a set loudness, the levels here
 * only balance layers against each other; to make a whole sound softer, use the tables there.
 */
export const EFFECTS: Readonly<Record<string, () => Samples>> = {
  order: () => play(['A5', 0, 0.3], ['D6', 0.1, 0.45], ['D5', 0.1, 0.4, 0.4]),
  msg: () => play(['B5', 0, 0.14, 0.6], ['E6', 0.07, 0.26, 0.8]),
  ok: () => play(['E5', 0, 0.16, 0.8], ['A5', 0.08, 0.32]),
  bad: () => filter(play(['F#4', 0, 0.16], ['D4', 0.09, 0.26]), 'low', 1400),
  tick: () => play(['D6', 0, 0.05, 0.7]),
  coin: () => coin(note('B6'), 0.55),
  jackpot,
  combo: () => play(['D5', 0, 0.14, 0.8], ['A5', 0.07, 0.24]),
  clink: () => coin(note('F#7'), 0.14),
  fine: () => filter(play(['E5', 0, 0.2], ['B4', 0.13, 0.24], ['A4', 0.26, 0.42]), 'low', 1800),

  blink_on: () => click([1250, 2600], 0.022, 41),
  blink_off: () => click([900, 1900], 0.022, 42),
  flash: () =>
    mix(
      [click([3100, 4700], 0.02, 43)],
      [breath(0.05, [1500, 7000], { seed: 44 }), 0.006, 0.8],
      [click([2300, 3900], 0.025, 45), 0.06, 0.7],
    ),
  // The band climbs from 500 Hz to 2000 Hz at 0.18 s and sinks back, so the 0.36 in the sine must
  // equal the breath's length.
  whoosh: () =>
    filter(
      breath(0.36, [200, 4000], { peak: 0.4, seed: 46 }),
      'band',
      t => 500 + 1500 * Math.sin((Math.PI * t) / 0.36),
      0.9,
    ),
  scrape,
  crash,
  rev,

  door: () => door(105, 1300, 51),
  car_door_close: () => door(98, 1150, 52),
  car_door_open: () => mix([latch(1050, 53)], [breath(0.2, [150, 900], { peak: 0.3, seed: 54 }), 0.05, 0.4]),
  car_unlock: () =>
    mix(
      [mallet(note('A6'), 0.08, 0.5), 0, 0.5],
      [mallet(note('D7'), 0.1, 0.5), 0.07, 0.5],
      [latch(820, 55), 0.15, 0.8],
    ),
  car_lock: () => mix([latch(700, 56)], [mallet(note('A6'), 0.1, 0.5), 0.07, 0.4]),
  slide_open: () => mix([latch(950, 57)], [slide(0.42, 58), 0.05, 0.5]),
  // The door falls shut at 0.3 s, just before the slide runs out at 0.34 s.
  slide_close: () => mix([slide(0.34, 59), 0, 0.5], [door(100, 900, 60), 0.3]),
  trunk_open: () => hatchOpens(900, 0.38, 61),
  trunk_close: () => door(112, 800, 62),
  cargo_open: () => hatchOpens(620, 0.42, 63),
  cargo_close: () => mix([door(92, 520, 64)], [latch(480, 65), 0.14, 0.6]),
  tailgate_open: () => hatchOpens(520, 0.46, 66),
  tailgate_close: () => mix([door(84, 440, 67)], [latch(400, 68), 0.15, 0.7]),
  bus_door_open: () => mix([hiss(0.75, 71)], [latch(420, 72), 0, 0.7], [thump(130, 80, 0.12), 0.52, 0.5]),
  bus_door_close: () => mix([hiss(0.55, 73), 0, 0.8], [slide(0.4, 74), 0.1, 0.3], [door(95, 500, 75), 0.5, 0.9]),

  horn_std: () => horn([415, 523], 0.42),
  horn_duo: () => mix([horn([note('E5')], 0.19)], [horn([note('A5')], 0.19), 0.2], [horn([note('E5')], 0.24), 0.4]),
  horn_big: () => horn([117, 233, 311], 0.85, 0.9),
  horn_suona: suona,
  xhorn: () => outside(horn([470, 590], 0.3), 1500),

  'bike-bell': () => beep('A5', 0.28),
  'bike-bell-dingdong': () => mix([beep('B5', 0.2)], [beep('F#5', 0.32), 0.21]),
  'bike-bell-chime': () => mix([beep('F#6', 0.11)], [beep('F#6', 0.15), 0.17]),
  'bike-bell-retro': () => mix([horn([note('F#4'), note('A4')], 0.17)], [horn([note('F#4'), note('A4')], 0.3), 0.25]),
}

/** Two soft bells before a bus speaks. */
export function dingdong(): Samples {
  // The silence sets the length: the second bell starts at 0.32 s with a life of 0.5 s, so 0.85 s
  // just holds it.
  const bells = add(add(silence(0.85), mallet(note('F#5'), 0.7, 0.5)), mallet(note('D5'), 0.5, 0.5), 0.32)
  return fade(bells, 0, 0.08)
}

/** The proud call of the bus king: low brass, a fifth, an octave, home. */
export function busKing(): Samples {
  // Each note runs 0.02 to 0.03 s into the next, which keeps the call unbroken: D3 ends at 0.52 s,
  // A3 starts at 0.5 s. Move a start and the length before it must change, too.
  const call: [name: string, at: number, seconds: number][] = [
    ['D3', 0, 0.52],
    ['A3', 0.5, 0.34],
    ['D4', 0.82, 0.95],
    ['B3', 1.74, 0.34],
    ['A3', 2.06, 0.34],
    ['D4', 2.38, 1.55],
  ]
  // Starts and lengths repeat those of the two long D4 notes above and must move with them.
  const under: [name: string, at: number, seconds: number][] = [
    ['D3', 0.82, 0.95],
    ['F#3', 0.82, 0.95],
    ['D3', 2.38, 1.55],
    ['A3', 2.38, 1.55],
    ['F#3', 2.38, 1.55],
  ]
  const sing =
    (level: number, apart: number) =>
    ([name, at, seconds]: [string, number, number]): Layer => {
      const hz = note(name) * (1 + apart)
      const pitch = (t: number) =>
        hz * (1 - 0.018 * Math.exp(-t / 0.03) + 0.003 * Math.min(1, t) * Math.sin(2 * Math.PI * 5.2 * t))
      // The clamp at zero matters: blown raises the strength to a power of 0.35, and a negative
      // number would give NaN there.
      const strength = (t: number) =>
        Math.min(1, t / 0.045) * (0.78 + 0.22 * Math.exp(-t / 0.2)) * Math.min(1, Math.max(0, seconds - t) / 0.09)
      return [blown(pitch, seconds, strength, { edge: 0.74 }), at, level]
    }
  // The call is sung twice, 0.35 % apart, so that the two beat slowly: on D4, near 294 Hz, about
  // once a second.
  const brass = mix(...call.map(sing(1, 0.001)), ...call.map(sing(0.7, -0.0025)), ...under.map(sing(0.45, 0.0005)))
  return fade(filter(filter(brass, 'low', 2400), 'high', 90), 0, 0.1)
}
