// Sends totals to the host's leaderboard and reads its boards. The host keeps each player's highest score, so sending one
// twice does no harm. Whoever draws asks for a board, and a finished read has everything drawn: so a board is read at
// most once a minute, and listeners hear of changes later, and once. Nothing fails towards a caller.
import type { Career } from '../../career/record'
import { r1 } from '../../core/math'
import { type Leaderboard, type ListRow, mine, type OwnRank, type Period, rows } from './answers'
import { beijing, CAREERS, type RankedCareer, weekTotal } from './totals'

/** The host's number of each. */
const BOARD = { daily: 1, taxi: 2, bus: 3, freight: 4 }
export type BoardName = keyof typeof BOARD
export const NAMES: Record<BoardName, string> = { daily: '今日挑战', taxi: '养家', bus: '公交', freight: '货运' }

/** ms: that a call may take, that a board stays fresh, and between the reads of one that is not ready */
const CALL_MS = 8000
const TTL = 60_000
const NOT_READY = [500, 1000, 2000, 4000]

const CODE = { timeout: -2, notReady: 2002, uncertain: 2004 }
/** The player is not let in: nobody asks again in this visit. */
const REFUSALS: unknown[] = ['unauthorized', 'login-required', 'unavailable']

export interface BoardState {
  status: 'off' | 'loading' | 'ready' | 'error'
  /** of the last good read */
  list: ListRow[] | null
  my: OwnRank | null
  /** a score has arrived since then, and the board is being read again */
  outdated?: boolean
}

export interface ReceiptStatus {
  /** its scores are on their way */
  pending: boolean
  /** it has made this week the best */
  record: boolean
  /** the challenge of a day that has passed */
  dailyExpired: boolean
}

export interface Settled extends Omit<ReceiptStatus, 'pending'> {
  /** names the receipt */
  key: string
  /** yuan for the board of today's challenge, or 0 */
  dailyNet: number
}

/** The day or the week to which something belongs; for "all" the key is 0. */
interface Stamp {
  period: Period
  key: number
}

interface Entry extends BoardState {
  name: BoardName
  stamp: Stamp
  /** ms of the last finished read; 0 makes the next one due */
  at: number
  /** waits for a board that is not ready: how many so far, and the end of the running one */
  tries: number
  stopWaiting: (() => void) | null
  loading: boolean
  /** a score was confirmed while it was read: the answer may be older than that */
  refresh: boolean
}

type Answer = { ok: true; value: unknown } | { ok: false; code: number }

interface Timers {
  now(): number
  after(ms: number, work: () => void): () => void
}

