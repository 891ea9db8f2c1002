// What the leaderboard's sheet shows.
import { dateKey, keyText } from '../../../core/dates'
import { money } from '../../../core/money'
import { dailyOf } from '../../../taxi/daily'
import type { Period } from '../../city-king/answers'
import { type BoardName, type BoardState, NAMES, type RankClient } from '../../city-king/client'
import { CAREERS, type RankedCareer } from '../../city-king/totals'
import { chase, gapTo, KEEP_DRIVING, rankText } from '../rank-lines'

/** Where the player is in the sheet. "daily" is the whole board of today's challenge, under the taxi's tab. */
export interface SheetState {
  career: RankedCareer
  period: 'week' | 'hall'
  view: 'main' | 'daily'
}

/**
 * The score is already formatted as money, so rows can't be sorted or compared by it any more.
 */
export interface BoardRow {
  rank: number
  name: string
  avatar: string
  score: string
  me: boolean
}

export interface OwnLine {
  label: string
  scoreLabel: string
  rank: string
  score: string
  hint: string
  /** he has a place with a number */
  gold: boolean
}

export interface DailyCard {
  title: string
  status: BoardState['status']
  top: BoardRow[]
  /** empty until his place is read */
  me: string
  meDim: boolean
  hint: string
}

export interface CityKingSnapshot extends SheetState {
  land: boolean
  status: BoardState['status']
  tabs: { id: RankedCareer; label: string; on: boolean }[]
  heading: string
  caption: string
  dailyTitle: string
  podium: BoardRow[]
  rows: BoardRow[]
  me: OwnLine
  daily: DailyCard | null
  /**
   * What the player can do in this state. The daily view offers the close and the way back, the
   * main view the tabs, the periods and, with the daily card, ck-daily. A retry is added only
   * after an error of the shown board.
   */
  actions: string[]
}

/**
 * Cuts both the board and the top of the daily card. Of five rows the podium takes three and the
 * list gets two; with three or fewer the list is empty.
 */
const PODIUM = 3
/** of the best week: from here on a new record is worth a word */
const NEAR_RECORD = 0.7

const COUNTED = { taxi: '早班、晚班、今日挑战都算', bus: '各条线路都算', freight: '普通货单和王者联运都算' }

/**
 * A period without a caption gets one put together from COUNTED and the weekly reset, which would
 * be wrong for day and all: those two need their own.
 */
const WORDS: Record<Period, { heading: string; label: string; scoreLabel: string; caption?: string }> = {
  day: {
    ...{ heading: '单班最高到手', label: '今日我的名次', scoreLabel: '我的最佳' },
    caption: '今天大家跑的都是这一班 · 北京时间 0 点换新挑战',
  },
  all: { heading: '名人堂', label: '我的名人堂名次', scoreLabel: '我的周纪录', caption: '每个人赚得最多的那一周' },
  week: { heading: '本周累计到手', label: '本周我的名次', scoreLabel: '本周累计' },
}

/**
 * The hall of the sheet is called "all" by the client. In the daily view career and period are
 * ignored. The controller's retry uses this too, so it asks for the very board that is on show.
 */
export const shownBoard = ({ career, period, view }: SheetState): [BoardName, Period] =>
  view === 'daily' ? ['daily', 'day'] : [career, period === 'hall' ? 'all' : 'week']

/**
 * The player's row is found by its rank, not by a name. While my is null, the comparison is with
 * undefined and marks no row.
 */
const rowsOf = ({ list, my }: BoardState): BoardRow[] =>
  (list ?? []).map(row => ({ ...row, score: money(row.score), me: row.rank === my?.rank }))

/**
 * With a best week of 1000 yuan, 600 is below the mark of 700 and only the sum is told; 800 names
 * the gap, 200.1 before formatting; from 1000 on this is the best week.
 */
function recordHint(best: number | null, week: number): string {
  if (week <= 0) return '本周还没有成绩，跑一班就开始累计'
  if (best === null || week < NEAR_RECORD * best) return `本周已赚 ${money(week)}`
  return week >= best ? '本周就是你最好的一周' : `这周再赚 ${gapTo(best, week)} 就能刷新周纪录`
}

/**
 * Goes from no answer, over an answer without a result, to a place. Each case spreads the same
 * blank line first, so what it doesn't set stays empty and the sheet leaves it out.
 */
function ownLine(board: BoardState, period: Period, week: number): OwnLine {
  const { my, status } = board
  const { label, scoreLabel } = WORDS[period]
  const line = { label, scoreLabel, score: '', hint: '', gold: false }
  if (!my) return { ...line, rank: status === 'error' ? '暂时查不到' : '查询中…' }
  if (my.status === 'none') {
    const hint = period === 'day' ? '今天还没跑挑战，回首页出一班今日挑战' : '本周跑一班就开始累计'
    return { ...line, rank: '还没有成绩', hint }
  }
  const gold = my.status === 'exact'
  // Chase gives an empty string when it has nothing to say. Only a player without an exact place
  // is then told to keep driving.
  const hint = period === 'all' ? recordHint(my.score, week) : chase(board) || (gold ? '' : KEEP_DRIVING)
  return { ...line, gold, hint, rank: rankText(my), score: my.score === null ? '' : money(my.score) }
}

function dailyCard(board: BoardState, title: string): DailyCard {
  const { my, status } = board
  const place = my?.status === 'none' ? '今天还没跑挑战' : my ? rankText(my) : ''
  const me = my && my.score !== null ? `${place} · ${money(my.score)}` : place
  return {
    title,
    status,
    top: rowsOf(board).slice(0, PODIUM),
    me,
    meDim: my?.status === 'over',
    hint: chase(board, true),
  }
}

/** @param week yuan of the shown career */
export function projectCityKing(
  state: SheetState,
  board: RankClient['board'],
  { land, now, week }: { land: boolean; now: Date; week: number },
): CityKingSnapshot {
  const { career, view } = state
  const [name, period] = shownBoard(state)
  const shown = board(name, period)
  const rows = rowsOf(shown)
  const today = dailyOf(dateKey(now))
  const dailyTitle = `${keyText(today.key)} ${today.name}`
  // In the daily view this board is already the shown one, and the other careers have no
  // challenge, so it is asked for here only on the taxi's main view.
  const daily = career === 'taxi' && view === 'main' ? dailyCard(board('daily', 'day'), dailyTitle) : null
  const ways = [
    ...CAREERS.map(id => `ck-tab:${id}`),
    'ck-period:week',
    'ck-period:hall',
    ...(daily ? ['ck-daily'] : []),
  ]
  return {
    ...{ ...state, land, dailyTitle, daily },
    status: shown.status,
    tabs: CAREERS.map(id => ({ id, label: NAMES[id], on: id === career })),
    heading: WORDS[period].heading,
    caption: WORDS[period].caption ?? `${COUNTED[career]} · 每周一 0 点清零`,
    podium: rows.slice(0, PODIUM),
    rows: rows.slice(PODIUM),
    me: ownLine(shown, period, week),
    actions: [
      'app-close',
      ...(view === 'daily' ? ['ck-back'] : ways),
      ...(shown.status === 'error' ? ['ck-retry'] : []),
    ],
  }
}
