// The family's stories as they are read at home, a chapter after a day of driving. Reading one posts a line to the chat.
import { post } from '../chat/chat'
import { hh } from '../households'
import type { FamilyRecord, StoryProgress } from '../record'
import { format } from '../text'
import {
  dadProgress,
  dogProgress,
  hasDog,
  NOT_READY,
  ownStory,
  READ,
  type ReadAnswer,
  ROUGH_CHAPTER,
  storyProgress,
} from './progress'
import {
  DAD_CHAPTERS,
  DOG_CHAPTERS,
  DOG_LAST_CHAT,
  DOG_ROUGH_DAY,
  HOME_STORIES,
  type SharedChapter,
} from './story-texts'

/**
 * Without an id nothing matches, and the result is undefined.
 */
const storyOf = (id?: string) => HOME_STORIES.find(story => story.id === id)

/**
 * A new story has 0 days and was last read on day -1, so its next chapter is ready at once. Read
 * on day 3, it waits until day 4.
 */
const isUnread = ({ days, lastReadDay }: StoryProgress): boolean => days > lastReadDay

/**
 * Moves on by one chapter however many days have passed, and marks today as read, so waiting
 * chapters do not pile up.
 */
const afterReading = <Progress extends StoryProgress>(story: Progress): Progress => ({
  ...story,
  chapter: story.chapter + 1,
  lastReadDay: story.days,
})

export interface ChapterView {
  /** counts from 1 */
  id: number
  title: string
  lines: string[]
}

/**
 * Gives the first `count` chapters, each with the ending for this household as its last line. The
 * line arrays are built anew on each call, so a caller may change them without touching the shared
 * tables.
 */
const told = (chapters: readonly SharedChapter[], count: number, family: FamilyRecord): ChapterView[] =>
  chapters.slice(0, count).map(({ title, lines, family: endings }, i) => ({
    id: i + 1,
    title,
    lines: [...lines, endings[family.hh]].map(line => format(line, family)),
  }))

function dogHint(owned: boolean, complete: boolean, ready: boolean): string {
  if (!owned) return '领养一只小狗，一起慢慢把这里过成家。'
  if (complete) return '年糕的故事还会继续，日子慢慢过。'
  return ready ? '有一段新的回家故事，等你来看。' : '再完成一个出车日，下次回家继续。'
}

export function dogView(family: FamilyRecord) {
  const owned = hasDog(family)
  const story = dogProgress(family)
  // Progress for a dog starts at chapter 1 even where nothing is stored, so a family without a dog
  // must be set to 0 here or it would see the first chapter.
  const [chapter, days] = owned ? [story.chapter, story.days] : [0, 0]
  // Stored progress is clamped to `DOG_LENGTH`, so the table of chapters must have that same
  // length for the story to be completed.
  const complete = chapter === DOG_CHAPTERS.length
  const ready = owned && !complete && isUnread(story)
  const chapters = told(DOG_CHAPTERS, chapter, family)
  // Index 4 is the fifth chapter. Until it has been read there is no such entry, and nothing is
  // replaced.
  const roughDay = story.rough && chapters[ROUGH_CHAPTER]
  if (roughDay) roughDay.lines[0] = DOG_ROUGH_DAY
  return {
    title: '回家有年糕',
    nextTitle: DOG_CHAPTERS[chapter]?.title ?? '',
    hint: dogHint(owned, complete, ready),
    chapters,
    /** how it is to be seen in the room */
    pose: chapter >= 4 && days % 2 === 0 ? ('sit' as const) : ('bed' as const),
    photo: complete,
    owned,
    chapter,
    days,
    complete,
    ready,
  }
}

