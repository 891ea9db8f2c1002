// The family's group chat. Each career has a log of its own; what was said in one is not said again in another.
import type { CareerId } from '../../career/careers'
import { lookUp } from '../../core/plain-data'
import { hh } from '../households'
import type { ChatLine, ChatMessage, FamilyRecord } from '../record'
import { format } from '../text'
import { BUS_HELLO, FIRST_DAY } from './chat-lines'

export const LOGS = { taxi: 'log', bus: 'busLog', freight: 'freightLog', delivery: 'deliveryLog' } as const

/** Messages that a log keeps. */
export const KEPT = 40
/** Rules compile without the types of a page, but whatever runs them has a console. */
declare const console: { warn(text: string): void }
const NUMBERS_USED_UP = '家庭消息序号已达上限，保留为以往消息'

/** Road trips, and whatever is no career, are told in the taxi's chat. */
const logName = (app?: string) => lookUp(LOGS, app) ?? 'log'

export const chatLog = (family: FamilyRecord, app?: string): ChatMessage[] => family[logName(app)] ?? []

const allMessages = (family: FamilyRecord): ChatMessage[] => Object.values(LOGS).flatMap(log => family[log] ?? [])

/** Two lines with the same identity are one line to the reader. */
const identity = (speaker: string, text: string, family: FamilyRecord): string =>
  `${speaker}:${format(text, family).trim()}`

const isNumbered = ({ s }: ChatMessage): boolean => Number.isSafeInteger(s) && s! > 0

/**
 * Writes lines into a career's chat, the last one on top.
 * @param again also what the family has said before
 */
export function post(family: FamilyRecord, lines: readonly ChatLine[], app?: string, again = false): void {
  const before = allMessages(family)
  const said = new Set(before.map(({ w, t }) => identity(w, t, family)))
  const given = Number.isSafeInteger(family.chatSeq) ? family.chatSeq! : 0
  let last = Math.max(0, given, ...before.filter(isNumbered).map(({ s }) => s!))
  const log = chatLog(family, app)
  for (const [w, t] of lines) {
    const line = identity(w, t, family)
    if (said.has(line) && !again) continue
    said.add(line)
    const message: ChatMessage = { w, t, d: family.week }
    if (last < Number.MAX_SAFE_INTEGER) message.s = ++last
    else console.warn(NUMBERS_USED_UP)
    log.unshift(message)
  }
  family.chatSeq = last
  family[logName(app)] = log.slice(0, KEPT)
}

/** Lines that must have come before one comes again. */
const REMEMBERED = 14

/** Notes the id of a line that must not come again soon. */
export function remember(family: FamilyRecord, id: string): void {
  family.seen = [...family.seen, id].slice(-REMEMBERED)
}

export interface FeedRow extends ChatMessage {
  key: string
  source: CareerId
  sourceIndex: number
  /** place in its log */
  index: number
  /** without a number of its own: only its week tells when it was said */
  legacy: boolean
}

const newestFirst = (a: FeedRow, b: FeedRow): number => {
  if (a.legacy !== b.legacy) return a.legacy ? 1 : -1
  if (!a.legacy) return b.s! - a.s!
  return b.d - a.d || a.sourceIndex - b.sourceIndex || a.index - b.index
}

/** All that was said, the newest first, and each line once. */
export function chatFeed(family: FamilyRecord): FeedRow[] {
  const times = new Map<number | undefined, number>()
  for (const { s } of allMessages(family)) times.set(s, (times.get(s) ?? 0) + 1)
  const rows = (Object.keys(LOGS) as CareerId[]).flatMap((source, sourceIndex) =>
    chatLog(family, source).map((message, index): FeedRow => {
      const legacy = !isNumbered(message) || times.get(message.s)! > 1
      const key = legacy ? `${source}:old:${index}` : `${source}:${message.s}`
      const d = Number.isFinite(message.d) ? Math.max(1, message.d) : 1
      return { ...message, d, source, sourceIndex, index, legacy, key }
    }),
  )
  const shown = new Set<string>()
  return rows.sort(newestFirst).filter(({ w, t }) => {
    const line = identity(w, t, family)
    return !shown.has(line) && shown.add(line)
  })
}

function openingLines(family: FamilyRecord, app: string): readonly ChatLine[] {
  const { main, hi } = hh(family)
  if (app === 'bus') return BUS_HELLO[family.hh]
  return app === 'freight' || app === 'delivery' ? [[main, FIRST_DAY[app]]] : hi
}

/** Opens a career's chat on its first day. */
export function ensureChat(family: FamilyRecord, app: string): boolean {
  if (!family.picked || chatLog(family, app).length > 0) return false
  post(family, openingLines(family, app), app)
  return true
}
