// Wishes, stories and what is left of them.

import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { Career } from '../career/record'
import { newEstate } from './home/estate'
import { HH_ORDER } from './households'
import { reborn } from './new-home'
import { type FamilyRecord, newFam } from './record'
import { settle } from './settle'
import { DAD_LENGTH, DOG_LENGTH, OWN_STORIES } from './stories/progress'
import { dadView, dogView, readDad, readDog, readStory, storyView } from './stories/stories'
import { DAD_CHAPTERS, DOG_CHAPTERS, HOME_STORIES } from './stories/story-texts'
import { album } from './wishes/album'
import { BIG_DAYS } from './wishes/big-days'
import { bigUnread, readBig } from './wishes/big-wishes'
import { keepArt, keepName } from './wishes/keepsakes'
import { sharePrompt } from './wishes/milestones'
import { grant, wishes } from './wishes/wishes'

/**
 * The overrides are spread last, so a test can replace anything, even `picked`. Each test builds
 * its own record, because granting, reading and settling change it in place.
 */
const family = (more: Partial<FamilyRecord> = {}): FamilyRecord => ({ ...newFam(), picked: true, ...more })
/**
 * Holds just the fields these tests need, hence the cast. `fam` is the same object and no copy, so
 * a later change to the family shows in the career too.
 */
const career = (fam: FamilyRecord, more = {}) =>
  ({ fam, homeEstate: newEstate(), regs: {}, ...more }) as unknown as Career

// On a festival the family has one word more.
beforeEach(() => {
  // Months count from zero, so 5 is June. The exact message counts below hold only while the clock
  // stands on an ordinary day.
  vi.useFakeTimers({ now: new Date(2026, 5, 1) })
})
afterEach(() => {
  // The fake clock would otherwise outlive the test that set it.
  vi.useRealTimers()
})

test('each household has its list, with the dog once, and big wishes tell a whole story', () => {
  const lists = HH_ORDER.map(hh => wishes(family({ hh })))
  expect(lists.map(list => list.length)).toEqual([14, 14, 16, 15, 14])
  // findIndex gives -1 for a missing id, so this also proves that the dog is in each list: last in
  // four of them, and at index 7 of 14 for the couple.
  expect(lists.map(list => list.findIndex(({ id }) => id === 'dog'))).toEqual([13, 7, 15, 14, 13])
  for (const list of lists) {
    expect(new Set(list.map(({ id }) => id)).size).toBe(list.length)
    for (const { after } of list) if (after) expect(after.length).toBe(3)
  }
  // Grants everything in each home and collects the big days that wait to be read. fromEntries
  // folds a day shared by several homes into one key, so the comparison fails for a day in
  // BIG_DAYS that no home reaches, and for one whose story is not four lines long.
  const days = HH_ORDER.flatMap(hh => {
    const home = family({ hh })
    for (const { id } of wishes(home)) grant(home, id, 1)
    return bigUnread(home).map(({ photo, lines }) => [photo, lines.length])
  })
  expect(Object.fromEntries(days)).toEqual(Object.fromEntries(Object.keys(BIG_DAYS).map(key => [key, 4])))
})

test('the game knows how long each story is before its texts have come', () => {
  expect([DOG_LENGTH, DAD_LENGTH]).toEqual([DOG_CHAPTERS.length, DAD_CHAPTERS.length])
  // Rebuilds the shape of OWN_STORIES from the texts, so adding a chapter without raising its
  // length there fails here.
  const told = HOME_STORIES.map(({ hh, id, chapters }) => [hh, { id, length: chapters.length }])
  expect(Object.fromEntries(told)).toEqual(OWN_STORIES)
})

test('a chapter a day: the next one waits for a shift', () => {
  const home = family({ hh: 'kid' })
  // Chapter 0 can be read once, and chapter 1 stays shut until a shift is settled. 'train' is
  // refused at the end because it is the story of another home.
  expect(readStory(home, 'school', 0)).toMatchObject({ ok: true })
  expect(readStory(home, 'school', 0)).toMatchObject({ ok: false })
  expect(readStory(home, 'school', 1)).toMatchObject({ ok: false })
  settle(home, 100)
  settle(home, 100, { advanceDay: false })
  expect(storyView(home)).toMatchObject({ chapter: 1, ready: true, nextTitle: '接力赛' })
  expect(readStory(home, 'train', 1)).toMatchObject({ ok: false })
  expect(home.log[0]).toMatchObject({ w: 'duo' })
})

