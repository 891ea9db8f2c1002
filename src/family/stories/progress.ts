// How far the family's stories are. A shift that ends makes the next chapter ready. Their texts come with the family's home.
import { isNumber, isRecord } from '../../core/checks'
import { clamp } from '../../core/math'
import { post } from '../chat/chat'
import { type HouseholdId, hh } from '../households'
import type { DogProgress, FamilyRecord, StoryProgress } from '../record'

/** Chapters of the stories that every family has. */
export const DOG_LENGTH = 6
export const DAD_LENGTH = 3

/** The story of each household, and its chapters. */
export const OWN_STORIES: Readonly<Record<HouseholdId, { id: string; length: number }>> = {
  solo: { id: 'meow', length: 4 },
  couple: { id: 'anniv', length: 4 },
  kid: { id: 'school', length: 4 },
  folks: { id: 'hometown', length: 4 },
  pup: { id: 'train', length: 4 },
}

/** Terms of the mortgage that are worth a word. */
export const MORTGAGE_MILESTONES: Readonly<Record<number, string>> = {
  50: '房贷还到第 50 期了，三分之一啦，这个家越住越踏实。',
  100: '第 100 期了！再还 50 期，这个家就全是咱们的了。',
}

const MOST_DAYS = 1_000_000
/** The chapter that tells of a day without earnings, if there was one. */
export const ROUGH_CHAPTER = 4

export type ReadAnswer = { ok: true; changed: true } | { ok: false; code: 'STORY_NOT_READY' }

export const READ: ReadAnswer = { ok: true, changed: true }
export const NOT_READY: ReadAnswer = { ok: false, code: 'STORY_NOT_READY' }

/** A progress record in order, whatever was stored. */
function progress(stored: unknown, chapters: number, begun = 0): StoryProgress {
  const record = isRecord(stored) ? stored : {}
  const whole = (value: unknown, missing: number, least: number, most: number) =>
    clamp(isNumber(value) ? Math.trunc(value) : missing, least, most)
  const days = whole(record.days, 0, 0, MOST_DAYS)
  return {
    chapter: whole(record.chapter, begun, 0, chapters),
    days,
    lastReadDay: whole(record.lastReadDay, -1, -1, days),
  }
}

/** A dog that was adopted before there was a story has been met already. */
export const dogProgress = ({ dogStory }: FamilyRecord): DogProgress => ({
  ...progress(dogStory, DOG_LENGTH, 1),
  rough: !!dogStory?.rough,
})

export const dadProgress = ({ dadStory }: FamilyRecord): StoryProgress => progress(dadStory, DAD_LENGTH)

const lengthOf = (id: string): number | undefined => Object.values(OWN_STORIES).find(story => story.id === id)?.length

export const storyProgress = ({ stories }: FamilyRecord, id: string): StoryProgress =>
  progress(stories?.[id], lengthOf(id) ?? 0)

export const storyDone = (family: FamilyRecord, id: string): boolean =>
  !!family.stories?.[id] && storyProgress(family, id).chapter === lengthOf(id)

/** The story of the household that lives together now. */
export const ownStory = (family: FamilyRecord) => (family.picked ? OWN_STORIES[family.hh] : undefined)

export const hasDog = ({ wishes }: FamilyRecord): boolean => !!wishes.dog

/** Chapters that were read of the dog's story. */
export const dogChapter = (family: FamilyRecord): number => (hasDog(family) ? dogProgress(family).chapter : 0)

const aDayOn = <Progress extends StoryProgress>(story: Progress): Progress => ({
  ...story,
  days: Math.min(MOST_DAYS, story.days + 1),
})

/** A shift is over, and a day at home with it. */
export function advanceStories(family: FamilyRecord, net: number): void {
  if (hasDog(family)) {
    const dog = dogProgress(family)
    family.dogStory = { ...aDayOn(dog), rough: dog.rough || (net < 0 && dog.chapter <= ROUGH_CHAPTER) }
  }
  const story = ownStory(family)
  if (!story) return
  const dad = dadProgress(family)
  if (dad.chapter < DAD_LENGTH) family.dadStory = aDayOn(dad)
  const told = storyProgress(family, story.id)
  if (told.chapter < story.length) family.stories = { ...family.stories, [story.id]: aDayOn(told) }
}

/** The bank has got its instalment, and some of them are worth a word. */
export function mortgageMilestone(family: FamilyRecord, paidTerms: number, app?: string): void {
  const line = MORTGAGE_MILESTONES[paidTerms]
  if (family.picked && line) post(family, [[hh(family).main, line]], app)
}
