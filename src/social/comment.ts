// A challenge as it goes out, in a host's comments.
import { keyText } from '../core/dates'
import { r1 } from '../core/math'
import { money } from '../core/money'
import type { TaxiDaySummary } from '../taxi/settlement'
import { CHALLENGE_KIND } from './challenge'

/** What `readChallenge` gets on the friend's phone. */
export const snapshot = ({ net, trips, avg, day, daily }: TaxiDaySummary): string =>
  JSON.stringify({ k: CHALLENGE_KIND, n: Math.round(net), t: trips, s: r1(avg), d: day, dd: daily?.key })

export function commentText({ net, trips, avg, title, daily, beat }: TaxiDaySummary): string {
  const result = `带回家 ${money(net)}（${trips} 单 ★${avg.toFixed(1)}${title ? `，称号「${title.name}」` : ''}）`
  const shift = daily ? `跑${keyText(daily.key)}的今日挑战` : '一班'
  if (beat) return `挑战成功！我${shift}${result}，下一个谁来？`
  if (daily) return `我${shift}${result}，同一班、同样的订单，点开小工具来跑赢我！`
  return `我开网约车养家，${shift}${result}，点开小工具来挑战我！`
}
