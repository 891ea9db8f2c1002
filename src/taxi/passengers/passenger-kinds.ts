/*
 * Holds the table of passenger kinds, from which both the KindId union and the lookup by id are
 * derived, so a new row extends both at once. Other code asks through kindOf, which falls back to
 * normal for an id that has no row.
 */
import type { PassengerKind } from '../types'

/**
 * The const assertion keeps each id as a literal for KindId, and satisfies checks the rows against
 * PassengerKind without widening them.
 */
const KINDS = [
  { id: 'normal', label: '', mul: 1 },
  { id: 'hurry', label: '赶时间', mul: 0.6 },
  { id: 'sick', label: '容易晕车', mul: 1.8, stiff: 1 },
  { id: 'kid', label: '带小孩', mul: 1.4, stiff: 1 },
  { id: 'chatty', label: '话多', mul: 1 },
  { id: 'drunk', label: '喝了酒', mul: 1.5 },
  { id: 'boss', label: '商务出行', mul: 1.2, stiff: 1 },
  { id: 'chase', label: '跟车', mul: 0.5 },
  { id: 'racer', label: '爱坐快车', mul: 0.5 },
  { id: 'pet', label: '带宠物', mul: 1.3 },
  { id: 'exam', label: '送考', mul: 0.8 },
  { id: 'bride', label: '新娘', mul: 1.5 },
  { id: 'labor', label: '要生了', mul: 1.2 },
  { id: 'elder', label: '老人家', mul: 1.3, stiff: 1, slowOk: 1 },
  { id: 'student', label: '学生', mul: 0.8, tipX: 0.6, tipK: 0.6 },
  { id: 'bags', label: '带行李', mul: 1, board: 4.5, tipX: 1.4 },
  { id: 'tourist', label: '外地游客', mul: 0.9, qMax: 2 },
  { id: 'tired', label: '刚下夜班', mul: 1.2, quiet: 1, qMax: 0 },
  { id: 'call', label: '在开会', mul: 1.1, quiet: 1 },
  { id: 'snack', label: '拎着宵夜', mul: 1.3, stiff: 1 },
  { id: 'date', label: '去约会', mul: 1.2, tipX: 1.3 },
  { id: 'fish', label: '去钓鱼', mul: 0.9, board: 4, slowOk: 1 },
  { id: 'house', label: '去看房', mul: 1 },
  { id: 'gym', label: '刚健完身', mul: 0.9 },
  { id: 'neighbor', label: '街坊', mul: 0.9, tipX: 1.8, tipK: 1.3 },
  { id: 'vip', label: 'VIP · 老板包车', mul: 1.4, stiff: 1, quiet: 1, qMax: 0 },
  { id: 'star', label: 'VIP · 赶通告', mul: 0.9, due: 1 },
  { id: 'cake', label: 'VIP · 送蛋糕', mul: 1.8, stiff: 1, tipX: 1.6 },
] as const satisfies readonly PassengerKind[]

/**
 * Without the const assertion above, this would be plain string and accept a misspelt kind.
 */
export type KindId = (typeof KINDS)[number]['id']

/**
 * Keyed by string, not KindId, so looking up an unknown id is allowed and gives undefined. Were an
 * id listed twice, the later row would win.
 */
export const TAGS: Record<string, PassengerKind> = Object.fromEntries(KINDS.map(kind => [kind.id, kind]))

/** A regular's own record holds less than his kind: ask here for the rest. */
export const kindOf = (id: string): PassengerKind => TAGS[id] ?? TAGS.normal!

/** Who must be there in time, and sees the time run out. */
export const RUSH: Record<string, 1> = { hurry: 1, exam: 1, labor: 1 }

/** How much more often regulars come, by the driver's tier. */
export const REG_K = [1, 1, 1.3, 1.5, 1.5, 1.7] as const
