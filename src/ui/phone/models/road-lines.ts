// Lines along a road for the drawings of the phone.
import { clamp } from '../../../core/math'
import { C } from '../../../world/constants'

/** From `from` on in steps, without the end. */
export function* steps(from: number, end: number, step: number): Generator<number> {
  for (let z = from; z < end; z += step) yield z
}

/** The stretches between two road positions whose segments have something in common. */
export function runs(z0: number, z1: number, isPart: (z: number) => boolean): [from: number, to: number][] {
  const found: [number, number][] = []
  let from: number | null = null
  for (let start = Math.floor(z0 / C.SEG) * C.SEG; ; start += C.SEG) {
    const here = clamp(start, z0, z1)
    if (start < z1 && isPart(start + C.SEG / 2)) from ??= here
    else if (from !== null) {
      if (here - from >= 0.5) found.push([from, here])
      from = null
    }
    if (start >= z1) return found
  }
}
