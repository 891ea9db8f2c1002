/*
 * Goes through the texts of pools, comments and questions and mostly collects offenders in lists
 * that must be empty, so a failure prints the very texts. `installTexts` runs first, before the
 * tests read the pools. Length is checked on a text as it would be shown: one for several
 * households is split into its versions, and markers give way to sample words.
 */
import { expect, test } from 'vitest'
import { COMMENTS } from '../fare/comments'
import { VEHICLE_CHAT } from '../passengers/car-talk'
import { TAGS } from '../passengers/passenger-kinds'
import { STAR_GREET } from '../passengers/talk'
import { installTexts } from '../passengers/texts/install'
import { type Line, textOf } from './line-picker'
import { L } from './lines'
import { CHATS } from './quiz-questions'

installTexts()

/** A speech bubble and a question hold this many characters, the button of an answer fewer. A destination has seven. */
const BUBBLE = 30
const BUTTON = 12

const MARKERS: [pools: RegExp, markers: RegExp][] = [
  [/[gG]reet$|Sport$/, /\{(tail|dest|parent|shu)\}/g],
  [/^callReply$/, /\{shirt\}/g],
  [/^(kid|kidBye|thunderKid|rush.*_kid)$/, /\{(parent|shu)\}/g],
]

/** One for each household, where the text knows of them. */
const versions = (text: string): string[] => /^\{hh:(.*)\}$/.exec(text)?.[1].split('|') ?? [text]

/**
 * Versions are split before markers are replaced, or a whole `{hh:…}` text would count as four
 * characters. The first `{dest}` counts as seven, which leaves 23 of the 30 for the rest.
 */
const tooLong = (texts: readonly Line[], most = BUBBLE) =>
  texts
    .map(textOf)
    .flatMap(versions)
    .filter(text => text.replace('{dest}', '金海湾婚礼酒店').replace(/\{.*?\}/g, '四个字呀').length > most)

test('every line fits its bubble and has only markers that are filled in there', () => {
  for (const [pool, { length }] of Object.entries(L)) {
    const lines = L[pool].map(textOf)
    // `/$^/` finds nothing to remove in a text that has characters, so a pool without a row may
    // hold no `{` at all.
    const allowed = MARKERS.find(([pools]) => pools.test(pool))?.[1] ?? /$^/
    expect(
      lines.filter(text => text.replace(allowed, '').includes('{')),
      pool,
    ).toEqual([])
    expect(tooLong(lines), pool).toEqual([])
    expect(new Set(lines).size, pool).toBe(length)
  }
  expect(tooLong(Object.values(COMMENTS).flat())).toEqual([])
})

test('every question fits the phone and has three answers, of which no bad one pays', () => {
  expect(tooLong(CHATS.flatMap(({ q, a }) => [q, ...a.map(answer => answer[3])]))).toEqual([])
  expect(
    tooLong(
      CHATS.flatMap(({ a }) => a.map(answer => answer[0])),
      BUTTON,
    ),
  ).toEqual([])
  // Mood 0 counts as bad too: an answer with mood 0 and tip 2 puts its question on the list.
  expect(CHATS.filter(({ a }) => a.length !== 3 || a.some(([, mood, tip]) => mood <= 0 && tip > 0))).toEqual([])
})

const ABOUT_CARS = [
  ...STAR_GREET,
  ...Object.values(VEHICLE_CHAT).flatMap(group => Object.values(group).flat().map(textOf)),
]

test('lines about the car and the medal fit too, and hold no markers', () => {
  expect([...tooLong(ABOUT_CARS), ...ABOUT_CARS.filter(text => text.includes('{'))]).toEqual([])
})

test('a second copy of the texts adds nothing, and every question has somebody who asks it', () => {
  installTexts()
  expect(CHATS).toHaveLength(141)
  expect(CHATS.flatMap(({ tags = [] }) => tags).filter(kind => !TAGS[kind])).toEqual([])
})

test('the best answer stands in no place much more often than in another', () => {
  // On a tie the earlier answer wins: moods 2, 2, 0 give place 0. With 141 questions each place
  // needs at least 32.
  const best = CHATS.map(({ a }) => a.indexOf(a.reduce((most, answer) => (answer[1] > most[1] ? answer : most))))
  for (const place of [0, 1, 2]) expect(best.filter(at => at === place).length / best.length).toBeGreaterThan(0.22)
})

test('nothing is said twice, and no turn of phrase is stamped out', () => {
  const spoken = [
    ...[...Object.values(L), ...Object.values(COMMENTS), ABOUT_CARS].flat().map(textOf),
    ...CHATS.flatMap(({ q, a }) => [q, ...a.flatMap(answer => versions(answer[3]))]),
  ]
  expect(spoken.filter((text, i) => spoken.indexOf(text) !== i)).toEqual([])
  // The lookahead consumes nothing, so runs overlap: ten Han characters in a row give three runs
  // of eight. Sorting makes equal runs neighbours, so one that equals the next but one occurs
  // three times; two are allowed.
  const runs = spoken.flatMap(text => [...text.matchAll(/(?=(\p{Script=Han}{8}))/gu)].map(([, run]) => run)).sort()
  expect(runs.filter((run, i) => run === runs[i + 2])).toEqual([])
})
