// Texts of figures: one quantity reads alike on every screen. Amounts are minor units of 0.1 yuan.
import { minorOf, money } from './money'

export const twoDigits = (n: number): string => String(n).padStart(2, '0')
const oneDecimal = (v: number): string => (Math.round(v * 10) / 10).toFixed(1)
/** Growth and factors, with at most two decimals and no needless zeros: 1.4, 1.96, 2. */
export const fmtG = (v: number): string => String(Math.round(v * 100) / 100)
const withoutZero = (text: string): string => text.replace(/\.0$/, '')

export const formatMoney = (minor: number): string => (Number.isFinite(minor) ? withoutZero(money(minor / 10)) : '—')

/** For amounts that are never negative: the caller writes the sign. */
export const formatYuan = (minor: number): string => `¥${withoutZero(oneDecimal(minor / 10))}`

export const formatMinSec = (seconds: number): string =>
  `${Math.floor(seconds / 60)}:${twoDigits(Math.floor(seconds % 60))}`

export function formatMinutes(minutes: number): string {
  if (minutes < 60) return `${minutes} 分钟`
  const rest = minutes % 60
  return `${Math.floor(minutes / 60)}小时${rest ? `${rest}分` : ''}`
}

/** @param step rounding of the metres below one kilometre */
export function formatDistance(metres: number, scale = 1, step = 10): { value: string; unit: string } {
  const shown = Math.max(0, metres * scale)
  if (shown >= 1000) return { value: oneDecimal(shown / 1000), unit: '公里' }
  return { value: String(Math.round(shown / step) * step), unit: '米' }
}

/** @param wrap a negative time means the evening before */
export function formatClock(minutes: number, wrap = false): string {
  let m = Math.floor(minutes) % 1440
  if (wrap) m = (m + 1440) % 1440
  return `${twoDigits(Math.floor(m / 60))}:${twoDigits(m % 60)}`
}

export function formatStars(count?: number): string {
  const stars = Math.min(3, Math.max(1, Number(count) || 1))
  return '★'.repeat(stars) + '☆'.repeat(3 - stars)
}

export interface BuffLine {
  name: string
  /** the amount was saved, not earned */
  saved?: boolean
  /** yuan */
  amount: number
}

export const formatBuffLines = (lines?: readonly BuffLine[]): string =>
  (lines ?? [])
    .map(({ name, saved, amount }) => `${name}${saved ? ' 省 ' : ' +'}${formatMoney(minorOf(amount))}`)
    .join(' · ')
