// The day that a big wish came true, as it is read at home.
import type { FamilyRecord } from '../record'
import { NOT_READY, READ, type ReadAnswer } from '../stories/progress'
import { format } from '../text'
import { BIG_DAYS } from './big-days'
import type { Wish } from './wish-table'
import { isBig, wish, withCards } from './wishes'

export interface BigWishCard {
  id: string
  title: string
  wish: string
  lines: string[]
  /** key in the atlas of home photos */
  photo: string
}

/**
 * The wish `home` has a text and photo for each household, such as `home-folks`; others use their
 * id. The key must exist in `BIG_DAYS`, or taking the title from it throws.
 */
function bigCard({ id, name }: Wish, family: FamilyRecord): BigWishCard {
  const worded = (text: string) => format(text, family)
  const photo = id === 'home' ? `home-${family.hh}` : id
  const { title, lines } = BIG_DAYS[photo]
  return { id, title: worded(title), wish: worded(name), lines: lines.map(worded), photo }
}

/**
 * Does not ask whether the wish has come true; the album filters for that beforehand.
 */
export function bigWish(id: string, family: FamilyRecord): BigWishCard | null {
  const found = wish(id, family)
  return isBig(found) ? bigCard(found, family) : null
}

/**
 * The `!` relies on `withCards` giving only wishes that have an entry in `family.big`.
 */
export const bigUnread = (family: FamilyRecord): BigWishCard[] =>
  family.picked
    ? withCards(family)
        .filter(({ id }) => !family.big![id].r)
        .map(wish => bigCard(wish, family))
    : []

/**
 * Marks the entry in the family's own record, so a second reading is answered with `NOT_READY`.
 */
export function readBig(family: FamilyRecord, id: string): ReadAnswer {
  const entry = withCards(family).some(wish => wish.id === id) && family.big![id]
  if (!entry || entry.r) return NOT_READY
  entry.r = 1
  return READ
}
