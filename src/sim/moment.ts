// What everyone asks about the moment: the time of day and the way of driving.
import type { Sim } from './sim'

/** Game minutes for each second of driving. */
export const CLOCK_RATE = 0.5

/** Whether everyone is on his way to work, or home. */
export const rushHour = (hour: number): 'morning' | 'evening' | null =>
  hour >= 7 && hour < 9.5 ? 'morning' : hour >= 17 && hour < 19.5 ? 'evening' : null

export const moment = {
  /** Hour of the day with fractions: 7.5 is half past seven. */
  hour(): number {
    return (this.shift.clock / 60) % 24
  },

  /** Real handling ("真实"); false is the entertainment handling ("娱乐"). */
  real(): boolean {
    return Boolean(this.career.steerReal)
  },
} satisfies ThisType<Sim>
