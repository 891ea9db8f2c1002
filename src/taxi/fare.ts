/** Factor on fares by the hour of the day (with fractions). */
export function surgeAt(hour: number): number {
  if ((hour >= 7 && hour < 9.5) || (hour >= 17 && hour < 19.5)) return 1.4
  return hour >= 23 || hour < 5 ? 1.2 : 1
}
