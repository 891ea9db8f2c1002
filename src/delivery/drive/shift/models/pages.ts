// The phone's two other pages: the shift so far, and the family's chat.
import { chatLog } from '../../../../family/chat/chat'
import { type SpokenLine, spoken } from '../../../../family/text'
import { canSpare, canSwapSomewhere } from '../../../money/battery'
import { pendingNetMinor } from '../../../money/close'
import { type RushView, rushView } from '../../../money/rush'
import { clockOf, currentPeriod } from '../../../periods'
import { type RiderRank, rank, serviceScore } from '../../../standing'
import { amount, periodLabel } from '../labels'
import type { Tone } from '../records'
import type { RiderShift } from '../shift'
import { LOW_BATTERY } from '../upkeep'
import { chips, type OrderChip } from './chips'

export interface BatteryReading {
  /** in percent */
  text: string
  tone: Tone
}

export interface ShiftPage {
  started: boolean
  period: string
  periodLeft: string
  net: string
  delivered: number
  onTime: number
  stars: string
  orders: OrderChip[]
  /** `label`: for a screen reader */
  rush: { text: string; short: string; label: string; share: number } | null
  rank: string
  rankNext: string
  service: string
  battery: (BatteryReading & { swap: boolean; spare: boolean }) | null
}

export interface FamilyPage {
  picked: boolean
  /** the oldest first */
  messages: (SpokenLine & { id: number | string })[]
  /** the one that he can answer */
  pending: SpokenLine | null
}

const LINES_SHOWN = 12

/**
 * Null from `shift.battery()` is handed on, so whoever shows the reading must allow for there
 * being none. The tone goes by the raw level and not by the rounded text: a level of 0.004 reads
 * 0% but is not yet 'late'.
 */
export function batteryReading(shift: RiderShift): BatteryReading | null {
  const level = shift.battery()
  if (level === null) return null
  return { text: `${Math.round(level * 100)}%`, tone: level <= 0 ? 'late' : level < LOW_BATTERY ? 'warn' : 'ok' }
}

/**
 * Three outcomes: nothing above this rank gives an empty text, enough orders but too low a rate
 * names only the rate, and otherwise the missing orders are named, with the rate added where it
 * too falls short.
 */
function rankHint({ rate, next }: RiderRank): string {
  if (!next) return ''
  // Without the crumb, 57 % would be 56.
  const punctual = `准时率 ${Math.floor(rate * 100 + 1e-6)}%，要到 ${Math.round(next.rate * 100)}%`
  if (!next.need) return `${punctual}升${next.name}`
  // The small tolerance counts a rate as reached when it misses the goal by a floating-point error
  // only. Otherwise he would be told to raise a rate that already reads the same as the goal.
  return `再送 ${next.need} 单${rate < next.rate - 1e-9 ? `、${punctual}` : ''}升${next.name}`
}

/**
 * No row without a next step, which also keeps the division for `share` from running on a missing
 * number. With 3 orders out of 5 the short text ends in 3/5 and `share` is 0.6.
 */
function rushRow({ name, count, next, prizeMinor }: RushView): ShiftPage['rush'] {
  if (!next) return null
  const prize = amount(prizeMinor)
  return {
    text: `${name}冲单 ${count}/${next} 单，奖 ${prize}`,
    short: `${name} ${count}/${next}`,
    label: `${name}冲单：已送 ${count} 单，送满 ${next} 单奖 ${prize}`,
    share: count / next,
  }
}

export function shiftPage(shift: RiderShift): ShiftPage {
  const { data, profile, run } = shift
  // Before a shift is started there is no `run`, and its counters then read as zero. Period,
  // money, orders and rush come from `data` and are filled in either way.
  const { delivered = 0, onTime = 0, rated = 0, starSum = 0, combo = 0, transfers = 0 } = run ?? {}
  // Rounded up, so that the last 0.2 of a minute still reads as 1. From zero downwards the text
  // switches to finishing the orders in hand.
  const left = Math.ceil(currentPeriod(data).to - clockOf(data))
  const standing = rank(profile)
  const battery = batteryReading(shift)
  // Parts that don't apply are false or 0 here and are dropped by the filter before joining, so no
  // stray separator is left. A combo is mentioned from 2 on.
  const service = [
    `服务分 ${serviceScore(profile).toFixed(2)}`,
    combo >= 2 && `准时连击 ×${combo}`,
    transfers && `已转单 ${transfers} 次`,
  ]
  return {
    started: !!run,
    period: periodLabel(data),
    periodLeft: !run ? '还没开工' : left > 0 ? `还剩 ${left} 分钟` : '饭点结束，送完手上的单收工',
    net: amount(pendingNetMinor(data)),
    delivered,
    onTime,
    stars: rated ? (starSum / rated).toFixed(1) : '',
    orders: chips(shift),
    rush: rushRow(rushView(data)),
    rank: `${standing.name}骑手`,
    rankNext: rankHint(standing),
    service: service.filter(Boolean).join(' · '),
    battery: battery && {
      ...battery,
      text: `电量 ${battery.text}`,
      swap: canSwapSomewhere(data),
      spare: canSpare(data),
    },
  }
}

/** The message that has just come. */
export function familyNotice({ data, family: { noti } }: RiderShift): SpokenLine | null {
  // Read by the family page as `pending` and by the phone as `noti`, so both show the same message
  // in the same words.
  return noti && spoken(noti.w, noti.t, data.career.fam)
}

export function familyPage(shift: RiderShift): FamilyPage {
  const { fam } = shift.data.career
  // Cut first, then turned: the other way round, a longer log would keep the lines from its other
  // end. `slice` makes a new array, so `reverse` leaves the log itself as it was.
  const log = chatLog(fam, 'delivery').slice(0, LINES_SHOWN).reverse()
  const messages = log.map(({ w, t, s }) => ({ ...spoken(w, t, fam), id: s ?? t }))
  return { picked: fam.picked, messages, pending: familyNotice(shift) }
}
