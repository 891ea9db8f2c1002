// The host's leaderboard, and what can be believed of its answers. Scores are yuan.
import { isNumber } from '../../core/checks'
import { numberIn } from '../challenge'

export type Period = 'day' | 'week' | 'all'

/** A call fails with { errCode, reason }. */
export interface Leaderboard {
  submitScore(entry: { board: number; score: number; deadline?: number }): Promise<unknown>
  getRankList(query: { board: number; period: string }): Promise<{ data: RankRow[] }>
  getMyRank(query: { board: number; period: string }): Promise<{
    status: 'EXACT' | 'OVER_LIMIT' | 'NO_SCORE'
    rank?: number
    score?: number
  }>
  /** "ok" when it can be used */
  status(): string
}

export interface RankRow {
  rank: number
  score: number
  nickname: string
  avatar: string
}

export interface ListRow {
  rank: number
  score: number
  name: string
  /** an address on the web, or empty */
  avatar: string
}

/** `over`: beyond the places that the host counts. */
export type OwnRank =
  | { status: 'exact'; rank: number; score: number }
  | { status: 'over'; rank: null; score: number | null }
  | { status: 'none'; rank: null; score: null }

/** rows of a full list */
export const LISTED = 100

const fieldsOf = (value: unknown) => (value ?? {}) as Record<string, unknown>

export function rows(answer: unknown): ListRow[] {
  const { data } = fieldsOf(answer)
  return (Array.isArray(data) ? data : [])
    .map(fieldsOf)
    .map(({ rank, score, nickname, avatar }) => ({
      rank: numberIn(rank),
      score: numberIn(score),
      name: (typeof nickname === 'string' && nickname.trim()) || 'Pimbo 玩家',
      avatar: typeof avatar === 'string' && /^https?:\/\//.test(avatar) ? avatar : '',
    }))
    .filter(({ rank, score }) => isNumber(rank) && isNumber(score))
    .sort((a, b) => a.rank - b.rank)
    .slice(0, LISTED)
}

export function mine(answer: unknown): OwnRank {
  const given = fieldsOf(answer)
  const [rank, score] = [numberIn(given.rank), numberIn(given.score)]
  if (given.status === 'EXACT' && isNumber(rank) && isNumber(score)) return { status: 'exact', rank, score }
  if (given.status === 'OVER_LIMIT') return { status: 'over', rank: null, score: isNumber(score) ? score : null }
  return { status: 'none', rank: null, score: null }
}