test('a dog comes to stay, and remembers a bad day', () => {
  const home = family({ hh: 'solo' })
  expect(readDog(home, 0)).toMatchObject({ ok: false })
  grant(home, 'dog', 12)
  const texts: string[] = []
  // The loss of 5 comes right after chapter 2, and chapter 4 still opens with it. The 'bus'
  // argument puts the text into busLog, whose newest entry is at index 0.
  for (let chapter = 0; chapter < 6; chapter++) {
    expect(readDog(home, chapter, 'bus')).toMatchObject({ ok: true })
    texts.push(home.busLog[0].t)
    settle(home, chapter === 2 ? -5 : 100)
  }
  const { chapters, complete } = dogView(home)
  expect(complete).toBe(true)
  expect(chapters[4].lines[0]).toContain('没赚到钱')
  expect(chapters[4].lines.at(-1)).toBe(texts[4])
  expect(texts[5]).toBe('年糕的合照洗出来了，家里和车上都留了一张。')
})

test("the father's book is in the album once it was read", () => {
  const home = family({ dadStory: { chapter: 2, days: 9, lastReadDay: 4 } })
  expect(album(career(home))).toEqual([])
  // Array elements are evaluated in order, so `complete` is looked up after both reads: chapter 2
  // is the last one and chapter 3 is refused.
  expect([readDad(home, 2).ok, readDad(home, 3).ok, dadView(home).complete]).toEqual([true, false, true])
  expect(album(career(home))).toMatchObject([{ id: 'dad' }])
})

test('a big wish is talked about on three days, but only after its card was read', () => {
  const home = family({ hh: 'couple' })
  grant(home, 'honeymoon', 3)
  grant(home, 'lift', 0)
  expect(grant(home, 'honeymoon', 4)).toBeNull()
  expect(settle(home, 1).msgs).toEqual([])
  // Both cards wait in the order of granting, and the second grant of 'honeymoon' added none.
  expect(bigUnread(home).map(({ id }) => id)).toEqual(['honeymoon', 'lift'])
  expect([readBig(home, 'honeymoon').ok, readBig(home, 'honeymoon').ok, readBig(home, 'ring').ok]).toEqual([
    true,
    false,
    false,
  ])
  // 'lift' is still unread, so it adds nothing: three days of talk belong to 'honeymoon', and the
  // fourth shift is silent.
  const said = [1, 2, 3, 4].map(net => settle(home, net).msgs.length)
  expect(said).toEqual([1, 1, 1, 0])
})

test('wishes leave something on the dashboard', () => {
  const home = family({ hh: 'kid' })
  expect(keepName(home, 'shell')).toBe('心愿：带朵朵去看海')
  expect(keepArt(home, 'draw')).toContain('draw1.jpg')
  grant(home, 'art', 1)
  grant(home, 'sea', 1)
  expect(home.keeps).toEqual({ draw: 2, photo: 0, shell: 1 })
  expect(keepArt(home, 'draw')).toContain('draw2.jpg')
  expect(keepName(home, 'shell')).toBe('海边的贝壳')
})

test('the album keeps what was dear, and the share asks for what is new', () => {
  const home = family({ hh: 'solo', wishes: { sea: 3, can: 4, lift: 9, checkup: 1 } })
  expect(album(career(home)).map(({ id, lines }) => [id, lines?.length])).toEqual([
    ['wish-sea', undefined],
    ['wish-lift', 4],
  ])
  // `keys` is taken out because it goes back in as famShareSeen below: once its keys were seen,
  // there is no moment left to share.
  const { keys, ...prompt } = sharePrompt(career(home))
  expect(keys[0]).toBe('solo:wish:can:4')
  expect(prompt).toMatchObject({ prominent: true, label: '给煤球买一箱罐头' })
  expect(sharePrompt(career(home, { famShareSeen: keys, shareGift: true }))).toMatchObject({
    moment: null,
    prominent: false,
  })
})

test('a family that begins anew keeps its week', () => {
  const home = family({ hh: 'pup', pet: '小黑', got: 800, week: 4, streak: 2, festSeen: ['2027-chunjie'] })
  grant(home, 'home', 4)
  reborn(home)
  expect(home).toMatchObject({ picked: false, got: 800, week: 4, streak: 2, festSeen: ['2027-chunjie'], log: [] })
  // toEqual demands that `wishes` is really empty, where toMatchObject would accept {} for a
  // filled record.
  expect([home.big, home.pet, home.wishes]).toEqual([undefined, undefined, {}])
})
