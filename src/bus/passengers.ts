// Who is where. These counts are never stored: they follow from the cohorts.
import type { BusCohort, BusStation } from './service/record'

type Riders = { cohorts: readonly BusCohort[] }

export function sumOf<T>(list: readonly T[], amount: (item: T) => number): number {
  let sum = 0
  for (const item of list) sum += amount(item)
  return sum
}

/** Still waiting at their stop. */
export const remaining = (cohort: BusCohort): number => cohort.planned - cohort.boarded - cohort.leftBehind

export const aboard = (cohort: BusCohort): number =>
  cohort.boarded - cohort.deliveredOnTime - cohort.deliveredLate - cohort.interruptedOnboard

export const onboardCount = ({ cohorts }: Riders): number => sumOf(cohorts, aboard)

export const waiting = ({ cohorts }: Riders, stop: number): number =>
  sumOf(cohorts, cohort => (cohort.origin === stop ? remaining(cohort) : 0))

/** Those who get off at a stop: whoever's own stop was missed does so too. */
export const due = ({ cohorts }: Riders, stop: number): number =>
  sumOf(cohorts, cohort => (cohort.destination <= stop ? aboard(cohort) : 0))

/** What passengers think of a stop. */
export const STOP_SCORE = { excellent: 100, ordinary: 85, poor: 55, passed: 100, missed: 0 } as const

/** Of a stop that has come to its last phase. */
export function stopScore({ phase, dockingIssue, excellent }: BusStation): number {
  if (phase !== 'departed') return phase === 'missed' ? STOP_SCORE.missed : STOP_SCORE.passed
  return dockingIssue ? STOP_SCORE.poor : excellent ? STOP_SCORE.excellent : STOP_SCORE.ordinary
}
