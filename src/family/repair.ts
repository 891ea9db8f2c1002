// Puts the family of a stored save in order, piece by piece: nothing here throws, and nothing sound is lost.

import type { Career } from '../career/record'
import { isNumber, isRecord } from '../core/checks'
import { clamp, r1 } from '../core/math'
import { CARS } from '../taxi/garage/cars'
import { KEPT, LOGS } from './chat/chat'
import { GREETINGS_KEPT } from './chat/festivals'
import { STORIES_REMEMBERED } from './chat/replies'
import { isHousehold, PPL } from './households'
import { type ChatMessage, type FamilyRecord, newFam } from './record'
import { GOAL } from './settle'
import { dadProgress, dogProgress, OWN_STORIES, storyProgress } from './stories/progress'
import { petName } from './text'
import { repairBig } from './wishes/wishes'

type Fields = Record<string, unknown>

const count = (value: unknown, least = 0, most = Number.MAX_SAFE_INTEGER): number =>
  clamp(isNumber(value) ? Math.trunc(value) : least, least, most)

const lastTexts = (value: unknown, kept: number): string[] =>
  Array.isArray(value) ? value.filter(entry => typeof entry === 'string').slice(-kept) : []

/** Families of the first editions paid bills; what they had paid in the week counts for its goal. */
function leaveBills(family: FamilyRecord, stored: Fields): void {
  const { bills } = stored
  if (!isHousehold(stored.hh)) family.hh = Array.isArray(bills) || Object.hasOwn(stored, 'loan') ? 'kid' : 'solo'
  if (Array.isArray(bills) && !isNumber(stored.got)) {
    const paid = bills.filter(bill => isNumber(bill?.amt) && isNumber(bill.paid))
    family.got = r1(paid.reduce((sum, bill) => sum + Math.min(bill.amt, bill.paid), 0))
  }
  delete stored.bills
  delete stored.loan
}

function repairWeek(family: FamilyRecord): void {
  family.week = count(family.week, 1)
  family.day = count(family.day, 0, 6)
  family.got = isNumber(family.got) ? Math.max(0, family.got) : 0
  family.streak = count(family.streak)
  family.weeksPaid = count(family.weeksPaid)
  family.full = family.full === true || family.got >= GOAL
}

const isMessage = (entry: unknown): entry is ChatMessage =>
  isRecord(entry) && typeof entry.t === 'string' && typeof entry.w === 'string' && Object.hasOwn(PPL, entry.w)

/** The dog had another name once. */
const renamed = (message: ChatMessage): ChatMessage => ({ ...message, t: message.t.replace(/旺财/g, '年糕') })

function repairChat(family: FamilyRecord): void {
  for (const log of Object.values(LOGS)) {
    const stored: unknown = family[log]
    const messages = Array.isArray(stored) ? stored.filter(isMessage).slice(0, KEPT) : []
    family[log] = family.wishes.dog ? messages.map(renamed) : messages
  }
  if (!Array.isArray(family.seen)) family.seen = []
  family.festSeen = lastTexts(family.festSeen, GREETINGS_KEPT)
  family.storyReplies = lastTexts(family.storyReplies, STORIES_REMEMBERED)
  if (!CARS.some(({ id, price }) => id === family.pendingCar && price > 0)) family.pendingCar = null
}

/** Puts a value under its name, or takes the name away. */
function keep<Name extends keyof FamilyRecord>(family: FamilyRecord, name: Name, value: FamilyRecord[Name]): void {
  if (value === undefined) delete family[name]
  else family[name] = value
}

function repairStories(family: FamilyRecord): void {
  const { stories } = family
  keep(family, 'dogStory', family.wishes.dog ? dogProgress(family) : undefined)
  keep(family, 'dadStory', family.dadStory ? dadProgress(family) : undefined)
  keep(family, 'big', repairBig(family))
  const known = isRecord(stories) ? Object.values(OWN_STORIES).filter(({ id }) => isRecord(stories[id])) : null
  keep(
    family,
    'stories',
    known ? Object.fromEntries(known.map(({ id }) => [id, storyProgress(family, id)])) : undefined,
  )
}

/** The career's family in order, founded when there is none. */
export function fix(career: Career): FamilyRecord {
  const stored: unknown = career.fam
  if (!isRecord(stored)) {
    career.fam = newFam()
    return career.fam
  }
  const family = stored as unknown as FamilyRecord
  family.who = family.who === 'ma' ? 'ma' : 'ba'
  leaveBills(family, stored)
  repairWeek(family)
  family.picked = family.picked === true
  if (!isRecord(family.wishes)) family.wishes = {}
  const { draw, photo, shell } = isRecord(family.keeps) ? family.keeps : newFam().keeps
  family.keeps = { draw: count(draw), photo: count(photo), shell: count(shell) }
  repairChat(family)
  repairStories(family)
  keep(family, 'pet', family.hh === 'pup' ? petName(family.pet) : undefined)
  return family
}
