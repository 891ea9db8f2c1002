// Chance with a shape: for things that grow.
import { clamp, ease } from '../../core/math'
import { memo } from '../../core/memo'
import { type Random, rng } from '../../core/random'

/** Wanders smoothly between 0 and 1, with a new value every `step` metres. */
export function noise1(seed: number, step: number): (x: number) => number {
  const knot = memo((i: number) => rng(seed + Math.imul(i, 0x9e3779b1))())
  return x => {
    const i = Math.floor(x / step)
    return knot(i) + (knot(i + 1) - knot(i)) * ease(x / step - i)
  }
}

/** A normal value from two draws, at most 2.5 from 0. */
export const gauss = (R: Random): number =>
  clamp(Math.sqrt(-2 * Math.log(1 - 0.999999 * R())) * Math.cos(2 * Math.PI * R()), -2.5, 2.5)
