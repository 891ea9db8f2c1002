// The receipt of a shift in words: everything that the page of a taxi driver's day shows, and what may be pressed there.

import { medal } from '../../cabin/medal'
import { keyText } from '../../core/dates'
import { fmtG, formatBuffLines } from '../../core/figures'
import { r1 } from '../../core/math'
import { money, yuan } from '../../core/money'
import { energyDetails } from '../../energy/screens/lines'
import { projectHomeGoalChange } from '../../family/home/retired-goal'
import { hh } from '../../family/households'
import { GOAL } from '../../family/settle'
import { format, type Names, spoken, treat } from '../../family/text'
import type { AdTrial } from '../../ui/kit/receipt/ad-trial'
import type { FollowState } from '../../ui/kit/receipt/follow-author'
import type { RankLine } from '../../ui/kit/receipt/rank-line'
import { kindText } from '../daily'
import { tPerks } from '../driver/tier-perks'
import { quip } from '../quip'
import type { TaxiDaySummary } from '../settlement'
import type { DaySummarySnapshot, FamilySnapshot, MoneyRow, ServiceRow } from './day-summary'

/** What is known of the moment beside the receipt. */
export interface SummaryMoment {
  /** the family as it is after this shift */
  family: Names
  /** the receipt's save, while it is not confirmed */
  pending: { label: string; busy: boolean; error: string } | null
  /** notes can be posted; they are really posted; one is on its way */
  canNote: boolean
  realNote: boolean
  shareBusy: boolean
  /**
   * Passed on only when no save is pending; null offers nothing to follow.
   */
  follow: FollowState | null
  adTrial: AdTrial | null
  /**
   * The line may be shown without a button: only one with an `action` adds 'cityking' to the
   * actions.
   */
  cityKing: RankLine | null
}

/**
 * Drops empty strings, false and 0 before joining, so callers can write `count && text` and a zero
 * count leaves neither a "0" nor a stray separator.
 */
const joined = (...parts: (string | false | 0)[]): string => parts.filter(Boolean).join(' · ')

/**
 * Builds the rows about the work. Trips, rating and distance are fixed; the others come in as
 * false when there is nothing to tell and are filtered out at the end.
 */
function serviceRows(summary: TaxiDaySummary): ServiceRow[] {
  const { trips, cancels, avg, km, kings, raceWin, turf, lv, regs } = summary
  const { from, to, add } = lv
  // With 2 king modes, no race won and 1 street this gives '王者模式 2 次 · 新称霸 1 条路'; with three zeros
  // it is empty and the row goes.
  const king = joined(kings && `王者模式 ${kings} 次`, raceWin && `较量赢 ${raceWin} 次`, turf && `新称霸 ${turf} 条路`)
  // A repeated ride shows no episode count. Otherwise the episode reached stands against the
  // total, and 3 of 3 also gets the closing word.
  const stories = regs.map(({ name, ep, n, revisit }) =>
    revisit ? `${name} · 重逢` : `${name} ${ep}/${n}${ep >= n ? ' 完结' : ''}`,
  )
  // `i` moves with each level, also inside a tier, while `t` moves only with the tier. The row
  // therefore says "risen" more often than the level-up block appears.
  const rose = to.i > from.i
  const rows: (ServiceRow | false)[] = [
    { id: 'trips', label: '完成订单', value: `${trips} 单${cancels ? `（取消 ${cancels}）` : ''}` },
    { id: 'score', label: '平均评分', value: trips ? `★${avg.toFixed(1)}` : '—' },
    { id: 'km', label: '行驶里程', value: `${km.toFixed(1)} 公里` },
    king !== '' && { id: 'king', label: '王者战绩', value: king },
    (add > 0 || rose) && {
      id: 'level',
      label: '车主等级',
      prefix: rose ? '升到 ' : '',
      medal: medal(to.t),
      levelName: to.name,
      suffix: ` · 成长值 +${fmtG(add)}`,
    },
    stories.length > 0 && { id: 'regulars', label: '熟客故事', value: stories.join(' · ') },
  ]
  // Removing the false entries also narrows the type to `ServiceRow`.
  return rows.filter(row => row !== false)
}

