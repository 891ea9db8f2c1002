// How fast a car may go where a motorway has no limit.
import { isNumber } from '../core/checks'
import { clamp } from '../core/math'

const TOP_KMH = new Map(Object.entries({ c1: 170, c2: 180, c3: 210, c4: 250, c5: 190, c6: 180, c7: 210, c8: 260 }))

export const topKmh = (car: string): number => TOP_KMH.get(car) ?? TOP_KMH.get('c1')!

const strength = (value: unknown): number => (isNumber(value) ? clamp(value, 0, 1) : 0)

/** The share of it that the weather leaves. */
export const topWeatherK = (rain: number, storm: number, snow: number): number =>
  Math.max(0.8, 1 - 0.1 * strength(rain) - 0.1 * strength(storm) - 0.2 * strength(snow))
