// A bought home is paid off by work: one instalment at the end of every shift that is not a road trip.
import type { Career } from '../../career/record'
import { clone } from '../../core/plain-data'
import { mortgageMilestone } from '../stories/progress'
import { inspect, pay, toMinor } from './estate'

export interface MortgagePayment {
  paidMinor: number
  remainingTerms: number
  /** The money was short. The term waits for another shift, and that costs nothing. */
  deferred: boolean
}

/**
 * Pays one term. To be called once, on a settlement's candidate, as its last movement of money: it stands outside the
 * shift's net and the family's week. It replaces `led` and `homeEstate`, and throws for damaged records.
 * @returns null when nothing is owed
 */
export function settleMortgage(career: Career): MortgagePayment | null {
  const { homeEstate: estate, cash, days, led } = career
  if (!estate || (estate.version === 1 && !Object.hasOwn(estate, 'mortgage'))) return null
  const balance = toMinor(cash)
  if (!inspect(career).ok || balance === null) throw new Error('房贷记录或存款无效，请保留存档')

  const mortgage = estate.mortgage!
  const remainingTerms = mortgage.totalTerms - mortgage.paidTerms
  if (!remainingTerms) return null
  if (balance < mortgage.installmentMinor) return { paidMinor: 0, remainingTerms, deferred: true }

  const revision = estate.revision + 1
  if (!Number.isSafeInteger(revision)) throw new Error('住房资产版本超出安全范围，请保留存档')
  const books = { cash, days, led: led && clone(led) }
  if (!pay(books, 'mortgage', mortgage.installmentMinor)) throw new Error('房贷账目无效，请保留存档')

  const paidTerms = mortgage.paidTerms + 1
  career.cash = books.cash
  career.led = books.led
  career.homeEstate = { ...estate, revision, mortgage: { ...mortgage, paidTerms } }
  mortgageMilestone(career.fam, paidTerms, career.homeApp)
  return { paidMinor: mortgage.installmentMinor, remainingTerms: remainingTerms - 1, deferred: false }
}

export interface MortgageView {
  /** yuan */
  installment: number
  remainingTerms: number
}

export function mortgageView({ homeEstate }: Pick<Career, 'homeEstate'>): MortgageView | null {
  const mortgage = homeEstate.mortgage
  if (!mortgage) return null
  return { installment: mortgage.installmentMinor / 10, remainingTerms: mortgage.totalTerms - mortgage.paidTerms }
}
