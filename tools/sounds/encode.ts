/*
 * Turns samples into 16-bit PCM and pipes them to the lame command, which writes the file; if lame
 * is missing or fails, execFileSync throws.
 */
import { execFileSync } from 'node:child_process'
import { RATE, type Samples } from './dsp'

/** @param rate Hz of the file, kbit/s */
export interface Format {
  rate: number
  kbits: number
}

/** Writes an MP3 of one channel. */
export function encode(sound: Samples, file: string, { rate, kbits }: Format): void {
  const bytes = Buffer.alloc(2 * sound.length)
  sound.forEach((x, i) => {
    // Unclamped, a sample of 1.2 would become 39320 and writeInt16LE would throw.
    bytes.writeInt16LE(Math.round(32767 * Math.max(-1, Math.min(1, x))), 2 * i)
  })
  const raw = ['-r', '-s', String(RATE / 1000), '--bitwidth', '16', '--signed', '--little-endian', '-m', 'm']
  const kept = ['-q', '0', '--cbr', '-b', String(kbits), '--resample', String(rate / 1000), '--noreplaygain']
  execFileSync('lame', ['--quiet', ...raw, ...kept, '-', file], { input: bytes, stdio: 'pipe' })
}