/** @param expected chapters read when the player pressed: a second press reads nothing */
export function readDog(family: FamilyRecord, expected: number, app?: string): ReadAnswer {
  const { ready, chapter } = dogView(family)
  // `picked` is tested here because `ready` of the dog's view does not include it, unlike that of
  // the dad's view.
  if (!family.picked || !ready || chapter !== expected) return NOT_READY
  family.dogStory = afterReading(dogProgress(family))
  // In these two households the dog itself speaks in the chat; elsewhere the main person does.
  const speaker = family.hh === 'solo' || family.hh === 'pup' ? 'dog' : hh(family).main
  // `chapter` was taken before the reading, so it is the index of the chapter just read: with 5 of
  // 6 read, index 5 is the last.
  const isLast = chapter === DOG_CHAPTERS.length - 1
  post(family, [[speaker, isLast ? DOG_LAST_CHAT : DOG_CHAPTERS[chapter].family[family.hh]]], app)
  return READ
}

function dadHint(complete: boolean, ready: boolean, chapter: number): string {
  if (complete) return '车本收在家里，往后的路你接着记。'
  if (!ready) return '再完成一个出车日，回家接着翻。'
  return chapter === 0 ? '妈收拾柜子时翻出了爸的旧车本。' : '车本又翻到新的一页，等你来看。'
}

/**
 * Needs no ownership check as the dog does, only a household that was picked.
 */
export function dadView(family: FamilyRecord) {
  const story = dadProgress(family)
  const { chapter } = story
  const total = DAD_CHAPTERS.length
  const complete = chapter === total
  const ready = family.picked && !complete && isUnread(story)
  return {
    title: '爸的老车本',
    total,
    chapter,
    complete,
    ready,
    photo: complete,
    nextTitle: DAD_CHAPTERS[chapter]?.title ?? '',
    hint: dadHint(complete, ready, chapter),
    chapters: told(DAD_CHAPTERS, chapter, family),
  }
}

/**
 * The chat line belongs to the chapter just read, since `chapter` still holds the count from
 * before the progress was stored.
 */
export function readDad(family: FamilyRecord, expected: number, app?: string): ReadAnswer {
  const { ready, chapter } = dadView(family)
  if (!ready || chapter !== expected) return NOT_READY
  family.dadStory = afterReading(dadProgress(family))
  post(family, [['dad', DAD_CHAPTERS[chapter].chat]], app)
  return READ
}

function storyHint(done: string, complete: boolean, ready: boolean, chapter: number): string {
  if (complete) return done
  if (!ready) return '再完成一个出车日，回家接着看。'
  return chapter === 0 ? '家里最近有件事，等你回来说。' : '家里又有新的一段，等你来看。'
}

/**
 * Null when no household is picked or its story has no texts. Titles, hints and lines all pass
 * through `format`, as any of them may hold markers.
 */
export function storyView(family: FamilyRecord) {
  const story = storyOf(ownStory(family)?.id)
  if (!story) return null
  const { id, chapters, done } = story
  const read = storyProgress(family, id)
  const { chapter } = read
  const complete = chapter === chapters.length
  const ready = !complete && isUnread(read)
  const worded = (text: string) => format(text, family)
  return {
    id,
    chapter,
    total: chapters.length,
    complete,
    ready,
    title: worded(story.title),
    photo: complete ? id : '',
    nextTitle: worded(chapters[chapter]?.title ?? ''),
    hint: worded(storyHint(done, complete, ready, chapter)),
    chapters: chapters.slice(0, chapter).map(
      ({ title, lines }, i): ChapterView => ({
        id: i + 1,
        title: worded(title),
        lines: lines.map(worded),
      }),
    ),
  }
}

export function readStory(family: FamilyRecord, id: string, expected: number, app?: string): ReadAnswer {
  const view = storyView(family)
  // The id is compared too, so a press meant for another household's story reads nothing. This
  // also covers a null view.
  if (view?.id !== id || !view.ready || view.chapter !== expected) return NOT_READY
  // Spreading the old records keeps the progress of other households' stories.
  family.stories = { ...family.stories, [id]: afterReading(storyProgress(family, id)) }
  post(family, [storyOf(id)!.chapters[expected].chat], app)
  return READ
}