/** @param onChange a board, a receipt or the status is not what it was */
export function createRankClient(host: Leaderboard, clock: Timers, onChange: () => void) {
  let blocked = false
  let isNotifying = false
  /** the highest confirmed score, by board and stamp */
  const sent = new Map<string, number>()
  /** the last score of a board of which nobody knows whether it has arrived */
  const unsure = new Map<BoardName, { score: number; stamp: Stamp }>()
  const cache = new Map<string, Entry>()
  const receipts = new Map<string, ReceiptStatus>()

  const stampOf = (period: Period): Stamp => ({ period, key: period === 'all' ? 0 : beijing(clock.now())[period] })
  const isStale = ({ period, key }: Stamp): boolean => stampOf(period).key !== key
  const isOn = (): boolean => !blocked && host.status() === 'ok'

  function notify(): void {
    if (isNotifying) return
    isNotifying = true
    clock.after(0, () => {
      isNotifying = false
      onChange()
    })
  }

  /** The time-out ends the waiting, not the call. @param succeeded also when it is late */
  const call = (ask: () => Promise<unknown>, succeeded?: () => void) =>
    new Promise<Answer>(resolve => {
      const stop = clock.after(CALL_MS, () => resolve({ ok: false, code: CODE.timeout }))
      new Promise(answer => answer(ask())).then(
        value => {
          stop()
          succeeded?.()
          resolve({ ok: true, value })
        },
        failure => {
          stop()
          if (REFUSALS.includes(failure?.reason)) {
            blocked = true
            notify()
          }
          resolve({ ok: false, code: Number(failure?.errCode) || 0 })
        },
      )
    })

  async function submit(name: BoardName, yuan: number, stamp: Stamp): Promise<void> {
    const score = r1(yuan)
    const slot = `${name}:${stamp.key}`
    if (!(score > (sent.get(slot) ?? 0)) || isStale(stamp)) return

    function confirm(): void {
      sent.set(slot, Math.max(score, sent.get(slot) ?? 0))
      const doubt = unsure.get(name)
      if (doubt?.stamp.key === stamp.key && doubt.score <= score) unsure.delete(name)
      for (const entry of [...cache.values()].filter(entry => entry.name === name)) {
        entry.at = 0
        if (entry.loading) entry.refresh = true
        else void load(entry, true)
      }
      notify()
    }

    const answer = await call(
      () => host.submitScore({ board: BOARD[name], score, deadline: clock.now() + CALL_MS }),
      confirm,
    )
    const isUncertain = !answer.ok && (answer.code === CODE.uncertain || answer.code === CODE.timeout)
    if (isUncertain && !isStale(stamp)) unsure.set(name, { score, stamp })
  }

  /** That of the running day or week. */
  function entryOf(name: BoardName, period: Period): Entry {
    const key = `${name}:${period}`
    const known = cache.get(key)
    if (known && !isStale(known.stamp)) return known
    known?.stopWaiting?.()
    const entry: Entry = {
      ...{ name, stamp: stampOf(period), status: 'loading', list: null, my: null },
      ...{ at: 0, tries: 0, stopWaiting: null, loading: false, refresh: false },
    }
    cache.set(key, entry)
    return entry
  }

  /** Even a board that shows the score doesn't prove that the hall of fame has it. */
  function reconcile({ name, stamp }: Entry): void {
    const doubt = unsure.get(name)
    if (doubt?.stamp.period !== stamp.period) return
    unsure.delete(name)
    void submit(name, doubt.score, doubt.stamp)
  }

  async function load(entry: Entry, forced = false): Promise<void> {
    const { name, stamp } = entry
    const current = () => entryOf(name, stamp.period)
    if (current() !== entry) return load(current())
    const isFresh = entry.at > 0 && clock.now() - entry.at < TTL
    if (entry.loading || entry.stopWaiting || !isOn() || (isFresh && !forced)) return
    entry.loading = true
    if (entry.status !== 'ready') entry.status = 'loading'
    const query = { board: BOARD[name], period: stamp.period }
    const [list, own] = await Promise.all([call(() => host.getRankList(query)), call(() => host.getMyRank(query))])
    entry.loading = false

    if (current() !== entry) {
      notify()
      return load(current())
    }
    if (entry.refresh) {
      Object.assign(entry, { refresh: false, tries: 0 })
      return load(entry, true)
    }
    // A board that is not ready yet must never look like an empty one.
    if ([list, own].some(answer => !answer.ok && answer.code === CODE.notReady) && entry.tries < NOT_READY.length) {
      entry.stopWaiting = clock.after(NOT_READY[entry.tries++], () => {
        entry.stopWaiting = null
        void load(entry, true)
      })
      return
    }
    Object.assign(entry, { tries: 0, at: clock.now() })
    if (list.ok && own.ok) {
      Object.assign(entry, { status: 'ready', list: rows(list.value), my: mine(own.value) })
      reconcile(entry)
    } else if (entry.status !== 'ready') entry.status = 'error'
    notify()
  }

  const submitWeek = (career: Career, scope: RankedCareer) =>
    submit(scope, weekTotal(career, scope, clock.now()), stampOf('week'))

  return {
    isOn,
    receipt: (key: string): ReceiptStatus | undefined => receipts.get(key),

    /** What is known now; a read that is due begins. */
    board(name: BoardName, period: Period, forced = false): BoardState {
      if (!isOn()) return { status: 'off', list: null, my: null }
      const entry = entryOf(name, period)
      void load(entry, forced)
      const { status, list, my, at } = entry
      return { status, list, my, outdated: !at }
    },

    /** @param career as it is confirmed */
    async afterSettle(career: Career, scope: RankedCareer, { key, dailyNet, ...facts }: Settled): Promise<void> {
      if (!isOn()) return
      const daily = scope === 'taxi' && !facts.dailyExpired ? dailyNet : 0
      const status = { ...facts, pending: weekTotal(career, scope, clock.now()) > 0 || daily > 0 }
      receipts.set(key, status)
      notify()
      await Promise.all([submitWeek(career, scope), submit('daily', daily, stampOf('day'))])
      status.pending = false
      notify()
    },

    /** Makes up for scores that were lost on their way. */
    async syncWeek(career: Career): Promise<void> {
      if (isOn()) await Promise.all(CAREERS.map(scope => submitWeek(career, scope)))
    },
  }
}

export type RankClient = ReturnType<typeof createRankClient>
