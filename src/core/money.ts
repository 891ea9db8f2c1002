import { r1 } from './math'

/** An amount in yuan with exactly one decimal: "¥12.0", "-¥3.5". */
export function money(yuan: number): string {
  const v = r1(yuan)
  return `${v < 0 ? '-' : ''}¥${Math.abs(v).toFixed(1)}`
}

/** A household amount, never with decimals. */
export const yuan = (v: number): string => `¥${Math.round(v)}`

/**
 * Wallet, ledger and taxi count in yuan. Bus, truck, rider and road trip count in whole minor units of 0.1 yuan, and name
 * such an amount `…Minor`.
 */
export const minorOf = (yuan = 0): number => Math.round(yuan * 10)

/** A sum in yuan, grown by minor units. */
export const plusMinor = (yuan: number | undefined, minor: number): number => (minorOf(yuan || 0) + minor) / 10

/** Share of a fare that the platform keeps, and the price level of shifts that pay today's prices. */
export const COMM = 0.1
export const PRICE_K = 1.1
