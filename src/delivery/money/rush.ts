// Prizes for many deliveries in one meal period.
import type { Save } from '../../career/record'
import { deliveryConfig, type MealPeriod } from '../constants'
import { currentPeriod, period } from '../periods'
import type { DeliveryRun } from '../record'
import { runOf } from '../shift'

const countIn = (run: DeliveryRun | null, { id }: MealPeriod) => (run?.rush?.period === id ? run.rush.count : 0)

/** Counts a delivery, and tells the prize that it reaches. */
export function rushStep(run: DeliveryRun, clock: number, given?: MealPeriod | null): { minor: number; count: number } {
  const meal = given ?? period(clock)
  if (!meal) return { minor: 0, count: 0 }
  const count = countIn(run, meal) + 1
  run.rush = { period: meal.id, count }
  return { minor: deliveryConfig.rush.find(([needed]) => needed === count)?.[1] ?? 0, count }
}

export interface RushView {
  /** of the period */
  name: string
  count: number
  /** the count that wins the next prize */
  next: number | null
  prizeMinor: number
}

export function rushView(data: Save): RushView {
  const meal = currentPeriod(data)
  const count = countIn(runOf(data), meal)
  const [next, prizeMinor] = deliveryConfig.rush.find(([needed]) => needed > count) ?? [null, 0]
  return { name: meal.name, count, next, prizeMinor }
}
