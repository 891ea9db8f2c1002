// The player's place in a few words: on the home screen, and on a receipt.
import { money } from '../../core/money'
import type { CityKingModel, Rank } from '../../ui/home/models/garage-model'
import type { RankLine } from '../../ui/kit/receipt/rank-line'
import { LISTED, type OwnRank } from '../city-king/answers'
import { type BoardName, type BoardState, NAMES, type RankClient } from '../city-king/client'
import type { RankedCareer } from '../city-king/totals'

export const KEEP_DRIVING = '多跑几班就能往上爬'

export function rankText(my: OwnRank | null): string {
  if (!my) return '—'
  // All three texts are built before the status picks one, so the rank may be missing as long as
  // the status isn't exact.
  return { exact: `第 ${my.rank} 名`, over: '寂寂无名', none: '还没成绩' }[my.status]
}

/** An equal score doesn't pass. */
export const gapTo = (score: number, own: number): string => money(score - own + 0.1)

/** What it takes to move up; empty where that is not known. */
export function chase({ list, my }: BoardState, brief = false): string {
  if (!my || my.score === null) return ''
  if (my.rank === 1) return '暂时排第一，守住它'
  // At rank 5 this looks for the row of rank 4. It finds none when the list isn't read or ends
  // further up.
  const above = my.rank && list?.find(({ rank }) => rank === my.rank - 1)
  if (above) {
    const gap = gapTo(above.score, my.score)
    return brief ? `再赚 ${gap} 超过第 ${above.rank} 名` : `再多赚 ${gap} 就能超过第 ${above.rank} 名`
  }
  // This row exists only on a full board. A shorter one names no gap here, and a player without a
  // rank counts as behind everyone.
  const last = list?.[LISTED - 1]
  return last && (my.rank ?? Number.POSITIVE_INFINITY) > last.rank
    ? `离第 ${last.rank} 名还差 ${gapTo(last.score, my.score)}`
    : ''
}

const stat = (label: string, { my }: BoardState): Rank => ({ label, rank: rankText(my), dim: my?.status === 'over' })

export function homeEntry({ board }: RankClient, career: RankedCareer): CityKingModel {
  const week = stat(`本周${NAMES[career]}`, board(career, 'week'))
  if (career !== 'taxi') return { week, other: stat('名人堂', board(career, 'all')), strip: week }
  const daily = board('daily', 'day')
  const other = stat(NAMES.daily, daily)
  // The strip shows the week until today's challenge has a result; week and other are filled
  // either way.
  return { week, other, strip: daily.my && daily.my.status !== 'none' ? other : week }
}

export interface RankedReceipt {
  career: RankedCareer
  key: string
  /** it counts as today's challenge */
  daily: boolean
  /** yuan of the career's week */
  week: number
  /**
   * Called only for an exact place, with the name of the board and the new rank; what it returns
   * goes into the line as its rise.
   */
  rise(key: string, board: BoardName, rank: number): number
}

/**
 * The first check that holds decides: an expired challenge, a receipt on its way, a board that
 * isn't up to date, no place at all. The board comes before my, because an outdated one can still
 * carry an earlier place, which would then pass for the new one. Null means that there is no line
 * to show.
 */
export function receiptLine(client: RankClient, { career, key, daily, week, rise }: RankedReceipt): RankLine | null {
  const action = 'cityking'
  const status = client.receipt(key)
  if (daily && status?.dailyExpired) return { action, title: '这班不是今天的挑战，不计入今日挑战榜' }
  if (status?.pending) return { pending: true, text: '正在上榜…' }
  const name = daily ? 'daily' : career
  const state = client.board(name, daily ? 'day' : 'week')
  const { my } = state
  if (state.outdated || state.status === 'loading') return { pending: true, text: '正在查名次…' }
  if (!my) return null

  const label = daily ? '今日挑战榜' : `本周${NAMES[career]}榜`
  const line: RankLine = { action, title: label }
  if (my.status === 'exact') {
    const { rank } = my
    // A new record of the week replaces this tag further down, except on a receipt of the daily
    // challenge.
    const tag = rank <= 3 ? '登上领奖台' : ''
    Object.assign(line, {
      rank,
      tag,
      title: `${label} ${rankText(my)}`,
      sub: chase(state),
      rise: rise(key, name, rank),
    })
  } else if (my.status === 'over') Object.assign(line, { over: true, sub: daily ? '再来一班试试' : KEEP_DRIVING })
  else line.title = daily ? '这班没赚到钱，不上今日挑战榜' : `${label}还没有你的成绩`
  if (status?.record && !daily) line.tag = '刷新周纪录'
  const ofWeek = daily && client.board('taxi', 'week').my?.rank
  if (ofWeek) line.note = `这班也算进本周养家累计：${money(week)} · 本周第 ${ofWeek} 名`
  return line
}
