// Three quiet pieces. Their melodies stay on the five notes of the menus, D E F# A B; only the bass steps outside. Each
// begins and ends in silence, for it plays once and then rests for some minutes.
import { type Random, rng } from '../../src/core/random'
import { add, filter, note, room, type Samples, shape, silence } from './dsp'
import { bell, electricPiano, pad, string } from './instruments'

type Instrument = (hz: number, force: number) => Samples

/** A melody in bars of four beats: "A5 2, - 1, E5 1 | …" with the length of each note in beats. "-" is a pause. */
interface Line {
  at: number
  name: string
}
function read(melody: string): Line[] {
  const notes: Line[] = []
  melody.split('|').forEach((bar, i) => {
    let at = 4 * i
    for (const [name, beats] of bar.split(',').map(word => word.trim().split(' '))) {
      if (name !== '-') notes.push({ at, name: name! })
      at += Number(beats)
    }
    if (at !== 4 * (i + 1)) throw new Error(`Bar ${i + 1} has ${at - 4 * i} beats: ${bar}`)
  })
  return notes
}

/** Bass and the notes above it. */
const CHORDS: Readonly<Record<string, readonly [bass: string, ...above: string[]]>> = {
  D: ['D3', 'A3', 'D4', 'F#4'],
  'D/F#': ['F#2', 'A3', 'D4', 'F#4'],
  Bm: ['B2', 'F#3', 'B3', 'D4'],
  G: ['G2', 'D3', 'B3', 'F#4'],
  A: ['A2', 'E3', 'B3', 'D4'],
  Em: ['E3', 'B3', 'D4', 'F#4'],
}
const bars = (chords: string): string[] => chords.split(' ')

/** s */
const LET_GO = 0.28

class Score {
  readonly sound: Samples
  private readonly R: Random
  private readonly beat: number

  /** @param length in bars, with the time in which the last note dies away */
  constructor(bpm: number, length: number, seed: number) {
    this.beat = 60 / bpm
    this.sound = silence(4 * length * this.beat)
    this.R = rng(seed)
  }

  /**
   * Nobody plays like a clock: some thousandths early or late, a little stronger or softer.
   * @param beats after which the tone is let go, so that it doesn't blur the next
   */
  note(instrument: Instrument, name: string, beat: number, force: number, beats = 16): void {
    const at = beat * this.beat + 0.03 + 0.014 * (this.R() - 0.5)
    const touch = force * (0.9 + 0.2 * this.R())
    const held = beats * this.beat
    const tone = shape(instrument(note(name), touch), t => (t < held ? 1 : Math.exp((held - t) / LET_GO)))
    add(this.sound, tone, at, touch)
  }

  melody(instrument: Instrument, line: string, bar: number, force: number): void {
    read(line).forEach(({ at, name }, i, notes) => {
      const accent = at % 4 === 0 ? 1 : 0.86
      const next = notes[i + 1]?.at ?? at + 4
      this.note(instrument, name, 4 * bar + at, force * accent, next - at)
    })
  }

  /** @param figure which note of the chord comes on which beat; 0 is the bass */
  accompany(
    instrument: Instrument,
    chords: string,
    bar: number,
    figure: readonly (readonly [beat: number, voice: number])[],
    force: number,
  ): void {
    bars(chords).forEach((chord, i) => {
      for (const [beat, voice] of figure) {
        this.note(instrument, CHORDS[chord][voice], 4 * (bar + i) + beat, force * (voice ? 0.72 : 1), 4 - beat)
      }
    })
  }

  /** Long voices, each chord flowing into the next. */
  breathe(chords: string, bar: number, length: number, force: number): void {
    bars(chords).forEach((chord, i) => {
      const seconds = 4 * length * this.beat + 3
      for (const name of CHORDS[chord].slice(1)) {
        add(this.sound, pad(note(name), seconds), 4 * (bar + i * length) * this.beat, force)
      }
    })
  }

  in(walls: Parameters<typeof room>[1], share: number): Samples {
    const wet = room(filter(this.sound, 'high', 180), walls)
    return filter(add(this.sound, wet, 0, share), 'high', 45)
  }
}

const PICKED = [
  [0, 0],
  [1, 2],
  [2, 1],
  [2.5, 3],
  [3.5, 2],
] as const
const PICKED_CALM = [
  [0, 0],
  [1, 1],
  [2, 2],
  [3, 3],
] as const

