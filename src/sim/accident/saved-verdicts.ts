// The verdicts that a saved run takes along. They are settled: what is read back is shown, and books nothing. A damaged
// record drops its cards and never stops a run from being resumed.
import { isCount, isNumber, isRecord } from '../../core/checks'
import { clone } from '../../core/plain-data'
import { CAR_C } from './car-judge'
import { TIER, type VerdictCard } from './card'
import type { AccidentRoom } from './state'
import type { VerdictEntry } from './verdicts'

export interface SavedVerdicts {
  version: 1
  /** s of the saving drive, the oldest first */
  hitLog: number[]
  /** the one on the phone first */
  cards: Pick<VerdictEntry, 'life' | 'model'>[]
}

/** Whoever has a phone for verdicts. */
interface Holder {
  verdictSeq: number
  verdicts: VerdictEntry[]
  verdictView: VerdictEntry | null
}

/** Entries, and UTF-16 units of a text. */
const VERDICT_SAVE_LIMITS = { hits: 4096, cards: 2, events: 64, lines: 32, text: 2048 } as const

type Check = (value: unknown) => boolean

const isPositive = (value: unknown): value is number => isNumber(value) && value >= 0
const isPercent: Check = value => isPositive(value) && value <= 100
const isFlag: Check = value => typeof value === 'boolean'
const isText: Check = value => typeof value === 'string' && value.length <= VERDICT_SAVE_LIMITS.text
const oneOf =
  (...values: unknown[]): Check =>
  value =>
    values.includes(value)

const list =
  (check: Check, most: number, least = 0): Check =>
  value =>
    Array.isArray(value) && value.length >= least && value.length <= most && value.every(check)

/** A record with exactly these fields. */
const record =
  (fields: Readonly<Record<string, Check>>): Check =>
  value =>
    isRecord(value) &&
    Object.keys(value).every(key => Object.hasOwn(fields, key)) &&
    Object.entries(fields).every(([key, check]) => Object.hasOwn(value, key) && check(value[key]))

const isPair = list(isText, 2, 2)
const isAmount = record({ minor: isCount, before: isText, tone: oneOf('pos', 'neg') })
const isEvent = record({
  side: oneOf('t', 'y'),
  text: isText,
  p: isPercent,
  gap: isPositive,
  key: isFlag,
  ev: isFlag,
  hold: isFlag,
})
const isCard = record({
  id: isCount,
  who: isText,
  sub: isText,
  events: list(isEvent, VERDICT_SAVE_LIMITS.events),
  p: isPercent,
  c: isText,
  verdict: oneOf(...Object.keys(TIER)),
  seal: isPair,
  amount: value => value === null || isAmount(value),
  lines: list(isPair, VERDICT_SAVE_LIMITS.lines),
  sound: isFlag,
} satisfies Record<keyof VerdictCard, Check>)
const isHitLog = list(isPositive, VERDICT_SAVE_LIMITS.hits)
const isSaved = record({
  version: oneOf(1),
  hitLog: isHitLog,
  cards: list(record({ life: isPositive, model: isCard }), VERDICT_SAVE_LIMITS.cards),
})

const within = (log: readonly number[], now: number, window: number): number[] =>
  log.filter(t => isPositive(t) && t <= now && now - t < window)

export const verdictState = {
  valid: (saved: unknown): saved is SavedVerdicts => isSaved(saved),

  /** @param window s in which hits are counted */
  capture(
    log: readonly number[],
    now: number,
    window: number,
    view: VerdictEntry | null,
    queue: readonly VerdictEntry[],
  ): SavedVerdicts {
    const cards = (view ? [view, ...queue] : queue).map(({ life, model }) => ({ life, model }))
    return { version: 1, hitLog: within(log, now, window), cards: clone(cards) }
  },

  /** Puts the cards back on the phone, each for its whole time, and returns the hits that still count. */
  restore(holder: Holder, saved: unknown, now: number, window: number): number[] {
    const cards = verdictState.valid(saved) ? clone(saved.cards) : []
    const [first, ...waiting] = cards.map(({ life, model }) => ({ at: now, shownAt: null, life, model }))
    holder.verdictSeq = Math.max(0, ...cards.map(({ model }) => model.id))
    holder.verdicts = waiting
    holder.verdictView = first ? { ...first, shownAt: now } : null
    // The rule of repeated hits keeps its memory when only the cards are damaged.
    if (!isRecord(saved) || saved.version !== 1 || !Array.isArray(saved.hitLog)) return []
    return saved.hitLog.length <= VERDICT_SAVE_LIMITS.hits ? within(saved.hitLog, now, window) : []
  },
}

export const savedVerdicts = {
  verdictSnapshot(): SavedVerdicts {
    return verdictState.capture(this.accidentState.hits, this.t, CAR_C.window, this.verdictView, this.verdicts)
  },

  /** The drive's clock has to be set before. */
  verdictRestore(saved: unknown): void {
    this.accidentState.touching = []
    this.accidentState.hits = verdictState.restore(this, saved, this.t, CAR_C.window)
  },
} satisfies AccidentRoom
