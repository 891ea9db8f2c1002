// Blessings that a watched advert brings for one shift: a fixed share of one figure of that shift, paid at its end. The
// shift's own figures never change; what counts is how far the figure grew since the blessing began.
import type { CareerId } from '../career/careers'
import type { Career, Shift, TaxiShift } from '../career/record'
import { isNumber, isRecord } from '../core/checks'
import { dateKey } from '../core/dates'
import { r1 } from '../core/math'

export type BuffId = 'income' | 'energy' | 'rescue' | 'tip'

/** The figures of a running shift on which blessings count, in yuan; a missing one is 0. */
export type BuffTotals = Partial<Record<BuffId, number>>

type Counts = Partial<Record<BuffId, number>>

/** What the career keeps. It exists from the first advert on. */
export interface BuffRecord {
  /** date key on which `views` were counted */
  day: number
  /** adverts watched that day */
  views: Counts
  /** shifts that wait to be blessed */
  stored: Counts
}

export interface ShiftBuffs {
  /** the figure in yuan when the blessing began */
  active: Partial<Record<BuffId, { snap: number }>>
  /** yuan, once the shift is settled */
  paid?: Counts
  /** the player was told which ones are active */
  told?: boolean
}

interface Kind {
  name: string
  /** share of the figure */
  rate: number
  desc: string
  /** where a career puts it in other words */
  descs?: Partial<Record<CareerId, string>>
  /** the player keeps money instead of getting it */
  saved: boolean
}

export const KINDS: Readonly<Record<BuffId, Kind>> = {
  income: { name: '招财', rate: 0.1, desc: '本班基本收入 +10%', saved: false },
  energy: { name: '节流', rate: 0.2, desc: '本班油费电费 −20%', saved: true },
  rescue: { name: '免厄', rate: 1, desc: '本班叫拖车、补能救援免费', saved: true },
  tip: {
    name: '人缘',
    rate: 0.1,
    desc: '本班乘客小费 +10%',
    descs: { delivery: '本班顾客打赏 +10%' },
    saved: false,
  },
}

/** As they are listed. */
const ORDER = ['income', 'energy', 'rescue', 'tip'] as const satisfies readonly BuffId[]

const BY_CAREER: Readonly<Record<CareerId, readonly BuffId[]>> = {
  taxi: ['income', 'energy', 'rescue', 'tip'],
  bus: ['income', 'energy', 'rescue'],
  freight: ['income', 'energy', 'rescue'],
  delivery: ['income', 'energy', 'tip'],
}

/** Adverts of one kind in a day, and shifts that one kind can wait for. */
const MAX_VIEWS = 3
const MAX_STORED = 3

type Owner = Pick<Career, 'adBuff'>

const asRecord = (value: unknown): Record<string, unknown> | null => (isRecord(value) ? value : null)

/** The counts that are above 0, none above `most`. */
function counts(stored: unknown, most: number): Counts {
  const record = asRecord(stored) ?? {}
  const count = (value: unknown) => (isNumber(value) && value > 0 ? Math.min(most, Math.floor(value)) : 0)
  return Object.fromEntries(ORDER.map(id => [id, count(record[id])] as const).filter(([, n]) => n > 0))
}

/** The career's record in order, begun when it is missing. */
export function ensure(career: Owner): BuffRecord {
  const record = (asRecord(career.adBuff) ?? {}) as unknown as BuffRecord
  record.day = isNumber(record.day) ? record.day : 0
  record.views = counts(record.views, MAX_VIEWS)
  record.stored = counts(record.stored, MAX_STORED)
  career.adBuff = record
  return record
}

/** Another day begins its own count of adverts. */
function roll(career: Owner, now?: Date): BuffRecord {
  const record = ensure(career)
  const today = dateKey(now ?? new Date())
  if (record.day !== today) Object.assign(record, { day: today, views: {} })
  return record
}

export const kindsFor = (career: string): BuffId[] =>
  Object.hasOwn(BY_CAREER, career) ? [...BY_CAREER[career as CareerId]] : []

export function info(id: BuffId, career?: CareerId): { id: BuffId; name: string; desc: string } {
  const { name, desc, descs } = KINDS[id]
  return { id, name, desc: (career && descs?.[career]) ?? desc }
}

/** The shift's record in order, begun when it is missing. */
export function shiftState(shift: Shift): ShiftBuffs {
  const record = (asRecord(shift.adBuff) ?? {}) as unknown as ShiftBuffs
  const active = asRecord(record.active) ?? {}
  const isSound = (entry: unknown): boolean => {
    const snap = asRecord(entry)?.snap
    return isNumber(snap) && snap >= 0
  }
  for (const id of Object.keys(active)) if (!Object.hasOwn(KINDS, id) || !isSound(active[id])) delete active[id]
  record.active = active
  shift.adBuff = record
  return record
}

