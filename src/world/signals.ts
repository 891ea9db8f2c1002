// The timing of a junction's lights. `t` is the simulation's clock in seconds.
import { C } from './constants'
import type { Intersection } from './junction'

type Signal = Pick<Intersection, 'off' | 'g' | 'y' | 'cycle' | 'kingG' | 'allGreen'>

export const greenOf = (it: Signal): number => it.g || C.GREEN
export const yellowOf = (it: Signal): number => it.y ?? C.YELLOW
export const cycleOf = (it: Signal): number => it.cycle || C.CYCLE

const phase = (it: Signal, t: number): number => (t + it.off) % cycleOf(it)

export function light(it: Signal, t: number): 'g' | 'y' | 'r' {
  if (it.kingG || it.allGreen) return 'g'
  const p = phase(it, t)
  return p < greenOf(it) ? 'g' : p < greenOf(it) + yellowOf(it) ? 'y' : 'r'
}

/** Seconds until the light changes; 99 where it never does. */
export function lightLeft(it: Signal, t: number): number {
  if (it.allGreen) return 99
  if (it.kingG) return 9
  const p = phase(it, t)
  const green = greenOf(it)
  const yellow = green + yellowOf(it)
  return (p < green ? green : p < yellow ? yellow : cycleOf(it)) - p
}

/** Seconds since red began, -1 when the light isn't red. */
export function redElapsed(it: Signal, t: number): number {
  return light(it, t) === 'r' ? phase(it, t) - greenOf(it) - yellowOf(it) : -1
}
