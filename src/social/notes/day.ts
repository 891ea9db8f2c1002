// A taxi driver's day.
import { keyText } from '../../core/dates'
import { money } from '../../core/money'
import { quip } from '../../taxi/quip'
import type { TaxiDaySummary } from '../../taxi/settlement'
import { hashtags, invite } from '../names'
import { type Card, type Cell, km, lines, type Note, num, withAmount } from './note'

export interface SharedDay extends TaxiDaySummary {
  mortgageRemainingTerms: number
  /** what this family gets to eat after a good day */
  treat: string
}

/**
 * When this is empty, the card falls back to its stock note.
 */
const famLine = ({ fam }: SharedDay): string => (fam.done ? '这周小目标达成了！' : '')

function kindOf({ daily, kind }: SharedDay): string {
  // The key holds year, month and day as digits: 20250307 gives 202503 % 100 = 3 and 20250307 %
  // 100 = 7, so "3.7" without leading zeros. A daily challenge goes before the kind of shift.
  if (daily) return `今日挑战 ${Math.floor(daily.key / 100) % 100}.${daily.key % 100}`
  return kind === 'night' ? '晚班' : '早班'
}

function rowsOf(day: SharedDay): Cell[] {
  // These rows stay on the ticket even at zero. Costs are negated here, so the fields themselves
  // must hold positive amounts.
  const always: [string, number][] = [
    ['订单流水', day.gross],
    ['平台抽成', -day.comm],
    ['乘客小费', day.tips],
    ['平台奖励', day.bonus],
    ['油电费', -day.energy],
    ['罚款 + 修车', -(day.fines + day.repair)],
  ]
  // These show when they are not zero. A missing field becomes NaN once negated, which the filter
  // drops just as it drops zero.
  const sometimes: [string, number][] = [
    ['服务扣费', -day.serviceFees],
    ['服务区便利店', -day.store],
    ['拖车救援', -day.tow],
    ['空驶过路费', -day.toll],
    [day.hotelCity ? `住宿 · ${day.hotelCity}` : '住宿', -day.hotel],
  ]
  return [...always, ...sometimes.filter(([, yuan]) => yuan)].map(([label, yuan]) => [label, money(num(yuan))])
}

export const dayCard = (day: SharedDay): Card => ({
  layout: 'ticket',
  model: {
    app: 'taxi',
    mortgageRemainingTerms: day.mortgageRemainingTerms,
    heading: day.net < 0 ? '今天也认真跑过了' : '把这一班，带回家',
    subtitle: `出车第 ${day.day} 天 · ${kindOf(day)}`,
    caption: day.title ? `今日称号 · ${day.title.name}` : quip(day.net, day.treat),
    label: '本班净收入',
    value: money(day.net),
    negative: day.net < 0,
    stats: [
      ['完成订单', `${day.trips} 单`],
      ['平均评分', `★ ${num(day.avg).toFixed(1)}`],
      ['行驶里程', km(day.km)],
    ],
    rows: rowsOf(day),
    note: famLine(day) || '每一趟认真跑过的路，都算数。',
  },
})

/**
 * Shares the card with `dayCard` and adds the words around it. After a beaten challenge the
 * closing line passes the baton on and the invitation is left out.
 */
export function dayNote(day: SharedDay): Note {
  const { daily, title, turfAll, fines } = day
  const net = money(day.net)
  const shift = daily ? `今日挑战（${keyText(daily.key)}${daily.name}），` : '今天开网约车养家，'
  // Shorter ways are left out, as 0.04 would read "0.0 公里". A missing distance fails the
  // comparison too, so `toFixed` is not called on it.
  const way = day.km >= 0.1 ? `${day.km.toFixed(1)} 公里，` : ''
  return {
    card: dayCard(day),
    title: title
      ? withAmount(`今日称号「${title.name}」`, `带回家${net}`)
      : withAmount(`跑车养家第${day.day}天`, `，带回家${net}`),
    text: lines(
      `${shift}跑了 ${day.trips} 单，${way}平均 ★${num(day.avg).toFixed(1)}，给家里带回 ${net}。${quip(day.net, day.treat)}`,
      famLine(day),
      title && `收车拿到称号「${title.name}」：${title.desc}。`,
      turfAll > 0 && `在游戏里已收藏 ${turfAll} 条道路，继续记录跑车足迹。`,
      fines > 0 && `被罚了 ${money(fines)}，心在滴血。`,
      day.beat ? '挑战成功，谁来接下一棒？' : `你能跑赢我吗？${invite('taxi')}`,
      hashtags('taxi', '打工人', '模拟驾驶', '小工具'),
    ),
  }
}
