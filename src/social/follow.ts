// Whether the player follows the game's maker, as the host tells it; and when a receipt may ask him to.
import type { Career } from '../career/record'
import { isCount, isRecord } from '../core/checks'
import { logFailure } from '../core/log'
import { buildOffers } from './posting'

export const STATUS = { unknown: -1, stranger: 0, follower: 1, author: 2 }

/** ms after which a line that is shown asks the host again */
const FOLLOW_RECHECK = 30_000
/** In a whole career, so many plain receipts ask, and so many that have something to celebrate. */
const FOLLOW_PLAIN = 2
const FOLLOW_MOMENTS = 5

const FAILED = '关注没有成功，请稍后再试'
/** by the host's error code */
const NOTES: Record<number, string> = { 15404: '今天的关注提醒次数已用完，明天再试', 20002: '', 10003: '' }

export interface FollowHost {
  buildVersion(): Promise<number>
  /** Never rejects: without an answer in time it is null. */
  askStatus(): Promise<unknown>
  /** Stays open as long as the host's dialog, and must not be called again meanwhile. */
  askToFollow(): Promise<unknown>
  now(): number
}

function statusIn(answer: unknown): number {
  const status = isRecord(answer) && answer.follow_status
  return status === 0 || status === 1 || status === 2 ? status : STATUS.unknown
}

export function createFollow(host: FollowHost, onChange: () => void) {
  const state = { status: STATUS.unknown, pending: false, note: '' }
  let supported: boolean | null = null
  let checking = false
  let checkedAt = 0
  /** counts the player's requests: each outdates the answers to earlier questions */
  let revision = 0

  function notify(): void {
    try {
      onChange()
    } catch (error) {
      logFailure('error', 'follow', error)
    }
  }

  /** Not before the host has told its build. */
  function isSupported(): boolean {
    if (supported !== null) return supported
    supported = false
    void host.buildVersion().then(build => {
      supported = buildOffers(build, 'follow')
      void refresh()
      notify()
    })
    return false
  }

  async function refresh(): Promise<void> {
    if (!isSupported() || checking || state.pending) return
    const asked = revision
    checking = true
    checkedAt = host.now()
    const status = statusIn(await host.askStatus())
    checking = false
    if (asked !== revision) return
    if (status === STATUS.unknown) checkedAt = 0
    if (status === state.status) return
    state.status = status
    notify()
  }

  return {
    /** Null when there is nobody to ask. */
    view(): typeof state | null {
      if (!isSupported() || state.status === STATUS.author) return null
      if (state.status === STATUS.follower && !state.pending) return null
      if (host.now() - checkedAt > FOLLOW_RECHECK) void refresh()
      return { ...state }
    },

    /** Only for a press of the player's. @returns the status afterwards */
    async request(): Promise<number> {
      if (!isSupported() || state.pending || state.status > STATUS.stranger) return state.status
      revision++
      Object.assign(state, { pending: true, note: '' })
      notify()
      try {
        const status = statusIn(await host.askToFollow())
        Object.assign(state, status === STATUS.unknown ? { note: FAILED } : { status })
      } catch (error) {
        state.note = NOTES[Number((error as { errCode?: unknown } | null)?.errCode)] ?? FAILED
      }
      state.pending = false
      checkedAt = host.now()
      notify()
      return state.status
    },
  }
}

/**
 * Counts one more receipt that asks, if one still may: one a day.
 * @param moments what went well; each kind asks once, and uses up none of the plain turns
 */
export function takeFollowTurn(career: Pick<Career, 'followAsk'>, today: number, moments: readonly string[]): boolean {
  const stored: Record<string, unknown> = isRecord(career.followAsk) ? career.followAsk : {}
  const plain = isCount(stored.plain) ? stored.plain : 0
  const used = Array.isArray(stored.moments) ? stored.moments.filter(name => typeof name === 'string') : []
  const moment = used.length < FOLLOW_MOMENTS ? moments.find(name => !used.includes(name)) : undefined
  if (stored.day === today || (!moment && plain >= FOLLOW_PLAIN)) return false
  career.followAsk = moment
    ? { day: today, plain, moments: [...used, moment] }
    : { day: today, plain: plain + 1, moments: used }
  return true
}
