// The company counts in whole minor units of 0.1 yuan; the wallet and the ledger count in yuan.
import { fixLedger } from '../career/ledger'
import type { Career, Ledger } from '../career/record'
import { isNumber, isRecord } from '../core/checks'
import { type BusLedger, LEDGER_SUMS } from './record'
import { BusRefusal, invalid } from './refusal'

export function configuredMinor(amount: number): number {
  if (!isNumber(amount)) throw new BusRefusal('bus-config', '公交金额配置无效')
  const minor = Math.max(0, Math.round(amount))
  if (!Number.isSafeInteger(minor)) throw new BusRefusal('bus-config', '公交金额配置超出范围')
  return minor
}

export function walletMinor(yuan: number): number {
  const minor = Math.round(yuan * 10)
  if (!isNumber(yuan) || !Number.isSafeInteger(minor)) throw invalid('存款数值无效')
  return minor
}

function safeAdd(a: number, b: number): number {
  if (!Number.isSafeInteger(a + b)) throw new BusRefusal('bus-money-range', '公交累计金额超出安全范围')
  return a + b
}

type Sums<Key extends string> = Partial<Record<Key, number>>

/** Adds to a count or a sum in minor units; a missing one begins at 0. */
export function addTo<Key extends string>(sums: Sums<NoInfer<Key>>, key: Key, amount: number): void {
  sums[key] = safeAdd(sums[key] ?? 0, amount)
}

/** Adds minor units to a sum in yuan. */
export function addYuan<Key extends string>(sums: Sums<NoInfer<Key>>, key: Key, minor: number): void {
  sums[key] = safeAdd(walletMinor(sums[key] ?? 0), minor) / 10
}

/** Keeps carried fractions free of the drift of floating point. */
export const exactFraction = (x: number): number => Math.round(x * 1e12) / 1e12

/** The career's ledger with the company's sums. One that can't be read begins anew: it must not hold up a settlement. */
export function ledgerFor(career: Career): Ledger & { bus: BusLedger } {
  const ledger = fixLedger(career)
  const bus = (isRecord(ledger.bus) ? ledger.bus : {}) as BusLedger
  for (const sum of LEDGER_SUMS) if (!Number.isSafeInteger(bus[sum])) bus[sum] = 0
  return Object.assign(ledger, { bus })
}