/** The smallest amount that a receipt can show. */
const SHOWN = 0.05

/** Costs that have a line only when there were any. */
const COSTS = [
  ['fines', 'fines', '交通罚款'],
  ['service-fees', 'serviceFees', '服务扣费'],
  ['store', 'store', '服务区便利店'],
  ['tow', 'tow', '拖车救援'],
  ['toll', 'toll', '空驶过路费'],
  ['hotel', 'hotel', '住宿'],
  ['repair', 'repair', '修车'],
] as const

/**
 * Five rows always exist, in this order, with the buff row slipped in before energy when there is
 * one. Costs that did occur come last, in the order of `COSTS`.
 */
function moneyRows(summary: TaxiDaySummary): MoneyRow[] {
  const { adBuff, bonus, comm, commR, energy, energyInfo, gross, hotelCity, kingPay, tips } = summary
  // For income: printed as it is and not marked negative.
  const earned = (id: string, label: string, amount: number): MoneyRow => ({
    id,
    label,
    value: money(amount),
    negative: false,
  })
  // Takes a cost as a positive number and prints it with a minus. The mark starts at `SHOWN`, so
  // that a cost which rounds to '¥0.0' isn't styled as a loss.
  const paid = (id: string, label: string, amount: number): MoneyRow => ({
    id,
    label,
    value: money(-amount),
    negative: amount >= SHOWN,
  })
  // The share is rounded because a product such as 0.07 * 100 isn't exactly 7 in floating point. A
  // cost row appears for any amount but zero, and the hotel's label gets the city's name when it
  // is known.
  return [
    earned('gross', '订单流水', gross),
    paid('commission', `平台抽成 ${Math.round(commR * 100)}%`, comm),
    earned('tips', '乘客小费', tips),
    {
      ...earned('bonus', '平台奖励（冲单 / 快送 / 守法）', bonus),
      details: kingPay ? [{ label: '王者红包和流水', amount: money(kingPay) }] : undefined,
    },
    ...(adBuff
      ? [{ ...earned('adbuff', '加护', adBuff.total), details: [{ label: formatBuffLines(adBuff.lines) }] }]
      : []),
    { ...paid('energy', '油 / 电费', energy), details: energyInfo ? energyDetails(energyInfo, energy) : undefined },
    ...COSTS.filter(([, field]) => summary[field]).map(([id, field, label]) =>
      paid(id, field === 'hotel' && hotelCity ? `${label} · ${hotelCity}` : label, summary[field]),
    ),
  ]
}

/**
 * Three outcomes: no challenge gives no line, a challenge of another day its date, and today's the
 * record or the best with the number of runs.
 */
function dailyLine({ daily, dailyNew, dailyBest, dailyN }: TaxiDaySummary): string {
  if (!daily) return ''
  // The settlement sets `dailyN` only for today's challenge. The check is for undefined, since the
  // field is absent rather than zero.
  if (dailyN === undefined) return `跑的是 ${keyText(daily.key)}的挑战班`
  return joined(dailyNew ? '今日挑战新纪录！' : `今日最佳 ${money(dailyBest ?? 0)}`, `今天跑了 ${dailyN} 次`)
}

/**
 * The difference is rounded to whole yuan, so a win by less than half a yuan reads ¥0.
 */
function challengeLine({ challenge, beat, net }: TaxiDaySummary): string {
  if (!challenge) return ''
  if (beat) return `挑战成功！比对方多赚 ¥${Math.round(net - challenge.n)}`
  // An equal net isn't a win either; it lands here with a gap of 0. `Math.max` keeps the figure
  // from going below zero.
  return `差 ¥${Math.max(0, Math.round(challenge.n - net))} 就赢了，再来一班！`
}

