import type { Career } from '../career/record'
import { mortgageView } from '../family/home/mortgage'
import { ROADS } from '../world/names'

/** The streets that a driver rules, each with his longest run of fine moves on it. */
export interface TurfStats {
  app: 'taxi'
  mortgageRemainingTerms: number
  /** the best first */
  roads: { name: string; count: number }[]
  total: number
  best: number
}

export function turfStats(career: Pick<Career, 'roads' | 'homeEstate'>): TurfStats {
  const roads = ROADS.map(name => ({ name, count: career.roads[name] as number }))
    .filter(({ count }) => Number.isSafeInteger(count) && count > 0)
    .sort((a, b) => b.count - a.count)
  return {
    app: 'taxi',
    mortgageRemainingTerms: mortgageView(career)?.remainingTerms ?? 0,
    roads,
    total: ROADS.length,
    best: roads[0]?.count ?? 0,
  }
}
