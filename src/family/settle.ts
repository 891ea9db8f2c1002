// A shift comes home: its money counts for the week's goal, a day of the family passes, and somebody has a word for it.
import { r1 } from '../core/math'
import { ensureChat, post } from './chat/chat'
import { DONE, FIRST, OVERNIGHT } from './chat/chat-lines'
import { festivalMessage } from './chat/festivals'
import { replies } from './chat/replies'
import { hh } from './households'
import type { ChatLine, FamilyRecord } from './record'
import { advanceStories } from './stories/progress'
import { bigFollowUp } from './wishes/wishes'

/** Yuan that the family wants in a week. */
export const GOAL = 1500
const DAYS = 7

export interface Homecoming {
  /** False: the money counts, but no day passes. */
  advanceDay?: boolean
  /** the career in whose chat the family answers; the taxi's without it */
  app?: string
  taxi?: TaxiHomecoming
  bus?: BusHomecoming
  freight?: {
    complete: boolean
    cargo?: string
    /** name of the city where it was delivered */
    city: string
    /** condition of the cargo, per cent */
    health: number
  }
  delivery?: { delivered: number }
}

export interface TaxiHomecoming {
  kind: 'day' | 'night' | 'daily'
  trips: number
  /** regular passengers whose story ended in this shift */
  stories: readonly string[]
  /** the cars that the player owns */
  cars: readonly string[]
  /** id of the city where the driver stays over night */
  hotelCity: string | null
}

export interface BusHomecoming {
  complete: boolean
  kind?: string
  routeName?: string
  runSeq?: number
  delivered?: number
  newReservations?: number
  passMinor?: number
  quality?: number
}

/** What the receipt tells of the family. */
export interface FamilySettlement {
  /** yuan that this shift added to the week */
  add: number
  /** yuan of the week with this shift, also when the week ended with it */
  got: number
  /** yuan for the player's savings: all that the shift brought, losses too */
  toCash: number
  /** the goal was reached by this shift */
  done: boolean
  /** the week to which this shift belongs, and its day there, 1 to 7 */
  week: number
  day: number
  msgs: ChatLine[]
  /** the family gave the driver something for his dashboard */
  draw: boolean
  weekEnd: { ok: true; streak: number } | { ok: false } | null
}

/** The goal is reached: the first time the family gives the driver something for his car. */
function celebrate(family: FamilyRecord, result: FamilySettlement): void {
  family.full = true
  family.weeksPaid++
  result.done = true
  if (family.keeps.draw === 0) {
    family.keeps.draw = 1
    result.draw = true
    result.msgs.push(...FIRST[family.hh])
  } else {
    const lines = DONE[family.hh]
    result.msgs.push(lines[(family.weeksPaid - 1) % lines.length])
  }
}

function endWeek(family: FamilyRecord, result: FamilySettlement): void {
  family.streak = family.full ? family.streak + 1 : 0
  const { full, streak } = family
  result.weekEnd = full ? { ok: true, streak } : { ok: false }
  if (streak >= 2) result.msgs.push([hh(family).main, `连着 ${streak} 周小目标都达成了！（发来一个大拇指）`])
  Object.assign(family, { week: family.week + 1, day: 0, got: 0, full: false })
}

/** @param net yuan that the shift brought, or cost */
export function settle(family: FamilyRecord, net: number, homecoming: Homecoming = {}): FamilySettlement {
  const { advanceDay, app, taxi } = homecoming
  const advances = advanceDay !== false
  const result: FamilySettlement = {
    add: Math.max(0, net),
    got: family.got,
    toCash: net,
    done: false,
    week: family.week,
    day: family.day,
    msgs: [],
    draw: false,
    weekEnd: null,
  }
  if (advances) {
    result.day = ++family.day
    advanceStories(family, net)
    const followUp = bigFollowUp(family)
    if (followUp) result.msgs.push(followUp)
  }
  // A loss never takes back what the family has already.
  if (net > 0) result.got = family.got = r1(family.got + net)
  // Before the end of the week: the money of the last shift still counts.
  if (!family.full && family.got >= GOAL) celebrate(family, result)
  if (advances && family.day >= DAYS) endWeek(family, result)

  if (app === 'bus' || (app === 'freight' && homecoming.freight?.complete)) ensureChat(family, app)
  result.msgs.push(...replies(family, net, homecoming))
  post(family, result.msgs, app)

  const night = taxi?.hotelCity && OVERNIGHT[taxi.hotelCity]
  // These come again, the next time in that city and the next year.
  const occasions = [night ? ([hh(family).main, night] as const) : null, festivalMessage(family)]
  for (const line of occasions) {
    if (!line) continue
    result.msgs.push(line)
    post(family, [line], app, true)
  }
  return result
}