/** The family's living room on a free afternoon: two guitars, one of them with a tune. */
function home(): Samples {
  const score = new Score(66, 37, 101)
  const theme = 'D Bm G A D/F# G A D'
  const tune =
    'F#5 1.5, E5 0.5, D5 1, A4 1 | B4 3, - 1 | D5 1.5, E5 0.5, F#5 1, D5 1 | E5 3, - 1 |' +
    'F#5 1.5, A5 0.5, F#5 1, E5 1 | D5 2, B4 2 | A4 1, B4 1, E5 2 | D5 3, - 1'
  const again =
    'F#5 1.5, E5 0.5, D5 1, A4 1 | B4 2, D5 1, B4 1 | A4 1.5, B4 0.5, D5 1, E5 1 | E5 3, - 1 |' +
    'F#5 1.5, A5 0.5, B5 1, A5 1 | F#5 2, D5 2 | E5 1, D5 1, B4 1, A4 1 | D5 4'
  const bridge =
    'B4 2, D5 1, E5 1 | D5 3, - 1 | A4 2, D5 1, E5 1 | F#5 3, - 1 |' +
    'F#5 2, E5 1, D5 1 | B4 3, - 1 | B4 1, D5 1, E5 2 | E5 1, D5 1, B4 2'

  score.accompany(string, 'D G D A', 0, PICKED_CALM, 0.5)
  score.accompany(string, theme, 4, PICKED, 0.55)
  score.melody(string, tune, 4, 0.95)
  score.accompany(string, 'D G', 12, PICKED_CALM, 0.5)
  score.accompany(string, 'Bm G D D/F# Bm G Em A', 14, PICKED, 0.5)
  score.melody(string, bridge, 14, 0.85)
  score.accompany(string, theme, 22, PICKED, 0.55)
  score.melody(string, again, 22, 0.95)
  score.accompany(string, 'G D G', 30, PICKED_CALM, 0.45)
  score.melody(string, '- 4 | A4 1, D5 3 | B4 2, D5 2', 30, 0.6)
  for (const [i, name] of ['D3', 'A3', 'D4', 'F#4', 'A4', 'D5'].entries())
    score.note(string, name, 132 + 0.18 * i, 0.55)
  return score.in({ decay: 1.1, size: 0.9, dark: 3000 }, 0.5)
}

/** Lamps go by: an electric piano that leaves out more than it plays. */
function night(): Samples {
  const score = new Score(56, 35, 102)
  const spread = [
    [0, 0],
    [0.08, 1],
    [0.16, 2],
    [0.24, 3],
    [2.5, 2],
  ] as const
  const theme = 'Bm G D A Bm G Em A'
  const tune =
    '- 1, F#5 1, E5 1, D5 1 | B4 3, - 1 | - 1, A4 1, D5 1, E5 1 | E5 3, - 1 |' +
    '- 1, F#5 1, A5 1, F#5 1 | E5 1.5, D5 0.5, B4 2 | - 1, D5 1, E5 1, B4 1 | A4 3, - 1'
  const middle =
    'B4 2, D5 2 | E5 3, - 1 | D5 2, F#5 2 | A5 3, - 1 | F#5 2, E5 2 | D5 3, - 1 | E5 2, D5 1, B4 1 | A4 3, - 1'
  const last =
    '- 1, F#5 1, E5 1, D5 1 | B4 3, - 1 | - 2, A4 1, D5 1 | E5 3, - 1 |' +
    '- 1, F#5 1, E5 1, D5 1 | D5 2, B4 2 | - 1, B4 1, D5 1, E5 1 | D5 4'

  score.accompany(electricPiano, 'Bm G Bm A', 0, spread, 0.5)
  score.accompany(electricPiano, theme, 4, spread, 0.5)
  score.melody(electricPiano, tune, 4, 0.62)
  score.accompany(electricPiano, 'G D', 12, spread, 0.45)
  score.accompany(electricPiano, 'G A Bm D G D Em A', 14, spread, 0.5)
  score.melody(electricPiano, middle, 14, 0.6)
  score.accompany(electricPiano, 'Bm G D A Bm G A D', 22, spread, 0.48)
  score.melody(electricPiano, last, 22, 0.58)
  score.accompany(electricPiano, 'G D', 30, spread, 0.4)
  // The loudspeaker turns slowly.
  shape(score.sound, t => 0.92 + 0.08 * Math.sin(2 * Math.PI * 2.7 * t))
  return score.in({ decay: 2.2, size: 1.3, dark: 2400 }, 0.7)
}

/** Flakes in the light of a lamp: bells, far apart, over something that breathes. */
function snow(): Samples {
  const score = new Score(60, 34, 103)
  const chords = 'D Bm G A D G A D'
  const tune =
    'A5 2, F#5 1, E5 1 | D5 3, - 1 | B5 2, A5 1, F#5 1 | E5 3, - 1 |' +
    'F#5 1, A5 1, B5 2 | D6 2, B5 2 | A5 1, F#5 1, E5 2 | D5 3, - 1'
  const answer =
    'F#5 2, - 2 | A5 1, B5 1, D6 2 | B5 3, - 1 | A5 2, E5 2 | F#5 2, D5 2 | - 2, B5 1, A5 1 | E5 3, - 1 | D5 3, - 1'

  score.breathe('D G', 0, 2, 0.16)
  score.breathe(chords, 4, 1, 0.16)
  score.melody(bell, tune, 4, 0.5)
  score.breathe('G D', 12, 1, 0.16)
  score.breathe('Bm G D A Bm G A D', 14, 1, 0.16)
  score.melody(bell, answer, 14, 0.45)
  score.breathe(chords, 22, 1, 0.16)
  score.melody(bell, tune, 22, 0.5)
  score.breathe('G D', 30, 1, 0.14)

  // Single flakes, high up and hardly there.
  const R = rng(104)
  const high = ['D6', 'E6', 'F#6', 'A6', 'B6']
  for (let beat = 2; beat < 122; beat += 3 + 4 * R()) {
    score.note(bell, high[Math.floor(R() * high.length)], beat, 0.12 + 0.08 * R())
  }
  return score.in({ decay: 3.4, size: 1.7, dark: 3600 }, 0.9)
}

export const MUSIC: Readonly<Record<string, () => Samples>> = { home, night, snow }
