// What a run brings home, at any moment of it. Amounts are minor units of 0.1 yuan.
import type { FreightShift } from '../career/record'
import { minorOf } from '../core/money'
import type { BuffTotals } from '../social/ad-buffs'
import type { FreightMoney, FreightRun } from './record'
import { breaksLaw, isTired, timeLeft } from './run'
import type { legacyRules, rules } from './terms'

/** The lines that depend on the rules, and what they come to. */
type Pay = [
  lines: Omit<FreightMoney, 'energyMinor' | 'tollMinor' | 'finesMinor' | 'repairMinor' | 'netMinor'>,
  sum: number,
]

/**
 * The commission comes off first and every share is taken of what is left. Undelivered, the fare
 * is 0 and so are the shares; the insurance alone doesn't depend on delivery.
 */
function pay({ freight: run, today }: FreightShift, terms: typeof rules, delivered: boolean): Pay {
  const { offer, health } = run
  const fareMinor = delivered ? offer.quoteMinor : 0
  const commissionMinor = Math.round(fareMinor * terms.commissionRate)
  const income = fareMinor - commissionMinor
  const share = (rate: number) => Math.round(income * rate)
  // Delivery must be asked here: the law bonus has a minimum, which would otherwise be paid even
  // on an income of 0.
  const isLawful = delivered && !breaksLaw(run.lawFlags) && !isTired(run)
  const extras = {
    tipMinor: share(
      health >= terms.intactHealth ? terms.tipRate : health >= terms.reducedTipHealth ? terms.reducedTipRate : 0,
    ),
    lawMinor: isLawful ? Math.max(terms.lawMinMinor, share(terms.lawRate)) : 0,
    insuranceMinor: minorOf(today.bk?.ins),
    onTimeMinor: offer.cargo === 'urgent' && timeLeft(run) >= 0 ? share(terms.onTimeRate) : 0,
    ...(offer.king && { kingMinor: share(offer.king.completionRate) }),
  }
  // Whatever stands in `extras` is added to the income, so a line that is only shown, like
  // `fatigued`, must stay outside it.
  return [
    {
      fareMinor,
      commissionMinor,
      ...extras,
      intactMinor: 0,
      damageMinor: 0,
      ...(delivered && isTired(run) && { fatigued: true }),
    },
    Object.values(extras).reduce((sum, amount) => sum + amount, income),
  ]
}

/**
 * No commission here: every share is of the whole fare, and being on time pays for any cargo.
 * Damage grows with each point of health below 100 up to a cap.
 */
function legacyPay(run: FreightRun, terms: typeof legacyRules, delivered: boolean): Pay {
  const fareMinor = delivered ? run.offer.quoteMinor : 0
  const share = (rate: number) => Math.round(fareMinor * rate)
  const onTimeMinor = timeLeft(run) >= 0 ? share(terms.onTimeRate) : 0
  const intactMinor = run.health >= terms.intactHealth ? share(terms.intactRate) : 0
  const damageMinor = share(Math.min(terms.maxDamageRate, (100 - run.health) * terms.damageRate))
  return [{ fareMinor, onTimeMinor, intactMinor, damageMinor }, fareMinor + onTimeMinor + intactMinor - damageMinor]
}

/** A run that is not delivered earns nothing, and pays all its costs. */
export function money(shift: FreightShift, delivered: boolean): FreightMoney {
  const { freight: run, today } = shift
  const { rules: terms, tollMinor, storeMinor, towMinor } = run
  // The run carries the terms it is paid by, so their version picks the reckoning.
  const [lines, sum] = terms.version === 1 ? legacyPay(run, terms, delivered) : pay(shift, terms, delivered)
  // Each value in here is subtracted below, so nothing but costs may be added. Storage and towing
  // appear only when there are any.
  const costs = {
    energyMinor: minorOf(today.energy),
    tollMinor,
    finesMinor: minorOf(today.fines),
    repairMinor: minorOf(today.repair),
    ...(!!storeMinor && { storeMinor }),
    ...(!!towMinor && { towMinor }),
  }
  // May fall below zero: a sum of 100 with costs of 250 gives -150.
  return { ...lines, ...costs, netMinor: Object.values(costs).reduce((net, cost) => net - cost, sum) }
}

/** The figures on which blessings count, in yuan. */
export function adTotals(shift: FreightShift): Required<BuffTotals> {
  const {
    fareMinor,
    commissionMinor = 0,
    tipMinor = 0,
    energyMinor,
    towMinor = 0,
  } = money(shift, shift.freight.phase === 'completed')
  // The rescue is taken out of the energy and counted with the towing instead, so it isn't counted
  // twice. Energy 300, rescue 120 and towing 50 give 18 yuan of energy and 17 of rescue.
  const rescueMinor = shift.energy?.rescueMinor ?? 0
  return {
    income: (fareMinor - commissionMinor) / 10,
    tip: tipMinor / 10,
    energy: Math.max(0, energyMinor - rescueMinor) / 10,
    rescue: (rescueMinor + towMinor) / 10,
  }
}
