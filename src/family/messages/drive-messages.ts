// Now and then the family writes while the player is at work. What it says fits the hour, the weather and the day.

import type { Random } from '../../core/random'
import { remember } from '../chat/chat'
import type { HouseholdId } from '../households'
import type { FamilyRecord, Speaker } from '../record'

/** What every career knows of the moment. */
export interface Moment {
  /** hour of the game's day: 9.5 is half past nine */
  h: number
  rain: boolean
}

export type Condition<Context> = (context: Context & { f: FamilyRecord }) => boolean

export type MessageRow<Context> = readonly [
  id: string,
  speaker: Speaker,
  text: string,
  when: Condition<Context>,
  /** 1 without it */
  weight?: number,
  /** all without it */
  households?: readonly HouseholdId[],
]

export interface DriveMessage {
  id: string
  w: Speaker
  /** with its markers */
  t: string
}

export const always = (): boolean => true
export const raining = ({ rain }: Moment): boolean => rain

/** From one hour up to another, also across midnight. */
export const hours =
  (from: number, to: number) =>
  ({ h }: Moment): boolean =>
    from < to ? h >= from && h < to : h >= from || h < to

export const lunch = hours(11, 13.5)
export const evening = hours(17, 22)
export const night = hours(21, 3)

/** In these the parents are the nearest of kin, in the others there is a spouse. */
export const SINGLE: readonly HouseholdId[] = ['solo', 'folks', 'pup']
export const MARRIED: readonly HouseholdId[] = ['couple', 'kid']

/** The rows that could be said now. */
export const candidates = <Context>(
  pool: readonly MessageRow<Context>[],
  family: FamilyRecord,
  context: Context,
  used: Readonly<Record<string, boolean>>,
): MessageRow<Context>[] =>
  pool.filter(
    ([id, , , when, , households]) =>
      (households?.includes(family.hh) ?? true) &&
      !used[id] &&
      !family.seen.includes(id) &&
      when({ ...context, f: family }),
  )

/**
 * Draws a line by its weight, and remembers it. The caller posts and shows it.
 * @param used the lines of this drive: empty at its start, the same record at every ask
 * @param random unseeded, and never a stream of the drive: a challenge must be the same with and without messages
 */
export function pickMsg<Context>(
  pool: readonly MessageRow<Context>[],
  family: FamilyRecord,
  context: Context,
  used: Record<string, boolean>,
  random: Random,
): DriveMessage | null {
  const rows = candidates(pool, family, context, used)
  if (!rows.length) return null
  const weight = (row: MessageRow<Context>) => row[4] || 1
  let left = random() * rows.reduce((sum, row) => sum + weight(row), 0)
  const [id, w, t] =
    rows.find(row => {
      left -= weight(row)
      return left <= 0
    }) ?? rows[rows.length - 1]
  used[id] = true
  remember(family, id)
  return { id, w, t }
}
