/*
 * Keeps each horn as a fixed list of tones and hands out the list for a kind.
 */
import { lookUp } from '../../core/plain-data'
import { type Part, tone } from './synthesis'

/** The horns that a driver can buy. */
const HORNS: Readonly<Record<string, readonly Part[]>> = {
  std: [tone(415, 0.35, 'square', 0.08), tone(523, 0.35, 'square', 0.07)],
  duo: [tone(660, 0.18, 'square', 0.07), tone(880, 0.18, 'square', 0.07, 0.2), tone(660, 0.18, 'square', 0.07, 0.4)],
  big: [tone(233, 0.7, 'sawtooth', 0.09), tone(311, 0.7, 'sawtooth', 0.08), tone(117, 0.7, 'square', 0.05)],
  suona: [784, 880, 988, 1175, 988].map((note, i) => tone(note, 0.13, 'square', 0.06, 0.11 * i, 1.02 * note)),
}

/**
 * A kind that the table doesn't have gets the tones of std, so there is always something to blow.
 */
export const hornVoice = (kind: string): readonly Part[] => lookUp(HORNS, kind) ?? HORNS.std!
