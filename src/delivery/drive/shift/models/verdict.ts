// What the phone tells of a judged collision, and of its money.
import type { VerdictPlot } from '../../../../sim/accident/argument'
import { TIER, type VerdictCard } from '../../../../sim/accident/card'
import type { VerdictFacts } from '../../../../sim/accident/evidence'
import type { Judgement } from '../../../../sim/accident/judge'
import { BLAME, otherParty } from '../../../../sim/accident/verdict-card'
import { deliveryConfig } from '../../../constants'
import type { CollisionOutcome } from '../../../money/mishaps'
import type { ImpactScene, RideImpact } from '../../ride-contacts'

/**
 * All of it is settled before it gets here; the functions below only choose words and figures from
 * it.
 */
interface Case {
  facts: VerdictFacts
  judgement: Judgement
  plot: VerdictPlot
  outcome: CollisionOutcome
}

type Line = VerdictCard['lines'][number]

/**
 * The order matters: equal blame settles the matter before claims are looked at, and an
 * investigation is named before the cap. With 500 wanted and 0 granted the cap is the reason
 * given; a claim that was merely cut down gets the ordinary last line.
 */
function moneyLine({ facts, judgement, outcome: { claimMinor, wantMinor, repairMinor } }: Case): Line {
  if (judgement.verdict === 'even') return ['同等责任，不赔不收修车费', 'mut']
  if (judgement.hold) return [`一分钟内出了 ${facts.hits} 次事故，保险公司要调查，这次先不赔`, 'neg']
  if (wantMinor && !claimMinor) return [`本班已经赔满 ¥${deliveryConfig.verdict.claimCapMinor / 10}，这次不再赔`, '']
  return claimMinor || repairMinor ? ['下次到账时一并结算', ''] : ['没撞坏，不用修车', 'mut']
}

/**
 * One figure for the card. The claim is shown only when the other side bears more than half: at a
 * share of 0.7 he sees the claim, at 0.3 his own repair, even if there is a claim as well. Amounts
 * stay in minor units here, ten to the ¥.
 */
function amountOf({ judgement, outcome: { claimMinor, repairMinor } }: Case): VerdictCard['amount'] {
  if (claimMinor && judgement.share > 0.5) return { minor: claimMinor, before: '对方保险赔你 ¥', tone: 'pos' }
  return repairMinor ? { minor: repairMinor, before: '自付修车 ¥', tone: 'neg' } : null
}

export function verdictModel(
  { id, speed }: RideImpact,
  { car }: ImpactScene,
  it: Case,
): Omit<VerdictCard, 'id' | 'sound'> {
  // `share` is the other side's part of the blame, so he bears the rest: 0.7 is told as 30%.
  const { verdict, share, c } = it.judgement
  const { claimMinor, repairMinor, spilled } = it.outcome
  // The number after the first colon of the id goes to `otherParty`, so an id of another form
  // would pass NaN. An e-bike doesn't need it.
  const who = car.type === 'ebike' ? '电动车骑手' : otherParty(car.type, Number(id.split(':')[1]))
  // Only full blame on the other side spares him the lost star; a share of 0.9 does not. The line
  // is used only if food was spilled.
  const food: Line = share === 1 ? ['餐洒了不算你的，顾客不会少给星', 'mut'] : ['餐洒了，顾客会少给一星', 'neg']
  // `seal` is spread into a new array so that the card does not share the one in `TIER`. The
  // caller has to add `id` and `sound`.
  return {
    who,
    sub: `${who} · 碰撞 ${Math.round(speed * 3.6)} km/h`,
    events: it.plot.events,
    p: it.plot.p,
    c,
    verdict,
    seal: [...TIER[verdict].seal],
    amount: amountOf(it),
    lines: [
      [`${BLAME[verdict]} · 承担 ${Math.round((1 - share) * 100)}%`, ''],
      [`自付修车 ¥${repairMinor / 10} · 对方保险赔你 ¥${claimMinor / 10}`, ''],
      moneyLine(it),
      ...(spilled ? [food] : []),
    ],
  }
}
