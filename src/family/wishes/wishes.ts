// What the family wishes for, and what happens when it comes true. Whoever grants a wish has paid for it before.

import { isRecord } from '../../core/checks'
import { post } from '../chat/chat'
import type { BigWishProgress, ChatLine, FamilyRecord } from '../record'
import { DOG, RETIRED, WISHES, type Wish } from './wish-table'

/** What can be wished for in this household; every one may get the dog. */
function onOffer({ hh }: FamilyRecord): readonly Wish[] {
  const list = WISHES[hh]
  return list.includes(DOG) ? list : [...list, DOG]
}

export const wishes = (family: FamilyRecord): Wish[] => [
  ...onOffer(family),
  ...RETIRED.filter(({ id }) => family.wishes[id]),
]

export const wish = (id: string, family?: FamilyRecord | null): Wish | null =>
  (family && wishes(family).find(wish => wish.id === id)) ?? null

/**
 * A wish comes true.
 * @param day of the career
 * @param app the career in whose chat the family rejoices
 */
export function grant(family: FamilyRecord, id: string, day: number, app?: string): Wish | null {
  const granted = wish(id, family)
  if (!granted || family.wishes[id]) return null
  family.wishes[id] = day || 1
  if (id === DOG.id) family.dogStory = { chapter: 0, days: 0, lastReadDay: -1, rough: false }
  if (granted.keep) family.keeps[granted.keep] = granted.keep === 'draw' ? 2 : 1
  if (granted.after) family.big = { ...family.big, [id]: { r: 0, a: 0 } }
  post(family, granted.msgs, app)
  return granted
}

/** Their days are told at home, and talked about for some time. */
type Big = Wish & Required<Pick<Wish, 'after'>>
export const isBig = (wish: Wish | null): wish is Big => !!wish?.after

/** Those that came true while there were cards, in the order of the list. */
export const withCards = (family: FamilyRecord): Big[] =>
  wishes(family)
    .filter(isBig)
    .filter(({ id }) => family.big?.[id])

/** On the days after a card was read, the family comes back to it, a line a day. */
export function bigFollowUp(family: FamilyRecord): ChatLine | null {
  const next = withCards(family).find(({ id, after }) => family.big![id].r && family.big![id].a < after.length)
  return next ? next.after[family.big![next.id].a++] : null
}

/** Stored entries that belong to a big wish which came true, in order. */
export function repairBig(family: FamilyRecord): Record<string, BigWishProgress> | undefined {
  const stored: unknown = family.big
  if (!isRecord(stored)) return undefined
  const entries = wishes(family).flatMap((wish): [string, BigWishProgress][] => {
    const entry = stored[wish.id]
    if (!isBig(wish) || !family.wishes[wish.id] || !isRecord(entry)) return []
    const said = Math.min(wish.after.length, Math.max(0, Math.trunc(Number(entry.a)) || 0))
    return [[wish.id, { r: entry.r ? 1 : 0, a: said }]]
  })
  return Object.fromEntries(entries)
}
