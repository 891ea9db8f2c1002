// A shift comes home: its money counts for the week's goal, a day of the family passes, and somebody has a word for it.
import { r1 } from '../core/math'
import type { ChatLine, FamilyRecord } from './record'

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

export function settle(family: FamilyRecord, net: number, homecoming: Homecoming = {}): FamilySettlement {
  const advances = homecoming.advanceDay !== false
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
  if (advances) result.day = ++family.day
  if (net > 0) result.got = family.got = r1(family.got + net)
  if (!family.full && family.got >= GOAL) {
    family.full = true
    family.weeksPaid++
    result.done = true
  }
  if (advances && family.day >= DAYS) {
    family.streak = family.full ? family.streak + 1 : 0
    result.weekEnd = family.full ? { ok: true, streak: family.streak } : { ok: false }
    Object.assign(family, { week: family.week + 1, day: 0, got: 0, full: false })
  }
  return result
}
