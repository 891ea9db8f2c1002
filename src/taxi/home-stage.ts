import type { Career } from '../career/record'
import { hasHousing } from '../family/home/estate'

/** How the player lives: without a home of his own, paying it off, having paid it, or having got it without a loan. */
export function homeStage(career: Pick<Career, 'homeEstate' | 'fam'>): 'none' | 'loan' | 'paid' | 'own' {
  const mortgage = career.homeEstate?.mortgage
  if (mortgage) return mortgage.paidTerms < mortgage.totalTerms ? 'loan' : 'paid'
  return hasHousing(career) ? 'own' : 'none'
}
