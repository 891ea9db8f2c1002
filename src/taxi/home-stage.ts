import type { Career } from '../career/record'

interface HomeRecords {
  homeEstate?: { mortgage?: { paidTerms: number; totalTerms: number } | null; foundation?: unknown }
  fam?: { wishes?: Record<string, unknown> }
}

/** How the player lives: without a home of his own, paying it off, having paid it, or having got it without a loan. */
export function homeStage(career: Pick<Career, 'homeEstate' | 'fam'>): 'none' | 'loan' | 'paid' | 'own' {
  const { homeEstate, fam } = career as HomeRecords
  const mortgage = homeEstate?.mortgage
  if (mortgage) return mortgage.paidTerms < mortgage.totalTerms ? 'loan' : 'paid'
  const isOwner = homeEstate?.foundation || fam?.wishes?.home || fam?.wishes?.reno
  return isOwner ? 'own' : 'none'
}
