import type { AheadLight } from '../sim/law/road-rules'
import { C } from '../world/constants'

/** Whether a car that keeps its speed (m/s) reaches the line on red. */
function meetsRed({ d, s, left }: AheadLight, v: number): boolean {
  const arrival = v < 0.5 ? Number.POSITIVE_INFINITY : d / v
  const change = s === 'g' ? left + C.YELLOW : left
  return s === 'r' ? arrival < change : arrival > change
}

/**
 * What the signal beside the speedometer shows, as one text: the colour, then "K" or "G" for a green that stays or the
 * seconds left, then "!" when the car will meet red and can hardly stop any more.
 */
export function signalKey(light: AheadLight | null | undefined, speed: number): string {
  if (!light || light.d <= -1) return ''
  const v = Math.max(0, speed)
  const late = v > 3 && light.d < (v * v) / 7 + 1.2 * v + 6 && meetsRed(light, v)
  return `${light.s}${light.king ? 'K' : light.green ? 'G' : Math.ceil(light.left)}${late ? '!' : ''}`
}
