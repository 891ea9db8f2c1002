// The verdicts that a saved run takes along. They are settled: what is read back is shown, and books nothing. A damaged
// record drops its cards and never stops a run from being resumed.
import { isAmount, isFlag, oneOf, type Test, upTo } from '../../career/inspecting'
import { isCount, isRecord } from '../../core/checks'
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

const isPercent: Test = value => upTo(value, 100)
/** Some are empty. */
const isShort: Test = value => typeof value === 'string' && value.length <= VERDICT_SAVE_LIMITS.text
const among =
  (...known: unknown[]): Test =>
  value =>
    oneOf(value, known)

const list =
  (check: Test, most: number, least = 0): Test =>
  value =>
    Array.isArray(value) && value.length >= least && value.length <= most && value.every(check)

/** A record with exactly these fields. */
const record =
  (fields: Readonly<Record<string, Test>>): Test =>
  value =>
    isRecord(value) &&
    Object.keys(value).every(key => Object.hasOwn(fields, key)) &&
    Object.entries(fields).every(([key, check]) => Object.hasOwn(value, key) && check(value[key]))

const isPair = list(isShort, 2, 2)
const isMoney = record({ minor: isCount, before: isShort, tone: among('pos', 'neg') })
const isEvent = record({
  side: among('t', 'y'),
  text: isShort,
  p: isPercent,
  gap: isAmount,
  key: isFlag,
  ev: isFlag,
  hold: isFlag,
})
const isCard = record({
  id: isCount,
  who: isShort,
  sub: isShort,
  events: list(isEvent, VERDICT_SAVE_LIMITS.events),
  p: isPercent,
  c: isShort,
  verdict: among(...Object.keys(TIER)),
  seal: isPair,
  amount: value => value === null || isMoney(value),
  lines: list(isPair, VERDICT_SAVE_LIMITS.lines),
  sound: isFlag,
} satisfies Record<keyof VerdictCard, Test>)
const isHitLog = list(isAmount, VERDICT_SAVE_LIMITS.hits)
const isSaved = record({
  version: among(1),
  hitLog: isHitLog,
  cards: list(record({ life: isAmount, model: isCard }), VERDICT_SAVE_LIMITS.cards),
})

const within = (log: readonly number[], now: number, window: number): number[] =>
  log.filter(t => isAmount(t) && t <= now && now - t < window)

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