const isActive = (shift: Shift | null, id: BuffId): boolean => !!shift?.adBuff?.active?.[id]

export const activeKinds = (shift: Shift | null): BuffId[] => ORDER.filter(id => isActive(shift, id))

export interface BuffStatus {
  id: BuffId
  /** adverts left today */
  left: number
  /** shifts that wait */
  stored: number
  /** it counts for the shift already */
  active: boolean
  /** a claim now would count at once */
  immediate: boolean
  ok: boolean
  /** not for this career, enough for today, or no room for another shift */
  reason: '' | 'na' | 'daily' | 'full'
}

/** Whether an advert can be watched for it. Begins the day's count in the record it gets: to show numbers, pass a copy. */
export function status(career: Owner, shift: Shift | null, careerId: CareerId, id: BuffId, now?: Date): BuffStatus {
  const { views, stored } = roll(career, now)
  const left = Math.max(0, MAX_VIEWS - (views[id] ?? 0))
  const waiting = stored[id] ?? 0
  const active = isActive(shift, id)
  const applicable = kindsFor(careerId).includes(id)
  const immediate = !!shift && applicable && !active
  const reason = !applicable ? 'na' : left === 0 ? 'daily' : !immediate && waiting >= MAX_STORED ? 'full' : ''
  return { id, left, stored: waiting, active, immediate, ok: reason === '', reason }
}

const figure = (totals: BuffTotals, id: BuffId): number => {
  const value = totals[id]
  return isNumber(value) ? value : 0
}

/** Takes what an advert brought: for this shift, or for one to come. Null when it may not be had. */
export function claim(
  career: Owner,
  shift: Shift | null,
  careerId: CareerId,
  id: BuffId,
  totals: BuffTotals,
  now?: Date,
): { id: BuffId; mode: 'now' | 'stored' } | null {
  const { ok, immediate } = status(career, shift, careerId, id, now)
  if (!ok) return null
  const { views, stored } = ensure(career)
  views[id] = (views[id] ?? 0) + 1
  if (shift && immediate) {
    shiftState(shift).active[id] = { snap: Math.max(0, r1(figure(totals, id))) }
    return { id, mode: 'now' }
  }
  stored[id] = (stored[id] ?? 0) + 1
  return { id, mode: 'stored' }
}

/** The blessings that wait begin to count, from these figures on. */
export function resumeShift(career: Owner, shift: Shift | null, careerId: CareerId, totals: BuffTotals): BuffId[] {
  if (!career.adBuff || !shift) return []
  const { stored } = ensure(career)
  const used = kindsFor(careerId).filter(id => stored[id] && !isActive(shift, id))
  for (const id of used) {
    const left = stored[id]! - 1
    if (left) stored[id] = left
    else delete stored[id]
    shiftState(shift).active[id] = { snap: r1(Math.max(0, figure(totals, id))) }
  }
  return used
}

/** For a shift that has earned nothing yet. */
export const startShift = (career: Owner, shift: Shift, careerId: CareerId): BuffId[] =>
  resumeShift(career, shift, careerId, {})

export interface BuffSettlement {
  lines: { id: BuffId; name: string; amount: number; saved: boolean }[]
  /** yuan, to be added to what the shift earned */
  total: number
}

/** What the shift's blessings are worth at its end. */
export function settle(shift: Shift, totals: BuffTotals): BuffSettlement {
  const record = asRecord(shift.adBuff) as ShiftBuffs | null
  if (!record?.active) return { lines: [], total: 0 }
  const lines = activeKinds(shift).map(id => {
    const { name, rate, saved } = KINDS[id]
    const amount = r1(Math.max(0, figure(totals, id) - record.active[id]!.snap) * rate)
    return { id, name, amount: isNumber(amount) ? amount : 0, saved }
  })
  record.paid = Object.fromEntries(lines.map(({ id, amount }) => [id, amount]))
  return { lines, total: r1(lines.reduce((sum, { amount }) => sum + amount, 0)) }
}

export function taxiTotals({ today, energy }: TaxiShift): Required<BuffTotals> {
  const rescueMinor = energy?.rescueMinor
  const rescue = isNumber(rescueMinor) ? rescueMinor / 10 : 0
  return {
    income: today.gross - today.comm,
    tip: today.tips,
    energy: Math.max(0, today.energy - rescue),
    rescue: (today.tow ?? 0) + rescue,
  }
}

const PICTURES = new Set([
  ...['income', 'energy', 'rescue', 'tip', 'delivery-tip'].flatMap(id => [`${id}-48`, `${id}-128`]),
  'empty-64',
])

/** Address of a picture: a kind, or "delivery-tip", with its size. Empty for others. */
export const icon = (name: string): string => (PICTURES.has(name) ? `./assets/buffs/${name}.webp` : '')
