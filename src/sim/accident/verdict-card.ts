// What the phone tells of a verdict, and of its money.
import { r1 } from '../../core/math'
import { minorOf } from '../../core/money'
import type { Hittable } from '../contact/targets'
import { CAR_C } from './car-judge'
import { TIER, type VerdictCard } from './card'
import type { VerdictFacts } from './evidence'
import type { Verdict } from './verdicts'

/** Yuan: what the other party's insurer pays and would have to pay, what the player pays; the insurer's limit is reached. */
export interface Settlement {
  claim: number
  want: number
  repair: number
  capped: boolean
}

type Line = VerdictCard['lines'][number]

const DRIVERS: Readonly<Record<string, string>> = { taxi: '出租车师傅', truck: '货车司机', bus: '公交司机' }
const STRANGERS = ['私家车主', '网约车司机', '对方车主']
export const BLAME = { them: '你无责', themMain: '你次责', even: '同等责任', youMain: '你主责', you: '你全责' }

/** How the other driver is called. */
export const otherParty = (type: string | undefined, number: number): string =>
  DRIVERS[type ?? ''] ?? STRANGERS[number % STRANGERS.length]

const headline = ({ accidentScene, parked, scrape }: VerdictFacts, who: string): string =>
  accidentScene ? '撞上事故车' : parked ? '撞上违停车辆' : scrape ? '车辆剐蹭' : who

/** What became of the money; nothing when there was none. */
function moneyLine({ facts, hold, verdict }: Verdict, { claim, want, repair, capped }: Settlement): Line | null {
  const period = facts.freight ? '这一单' : '今天'
  const cap = `¥${CAR_C.claimCap}`
  if (verdict === 'even') return ['同等责任，不赔不收修车费', 'mut']
  if (hold) return [`一分钟内出了 ${facts.hits} 次事故，保险公司要调查，这次先不赔`, 'neg']
  if (want > 0 && !claim) return [`${period}已经赔满 ${cap}，这次不再赔`, '']
  if (claim && capped) return [`${period}赔满 ${cap} 了`, '']
  if (claim) return [`已记进${period}的保险赔付`, '']
  return repair ? [`已记进${period}的花销`, ''] : null
}

/** What whoever or whatever is on board has to say to it. */
function loadLine({ facts, share, verdict }: Verdict, percent: number): Line | null {
  if (!facts.food) return null
  if (share === 1) return [facts.freight ? '货损由对方承担' : '乘客受了点惊吓，不算你的', 'mut']
  if (!facts.freight) return ['乘客受了惊吓，会影响评价', 'neg']
  return [verdict === 'you' ? '货物的损失照算' : `货损承担 ${percent}%`, 'neg']
}

function amountOf({ share, verdict }: Verdict, { claim, repair }: Settlement): VerdictCard['amount'] {
  if (verdict === 'even') return null
  if (claim && share > 0.5) return { minor: minorOf(claim), before: '对方保险赔你 ¥', tone: 'pos' }
  return repair ? { minor: minorOf(repair), before: '自付修车 ¥', tone: 'neg' } : null
}

/** @param impact m/s */
export function verdictCard(id: number, c: Hittable, verdict: Verdict, money: Settlement, impact: number): VerdictCard {
  const { facts, plot, share } = verdict
  const who = otherParty(c.type, id)
  const percent = Math.round((1 - share) * 100)
  const lines: (Line | null)[] = [
    [`${BLAME[verdict.verdict]} · 承担 ${percent}%`, ''],
    [`自付修车 ¥${r1(money.repair)} · 对方保险赔你 ¥${r1(money.claim)}`, ''],
    moneyLine(verdict, money),
    loadLine(verdict, percent),
    facts.accidentScene ? ['前方事故现场已开双闪、后方设置三角警示牌', ''] : null,
  ]
  return {
    id,
    who,
    sub: `${headline(facts, who)} · 碰撞 ${Math.round(impact * 3.6)} km/h`,
    events: plot.events,
    p: plot.p,
    c: verdict.c,
    verdict: verdict.verdict,
    seal: [...TIER[verdict.verdict].seal],
    amount: amountOf(verdict, money),
    lines: lines.filter(line => line !== null),
    sound: true,
  }
}
