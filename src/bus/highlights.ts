// What a run's driving is remembered for, on its receipt and on share cards.
import { CHALLENGE_NAMES } from './forecast'
import type { BusFunSummary } from './fun/record'

/**
 * The first case that fits wins: an unfinished run, a new record, a mastered challenge, a combo of
 * at least two, then the plain line for finishing. An unfinished run therefore never boasts of a
 * record here. The default route number serves summaries that carry none.
 */
function headline({ complete, records, challenges, bestCombo, routeId = '101' }: BusFunSummary, confirmed: boolean) {
  if (!complete) return '本班已留下的驾驶高光'
  // Until the settlement is saved, a record is announced only as awaiting confirmation.
  if (records.some(({ isNew }) => isNew)) return confirmed ? '刷新个人纪录' : '个人纪录待保存确认'
  const mastered = challenges.find(({ done }) => done)
  if (mastered) return CHALLENGE_NAMES[mastered.kind]
  return bestCombo >= 2 ? `${bestCombo} 站连续优秀停靠` : `${routeId} 线稳稳跑完`
}

/** @param confirmed the settlement is saved */
export function projectBusHighlights(summary: BusFunSummary, confirmed: boolean) {
  const { runId, excellentStops, bestCombo, kingUses } = summary
  // Challenge progress can exceed its target, so the text caps it, 5 of 3 reading 3/3. Records
  // that were not beaten are left out.
  return {
    runId,
    confirmed,
    shareText: `优秀停靠 ${excellentStops} 站，连续 ${bestCombo} 站，王者鸣笛 ${kingUses} 次`,
    headline: headline(summary, confirmed),
    metrics: [
      { id: 'excellent', label: '优秀停靠', value: excellentStops, unit: '站' },
      { id: 'combo', label: '最好连续', value: bestCombo, unit: '站' },
      { id: 'king', label: '王者鸣笛', value: kingUses, unit: '次' },
    ],
    serviceLabel: summary.peakHero ? '高峰扛把子' : '',
    challengeResults: summary.challenges.map(({ id, kind, done, progress, target }) => ({
      id,
      done,
      label: CHALLENGE_NAMES[kind],
      status: done ? '完成' : '未完成',
      progressText: `${Math.min(progress, target)}/${target}`,
    })),
    records: summary.records.filter(({ isNew }) => isNew),
  }
}
export type BusHighlightsModel = ReturnType<typeof projectBusHighlights>
