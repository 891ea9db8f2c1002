import type { Random } from '../../core/random'
import type { TaxiCity } from '../cities'
import type { AgeGroup } from '../types'

/** When something is true: a text without it always is. */
export interface When {
  /** hours, from and until; a night goes over 24: [21, 28] */
  h?: readonly [number, number]
  cities?: readonly TaxiCity[]
  /** between houses: not on a motorway or in the country */
  street?: true
  /** neither rain nor snow */
  dry?: true
  /** on the way to a train, a coach or a plane */
  station?: true
  ages?: readonly AgeGroup[]
  /** kinds of passengers who would not say it */
  not?: readonly string[]
}

/** Who still has parents and a boss. */
export const NOT_OLD: readonly AgeGroup[] = ['young', 'adult']

interface BoundLine {
  say: string
  when: When
}

/** What stands in a pool. */
export type Line = string | BoundLine
export type Pool = readonly Line[] | null | undefined

/** Lines that are said only then: `...only({ h: [14, 28] }, '今天走了两万步！')`. */
export const only = (when: When, ...lines: string[]): BoundLine[] => lines.map(say => ({ say, when }))

export const textOf = (line: Line): string => (typeof line === 'string' ? line : line.say)

/** Who speaks, and when. Without it every line is true, and new. */
export interface Moment {
  /** what he has said */
  said?: readonly string[]
  isTrue?(when: When): boolean
}

const isTrueNow = (line: Line, { isTrue }: Moment): boolean => typeof line === 'string' || !isTrue || isTrue(line.when)

/** Whether there is a line that he hasn't said yet. */
export const hasNews = (pool: Pool, now: Moment): boolean =>
  !!pool?.some(line => isTrueNow(line, now) && !now.said?.includes(textOf(line)))

/** So many lines of a pool come before one is said again, and half of a long one: the player hears every passenger. */
const BETWEEN = 3

/** What was said last from each pool; it hangs on the array itself, so pools are never copied. */
const lately = new WeakMap<readonly Line[], number[]>()

/**
 * A line of the pool, with exactly one draw: seeded streams stay in step however many lines it steps past. It avoids what is
 * not true now, then what this speaker has said, then what anybody has said lately. A pool without a line is silence; an
 * empty one draws nothing.
 */
export function line(pool: Pool, R: Random, now: Moment = {}): string {
  if (!pool?.length) return ''
  const first = Math.floor(R() * pool.length)
  let recent = lately.get(pool)
  if (!recent) {
    recent = []
    lately.set(pool, recent)
  }
  const isNew = (i: number) => !now.said?.includes(textOf(pool[i]))
  const isFresh = (i: number) => !recent.includes(i)
  const order = pool.map((_, steps) => (first + steps) % pool.length).filter(i => isTrueNow(pool[i], now))
  const i = order.find(i => isNew(i) && isFresh(i)) ?? order.find(isNew) ?? order.find(isFresh) ?? order[0]
  if (i === undefined) return ''
  recent.push(i)
  while (recent.length > Math.min(Math.max(BETWEEN, pool.length / 2), pool.length - 1)) recent.shift()
  return textOf(pool[i])
}