/**
 * Mixes the settlement's figures with the names of `family`, which fill in the goal text and the
 * messages. `day` already counts this shift, so `7 - day` is what remains of the week. Progress
 * stops at 1 even when more than the goal came home.
 */
function projectFamily({ fam, famFull, homeGoalChange, mortgage }: TaxiDaySummary, family: Names): FamilySnapshot {
  // `done` means reached by this very shift, while `famFull` also covers earlier ones. Both
  // silence the text about what is left, as does the end of the week, and the promise for the
  // remaining shifts is dropped when none remain.
  const { week, day, got, toCash, done, weekEnd, msgs } = fam
  // Only a week that met its goal names the streak; with no week's end this text isn't used.
  const weekText = weekEnd?.ok ? `连着达成 ${weekEnd.streak} 周` : '新的一周开始了'
  return {
    heading: `第 ${week} 周 · 第 ${day}/7 天`,
    value: `${yuan(got)} / ${yuan(GOAL)}`,
    progress: Math.min(1, got / GOAL),
    toCash: money(toCash),
    negative: r1(toCash) < 0,
    mortgage: mortgage?.paidMinor ? money(-mortgage.paidMinor / 10) : '',
    done: done ? `小目标达成！${format(hh(family).goal, family)}${weekEnd ? '' : '，这周剩下几班王者值从 2 起步'}` : '',
    weekEnd: weekEnd ? `第 ${week} 周结束 · ${weekText}` : '',
    messages: msgs.map(([who, text]) => spoken(who, text, family)),
    left: done || famFull || weekEnd ? '' : `离小目标还差 ${yuan(Math.max(0, GOAL - got))} · 这周还有 ${7 - day} 班`,
    goalHint: projectHomeGoalChange(homeGoalChange),
  }
}

/**
 * Names the actions that may be pressed, to match what the page offers. `canNote` comes as an
 * argument because the moment's own flag doesn't yet take trips and the pending save into account.
 */
function actionsOf({ pending, follow, adTrial, cityKing }: SummaryMoment, canNote: boolean): string[] {
  // Returning here keeps 'garage' and all other actions out until the receipt is saved.
  if (pending) return ['retry', 'save-help']
  return [
    ...(canNote ? ['note'] : []),
    'garage',
    ...(follow ? ['follow'] : []),
    ...(adTrial ? ['adtrial-open', 'adtrial-hide'] : []),
    ...(cityKing?.action ? ['cityking'] : []),
  ]
}

/**
 * Turns a settled shift into the page's snapshot. It changes neither argument, so it can be called
 * again with a new moment, for instance once the save is confirmed, without settling twice.
 */
export function projectSummary(summary: TaxiDaySummary, moment: SummaryMoment): DaySummarySnapshot {
  const { day, title, newTitle, net, trips, lv } = summary
  const { family, pending, shareBusy, realNote, follow, adTrial, cityKing } = moment
  // Worked out once and used for both the button and the action list, so the two can't disagree.
  const canNote = !pending && moment.canNote && trips > 0
  // The level after the shift. `levelUp` compares its `t` with the one before, and its medal also
  // takes `sub`.
  const { t, sub, tier } = lv.to
  return {
    subtitle: `第 ${day} 天 · ${kindText(summary)}`,
    title: { name: title.name, desc: title.desc, isNew: newTitle },
    serviceRows: serviceRows(summary),
    moneyRows: moneyRows(summary),
    net: money(net),
    quip: quip(net, treat(family)),
    daily: dailyLine(summary),
    levelUp:
      t > lv.from.t ? { medal: medal(t, { size: 40, sub }), heading: `升到${tier.name}了！`, perks: tPerks(t) } : null,
    family: projectFamily(summary, family),
    challenge: challengeLine(summary),
    transaction: pending,
    canNote,
    shareBusy,
    // A channel without notes has no preview to explain.
    realNote: realNote || !moment.canNote,
    follow: pending ? null : follow,
    adTrial: pending ? null : adTrial,
    cityKing: pending ? null : cityKing,
    actions: actionsOf(moment, canNote),
  }
}
