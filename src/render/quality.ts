// What each quality level spends. Choosing a level is the shell's business.
import { clamp } from '../core/math'

/** 2 draws every detail, 0 the fewest */
export type Detail = 0 | 1 | 2

export interface Quality {
  /** upper limit of the drawing pixel ratio */
  maxDpr: number
  q: Detail
  /** road segments in view */
  D: number
  clouds: boolean
  /** glowing points of street lamps */
  lampGlow: boolean
  mirrorLow: boolean
}

const best: Quality = { maxDpr: 1.5, q: 2, D: 140, clouds: true, lampGlow: true, mirrorLow: false }
const crisp: Quality = { ...best, maxDpr: 1 }
const plain: Quality = { ...crisp, q: 1, clouds: false }
const near: Quality = { ...plain, D: 110 }
const bare: Quality = { ...near, q: 0, D: 85, lampGlow: false }

/** From the best to the most economical. */
const LEVELS: readonly Quality[] = [best, crisp, plain, near, bare, { ...bare, mirrorLow: true }]

export const QUALITY_LOW = LEVELS.length - 1

/** A whole level from any number; what is no number means the best. */
export const wholeLevel = (n: number): number => clamp(Math.trunc(n) || 0, 0, QUALITY_LOW)

export const qualityAt = (level: number): Quality => LEVELS[wholeLevel(level)]
