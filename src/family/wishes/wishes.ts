// What the family wishes for, and what happens when it comes true. Whoever grants a wish has paid for it before.

import { isRecord } from '../../core/checks'
import { post } from '../chat/chat'
import type { BigWishProgress, ChatLine, FamilyRecord } from '../record'
import { NOT_READY, READ, type ReadAnswer } from '../stories/stories'
import { format } from '../text'
import { type BigWish, DOG, RETIRED, WISHES, type Wish } from './wish-table'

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

/** @param owned a home can be had without the wish for it */
export const nextWish = (
  family: FamilyRecord,
  owned: (wish: Wish) => boolean = ({ id }) => !!family.wishes[id],
): Wish | null => onOffer(family).find(wish => !owned(wish)) ?? null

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
  if (granted.big) family.big = { ...family.big, [id]: { r: 0, a: 0 } }
  post(family, granted.msgs, app)
  return granted
}

export interface BigWishCard {
  id: string
  title: string
  wish: string
  lines: string[]
  /** key in the atlas of home photos */
  photo: string
}

type Big = Wish & { big: BigWish }
const isBig = (wish: Wish | null): wish is Big => !!wish?.big

function bigCard({ id, name, big }: Big, family: FamilyRecord): BigWishCard {
  const worded = (text: string) => format(text, family)
  return {
    id,
    title: worded(big.title),
    wish: worded(name),
    lines: big.lines.map(worded),
    photo: id === 'home' ? `home-${family.hh}` : id,
  }
}

export function bigWish(id: string, family: FamilyRecord): BigWishCard | null {
  const found = wish(id, family)
  return isBig(found) ? bigCard(found, family) : null
}

/** Those that came true while there were cards, in the order of the list. */
const withCards = (family: FamilyRecord): Big[] =>
  wishes(family)
    .filter(isBig)
    .filter(({ id }) => family.big?.[id])

export const bigUnread = (family: FamilyRecord): BigWishCard[] =>
  family.picked
    ? withCards(family)
        .filter(({ id }) => !family.big![id].r)
        .map(wish => bigCard(wish, family))
    : []

export function readBig(family: FamilyRecord, id: string): ReadAnswer {
  const entry = withCards(family).some(wish => wish.id === id) && family.big![id]
  if (!entry || entry.r) return NOT_READY
  entry.r = 1
  return READ
}

/** On the days after a card was read, the family comes back to it, a line a day. */
export function bigFollowUp(family: FamilyRecord): ChatLine | null {
  const next = withCards(family).find(({ id, big }) => family.big![id].r && family.big![id].a < big.after.length)
  return next ? next.big.after[family.big![next.id].a++] : null
}

/** Stored entries that belong to a big wish which came true, in order. */
export function repairBig(family: FamilyRecord): Record<string, BigWishProgress> | undefined {
  const stored: unknown = family.big
  if (!isRecord(stored)) return undefined
  const entries = wishes(family).flatMap((wish): [string, BigWishProgress][] => {
    const entry = stored[wish.id]
    if (!isBig(wish) || !family.wishes[wish.id] || !isRecord(entry)) return []
    const said = Math.min(wish.big.after.length, Math.max(0, Math.trunc(Number(entry.a)) || 0))
    return [[wish.id, { r: entry.r ? 1 : 0, a: said }]]
  })
  return Object.fromEntries(entries)
}
