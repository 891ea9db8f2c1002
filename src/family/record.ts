// What the family remembers, in every career: who lives at home, the week's goal, its wishes, stories and messages.
import type { HouseholdId, Who } from './households'

/** Who says something in the family's chat. */
export type Speaker = 'sp' | 'duo' | 'dad' | 'mom' | 'cat' | 'dog' | 'pup'

/** What somebody says, with the markers that `text.ts` replaces when it is shown. */
export type ChatLine = readonly [speaker: Speaker, text: string]

/** A line that was said. */
export interface ChatMessage {
  w: Speaker
  t: string
  /** family week */
  d: number
  /** counts through the messages of all careers; old ones lack it */
  s?: number
}

/** How far a story was read. */
export interface StoryProgress {
  /** chapters read */
  chapter: number
  /** driving days since the story began */
  days: number
  /** the `days` on which the last chapter was read, -1 before the first */
  lastReadDay: number
}

export interface DogProgress extends StoryProgress {
  /** a shift lost money while the dog was settling in */
  rough: boolean
}

/** What became of a big wish: whether its card was read, and how many of the lines that follow were said. */
export interface BigWishProgress {
  r: 0 | 1
  a: number
}

export interface FamilyRecord {
  /** the driver is a father or a mother */
  who: Who
  hh: HouseholdId
  /** the player chose who lives at home */
  picked: boolean
  /** name of the dog that came with the household */
  pet?: string

  /** A family week is seven shifts that advance it. */
  week: number
  /** shifts of this week, 0 to 6 */
  day: number
  /** yuan brought home this week */
  got: number
  /** the goal of this week is reached */
  full: boolean
  /** weeks in a row that reached it, and all that ever did */
  streak: number
  weeksPaid: number

  /** wish → career day on which it came true */
  wishes: Record<string, number>
  /** what stands on the dashboard: a drawing (2 is the newer one), a photo, a shell */
  keeps: { draw: number; photo: number; shell: number }
  big?: Record<string, BigWishProgress>

  /** messages by career, the newest first; the taxi's log is also that of road trips */
  log: ChatMessage[]
  busLog: ChatMessage[]
  freightLog: ChatMessage[]
  deliveryLog?: ChatMessage[]
  /** the last number given to a message */
  chatSeq?: number
  /** lines that must not come again soon */
  seen: string[]
  /** festivals greeted, by year */
  festSeen: string[]
  /** regular passengers whose finished story the family has talked about */
  storyReplies?: string[]
  /** a new car that nobody has talked about yet */
  pendingCar?: string | null

  dogStory?: DogProgress
  dadStory?: StoryProgress
  stories?: Record<string, StoryProgress>
}

export const newFam = (): FamilyRecord => ({
  who: 'ba',
  hh: 'solo',
  picked: false,
  week: 1,
  day: 0,
  got: 0,
  full: false,
  streak: 0,
  weeksPaid: 0,
  wishes: {},
  keeps: { draw: 0, photo: 0, shell: 0 },
  log: [],
  busLog: [],
  freightLog: [],
  seen: [],
  festSeen: [],
})
