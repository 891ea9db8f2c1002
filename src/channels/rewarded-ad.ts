// Rewarded videos of the host's SDK, which may arrive late, never, or without a word. Whoever asks gets an answer: no
// promise here rejects, and none stays open.

export type AdReason =
  | 'rewarded'
  | 'closed'
  | 'skipped'
  | 'failed'
  | 'timeout'
  | 'sdk_missing'
  | 'exception'
  /** the platform has no video to show */
  | 'no_fill'

export interface AdResult {
  ok: boolean
  reason: AdReason
  /** the last status that the SDK reported */
  status?: number | null
  /** what to tell the player, where the platform says it better */
  message?: string
  /** after a reward: the advert has left the screen */
  closed?: Promise<void>
}

export interface RewardedAds {
  isSupported(): Promise<boolean>
  /** Plays one video. Whoever asks while it plays gets its result. */
  showRewarded(): Promise<AdResult>
}

/** Longest waits, ms. */
const WAITS = {
  /** for the outcome of a video */
  outcome: 120_000,
  /** for the SDK to appear */
  sdk: 8000,
  /** for it to say whether it has videos */
  support: 5000,
  /** for the end of a video that has paid already */
  close: 30_000,
}
const LOOK_AGAIN = 100

const REWARDED_VIDEO = 1
type Callback = (answer: unknown) => void
interface Sdk {
  isAdSupport(type: number, callback: Callback): void
  showAd(type: number, callback: Callback): void
}
type Page = Record<string, unknown> & { LumoH5Ad?: Partial<Sdk> }
const page = globalThis as unknown as Page

const [SKIPPED, CLOSED, REWARDED, FAILED] = [2, 1, 4, -1]
const OUTCOMES: Record<number, AdReason> = {
  [REWARDED]: 'rewarded',
  [CLOSED]: 'closed',
  [SKIPPED]: 'skipped',
  [FAILED]: 'failed',
}

/** The SDK throws in the middle of its work where the host gave it no log. */
function giveLogs(): void {
  for (const name of ['logBlue', 'logGreen', 'logRed', 'logYellow']) {
    if (typeof page[name] !== 'function') page[name] = () => {}
  }
}

function sdkWith(operation: keyof Sdk): Sdk | null {
  try {
    const sdk = page.LumoH5Ad
    return typeof sdk?.[operation] === 'function' ? (sdk as Sdk) : null
  } catch {
    return null
  }
}

async function findSdk(operation: keyof Sdk): Promise<Sdk | null> {
  for (let waited = 0; waited < WAITS.sdk && !sdkWith(operation); waited += LOOK_AGAIN) {
    await new Promise(resolve => setTimeout(resolve, LOOK_AGAIN))
  }
  return sdkWith(operation)
}

/** Hosts write numbers as texts, too. */
function numberIn(value: unknown): number | null {
  if (value === undefined || value === null || value === '') return null
  const number = Number(value)
  return Number.isFinite(number) ? number : null
}

/** Code and status stand in different places in different versions of the SDK. */
function read(answer: unknown): { code: number | null; status: number | null } {
  const record = (answer ?? {}) as Record<string, unknown>
  const { data } = record
  const inner = typeof data === 'object' && data !== null ? (data as Record<string, unknown>) : null
  const status = inner
    ? (inner.status ?? inner.rewardStatus ?? inner.state)
    : (data ?? record.status ?? record.rewardStatus)
  return { code: numberIn(record.code ?? record.errCode), status: numberIn(status) }
}

async function isSupported(): Promise<boolean> {
  const sdk = await findSdk('isAdSupport')
  if (!sdk) return false
  return new Promise(resolve => {
    const timer = setTimeout(() => resolve(false), WAITS.support)
    const answer = (supported: boolean) => {
      clearTimeout(timer)
      resolve(supported)
    }
    try {
      giveLogs()
      sdk.isAdSupport(REWARDED_VIDEO, value => {
        const { code, data } = (value ?? {}) as Record<string, unknown>
        answer(numberIn(code) === 0 && numberIn(data) === 1)
      })
    } catch {
      answer(false)
    }
  })
}

function play(sdk: Sdk): Promise<AdResult> {
  return new Promise(resolve => {
    let status: number | null = null
    let settled = false
    let leave = () => {}

    function settle(reason: AdReason): void {
      if (settled) return
      settled = true
      clearTimeout(timer)
      if (reason !== 'rewarded') {
        resolve({ ok: false, reason, status })
        return
      }
      const closed = new Promise<void>(done => {
        leave = done
        setTimeout(done, WAITS.close)
      })
      resolve({ ok: true, reason, status, closed })
    }

    const timer = setTimeout(() => settle('timeout'), WAITS.outcome)
    try {
      giveLogs()
      sdk.showAd(REWARDED_VIDEO, value => {
        const { code, status: now } = read(value)
        if (settled) {
          if (code || now === CLOSED || now === SKIPPED || now === FAILED) leave()
          return
        }
        status = now ?? status
        // Shown, touched, or something new: the outcome is still to come.
        const reason = code ? 'failed' : now === null ? undefined : OUTCOMES[now]
        if (reason) settle(reason)
      })
    } catch {
      settle('exception')
    }
  })
}

export function createRewardedAds(): RewardedAds {
  let playing: Promise<AdResult> | null = null

  async function show(): Promise<AdResult> {
    try {
      const sdk = await findSdk('showAd')
      return sdk ? await play(sdk) : { ok: false, reason: 'sdk_missing' }
    } catch {
      return { ok: false, reason: 'exception' }
    } finally {
      playing = null
    }
  }

  return {
    isSupported,
    showRewarded() {
      playing ??= show()
      return playing
    },
  }
}
