// Things that sound. A tone is given in Hz; how hard it is played changes its colour, too.
import { add, fade, filter, mix, noise, type Partial, RATE, ring, type Samples, samplesIn, shape, silence } from './dsp'

/** The knock of a finger or a mallet at the begin of a tone. */
const knock = (hz: number, level: number, seed: number): Samples =>
  shape(filter(noise(0.03, seed), 'band', hz, 1.2), t => level * Math.exp(-t / 0.004))

/** A string of nylon, plucked with the finger. */
export function string(hz: number, force = 1): Samples {
  const life = 4.2 * (220 / hz) ** 0.45
  const partials = Array.from({ length: 14 }, (_, i): Partial => {
    const n = i + 1
    return {
      hz: n * hz * Math.sqrt(1 + 0.00004 * n * n),
      level: (Math.sin(Math.PI * n * 0.19) / n ** 1.25) * Math.exp((-0.16 * n) / force - (n * hz) / 3800),
      decay: life / (1 + 0.32 * i),
    }
  })
  const body = mix([ring(partials, Math.min(5, life))], [knock(230, 0.22 * force, Math.round(hz))])
  return fade(body, 0.0025, 0.05)
}

/** An electric piano: a soft reed under a short bright tine. */
export function electricPiano(hz: number, force = 1): Samples {
  const life = 6.5 * (220 / hz) ** 0.35
  const partials: Partial[] = [
    { hz, level: 1, decay: life },
    { hz: 2.001 * hz, level: 0.26 * force, decay: 0.55 * life },
    { hz: 3.002 * hz, level: 0.1 * force, decay: 0.3 * life },
    { hz: 4.004 * hz, level: 0.05 * force * force, decay: 0.18 * life },
    { hz: 7.03 * hz, level: 0.05 * force, decay: 0.22 },
  ]
  return fade(ring(partials, Math.min(6, life)), 0.006, 0.3)
}

/** A small bell under felt. */
export function bell(hz: number, force = 1): Samples {
  const partials: Partial[] = [
    { hz, level: 1, decay: 3.2 },
    { hz: 1.0016 * hz, level: 0.35, decay: 3.6 },
    { hz: 2.003 * hz, level: 0.16 * force, decay: 1.3 },
    { hz: 3.01 * hz, level: 0.1 * force, decay: 0.6 },
    { hz: 5.43 * hz, level: 0.04 * force, decay: 0.15 },
  ]
  return fade(ring(partials, 3.4), 0.003, 0.4)
}

/** Voices without words that come and go; `seconds` from the first breath to the last. */
export function pad(hz: number, seconds: number): Samples {
  const out = silence(seconds)
  // Slightly apart, so that they move against each other.
  const voices = [-0.0022, 0.0004, 0.0019].flatMap((detune, voice) =>
    [1, 2, 3, 4].map(n => ({ w: 2 * Math.PI * hz * n * (1 + detune), level: 1 / n ** 2.1, phase: 1.7 * voice + n })),
  )
  for (const { w, level, phase } of voices) {
    for (let i = 0; i < out.length; i++) out[i] += level * Math.sin((w * i) / RATE + phase)
  }
  return shape(out, t => 0.3 * Math.sin((Math.PI * Math.min(1, t / 3)) / 2) ** 2 * Math.min(1, (seconds - t) / 3) ** 2)
}

/** A bar of wood, struck with felt: the voice of the game's menus. */
export function mallet(hz: number, life = 0.3, force = 1): Samples {
  const partials: Partial[] = [
    { hz, level: 1, decay: life },
    { hz: 2 * hz, level: 0.12, decay: 0.6 * life },
    { hz: 3.98 * hz, level: 0.16 * force, decay: 0.22 * life },
    { hz: 9.1 * hz, level: 0.03 * force, decay: 0.03 },
  ]
  return mix([ring(partials, life)], [knock(900, 0.3 * force, Math.round(hz))])
}

/** A coin that falls on a table. */
export function coin(hz: number, life: number): Samples {
  const partials: Partial[] = [
    { hz, level: 1, decay: life },
    { hz: 1.0035 * hz, level: 0.5, decay: 0.8 * life },
    { hz: 1.498 * hz, level: 0.42, decay: 0.6 * life },
    { hz: 2.67 * hz, level: 0.2, decay: 0.25 * life },
    { hz: 4.1 * hz, level: 0.12, decay: 0.1 * life },
  ]
  return mix([ring(partials, life)], [knock(5200, 0.35, 7)])
}

/**
 * Something blown: its colour follows its strength.
 * @param strength from 0 to 1, at a time
 * @param edge share of each overtone in the next; near 1 it blares
 */
export function blown(
  pitch: (t: number) => number,
  seconds: number,
  strength: (t: number) => number,
  { edge = 0.8, overtones = 18 } = {},
): Samples {
  const out = silence(seconds)
  let turn = 0
  for (let i = 0; i < out.length; i++) {
    const t = i / RATE
    const hz = pitch(t)
    const force = strength(t)
    const colour = edge * force ** 0.35
    turn += hz / RATE
    let sum = 0
    let level = 1
    for (let n = 1; n <= overtones && n * hz < 9000; n++) {
      sum += level * Math.sin(2 * Math.PI * n * turn)
      level *= colour
    }
    out[i] = force * sum
  }
  return out
}

/** A dull blow: a body that gives way. */
export function thump(from: number, to: number, seconds: number): Samples {
  const out = silence(seconds)
  let turn = 0
  for (let i = 0; i < out.length; i++) {
    const part = i / out.length
    turn += (from * (to / from) ** part) / RATE
    out[i] = Math.sin(2 * Math.PI * turn) * Math.exp(-5 * part) * Math.min(1, i / samplesIn(0.002))
  }
  return fade(out, 0, 0.01)
}

/** Air, cloth, gravel: noise within a band that comes and goes. `peak`: the share of its time at which it is loudest. */
export function breath(
  seconds: number,
  [low, high]: readonly [number, number],
  { peak = 0.02, seed = 1 }: { peak?: number; seed?: number } = {},
): Samples {
  const band = filter(filter(noise(seconds, seed), 'high', low), 'low', high)
  return shape(band, t => {
    const part = t / seconds
    return part < peak ? Math.sin((Math.PI * part) / peak / 2) ** 2 : ((1 - part) / (1 - peak)) ** 2.2
  })
}

/** A latch, a relay, a key: hard parts that touch for a moment. */
export function click(tones: readonly number[], life: number, seed = 3): Samples {
  const partials = tones.map((hz, i): Partial => ({ hz, level: 1 / (i + 1), decay: life / (1 + 0.4 * i), phase: i }))
  return add(ring(partials, life), knock(tones[0] * 1.4, 0.8, seed))
}
