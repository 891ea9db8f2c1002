/** Factor on fares by the hour of the day (with fractions). */
export function surgeAt(hour: number): number {
  if ((hour >= 7 && hour < 9.5) || (hour >= 17 && hour < 19.5)) return 1.4
  return hour >= 23 || hour < 5 ? 1.2 : 1
}

/** Newer fares add up what the older ones multiply. */
export const fareV2 = (version?: number): boolean => version === 2 || version === 3

/** Several factors as one, their gains added. */
export const additiveMultiplier = (...factors: (number | undefined)[]): number =>
  factors.reduce<number>((all, factor = 1) => all + factor - 1, 1)
