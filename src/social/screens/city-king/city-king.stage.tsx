/*
 * Shows the city king sheet in seven invented states. Each entry of STATES pairs a board with
 * changes to the sheet's own state; sheet lays these over a default, runs them through
 * projectCityKing and draws the result, with actions that do nothing.
 */
import { Frame, gallery } from '../../../ui/gallery/gallery.fixture'
import type { OwnRank } from '../../city-king/answers'
import type { BoardState } from '../../city-king/client'
import { CityKingSheet } from './sheet'
import { projectCityKing, type SheetState } from './snapshot'

const NAMES = [
  '落霞老周',
  '一脚油门到天亮的海州何师傅',
  '阿珍',
  'Pimbo 玩家',
  '<b>豆豆爸</b>',
  '夜班开得稳的李姐不急不急不急',
]

const ready = (players: number, my: OwnRank): BoardState => ({
  status: 'ready',
  my,
  list: Array.from({ length: players }, (_, i) => ({
    rank: i + 1,
    score: 12345.6 * 0.96 ** i,
    name: NAMES[i % 6],
    avatar: '',
  })),
})
/**
 * The same formula as in ready, so the player's own score agrees with the row of that rank: about
 * 10485.7 for rank 5.
 */
const at = (rank: number): OwnRank => ({ status: 'exact', rank, score: 12345.6 * 0.96 ** (rank - 1) })
const NONE: OwnRank = { status: 'none', rank: null, score: null }

const STATES: Record<string, [BoardState, Partial<SheetState>?]> = {
  week: [ready(100, at(5))],
  'hall of fame': [ready(100, at(2)), { career: 'bus', period: 'hall' }],
  'challenge, beyond the list': [ready(100, { status: 'over', rank: null, score: 88 }), { view: 'daily' }],
  alone: [ready(1, at(1)), { career: 'freight' }],
  empty: [ready(0, NONE)],
  loading: [{ status: 'loading', list: null, my: null }],
  failed: [{ status: 'error', list: null, my: null }],
}

function sheet(land: boolean, board: BoardState, state?: Partial<SheetState>) {
  // Months count from 0, so 9 is October.
  const facts = { land, now: new Date(2026, 9, 26), week: 9000 }
  const snapshot = projectCityKing({ career: 'taxi', period: 'week', view: 'main', ...state }, () => board, facts)
  return (
    <Frame land={land}>
      <CityKingSheet snapshot={snapshot} onAction={() => {}} />
    </Frame>
  )
}

export default (host: HTMLElement) => {
  // Measured once per call, so turning the screen later does not change the layout passed on here.
  const land = innerWidth > innerHeight
  return gallery(Object.fromEntries(Object.entries(STATES).map(([name, state]) => [name, sheet(land, ...state)])))(host)
}
